/*
 * Works out from the role's attributes and the config tables what the next grade asks for and what
 * an exchange would bring. Apart from remain_times nothing is stored, so answers follow the
 * attributes as they stand at the call. getNextGrade returning null marks the top, and the other
 * answers about the next grade rest on it.
 */
#include "gamecore/modules/realm/RealmModel.h"

#include <algorithm>
#include <cmath>

#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/levelVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/role/RoleModel.h"

int RealmModel::getMaxGradeNum() { return int(gameconfig::flyRaiseVO.rows().size()) - 1; }
const flyRaiseVORow& RealmModel::getGrade() {
    return *gameconfig::flyRaiseVO[std::clamp(myRole().attr.grade, 0, getMaxGradeNum())];
}
const flyRaiseVORow* RealmModel::getNextGrade() { return gameconfig::flyRaiseVO[myRole().attr.grade + 1]; }
int64_t RealmModel::getNextXiuWeiVal() { return getNextGrade() ? getNextGrade()->need_exp : 0; }
int RealmModel::getNextNeedLevel() { return getNextGrade() ? getNextGrade()->needLevel : 0; }

int RealmModel::getRemainTime() const {
    // Level 80 with 5 left gives 1, level 85 with 20 left gives 6. The inner max keeps the upper
    // bound from falling below 0, which std::clamp does not allow.
    return std::clamp(myRole().attr.level - kLowestLevel, 0, std::max(0, remain_times));
}
int RealmModel::getChangeLevel(int exchanges) {
    const int level = myRole().attr.level;
    return level <= kLowestLevel ? level : level - exchanges;
}
bool RealmModel::isNotice() const {
    const p_role_attr& a = myRole().attr;
    return getNextGrade() && a.next_level_cultivation >= getNextXiuWeiVal() && a.level >= getNextNeedLevel();
}

int64_t RealmModel::getExchangeGain() {
    const p_role_attr& a = myRole().attr;
    const auto *now = gameconfig::levelVO[a.level], *lower = gameconfig::levelVO[a.level - 1];
    if (!now || !lower || now->exp <= 0) return 0;
    double done = double(a.exp) / double(now->exp);
    // More than a full level counts by its fraction: 250 of 100 with 80 for the level below makes
    // done 0.5 and given 250 + 40 = 290.
    if (done > 1) done -= std::floor(done);
    const double given = std::floor(double(a.exp) + (1 - done) * double(lower->exp));
    const bool hasCard = DataGlobal().month_vip && DataGlobal().month_vip_lv == 3;
    // a hair more, so that a product that is whole stays so
    return int64_t(std::floor(given * (hasCard ? getGrade().yueka_get_exp : getGrade().get_exp) + 1e-6));
}
