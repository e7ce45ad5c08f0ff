#include "gameconfig/buffVO.h"
#include "gameconfig/compose.h"
#include "gameconfig/equipExchange.h"
#include "gameconfig/equipSlotShenghua.h"
#include "gameconfig/equipToken.h"
#include "gameconfig/growth_fund.h"
#include "gameconfig/marriage.h"
#include "gameconfig/upgradeDrug.h"
#include "practice/Campaign.h"
#include "practice/Children.h"
#include "practice/Couples.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Recharge.h"
#include "practice/Scores.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/activityPlay.h"
#include "proto/caishen.h"
#include "proto/career.h"
#include "proto/chat.h"
#include "proto/children.h"
#include "proto/familylife.h"
#include "proto/forge.h"
#include "proto/fund.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/guide.h"
#include "proto/horcrux.h"
#include "proto/hud.h"
#include "proto/letter.h"
#include "proto/marriage.h"
#include "proto/role.h"
#include "proto/unlock.h"
#include "proto/welfare.h"
#include "proto/zhanshen.h"

namespace {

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

TEST(Growth, TheFallenRiseInLevelButNotToLife) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.hurt(client.hero(), client.hero().hp, "灰狼");
    play.world.setLevel(client.hero(), 81);  // his last blow has felled somebody, too
    EXPECT_TRUE(client.hero().isDead());
    client.send(m_role2_relive_tos{});
    EXPECT_EQ(client.heard<m_role2_relive_toc>().size(), 1u) << "else he would have no way back";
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

    client.send(m_baoshi_down_tos{.equip_id = id, .pos = 3});
    const auto isBound = [&] {
        return std::ranges::any_of(goods, [](auto& g) { return g.typeid_ == kGem && g.bind; });
    };
    EXPECT_FALSE(isBound());
    play.world.takeItems(hero, kGem, 2);
    play.world.give(hero, kGem, 1);
    play.world.give(hero, kGem, 1, true);
    const int64_t bound = std::ranges::find_if(goods, [](auto& g) { return g.typeid_ == kGem && g.bind; })->id;
    client.send(m_baoshi_up_tos{.equip_id = id, .baoshi_id = bound, .pos = 3});
    EXPECT_EQ(client.heard<m_baoshi_bound_toc>().back().positions, std::vector{3}) << "its socket shows it";
    EXPECT_EQ(play.world.countItems(hero, kGem), 1) << "of two piles the one that was tapped";
    client.send(m_baoshi_down_tos{.equip_id = id, .pos = 3});
    EXPECT_TRUE(isBound()) << "a socket makes nothing fit for the market";
}

TEST(Forge, PartsAndGemsWaitForTheLevelOnTheirCards) {
    constexpr int kPart = 1530001, kNext = 1530002, kSlot = 153, kFrom = 25, kSword = 1011003, kGem = 801024;
    Play play({.others = 0, .ready = {"hero:1:24"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    auto& goods = hero.account->goods;
    goods = {{.id = 1, .typeid_ = kPart, .num = 1, .loadposition = kSlot},
             {.id = 2, .typeid_ = kSword, .num = 1, .bagid = 1}};
    const auto& row = *gameconfig::equipExchange[kPart];
    play.world.give(hero, row.need_item1, row.num1);
    const int64_t gem = play.world.gainItem(hero, kGem, 1)->id;
    for (const int level : {kFrom - 1, kFrom, 30}) {
        play.world.setLevel(hero, level);
        client.send(m_equip_exchange_tos{.item_id = kPart});
        client.send(m_baoshi_up_tos{.equip_id = 2, .baoshi_id = gem, .pos = 1});
        EXPECT_EQ(hero.account->findGoods(1)->typeid_, level < kFrom ? kPart : kNext) << level;
        EXPECT_EQ(hero.account->findGoods(2)->baoshi_list.size(), level < 30 ? 0u : 1u) << level;
    }
}

TEST(Forge, WhatWasBoundComesOutBoundWhoeverOwnsThePieceThen) {
    constexpr int kSword = 1011010, kStone = 20000630, kGem = 801014, kForTwoGrades = 3;
    Play play({.others = 0, .ready = {"maker:1:30", "heir:1:30"}});
    Client maker(play, "maker"), heir(play, "heir");
    auto &his = maker.hero().account->goods, &goods = heir.hero().account->goods;
    play.world.give(maker.hero(), kStone, 1, true);
    play.world.give(maker.hero(), kStone, kForTwoGrades - 1);
    play.world.give(maker.hero(), kGem, 1, true);
    const int64_t gem = his.back().id, sword = play.world.gainItem(maker.hero(), kSword, 1)->id;
    for (int i = 0; i < 2; ++i) maker.send(m_tipin_upgrade_tos{.good_id = sword});
    maker.send(m_baoshi_up_tos{.equip_id = sword, .baoshi_id = gem, .pos = 1});
    const auto piece = std::ranges::find(his, sword, &p_goods::id);
    ASSERT_EQ(std::tuple(piece->tipin_level, piece->baoshi_list.size()), std::tuple(2, 1u));
    goods = {*piece};
    his.erase(piece);
    heir.send(m_tipin_restore_tos{.good_id = sword});
    heir.send(m_baoshi_down_tos{.equip_id = sword, .pos = 1});
    std::map<std::pair<int, bool>, int> had;
    for (const p_goods& g : goods) had[{g.typeid_, g.bind}] += g.num;
    EXPECT_EQ(had, (std::map<std::pair<int, bool>, int>{
                       {{kSword, false}, 1}, {{kStone, true}, 1}, {{kStone, false}, 2}, {{kGem, true}, 1}}));
}

TEST(Forge, WhatIsMadeOfAnythingBoundIsBound) {
    constexpr int kGem = 801014, kNext = 801024, kPart = 1530001, kSlot = 153, kSword = 1011011;
    Play play({.others = 0, .ready = {"hero:1:80:3"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    auto& goods = hero.account->goods;
    const auto held = [&](int type, bool bind) {
        int sum = 0;
        for (const p_goods& g : goods) sum += g.typeid_ == type && g.bind == bind ? g.num : 0;
        return sum;
    };
    play.world.gain(hero, Money::Silver, 100'000'000);
    const int each = gameconfig::compose4[kNext]->num1;
    play.world.give(hero, kGem, each + 1, true);  // enough for one, and a part of the second
    play.world.give(hero, kGem, 2 * each - 1);
    client.send(m_item_compose_tos{.compose_id = kNext, .number = 3});
    EXPECT_EQ(std::pair(held(kNext, true), held(kNext, false)), std::pair(2, 1));
    EXPECT_EQ(held(kGem, true) + held(kGem, false), 0);

    const auto& row = *gameconfig::equipExchange[kPart];
    for (const bool isBound : {false, true}) {
        goods = {{.id = 1, .typeid_ = kPart, .num = 1, .loadposition = kSlot},
                 {.id = 2, .typeid_ = kSword, .num = 1, .bagid = 1, .position = 1},
                 {.id = 3, .typeid_ = kSword, .num = 1, .bind = isBound, .bagid = 1, .position = 2}};
        play.world.give(hero, row.need_item1, row.num1, isBound);
        client.send(m_equip_exchange_tos{.item_id = kPart});
        EXPECT_EQ(hero.account->findGoods(1)->bind, isBound);
        while (!hero.account->findGoods(2)->ronglian) {
            if (!hero.account->findGoods(3))
                goods.push_back({.id = 3, .typeid_ = kSword, .num = 1, .bind = isBound, .bagid = 1, .position = 2});
            client.send(m_equip_ronglian_tos{.item_id = 2, .destroy_item_id = 3});
        }
        EXPECT_EQ(hero.account->findGoods(2)->bind, isBound);
    }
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

TEST(Forge, SublimingHelpsAlsoWhoWasNeverReborn) {
    constexpr int kSublime = 2, kWeapon = 101;
    Play play({.others = 0, .ready = {"hero:1:60"}});
    Client client(play, "hero");
    for (const char* wish : {"luck 100", "bgold 1000"}) client.send(m_gm_command_tos{.text = wish});
    const int64_t before = client.hero().account->role.fight.combat_power;
    client.send(m_equip_slot_foster_tos{.type = kSublime, .slot = kWeapon});
    EXPECT_EQ(client.hero().account->role.fight.combat_power,
              before + gameconfig::equipSlotShenghua(kWeapon, 1)->combat_power);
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

TEST(Forge, APieceIsWorthWhatItShows) {
    constexpr int kSword = 1011012, kEarring = 1880002, kSeal = 8031003;
    const struct {
        int piece;
        std::function<void(p_goods&)> grow;
    } cases[] = {{kSword, [](p_goods& g) { g.tipin_level = 5, g.shenhua_level = 7; }},
                 {kSword, [](p_goods& g) { g.ronglian = 3, g.reinforce_result = 10; }},
                 {kSword, [](p_goods& g) { g.baoshi_list = {{.pos = 1, .typeid_ = 801064}}; }},
                 {kSword,
                  [](p_goods& g) {
                      g.alchemist_prop_list = {{100, 9, 0}, {1, 1800, 18}, {16, 450, 19}};
                  }},
                 {kEarring, [](p_goods& g) { g.fengling = p_level_value{.level = 1}, g.fuling_level = 4; }},
                 {kEarring, [](p_goods& g) { g.wuhun_class = 1, g.wuhun_level = 14; }},
                 {kSeal, [](p_goods&) {}}};
    Play play({.others = 0, .ready = {"hero:1:200:20"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    for (const auto& [piece, grow] : cases) {
        hero.account->goods.clear();
        play.world.showStrength(hero);
        const int64_t before = hero.account->role.fight.combat_power;
        p_goods& found = *play.world.gainItem(hero, piece, 1);
        const int64_t id = found.id, plain = found.power;
        grow(found);
        play.world.showStrength(hero);
        const int64_t shown = hero.account->findGoods(id)->power;
        EXPECT_TRUE(piece != kSeal || shown == plain) << "its luck counts from the beginning";
        client.send(m_equip_load_tos{.equipid = id});
        EXPECT_EQ(hero.account->role.fight.combat_power - before, shown) << piece;
    }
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

TEST(Companions, EachFreeCallCountsAndComesBackInItsTime) {
    constexpr int kHalfHour = 1800, kDay = 86400;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto calls = [&] {
        client.send(m_zhanshen_info_tos{});
        return client.heard<m_zhanshen_info_toc>().back().use_num;
    };
    shiftTime(kDay);
    const int most = calls();
    client.send(m_zhanshen_summon_tos{.zhanshen_id = 1});
    EXPECT_EQ(calls(), most - 1);
    shiftTime(kHalfHour);
    EXPECT_EQ(calls(), most);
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

TEST(Marriage, AProposalThatWasPaidForOutlivesABrokenLine) {
    Play play({.others = 0, .ready = {"hero:1:80:9", "bride:2:80:9"}});
    play.world.setAge(10);
    auto hero = std::make_unique<Client>(play, "hero");
    const int64_t role = hero->hero().id;
    auto bride = std::make_unique<Client>(play, "bride");
    play.world.gain(hero->hero(), Money::Gold, 6000);
    hero->send(m_marriage_propose_tos{.op = 1, .role_id = bride->hero().id, .text = "可愿与我携手？"});
    hero.reset();
    bride.reset();
    shiftTime(86400);
    bride = std::make_unique<Client>(play, "bride");
    const auto asked = bride->heard<m_marriage_propose_toc>();
    ASSERT_FALSE(asked.empty());
    bride->send(m_marriage_deal_propose_tos{.op = 1, .role_id = role, .timestamp = asked.back().info[0].timestamp});
    hero = std::make_unique<Client>(play, "hero");
    for (Client* one : {hero.get(), bride.get()}) {
        one->heard<m_marriage_info_toc>();
        one->send(m_marriage_info_tos{});
        EXPECT_EQ(one->heard<m_marriage_info_toc>().back().status, 1);
    }
    const auto second = [&play] { shiftTime(1), Event::step(play.world); };
    second(), bride->heard<m_marriage_info_toc>();
    hero.reset(), second();
    const auto told = bride->heard<m_marriage_info_toc>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_FALSE(told[0].is_online);
    bride->send(m_marriage_divorce_tos{});
    hero = std::make_unique<Client>(play, "hero");
    hero->send(m_letter_get_tos{});
    const auto letters = hero->heard<m_letter_get_toc>().back().letters;
    EXPECT_EQ(std::ranges::count(letters, "结婚", &p_letter_simple::title), 1) << "he learns that he is single";
}

TEST(Marriage, EverybodyHearsOfWhatIsDoneInPublic) {
    Play play({.others = 0, .ready = {"hero:1:80:9", "bride:2:80:9", "guest:3:80"}});
    play.world.setAge(10);
    Client hero(play, "hero"), bride(play, "bride"), guest(play, "guest");
    const auto& rules = *gameconfig::marriage[1];
    play.world.gain(hero.hero(), Money::Gold, rules.high_pay);
    const auto hears = [&](int what) {
        const auto news = guest.heard<m_broadcast_show_off_toc>();
        const auto it = std::ranges::find(news, what, &m_broadcast_show_off_toc::template_);
        return it == news.end() ? std::vector<std::string>() : it->params;
    };
    const std::vector<std::string> both{"hero", std::to_string(hero.hero().id), "bride",
                                        std::to_string(bride.hero().id)};
    hero.send(m_marriage_propose_tos{.op = 2, .role_id = bride.hero().id, .text = "可愿与我携手？"});
    EXPECT_EQ(hears(rules.high_show), both);
    ASSERT_TRUE(Couples::marry(play.world, hero.hero(), "bride"));
    hero.send(m_marriage_divorce_tos{});
    EXPECT_EQ(hears(rules.end_show), both);
}

TEST(Horcrux, ACollectionCanBecomeWhole) {
    constexpr int kStone = 27400002, kCollection = 100001, kWhole = 47;
    Play play({.others = 0, .ready = {"hero:1:90:9"}});
    Client client(play, "hero");
    play.world.give(client.hero(), kStone, kWhole);
    const auto stones = std::ranges::find(client.hero().account->goods, kStone, &p_goods::typeid_);
    client.send(m_item_use_tos{.itemid = stones->id, .usenum = kWhole});
    const auto& buffs = client.hero().account->role.fight.buffs;
    const auto largest = std::ranges::find(buffs, kCollection, &p_buff::buff_type);
    ASSERT_NE(largest, buffs.end());
    EXPECT_EQ(largest->buff_id, gameconfig::buff_type[kCollection].back()->buff_id);
}

TEST(Growth, PillsAndBooksThatAreShownCanBeHad) {
    constexpr int kSkills = 4, kOften = 20000;
    Play play({.others = 0, .ready = {"hero:1:90:9"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    std::set<int> pills;
    for (const auto& row : gameconfig::upgradeDrug.rows())
        if (row.attr_type == 2) pills.insert(row.item_id);
    ASSERT_EQ(pills.size(), 7u);
    for (int day = 0; day < 7; ++day) {
        recharge(play.world, hero, 60);
        std::erase_if(pills, [&](int pill) { return play.world.countItems(hero, pill) > 0; });
        shiftTime(86400), play.world.step();
    }
    EXPECT_TRUE(pills.empty()) << "its window says that recharges bring them";

    constexpr int kPerfect = 5, kFirst = 2990104, kBooks = 2990100, kHundred = 100;
    client.send(m_gm_command_tos{.text = "child 1 60 " + std::to_string(kPerfect)});
    p_child& child = *Children::find(hero, Children::of(hero).at(0).children_id);
    child.children_skill.clear();
    for (int skill = 1; skill <= kSkills; ++skill)
        child.children_skill.push_back({.skill_hole_id = skill, .skill_type = skill, .cur_level = 3});
    std::set<int> books;
    for (int i = 0; i < kOften && books.size() < kSkills; ++i) {
        hero.map->drops.clear();
        for (auto& told : play.world.onKill) told(hero, 51002102);
        for (const p_map_drop& drop : hero.map->drops)
            if (drop.goodstypeid / 1000 == kBooks / 1000) books.insert(drop.goodstypeid);
    }
    EXPECT_EQ(books, (std::set{kFirst, kFirst + kHundred, kFirst + 2 * kHundred, kFirst + 3 * kHundred}))
        << "the next ones that it can read";
}

TEST(SoulArtifacts, AreWorthMoreInTheElementThatSuitsThem) {
    constexpr int kPiercing = 1420001, kMetal = 1, kFire = 4, kPower = 20550, kPrice = 20, kOften = 400;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto power = [&] { return client.hero().account->role.fight.combat_power; };
    const int64_t plain = power();
    client.send(m_hunqi_equip_tos{.type = 1, .goods_id = kPiercing});
    client.send(m_gm_command_tos{.text = "gold " + std::to_string(kPrice * kOften)});
    std::map<int, int> drawn;
    for (int i = 0; i < kOften; ++i) {
        client.heard<m_hunqi_wuxing_toc>();
        client.send(m_hunqi_wuxing_tos{.type = 2, .goods_id = kPiercing});
        const int element = client.heard<m_hunqi_wuxing_toc>().at(0).wuxing;
        ++drawn[element];
        ASSERT_EQ(power() - plain, element == kMetal ? kPower * 11 / 10 : element == kFire ? kPower * 9 / 10 : kPower);
    }
    EXPECT_EQ(drawn.size(), 5u);
    EXPECT_LT(drawn[kMetal], drawn[kFire]) << "the best one is the rarest";
}

TEST(Career, SoulArtifactsOfTheFormerClassComeOff) {
    constexpr int kWarriors = 1440011, kCertificate = 21700201;
    Play play({.others = 0, .ready = {"hero:1:90:10"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "add_hq " + std::to_string(kWarriors)});
    client.send(m_hunqi_equip_tos{.type = 1, .goods_id = kWarriors});
    const auto wears = [&] {
        client.heard<m_hunqi_info_toc>();
        client.send(m_hunqi_info_tos{});
        return client.heard<m_hunqi_info_toc>().back().equip_list.size();
    };
    ASSERT_EQ(wears(), 1u);
    play.world.give(client.hero(), kCertificate, 1);
    client.send(m_role2_tranf_career_tos{.catetory = 2});
    ASSERT_EQ(client.hero().category, 2);
    EXPECT_EQ(wears(), 0u);
}

TEST(Career, KeepsWhatHeHasPractisedAndItsKeys) {
    constexpr int kMedicine = 11101, kCertificate = 21700201, kGuildToken = 801, kTokenStone = 23501301,
                  kHelmet = 20192103;
    Play play({.others = 0, .ready = {"hero:1:90:10"}});
    Client client(play, "hero");
    Account& account = *client.hero().account;
    const auto token = [&] {
        const auto worn = std::ranges::find(account.goods, kGuildToken, &p_goods::loadposition);
        return worn == account.goods.end() ? nullptr : gameconfig::equipTokenById[worn->typeid_];
    };
    play.world.give(client.hero(), kTokenStone, 400);
    play.world.give(client.hero(), kHelmet, 1);
    for (int level = 0; level <= 2; ++level) client.send(m_equip_token_level_up_tos{.type = kGuildToken});
    const auto levelOf = [&](int skill) {
        const auto at = std::ranges::find(account.skills, skill, &p_role_skill::skill_id);
        return at == account.skills.end() ? 0 : at->cur_level;
    };
    for (p_role_skill& skill : account.skills) skill.cur_level = 5;
    account.config.skillkey1 = 103;
    isChampion(account) = true;
    play.world.give(client.hero(), kCertificate, 1);
    client.send(m_role2_tranf_career_tos{.catetory = 2});
    EXPECT_EQ(levelOf(203), 5);
    EXPECT_EQ(levelOf(103), 0);
    EXPECT_EQ(levelOf(kMedicine), 5) << "medicine is made by all classes";
    EXPECT_EQ(account.config.skillkey1, 203);
    ASSERT_TRUE(token()) << "what he has put into it would be lost";
    EXPECT_EQ(token()->propLevel, 2);
    EXPECT_EQ(token()->vocation, 2);
    EXPECT_EQ(play.world.countItems(client.hero(), kHelmet + 100000), 1) << "by name the same helmet";
    EXPECT_FALSE(isChampion(account)) << "mages have their own first one";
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
    const auto second = [&play] { shiftTime(1), Event::step(play.world); };
    second(), mother.heard<m_children_info_toc>();
    father.send(m_children_equip_load_tos{.children_id = children[1].children_id, .equip_id = toy});
    second();
    const auto told = mother.heard<m_children_info_toc>();
    ASSERT_EQ(told.size(), 1u) << "she looks at them";
    ASSERT_EQ(told[0].children_list[1].children_equips.size(), 1u);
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

    // she can't forget her toy on the child that stays with him
    const int64_t left = children[1].children_id, hers = play.world.gainItem(mother.hero(), kToySword, 1)->id;
    mother.send(m_children_equip_load_tos{.children_id = left, .equip_id = hers});
    mother.send(m_children_hualing_tos{.children_id = left});
    EXPECT_EQ(countOf(mother), 1u);
    mother.send(m_children_equip_unload_tos{.children_id = left, .equip_id = hers});
    EXPECT_EQ(play.world.countItems(mother.hero(), kToySword), 1);
    mother.send(m_children_equip_load_tos{.children_id = left, .equip_id = hers});
    father.send(m_children_hualing_tos{.children_id = left});
    EXPECT_EQ(countOf(father), 1u) << "he leaves nothing of his";
    mother.send(m_children_equip_unload_tos{.children_id = left, .equip_id = hers});
    mother.send(m_children_hualing_tos{.children_id = left});
    EXPECT_EQ(countOf(mother), 0u);
    mother.send(m_gm_command_tos{.text = "marry other"});
    EXPECT_EQ(countOf(other), 0u);
}

}  // namespace

TEST(Unlock, AWishedDayOpensItsSystemsAtOnce) {
    constexpr int kHammer = 3, kItsDay = 8;
    Play play({.others = 0, .ready = {"hero:1:95:4"}});
    Client client(play, "hero");
    client.heard<m_common_sys_unlock_toc>();
    for (const int day : {kItsDay - 1, kItsDay}) {
        client.send(m_gm_command_tos{.text = "day " + std::to_string(day)});
        const auto news = client.heard<m_common_sys_unlock_toc>();
        ASSERT_EQ(news.size(), 1u);
        EXPECT_EQ(std::ranges::count(news[0].new_open_list, kHammer), day == kItsDay);
    }
}
