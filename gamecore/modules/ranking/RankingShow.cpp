/*
 * Registers sample views of the leaderboard window with invented data. Each opens a tab through
 * the usual event and feeds the models directly, so no server is needed.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/crossFight/ScoreContest.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/ranking/RankingEvents.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/ranking.h"

// Sends 100 rows in the server's text form, with fields parted by "|". The view is opened before
// the board is delivered, as with a real answer to a page that has asked.
static void open(int tab, int key) {
    constexpr const char* kClasses[] = {"战士", "法师", "道士"};
    m_ranking_list_toc board{.succ = true, .rank_key = key, .self_ranking = 3, .yesterday_ranking = 17};
    for (int i = 1; i <= 100; ++i) {
        // Row 3 gets id 1, in line with self_ranking = 3; the others get 100 + i, so row 4 has
        // 104.
        const std::string id = std::to_string(i == 3 ? 1 : 100 + i);
        // For i = 3 the power board yields "120456789|159|1": power, level, id.
        const std::string first =
            key == RankingModel::KEY_ALL
                ? std::to_string(123456789 - i * 1000000) + "|" + std::to_string(160 - i / 3) + "|" + id
                : ViewRegistry::someGuild(i) + ("|" + std::to_string(20 - i / 6)) + "|0|" + id;
        board.ranking_list.push_back(std::to_string(i) + "|" + ViewRegistry::somebody(i) + "|" +
                                     kClasses[(i + i / 4) % 3] + "|" + first);
    }
    RankingModel::getInstance().updateRankingRewardList({RankingModel::KEY_ALL});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RANKING_VIEW, OpenClose{.index = tab});
    RankingModel::getInstance().updateRankingData(board);
}
SHOW_VIEW(RankingView) { open(1, RankingModel::KEY_ALL); }
SHOW_VIEW(RankingViewOfRebirth) { open(2, RankingModel::KEY_JINGJIE); }
SHOW_VIEW(RankingViewAcrossServers) {
    // The page of tab 3 ignores this server board; the cross-server rows below are what fills it.
    open(3, RankingModel::KEY_LV);
    std::vector<p_cross_rank> rows;
    for (int i = 1; i <= 50; ++i)
        rows.push_back({i, i % 3 ? "华东二百五十六区" : "江南一区", ViewRegistry::somebody(i), (i + i / 4) % 3 + 1,
                        20 - i / 6, 98'760 - i * 1'310, 100 + i});
    RankingModel::getInstance().updateCs1v1RankingData(RankingModel::KEY_CS1V1_TOTAL, rows);
}
SHOW_VIEW(RankingViewAcrossServersEmpty) {
    open(3, RankingModel::KEY_LV);
    // An empty list brings up the hint on how to earn merit.
    RankingModel::getInstance().updateCs1v1RankingData(RankingModel::KEY_CS1V1_TOTAL, {});
}
SHOW_VIEW(RankingViewOfFlags) {
    ScoreBoard& board = CrossGVGModel::getContest().board();
    // Filled before the window opens, since the page draws the contest's places as soon as it
    // enters.
    for (int i = 1; i <= 10; ++i)
        board.places.push_back(
            {i, i, ViewRegistry::someGuild(i) + std::string(i % 3 ? "\n[华东二百五十六区]" : "\n[江南一区]"),
             ViewRegistry::somebody(i), 128'000'000 - i * i * 531'000, 4000 - i * 90});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RANKING_VIEW, OpenClose{.index = 5});
}
SHOW_VIEW(RankingRewardView) {
    // 202 is the reward group that the weekly cross-server page asks for.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RANDKING_REWARD_VIEW, RankingRewards{{}, 202});
}
