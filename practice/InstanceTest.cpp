#include "gameconfig/elementpos.h"
#include "gameconfig/treasure_map_kv.h"
#include "practice/Campaign.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Feasts.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/TestPlay.h"
#include "proto/chat.h"
#include "proto/deal.h"
#include "proto/dungeon.h"
#include "proto/fair.h"
#include "proto/friend.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/letter.h"
#include "proto/map.h"
#include "proto/role.h"
#include "proto/team.h"
#include "proto/treasure.h"

namespace {

const monsterVORow& anyMonster() {
    for (const auto& row : gameconfig::monsterVO.rows())
        if (row.type != 9 && row.hp > 0) return row;
    std::abort();
}

// What is paid as one leaves may lift a level, and that may lead somewhere.
TEST(Maps, KeepNobodyWhoHasGone) {
    constexpr int kOther = 51003;
    Play play({.others = 0, .ready = {"first:1:80"}});
    play.world.onLeaveMap.push_back([&](Player& p, Map& from) {
        if (from.id == kField) play.world.moveTo(p, kOther, {16, 46});
    });
    const auto people = [&] {
        std::string count;
        for (const int map : {kCity, kField, kOther}) count += std::to_string(play.world.map(map)->players.size());
        return count;
    };
    {
        Client first(play, "first");
        play.world.moveTo(first.hero(), kField, {16, 46});
        EXPECT_EQ(people(), "010");
        play.world.moveTo(first.hero(), kCity, {95, 104});
        EXPECT_EQ(people(), "100");
        play.world.moveTo(first.hero(), kField, {16, 46});
    }
    EXPECT_EQ(people(), "000");
}

TEST(Instance, ADemonThatWasDugUpWaitsOutAStopOfTheServer) {
    const std::string file = testing::TempDir() + "demon-" + std::to_string(getpid()) + ".accounts";
    std::remove(file.c_str());
    for (const int visit : {1, 2, 3}) {
        Options options{.others = 0, .accountsFile = file};
        if (visit == 1) options.ready = {"hero:1:84"};
        Play play(options);
        Client client(play, "hero");
        if (visit == 1) client.send(m_gm_command_tos{.text = "demon"});
        const auto told = client.heard<m_treasure_map_demon_toc>();
        ASSERT_EQ(told.size(), visit < 3) << visit;
        if (visit != 2) continue;
        const p_tile at = told.at(0).pos;
        client.send(m_team_create_tos{});
        play.world.moveTo(client.hero(), at.map_id, {at.tx, at.ty});
        client.arrive();
        for (const Beast& b : std::deque(client.hero().map->beasts))
            if (!client.hero().map->isCopy) client.send(m_treasure_map_enter_tos{.npc_id = b.id});
        EXPECT_TRUE(client.hero().map->isCopy) << "into his den, once";
        client.arrive();
        client.heard<m_broadcast_show_off_toc>();
        for (auto& fell : play.world.onKill) fell(client.hero(), told[0].monster_id);
        const auto news = client.heard<m_broadcast_show_off_toc>();
        EXPECT_EQ(
            std::ranges::count(news, gameconfig::treasure_map_kv[1]->broadcast4, &m_broadcast_show_off_toc::template_),
            1);
    }
    std::remove(file.c_str());
}

TEST(Instance, WhoFallsGoesHomeUnlessTheLandRaisesItsFallen) {
    constexpr int kDen = 900001, kSafely = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    for (const int land : {kField, kDen}) {
        ASSERT_TRUE(Instance::open(play.world, {&hero}, {.name = "test", .map = land, .seconds = 300}));
        client.arrive();
        play.world.hurt(hero, hero.hp, "");
        client.send(m_role2_relive_tos{.type = kSafely});
        client.arrive();
        EXPECT_FALSE(hero.isDead());
        EXPECT_EQ(Instance::of(play.world, hero) != nullptr, land == kDen);
    }
}

TEST(Instance, WhoLosesHisLineBeforeHisTeamWinsGetsHisShareByLetter) {
    constexpr int kPotion = 601011;
    Play play({.others = 0, .ready = {"hero:1:80", "mate:2:80"}});
    Client hero(play, "hero");
    auto mate = std::make_unique<Client>(play, "mate");
    Instance::Plan plan{.name = "test", .map = kField, .seconds = 300, .onArrive = [](Instance&, Player&) {}};
    plan.share = [] { return std::vector<Reward>{{kPotion, 3}}; };
    Instance* instance = Instance::open(play.world, {&hero.hero(), &mate->hero()}, plan);
    ASSERT_TRUE(instance);
    hero.arrive(), mate->arrive();
    mate.reset();
    instance->end(true);
    mate = std::make_unique<Client>(play, "mate");
    mate->send(m_letter_get_tos{});
    const auto letters = mate->heard<m_letter_get_toc>().back().letters;
    EXPECT_EQ(std::ranges::count(letters, "副本奖励", &p_letter_simple::title), 1);
    hero.send(m_letter_get_tos{});
    const auto his = hero.heard<m_letter_get_toc>().back().letters;
    EXPECT_EQ(std::ranges::count(his, "副本奖励", &p_letter_simple::title), 0) << "he was there";
}

TEST(Instance, TwoPlayersNeverMeetAndComeBackWhereTheyWere) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client first(play, "first"), second(play, "second");
    const Tile before = first.hero().tile;
    ASSERT_EQ(first.hero().map, second.hero().map);

    std::map<std::string, std::vector<bool>> results;
    const auto enter = [&](Client& c, int seconds) {
        Instance::Plan plan{
            .name = "test", .map = kField, .at = {16, 46}, .seconds = seconds, .entriesADay = 1, .stay = 5};
        plan.waves = {{{anyMonster().typeid_, {18, 46}}}, {{anyMonster().typeid_, {18, 46}, 777}}};
        plan.onEnd = [&](Instance&, Player& p, bool won) { results[p.name].push_back(won); };
        Instance* instance = Instance::open(play.world, {&c.hero()}, plan);
        if (instance) c.arrive();
        return instance;
    };
    Instance* mine = enter(first, 600);
    Instance* other = enter(second, 60);
    ASSERT_TRUE(mine && other && mine != other);
    first.heard<m_map_sight_toc>();
    EXPECT_EQ(first.hero().map->id, kField);
    EXPECT_NE(first.hero().map, second.hero().map);
    EXPECT_EQ(first.hero().map->players.size(), 1u);
    EXPECT_EQ(Instance::open(play.world, {&first.hero()}, {.map = kField}), nullptr) << "he is in one already";

    // the second wave comes when the first has fallen, and its end is the result
    for (int wave = 1; wave <= 2; ++wave) {
        play.until([&] { return mine->wave() == wave; });
        Beast& b = mine->map().beasts.back();
        EXPECT_EQ(b.maxHp, wave == 2 ? 777 : anyMonster().hp);
        b.hp = 0;
    }
    play.until([&] { return !first.hero().map->isCopy; });
    EXPECT_EQ(results["first"], std::vector{true});
    EXPECT_EQ(first.hero().map->id, kCity);
    EXPECT_LE(distance(first.hero().tile, before), 1);
    first.arrive();
    EXPECT_EQ(enter(first, 600), nullptr) << "today's entry is used";

    // the other one's clock runs out
    play.until([&] { return !second.hero().map->isCopy; });
    EXPECT_EQ(results["second"], std::vector{false});
    play.until([&] { return play.world.instances.empty(); });
}

TEST(Instance, WhatAFullBagLeavesBehindFollowsByLetter) {
    constexpr int kSword = 1011007, kBoundGold = 21000116, kWanted = 20000618;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    Instance* place = Instance::open(play.world, {&hero}, {.name = "test", .map = kField, .at = {16, 46}});
    ASSERT_TRUE(place);
    client.arrive();
    while (play.world.gainItem(hero, kSword, 1)) {
    }
    const auto pick = [&](int typeId, int64_t owner) {
        play.world.drop(*hero.map, hero.tile, typeId, 2, false, owner);
        client.send(m_map_pick_tos{.drop_id = hero.map->drops.back().id});
    };
    const int64_t gold = hero.account->role.attr.gold_bind;
    pick(kBoundGold, hero.id);
    EXPECT_EQ(hero.account->role.attr.gold_bind, gold + 200) << "gold needs no cell";
    pick(kWanted, 0);
    EXPECT_EQ(hero.map->drops.size(), 1u);
    client.heard<m_letter_send_toc>();
    place->leave(hero);
    const auto letters = client.heard<m_letter_send_toc>();
    ASSERT_EQ(letters.size(), 1u);
    const auto take = [&] { client.send(m_letter_accept_goods_tos{.letters = {{.key = letters[0].letter.id}}}); };
    take();
    EXPECT_EQ(play.world.countItems(hero, kWanted), 0);
    play.world.takeItems(hero, kSword, 1);
    take();
    EXPECT_EQ(play.world.countItems(hero, kWanted), 2);
}

TEST(Instance, WhatIsHisComesAlongWhenHeLeavesAndNothingElse) {
    constexpr int kWanted = 20000618, kPage = 2000011;
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client first(play, "first"), second(play, "second");
    Instance* place =
        Instance::open(play.world, {&first.hero(), &second.hero()}, {.name = "test", .map = kField, .at = {16, 46}});
    ASSERT_TRUE(place);
    for (Client* client : {&first, &second}) client->arrive(), client->heard<m_letter_send_toc>();
    const auto lie = [&](int typeId, int count, int64_t owner) {
        play.world.drop(place->map(), {16, 46}, typeId, count, false, owner);
    };
    const auto has = [&](Client& client) { return play.world.countItems(client.hero(), kWanted); };
    const int64_t before[] = {has(first), has(second)};
    lie(kWanted, 1, first.hero().id), lie(kWanted, 2, second.hero().id), lie(kWanted, 4, 0);
    first.hero().account->config.auto_pick8 = false;  // he leaves pages where they lie
    lie(kPage, 1, first.hero().id);
    place->leave(first.hero());
    EXPECT_EQ(has(first) - before[0], 1);
    EXPECT_EQ(place->map().drops.size(), 3u);
    place->leave(second.hero());
    EXPECT_EQ(has(second) - before[1], 2);
    play.step();
    EXPECT_TRUE(play.world.instances.empty());
    for (Client* client : {&first, &second}) EXPECT_TRUE(client->heard<m_letter_send_toc>().empty());
}

TEST(Instance, WhatLiesThereWhenHisLineBreaksWaitsForHimOrFollowsByLetter) {
    constexpr int kWanted = 20000618;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    const auto waiting = [&](Client& client) {
        client.heard<m_letter_get_toc>();
        client.send(m_letter_get_tos{});
        return std::ranges::count(client.heard<m_letter_get_toc>().at(0).letters, "遗落的战利品",
                                  &p_letter_simple::title);
    };
    for (const auto& [isWon, isAwayForLong] : {std::pair{false, false}, {true, false}, {false, true}}) {
        std::optional<Client> client(std::in_place, play, "hero");
        const int64_t before = play.world.countItems(client->hero(), kWanted), letters = waiting(*client);
        Player& hero = client->hero();
        Instance* place = Instance::open(
            play.world, {&hero},
            {.name = "test", .map = kField, .at = {16, 46}, .seconds = 60, .onArrive = [](Instance&, Player&) {}});
        ASSERT_TRUE(place);
        client->arrive();
        play.world.drop(*hero.map, hero.tile, kWanted, 2, false, hero.id);
        if (isWon) place->end(true);
        client.reset();
        if (isAwayForLong) play.until([&] { return play.world.instances.empty(); });
        client.emplace(play, "hero");
        client->arrive();
        const bool isBack = Instance::of(play.world, client->hero());
        if (isBack) place->leave(client->hero());
        EXPECT_EQ(isBack, !isWon && !isAwayForLong);
        EXPECT_EQ(waiting(*client) - letters, !isBack);
        EXPECT_EQ(play.world.countItems(client->hero(), kWanted) - before, isBack ? 2 : 0) << "once";
        play.world.instances.clear();
    }
}

TEST(Instance, NoStoneOrRingThrowsHimOntoTheMapThatAllShare) {
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    constexpr int kRandomStone = 20200101, kRing = 4;
    play.world.give(client.hero(), kRandomStone, 1);
    ASSERT_TRUE(Instance::open(play.world, {&client.hero()}, {.name = "test", .map = kField, .at = {16, 46}}));
    client.arrive();
    const Map* own = client.hero().map;
    const auto& goods = client.hero().account->goods;
    const auto stone = std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.typeid_ == kRandomStone; });
    ASSERT_NE(stone, goods.end());
    const int64_t before = play.world.countItems(client.hero(), kRandomStone);
    client.send(m_item_use_tos{.itemid = stone->id, .usenum = 1});
    client.send(m_map_transfer_tos{.map_id = kField, .tx = 20, .ty = 46, .mode = kRing});
    EXPECT_EQ(client.hero().map, own);
    EXPECT_EQ(play.world.countItems(client.hero(), kRandomStone), before);
}

TEST(Travel, LeadsOnlyWhereHisLevelAdmitsHimAndIntoNoInstance) {
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    constexpr int kMarsh = 51003, kMountains = 700001, kDungeon = 640001, kNewcomersIdle = 61008;
    for (const int closed : {kMountains, kDungeon, kNewcomersIdle}) {
        client.send(m_map_transfer_tos{.map_id = closed, .tx = 24, .ty = 37});
        EXPECT_EQ(client.hero().map->id, kCity) << closed;
    }
    client.send(m_map_transfer_tos{.map_id = kMarsh, .tx = 9, .ty = 48});
    EXPECT_EQ(client.hero().map->id, kMarsh);
}

TEST(Travel, ARefusedWayCostsNothing) {
    constexpr int kFloor = 810001, kScroll = 20000711, kShoes = 2001054, kRing = 4, kSiege = 10531;
    Play play({.others = 0, .ready = {"hero:1:126:12"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto has = [&](int item) { return play.world.countItems(hero, item); };
    const auto* pack = gameconfig::elementmapmonster[kFloor].front();
    const auto fly = [&] {
        client.send(m_map_transfer_tos{.map_id = kFloor, .tx = int16_t(pack->tx), .ty = int16_t(pack->ty)});
        return hero.map->id == kFloor;
    };
    hero.tile = {60, 180};  // far from the fairy, who carries for nothing
    play.world.takeItems(hero, kShoes, int(has(kShoes)));
    play.world.give(hero, kScroll, 5);
    const int64_t scrolls = has(kScroll);
    EXPECT_FALSE(fly());
    EXPECT_EQ(has(kScroll), scrolls);
    play.world.give(hero, kShoes, 1);
    EXPECT_TRUE(fly());
    EXPECT_LT(has(kScroll), scrolls);
    EXPECT_EQ(has(kShoes), 0);
    client.arrive();

    client.send(m_gm_command_tos{.text = "ring"});
    const auto travel = [&](int map) {
        client.send(m_map_transfer_tos{.map_id = map, .tx = 95, .ty = 104, .mode = kRing});
        return hero.map->id == map;
    };
    EXPECT_FALSE(travel(kSiege)) << "no siege is on";
    EXPECT_TRUE(travel(kCity)) << "the ring doesn't rest";
}

TEST(Instance, WhoLogsOutInsideIsBackOutsideAndHasUsedHisEntry) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    {
        Client client(play, "hero");
        ASSERT_TRUE(Instance::open(play.world, {&client.hero()}, {.name = "test", .map = kField, .at = {16, 46}}));
    }
    play.until([&] { return play.world.instances.empty(); });
    Client back(play, "hero");
    EXPECT_EQ(back.hero().map->id, kCity);
    EXPECT_EQ(Instance::entriesToday(back.hero(), "test"), 1);
}

TEST(Instance, WhoseLineWasCutGoesOnWhereHeWasUntilTheClockEnds) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    int told = 0;
    Instance::Plan plan{.name = "test", .map = kField, .at = {16, 46}, .seconds = 60, .entriesADay = 1};
    plan.waves = {{{anyMonster().typeid_, {18, 46}}, {anyMonster().typeid_, {19, 46}}}};
    plan.onArrive = [&](Instance&, Player&) { ++told; };
    Instance* place = Instance::open(play.world, {&client.hero()}, plan);
    ASSERT_TRUE(place);
    client.arrive();
    play.until([&] { return place->wave() == 1; });
    place->map().beasts.front().hp = 0;
    const auto comesBack = [&] {
        client.send(m_role_auth_tos{.account_name = "hero"});
        client.arrive(), client.arrive();  // the first map sends him on
    };
    client.hero().tile = {20, 46};
    play.world.leave(client.session);
    play.world.step();
    comesBack();
    EXPECT_EQ(Instance::of(play.world, client.hero()), place);
    EXPECT_EQ(client.hero().tile, (Tile{20, 46}));
    EXPECT_EQ(told, 2);
    EXPECT_EQ(place->felled(anyMonster().typeid_), 1);
    play.world.leave(client.session);
    play.until([&] { return play.world.instances.empty(); });
    comesBack();
    EXPECT_EQ(client.hero().map->id, kCity);
    EXPECT_EQ(Instance::entriesToday(client.hero(), "test"), 1);
}

TEST(Death, NoBrokenLineRaisesAHeroOnTheSpot) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    {
        Client client(play, "hero");
        EXPECT_EQ(client.hero().hp, client.hero().maxHp) << "a new one is well";
        play.world.moveTo(client.hero(), kField, {16, 46});
        client.arrive();
        play.world.hurt(client.hero(), client.hero().hp, "狼");
        ASSERT_TRUE(client.hero().isDead());
    }
    Client back(play, "hero");
    EXPECT_EQ(back.hero().map->id, kCity);
    EXPECT_EQ(back.hero().hp, back.hero().maxHp / 2);
}

TEST(Approach, NobodyDisturbsAYoungHeroOrAFight) {
    Play play({.others = 8, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto comeWithin = [&](double seconds) {
        const double end = now() + seconds;
        play.until([&] { return now() > end; });
        return client.countHeard({m_chat_in_pairs_toc::kKey, m_friend_request_toc::kKey, m_team_invite_toc::kKey,
                                  m_exchange_request_toc::kKey, m_jieri_kesmor_toc::kKey});
    };
    EXPECT_EQ(comeWithin(60), 0u) << "his first ten minutes";
    hero.account->role.base.create_time -= 3600;
    hero.level = 9;
    EXPECT_EQ(comeWithin(30), 0u) << "he took his time, and still runs his first errands";
    hero.level = 30;
    hero.foughtAt = now() + 1000;
    EXPECT_EQ(comeWithin(30), 0u) << "he fights";
    hero.foughtAt = 0;
    EXPECT_EQ(comeWithin(60), 1u) << "then one comes, and no second one at once";
}

TEST(World, WhoCameForAWhileLeavesThoughNobodyAsksForHim) {
    Play play({.others = 0});
    Map& city = *play.world.map(kCity);
    Beast* guest = play.world.place(city, anyMonster().typeid_, {95, 104});
    const int64_t id = guest->id;
    guest->leavesAt = now() + 1;
    play.until([&] { return !city.beast(id); });
}

TEST(Travel, AStoneLeadsThereThoughThePriceOfTheWayWasTheLastOfItsKind) {
    constexpr int kField = 810001, kPass = 20000711, kStone = 23900001, kRandomStone = 20200101;
    Play play({.others = 0, .ready = {"hero:1:80:1"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    hero.account->goods.clear();
    for (const int type : {kPass, kStone, kRandomStone}) play.world.give(hero, type, 1);
    const int64_t stone = hero.account->goods.at(1).id;
    client.send(m_item_use_tos{.itemid = stone, .usenum = 1, .effect_ids = {kField, 40, 40}});
    EXPECT_EQ(hero.map->id, kField);
    for (const auto& [type, left] : {std::pair{kPass, 0}, {kRandomStone, 1}})
        EXPECT_EQ(play.world.countItems(hero, type), left) << type;
}

TEST(Travel, AllFloorsOfTheMembersGroundAskForTheirCard) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    constexpr int kSecondFloor = 810014;
    for (const bool isMember : {false, true}) {
        client.hero().account->monthCard = isMember;
        client.send(m_map_transfer_tos{.map_id = kSecondFloor, .tx = 40, .ty = 40});
        EXPECT_EQ(client.hero().map->id, isMember ? kSecondFloor : kCity);
    }
}

TEST(Travel, WhoIsInsideChangesFloorsForNothing) {
    Play play({.others = 0, .ready = {"hero:1:80:3"}});
    Client client(play, "hero");
    constexpr int kFirst = 810001, kSecond = 810002, kScroll = 20000711;
    play.world.give(client.hero(), kScroll, 1);
    for (const int floor : {kFirst, kSecond, kFirst}) {
        client.send(m_map_transfer_tos{.map_id = floor, .tx = 24, .ty = 33});
        EXPECT_EQ(client.hero().map->id, floor);
    }
    EXPECT_EQ(play.world.countItems(client.hero(), kScroll), 0);
    constexpr std::pair<int, int> kLords[] = {{710001, 710002301}, {810013, 81001301}};  // who waits below; his own
    for (const auto& [land, lord] : kLords) {
        client.send(m_map_transfer_tos{.map_id = land, .tx = 24, .ty = 33});
        client.send(m_dabao_fb_boss_tos{});
        const auto told = client.heard<m_dabao_fb_boss_toc>();
        ASSERT_EQ(told.size(), 1u);
        EXPECT_EQ(told[0].boss_info.at(0).typeid_, lord);
    }
    client.send(m_map_transfer_tos{.map_id = 710002, .tx = 24, .ty = 33});
    client.send(m_dabao_fb_boss_tos{});
    EXPECT_EQ(client.heard<m_dabao_fb_boss_toc>().back().boss_info.size(), 3u) << "below one hears of all";
}

}  // namespace
