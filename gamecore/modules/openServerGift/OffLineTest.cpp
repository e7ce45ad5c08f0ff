/*
 * Plays the server against a client and checks what the player sees and what the client sends
 * back. The Away tests cover the limits of a typed threshold, the single welcome for a role,
 * taking gear by tens, and a tick that survives unrelated news. The YoungServer tests cover the
 * words of a race row, the ranking page, and the rows and goals of the races. Within a test the
 * order of messages matters, as later checks build on the state that earlier ones left in the
 * models.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/openServerActivityRank.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/openServerGift/OffLineEvents.h"
#include "gamecore/modules/openServerGift/OffLineModel.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/openServerGift/PassionServiceModel.h"
#include "gamecore/modules/openServerGift/RacePage.h"
#include "gamecore/ui/OfRole.h"
#include "proto/openact.h"
#include "proto/youngserver.h"
#include "tests/harness/TestClient.h"

TEST(Away, AThresholdIsAWholeNumberWithinItsLimits) {
    // With a limit of 80, whole numbers are pulled into 1 to 80 and blanks around them are
    // dropped. A fraction, a letter or a stray sign after the digits gives no number at all, while
    // one too long for 64 bits still counts as the limit.
    const std::pair<const char*, std::optional<int>> cases[] = {{"85", 80},
                                                                {"80", 80},
                                                                {"0", 1},
                                                                {"-3", 1},
                                                                {"45", 45},
                                                                {" 7 ", 7},
                                                                {"2.5", {}},
                                                                {"", {}},
                                                                {"级", {}},
                                                                {"5a", {}},
                                                                {"99999999999999999999", 80}};
    for (const auto& [typed, wanted] : cases) EXPECT_EQ(OffLineModel::thresholdOf(typed, 80), wanted) << typed;
}

TEST(Away, EachRoleIsWelcomedOnce) {
    // Sends a record, gives the window 6 seconds to appear and notes whether it did. The page is
    // closed again before returning, or the next call would find the one left open.
    const auto isWelcomed = [](TestClient& client, int seconds) {
        client.receive(m_offline_hang_info_toc{.offline_time = seconds, .offline_exp = 1000});
        client.seconds(6);
        const bool isThere = Drive::find("OffLineRewardView");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kClose);
        client.seconds(0.5);
        return isThere;
    };
    {
        // One level below kOpenLevel. The block ends this client before the next one is made.
        TestClient client{inGame(level(78))};
        EXPECT_FALSE(isWelcomed(client, 3600)) << "too young";
    }
    TestClient client{inGame(level(79))};
    EXPECT_TRUE(isWelcomed(client, 60));
    // The time would be long enough; the flag set by the call before is what keeps the page shut.
    EXPECT_FALSE(isWelcomed(client, 3600)) << "a line that broke";
    // Another id means another role, and so a Welcome that has not decided yet.
    RoleEntry(DataGlobal().myId + 1);
    // 59 seconds fail where 60 pass, so the test relies on a panel_time of 60 in the config row of
    // this role.
    EXPECT_FALSE(isWelcomed(client, 59)) << "hardly away";
    EXPECT_FALSE(isWelcomed(client, 3600)) << "the first record decides";
    RoleEntry(DataGlobal().myId + 2);
    EXPECT_TRUE(isWelcomed(client, 60));
}

TEST(Away, TenPiecesAreTakenAtOnce) {
    TestClient client{inGame(level(80))};
    std::vector<p_goods> goods;
    for (int i = 1; i <= 12; ++i) goods.push_back({.id = i, .typeid_ = 1031008, .num = 1});
    // Only 10 seconds, too short for the welcome, so the page is opened by the event below and not
    // by itself.
    client.receive(m_offline_hang_info_toc{.offline_time = 10, .get_equip_num = 12});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kOpen);
    client.receive(m_offline_depot_info_toc{.depot_num = 50, .goods_lst = goods});
    client.tap("OffLineRewardView/take");
    EXPECT_EQ(client.sent<m_offline_depot_fetch_tos>().goodsid.size(), 10u);
    // Leaves ids 1 to 10, the same first ten that the button asked for.
    goods.resize(10);
    client.receive(m_offline_depot_fetch_toc{.goods = goods});
    // 12 less 10. The client worked this out by itself, as no new record was sent.
    EXPECT_EQ(OffLineModel::getInstance().infor->get_equip_num, 2);
    // The capacity text: taking gear changes the count of goods but not the 50 cells.
    EXPECT_NE(client.tree("OffLineRewardView").find("2/50"), std::string::npos);
}

TEST(Away, AChoiceOutlivesOtherNews) {
    TestClient client{inGame(level(80))};
    client.receive(m_offline_hang_info_toc{.offline_time = 10, .pick_level = 1, .pick_level_num = 60});
    Dispatcher::dispatchEvent(EventType::OPEN_GUAJI_24_VIEW, kOpen);
    client.seconds(0.5);
    client.tap("Guaji24View/tick1");
    // The record came with pick_level = 1, so the tick starts set and the first tap turns it off.
    EXPECT_EQ(client.sent<m_offline_hang_pick_setting_tos>().setting, (std::vector<p_hang_setting>{{1, 0}}));
    // An empty answer takes nothing, yet it reports infor as changed while the stored pick_level
    // may still be the server's old 1. Were the tick set again from that, the next tap would send
    // 0 once more instead of 1.
    client.receive(m_offline_depot_fetch_toc{});
    client.tap("Guaji24View/tick1");
    EXPECT_EQ(client.sent<m_offline_hang_pick_setting_tos>().setting, (std::vector<p_hang_setting>{{1, 1}}));
}

TEST(YoungServer, ARowOfARaceSaysHowItStands) {
    using enum RaceRow::Race;
    // Before the start a row does not give a name even if it has one. While the race runs, a place
    // without a name reads as vacant. After the end the same second place reads as over with
    // Goal::Ahead, but shows its name with Goal::Ready.
    const std::pair<RaceRow, const char*> cases[] = {{{NotBegun, Goal::Ahead}, "活动未开启"},
                                                     {{NotBegun, Goal::Ahead, 1, "长歌"}, "活动未开启"},
                                                     {{Running, Goal::Ahead}, "条件未满足"},
                                                     {{Running, Goal::Gone}, "无剩余名额"},
                                                     {{Running, Goal::Ready}, ""},
                                                     {{Running, Goal::Ahead, 1, "长歌", 2}, "长歌"},
                                                     {{Running, Goal::Ahead, 2, "我", 2}, "我（活动未结束）"},
                                                     {{Running, Goal::Ahead, 3}, "虚位以待"},
                                                     {{Over, Goal::Ahead}, "活动已结束"},
                                                     {{Over, Goal::Taken}, ""},
                                                     {{Over, Goal::Ahead, 1, "长歌", 2}, "长歌"},
                                                     {{Over, Goal::Ahead, 2, "我", 2}, "活动已结束"},
                                                     {{Over, Goal::Ahead, 3, "惊鸿", 2}, "活动已结束"},
                                                     {{Over, Goal::Ready, 2, "我", 2}, "我"},
                                                     {{Over, Goal::Ahead, 3}, "活动已结束"}};
    for (const auto& [row, words] : cases)
        EXPECT_EQ(row.words(), words) << row.race << " " << int(row.state) << " " << row.place;
}

TEST(YoungServer, ARankingNamesTheRebirths) {
    constexpr int kLevels = 1, kRebirths = 5;
    // The same value 12 is sent for both types; only the rebirths get the word behind the number.
    // A new client for each type keeps the rankings apart.
    for (const auto& [race, words] : {std::pair{kLevels, "12"}, {kRebirths, "12转"}}) {
        TestClient client{inGame(level(80))};
        client.receive(m_open_server_act_rank_info_toc{.type = race, .list = {{7, "长歌", {12}}}});
        // Tabs and race types are numbered apart, so the tab is found by walking on from FirstRace
        // until the type fits.
        int tab = PassionServiceModel::FirstRace;
        while (PassionServiceModel::raceOf(tab)->type != race) ++tab;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CUR_RANK_VIEW, OpenClose{.index = tab});
        client.seconds(0.5);
        EXPECT_TRUE(Drive::find(std::string("CurRankView/") + words)) << client.tree("CurRankView");
    }
}

TEST(YoungServer, ARaceListsItsPlacesAndItsOwnTargets) {
    TestClient client{inGame(level(80))};
    GameGlobal().serverTime = GameGlobal().openedTime + 3600;
    constexpr int kLevels = 1, kMounts = 2, kRebirths = 5;
    auto& races = PassionServiceModel::getInstance();
    EXPECT_FALSE(PassionServiceModel::hasRaces());
    // The races exist for the client once this version has come; the checks before and after it
    // show both sides.
    client.receive(m_open_server_act_version_toc{.version = 3});
    EXPECT_TRUE(PassionServiceModel::hasRaces());
    client.receive(m_open_server_act_fetch_toc{.list = {kLevels, kRebirths}});
    // Walks the tabs until raceOf gives none, so a race added to the list is tested too.
    for (int tab = PassionServiceModel::FirstRace; const auto* race = PassionServiceModel::raceOf(tab); ++tab) {
        // Ready are exactly the two types that the message named.
        EXPECT_EQ(races.isReady(tab), race->type == kLevels || race->type == kRebirths) << race->title;
        const auto rows = PassionServiceModel::rowsOf(tab);
        if (gameconfig::openServerActivityRank[race->type].empty()) continue;  // not held
        ASSERT_GE(rows.size(), 3u) << race->title;
        // The first three rows are the places 1 to 3, in this order; row indices start at 0.
        for (int place = 1; place <= 3; ++place)
            EXPECT_EQ(PassionServiceModel::placeOf(rows[size_t(place) - 1]), place) << race->title;
        if (race->type != kLevels && race->type != kMounts) continue;
        ASSERT_EQ(rows.size(), 8u) << race->title;
        // Three places and five targets make the 8 rows, so index 3 is the first target and its id
        // starts at 1 again.
        EXPECT_EQ(rows[3].id, 1) << "targets follow their places";
    }
    // The server may number a goal plainly or with its type in front: 2 and 10000 × 1 + 2 = 10002
    // must both end up as goal 2.
    for (const int id : {2, 10000 * kLevels + 2}) {
        SCOPED_TRACE(id);
        client.receive(m_open_server_act_info_toc{.type = kLevels, .list = {{.id = id, .status = 1}}});
        EXPECT_EQ(races.get(PassionServiceModel::FirstRace).goals.at(0).id, 2);
    }
    // Both types were named as ready above, but this other model reports the rebirths and not the
    // levels.
    EXPECT_TRUE(OpenServerActModel::getInstance().isReady(kRebirths));
    EXPECT_FALSE(OpenServerActModel::getInstance().isReady(kLevels)) << "no dot where no page shows why";
}
