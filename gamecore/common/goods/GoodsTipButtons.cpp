/*
 * Decides which buttons a tooltip offers and what each one sets off. buttonsOf lets getBtnkindName
 * pick one fixed table by the item's kind and by where it lies, then keeps the entries whose event
 * has a listener and whose condition holds. A click does no work on the item itself: it dispatches
 * an event, or first asks the player, and the listener does the rest. The order in a table is the
 * order on the card, where the first button shown may be highlighted.
 */
#include "gamecore/common/goods/GoodsTipButtons.h"

#include <span>

#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/modules/zhulin/ZhuLinEvents.h"

namespace {

// Plain function pointers rather than std::function, so that the tables can be constexpr; hence
// the lambdas stored here capture nothing.
struct Choice {
    const char* text;
    std::string_view event;
    void (*ask)(const GoodsModel&);
    // Null means that no condition applies beyond the listener.
    bool (*shown)(const GoodsModel&) = nullptr;
};

template <const auto& event>
constexpr Choice choice(const char* text, bool (*shown)(const GoodsModel&) = nullptr) {
    // The event is a template argument because a lambda without captures could not carry it
    // otherwise. Its name is kept beside it for the listener check in buttonsOf.
    return {text, event.name,
            [](const GoodsModel& g) {
                // The event's type picks the payload at compile time: a bare item id, or an
                // ItemWindow with id and type for events that take one.
                if constexpr (std::is_same_v<decltype(event), const Event<int64_t>&>)
                    Dispatcher::dispatchEvent(event, g.p_goods.id);
                else Dispatcher::dispatchEvent(event, ItemWindow{.id = g.p_goods.id, .typeid_ = g.p_goods.typeid_});
            },
            shown};
}
/// A garment is known by its type, wherever it lies.
template <const Event<int64_t>& event>
constexpr Choice garment(const char* text) {
    return {text, event.name,
            [](const GoodsModel& g) { Dispatcher::dispatchEvent(event, int64_t(g.p_goods.typeid_)); }};
}

// These conditions read itemConfig without a check, so a model must have its config row before its
// buttons are asked for.
bool mayStore(const GoodsModel& g) { return g.itemConfig->canDepot == 1; }
bool maySell(const GoodsModel& g) { return g.itemConfig->sellPrice != 0; }
bool mayDestroy(const GoodsModel& g) { return g.itemConfig->isCanDestory != 0; }
// Bound items stay out of the stalls at any level, and unbound ones need a role of level 60 or
// more.
bool mayTrade(const GoodsModel& g) { return !g.p_goods.bind && myRole().attr.level >= 60; }
bool takesSpirit(const GoodsModel& g) { return g.getKind() >= 188 && g.getKind() <= 193; }
// Special rings, tokens and shenhun pieces get no button for taking them off in the role's list.
bool mayTakeOff(const GoodsModel& g) {
    const int kind = g.getKind();
    return !RoleModel::isSpecialRing(kind) && !GameUtil::isEquipToken(kind) && !g.isShenhunEquip();
}

/// Special rings are worn in a window of their own.
void wear(const GoodsModel& g) {
    if (!RoleModel::isSpecialRing(g.getKind()))
        return Dispatcher::dispatchEvent(EventType::REQUEST_LOAD_EQUIP, g.p_goods.id);
    // The window is told the ring's place, worked out from its kind, along with the id of this
    // item.
    const int ring = RoleModel::getSpecialRingIndexByKindid(g.getKind());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, ItemWindow{{.index = ring}, g.p_goods.id});
}

/// Some boxes cost gold when they are opened.
void useAfterAsking(const GoodsModel& g) {
    // The id is captured by value: the alert may be answered after the tooltip, which closes on
    // the click, has taken its model with it.
    const auto use = [id = g.p_goods.id] { Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, id); };
    if (!g.costNeedShowAlert()) return use();
    // The use hangs on the second button, so nothing is dispatched until that one is pressed.
    ui::createAlertView({.btns = {{}, {.action = use}},
                         .text = std::string(g.itemConfig->name) + "需要消耗" +
                                 std::to_string(g.itemConfig->reserveField) + "不绑定元宝才能开启，是否确定要开启？",
                         .alertTag = "yanhuatips",
                         .silence = AlertView::Silence::Ignore});
}

using namespace EventType;
// The first entry is checked against REQUEST_LOAD_EQUIP for special rings too, although wear sends
// those to another event.
constexpr Choice kEquipInBag[] = {{"使 用", REQUEST_LOAD_EQUIP.name, wear},
                                  choice<OPEN_CLOSE_ZHULIN_VIEW>("注 灵", takesSpirit),
                                  choice<REQUSET_PUT_DEPOT>("放入仓库", mayStore),
                                  choice<REQUEST_PUT_STALL_EQUIP>("上 架", mayTrade),
                                  choice<REQUEST_SHOW_EQUIP>("展 示"),
                                  choice<REQUEST_SELL_GOODS>("卖出", maySell),
                                  choice<REQUEST_DELETE>("丢 弃", mayDestroy)};
constexpr Choice kEquipInRole[] = {choice<REQUEST_UNLOAD_EQUIP>("卸 下", mayTakeOff),
                                   choice<OPEN_CLOSE_ZHULIN_VIEW>("注 灵", takesSpirit),
                                   choice<REQUEST_SHOW_EQUIP>("展 示")};
// Batch use needs a row that allows it and at least 2 pieces, splitting at least 6. The first
// entry goes through useAfterAsking, as it may cost gold.
constexpr Choice kNotEquipInBag[] = {
    {"使 用", REQUEST_USE_GOODS.name, useAfterAsking},
    choice<OPEN_CLOSE_GOODS_BATCH_USE_VIEW>(
        "批 量", [](const GoodsModel& g) { return g.itemConfig->batchUse == 1 && g.p_goods.num >= 2; }),
    choice<OPEN_CLOSE_SPLIT_ITEMS_VIEW>("拆 分", [](const GoodsModel& g) { return g.p_goods.num > 5; }),
    choice<REQUSET_PUT_DEPOT>("放入仓库", mayStore),
    choice<REQUEST_DELETE>("丢 弃", mayDestroy),
    choice<REQUEST_SHOW_EQUIP>("展 示"),
    choice<REQUEST_SELL_GOODS>("出 售", maySell)};
constexpr Choice kInDepot[] = {choice<REQUEST_PUT_BAG>("取出物品")};
constexpr Choice kWardrobeEquipped[] = {garment<WARDROBE_UNLOAD>("卸 下")};
constexpr Choice kWardrobeUnequipped[] = {garment<WARDROBE_LOAD>("使 用")};
// Putting on and taking off send the same event with the same payload; the caption alone differs
// between these two tables.
constexpr Choice kHorcruxPutOn[] = {choice<M_HORCRUX_PUTON_PUTOUT>("穿 戴")};
constexpr Choice kHorcruxPutOut[] = {choice<M_HORCRUX_PUTON_PUTOUT>("卸 下")};
constexpr Choice kHorcruxShare[] = {choice<M_HORCRUX_SHARE>("分 享")};
// These are put on through the event for using goods, not through the one for loading equipment.
constexpr Choice kMoyinPutOn[] = {choice<REQUEST_USE_GOODS>("穿 戴"), choice<REQUEST_SHOW_EQUIP>("展 示")};
constexpr Choice kMoyinPutOut[] = {choice<REQUEST_UNLOAD_EQUIP>("卸 下"), choice<REQUEST_SHOW_EQUIP>("展 示")};
constexpr Choice kChildrenEquipInBag[] = {choice<CHILDREN_EQUIP_LOAD>("使用"),
                                          choice<OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW>("升级"),
                                          choice<REQUSET_PUT_DEPOT>("放入仓库", mayStore),
                                          choice<REQUEST_PUT_STALL_EQUIP>("上架", mayTrade),
                                          choice<REQUEST_SHOW_EQUIP>("展示"),
                                          choice<REQUEST_SELL_GOODS>("卖出", maySell),
                                          choice<REQUEST_DELETE>("丢弃", mayDestroy)};
constexpr Choice kEquipInChildren[] = {choice<CHILDREN_EQUIP_UNLOAD>("卸下")};

/// Then nothing else can be done with it.
bool isShared(const GoodsModel& g) { return g.isHorcrux() && Dispatcher::hasListener(M_HORCRUX_SHARE.name); }

// The order of the tests matters: special kinds come before the general question of where the item
// lies, or they would get the lists for common equipment and goods.
std::span<const Choice> getBtnkindName(const GoodsModel& g) {
    // Being worn outranks the bag number, so a worn item with bagid 1 does not count as in the
    // bag.
    const bool worn = g.p_goods.loadposition != 0, inBag = !worn && g.p_goods.bagid == 1;
    const int kind = g.getKind();
    // Arrays of different types have no common type in a conditional, so one side is turned into a
    // span by name.
    if (kind >= 501 && kind <= 599) return worn ? std::span<const Choice>(kWardrobeEquipped) : kWardrobeUnequipped;
    if (isShared(g)) return kHorcruxShare;
    if (g.isHorcrux()) return worn ? std::span<const Choice>(kHorcruxPutOut) : kHorcruxPutOn;
    // Children's equipment that is neither worn nor in the bag goes on to the tests below, where
    // bag 6 still offers to take it out.
    if (g.isChildrenEquip() && (worn || inBag))
        return worn ? std::span<const Choice>(kEquipInChildren) : kChildrenEquipInBag;
    if (g.isMoYinEquip()) return g.isEquiped() ? std::span<const Choice>(kMoyinPutOut) : kMoyinPutOn;
    if (worn) return g.isEquipGoods() ? std::span<const Choice>(kEquipInRole) : std::span<const Choice>();
    if (g.p_goods.bagid == 6) return kInDepot;
    if (!inBag) return {};  // from a mail, a reward, a shop
    return g.isEquipGoods() ? std::span<const Choice>(kEquipInBag) : kNotEquipInBag;
}

}  // namespace

std::vector<GoodsTip::Button> GoodsTip::buttonsOf(const GoodsModel& goods) {
    std::vector<Button> out;
    // An id of 0 means that no such item exists yet, as in a preview, and an event could not name
    // it. Shared artifacts are let through.
    if (goods.p_goods.id == 0 && !isShared(goods)) return out;
    // Both checks are made on each call, so the same item can gain a button once a module starts
    // listening or the role reaches level 60.
    for (const Choice& a : getBtnkindName(goods))
        if (Dispatcher::hasListener(a.event) && (!a.shown || a.shown(goods))) out.push_back({a.text, a.ask});
    return out;
}
