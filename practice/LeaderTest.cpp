#include <algorithm>

#include "practice/TestPlay.h"
#include "proto/gm.h"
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

TEST(Leaders, HaveNoMoreLifeForWhoComesBackStrongerButStillAreAFight) {
    constexpr int kBull = 51002301, kBlow = 101;
    Play play({.others = 0, .ready = {"hero:1:24"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.moveTo(hero, kField, {16, 46});
    client.arrive();
    for (const auto& [attack, life] : {std::pair{2000, 120000}, {3000, 120000}, {1000, 60000}, {8000, 240000}}) {
        Beast* bull = play.world.place(*hero.map, kBull, {17, 46});
        ASSERT_TRUE(bull);
        hero.attack = attack;
        hero.cooling.clear();
        client.send(m_fight_attack_tos{.skill_id = kBlow, .is_monster = true, .target_id = bull->id});
        EXPECT_EQ(bull->maxHp, life) << attack;
        bull->hp = 0;
    }
}

TEST(Leaders, HisStorysGreatOneStandsHalfAMinuteAlsoForWhoHasMetItBefore) {
    constexpr int kSnake = 51003301, kQuest = 10000120, kBlow = 301;
    Play play({.others = 0, .ready = {"hero:3:36"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.moveTo(hero, kField, {16, 46});
    client.arrive();
    for (const auto& [attack, life] : {std::pair{1000, 60000}, {4000, 240000}}) {
        Beast* snake = play.world.place(*hero.map, kSnake, {17, 46});
        ASSERT_TRUE(snake);
        hero.attack = attack;
        hero.cooling.clear();
        client.send(m_fight_attack_tos{.skill_id = kBlow, .is_monster = true, .target_id = snake->id});
        EXPECT_EQ(snake->maxHp, life) << attack;
        snake->hp = 0;
        client.send(m_gm_command_tos{.text = "miss " + std::to_string(kQuest) + " 1"});
    }
}

// The first great one of the story has tricks of his own; whose quest is about another one has a longer fight, and stays
// alive in its circles.
TEST(Leaders, HisStorysGreatOnesStandLongerAndWoundWhoStaysInTheCircle) {
    constexpr int kSnake = 51003301, kQuest = 10000120, kStrong = 4000, kBlow = 301;
    for (const auto& [asked, seconds] : {std::pair{false, 30}, {true, 55}}) {
        Play play({.others = 0, .ready = {"hero:3:36"}});
        Client client(play, "hero");
        Player& hero = client.hero();
        if (asked) client.send(m_gm_command_tos{.text = "miss " + std::to_string(kQuest) + " 1"});
        play.world.moveTo(hero, kField, {16, 46});
        client.arrive();
        hero.attack = kStrong;
        hero.account->role.base.create_time = 0;  // long ago
        Beast* snake = play.world.place(*hero.map, kSnake, {17, 46});
        ASSERT_TRUE(snake);
        client.send(m_fight_attack_tos{.skill_id = kBlow, .is_monster = true, .target_id = snake->id});
        EXPECT_EQ(snake->maxHp, int64_t(kStrong) * 2 * seconds);
        const auto strikes = [&](int64_t life) {  // the deepest of the blows that he bears with so much life
            int64_t deepest = 0;
            hero.hp = life;
            const double began = now();
            play.until([&] {
                deepest = std::max(deepest, life - hero.hp);
                if (!hero.isDead()) hero.hp = life;
                return hero.isDead() || now() > began + 20;
            });
            return double(deepest) / double(hero.maxHp);
        };
        EXPECT_NEAR(strikes(hero.maxHp), asked ? 0.35 : 0.22, 0.03);  // he recovers
        EXPECT_NEAR(strikes(hero.maxHp / 2), asked ? 0.1 : 0.22, 0.03) << "it leaves him two fifths";
        strikes(hero.maxHp / 5);
        EXPECT_EQ(hero.isDead(), !asked);
    }
}
