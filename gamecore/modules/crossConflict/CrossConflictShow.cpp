/*
 * Fills in made-up states of the war and opens its views on them. Data for the shared model are
 * written straight into its fields, which notifies no listener, so they have to stand there before
 * the view opens. The choice and the result take their data with the event or the constructor
 * instead.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/crossConflict/CrossConflictEvents.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/modules/crossConflict/CrossConflictResultView.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/ui/ViewRegistry.h"

using Model = CrossConflictModel;
static Model& model() { return Model::getInstance(); }

/// Half way through the second round.
SHOW_VIEW(CrossConflictView) {
    auto& bracket = model().bracket;
    for (int i = 0; i < 16; ++i) {
        const char* guild = ViewRegistry::someGuild(i);
        bracket.round_1.insert(bracket.round_1.end(), {guild, ""});
        if (i % 2) continue;  // of two neighbours one goes on
        // Six of the eight winners are known here: i = 0, 2 and so on to 10 have names, 12 and 14
        // stay empty.
        bracket.round_2.insert(bracket.round_2.end(), {i < 12 ? guild : "", ""});
        if (i % 4 == 0) bracket.round_3.insert(bracket.round_3.end(), {i < 8 ? guild : "", ""});
    }
    model().rewards = {false, true, true};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{.index = 5});
}
SHOW_VIEW(CrossConflictInfoView) {
    model().battle = {.enmy_door_hp = 42, .enmy_base_hp = 100, .my_door_hp = 87, .my_base_hp = 100};
    // State 2 is not the living one, so the panel counts down from 95.
    model().boss = {.state = 2}, model().bossAt = GameGlobal().serverTime + 95;
    // The map id is set within the call, before the panels of that map are shown.
    MapPanels::showFor(GameGlobal().map.mapId = Model::kMap);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(CrossConflictChooseView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW, OpenClose{.index = 1});
}
SHOW_VIEW(CrossConflictResultView) {
    PanelManager::push(make<CrossConflictResultView>(m_cross_familylol_round_result_toc{
        .is_win = true, .exp = 500, .item_list = {{23501301, 250}, {23501401, 250}}}));
}
