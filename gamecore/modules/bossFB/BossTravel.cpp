/*
 * Decides how the hero gets to a boss and sets him going. The month card and the boss's known
 * place are checked first, and auto fight and the open windows are touched after that, so a
 * refusal leaves the screen as it was. Bosses in the field go through toField, which ends in the
 * search for the monster; the others lead to an NPC.
 */
#include "gamecore/modules/bossFB/BossTravel.h"

#include "gameconfig/bossInfo.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"

namespace {

constexpr int kInTheField = 1, kMonster = 5, kMonthCardTab = 4;

void offerMonthCard() {
    const auto buy = [] { openRecharge(kMonthCardTab); };
    ui::createAlertView({.btns = {{}, {"", buy}},
                         .text = "非月卡会员无法进入，是否开通月卡会员？",
                         .alertTag = "goBuyMonthVIP",
                         .silence = AlertView::Silence::Ignore});
}

/// From the map's gate on he walks; he sets out when the teleport has arrived.
void toField(const bossInfoRow& boss, int map) {
    const int here = GameGlobal().map.mapId;
    const auto walk = [map, id = boss.bossId] { GameUtil::findMonsterAndAttack(map, id); };
    // With no road the teleport goes straight to the boss's map, whether he can fly or not. With a
    // road, a flyer is carried to npc_map_id and walks on: from map 1, with the gate on 2 and the
    // boss on 3, he lands on 2. Already on either map, he just walks.
    if (here != map && !SkillModule::hasRoad(map)) GameUtil::carryToMap(map, walk);  // as the fairy's stone does
    else if (Helper::isMyRoleCanFly() && here != boss.npc_map_id && here != map)
        GameUtil::carryToMap(boss.npc_map_id, walk);
    else walk();
}

}  // namespace

void BossTravel::go(int typeId) {
    const auto* boss = gameconfig::bossInfo[typeId];
    const auto* monster = gameconfig::monsterVO[typeId];
    if (!boss || !monster) return;
    if (!DataGlobal().month_vip && BossFBModel::isMonthBoss(typeId)) return offerMonthCard();
    const bool inField = boss->TypeID == kInTheField;
    if (inField && !gameconfig::elementpos3(kMonster, monster->findMapName, typeId))
        return NotifyOnScreen::add("找不到该BOSS的位置，暂时无法前往");
    BattleModule::setAutoFight(false);
    SkillModule::forceWay();
    PanelManager::clearView();  // also the window that led to the panel: he wants to see the fight
    if (inField) toField(*boss, monster->findMapName);
    else if (Helper::isMyRoleCanFly()) GameUtil::carryToNpcAndOpen(boss->npc_map_id);
    else GameUtil::findNpcAndOpen(boss->npc_map_id);
}
