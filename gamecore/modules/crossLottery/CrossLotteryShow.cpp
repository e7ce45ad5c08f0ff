/*
 * Opens the lottery's panels on made-up data, so that their looks can be checked state by state.
 * fill() writes the role and the periods straight into the models, which reports no change, so it
 * has to run before a panel is opened. From there the views take their usual path through the
 * model, and the status decides whether the period is on sale or drawn.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/crossLottery/CrossDuBaoHistoryView.h"
#include "gamecore/modules/crossLottery/CrossDuBaoView.h"
#include "gamecore/modules/crossLottery/CrossLotteryEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

/// In milliseconds, as the server tells it.
static int64_t drawn() { return (GameGlobal().serverTime - 7200) * 1000 + 123; }
static void fill(int status) {
    // Goes back whole days, with 731204 ms added for each so that the clock times differ: ago(1)
    // is 85668796 ms before drawn().
    const auto ago = [](int days) { return drawn() - days * int64_t(86'400'000) + days * int64_t(731'204); };
    myRole().base.role_id = 7;
    CrossLotteryModel& model = CrossLotteryModel::getInstance();
    const int64_t now = GameGlobal().serverTime;
    // Puts the offers in different states while on sale: 6 is paid, 30 fits into the 8 shares
    // left, 198 does not. award_no is among his numbers, but the main view hides it until the
    // status is 3.
    model.now = m_cross_lottery_info_toc{.id = 128,
                                         .item_id = 20500910,
                                         .item_price = 64800,
                                         .buy_amount = 87,
                                         .need_amount = 120,
                                         .remain_amount = 8,
                                         .status = status,
                                         .award_no = 100234,
                                         .award_server = "华东二百五十六区",
                                         .award_role_name = "独孤求败一剑",
                                         .end_time = now + 4000,
                                         .kj_time = now + 9,
                                         .my_no_list = {100234, 100021, 100022, 100023, 100024, 100025},
                                         .has_buy_gold = {600}};
    // Covers the cases of a card: 128 is going on, 127 was won by role 7, the player, 126 was
    // called off and 125 went to another.
    model.history = {{128, 20500910, 0, "", "", 0, 0, 0, {}, 87, ""},
                     {127, 1900001, 7, "江南二区", "惊鸿照影", 33, 100012, ago(0), {}, 120, "20261225061"},
                     {126, 2060005, 0, "", "", 0, 0, ago(1), {}, 41, ""},
                     {125, 21000109, 9, "华东二百五十六区", "独孤求败一剑", 6, 100099, ago(2), {}, 120, "20261225059"}};
    // Five numbers bring the cut row and the details button; a single one brings neither.
    model.own = {
        {127, 1900001, 7, "江南二区", "惊鸿照影", 33, 100012, ago(0), {100011, 100012, 100013, 100014, 100015}, 0, ""},
        {126, 2060005, 0, "", "", 0, 0, ago(1), {100051}, 0, ""}};
}
SHOW_VIEW(CrossDuBaoView) {
    fill(1);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW, kOpen);
}
SHOW_VIEW(CrossDuBaoDrawn) {
    fill(3);
    auto& now = *CrossLotteryModel::getInstance().now;
    now.buy_amount = now.need_amount;
    now.award_server = "江南二区", now.award_role_name = "惊鸿照影";  // the player himself
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW, kOpen);
}
SHOW_VIEW(CrossDuBaoWonView) {
    fill(3);
    PanelManager::push(make<CrossDuBaoWonView>(*CrossLotteryModel::getInstance().now));
}
SHOW_VIEW(CrossDuBaoBuyView) {
    fill(1);
    PanelManager::push(make<CrossDuBaoBuyView>());
}
SHOW_VIEW(CrossDuBaoHistoryView) {
    fill(1);
    PanelManager::push(make<CrossDuBaoHistoryView>());
}
SHOW_VIEW(CrossDuBaoJoined) {
    fill(1);
    PanelManager::push(make<CrossDuBaoHistoryView>())->showIndex(3);
}
SHOW_VIEW(CrossDuBaoInforOfListView) {
    fill(1);
    // Has to be open first, or showBuyers() returns at once. asked must name 127 by then too, as
    // the prize is looked up by it.
    PanelManager::push(make<CrossDuBaoHistoryView>());
    CrossLotteryModel::getInstance().asked = 127;
    CrossLottery::showBuyers({{"华东二百五十六区", "独孤求败一剑", 33, drawn() - 899995},
                              {"江南二区", "惊鸿照影", 1, drawn() - 799750},
                              {"江南二区", "踏雪无痕", 5, drawn() - 699900},
                              {"华东二百五十六区", "听雨轩主", 33, drawn() - 640000},
                              {"华东二百五十六区", "墨染青衣", 1, drawn() - 579500},
                              {"江南二区", "剑舞红尘", 5, drawn() - 510000},
                              {"华东二百五十六区", "一笑倾城", 5, drawn() - 474270},
                              {"江南二区", "惊鸿照影", 33, drawn() - 418958}});
}
