/*
 * Keeps the reported bosses and answers which of them the player may face, which he could survive,
 * and how many hints each tab deserves. updateBossInfo filters and sorts a report into
 * allBossList; getCurBossList narrows that down by state, map rules and month card, and getTipNum
 * counts the result. The filter matters to everything after it, since later lookups in the config
 * tables are dereferenced without a test. updateTipNum stores nothing and merely signals that the
 * counts may have changed.
 */
#include "gamecore/modules/bossFB/BossFBModel.h"

#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/yueka_boss.h"
#include "gameconfig/zhuansheng_boss.h"
#include "gameconfig/zuanShiBoss.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/bossFB/BossScoreModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/bossfb.h"

using namespace gameconfig;

namespace {

constexpr int kMonthCardMap = 650001, kMembersEnvoy = 10000234;

bool isWithin(int id, int first, int last) { return first <= id && id <= last; }
const mapServerVORow* homeOf(int typeId) {
    const auto* monster = monsterVO[typeId];
    return monster ? mapServerVO[monster->findMapName] : nullptr;
}
// Lets through only bosses with a monster row, a map row and a bossInfo row, which sorting,
// isForMe and the list's cells rely on. Both excluded ranges include their ends.
bool isListed(const p_dabao_boss& boss) {
    return homeOf(boss.typeid_) && bossInfo[boss.typeid_] && !isWithin(boss.typeid_, 21003001, 21008001) &&
           !isWithin(boss.typeid_, 10000301, 10000309);
}
// The grade must lie between two bounds, both included, while level and super VIP level only have
// a lower one.
bool admits(const mapServerVORow& map) {
    const auto& me = myRole().attr;
    return isWithin(me.grade, map.enter_reincarnation, map.enter_reincarnation_max) && map.enter_level <= me.level &&
           map.enter_super_vip_level <= me.super_vip_level;
}

/// Those of the members' grounds are nobody's prey without a month card.
bool isForMe(const p_dabao_boss& boss) {
    // homeOf can return null for an arbitrary boss; only entries of allBossList, which passed
    // isListed, may come here.
    return admits(*homeOf(boss.typeid_)) &&
           (DataGlobal().month_vip || bossInfo[boss.typeid_]->npc_map_id != kMembersEnvoy);
}

}  // namespace

void BossFBModel::updateBossInfo(const Bosses& reported) {
    Bosses listed;
    std::copy_if(reported.begin(), reported.end(), std::back_inserter(listed), isListed);
    std::stable_sort(listed.begin(), listed.end(),
                     [](auto& a, auto& b) { return bossInfo[a.typeid_]->id < bossInfo[b.typeid_]->id; });
    setModel(&BossFBModel::allBossList, std::move(listed), true);
}

// Works on the raw report, not on allBossList, so bosses that isListed leaves out can still be
// found here.
void BossFBModel::setGoldBoss(const Bosses& reported) {
    goldbossInfo.clear();
    std::copy_if(reported.begin(), reported.end(), std::back_inserter(goldbossInfo), [](auto& boss) {
        const auto rows = zuanShiBoss.rows();
        return std::any_of(rows.begin(), rows.end(), [&](auto& row) { return row.bossId == boss.typeid_; });
    });
}

BossFBModel::Bosses BossFBModel::getCurBossList() const {
    Bosses alive;
    std::copy_if(allBossList.begin(), allBossList.end(), std::back_inserter(alive),
                 [](auto& b) { return b.state == Alive && isForMe(b); });
    // Highest level first; equals keep the order of their bossInfo ids from updateBossInfo.
    std::stable_sort(alive.begin(), alive.end(),
                     [](auto& a, auto& b) { return monsterVO[a.typeid_]->level > monsterVO[b.typeid_]->level; });
    return alive;
}

int BossFBModel::getTipNum(int tab) const {
    const auto& dungeons = DungeonModel::getInstance();
    switch (tab) {
        case 1:
            return int(getCurBossList().size());
        case 2:
            return dungeons.getFBRemainNum();
        case 3:
            return BossScoreModel::getInstance().getBossScoreTipNum();
        case 4:
            return dungeons.getFBRemainNum(kMonthCardMap);
        default:
            return 0;
    }
}
// Tab 5 lists all bosses and adds nothing. With 2, 0, 1 and 3 on the others the result is 6, and 0
// means no mark.
int BossFBModel::isNotice() const { return getTipNum(1) + getTipNum(2) + getTipNum(3) + getTipNum(4); }
void BossFBModel::updateTipNum() { rewardNotice(); }

void BossFBModel::setGradeBossInfo(const m_grade_boss_info_toc& record) {
    const bool isOther = std::exchange(gradeBossMap_, record.map_id) != record.map_id;
    // The exchange must stand before isOther: the other way round, a new map would end the test
    // early and leave the old number of tries stored.
    if (std::exchange(gradeBossLeft_, record.left_times) != record.left_times || isOther) updateTipNum();
}
const zhuansheng_bossRow* BossFBModel::getNextGradeBoss() const {
    if (const auto* named = zhuansheng_boss[gradeBossMap_]) return named;
    const zhuansheng_bossRow* own = &zhuansheng_boss.rows().front();
    // The last row whose lower bound is reached wins, which needs rows in rising order: with
    // bounds 1, 3 and 5, grade 4 gets the second. Below all bounds it stays the first.
    for (const auto& row : zhuansheng_boss.rows())
        if (row.grade[0] <= myRole().attr.grade) own = &row;
    return own;
}
const zhuansheng_bossRow* BossFBModel::gradeBoss() { return zhuansheng_boss[GameGlobal().map.mapId]; }

bool BossFBModel::isMonthBoss(int typeId) {
    return isWithin(typeId, 81001101, 81001107) || isWithin(typeId, 81001401, 81001405);
}

bool BossFBModel::standsUpTo(int typeId) {
    constexpr double kFight = 30;  // seconds, whoever hunts it; who strikes weakly takes longer
    constexpr int kWhole = 10000, kMostSpared = 8000, kWarrior = 1;
    const auto* boss = monsterVO[typeId];
    if (!boss) return false;
    const p_role_fight& me = myRole().fight;
    // a warrior has no shield, and strikes half as deep as the others
    const bool isWarrior = myRole().attr.category == kWarrior;
    const double shield = isWarrior ? 1 : 0.7, strikes = isWarrior ? me.max_attack * 1.15 : me.max_magic * 2.3;
    // The middle blow, less half the defence but at least a fifth of itself, then reduced by
    // shield and immunity. A blow of 1000 against a warrior with 1000 defence and 2000 immunity
    // leaves 500 * 0.8 = 400; every 2 seconds, at 10000 life, that is 0.02 of his life per second.
    const double blow = (double(boss->minAttack) + boss->maxAttack) / 2,
                 through = std::max(blow / 5, blow - double(me.defence) / 2) * shield *
                           (kWhole - std::clamp<int>(me.immune, 0, kMostSpared)) / kWhole,
                 perSecond = through / std::max(1.2, boss->attackInterval / 1000.) / std::max(1., double(me.max_hp));
    // a third of a long fight goes into its circles, which take a little less than he drinks meanwhile
    constexpr double kClaws = 2 / 3., kDrinks = 0.003;
    // Both tests must hold. At 0.02 per second, 30 seconds cost 0.6 and pass, but a fight of 100
    // seconds costs (0.0133 - 0.003) * 100 = 1.03, more than a whole life, so the boss counts as
    // too strong.
    const double lasts = std::max(kFight, double(boss->hp) / std::max(1., strikes));
    return perSecond * kFight <= 1 && (perSecond * kClaws - kDrinks) * lasts <= 1;
}

const yueka_bossRow* BossFBModel::getPrerogativeBossConfig() {
    // Takes the row of the nearest grade at or below the player's own, and null if there is none
    // down to 0.
    for (int grade = myRole().attr.grade; grade >= 0; --grade)
        if (const auto* row = yueka_boss[grade]) return row;
    return nullptr;
}
