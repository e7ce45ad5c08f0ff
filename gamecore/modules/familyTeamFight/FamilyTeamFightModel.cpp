#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/map.h"

const family_killevilRow* FamilyTeamFightModel::rowOf(int grade) {
    for (const auto& row : gameconfig::family_killevil.rows())
        if (row.grade_min <= grade && grade < row.grade_max) return &row;
    return nullptr;
}

void FamilyTeamFightModel::goToDemon() const {
    const auto walk = [at = family_zhumo_mission] {
        SkillModule::mapMove(at.map_id, at.tx, at.ty, [at] {
            constexpr int kTeamFight = 13;
            ProtoManager::send(m_monster_touch_tos{.monster_id = at.monster_id, .status = kTeamFight});
        });
    };
    if (GameGlobal().map.mapId == family_zhumo_mission.map_id) walk();
    else GameUtil::carryToMap(family_zhumo_mission.map_id, walk);
}
