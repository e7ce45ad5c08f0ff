#include <set>

#include "gameconfig/activity.h"
#include "gameconfig/bossInfo.h"
#include "gameconfig/box2.h"
#include "gameconfig/crossClimbFirst.h"
#include "gameconfig/csfamilyboss.h"
#include "gameconfig/equipRecycle.h"
#include "gameconfig/equipShenHua.h"
#include "gameconfig/gift.h"
#include "gameconfig/invade.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/levelVO.h"
#include "gameconfig/npcExchange.h"
#include "gameconfig/rings.h"
#include "gameconfig/shenqiVO.h"
#include "gameconfig/shop2.h"
#include "gameconfig/xunbao.h"
#include "practice/Campaign.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Post.h"
#include "practice/Recharge.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/alchemist.h"
#include "proto/bossfb.h"
#include "proto/clothespress.h"
#include "proto/exchange.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/guaji.h"
#include "proto/letter.h"
#include "proto/map.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/shop.h"
#include "proto/smallGifts.h"
#include "proto/team.h"

namespace {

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

TEST(Loot, OfEachBossFollowsWhoHadNoRoomForItAndNoOther) {
    constexpr int kSword = 1011007, kDeer = 51002101, kBoss = 51002301, kPage = 2000011;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    Map& field = *play.world.map(kField);
    while (play.world.gainItem(hero, kSword, 1)) {
    }
    for (const int typeId : {kDeer, kBoss}) {
        play.world.moveTo(hero, field, {40, 60});
        client.arrive();
        for (int i = 0; i < 2; ++i) {  // the second falls before he has bent down
            pass(5);
            Beast* beast = play.world.place(field, typeId, hero.tile);
            play.world.wound(hero, *beast, beast->hp, {});
            play.world.drop(field, hero.tile, kPage, 3, false, hero.id);
        }
        for (const p_map_drop& drop : std::vector(field.drops)) {
            hero.tile = {drop.tx, drop.ty};
            client.send(m_map_pick_tos{.drop_id = drop.id});
        }
        play.world.moveTo(hero, kCity, {95, 104});  // wherever he is by then
        client.arrive(), client.heard<m_letter_send_toc>();
        for (const int seconds : {56, 5}) {
            EXPECT_FALSE(field.drops.empty()) << "each for a minute";
            pass(seconds), play.step();
            EXPECT_EQ(client.heard<m_letter_send_toc>().size(), typeId == kBoss);
        }
        EXPECT_TRUE(field.drops.empty());
    }
}

TEST(Loot, OfABossIsNotLostByWhoeverFallsOrGoesBeforeHeBendsDown) {
    constexpr int kBoss = 51002301, kPage = 2000011;
    Play play({.others = 0, .ready = {"hero:1:80", "mate:1:80"}});
    std::optional<Client> client(std::in_place, play, "hero");
    Map& field = *play.world.map(kField);
    const auto fells = [&] {
        Player& hero = client->hero();
        play.world.moveTo(hero, field, {40, 60});
        client->arrive();
        Beast* boss = play.world.place(field, kBoss, hero.tile);
        play.world.wound(hero, *boss, boss->hp, {});
        play.world.drop(field, hero.tile, kPage, 3, false, hero.id);
    };
    fells();
    play.world.moveTo(client->hero(), kCity, {95, 104});  // where the fallen rise
    client->arrive();
    pass(61), play.step();
    EXPECT_EQ(play.world.countItems(client->hero(), kPage), 3);

    play.world.drop(field, {40, 60}, kPage, 1, false, client->hero().id);  // of a deer
    pass(5);
    fells();
    play.world.moveTo(client->hero(), kCity, {95, 104});
    client.reset(), client.emplace(play, "hero");
    client->send(m_letter_get_tos{});
    const auto letters = client->heard<m_letter_get_toc>().at(0).letters;
    EXPECT_EQ(std::ranges::count(letters, "遗落的战利品", &p_letter_simple::title), 1);
    EXPECT_EQ(field.drops.size(), 1u) << "common beasts would fill letter after letter";

    Client mate(play, "mate");
    fells();
    client.reset();
    EXPECT_GT(field.drops.size(), 1u) << "his mates may still take it";
}

TEST(Phone, IsConfirmedByTheCodeThatItWasSent) {
    constexpr int kPhone = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto letters = [&] {
        client.send(m_letter_get_tos{});
        return client.heard<m_letter_get_toc>().at(0).letters;
    };
    client.send(m_kefu_get_code_tos{.phone = "13800138000"});
    const auto all = letters();
    const auto message = std::ranges::find(all, "手机短信", &p_letter_simple::title);
    ASSERT_NE(message, all.end());
    client.send(m_letter_open_tos{.letter_id = message->id, .table = message->table});
    std::string code = client.heard<m_letter_open_toc>().at(0).result.letter_content;
    code = code.substr(code.find_first_of("0123456789"), 6);
    const auto confirms = [&](const char* phone, const std::string& typed) {
        client.heard<m_kefu_award_toc>();
        client.send(m_kefu_award_tos{.type = kPhone, .phone = phone, .code = typed});
        return !client.heard<m_kefu_award_toc>().at(0).err_code;
    };
    EXPECT_FALSE(confirms("13800138000", "0"));
    EXPECT_FALSE(confirms("13900139000", code));
    const size_t before = letters().size();
    EXPECT_TRUE(confirms("13800138000", code));
    EXPECT_FALSE(confirms("13800138000", code)) << "its reward comes once";
    EXPECT_EQ(letters().size(), before + 1);
}

/// What was written to him is his, however full his bag is and however late he takes it.
TEST(Letters, NothingInThemIsLost) {
    constexpr int kCoin = 21000111, kGem = 801014, kSword = 1011007, kDay = 86400;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    std::optional<Client> client(std::in_place, play, "hero");
    const auto write = [&](int type, int count) { writeLetter(play.world, "hero", "奖励", "", {{type, count}}); };
    const auto takeAll = [&] {
        client->send(m_letter_get_tos{});
        const auto known = client->heard<m_letter_get_toc>();
        m_letter_accept_goods_tos all;
        for (const auto& letter : known.at(0).letters)
            if (letter.is_have_goods) all.letters.push_back({letter.id, letter.table});
        client->send(all);
    };
    const auto gems = [&] { return play.world.countItems(client->hero(), kGem); };

    takeAll();  // a welcome
    play.world.give(client->hero(), kSword, 200);
    const int64_t gold = client->hero().account->role.attr.gold_bind;
    write(kCoin, 3), write(kCoin, 4), write(kGem, 300);
    takeAll();
    EXPECT_EQ(client->hero().account->role.attr.gold_bind, gold + 7) << "money needs no room";
    EXPECT_EQ(gems(), 0);
    client->hero().account->goods.clear();
    takeAll();
    client->send(m_goods_tidy_tos{.bagid = 1});
    EXPECT_EQ(gems(), 300) << "more than a pile";

    for (const int days : {3, 5, 6}) write(kGem, 1), shiftTime(days * kDay);
    client.reset();
    client.emplace(play, "hero");
    takeAll();
    EXPECT_EQ(gems(), 303) << "the line broke before he had them";
}

TEST(Dice, OneOfTwoFriendsGetsIt) {
    constexpr int kStone = 20000639;
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client one(play, "first"), two(play, "second");
    ASSERT_TRUE(Dice::begin(play.world, one.hero(), {kStone}, {two.hero().id}));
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

TEST(Dice, ABrokenLineCostsNoThrowAndNoPrize) {
    constexpr int kStone = 20000639, kRolls = 1, kGivesUp = 2;
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    std::optional<Client> one(std::in_place, play, "first");
    Client two(play, "second");
    ASSERT_TRUE(Dice::begin(play.world, one->hero(), {kStone}, {two.hero().id}));
    one.reset();
    one.emplace(play, "first");
    const auto offered = one->heard<m_team_boss_roll_info_toc>();
    ASSERT_EQ(offered.size(), 1u) << "he is asked again";
    const int piece = offered[0].roll_info.at(0).id;
    one->send(m_team_boss_roll_tos{.id = piece, .type = kRolls});
    one.reset();
    two.send(m_team_boss_roll_tos{.id = piece, .type = kGivesUp});
    one.emplace(play, "first");
    const auto letters = one->heard<m_letter_send_toc>();
    EXPECT_EQ(std::ranges::count(letters, "战利品", [](auto& m) { return m.letter.title; }), 1);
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

TEST(Goods, NothingIsLostOnWhoHasReachedTheTop) {
    constexpr int kPill = 23500111, kAnyPill = 23500601, kShard = 20000511, kPage = 2111101, kBlade = 101, kTop = 150,
                  kWaking = 22400001, kBottle = 25800001, kStone = 133, kTopStone = 860009;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto left = [&](int type) {
        client.send(m_item_use_tos{.itemid = play.world.gainItem(hero, type, 1)->id, .usenum = 1});
        return std::erase_if(hero.account->goods, [](const p_goods& g) { return !g.loadposition; });
    };
    auto& skills = hero.account->skills;
    for (const char* opens : {"order 123 1", "order 124 1"}) client.send(m_gm_command_tos{.text = opens});
    for (const bool isAtTop : {false, true}) {
        hero.account->goods.clear();
        if (isAtTop) {
            client.send(m_gm_command_tos{.text = "order 124 15"});
            client.send(m_gm_command_tos{.text = "school 601 150"});
            std::ranges::find(skills, kBlade, &p_role_skill::skill_id)->cur_level = kTop;
            hero.account->goods.push_back({.id = 77, .typeid_ = kTopStone, .num = 1, .loadposition = kStone});
        }
        for (const int type : {kPill, kWaking, kShard, kPage, kBottle})
            EXPECT_EQ(left(type), isAtTop ? 1u : 0u) << type;
        EXPECT_EQ(left(kAnyPill), 0u) << "another system needs it";
    }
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

TEST(Bag, PrizesAreOfSomeUse) {
    constexpr int kMedal = 404002, kJades[] = {800001, 800002, 800003}, kShard = 21200001;
    constexpr int kSpirit = 27400001, kToken = 1261322;  // who recharges for the first time gets these
    constexpr int kFishes[] = {2000754, 2000755, 2000691, 2000731};
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto offer = [&](int typeId) { return play.world.gainItem(hero, typeId, 2)->id; };
    for (const int prize : {kMedal, kJades[0], kJades[1], kJades[2], kShard, kSpirit, kToken}) {
        client.send(m_item_use_tos{.itemid = offer(prize), .usenum = 2});
        EXPECT_EQ(play.world.countItems(hero, prize), 0) << prize;
    }
    for (const int fish : kFishes) {
        client.send(m_shop_sale_tos{.goods_ids = {offer(fish)}});
        EXPECT_EQ(play.world.countItems(hero, fish), 0) << fish;
    }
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
    play.world.setAge(row.recycle_open_day);
    client.send(request);
    EXPECT_EQ(play.world.countItems(hero, kRebornSword), kSwords + 1) << "its day is tomorrow";
    play.world.setAge(row.recycle_open_day + 1);
    client.heard<m_equip_upgrade_exp_toc>();
    const int64_t exp = hero.account->role.attr.exp;
    client.send(request);
    const auto soul = client.heard<m_equip_upgrade_exp_toc>();
    ASSERT_EQ(soul.size(), 1u);
    EXPECT_EQ(soul[0].exp, kSwords * row.hun_exp);
    EXPECT_EQ(hero.account->role.attr.exp - exp, kSwords * int64_t(row.exp));
    EXPECT_EQ(play.world.countItems(hero, extra), kSwords * row.reward[1].integer());
    EXPECT_EQ(play.world.countItems(hero, kRebornSword), 1);

    // who can learn nothing more is asked first, and keeps his pills
    constexpr int kTop = 200, kPill = 22800103;
    play.world.setLevel(hero, kTop);
    play.world.gainExp(hero, INT64_MAX / 2);
    const int64_t full = hero.account->role.attr.exp;
    EXPECT_EQ(full, gameconfig::levelVO[kTop]->exp);
    hero.account->goods.clear();
    play.world.give(hero, kRebornSword, 1);
    play.world.give(hero, kPill, 1);
    request.equipids = {hero.account->goods[0].id};
    client.send(request);
    client.send(m_item_use_tos{.itemid = hero.account->goods[1].id, .usenum = 1});
    EXPECT_TRUE(client.heard<m_equip_recycle_do_toc>().at(0).is_full);
    EXPECT_EQ(hero.account->goods.size(), 2u);
    request.is_force = true;
    client.send(request);
    EXPECT_EQ(play.world.countItems(hero, kRebornSword), 0);
    EXPECT_EQ(hero.account->role.attr.exp, full);
}

/// What a player pays for or is shown as a prize: it can be used, worn, sold, or a window takes it. Whoever
/// adds one of the last kind names here what something really takes.
TEST(Goods, WhatIsSoldAndWonIsOfUse) {
    std::set<int> offered;
    for (const auto& row : gameconfig::shop2.rows()) offered.insert(row.typeId);
    for (const auto& row : gameconfig::xunbao.rows()) offered.insert(row.typeid_);
    for (const auto& row : gameconfig::gift.rows())
        for (const int one : {row.goods1, row.goods2, row.goods3, row.goods4, row.goods5, row.goods6, row.goods7,
                              row.goods8, row.goods9})
            offered.insert(one);
    for (const auto& row : gameconfig::crossClimbFirst.rows())
        for (const Reward& one : row.reward) offered.insert(one.id);
    const std::set<int> spentInWindows{
        811000,   1261317,  1261318,  1261319,  1261320,  2000690,  2001054,  2160001,  2450004,  2450006,  20000101,
        20000201, 20000401, 20000402, 20000501, 20000601, 20000603, 20000612, 20000615, 20000616, 20000617, 20000618,
        20000629, 20000631, 20000632, 20000633, 20000636, 20000638, 20000704, 20000705, 20000709, 20000710, 20000711,
        20000712, 20000803, 20051701, 20051702, 20503007, 21700201, 22800100, 22800107};
    constexpr int kNotForUse = 1405, kChoice = 299;
    Play play({.others = 0, .ready = {"hero:1:200:12"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    for (const int typeId : offered) {
        const auto* item = gameconfig::itemVO[typeId];
        const bool isWorn = item && (item->kind < 200 || item->kind / 10 == 90), isLesson = item && item->kind == 399;
        if (!item || isWorn || isLesson || item->sellPrice > 1000 || spentInWindows.contains(typeId)) continue;
        if (gameconfig::box2[typeId]) continue;  // opened by a request of its own
        hero.account->goods.clear();
        const p_goods* thing = play.world.gainItem(hero, typeId, 1);
        ASSERT_TRUE(thing) << typeId;
        m_item_use_tos use{.itemid = thing->id, .usenum = 1};
        if (const auto* gift = gameconfig::gift[typeId]; gift && item->kind == kChoice) use.effect_ids = {gift->goods1};
        client.heard<m_item_use_toc>();
        client.send(use);
        for (const auto& answer : client.heard<m_item_use_toc>())
            EXPECT_NE(answer.err_code, kNotForUse) << typeId << ' ' << item->name;
    }
}

TEST(Goods, WhatEarlyQuestsGiveCarriesHimAndMakesHimStronger) {
    constexpr int kPass = 2490100, kWhiteHorse = 1240002, kHour = 3600, kPill = 2430006;
    Play play({.others = 0, .ready = {"hero:1:15"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto use = [&](int type) {
        client.send(m_item_use_tos{.itemid = play.world.gainItem(hero, type, 1)->id, .usenum = 1});
        EXPECT_EQ(play.world.countItems(hero, type), 0);
    };
    use(kPass);
    EXPECT_EQ(hero.skin.mounts, kWhiteHorse);
    shiftTime(kHour);
    Event::step(play.world);
    client.arrive();
    EXPECT_EQ(hero.skin.mounts, 0);
    const int attack = hero.account->role.fight.max_attack;
    use(kPill);
    EXPECT_GT(hero.account->role.fight.max_attack, attack);
}

TEST(Goods, EnoughShardsWakeTheSacredWeapon) {
    constexpr int kShard = 2000054, kEnough = 114;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto use = [&] {
        const auto& goods = hero.account->goods;
        const auto shards = std::ranges::find(goods, kShard, &p_goods::typeid_);
        client.send(m_item_use_tos{.itemid = shards->id, .usenum = 1});
        return hero.account->role.fight.combat_power;
    };
    play.world.give(hero, kShard, kEnough - 1);
    const int64_t before = use();
    EXPECT_EQ(play.world.countItems(hero, kShard), kEnough - 1) << "none is lost";
    play.world.give(hero, kShard, 1);
    const int64_t after = use();
    EXPECT_GT(after, before);
    EXPECT_LT(after, before * 6 / 5) << "he is no other hero by it";
    EXPECT_EQ(play.world.countItems(hero, kShard), 0);

    play.world.give(hero, kShard, 1, true);  // the bound ones go first, also the pile that is tapped
    play.world.give(hero, kShard, 1000);
    use();
    EXPECT_EQ(play.world.countItems(hero, kShard), 1001 - gameconfig::shenqiVO.rows()[1].num1);
}

TEST(Goods, AGarmentThatIsPaidForCanBePutOn) {
    constexpr int kGarment = 5020002, kOffer = 2001139, kShards = 4010001;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    hero.account->goods.clear();
    play.world.gain(hero, Money::Gold, 10000);
    client.send(m_shop_buy_tos{.shop_id = 2001, .buy_itemid = kOffer, .buy_num = 1});
    ASSERT_EQ(hero.account->goods.size(), 1u);
    client.send(m_item_use_tos{.itemid = hero.account->goods[0].id, .usenum = 1});
    client.send(m_clothespress_skin_tos{.type_id = kGarment, .loaded = true});
    EXPECT_EQ(hero.skin.clothes, kGarment);

    const int64_t before = hero.account->role.attr.red_elite;
    client.send(m_item_use_tos{.itemid = play.world.gainItem(hero, kShards, 5)->id, .usenum = 5});
    EXPECT_EQ(hero.account->role.attr.red_elite - before, 50) << "shards of a jade are its essence";
}

TEST(Goods, ASecondPillAndBooksOfMedicineAreNotLost) {
    constexpr int kDouble = 20300103, kBuff = 1001, kMedicine = 25100803, kNotes = 2000421, kOfAttack = 8;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto use = [&](int typeId) {
        play.world.give(hero, typeId, 1);
        const int64_t id = std::ranges::find(hero.account->goods, typeId, &p_goods::typeid_)->id;
        client.send(m_item_use_tos{.itemid = id, .usenum = 1});
    };
    for (int i = 0; i < 2; ++i) use(kDouble);
    const auto& buffs = hero.account->role.fight.buffs;
    EXPECT_NEAR(std::ranges::find(buffs, kBuff, &p_buff::buff_id)->end_time - unixTime(), 2 * 3600, 5);

    const auto practised = [&] {
        client.send(m_role_score_query_tos{.type = kOfAttack});
        return client.heard<m_role_score_query_toc>().back().score;
    };
    const int64_t before = practised();
    use(kMedicine);
    EXPECT_EQ(practised() - before, 100);
    use(kNotes);
    EXPECT_GT(practised() - before, 1000);
}

TEST(Goods, AGemIsNoMedicine) {
    Play play({.others = 0, .ready = {"hero:1:126:9"}});
    Client client(play, "hero");
    client.send(m_item_use_tos{.itemid = play.world.gainItem(client.hero(), 20041301, 1)->id, .usenum = 1});
    EXPECT_EQ(play.world.countItems(client.hero(), 20041301), 1);
}

TEST(Exchange, TakesNoPieceThatHoldsGemsAndKeepsWhatWasDeified) {
    constexpr int kWeapon = 101, kGem = 801014, kDeified = 3;
    Play play({.others = 0, .ready = {"hero:1:126:9"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "successor"});
    p_goods& worn = *std::ranges::find(client.hero().account->goods, kWeapon, &p_goods::loadposition);
    const auto& offers = gameconfig::npcExchangeConfig["6_1"];
    const auto offer = std::ranges::find_if(
        offers, [&](auto* row) { return row->deduct2.size() > 1 && row->deduct2[1] == worn.typeid_; });
    ASSERT_NE(offer, offers.end());
    const auto deal = [&] {
        client.send(m_exchange_npc_deal_tos{.deal_id = (*offer)->exchangeId, .deal_amount = 1});
        return client.heard<m_exchange_npc_deal_toc>().back().err_code == 0;
    };
    worn.baoshi_list = {{.typeid_ = kGem}};
    EXPECT_FALSE(deal());
    worn.baoshi_list.clear();
    worn.shenhua_level = kDeified;
    EXPECT_TRUE(deal());
    const auto& goods = client.hero().account->goods;
    const auto heir = std::ranges::find(goods, (*offer)->exchangeId, &p_goods::typeid_);
    ASSERT_NE(heir, goods.end());
    EXPECT_EQ(heir->shenhua_level, kDeified) << "as the window has shown it";
}

TEST(Bag, WhatWasWorkedOnIsTheLastToBecomeMaterial) {
    constexpr int kEarring = 1880001;
    Play play({.others = 0, .ready = {"hero:1:90:9"}});
    Client client(play, "hero");
    auto& goods = client.hero().account->goods;
    p_goods inspired{.id = 1, .typeid_ = kEarring, .num = 1, .bind = true, .bagid = 1}, rinsed = inspired;
    inspired.fuling_level = 3, rinsed.alchemist_prop_list = {{.key = 1, .value = 5}};
    for (const p_goods& worked : {inspired, rinsed}) {
        goods = {worked, {.id = 2, .typeid_ = kEarring, .num = 1, .bagid = 1}};
        ASSERT_TRUE(play.world.takeItems(client.hero(), kEarring, 1));
        ASSERT_EQ(goods.size(), 1u);
        EXPECT_EQ(goods[0].id, 1);
        EXPECT_TRUE(play.world.takeItems(client.hero(), kEarring, 1));
    }
}

TEST(Bag, MaterialOfAPieceThatIsGivenAwayComesBack) {
    Play play({.others = 0, .ready = {"hero:1:126:9"}});
    Client client(play, "hero");
    const auto& row = gameconfig::equipShenHua.rows()[0];
    auto& goods = client.hero().account->goods;
    goods = {{.id = 1, .typeid_ = row.type_id, .num = 1, .bagid = 1, .shenhua_level = 2}};
    ASSERT_TRUE(play.world.takeItems(client.hero(), row.type_id, 1));
    EXPECT_EQ(play.world.countItems(client.hero(), row.cost_id), row.num[0] + row.num[1]);

    goods = {{.id = 1, .typeid_ = row.type_id, .num = 1, .bagid = 1, .shenhua_level = 1}};
    client.send(m_equip_recycle_do_tos{.equipids = {1}});
    EXPECT_EQ(play.world.countItems(client.hero(), row.cost_id), row.num[0]);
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

TEST(Loot, BossesLeaveWhatTheirWindowsShow) {
    Play play({.others = 0, .ready = {"finder:1:95:6"}});
    Client c(play, "finder");
    const auto isGear = [](int typeId) {  // of which class is a matter of luck
        const auto* item = gameconfig::itemVO[typeId];
        return !item || (item->kind >= 101 && item->kind <= 120);
    };
    const auto check = [&](int boss, int map, std::set<int> shown) {
        constexpr int kOften = 200;
        Map* land = play.world.map(map);
        ASSERT_TRUE(land) << map;
        play.world.moveTo(c.hero(), *land, {20, 20});
        std::erase_if(shown, isGear);
        for (int i = 0; i < kOften && !shown.empty(); ++i) {
            Beast* b = play.world.place(*land, boss, c.hero().tile);
            ASSERT_TRUE(b) << boss;
            land->drops.clear();
            play.world.wound(c.hero(), *b, b->hp, {});
            for (const p_map_drop& drop : land->drops) shown.erase(drop.goodstypeid);
        }
        for (const int typeId : shown) ADD_FAILURE() << boss << " on " << map << " never leaves " << typeId;
    };
    for (const auto& row : gameconfig::bossInfo.rows())
        if (const auto* kind = gameconfig::monsterVO[row.bossId])
            check(row.bossId, kind->findMapName, {row.rewardsId.begin(), row.rewardsId.end()});

    for (const auto& lord : gameconfig::csfamilyboss.rows()) {
        std::set<int> boxes;
        for (const Reward& one : lord.drop) boxes.insert(one.id);
        check(lord.monsterid, 10533, boxes);
    }
    constexpr int kGuildBoss = 48, kExperience = 22800100;
    std::set<int> named(gameconfig::activity[kGuildBoss]->rewardsId.begin(),
                        gameconfig::activity[kGuildBoss]->rewardsId.end());
    named.erase(kExperience);
    check(84000101, 840001, named);

    const bool before = std::exchange(Event::onlyWished, true);
    ASSERT_TRUE(Event::begin(play.world, 54));
    for (const auto& row : gameconfig::invade.rows())
        if (row.opendays.holds(play.world.serverDay(), play.world.isMerged()))
            check(row.boss_id[0], row.map_id, {row.desc.begin() + 1, row.desc.end()});
    Event::onlyWished = before;
}

TEST(Rest, HoursOutsideBringGiftsThatAreTakenOnce) {
    constexpr int kPill = 22800102;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    { Client client(play, "hero"); }
    shiftTime(190);  // three hours of the practice world
    Client back(play, "hero");
    const int64_t before = play.world.countItems(back.hero(), kPill);
    ASSERT_EQ(back.heard<m_lixianguaji_info_toc>().at(0).giftnum, 3);
    for (const bool isFirst : {true, false}) {
        back.send(m_lixianguaji_fetch_tos{.type = 1});
        EXPECT_EQ(back.heard<m_lixianguaji_fetch_toc>().at(0).err_code == 0, isFirst);
        EXPECT_EQ(play.world.countItems(back.hero(), kPill), before + 3);
    }
}

}  // namespace
