// Whoever was away for some days.
#include "gameconfig/retrieve.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/findBack/FindBackEvents.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(bool missedMuch) {
    myRole().attr.level = 80;
    std::vector<p_retrieve> day;
    // Gives each type 1 to 3 remaining runs, for example type 4 gets 4 % 3 + 1 = 2.
    for (const auto& row : gameconfig::retrieve.rows()) day.push_back({1, row.type, row.type % 3 + 1});
    // Must come before the hall is opened, so that the page finds its data. The picks for weekday
    // 4 need at least six config rows.
    if (missedMuch) FindBackModel::getInstance().initData({{2, day}, {4, {day[0], day[3], day[5]}}, {5, {day[1]}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW,
                              OpenOnlineReward{{.index = RewardHall::FindBack}});
}
SHOW_VIEW(FindBackView) { open(true); }
SHOW_VIEW(FindBackNone) { open(false); }
SHOW_VIEW(FindBackTipView) {
    open(true);
    // Weekday 2, type 1, id 1, 2 runs: the number agrees with 1 % 3 + 1 from open.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FINDBACK_TIP_VIEW, OpenFindBackTip{{}, {2, 1, 1, 2}});
}
