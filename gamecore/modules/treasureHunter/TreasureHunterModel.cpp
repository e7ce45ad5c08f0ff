#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"

#include "gameconfig/catch_mission.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/treasureHunter/TreasureHunterEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"

static constexpr int kNear = 3;

std::string TreasureHunterModel::whyLocked() {
    const auto& rules = *gameconfig::catch_mission[1];
    if (GameUtil::getFewDaysAfterOpenSever() < rules.star_day && GameGlobal().isMerge == false)
        return "任务在开服第" + std::to_string(rules.star_day) + "天开启";
    return myRole().attr.grade < rules.limit_level ? std::to_string(rules.limit_level) + "转及以上可接受任务" : "";
}

GoodsList TreasureHunterModel::getReward() {
    std::vector<Reward> reward;
    for (const int type : gameconfig::catch_mission[1]->reward) reward.push_back({.id = type});
    return reward;
}

void TreasureHunterModel::moveAndTouch() const {
    if (const auto& at = missionInfo.enter_boss_pos; at && missionInfo.monster_id)
        SkillModule::mapMove(at->map_id, at->tx, at->ty, [] { getInstance().touchIfNear(); });
}
void TreasureHunterModel::carryAndTouch() const {
    const auto& at = missionInfo.enter_boss_pos;
    if (!at || !missionInfo.monster_id) return;
    GameUtil::setArrivalAction([] { getInstance().touchIfNear(); });
    SceneModule::startTransfer(at->map_id, at->tx, at->ty);
}

void TreasureHunterModel::touchIfNear() const {
    const Monster* boss = ElementsManager::alreadyHaveMonster(missionInfo.monster_id);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (boss && me && getGridDistance(boss->gridPosition(), me->gridPosition()) <= kNear) checkIsMineBoss(boss->id);
}
void TreasureHunterModel::checkIsMineBoss(int64_t monster) const {
    if (monster <= 0 || monster != missionInfo.monster_id) return NotifyOnScreen::add("这个BOSS不属于你");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASURE_HUNTER_FB_VIEW, kOpen);
}
