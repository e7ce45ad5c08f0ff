/*
 * Checks the boss panel from outside: server messages go in through a TestClient, and the tests
 * look at what the models answer, at the text of the view tree or at the messages that were sent.
 * Each test makes its own client at a chosen level, then receives the reports it needs before it
 * looks. Role attributes are often written straight into myRole(), which tells nobody, so where a
 * view must notice the change an event or a message follows.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/bossFB/BossScoreModel.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/bossfb.h"
#include "proto/dungeon.h"
#include "proto/mission.h"
#include "proto/role.h"
#include "proto/yueka.h"
#include "tests/harness/TestClient.h"

namespace {

BossFBModel& model() { return BossFBModel::getInstance(); }
// Keeps only the type ids, in their order, so one comparison checks both who is listed and in
// which sequence.
std::vector<int> ids(const BossFBModel::Bosses& bosses) {
    std::vector<int> all;
    for (const auto& boss : bosses) all.push_back(boss.typeid_);
    return all;
}
constexpr int kChief = 51002201, kBull = 51002301, kBirds = 700001301, kVip = 81000501, kTemple = 81000101;

}  // namespace

TEST(BossPanel, WhoCanBeBeatenNow) {
    TestClient client{inGame(level(80))};
    // The report's order differs from the table's on purpose: the model has to sort by its table,
    // not keep what came in. kBull waits, which must keep him in the full list and out of the
    // current one.
    const m_dabao_fb_info_toc all{
        .boss_info = {{kTemple, 2}, {kBirds, 2}, {kVip, 2}, {kBull, 1}, {kChief, 2}, {51002101, 2}, {99, 2}}};
    client.receive(all);
    EXPECT_EQ(ids(model().getAllBossList()), (std::vector{kChief, kBull, kBirds, kVip, kTemple}))
        << "in the order of their table; a deer and somebody unknown are none";
    const struct {
        int level, grade, vip;
        std::vector<int> bosses;
    } cases[] = {{1, 0, 0, {kChief}},
                 {80, 0, 0, {kBirds, kChief}},
                 {80, 0, 1, {kBirds, kVip, kChief}},
                 {80, 1, 1, {kBirds, kTemple, kVip, kChief}}};
    // Level 80 adds kBirds above kChief, the vip level adds kVip, and the rebirth adds kTemple
    // between the two. kBull is in none of the four lists because he waits.
    for (const auto& c : cases) {
        auto& me = myRole().attr;
        // No event follows these writes, so the current list has to be worked out from the role
        // when it is asked for.
        me.level = c.level, me.grade = c.grade, me.super_vip_level = c.vip;
        EXPECT_EQ(ids(model().getCurBossList()), c.bosses) << c.level << " " << c.grade << " " << c.vip;
        EXPECT_EQ(model().getTipNum(1), int(c.bosses.size()));
    }
}

// The circles and claws that a strong warrior outlasts kill one who needs twice as long.
TEST(BossPanel, WhoStrikesWeaklyIsWarnedOfALongFight) {
    TestClient client{inGame(level(80))};
    auto& me = myRole();
    me.attr.category = 1;
    me.fight.max_hp = 45000, me.fight.defence = 1200, me.fight.immune = 0;
    // Health, defence and immunity stay the same in both cases. Half the attack can change the
    // answer only by making the fight longer.
    for (const auto& [attack, stands] : {std::pair{1800, true}, {900, false}}) {
        me.fight.max_attack = attack;
        EXPECT_EQ(BossFBModel::standsUpTo(kBirds), stands) << attack;
    }
}

TEST(BossPanel, OnlyMembersAreLedToTheirGrounds) {
    constexpr int kOfMembers = 81001404;
    TestClient client{inGame(level(80))};
    client.receive(m_dabao_fb_info_toc{.boss_info = {{kOfMembers, 2}, {kChief, 2}}});
    for (const bool isMember : {false, true}) {
        // The bool becomes vip level 0 or 1. Membership changes who may enter, hence the current
        // list, while the full list keeps both bosses.
        client.receive(m_vip_info_toc{.vip_level = isMember});
        EXPECT_EQ(model().getCurBossList().size(), isMember ? 2u : 1u);
        EXPECT_EQ(model().getAllBossList().size(), 2u);
    }
}

TEST(BossPanel, AReportKeepsTheChoice) {
    TestClient client{inGame(level(80))};
    client.receive(m_dabao_fb_info_toc{.boss_info = {{kChief, 2}, {kBull, 2}, {kBirds, 2}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kOpen);
    client.seconds(0.5);
    // The detail area names the chosen boss, so finding a name there tells who is chosen.
    const auto isOnShow = [&](const char* name) {
        return client.tree("AliveBossView/detail").find(name) != std::string::npos;
    };
    // Nobody has tapped a row yet, so the first of the list is shown, and that is the strongest,
    // kBirds.
    EXPECT_TRUE(isOnShow("焚天赤龙"));
    client.receive(m_dabao_fb_info_toc{.boss_info = {{kChief, 2}, {kBull, 2}, {kBirds, 1}}});
    EXPECT_TRUE(isOnShow("狂牛妖王")) << "the chosen one fell: the first is";
    // kBirds is first again, so a choice remembered as "row one" would jump to him. It has to be
    // remembered as the boss.
    client.receive(m_dabao_fb_info_toc{.boss_info = {{kChief, 2}, {kBull, 2}, {kBirds, 2}}});
    EXPECT_TRUE(isOnShow("狂牛妖王")) << "a stronger one above him changes nothing";
}

TEST(BossPanel, WhomAQuestNamesIsOnShow) {
    constexpr int kQuest = 10000178, kTwins = 62000201;
    TestClient client{inGame(level(61))};
    // Both maps have an unused entry, so the counts alone would lead to 620001. The quest has to
    // make the choice.
    client.receive(m_copy_progress_toc{.enter_list = {620001, 0, 0, 620002, 0, 0}});
    client.receive(
        m_mission_list_toc{.list = {{.id = kQuest,
                                     .current_status = MissionConstant::STATUS_INDO,
                                     .listener_list = {{MissionConstant::LISTENER_TYPE_MONSTOR, kTwins, 0, 1}}}}});
    // No open event is sent in this test: following the quest's link must open the panel, on the
    // right tab, by itself. The list holds one quest, so its row is the first.
    TrackerRows::all().at(0).link.follow();
    client.seconds(0.5);
    EXPECT_NE(client.tree("PersonalBossView/detail").find("双煞魔将"), std::string::npos);
}

TEST(BossPanel, WhoRisesSeesWhomHeMayStrikeNow) {
    TestClient client{inGame(level(50))};
    client.receive(m_dabao_fb_info_toc{.boss_info = {{kChief, 2}, {kBirds, 2}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kOpen);
    client.seconds(0.5);
    const auto isListed = [&] { return client.tree("AliveBossView").find("焚天赤龙") != std::string::npos; };
    EXPECT_FALSE(isListed());
    myRole().attr.level = 80;
    // Writing the level tells nobody; this event is what makes the open list ask the model again.
    Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{50, 80});
    client.frames(2);
    EXPECT_TRUE(isListed());
}

TEST(BossPanel, RowsInSightStayUnderTheFinger) {
    TestClient client{inGame(level(80))};
    m_dabao_fb_info_toc all;
    // Ten living bosses make a list long enough to scroll. kBirds goes in last, so
    // boss_info.back() below is the strongest, whose row stands at the top.
    for (const int id : {kChief, kBull, 51003201, 51003301, 51007201, 51007301, 51012201, 51012301, 700001201, kBirds})
        all.boss_info.push_back({id, 2});
    client.receive(all);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kOpen);
    client.seconds(0.5);
    client.play("drag AliveBossView/list 0 250");
    client.seconds(1.5);
    // Gives the height of one row's button on the screen, or 0 when it isn't found.
    const auto place = [&] {  // of one in the middle of the screen
        client.seconds(0.5);
        const Node* button = Drive::find("AliveBossView/go51007301");
        return button ? button->toScreen()({0, 0}).y : 0;
    };
    const float before = place();
    // Without this a missing button would give 0 before and after, and the comparisons below would
    // pass for nothing.
    ASSERT_GT(before, 0);
    // His row vanishes above the ones in sight, and comes back with the second report. Both times
    // the list must shift its scroll position by that row, or the finger would land on a
    // neighbour.
    all.boss_info.back().state = 1;  // the strongest, far above
    client.receive(all);
    EXPECT_NEAR(place(), before, 1);
    all.boss_info.back().state = 2;
    client.receive(all);
    EXPECT_NEAR(place(), before, 1);
}

TEST(BossPanel, OneEntersThePersonalBossOneLooksAt) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, OpenClose{.index = 2});
    client.receive(m_copy_progress_toc{.enter_list = {620001, 1, 0, 620002, 0, 0, 620003, 0, 0}});
    client.seconds(0.5);
    // Taps the enter button and gives the map that the request asks for, which is the map of the
    // boss on show.
    const auto enters = [&] {
        client.tap("PersonalBossView/enterBtn");
        return client.sent<m_copy_enter_tos>().map_id;
    };
    EXPECT_EQ(enters(), 620002) << "the first with an entry left";
    client.tap("PersonalBossView/血甲魔将");
    // 620001 is free again and 620003 is spent. Choosing anew would lead to 620001, so getting
    // 620003 shows that the tap is remembered even for a boss without an entry left.
    client.receive(m_copy_progress_toc{.enter_list = {620001, 0, 0, 620002, 0, 0, 620003, 1, 0}});
    EXPECT_EQ(enters(), 620003) << "new counts change nothing";
    // 620002 now has the most bought entries, which must not draw the choice away either.
    client.receive(m_copy_progress_toc{.enter_list = {620001, 1, 1, 620002, 1, 2, 620003, 1, 1}});
    EXPECT_EQ(enters(), 620003) << "bought ones neither";
}

TEST(BossPanel, APersonalBossShinesOnlyForWhoIsLetIn) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, OpenClose{.index = 2});
    client.receive(m_copy_progress_toc{.enter_list = {620006, 0, 0}});  // for the reborn
    const auto shines = [&] {
        client.seconds(0.5);
        return client.tree("PersonalBossView/list").find("redDot") != std::string::npos;
    };
    EXPECT_FALSE(shines());
    myRole().attr.grade = 1;
    // The same counts once more: the grade was written without an event, and the message makes the
    // list look at it again.
    client.receive(m_copy_progress_toc{.enter_list = {620006, 0, 0}});
    EXPECT_TRUE(shines());
}

TEST(BossPanel, WhatAStarTellsGoesWhenItIsLit) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, OpenClose{.index = 3});
    // With level 0 the next star is number 1, so a tap on ballBtn1 both opens its tip and asks to
    // light it.
    client.receive(m_boss_score_info_toc{.level = 0});
    client.seconds(0.5);
    client.tap("BossScoreView/ballBtn1");
    client.tap("BossScoreView/ballBtn1");
    EXPECT_EQ(client.allSent<m_boss_score_level_up_tos>().size(), 1u) << "the second would pay for another star";
    const auto says = [&](const char* text) { return client.tree("BossScoreView").find(text) != std::string::npos; };
    EXPECT_TRUE(says("【未激活】"));
    // The level moves from 0 to 1, and the view drops the tip that was written for level 0.
    client.receive(m_boss_score_level_up_toc{.level = 1});
    client.frames(5);
    EXPECT_FALSE(says("【未激活】"));
}

// Pages hold 12 stars: 11 / 12 + 1 = 1, 12 / 12 + 1 = 2, 47 / 12 + 1 = 4. At 48 the sum would be 5
// and is held at 4.
TEST(BossPanel, StarsAndTheirPages) {
    TestClient client{inGame(level(80))};
    const struct {
        int level, page;
        bool hasNext;
    } cases[] = {{0, 1, true}, {11, 1, true}, {12, 2, true}, {47, 4, true}, {48, 4, false}};
    auto& score = BossScoreModel::getInstance();
    for (const auto& c : cases) {
        client.receive(m_boss_score_info_toc{.level = c.level});
        EXPECT_EQ(BossScoreModel::pageOf(c.level), c.page) << c.level;
        EXPECT_EQ(score.getNextLevelData() != nullptr, c.hasNext) << c.level;
    }
    // The last case left the model at level 48, where checkNext() passes for want of a next star.
    // The tip must be 0 all the same.
    EXPECT_EQ(score.getBossScoreTipNum(), 0) << "nothing comes after the last";

    client.receive(m_boss_score_info_toc{.level = 0});
    client.receive(m_role_score_query_toc{.type = 4, .score = 1100});
    // 100000 + 119999 is one coin short of the first star's 220000; one more bound coin makes it
    // enough.
    myRole().attr.silver = 100000, myRole().attr.silver_bind = 119999;
    EXPECT_EQ(score.getBossScoreTipNum(), 0);
    myRole().attr.silver_bind = 120000;
    EXPECT_EQ(score.getBossScoreTipNum(), 1) << "bound and free coins count together";
}
