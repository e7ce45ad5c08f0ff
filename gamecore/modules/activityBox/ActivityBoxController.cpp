// 天降宝箱: chests fall on the city.
#include "gameconfig/activity.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/activityBox/ActivityBoxView.h"

namespace {

// Handed to MapPanels as the condition for this panel, and used by openClose as well, so both
// judge alike.
bool isShown(int map) { return map == kCity && ActivityState::getInstance().hasActivityBox; }
// Null when no panel stands or when the current one is of another kind.
ActivityBoxView* panel() { return dynamic_cast<ActivityBoxView*>(MapPanels::current()); }

/// Whoever is elsewhere is asked whether he wants to come.
void openClose(const OpenChests& how) {
    const int map = GameGlobal().map.mapId;
    if (how.close && panel()) return panel()->removeSelf();
    if (how.close) return;
    if (isShown(map) && !panel()) MapPanels::showFor(map);
    // Without a wish it is enough that the panel stands; nobody is invited or asked.
    if (!how.isWished) return;
    // Looked up anew, because showFor may just have put the panel up.
    if (panel()) return panel()->invite();
    const auto* row = ActivityState::getInstance().getActNoticeShow();
    // Asks only if the chests are what the button shows now; a more important activity keeps the
    // question back.
    if (row && row->icon == ActivityCalls::kChestsIcon) ActivityCalls::ask(*row);
}

}  // namespace

MODULE(activityBox) {
    MapPanels::provide(isShown, [] { return make<ActivityBoxView>(); });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ACTIVITY_BOX, openClose);
    ProtoManager::addListenServer([](const m_activity_box_info_toc& m) {
        // An answer that comes after the panel has gone is dropped.
        if (panel()) panel()->updateView(m);
    });
}
