#include "gamecore/modules/bag/BagController.h"

#include "engine/base/Singleton.h"
#include "gameconfig/box2.h"
#include "gameconfig/buffVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/goods.h"

namespace {

constexpr int kDead = 1, kPractising = 6;
constexpr int kCrossServerBossMap = 12005;  // there the dead may use things
constexpr int kStone1 = 20200101, kStone2 = 20400101, kTransferStone = 23900001, kMedicine = 24000101,
              kChain = 20000706;

struct State {
    bool useEnabled = true;
    std::string lockMessage;
};
State& state() { return singleton<State>(); }
BagModel& bag() { return BagModel::getInstance(); }

void notice(const std::string& text) { NotifyOnScreen::add(text); }

/// Applies a list of what changed in the bag; observers of the whole bag hear of it once.
void apply(const std::vector<p_goods>& list, BagModel::How how) {
    for (const p_goods& goods : list) {
        if (goods.bagid != BagModel::kBag || goods.num == 0) bag().removeGoods(goods.id, how.moved);
        else if (!bag().updateGoods(goods, how)) bag().addGoods(goods, how);
    }
    bag().goodsByBagPosition();
}

// --- using ---

void useBuffItem(const GoodsModel& goods, int count) {
    const auto* fresh = gameconfig::buffVO[goods.itemConfig->attack];
    const auto& held = myRole().fight.buffs;
    const auto same =
        std::find_if(held.begin(), held.end(), [&](auto& b) { return fresh && b.buff_type == fresh->buff_type; });
    if (same == held.end() || fresh->override != 4 || same->buff_id == fresh->buff_id)
        return BagController::sendUseGoodsHandler(goods, count);
    ui::createAlertView({.btns = {{},
                                  {.action =
                                       [id = goods.p_goods.id, count] {
                                           if (const GoodsModel* still = bag().getBagGoodsById(id))
                                               BagController::sendUseGoodsHandler(*still, count);
                                       }}},
                         .text = "你已拥有同类型的buff,是否使用" + std::string(goods.itemConfig->name) + "来覆盖?",
                         .silence = AlertView::Silence::Ignore});
}

/// Items that belong to another feature open its window. False: it is a thing to be used up.
bool openWindow(const GoodsModel& goods) {
    const int kind = goods.getKind(), type = goods.p_goods.typeid_;
    const auto open = [&](const Event<ItemWindow>& event, int index = 1) {
        Dispatcher::dispatchEvent(event, ItemWindow{.id = goods.p_goods.id, .typeid_ = type, .index = index});
        return true;
    };
    if (RoleModel::isSpecialRing(kind))
        return open(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, RoleModel::getSpecialRingIndexByKindid(kind));
    const bool isWorn =
        std::to_string(kind).front() == '1' || goods.isMoYinEquip() || goods.isShouHunEquip() || goods.isShenhunEquip();
    if (isWorn) return RoleController::sendLoadEquipHandler(goods), true;
    switch (type) {
        case 20503004:
            return open(EventType::OPEN_CLOSE_EXCHANGE_VIEW, 4);
        case 2450004:
            return open(EventType::OPEN_CLOSE_CHAT_LABA_VIEW);
        case 20000615:
            return open(EventType::OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW);
        case kTransferStone:
            return open(EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW);
    }
    switch (kind) {
        case 295:
            return open(EventType::OPEN_SELECT_FLOWER_TARGET_VIEW);
        case 297:
            return open(EventType::OPEN_CLOSE_MARRIAGE_FLOWER_VIEW);
        case 287:
            return open(EventType::ACTIVATE_GOD_OF_WAR, goods.itemConfig->reserveField);
        case 292:
            return open(EventType::OPEN_CLOSE_LOGINWELFARE_VIEW);
        case 294:
            return open(EventType::OPEN_CLOSE_TREASUREFBMAP_VIEW);
        case 299:
            return open(EventType::OPEN_CLOSE_BOXSELECT_VIEW);
        case 399:
            return open(EventType::OPEN_CLOSE_CHILDREN_MAIN_VIEW, 3);
    }
    return false;
}

void item_use(const m_item_use_toc& reply) {
    if (!Helper::errorHandler(reply.err_code)) return;
    Dispatcher::dispatchEvent(EventType::BAG_USED_GOODS_SUCC, reply.type_id);
    notice("使用物品成功");
    if (const auto* row = gameconfig::itemVO[reply.type_id]; row && !row->useSound.empty())
        GameMusicManager::playEffect("sounds/" + std::string(row->useSound) + ".mp3");
    if (reply.type_id == kMedicine) Dispatcher::dispatchEvent(EventType::USED_ITEM_SERVER_TIME, reply.type_id);
    if (reply.type_id != kChain) return;
    // one stack after another, until none is left
    TimerManager::addTimeOut(
        [](float) {
            if (const auto& left = bag().getBagGoodsByTypeid(kChain); !left.empty())
                BagController::useGoods(*left.front());
        },
        1);
}

/// Asks before an item is gone for good.
void confirm(int64_t id, const char* question, const char* tag, void (*then)(int64_t)) {
    const GoodsModel* goods = bag().getBagGoodsById(id);
    if (!goods || goods->p_goods.name.empty()) return;
    const std::string name = (goods->p_goods.shenhua_level > 0 ? "【神】" : "") + goods->p_goods.name;
    ui::createAlertView({.btns = {{}, {.action = [=] { then(id); }}},
                         .text = question + ("(" + name + ")") + "？",
                         .alertTag = tag,
                         .silence = AlertView::Silence::Offer});
}

}  // namespace

void BagController::useGoods(const GoodsModel& chosen, Use how) {
    const GoodsModel* goods = &chosen;
    const int type = goods->p_goods.typeid_;
    if (!state().useEnabled) return notice(state().lockMessage.empty() ? "当前不允许使用物品" : state().lockMessage);
    const int status = myRole().base.status;
    if (status == kDead && GameGlobal().map.mapId != kCrossServerBossMap) return notice("角色已处于死亡状态！");
    if (status == kPractising) return notice("修炼中，不能使用物品。");
    if (type == kStone1 || type == kStone2)
        if (const GoodsModel* used = bag().getMinRemainTimesModel(type))
            goods = used;  // the one with the fewest uses left goes first
    if ((type == kStone1 || type == kStone2 || type == kTransferStone) && DataGlobal().isCouldNotUseItem)
        return notice("目前无法使用");
    if (goods->isSaveExp())
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_USE_GOODS_TIPS_VIEW,
                                         ItemWindow{.id = goods->p_goods.id, .typeid_ = type});
    if (goods->itemConfig) {
        if (openWindow(*goods)) return;
        if (goods->getKind() == 203) return useBuffItem(*goods, how.count);
        if (goods->isZhaoHuanKind()) return sendUseGoodsHandler(*goods);
    }
    sendUseGoodsHandler(*goods, how.wholeStack ? goods->p_goods.num : how.count);
}

void BagController::sendUseGoodsHandler(const GoodsModel& goods, int count, std::vector<int64_t> effectIds) {
    if (goods.p_goods.bagid != BagModel::kBag) return;
    const ItemWindow window{.id = goods.p_goods.id, .typeid_ = goods.p_goods.typeid_};
    if (window.typeid_ == 1261320) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHANGE_NAME_VIEW, window);
    if (window.typeid_ == 21700201) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHUANZHI_VIEW, window);
    if (gameconfig::box2[window.typeid_])
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECTGIT_VIEW, window);
    ProtoManager::send(m_item_use_tos{.itemid = window.id, .usenum = count, .effect_ids = std::move(effectIds)}, true);
}

void BagController::setUseGoodsEnabled(bool enabled, const std::string& message) { state() = {enabled, message}; }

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
    ProtoManager::send(m_item_extend_bag_tos{.extend_num = cells});
}

MODULE(bag) {
    Dispatcher::addEventListener(EventType::REQUEST_USE_GOODS, [](int64_t id) {
        if (const GoodsModel* goods = bag().getBagGoodsById(id)) BagController::useGoods(*goods);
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
        apply(m.goods, {.quiet = true});
        bag().removeInvalidGoodsByComp(m.goods);
    });
    ProtoManager::addListenServer([](const m_goods_update_toc& m) { apply(m.goods, {}); });
    ProtoManager::addListenServer([](const m_goods_swap_toc& m) {
        if (!Helper::errorHandler(m.succ, m.reason)) return;
        std::vector<p_goods> both;
        for (const auto& goods : {m.goods1, m.goods2})
            if (goods && goods->id) both.push_back(*goods);
        apply(both, {.moved = true});
        notice("交换位置成功");
    });
    ProtoManager::addListenServer([](const m_goods_tidy_toc& m) {
        if (m.bagid != BagModel::kBag) return;
        bag().resetBagGoodsFromIndex(int(m.goods.size()) + 1, true);
        apply(m.goods, {.quiet = true, .moved = true});
        notice("位置整理成功");
        Dispatcher::dispatchEvent(EventType::BAG_TIDY_SUCC);
    });
    ProtoManager::addListenServer([](const m_goods_divide_toc& m) {
        if (!Helper::errorHandler(m.err_code)) return;
        for (const auto& goods : {m.goods1, m.goods2})
            if (goods) apply({*goods}, {.quiet = true});
    });
    ProtoManager::addListenServer([](const m_goods_destroy_toc& m) {
        if (!Helper::errorHandler(m.succ, m.reason)) return;
        notice("删除成功");
        bag().removeGoods(m.id);
        bag().goodsByBagPosition();
    });
    ProtoManager::addListenServer([](const m_shop_sale_toc& m) {
        if (!Helper::errorHandler(m.err_code)) return;
        Dispatcher::dispatchEvent(EventType::SELL_GOODS_SUCC, m.sale_goods);
        notice("出售物品成功获得金币" + std::to_string(m.get_silver));
    });
    ProtoManager::addListenServer([](const m_item_extend_bag_toc& m) {
        if (!Helper::errorHandler(m.err_code)) return;
        bag().bagGridChanged(m.grid_number);
        notice("开背包成功");
    });
    ProtoManager::addListenServer([](const m_equip_endurance_change_toc& m) {
        for (const p_endurance& change : m.equip_list) {
            GoodsModel* goods = bag().getBagGoodsById(change.equip_id);
            if (!goods) goods = myRole().getEquipsById(change.equip_id);
            if (!goods) continue;
            goods->p_goods.current_endurance = change.num;
            goods->p_goods.endurance = change.max_num;
            goods->modelChanged(&GoodsModel::p_goods);
        }
    });
    ProtoManager::addListenServer(item_use);
}
