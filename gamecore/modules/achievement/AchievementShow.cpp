// A hero of some weeks: much is reached, some of it not claimed yet.
#include "gameconfig/achievement.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/achievement/AchievementEvents.h"
#include "gamecore/modules/achievement/AchievementModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int tab, int medals) {
    myRole().attr.level = 80;
    PlayerFacts::getInstance().silver_bind = 5200000;
    ExchangeShopModel::getInstance().setScore(ExchangeShopModel::CHENGJIU, 3210);
    std::vector<int> owned;
    for (int i = 0; i < medals; ++i) owned.push_back(AchievementModel::kFirstMedal + i);
    AchievementModel::getInstance().setMedalRewardList(owned);
    std::vector<p_achievement> all;
    for (const auto& row : gameconfig::achievement.rows())
        all.push_back({row.classifyID, row.eventID, row.eventID > 3 ? 0 : row.eventID == 1 ? 2 : 1});
    AchievementModel::getInstance().updateAchievementInfo(all);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACHIEVEMENT_VIEW, OpenClose{.index = tab});
    Dispatcher::dispatchEvent(EventType::ACHIEVEMENT_INFO_CHANGED, AchievementChange{2});
}
SHOW_VIEW(AchievementView) { open(1, 0); }
SHOW_VIEW(MedalAchiView) { open(2, 1); }
SHOW_VIEW(MedalAchiFirst) { open(2, 0); }
SHOW_VIEW(MedalAchiAll) { open(2, 10); }
