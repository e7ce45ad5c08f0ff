#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(SevenDayLogin) {
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = {2, 2, 1, 0, 0, 0, 0}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays());
}
