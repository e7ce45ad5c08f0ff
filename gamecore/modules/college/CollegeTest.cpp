/*
 * Plays a player and a server against the cultivation model and its window: messages come in
 * through a TestClient, taps go to named buttons, and the requests that leave are counted. The
 * first test asks the model alone. The other two go through the window, where a tap has to send
 * one request and then wait for its answer.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/school.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/college/CollegeEvents.h"
#include "gamecore/modules/college/CollegeModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/school.h"
#include "tests/harness/TestClient.h"

static CollegeModel& model() { return CollegeModel::getInstance(); }

TEST(College, AStarTakesEssenceLevelAndCoins) {
    TestClient client{inGame(level(22))};
    const struct {
        int stage, star, level;
        int64_t essence, silver;
        bool coinsAside, all;
    } cases[] = {{1, 0, 22, 100, 20000, true, true},         {1, 0, 22, 99, 20000, false, false},
                 {1, 0, 21, 100, 20000, false, false},       {1, 0, 22, 100, 19999, true, false},
                 {1, 10, 23, 999, 999999, false, false},  // the next stage asks for 24
                 {15, 10, 200, 99999, 9999999, false, false}};
    EXPECT_FALSE(model().isNotice(601)) << "nothing was told yet";
    for (const auto& c : cases) {
        // One coin is free and the others are bound, so a price of 20000 is met only if both
        // purses are added: 1 + 19999.
        myRole().attr.level = c.level, myRole().attr.silver = 1, myRole().attr.silver_bind = c.silver - 1;
        client.receive(m_school_infos_toc{.info_list = {{602, c.stage, c.star, c.essence}}});
        EXPECT_EQ(model().isNotice(602), c.coinsAside) << c.stage << " " << c.star << " " << c.essence;
        // Coins count only with the second argument: with 19999 of them the first question still
        // says yes and this one no.
        EXPECT_EQ(model().isNotice(602, true), c.all) << c.stage << " " << c.star << " " << c.silver;
        EXPECT_EQ(model().getUpgradable(true), c.all ? 602 : 0);
    }
    EXPECT_EQ(model().at(601).next->id, 510101) << "before the first star";
    EXPECT_FALSE(model().at(602).next) << "at the top";
}

TEST(College, OpenedAgainItPaysNoStarTwice) {
    TestClient client{inGame(level(22))};
    myRole().attr.silver_bind = 400000;
    client.receive(m_school_infos_toc{.info_list = {{601, 1, 0, 100}, {602, 1, 0, 100}}});
    const auto paid = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_COLLEGE_VIEW, kOpen);
        client.seconds(0.5f);
        client.tap("CollegeView/cultivate");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_COLLEGE_VIEW, kClose);
        client.seconds(0.5f);
        // The counts expected below, 1, 0 and 1, are those of each round and not a running total.
        return client.allSent<m_school_upgrade_tos>().size();
    };
    EXPECT_EQ(paid(), 1u);
    // The window is a new one, but the first request is still unanswered, so the claim has to
    // outlive the window that made it.
    EXPECT_EQ(paid(), 0u);
    client.receive(m_school_upgrade_toc{.info = {601, 1, 1, 0}});
    EXPECT_EQ(paid(), 1u) << "it was answered while nobody looked";
}

TEST(College, OneTapPaysOneStarAndTheWindowFollows) {
    TestClient client{inGame(level(22))};
    myRole().attr.silver_bind = 40000;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_COLLEGE_VIEW, kOpen);
    client.frames();
    client.receive(m_school_infos_toc{.info_list = {{601, 1, 0, 100}, {602, 1, 0, 100}}});
    for (int i = 0; i < 2; ++i) client.tap("CollegeView/cultivate");
    const auto asked = client.allSent<m_school_upgrade_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].item_type, 601);
    client.receive(m_school_upgrade_toc{.info = {601, 1, 1, 0}});
    client.frames();
    client.tap("CollegeView/cultivate");
    EXPECT_EQ(client.sent<m_school_upgrade_tos>().item_type, 602) << "the first has no essence left";
    // Star 9 comes with the refusal to show that the model takes nothing over from a refused
    // answer.
    client.receive(m_school_upgrade_toc{.err_code = 6, .info = {602, 1, 9, 0}});
    EXPECT_EQ(model().at(602).star, 0) << "refused";
}
