/*
 * Stages the module's windows with made-up state, one SHOW_VIEW for each picture. The scenes write
 * into the shared role and gift model and then open a window by event or by pushing it. State has
 * to be set first, because OpenServerGiftView chooses its tabs while it is built.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/openServerGift/OpenServerGiftView.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/openServerGift/SkillShowView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(SevenDayLogin) {
    myRole().attr.level = 82;  // old enough to take them
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = {2, 2, 1, 0, 0, 0, 0}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays());
}

static void showPacks(const std::vector<int32_t>& days) {
    myRole().attr.level = 82;
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = days});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SERVER_Gift_VIEW, kOpen);
}
// Without a record getNextDay gives 0, so only tabs with packs appear.
SHOW_VIEW(OpenServerGiftView) { showPacks({}); }
SHOW_VIEW(DayGiftCellView) {
    // The day cells need the days page, which exists only while a day is left; here five are.
    showPacks({2, 2, 1, 0, 0, 0, 0});
    PanelManager::getView<OpenServerGiftView>()->showIndex(1);
}
SHOW_VIEW(OpenServerGiftNone) { PanelManager::push(make<OpenServerGiftView>(std::vector<int>())); }
SHOW_VIEW(ShengQiTipsView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENG_QI_TIPS_VIEW, kOpen); }
SHOW_VIEW(SkillShowView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_SHOW_VIEW, OpenClose{.index = SkillShowView::Plain});
}
SHOW_VIEW(SkillShowSecret) {
    myRole().attr.category = 2;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_SHOW_VIEW, OpenClose{.index = SkillShowView::Secret});
}
