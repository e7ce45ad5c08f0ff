// How the player sets out for what a quest asks.
#include "gameconfig/elementpos.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mission/Collecting.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"

using namespace MissionConstant;

static constexpr int kGrownUp = 80;  // from the next level on players go their own ways
static constexpr int kPlaceOfMonster = 5;
static constexpr int kFlyShoes = 2001054, kFree = 3;  // kind of item, way of travelling

static void follow(const missionVO::Link& link) {
    if (link.type == FOLLOW_LINK_TYPE_OPEN_PANEL) {
        Dispatcher::openByName(link.panel);
        return;
    }
    BattleModule::setAutoFight(false);
    SkillModule::forceWay();
    switch (link.type) {
        case FOLLOW_LINK_TYPE_NPC:
            return GameUtil::findNpcAndOpen(link.id);
        case FOLLOW_LINK_TYPE_MONSTER:
            return GameUtil::findMonsterAndAttack(link.mapId, link.id);
        case FollOW_LINK_TYPE_RANDOM_MONSTER:
            return GameUtil::findMonsterAndAttackByPos(link.mapId, link.at.x, link.at.y);
        case FOLLOW_LINK_TYPE_COLLECT:
            if (const auto* at = gameconfig::elementpos3(kPlaceOfMonster, link.mapId, link.id))
                SkillModule::mapMove(at->mapid, at->tx - 1, at->ty - 1,
                                     [type = link.id] { Collecting::send_Collect(type); });
            return;
        default:
            return;
    }
}

void MissionModel::onMissionLink(const missionVO& mission) {
    if (mission.isOpenDayLimit()) return NotifyOnScreen::add(mission.getOpenDayLimitTips());
    follow(mission.follow_link_param);
}

/// Members of the month card fly for nothing, others wear out a pair of shoes.
static bool isMyRoleCanFly() {
    return DataGlobal().month_vip || BagModel::getInstance().getGoodsNumByTypeId(kFlyShoes) > 0;
}

void MissionModel::onFlyShapeClicked(const missionVO& mission) {
    const missionVO::Link& link = mission.follow_link_param;
    const bool free = mission.config->isAutoTrans;
    if (!free && !isMyRoleCanFly()) {
        NotifyOnScreen::add("您当前不是月卡会员或者身上飞鞋不足！");
        return follow(link);
    }
    BattleModule::setAutoFight(false);
    if (link.type == FOLLOW_LINK_TYPE_NPC) GameUtil::carryToNpcAndOpen(link.id, {}, free ? kFree : 0, true);
    else if (link.type == FOLLOW_LINK_TYPE_MONSTER) GameUtil::carryToMonster(link.mapId, link.id);
}

int MissionModel::getHuntedKind() const {
    const missionVO* mission = getListMission(autoDoMissionId_);
    return mission && mission->follow_link_param.type == FOLLOW_LINK_TYPE_MONSTER ? mission->follow_link_param.id : 0;
}

bool MissionModel::autoFindTarget() {
    const missionVO* main = getMainMission();
    if (BattleModule::isAutoFight() || myRole().attr.level > kGrownUp || !isMainMissionCanAccept()) return false;
    if (main->follow_link_param.type != FOLLOW_LINK_TYPE_OPEN_PANEL) {
        autoDoMissionId_ = main->id;
        follow(main->follow_link_param);
    }
    Dispatcher::dispatchEvent(EventType::AUTO_DO_MISSION, autoDoMissionId_);
    return true;
}
