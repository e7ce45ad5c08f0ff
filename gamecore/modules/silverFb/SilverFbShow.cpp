/*
 * Prepares sample states in which the entry window and the crystal panel can be looked at. Each
 * case first sets the role, dungeon or map data and opens the view last, since the view reads them
 * as it opens.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/silverFb/SilverFbModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(SilverFbView) {
    myRole().attr.level = 80;
    DungeonModel::getInstance().saveCopyProgress({530001, 0, 0});
    Dispatcher::openByName("OPEN_CLOSE_SILVERFB_VIEW", {.index = 1});
}
SHOW_VIEW(SilverFbHammer) {
    // Grade 4 meets the condition of the second dungeon, and isMerge lifts its wait for the
    // server's day.
    myRole().attr.grade = 4, GameGlobal().isMerge = true;
    DungeonModel::getInstance().saveCopyProgress({640007, 0, 0});
    Dispatcher::openByName("OPEN_CLOSE_SILVERFB_VIEW", {.index = 2});
}
SHOW_VIEW(SilverFbMsgView) {
    GameGlobal().map.mapId = SilverFbModel::kMap;
    // The five values add up to 36, enough for the guide on the claim button, and the 0 shows a
    // line not yet gathered.
    SilverFbModel::getInstance().fbInfo = m_copy_silver_fb_toc{
        .info = {{53000101, 10}, {53000102, 7}, {53000103, 0}, {53000104, 10}, {53000105, 9}}, .total_purity = 36};
    MapTime::set(GameGlobal().serverTime + 154);
    MapPanels::showFor(SilverFbModel::kMap);
}
