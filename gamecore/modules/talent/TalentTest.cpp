/*
 * Plays the talent pages against a client whose server messages are written by the tests. Each
 * test feeds replies through client.receive(), taps widgets by their layout names, and then checks
 * the model, the requests sent or the windows found. Time passes through client.seconds(), which
 * is how trainings and sales come to their end here. The model is a singleton, so a test sets the
 * state it needs by a message of its own.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/talent_skill.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/talent/TalentEvents.h"
#include "gamecore/modules/talent/TalentModel.h"
#include "proto/shop.h"
#include "proto/talent.h"
#include "tests/harness/TestClient.h"

namespace {

// The client is a member, so it is in the game before the constructor's body sets grade and merge
// on the shared role and globals.
struct Talents : testing::Test {
    TestClient client{inGame(level(100))};
    Talents() { myRole().attr.grade = 8, GameGlobal().isMerge = true; }
    static TalentModel& model() { return TalentModel::getInstance(); }
    void open(int page) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TALENT_VIEW, OpenClose{.index = page});
        client.frames();
    }
};

// Nine ids make a row (101 to 109, 110 to 118, 119 to 127), and a talent opens its own row and the
// adjoining ones in the next column: 110 leads to 102, 111 and 120. The last case has one awake in
// each of the nine columns, so nothing is left although a point is unspent.
TEST_F(Talents, OneLeadsToItsNeighboursInTheNextColumn) {
    const struct {
        std::vector<int> awake, next;
    } cases[] = {{{}, {101, 110, 119}},
                 {{101}, {102, 111}},
                 {{110}, {102, 111, 120}},
                 {{119}, {111, 120}},
                 {{101, 111, 103, 113, 105, 115, 107, 117, 109}, {}}};
    for (const auto& c : cases) {
        // The message replaces the awake skills, so the cases don't build on one another.
        client.receive(m_talent_skill_info_toc{.total_point = 1, .active_skills = {c.awake.begin(), c.awake.end()}});
        std::vector<int> next;
        for (const auto* row : TalentModel::getTalents())
            if (model().isSkillActivateEnable(row->id)) next.push_back(row->id);
        EXPECT_EQ(next, c.next) << "after " << c.awake.size();
    }
}

TEST_F(Talents, ARefusalKeepsThePointsAndAResetIsAskedOnce) {
    open(1);
    client.receive(m_talent_skill_info_toc{.total_point = 2});
    // The second tap falls while the first request is unanswered and must not send another.
    for (int i = 0; i < 2; ++i) client.tap("TalentActivateView/activate");
    ASSERT_EQ(client.allSent<m_talent_skill_active_tos>().size(), 1u);
    client.receive(m_talent_skill_active_toc{.error_code = 6});
    EXPECT_EQ(model().state.total_points, 2);
    // The refusal has to free the button again, or this tap would send nothing.
    client.tap("TalentActivateView/activate");
    client.receive(m_talent_skill_active_toc{.total_points = 1, .skill_id = 101});
    EXPECT_TRUE(model().isSkillActivate(101));

    const auto reset = [&] {
        client.tap("TalentActivateView/reset");
        client.frames();
        // The question may not come up on a repeated reset, so it is confirmed only if it is
        // there.
        if (Drive::find("AlertView")) client.tap("AlertView/确 定");
        client.frames();
    };
    reset();
    client.receive(m_talent_skill_reset_toc{});
    reset();
    EXPECT_EQ(client.allSent<m_talent_skill_reset_tos>().size(), 1u) << "until the server tells what is left";
    client.receive(m_talent_skill_info_toc{.total_point = 2});
    EXPECT_FALSE(model().isSkillActivate(101));
}

TEST_F(Talents, ATrainingIsOverByTheServersClock) {
    const int64_t end = GameGlobal().serverTime + 3;
    client.receive(m_talent_train_info_toc{.active_ids = {1}, .train_info = {{1, 4, end}}});
    EXPECT_EQ(model().getCurTrainingStatus(1).status, TalentModel::Training);
    EXPECT_EQ(model().getCurTrainingStatus(2).status, TalentModel::Closed);
    EXPECT_FALSE(model().isNotice());
    int told = 0;
    Scope scope;
    // Registered after the training has arrived, so that message isn't counted. Of the five
    // seconds that follow, just the end at the third may be told, not each tick.
    model().registerModelChanged(scope, &TalentModel::state, [&] { ++told; });
    client.seconds(5);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(model().isNotice());
    open(3);
    for (int i = 0; i < 2; ++i) client.tap("TalentTrainingView/act");
    ASSERT_EQ(client.allSent<m_talent_train_reward_tos>().size(), 1u);
}

TEST_F(Talents, AClosedSlotAsksOnlyWhoTapsItAndEachHasItsOwnHours) {
    // Slot 1 stays closed. The 12 hours are picked for slot 2, so slot 3 must start with the usual
    // 4; the page's own first choice falls on slot 1 and must not ask.
    client.receive(m_talent_train_info_toc{.active_ids = {2, 3}});
    open(3);
    client.seconds(1);
    EXPECT_FALSE(Drive::find("AlertView"));
    client.tap("TalentTrainingView/睿智潜能");
    client.tap("TalentTrainingView/锻炼12小时");
    client.tap("TalentTrainingView/秘法潜能");
    client.tap("TalentTrainingView/act");
    EXPECT_EQ(client.sent<m_talent_train_start_tos>(), (m_talent_train_start_tos{.id = 3, .hour = 4}));
    client.tap("TalentTrainingView/勇武潜能");
    client.frames();
    EXPECT_TRUE(Drive::find("AlertView"));
}

TEST_F(Talents, ASaleOfCrystalsIsOfferedWhileItLasts) {
    open(2);
    // The button exists from the start and is merely hidden, so this relies on find() passing over
    // hidden nodes.
    const auto isOffered = [] { return Drive::find("TalentPointsView/sale") != nullptr; };
    EXPECT_FALSE(isOffered());
    client.receive(m_shop_items_toc{.shop_id = 9002, .sale_list = {9002001}, .amount_list = {1}, .time_list = {5}});
    client.seconds(2);
    ASSERT_TRUE(isOffered());
    client.tap("TalentPointsView/sale");
    client.frames(5);
    EXPECT_TRUE(Drive::find("XianShiQiangGouView"));
    // Together with the two seconds above this goes past the five of the sale, and the page's own
    // timer has to hide the button.
    client.seconds(5);
    EXPECT_FALSE(isOffered());
}

}  // namespace
