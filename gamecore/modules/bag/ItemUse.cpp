#include "gamecore/modules/bag/ItemUse.h"

#include <algorithm>

#include "gameconfig/box2.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/fashions_activate.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskOnceEach.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/ToFindPlayerView.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/modules/wardrobe/WardrobeEvents.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiEvents.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/goods.h"

namespace {

constexpr int kCrossServerBossMap = 12005;  // there the dead may use things
constexpr int kRandomStone = 20200101, kHomeStone = 20400101, kTransferStone = 23900001, kMedicine = 24000101,
              kChain = 20000706, kRenameCard = 1261320, kClassChange = 21700201, kTracker = 2450006;

struct State {
    bool isEnabled = true;
    std::string lockMessage;
    int usedCell = 0;
    std::vector<unsigned> unannounced{};  // requests
    AskOnceEach paid{};                   // boxes that open for ingots
    struct Part {
        unsigned request;
        int64_t id;
        int count;
    };
    std::vector<Part> used{};  // of whole stacks
};
State& state() { return ofRole<State>(); }
BagModel& bag() { return BagModel::getInstance(); }

void notice(const std::string& text) { NotifyOnScreen::add(text); }
/// True: one of them has just been answered.
bool endUnannounced() {
    return std::erase_if(state().unannounced, [](unsigned request) { return !Awaited::isOpen(request); }) > 0;
}

/// A stack may grow before the answer, as when letter after letter brings coins: each piece is asked for once.
void useWhole(const GoodsModel& goods) {
    auto& used = state().used;
    std::erase_if(used, [](const State::Part& part) { return !Awaited::isOpen(part.request); });
    int left = goods.p_goods.num;
    for (const State::Part& part : used) left -= part.id == goods.p_goods.id ? part.count : 0;
    if (left <= 0) return;
    const unsigned before = Awaited::count();
    BagController::sendUseGoodsHandler(goods, left);
    if (Awaited::count() != before) used.push_back({Awaited::count(), goods.p_goods.id, left});
}

// --- where items lead ---

template <int first, int last = first>
bool kind(const GoodsModel& goods) {
    return goods.getKind() >= first && goods.getKind() <= last;
}
using ItemUse::open;
template <const Event<ItemWindow>& window>
void opens(const GoodsModel& goods, int) {
    open(window, goods);
}

/// What features have told.
struct Led {
    ItemUse::Which which;
    std::function<void(const GoodsModel&)> use;
    bool holds(const GoodsModel& g) const {
        return std::ranges::count(which.kinds, g.getKind()) || std::ranges::count(which.items, g.p_goods.typeid_);
    }
};
struct Leads {
    std::vector<Led> all;
};

void wear(const GoodsModel& goods, int) { RoleController::sendLoadEquipHandler(goods); }
void wearSeal(const GoodsModel& goods, int) {
    if (GameUtil::whyClosed(GameUtil::LaterSystem::MagicSeal).empty()) RoleController::sendLoadEquipHandler(goods);
    else notice("魔印系统暂未开启");
}
void useBuff(const GoodsModel& goods, int count) {
    const auto* fresh = gameconfig::buffVO[goods.itemConfig->attack];
    const auto& held = myRole().fight.buffs;
    const auto same =
        std::find_if(held.begin(), held.end(), [&](auto& b) { return fresh && b.buff_type == fresh->buff_type; });
    if (same == held.end() || fresh->override != 4 || same->buff_id == fresh->buff_id)
        return BagController::sendUseGoodsHandler(goods, count);
    const auto use = [id = goods.p_goods.id, count] {
        if (const GoodsModel* still = bag().getBagGoodsById(id)) BagController::sendUseGoodsHandler(*still, count);
    };
    ui::createAlertView({.btns = {{}, {.action = use}},
                         .text = "你已拥有同类型的buff,是否使用" + std::string(goods.itemConfig->name) + "来覆盖?",
                         .silence = AlertView::Silence::Ignore});
}

using namespace EventType;
/// The first that takes an item has it. What nobody takes is used up.
constexpr struct {
    bool (*takes)(const GoodsModel&);
    void (*use)(const GoodsModel&, int count);
} kWays[] = {
    {[](const GoodsModel& g) { return RoleModel::isSpecialRing(g.getKind()); },
     [](const GoodsModel& g, int) {
         open(OPEN_CLOSE_SPECIAL_RING_VIEW, g, RoleModel::getSpecialRingIndexByKindid(g.getKind()));
     }},
    {[](const GoodsModel& g) { return std::to_string(g.getKind()).front() == '1'; }, wear},
    // blood of the races, among all that systems are raised with: the bloodline rises in their hall
    {[](const GoodsModel& g) { return g.getKind() == 207 && g.p_goods.typeid_ / 1000 == 21000; },
     [](const GoodsModel&, int) { Dispatcher::openByName("OPEN_CLOSE_HALL_OF_FAME_VIEW"); }},
    {kind<803, 806>, wearSeal},
    {kind<921, 930>, wear},
    {kind<907, 911>, wear},
    {kind<203>, useBuff},
    {[](const GoodsModel& g) { return g.p_goods.typeid_ == kTracker; },
     [](const GoodsModel& g, int) { ToFindPlayerView::open(g.p_goods.id); }},
    {kind<301, 302>, [](const GoodsModel& g, int) { BagController::sendUseGoodsHandler(g); }},
    {kind<292>, opens<OPEN_CLOSE_LOGINWELFARE_VIEW>},
    {[](const GoodsModel& g) { return bool(gameconfig::box2[g.p_goods.typeid_]); }, opens<OPEN_CLOSE_SELECTGIT_VIEW>},
    {kind<299>, opens<OPEN_CLOSE_BOXSELECT_VIEW>}};

// --- what the server answers ---

/// A garment joins the wardrobe, which opens at it.
void showFashion(const fashions_activateRow& row) {
    static constexpr int kFirst = 501, kTabs[] = {5, 1, 4, 3, 2};
    Node* layer = LayerManager().topLayer;
    AnimationManager::showEffect(layer, {.id = "jhcg", .at = layer->fromScreen(VisibleRect::center()), .loop = false});
    const int place = std::clamp<int>(row.type - kFirst, 0, int(std::size(kTabs)) - 1);
    Dispatcher::dispatchEvent(OPEN_CLOSE_WARDROBEDETAIL_VIEW, ItemWindow{{.index = kTabs[place]}, 0, row.stone});
}

/// One stack after another, until none is left.
void useNext(float) {
    if (const auto& left = bag().getBagGoodsByTypeid(kChain); !left.empty()) BagController::useGoods(*left.front());
}

void item_use(const m_item_use_toc& reply) {
    const int type = reply.type_id;
    Dispatcher::dispatchEvent(EQUIPADVANCE_SUCC);
    Dispatcher::dispatchEvent(BAG_USED_GOODS_SUCC, UsedGoods{type, state().usedCell});
    if (!endUnannounced()) notice("使用物品成功");
    if (const auto* row = gameconfig::itemVO[type]; row && !row->useSound.empty() && row->useSound != "0")
        GameMusicManager::playEffect("sounds/" + std::string(row->useSound) + ".mp3");
    if (type == kMedicine) Dispatcher::dispatchEvent(USED_ITEM_SERVER_TIME, type);
    if (const auto* fashion = gameconfig::fashions_stone[type]) showFashion(*fashion);
    if (type == kChain) TimerManager::addTimeOut(useNext, 1);
}

}  // namespace

void BagController::useGoods(const GoodsModel& chosen, Use how) {
    const GoodsModel* goods = &chosen;
    const int type = goods->p_goods.typeid_;
    if (!state().isEnabled) return notice(state().lockMessage.empty() ? "当前不允许使用物品" : state().lockMessage);
    const int status = myRole().base.status;
    if (status == RoleStatus::kDead && GameGlobal().map.mapId != kCrossServerBossMap)
        return notice("角色已处于死亡状态！");
    if (status == RoleStatus::kPractising) return notice("修炼中，不能使用物品。");
    const bool isStone = type == kRandomStone || type == kHomeStone;
    if (const GoodsModel* worn = isStone ? bag().getMinRemainTimesModel(type) : nullptr) goods = worn;
    if ((isStone || type == kTransferStone) && DataGlobal().isCouldNotUseItem) return notice("目前无法使用");
    if (goods->isSaveExp()) return open(OPEN_CLOSE_USE_GOODS_TIPS_VIEW, *goods);
    if (goods->itemConfig) {
        for (const Led& led : singleton<Leads>().all)
            if (led.holds(*goods)) return led.use(*goods);
        for (const auto& way : kWays)
            if (way.takes(*goods)) return way.use(*goods, how.count);
    }
    if (how.wholeStack) useWhole(*goods);
    else sendUseGoodsHandler(*goods, how.count);
}

bool BagController::useFor(int64_t missing, int64_t (*gives)(const itemVORow&)) {
    const auto worth = [=](const GoodsModel* g) { return g->itemConfig ? gives(*g->itemConfig) : 0; };
    auto useful = bag().goods([&](auto& g) { return worth(&g) > 0; });
    std::ranges::stable_sort(useful, std::greater(), worth);
    for (const GoodsModel* goods : useful) {
        if (missing <= 0) break;
        const int64_t each = worth(goods), count = std::min<int64_t>(goods->p_goods.num, (missing + each - 1) / each);
        missing -= count * each;
        useGoods(*goods, {.count = int(count)});
    }
    return !useful.empty();
}

void BagController::sendUseGoodsHandler(const GoodsModel& goods, int count, std::vector<int64_t> effectIds) {
    const p_goods& g = goods.p_goods;
    if (g.bagid != BagModel::kBag) return;
    if (g.typeid_ == kRenameCard) return open(OPEN_CLOSE_CHANGE_NAME_VIEW, goods);
    if (g.typeid_ == kClassChange) return open(OPEN_CLOSE_ZHUANZHI_VIEW, goods);
    state().usedCell = g.position;
    if (gameconfig::box2[g.typeid_]) return open(OPEN_CLOSE_SELECTGIT_VIEW, goods);
    endUnannounced();  // what was refused
    const m_item_use_tos use{.itemid = g.id, .usenum = count, .effect_ids = std::move(effectIds)};
    if (goods.costNeedShowAlert()) state().paid.send(g.id, use, true);
    else ProtoManager::send(use, true);
}

void BagController::setUseGoodsEnabled(bool enabled, const std::string& message) {
    state().isEnabled = enabled;
    state().lockMessage = message;
}

void ItemUse::open(const Event<ItemWindow>& window, const GoodsModel& goods, int tab) {
    const p_goods& g = goods.p_goods;
    if (!Dispatcher::hasListener(window.name)) return notice("系统尚未开放");
    Dispatcher::dispatchEvent(window, ItemWindow{{.index = tab}, g.id, g.typeid_});
}
void ItemUse::leads(Which which, std::function<void(const GoodsModel&)> use) {
    singleton<Leads>().all.push_back({std::move(which), std::move(use)});
}
void ItemUse::opens(const Event<ItemWindow>& window, Which which, int tab) {
    leads(std::move(which), [&window, tab](const GoodsModel& goods) { open(window, goods, tab); });
}

void ItemUse::useUnannounced(int64_t goods) {
    const unsigned before = Awaited::count();
    Dispatcher::dispatchEvent(REQUEST_USE_GOODS, goods);
    if (Awaited::count() != before) state().unannounced.push_back(Awaited::count());
}

void ItemUse::init() {
    ProtoManager::addListenServer(item_use);
    Dispatcher::addEventListener(REQUEST_USE_GOODS, [](int64_t id) {
        if (const GoodsModel* goods = bag().getBagGoodsById(id)) BagController::useGoods(*goods);
    });
}
