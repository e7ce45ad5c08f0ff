/*
 * Plays the feasts as a player would: a Play starts a world with the heroes named in ready,
 * Clients send messages, and the tests compare replies, goods, gold and letters with what was
 * promised. Nothing passes by itself: shiftTime moves the clock, and a step of the world or of its
 * events must follow before races or letters react. heard hands out what has come and empties it,
 * so many tests call it beforehand and drop the result. A Client that is destroyed is a broken
 * line, which sends its hero away.
 */
#include <ctime>
#include <set>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/openServerActivity.h"
#include "gameconfig/openServerGiftVO.h"
#include "gameconfig/random_boss.h"
#include "gameconfig/shop2.h"
#include "gameconfig/vip_daily_reward.h"
#include "practice/Campaign.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Recharge.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/baifu.h"
#include "proto/chat.h"
#include "proto/checkIn.h"
#include "proto/competition.h"
#include "proto/dungeon.h"
#include "proto/fair.h"
#include "proto/findBack.h"
#include "proto/fish.h"
#include "proto/gm.h"
#include "proto/goalact.h"
#include "proto/goods.h"
#include "proto/hefu.h"
#include "proto/hookshop.h"
#include "proto/hud.h"
#include "proto/hunt.h"
#include "proto/jieri.h"
#include "proto/letter.h"
#include "proto/newyear.h"
#include "proto/onlineReward.h"
#include "proto/openact.h"
#include "proto/ranking.h"
#include "proto/regression.h"
#include "proto/role.h"
#include "proto/shop.h"
#include "proto/smallGifts.h"
#include "proto/theme.h"
#include "proto/upgradeact.h"
#include "proto/youngserver.h"

namespace {

// Passes midnight and counts the letters of that title that come within the next forty seconds,
// one step each. Letters that came before are dropped first, so only the new day's are counted.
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

TEST(Fishing, WhatIsOnTheHookIsHisWhenTheLineToTheServerBreaks) {
    constexpr int kTenTimes = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    {
        Client client(play, "hero");
        play.world.gain(client.hero(), Money::Gold, 10000);
        // Nothing is read here: the line breaks at the brace, before the hero has seen his catch.
        client.send(m_hefu_fish_do_tos{.type = kTenTimes});
    }
    Client client(play, "hero");
    // A new line for the same hero: both entries must be on record although the first line never
    // asked for them.
    client.send(m_hefu_fish_record_tos{});
    EXPECT_EQ(client.heard<m_hefu_fish_record_toc>().at(0).logs.size(), 2u);
}

TEST(OpeningDays, TheGreatestRechargeBringsTheWeaponOfHisClass) {
    // A claim is numbered by type and row: 24 * 10000 + 8 = 240008. The hero is of class 2, and
    // his class decides which weapon comes.
    constexpr int kGreatest = 24 * 10000 + 8, kWizardsWeapon = 1012011;
    Play play({.others = 0, .ready = {"hero:2:30"}});
    Client client(play, "hero");
    // Raises the counter alone, without a payment and the gold that comes with it.
    play.world.count(client.hero(), "recharge", 64800);
    client.send(m_open_server_act_reward_tos{.id = kGreatest});
    EXPECT_EQ(play.world.countItems(client.hero(), kWizardsWeapon), 1);
}

TEST(MonthCard, ThatRanOutWhileHeWasAwayBringsNoLetter) {
    // A day away brings the day's letter; after 31 days the card has run out, and coming back
    // brings none.
    for (const auto& [daysAway, letters] : {std::pair{1, 1}, {31, 0}}) {
        Play play({.others = 0, .ready = {"hero:1:80"}});
        // This Client lives for one statement, so he is away when the clock moves.
        Client(play, "hero").send(m_gm_command_tos{.text = "month 1"});
        shiftTime(daysAway * 86400);
        play.world.step();
        Client client(play, "hero");
        int found = 0;
        for (int i = 0; i < 5; ++i, shiftTime(1)) {
            play.world.step();
            for (const auto& m : client.heard<m_letter_send_toc>())
                found += m.letter.title == gameconfig::vip_daily_reward[1]->letter_title;
        }
        EXPECT_EQ(found, letters);
    }
}

constexpr int kLevels = 1, kMounts = 2;  // races
// True if the claim succeeded. The second place of the mounts is 2 * 10000 + 100 + 2 = 20102.
// Older answers are dropped first, so the one that is read belongs to this claim.
bool claimPlace(Client& client, int race, int place) {
    constexpr int kPlaces = 100, kTypes = 10000;
    client.heard<m_open_server_act_reward_toc>();
    client.send(m_open_server_act_reward_tos{.id = race * kTypes + kPlaces + place});
    return !client.heard<m_open_server_act_reward_toc>().at(0).err_code;
}

/// A race ends an hour before midnight.
void sleepUntilNoon() { shiftTime(nextMidnight() + 43200 - unixTime()); }

TEST(OpeningDays, WhoIsAwayKeepsHisPlaceAmongTheOthers) {
    sleepUntilNoon();
    Play play({.others = 0, .ready = {"eve:1:80", "hero:1:80"}});
    const auto second = [&] { shiftTime(1), Event::step(play.world); };
    play.world.setAge(1);
    // Both reach the eleventh order, but eve does so first and leaves; she must stay in front
    // while she isn't there.
    Client(play, "eve").send(m_gm_command_tos{.text = "order 124 11"});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "order 124 11"});
    // The second after the change of day closes the race, so the twelfth order that follows comes
    // too late to lift hero over eve.
    play.world.setAge(2);
    second();
    client.send(m_gm_command_tos{.text = "order 124 12"});
    client.send(m_open_server_act_rank_info_tos{.type = kMounts});
    const auto standing = client.heard<m_open_server_act_rank_info_toc>().at(0).list;
    EXPECT_EQ((std::vector{standing.end()[-1].name, standing.end()[-2].name}),
              (std::vector<std::string>{"eve", "hero"}))
        << "who rises later finds the places that won";
    EXPECT_FALSE(claimPlace(client, kMounts, 1));
    EXPECT_TRUE(claimPlace(client, kMounts, 2));
    Client back(play, "eve");
    second();
    EXPECT_TRUE(claimPlace(back, kMounts, 1));
}

TEST(OpeningDays, OfEachRaceAHeroWinsThePlaceThatHeHoldsAtItsEnd) {
    sleepUntilNoon();
    Play play({.others = 0, .ready = {"hero:1:119"}});
    Client client(play, "hero");
    const auto second = [&] { shiftTime(1), Event::step(play.world); };
    const auto wish = [&](const char* text) { client.send(m_gm_command_tos{.text = text}), second(); };
    const auto claim = [&](int race, int place) { return claimPlace(client, race, place); };
    play.world.setAge(1);
    wish("order 124 11");
    EXPECT_FALSE(claim(kMounts, 1)) << "it is still run";
    play.world.setAge(2);
    second();
    // He holds the first place, so the second is refused, the first is paid, and then paid no
    // more.
    EXPECT_FALSE(claim(kMounts, 2));
    EXPECT_TRUE(claim(kMounts, 1));
    EXPECT_FALSE(claim(kMounts, 1));
    EXPECT_FALSE(claim(kLevels, 2)) << "runs until the last day";
    // The level race, refused above, ends now; his place in it was never claimed and so must come
    // by letter.
    play.world.setAge(8);
    // Other letters may come in the same second, so only titles that speak of a rank are kept.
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

TEST(OpeningDays, TheirPackagesGoWithThem) {
    constexpr int kShop = 4001, kStarters = 5, kGrowth = 4, kSacredWeapon = 9, kGoals = 4004;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.gain(client.hero(), Money::Gold, 1'000'000);
    // Buys one article on a server of the given age. In the usual shop the group's first package
    // names the article; in another shop it is the first on its list.
    const auto buys = [&](int age, int group, int shop = kShop) {
        play.world.setAge(age);
        client.heard<m_shop_hook_shop_toc>();
        const int id = shop == kShop ? int(gameconfig::openServerGiftVO2[group][0]->goodsId1)
                                     : int(gameconfig::shopIds[shop][0]->goodsId);
        client.send(m_shop_hook_shop_tos{.op_type = 1, .shop_id = shop, .id = id, .num = 1, .level = group});
        return !client.heard<m_shop_hook_shop_toc>().at(0).err_code;
    };
    // The age is set anew by each call, so the order of the lines doesn't matter: the starters'
    // window is open on day 7 and shut on day 8, the weapon's open on day 3 and shut on day 4.
    EXPECT_FALSE(buys(8, kStarters));
    EXPECT_TRUE(buys(8, kGrowth)) << "the other window's stay";
    EXPECT_TRUE(buys(7, kStarters));
    EXPECT_FALSE(buys(4, kSacredWeapon));
    const auto& weapon = *gameconfig::shop3[gameconfig::openServerGiftVO2[kSacredWeapon][0]->goodsId1];
    client.send(m_shop_buy_tos{.shop_id = weapon.shopId, .buy_itemid = weapon.goodsId, .buy_num = 1});
    EXPECT_NE(client.heard<m_shop_buy_toc>().at(0).err_code, 0) << "by no other way either";
    EXPECT_TRUE(buys(3, kSacredWeapon));
    EXPECT_FALSE(buys(8, 21, kGoals));
    EXPECT_TRUE(buys(7, 21, kGoals));
}

TEST(Feasts, WhatTheWheelHasDrawnIsPaidThoughTheFeastIsOver) {
    constexpr int kLottery = 10, kDraw = 1, kCollect = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    // Begins the feast, pays for draws and turns the wheel until it wins, then ends the feast
    // before the prize is collected. It returns nothing because ASSERT_FALSE leaves a function by
    // a bare return.
    const auto draw = [&](Client& client) {
        client.send(m_gm_command_tos{.text = "hundred 1"});
        recharge(play.world, client.hero(), 200000);
        // A draw that isn't answered means that none is left, and the assertion stops a loop that
        // would otherwise have no end.
        for (bool won = false; !won;) {
            client.heard<m_bf_lottery_toc>();
            client.send(m_bf_fetch_tos{.type = kLottery, .id = kDraw});
            const auto drawn = client.heard<m_bf_lottery_toc>();
            ASSERT_FALSE(drawn.empty()) << "no draw is left";
            won = drawn[0].is_reward;
        }
        client.send(m_gm_command_tos{.text = "hundred 0"});
    };
    int64_t before = 0;
    const auto gold = [](Client& client) { return client.hero().account->role.attr.gold; };
    {
        Client client(play, "hero");
        draw(client);
        before = gold(client);
        // The feast is over by now, and his own request must still be paid.
        client.send(m_bf_fetch_tos{.type = kLottery, .id = kCollect});
        EXPECT_GT(gold(client), before);
        // The second prize is left lying, and the line breaks at the brace; the next Client must
        // find the gold already paid.
        draw(client);
        before = gold(client);
    }
    Client client(play, "hero");
    EXPECT_GT(gold(client), before) << "his line broke meanwhile";
}

TEST(Holidays, WhatTheTurntableHasDrawnIsHisThoughTheHolidayIsOver) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    // An optional lets one variable break the line with reset and take it up again with emplace.
    std::optional<Client> line(std::in_place, play, "hero");
    line->send(m_gm_command_tos{.text = "holiday 1"});
    play.world.gain(line->hero(), Money::Gold, 1000);
    line->send(m_festival_turn_do_tos{.num = 10});
    ASSERT_EQ(line->heard<m_festival_turn_do_toc>().at(0).result.size(), 10u);
    line->send(m_gm_command_tos{.text = "holiday 0"});
    line.reset();  // while the light still ran
    line.emplace(play, "hero");
    line->send(m_festival_turn_info_tos{});
    const auto logs = line->heard<m_festival_turn_info_toc>().at(0).logs;
    EXPECT_EQ(std::ranges::count(logs, line->hero().name, &p_festival_prize::role_name), 10);
}

TEST(Fair, WhatHeHasPaidForComesByLetterWhenItIsOver) {
    constexpr int kWeek = 7 * 86400;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    std::optional<Client> line(std::in_place, play, "hero");
    play.until([&] { return play.world.counted(line->hero(), "login") > 0; });
    play.world.gain(line->hero(), Money::Gold, 10000);
    // He buys twice and fetches only the first achievement, which leaves one to be sent.
    for (int i = 0; i < 2; ++i) line->send(m_jieri_jidc_chengjiu_buy_tos{});
    line->send(m_jieri_jidc_chengjiu_fetch_tos{.id = 1});
    // The first week brings the letter for it; the second, after another absence, must bring
    // nothing.
    for (const int letters : {1, 0}) {
        line.reset();
        shiftTime(kWeek);
        line.emplace(play, "hero");
        int came = 0;
        // A higher count of logins shows that the new day has reached him; only then are the
        // letters counted.
        const auto days = play.world.counted(line->hero(), "login");
        play.until([&] { return play.world.counted(line->hero(), "login") > days; });
        for (const auto& m : line->heard<m_letter_send_toc>()) came += m.letter.title == "节日贺礼";
        EXPECT_EQ(came, letters) << "the second achievement waits once";
    }
}

TEST(Fair, WhoGoesToTheFiresMeetsTheOthers) {
    Play play({.others = 0, .ready = {"hero:1:80", "rival:2:80"}});
    Client hero(play, "hero"), rival(play, "rival");
    const auto go = [](Client& client) {
        client.send(m_jieri_xqyh_enter_tos{});
        client.arrive();
    };
    go(hero), go(rival);
    // Both must stand in one and the same copy, not each in his own.
    EXPECT_EQ(hero.hero().map, rival.hero().map);
    EXPECT_TRUE(hero.hero().map->isCopy);
    hero.send(m_gm_command_tos{.text = "season fair 0"});
    // He has to leave the copy first, otherwise the last line would find him still inside from
    // before.
    hero.send(m_copy_quit_tos{}), hero.arrive();
    go(hero);
    EXPECT_FALSE(hero.hero().map->isCopy) << "the fair is over";
}

TEST(LevelGifts, ComeThoughAGreatRewardLiftsHimOverTheirLevel) {
    Play play({.others = 0, .ready = {"hero:1:28"}});
    Client client(play, "hero");
    // One reward carries him from level 28 past 29 without a stop, and the gift of level 30 must
    // still be told, once.
    play.world.gainExp(client.hero(), 9800000);  // of a quest
    ASSERT_GT(client.hero().level, 29);
    const auto told = client.heard<m_gift_level_toc>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].level, 30);
    const auto take = [&] {  // the level of the next one
        client.send(m_gift_level_tos{.type = 2});
        return client.heard<m_gift_level_toc>().back().level;
    };
    // At level 52 the first take collects the gift of 30 and names 40, the second names 50, and
    // the third collects that of 50 and names 0: none is left.
    play.world.setLevel(client.hero(), 52);  // by pearls of experience
    EXPECT_EQ(take(), 40);
    EXPECT_EQ(take(), 50);
    EXPECT_EQ(take(), 0);
    // Falling to 49 and rising to 50 again passes the level a second time, which must not renew
    // its gift.
    for (const int level : {49, 50}) play.world.setLevel(client.hero(), level);  // what he gives away he earns again
    EXPECT_EQ(take(), 0) << "he has had that one";
}

TEST(YoungServer, ItsBestMemberOpensTheWelfareOfAll) {
    constexpr int kOfTheTenth = 103;
    Play play({.others = 0, .ready = {"hero:1:80", "rival:2:80"}});
    Client hero(play, "hero"), rival(play, "rival");
    const auto isOpen = [&] {
        hero.heard<m_org_activity_info_toc>();
        hero.send(m_org_activity_info_tos{});
        const auto rows = hero.heard<m_org_activity_info_toc>().at(0).datas;
        // The row is listed whether it is open or not, so only its flag tells.
        return std::ranges::find(rows, kOfTheTenth, &p_org_activity::activity_id)->is_opened;
    };
    EXPECT_FALSE(isOpen());
    // The rank goes to rival, while hero looks at the page: what one reaches opens it for the
    // other.
    play.world.set(rival.hero(), "super_vip_level", 10);
    EXPECT_TRUE(isOpen());
    const auto gold = [&] { return hero.hero().account->role.attr.gold_bind; };
    const int64_t before = gold();
    for (int i = 0; i < 2; ++i) hero.send(m_org_activity_fetch_tos{.activity_id = kOfTheTenth});
    EXPECT_EQ(gold() - before, 200);
}

TEST(Feasts, TheirBeastsLeaveWhatTheirPagesShow) {
    constexpr int kGiant = 40000602, kSuperBoss = 22001001, kHolidays = 82100101, kTheme = 87000101;
    Play play({.others = 0, .ready = {"hero:1:80", "rival:2:80"}});
    Client client(play, "hero"), rival(play, "rival");
    const Map& map = *client.hero().map;
    client.send(m_jieri_dkwm_info_tos{});
    const auto giant = client.heard<m_jieri_dkwm_info_toc>();
    for (const auto& [beast, shown] : {std::pair{kGiant, giant.at(0).item_list},
                                       {kHolidays, gameconfig::monsterVO[kHolidays]->DropShowId},
                                       {kTheme, gameconfig::monsterVO[kTheme]->DropShowId},
                                       {kSuperBoss, gameconfig::monsterVO[kSuperBoss]->DropShowId}}) {
        client.hero().map->drops.clear();
        // Each beast is placed with a life of 1 where the hero stands and falls at a single blow
        // of 1. The drops were cleared before, so nothing left by the last one counts.
        play.world.wound(client.hero(), *play.world.place(*client.hero().map, beast, client.hero().tile, 1), 1, {});
        for (const int id : shown)
            EXPECT_TRUE(std::ranges::count(map.drops, id, &p_map_drop::goodstypeid)) << beast << " " << id;
    }
    // rival hasn't struck at all, yet the last beast must have given him everything on its list.
    for (const int id : gameconfig::monsterVO[kSuperBoss]->DropShowId)
        EXPECT_GT(play.world.countItems(rival.hero(), id), 0) << "there is a share for everybody";
}

TEST(Feasts, BossesWhoRoamLeaveWhatTheirPageShows) {
    const auto& roaming = *gameconfig::random_boss[11];
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "season opening"});
    Map& map = *client.hero().map;
    std::set<int> left;
    // What a roaming boss leaves may differ from kill to kill, so sixty kills are gathered in one
    // set. Each article on the page must turn up at least once.
    for (int i = 0; i < 60; ++i) {
        map.drops.clear();
        play.world.wound(client.hero(), *play.world.place(map, roaming.monsterId[0], client.hero().tile, 1), 1, {});
        for (const p_map_drop& drop : map.drops) left.insert(drop.goodstypeid);
    }
    for (const int id : roaming.drop) EXPECT_TRUE(left.contains(id)) << id;
}

TEST(Contests, WhatNobodyFetchedComesByLetterWhenTheyAreOver) {
    constexpr int kHammer = 3;
    // Played twice: once nothing is fetched and a letter must come, once everything is fetched and
    // none may.
    for (const bool fetches : {false, true}) {
        Play play({.others = 0, .ready = {"hero:1:90:9"}});
        std::optional<Client> line(std::in_place, play, "hero");
        line->send(m_gm_command_tos{.text = "season rechargereturn"});
        line->send(m_gm_command_tos{.text = "hammer 4"});
        line->send(m_competition_level_info_tos{.type = kHammer});
        const auto told = line->heard<m_competition_level_info_toc>();
        std::vector<int> ready;
        for (const auto& row : told.at(0).list)
            if (row.val == 1) ready.push_back(int(row.key));
        ASSERT_FALSE(ready.empty());
        if (fetches)
            for (const int id : ready) line->send(m_competition_level_get_reward_tos{.type = kHammer, .id = id});
        const auto letters = [&] {
            int count = 0;
            for (int i = 0; i < 5; ++i) shiftTime(1), play.world.step();
            for (const auto& m : line->heard<m_letter_send_toc>()) count += m.letter.title == "神锤比拼";
            return count;
        };
        EXPECT_EQ(letters(), 0) << "it goes on";
        // He is away for the five days in which it ends, so what he is owed has to reach him after
        // his return.
        line.reset();
        shiftTime(5 * 86400);
        line.emplace(play, "hero");
        play.until([&] { return line->hero().isThere; });
        EXPECT_EQ(letters(), !fetches);
        EXPECT_EQ(letters(), 0) << "once";
    }
}

TEST(Contests, WhatAPaymentOfYesterdayBroughtIsNotLost) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client line(play, "hero");
    const auto steps = [&] {
        for (int i = 0; i < 5; ++i) shiftTime(1), play.world.step();
    };
    line.send(m_gm_command_tos{.text = "season fair"});
    line.send(m_gm_command_tos{.text = "recharge 3000"});
    steps();
    // Drops what came on the day of the payment; the letter looked for belongs to the morning
    // after.
    line.heard<m_letter_send_toc>();
    shiftTime(86400);
    steps();
    int letters = 0;
    for (const auto& m : line.heard<m_letter_send_toc>()) letters += m.letter.title == "每日累充";
    EXPECT_EQ(letters, 1);
}

/// Its days, its claims and its counts: a campaign is as long as its season.
TEST(Campaign, RewardsWhatWasDoneInItsSeasonOnce) {
    constexpr int kPotion = 601011;
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    // Two goals ask for 100 of the same counter; the second has a single place, the last number in
    // its row. tell does nothing, since the answers are asked for directly.
    Campaign& feast = Campaign::start(
        play.world,
        {.season = "hundred",
         .pages =
             {{.type = 1,
               .counter = "recharge",
               .goals =
                   [](Player&) {
                       return std::vector<Campaign::Goal>{{1, 100, {{kPotion, 1}}}, {2, 100, {{kPotion, 1}}, 0, 1}};
                   }}},
         .tell = [](Player&, const Campaign::Answer&) {}});
    play.world.count(hero, "recharge", 500);
    EXPECT_TRUE(feast.getReady(hero).empty()) << "on the third day it has not begun";
    // claim answers 0 when it pays and an error otherwise. The 500 that were counted would be
    // enough, but the season is not on.
    EXPECT_NE(feast.claim(hero, 1, 1), 0);
    play.world.setAge(5);
    EXPECT_EQ(feast.claim(hero, 1, 1), 0);
    EXPECT_NE(feast.claim(hero, 1, 1), 0) << "taken already";
    EXPECT_NE(feast.claim(hero, 1, 77), 0);
    // Takes the only place of the second goal, so it is gone for him though his count is high
    // enough.
    feast.takePlace(1, 2);
    EXPECT_EQ(feast.answer(hero, 1).goals[1].status, Campaign::Gone);
    play.world.setAge(9);
    EXPECT_FALSE(feast.isOn());
    // On day 9 the season is over by age; the wish puts it on all the same.
    ASSERT_TRUE(Calendar::wish(play.world, "hundred", true));
    EXPECT_TRUE(feast.isOn());
}

TEST(Campaign, WhatHePaidForAndDidNotFetchComesByLetterOnce) {
    constexpr int kRecharge = 24, kTypes = 10000;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    std::optional<Client> line(std::in_place, play, "hero");
    recharge(play.world, line->hero(), 300);  // two tiers of the opening days
    // Fetches the first tier, 24 * 10000 + 1 = 240001; the second is what the letter has to bring.
    line->send(m_open_server_act_reward_tos{.id = kRecharge * kTypes + 1});
    ASSERT_EQ(line->heard<m_open_server_act_reward_toc>().at(0).err_code, 0);
    line.reset();  // at once
    shiftTime(7 * 86400);
    line.emplace(play, "hero");
    std::vector<m_letter_send_toc> letters;
    play.until([&] { return line->hero().isThere; });
    for (int i = 0; i < 5; ++i) {
        shiftTime(1), play.world.step();
        for (const auto& m : line->heard<m_letter_send_toc>())
            if (m.letter.title == "累计充值") letters.push_back(m);
    }
    ASSERT_EQ(letters.size(), 1u);
    // Finds the row of the second tier; the first row of the table only gives the pointer
    // something to hold until then.
    const auto* second = &gameconfig::openServerActivity.rows().front();
    for (const auto& row : gameconfig::openServerActivity.rows())
        if (row.type == kRecharge && row.id == 2) second = &row;
    line->send(m_letter_open_tos{.letter_id = letters[0].letter.id, .table = letters[0].letter.table});
    const auto opened = line->heard<m_letter_open_toc>();
    // The letter must hold as many goods as that one tier gives to class 1, so the tier he fetched
    // isn't in it again.
    EXPECT_EQ(opened.at(0).result.goods_list.size(), Campaign::rewardsOf(*second, 1).size());
}

TEST(Campaign, TellsWhoLooksWhateverHeHasReachedAndThatItIsOver) {
    constexpr int kPower = 2, kCity = 5, kRebirth = 1;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto second = [&] { shiftTime(1), Event::step(play.world); };
    second();
    // Asking for a page makes him one who looks at it; from then on its news come without asking.
    for (const int page : {kPower, kCity, kRebirth}) client.send(m_goal_activity_info_tos{page});
    client.heard<m_goal_activity_info_toc>();
    // Does the deed, lets a second pass and counts the goals that are ready in the page's last
    // message. No message gives 0.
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
    // An empty list with no end is how a page says that it is over, and each of the three must say
    // so unasked.
    std::set<int> over;
    for (const auto& m : client.heard<m_goal_activity_info_toc>())
        if (m.list.empty() && !m.end_time) over.insert(m.type);
    EXPECT_EQ(over, (std::set{kPower, kCity, kRebirth}));
}

TEST(Rebates, WhoIsInAGuildAlreadyHasReachedThatGoal) {
    constexpr int kCity = 14;
    Play play({.others = 0, .ready = {"member:1:80", "loner:1:80"}});
    Client member(play, "member"), loner(play, "loner");
    play.world.setAge(5);
    member.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    // The joining lies five days back when the page is asked for, so membership itself must
    // satisfy the goal and not a deed of that day.
    shiftTime(5 * 86400);
    // member may claim at once; loner, asked in the same way, still has it ahead of him.
    for (const auto& [client, status] : {std::pair{&member, Campaign::Ready}, {&loner, Campaign::Ahead}}) {
        client->heard<m_goal_activity_info_toc>();
        client->send(m_goal_activity_info_tos{kCity});
        const auto told = client->heard<m_goal_activity_info_toc>();
        EXPECT_EQ(told.at(0).list.at(0).status, status);
    }
}

TEST(Campaign, EventsOfOneSeasonKeepTheirOwnClaimsAndFormerRecordsCount) {
    // Has the form in which a campaign keeps its claims, so that a record can be written here by
    // hand under the same name.
    struct Claims {
        int64_t run = 0;
        std::vector<int> taken;
    };
    constexpr int kPage = 77;
    Play play({.others = 0, .ready = {"hero:1:30"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.setAge(5);
    // Both campaigns share season and page; only the family that is named as starting tells them
    // apart.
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
    // Written out, emptied and read back, so the campaign finds a record as after a restart and
    // not a value of the type above.
    const std::string record = hero.account->drawers.write();
    hero.account->drawers = {};
    hero.account->drawers.read(record);

    Campaign &first = start("first"), &second = start("second");
    // The old entry names no family, yet its claim of goal 2 must still bar first from it.
    EXPECT_NE(first.claim(hero, kPage, 2), 0) << "taken before the record had families";
    EXPECT_EQ(first.claim(hero, kPage, 1), 0);
    // first has just taken goal 1; second keeps its own list, so there it is still to be had.
    EXPECT_EQ(second.claim(hero, kPage, 1), 0) << "another event";
    EXPECT_NE(first.claim(hero, kPage, 1), 0);
}

// A server is never without an event, whatever its age; what comes once a year comes in its month.
TEST(Calendar, GoesOnBeforeAndAfterAMerge) {
    Play play({.others = 0});
    std::set<std::string_view> met;
    for (const bool isMerged : {false, true}) {
        play.world.setMerged(isMerged);
        // Every age from 1 to 60 is tried, first on a server that isn't merged and then on one
        // that is.
        for (int day = 1; day <= 60; ++day) {
            play.world.setAge(day);
            int on = 0;
            for (const Season& season : calendar()) {
                const auto run = Calendar::now(play.world, season.name);
                if (!run) continue;
                met.insert(season.name);
                // Only seasons whose first isn't 0 are counted; the limits below, at most six at
                // once and none of the first 28 days empty, speak of these.
                on += season.first != 0;
                EXPECT_GT(run.left(), 0) << season.name;
                EXPECT_LE(run.left(), 16 * 86400) << season.name << " goes on and on";
                EXPECT_TRUE(season.where == Season::Everywhere || (season.where == Season::Merged) == isMerged);
            }
            EXPECT_LE(on, 6) << day;
            if (day <= 28) EXPECT_GT(on, 0) << "nothing on day " << day << (isMerged ? " after the merge" : "");
        }
    }
    // Each season must have run at least once in those days, except those tied to a month, which
    // the clock of this test may not reach.
    for (const Season& season : calendar()) EXPECT_TRUE(season.month || met.contains(season.name)) << season.name;
}

// What is promised for the days of a feast holds where it is earned, and at no other time.
TEST(Feasts, KeepTheirPromises) {
    constexpr int kCourt = 640001, kKey = 20000401, kFirstCharacter = 404101, kQuietPlace = 61001, kDoubleHour = 34;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    play.world.set(hero, "super_vip_level", 1);
    play.world.gain(hero, Money::Gold, 100000);
    // Gives how many times the ordinary experience the sweep paid, or 0 if it was refused. The
    // last of the replies is divided by the award in the table.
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
        // Draws 80 times and counts the characters: 404101 / 100 = 4041, so 404100 to 404199
        // belong to them. Depot and bag are cleared in each round, so that neither fills up.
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
    // Ended first, as a double hour that happens to be on would spoil the factors below.
    Event::end(play.world, kDoubleHour);  // others let time pass
    play.world.setAge(4);
    EXPECT_EQ(sweep(), 3);
    EXPECT_EQ(drawCharacters(), 0);
    EXPECT_EQ(Feasts::lessons(play.world, kQuietPlace), 1);
    play.world.setAge(6);  // a hundred servers
    EXPECT_GT(drawCharacters(), 0);
    // The feast doubles the lessons at this place but not in the field; the double hour then
    // doubles them again, 2 * 2 = 4.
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
        // Gold gained by the size of the payment: 129600 / 64800 = 2 for a doubled one. The
        // division drops a remainder.
        return (hero.account->role.attr.gold - before) / kPayment;
    };
    // This payment comes before the merge and must use up none of the five.
    EXPECT_EQ(brings(), 1);
    play.world.setMerged(true);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(brings(), 2);
    EXPECT_EQ(brings(), 1);
}

TEST(Feasts, AfterAMergeASystemAdvancesForLessEachDay) {
    constexpr int kMount = 124;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto wish = [&](const char* text) { client.send(m_gm_command_tos{.text = text}); };
    // Buys the advance from the third order and says whether it went through. The page must show
    // it as bought after the refused attempt too.
    const auto buys = [&] {
        client.send(m_merge_jinjie_buy_tos{.jinjie_id = kMount, .jinjie_level = 3});
        const bool did = !client.heard<m_merge_jinjie_buy_toc>().at(0).err_code;
        client.send(m_merge_jinjie_info_tos{});
        EXPECT_EQ(client.heard<m_merge_jinjie_info_toc>().at(0).jinjie_id, kMount) << "the page shows it as bought";
        return did;
    };
    wish("order 124 3"), wish("gold 9000"), wish("merge");
    EXPECT_TRUE(buys());
    EXPECT_FALSE(buys());
    // With midnight the offer is open again, so the page names no system.
    shiftTime(nextMidnight() - unixTime() + 1);
    client.send(m_merge_jinjie_info_tos{});
    EXPECT_EQ(client.heard<m_merge_jinjie_info_toc>().at(0).jinjie_id, 0);
    wish("order 124 3");
    EXPECT_TRUE(buys());
}

TEST(Feasts, TheSiegeOfAHundredServersPaysItsLordAndHisGuild) {
    constexpr int kSiege = 4, kGuild = 99, kSword = 1900001, kArmour = 1930001;
    Play play({.others = 0, .ready = {"lord:1:80", "member:2:80", "stranger:3:80"}});
    Client lord(play, "lord"), member(play, "member"), stranger(play, "stranger");
    lord.send(m_gm_command_tos{.text = "hundred 1"});
    lord.send(m_gm_command_tos{.text = "guild 青山不改 6 1"});
    member.send(m_gm_command_tos{.text = "guild 青山不改 6 5"});
    const auto claims = [](Client& client, int type, int id) {
        client.heard<m_bf_fetch_toc>();
        client.send(m_bf_fetch_tos{.type = type, .id = id});
        return !client.heard<m_bf_fetch_toc>().at(0).err_code;
    };
    EXPECT_FALSE(claims(lord, kGuild, 0) || claims(lord, kSiege, kSword)) << "nobody holds it yet";
    lord.send(m_gm_command_tos{.text = "king"});
    // The guild's gift goes to its members too; the line after refuses a second helping, a
    // stranger, and the lord's sword for a mere member.
    for (Client* winner : {&lord, &member}) EXPECT_TRUE(claims(*winner, kGuild, 0));
    EXPECT_FALSE(claims(member, kGuild, 0) || claims(stranger, kGuild, 0) || claims(member, kSiege, kSword));
    EXPECT_FALSE(claims(lord, kSiege, 601011)) << "no such piece";
    EXPECT_TRUE(claims(lord, kSiege, kSword));
    EXPECT_FALSE(claims(lord, kSiege, kArmour)) << "one is his";
    EXPECT_EQ(play.world.countItems(lord.hero(), kSword), 1);
}

TEST(Feasts, ABoardPaysByLetterOnceItIsClosed) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.setAge(5);
    // Pays and then lets the day end; a daily board closes with it. Its least is 10000, so 20000
    // stands on it and 6000 doesn't.
    const auto prizesAfter = [&](int64_t gold) {
        recharge(play.world, client.hero(), gold);
        return lettersOfTheMorning(client, "百服充值排行");
    };
    EXPECT_EQ(prizesAfter(20000), 1);
    EXPECT_EQ(prizesAfter(6000), 0) << "too little to stand on it";
    recharge(play.world, client.hero(), 20000);
    client.heard<m_letter_send_toc>();
    shiftTime(nextMidnight() - unixTime() + 1);
    // No step has been made since midnight, so this payment is the first to touch the board on the
    // new day. It must close the old one first, not overwrite its entry.
    recharge(play.world, client.hero(), 6000);  // paid while he was away: it comes before his new day
    int prizes = 0;
    for (const auto& m : client.heard<m_letter_send_toc>()) prizes += m.letter.title == "百服充值排行";
    EXPECT_EQ(prizes, 1);
}

TEST(Feasts, OfTwoWhoPayTheSameTheFirstStandsHigher) {
    Play play({.others = 0, .ready = {"hero:1:80", "rival:2:80"}});
    Client hero(play, "hero"), rival(play, "rival");
    hero.send(m_gm_command_tos{.text = "newyear 1"});
    // rival pays first and a second passes, so the time decides between equal amounts and not the
    // id.
    for (Client* client : {&rival, &hero}) {
        recharge(play.world, client->hero(), 64800);
        shiftTime(1);
    }
    hero.send(m_yuan_dan_pay_rank_tos{});
    const auto told = hero.heard<m_yuan_dan_pay_rank_toc>();
    std::vector<std::string> names;
    for (const auto& payer : told.at(0).list) names.push_back(payer.role_name);
    // Skips the first name, who isn't one of the two, and compares the next two.
    const std::vector<std::string> first(names.begin() + 1, names.begin() + 3);
    EXPECT_EQ(first, (std::vector{rival.hero().name, hero.hero().name})) << "one paid more than both";
}

TEST(Feasts, OnlyACelebrationThatRanksItsSpendersWritesToThem) {
    for (const auto& [programme, letters] : {std::pair{"celebration 1", 0}, {"celebration 3", 1}}) {
        Play play({.others = 0, .ready = {"hero:1:80"}});
        Client client(play, "hero");
        play.world.setAge(40);
        client.send(m_gm_command_tos{.text = programme});
        play.world.count(client.hero(), "spend", 300000);
        int found = 0;
        // The board closes with the celebration and not with the day, so several mornings are
        // tried.
        for (int day = 0; day < 4; ++day) found += lettersOfTheMorning(client, "庆典消费排行");
        EXPECT_EQ(found, letters) << programme;
    }
}

TEST(Feasts, WhoWishedSharesWhatAllHaveReached) {
    constexpr int kCoin = 2000690;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.setAge(21);
    play.world.give(client.hero(), kCoin, 3);
    client.send(m_yuan_dan_xu_yuan_tos{.num = 3});
    // The first morning brings his share; the second, with no new wish, must not bring it again.
    EXPECT_EQ(lettersOfTheMorning(client, "新年许愿"), 1);
    EXPECT_EQ(lettersOfTheMorning(client, "新年许愿"), 0);
}

TEST(Feasts, WhoIsAwaySharesTheWishesOfHisDayNotOfALaterOne) {
    constexpr int kCoin = 2000690, kLastGift = 2000698;  // for four hundred: 385 are strangers'
    Play play({.others = 0, .ready = {"hero:1:80", "friend:2:80"}});
    play.world.setAge(21);
    Client other(play, "friend");
    const auto wish = [&](Client& c, int num) {
        play.world.give(c.hero(), kCoin, num);
        c.send(m_yuan_dan_xu_yuan_tos{.num = num});
    };
    // On this day 385 + 10 + 5 = 400 wishes are reached, just enough for the last gift.
    wish(other, 10);
    // The Client dies with the statement, so hero is gone right after his wish.
    wish(*std::make_unique<Client>(play, "hero"), 5);
    // Called only to let the night pass; the count isn't used.
    lettersOfTheMorning(other, "");
    // A single wish on the next day: if his share were reckoned by this day, the last gift would
    // be out of reach.
    wish(other, 1);
    Client hero(play, "hero");
    play.world.step();
    hero.send(m_letter_get_tos{});
    bool hasAll = false;
    const auto letters = hero.heard<m_letter_get_toc>().back().letters;
    for (const auto& letter : letters) {
        hero.send(m_letter_open_tos{.letter_id = letter.id, .table = letter.table});
        const auto gifts = hero.heard<m_letter_open_toc>().back().result.goods_list;
        hasAll |= std::ranges::count(gifts, kLastGift, &p_goods::typeid_) > 0;
    }
    EXPECT_TRUE(hasAll);
}

TEST(Feasts, TheMysteryShopClosesWithItsHoliday) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.gain(client.hero(), Money::Gold, 90000);
    // A reference, so it shows each change of his gold, which is how renews learns whether it was
    // paid for.
    const int64_t& gold = client.hero().account->role.attr.gold;
    const auto renews = [&] {
        const int64_t before = gold;
        client.send(m_shop_jieri_shenmi_tos{.type = 1});
        return gold < before;
    };
    const auto buys = [&](int id) {
        client.heard<m_shop_buy_toc>();
        client.send(m_shop_buy_tos{.shop_id = 7001, .buy_itemid = id, .buy_num = 1});
        return !client.heard<m_shop_buy_toc>().back().err_code;
    };
    client.send(m_gm_command_tos{.text = "holiday"});
    ASSERT_TRUE(renews());
    const auto stock = client.heard<m_shop_items_toc>().back();
    // Both lists run side by side: the first article with some left is looked for by amount and
    // named by the same position. If none has an amount, the first one is taken.
    const auto there = std::ranges::find_if(stock.amount_list, [](int left) { return left > 0; });
    const int id = there == stock.amount_list.end() ? stock.sale_list.front()
                                                    : stock.sale_list[size_t(there - stock.amount_list.begin())];
    EXPECT_TRUE(buys(id));
    client.send(m_gm_command_tos{.text = "holiday 0"});
    EXPECT_FALSE(renews());
    EXPECT_FALSE(buys(id));
}

TEST(Feasts, OnlyWhoFoughtTheNewYearsBeastReadsOfAReward) {
    constexpr int kLand = 10001, kRewards = 2;
    Play play({.others = 0, .ready = {"hunter:1:80", "idler:2:80"}});
    Client hunter(play, "hunter"), idler(play, "idler");
    hunter.send(m_gm_command_tos{.text = "nianshou"});
    play.world.moveTo(hunter.hero(), kLand, {30, 30});
    hunter.arrive();
    // Calls the hooks of a blow directly, which makes hunter one who fought without a real fight.
    // He was moved into the beast's land for it.
    for (auto& told : play.world.onBlow) told(hunter.hero(), true);
    // Drops the news of its coming, so that what is heard later is of its end.
    hunter.heard<m_yuan_dan_fb_event_toc>(), idler.heard<m_yuan_dan_fb_event_toc>();
    shiftTime(600);
    play.world.step();
    const auto told = hunter.heard<m_yuan_dan_fb_event_toc>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].state, kRewards);
    EXPECT_TRUE(idler.heard<m_yuan_dan_fb_event_toc>().empty());

    hunter.send(m_letter_get_tos{});
    const auto letters = hunter.heard<m_letter_get_toc>().at(0).letters;
    const auto prize = std::ranges::find(letters, "驱赶年兽", &p_letter_simple::title);
    ASSERT_NE(prize, letters.end());
    hunter.send(m_letter_open_tos{.letter_id = prize->id, .table = prize->table});
    const auto goods = hunter.heard<m_letter_open_toc>().at(0).result.goods_list;
    for (const int id : gameconfig::monsterVO[10001001]->DropShowId)
        EXPECT_TRUE(std::ranges::count(goods, id, &p_goods::typeid_)) << "its page shows " << id;
}

TEST(ThemeWeek, APrayerBringsWhatItPromisesAndTheFreeOneCallsUntilItIsSaid) {
    constexpr int kPrayer = 4, kFree = 1, kDear = 3, kMedal = 20000609;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "season theme"});
    const auto calls = [&] {
        shiftTime(1), Event::step(play.world);
        const auto told = client.heard<m_theme_reward_list_toc>();
        return !told.empty() && std::ranges::count(told.back().type_list, kPrayer);
    };
    EXPECT_TRUE(calls());
    client.send(m_theme_fetch_tos{.id = kPrayer, .type = kFree});
    EXPECT_GE(play.world.countItems(client.hero(), kMedal), 2);
    EXPECT_FALSE(calls());

    play.world.gain(client.hero(), Money::Gold, 40 * 10000);
    for (int i = 0; i < 40; ++i) client.send(m_theme_fetch_tos{.id = kPrayer, .type = kDear});
    EXPECT_GT(play.world.countItems(client.hero(), 22700102) + play.world.countItems(client.hero(), 21000127), 0)
        << "besides medals";
    // A hundred medals at least for each dear prayer, 4000 in all.
    EXPECT_GE(play.world.countItems(client.hero(), kMedal), 40 * 100);
}

TEST(Holidays, WhoeverPaysGetsWhatThePagesPromise) {
    constexpr int kTreasure = 2000351;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto pay = [&](int64_t gold) {
        const auto& attr = client.hero().account->role.attr;
        const auto before = attr.gold_bind;
        client.heard<m_letter_send_toc>();
        recharge(play.world, client.hero(), gold);
        int letters = 0;
        for (const auto& m : client.heard<m_letter_send_toc>()) letters += m.letter.title == "节日累计充值";
        return std::pair(attr.gold_bind - before, letters);
    };
    // Taken before the festival, as a measure: what the same payment brings anyway.
    const auto usual = pay(12800);
    client.send(m_gm_command_tos{.text = "season festival"});
    // The day's sum is 25600 by now, then 38400 with one letter, 51200 with none, and 251200 with
    // two: a letter comes when a payment crosses a tier, and one may cross several.
    EXPECT_EQ(pay(12800), std::pair(usual.first + 1680, 0)) << "the day counts from its morning on";
    EXPECT_EQ(pay(12800).second, 1);
    EXPECT_EQ(pay(12800).second, 0);
    EXPECT_EQ(pay(200000).second, 2);
    // Forty small payments, so that a treasure that needn't come with each has come at least once.
    for (int i = 0; i < 40; ++i) pay(600);
    EXPECT_GT(play.world.countItems(client.hero(), kTreasure), 0);
}

TEST(Holidays, WhatHeEarnsShowsWhileHeLooks) {
    constexpr size_t kHunts = 4;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "holiday 1"});
    client.heard<m_festival_lottery_toc>();
    // He asks for nothing from here on; both pages must tell him by themselves.
    recharge(play.world, client.hero(), 5000);
    const auto spins = client.heard<m_festival_lottery_toc>();
    ASSERT_FALSE(spins.empty());
    EXPECT_EQ(spins.back().times, 3 + 5);
    play.world.count(client.hero(), "hunt", 500);
    const auto dots = client.heard<m_festival_request_isreward_toc>();
    ASSERT_FALSE(dots.empty());
    EXPECT_TRUE(dots.back().reward1367.at(kHunts));
}

TEST(Flowers, WhoGetsMostAtAFairIsGivenTheTitleThatTheBoardShows) {
    constexpr int kCharm = 116, kWeek = 7;
    Play play({.others = 0, .ready = {"beauty:2:80"}});
    std::optional<Client> line(std::in_place, play, "beauty");
    // The hero's own row, or nothing if he isn't ranked. Places count from 1 and the list from 0.
    const auto ownRow = [&] {
        line->heard<m_ranking_list_toc>();
        line->send(m_ranking_list_tos{kCharm});
        const auto board = line->heard<m_ranking_list_toc>().at(0);
        return board.self_ranking ? board.ranking_list[size_t(board.self_ranking) - 1] : std::string();
    };
    EXPECT_EQ(ownRow(), "");
    // Enough to stand before the invented lovers too, since placeOf adds them to the place.
    play.world.count(line->hero(), "flowers", 12000);
    EXPECT_TRUE(ownRow().starts_with("1|beauty|")) << ownRow();
    EXPECT_NE(ownRow().find("|12000|" + std::to_string(Feasts::kCharmTitles[0]) + "|"), std::string::npos) << ownRow();
    line.reset();
    shiftTime(kWeek * 86400);
    line.emplace(play, "beauty");
    int titles = 0;
    // The letter may come at any step after the return, so each one is listened to until the title
    // is there.
    play.until([&] {
        for (const auto& m : line->heard<m_letter_send_toc>()) titles += m.letter.title == "魅力榜";
        return titles > 0;
    });
    EXPECT_EQ(ownRow(), "") << "the next fair has begun";
}

TEST(Flowers, AnAdmirerWithoutANameHearsThanksAndKissesAllTheSame) {
    constexpr int kNine = 20503001, kUnnamed = 2;
    Play play({.others = 0, .ready = {"giver:1:60", "beauty:2:60"}});
    Client giver(play, "giver"), beauty(play, "beauty");
    play.world.give(giver.hero(), kNine, 1, true);
    const auto& bag = giver.hero().account->goods;
    const auto roses = std::ranges::find(bag, kNine, &p_goods::typeid_);
    ASSERT_NE(roses, bag.end());
    // The second effect says under which guise he gives them: 2 is the admirer without a name, and
    // it comes back below as model.
    giver.send(m_item_use_tos{
        .itemid = roses->id, .usenum = 1, .effect_ids = {0, kUnnamed}, .extra_params = {beauty.hero().name}});
    const auto gifts = beauty.heard<m_jieri_kesmor_toc>();
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0].num, 9);
    EXPECT_EQ(gifts[0].model, kUnnamed);
    EXPECT_EQ(gifts[0].role_name, giver.hero().name);
    giver.heard<m_chat_in_pairs_toc>();
    // She thanks by the id that came with the gift, so the gift must carry it even from a giver
    // who isn't named.
    beauty.send(m_jieri_kesmor_hw_tos{gifts[0].role_id});
    const auto kisses = giver.heard<m_chat_in_pairs_toc>();
    ASSERT_EQ(kisses.size(), 1u);
    EXPECT_EQ(kisses[0].from_role_info.rolename, beauty.hero().name);
}

TEST(ComingBack, IsWelcomeByHowLongHeWasAway) {
    constexpr int kAfterAWeek = 2094, kAfterTwo = 2098;
    // Three days are too few for a welcome, eight bring the button of a week and sixteen that of
    // two.
    for (const auto& [days, button] : {std::pair{3, 0}, {8, kAfterAWeek}, {16, kAfterTwo}}) {
        Play play({.others = 0, .ready = {"hero:1:80"}});
        std::optional<Client> line(std::in_place, play, "hero");
        line.reset();
        shiftTime(int64_t(days) * 86400);
        line.emplace(play, "hero");
        int shows = 0;
        for (const auto& m : line->heard<m_icon_switch_toc>())
            if (m.op_type && (m.icon_id == kAfterAWeek || m.icon_id == kAfterTwo)) shows = m.icon_id;
        EXPECT_EQ(shows, button) << days;
    }
}

TEST(ComingBack, AWeekLongEachGiftIsTakenOnceAndThenItsButtonGoes) {
    constexpr int kButton = 2094, kGift = 1, kDays = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.until([&] { return play.world.counted(client.hero(), "login") > 0; });
    client.send(m_gm_command_tos{.text = "gone 7"});
    const auto button = [&] {
        // -1 means that no message spoke of the button, which fits neither on nor off, so the
        // checks below also need it to be told.
        int shows = -1;
        for (const auto& m : client.heard<m_icon_switch_toc>())
            if (m.icon_id == kButton) shows = m.op_type;
        return shows;
    };
    const auto take = [&](int tag, int key) {
        client.heard<m_role_return_reward_toc>();
        client.send(m_role_return_reward_tos{.tag_id = tag, .key = key});
        return !client.heard<m_role_return_reward_toc>().at(0).err_code;
    };
    EXPECT_EQ(button(), 1);
    // The gift is taken once, and not under another key either; the first day's gift is due, the
    // second's not yet.
    for (const auto& [tag, key, may] :
         {std::tuple{kGift, 0, true}, {kGift, 0, false}, {kGift, 1, false}, {kDays, 1, true}, {kDays, 2, false}})
        EXPECT_EQ(take(tag, key), may) << tag << " " << key;
    // Six midnights leave the button on, the seventh puts it out.
    for (int day = 1; day <= 7; ++day) {
        shiftTime(nextMidnight() - unixTime() + 1);
        client.heard<m_icon_switch_toc>();
        play.world.step();
        EXPECT_EQ(button(), day < 7) << day;
    }
    EXPECT_FALSE(take(kDays, 2)) << "it is over";
}

TEST(ComingBack, AfterAWeekHeIsCalledSoForSevenDays) {
    constexpr int kGift = 1, kTitle = 2200078;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "gone 7"});
    client.send(m_role_return_reward_tos{.tag_id = kGift});
    const auto& goods = client.hero().account->goods;
    // The title comes as a card in the bag and has to be used before it is his.
    const auto card = std::ranges::find(goods, kTitle, &p_goods::typeid_);
    ASSERT_NE(card, goods.end());
    client.send(m_item_use_tos{.itemid = card->id, .usenum = 1});
    // The first round looks at once, the second after seven days and a second, when the title must
    // be gone.
    for (const bool isHis : {true, false}) {
        client.send(m_title_get_role_titles_tos{});
        const auto titles = client.heard<m_title_get_role_titles_toc>().back().titles;
        EXPECT_EQ(std::ranges::count(titles, kTitle, &p_title::id) > 0, isHis);
        shiftTime(7 * 86400 + 1);
    }
}

TEST(ComingBack, AfterAMonthTheGiftsThatAreShownAreInTheBag) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    std::optional<Client> line(std::in_place, play, "hero");
    Client& client = *line;
    play.until([&] { return play.world.counted(client.hero(), "login") > 0; });
    std::map<int, int64_t> had, wanted;
    const auto count = [&](int id) { return play.world.countItems(client.hero(), id); };
    client.send(m_regression_denglu_info_tos{});
    EXPECT_TRUE(client.heard<m_regression_denglu_info_toc>().at(0).list.empty()) << "he was never away";
    for (const int id : {21000116, 20000702, 22700101}) had[id] = count(id);
    client.send(m_gm_command_tos{.text = "gone 30"});
    client.send(m_regression_denglu_info_tos{});
    const auto shown = client.heard<m_regression_denglu_info_toc>().at(0);
    // The same article may be in several gifts, so the numbers are added up by article.
    for (const auto& gift : shown.list)
        for (const auto& item : gift.list) wanted[item.type_id] += item.num;
    EXPECT_EQ(wanted.size(), had.size());
    for (const auto& [id, num] : wanted) EXPECT_EQ(count(id) - had[id], num) << id;
    line.reset();
    line.emplace(play, "hero");
    const auto first = line->heard<m_icon_list_toc>().at(0);
    EXPECT_TRUE(std::ranges::count(first.icon_list, 2098)) << "else his window would close when the line breaks";
}

TEST(SigningIn, SeveralDaysOfAMonthBringGiftsOfTheirOwn) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto take = [&] {
        client.heard<m_sign_in_reward_toc>();
        client.send(m_sign_in_reward_tos{});
        const auto answer = client.heard<m_sign_in_reward_toc>().at(0);
        return answer.err_code ? 0 : answer.reward_id;
    };
    const auto signedIn = [&] {
        client.heard<m_sign_in_info_toc>();
        client.send(m_sign_in_info_tos{});
        return client.heard<m_sign_in_info_toc>().at(0);
    };
    // By local time, in which the test goes forward to the first of a month, so that the days
    // signed are 1 to 5.
    const auto dayOfMonth = [] {
        const std::time_t now = std::time_t(unixTime());
        return std::localtime(&now)->tm_mday;
    };
    while (dayOfMonth() != 1) shiftTime(86400);
    // The gifts fall on the second and the fifth day signed. He signs twice each day: if both
    // counted, the gift of 2 would come on the first.
    for (const int gift : {0, 2, 0, 0, 5}) {
        client.send(m_sign_in_op_tos{});
        client.send(m_sign_in_op_tos{});  // once a day
        EXPECT_EQ(take(), gift) << dayOfMonth();
        shiftTime(86400);
    }
    EXPECT_EQ(signedIn().checks, (std::vector<int32_t>{1, 2, 3, 4, 5}));
    while (dayOfMonth() != 1) shiftTime(86400);
    // The new month begins with an empty page, but the days signed in all stay at 5.
    EXPECT_TRUE(signedIn().checks.empty() && !signedIn().reward_id && signedIn().days == 5);
}

TEST(OnlineGifts, ComeOneAfterTheOtherToWhoNamesNone) {
    constexpr int kList = 1, kClaim = 2;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "online 60"});
    const auto due = [&] {
        client.heard<m_online_reward_toc>();
        client.send(m_online_reward_tos{.op_type = kList});
        return std::ranges::count(client.heard<m_online_reward_toc>().at(0).list, 1, &p_online_reward::status);
    };
    const auto before = due();
    ASSERT_GT(before, 1);
    // Each claim names no gift and lowers the number due by one. The loop goes down to 0 to try
    // one claim more than there are gifts.
    for (auto left = before; left >= 0; --left) {
        EXPECT_EQ(due(), left);
        client.send(m_online_reward_tos{.op_type = kClaim});
        EXPECT_EQ(client.heard<m_online_reward_toc>().at(0).err_code == 0, left > 0);
    }
}

TEST(Retrieve, ListsWhatWasOpenToHimOnThatDay) {
    constexpr int kSouls = 5, kWings = 11, kBossOfReborn = 27;  // souls from the sixth day on, wings from the second
    Play play({.others = 0, .ready = {"hero:1:100"}});
    Client client(play, "hero");
    play.world.setAge(3);
    client.send(m_retrieve_info_tos{});
    const auto told = client.heard<m_retrieve_info_toc>();
    std::map<int, int> days;
    for (const auto& day : told.at(0).list)
        for (const auto& missed : day.list) ++days[missed.type];
    // Of the days before the third only one had wings open; souls and the boss had none.
    EXPECT_EQ(days[kWings], 1);
    EXPECT_EQ(days[kSouls], 0);
    EXPECT_EQ(days[kBossOfReborn], 0);
}

TEST(BoughtBack, WhatWasMissedBringsWhatTheHallShows) {
    constexpr int kErrand = 2, kAltar = 3, kOnce = 2, kPills = 23500601;
    Play play({.others = 0, .ready = {"hero:1:90"}});
    Client client(play, "hero");
    play.world.gain(client.hero(), Money::Gold, 10000);
    client.send(m_retrieve_info_tos{});
    const int week = client.heard<m_retrieve_info_toc>().at(0).list.at(0).week;
    // The altar brings 20000000 experience and no pills, the errand 2000000 and 50 pills; both are
    // measured as growth.
    for (const auto& [type, exp, pills] : {std::tuple{kAltar, 20000000, 0}, {kErrand, 2000000, 50}}) {
        const auto before = client.hero().account->role.attr.exp;
        const auto had = play.world.countItems(client.hero(), kPills);
        client.send(m_retrieve_reward_tos{.week = week, .type = type, .id = type, .buy_type = kOnce, .num = 1});
        EXPECT_EQ(client.hero().account->role.attr.exp - before, exp) << type;
        EXPECT_EQ(play.world.countItems(client.hero(), kPills) - had, pills) << type;
    }
}

TEST(AdvancementGoals, AStageIsRewardedOnceInWhicheverTime) {
    constexpr int kThirdOfMounts = 703;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    const auto wish = [&](const char* text) { client.send(m_gm_command_tos{.text = text}); };
    const auto take = [&] {
        client.heard<m_upgrade_activity_fetch_toc>();
        client.send(m_upgrade_activity_fetch_tos{.id = kThirdOfMounts});
        return !client.heard<m_upgrade_activity_fetch_toc>().at(0).err_code;
    };
    // He reaches the stage before the season is on, so only the season decides about the first two
    // claims.
    wish("order 124 9");
    wish("season ascent 0");
    EXPECT_FALSE(take()) << "it is not on";
    wish("season ascent");
    EXPECT_TRUE(take());
    EXPECT_FALSE(take());
    // Forty days later it is a new run, yet the claim of the former one must still hold.
    shiftTime(40 * 86400);
    wish("season ascent");
    EXPECT_FALSE(take()) << "it was taken the last time";
}

TEST(OpeningDays, APackageBringsManyTimesAsMuchOnce) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    play.world.setAge(2);
    client.send(m_gm_command_tos{.text = "opening"});
    const auto bound = [&] { return client.hero().account->role.attr.gold_bind; };
    const auto pay = [&](int64_t gold) {
        const auto before = bound();
        recharge(play.world, client.hero(), gold);
        return bound() - before;
    };
    const auto first = pay(3000), second = pay(3000);
    // Both payments bring whatever is usual; the first alone has the package on top, 2 * 3000 =
    // 6000 of bound gold.
    EXPECT_EQ(first - second, 2 * 3000);
    client.heard<m_open_server_act_rebate_toc>();
    client.send(m_open_server_act_rebate_tos{});
    const auto list = client.heard<m_open_server_act_rebate_toc>().at(0).list;
    const auto used = std::ranges::find(list, 3000, &p_open_server_rebate::pay_gold);
    ASSERT_NE(used, list.end());
    EXPECT_EQ(used->use_num, used->cfg_num);
}

}  // namespace
