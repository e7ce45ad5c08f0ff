// 跨服夺宝: the lottery of all servers.
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossLottery/CrossDuBaoHistoryView.h"
#include "gamecore/modules/crossLottery/CrossDuBaoView.h"
#include "gamecore/modules/crossLottery/CrossLotteryEvents.h"

using Model = CrossLotteryModel;

MODULE(crossLottery) {
    static const auto model = []() -> Model& { return Model::getInstance(); };
    PanelManager::opens<CrossDuBaoView>(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW);
    ProtoManager::addListenServer(
        [](const m_cross_lottery_info_toc& m) { model().setModel(&Model::now, std::optional(m), true); });
    ProtoManager::addListenServer(
        [](const m_cross_lottery_history_toc& m) { model().setModel(&Model::history, m.history, true); });
    ProtoManager::addListenServer(
        [](const m_cross_lottery_my_history_toc& m) { model().setModel(&Model::own, m.list, true); });
    ProtoManager::addListenServer(
        [](const m_cross_lottery_history_ext_toc& m) { CrossLottery::showBuyers(m.history); });
}
