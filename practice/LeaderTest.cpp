#include <algorithm>

#include "practice/TestPlay.h"
#include "proto/map.h"

// A busy machine makes any clock unfair: what counts is the life that it shows him.
TEST(Leaders, AreAFightOfHalfAMinuteForWhoeverHasNotOutgrownThem) {
    constexpr int kBull = 51002301, kStrong = 4000, kBlow = 101;
    for (const auto& [level, seconds] : {std::pair{24, 30}, {60, 0}}) {
        Play play({.others = 0, .ready = {"hero:1:" + std::to_string(level)}});
        Client client(play, "hero");
        Player& hero = client.hero();
        play.world.moveTo(hero, kField, {16, 46});
        client.arrive();
        hero.attack = kStrong;
        const Beast* bull = play.world.place(*hero.map, kBull, {17, 46});
        ASSERT_TRUE(bull);
        client.send(m_fight_attack_tos{.skill_id = kBlow, .is_monster = true, .target_id = bull->id});
        EXPECT_EQ(bull->maxHp, std::max<int64_t>(bull->row->hp, int64_t(kStrong) * 2 * seconds)) << level;
    }
}
