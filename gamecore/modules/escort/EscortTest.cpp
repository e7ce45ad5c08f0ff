/*
 * Plays the server and the player against the escort windows: receive brings messages in, tap
 * presses a node found by its path, and allSent tells which requests went out. The fixture starts
 * in the game at level 80, and its open brings up the choice of prisoners with a given grade
 * waiting. The tests follow an escort from that choice over the panel under way to the hand-over,
 * with refusals, a broken line and a new login between.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/sendNpc.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/escort/EscortEvents.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/mission.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

struct Escort : testing::Test {
    void open(int grade) {
        client.receive(m_send_npc_type_toc{.type = 1, .remain = 2});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kOpen);
        client.receive(m_send_npc_random_toc{.type = 1, .level = grade, .free_num = 1});
        // Takes away the requests that opening has caused: allSent hands out what has gone since
        // it was last called, so a later count starts from nothing.
        client.allSent<m_send_npc_random_tos>();
    }
    TestClient client{inGame(level(80))};
};

/// Their rows lie in a table that many features share.
TEST(Prisoners, HaveALook) {
    // A row whose monsterID has no entry in monsterVO fails with its grade in the message.
    for (const auto& row : gameconfig::sendNpc.rows()) EXPECT_TRUE(gameconfig::monsterVO[row.monsterID]) << row.level;
}

TEST_F(Escort, WhoIsYoungLeadsOnlyTheBestPrisoner) {
    const struct {
        int level, grade;
        // At 79 grade 4 is refused and grade 5 starts, at 80 even grade 1 will do; 99 is no grade,
        // and nothing may be sent for it.
        bool starts;
    } kCases[] = {{79, 4, false}, {79, 5, true}, {80, 1, true}, {80, 99, false}};
    for (auto& c : kCases) {
        SCOPED_TRACE(std::to_string(c.level) + " " + std::to_string(c.grade));
        myRole().attr.level = c.level;
        open(c.grade);
        client.tap("NpcEscortPrisonerView/startBtn");
        // Tapped twice on purpose: the first request is still unanswered, so the count must be 1
        // and not 2.
        client.tap("NpcEscortPrisonerView/startBtn");
        EXPECT_EQ(client.allSent<m_send_npc_start_tos>().size(), size_t(c.starts));
        myRole().attr.level = 10;  // closing is refused to nobody
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kClose);
        client.frames();
        EXPECT_FALSE(Drive::find("NpcEscortPrisonerView"));
    }
    // His level is still 10 from the last round, so the window must stay shut although the best
    // prisoner waits.
    open(5);
    EXPECT_FALSE(Drive::find("NpcEscortPrisonerView")) << "too young";
}

TEST_F(Escort, WhoCannotPayForAnotherStartsWithTheOneThatWaits) {
    open(4);
    client.tap("NpcEscortPrisonerView/refreshBtn");
    client.tap("NpcEscortPrisonerView/startBtn");
    EXPECT_TRUE(client.allSent<m_send_npc_start_tos>().empty()) << "perhaps a better one comes";
    // The refusal counts as the answer to the draw that was pending, so the next tap on the start
    // button goes through.
    client.receive(m_common_error_toc{.error_code = 6, .error_str = "金币不足"});
    client.tap("NpcEscortPrisonerView/startBtn");
    EXPECT_EQ(client.allSent<m_send_npc_start_tos>().size(), 1u);
}

// One in a thousand is the best: the hand would ask him to pay for ever.
TEST_F(Escort, TheHandAsksNobodyToPayForABetterOne) {
    // Level 80 and grade 4 stay the same in both rounds, so the free draws alone decide which
    // button the hand points to.
    for (const int free : {1, 0}) {
        open(4);
        client.receive(m_send_npc_random_toc{.type = 1, .level = 4, .free_num = free});
        client.frames();
        EXPECT_EQ(bool(Drive::find("NpcEscortPrisonerView/startBtn/guideTip")), !free);
        EXPECT_EQ(bool(Drive::find("NpcEscortPrisonerView/refreshBtn/guideTip")), free > 0);
    }
}

TEST_F(Escort, OneUnderWayIsShownAlsoAfterANewLoginAndItsClockCanBeSetAnew) {
    client.receive(m_send_npc_info_toc{.type = 2, .level = 3, .countdown = 65});
    EXPECT_TRUE(Drive::find("NpcEscortPrisonerInfoView/剩余时间： 1： 5"));
    // A countdown of 0 does not end the escort: the panel stays with its clock at zero until the
    // end is told.
    client.receive(m_send_npc_info_toc{.type = 2, .level = 3, .countdown = 0});
    client.seconds(2);
    EXPECT_TRUE(Drive::find("NpcEscortPrisonerInfoView/剩余时间：00:00"));
    // A longer countdown for the same escort must move the end that the clock counts to.
    client.receive(m_send_npc_info_toc{.type = 2, .level = 3, .countdown = 600});
    client.frames();
    EXPECT_FALSE(Drive::find("NpcEscortPrisonerInfoView/剩余时间：00:00"));
    EXPECT_TRUE(EscortModel::getInstance().isEscorting()) << "whatever its kind";
    client.tap("NpcEscortPrisonerInfoView/giveUpBtn");
    EXPECT_TRUE(Drive::find("AlertView"));
    // The end must take away the panel and also the question that the tap on the button has left
    // open.
    client.receive(m_send_npc_end_toc{.type = 3});
    EXPECT_FALSE(Drive::find("NpcEscortPrisonerInfoView"));
    EXPECT_FALSE(Drive::find("AlertView")) << "there is nothing left to give up";
}

TEST_F(Escort, WhatEndedWhileTheLineWasBrokenHoldsNobodyUp) {
    // Gives the number of requests sent since it was last called: 0 while a prisoner is under way,
    // 1 once the way is free.
    const auto ask = [&] {
        Dispatcher::dispatchEvent(EventType::REQUEST_SEND_NPC_TYPE, kOpen);
        return client.allSent<m_send_npc_type_tos>().size();
    };
    client.receive(m_send_npc_info_toc{.type = 1, .level = 3, .countdown = 65});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW, EscortComplete{});
    client.frames();
    EXPECT_EQ(ask(), 0u);
    // The new connection must clear the escort in the model as well as both windows, or the last
    // request would be held back like the first.
    Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, false);
    client.frames();
    for (const char* gone : {"NpcEscortPrisonerInfoView", "NpcEscortPrisonerCompleteView"})
        EXPECT_FALSE(Drive::find(gone)) << gone;
    EXPECT_EQ(ask(), 1u);
}

TEST_F(Escort, TheNextOneIsOfferedOutsideTheCityUnlessHisStoryGoesOn) {
    constexpr int kStory = 10000168, kPrisonersQuest = 10000169, kFields = 51002;
    const struct {
        int map, quest, kind, left;
        // Null means that no question may come: no times are left, the main quest is itself about
        // a prisoner, or he stands in the city.
        const char* asks;
    } kCases[] = {{kFields, kStory, 1, 2, "今天还能参加2次每日押送,是否找押送NPC？"},
                  {kFields, kStory, 2, 1, "今天还能参加1次全民押送,是否找押送NPC？"},
                  {kFields, kStory, 1, 0, nullptr},
                  {kFields, kPrisonersQuest, 1, 2, nullptr},
                  {kCity, kStory, 1, 2, nullptr}};
    for (auto& c : kCases) {
        SCOPED_TRACE(std::to_string(c.map) + " " + std::to_string(c.quest) + " " + std::to_string(c.left));
        GameGlobal().map.mapId = c.map;
        client.receive(m_mission_list_toc{.list = {{.id = c.quest, .current_status = 3}}});
        // The messages keep the order of a real escort: one waits, it ends, and then the server
        // tells how many times are left, which the question repeats.
        client.receive(m_send_npc_random_toc{.type = 1, .level = 3});
        client.receive(m_send_npc_end_toc{.type = 1});
        client.receive(m_send_npc_type_toc{.type = c.kind, .remain = c.left});
        EXPECT_EQ(bool(Drive::find("AlertView")), bool(c.asks));
        if (!c.asks) continue;
        EXPECT_TRUE(Drive::find(std::string("AlertView/") + c.asks));
        client.tap("AlertView/closeBtn");
        client.seconds(2);  // nothing unasked follows at once
    }
}

TEST_F(Escort, HisStoryLeadsHimBackToWhereverHeHasNotBeenYet) {
    constexpr int kStory = 10000418;
    client.receive(m_mission_list_toc{
        .list = {{.id = kStory, .current_status = 3, .listener_list = {{.type = 10, .need_num = 1}}}}});
    const auto leadsTo = [] { return MissionModel::getInstance().getListMission(kStory)->row().link.id; };
    EXPECT_EQ(leadsTo(), EscortModel::kGiver);
    // The mission stays the same; the escort under way alone turns its link from the giver to the
    // taker.
    client.receive(m_send_npc_info_toc{.type = 1, .level = 3, .countdown = 65});
    EXPECT_EQ(leadsTo(), EscortModel::kTaker) << "whoever has fallen on his way";
}

TEST_F(Escort, WhoeverOnlyComesIntoTheGameIsOfferedNothing) {
    GameGlobal().map.mapId = 51002;
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);  // at midnight
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    // Each request that went out gets its answer, so that an offer would have its chance to show;
    // if none went out, the loop does nothing.
    for (const auto& asked [[maybe_unused]] : client.allSent<m_send_npc_type_tos>())
        client.receive(m_send_npc_type_toc{.type = 1, .remain = 3});
    EXPECT_FALSE(Drive::find("AlertView"));
}

TEST_F(Escort, APaidPrisonerWaitsUntilWhoComesInHasTime) {
    client.open("BagView");
    // Status 2 brings the hand-over, but the open bag holds it back for all five seconds; it comes
    // after the windows are cleared.
    client.receive(m_send_npc_type_toc{.status = 2, .type = 1, .remain = 2});
    client.seconds(5);
    EXPECT_FALSE(Drive::find("NpcEscortPrisonerCompleteView"));
    PanelManager::clearView();
    client.seconds(5);
    EXPECT_TRUE(Drive::find("NpcEscortPrisonerCompleteView"));
}

TEST_F(Escort, TheHandOverIsOneWindowAndAsksForGoldFirst) {
    client.receive(m_send_npc_gold_finish_toc{});
    // Both messages call for the hand-over window. Were there two of them, one would still be
    // found after the claim has closed the other.
    client.receive(m_send_npc_type_toc{.status = 2, .type = 1, .remain = 2});
    EXPECT_TRUE(Drive::find("NpcEscortPrisonerCompleteView"));
    myRole().attr.super_vip_level = 1;
    client.tap("NpcEscortPrisonerCompleteView/三倍领取");
    EXPECT_TRUE(client.allSent<m_send_npc_end_tos>().empty()) << "too little gold";
    client.tap("NpcEscortPrisonerCompleteView/免费领取");
    EXPECT_EQ(client.sent<m_send_npc_end_tos>().type, 1);
    EXPECT_FALSE(Drive::find("NpcEscortPrisonerCompleteView")) << "there was one only";
}

}  // namespace
