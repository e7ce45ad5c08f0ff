#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianEvents.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianModel.h"
#include "gamecore/modules/miJingShiLian/RaceNotice.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/UIButton.h"
#include "proto/map.h"
#include "tests/harness/Arrival.h"

namespace {

using Model = MiJingShiLianModel;

TEST(Races, AResultLeadsToTheEnvoyWhoIsThere) {
    const struct {
        m_race_notify_toc notice;
        bool hasEnvoy;
        const char* told;
    } cases[] = {
        {{3, 120, 4, 0}, true, "你在本次决赛中获得了120积分,排名4,是否寻路到比武使者处领取丰厚奖励？"},
        {{3, 120, 1, 1013}, false, "你在本次决赛中获得了120积分,排名1,获得第一战士称号。"},
        {{1, 30, 9, 1013}, true, "你在本次预赛中获得了30积分,排名9,是否自动寻路到比武使者处领取丰厚奖励?"},
        {{1, 30, 9, 0}, false, "你在本次预赛中获得了30积分,排名9。"},
    };
    for (const auto& c : cases) EXPECT_TRUE(describeResult(c.notice, c.hasEnvoy).starts_with(c.told)) << c.told;
}

struct Honour : testing::Test {
    void goTo(int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames(2);
    }
    TestClient client{inGame(level(80))};
};

TEST_F(Honour, WhoIsLeftIsKnownAlsoWhenTheyWereToldBeforeItBegan) {
    goTo(Model::kHonour.map);
    client.receive(m_race_start_toc{.activity_id = Model::kHonour.race, .countdown = GameGlobal().serverTime + 2});
    EXPECT_TRUE(Drive::find("CountDownPlate") || Drive::find("raceCountDown"));
    client.receive(m_war_terminator_info_toc{.role_num = 7});
    client.frames(2);
    EXPECT_FALSE(Drive::find("BattleOfHonorInfoView/left")) << "he still reads the rules";
    client.seconds(3);
    EXPECT_TRUE(Drive::find("BattleOfHonorInfoView/left"));
    MapTime::set(GameGlobal().serverTime - 1);
    EXPECT_TRUE(Drive::find("BattleOfHonorInfoView/剩余时间：已结束"));
    EXPECT_FALSE(Drive::find("raceCountDown"));
    WaysOut::leave();
    EXPECT_EQ(client.allSent<m_race_quit_tos>().size(), 1u) << "the server has to know";
    goTo(kCity);
    EXPECT_FALSE(Drive::find("BattleOfHonorInfoView"));
    EXPECT_FALSE(Model::getInstance().left) << "the next battle begins with its rules";
}

TEST_F(Honour, AWarningOfTheTrialIsForItsMapAlone) {
    goTo(Model::kHonour.map);
    client.receive(m_race_notify_toc{.type = 10});
    EXPECT_FALSE(Drive::find("raceCountDown"));
    goTo(Model::kTrial.map);
    client.receive(m_race_notify_toc{.type = 10});
    EXPECT_TRUE(Drive::find("raceCountDown"));
    goTo(kCity);
    EXPECT_FALSE(Drive::find("raceCountDown"));
}

TEST_F(Honour, WhatWasToldOnTheWayIsSeenThere) {
    client.receive(m_map_change_toc{.map_id = Model::kHonour.map, .tx = 10, .ty = 10});
    client.receive(m_race_start_toc{.activity_id = Model::kHonour.race, .countdown = GameGlobal().serverTime + 9});
    EXPECT_FALSE(Drive::find("raceCountDown"));
    arrive(client);
    client.frames(2);
    EXPECT_TRUE(Drive::find("raceCountDown"));
}

TEST_F(Honour, WhoIsTooYoungAsksNobody) {
    myRole().attr.level = 69;
    for (const int old : {0, 1}) {
        myRole().attr.level += old;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW, OpenClose{.index = 2});
        client.frames(2);
        dynamic_cast<UIButton*>(Drive::find("MiJingShiLianView/enter"))->simulateClick();
        client.seconds(1.1f);
        EXPECT_EQ(client.allSent<m_race_join_tos>().size(), size_t(old));
    }
    client.receive(m_race_join_toc{.err_code = 6, .reason = "活动已经开始"});
    EXPECT_TRUE(Drive::find("活动已经开始")) << "he reads why he stays outside";
}

}  // namespace
