#include "gamecore/common/Links.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/OnlineRewardView.h"

/// The hall's own pages are still to come: its buttons on the main screen stay away until then.
static bool isThere(const OpenOnlineReward& what) {
    if (!what.showSevenDayLogin) NotifyOnScreen::add("系统尚未开放");
    return what.showSevenDayLogin;
}

MODULE(onlineReward) {
    for (const char* key : {"rewardsquare", "rewardsquare2"})
        HudEntries::provide(key, {.isOpen = [] { return false; }});
    PanelManager::opens<OnlineRewardView>(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, {.may = isThere});
    Links::provide("SEVENDAY", [](const Links::Values&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays());
    });
}
