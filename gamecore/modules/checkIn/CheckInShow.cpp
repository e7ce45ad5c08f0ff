// Four days signed in, today not yet.
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/OnlineRewardModel.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int place) {
    CheckInModel::getInstance().setData(4, false);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward{{.index = place}});
}
SHOW_VIEW(Check_inView) { open(RewardHall::SignIn); }
SHOW_VIEW(OnlineLibaoView) {  // the first has been taken, the next one waits
    OnlineRewardModel::getInstance().updateOnlineRewardData(
        {.list = {{.reward_id = 1, .status = 2}, {.reward_id = 2, .status = 1}}, .daily_time = 17 * 60 + 25});
    open(RewardHall::Online);
}
