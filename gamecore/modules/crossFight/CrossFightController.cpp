// "跨服大乱斗": two camps of people from everywhere, dealt anew again and again; each fights for his own score.
#include "gameconfig/cross_fighting_reward.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossFight/CrossFightEvents.h"
#include "gamecore/modules/crossFight/CrossFightModel.h"
#include "gamecore/modules/crossFight/ScoreViews.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "proto/crossfight.h"

// The one record of the melee, built at the first call. Views and listeners keep references to it,
// so it has to be a static and not a copy. The record is const, yet its board stays writable,
// because it holds only a function that reaches the model's board.
static const ScoreContest& melee() {
    static const ScoreContest contest{.title = "跨服大乱斗",
                                      .map = CrossFightModel::kMap,
                                      .tab = 3,
                                      .activity = 57,
                                      .rules = 113,
                                      .rewardRules = 126,
                                      .winner = "您",
                                      .who = "玩家",
                                      .detail = "等级",
                                      .power = "战斗力",
                                      .sign = RankTableBase::Sign::Person,
                                      .most = 1000,
                                      .ranking = EventType::OPEN_CLOSE_SEECROSSFIGHTRANK_VIEW,
                                      .finalRanking = EventType::OPEN_CLOSE_CROSSFIGHTRANK_VIEW,
                                      .rewards = EventType::OPEN_CLOSE_CROSSFIGHTREWARD_VIEW,
                                      .board = []() -> ScoreBoard& { return CrossFightModel::getInstance().board; },
                                      .own = [] { return DataGlobal().myId; },
                                      .ask = [] { ProtoManager::send(m_cross_fighting_rank_tos{.kind = 1}); },
                                      .tiers = [] { return tiersOf(gameconfig::cross_fighting_reward, true); }};
    return contest;
}

struct SeeCrossFightRankView : ScoreRankView {
    SeeCrossFightRankView() : ScoreRankView(melee(), false) {}
};
struct CrossFightRankView : ScoreRankView {
    CrossFightRankView() : ScoreRankView(melee(), true) {}
};
struct CrossFightRewardView : ScoreRewardView {
    CrossFightRewardView() : ScoreRewardView(melee()) {}
};
// No hint is given, so the panel begins with the score line. The buttons only dispatch events; the
// windows are tied to those events in the module below.
struct CrossFightInforView : ScorePanel {
    CrossFightInforView()
        : ScorePanel(melee(), {.score = "我的积分：", .rank = "我的排名："},
                     {{"查看排名", [] { Dispatcher::dispatchEvent(melee().ranking, kOpen); }},
                      {"奖励预览", [] { Dispatcher::dispatchEvent(melee().rewards, kOpen); }}}) {}
};

// Ties the record to the game: its page in the hub, a window for each of its events, the panel for
// its map, and the server's messages, which are turned into calls of the shared contest code.
MODULE(crossFight) {
    melee().start();
    PanelManager::opens<SeeCrossFightRankView>(melee().ranking);
    PanelManager::opens<CrossFightRankView>(melee().finalRanking);
    PanelManager::opens<CrossFightRewardView>(melee().rewards);
    MapPanels::provide<CrossFightInforView>(melee().map, melee().map);
    // Passed on unchecked, since told itself drops the news when the player is on another map.
    ProtoManager::addListenServer(
        [](const m_cross_fighting_info_toc& m) { melee().told(m.score, m.rank, m.remain_time); });
    ProtoManager::addListenServer([](const m_cross_fighting_rank_toc& m) {
        std::vector<ScoreBoard::Place> places;
        // The order must follow the fields of Place: rank, id, name, detail, power, score. The
        // last two have the same type, so swapping them would still compile. The level becomes
        // text because detail is a string, which the war uses for a guild leader's name.
        for (const auto& p : m.rank_list)
            places.push_back({p.rank, p.role_id, CrossHub::nameOverServer(p.server_name, p.role_name),
                              std::to_string(p.role_level), p.power, p.score});
        // Taken on every map, unlike the score, so a final ranking also reaches a player who has
        // already left.
        melee().ranked(m.kind, std::move(places));
    });
    ProtoManager::addListenServer([](const m_cross_fighting_battle_change_toc&) {
        constexpr int kSeconds = 5;
        // The new division matters only to those who fight, so nobody elsewhere sees the five
        // seconds counted down.
        if (CrossHub::isAt(melee().map)) GreatCountDown::show(kSeconds, {}, "阵营重新划分");
    });
}
