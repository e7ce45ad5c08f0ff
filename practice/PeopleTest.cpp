// Real players among each other: who is who, whatever he is called and wherever he is.
#include <algorithm>
#include <optional>

#include "gameconfig/buffVO.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Rivals.h"
#include "practice/TestPlay.h"
#include "proto/bossfb.h"
#include "proto/career.h"
#include "proto/chat.h"
#include "proto/children.h"
#include "proto/crossserver.h"
#include "proto/crossteam.h"
#include "proto/defensor.h"
#include "proto/familylife.h"
#include "proto/friend.h"
#include "proto/gm.h"
#include "proto/goods.h"
#include "proto/letter.h"
#include "proto/map.h"
#include "proto/marriage.h"
#include "proto/mission.h"
#include "proto/ranking.h"
#include "proto/role.h"
#include "proto/system.h"
#include "proto/team.h"
#include "proto/treasure.h"
#include "proto/yunsong.h"
#include "proto/zhumo.h"

namespace {

struct People : testing::Test {
    Play play{{.others = 0, .ready = {"one:1:80", "two:2:80", "three:3:80"}}};
    std::optional<Client> one{std::in_place, play, "one"}, two{std::in_place, play, "two"};

    void seconds(int count) {
        for (int i = 0; i < count; ++i) shiftTime(1), Event::step(play.world);
    }
    void rename(Client& who, const std::string& name) {
        constexpr int kCard = 1261320;
        play.world.give(who.hero(), kCard, 1);
        who.send(m_role2_rename_tos{.new_name = name});
        ASSERT_EQ(who.hero().name, name);
    }
    static std::vector<p_friend> friendsOf(Client& who) {
        who.heard<m_friend_list_toc>();
        who.send(m_friend_list_tos{});
        return who.heard<m_friend_list_toc>().at(0).friend_list;
    }
    void befriend() {
        one->send(m_friend_request_tos{.target_id = two->hero().id});
        two->send(m_friend_accept_tos{.name = one->hero().name});
    }
};

TEST_F(People, AFriendIsHimselfWhateverHeIsCalled) {
    const int64_t hisId = two->hero().id;
    befriend();
    one->heard<m_friend_list_toc>();
    rename(*two, "青衫客");
    const auto told = one->heard<m_friend_list_toc>();
    ASSERT_EQ(told.size(), 1u) << "who knows him learns of it";
    EXPECT_EQ(told[0].friend_list.at(0).rolename, "青衫客");
    one->send(m_chat_in_pairs_tos{.to_rolename = "two", .msg = "在吗"});
    EXPECT_EQ(two->heard<m_chat_in_pairs_toc>().size(), 1u) << "in the middle of their talk";
    Client three(play, "three");
    rename(three, "two");
    two.reset();
    const auto list = friendsOf(*one);
    ASSERT_EQ(list.size(), 1u);
    EXPECT_EQ(list[0].roleid, hisId) << "no stranger who took his former name";
    EXPECT_EQ(list[0].rolename, "青衫客");
    EXPECT_FALSE(list[0].is_online);
    rename(*one, "远山");
    two.emplace(play, "two");
    EXPECT_EQ(friendsOf(*two).at(0).rolename, "远山") << "also of who was away";
}

TEST_F(People, AFriendIsSeenToComeAndGo) {
    befriend();
    seconds(1);
    one->heard<m_friend_list_toc>();
    const auto toldOnline = [&]() -> std::optional<bool> {
        seconds(1);
        const auto told = one->heard<m_friend_list_toc>();
        if (told.empty()) return {};
        return told.back().friend_list.at(0).is_online;
    };
    EXPECT_EQ(toldOnline(), std::nullopt);
    two.reset();
    EXPECT_EQ(toldOnline(), false);
    two.emplace(play, "two");
    EXPECT_EQ(toldOnline(), true);
}

TEST_F(People, WhoIsAskedOutOfATeamIsToldAndFree) {
    two->send(m_team_accept_tos{.leader_id = one->hero().id});
    ASSERT_NE(two->hero().account->role.base.team_id, 0);
    two->send(m_gm_command_tos{.text = "askout"});
    EXPECT_EQ(two->heard<m_team_boss_kick_toc>().at(0).role_id, two->hero().id);
    EXPECT_EQ(two->hero().account->role.base.team_id, 0);
}

TEST_F(People, FriendshipIsMadeRestoredAndEndedWhileOneIsAway) {
    one->send(m_friend_request_tos{.target_id = two->hero().id});
    one.reset();
    two->send(m_friend_accept_tos{.name = "one"});
    ASSERT_EQ(friendsOf(*two).size(), 1u);
    one.emplace(play, "one");
    EXPECT_EQ(friendsOf(*one).size(), 1u);
    EXPECT_EQ(play.world.counted(one->hero(), "friend"), 1);

    const int64_t hisId = two->hero().id;
    one->send(m_friend_black_tos{.target_id = hisId});
    two->heard<m_friend_request_toc>();
    two->send(m_friend_request_tos{.target_id = one->hero().id});
    EXPECT_EQ(two->heard<m_friend_request_toc>().at(0).reason, "您已被对方屏蔽");
    one->send(m_friend_request_tos{.target_id = hisId});
    const auto restored = friendsOf(*one);
    ASSERT_EQ(restored.size(), 1u);
    EXPECT_EQ(restored[0].type, 1) << "the other one has never ended it";

    two.reset();
    one->send(m_friend_delete_tos{.roleid = hisId});
    two.emplace(play, "two");
    EXPECT_TRUE(friendsOf(*two).empty());
}

TEST_F(People, ALeadersLetterReachesHisWholeGuild) {
    one->send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    two->send(m_gm_command_tos{.text = "guild 听雪楼 6 5"});
    two->heard<m_letter_send_toc>();
    two->send(m_letter_family_send_tos{.text = "八点集合"});
    EXPECT_FALSE(two->heard<m_letter_send_toc>().at(0).succ) << "he is a plain member";
    two.reset();
    one->heard<m_letter_send_toc>();
    one->send(m_letter_family_send_tos{.text = "八点集合"});
    EXPECT_EQ(one->heard<m_letter_send_toc>().size(), 1u) << "that it has left, and no copy";
    two.emplace(play, "two");
    const auto letters = two->heard<m_letter_send_toc>();
    EXPECT_TRUE(std::ranges::any_of(letters, [](auto& l) { return l.letter.title == "行会来信"; }));
}

TEST_F(People, AGuildAdmitsWhoIsAwayWhenItsLeaderComes) {
    one->send(m_gm_command_tos{.text = "guild 双城会 6 1"});
    const Guild* guild = Guilds::of(play.world, one->hero());
    ASSERT_TRUE(guild);
    const int64_t id = guild->id, hisId = two->hero().id;
    one.reset();
    two->send(m_family_request_tos{.family_id = id});
    two->send(m_family_request_tos{.family_id = 40});  // and another one's
    seconds(5);
    const auto isWaiting = [&] {
        two->heard<m_family_list_toc>();
        two->send(m_family_list_tos{.page_id = 1, .num_per_page = 100});
        const auto list = two->heard<m_family_list_toc>().at(0);
        for (size_t i = 0; i < list.family_list.size(); ++i)
            if (list.family_list[i].id == id) return bool(list.has_request[i]);
        return false;
    };
    EXPECT_TRUE(isWaiting()) << "nobody refused him for the leader";
    rename(*two, "青衫客");
    two.reset();

    one.emplace(play, "one");
    one->send(m_family_self_tos{});
    const auto own = one->heard<m_family_self_toc>().at(0).family_info;
    ASSERT_EQ(own.request_list.size(), 1u);
    EXPECT_EQ(own.request_list[0].role_name, "青衫客");
    one->send(m_family_agree_f_tos{.role_id = hisId});
    const p_family_member* member = Guilds::member(*Guilds::find(play.world, id), hisId);
    ASSERT_TRUE(member);
    EXPECT_FALSE(member->online);

    two.emplace(play, "two");
    EXPECT_EQ(two->hero().account->role.base.family_id, id);
    EXPECT_GT(Guilds::joinedAt(two->hero()), unixTime() - 60) << "he is as new as any other";
    EXPECT_EQ(two->heard<m_family_agree_toc>().size(), 1u) << "he is told";
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(Guilds::member(*Guilds::find(play.world, id), hisId)->online);
    one->heard<m_family_update_member_toc>();
    rename(*two, "远山");
    const auto told = one->heard<m_family_update_member_toc>();
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told[0].member.role_name, "远山");
}

TEST_F(People, WhoFoundsAGuildCallsHisFriendsToIt) {
    befriend();
    Client three(play, "three");
    play.world.gain(one->hero(), Money::Gold, 1000);
    one->send(m_family_create_tos{.family_name = "双城会", .is_invite = true});
    const auto called = two->heard<m_family_invite_toc>();
    ASSERT_EQ(called.size(), 1u);
    EXPECT_TRUE(three.heard<m_family_invite_toc>().empty()) << "a stranger";
    two->send(m_family_agree_tos{.family_id = called[0].family_id});
    EXPECT_EQ(Guilds::of(play.world, two->hero()), Guilds::of(play.world, one->hero()));
}

TEST_F(People, OnlyWhoStrikesTheInnocentIsMarkedAndAWarHasNone) {
    for (Client* c : {&*one, &*two}) play.world.moveTo(c->hero(), kField, {30, 40}), c->arrive();
    one->send(m_gm_command_tos{.text = "guild 双城会 6 1"});
    two->send(m_gm_command_tos{.text = "guild 对岸会 6 5"});
    const p_role_base &base = one->hero().account->role.base, &his = two->hero().account->role.base;
    const auto fells = [&](Client& who, Client& other) {
        other.hero().hp = other.hero().maxHp;
        Rivals::wound(play.world, who.hero(), other.hero(), int(other.hero().hp));
    };
    fells(*one, *two);
    EXPECT_TRUE(base.if_gray_name);
    const int points = base.pk_points;
    EXPECT_GT(points, 0);
    fells(*two, *one);
    EXPECT_FALSE(his.if_gray_name) << "he struck somebody marked";
    EXPECT_EQ(his.pk_points, 0);
    shiftTime(61);
    seconds(1);
    EXPECT_FALSE(base.if_gray_name);

    one->send(m_family_battle_start_tos{.family_id = his.family_id});
    fells(*one, *two), fells(*two, *one);
    EXPECT_FALSE(base.if_gray_name || his.if_gray_name);
    EXPECT_LE(base.pk_points, points);
    EXPECT_EQ(his.pk_points, 0);
}

TEST_F(People, ARedNameLosesGearWhereHeFalls) {
    constexpr int kSword = 1011005;
    Player& hero = one->hero();
    const auto falls = [&](int points, int stars = 0) {
        hero.account->goods.clear();
        play.world.give(hero, kSword, 1);
        hero.account->goods.at(0).reinforce_result = stars;
        play.world.set(hero, "pk_points", points);
        for (int i = 0; i < 40; ++i) hero.hp = 1, play.world.hurt(hero, 5, "");
        hero.hp = hero.maxHp;
        return play.world.countItems(hero, kSword) == 0;
    };
    play.world.moveTo(hero, kField, {30, 40}), one->arrive();
    EXPECT_FALSE(falls(199));
    EXPECT_FALSE(falls(200, 1)) << "he has strengthened it";
    EXPECT_TRUE(falls(200));
    EXPECT_TRUE(std::ranges::count(hero.map->drops, kSword, &p_map_drop::goodstypeid)) << "for whoever finds it";
}

TEST_F(People, AGuardianProtectsMembersAlone) {
    one->send(m_gm_command_tos{.text = "guild 双城会 6 1"});
    one->send(m_family_defensor_active_tos{});
    one->arrive();
    Instance* altar = Instance::of(play.world, one->hero());
    ASSERT_TRUE(altar);
    altar->end(true);
    play.world.gain(one->hero(), Money::BoundSilver, 3'000'000);
    one->send(m_family_defensor_donate_tos{.value = 300});
    one->send(m_family_defensor_quit_tos{});
    one->arrive();
    const auto power = [&] { return one->hero().account->role.fight.combat_power; };
    const int64_t guarded = power();
    one->send(m_family_leave_tos{});
    EXPECT_LT(power(), guarded) << "at once";
}

TEST_F(People, TheGuildsShopShowsNewGoodsAtSix) {
    one->send(m_gm_command_tos{.text = "guild 双城会 6 5"});
    shiftTime(nextMidnight() - unixTime() + 5 * 3600);
    seconds(1);
    const auto first = [&]() -> p_fmlshop_item {
        const auto told = one->heard<m_fmlshop_list_toc>();
        return told.empty() ? p_fmlshop_item{} : told.back().items.at(0);
    };
    one->send(m_fmlshop_list_tos{});
    const p_fmlshop_item fresh = first();
    Guilds::contribute(play.world, one->hero(), fresh.price);
    one->send(m_fmlshop_buy_tos{.item_id = fresh.id});
    one->send(m_fmlshop_list_tos{});
    EXPECT_EQ(first().num, fresh.num - 1);
    shiftTime(3600);
    seconds(1);
    EXPECT_EQ(first().num, fresh.num) << "also to whoever has it open";
}

TEST_F(People, TheLandOfTheGuildsIsForTheirMembers) {
    constexpr int kLand = 67001;
    const auto goes = [&] {
        two->send(m_map_transfer_tos{.map_id = kLand, .tx = 20, .ty = 20});
        two->arrive();
        return two->hero().map->id == kLand;
    };
    EXPECT_FALSE(goes());
    one->send(m_gm_command_tos{.text = "guild 双城会 6 1"});
    two->send(m_gm_command_tos{.text = "guild 双城会 6 5"});
    EXPECT_TRUE(goes());
    one->send(m_family_fire_tos{.role_id = two->hero().id});
    two->arrive();
    EXPECT_EQ(two->hero().map->id, kCity) << "he is no member any more";
}

TEST_F(People, AWarOfGuildsIsKnownToWhoWasAwayAndEndsAfterADay) {
    constexpr int64_t kEnemy = 3;
    one->send(m_gm_command_tos{.text = "guild 双城会 6 1"});
    two->send(m_gm_command_tos{.text = "guild 双城会 6 5"});
    two.reset();
    one->send(m_family_battle_start_tos{.family_id = kEnemy});
    two.emplace(play, "two");
    two->arrive();
    const auto enemyOf = [](Client& client) {
        const auto told = client.heard<m_role2_base_reload_toc>();
        return told.empty() ? -1 : told.back().role_base.anti_family_id;
    };
    EXPECT_EQ(enemyOf(*one), kEnemy);
    EXPECT_EQ(enemyOf(*two), kEnemy);
    shiftTime(86400);
    seconds(1);
    EXPECT_EQ(enemyOf(*one), 0);
    EXPECT_EQ(two->heard<m_family_battle_end_toc>().size(), 1u);
}

TEST_F(People, BothSidesOfAGuildWarKnowTheirEnemies) {
    one->send(m_gm_command_tos{.text = "guild 双城会 6 1"});
    two->send(m_gm_command_tos{.text = "guild 听雪楼 6 5"});
    const int64_t own = one->hero().account->role.base.family_id, his = two->hero().account->role.base.family_id;
    one->send(m_family_battle_start_tos{.family_id = his});
    const auto enemy = [](Client& client) {
        const auto told = client.heard<m_family_battle_start_toc>();
        return told.size() == 1 ? told[0].family_id : 0;
    };
    EXPECT_EQ(enemy(*one), his);
    EXPECT_EQ(enemy(*two), own);
    two.emplace(play, "two");
    EXPECT_EQ(enemy(*two), own) << "also who was away";
    shiftTime(86400);
    seconds(1);
    for (Client* client : {&*one, &*two}) EXPECT_EQ(client->heard<m_family_battle_end_toc>().size(), 1u);
}

TEST_F(People, WhoCallsHisTeamToADemonSeesItCome) {
    for (Client* client : {&*one, &*two}) {
        client->send(m_gm_command_tos{.text = "guild 双城会 6 5"});
        client->send(m_gm_command_tos{.text = "grade 1"});
    }
    two->send(m_team_accept_tos{.leader_id = one->hero().id});
    one->send(m_family_zhumo_mission_tos{});
    const auto task = one->heard<m_family_zhumo_mission_toc>().back();
    ASSERT_TRUE(task.has_task);
    const auto goThere = [&](Client& client) {
        play.world.moveTo(client.hero(), task.map_id, {task.tx, task.ty});
        client.arrive();
    };
    const auto isMateThere = [&]() -> std::optional<bool> {
        const auto told = one->heard<m_family_zhumo_panel_toc>();
        if (told.empty()) return {};
        return told.back().member_info.at(1).is_distance;
    };
    goThere(*one);
    one->send(m_family_zhumo_gather_tos{});
    EXPECT_EQ(two->heard<m_family_zhumo_gather_toc>().size(), 1u);
    EXPECT_EQ(isMateThere(), false);
    seconds(2);
    EXPECT_EQ(isMateThere(), std::nullopt) << "nothing new";
    goThere(*two);
    seconds(1);
    EXPECT_EQ(isMateThere(), true);
    two->heard<m_family_zhumo_mission_toc>();
    one->send(m_team_change_leader_tos{.role_id = two->hero().id});
    seconds(1);
    EXPECT_TRUE(two->heard<m_family_zhumo_mission_toc>().at(0).is_leader) << "he calls the others now";
}

TEST_F(People, TheLastDemonOfTheDayEndsItsTeam) {
    constexpr int kADay = 3;
    for (Client* client : {&*one, &*two})
        for (const char* wish : {"guild 双城会 6 5", "grade 1"}) client->send(m_gm_command_tos{.text = wish});
    two->send(m_team_accept_tos{.leader_id = one->hero().id});
    for (int fight = 1; fight <= kADay; ++fight) {
        one->send(m_family_zhumo_mission_tos{});
        const auto task = one->heard<m_family_zhumo_mission_toc>().back();
        for (Client* client : {&*one, &*two})
            play.world.moveTo(client->hero(), task.map_id, {task.tx, task.ty}), client->arrive();
        one->send(m_family_zhumo_enter_tos{});
        Instance* hall = Instance::of(play.world, two->hero());
        ASSERT_TRUE(hall);
        one->arrive(), two->arrive();
        hall->end(true);
        EXPECT_NE(two->hero().account->role.base.team_id, 0) << "in there they spare each other";
        for (Client* client : {&*one, &*two}) hall->leave(client->hero()), client->arrive();
        EXPECT_EQ(two->hero().account->role.base.team_id != 0, fight < kADay) << fight;
    }
    EXPECT_EQ(two->heard<m_family_zhumo_leave_toc>().size(), 1u);
}

TEST_F(People, ATeamsInvitationsEndWithTheFirstThatIsAccepted) {
    Client three(play, "three");
    const int64_t first = one->hero().id, second = two->hero().id;
    one->send(m_team_invite_tos{.role_id = second});
    three.send(m_team_invite_tos{.role_id = second});
    two->send(m_team_accept_tos{.leader_id = first});
    two->heard<m_common_error_toc>();
    two->send(m_team_accept_tos{.leader_id = three.hero().id});
    const auto late = two->heard<m_common_error_toc>();
    ASSERT_EQ(late.size(), 1u);
    EXPECT_EQ(late[0].error_str, "您已经在队伍中");

    two->send(m_team_leave_tos{});  // the first one is left alone
    three.send(m_team_create_tos{});
    three.heard<m_team_invite_toc>();
    three.send(m_team_invite_tos{.role_id = first});
    EXPECT_TRUE(three.heard<m_team_invite_toc>().at(0).succ);
    one->heard<m_team_apply_toc>();
    one->send(m_team_accept_tos{.leader_id = three.hero().id});
    const auto joined = one->heard<m_team_apply_toc>();
    ASSERT_EQ(joined.size(), 1u);
    EXPECT_EQ(joined[0].role_list.size(), 2u);
    EXPECT_EQ(one->hero().account->role.base.team_id, three.hero().account->role.base.team_id);
}

TEST_F(People, AllHeroesStandOnTheBoards) {
    constexpr int kPower = 101;
    for (Client* c : {&*one, &*two}) c->hero().account->role.fight.combat_power = 5'000'000 + c->hero().id;
    two.reset();
    one->heard<m_ranking_list_toc>();
    one->send(m_ranking_list_tos{.rank_key = kPower});
    const auto board = one->heard<m_ranking_list_toc>().at(0);
    ASSERT_GE(board.ranking_list.size(), 2u);
    EXPECT_NE(board.ranking_list[0].find("|two|"), std::string::npos) << "though he is away";
    EXPECT_EQ(board.self_ranking, 2);
}

TEST_F(People, WhatTheyHuntTogetherCountsForBoth) {
    constexpr int kQuest = 10000147, kBoss = 52000101;
    for (Client* c : {&*one, &*two}) {
        c->send(m_gm_command_tos{.text = "miss " + std::to_string(kQuest)});
        c->send(m_mission_do_tos{.id = kQuest});
        play.world.moveTo(c->hero(), kField, {16, 46});
        c->arrive();
    }
    const auto falls = [&] {
        two->heard<m_mission_listener_toc>();
        play.world.wound(one->hero(), *play.world.place(*one->hero().map, kBoss, {16, 46}, 1), 1, {});
        return two->heard<m_mission_listener_toc>().size();
    };
    EXPECT_EQ(falls(), 0u) << "they do not know each other";
    one->send(m_team_invite_tos{.role_id = two->hero().id});
    two->send(m_team_accept_tos{.leader_id = one->hero().id});
    EXPECT_EQ(falls(), 1u);
}

TEST_F(People, ABannerCallsTheGuildToWhoRaisesIt) {
    constexpr int kBanner = 1261309, kOfGuild = 2, kWhenCalled = 7;
    const auto raise = [&] {
        const auto& goods = one->hero().account->goods;
        one->send(m_item_use_tos{.itemid = std::ranges::find(goods, kBanner, &p_goods::typeid_)->id, .usenum = 1});
    };
    play.world.give(one->hero(), kBanner, 2);
    raise();
    EXPECT_EQ(play.world.countItems(one->hero(), kBanner), 2) << "he has no guild";
    for (Client* member : {&*one, &*two}) member->send(m_gm_command_tos{.text = "guild 听雪楼 6 1"});
    play.world.moveTo(one->hero(), kField, {30, 30});
    one->arrive();
    Client stranger(play, "three");
    raise();
    EXPECT_EQ(play.world.countItems(one->hero(), kBanner), 1);
    EXPECT_TRUE(stranger.heard<m_role2_call_toc>().empty());
    const auto calls = two->heard<m_role2_call_toc>();
    ASSERT_EQ(calls.size(), 1u);
    EXPECT_EQ(calls[0].type, kOfGuild);
    two->send(m_map_transfer_tos{
        .map_id = calls[0].map_id, .tx = int16_t(calls[0].tx), .ty = int16_t(calls[0].ty), .mode = kWhenCalled});
    EXPECT_EQ(two->hero().map, one->hero().map);
}

TEST_F(People, HeroesOfTwoGuildsFightForTheFlags) {
    constexpr int kFlags = 70, kMap = 300007;
    for (const auto& [c, guild] : {std::pair(&*one, "甲会"), std::pair(&*two, "乙会")})
        for (const std::string& wish : {std::string("lv 130"), std::string("guild ") + guild})
            c->send(m_gm_command_tos{.text = wish});
    ASSERT_TRUE(Event::begin(play.world, kFlags));
    one->send(m_cross_server_enter_tos{.map_id = kMap});
    EXPECT_EQ(one->heard<m_cross_server_enter_toc>().at(0).reason, "达到1转后方可参加") << "as its rules say";
    for (Client* c : {&*one, &*two}) {
        c->send(m_gm_command_tos{.text = "grade 1"});
        c->send(m_cross_server_enter_tos{.map_id = kMap}), c->arrive();
    }
    ASSERT_EQ(two->hero().map->id, kMap);
    EXPECT_EQ(Rivals::refusal(play.world, one->hero(), two->hero()), 0);
    Event::end(play.world, kFlags);
}

TEST_F(People, TwoHeroesOfATournamentMeetInItsRing) {
    constexpr int kTournament = 41, kHall = 300003;
    enum { Won = 1, Lost };
    for (Client* c : {&*one, &*two}) c->send(m_gm_command_tos{.text = "lv 130"});
    ASSERT_TRUE(Event::begin(play.world, kTournament));
    for (Client* c : {&*one, &*two}) c->send(m_cross_server_enter_tos{.map_id = kHall});
    bool haveMet = false;
    play.until([&] {
        bool isRoundOver = true;
        for (Client* c : {&*one, &*two}) {
            if (!c->hero().isThere) c->arrive();
            const Instance* ring = Instance::of(play.world, c->hero());
            if (!ring) continue;
            isRoundOver = false;
            for (Player* rival : std::vector(ring->players())) {
                if (rival == &c->hero() || rival->isDead() || ring->isOver() || c->hero().isDead()) continue;
                haveMet |= rival->session != nullptr;
                Rivals::wound(play.world, c->hero(), *rival, int(rival->hp));
            }
        }
        if (isRoundOver) shiftTime(1);
        return haveMet;
    });
    const auto first = one->heard<m_cross_1v1_result_toc>(), second = two->heard<m_cross_1v1_result_toc>();
    ASSERT_FALSE(first.empty() || second.empty());
    EXPECT_EQ(first.back().type, Won);
    EXPECT_EQ(first.back().role_name, "two");
    EXPECT_EQ(second.back().type, Lost);
    Event::end(play.world, kTournament);
}

TEST_F(People, WhoHasARedNameIsHuntedInTheCity) {
    constexpr int kAWhile = 30;
    Player& hero = one->hero();
    for (const bool isRed : {false, true}) {
        play.world.set(hero, "pk_points", isRed ? 1000 : 0);
        play.world.moveTo(hero, kCity, {77, 121}), one->arrive();
        hero.hp = hero.maxHp;
        one->heard<m_role2_dead_toc>();
        seconds(kAWhile);
        EXPECT_EQ(one->heard<m_role2_dead_toc>().size(), isRed ? 1u : 0u) << "and then they spare him for a while";
    }
}

TEST_F(People, WhoFallsInTheArenaBearsNoGrudge) {
    constexpr int kArena = 66002, kPalace = 10532;
    for (const int map : {kArena, kPalace, kField}) {
        for (Client* c : {&*one, &*two}) play.world.moveTo(c->hero(), map, {30, 40}), c->arrive();
        two->hero().hp = two->hero().maxHp;
        one->heard<m_role2_kill_toc>();
        Rivals::wound(play.world, one->hero(), two->hero(), int(two->hero().hp));
        EXPECT_EQ(one->heard<m_role2_kill_toc>().size(), 1u);
        EXPECT_EQ(one->hero().account->role.base.pk_points > 0, map == kField) << map;
    }
}

TEST_F(People, WhoIsRunOverCanNeitherWalkNorStrike) {
    constexpr int kRush = 104, kAll = 1;
    for (Client* c : {&*one, &*two}) {
        play.world.moveTo(c->hero(), kField, {30, 40}), c->arrive();
        c->hero().account->role.base.pk_mode = kAll;
    }
    const auto rush = [](Client& from, Client& at) {
        from.heard<m_fight_attack_toc>();
        from.send(m_fight_attack_tos{.skill_id = kRush, .target_id = at.hero().id});
        return from.heard<m_fight_attack_toc>().at(0).err_code == 0;
    };
    ASSERT_TRUE(rush(*one, *two));
    const Tile before = two->hero().tile;
    two->send(m_move_walk_tos{.tx = int16_t(before.x + 1), .ty = int16_t(before.y)});
    EXPECT_EQ(two->hero().tile.x, before.x);
    two->send(m_fight_attack_tos{.skill_id = 201, .target_id = one->hero().id});
    EXPECT_NE(two->heard<m_fight_attack_toc>().back().err_code, 0);
    shiftTime(5);
    two->send(m_move_walk_tos{.tx = int16_t(before.x + 1), .ty = int16_t(before.y)});
    EXPECT_EQ(two->hero().tile.x, before.x + 1);
    constexpr int kByHeaven = 140051;
    two->hero().addBuff(*gameconfig::buffVO[kByHeaven], 3);
    two->send(m_move_walk_tos{.tx = int16_t(before.x), .ty = int16_t(before.y)});
    EXPECT_EQ(two->hero().tile.x, before.x + 1) << "heaven stuns as thoroughly";
}

TEST_F(People, WhoIsOnlyStruckRunsOn) {
    for (Client* c : {&*one, &*two}) play.world.moveTo(c->hero(), kField, {30, 40}), c->arrive();
    const Tile at = two->hero().tile;
    two->hero().path = {{at.x + 1, at.y}, {at.x + 2, at.y}};
    Rivals::wound(play.world, one->hero(), two->hero(), 1);
    EXPECT_EQ(two->hero().path.size(), 2u) << "else his next way would begin where he was struck";
}

TEST_F(People, AHealerAlsoHealsWhoStandsBesideHimInHisTeam) {
    constexpr int kHeal = 306;
    Client three(play, "three");
    three.send(m_team_invite_tos{.role_id = two->hero().id});
    two->send(m_team_accept_tos{.leader_id = three.hero().id});
    for (Client* c : {&*one, &*two, &three}) play.world.moveTo(c->hero(), kField, {30, 40}), c->arrive();
    three.send(m_fight_attack_tos{.skill_id = kHeal, .target_id = three.hero().id});
    const auto recovers = [](Client& who) {
        constexpr int kRecovery = 1;
        return std::ranges::count(who.hero().account->role.fight.buffs, kRecovery, &p_buff::buff_type) > 0;
    };
    EXPECT_TRUE(recovers(three) && recovers(*two));
    EXPECT_FALSE(recovers(*one));
}

/// In the mode that spares nobody.
TEST_F(People, HallsThatATeamEntersTogetherSpareIt) {
    constexpr int kDemons = 640011, kTreasure = 900001, kAll = 1;
    two->send(m_team_accept_tos{.leader_id = one->hero().id});
    one->hero().account->role.base.pk_mode = kAll;
    for (const int map : {kDemons, kTreasure, kField}) {
        for (Client* c : {&*one, &*two}) play.world.moveTo(c->hero(), map, {30, 40}), c->arrive();
        EXPECT_EQ(Rivals::refusal(play.world, one->hero(), two->hero()) == 0, map == kField) << map;
    }
}

TEST_F(People, WhoHasFoughtABossDicesForIt) {
    constexpr int kBoss = 51002201;
    Client three(play, "three");
    for (Client* c : {&*one, &*two, &three}) play.world.moveTo(c->hero(), kField, {30, 40}), c->arrive();
    const auto falls = [&](bool isHelped) {
        Beast& boss = *play.world.place(*one->hero().map, kBoss, {30, 41});
        if (isHelped) play.world.wound(two->hero(), boss, 1, {});
        play.world.wound(one->hero(), boss, boss.hp, {});
        std::string dicers;
        for (Client* c : {&*one, &*two, &three})
            if (!c->heard<m_team_boss_roll_info_toc>().empty()) dicers += c->hero().name + " ";
        return dicers;
    };
    EXPECT_EQ(falls(false), "") << "they only stood by";
    EXPECT_EQ(falls(true), "one two ");
    three.send(m_team_accept_tos{.leader_id = one->hero().id});
    EXPECT_EQ(falls(false), "one three ") << "his team";
}

TEST_F(People, WhoIsSecondAtAThingReadsThatItIsTaken) {
    constexpr int kSword = 1011005, kTaken = 1202;
    for (Client* c : {&*one, &*two}) play.world.moveTo(c->hero(), kField, {30, 40}), c->arrive();
    play.world.drop(*one->hero().map, one->hero().tile, kSword, 1, false, 0);
    const m_map_pick_tos pick{.drop_id = one->hero().map->drops.back().id};
    std::vector<int> answers;
    for (Client* c : {&*one, &*two}) c->send(pick), answers.push_back(c->heard<m_map_pick_toc>().at(0).err_code);
    EXPECT_EQ(answers, (std::vector{0, kTaken}));
    EXPECT_EQ(play.world.countItems(two->hero(), kSword), 0);
}

TEST_F(People, WhoSearchForAFightOfThreesAtOnceAreFoes) {
    constexpr int kAlone = 1, kSearch = 11, kWon = 2, kLost = 0;
    for (Client* c : {&*one, &*two}) {
        c->send(m_gm_command_tos{.text = "lv 126"});
        c->send(m_cross_4v4_team_create_tos{.type = kAlone});
        c->send(m_cross_4v4_team_ready_tos{});
    }
    seconds(kSearch);
    one->arrive(), two->arrive();
    ASSERT_EQ(one->hero().map, two->hero().map);
    EXPECT_EQ(Rivals::refusal(play.world, one->hero(), two->hero()), 0);
    EXPECT_EQ(one->heard<m_cross_4v4_map_info_toc>().back().role_list.size(), 6u);
    for (Player* foe : Fighters::standing(*one->hero().map, Fighters::campOf(two->hero())))
        Rivals::wound(play.world, one->hero(), *foe, int(foe->hp));
    EXPECT_EQ(one->heard<m_cross_4v4_game_end_toc>().at(0).result, kWon);
    EXPECT_EQ(two->heard<m_cross_4v4_game_end_toc>().at(0).result, kLost);
}

struct Lovers : People {
    Client three{play, "three"};
    void SetUp() override {
        play.world.setAge(10);
        for (Client* c : {&*one, &*two, &three}) c->send(m_gm_command_tos{.text = "grade 9"});
    }
    void proposesToThree(Client& lover) {
        play.world.gain(lover.hero(), Money::Gold, 6000);
        lover.send(m_marriage_propose_tos{.op = 1, .role_id = three.hero().id, .text = "可愿与我携手？"});
        ASSERT_EQ(lover.heard<m_marriage_propose_toc>().at(0).err_code, 0);
    }
};

TEST_F(Lovers, WhomSheDoesNotTakeReadsAnAnswer) {
    proposesToThree(*one), proposesToThree(*two);
    const auto asked = three.heard<m_marriage_propose_toc>();
    ASSERT_EQ(asked.size(), 2u);
    const p_proposal& second = asked[1].info.at(0);
    three.send(m_marriage_deal_propose_tos{.op = 1, .role_id = second.role_id, .timestamp = second.timestamp});
    EXPECT_EQ(two->heard<m_marriage_deal_propose_toc>().at(0).err_code, 0);
    EXPECT_EQ(one->heard<m_marriage_deal_propose_toc>().at(0).reason, "three婉拒了你的求婚");
}

TEST_F(Lovers, AChildWalksBesideOneOfItsParents) {
    two->send(m_gm_command_tos{.text = "marry three"});
    two->send(m_gm_command_tos{.text = "child 1 20"});
    const int64_t child = two->heard<m_children_info_toc>().back().children_list.at(0).children_id;
    const auto calls = [child](Client& parent) {
        parent.heard<m_children_battle_toc>();
        parent.send(m_children_battle_tos{.children_id = child});
        return parent.heard<m_children_battle_toc>().at(0).reason;
    };
    EXPECT_EQ(calls(*two), "");
    EXPECT_EQ(calls(three), "子女正随伴侣出战");
    two.reset();
    EXPECT_EQ(calls(three), "") << "who is away has nobody beside him";
    two.emplace(play, "two");
    EXPECT_EQ(calls(*two), "子女正随伴侣出战");
}

TEST_F(Lovers, AChildIsTurnedIntoPillsOnce) {
    constexpr int kPill = 20000805;
    const auto turns = [&](Client& parent, int64_t child) {
        const int64_t before = play.world.countItems(parent.hero(), kPill);
        parent.send(m_children_hualing_tos{.children_id = child});
        return play.world.countItems(parent.hero(), kPill) - before;
    };
    const auto bears = [&] {
        one->send(m_gm_command_tos{.text = "child 1 90 4"});
        return one->heard<m_children_info_toc>().back().children_list.at(0).children_id;
    };
    one->send(m_gm_command_tos{.text = "marry two"});
    const int64_t first = bears();
    two.reset();
    const int64_t all = turns(*one, first);
    EXPECT_GT(all, 2);
    two.emplace(play, "two");
    EXPECT_EQ(turns(*two, first), 0);
    two->send(m_letter_get_tos{});
    const auto letters = two->heard<m_letter_get_toc>().back().letters;
    EXPECT_EQ(std::ranges::count(letters, "子女化灵", &p_letter_simple::title), 1) << "he learns that it has gone";

    const int64_t second = bears();
    one->send(m_marriage_divorce_tos{});
    const int64_t his = turns(*one, second), hers = turns(*two, second);
    EXPECT_TRUE(his > 0 && hers > 0);
    EXPECT_EQ(his + hers, all) << "also when they have parted";
}

/// Before the entrance of a demon's den that one of them has woken.
struct DemonHunters : People {
    Beast* entrance = nullptr;
    void SetUp() override {
        two->send(m_team_accept_tos{.leader_id = one->hero().id});
        raise();
    }
    void raise() {
        constexpr int kEntrance = 90000101;
        one->send(m_gm_command_tos{.text = "demon"});
        const auto told = one->heard<m_treasure_map_demon_toc>();
        ASSERT_FALSE(told.empty());
        Map* map = play.world.map(told.back().pos.map_id);
        for (Beast& b : map->beasts)
            if (b.row->typeid_ == kEntrance) entrance = &b;  // the last one
        ASSERT_TRUE(entrance);
        goTo(*one, *map, entrance->tile);
    }
    void goTo(Client& who, const Map& map, Tile at) { play.world.moveTo(who.hero(), map.id, at), who.arrive(); }
    void enter() { one->send(m_treasure_map_enter_tos{.map_id = one->hero().map->id, .npc_id = entrance->id}); }
};

TEST_F(DemonHunters, SpareWhoseLineBrokeAsHeComesBack) {
    goTo(*two, *one->hero().map, one->hero().tile);
    enter();
    one->arrive(), two->arrive();
    ASSERT_EQ(Instance::of(play.world, two->hero()), Instance::of(play.world, one->hero()));
    const int64_t team = two->hero().account->role.base.team_id;
    two.reset();
    seconds(200);
    one->heard<m_map_sight_toc>();
    two.emplace(play, "two");
    ASSERT_EQ(two->hero().map, one->hero().map);
    const auto seen = one->heard<m_map_sight_toc>();
    ASSERT_FALSE(seen.empty());
    EXPECT_EQ(seen.back().roles.at(0).team_id, team) << "from the first moment on";
    two->arrive();
    EXPECT_EQ(two->hero().account->role.base.team_id, team);
    EXPECT_NE(Rivals::refusal(play.world, one->hero(), two->hero()), 0);

    two.reset();
    Instance::of(play.world, one->hero())->end(true);
    seconds(70);
    two.emplace(play, "two");
    EXPECT_EQ(two->hero().account->role.base.team_id, 0) << "nobody waits for ever";
}

/// The way costs no shoes, though a pack lies there.
TEST_F(DemonHunters, ACallEndsWithTheWayOrTheGate) {
    constexpr int kShoes = 2001054, kNear = 8;
    play.world.takeItems(two->hero(), kShoes, play.world.countItems(two->hero(), kShoes));
    const elementposRow* pack = nullptr;
    for (int i = 0; i < 200 && !pack; ++i) {
        raise();
        for (const auto* at : gameconfig::elementmapmonster[one->hero().map->id])
            if (distance({at->tx, at->ty}, entrance->tile) <= kNear) pack = at;
    }
    ASSERT_TRUE(pack);
    const Map& map = *one->hero().map;
    one->hero().tile = {pack->tx, pack->ty};
    const auto follows = [&] {
        goTo(*two, *play.world.map(kField), {30, 40});
        two->send(m_map_transfer_tos{.map_id = map.id, .tx = int16_t(pack->tx), .ty = int16_t(pack->ty)});
        two->arrive();
        return two->hero().map == &map;
    };
    one->send(m_treasure_map_gather_tos{});
    seconds(2);
    EXPECT_TRUE(follows());
    seconds(2);
    EXPECT_FALSE(follows()) << "he was there";
    one->send(m_treasure_map_gather_tos{});
    enter();
    EXPECT_FALSE(follows()) << "the gate is gone";
}

TEST_F(People, AChangeOfClassLeavesTheTeamAsItIs) {
    constexpr int kPermit = 21700201, kMage = 2;
    one->send(m_gm_command_tos{.text = "grade 10"});
    play.world.give(one->hero(), kPermit, 1);
    two->send(m_team_accept_tos{.leader_id = one->hero().id});
    const int64_t team = two->hero().account->role.base.team_id;
    one->send(m_role2_tranf_career_tos{.catetory = kMage});
    ASSERT_TRUE(one->heard<m_role2_tranf_career_toc>().at(0).succ);
    one.reset();
    one.emplace(play, "one");
    EXPECT_EQ(one->hero().account->role.base.team_id, team);
    EXPECT_EQ(one->hero().seen().team_id, team);
    one.reset();
    EXPECT_EQ(two->hero().seen().team_id, 0) << "a line that breaks ends it, and who is left alone is free";
}

TEST_F(People, EverybodySeesASupplyCart) {
    constexpr int kSetOut = 1, kLand = 51002, kCart = 67001901;
    for (const char* wish : {"guild 双城会 6 1", "grade 9", "set family_contribute 100000", "gold 10000"})
        one->send(m_gm_command_tos{.text = wish});
    play.world.moveTo(two->hero(), kLand, {16, 50}), two->arrive();
    const auto sees = [&](Client& who) {
        size_t carts = 0;
        for (const auto& sight : who.heard<m_map_sight_toc>())
            carts += size_t(std::ranges::count(sight.monsters, kCart, &p_map_monster::typeid_));
        return carts > 0;
    };
    sees(*two);
    one->send(m_family_yabiao_do_tos{.type = kSetOut});
    EXPECT_EQ(one->heard<m_family_yabiao_do_toc>().at(0).reason, "");
    one->arrive();
    EXPECT_TRUE(sees(*one));
    EXPECT_TRUE(sees(*two));
    Client three(play, "three");
    play.world.moveTo(three.hero(), kLand, {16, 50}), three.arrive();
    EXPECT_TRUE(sees(three)) << "also who comes later";
}

TEST_F(People, WhoIsSentToSomebodyOfTheTownStandsBesideHim) {
    for (const auto& npc : gameconfig::npcBaseVo.rows()) {
        if (npc.mapid != kCity) continue;
        play.world.moveTo(one->hero(), kCity, {npc.xpos, npc.ypos});
        const Tile at = one->hero().tile;
        EXPECT_EQ(std::pair(std::abs(at.x - npc.xpos), at.y - npc.ypos), std::pair(1, 0)) << npc.name;
    }
}

}  // namespace
