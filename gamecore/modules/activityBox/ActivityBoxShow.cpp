// Chests lie in the city, and more will come.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/activityBox/ActivityBoxView.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(ActivityBoxView) {
    GameGlobal().map.mapId = kCity;
    // Map and flag must both be set before showFor, because the panel is provided only for the
    // city while chests fall.
    ActivityState::getInstance().hasActivityBox = true;
    MapPanels::showFor(kCity);
    if (auto* panel = dynamic_cast<ActivityBoxView*>(MapPanels::current())) {
        panel->invite();
        // With seq 2 the first two waves have come and the third has not; it is due in 45 seconds.
        panel->updateView({.box_num = 17, .collect_num = 8, .next_time = GameGlobal().serverTime + 45, .seq = 2});
    }
}
