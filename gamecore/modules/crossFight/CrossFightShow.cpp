// The melee and the guilds' war for flags.
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/crossFight/CrossFightEvents.h"
#include "gamecore/modules/crossFight/CrossFightModel.h"
#include "gamecore/modules/crossGVG/CrossGVGEvents.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Fills a board with made-up places for either contest. Player and guild both get id 3, so the
// third row is the own one whichever id the contest compares, and it agrees with rank 3. Rows are
// appended, so the board should be empty before.
static void fill(ScoreBoard& board, const char* (*name)(int), const char* (*detail)(int)) {
    board.score = 1260, board.rank = 3;
    DataGlobal().myId = 3, myRole().base.family_id = 3, myRole().attr.level = 126;
    // Power and score fall with the place: the first has 125,300,000 and 4070, the fourteenth
    // 85,000,000 and 2380. Odd rows get a long server name and even ones a short one, each on a
    // second line.
    for (int i = 1; i <= 14; ++i)
        board.places.push_back({i, i, name(i) + std::string(i % 2 ? "\n[华东二百五十六区]" : "\n[江南二区]"), detail(i),
                                128'400'000 - i * 3'100'000, 4200 - i * 130});
    // The running and the final ranking read different lists, so both get the same rows.
    board.last = board.places;
}
static void melee() {
    fill(CrossFightModel::getInstance().board, ViewRegistry::somebody, [](int) { return "126"; });
}
static void war() { fill(CrossGVGModel::getContest().board(), ViewRegistry::someGuild, ViewRegistry::somebody); }

// Index 3 is the tab under which the melee's record enters its page; the war's is 4.
SHOW_VIEW(CrossFightView) {
    melee();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{.index = 3});
}
SHOW_VIEW(SeeCrossFightRankView) {
    // Must come before the window opens: filling does not signal a change, so the view sees the
    // rows only because it reads the board on entering.
    melee();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEECROSSFIGHTRANK_VIEW, kOpen);
}
SHOW_VIEW(CrossFightRankView) {
    melee();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSFIGHTRANK_VIEW, kOpen);
}
// Needs no board, since the rewards come from the configuration table.
SHOW_VIEW(CrossFightRewardView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSFIGHTREWARD_VIEW, kOpen); }
SHOW_VIEW(CrossFightInforView) {
    melee();
    ViewRegistry::standsAt = {40, 40};
    MapPanels::showFor(GameGlobal().map.mapId = CrossFightModel::kMap);
    // 754 seconds are 12 minutes and 34 seconds.
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(CrossGVGView) {
    war();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{.index = 4});
}
SHOW_VIEW(CheckOutCrossGVGRankView) {
    war();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_GVG_CHECKOUT_RANG_VIEW, kOpen);
}
SHOW_VIEW(CrossGVGRankView) {
    war();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_GVG_END_RANK_VIEW, kOpen);
}
SHOW_VIEW(CrossGVGLookRewardView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_GVG_LOOKREWARD_VIEW, kOpen); }
SHOW_VIEW(CrossGVGInforView) {
    war();
    ViewRegistry::standsAt = {40, 64};
    MapPanels::showFor(GameGlobal().map.mapId = CrossGVGModel::kMap);
    MapTime::set(GameGlobal().serverTime + 754);
}
