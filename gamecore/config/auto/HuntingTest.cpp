#include <algorithm>
#include <cmath>
#include <map>

#include "gameconfig/bossInfo.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/levelAttr.h"
#include "gameconfig/levelVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/mission.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

namespace {

/// A warrior in the plain gear that his level lets him wear, and nothing else that makes heroes strong.
struct Hero {
    double life = 0, attack = 6, defence = 0;
    explicit Hero(int level) {
        std::map<int, const itemVORow*> worn;
        for (const auto& item : itemVO.rows())
            if (const bool isPlain = item.typeid_ % 1000 < 100; isPlain && item.kind >= 101 && item.kind <= 110 &&
                                                                item.category_limit == 1 && !item.gradeNeed &&
                                                                item.levelNeed <= level)
                if (const auto*& best = worn[item.kind]; !best || best->levelNeed < item.levelNeed) best = &item;
        for (const auto& [kind, item] : worn) life += item->hp, attack += item->attack, defence += item->defense;
        if (const auto* grown = levelAttr(1, level))
            life += grown->addHp, attack += grown->addAttack, defence += grown->addDefence;
    }
    /// As long as he strikes by himself, with all that he has learned.
    double secondsFor(const monsterVORow& beast) const {
        return double(beast.hp) / (1.45 * (attack - beast.defense / 2.));
    }
    /// Of his life, while so many fall one after the other.
    double loses(const monsterVORow& beast, int pack) const {
        const double blow = (beast.minAttack + beast.maxAttack) / 2. - defence / 2;
        return secondsFor(beast) * pack * (pack + 1) / 2 * blow / (beast.attackInterval / 1000. + 0.2) / life;
    }
};

/// Where one walks from land to land, behind the first field.
bool livesInTheOpen(const monsterVORow& m) {
    const auto* rules = mapServerVO[m.findMapName];
    return rules && !rules->is_copy && !mapTransferVO2[m.findMapName].empty() && m.type == 1 && m.level > 22;
}

}  // namespace

TEST(Hunting, UpToTheHighestLevelABossOfTheFieldsWaitsForWhoeverGrows) {
    constexpr int kInTheField = 1, kFirst = 30, kNear = 10;
    for (const auto& hero : levelVO.rows()) {
        int grade = 0;  // as often reborn as his level allows
        for (const auto& row : flyRaiseVO.rows())
            if (row.needLevel <= hero.level) grade = std::max(grade, row.level);
        const auto waits = [&](const bossInfoRow& boss) {
            const auto* beast = monsterVO[boss.bossId];
            const auto* land = beast ? mapServerVO[beast->findMapName] : nullptr;
            return boss.TypeID == kInTheField && land && std::abs(beast->level - hero.level) <= kNear &&
                   land->enter_level <= hero.level && land->enter_reincarnation <= grade;
        };
        EXPECT_TRUE(hero.level < kFirst || std::ranges::any_of(bossInfo.rows(), waits)) << hero.level;
    }
}

TEST(Hunting, ALevelTakesAQuarterOfAnHourAt25AndAnHourAt70) {
    constexpr double kAtOnce = 0.65;  // measured: his skills hit several of a pack, and ways and drops cost little
    std::map<int, double> minutes;
    for (const auto& m : monsterVO.rows())
        if (livesInTheOpen(m) && m.displayColor == 1)
            minutes[m.level] = double(levelVO[m.level]->exp) / m.exp * Hero(m.level).secondsFor(m) * kAtOnce / 60;
    ASSERT_GT(minutes.size(), 30u);
    for (const auto& [level, time] : minutes) {
        const double wanted = 15 + (level - 25);
        EXPECT_GT(time, wanted * 0.6) << "level " << level;
        EXPECT_LT(time, wanted * 1.4) << "level " << level;
    }
}

TEST(Hunting, ThreeAreAFightSevenADeathABossIsNarrow) {
    for (const auto& m : monsterVO.rows()) {
        if (!livesInTheOpen(m)) continue;
        const Hero hero(m.level);
        if (m.displayColor == 1) {
            EXPECT_GT(hero.loses(m, 3), 0.2) << m.displayName;
            EXPECT_LT(hero.loses(m, 3), 0.65) << m.displayName;
            EXPECT_GT(hero.loses(m, 7), 1) << m.displayName;
        } else if (m.displayColor == 6) {
            // every ten seconds a medicine gives him a fifth of his life; the other classes bear less
            const double time = hero.secondsFor(m), left = 1 + int(time / 10) * 0.2 - hero.loses(m, 1);
            EXPECT_GT(left, 0.1) << m.displayName << " in " << time;
            EXPECT_LT(left, 0.7) << m.displayName << " in " << time;
        }
    }
}

TEST(Hunting, TheMainLineCallsAgainWithinMinutesAndLaterWithinAnHourAndAHalf) {
    constexpr int kMain = 1, kOut = 10000135;  // the first errand beyond the first field
    std::map<int, const missionRow*> after;
    for (const auto& quest : mission.rows())
        if (quest.type == kMain) after[quest.currenttaskid] = &quest;
    double level = 25;  // with its part that is done already
    int quests = 0;
    for (const missionRow* quest = after[kOut]; quest; quest = after[quest->id], ++quests) {
        if (quest->level >= 85 && quest->opendayLimit > 1) break;  // from here on it is a tale a day
        double hunted = 0;                                         // minutes, as measured above
        for (; level < quest->level; level = std::floor(level) + 1)
            hunted += (std::floor(level) + 1 - level) * (15 + std::floor(level) - 25);
        // up to 45 he is new: an evening takes him there, from one story to the next, and a second one far beyond 60
        EXPECT_LT(hunted, quest->level <= 45 ? 10 : quest->level <= 75 ? 35 : 90) << "before " << quest->displayName;
        for (double left = double(quest->expReward); left > 0;) {
            const double whole = double(levelVO[int(level)]->exp), missing = (std::floor(level) + 1 - level) * whole;
            level = left < missing ? level + left / whole : std::floor(level) + 1;
            left -= missing;
        }
    }
    EXPECT_GT(quests, 25);
}
