// 仓库: what the bag has no room for.
#include "engine/app/Clock.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/depot/DepotEvents.h"
#include "gamecore/modules/depot/DepotModel.h"
#include "gamecore/modules/depot/DepotView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/OfRole.h"
#include "proto/depot.h"

namespace {

constexpr int kKeeper = 10000217, kFromAfar = 3;  // the membership that needs no keeper

DepotModel& depot() { return DepotModel::getInstance(); }

/// What the player wanted before the server told what is in the warehouse.
struct Waiting {
    bool window = false;
    std::set<int64_t> goods;  // to be put in
};
Waiting& waiting() { return ofRole<Waiting>(); }

/// Goods on their way → the second until which their answer is waited for. A second tap would ask for what has left.
struct Moving : std::map<int64_t, double> {};
Moving& moving() { return ofRole<Moving>(); }

bool isMember() { return myRole().attr.super_vip_level >= kFromAfar; }

void requestGetInfo() { ProtoManager::send(m_depot_info_tos{.npc_id = isMember() ? 0 : kKeeper}); }

void move(int64_t id, int from, int to, CellStore& store, const char* full) {
    constexpr double kAnswerTakes = 1;
    const double now = Clock::seconds();
    if (const auto asked = moving().find(id); asked != moving().end() && asked->second > now) return;
    const int cell = store.getEmptyItemPosition();
    if (!cell) return NotifyOnScreen::add(full);
    moving()[id] = now + kAnswerTakes;
    ProtoManager::send(m_depot_swap_tos{.goodsid = id, .fbagid = from, .tbagid = to, .position = cell});
}

void putIn(int64_t id) {
    if (!depot().isNeedGetInfo()) return move(id, BagModel::kBag, DepotModel::kDepot, depot(), "仓库已满");
    waiting().goods.insert(id);
    requestGetInfo();
}

void takeOut(int64_t id) { move(id, DepotModel::kDepot, BagModel::kBag, BagModel::getInstance(), "背包已满"); }

/// Who is no member carries it to the keeper first.
void putInOrGo(int64_t id) {
    if (isMember() || PanelManager::getView<DepotView>()) return putIn(id);
    const auto carry = [id] {
        PanelManager::clearView();  // he wants to see where he walks
        SkillModule::findNpc(kKeeper, [id](int) { putIn(id); });
    };
    ui::createAlertView({.btns = {{"前往仓库", carry}},
                         .text = "你现在还不是3级VIP会员,不能打开随身仓库，需要在仓库保管员旁边才能放入物品！",
                         .silence = AlertView::Silence::Ignore});
}

void askSoon() {
    TimerManager::addTimeOut(
        [](float) {
            if (isMember() || PanelManager::getView<DepotView>()) requestGetInfo();
        },
        1);
}

void moved(const p_goods& goods) {
    moving().erase(goods.id);
    if (goods.bagid == DepotModel::kDepot) {
        depot().updateDepotModel(goods);
        if (goods.num) NotifyOnScreen::add("放入仓库成功");
    } else if (goods.bagid == BagModel::kBag && goods.num) {
        NotifyOnScreen::add("放入背包成功");  // the bag hears of it by itself
    } else if (goods.bagid == BagModel::kBag) {
        const BagModel::Changes together;
        BagModel::getInstance().removeGoods(goods.id);
    }
}

}  // namespace

MODULE(depot) {
    using namespace EventType;
    PanelManager::opens<DepotView>(OPEN_CLOSE_DEPOT_VIEW, {.may = [](auto&) {
                                       if (!depot().isNeedGetInfo()) return true;
                                       waiting().window = true;
                                       requestGetInfo();
                                       return false;
                                   }});
    Dispatcher::addEventListener(REQUSET_PUT_DEPOT, putInOrGo);
    Dispatcher::addEventListener(REQUEST_PUT_BAG, takeOut);
    Dispatcher::addEventListener(GAME_ENTER, [] {
        waiting() = {};
        depot().doubt();
        askSoon();
    });
    Dispatcher::addEventListener(ROLE_SUPER_VIP_LEVEL_CHANGE, [](const RoleChange& level) {
        if (level.newValue == kFromAfar || (level.oldValue < kFromAfar && level.newValue > kFromAfar)) askSoon();
    });

    ProtoManager::addListenServer(
        [](const m_depot_info_toc& m) {
            const Waiting wanted = std::exchange(waiting(), {});
            if (!Helper::errorHandler(m.err_code, m.reason)) return;
            depot().setAll(m.depot_num, m.goods_lst);
            for (const int64_t goods : wanted.goods) putIn(goods);
            if (wanted.window) Dispatcher::dispatchEvent(OPEN_CLOSE_DEPOT_VIEW, kOpen);
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_depot_swap_toc& m) {
        for (const auto& goods : {m.goods1, m.goods2})
            if (goods) moved(*goods);
    });
    ProtoManager::addListenServer([](const m_depot_tidy_toc& m) {
        if (!m.goods_list.empty()) depot().rearrange(m.goods_list);
        NotifyOnScreen::add("整理成功");
    });
    ProtoManager::addListenServer([](const m_depot_extend_toc& m) {
        depot().setOpened(m.depot_num);
        NotifyOnScreen::add("开仓库成功");
    });
}
