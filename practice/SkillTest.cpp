#include "gameconfig/buffVO.h"
#include "practice/Dungeons.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Rings.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/horcrux.h"
#include "proto/map.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/talent.h"
#include "proto/zhanshen.h"

namespace {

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

TEST(Skills, WhoLearnsOneOnTheWayHearsHowMuchPractiseItHas) {
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    client.hero().isThere = true;
    client.heard<m_role_score_change_toc>();
    client.send(m_gm_command_tos{.text = "lv 40"});
    const auto& learnt = client.hero().account->skills.back();
    const auto told = client.heard<m_role_score_change_toc>();
    EXPECT_TRUE(std::ranges::any_of(told, [&](const auto& m) { return m.score == learnt.skill_exp; }));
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

TEST(Skills, RestOnWhileTheirHeroIsAway) {
    constexpr int kSwordGlow = 107, kCooling = 1302;
    Play play({.others = 0, .ready = {"hero:1:80:0:51002"}});
    const auto strike = [](Client& client) {
        client.hero().isThere = true;
        client.send(m_fight_attack_tos{.skill_id = kSwordGlow});
        const auto told = client.heard<m_fight_attack_toc>();
        return told.empty() ? -1 : told.back().err_code;
    };
    EXPECT_EQ(strike(*std::make_unique<Client>(play, "hero")), 0);
    shiftTime(3);
    Session cut{-1};  // before he stood there again
    play.requests.handle(cut, m_role_auth_tos::kKey, encodeBody(m_role_auth_tos{.account_name = "hero"}));
    play.world.leave(cut);
    {
        Client client(play, "hero");
        const auto told = client.heard<m_skill_use_time_toc>();
        ASSERT_EQ(told.size(), 1u);
        EXPECT_EQ(told[0].skill_time.at(0).skill_id, kSwordGlow);
        EXPECT_NEAR(double(told[0].server_time - told[0].skill_time[0].last_use_time), 3000, 1300);
        EXPECT_EQ(strike(client), kCooling);
    }
    shiftTime(8);
    EXPECT_EQ(strike(*std::make_unique<Client>(play, "hero")), 0);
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

TEST(Companions, LendTheirStrengthForAWhileAndNotToTheDead) {
    constexpr int kLiJi = 3, kStrength = 300, kLasts = 600;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "companion 3"});
    const auto strength = [&] {
        return client.hero().buffed([](const buffVORow& b) { return std::stoi(std::string(b.buff_value)); });
    };
    const struct {
        const char* by;
        std::function<void()> happens;
    } ends[] = {{"he parts from her", [&] { client.send(m_zhanshen_merge_end_tos{}); }},
                {"its time is over", [&] { shiftTime(kLasts + 1); }},
                {"he falls", [&] { client.hero().hp = 0; }}};
    for (const auto& end : ends) {
        client.send(m_zhanshen_summon_tos{.zhanshen_id = kLiJi});
        client.send(m_zhanshen_merge_start_tos{});
        EXPECT_EQ(strength(), kStrength) << end.by;
        client.heard<m_zhanshen_merge_end_toc>();
        end.happens();
        size_t told = 0;
        play.until([&] { return (told += client.heard<m_zhanshen_merge_end_toc>().size()) > 0; });
        EXPECT_EQ(strength(), 0) << end.by;
    }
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

/// A mage and a warrior where everybody may be struck.
struct Duel {
    static constexpr int kOpenLand = 51002, kEverybody = 1, kThunder = 201;
    Play play{{.others = 0, .ready = {"mage:2:80", "rival:1:80"}}};
    Client mage{play, "mage"}, rival{play, "rival"};
    m_fight_attack_toc told;

    Duel() {
        for (Client* c : {&mage, &rival}) play.world.moveTo(c->hero(), kOpenLand, {30, 30}), c->arrive();
        mage.hero().account->role.base.pk_mode = kEverybody;
    }
    double strikes(int skill = kThunder) {
        mage.hero().cooling.clear(), rival.hero().hp = rival.hero().maxHp;
        mage.send(m_fight_attack_tos{.skill_id = skill, .target_id = rival.hero().id});
        const auto all = mage.heard<m_fight_attack_toc>();
        if (all.empty() || all.back().hits.empty()) return -1;
        told = all.back();
        return told.hits[0].damage;
    }
};

TEST(Fight, CountsWhatTheRoleWindowShows) {
    constexpr int kHalf = 5000;
    Duel duel;
    Client &mage = duel.mage, &rival = duel.rival;
    const p_role_fight own = mage.hero().account->role.fight, his = rival.hero().account->role.fight;
    const auto strikes = [&](int32_t p_role_fight::*field, int64_t more, Client& whose) {
        mage.hero().account->role.fight = own, rival.hero().account->role.fight = his;
        whose.hero().account->role.fight.*field += int32_t(more);
        return duel.strikes();
    };
    const double plain = strikes(&p_role_fight::luck, 0, mage);
    ASSERT_GT(plain, 0);
    EXPECT_EQ(strikes(&p_role_fight::defence, 100, rival), plain) << "no armour stops lightning";
    EXPECT_NEAR(strikes(&p_role_fight::magic_defence, 100, rival), plain - 50, 1);
    EXPECT_NEAR(strikes(&p_role_fight::amplify, kHalf, mage), plain * 1.5, 1);
    EXPECT_NEAR(strikes(&p_role_fight::immune, kHalf, rival), plain * 0.5, 1);
    EXPECT_NEAR(strikes(&p_role_fight::crit, 10000, mage), plain * 2, 1);
    const double blow = double(rival.hero().bears(1'000'000));
    rival.hero().account->role.fight.immune = kHalf;
    EXPECT_NEAR(double(rival.hero().bears(1'000'000)), blow / 2, 1) << "beasts feel it, too";
}

TEST(Fight, CountsWhatTheTextsOfGearAndBooksPromise) {
    constexpr int kRay = 206, kHalf = 5000;
    Duel duel;
    Client &mage = duel.mage, &rival = duel.rival;
    const double plain = duel.strikes(), ray = duel.strikes(kRay);
    const auto rinse = [](Client& whose, int attribute) {
        for (p_goods& g : whose.hero().account->goods)
            if (g.loadposition == 101) g.alchemist_prop_list = {{100, 9, 0}, {attribute, kHalf, 20}};
    };
    constexpr int kOfRay = 26, kAgainstRay = 44;
    rinse(mage, kOfRay);
    EXPECT_NEAR(duel.strikes(kRay), ray * 1.5, 1) << "what an alchemist put into it";
    EXPECT_EQ(duel.strikes(), plain) << "for that skill alone";
    rinse(rival, kAgainstRay);
    EXPECT_NEAR(duel.strikes(kRay), ray, 1);

    constexpr int kAgainstWarriors = 1440032, kOfFirstLevel = 55, kOfElement = 6;
    mage.send(m_hunqi_equip_tos{.type = 1, .goods_id = kAgainstWarriors});
    EXPECT_NEAR(duel.strikes(), plain + kOfFirstLevel, kOfElement) << "a soul artifact";

    constexpr int kProfound = 1201, kDeeper = 150;  // percent
    mage.hero().account->skills.push_back({.skill_id = kProfound, .cur_level = 1});
    mage.send(m_gm_command_tos{.text = "luck 0"});
    const double usual = duel.strikes();
    EXPECT_EQ(duel.told.skill_id, duel.kThunder);
    mage.send(m_gm_command_tos{.text = "luck 100"});
    EXPECT_GT(duel.strikes(), usual * kDeeper / 100) << "armour stops no more of it";
    EXPECT_EQ(duel.told.skill_id, kProfound);
    mage.send(m_gm_command_tos{.text = "luck 0"});

    constexpr int kTimes = 9, kMore = 1000;
    mage.send(m_gm_command_tos{.text = "hammer 15"});
    mage.hero().account->role.fight.crit = 1'000'000, mage.hero().account->role.fight.crit_damage = kMore;
    std::set<int> times;
    for (int i = 0; i < 200; ++i) {
        duel.strikes();
        times.insert(duel.told.hits[0].multiple);
    }
    EXPECT_GT(*times.rbegin(), 2) << "the hammer makes critical blows deeper";
    EXPECT_LE(*times.rbegin(), kTimes);
}

TEST(Fight, SealsAndShieldsCountAmongPlayers) {
    constexpr int kRay = 206, kSeal = 8031006, kSlot = 803, kStrengthensRay = 100206, kResistsShield = 200202,
                  kShield = 20200, kLasts = 60, kReturns = 222;
    Duel duel;
    Player &mage = duel.mage.hero(), &rival = duel.rival.hero();
    const double plain = duel.strikes(), ray = duel.strikes(kRay);
    mage.account->goods.push_back({.id = 77,
                                   .typeid_ = kSeal,
                                   .num = 1,
                                   .loadposition = kSlot,
                                   .moyin_attr_list = {{.skill_id = kStrengthensRay, .value = 5000}}});
    EXPECT_NEAR(duel.strikes(kRay), ray * 1.5, 1);
    EXPECT_EQ(duel.strikes(), plain) << "for that skill alone";

    rival.category = 2;
    rival.addBuff(*gameconfig::buffVO[kShield], kLasts);
    EXPECT_NEAR(duel.strikes(), plain * 0.7, 1) << "it takes 30 % of each blow";
    mage.account->goods.back().moyin_attr_list = {{.skill_id = kResistsShield, .value = 5000}};
    EXPECT_NEAR(duel.strikes(), plain * 0.85, 1) << "half of it, against whoever is armed for that";

    constexpr int kHealing = 30600, kResistsHealing = 200306;
    const auto heals = [&](int resists) {
        mage.account->goods.back().moyin_attr_list = {{.skill_id = resists, .value = 5000}};
        rival.addBuff(*gameconfig::buffVO[kHealing], kLasts);
        duel.strikes();
        const int64_t left = rival.hp = rival.maxHp / 2;
        shiftTime(1), Event::step(duel.play.world);
        return double(rival.hp - left);
    };
    const double healed = heals(kResistsShield);
    EXPECT_GT(healed, 0);
    EXPECT_NEAR(heals(kResistsHealing), healed / 2, 2);

    duel.rival.send(m_gm_command_tos{.text = "talents 9"});
    for (const int id : {201, 202, 212, kReturns}) duel.rival.send(m_talent_skill_active_tos{.skill_id = id});
    const int64_t before = mage.hp = mage.maxHp;
    duel.strikes();
    EXPECT_LT(mage.hp, before) << "a part of it comes back";
    rival.account->role.base.pk_points = 500, mage.hp = 1;
    duel.strikes();
    EXPECT_TRUE(mage.isDead());
    EXPECT_EQ(rival.account->role.base.pk_points, 500) << "who falls by his own blow was not murdered";
}

TEST(Fight, ASpellChangesHisPaceAsLongAsItLasts) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const int speed = hero.speed;
    const auto pass = [&play](int seconds) { shiftTime(seconds), Event::step(play.world); };
    pass(1);
    constexpr struct {
        int spell, lasts, percent;
    } kSpells[] = {{70003, 60, 120}, {20500, 4, 70}};  // a soldier's; ice, as it slows beasts
    for (const auto& one : kSpells) {
        hero.addBuff(*gameconfig::buffVO[one.spell], one.lasts);
        pass(1);
        EXPECT_EQ(hero.speed, speed * one.percent / 100) << one.spell;
        pass(one.lasts);
        EXPECT_EQ(hero.speed, speed) << one.spell;
    }
}

TEST(Rings, HelpInDangerAndRestAfterwards) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto wake = [&](int ring) {
        play.world.give(hero, ring * 10000 + 1, 1);
        client.send(m_equip_upgrade_request_tos{.item_type = ring, .op_type = 1});
    };
    const int64_t through = hero.bears(100000);
    wake(Rings::Dragon);
    EXPECT_NEAR(double(hero.bears(100000)), double(through) * 0.9, 50);
    wake(Rings::Rebirth);
    EXPECT_FALSE(Rings::works(hero, Rings::Shield)) << "he has none";
    for (const bool hasRested : {true, false, true}) {
        hero.hp = hero.maxHp;
        play.world.hurt(hero, hero.hp, "");
        EXPECT_EQ(hero.hp, hasRested ? hero.maxHp * 3 / 10 : 0);
        if (!hasRested) shiftTime(301);
    }
    constexpr int kClearHead = 3088;
    EXPECT_FALSE(Rings::wakes(hero));
    wake(Rings::Awake);
    const auto& buffs = hero.account->role.fight.buffs;
    for (const bool isAwake : {true, true, false}) {
        EXPECT_EQ(Rings::wakes(hero), isAwake);
        if (isAwake) EXPECT_EQ(std::ranges::count(buffs, kClearHead, &p_buff::buff_id), 1);
        shiftTime(3);  // it lasts for five seconds, and rests for a minute
    }
    wake(Rings::Leap);
    hero.hp = hero.maxHp;
    const Tile before = hero.tile;
    play.world.hurt(hero, hero.hp * 9 / 10, "");
    EXPECT_GT(distance(hero.tile, before), 2);
}

TEST(Tower, ItsAweWeighsOnWhoHasClimbedLess) {
    Play play({.others = 0, .ready = {"one:1:80", "two:1:80"}});
    Client one(play, "one"), two(play, "two");
    const auto awe = [&] {
        return std::pair(Rivals::awe(one.hero(), two.hero()), Rivals::awe(two.hero(), one.hero()));
    };
    one.send(m_gm_command_tos{.text = "tower 3 9"});
    EXPECT_EQ(awe(), std::pair(2, 0)) << "it comes with the top of each";
    two.send(m_gm_command_tos{.text = "tower 2 10"});
    EXPECT_EQ(awe(), std::pair(0, 0));
    two.send(m_gm_command_tos{.text = "tower 3 10"});
    EXPECT_EQ(awe(), std::pair(0, 3));
}

}  // namespace
