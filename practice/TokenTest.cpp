#include "gameconfig/itemVO.h"
#include "practice/Instance.h"
#include "practice/TestPlay.h"
#include "proto/dungeon.h"
#include "proto/forge.h"
#include "proto/gm.h"

namespace {

TEST(Token, EachTrialWinsTheNextOneAndItsStonesStay) {
    constexpr int kFirst = 56011, kSecond = 56012, kStone = 811001, kCharm = 811000;
    Play play({.others = 0, .ready = {"hero:1:80:9"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto tokens = [&] {
        std::vector<p_goods> worn;
        for (const p_goods& g : hero.account->goods)
            if (g.loadposition == 170) worn.push_back(g);
        return worn;
    };
    const auto trial = [&](int map, bool wins) {
        client.send(m_copy_enter_tos{.map_id = map});
        Instance* den = Instance::of(play.world, hero);
        if (!den) return false;
        client.arrive();
        den->end(wins);
        den->leave(hero);
        client.arrive();
        return true;
    };
    EXPECT_FALSE(trial(kSecond, true)) << "before the first";
    EXPECT_TRUE(trial(kFirst, false));
    EXPECT_TRUE(tokens().empty());
    EXPECT_TRUE(trial(kFirst, true));
    ASSERT_EQ(tokens().size(), 1u);
    EXPECT_FALSE(trial(kFirst, true)) << "he has it";

    play.world.give(hero, kStone, 1), play.world.give(hero, kCharm, 1);
    const int attack = hero.attack;
    const int64_t power = hero.account->role.fight.combat_power;
    const int64_t stone = std::ranges::find(hero.account->goods, kStone, &p_goods::typeid_)->id;
    for (int tap = 0; tap < 2; ++tap) client.send(m_equip_inlay_tos{.equip_id = tokens()[0].id, .stone_id = stone});
    EXPECT_GT(hero.attack, attack);
    EXPECT_GT(hero.account->role.fight.combat_power, power);
    EXPECT_TRUE(trial(kSecond, true));
    ASSERT_EQ(tokens().size(), 1u) << "the former one goes";
    EXPECT_EQ(gameconfig::itemVO[tokens()[0].typeid_]->gradeNeed, 9);
    EXPECT_EQ(tokens()[0].stones, std::vector<int64_t>{kStone});
}

TEST(Forge, WhatStrengthenedOnePieceCanPassToTheNext) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    auto& purse = hero.account->role.attr;
    purse.silver_bind = 10'000'000;
    client.send(m_gm_command_tos{.text = "luck 100"});
    for (int i = 0; i < 3; ++i) client.send(m_equip_slot_foster_tos{.type = 1, .slot = 101});
    const auto worn = [&] { return *std::ranges::find(hero.account->goods, 101, &p_goods::loadposition); };
    const p_goods old = worn();
    EXPECT_EQ(old.reinforce_result, 3);
    play.world.give(hero, old.typeid_, 1);
    const auto spare = [&]() -> p_goods {
        for (const p_goods& g : hero.account->goods)
            if (g.typeid_ == old.typeid_ && !g.loadposition) return g;
        return {};
    };
    const int64_t before = purse.silver_bind;
    for (int tap = 0; tap < 2; ++tap)
        client.send(m_equip_inheritance_tos{.source_id = old.id, .target_id = spare().id, .source_loaded = true});
    EXPECT_EQ(worn().reinforce_result, 0);
    EXPECT_EQ(spare().reinforce_result, 3);
    EXPECT_EQ(spare().power, old.power) << "its tooltip tells what it is worth now";
    const int64_t paid = before - purse.silver_bind;
    EXPECT_GT(paid, 0);
    client.send(m_equip_inheritance_tos{.source_id = spare().id, .target_id = old.id, .target_loaded = true});
    EXPECT_EQ(before - purse.silver_bind, 2 * paid) << "the second tap cost nothing";
}

}  // namespace
