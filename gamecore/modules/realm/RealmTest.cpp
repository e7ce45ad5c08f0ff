/*
 * Checks rebirth from two sides: the model's sums by direct calls, and the window by opening it,
 * tapping nodes by their path and counting the messages sent. Server answers are fed in by hand,
 * so a test decides when one arrives or stays out. The role is changed through the fixture's
 * reference to its attributes.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/levelVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/realm/RealmModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/mission.h"
#include "proto/realm.h"
#include "proto/role.h"
#include "proto/unlock.h"
#include "tests/harness/TestClient.h"

namespace {

// Members are initialised in the order of their declaration, so the client has brought the role
// into the game at level 85 before the reference to its attributes is taken.
struct Realm : testing::Test {
    TestClient client{inGame(level(85))};
    p_role_attr& a = myRole().attr;
    RealmModel& model = RealmModel::getInstance();
};

TEST_F(Realm, ExchangesStopAtTheLowestLevel) {
    // At 80 one level can be given though 5 exchanges are left. At 85 the six levels down to 79
    // are the limit for 20 left, while 3 left are the limit themselves.
    const struct { int level, left, possible; } cases[] = {{79, 5, 0}, {80, 5, 1}, {85, 3, 3}, {85, 20, 6}, {85, 0, 0}};
    for (const auto& c : cases) {
        a.level = c.level, model.remain_times = c.left;
        EXPECT_EQ(model.getRemainTime(), c.possible) << c.level << " " << c.left;
    }
}

TEST_F(Realm, AnExchangeKeepsTheProgressOneLevelLower) {
    const auto lower = double(gameconfig::levelVO[84]->exp);
    // Without experience the progress is 0, so the whole experience of level 84 is given and just
    // the rate is left to check.
    a.exp = 0;
    EXPECT_EQ(RealmModel::getExchangeGain(), int64_t(lower * 0.0001 + 1e-6));
    DataGlobal().month_vip = true, DataGlobal().month_vip_lv = 3;
    EXPECT_EQ(RealmModel::getExchangeGain(), int64_t(lower * 0.00011 + 1e-6));
}

TEST_F(Realm, TheNextGradeAsksForCultivationAndLevel) {
    client.open("RealmView");
    const auto rises = [&](int grade, int level, int64_t cultivation) {
        a.grade = grade, a.level = level, a.next_level_cultivation = cultivation;
        // The button cools for a second after a tap, so each case waits first, or its tap could be
        // lost to the one before.
        client.seconds(1);
        client.tap("RealmView/rise");
        return client.allSent<m_grade_operate_tos>().size() == 1;
    };
    EXPECT_FALSE(rises(0, 79, 2799));
    EXPECT_TRUE(rises(0, 79, 2800));
    // Level 89 is one short of the 90 that the grade after 9 asks for.
    EXPECT_FALSE(rises(9, 89, 5'000'000));
    EXPECT_TRUE(model.getNextNeedLevel() == 90);
    EXPECT_FALSE(rises(20, 160, 1'000'000'000));
    EXPECT_FALSE(model.isNotice());
}

TEST_F(Realm, TheFireIsPlayedBeforeTheNewsOfWhatItOpens) {
    a.level = 85, a.grade = 4;
    client.seconds(5);
    client.open("RealmView");
    // The unlock arrives before the answer to the rise, yet its window has to wait until the fire
    // has been tapped away.
    client.receive(m_common_sys_unlock_toc{.new_open_list = {7}});
    client.receive(m_grade_operate_toc{.type = 2});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("rise"));
    EXPECT_FALSE(Drive::find("ShenQiOpenView"));
    client.tap("rise/cover");
    client.seconds(1);
    EXPECT_FALSE(Drive::find("rise"));
    EXPECT_TRUE(Drive::find("ShenQiOpenView"));
}

TEST_F(Realm, NobodyGetsThereBeforeItsButtonOpens) {
    for (const auto& [level, opens] : {std::pair{78, false}, {79, true}}) {
        a.level = level;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_VIEW, kOpen);
        client.frames();
        EXPECT_EQ(bool(Drive::find("RealmView")), opens) << level;
    }
    EXPECT_NE(client.tree().find("转生系统79开放！"), std::string::npos);
}

TEST_F(Realm, NoHandCostsALevelThatHisStoryNeeds) {
    constexpr int kTree = 10000212;  // from level 85 on
    a.silver = 1'000'000;
    // The quest is accepted from 85 on. At 85 an exchange would drop him to 84 and out of it, so
    // no arrow shows; at 86 he lands on 85 and keeps it.
    for (const int level : {85, 86}) {
        a.level = level;
        client.receive(m_mission_list_toc{.list = {{.id = kTree, .current_status = 3, .accept_level = 85}}});
        client.open("RealmView");
        client.receive(m_grade_pannel_toc{.remain_times = 5});
        client.frames();
        EXPECT_EQ(Drive::find("RealmView/exchange/guideTip") != nullptr, level > 85);
        PanelManager::clearView();
    }
}

TEST_F(Realm, AnExchangeWaitsForItsPrice) {
    a.level = 85, a.grade = 1;
    client.open("RealmView");
    client.receive(m_grade_pannel_toc{.remain_times = 5});
    client.tap("RealmView/exchange");
    EXPECT_TRUE(client.allSent<m_grade_operate_tos>().empty());
    EXPECT_NE(client.tree().find("金币不足!"), std::string::npos);
    EXPECT_FALSE(Drive::find("RealmView/exchange/guideTip"));
    client.receive(m_role2_attr_change_toc{.roleid = myRole().base.role_id, .changes = {{7, 1'000'000}}});
    client.frames();
    EXPECT_TRUE(Drive::find("RealmView/exchange/guideTip")) << "what comes while he looks on counts";
}

TEST_F(Realm, OneExchangeAtATime) {
    a.level = 85, a.grade = 3, a.silver_bind = 10'000'000;
    client.open("RealmView");
    client.receive(m_grade_pannel_toc{.remain_times = 5});
    // Waits, taps and confirms where a question appears, then returns how many requests went out.
    const auto exchanges = [&](int later) {
        client.seconds(later);
        client.tap("RealmView/exchange");
        EXPECT_TRUE(client.allSent<m_grade_operate_tos>().empty()) << "it costs a level";
        if (Drive::find("AlertView")) client.tap("AlertView/确 定");
        return client.allSent<m_grade_operate_tos>().size();
    };
    EXPECT_EQ(exchanges(0), 1u);
    // Nine seconds are well past the view's pause of 2, so it is the unanswered first request that
    // holds this one back. The last case is the reverse: the answer is there, but one second is
    // too soon.
    EXPECT_EQ(exchanges(9), 0u) << "the line is slow";
    client.receive(m_grade_operate_toc{.type = 1});
    EXPECT_EQ(exchanges(0), 1u);
    client.receive(m_grade_operate_toc{.type = 1});
    EXPECT_EQ(exchanges(1), 0u) << "a hand is quick";
}

}  // namespace
