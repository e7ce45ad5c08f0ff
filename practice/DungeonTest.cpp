#include <unistd.h>

#include <cstdio>
#include <optional>

#include "gameconfig/elementpos.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/shendian.h"
#include "gameconfig/worldBoss.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/answer.h"
#include "proto/boss.h"
#include "proto/catch.h"
#include "proto/chat.h"
#include "proto/dungeon.h"
#include "proto/fame.h"
#include "proto/gm.h"
#include "proto/letter.h"
#include "proto/map.h"
#include "proto/race.h"
#include "proto/role.h"
#include "proto/silver.h"
#include "proto/temple.h"

namespace {

TEST(Dungeons, ASweepThatNobodyClaimedIsPaidOnReturn) {
    constexpr int kPalace = 630003, kScroll = 20000702, kPill = 23500101;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    const auto pillsAfter = [&](int seconds) {
        shiftTime(seconds);
        Client again(play, "hero");
        return play.world.countItems(again.hero(), kPill);
    };
    {
        Client client(play, "hero");
        play.world.gainItem(client.hero(), kScroll, 1);
        client.send(m_copy_sweep_tos{.action_type = 1, .map_id = kPalace});
        EXPECT_EQ(play.world.countItems(client.hero(), kPill), 0);
    }
    EXPECT_EQ(pillsAfter(5), 0) << "his game still asks him";
    EXPECT_EQ(pillsAfter(600), 3);
    EXPECT_EQ(pillsAfter(600), 3) << "once";
}

TEST(GuildBoss, PaysTheGuildByItsBlowsAndEndsAfterTheLastFall) {
    constexpr int kEvent = 48, kGuildBoss = 178;
    Play play({.others = 0, .ready = {"hero:1:95"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    client.send(m_gm_command_tos{.text = "guild 听雪楼 6 5"});
    const Guild& guild = *Guilds::of(play.world, hero);
    const int64_t money = guild.money, own = hero.account->role.attr.family_contribute;
    const bool before = std::exchange(Event::onlyWished, true);  // or the calendar may begin it anew at once
    ASSERT_TRUE(Event::begin(play.world, kEvent));
    for (const auto& row : gameconfig::worldBoss.rows())  // only that of today lets him in
        if (row.npcActionType == kGuildBoss) client.send(m_world_boss_fb_enter_tos{.map_id = row.map_id});
    client.arrive();
    Map& field = *hero.map;
    ASSERT_EQ(field.beasts.size(), 3u);
    EXPECT_LE(distance(hero.tile, field.beasts[0].tile), 5) << "he sees whom he came for";
    for (Beast& boss : field.beasts) {
        EXPECT_EQ(guild.money, money);
        play.world.wound(hero, boss, boss.hp, {});
    }
    EXPECT_EQ(guild.money, money + 10'000'000) << "nobody else was there";
    EXPECT_EQ(hero.account->role.attr.family_contribute, own + 600);
    EXPECT_EQ(hero.map, &field) << "something lies there";
    shiftTime(21);
    play.until([&] { return hero.map->id == kCity; });
    EXPECT_EQ(Event::endOf(play.world, kEvent), 0);
    EXPECT_EQ(guild.money, money + 10'000'000) << "once";
    Event::onlyWished = before;
}

TEST(GuildBoss, PaysAlsoWhoHasLostHisLine) {
    constexpr int kEvent = 48, kGuildBoss = 178;
    Play play({.others = 0, .ready = {"hero:1:95"}});
    std::optional<Client> client(std::in_place, play, "hero");
    client->send(m_gm_command_tos{.text = "guild 听雪楼 6 5"});
    const int64_t own = client->hero().account->role.attr.family_contribute;
    const bool before = std::exchange(Event::onlyWished, true);
    ASSERT_TRUE(Event::begin(play.world, kEvent));
    for (const auto& row : gameconfig::worldBoss.rows())
        if (row.npcActionType == kGuildBoss) client->send(m_world_boss_fb_enter_tos{.map_id = row.map_id});
    client->arrive();
    Player& hero = client->hero();
    play.world.wound(hero, hero.map->beasts.at(1), hero.map->beasts.at(1).hp, {});
    client.reset();
    Event::end(play.world, kEvent);
    Event::onlyWished = before;
    client.emplace(play, "hero");
    EXPECT_EQ(client->hero().account->role.attr.family_contribute, own + 600);
}

TEST(Temples, NobodyStandsThereTwiceUnderTwoNames) {
    Play play({.others = 0, .ready = {"hero:1:90"}});
    Client client(play, "hero");
    for (const char* wish : {"item 1261320 1", "temples 700"}) client.send(m_gm_command_tos{.text = wish});
    client.send(m_role2_rename_tos{.new_name = "青衫客"});
    client.send(m_gm_command_tos{.text = "temples 600"});
    client.send(m_shendian_rank_tos{});
    const auto list = client.heard<m_shendian_rank_toc>().at(0).list;
    EXPECT_EQ(list.at(0).rolename, "青衫客");
    EXPECT_EQ(std::ranges::count(list, "hero", &p_temple_rank::rolename), 0);
}

TEST(StarSouls, OpenWhenTheirWindowSaysSoAndKeepNobodyWhoseTimeIsUp) {
    const auto& gate = *gameconfig::everyDayFBVO[640013];
    const int grade = gameconfig::mapServerVO[gate.mapId]->enter_reincarnation;
    Play play({.others = 0, .ready = {"hero:1:90:" + std::to_string(grade - 1)}});
    Client client(play, "hero");
    const int home = client.hero().map->id;
    const auto enters = [&] {
        client.send(m_xinghun_fb_enter_tos{});
        play.world.step();
        client.arrive();
        return client.hero().map->id != home;
    };
    play.world.setAge(gate.opendays - 1);
    EXPECT_FALSE(enters());
    client.hero().account->role.attr.grade = grade;
    EXPECT_FALSE(enters()) << "the day before";
    play.world.setAge(gate.opendays);
    ASSERT_TRUE(enters());
    Instance::of(play.world, client.hero())->end(false);
    EXPECT_EQ(client.hero().map->id, home);
}

TEST(Temples, WhoseLineBreaksBetweenTwoFloorsGoesOnFromThere) {
    constexpr int kFirst = 520001;
    Play play({.others = 0, .ready = {"hero:1:90"}});
    std::optional<Client> client(std::in_place, play, "hero");
    play.world.give(client->hero(), gameconfig::shendian[kFirst]->enter_item.at(0).id, 9);
    const auto goTo = [&](int floor) {
        client->send(m_common_fb_enter_tos{.fb_map_id = floor});
        play.world.step();
        client->arrive();
        return client->hero().map->id;
    };
    ASSERT_EQ(goTo(kFirst), kFirst);
    play.until([&] { return !client->hero().map->beasts.empty(); });
    Player& hero = client->hero();
    play.world.wound(hero, hero.map->beasts.at(0), hero.map->beasts.at(0).hp, {});
    play.until([&] { return Instance::of(play.world, hero)->isOver(); });
    client.reset();
    play.world.step();
    client.emplace(play, "hero");
    client->arrive();  // the first map sends him on
    EXPECT_EQ(client->hero().map->id, kFirst);
    EXPECT_EQ(goTo(kFirst + 1), kFirst + 1);
}

TEST(Dungeons, TheMembersBossCallsOnlyWhoMayEnter) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    constexpr int kOfMembers = 650001;
    for (const bool isMember : {false, true}) {
        client.hero().account->monthCard = isMember;
        client.heard<m_copy_progress_toc>();
        client.send(m_copy_progress_tos{});
        const auto told = client.heard<m_copy_progress_toc>();
        ASSERT_EQ(told.size(), 1u);
        EXPECT_EQ(std::ranges::count(told[0].enter_list, kOfMembers), isMember ? 1 : 0);
    }
}

TEST(Dungeon, ARefusalCostsNothingAndARewardIsGivenOnce) {
    constexpr int kTotem = 640001, kScroll = 20000701, kShard = 20000511;
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto enter = [&] {
        client.send(m_copy_enter_tos{.map_id = kTotem});
        client.arrive();
        return client.heard<m_copy_enter_toc>().at(0);
    };
    const auto claim = [&](int times) {
        client.send(m_copy_reward_tos{.reward_type = times});
        return client.heard<m_copy_reward_toc>().at(0).err_code;
    };
    play.world.give(hero, kScroll, 1);
    EXPECT_NE(enter().err_code, 0) << "one scroll is missing";
    EXPECT_EQ(play.world.countItems(hero, kScroll), 1);
    EXPECT_EQ(Dungeons::left(hero, kTotem), 2);

    play.world.give(hero, kScroll, 1);
    EXPECT_EQ(enter().monster_list.size(), 6u);  // the leader and his pack
    EXPECT_EQ(hero.map->id, kTotem);
    EXPECT_EQ(play.world.countItems(hero, kScroll), 0);
    EXPECT_EQ(Dungeons::left(hero, kTotem), 1);
    EXPECT_NE(claim(1), 0) << "they live";
    Instance& instance = *Instance::of(play.world, hero);
    play.until([&] { return instance.wave() == 1; });
    for (Beast& beast : instance.map().beasts) beast.hp = 0;
    play.until([&] { return instance.isOver(); });
    EXPECT_NE(claim(3), 0) << "he is no member";
    EXPECT_EQ(claim(1), 0);
    EXPECT_NE(claim(1), 0) << "he has it already";
    client.send(m_copy_quit_tos{});
    EXPECT_EQ(hero.map->id, kCity);
    EXPECT_EQ(play.world.countItems(hero, kShard), 5);
}

TEST(Dungeon, AStopOfTheServerTakesNoEntry) {
    constexpr int kTotem = 640001, kScroll = 20000701;
    Play play({.others = 0, .ready = {"here:1:30", "cut:2:30"}});
    Client here(play, "here");
    std::optional<Client> cut(std::in_place, play, "cut");
    for (Client* client : {&here, &*cut}) {
        play.world.give(client->hero(), kScroll, 2);
        client->send(m_copy_enter_tos{.map_id = kTotem});
        client->arrive();
        ASSERT_EQ(client->hero().map->id, kTotem);
    }
    cut.reset();
    Dungeons::breakOff(play.world);
    cut.emplace(play, "cut").arrive();
    for (Client* client : {&here, &*cut}) {
        EXPECT_EQ(Dungeons::left(client->hero(), kTotem), 2);
        client->send(m_letter_get_tos{});
        const auto letters = client->heard<m_letter_get_toc>().back().letters;
        EXPECT_EQ(std::ranges::count(letters, "副本中断", &p_letter_simple::title), 1);
    }
}

TEST(Dungeon, AStopOfTheServerGivesBackWhatTemplesAndTheHallHaveTaken) {
    constexpr int kTemple = 520001, kStage = 1;
    Play play({.others = 0, .ready = {"hero:1:90"}});
    Client client(play, "hero");
    const Reward price = gameconfig::shendian[kTemple]->enter_item.at(0);
    play.world.give(client.hero(), price.id, price.count);
    const auto left = [&] {
        client.send(m_shendian_info_tos{});
        return std::pair(client.heard<m_shendian_info_toc>().back().fighted_list.at(0).val, client.hero().map->id);
    };
    const auto before = left();
    client.send(m_common_fb_enter_tos{.fb_map_id = kTemple});
    client.arrive();
    ASSERT_EQ(client.hero().map->id, kTemple);
    EXPECT_EQ(left().first, before.first - 1);
    Dungeons::breakOff(play.world);
    client.arrive();
    EXPECT_EQ(left(), before);
    client.send(m_letter_get_tos{});
    const auto letters = client.heard<m_letter_get_toc>().back().letters;
    const auto told = std::ranges::find(letters, "副本中断", &p_letter_simple::title);
    EXPECT_TRUE(told != letters.end() && told->is_have_goods);
    const auto challenges = [&] {
        client.send(m_halloffame_fb_info_tos{});
        return client.heard<m_halloffame_fb_info_toc>().back().remain_times;
    };
    const int all = challenges();
    client.send(m_halloffame_fb_enter_tos{.mission_id = kStage});
    client.arrive();
    EXPECT_EQ(challenges(), all - 1);
    Dungeons::breakOff(play.world);
    EXPECT_EQ(challenges(), all);
}

TEST(Dungeon, WhoseLineBreaksAmongTheCrystalsGoesOnOrHasWhatHeGathered) {
    constexpr int kField = 530001, kCrystal = 53000101, kGoldBar = 21000212;
    for (const bool isLate : {false, true}) {
        Play play({.others = 0, .ready = {"hero:1:80"}});
        int64_t before = 0;
        {
            Client client(play, "hero");
            before = play.world.countItems(client.hero(), kGoldBar);
            client.send(m_copy_enter_tos{.map_id = kField});
            client.arrive();
            ASSERT_EQ(client.hero().map->id, kField);
            for (auto& told : play.world.onKill) told(client.hero(), kCrystal);
        }
        if (isLate) play.world.instances.clear();
        Client back(play, "hero");
        back.arrive();
        const auto bars = [&] { return play.world.countItems(back.hero(), kGoldBar) - before; };
        ASSERT_EQ(back.hero().map->id, isLate ? kCity : kField);
        EXPECT_EQ(bars(), isLate ? 1 : 0);
        if (isLate) continue;
        const auto told = back.heard<m_copy_silver_fb_toc>();
        ASSERT_FALSE(told.empty());
        EXPECT_GT(told.back().total_purity, 0);
        back.send(m_copy_quit_tos{});
        EXPECT_EQ(bars(), 1);
    }
}

TEST(Dungeon, MembersBuySoManyEntriesADay) {
    constexpr int kTotem = 640001, kPalace = 630003;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto buy = [&](int map) {
        client.send(m_copy_buy_tos{.map_id = map});
        return client.heard<m_copy_buy_toc>().at(0).err_code == 0;
    };
    const int before = Dungeons::left(hero, kTotem);
    play.world.gain(hero, Money::Gold, 1000);
    const int64_t gold = hero.account->role.attr.gold + hero.account->role.attr.gold_bind;
    EXPECT_FALSE(buy(kTotem)) << "he is no member";
    hero.account->role.attr.super_vip_level = 1;
    EXPECT_FALSE(buy(kPalace)) << "it sells none";
    EXPECT_TRUE(buy(kTotem));
    EXPECT_FALSE(buy(kTotem)) << "one a day";
    EXPECT_EQ(Dungeons::left(hero, kTotem), before + 1);
    EXPECT_EQ(hero.account->role.attr.gold + hero.account->role.attr.gold_bind, gold - 10);
}

TEST(HeroTrial, IsWonLostAndTakenUpAgain) {
    constexpr int kTerrace = 640010, kPrize = 20000703;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    std::optional<Client> client(std::in_place, play, "hero");
    const auto enter = [&] {
        client->send(m_exam_enter_tos{});
        client->arrive();
        return client->heard<m_exam_enter_toc>().at(0).err_code == 0;
    };
    const auto prizes = [&] { return play.world.countItems(client->hero(), kPrize); };
    const int64_t before = prizes();
    ASSERT_TRUE(enter());
    EXPECT_FALSE(enter()) << "he is there";
    client.reset();
    client.emplace(play, "hero");
    client->arrive();
    ASSERT_EQ(client->hero().map->id, kTerrace) << "his line was cut";
    EXPECT_EQ(client->heard<m_exam_enter_toc>().size(), 1u);
    Instance* place = Instance::of(play.world, client->hero());
    play.until([&] { return place->wave() == 1; });
    for (Beast& keeper : place->map().beasts) keeper.hp = 0;
    play.until([&] { return place->isOver(); });
    EXPECT_TRUE(client->heard<m_exam_finish_toc>().at(0).passed);
    EXPECT_EQ(prizes(), before + 2);
    client->send(m_exam_quit_tos{});
    EXPECT_EQ(client->hero().map->id, kCity);

    ASSERT_TRUE(enter());
    client->send(m_gm_command_tos{.text = "die"});
    EXPECT_FALSE(client->heard<m_exam_finish_toc>().at(0).passed);
    client->send(m_exam_quit_tos{});
    EXPECT_FALSE(client->hero().isDead());
    EXPECT_EQ(prizes(), before + 2);
    EXPECT_FALSE(enter()) << "each place once a day";
}

// Strangers go home in the second in which a contest ends, and the world's boss may come in the same one.
TEST(WorldBoss, IsFoughtByNobodyWhoIsAboutToGo) {
    constexpr int kWorldBoss = 20;
    Play play({.others = 4, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    for (int i = 0; i < 6; ++i)
        Fighters::dismiss(
            Fighters::call(play.world, *client.hero().map, {.camp = 2, .home = {95, 104}}, client.hero()));
    ASSERT_TRUE(Event::begin(play.world, kWorldBoss));
    shiftTime(1);
    play.world.step();
    for (const auto& row : gameconfig::worldBoss.rows()) {
        const Map* field = play.world.map(row.map_id);
        for (const Player* p : field ? field->players : std::vector<Player*>())
            EXPECT_TRUE(std::ranges::any_of(play.world.players, [=](auto& other) { return other.get() == p; }));
    }
    Event::end(play.world, kWorldBoss);
}

TEST(Fugitives, ACommissionOutlivesMidnight) {
    Play play({.others = 0, .ready = {"hero:1:80:12"}});
    Client client(play, "hero");
    play.world.set(client.hero(), "family_contribute", 50000);
    shiftTime(nextMidnight() - unixTime() - 60);
    client.send(m_catch_mission_do_tos{});
    client.heard<m_catch_mission_info_toc>();
    const auto now = [&] {
        client.send(m_catch_mission_info_tos{});
        return client.heard<m_catch_mission_info_toc>().at(0);
    };
    const int64_t fugitive = now().monster_id;
    ASSERT_NE(fugitive, 0);
    shiftTime(90);
    EXPECT_EQ(now().monster_id, fugitive);
    EXPECT_EQ(now().use_num, 0);
    shiftTime(300);
    EXPECT_EQ(now().monster_id, 0);
}

TEST(WorldBoss, WhoLiesThereWhenItEndsIsLedHomeAlive) {
    constexpr int kWorldBoss = 20;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    ASSERT_TRUE(Event::begin(play.world, kWorldBoss));
    for (const auto& row : gameconfig::worldBoss.rows()) client.send(m_world_boss_fb_enter_tos{.map_id = row.map_id});
    client.arrive();
    ASSERT_NE(hero.map->id, kCity);
    play.world.hurt(hero, hero.hp, "龙");
    client.heard<m_role2_dead_toc>();
    Event::end(play.world, kWorldBoss);
    client.arrive();
    EXPECT_EQ(hero.map->id, kCity);
    EXPECT_FALSE(hero.isDead());
    EXPECT_TRUE(client.heard<m_role2_dead_toc>().empty()) << "nothing offers him to rise for gold";
}

TEST(WorldBoss, EachReadsAtItsEndWhatHeHasTaken) {
    constexpr int kWorldBoss = 20, kPill = 22700101;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    ASSERT_TRUE(Event::begin(play.world, kWorldBoss));
    for (const auto& row : gameconfig::worldBoss.rows()) client.send(m_world_boss_fb_enter_tos{.map_id = row.map_id});
    client.arrive();
    play.world.drop(*hero.map, hero.tile, kPill, 1, false, hero.id);
    const p_map_drop pill = hero.map->drops.back();
    hero.tile = {pill.tx, pill.ty};
    client.send(m_map_pick_tos{.drop_id = pill.id});
    client.heard<m_broadcast_general_toc>();
    Event::end(play.world, kWorldBoss);
    client.arrive();
    const auto told = client.heard<m_broadcast_general_toc>();
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told.back().content, "世界BOSS之战已结束，您获得修为丹×1！");
}

TEST(Fugitives, HideAgainFromWhoFellInTheirDenWhileTheCommissionLasts) {
    Play play({.others = 0, .ready = {"hero:1:80:12"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.set(hero, "family_contribute", 50000);
    client.send(m_catch_mission_do_tos{});
    for (const bool lasts : {true, false}) {
        client.heard<m_catch_mission_info_toc>();
        client.send(m_catch_mission_info_tos{});
        const auto told = client.heard<m_catch_mission_info_toc>().at(0);
        ASSERT_TRUE(told.enter_boss_pos);
        const p_tile at = *told.enter_boss_pos;
        play.world.moveTo(hero, at.map_id, {at.tx, at.ty});
        client.arrive();
        client.send(m_catch_mission_enter_tos{});
        client.arrive();
        ASSERT_TRUE(Instance::of(play.world, hero));
        if (!lasts) shiftTime(301);
        play.world.hurt(hero, hero.hp, "");
        client.heard<m_catch_mission_info_toc>();
        client.send(m_role2_relive_tos{.type = 2});
        ASSERT_FALSE(Instance::of(play.world, hero));
        EXPECT_EQ(client.heard<m_catch_mission_info_toc>().at(0).monster_id != 0, lasts);
    }
}

TEST(Fugitives, AreReachedWithoutShoesAlsoWhereAPackLies) {
    constexpr int kShoes = 2001054, kDays = 500;
    Play play({.others = 0, .ready = {"hero:1:80:12"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    hero.tile = {60, 180};  // far from the fairy, who carries for nothing
    play.world.takeItems(hero, kShoes, play.world.countItems(hero, kShoes));
    p_tile at;
    const auto isPacks = [&at] {
        const auto& packs = gameconfig::elementmapmonster[at.map_id];
        return std::ranges::any_of(packs, [&at](auto* pack) { return pack->tx == at.tx && pack->ty == at.ty; });
    };
    for (int day = 0; day < kDays && !isPacks(); ++day) {
        shiftTime(86400);
        play.world.set(hero, "family_contribute", 50000);
        client.send(m_catch_mission_do_tos{});
        at = client.heard<m_catch_mission_info_toc>().at(0).enter_boss_pos.value_or(p_tile{});
    }
    ASSERT_TRUE(isPacks());
    client.send(m_map_transfer_tos{.map_id = at.map_id, .tx = at.tx, .ty = at.ty});
    EXPECT_EQ(hero.map->id, at.map_id);
}

TEST(Fugitives, HideAgainWhenTheServerHasSlept) {
    const std::string file = testing::TempDir() + "hunt-" + std::to_string(getpid()) + ".accounts";
    std::remove(file.c_str());
    for (const bool hasSlept : {false, true}) {
        Options options{.others = 0, .accountsFile = file};
        if (!hasSlept) options.ready = {"hero:1:80:12"};
        Play play(options);
        Client client(play, "hero");
        play.world.set(client.hero(), "family_contribute", 50000);
        if (!hasSlept) client.send(m_catch_mission_do_tos{});
        client.heard<m_catch_mission_info_toc>();
        client.send(m_catch_mission_info_tos{});
        const auto told = client.heard<m_catch_mission_info_toc>().at(0);
        ASSERT_TRUE(told.enter_boss_pos) << hasSlept;
        EXPECT_TRUE(play.world.map(told.enter_boss_pos->map_id)->beast(told.monster_id)) << hasSlept;
    }
    std::remove(file.c_str());
}

TEST(Quiz, WhoStaysHearsOfHisPrizeAndWhoHadToGoFindsItInALetter) {
    constexpr int kQuiz = 47, kAcademy = 300001, kAsks = 9;
    Play play({.others = 0, .ready = {"one:1:80", "two:1:80", "three:1:80"}});
    std::optional<Client> one{std::in_place, play, "one"};
    Client two(play, "two"), three(play, "three");
    ASSERT_TRUE(Event::begin(play.world, kQuiz));
    for (Client* client : {&*one, &two, &three}) {
        client->send(m_common_fb_enter_tos{.fb_map_id = kAcademy});
        client->arrive();
        ASSERT_EQ(client->hero().map->id, kAcademy);
    }
    Beast& elder = one->hero().map->beasts.front();
    one->hero().tile = elder.tile;
    one->send(m_monster_touch_tos{.monster_id = elder.id, .status = kAsks});
    const auto asked = one->heard<m_answer_question_toc>();
    ASSERT_EQ(asked.size(), 1u);
    one->send(m_answer_submit_tos{.npc_id = elder.id, .question_id = asked[0].question_id, .answer = 1});
    one.reset();
    two.send(m_common_fb_quit_tos{});  // who has answered nothing has won nothing
    Event::end(play.world, kQuiz);
    const auto prizes = [](Client& client) {
        return std::ranges::count_if(client.heard<m_letter_send_toc>(),
                                     [](auto& l) { return l.letter.title == "答题活动"; });
    };
    one.emplace(play, "one");
    EXPECT_EQ(prizes(*one), 1);
    EXPECT_EQ(prizes(two), 0);
    three.arrive();
    const auto told = three.heard<m_broadcast_general_toc>();
    EXPECT_EQ(std::ranges::count_if(told, [](auto& m) { return m.content.find("名，获得") != m.content.npos; }), 1);
}

TEST(Races, AMaskedHeroWhoLosesHisLineIsPaidByTheEnvoy) {
    constexpr int kMasked = 39, kRace = 6, kHeats = 21001, kPrize = 800002;
    const auto& envoy = *gameconfig::npcBaseVo[2100101];
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Event::begin(play.world, kMasked);
    {
        Client client(play, "hero");
        client.send(m_race_join_tos{.activity_id = kRace});
        ASSERT_EQ(client.hero().map->id, kHeats);
    }
    Event::end(play.world, kMasked);
    Client client(play, "hero");
    play.world.moveTo(client.hero(), envoy.mapid, {envoy.xpos, envoy.ypos + 2});
    client.arrive();
    const auto prizes = [&] {
        for (int i = 0; i < 3; ++i) pass(4), play.world.step();
        return play.world.countItems(client.hero(), kPrize);
    };
    const int64_t once = prizes();
    EXPECT_GT(once, 0);
    EXPECT_EQ(prizes(), once);
}

TEST(Races, TheFirstOfTheMaskedFinalIsCalledSoUntilAnotherOneIs) {
    constexpr int kMasked = 39, kRace = 6, kFinal = 21002, kPrey = 21001002;
    static constexpr int kFirst = 1016;
    Play play({.others = 0, .ready = {"one:1:126", "two:2:126"}});
    Client one(play, "one"), two(play, "two");
    const auto isFirst = [](Client& client) {
        client.send(m_title_get_role_titles_tos{});
        return std::ranges::count(client.heard<m_title_get_role_titles_toc>().back().titles, kFirst, &p_title::id) > 0;
    };
    const auto win = [&](Client& hero) {
        const auto score = [&] {
            Map& land = *hero.hero().map;
            for (int i = 0; i < 40; ++i) {
                Beast* prey = play.world.place(land, kPrey, hero.hero().tile);
                play.world.wound(hero.hero(), *prey, prey->hp, {});
            }
        };
        Event::begin(play.world, kMasked);
        hero.send(m_race_join_tos{.activity_id = kRace});
        score();
        for (int i = 0; i < 200 && hero.hero().map->id != kFinal; ++i) shiftTime(1), play.world.step();
        hero.arrive();
        ASSERT_EQ(hero.hero().map->id, kFinal);
        score();
        Event::end(play.world, kMasked);
        hero.arrive();
        EXPECT_EQ(hero.heard<m_race_notify_toc>().back().title, kFirst);
    };
    win(one);
    EXPECT_TRUE(isFirst(one));
    win(two);
    EXPECT_TRUE(isFirst(two));
    EXPECT_FALSE(isFirst(one));
}

}  // namespace
