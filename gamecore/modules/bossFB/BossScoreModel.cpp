/*
 * Answers what the lit stars are worth and whether the next one can be paid for. The one thing
 * stored is the level; scores, coins and rebirths are read from their own models at each call, so
 * no answer here goes stale.
 */
#include "gamecore/modules/bossFB/BossScoreModel.h"

#include <algorithm>

#include "gameconfig/bossScore.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"

BossScoreModel::Attributes BossScoreModel::getAttrValues(int level) {
    Attributes sum;
    for (const auto& row : gameconfig::bossScore.rows()) {
        if (row.level > level) continue;
        sum.attack += row.attack, sum.defence += row.defence, sum.magicDefence += row.mofang, sum.power += row.power;
    }
    return sum;
}

// Null while the level is unknown and also past the last star, so callers who must tell the two
// apart look at level as well.
const bossScoreRow* BossScoreModel::getNextLevelData() const {
    return level ? gameconfig::bossScore[*level + 1] : nullptr;
}
int BossScoreModel::pageOf(int level) { return std::clamp(level / kStarsOnPage + 1, 1, kPages); }
int64_t BossScoreModel::getBossScore() { return ExchangeShopModel::getInstance().getScore(kScore).value_or(0); }
int64_t BossScoreModel::getCoins() { return myRole().attr.silver_bind + myRole().attr.silver; }

// Without a next star each answer stays true and passes() holds. Whoever needs a real star has to
// check getNextLevelData() too, as getBossScoreTipNum() does.
BossScoreModel::Check BossScoreModel::checkNext() const {
    const auto* next = getNextLevelData();
    if (!next) return {};
    return {getBossScore() >= next->needScore, getCoins() >= next->cost_silver, myRole().attr.grade >= next->needGrade};
}
int BossScoreModel::getBossScoreTipNum() const {
    return getNextLevelData() && getBossScore() > 0 && checkNext().passes();
}
