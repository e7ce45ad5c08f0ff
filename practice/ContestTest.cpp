/*
 * Plays whole evenings of the contests between guilds, servers and single fighters against a
 * simulated world, and reads what the clients are told. A test builds a Play, logs clients in,
 * grants wishes through chat commands and then sends the requests a real client would send. Time
 * moves by shiftTime followed by a step of the world. Reading messages takes them out of the
 * client's store, so many tests read once before an action to see afterwards what it alone has
 * brought. Broken lines are played by ending a Client's scope or by leaving with its session.
 */
#include <set>

#include "gameconfig/buffVO.h"
#include "gameconfig/cross_yabiao_camp.h"
#include "gameconfig/csfamilyboss.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Dice.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Rivals.h"
#include "practice/Scores.h"
#include "practice/Talents.h"
#include "practice/TestPlay.h"
#include "proto/chat.h"
#include "proto/crossclimb.h"
#include "proto/crossescort.h"
#include "proto/crossfight.h"
#include "proto/crossgvg.h"
#include "proto/crosslol.h"
#include "proto/crossmagic.h"
#include "proto/crossrank.h"
#include "proto/crossserver.h"
#include "proto/crossteam.h"
#include "proto/dungeon.h"
#include "proto/family.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/letter.h"
#include "proto/map.h"
#include "proto/ranking.h"
#include "proto/role.h"
#include "proto/siege.h"
#include "proto/team.h"
#include "proto/yunsong.h"
#include "proto/zhumo.h"

namespace {

/// One of them fights for all, by the door that contests of all servers share.
struct Contest {
    // Nothing begins here; the event starts with the first attempt to enter.
    Contest(Client& c, int event, int map) : client(c), id(event), field(map) {}
    // Ends the event even when an ASSERT leaves the test early. It needs the client's world, so a
    // Contest has to be declared after its Client.
    ~Contest() { Event::end(client.play.world, id); }
    // An event that already runs is joined and not begun again, which lets several clients share
    // one. A refusal leaves the event running, so tests that need a fresh one end it by hand.
    bool enter() const {
        if (!Event::endOf(client.play.world, id)) Event::begin(client.play.world, id);
        client.send(m_cross_server_enter_tos{.map_id = field});
        client.arrive();
        return client.hero().map->id == field;
    }
    // Takes the hero out while the event goes on, so that he can come back to it.
    void leave() const {
        client.send(m_cross_server_quit_tos{.map_id = field});
        client.arrive();
    }
    Client& client;
    int id, field;
};

TEST(Castle, ItsOfficesFollowTheLeadAlsoToWhoIsAway) {
    constexpr int kLord = 1019, kRenameCard = 1261320;
    Play play({.others = 0, .ready = {"first:1:84", "second:2:84"}});
    Client first(play, "first");
    // The second client lives only in the inner block. Its hero is away when the lead passes to
    // him, and his number is all that is needed for it.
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
    // Measures what the request paid by the change of his bound gold, so a refusal shows as 0.
    const auto salary = [](Client& client) {
        constexpr int kSalary = 9;
        const int64_t& gold = client.hero().account->role.attr.gold_bind;
        const int64_t before = gold;
        client.send(m_siege_operate_tos{.type = kSalary});
        return gold - before;
    };
    first.send(m_gm_command_tos{.text = "king"});
    EXPECT_GT(salary(first), 0);
    // He wears the lord's title before the lead passes on, so that its loss can be seen in his
    // power afterwards.
    first.send(m_title_load_title_tos{.id = kLord});
    EXPECT_TRUE(isLord(first));
    EXPECT_TRUE(first.hero().isKing);
    const int64_t power = first.hero().account->role.fight.combat_power;
    // Clears the earlier news, so that the message read next stems from the change of the lead.
    first.heard<m_siege_info_toc>();
    first.send(m_family_set_owner_tos{.role_id = heir});
    const auto told = first.heard<m_siege_info_toc>();
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told.back().king_id, heir);
    EXPECT_FALSE(isLord(first));
    // The card pays for the rename. The former lord hears of the siege again, although he rules no
    // longer.
    play.world.give(first.hero(), kRenameCard, 1);
    first.send(m_role2_rename_tos{.new_name = "新名"});
    EXPECT_FALSE(first.heard<m_siege_info_toc>().empty()) << "the statues bear the names of today";
    // The title comes off in the course of the world's steps and not within the request, hence the
    // wait. The power is compared after it.
    play.until([&] { return first.hero().account->role.base.cur_title.empty(); });
    EXPECT_LT(first.hero().account->role.fight.combat_power, power);

    // The heir finds the office when he logs in. His salary is still 0, for the city pays once a
    // day whoever holds the office, and his predecessor has had it.
    Client second(play, "second");
    EXPECT_TRUE(isLord(second));
    EXPECT_EQ(salary(second), 0) << "the city has paid its lord today";
    shiftTime(86400);
    EXPECT_GT(salary(second), 0);
    // The former lord's leaving changes nothing for the heir; the end of the guild itself takes
    // the office away.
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
    // Sends one siege request and yields the reason for its refusal; an empty text means that it
    // was granted. Older answers are cleared first, so the first one read is the one to this
    // request.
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
    // A copy, because the stone in the bag is compared with it after the attempt to use it.
    const p_goods stone = *std::ranges::find(goods, kStone, &p_goods::typeid_);

    wishHour(12);
    // The siege stone before the hour of the siege: it is refused, and the uses left in it stay
    // the same.
    first.send(m_item_use_tos{.itemid = stone.id, .usenum = 1, .effect_ids = {kSiege, 30, 46}});
    EXPECT_EQ(first.heard<m_common_error_toc>().at(0).error_str, "攻城战尚未开始");
    EXPECT_EQ(std::ranges::find(goods, kStone, &p_goods::typeid_)->current_endurance, stone.current_endurance);
    // At 17 the sign-up is over, and both tokens are still there after the refusal.
    wishHour(17);
    EXPECT_NE(ask(first, kSignUp), "") << "too late today";
    EXPECT_EQ(play.world.countItems(hero, kToken), 2);
    wishHour(12);
    // The first request takes one token of two. The second is refused and takes none, so one is
    // left.
    EXPECT_EQ(ask(first, kSignUp), "");
    EXPECT_EQ(ask(first, kSignUp), "你的行会已经报名");
    EXPECT_EQ(play.world.countItems(hero, kToken), 1);

    ASSERT_TRUE(Event::begin(play.world, kEvent));
    EXPECT_EQ(first.countHeard({m_siege_operate_toc::kKey}), 1u) << "he is called";
    // Neither the door nor the way over the map lets in a guild that hasn't signed up; after both
    // he still stands in the city.
    EXPECT_EQ(ask(second, kEnter), "你的行会没有报名");
    second.send(m_map_transfer_tos{.map_id = kSiege, .tx = 30, .ty = 46});
    EXPECT_EQ(second.hero().map->id, kCity);
    EXPECT_EQ(ask(first, kEnter), "");
    first.arrive();
    ASSERT_EQ(hero.map->id, kSiege);

    // he fells the statue, and with his guild the field is closed to him
    Beast& statue = hero.map->beasts.at(0);
    // A wound as great as its health fells the statue in one blow. The siege is then ended by
    // hand, which sends him to the city and names him as king.
    play.world.wound(hero, statue, statue.hp, {});
    Event::end(play.world, kEvent);
    EXPECT_EQ(hero.map->id, kCity);
    EXPECT_EQ(first.heard<m_siege_result_toc>().at(0).king_name, hero.name);
    first.arrive();
    // His guild holds the city now, so it enters the next siege without a sign-up, and the one
    // token stays.
    EXPECT_EQ(ask(first, kSignUp), "你的行会是守城方，无需报名");
    EXPECT_EQ(play.world.countItems(hero, kToken), 1);
    ASSERT_TRUE(Event::begin(play.world, kEvent));
    EXPECT_EQ(ask(first, kEnter), "");
    first.arrive();
    // Dissolving the guild in mid-siege drives him off the field, though not within the request
    // itself, so the test waits until he is in the city.
    first.send(m_family_dismiss_tos{});
    play.until([&] { return hero.map->id == kCity; });
    // Both stores are emptied before the end, so what follows belongs to this second siege: no
    // result, and one letter for having fought.
    second.heard<m_siege_result_toc>();
    first.heard<m_letter_send_toc>();
    Event::end(play.world, kEvent);
    EXPECT_TRUE(second.heard<m_siege_result_toc>().empty()) << "nobody has won it";
    const auto letters = first.heard<m_letter_send_toc>();
    ASSERT_EQ(letters.size(), 1u) << "but he has fought";
    EXPECT_EQ(letters[0].letter.title, "攻城战");
}

// Here the wish names a guild without the rank 1 of the other tests, so the hero is no leader and
// sends no sign-up himself.
TEST(Castle, WhoFollowsSomebodyElseIsSignedUpByHimAndReadsIt) {
    constexpr int kEvent = 2, kEnter = 6;
    Play play({.others = 0, .ready = {"hero:1:84", "late:1:84"}});
    Client client(play, "hero"), late(play, "late");
    const auto isTold = [](Client& who) {
        return std::ranges::any_of(who.heard<m_common_error_toc>(), [](const auto& m) {
            return m.error_str.find("已报名今晚的攻城战") != std::string::npos;
        });
    };
    // The lambda keeps `told` between its calls, because isTold empties the store: a message seen
    // in one step would be gone in the next.
    const auto awaits = [&](Client& who) { play.until([&, told = false]() mutable { return told |= isTold(who); }); };
    // Lets the given seconds go by on the world's clock, for the checks that something does not
    // happen.
    const auto passes = [&](double seconds) { play.until([&, end = now() + seconds] { return now() > end; }); };
    client.send(m_gm_command_tos{.text = "hour 12"});
    client.send(m_gm_command_tos{.text = "guild 青龙阁 6"});
    awaits(client);
    // He gets in although he has sent no sign-up: the one made for his guild counts.
    ASSERT_TRUE(Event::begin(play.world, kEvent));
    client.send(m_siege_operate_tos{.type = kEnter});
    EXPECT_EQ(client.heard<m_siege_operate_toc>().back().reason, "");
    // who joins now reads of the next siege, once its day has come
    late.send(m_gm_command_tos{.text = "guild 青龙阁 6"});
    passes(3);
    Event::end(play.world, kEvent);
    passes(3);
    // Neither the siege under way nor its end tells the newcomer of a sign-up. The early hour
    // wished for next brings the new day, and with it the message.
    EXPECT_FALSE(isTold(late));
    late.send(m_gm_command_tos{.text = "hour 1"});
    awaits(late);
}

// Two runs on one accounts file: the first fells the statue and stops, the second shows whether
// that still counts.
TEST(Castle, ASiegeThatAStopOfTheServerInterruptsGoesOnWithWhoComesBack) {
    constexpr int kEvent = 2, kSignUp = 1, kEnter = 6, kToken = 2160001, kSiege = 10531;
    // The process number in the name keeps test runs side by side from sharing a file.
    const std::string file = testing::TempDir() + "siege-" + std::to_string(getpid()) + ".accounts";
    const auto enter = [](Client& client) {
        client.send(m_siege_operate_tos{.type = kEnter});
        client.arrive();
        return client.hero().map->id == kSiege;
    };
    // In the first round the siege is still to be resumed when the hero returns; in the second a
    // new one has begun before he does.
    for (const bool comesBack : {true, false}) {
        std::remove(file.c_str());
        const Options options{.others = 0, .accountsFile = file};
        {
            Options first = options;
            // The heroes are made in the first Play alone; the second finds them in the file.
            first.ready = {"hero:1:84", "other:2:84"};
            Play play(first);
            Client client(play, "hero");
            for (const char* wish : {"guild 青山不改 6 1", "hour 12"}) client.send(m_gm_command_tos{.text = wish});
            play.world.give(client.hero(), kToken, 1);
            client.send(m_siege_operate_tos{.type = kSignUp});
            EXPECT_EQ(client.heard<m_siege_query_toc>().size(), 1u) << "whoever reads the list sees them come";
            ASSERT_TRUE(Event::begin(play.world, kEvent));
            ASSERT_TRUE(enter(client));
            Beast& statue = client.hero().map->beasts.at(0);
            play.world.wound(client.hero(), statue, statue.hp, {});
            // Two seconds pass and the world takes a step before the end of the block stops the
            // server.
            shiftTime(2), play.world.step();
        }
        Play play(options);
        // Somebody who isn't fighting logs in first, to show that a login alone doesn't bring the
        // siege back.
        const Client other(play, "other");
        EXPECT_FALSE(Event::endOf(play.world, kEvent)) << "nobody is there who fights";
        if (!comesBack) ASSERT_TRUE(Event::begin(play.world, kEvent));  // the next evening
        Client client(play, "hero");
        // At least a minute is left for him, and he enters although this Play has seen neither
        // token nor sign-up of his.
        EXPECT_GE(Event::endOf(play.world, kEvent), unixTime() + 60);
        EXPECT_TRUE(enter(client)) << "they have paid";
        client.heard<m_siege_result_toc>();
        Event::end(play.world, kEvent);
        // Compares two truths. If he came back to the same siege, he has to be king; if a new one
        // had begun, the statue he felled earlier must not make him so.
        EXPECT_EQ(client.heard<m_siege_result_toc>().at(0).king_name == client.hero().name, comesBack)
            << "the statue stays whose it was";
    }
    std::remove(file.c_str());
}

// The guild is dissolved after it has felled the statue but before the siege ends. The result then
// has to name the guild of the old lord.
TEST(Castle, WhatAGuildHeldThatEndsIsTheLordsAgain) {
    constexpr int kEvent = 2, kSignUp = 1, kEnter = 6, kToken = 2160001;
    Play play({.others = 0, .ready = {"hero:1:84"}});
    Client client(play, "hero");
    for (const char* wish : {"guild 青山不改 6 1", "hour 12"}) client.send(m_gm_command_tos{.text = wish});
    play.world.give(client.hero(), kToken, 1);
    client.send(m_siege_operate_tos{.type = kSignUp});
    ASSERT_TRUE(Event::begin(play.world, kEvent));
    client.send(m_siege_operate_tos{.type = kEnter});
    client.arrive();
    Beast& statue = client.hero().map->beasts.at(0);
    play.world.wound(client.hero(), statue, statue.hp, {});
    client.send(m_family_dismiss_tos{});
    play.until([&] { return client.hero().map->id == kCity; });
    // Removes older results, so that the first one read is that of the ending siege.
    client.heard<m_siege_result_toc>();
    Event::end(play.world, kEvent);
    EXPECT_EQ(client.heard<m_siege_result_toc>().at(0).king_family_name, "听雪楼");
}

// Checks the statues against the board of the strongest, then a worship and its repetition on the
// same day.
TEST(Castle, TheFirstOfEachClassStandsThereAndWorshipPaysAsItsWindowTells) {
    constexpr int kStrongest = 101, kLord = 1, kAlways = 22800102;
    Play play({.others = 0, .ready = {"hero:1:84"}});
    Client client(play, "hero");
    const auto statues = client.heard<m_ranking_statue_toc>().back().info;
    ASSERT_EQ(statues.size(), 3u);
    client.send(m_ranking_list_tos{.rank_key = kStrongest});
    const auto board = client.heard<m_ranking_list_toc>().at(0).ranking_list;
    // The rows of the board are texts with the name of the class in them and the number of the
    // role after the last bar. The first row of a class is its best, and that number has to be the
    // statue's.
    for (const p_statue& statue : statues) {
        const std::string name = statue.category == 1 ? "战士" : statue.category == 2 ? "法师" : "道士";
        const auto first = std::ranges::find_if(board, [&](auto& row) { return row.find(name) != row.npos; });
        EXPECT_TRUE(first->ends_with("|" + std::to_string(statue.role_id))) << *first;
    }

    // The prize may be money of four kinds or one of five items. Their sum grows whichever it is,
    // so the test doesn't depend on luck.
    const auto wealth = [&] {
        const auto& attr = client.hero().account->role.attr;
        int64_t all = attr.silver + attr.silver_bind + attr.gold + attr.gold_bind;
        for (const int prize : {21000127, 21000117, 21000137, 22700101, 22700102})
            all += play.world.countItems(client.hero(), prize);
        return all;
    };
    const int64_t before = wealth(), pills = play.world.countItems(client.hero(), kAlways);
    // The first worship succeeds and the second is refused. The count of pills is the same after
    // both: one more than before, not two.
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
    // Looks for a guild of the level that hunts with a place left; a full one could not take him.
    const auto open = std::ranges::find_if(all, [&](const p_family_row& guild) {
        return guild.level == kHunts && guild.cur_members < Guilds::places(*Guilds::find(play.world, guild.id));
    });
    ASSERT_NE(open, all.end());
    client.send(m_family_request_tos{.family_id = open->id});
    // The request is answered by the guild in its own time, so the test waits for his guild number
    // to change.
    play.until([&] { return client.hero().account->role.base.family_id == open->id; });
    const Guild& own = *Guilds::of(play.world, client.hero());
    // The list of names has to be as long as the size that the guild reports, with the newcomer in
    // it.
    EXPECT_EQ(int(own.members.size()), Guilds::size(own)) << "he can read the names of all";
}

TEST(GuildHunt, ATeamsTaskOutlastsABrokenLine) {
    Play play({.others = 0, .ready = {"first:1:84:1", "second:2:84:1"}});
    Client second(play, "second");
    // Reads the latest news of the task; no news counts as no task.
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
        // Once seen, the task is remembered, since a later read would find the store empty.
        play.until([&] { return isTold = isTold || hasTask(second); });
    }
    // The first line ended with the block above. The second member stayed, so the team lives on,
    // and its leader finds the task again at his login.
    Client back(play, "first");
    EXPECT_TRUE(hasTask(back));
}

TEST(SupplyCart, MidnightBringsItsRunsBackToWhoStandsStill) {
    constexpr int kSetOut = 1;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    // Rebirth, guild, contribution and bound gold are given beforehand, so that the cart can set
    // out.
    for (const char* wish : {"set grade 1", "guild 青山不改 6 1", "set family_contribute 500", "bgold 100"})
        client.send(m_gm_command_tos{.text = wish});
    client.send(m_family_yabiao_do_tos{.type = kSetOut});
    client.arrive();
    shiftTime(301), play.world.step();  // it turns back, and nothing is told of it any more
    // The runs left after this one has been used; midnight must bring exactly one back.
    const int left = client.heard<m_family_yabiao_info_toc>().back().remain_times;
    // Goes to one second past midnight. The client sends no request in between, so the message has
    // to come by itself.
    shiftTime(nextMidnight() - unixTime() + 1), play.world.step();
    const auto told = client.heard<m_family_yabiao_info_toc>();
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told.back().remain_times, left + 1);
}

TEST(SupplyCart, WaitsForItsGuardThoughTheServerSleepsAndForHisClaim) {
    constexpr int kSetOut = 1;
    const std::string file = testing::TempDir() + "cart-" + std::to_string(getpid()) + ".accounts";
    std::remove(file.c_str());
    // The first round sends the cart off and stops the server, the second starts from the file and
    // looks at the same cart.
    for (const bool hasSlept : {false, true}) {
        Options options{.others = 0, .accountsFile = file};
        if (!hasSlept) options.ready = {"hero:1:80"};
        Play play(options);
        Client client(play, "hero");
        if (!hasSlept) {
            for (const char* wish : {"set grade 1", "guild 青山不改 6 1", "set family_contribute 500", "bgold 100"})
                client.send(m_gm_command_tos{.text = wish});
            client.send(m_family_yabiao_do_tos{.type = kSetOut});
            client.arrive();
        }
        const auto told = client.heard<m_family_yabiao_info_toc>().back();
        EXPECT_GT(told.end_time, unixTime() + 250) << hasSlept;
        // The line is cut before 400 seconds pass. The cart of the test above had turned back
        // after 301, so a clock that ran on without its guard would leave nothing of the 250
        // expected here.
        if (!hasSlept) play.world.leave(client.session), shiftTime(400);
    }
    std::remove(file.c_str());
}

// Follows one guild through a week: a win, a defeat, a battle without it, the league, and then a
// new week in which it may begin again.
TEST(GuildWar, AWeekHasOneSignUpOneDefeatAndEachRewardOnce) {
    constexpr int64_t kWeek = 7 * 86400;
    constexpr int kTheirHall = 30000905;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    const Contest war(client, 76, 300009);
    const auto bracket = [&] {
        client.send(m_cross_familylol_fight_tos{});
        return client.heard<m_cross_familylol_fight_toc>().back();
    };
    // Asks for both kinds of reward and counts those paid, so the result lies between 0 and 2.
    const auto claims = [&] {
        int paid = 0;
        for (const int type : {1, 2}) {
            client.send(m_cross_familylol_reward_tos{.type = type});
            paid += client.heard<m_cross_familylol_reward_toc>().back().err_code == 0;
        }
        return paid;
    };
    // A win is played by telling the world's listeners that the enemy hall fell. For a defeat
    // everything but that hall is brought down to 1 health, so his side has less left when time
    // runs out.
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
    // The refused attempt has begun the event all the same. It ends here, so that the next battle
    // starts after the sign-up.
    Event::end(play.world, war.id);
    client.send(m_cross_familylol_apply_tos{});
    EXPECT_EQ(bracket().round_1.at(0), "听雪楼");
    EXPECT_EQ(claims(), 0);
    const auto lastLetter = [&] { return client.heard<m_letter_send_toc>().back().letter.title; };
    // After the win the guild stands in the second round, and both rewards can be fetched once.
    fight(true);
    EXPECT_EQ(lastLetter(), "跨服行会争霸赛下轮预告");
    EXPECT_EQ(bracket().round_2.at(0), "听雪楼");
    EXPECT_EQ(claims(), 2);
    // The defeat keeps the guild out of the third round and brings no second pair of rewards.
    fight(false);
    EXPECT_NE(bracket().round_3.at(0), "听雪楼");
    EXPECT_EQ(claims(), 0) << "they come once a week";
    EXPECT_FALSE(war.enter()) << "his guild is out";
    Event::end(play.world, war.id);
    EXPECT_FALSE(bracket().round_4.empty()) << "the others go on";
    // A battle passes without him and brings the letter about the league; the league then takes
    // his guild in despite its defeat.
    Event::begin(play.world, war.id), Event::end(play.world, war.id);
    EXPECT_EQ(lastLetter(), "跨服争霸赛周日联赛预告");
    fight(true);
    EXPECT_EQ(lastLetter(), "跨服行会争霸赛联赛奖励");
    EXPECT_FALSE(war.enter()) << "a week has one league";
    Event::end(play.world, war.id);
    // Seven days later the bracket is empty, and sign-up, battle and both rewards are open to the
    // guild anew.
    shiftTime(kWeek);
    EXPECT_TRUE(bracket().round_1.empty());
    client.send(m_cross_familylol_apply_tos{});
    fight(true);
    EXPECT_EQ(claims(), 2);
}

TEST(GuildWar, ALateGuildWaitsABlessingEndsWithTheBattleAndNoRewardIsLost) {
    constexpr int64_t kWeek = 7 * 86400;
    constexpr int kTheirHall = 30000905, kLord = 30000904;
    Play play({.others = 0, .ready = {"hero:1:126:1", "rival:2:126:1"}});
    Client hero(play, "hero"), rival(play, "rival");
    hero.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    rival.send(m_gm_command_tos{.text = "guild 风云阁 6 1"});
    const auto signsUp = [](Client& leader) {
        leader.send(m_cross_familylol_apply_tos{});
        return leader.heard<m_cross_familylol_apply_toc>().back().err_code == 0;
    };
    // Adds up the attack that his buffs lend him, so 0 means that the blessing is gone.
    const auto blessing = [&] { return hero.hero().buffed([](const buffVORow& b) { return b.attack_rate; }); };
    // Passes a kill to the listeners directly; no beast has to be fought down for it.
    const auto fell = [&](int typeId) {
        for (auto& told : play.world.onKill) told(hero.hero(), typeId);
    };
    const Contest war(hero, 76, 300009);
    // One full battle from sign-up to victory, used in two weeks. The blessing comes with the fall
    // of the lord and is gone once the event has ended.
    const auto win = [&] {
        ASSERT_TRUE(signsUp(hero));
        ASSERT_TRUE(war.enter());
        fell(kLord);
        EXPECT_EQ(blessing(), 3000) << "as its rules promise";
        fell(kTheirHall);
        Event::end(play.world, war.id);
        hero.arrive();
        EXPECT_EQ(blessing(), 0);
    };
    win();
    // The other guild has waited until the first round was fought, and its sign-up for this week
    // is refused.
    EXPECT_FALSE(signsUp(rival)) << "the first round is over";
    shiftTime(kWeek);
    win();
    hero.send(m_letter_get_tos{});
    // Both wins went without a claim. Two letters are those of the first week, one for each rank;
    // the rewards of the second week can still be fetched and are not sent.
    EXPECT_EQ(std::ranges::count(hero.heard<m_letter_get_toc>().back().letters, "跨服争霸赛", &p_letter_simple::title),
              2)
        << "what he did not fetch last week, of both ranks";
}

TEST(GuildWar, OneGuildsDefeatIsNotAnothers) {
    constexpr int kTheirHall = 30000905;
    Play play({.others = 0, .ready = {"hero:1:126:1", "rival:2:126:1"}});
    Client hero(play, "hero"), rival(play, "rival");
    hero.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    rival.send(m_gm_command_tos{.text = "guild 风云阁 6 1"});
    for (Client* one : {&hero, &rival}) one->send(m_cross_familylol_apply_tos{});
    // Both contests are one event. What sets the guilds apart is the battle they are led to, a Map
    // of its own with the same number.
    const Contest ours(hero, 76, 300009), theirs(rival, 76, 300009);
    ASSERT_TRUE(ours.enter() && theirs.enter());
    EXPECT_NE(hero.hero().map, rival.hero().map) << "each has a battle of its own";
    // The rival's battle is won and closes after some seconds, while the hero's goes on under the
    // same event.
    for (auto& told : play.world.onKill) told(rival.hero(), kTheirHall);
    shiftTime(15), play.world.step();
    rival.arrive();
    EXPECT_EQ(rival.hero().map->id, kCity) << "theirs is over";
    EXPECT_FALSE(theirs.enter());
    ASSERT_EQ(hero.hero().map->id, ours.field);
    // His own side is weakened before the end, so the hero's guild loses the battle that the other
    // has nothing to do with.
    for (Beast& b : hero.hero().map->beasts)
        if (b.row->typeid_ != kTheirHall) b.hp = 1;
    Event::end(play.world, ours.id);
    hero.arrive();
    EXPECT_FALSE(ours.enter());
    EXPECT_TRUE(theirs.enter()) << "the next round";
    Event::end(play.world, theirs.id);
    // The list has to fall by exp and hold both guilds once. Places count from 1, hence the 1
    // taken off before the lookup.
    rival.send(m_cross_familylol_rank_tos{.key = 1});
    const auto ranks = rival.heard<m_cross_familylol_rank_toc>().back();
    EXPECT_TRUE(std::ranges::is_sorted(ranks.rank_list, std::greater(), &p_lol_rank::exp));
    for (const char* guild : {"听雪楼", "风云阁"})
        EXPECT_EQ(std::ranges::count(ranks.rank_list, guild, &p_lol_rank::family_name), 1) << guild;
    EXPECT_EQ(ranks.rank_list.at(size_t(ranks.rank2) - 1).family_name, "风云阁");
}

TEST(GuildWar, WhoHasLostHisLineIsPaidLikeTheOthers) {
    constexpr int kMap = 300009, kTheirHall = 30000905;
    Play play({.others = 0, .ready = {"hero:1:126:1", "mate:2:126:1"}});
    Client hero(play, "hero");
    hero.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    hero.send(m_cross_familylol_apply_tos{});
    const Contest war(hero, 76, kMap);
    // The hero holds the battle open, so it goes on when his guild mate's line breaks.
    ASSERT_TRUE(war.enter());
    {
        Client mate(play, "mate");
        mate.send(m_gm_command_tos{.text = "guild 听雪楼 6"});
        mate.send(m_cross_server_enter_tos{.map_id = kMap});
        mate.arrive();
        ASSERT_EQ(mate.hero().map->id, kMap);
    }
    // The hall falls while the mate is away. He logs in afterwards and has to find both rewards
    // waiting.
    for (auto& told : play.world.onKill) told(hero.hero(), kTheirHall);
    Client mate(play, "mate");
    mate.heard<m_cross_familylol_reward_info_toc>();
    mate.send(m_cross_familylol_reward_info_tos{});
    const auto reward = mate.heard<m_cross_familylol_reward_info_toc>().back();
    EXPECT_TRUE(reward.has_reward_qu && reward.has_reward_fu);
}

TEST(GuildWar, ALeaderWhomNobodyPlaysSignsHisPeopleUp) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    // The world has a guild of its own here even without strangers wished for. He joins it as a
    // plain member, so the sign-up has to come from its leader.
    Guild& guild = Guilds::all(play.world).front();
    ASSERT_TRUE(Guilds::leader(guild));
    Guilds::join(play.world, guild, client.hero());
    const Contest war(client, 76, 300009);
    guild.level = 6;
    // The conditions are tried one at a time: level 6 but newly joined, then long enough a member
    // but level 5, and at last both fulfilled.
    EXPECT_FALSE(war.enter()) << "three days must have passed since he joined";
    Event::end(play.world, war.id);
    shiftTime(3 * 86400);
    guild.level = 5;
    EXPECT_FALSE(war.enter()) << "too small";
    guild.level = 6;
    EXPECT_TRUE(war.enter());
}

TEST(FlagWar, WhoComesBackKeepsWhatHeDidAndWhoLostHisLineHisGuildsPlace) {
    constexpr int kFlag = 30000702, kWar = 70, kMap = 300007;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    // Begun without a Contest, because that would end the event together with the block, and the
    // war has to outlast the line.
    Event::begin(play.world, kWar);
    {
        Client client(play, "hero");
        const auto enter = [&client] {
            client.send(m_cross_server_enter_tos{.map_id = kMap});
            client.arrive();
            return client.hero().map->id == kMap;
        };
        client.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
        ASSERT_TRUE(enter());
        // He takes one flag, leaves and comes back. The letter must still speak of one flag,
        // neither none nor two.
        for (auto& told : play.world.onKill) told(client.hero(), kFlag);
        client.send(m_cross_server_quit_tos{.map_id = kMap});
        client.arrive();
        ASSERT_TRUE(enter());
    }
    // He is away when the war ends, so his result has to reach him by letter.
    Event::end(play.world, kWar);
    Client back(play, "hero");
    back.send(m_letter_get_tos{});
    std::string all;
    const auto letters = back.heard<m_letter_get_toc>().back().letters;
    // The list holds no contents, so the letters are opened one after another and searched
    // together.
    for (const auto& letter : letters) {
        back.send(m_letter_open_tos{.letter_id = letter.id, .table = letter.table});
        all += back.heard<m_letter_open_toc>().back().result.letter_content;
    }
    EXPECT_NE(all.find("您夺得了1面战旗"), all.npos);
    EXPECT_NE(all.find("您获得了第"), all.npos);
}

TEST(FlagWar, FiveOfHisOwnTakeFlagsForHisGuildAndLeaveItsOwnAlone) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    client.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    const Contest war(client, 70, 300007);
    ASSERT_TRUE(war.enter());
    const Player& hero = client.hero();
    // Six fighters of his guild stand in his camp: the hero and five others.
    const auto mates = Fighters::standing(*hero.map, Fighters::campOf(hero));
    EXPECT_EQ(std::ranges::count(mates, hero.familyId, &Player::familyId), 6);
    // Counts the flags that belong to his camp now; the banner's camp changes with the owner.
    const auto ours = [&] {
        return std::ranges::count(hero.map->beasts, Fighters::campOf(hero),
                                  [](const Beast& b) { return b.banner.camp; });
    };
    // The hero himself does nothing meanwhile, so a rise above two is the work of his mates.
    play.until([&] { return ours() > 2; });
    war.leave();
    ASSERT_TRUE(war.enter());
    // Going out and in again must not call five more to those who already stand there.
    EXPECT_LE(Fighters::standing(*client.hero().map, Fighters::campOf(client.hero())).size(), 6u) << "no others come";
}

TEST(Contests, AStrangersNumberIsHisShareOfTheHeros) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const int64_t own = client.hero().account->role.fight.combat_power;
    const Contest melee(client, 57, 300006);
    ASSERT_TRUE(melee.enter());
    // The list is filled by the world's steps, so two seconds pass before it is asked for.
    for (int i = 0; i < 2; ++i) shiftTime(1), play.world.step();
    client.send(m_cross_fighting_rank_tos{.kind = 1});
    // A set keeps equal numbers once. More than five different ones show that the strangers don't
    // share a single strength.
    std::set<int64_t> numbers;
    const auto list = client.heard<m_cross_fighting_rank_toc>().back().rank_list;
    for (const auto& who : list) {
        EXPECT_LE(who.power, own);
        EXPECT_GE(who.power, own / 5);
        numbers.insert(who.power);
    }
    EXPECT_GT(numbers.size(), 5u);
}

TEST(Contests, WhoseLineWasCutGoesOnWhereHeWasUntilItIsOver) {
    constexpr int kMelee = 300006;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client line(play, "hero");
    const Contest melee(line, 57, kMelee);
    ASSERT_TRUE(melee.enter());
    const auto second = [&] { shiftTime(1), play.world.step(); };
    second();
    // The old output is dropped before the login, so what is read later was sent after his return.
    const auto comesBack = [&] {
        play.world.leave(line.session);
        line.session.out.clear();
        line.send(m_role_auth_tos{.account_name = "hero"});
        line.arrive();
    };
    const int camp = Fighters::campOf(line.hero());
    const Tile home = Fighters::of(line.hero())->home;
    // Three tiles from his home, so that being put back at the start could not be mistaken for
    // coming back to his place.
    line.hero().tile = {home.x + 3, home.y};
    const Tile place = line.hero().tile;
    // The camps are 1 and 2, so 3 minus his own is the other. Felling one of them gives him a
    // score that the broken line could lose.
    Fighters::fell(*Fighters::standing(*line.hero().map, 3 - camp).front(), &line.hero());
    second();
    const int score = line.heard<m_cross_fighting_info_toc>().back().score;
    ASSERT_GT(score, 0);

    comesBack();
    ASSERT_EQ(line.hero().map->id, kMelee);
    EXPECT_EQ(line.hero().tile, place);
    EXPECT_EQ(Fighters::campOf(line.hero()), camp);
    second();
    EXPECT_GE(line.heard<m_cross_fighting_info_toc>().back().score, score);

    // This time the melee ends while he is away. He must not return to its map, and one message
    // tells him the reason.
    play.world.leave(line.session);
    Event::end(play.world, melee.id);
    comesBack();
    EXPECT_NE(line.hero().map->id, kMelee);
    line.arrive();
    EXPECT_EQ(line.heard<m_common_error_toc>().size(), 1u) << "he reads why";
}

TEST(Contests, GuardsAndChestsOfTheMeleeCount) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const Contest melee(client, 57, 300006);
    ASSERT_TRUE(melee.enter());
    // The score is told by the world's step, so a second passes before it is read.
    const auto score = [&] {
        shiftTime(1), play.world.step();
        return client.heard<m_cross_fighting_info_toc>().back().score;
    };
    std::map<int, int> kinds;
    // Adds 1 for a living beast and 0 for a dead one, so that both kinds get an entry and the
    // counts hold the living.
    for (const Beast& beast : client.hero().map->beasts) kinds[beast.row->typeid_] += !beast.isDead();
    ASSERT_EQ(kinds.size(), 2u);
    for (const auto& [kind, count] : kinds) {
        EXPECT_GT(count, 2);
        const int before = score();
        for (auto& told : play.world.onKill) told(client.hero(), kind);
        EXPECT_GE(score(), before + 5) << kind;
    }
}

/// What becomes of the gold that he gave for a cart.
TEST(Contests, APledgeForACartIsNeverLost) {
    constexpr int kCarts = 12006, kAdvanced = 2, kPledge = 200, kGivesUp = 2;
    const auto& camp = *gameconfig::cross_yabiao_camp[1];
    // The cart is taken and handed in beside these people, so the hero is put on their tiles.
    const auto placeOf = [](int npc) {
        return Tile{gameconfig::npcBaseVo[npc]->xpos, gameconfig::npcBaseVo[npc]->ypos};
    };
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const Contest carts(client, 79, kCarts);
    client.send(m_gm_command_tos{.text = "bgold 2000"});
    const int64_t& gold = client.hero().account->role.attr.gold_bind;
    const int64_t first = gold;
    // Enters the contest only if he isn't there, then pays 200 for a cart. The asserts stop this
    // lambda alone, not the test around it.
    const auto take = [&] {
        ASSERT_TRUE(client.hero().map->id == kCarts || carts.enter());
        client.hero().tile = placeOf(camp.start_npc_id);
        const int64_t before = gold;
        client.send(m_cross_yabiao_start_tos{.task_type = kAdvanced, .npc_id = camp.start_npc_id});
        ASSERT_EQ(client.heard<m_cross_yabiao_start_toc>().back().err_code, 0);
        ASSERT_EQ(gold, before - kPledge);
    };
    take();
    client.send(m_cross_yabiao_start_tos{.task_type = kAdvanced, .npc_id = camp.start_npc_id});
    EXPECT_NE(client.heard<m_cross_yabiao_start_toc>().back().err_code, 0) << "one at a time";
    // He stands at the goal but the cart doesn't, so the request brings no answer and the pledge
    // remains open.
    client.hero().tile = placeOf(camp.end_npc_id[0]);
    client.send(m_cross_yabiao_end_tos{.op_type = 1, .npc_id = camp.end_npc_id[0]});
    EXPECT_TRUE(client.heard<m_cross_yabiao_end_toc>().empty()) << "he came without it";
    // A robbery gives half back: of the 200 paid 100 return, which leaves him 100 below the start.
    client.send(m_gm_command_tos{.text = "rob"});
    EXPECT_EQ(gold, first - kPledge / 2);
    EXPECT_EQ(client.heard<m_cross_yabiao_rob_notice_toc>().back().return_gold, kPledge / 2);

    // The second pledge brings him to 300 below the start. Giving up returns the full 200, so he
    // is at 100 below again.
    take();
    client.send(m_cross_yabiao_end_tos{.op_type = kGivesUp});
    EXPECT_EQ(gold, first - kPledge / 2);

    // The third pledge is open when his line breaks and the event ends. At his return the full 200
    // are back, and the total is again 100 below the start.
    take();
    play.world.leave(client.session);
    Event::end(play.world, carts.id);
    client.session.out.clear();
    client.send(m_role_auth_tos{.account_name = "hero"});
    client.arrive();
    EXPECT_EQ(client.hero().account->role.attr.gold_bind, first - kPledge / 2) << "it was over without him";
}

TEST(Contests, OfTwoCartersWithOneScoreOnlyOneIsTheFirst) {
    Play play({.others = 0, .ready = {"one:1:126", "two:2:126"}});
    Client one(play, "one"), two(play, "two");
    const Contest first(one, 79, 12006), second(two, 79, 12006);
    ASSERT_TRUE(first.enter() && second.enter());
    // The place is optional in the message; without one this yields 0.
    const auto placeOf = [](Client& carter) {
        carter.send(m_cross_yabiao_info_tos{});
        return carter.heard<m_cross_yabiao_info_toc>().back().item.rank_val.value_or(0);
    };
    // Neither has done anything, so their scores are equal, and still the places have to follow
    // one another.
    EXPECT_EQ(placeOf(two), placeOf(one) + 1);
}

TEST(Tomb, WhatALordLeavesIsForTheWholeGuildAndNobodyLeavesItMeanwhile) {
    constexpr int kTomb = 10533;
    Play play({.others = 0, .ready = {"hero:1:126:1", "mate:2:126:1", "rival:3:126:1"}});
    Client hero(play, "hero"), mate(play, "mate"), rival(play, "rival");
    hero.send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    mate.send(m_gm_command_tos{.text = "guild 听雪楼 6"});
    rival.send(m_gm_command_tos{.text = "guild 风云阁 6 1"});
    // Three clients share the one event; two of them belong to the same guild.
    const Contest own(hero, 35, kTomb), his(mate, 35, kTomb), theirs(rival, 35, kTomb);
    ASSERT_TRUE(own.enter() && his.enter() && theirs.enter());
    Map& land = *hero.hero().map;
    const auto& lord = gameconfig::csfamilyboss.rows().front();
    // The lord is placed beside the hero and felled by one wound, so the loot is his guild's.
    Beast* b = play.world.place(land, lord.monsterid, hero.hero().tile);
    play.world.wound(hero.hero(), *b, b->hp, {});
    ASSERT_FALSE(land.drops.empty());
    // A copy, since the drop leaves the list once somebody has taken it.
    const p_map_drop loot = land.drops.back();
    const auto takes = [&](Client& client) {
        client.hero().tile = {loot.tx, loot.ty};
        client.send(m_map_pick_tos{.drop_id = loot.id});
        return client.heard<m_map_pick_toc>().back().err_code == 0;
    };
    // The rival tries first, while the loot is still there, so the refusal concerns his guild and
    // not an empty tile.
    EXPECT_FALSE(takes(rival));
    EXPECT_TRUE(takes(mate));

    // Felling a player of another guild in the tomb costs the hero no points for murder.
    Rivals::wound(play.world, hero.hero(), rival.hero(), int(rival.hero().hp));
    ASSERT_TRUE(rival.hero().isDead());
    EXPECT_EQ(hero.hero().account->role.base.pk_points, 0);

    const auto leaves = [&] {
        mate.send(m_family_leave_tos{});
        return mate.heard<m_family_leave_toc>().back().succ;
    };
    // The same request is refused while the event runs and granted after its end.
    EXPECT_FALSE(leaves());
    Event::end(play.world, own.id);
    EXPECT_TRUE(leaves());
}

TEST(Contests, WhoFallsAmongLordsOrDemonsRisesThere) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    for (const char* wish : {"guild 听雪楼 6 1", "day 3"}) client.send(m_gm_command_tos{.text = wish});
    for (const auto& [event, map] : {std::pair{35, 10533}, {72, 300008}}) {
        // Goes out of scope at the end of a round, so the first event is over before the second
        // begins.
        const Contest contest(client, event, map);
        ASSERT_TRUE(contest.enter()) << map;
        // A hurt as great as his health fells him. The safe way to rise has to leave him on the
        // contest's map and not in the city.
        play.world.hurt(client.hero(), client.hero().hp, "");
        constexpr int kSafely = 2;
        client.send(m_role2_relive_tos{.type = kSafely});
        EXPECT_FALSE(client.hero().isDead());
        EXPECT_EQ(client.hero().map->id, map);
    }
}

TEST(Contests, NoBrokenLineRaisesHimOnTheSpotAmongLordsOrDemons) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    for (const auto& [event, map] : {std::pair{35, 10533}, {72, 300008}}) {
        Tile fell;
        {
            Client client(play, "hero");
            for (const char* wish : {"guild 听雪楼 6 1", "day 3"}) client.send(m_gm_command_tos{.text = wish});
            // Begun by hand, since a Contest in this block would end the event before he comes
            // back.
            Event::begin(play.world, event);
            client.send(m_cross_server_enter_tos{.map_id = map});
            client.arrive();
            Player& hero = client.hero();
            ASSERT_EQ(hero.map->id, map);
            // Twelve tiles from where he came in, so that the place of his fall and the place
            // where he rises can be told apart.
            fell = hero.tile = {hero.tile.x, hero.tile.y - 12};
            play.world.hurt(hero, hero.hp, "");
        }
        Client back(play, "hero");
        const auto* land = gameconfig::mapClientVO[map];
        EXPECT_EQ(back.hero().map->id, map);
        // A login raises him with half his health within three tiles of the map's own place for
        // it, and farther than that from where he fell.
        EXPECT_EQ(back.hero().hp, back.hero().maxHp / 2);
        EXPECT_LE(distance(back.hero().tile, {land->reLiveMapX, land->reLiveMapY}), 3);
        EXPECT_GT(distance(back.hero().tile, fell), 3);
        Event::end(play.world, event);
    }
}

TEST(FlagWar, WhoeverLeadsHisGuildHasAPower) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    // With the rank 5 he is a member and not the leader, so the power shown for his guild has to
    // be that of somebody else.
    for (const char* wish : {"guild 听雪楼 6 5", "day 21"}) client.send(m_gm_command_tos{.text = wish});
    const Contest war(client, 70, 300007);
    ASSERT_TRUE(war.enter());
    client.send(m_cross_gvg_rank_tos{});
    const auto guilds = client.heard<m_cross_gvg_rank_toc>().back().rank_list;
    // Three guilds are listed, and a leader without a power would show as 0.
    EXPECT_EQ(guilds.size(), 3u);
    for (const auto& guild : guilds) EXPECT_GT(guild.owner_power, 0) << guild.family_name;
}

TEST(Ladder, WhatWasPaidForOutlivesMidnight) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    play.world.gain(client.hero(), Money::Gold, 10000);
    const auto choices = [&] {
        client.send(m_cross_rankmatch_mirror_info_tos{});
        return client.heard<m_cross_rankmatch_mirror_info_toc>().back().free_mirror_num;
    };
    const int free = choices();
    // Three are bought and one is used, which leaves two above the free ones. Midnight fills the
    // free ones up again and keeps the three, so the one used was free.
    client.send(m_cross_rankmatch_buy_refresh_num_tos{.buy_num = 3});
    client.send(m_cross_rankmatch_refresh_mirror_tos{});
    EXPECT_EQ(choices(), free + 2);
    shiftTime(86400), play.world.step();
    EXPECT_EQ(choices(), free + 3);
}

TEST(Ladder, WhoseLineWasCutFightsOnAndWhoRunsAwayHasLost) {
    constexpr int kLadder = 300010;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    client.send(m_cross_rankmatch_mirror_info_tos{});
    const auto foes = client.heard<m_cross_rankmatch_mirror_info_toc>().back().mirror_list;
    ASSERT_FALSE(foes.empty());
    client.send(m_cross_rankmatch_challenge_tos{.mirror_role_id = foes[0].role_id});
    client.arrive();
    ASSERT_EQ(client.hero().map->id, kLadder);
    play.world.leave(client.session);
    // The world takes a step while nobody plays him, the moment at which the fight could be given
    // up.
    play.world.step();
    client.session.out.clear();
    client.send(m_role_auth_tos{.account_name = "hero"});
    client.arrive(), client.arrive();  // the first map sends him on
    ASSERT_EQ(client.hero().map->id, kLadder);
    // He is back in his camp against one rival, so no second one was called for his return.
    EXPECT_EQ(Fighters::campOf(client.hero()), 1);
    EXPECT_EQ(Fighters::standing(*client.hero().map, 2).size(), 1u);
    EXPECT_EQ(client.heard<m_cross_rankmatch_map_enter_toc>().size(), 1u);

    // Leaving the fight counts as a defeat and is told once; arriving again must not repeat the
    // result.
    client.send(m_copy_quit_tos{});
    client.arrive();
    const auto results = client.heard<m_cross_rankmatch_challenge_result_toc>();
    ASSERT_EQ(results.size(), 1u);
    EXPECT_FALSE(results[0].is_win);
    client.arrive();
    EXPECT_TRUE(client.heard<m_cross_rankmatch_challenge_result_toc>().empty()) << "once";
}

TEST(Ladder, ASeasonEndsByItselfAndAllWhoPlayedStandOnTheLadder) {
    constexpr int64_t kDay = 86400;
    Play play({.others = 0, .ready = {"hero:1:126:1", "friend:2:126:1"}});
    Client hero(play, "hero"), other(play, "friend");
    hero.send(m_cross_rankmatch_mirror_info_tos{});
    const auto foes = hero.heard<m_cross_rankmatch_mirror_info_toc>().back().mirror_list;
    // A fight given up at once is enough to have played. The friend doesn't fight; he asks for the
    // ladder and is found on it as well.
    hero.send(m_cross_rankmatch_challenge_tos{.mirror_role_id = foes.at(0).role_id});
    hero.arrive();
    hero.send(m_copy_quit_tos{});
    hero.arrive();
    other.send(m_cross_rankmatch_local_rank_tos{});
    const auto ranks = other.heard<m_cross_rankmatch_local_rank_toc>().back().mirror_list;
    EXPECT_EQ(std::ranges::count(ranks, hero.hero().id, &p_ladder_hero::role_id), 1);
    EXPECT_EQ(std::ranges::count(ranks, other.hero().id, &p_ladder_hero::role_id), 1);

    const auto number = [&] {
        other.send(m_cross_rankmatch_cycle_info_tos{});
        return other.heard<m_cross_rankmatch_cycle_info_toc>().back().cycle_no;
    };
    const int former = number();
    // Eighteen days in one leap go beyond the end of the season. It has to be told once, and the
    // number grows by one.
    shiftTime(18 * kDay), play.world.step();
    EXPECT_EQ(other.heard<m_cross_rankmatch_cycle_update_toc>().size(), 1u) << "he hears of it at midnight";
    EXPECT_EQ(number(), former + 1);
}

TEST(Tournament, ItsFirstIsCalledSoUntilTheNextOneBegins) {
    constexpr int kHall = 300003, kEvent = 41, kFirst = 1052;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const auto isFirst = [&] {
        client.send(m_title_get_role_titles_tos{});
        return std::ranges::count(client.heard<m_title_get_role_titles_toc>().back().titles, kFirst, &p_title::id) > 0;
    };
    const Contest cup(client, kEvent, kHall);
    ASSERT_TRUE(cup.enter());
    // The bound keeps a cup that doesn't end from running on. In the hall a second is added per
    // turn to shorten the waiting; during a duel the play's own steps have to do.
    for (int i = 0; i < 9000 && Event::endOf(play.world, kEvent); ++i) {
        if (client.hero().map->id == kHall) shiftTime(1);
        play.step();
        client.arrive();
        // Walks a copy of the list, because a fall may change who is on the map.
        for (Player* rival : std::vector(client.hero().map->players))
            if (!rival->session && !rival->isDead()) Rivals::wound(play.world, client.hero(), *rival, int(rival->hp));
    }
    EXPECT_TRUE(isFirst());
    // The beginning of the next tournament takes the title away, before anybody has won it.
    Event::begin(play.world, kEvent);
    EXPECT_FALSE(isFirst());
}

TEST(Ranking, TitlesOfClassesComeInTheEveningAndDontKeepThemselves) {
    constexpr int kTop = 3'000'000, kTitle = kChampionTitle;
    Play play({.others = 0, .ready = {"hero:1:92"}});
    Client client(play, "hero");
    auto& role = client.hero().account->role;
    // Goes to the next 23 o'clock and lets the world take the step that gives out the titles.
    const auto evening = [&] { shiftTime(play.world.nextEventTime(23 * 3600) - unixTime()), play.world.step(); };
    play.world.step();
    // Far above the others, yet the title can't be put on before the evening has come.
    role.fight.combat_power = 2 * kTop;
    client.send(m_title_load_title_tos{.id = kTitle});
    EXPECT_FALSE(client.heard<m_title_load_title_toc>().back().succ) << "not yet";
    evening();
    EXPECT_EQ(client.heard<m_title_add_new_title_toc>().size(), 1u);
    client.send(m_title_load_title_tos{.id = kTitle});
    EXPECT_TRUE(client.heard<m_title_load_title_toc>().back().succ);
    // Now his lead rests on what the title adds. The next evening has to judge him without it, so
    // he loses it.
    role.fight.combat_power = kTop + 1000;  // by the title alone
    evening();
    EXPECT_FALSE(isChampion(client.hero()));
}

TEST(Ranking, EveryBoardPaysWhatItsPageShows) {
    constexpr int kRebirth = 110, kMerit = 3, kDay = 86400;
    Play play({.others = 0, .ready = {"hero:1:92:15"}});
    Client client(play, "hero");
    const int64_t& silver = client.hero().account->role.attr.silver;
    const int64_t before = silver;
    EXPECT_EQ(std::ranges::count(client.heard<m_ranking_can_reward_toc>().back().reward_list, kRebirth), 1);
    // Asks twice for one reward; the silver has to grow by a single payment.
    for (int i = 0; i < 2; ++i) client.send(m_ranking_reward_tos{.rank_key = kRebirth});
    EXPECT_EQ(silver - before, 500000) << "below the strangers who were there first";

    shiftTime(1), play.world.step();
    // The score is given after a step of the world, so the board already exists when he takes its
    // first place.
    gainScore(client.hero(), kMerit, 30000);  // more than anybody
    client.heard<m_letter_send_toc>();
    int64_t letter = 0;
    // Nine days hold at least one end of a week. The exchange stores the letter's number and
    // yields the former one, so a second letter would show.
    for (int day = 0; day < 9; ++day) {
        shiftTime(kDay), play.world.step();
        for (const auto& m : client.heard<m_letter_send_toc>())
            if (m.letter.title == "周战功榜") EXPECT_FALSE(std::exchange(letter, m.letter.id)) << "once a week";
    }
    client.send(m_letter_open_tos{.letter_id = letter});
    const auto goods = client.heard<m_letter_open_toc>().at(0).result.goods_list;
    ASSERT_EQ(goods.size(), 1u);
    EXPECT_EQ(goods[0].num, 500) << "millions, for the first place";
}

TEST(Tournament, ABrokenLineEndsNoDuel) {
    constexpr int kHall = 300003, kDuels = 300004;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const Contest cup(client, 41, kHall);
    ASSERT_TRUE(cup.enter());
    // Waits at most twenty seconds in the hall for the pairing to send him into a duel.
    for (int i = 0; i < 20 && client.hero().map->id == kHall; ++i) shiftTime(1), play.world.step();
    client.arrive();
    ASSERT_EQ(client.hero().map->id, kDuels);
    // The rival's name is kept to compare after the login: it has to be the same duel and not a
    // new pairing.
    const auto rival = client.heard<m_cross_1v1_pk_info_toc>().back().role_list[1].name;
    play.world.leave(client.session);
    play.world.step();
    client.session.out.clear();
    client.send(m_role_auth_tos{.account_name = "hero"});
    client.arrive(), client.arrive();  // the hall sends him on
    ASSERT_EQ(client.hero().map->id, kDuels);
    EXPECT_EQ(Fighters::campOf(client.hero()), 1);
    EXPECT_EQ(client.heard<m_cross_1v1_pk_info_toc>().back().role_list[1].name, rival);
}

TEST(Threes, WhoseLineWasCutIsBackAmongHisOwn) {
    constexpr int kThrees = 11001, kAlone = 1, kSearch = 11;
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    // Signs up alone; the search fills the places that are still empty.
    client.send(m_cross_4v4_team_create_tos{.type = kAlone});
    client.send(m_cross_4v4_team_ready_tos{});
    shiftTime(kSearch), play.world.step();
    client.arrive();
    ASSERT_EQ(client.hero().map->id, kThrees);
    play.world.leave(client.session);
    play.world.step();
    client.session.out.clear();
    client.send(m_role_auth_tos{.account_name = "hero"});
    client.arrive(), client.arrive();  // the first map sends him on
    ASSERT_EQ(client.hero().map->id, kThrees);
    EXPECT_EQ(Fighters::campOf(client.hero()), 1);
    // Six fighters, as before the break: he hasn't been added a second time, and nobody has
    // replaced him.
    EXPECT_EQ(client.heard<m_cross_4v4_map_info_toc>().back().role_list.size(), 6u);
}

TEST(Threes, FriendsSignUpAndDownTogether) {
    constexpr int kThrees = 11001, kTeam = 4, kSearch = 11;
    Play play({.others = 0, .ready = {"hero:1:126:1", "friend:2:126:1"}});
    Client hero(play, "hero"), other(play, "friend");
    // The leader creates the team and invites; the friend joins by the team number that the
    // invitation carries.
    hero.send(m_cross_4v4_team_create_tos{.type = kTeam, .join_limit = 120});
    hero.send(m_cross_4v4_team_invite_tos{.invit_roleid = other.hero().id});
    const auto invited = other.heard<m_cross_4v4_team_invite_toc>();
    ASSERT_EQ(invited.size(), 1u);
    other.send(m_cross_4v4_team_join_tos{.team_id = invited[0].team_id});
    // One member's sign-up or withdrawal concerns the whole team: the hero signs up, the friend
    // withdraws, and each time the other one is told.
    hero.send(m_cross_4v4_team_ready_tos{});
    EXPECT_EQ(other.heard<m_cross_4v4_team_ready_toc>().size(), 1u);
    other.send(m_cross_4v4_team_cancel_tos{});
    EXPECT_EQ(hero.heard<m_cross_4v4_team_cancel_toc>().size(), 1u);
    other.send(m_cross_4v4_team_ready_tos{});
    shiftTime(kSearch), play.world.step();
    hero.arrive(), other.arrive();
    EXPECT_EQ(hero.hero().map->id, kThrees);
    // The same Map and not merely the same number, so both are in one fight, filled up to six.
    EXPECT_EQ(hero.hero().map, other.hero().map);
    EXPECT_EQ(hero.heard<m_cross_4v4_map_info_toc>().back().role_list.size(), 6u);
}

TEST(Contests, WhoIsTooYoungForTheDemonsStaysOutside) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const Contest hunt(client, 72, 300008);
    const auto wish = [&](const char* what) { client.send(m_gm_command_tos{.text = what}); };
    // The conditions are fulfilled step by step, so that an attempt fails for one reason: the
    // guild, the age of the server, the rebirth.
    wish("set grade 1");
    EXPECT_FALSE(hunt.enter()) << "without a guild";
    wish("guild 听雪楼 6 1"), wish("day 2");
    EXPECT_FALSE(hunt.enter()) << "the server is too young";
    wish("day 3"), wish("set grade 0");
    EXPECT_FALSE(hunt.enter()) << "he was never reborn";
    wish("set grade 1");
    EXPECT_TRUE(hunt.enter());
}

TEST(Contests, TheNextDemonComesAMinuteAfterTheLastHasFallen) {
    Play play({.others = 0, .ready = {"hero:1:126:1"}});
    Client client(play, "hero");
    const Contest hunt(client, 72, 300008);
    for (const char* wish : {"guild 听雪楼 6 1", "day 3", "set grade 1"}) client.send(m_gm_command_tos{.text = wish});
    ASSERT_TRUE(hunt.enter());
    const auto pass = [&](int seconds) { shiftTime(seconds), play.world.step(); };
    // Of this pair the key is the demon's kind and the value the state it is in.
    const auto demon = [&] { return client.heard<m_cross_magic_info_toc>().back().cur_boss.value(); };
    constexpr int kLives = 2;
    pass(1);
    const p_kv first = demon();
    ASSERT_EQ(first.val, kLives);
    for (auto& told : play.world.onKill) told(client.hero(), int(first.key));
    const auto& drops = client.hero().map->drops;
    // The number 0 as owner marks loot that anybody may take.
    const auto loot = std::ranges::find(drops, 0, &p_map_drop::owner);
    ASSERT_NE(loot, drops.end());
    // Kept as text before the pick, because the iterator can't be relied on once the drop has left
    // the list.
    const std::string taken = std::to_string(loot->goodstypeid);
    client.hero().tile = {loot->tx, loot->ty};
    client.heard<m_broadcast_show_off_toc>();
    client.send(m_map_pick_tos{.drop_id = loot->id});
    const auto news = client.heard<m_broadcast_show_off_toc>();
    ASSERT_EQ(news.size(), 1u) << "all who hunt read who has it";
    EXPECT_EQ(news[0].params.back(), taken);
    // After 45 seconds nothing is announced, after 53 the countdown has begun once, and after 61
    // the next demon lives, of another kind than the first.
    pass(45);
    EXPECT_TRUE(client.heard<m_cross_magic_flush_toc>().empty());
    pass(8);
    EXPECT_EQ(client.heard<m_cross_magic_flush_toc>().size(), 1u) << "the last seconds are counted";
    pass(8);
    const p_kv next = demon();
    EXPECT_EQ(next.val, kLives);
    EXPECT_NE(next.key, first.key);
}

TEST(Climb, WhatWasTakenComesBackWithTheNextWaveOnly) {
    constexpr int kFirst = 60811, kWave = 120;
    Play play({.others = 0, .ready = {"hero:1:126"}});
    Client client(play, "hero");
    const Contest tower(client, 78, kFirst);
    ASSERT_TRUE(tower.enter());
    // Counts whatever lives on his present floor, so it has to be read while he stands on the
    // right one.
    const auto prey = [&] {
        return std::ranges::count_if(client.hero().map->beasts, [](const Beast& b) { return !b.isDead(); });
    };
    const auto climb = [&](const char* floor) {
        client.send(m_gm_command_tos{.text = floor});
        client.arrive();
    };
    const auto all = prey();
    ASSERT_GT(all, 0);
    // Emptied directly, without telling the listeners of a kill, so no boxes are paid out.
    for (Beast& b : client.hero().map->beasts) b.hp = 0, b.backAt = 0;
    shiftTime(1), play.world.step();
    // Going up and down again enters the first floor a second time within the same wave; it was
    // furnished before, so it stays empty.
    climb("floor 2"), climb("floor 1");
    EXPECT_EQ(prey(), 0);
    shiftTime(kWave), play.world.step();
    // The wave restores what was there. The pig that was due after a minute may stand beside it,
    // so the count may be higher than before.
    EXPECT_GE(prey(), all);
    const auto told = client.heard<m_cross_climb_info_toc>();
    EXPECT_TRUE(std::ranges::any_of(told, [](auto& m) { return m.type == 1 && m.value == 2; })) << "the second wave";
    Event::end(play.world, 78);
    client.arrive();
    const auto end = client.heard<m_broadcast_general_toc>();
    ASSERT_FALSE(end.empty());
    // He stands on the first floor at the end, but the message names the highest he has reached,
    // which is the second.
    EXPECT_TRUE(end.back().content.starts_with("神塔已关闭，您登上了第2层，获得")) << end.back().content;
}

}  // namespace
