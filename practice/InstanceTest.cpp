#include "practice/Instance.h"

#include <gtest/gtest.h>

#include <set>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/growth_fund.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mission.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/rings.h"
#include "gameconfig/tdFb.h"
#include "gameconfig/worldBoss.h"
#include "practice/Campaign.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Recharge.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/activityPlay.h"
#include "proto/alchemist.h"
#include "proto/boss.h"
#include "proto/bossfb.h"
#include "proto/caishen.h"
#include "proto/chat.h"
#include "proto/children.h"
#include "proto/crossfight.h"
#include "proto/crosslol.h"
#include "proto/crossserver.h"
#include "proto/deal.h"
#include "proto/dungeon.h"
#include "proto/escort.h"
#include "proto/fair.h"
#include "proto/family.h"
#include "proto/fish.h"
#include "proto/forge.h"
#include "proto/friend.h"
#include "proto/fund.h"
#include "proto/gm.h"
#include "proto/goalact.h"
#include "proto/goods.h"
#include "proto/guide.h"
#include "proto/hud.h"
#include "proto/hunt.h"
#include "proto/letter.h"
#include "proto/login.h"
#include "proto/lottery.h"
#include "proto/map.h"
#include "proto/marriage.h"
#include "proto/mission.h"
#include "proto/mount.h"
#include "proto/newyear.h"
#include "proto/openact.h"
#include "proto/race.h"
#include "proto/ranking.h"
#include "proto/role.h"
#include "proto/shop.h"
#include "proto/siege.h"
#include "proto/stall.h"
#include "proto/talent.h"
#include "proto/td.h"
#include "proto/team.h"
#include "proto/temple.h"
#include "proto/welfare.h"
#include "proto/zhumo.h"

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

TEST(Instance, TwoPlayersNeverMeetAndComeBackWhereTheyWere) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client first(play, "first"), second(play, "second");
    const Tile before = first.hero().tile;
    ASSERT_EQ(first.hero().map, second.hero().map);

    std::vector<std::pair<std::string, bool>> results;
    const auto enter = [&](Client& c) {
        Instance::Plan plan{.name = "test", .map = kField, .at = {16, 46}, .seconds = 60, .entriesADay = 1, .stay = 5};
        plan.waves = {{{anyMonster().typeid_, {18, 46}}}, {{anyMonster().typeid_, {18, 46}, 777}}};
        plan.onEnd = [&](Instance&, Player& p, bool won) { results.emplace_back(p.name, won); };
        Instance* instance = Instance::open(play.world, {&c.hero()}, plan);
        if (instance) c.arrive();
        return instance;
    };
    Instance* mine = enter(first);
    Instance* other = enter(second);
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
    ASSERT_EQ(results.size(), 1u);
    EXPECT_EQ(results[0], std::pair(std::string("first"), true));
    EXPECT_EQ(first.hero().map->id, kCity);
    EXPECT_LE(distance(first.hero().tile, before), 1);
    first.arrive();
    EXPECT_EQ(enter(first), nullptr) << "today's entry is used";

    // the other one's clock runs out
    play.until([&] { return !second.hero().map->isCopy; });
    EXPECT_EQ(results.back(), std::pair(std::string("second"), false));
    play.until([&] { return play.world.instances.empty(); });
}

TEST(Friends, WhoIsBlockedIsNotHeard) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client one(play, "first"), two(play, "second");
    two.send(m_friend_black_tos{.target_id = one.hero().id});
    two.heard<m_friend_black_toc>();
    one.send(m_chat_in_channel_tos{.channel_sign = "channel_world", .msg = "1"});
    one.send(m_chat_in_pairs_tos{.to_rolename = two.hero().name, .msg = "1"});
    one.send(m_bubble_send_tos{.msg = "1"});
    one.send(m_team_invite_tos{.role_id = two.hero().id});
    one.send(m_exchange_request_tos{.target_roleid = two.hero().id});
    one.send(m_friend_request_tos{.target_id = two.hero().id});
    EXPECT_EQ(two.countHeard({m_chat_in_channel_toc::kKey, m_chat_in_pairs_toc::kKey, m_bubble_msg_toc::kKey,
                              m_team_invite_toc::kKey, m_exchange_request_toc::kKey, m_friend_request_toc::kKey}),
              0u);
}

TEST(Market, NobodyPaysMoreThanHeAgreedTo) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client seller(play, "first"), buyer(play, "second");
    const p_goods* sword = play.world.gainItem(seller.hero(), 1011014, 1);
    play.world.gain(buyer.hero(), Money::Gold, 1000);
    seller.send(m_stall_add_goods_tos{.price = 10, .goods_id = sword->id, .num = 1});
    const auto offer = [&] {
        seller.send(m_stall_mystall_tos{});
        return seller.heard<m_stall_mystall_toc>().at(0).goods_list.at(0);
    };
    const auto buy = [&](const p_stall_goods& seen) {
        buyer.heard<m_stall_buy_goods_toc>();
        buyer.send(m_stall_buy_goods_tos{.role_id = seen.owner_id, .id = seen.id});
        return buyer.heard<m_stall_buy_goods_toc>().at(0).error_code == 0;
    };
    const p_stall_goods cheap = offer();
    seller.send(m_stall_change_price_tos{.id = cheap.id, .price = 900});
    EXPECT_FALSE(buy(cheap));
    EXPECT_TRUE(buy(offer()));
    EXPECT_TRUE(seller.heard<m_stall_visit_toc>().at(0).goods_list.empty()) << "he sees that it is sold";
}

TEST(Loot, BelongsToItsFinderAndHisTeam) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client finder(play, "first"), other(play, "second");
    Map& map = *finder.hero().map;
    const auto picks = [&] {
        play.world.drop(map, other.hero().tile, 601011, 1, false, finder.hero().id);
        const p_map_drop drop = map.drops.back();
        other.hero().tile = {drop.tx, drop.ty};
        other.send(m_map_pick_tos{.drop_id = drop.id});
        return map.drops.empty() || map.drops.back().id != drop.id;
    };
    EXPECT_FALSE(picks());
    other.send(m_team_accept_tos{.leader_id = finder.hero().id});
    EXPECT_TRUE(picks());
}

TEST(Dice, OneOfTwoFriendsGetsIt) {
    constexpr int kStone = 20000639;
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client one(play, "first"), two(play, "second");
    ASSERT_TRUE(Dice::begin(play.world, one.hero(), {kStone}));
    const auto offered = two.heard<m_team_boss_roll_info_toc>();
    ASSERT_EQ(offered.size(), 1u);
    const auto stones = [&] {
        return play.world.countItems(one.hero(), kStone) + play.world.countItems(two.hero(), kStone);
    };
    const int64_t before = stones();
    const m_team_boss_roll_tos roll{.id = offered[0].roll_info.at(0).id, .type = 1};
    one.send(roll);
    one.send(roll);
    EXPECT_EQ(stones(), before) << "the other one has not thrown yet";
    two.send(roll);
    two.send(roll);
    EXPECT_EQ(stones(), before + 1);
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

TEST(Shop, ALateOrderFindsAllItsPillsInOnePurchase) {
    constexpr int kPills = 23500112, kOffer = 20010067, kShop = 2001, kMany = 86467;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.hero().account->role.attr.gold = 100'000'000;
    client.send(m_shop_buy_tos{.shop_id = kShop, .buy_itemid = kOffer, .buy_num = kMany});
    EXPECT_EQ(play.world.countItems(client.hero(), kPills), kMany);
}

TEST(Shop, ATruceIsKept) {
    constexpr int kToken = 29600000, kEverybody = 1;
    Play play({.others = 0, .ready = {"bold:1:80", "meek:2:80"}});
    Client bold(play, "bold"), meek(play, "meek");
    for (Client* c : {&bold, &meek}) {
        play.world.moveTo(c->hero(), kField, {16, 46});
        c->arrive();
    }
    bold.hero().account->role.base.pk_mode = kEverybody;
    const auto mayStrike = [&] { return Rivals::refusal(play.world, bold.hero(), meek.hero()) == 0; };
    EXPECT_TRUE(mayStrike());
    play.world.gainItem(meek.hero(), kToken, 1);
    const auto it = std::ranges::find(meek.hero().account->goods, kToken, &p_goods::typeid_);
    meek.send(m_item_use_tos{.itemid = it->id, .usenum = 1});
    EXPECT_FALSE(mayStrike());
    EXPECT_EQ(play.world.countItems(meek.hero(), kToken), 0);
}

TEST(Shop, ABoughtMountIsRidden) {
    constexpr int kShark = 1240008;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto put = [&] {
        play.world.gainItem(hero, kShark, 1);
        const auto it = std::ranges::find(hero.account->goods, kShark, &p_goods::typeid_);
        client.send(m_equip_load_tos{.equip_slot_num = 124, .equipid = it->id});
    };
    put();
    EXPECT_EQ(play.world.countItems(hero, kShark), 0);
    client.send(m_mount_ride_tos{.mount_id = kShark});
    EXPECT_EQ(hero.skin.mounts, kShark);
    put();
    EXPECT_EQ(play.world.countItems(hero, kShark), 1) << "he has one already";
}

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

TEST(Goods, WhatIsTooStrongForHimStaysInTheBag) {
    constexpr int kStrongMedicine = 601021, kFrom = 20;
    for (const auto& [level, left] : {std::pair(kFrom - 1, 1), std::pair(kFrom, 0)}) {
        Play play({.others = 0, .ready = {"hero:2:" + std::to_string(level)}});
        Client client(play, "hero");
        const int64_t medicine = play.world.gainItem(client.hero(), kStrongMedicine, 1)->id;
        client.send(m_item_use_tos{.itemid = medicine, .usenum = 1});
        EXPECT_EQ(play.world.countItems(client.hero(), kStrongMedicine), left) << level;
    }
}

TEST(Goods, PillsForAnySystemHelpAllThatAreBehind) {
    constexpr int kPill = 23500601;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    for (const char* wish : {"order 123 1", "order 124 1"}) client.send(m_gm_command_tos{.text = wish});
    client.heard<m_equip_upgrade_exp_toc>();
    const int64_t pills = play.world.gainItem(client.hero(), kPill, 10)->id;
    client.send(m_item_use_tos{.itemid = pills, .usenum = 10});
    EXPECT_GT(client.heard<m_equip_upgrade_exp_toc>().size(), 1u);
}

TEST(Skills, PractiseMakesStrongerByWhatTheirPageTells) {
    constexpr int kThunder = 201;
    Play play({.others = 0, .ready = {"hero:2:80"}});
    Client client(play, "hero");
    const auto& role = client.hero().account->role;
    const auto before = role.fight;
    for (auto& skill : client.hero().account->skills) skill.skill_exp = 100;
    client.send(m_skill_learn_tos{.skill_id = kThunder});
    EXPECT_EQ(role.fight.max_magic - before.max_magic, 3);
    EXPECT_EQ(role.fight.combat_power - before.combat_power, 40);
}

TEST(Skills, AFlameStrikesWithRageAndOnlyForWhomItBurns) {
    constexpr int kFlame = 1008, kBoar = 51002102, kNotLearnt = 1301, kTooLittle = 1303;
    Play play({.others = 0, .ready = {"hero:1:60:0:51002"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto strike = [&] {
        const Beast& boar = *play.world.place(*hero.map, kBoar, hero.tile);
        client.send(m_fight_attack_tos{.skill_id = kFlame, .is_monster = true, .target_id = boar.id});
        const auto told = client.heard<m_fight_attack_toc>();
        return told.empty() ? -1 : told.back().err_code;
    };
    hero.isThere = true;
    hero.account->role.fight.nuqi = 0;
    EXPECT_EQ(strike(), kNotLearnt);
    client.send(m_gm_command_tos{.text = "order 169 2"});
    EXPECT_EQ(strike(), kTooLittle);
    client.send(m_gm_command_tos{.text = "rage 100"});
    EXPECT_EQ(strike(), 0);
    EXPECT_LT(hero.account->role.fight.nuqi, 100);
}

TEST(Skills, APileOfPagesTeachesAsMuchAsPageByPage) {
    constexpr int kThunder = 201, kItsPage = 2111201;
    Play play({.others = 0, .ready = {"hero:2:80"}});
    Client client(play, "hero");
    auto& account = *client.hero().account;
    const auto& thunder = *std::ranges::find(account.skills, kThunder, &p_role_skill::skill_id);
    const auto gained = [&](int pages) {
        account.goods.clear();
        play.world.give(client.hero(), kItsPage, pages);
        const auto before = thunder.skill_exp;
        client.send(m_item_use_tos{.itemid = account.goods.at(0).id, .usenum = pages});
        return thunder.skill_exp - before;
    };
    const auto one = gained(1);
    EXPECT_GT(one, 0);
    EXPECT_EQ(gained(41), 41 * one);
}

TEST(Skills, AMedicineTakesAsMuchEnergyAsTheMemberWasTold) {
    constexpr int kAttack = 11101;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    for (const auto& [card, left] : {std::pair{2, 190}, {3, 181}}) {
        client.hero().account->monthCard = card;
        client.send(m_zhiyao_make_tos{.skill_id = kAttack});
        const auto told = client.heard<m_zhiyao_huoli_toc>();
        ASSERT_FALSE(told.empty());
        EXPECT_EQ(told.back().huoli, left);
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

TEST(Gm, WishesAreGranted) {
    Play play({.others = 0, .ready = {"hero"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto wish = [&](const std::string& text) {
        client.send(m_gm_command_tos{.text = text});
        const auto answers = client.heard<m_gm_command_toc>();
        return answers.size() == 1 ? answers[0].reason : "no answer";
    };
    EXPECT_EQ(wish("lv 80"), "");
    EXPECT_EQ(hero.level, 80);
    EXPECT_EQ(wish("grade 9"), "");
    EXPECT_EQ(wish("recharge 648"), "");
    EXPECT_EQ(play.world.counted(hero, "recharge", today()), 648);
    EXPECT_NE(wish("nonsense 3"), "");
    EXPECT_NE(wish("item 1"), "");

    // a full bag loses nothing
    EXPECT_EQ(wish("item 1011007 140"), "");
    const int64_t had = play.world.countItems(hero, 1011007);
    EXPECT_LT(had, 140);
    EXPECT_EQ(wish("bag 1"), "");
    play.until([&] { return play.world.countItems(hero, 1011007) == 140 - had; });

    // midnight: a new day for him, yesterday's counts stay in the sum
    EXPECT_EQ(wish("midnight"), "");
    const int64_t yesterday = today();
    play.until([&] { return play.world.counted(hero, "login", yesterday) == 2; });
    EXPECT_EQ(play.world.counted(hero, "recharge", today()), 0);
    EXPECT_EQ(play.world.counted(hero, "recharge"), 648);
}

TEST(Errands, ThereAreNewOnesAtMidnightAndWhatHeHasBegunStays) {
    enum { CannotAccept = 1, Accept, Doing };
    constexpr int kErrand = 10100001, kAtOnce = 6;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.hero().account->monthCard = 1;
    client.send(m_mission_list_tos{});
    const auto errand = [&] {
        std::vector<m_mission_update_toc> news;
        play.until([&] {
            if (news.empty()) news = client.heard<m_mission_update_toc>();
            return !news.empty();
        });
        return news.back().update_mission_list.at(0);
    };
    const auto midnight = [] { shiftTime(nextMidnight() - unixTime() + 1); };
    for (int i = 0; i < 10; ++i) {
        client.send(m_mission_do_tos{.id = kErrand, .option = kAtOnce});
        client.send(m_mission_do_tos{.id = kErrand});
    }
    EXPECT_EQ(errand().current_status, CannotAccept);
    midnight();
    EXPECT_EQ(errand().current_status, Accept);
    client.send(m_mission_do_tos{.id = kErrand, .option = kAtOnce});
    client.send(m_mission_do_tos{.id = kErrand});
    client.send(m_mission_do_tos{.id = kErrand});
    EXPECT_EQ(errand().current_status, Doing);
    midnight();
    const p_mission next = errand();
    EXPECT_EQ(std::pair(next.current_status, next.succ_times), std::pair(int(Doing), 0));
}

TEST(Purse, BoundGoldGoesFirstAndTheRestOnlyWhereEitherWillDo) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    auto& purse = client.hero().account->role.attr;
    purse.gold = 100, purse.gold_bind = 30;
    EXPECT_TRUE(play.world.pay(client.hero(), Money::BoundGold, 50)) << "a shop for bound gold";
    EXPECT_FALSE(play.world.pay(client.hero(), Money::AnyGold, 50));
    EXPECT_EQ(std::pair(purse.gold, purse.gold_bind), std::pair(int64_t(80), int64_t(0)));
    EXPECT_EQ(play.world.counted(client.hero(), "spend"), 20);
    EXPECT_TRUE(play.world.pay(client.hero(), Money::AnyGold, 81));
    EXPECT_EQ(purse.gold, 80);
}

TEST(Bag, EachMagicSealHasALuckOfItsOwn) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    std::set<int> kinds;
    for (int i = 0; i < 8; ++i) {
        const p_goods* seal = play.world.gainItem(client.hero(), 8031002, 1, true);
        ASSERT_TRUE(seal && seal->moyin_attr_list.size() == 1);
        EXPECT_EQ(seal->moyin_attr_list[0].value, 447) << "as its row tells for this grade";
        kinds.insert(seal->moyin_attr_list[0].skill_id);
    }
    EXPECT_GT(kinds.size(), 1u);
}

TEST(Bag, ContractsStayTheirMakersAndAreUsedUpOneByOne) {
    constexpr int kContract = 20000635, kSword = 1011012, kArmour = 1021012;
    Play play({.others = 0, .ready = {"hero:1:100:12"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    auto& goods = hero.account->goods;
    goods = {{.id = 1, .typeid_ = kSword, .num = 1, .loadposition = 101},
             {.id = 2, .typeid_ = kArmour, .num = 1, .loadposition = 102}};
    play.world.countKind(hero, "open", 8);
    play.world.give(hero, 20000632, 20), play.world.give(hero, 20000633, 5);
    client.send(m_alchemist_choose_major_tos{.major = 1});
    play.world.gain(hero, Money::BoundGold, 1000);
    client.send(m_alchemist_make_contract_tos{});
    p_goods* others = play.world.gainItem(hero, kContract, 1);
    others->reinforce_result = 9, others->engrave = 2, others->alchemist_signature = "欧冶子";
    const int64_t contract = others->id;
    ASSERT_EQ(std::ranges::count(goods, kContract, &p_goods::typeid_), 2);

    const auto rinse = [&](int64_t piece) {
        client.send(
            m_alchemist_shuffle_tos{.equip_id = piece, .up_item_id = 20000633, .up_item_num = 1, .contract = contract});
        return client.heard<m_alchemist_shuffle_toc>().back();
    };
    EXPECT_TRUE(rinse(1).err_code) << "he works on armour";
    const p_goods armour = rinse(2).new_equip;
    EXPECT_EQ(armour.alchemist_signature, "欧冶子");
    EXPECT_EQ(armour.alchemist_prop_list.front().value, 9);
    EXPECT_TRUE(rinse(2).err_code) << "it is used up";
    EXPECT_EQ(std::ranges::count(goods, kContract, &p_goods::typeid_), 1);
}

TEST(Bag, OnlyWhatDoesSomethingIsUsedUp) {
    constexpr int kGem = 801014, kDivineStone = 20000631, kMedicine = 601011, kGift = 2000057, kAptitude = 24200253,
                  kFourthSystem = 23500104, kTitle = 2200016;
    Play play({.others = 0, .ready = {"hero:1:20"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    hero.account->goods.clear();
    client.send(m_gm_command_tos{.text = "order 124 6"});
    const int attack = hero.attack;
    for (const auto& [type, left] : std::map<int, int64_t>{{kGem, 2},
                                                           {kDivineStone, 2},
                                                           {kMedicine, 1},
                                                           {kGift, 1},
                                                           {kAptitude, 1},
                                                           {kTitle, 1},
                                                           {kFourthSystem, 2}}) {
        play.world.give(hero, type, 2);
        const auto item = std::ranges::find(hero.account->goods, type, &p_goods::typeid_);
        ASSERT_NE(item, hero.account->goods.end()) << type;
        client.heard<m_item_use_toc>();
        client.send(m_item_use_tos{.itemid = item->id, .usenum = 1});
        const auto answers = client.heard<m_item_use_toc>();  // none: he is told where it is of use
        EXPECT_EQ(!answers.empty() && answers[0].err_code == 0, left == 1) << type;
        EXPECT_EQ(play.world.countItems(hero, type), left) << type;
    }
    EXPECT_GT(hero.attack, attack) << "for ever";
}

TEST(Bag, TidyingPutsTogetherWhatWasSplit) {
    constexpr int kPotion = 601011;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto piles = [&] { return std::ranges::count(hero.account->goods, kPotion, &p_goods::typeid_); };
    const int64_t before = piles(), all = play.world.countItems(hero, kPotion);
    const auto potions = std::ranges::find(hero.account->goods, kPotion, &p_goods::typeid_);
    ASSERT_NE(potions, hero.account->goods.end());
    client.send(m_goods_divide_tos{.id = potions->id, .num = 1, .bagposition = hero.account->freeCell(), .bagid = 1});
    EXPECT_EQ(piles(), before + 1);
    client.send(m_goods_tidy_tos{.bagid = 1});
    EXPECT_EQ(piles(), before);
    EXPECT_EQ(play.world.countItems(hero, kPotion), all);
}

TEST(Bag, WhatIsPutOnTwiceIsNotInTheBagAsWell) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    auto& goods = client.hero().account->goods;
    const auto worn = std::ranges::find(goods, 101, &p_goods::loadposition);
    ASSERT_NE(worn, goods.end());
    client.heard<m_goods_update_toc>();
    client.send(m_equip_load_tos{.equip_slot_num = 101, .equipid = worn->id});  // the second tap
    EXPECT_TRUE(client.heard<m_goods_update_toc>().empty());
    EXPECT_EQ(worn->loadposition, 101);
}

TEST(Bag, WhatIsRecycledPaysAllThatItsRowPromises) {
    constexpr int kRebornSword = 1011014, kSwords = 2;
    const auto& row = *gameconfig::equipRecycle[kRebornSword];
    const int extra = int(row.reward[0].integer());
    Play play({.others = 0, .ready = {"hero:1:80:9"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    hero.account->goods.clear();
    play.world.give(hero, kRebornSword, kSwords + 1);
    hero.account->goods.back().alchemist_prop_list = {{1, 5, 1}};  // this one has to be reset first
    m_equip_recycle_do_tos request;
    for (const p_goods& g : hero.account->goods) request.equipids.push_back(g.id);
    client.heard<m_equip_upgrade_exp_toc>();
    const int64_t exp = hero.account->role.attr.exp;
    client.send(request);
    const auto soul = client.heard<m_equip_upgrade_exp_toc>();
    ASSERT_EQ(soul.size(), 1u);
    EXPECT_EQ(soul[0].exp, kSwords * row.hun_exp);
    EXPECT_EQ(hero.account->role.attr.exp - exp, kSwords * int64_t(row.exp));
    EXPECT_EQ(play.world.countItems(hero, extra), kSwords * row.reward[1].integer());
    EXPECT_EQ(play.world.countItems(hero, kRebornSword), 1);
}

TEST(Events, OneOfAKindAtATimeAndSeldomNone) {
    Play play({.others = 12});
    constexpr int kLong = 18000, kLongest = 300, kPeace = 590;
    const bool before = std::exchange(Event::onlyWished, false);
    int quiet = 0;
    int64_t asked = 0;
    std::map<const Event*, int> begun;
    std::set<const Event*> going;
    for (int second = 0; second < kLong; ++second) {
        shiftTime(1);
        Event::step(play.world);
        bool any = false;
        for (const Event& event : Event::all()) {
            const auto on = std::count_if(event.ids.begin(), event.ids.end(),
                                          [&](int id) { return Event::endOf(play.world, id) > 0; });
            ASSERT_LE(on, 1) << event.ids[0];
            any = any || on;
            if (!on) going.erase(&event);
            if (!on || !going.insert(&event).second) continue;
            ++begun[&event];
            if (event.asks()) ASSERT_GE(unixTime() - std::exchange(asked, unixTime()), kPeace) << event.ids[0];
        }
        quiet = any ? 0 : quiet + 1;
        ASSERT_LE(quiet, kLongest);
    }
    Event::onlyWished = before;
    for (const Event& event : Event::all()) {
        const bool hasItsDays = std::ranges::any_of(event.ids, [](int id) { return Event::onlyWhen().contains(id); });
        EXPECT_TRUE(begun[&event] || hasItsDays) << event.ids[0] << " never had its turn";
        for (const int id : event.ids) Event::end(play.world, id);
    }
}

TEST(GuildBoss, PaysTheGuildByItsBlowsAndEndsAfterTheLastFall) {
    constexpr int kEvent = 48, kGuildBoss = 178;
    Play play({.others = 0, .ready = {"hero:1:95"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    client.send(m_gm_command_tos{.text = "guild 听雪楼 6 5"});
    const Guild& guild = *Guilds::of(play.world, hero);
    const int64_t money = guild.money, own = hero.account->role.attr.family_contribute;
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
}

TEST(Castle, ItsOfficesFollowTheLeadAlsoToWhoIsAway) {
    constexpr int kLord = 1019;
    Play play({.others = 0, .ready = {"first:1:84", "second:2:84"}});
    Client first(play, "first");
    int64_t heir = 0;
    {
        Client second(play, "second");
        heir = second.hero().id;
        first.send(m_gm_command_tos{.text = "guild 青山不改 6 1"});
        second.send(m_gm_command_tos{.text = "guild 青山不改 6 5"});
    }
    const auto isLord = [&](Client& client) {
        client.send(m_title_get_role_titles_tos{});
        return std::ranges::count(client.heard<m_title_get_role_titles_toc>().back().titles, kLord, &p_title::id) > 0;
    };
    first.send(m_gm_command_tos{.text = "king"});
    first.send(m_title_load_title_tos{.id = kLord});
    EXPECT_TRUE(isLord(first));
    EXPECT_TRUE(first.hero().isKing);
    const int64_t power = first.hero().account->role.fight.combat_power;
    first.heard<m_siege_info_toc>();
    first.send(m_family_set_owner_tos{.role_id = heir});
    const auto told = first.heard<m_siege_info_toc>();
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told.back().king_id, heir);
    EXPECT_FALSE(isLord(first));
    play.until([&] { return first.hero().account->role.base.cur_title.empty(); });
    EXPECT_LT(first.hero().account->role.fight.combat_power, power);

    Client second(play, "second");
    EXPECT_TRUE(isLord(second));
    first.send(m_family_leave_tos{});
    EXPECT_TRUE(isLord(second));
    second.send(m_family_dismiss_tos{});
    EXPECT_FALSE(isLord(second));
    second.heard<m_siege_info_toc>();
    second.send(m_siege_info_tos{});
    EXPECT_EQ(second.heard<m_siege_info_toc>().at(0).king_id, 0) << "nobody rules the city";
}

TEST(Castle, OnlyWhoDefendsOrHasSignedUpEntersAndWhoIsRefusedPaysNothing) {
    constexpr int kEvent = 2, kSignUp = 1, kEnter = 6, kToken = 2160001, kStone = 23900001, kSiege = 10531;
    Play play({.others = 0, .ready = {"first:1:84", "second:2:84"}});
    Client first(play, "first"), second(play, "second");
    first.send(m_gm_command_tos{.text = "guild 青山不改 6 1"});
    second.send(m_gm_command_tos{.text = "guild 绿水长流 6 1"});
    const auto ask = [](Client& client, int what) {
        client.heard<m_siege_operate_toc>();
        client.send(m_siege_operate_tos{.type = what});
        return client.heard<m_siege_operate_toc>().at(0).reason;
    };
    const auto wishHour = [&](int hour) { first.send(m_gm_command_tos{.text = "hour " + std::to_string(hour)}); };
    Player& hero = first.hero();
    play.world.give(hero, kToken, 2);
    play.world.give(hero, kStone, 1);
    const auto& goods = hero.account->goods;
    const p_goods stone = *std::ranges::find(goods, kStone, &p_goods::typeid_);

    wishHour(12);
    first.send(m_item_use_tos{.itemid = stone.id, .usenum = 1, .effect_ids = {kSiege, 30, 46}});
    EXPECT_EQ(first.heard<m_common_error_toc>().at(0).error_str, "攻城战尚未开始");
    EXPECT_EQ(std::ranges::find(goods, kStone, &p_goods::typeid_)->current_endurance, stone.current_endurance);
    wishHour(17);
    EXPECT_NE(ask(first, kSignUp), "") << "too late today";
    EXPECT_EQ(play.world.countItems(hero, kToken), 2);
    wishHour(12);
    EXPECT_EQ(ask(first, kSignUp), "");
    EXPECT_EQ(ask(first, kSignUp), "你的行会已经报名");
    EXPECT_EQ(play.world.countItems(hero, kToken), 1);

    ASSERT_TRUE(Event::begin(play.world, kEvent));
    EXPECT_EQ(first.countHeard({m_siege_operate_toc::kKey}), 1u) << "he is called";
    EXPECT_EQ(ask(second, kEnter), "你的行会没有报名");
    second.send(m_map_transfer_tos{.map_id = kSiege, .tx = 30, .ty = 46});
    EXPECT_EQ(second.hero().map->id, kCity);
    EXPECT_EQ(ask(first, kEnter), "");
    first.arrive();
    ASSERT_EQ(hero.map->id, kSiege);

    // he fells the statue, and with his guild the field is closed to him
    Beast& statue = hero.map->beasts.at(0);
    play.world.wound(hero, statue, statue.hp, {});
    Event::end(play.world, kEvent);
    EXPECT_EQ(hero.map->id, kCity);
    EXPECT_EQ(first.heard<m_siege_result_toc>().at(0).king_name, hero.name);
    first.arrive();
    EXPECT_EQ(ask(first, kSignUp), "你的行会是守城方，无需报名");
    EXPECT_EQ(play.world.countItems(hero, kToken), 1);
    ASSERT_TRUE(Event::begin(play.world, kEvent));
    EXPECT_EQ(ask(first, kEnter), "");
    first.arrive();
    first.send(m_family_dismiss_tos{});
    play.until([&] { return hero.map->id == kCity; });
    second.heard<m_siege_result_toc>();
    Event::end(play.world, kEvent);
    EXPECT_TRUE(second.heard<m_siege_result_toc>().empty()) << "nobody has won it";
}

TEST(Castle, TheFirstOfEachClassStandsThereAndWorshipPaysAsItsWindowTells) {
    constexpr int kStrongest = 101, kLord = 1, kAlways = 22800102;
    Play play({.others = 0, .ready = {"hero:1:84"}});
    Client client(play, "hero");
    const auto statues = client.heard<m_ranking_statue_toc>().back().info;
    ASSERT_EQ(statues.size(), 3u);
    client.send(m_ranking_list_tos{.rank_key = kStrongest});
    const auto board = client.heard<m_ranking_list_toc>().at(0).ranking_list;
    for (const p_statue& statue : statues) {
        const std::string name = statue.category == 1 ? "战士" : statue.category == 2 ? "法师" : "道士";
        const auto first = std::ranges::find_if(board, [&](auto& row) { return row.find(name) != row.npos; });
        EXPECT_TRUE(first->ends_with("|" + std::to_string(statue.role_id))) << *first;
    }

    const auto wealth = [&] {
        const auto& attr = client.hero().account->role.attr;
        int64_t all = attr.silver + attr.silver_bind + attr.gold + attr.gold_bind;
        for (const int prize : {21000127, 21000117, 21000137, 22700101, 22700102})
            all += play.world.countItems(client.hero(), prize);
        return all;
    };
    const int64_t before = wealth(), pills = play.world.countItems(client.hero(), kAlways);
    for (const bool isFirst : {true, false}) {
        client.send(m_worship_fetch_tos{.type = kLord});
        EXPECT_EQ(client.heard<m_worship_fetch_toc>().at(0).succ, isFirst);
        EXPECT_EQ(play.world.countItems(client.hero(), kAlways), pills + 1);
    }
    EXPECT_GT(wealth(), before);
}

TEST(GuildHunt, OneOfTheGuildsThatHuntTakesWhoeverAsks) {
    constexpr int kHunts = 6;
    Play play({.others = 6, .ready = {"hero:1:84:1"}});
    Client client(play, "hero");
    client.send(m_family_list_tos{.page_id = 1, .num_per_page = 30});
    const auto all = client.heard<m_family_list_toc>().at(0).family_list;
    const auto open = std::ranges::find_if(all, [&](const p_family_row& guild) {
        return guild.level == kHunts && guild.cur_members < Guilds::places(*Guilds::find(play.world, guild.id));
    });
    ASSERT_NE(open, all.end());
    client.send(m_family_request_tos{.family_id = open->id});
    play.until([&] { return client.hero().account->role.base.family_id == open->id; });
}

TEST(GuildHunt, ATeamsTaskOutlastsABrokenLine) {
    Play play({.others = 0, .ready = {"first:1:84:1", "second:2:84:1"}});
    Client second(play, "second");
    const auto hasTask = [](Client& client) {
        const auto told = client.heard<m_family_zhumo_mission_toc>();
        return !told.empty() && told.back().has_task;
    };
    {
        Client first(play, "first");
        first.send(m_gm_command_tos{.text = "guild 青山不改 6 1"});
        first.send(m_team_create_tos{});
        second.send(m_team_accept_tos{.leader_id = first.hero().id});
        first.send(m_family_zhumo_mission_tos{});
        EXPECT_TRUE(hasTask(first));
        bool isTold = false;
        play.until([&] { return isTold = isTold || hasTask(second); });
    }
    Client back(play, "first");
    EXPECT_TRUE(hasTask(back));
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

TEST(Growth, RebirthIsAWayToStrengthThatHasALength) {
    Play play({.others = 0, .ready = {"hero:1:80:1"}});
    Client client(play, "hero");
    const auto rebirth = [&](int grade) {
        client.hero().account->role.attr.grade = grade;
        client.heard<m_guide_strong_info_toc>();
        client.send(m_guide_strong_info_tos{});
        return client.heard<m_guide_strong_info_toc>().at(0).list.at(0);
    };
    const p_strong young = rebirth(1), old = rebirth(9);
    EXPECT_GT(young.curr_power, 0);
    EXPECT_GT(young.advise_power, young.curr_power) << "the second one is open to him";
    EXPECT_GT(old.curr_power, young.curr_power);
    EXPECT_EQ(old.advise_power, old.curr_power) << "the tenth asks for level 90";
}

TEST(Growth, TheRebornLearnFromTheirGroundsTheMoreTheHigherTheyStand) {
    constexpr int kDeer = 51002101, kBeast = 82000511, kMaster = 82000501;
    Play play({.others = 0, .ready = {"hero:1:92:9"}});
    Client client(play, "hero");
    p_role_attr& attr = client.hero().account->role.attr;
    const auto learns = [&](int grade, int typeId) {
        attr.grade = grade, attr.next_level_cultivation = 0;
        for (auto& told : play.world.onKill) told(client.hero(), typeId);
        return attr.next_level_cultivation;
    };
    EXPECT_EQ(learns(9, kDeer), 0);
    EXPECT_GT(learns(9, kBeast), learns(1, kBeast));
    EXPECT_GT(learns(9, kMaster), learns(9, kBeast));
    EXPECT_GT(learns(1, kBeast), 0);
}

TEST(Growth, WhoIsBehindTheBestOfTheServerIsToldHowMuchMoreHeLearns) {
    Play play({.others = 0, .ready = {"hero:1:60"}});
    Client client(play, "hero");
    for (const auto& [level, percent] : {std::pair{69, 0}, {70, 20}, {90, 15}, {119, 1}, {120, 0}}) {
        play.world.setLevel(client.hero(), level);
        const auto told = client.heard<m_role2_world_lv_info_toc>();
        ASSERT_FALSE(told.empty()) << level;
        EXPECT_EQ(told.back().exp_add, percent) << level;
        EXPECT_EQ(told.back().is_actived, percent > 0) << level;
    }
}

TEST(Growth, NobodyIsCalledToWhatIsFarAway) {
    Play play({.others = 0, .ready = {"hero:1:27"}});
    Client client(play, "hero");
    const auto tasks = [&] {
        client.send(m_completion_info_tos{});
        return client.heard<m_completion_info_toc>().back().completions.size();
    };
    const auto hearsOfGifts = [&] {
        client.send(m_welfare_query_tos{.welfare_type = 3});
        return !client.heard<m_welfare_query_toc>().empty();
    };
    EXPECT_EQ(tasks(), 0u) << "they are too few for the first chest";
    EXPECT_FALSE(hearsOfGifts()) << "of level 79";
    play.world.setLevel(client.hero(), 72);
    EXPECT_GT(tasks(), 0u);
    EXPECT_TRUE(hearsOfGifts());
}

TEST(Growth, WingsStayOnTheirWearerWhileHeGrows) {
    Play play({.others = 0, .ready = {"hero:3:21"}});
    Client hero(play, "hero");
    play.world.setLevel(hero.hero(), 22);
    EXPECT_EQ(hero.hero().skin.fashion_wing, 1230001) << "he sees what he has got";
    play.world.setLevel(hero.hero(), 23);
    EXPECT_EQ(hero.hero().skin.fashion_wing, 1230001);
}
TEST(Growth, WhoIsOfLaterWeeksWearsWingsOfHisOrder) {
    Play play({.others = 0, .have = {"hero:2:55"}});
    EXPECT_EQ(Client(play, "hero").hero().skin.fashion_wing, 1230004);
}

TEST(Quests, WhoIsOfLaterWeeksHasOnlyThoseOfHisLevelBeforeHim) {
    constexpr int kMainLine = 1;
    Play play({.others = 0, .have = {"hero:1:75"}});
    Client client(play, "hero");
    client.send(m_mission_list_tos{});
    const auto lists = client.heard<m_mission_list_toc>();
    ASSERT_FALSE(lists.empty());
    int ahead = 0;
    for (const auto& m : lists.back().list) {
        const auto& row = *gameconfig::mission[m.id];
        if (row.type != kMainLine) continue;
        EXPECT_GE(row.level, 75) << row.displayName;
        ++ahead;
    }
    EXPECT_GT(ahead, 0);
}

/// A hero who does every quest in its turn: he goes where its foe or thing is and fells what he finds there.
class Questing {
public:
    explicit Questing(int category)
        : play_({.others = 0, .ready = {"hero:" + std::to_string(category) + ":1"}}), client_(play_, "hero") {
        client_.send(m_gm_command_tos{.text = "luck 100"});
    }
    Player& hero() const { return client_.hero(); }

    void run() {
        for (auto list = open(); !list.empty(); list = open()) {
            const p_mission quest = list.front();
            const auto& row = *gameconfig::mission[quest.id];
            SCOPED_TRACE(std::string(row.displayName));
            if (quest.current_status == CannotAccept) {
                ASSERT_TRUE(hero().level < row.level || day() < row.opendayLimit);
                play_.world.setLevel(hero(), std::max<int>(hero().level, row.level));
                play_.world.setAge(std::max<int>(day(), row.opendayLimit));
                continue;
            }
            if (quest.current_status == Doing) {
                pursue(row, quest.listener_list.at(0));
                ASSERT_EQ(open().front().current_status, Finish);
            }
            client_.heard<m_mission_do_toc>();
            client_.send(m_mission_do_tos{.id = quest.id});
            ASSERT_EQ(client_.heard<m_mission_do_toc>().at(0).code, 0);
        }
    }

private:
    enum { CannotAccept = 1, Accept, Doing, Finish };
    static constexpr int kErrand = 4, kAltar = 52102;
    enum Asks {
        KillAll = 2,
        Gather = 4,
        Drops = 5,
        Strengthen = 8,
        JoinGuild = 18,
        Rebirth = 32,
        GodsWar = 42,
        WearQuality = 43,
        Recycle = 60,
        Sublime = 61
    };

    int day() { return 1 + int((unixTime() - play_.world.openedTime()) / 86400); }
    std::vector<p_mission> open() {
        client_.heard<m_mission_list_toc>();
        client_.send(m_mission_list_tos{});
        auto list = client_.heard<m_mission_list_toc>().at(0).list;
        std::erase_if(list, [](auto& m) { return gameconfig::mission[m.id]->type == kErrand; });
        std::sort(list.begin(), list.end(),
                  [](auto& a, auto& b) { return std::tie(a.accept_level, a.id) < std::tie(b.accept_level, b.id); });
        return list;
    }
    void pursue(const missionRow& row, const p_mission_listener& asked) {
        const int64_t need = asked.need_num;
        switch (row.model) {
            case KillAll:
            case Gather:
            case Drops:
                return fell(row, asked);
            case Strengthen:
                return client_.send(m_equip_slot_foster_tos{.type = 1, .slot = 101});
            case Sublime:
                return client_.send(m_equip_slot_foster_tos{.type = 2, .slot = 101});
            case WearQuality:
                return wearAll(), play_.world.count(hero(), "wear");
            case Recycle:
                return recycle(need);
            case Rebirth:
                hero().account->role.attr.grade = row.num;
                return play_.world.count(hero(), "rebirth");
            case GodsWar:
                return play_.world.count(hero(), "gods war", need);
            default:
                play_.world.count(hero(), row.model == JoinGuild ? "join guild" : "escort", need);
        }
    }
    /// What he has been given and doesn't wear.
    void recycle(int64_t count) {
        wearAll();
        m_equip_recycle_do_tos request;
        for (const p_goods& goods : hero().account->goods)
            if (!goods.loadposition && gameconfig::equipRecycle[goods.typeid_] &&
                int64_t(request.equipids.size()) < count)
                request.equipids.push_back(goods.id);
        client_.send(request);
    }
    /// The best of what he has been given, in each place.
    void wearAll() {
        std::map<int, p_goods*> best;
        for (p_goods& goods : hero().account->goods) {
            const auto* item = gameconfig::itemVO[goods.typeid_];
            const bool fits = item && item->kind >= 101 && item->kind <= 110 && item->levelNeed <= hero().level &&
                              (!item->category_limit || item->category_limit == hero().category);
            if (!fits) continue;
            goods.loadposition = 0, goods.bagid = 1;
            p_goods*& worn = best[item->kind];
            if (!worn || gameconfig::itemVO[worn->typeid_]->color < item->color) worn = &goods;
        }
        for (auto& [slot, goods] : best) goods->loadposition = slot, goods->bagid = 0;
    }
    void fell(const missionRow& row, const p_mission_listener& asked) {
        const int land = gameconfig::monsterVO[int(asked.value)]->findMapName;
        const auto& rules = *gameconfig::mapServerVO[land];
        if (rules.is_copy) {
            client_.heard<m_common_fb_enter_toc>();
            client_.send(m_common_fb_enter_tos{.fb_map_id = land});
            for (const auto& refused : client_.heard<m_common_fb_enter_toc>()) ADD_FAILURE() << refused.reason;
        } else {
            EXPECT_EQ(Dungeons::admit(play_.world, hero(), land), "");
            play_.world.moveTo(hero(), land, {20, 20});
        }
        client_.arrive();
        ASSERT_EQ(hero().map->id, land);
        if (land == kAltar) client_.send(m_td_start_tos{});
        play_.until([&] { return !hero().map->beasts.empty(); });
        std::set<int> kinds;
        for (const Beast& beast : hero().map->beasts) kinds.insert(beast.row->typeid_);
        for (const int kind : kinds)
            for (int i = 0; i < row.num; ++i)
                for (auto& told : play_.world.onKill) told(hero(), kind);
        if (rules.is_copy) client_.send(m_common_fb_quit_tos{});
        client_.arrive();
    }

    Play play_;
    Client client_;
};

TEST(Quests, EachComesInItsTurnAndCanBeDoneByEveryClass) {
    for (const int category : {1, 2, 3}) {
        SCOPED_TRACE("class " + std::to_string(category));
        Questing quests(category);
        quests.run();
        EXPECT_GE(quests.hero().level, 80);
    }
}

/// One quest at a time, whatever came before it.
struct Quest {
    explicit Quest(const std::string& hero) : play({.others = 0, .ready = {"hero:" + hero}}), client(play, "hero") {}
    void command(const std::string& text) { client.send(m_gm_command_tos{.text = text}); }
    void accept(int id) {
        command("miss " + std::to_string(id));
        client.send(m_mission_do_tos{.id = id});
    }
    p_mission state(int id) {
        client.heard<m_mission_list_toc>();
        client.send(m_mission_list_tos{});
        const auto lists = client.heard<m_mission_list_toc>();
        for (const auto& m : lists.at(0).list)
            if (m.id == id) return m;
        return {};
    }
    static constexpr int kDoing = 3, kFinish = 4;
    Play play;
    Client client;
};

TEST(Quests, WhatHeHasDoneBeforeTheyAskForItCounts) {
    constexpr int kStars = 10000116, kGrades = 10000182, kStage = 10000111, kEscort = 10000169;
    Quest quest("1:74");
    for (const int status : {Quest::kDoing, Quest::kFinish}) {
        for (const int id : {kStars, kGrades, kStage, kEscort}) {
            quest.accept(id);
            EXPECT_EQ(quest.state(id).current_status, status) << id;
        }
        for (const char* before : {"early", "did escort 1"}) quest.command(before);
    }
}

TEST(Quests, WhoHasNothingLeftTodayGetsWhatTheyAskFor) {
    constexpr int kPrisoners = 10000169, kSublime = 10000182, kRecycle = 10000144, kTemple = 10000147;
    constexpr int kFirstTemple = 520001, kScroll = 20000702, kBlade = 1011002;
    Quest quest("1:74");
    Player& hero = quest.client.hero();
    const auto prisoners = [&] {
        quest.client.heard<m_send_npc_type_toc>();
        quest.client.send(m_send_npc_type_tos{});
        return quest.client.heard<m_send_npc_type_toc>().at(0).remain;
    };
    quest.command("early");
    EXPECT_EQ(prisoners(), 0);
    quest.accept(kPrisoners);
    EXPECT_EQ(prisoners(), 1);

    quest.accept(kRecycle);
    m_equip_recycle_do_tos two;
    for (int i = 0; i < 2; ++i) two.equipids.push_back(quest.play.world.gainItem(hero, kBlade, 1)->id);
    quest.client.send(two);
    EXPECT_EQ(quest.client.heard<m_equip_recycle_do_toc>().at(0).equip_list.size(), 1u) << "the day's are used up";
    EXPECT_EQ(quest.state(kRecycle).current_status, Quest::kFinish);

    quest.accept(kTemple);
    for (int visit = 0; visit < 2; ++visit) {
        quest.play.world.takeItems(hero, kScroll, quest.play.world.countItems(hero, kScroll));  // for another door
        quest.client.send(m_shendian_info_tos{});
        EXPECT_EQ(quest.play.world.countItems(hero, kScroll), 1) << visit;
        quest.client.send(m_common_fb_enter_tos{.fb_map_id = kFirstTemple});
        quest.client.arrive();
        ASSERT_EQ(hero.map->id, kFirstTemple);
        EXPECT_EQ(quest.play.world.countItems(hero, kScroll), 0);
        quest.client.send(m_common_fb_quit_tos{});
        quest.client.arrive();
    }

    Quest poor("1:46");
    poor.accept(kSublime);
    const auto& purse = poor.client.hero().account->role.attr;
    poor.play.world.pay(poor.client.hero(), Money::AnyGold, purse.gold + purse.gold_bind);
    poor.client.send(m_equip_slot_foster_tos{.type = 2, .slot = 101});
    EXPECT_EQ(poor.state(kSublime).current_status, Quest::kFinish);
    poor.client.send(m_equip_slot_foster_tos{.type = 2, .slot = 102});
    EXPECT_EQ(forgedLevels(poor.client.hero(), 2), 1) << "one is a gift";
}

TEST(Quests, WhatGuardsOrFriendsFellCountsForWhoSentThemOrStoodBeside) {
    constexpr int kAltar = 10000170, kAltarMap = 52102, kBull = 10000132, kGuard = 1;
    Quest quest("1:80");
    quest.accept(kAltar);
    quest.client.send(m_copy_enter_tos{.map_id = kAltarMap});
    quest.client.arrive();
    quest.client.hero().tile = {12, 16};
    quest.client.send(m_td_plant_tos{.type = gameconfig::tdFb[kAltarMap]->help_npc1});
    quest.client.send(m_td_start_tos{});
    quest.play.until([&] { return quest.state(kAltar).listener_list.at(0).current_num >= kGuard; });

    Play play({.others = 0, .ready = {"one:1:40", "two:2:40"}});
    Client one(play, "one"), two(play, "two");
    two.send(m_gm_command_tos{.text = "miss " + std::to_string(kBull)});
    two.send(m_mission_do_tos{.id = kBull});
    one.send(m_team_invite_tos{.role_id = two.hero().id});
    two.send(m_team_accept_tos{.leader_id = one.hero().id});
    for (Client* c : {&one, &two}) play.world.moveTo(c->hero(), kField, {60, 60}), c->arrive();
    Beast* bull = play.world.place(*one.hero().map, gameconfig::mission[kBull]->taskTarget, {61, 60});
    play.world.wound(one.hero(), *bull, bull->hp, {});
    two.send(m_mission_list_tos{});
    const auto list = two.heard<m_mission_list_toc>().at(0).list;
    EXPECT_TRUE(std::ranges::any_of(list, [](auto& m) { return m.id == kBull && m.current_status == Quest::kFinish; }));
}

// Who runs away, or loses his line, can go on with his story on the same day.
TEST(Quests, AnEntryThatWasNotWonIsGivenBackToWhomTheStorySendsThere) {
    constexpr int kTotem = 640001, kScroll = 20000701, kWolf = 10000125, kFinish = 4;
    Play play({.others = 0, .ready = {"hero:1:27"}});
    std::optional<Client> client(std::in_place, play, "hero");
    const auto status = [&] {
        client->heard<m_mission_list_toc>();
        client->send(m_mission_list_tos{});
        const auto lists = client->heard<m_mission_list_toc>();
        for (const auto& m : lists.at(0).list)
            if (m.id == kWolf) return int(m.current_status);
        return 0;
    };
    client->send(m_gm_command_tos{.text = "miss " + std::to_string(kWolf)});
    client->send(m_mission_do_tos{.id = kWolf});
    for (const bool isCut : {false, true, false, true}) {
        SCOPED_TRACE(isCut);
        EXPECT_EQ(play.world.countItems(client->hero(), kScroll), 2) << "whatever became of those that he was given";
        EXPECT_EQ(Dungeons::left(client->hero(), kTotem), 2);
        client->send(m_copy_enter_tos{.map_id = kTotem});
        client->arrive();
        ASSERT_EQ(client->hero().map->id, kTotem);
        EXPECT_EQ(play.world.countItems(client->hero(), kScroll), 0);
        if (isCut) client.emplace(play, "hero");
        else client->send(m_copy_quit_tos{});
        client->arrive();
    }
    EXPECT_NE(status(), kFinish);
    client->send(m_copy_enter_tos{.map_id = kTotem});
    client->arrive();
    for (auto& told : play.world.onKill) told(client->hero(), gameconfig::mission[kWolf]->taskTarget);
    client->send(m_copy_quit_tos{});
    EXPECT_EQ(status(), kFinish);
    EXPECT_EQ(Dungeons::left(client->hero(), kTotem), 1) << "he has done what he came for";
    EXPECT_EQ(play.world.countItems(client->hero(), kScroll), 0);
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

TEST(Dungeon, WhoseLineBreaksAmongTheCrystalsHasWhatHeGathered) {
    constexpr int kField = 530001, kCrystal = 53000101, kGoldBar = 21000212;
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
    Client back(play, "hero");
    EXPECT_EQ(play.world.countItems(back.hero(), kGoldBar), before + 1);
}

TEST(Forge, RefusalsCostNothingAndARestorationGivesAllBack) {
    constexpr int kSword = 1011010, kStone = 20000630, kGem = 801014, kStrengthen = 1;
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    auto& purse = hero.account->role.attr;
    const auto strengthen = [&] {
        client.send(m_equip_slot_foster_tos{.type = kStrengthen, .slot = 101});
        const auto answers = client.heard<m_equip_slot_foster_toc>();
        return !answers.empty() && answers[0].is_succ ? answers[0].data->reinforce_lv : 0;
    };
    client.send(m_gm_command_tos{.text = "luck 100"});
    purse.silver = purse.silver_bind = 0;
    EXPECT_EQ(strengthen(), 0) << "without money";
    purse.silver_bind = 1'000'000;
    const int attack = hero.attack;
    for (int level = 1; level <= 3; ++level) EXPECT_EQ(strengthen(), level);
    EXPECT_GT(hero.attack, attack);
    const int64_t left = purse.silver_bind;
    EXPECT_EQ(strengthen(), 0) << "as far as level 30 goes";
    EXPECT_EQ(purse.silver_bind, left);

    play.world.give(hero, kSword, 1);
    const auto sword = [&] {
        auto& goods = hero.account->goods;
        return std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.typeid_ == kSword; });
    };
    const int64_t id = sword()->id;
    client.send(m_tipin_upgrade_tos{.good_id = id});
    EXPECT_EQ(sword()->tipin_level, 0) << "without material";
    play.world.give(hero, kStone, 9);
    for (int i = 0; i < 3; ++i) client.send(m_tipin_upgrade_tos{.good_id = id});
    EXPECT_EQ(sword()->tipin_level, 3);
    EXPECT_EQ(sword()->power, 27850) << "its tooltip tells what it has become worth";
    EXPECT_LT(play.world.countItems(hero, kStone), 9);
    client.send(m_tipin_restore_tos{.good_id = id});
    EXPECT_EQ(sword()->tipin_level, 0);
    EXPECT_EQ(sword()->power, 0) << "as its card says";
    EXPECT_EQ(play.world.countItems(hero, kStone), 9);

    play.world.give(hero, kGem, 2);
    const auto& goods = hero.account->goods;
    const int64_t gem = std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.typeid_ == kGem; })->id;
    for (int socket = 3; socket <= 4; ++socket)
        client.send(m_baoshi_up_tos{.equip_id = id, .baoshi_id = gem, .pos = socket});
    EXPECT_EQ(sword()->baoshi_list.size(), 1u) << "the fourth socket is for members";
    EXPECT_EQ(play.world.countItems(hero, kGem), 1);
}

TEST(Forge, WhatIsSmeltedMakesItsWearerStronger) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    auto& goods = hero.account->goods;
    const auto sword = std::ranges::find(goods, 101, &p_goods::loadposition);
    ASSERT_NE(sword, goods.end());
    sword->typeid_ = 1011014;
    constexpr int kAttack = 12900, kCrit = 100;
    play.world.calculate(hero);
    const p_role_fight before = hero.account->role.fight;
    sword->ronglian = 5;
    play.world.calculate(hero);
    const p_role_fight& now = hero.account->role.fight;
    EXPECT_EQ(now.max_attack, before.max_attack + kAttack / 2);
    EXPECT_EQ(now.crit, before.crit + kCrit);
    EXPECT_GT(now.combat_power, before.combat_power);
}

TEST(Ranking, WhoeverLeadsCanBeLookedAt) {
    constexpr size_t kWholeSet = 10;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    for (const int64_t place : {1, 50, 100}) {
        client.send(m_role2_getroleattr_tos{.role_id = place});
        const auto answers = client.heard<m_role2_getroleattr_toc>();
        ASSERT_EQ(answers.size(), 1u) << place;
        EXPECT_EQ(answers[0].equips.size(), kWholeSet) << place;
    }
}

TEST(Wardrobe, AWholeSetHasTheEffectThatItsCardTells) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const p_role_fight& now = client.hero().account->role.fight;
    const p_role_fight before = now;
    for (const char* piece : {"5010001", "5020001", "5040001", "5050001"}) {
        EXPECT_EQ(now.crit, before.crit) << "not before " << piece;
        client.send(m_gm_command_tos{.text = std::string("fashion ") + piece});
    }
    EXPECT_EQ(now.crit, before.crit + 60);
    EXPECT_EQ(now.immune, before.immune + 25);
}

TEST(Forge, ArmourAndItsGemGiveWhatTheirCardsTellTheClass) {
    constexpr int kRobe = 1022109, kOfAMage = 4487;
    Play play({.others = 0, .ready = {"hero:2:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto worn = std::ranges::find(hero.account->goods, 102, &p_goods::loadposition);
    ASSERT_NE(worn, hero.account->goods.end());
    worn->loadposition = 0;
    play.world.calculate(hero);
    const int64_t without = hero.maxHp;
    worn->loadposition = 102, worn->typeid_ = kRobe;
    play.world.calculate(hero);
    EXPECT_EQ(hero.maxHp, without + kOfAMage);
    constexpr int kAmplifies = 806094, kBy = 30;
    const int before = hero.account->role.fight.amplify;
    worn->baoshi_list = {{.pos = 1, .typeid_ = kAmplifies}};
    play.world.calculate(hero);
    EXPECT_EQ(hero.account->role.fight.amplify, before + kBy);
}

TEST(Loot, FallsWhereItIsSeen) {
    Play play({.others = 0, .ready = {"finder:1:80"}});
    Client c(play, "finder");
    Map& map = *c.hero().map;
    map.drops.clear();
    const Tile fallen{c.hero().tile.x + 2, c.hero().tile.y};
    ASSERT_TRUE(map.way.isWalkable(fallen.x, fallen.y));
    for (int i = 0; i < 4; ++i) play.world.drop(map, fallen, 601011, 1, false, c.hero().id);
    ASSERT_EQ(map.drops.size(), 4u);
    for (size_t i = 0; i < map.drops.size(); ++i) {
        const auto& d = map.drops[i];
        const Tile at{d.tx, d.ty};
        EXPECT_TRUE(map.way.isWalkable(at.x, at.y));
        EXPECT_LE(distance(at, fallen), 3) << "near the fallen";
        EXPECT_FALSE(at.x == c.hero().tile.x && at.y <= c.hero().tile.y + 1 && at.y >= c.hero().tile.y - 3)
            << "behind the finder or at his feet";
        for (size_t k = 0; k < i; ++k)
            EXPECT_TRUE(std::abs(map.drops[k].tx - at.x) > 1 || std::abs(map.drops[k].ty - at.y) > 2)
                << "their names cover each other";
    }
}

TEST(Loot, BossesLeaveTheRingsThatTheirWindowSpeaksOfAndNoneTwice) {
    Play play({.others = 0, .ready = {"finder:1:90:9"}});
    Client c(play, "finder");
    const auto leaves = [&](int map, int typeId) {
        play.world.moveTo(c.hero(), map, {30, 26});
        auto& drops = c.hero().map->drops;
        drops.clear();
        for (auto& told : play.world.onKill) told(c.hero(), typeId);
        const auto ring = std::ranges::find_if(
            drops, [](const p_map_drop& d) { return gameconfig::rings[d.goodstypeid] != nullptr; });
        const int key = ring == drops.end() ? 0 : ring->goodstypeid;
        if (key) play.world.give(c.hero(), key, 1, true);
        return key;
    };
    constexpr int kWorldBoss = 83000101, kItsGuard = 83000102;
    EXPECT_EQ(leaves(520112, 52011201), 7200001);
    EXPECT_EQ(leaves(520112, 52011201), 0);
    EXPECT_EQ(leaves(830001, kItsGuard), 0);
    EXPECT_EQ(leaves(830001, kWorldBoss), 1470001);
    EXPECT_EQ(leaves(830001, kWorldBoss), 1480001);
    EXPECT_EQ(leaves(840001, 84000101), 1500001);
}

TEST(Shops, LimitADayAndInAll) {
    Play play({.others = 0, .ready = {"buyer:1:80"}});
    Client buyer(play, "buyer");
    for (const Money money : {Money::Gold, Money::BoundGold}) play.world.gain(buyer.hero(), money, 100000);
    buyer.hero().account->role.attr.super_vip_level = 1;
    const auto buys = [&](int shop, int goods, int num) {
        buyer.heard<m_shop_buy_toc>();
        buyer.send(m_shop_buy_tos{.shop_id = shop, .buy_itemid = goods, .buy_num = num});
        const auto answers = buyer.heard<m_shop_buy_toc>();
        return !answers.empty() && !answers[0].err_code;
    };
    constexpr int kDaily = 6001002, kOnce = 1007001;  // five a day, one for ever
    EXPECT_TRUE(buys(6001, kDaily, 5) && !buys(6001, kDaily, 1));
    EXPECT_TRUE(buys(1007, kOnce, 1) && !buys(1007, kOnce, 1));
    shiftTime(86400);
    EXPECT_TRUE(buys(6001, kDaily, 4));
    EXPECT_FALSE(buys(1007, kOnce, 1));
    buyer.send(m_shop_items_tos{.shop_id = 6001});
    const auto lists = buyer.heard<m_shop_items_toc>();
    ASSERT_EQ(lists.size(), 1u);
    EXPECT_EQ(lists[0].amount_list.at(1), 1);
    EXPECT_EQ(lists[0].today_bought_list.at(1), 4);
    EXPECT_EQ(lists[0].total_bought_list.at(1), 9);
    shiftTime(-86400);
}

TEST(Fishing, WhatIsOnTheHookIsHisWhenTheLineToTheServerBreaks) {
    constexpr int kTenTimes = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    {
        Client client(play, "hero");
        play.world.gain(client.hero(), Money::Gold, 10000);
        client.send(m_hefu_fish_do_tos{.type = kTenTimes});
    }
    Client client(play, "hero");
    client.send(m_hefu_fish_record_tos{});
    EXPECT_EQ(client.heard<m_hefu_fish_record_toc>().at(0).logs.size(), 2u);
}

TEST(OpeningDays, TheGreatestRechargeBringsTheWeaponOfHisClass) {
    constexpr int kGreatest = 24 * 10000 + 8, kWizardsWeapon = 1012011;
    Play play({.others = 0, .ready = {"hero:2:30"}});
    Client client(play, "hero");
    play.world.count(client.hero(), "recharge", 64800);
    client.send(m_open_server_act_reward_tos{.id = kGreatest});
    EXPECT_EQ(play.world.countItems(client.hero(), kWizardsWeapon), 1);
}

TEST(OpeningDays, OfEachRaceAHeroWinsThePlaceThatHeHoldsAtItsEnd) {
    constexpr int kLevels = 1, kMounts = 2, kPlaces = 100, kTypes = 10000;
    Play play({.others = 0, .ready = {"hero:1:119"}});
    Client client(play, "hero");
    const auto second = [&] { shiftTime(1), Event::step(play.world); };
    const auto wish = [&](const char* text) { client.send(m_gm_command_tos{.text = text}), second(); };
    const auto claim = [&](int race, int place) {
        client.heard<m_open_server_act_reward_toc>();
        client.send(m_open_server_act_reward_tos{.id = race * kTypes + kPlaces + place});
        return !client.heard<m_open_server_act_reward_toc>().at(0).err_code;
    };
    play.world.setAge(1);
    wish("order 124 11");
    EXPECT_FALSE(claim(kMounts, 1)) << "it is still run";
    play.world.setAge(2);
    second();
    EXPECT_FALSE(claim(kMounts, 2));
    EXPECT_TRUE(claim(kMounts, 1));
    EXPECT_FALSE(claim(kMounts, 1));
    EXPECT_FALSE(claim(kLevels, 2)) << "runs until the last day";
    play.world.setAge(8);
    const auto letters = [&] {
        client.heard<m_letter_send_toc>();
        second();
        std::vector<std::string> titles;
        for (const auto& m : client.heard<m_letter_send_toc>())
            if (m.letter.title.find("排名") != std::string::npos) titles.push_back(m.letter.title);
        return titles;
    };
    EXPECT_EQ(letters(), std::vector<std::string>{"等级排名第2"}) << "what he has fetched is not sent as well";
    wish("lv 120");
    EXPECT_TRUE(letters().empty()) << "who rises later has won nothing more";
}

/// Its days, its claims and its counts: a campaign is as long as its season.
TEST(Campaign, RewardsWhatWasDoneInItsSeasonOnce) {
    constexpr int kPotion = 601011;
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    Campaign& feast = Campaign::start(
        play.world,
        {.season = "hundred",
         .pages = {{.type = 1,
                    .counter = "recharge",
                    .goals =
                        [](Player&) {
                            return std::vector<Campaign::Goal>{{1, 100, {{kPotion, 1}}}, {2, 100, {{kPotion, 1}}, 1}};
                        }}},
         .tell = [](Player&, const Campaign::Answer&) {}});
    play.world.count(hero, "recharge", 500);
    EXPECT_TRUE(feast.getReady(hero).empty()) << "on the third day it has not begun";
    EXPECT_NE(feast.claim(hero, 1, 1), 0);
    play.world.setAge(5);
    EXPECT_EQ(feast.claim(hero, 1, 1), 0);
    EXPECT_NE(feast.claim(hero, 1, 1), 0) << "taken already";
    EXPECT_NE(feast.claim(hero, 1, 77), 0);
    feast.takePlace(1, 2);
    EXPECT_EQ(feast.answer(hero, 1).goals[1].status, Campaign::Gone);
    play.world.setAge(9);
    EXPECT_FALSE(feast.isOn());
    ASSERT_TRUE(Calendar::wish(play.world, "hundred", true));
    EXPECT_TRUE(feast.isOn());
}

TEST(Campaign, TellsWhoLooksWhateverHeHasReachedAndThatItIsOver) {
    constexpr int kPower = 2, kCity = 5, kRebirth = 1;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto second = [&] { shiftTime(1), Event::step(play.world); };
    second();
    for (const int page : {kPower, kCity, kRebirth}) client.send(m_goal_activity_info_tos{page});
    client.heard<m_goal_activity_info_toc>();
    const auto readyAfter = [&](int page, const std::function<void()>& deed) {
        deed();
        second();
        int64_t ready = 0;
        for (const auto& m : client.heard<m_goal_activity_info_toc>())
            if (m.type == page) ready = std::ranges::count(m.list, Campaign::Ready, &p_goal_activity::status);
        return ready;
    };
    EXPECT_GT(readyAfter(kPower, [&] { hero.account->role.fight.combat_power = 10'000'000; }), 0);
    EXPECT_EQ(readyAfter(kCity, [&] { play.world.count(hero, "join guild"); }), 1);
    EXPECT_GT(readyAfter(kRebirth, [&] { play.world.set(hero, "grade", 9); }), 0);
    second();
    EXPECT_TRUE(client.heard<m_goal_activity_info_toc>().empty()) << "no news";
    play.world.setAge(8);
    second();
    std::set<int> over;
    for (const auto& m : client.heard<m_goal_activity_info_toc>())
        if (m.list.empty() && !m.end_time) over.insert(m.type);
    EXPECT_EQ(over, (std::set{kPower, kCity, kRebirth}));
}

TEST(Campaign, EventsOfOneSeasonKeepTheirOwnClaimsAndFormerRecordsCount) {
    struct Claims {
        int64_t run = 0;
        std::vector<int> taken;
    };
    constexpr int kPage = 77;
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.setAge(5);
    const auto start = [&](const char* family) -> Campaign& {
        Family::starting = family;
        return Campaign::start(play.world, {.season = "hundred",
                                            .pages = {{.type = kPage,
                                                       .goals =
                                                           [](Player&) {
                                                               return std::vector<Campaign::Goal>{{.id = 1}, {.id = 2}};
                                                           }}},
                                            .tell = [](Player&, const Campaign::Answer&) {}});
    };
    const Kept<std::map<std::string, Claims>> kept{"campaigns"};
    kept(hero) = {{"hundred 77", {Calendar::now(play.world, "hundred").first, {2}}}};  // named by season and page alone
    const std::string record = hero.account->drawers.write();
    hero.account->drawers = {};
    hero.account->drawers.read(record);

    Campaign &first = start("first"), &second = start("second");
    EXPECT_NE(first.claim(hero, kPage, 2), 0) << "taken before the record had families";
    EXPECT_EQ(first.claim(hero, kPage, 1), 0);
    EXPECT_EQ(second.claim(hero, kPage, 1), 0) << "another event";
    EXPECT_NE(first.claim(hero, kPage, 1), 0);
}

TEST(Growth, FundAndMoneyTreeHearOfWhatRaisesThem) {
    constexpr int kGrowth = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.gain(hero, Money::Gold, 100000);
    client.send(
        m_growth_fund_invest_tos{.type = kGrowth, .gold_id = gameconfig::growth_fund2[kGrowth].front()->gold_id});
    const auto second = [&] { shiftTime(1), Event::step(play.world); };
    second();
    client.heard<m_growth_fund_info_toc>();
    play.world.set(hero, "grade", 9);
    second();
    const auto funds = client.heard<m_growth_fund_info_toc>();
    ASSERT_EQ(funds.size(), 1u);
    EXPECT_EQ(funds[0].list.front().state, 1) << "ready";
    play.world.set(hero, "super_vip_level", 3);
    second();
    EXPECT_EQ(client.heard<m_caishen_info_toc>().size(), 1u);
    hero.account->monthCard = 1;
    second();
    EXPECT_EQ(client.heard<m_caishen_info_toc>().size(), 1u);
    second();
    EXPECT_TRUE(client.heard<m_caishen_info_toc>().empty());
}

// A server is never without an event, whatever its age; what comes once a year comes in its month.
TEST(Calendar, GoesOnBeforeAndAfterAMerge) {
    Play play({.others = 0});
    std::set<std::string_view> met;
    for (const bool isMerged : {false, true}) {
        play.world.setMerged(isMerged);
        for (int day = 1; day <= 60; ++day) {
            play.world.setAge(day);
            int on = 0;
            for (const Season& season : kCalendar) {
                const auto run = Calendar::now(play.world, season.name);
                if (!run) continue;
                met.insert(season.name);
                on += season.first != 0;
                EXPECT_GT(run.left(), 0) << season.name;
                EXPECT_LE(run.left(), 16 * 86400) << season.name << " goes on and on";
                EXPECT_TRUE(season.where == Season::Everywhere || (season.where == Season::Merged) == isMerged);
            }
            EXPECT_LE(on, 6) << day;
            if (day <= 28) EXPECT_GT(on, 0) << "nothing on day " << day << (isMerged ? " after the merge" : "");
        }
    }
    for (const Season& season : kCalendar) EXPECT_TRUE(season.month || met.contains(season.name)) << season.name;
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

// What is promised for the days of a feast holds where it is earned, and at no other time.
TEST(Feasts, KeepTheirPromises) {
    constexpr int kCourt = 640001, kKey = 20000401, kFirstCharacter = 404101, kQuietPlace = 61001, kDoubleHour = 34;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.set(hero, "super_vip_level", 1);
    play.world.gain(hero, Money::Gold, 100000);
    const auto sweep = [&] {  // what it pays several times over
        play.world.give(hero, 20000701, 2);
        client.heard<m_copy_sweep_toc>();
        client.send(m_copy_sweep_tos{.action_type = 1, .map_id = kCourt, .reward_type = 1});
        client.send(m_copy_sweep_tos{.action_type = 2, .map_id = kCourt, .reward_type = 2});
        const auto heard = client.heard<m_copy_sweep_toc>();
        return heard.empty() || heard.back().err_code ? 0
                                                      : heard.back().exp / gameconfig::everyDayFBVO[kCourt]->award_exp;
    };
    const auto drawCharacters = [&] {
        int64_t all = 0;
        for (int i = 0; i < 8; ++i) {
            play.world.gainItem(hero, kKey, 10);
            client.send(m_hunt_fetch_tos{.num = 10});
            for (const auto& won : client.heard<m_hunt_fetch_toc>())
                all += std::ranges::count_if(won.item, [=](int id) { return id / 100 == kFirstCharacter / 100; });
            client.send(m_hunt_depot_info_tos{});
            std::vector<int64_t> ids;
            for (const auto& depot : client.heard<m_hunt_depot_info_toc>())
                for (const p_goods& goods : depot.goods_lst) ids.push_back(goods.id);
            client.send(m_hunt_depot_fetch_tos{.goodsid = ids});
            std::erase_if(hero.account->goods, [](const p_goods& goods) { return !goods.loadposition; });
        }
        return all;
    };
    Event::end(play.world, kDoubleHour);  // others let time pass
    play.world.setAge(4);
    EXPECT_EQ(sweep(), 3);
    EXPECT_EQ(drawCharacters(), 0);
    EXPECT_EQ(Feasts::lessons(play.world, kQuietPlace), 1);
    play.world.setAge(6);  // a hundred servers
    EXPECT_GT(drawCharacters(), 0);
    EXPECT_EQ(Feasts::lessons(play.world, kQuietPlace), 2);
    EXPECT_EQ(Feasts::lessons(play.world, kField), 1);
    Event::begin(play.world, kDoubleHour);
    EXPECT_EQ(Feasts::lessons(play.world, kQuietPlace), 4);
    Event::end(play.world, kDoubleHour);
    play.world.setAge(11);  // the celebration
    EXPECT_EQ(sweep(), 5);
}
TEST(Feasts, AfterAMergeFivePaymentsADayBringTwiceTheirGold) {
    constexpr int64_t kPayment = 64800;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto brings = [&] {
        const int64_t before = hero.account->role.attr.gold;
        recharge(play.world, hero, kPayment);
        return (hero.account->role.attr.gold - before) / kPayment;
    };
    EXPECT_EQ(brings(), 1);
    play.world.setMerged(true);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(brings(), 2);
    EXPECT_EQ(brings(), 1);
}

int lettersOfTheMorning(Client& client, std::string_view title) {
    client.heard<m_letter_send_toc>();
    shiftTime(nextMidnight() - unixTime() + 1);
    int letters = 0;
    for (int i = 0; i < 40; ++i) {
        shiftTime(1);
        client.play.world.step();
        for (const auto& m : client.heard<m_letter_send_toc>()) letters += m.letter.title == title;
    }
    return letters;
}
TEST(Feasts, ABoardPaysByLetterOnceItIsClosed) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.setAge(5);
    const auto prizesAfter = [&](int64_t gold) {
        recharge(play.world, client.hero(), gold);
        return lettersOfTheMorning(client, "百服充值排行");
    };
    EXPECT_EQ(prizesAfter(20000), 1);
    EXPECT_EQ(prizesAfter(6000), 0) << "too little to stand on it";
    recharge(play.world, client.hero(), 20000);
    client.heard<m_letter_send_toc>();
    shiftTime(nextMidnight() - unixTime() + 1);
    recharge(play.world, client.hero(), 6000);  // paid while he was away: it comes before his new day
    int prizes = 0;
    for (const auto& m : client.heard<m_letter_send_toc>()) prizes += m.letter.title == "百服充值排行";
    EXPECT_EQ(prizes, 1);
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
        for (int i = 0; i < 3; ++i) shiftTime(1), play.world.step();
        return play.world.countItems(client.hero(), kPrize);
    };
    const int64_t once = prizes();
    EXPECT_GT(once, 0);
    EXPECT_EQ(prizes(), once);
}

TEST(Feasts, WhoWishedSharesWhatAllHaveReached) {
    constexpr int kCoin = 2000690;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.setAge(21);
    play.world.give(client.hero(), kCoin, 3);
    client.send(m_yuan_dan_xu_yuan_tos{.num = 3});
    EXPECT_EQ(lettersOfTheMorning(client, "新年许愿"), 1);
    EXPECT_EQ(lettersOfTheMorning(client, "新年许愿"), 0);
}

TEST(Talents, DoInAFightWhatTheirTextsPromise) {
    constexpr int kBlade = 101, kProfoundBlade = 1101, kThrust = 102, kRush = 104;
    Play play({.others = 0, .ready = {"hero:1:126:9"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto harm = [&](int skill) { return Talents::harm(play.world, hero, skill, nullptr, nullptr); };
    hero.hp = hero.maxHp;
    EXPECT_EQ(harm(kBlade), 0);
    client.send(m_gm_command_tos{.text = "talents 9"});
    for (const int id : {101, 102, 103, 104, 105, 106}) client.send(m_talent_skill_active_tos{.skill_id = id});
    EXPECT_EQ(harm(kThrust), 20) << "while he has most of his life";
    EXPECT_EQ(harm(kBlade), 25);
    EXPECT_EQ(harm(kProfoundBlade), 25) << "what became of it is still that skill";
    EXPECT_EQ(Talents::pierces(hero, kThrust), 10);
    EXPECT_EQ(Talents::pierces(hero, kBlade), 0);
    EXPECT_EQ(Talents::hurries(hero, kRush), 500);
    hero.hp = 1;
    EXPECT_EQ(harm(kThrust), 0);
    const int speed = hero.speed;
    client.send(m_talent_skill_reset_tos{});
    for (const int id : {110, 111}) client.send(m_talent_skill_active_tos{.skill_id = id});
    EXPECT_EQ(hero.speed, speed * 11 / 10);
}

TEST(Children, AChildFellsABoarBesideItsFather) {
    constexpr int kBoar = 51002102;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.moveTo(hero, kField, {16, 46});
    client.arrive();
    client.send(m_gm_command_tos{.text = "child 1 60"});
    const auto family = client.heard<m_children_info_toc>();
    ASSERT_EQ(family.size(), 1u);
    client.send(m_children_battle_tos{.children_id = family[0].children_list.at(0).children_id});
    Beast* boar = play.world.place(*hero.map, kBoar, {18, 46});
    ASSERT_TRUE(boar);
    const int64_t id = boar->id;
    play.until([&] {
        Beast* now = hero.map->beast(id);
        if (now && !now->isDead()) now->angryAt = hero.id, hero.foughtAt = ::now();
        return !now || now->isDead();
    });
    EXPECT_EQ(play.world.counted(hero, "kill"), 1) << "it is his";
}

TEST(Children, BelongToBothParentsForGood) {
    Play play({.others = 0, .ready = {"father:1:80:9", "mother:2:80:9", "other:3:80:9"}});
    Client father(play, "father"), mother(play, "mother"), other(play, "other");
    const auto record = [](Client& c) {
        c.heard<m_marriage_info_toc>();
        c.send(m_marriage_info_tos{});
        return c.heard<m_marriage_info_toc>().back();
    };
    const auto countOf = [&](Client& c) { return record(c).children_list.size(); };
    const auto bears = [](Client& c, int offer) {
        c.send(m_children_open_birth_tos{});
        c.heard<m_children_birth_toc>();
        c.send(m_children_birth_tos{.id = offer, .sex = 1});
        return c.heard<m_children_birth_toc>().back().err_code == 0;
    };
    father.send(m_gm_command_tos{.text = "marry mother"});
    father.send(m_gm_command_tos{.text = "love 131400"});
    mother.heard<m_marriage_info_toc>();
    EXPECT_TRUE(bears(father, 1));
    EXPECT_EQ(mother.heard<m_marriage_info_toc>().back().children_list.size(), 1u) << "she is told";
    EXPECT_TRUE(bears(mother, 1));
    EXPECT_FALSE(bears(father, 2) || bears(mother, 2)) << "two are all";

    const auto children = record(father).children_list;
    ASSERT_EQ(children.size(), 2u);
    mother.send(m_children_rename_tos{.id = children[0].children_id, .name = "阿宝"});
    EXPECT_EQ(record(father).children_list[0].children_name, "阿宝");
    father.hero().account->role.base.role_name = "renamed", father.hero().account->role.attr.category = 3;
    EXPECT_EQ(record(mother).role_name, "renamed");
    EXPECT_EQ(record(mother).category, 3);

    constexpr int kToySword = 20051101;
    const int64_t toy = play.world.gainItem(father.hero(), kToySword, 1)->id;
    father.send(m_children_equip_load_tos{.children_id = children[1].children_id, .equip_id = toy});
    ASSERT_EQ(record(mother).children_list[1].children_equips.size(), 1u);
    mother.send(m_children_equip_unload_tos{.children_id = children[1].children_id, .equip_id = toy});
    EXPECT_EQ(play.world.countItems(mother.hero(), kToySword), 0) << "it is his";
    father.send(m_children_equip_unload_tos{.children_id = children[1].children_id, .equip_id = toy});
    EXPECT_EQ(play.world.countItems(father.hero(), kToySword), 1);

    father.send(m_marriage_divorce_tos{});
    EXPECT_EQ(countOf(father), 2u);
    EXPECT_EQ(countOf(mother), 2u);
    mother.send(m_children_hualing_tos{.children_id = children[0].children_id});
    EXPECT_EQ(countOf(mother), 1u);
    EXPECT_EQ(countOf(father), 2u) << "nobody takes his from him";
    mother.send(m_gm_command_tos{.text = "marry other"});
    EXPECT_EQ(countOf(other), 0u);
}

TEST(Lottery, MoneyThatComesTooLateIsGivenBack) {
    Play play({.others = 0, .ready = {"late:1:80"}});
    Client client(play, "late");
    const auto shares = [&] {
        client.heard<m_cross_lottery_info_toc>();
        client.send(m_cross_lottery_info_tos{});
        return client.heard<m_cross_lottery_info_toc>().back().my_no_list.size();
    };
    const auto letters = [&] {
        client.heard<m_letter_get_toc>();
        client.send(m_letter_get_tos{});
        return client.heard<m_letter_get_toc>().back().letters.size();
    };
    EXPECT_EQ(shares(), 0u);
    const size_t before = letters();
    for (int order = 0; order < 2; ++order) crossOrders.paid(client.hero(), 600);  // the second is no longer offered
    EXPECT_EQ(shares(), 1u);
    play.until([&] { return letters() == before + 1; });
}

/// One of them fights for all, by the door that contests of all servers share.
struct Contest {
    Contest(Client& c, int event, int map) : client(c), id(event), field(map) {}
    ~Contest() { Event::end(client.play.world, id); }
    bool enter() const {
        if (!Event::endOf(client.play.world, id)) Event::begin(client.play.world, id);
        client.send(m_cross_server_enter_tos{.map_id = field});
        client.arrive();
        return client.hero().map->id == field;
    }
    void leave() const {
        client.send(m_cross_server_quit_tos{.map_id = field});
        client.arrive();
    }
    Client& client;
    int id, field;
};

TEST(GuildWar, AWeekHasOneSignUpOneDefeatAndEachRewardOnce) {
    constexpr int64_t kWeek = 7 * 86400;
    constexpr int kTheirHall = 30000905;
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    const Contest war(client, 76, 300009);
    const auto bracket = [&] {
        client.send(m_cross_familylol_fight_tos{});
        return client.heard<m_cross_familylol_fight_toc>().back();
    };
    const auto claims = [&] {
        int paid = 0;
        for (const int type : {1, 2}) {
            client.send(m_cross_familylol_reward_tos{.type = type});
            paid += client.heard<m_cross_familylol_reward_toc>().back().err_code == 0;
        }
        return paid;
    };
    const auto fight = [&](bool won) {
        ASSERT_TRUE(war.enter());
        Map& field = *client.hero().map;
        if (won)
            for (auto& told : play.world.onKill) told(client.hero(), kTheirHall);
        else
            for (Beast& b : field.beasts)  // both camps stand: the one with less left has lost
                if (b.row->typeid_ != kTheirHall) b.hp = 1;
        Event::end(play.world, war.id);
        client.arrive();
    };
    EXPECT_FALSE(war.enter()) << "nobody has signed his guild up";
    Event::end(play.world, war.id);
    client.send(m_cross_familylol_apply_tos{});
    EXPECT_EQ(bracket().round_1.at(0), "听雪楼");
    EXPECT_EQ(claims(), 0);
    fight(true);
    EXPECT_EQ(bracket().round_2.at(0), "听雪楼");
    EXPECT_EQ(claims(), 2);
    fight(false);
    EXPECT_NE(bracket().round_3.at(0), "听雪楼");
    EXPECT_EQ(claims(), 0) << "they come once a week";
    EXPECT_FALSE(war.enter()) << "his guild is out";
    Event::end(play.world, war.id);
    EXPECT_FALSE(bracket().round_4.empty()) << "the others go on";
    shiftTime(kWeek);
    EXPECT_TRUE(bracket().round_1.empty());
    client.send(m_cross_familylol_apply_tos{});
    fight(true);
    EXPECT_EQ(claims(), 2);
}

TEST(GuildWar, ALeaderWhomNobodyPlaysSignsHisPeopleUp) {
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Client client(play, "hero");
    Guild& guild = Guilds::all(play.world).front();
    ASSERT_TRUE(Guilds::leader(guild));
    Guilds::join(play.world, guild, client.hero());
    const Contest war(client, 76, 300009);
    guild.level = 5;
    EXPECT_FALSE(war.enter()) << "too small";
    guild.level = 6;
    EXPECT_TRUE(war.enter());
}

TEST(FlagWar, WhoComesBackKeepsWhatHeDid) {
    constexpr int kFlag = 30000702;
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    const Contest war(client, 70, 300007);
    ASSERT_TRUE(war.enter());
    for (auto& told : play.world.onKill) told(client.hero(), kFlag);
    war.leave();
    ASSERT_TRUE(war.enter());
    Event::end(play.world, war.id);
    client.arrive();
    client.send(m_letter_get_tos{});
    std::string all;
    const auto letters = client.heard<m_letter_get_toc>().back().letters;
    for (const auto& letter : letters) {
        client.send(m_letter_open_tos{.letter_id = letter.id, .table = letter.table});
        all += client.heard<m_letter_open_toc>().back().result.letter_content;
    }
    EXPECT_NE(all.find("您夺得了1面战旗"), all.npos);
}

TEST(Contests, AStrangersNumberIsHisShareOfTheHeros) {
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Client client(play, "hero");
    const int64_t own = client.hero().account->role.fight.combat_power;
    const Contest melee(client, 57, 300006);
    ASSERT_TRUE(melee.enter());
    for (int i = 0; i < 2; ++i) shiftTime(1), play.world.step();
    client.send(m_cross_fighting_rank_tos{.kind = 1});
    std::set<int64_t> numbers;
    const auto list = client.heard<m_cross_fighting_rank_toc>().back().rank_list;
    for (const auto& who : list) {
        EXPECT_LE(who.power, own);
        EXPECT_GE(who.power, own / 5);
        numbers.insert(who.power);
    }
    EXPECT_GT(numbers.size(), 5u);
}

TEST(Contests, WhoIsTooYoungForTheDemonsStaysOutside) {
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Client client(play, "hero");
    const Contest hunt(client, 72, 300008);
    const auto wish = [&](const char* what) { client.send(m_gm_command_tos{.text = what}); };
    wish("set grade 1");
    EXPECT_FALSE(hunt.enter()) << "without a guild";
    wish("guild 听雪楼 6 1"), wish("day 2");
    EXPECT_FALSE(hunt.enter()) << "the server is too young";
    wish("day 3"), wish("set grade 0");
    EXPECT_FALSE(hunt.enter()) << "he was never reborn";
    wish("set grade 1");
    EXPECT_TRUE(hunt.enter());
}

}  // namespace
