/*
 * Sends the request to revive, and finds the first boss row of the wanted kind that is open today,
 * or null on a day without one.
 */
#include "gamecore/modules/boss/BossModel.h"

#include "gameconfig/worldBoss.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/manager/ProtoManager.h"
#include "proto/role.h"

void BossModel::toReborn(Reborn how) { ProtoManager::send(m_role2_relive_tos{.type = int(how)}); }

const worldBossRow* BossModel::getCurBossVo(Kind kind) {
    for (const auto* row : gameconfig::worldBossByMapId)
        if (row->npcActionType == kind && Schedule::isToday(row->opendays)) return row;
    return nullptr;
}
