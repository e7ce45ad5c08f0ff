// 背包: everything a hero carries, and what he does with it.
#include "gamecore/modules/bag/BagController.h"

#include "gameconfig/equipRecycle.h"
#include "gameconfig/levelVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/AutoUseMedicalModule.h"
#include "gamecore/modules/bag/BagEffects.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/BagNotices.h"
#include "gamecore/modules/bag/BagWindows.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/OfRole.h"
#include "proto/goods.h"

namespace {

constexpr int kExperienceStore = 22800107, kTopLevel = 160;

BagModel& bag() { return BagModel::getInstance(); }
void notice(const std::string& text) { NotifyOnScreen::add(text); }

void applyGoods(const std::vector<p_goods>& list, BagModel::How how) {
    const BagModel::Changes together;
    for (const p_goods& goods : list) {
        if (goods.bagid != BagModel::kBag || goods.num == 0) bag().removeGoods(goods.id, how.moved);
        else bag().addGoods(goods, how);
    }
}
void applyGoods(const std::optional<p_goods>& first, const std::optional<p_goods>& second, BagModel::How how) {
    std::vector<p_goods> both;
    for (const auto& goods : {first, second})
        if (goods && goods->id) both.push_back(*goods);
    applyGoods(both, how);
}

/// A broken line may have swallowed the word that a slot is empty.
void takeOffWhatLiesInBag() {
    const auto inBag = bag().goods(
        [](const GoodsModel& g) { return !g.p_goods.loadposition && myRole().getEquipsById(g.p_goods.id); });
    for (const GoodsModel* goods : inBag)
        myRole().unloadEquip(myRole().getEquipsById(goods->p_goods.id)->p_goods.loadposition);
    if (!inBag.empty()) Dispatcher::dispatchEvent(EventType::ROLE_EQUIP_CHANGED);
}

void setEndurance(const std::vector<p_endurance>& list) {
    const BagModel::Changes together;
    for (const p_endurance& change : list) {
        const GoodsModel* inBag = bag().getBagGoodsById(change.equip_id);
        GoodsModel* worn = myRole().getEquipsById(change.equip_id);
        if (!inBag && !worn) continue;
        p_goods goods = inBag ? inBag->p_goods : worn->p_goods;
        goods.current_endurance = change.num;
        goods.endurance = change.max_num;
        if (inBag) bag().updateGoods(goods, {.quiet = true, .moved = true});
        else worn->setGoods(goods);
    }
}

// --- recycling ---

struct Recycling {
    std::vector<int64_t> ids;  // asked for last
    bool isForced = false;     // although the experience store is full
};
Recycling& recycling() { return ofRole<Recycling>(); }

void recycle(std::vector<int64_t> ids, bool isForced) {
    recycling() = {std::move(ids), isForced};
    ProtoManager::send(m_equip_recycle_do_tos{.is_force = isForced, .equipids = recycling().ids});
}

void tellRecycled(const RecycledGoods& gained) {
    if (gained.is_full || gained.addExp <= 0) return notice("回收成功!");
    std::string text = "回收成功，获得" + std::to_string(gained.addExp) + "经验值";
    if (gained.addHunExp > 0) text += "、" + std::to_string(gained.addHunExp) + "魂值";
    notice(text + "！");
}

void equip_recycle_do(const m_equip_recycle_do_toc& m) {
    if (m.is_full)
        ui::createAlertView({.btns = {{}, {.action = [] { recycle(recycling().ids, true); }}},
                             .text = "经验值储存已满，回收装备将不会获得经验，是否继续回收？",
                             .silence = AlertView::Silence::Ignore});
    if (m.equip_list.empty()) return;
    RecycledGoods gained{.is_full = recycling().isForced};
    for (const int type : m.equip_list)
        if (const auto* row = gameconfig::equipRecycle[type])
            gained.addExp += row->exp, gained.addHunExp += row->hun_exp;
    const auto* top = gameconfig::levelVO[kTopLevel];
    if (!gained.is_full && top && myRole().attr.exp + gained.addExp < 3 * int64_t(top->exp))
        Dispatcher::dispatchEvent(EventType::EXP_ADD_ANI_EFF, gained.addExp);
    tellRecycled(gained);  // also when the window has closed with the last of it
    Dispatcher::dispatchEvent(EventType::SELL_RECYCLE_SUCC, gained);
}

/// Asks before an item is gone for good.
void confirm(int64_t id, const char* question, const char* tag, void (*then)(int64_t)) {
    const GoodsModel* goods = bag().getBagGoodsById(id);
    if (!goods || goods->p_goods.name.empty()) return;
    const std::string name = GameUtil::getNameWithRonglian(
        GameUtil::getNameWithSuit(goods->p_goods.name, goods->p_goods.shenhua_level > 0), goods->p_goods.ronglian);
    ui::createAlertView({.btns = {{}, {.action = [=] { then(id); }}},
                         .text = question + ("(" + name + ")") + "？",
                         .alertTag = tag,
                         .silence = AlertView::Silence::Offer});
}

}  // namespace

void BagController::sendTidyBag() { ProtoManager::send(m_goods_tidy_tos{.bagid = BagModel::kBag}); }
void BagController::sendSwapGoodsHandler(int64_t id, int position) {
    ProtoManager::send(m_goods_swap_tos{.id1 = id, .position2 = position, .bagid2 = BagModel::kBag});
}
void BagController::sendSplitGoods(int64_t id, int num) {
    const int cell = bag().getEmptyItemPosition();
    if (!cell) return notice("背包已满");
    ProtoManager::send(m_goods_divide_tos{.id = id, .num = num, .bagposition = cell, .bagid = BagModel::kBag});
}
void BagController::sendOpenBagGridHandler(int cells) {
    // so many more than there are: asked again before the answer, he would pay for the cells behind them, too
    askOnceOf<BagModel>().send(m_item_extend_bag_tos{.extend_num = cells});
}
void BagController::requestMaintainEquip(Repair which, int64_t id) {
    ProtoManager::send(m_equip_fix_tos{.fix_type = which == Repair::Worn, .equip_id = id});
}
void BagController::sendEquipsHandler(std::vector<int64_t> ids) { recycle(std::move(ids), false); }

MODULE(bag) {
    ItemUse::init();
    BagWindows::init();
    BagNotices::init();
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        AutoUseMedicalModule::init();
        ProtoManager::send(m_item_use_limit_info_tos{.type_id = kExperienceStore});
    });
    // how many may be recycled: yesterday's counts, or another role's, say nothing
    renewDaily([] {
        bag().setModel(&BagModel::recyleLeft, std::map<int, int>());
        ProtoManager::send(m_equip_recycle_info_tos{});  // a full bag sends nobody there in vain
    });
    Dispatcher::addEventListener(EventType::REQUEST_DELETE, [](int64_t id) {
        confirm(id, "您将要丢弃", "deleteGoods2",
                [](int64_t gone) { ProtoManager::send(m_goods_destroy_tos{.id = gone}); });
    });
    Dispatcher::addEventListener(EventType::REQUEST_SELL_GOODS, [](int64_t id) {
        confirm(id, "您将要出售", "sellGoods",
                [](int64_t gone) { ProtoManager::send(m_shop_sale_tos{.goods_ids = {gone}}); });
    });

    ProtoManager::addListenServer([](const m_goods_inbag_list_toc& m) {
        if (m.bagid != BagModel::kBag) return;
        const BagModel::Changes together;
        applyGoods(m.goods, {.quiet = true});
        bag().removeInvalidGoodsByComp(m.goods);
        takeOffWhatLiesInBag();
    });
    ProtoManager::addListenServer([](const m_goods_update_toc& m) {
        BagEffects::showGained(m.goods);
        applyGoods(m.goods, {});
    });
    Dispatcher::addEventListener(EventType::BAG_USED_GOODS_SUCC,
                                 [](const UsedGoods& used) { BagEffects::playUseGoodsViewEffect(used.typeid_); });
    ProtoManager::addListenServer([](const m_goods_swap_toc& m) {
        applyGoods(m.goods1, m.goods2, {.moved = true});
        notice("交换位置成功");
    });
    ProtoManager::addListenServer([](const m_goods_tidy_toc& m) {
        if (m.bagid != BagModel::kBag) return;
        const BagModel::Changes together;
        applyGoods(m.goods, {.quiet = true, .moved = true});
        bag().removeInvalidGoodsByComp(m.goods);  // what was put together with another stack
        notice("位置整理成功");
        Dispatcher::dispatchEvent(EventType::BAG_TIDY_SUCC);
    });
    ProtoManager::addListenServer([](const m_goods_divide_toc& m) { applyGoods(m.goods1, m.goods2, {}); });
    ProtoManager::addListenServer([](const m_goods_destroy_toc& m) {
        notice("删除成功");
        const BagModel::Changes together;
        bag().removeGoods(m.id);
    });
    ProtoManager::addListenServer([](const m_shop_sale_toc& m) {
        Dispatcher::dispatchEvent(EventType::SELL_GOODS_SUCC, m.sale_goods);
        notice("出售物品成功获得金币" + std::to_string(m.get_silver));
    });
    ProtoManager::addListenServer([](const m_item_extend_bag_toc& m) {
        askOnceOf<BagModel>().answered();
        bag().bagGridChanged(m.grid_number);
        notice("开背包成功");
    });
    ProtoManager::addListenServer([](const m_equip_fix_toc& m) {
        notice("维修完成");
        setEndurance(m.equip_list);
    });
    ProtoManager::addListenServer([](const m_equip_endurance_change_toc& m) { setEndurance(m.equip_list); });
    ProtoManager::addListenServer([](const m_equip_recycle_info_toc& m) {
        auto left = bag().recyleLeft;
        for (const p_kv& entry : m.left_list) left[entry.key] = int(entry.val);
        bag().setModel(&BagModel::recyleLeft, std::move(left));
    });
    ProtoManager::addListenServer(equip_recycle_do);

    HudEntries::provide("bag", {.notice = [] { return bag().isNotice(); }});
    bag().goodsByBagPosition.connect([] { HudEntries::noticeChanged("bag"); }).keep();
}
