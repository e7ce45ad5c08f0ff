// "跨服行会战": guilds of all servers fight over the flags on one map; whoever holds them gains score.
#include "gameconfig/cross_gvg_flag.h"
#include "gameconfig/cross_gvg_reward.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossFight/ScoreViews.h"
#include "gamecore/modules/crossGVG/CrossGVGEvents.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/elements/Monster.h"
#include "proto/crossgvg.h"

using Model = CrossGVGModel;

bool Model::isInMap() { return GameGlobal().map.mapId == kMap; }
// Only asks. The listener for the flag list below stores the answer and opens the map panel.
void Model::requestFlags() { ProtoManager::send(m_cross_gvg_flag_list_tos{}); }

// The war's record, built once and shared by views, listeners and the model's users. It differs
// from the melee in what a place stands for: a guild, with its leader's name and power as details.
// Only 10 places are kept, and the rewards keep the bound mark of their table, as no other is
// passed.
const ScoreContest& Model::getContest() {
    struct War {
        ScoreBoard board;
    };
    // The board is reached through ofRole at each call and is not part of the record. The own id
    // is the guild's; should it be 0, it matches no row.
    static const ScoreContest contest{.title = "跨服行会战",
                                      .map = kMap,
                                      .tab = 4,
                                      .activity = 70,
                                      .rules = 121,
                                      .rewardRules = 127,
                                      .winner = "您的行会",
                                      .who = "行会",
                                      .detail = "会长",
                                      .power = "会长战力",
                                      .sign = RankTableBase::Sign::Guild,
                                      .most = 10,
                                      .ranking = EventType::OPEN_CLOSE_CROSS_GVG_CHECKOUT_RANG_VIEW,
                                      .finalRanking = EventType::OPEN_CLOSE_CROSS_GVG_END_RANK_VIEW,
                                      .rewards = EventType::OPEN_CLOSE_CROSS_GVG_LOOKREWARD_VIEW,
                                      .board = []() -> ScoreBoard& { return ofRole<War>().board; },
                                      .own = [] { return myRole().base.family_id; },
                                      .ask = [] { ProtoManager::send(m_cross_gvg_rank_tos{.kind = 1}); },
                                      .tiers = [] { return tiersOf(gameconfig::cross_gvg_reward); }};
    return contest;
}
static const ScoreContest& war() { return Model::getContest(); }

struct CheckOutCrossGVGRankView : ScoreRankView {
    CheckOutCrossGVGRankView() : ScoreRankView(war(), false) {}
};
struct CrossGVGRankView : ScoreRankView {
    CrossGVGRankView() : ScoreRankView(war(), true) {}
};
struct CrossGVGLookRewardView : ScoreRewardView {
    CrossGVGLookRewardView() : ScoreRewardView(war()) {}
};
// Unlike the melee's panel this one begins with a hint and has a third button. That button sends a
// request and opens nothing itself; the map panel follows with the answer.
struct CrossGVGInforView : ScorePanel {
    CrossGVGInforView()
        : ScorePanel(war(), {"占领旗帜获取积分", "我的行会积分：", "我的行会排名："},
                     {{"旗帜信息", Model::requestFlags},
                      {"排行", [] { Dispatcher::dispatchEvent(war().ranking, kOpen); }},
                      {"奖励", [] { Dispatcher::dispatchEvent(war().rewards, kOpen); }}}) {}
};

// Sets up the war as the melee is set up, with the same shared views and contest code, and adds
// what only the war has: flags that can be seized and their list on the map panel.
MODULE(crossGVG) {
    war().start();
    PanelManager::opens<CheckOutCrossGVGRankView>(war().ranking);
    PanelManager::opens<CrossGVGRankView>(war().finalRanking);
    PanelManager::opens<CrossGVGLookRewardView>(war().rewards);
    MapPanels::provide<CrossGVGInforView>(Model::kMap, Model::kMap);
    // Flags stand on the map as monsters. One counts as a flag if its type has a row in the flag
    // table; for other types the lookup gives null.
    BattleModule::seize(
        [](const Monster& thing) { return gameconfig::cross_gvg_flag[thing.mdata.typeid_] != nullptr; });
    ProtoManager::addListenServer([](const m_cross_gvg_flag_list_toc& m) {
        // Stored before the panel is opened, so that it finds the new list. If the panel is open
        // already, only this observed field changes.
        Model::getInstance().setModel(&Model::limitFlagsData, m.flag_list, true);
        // asked for once more, the panel would close
        if (!PanelManager::isViewExist("MapPanel")) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
    });
    // Dropped by told when the player is not on the war's map.
    ProtoManager::addListenServer([](const m_cross_gvg_info_toc& m) { war().told(m.score, m.rank, m.remain_time); });
    ProtoManager::addListenServer([](const m_cross_gvg_rank_toc& m) {
        std::vector<ScoreBoard::Place> places;
        // Follows the field order of Place, as in the melee: the leader's name goes into detail
        // and his power into power, while id is the guild's, which is compared with the own guild.
        for (const auto& p : m.rank_list)
            places.push_back({p.rank, p.family_id, CrossHub::nameOverServer(p.server_name, p.family_name), p.owner_name,
                              p.owner_power, p.score});
        // Kind 2 is stored as the final ranking and opens its window; any other kind replaces the
        // running one.
        war().ranked(m.kind, std::move(places));
    });
}
