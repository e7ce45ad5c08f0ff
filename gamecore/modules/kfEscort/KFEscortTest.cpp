/*
 * Checks the escort's tables and counts on a bare model, then the whole course of an escort
 * through a test client. The fixture puts the player on the escort map with an advanced cart, and
 * each test then changes the map, the line or the messages. What counts is which windows stand
 * open and how many requests to end the escort were sent.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/cross_yabiao_reward.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/kfEscort/KFEscortController.h"
#include "gamecore/modules/kfEscort/KFEscortModel.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = KFEscortModel;

TEST(KFEscort, WhatCartsAndPlacesAreWorth) {
    EXPECT_EQ(Model::rewardOf(Model::Ordinary), (Model::Amount{500, 0}));
    EXPECT_EQ(Model::rewardOf(Model::Advanced), (Model::Amount{1000, 400}));
    EXPECT_EQ(Model::depositOf(Model::Advanced).text(), "积分500 绑定元宝200");
    // The end of a row is exclusive: place 10 still belongs to the row that starts at 4, and place
    // 11 opens the next one.
    EXPECT_EQ(Model::prizeOf(2, 10)->rank_val_start, 4);
    EXPECT_EQ(Model::prizeOf(2, 11)->rank_val_start, 11);
    // A camp place past the fourth and an own place of 0 both give null, so callers have to test
    // the pointer.
    EXPECT_FALSE(Model::prizeOf(5, 1) || Model::prizeOf(2, 0));
    Model model;
    EXPECT_TRUE(!model.startNpc() && model.endNpcs().empty()) << "his camp is not known yet";
    // Higher scores come first and equal scores go by the lower id: the order becomes 2, 1, 3, so
    // index 1 holds camp 1.
    model.setCamps({{3, 50, "c"}, {2, 90, "b"}, {1, 50, "a"}});
    EXPECT_EQ(model.camps[1].camp_id, 1);
    // One advanced run used leaves two; the five ordinary runs do not touch this number.
    model.setRuns({{Model::Ordinary, 5}, {Model::Advanced, 1}});
    EXPECT_EQ(model.advancedLeft, 2);
}

struct OnTheRoad : testing::Test {
    OnTheRoad() {
        goTo(Model::kMap);
        client.receive(
            m_cross_yabiao_monster_info_toc{.task_type = 2, .camp_id = 1, .end_time = GameGlobal().serverTime + 600});
        client.receive(m_cross_yabiao_info_toc{.item = {1, 3}});
        client.allSent<m_cross_yabiao_end_tos>();
    }
    // The id is set before the event, so that listeners already find the new map when they are
    // called.
    void goTo(int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames(2);
    }
    size_t givenUp() { return client.allSent<m_cross_yabiao_end_tos>().size(); }
    TestClient client{inGame(level(80))};
};

TEST_F(OnTheRoad, WhoLeavesGivesHisCartUpOnce) {
    EXPECT_TRUE(Drive::find("KFEscortInfoView"));
    EXPECT_TRUE(Drive::find("GirlTipsView")) << "she greets him";
    // The second change to the same city must not send a second request.
    goTo(kCity), goTo(kCity);
    EXPECT_EQ(givenUp(), 1u);
    EXPECT_FALSE(Drive::find("KFEscortInfoView"));
}

TEST_F(OnTheRoad, ARobbersNameIsNoMarkup) {
    // The name looks like a tag on purpose: it has to reach the screen as plain characters, after
    // the server's name and a space.
    client.receive(m_cross_yabiao_rob_notice_toc{.task_type = 2, .rob_server_name = "一区", .rob_role_name = "<b>"});
    client.seconds(1);
    EXPECT_NE(client.tree().find("一区 <b>"), std::string::npos);
    goTo(kCity);
    EXPECT_FALSE(Drive::find("AlertView")) << "it was about the road";
}

TEST_F(OnTheRoad, ABrokenLineGivesNoCartUp) {
    // The line breaks and returns before the map changes. That change then counts as part of the
    // reconnect: nothing is given up, and the model still holds the escort when he is back on the
    // map.
    Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, false);
    Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, true);
    goTo(kCity);
    EXPECT_EQ(givenUp(), 0u) << "the server may still lead him back";
    goTo(Model::kMap);
    EXPECT_TRUE(Model::getInstance().isEscorting());
}

TEST_F(OnTheRoad, OnlyWhatComesUnaskedTellsOfTheEnd) {
    // The question makes the next places message its answer, which must open nothing. The second
    // message answers no question, so it is taken as the end of the escort.
    KFEscortController::askPlaces();
    goTo(kCity);
    client.receive(m_cross_yabiao_info_toc{.item = {1, 3}});
    client.seconds(2);
    EXPECT_FALSE(Drive::find("KFEscortFinishView")) << "a late answer";
    client.receive(m_cross_yabiao_info_toc{.item = {1, 2}});
    client.seconds(2);
    EXPECT_TRUE(Drive::find("KFEscortFinishView"));
}

}  // namespace
