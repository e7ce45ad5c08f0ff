#include <algorithm>

#include "practice/TestPlay.h"
#include "proto/map.h"

namespace {

/// How long a hero needs who strikes whenever he may and never steps aside.
double fightsFor(int level, int attack, int leader, double* lowest = nullptr) {
    Play play({.others = 0, .ready = {"hero:1:" + std::to_string(level)}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.moveTo(hero, kField, {16, 46});
    client.arrive();
    hero.attack = attack;
    Beast* boss = play.world.place(*hero.map, leader, {17, 46});
    if (!boss) return 0;
    const double began = now();
    play.until([&] {
        client.send(m_fight_attack_tos{.skill_id = 101, .is_monster = true, .target_id = boss->id});
        if (lowest) *lowest = std::min(*lowest, double(hero.hp) / double(hero.maxHp));
        return boss->isDead() || hero.isDead();
    });
    return now() - began;
}

}  // namespace

TEST(Leaders, StandHalfAMinuteAndEndNobodysFirstHour) {
    constexpr int kBull = 51002301, kStrong = 4000;  // who fells it with five blows of its own life
    double lowest = 1;
    const double seconds = fightsFor(24, kStrong, kBull, &lowest);
    EXPECT_GT(seconds, 20);
    EXPECT_LT(seconds, 80);
    EXPECT_GT(lowest, 0);
    EXPECT_LT(fightsFor(60, kStrong, kBull), 10) << "he has outgrown that one";
}
