#include <algorithm>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/godswar.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Announce.h"
#include "practice/Growth.h"
#include "practice/Hoards.h"
#include "practice/Quests.h"
#include "proto/goods.h"
#include "proto/role.h"

// What monsters leave besides the things of their own rows: gear of their level, gems, and materials for reborn heroes.

static constexpr int kPartGoods = 20000639;                        // wings, mounts and seals have parts that advance
static constexpr int kSealedBox = 2000090;                         // gold opens it
static constexpr int kCultivation = 22700101;                      // a pill, as the windows of all bosses promise
static constexpr int kTrophy = 25100401, kGreatTrophy = 25100402;  // worth scores of beaten bosses
static constexpr int kGoldSeal = 25100103;                         // worth scores of achievements
static constexpr int kSecrets = 25, kAdvances = 41;                // levels from which their dungeons are open
static constexpr int kRebirthLevel = 79, kForgingGoods[] = {20000630, 20000631, 20000632, 20000637, 20000639};

std::vector<int> gear(int level, int grade, int category, bool isFine) {
    std::vector<int> found;
    int best = -1;
    for (const auto& row : gameconfig::itemVO.rows()) {
        if (row.kind < 101 || row.kind > 110 || row.category_limit != category) continue;
        if (row.gradeNeed > grade || (!row.gradeNeed && row.levelNeed > level)) continue;
        if ((row.typeid_ % 1000 > 100) != isFine) continue;  // finer pieces count from 101
        const int step = row.gradeNeed * 1000 + row.levelNeed;
        if (step > best) found.clear(), best = step;
        if (step == best) found.push_back(row.typeid_);
    }
    return found;
}

static void leave(World& world, Player& killer, int typeId, int count = 1) {
    if (gameconfig::itemVO[typeId]) world.drop(*killer.map, killer.tile, typeId, count, false, killer.id);
}

/// A young server recycles no gear of high rebirths yet: a bag would fill up with it.
static bool isTooEarly(World& world, int piece) {
    const auto* row = gameconfig::equipRecycle[piece];
    return row && !world.isMerged() && world.serverDay() <= row->recycle_open_day;
}

FAMILY(loot) {
    world.onKill.push_back([&world](Player& killer, int typeId) {
        const auto* beast = gameconfig::monsterVO[typeId];
        if (!beast || beast->type != 1 || !killer.account) return;
        const bool isBoss = beast->displayColor >= 6, isElite = beast->displayColor >= 4;
        const int grade = beast->level >= kRebirthLevel ? int(killer.account->role.attr.grade) : 0;
        constexpr int kRecycling = 60;
        const bool isSought = Quests::asksFor(killer, kRecycling) > 0;  // he hunts for something to hand over
        const auto happens = [&](int percent) { return world.random(1, 100) <= percent; };
        // a boss always leaves the same sorts: they make few piles, and whoever needs one knows whom to hunt
        const auto sortOf = [&](int first, int last) {
            return isBoss ? first + typeId / 100 % (last - first + 1) : world.random(first, last);
        };

        // the temples' highest difficulty leaves one piece for his next rebirths
        constexpr int kNightmare = 5202, kNextGear = 2;
        const int ahead = grade && killer.map->id / 100 == kNightmare ? kNextGear : 0;

        for (int i = 0; i < (isBoss ? 3 : 1); ++i) {
            // of what only few a day can be recycled common beasts leave less
            if (!happens(isBoss ? 100 : isElite ? 50 : isSought ? 25 : grade ? 1 : 4)) continue;
            // two in three fit their finder
            const int category = happens(66) ? killer.category : world.random(1, 3);
            auto pieces = gear(beast->level, grade + (i ? 0 : ahead), category, !grade && isElite && happens(30));
            if (pieces.empty()) pieces = gear(beast->level, grade, category, false);
            if (pieces.empty()) continue;
            const int piece = pieces[size_t(world.random(0, int(pieces.size()) - 1))];
            if (!isBoss && !isElite && isTooEarly(world, piece)) continue;
            leave(world, killer, piece);
            if (isBoss && !i && !gameconfig::godswar[killer.map->id])  // a stage has its guard's name
                announce(world, killer, 10,
                         {std::to_string(killer.map->id), std::string(beast->displayName), std::to_string(piece)});
        }
        if (beast->level >= 18 && happens(isBoss ? 100 : isElite ? 40 : 3)) {
            const int step = std::clamp(beast->level / 25 + (isBoss ? 1 : 0), 1, 4);
            // three alike make a better one
            leave(world, killer, 801004 + sortOf(0, 6) * 1000 + step * 10, isBoss ? 3 : 1);
        }
        // what the daily dungeons ask for at their doors
        const bool knowsBoth = beast->level >= kAdvances && happens(50);
        if (beast->level >= kSecrets && happens(isBoss ? 100 : isElite ? 60 : 3))
            leave(world, killer, knowsBoth ? 20000702 : 20000701, isBoss ? 2 : 1);
        if (isBoss && happens(10)) leave(world, killer, kCultivation);
        if (beast->level >= kSecrets && isElite && (isBoss ? hoards(typeId, 1) : happens(10)))
            leave(world, killer, isBoss ? kGreatTrophy : kTrophy);
        // the highest medals cost more than all achievements bring
        if (beast->level >= kRebirthLevel && isBoss && hoards(typeId, 2)) leave(world, killer, kGoldSeal);
        if (beast->level >= 20 && isBoss && hoards(typeId, 1))
            leave(world, killer, sortOf(153, 164) * 10000 + 1);  // a part
        if (beast->level >= kAdvances && isBoss && happens(15)) leave(world, killer, kSealedBox);
        if (beast->level >= 20 && (isBoss ? hoards(typeId, 2) : happens(2)))
            leave(world, killer, kPartGoods, isBoss ? 3 : 1);
        if (beast->level >= kRebirthLevel && (isBoss ? hoards(typeId, 0) : happens(5)))
            leave(world, killer, kForgingGoods[sortOf(0, std::size(kForgingGoods) - 1)], isBoss ? 3 : 1);
    });
}

COMMAND(gear) {  // he wears the best that his level and rebirth allow
    auto& goods = p.account->goods;
    std::erase_if(goods, [](auto& g) { return g.loadposition >= 101 && g.loadposition <= 110; });
    m_equip_update_toc worn;
    for (const int typeId : gear(p.level, int(p.account->role.attr.grade), p.category, false)) {
        const auto* item = gameconfig::itemVO[typeId];
        goods.push_back({.id = world.newId(),
                         .typeid_ = typeId,
                         .num = 1,
                         .bind = true,
                         .loadposition = item->kind,
                         .type = item->kind,
                         .name = std::string(item->name),
                         .current_endurance = item->naijiudu,
                         .endurance = item->naijiudu});
        worn.equips.push_back(goods.back());
    }
    p.send(worn);
    world.showStrength(p);
    if (!p.isDead()) p.hp = p.maxHp;
    p.tellFight();
}
