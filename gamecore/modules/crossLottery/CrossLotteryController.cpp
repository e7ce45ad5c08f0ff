// 跨服夺宝: the lottery of all servers.
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossLottery/CrossDuBaoHistoryView.h"
#include "gamecore/modules/crossLottery/CrossDuBaoView.h"
#include "gamecore/modules/crossLottery/CrossLotteryEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"

using Model = CrossLotteryModel;

MODULE(crossLottery) {
    static const auto model = []() -> Model& { return Model::getInstance(); };
    PanelManager::opens<CrossDuBaoView>(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW);
    for (const auto& event : {EventType::GOLD_NOT_BOUGHT, EventType::GAME_NET_DISCONNECT})
        Dispatcher::addEventListener(event, [] { model().setModel(&Model::ordered, std::set<int>()); });
    ProtoManager::addListenServer([](const m_cross_lottery_info_toc& m) {
        model().told(m);
        if (model().hasWon() && std::exchange(model().praised, m.id) != m.id)
            Unasked::soon([m] { PanelManager::pushAnew(make<CrossDuBaoWonView>(m)); });
    });
    ProtoManager::addListenServer(
        [](const m_cross_lottery_history_toc& m) { model().setModel(&Model::history, m.history, true); });
    ProtoManager::addListenServer(
        [](const m_cross_lottery_my_history_toc& m) { model().setModel(&Model::own, m.list, true); });
    ProtoManager::addListenServer(
        [](const m_cross_lottery_history_ext_toc& m) { CrossLottery::showBuyers(m.history); });
}
