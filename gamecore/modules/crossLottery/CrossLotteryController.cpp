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
    // A purchase outside the lottery is noted as 0, so that its failure later removes no sum from
    // ordered.
    Dispatcher::addEventListener(EventType::GOLD_ORDERED,
                                 [](const GoldBuy& what) { model().order(what.isCross ? int(what.rmb) : 0); });
    Dispatcher::addEventListener(EventType::GOLD_BEING_PAID, [](int64_t gold) {
        // Gold counts 100 to the 元, so 600 gives 6. A sum that is not in ordered is ignored.
        if (const int yuan = int(gold / 100); model().ordered.contains(yuan)) model().begun.insert(yuan);
    });
    Dispatcher::addEventListener(EventType::GOLD_NOT_BOUGHT, [] { model().notBought(); });
    // Only sums whose payment has begun stay locked after a lost connection; the others can be
    // ordered again.
    Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT,
                                 [] { model().setModel(&Model::ordered, model().begun); });
    ProtoManager::addListenServer([](const m_cross_lottery_info_toc& m) {
        model().told(m);
        // told() has to run first, as hasWon() reads now. praised then holds the period's id, so a
        // repeated message for period 128 opens no second panel.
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
