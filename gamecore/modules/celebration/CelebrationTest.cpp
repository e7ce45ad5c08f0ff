/*
 * Drives the activity windows the way a server and a player would: messages go in through a
 * TestClient, windows open by dispatched events or links, and checks read the requests sent back
 * and the node tree under a window's name. Time moves only when seconds() is called, so a test
 * lets some pass between a change and a look at what is drawn. Reading requests with allSent also
 * uses them up, which is why several tests call it and drop the result before the step they
 * measure. No client is shared between tests.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/celebration/CelebrationEvents.h"
#include "gamecore/modules/jinjieriActivity/JinJieRiEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/nationalSignin/NationalSigninEvents.h"
#include "gamecore/modules/theme/ThemeEvents.h"
#include "proto/celebration.h"
#include "proto/goods.h"
#include "proto/hud.h"
#include "proto/mount.h"
#include "proto/theme.h"
#include "tests/harness/TestClient.h"

namespace {
// Has to match in two messages: the list of pages names the page by this number, and the page's
// content arrives with it as its type.
constexpr int kHuntGifts = 21;

// The client is declared below the constructor but is a member, so it is already in the game at
// level 80 when the constructor's body runs.
struct Holiday {
    explicit Holiday(int page) {
        client.receive(m_icon_switch_toc{.icon_id = 19, .op_type = 1});
        // The page under test stands second, behind page 22, so a window that merely opened its
        // first page would not show it.
        client.receive(m_festival_activity_config_toc{{{1, 22, 1, "庆典狂欢"}, {2, page, 2, "宝藏有礼"}}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CELEBRATION_VIEW, OpenClose{.index = page});
        client.seconds(0.5);
    }
    TestClient client{inGame(level(80))};
};
const p_festival_goods kGift{{{22700101, 1, 1}}};
}  // namespace

TEST(Celebration, ARowClaimsWhatItShows) {
    Holiday day(kHuntGifts);
    // The lists run in parallel, one column for each gift. With a progress of 40, the conditions
    // 10 and 30 are met and 50 is not, which agrees with the states 2, 1 and 0; only the middle
    // gift is there to be claimed.
    day.client.receive(m_festival_activity_info_toc{.type = kHuntGifts,
                                                    .time = 3600,
                                                    .ids = {1, 2, 3},
                                                    .status = {2, 1, 0},
                                                    .progress = {40, 40, 40},
                                                    .rewards = {kGift, kGift, kGift},
                                                    .conditions = {10, 30, 50}});
    day.client.seconds(1.5);
    day.client.tap("CelebrationView/goal2/claim");
    // The second gift has id 2 and condition 30, and the claim has to carry the 30.
    EXPECT_EQ(day.client.sent<m_festival_activity_fetch_tos>().id, 30)
        << "gifts for hunting are named by what they ask";
    // The third gift is still short, so its progress is read against its own condition.
    EXPECT_NE(day.client.tree("CelebrationView").find("40/50"), std::string::npos);
}

TEST(Celebration, ShorterListsHarmNothing) {
    Holiday day(kHuntGifts);
    // The states stay at two while the rewards number none, one and three, so either list is at
    // some time the shorter. Ids, progress and conditions are left out altogether. Only the last
    // round, with three rewards, decides what is drawn below.
    for (const auto& rewards : {std::vector<p_festival_goods>{}, {kGift}, {kGift, kGift, kGift}})
        day.client.receive(m_festival_activity_info_toc{.type = kHuntGifts, .status = {1, 1}, .rewards = rewards});
    day.client.seconds(0.5);
    EXPECT_NE(day.client.tree("CelebrationView/goal3"), "") << "a gift without a state is ahead";
}

TEST(Celebration, LinksLeadToThePageInThatPlaceUntilTheButtonGoes) {
    TestClient client{inGame(level(80))};
    client.receive(m_icon_switch_toc{.icon_id = 19, .op_type = 1});
    client.allSent<m_festival_activity_info_tos>();
    // No list of pages has come yet, so the link cannot know its page: it asks for the list first
    // and the page's content follows once that is there. The argument 1 ends at the second row,
    // kHuntGifts, and not at page 22.
    Links::open(Links::Chat, 252, {1});
    client.sent<m_festival_activity_config_tos>();
    client.receive(m_festival_activity_config_toc{{{1, 22, 1, "庆典狂欢"}, {2, kHuntGifts, 2, "宝藏有礼"}}});
    client.seconds(0.5);
    EXPECT_EQ(client.sent<m_festival_activity_info_tos>().type, kHuntGifts);
    client.receive(m_icon_switch_toc{.icon_id = 19, .op_type = 0});
    client.seconds(0.5);
    EXPECT_EQ(client.tree("CelebrationView"), "") << "it is over";
}

TEST(Celebration, WhoIsLedToAPageOfTodayGetsThereAlsoWithTheListOfTheFormerOne) {
    constexpr int kAdvance = 27;
    TestClient client{inGame(level(80))};
    client.receive(m_icon_switch_toc{.icon_id = 19, .op_type = 1});
    client.receive(m_festival_activity_config_toc{{{1, 22, 1, "庆典狂欢"}, {2, kHuntGifts, 2, "宝藏有礼"}}});
    // The list received above has no page 27, so the wish has to outlast it until the newer list
    // brings that page.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CELEBRATION_VIEW, OpenClose{.index = kAdvance});
    client.seconds(0.5);
    // Drops what was asked for under the former list, so the request checked below can only come
    // from the newer one.
    client.allSent<m_festival_activity_info_tos>();
    client.receive(m_festival_activity_config_toc{{{1, 22, 1, "庆典狂欢"}, {2, kAdvance, 2, "进阶折扣"}}});
    client.seconds(0.5);
    EXPECT_EQ(client.sent<m_festival_activity_info_tos>().type, kAdvance);
}

TEST(Celebration, WhoSpendsLessThanTheWinnersReadsHisPlace) {
    constexpr int kRanking = 25;
    Holiday day(kRanking);
    // His own row is the second in the list but carries 12, so the place shown comes from the
    // row's value and not from where it stands.
    day.client.receive(
        m_festival_activity_info_toc{.type = kRanking, .list = {{9001, "甲", {1}}, {DataGlobal().myId, "我", {12}}}});
    day.client.seconds(0.5);
    EXPECT_NE(day.client.tree("CelebrationView").find("第12名"), std::string::npos);
}

TEST(AdvancementDay, WhoCanAdvanceIsLedThere) {
    constexpr int kAdvance = 3, kWings = 123;
    const struct {
        int level, order;
        // The cases differ in one thing at a time: 60 fails by level, 80 with order 0 by wings not
        // yet active, and 80 with order 1 passes both.
        const char* refusal;  // none: he gets there
    } cases[] = {{60, 1, "功能尚未开启"}, {80, 0, "还未激活翅膀!"}, {80, 1, nullptr}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.level);
        TestClient client{inGame(level(c.level))};
        client.receive(m_equip_upgrade_infos_toc{.info = {{kWings, c.order, 0}}});
        client.receive(m_jinjieri_info_toc{{{.type = kAdvance}}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_JINJIERI_VIEW, kOpen);
        // The condition type ties the goal to the kWings entry received above; that entry's order
        // is what the refusal depends on.
        client.receive(m_jinjieri_jinjie_info_toc{{{.id = 1, .condition_type = kWings}}});
        client.seconds(1.5);
        client.tap("JinJieRiView/goal1/claim");
        client.seconds(0.5);
        // Being led away closes this window, while a refusal leaves it open, so an empty tree is
        // expected exactly where no refusal is given.
        EXPECT_EQ(client.tree("JinJieRiView").empty(), !c.refusal);
        if (c.refusal) EXPECT_TRUE(Drive::find(c.refusal));
    }
}

TEST(FestivalSignIn, WhatWaitsIsWhatTheServerNames) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NATIONALSIGNIN_VIEW, kOpen);
    client.seconds(0.5);
    client.receive(m_festival_checkin_info_toc{.festival_type = 19, .check_date = {1}, .reward_list = {1}});
    EXPECT_EQ(client.tree("NationalSigninView/goal1"), "") << "another festival's";
    // Three days are signed and today is one of them, so signing again must send nothing. The list
    // of rewards names 2 as waiting, and that is the id the claim carries.
    client.receive(m_festival_checkin_info_toc{
        .festival_type = 26, .check_date = {1, 2, 3}, .day = 3, .is_today_checked = true, .reward_list = {2}});
    client.seconds(1.5);
    client.allSent<m_festival_checkin_do_tos>();
    client.tap("NationalSigninView/signIn");
    EXPECT_TRUE(client.allSent<m_festival_checkin_do_tos>().empty()) << "once a day";
    client.tap("NationalSigninView/goal2/claim");
    EXPECT_EQ(client.sent<m_festival_checkin_fetch_tos>().id, 2);
}

TEST(FestivalSignIn, WhoIsRefusedSeesWhatIsSoNow) {
    TestClient client{inGame(level(80))};
    client.allSent<m_festival_checkin_info_tos>();
    client.receive(m_festival_checkin_do_toc{.err_code = 6});
    // One refusal leads to exactly one fresh question about the state.
    EXPECT_EQ(client.allSent<m_festival_checkin_info_tos>().size(), 1u);
}

TEST(Celebration, ButtonsThatAppearWhileHePlaysAskForWhatTheyShow) {
    TestClient client{inGame(level(80))};
    client.allSent<m_festival_activity_info_tos>();
    // The second round shows that a button which went away and came back asks anew, and does not
    // rely on what it learned the first time.
    for (int evening = 1; evening <= 2; ++evening) {
        client.receive(m_icon_switch_toc{.icon_id = 19, .op_type = 1});
        client.receive(m_icon_switch_toc{.icon_id = 2099, .op_type = 1});
        EXPECT_EQ(client.allSent<m_festival_activity_info_tos>().size(), 1u) << "when it ends, time " << evening;
        EXPECT_EQ(client.allSent<m_jinjieri_info_tos>().size(), 1u) << "what waits, time " << evening;
        client.receive(m_icon_switch_toc{.icon_id = 19, .op_type = 0});
        client.receive(m_icon_switch_toc{.icon_id = 2099, .op_type = 0});
    }
}

TEST(Theme, TheExchangeFollowsTheMedalsInTheBag) {
    constexpr int kMedal = 20000609, kExchange = 5;
    TestClient client{inGame(level(90))};
    // Id and position stay the same from call to call, so the number given replaces the former
    // stack instead of adding another.
    const auto hold = [&](int medals) {
        client.receive(
            m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kMedal, .num = medals, .bagid = 1, .position = 1}}});
        client.seconds(0.5);
    };
    const auto reminds = [] { return HudEntries::feature("themeActivity1").notice().shown; };
    hold(9);
    // One exchange costs 10 medals, with 0 of 5 used. So 9 medals give no reminder, 10 do, and
    // falling back to 3 must take it away again.
    client.receive(m_theme_info_toc{
        {.id = kExchange, .time = 3600, .ids = {22700102}, .deducts = {10}, .totals = {5}, .exchanges = {0}}});
    EXPECT_FALSE(reminds());
    hold(10);
    EXPECT_TRUE(reminds()) << "with the window closed";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_THEME_ACTIVITY_VIEW, OpenClose{.index = kExchange});
    client.seconds(1);
    // Looks the button up at every call, so it reads the one on screen now.
    const auto isReady = [] { return !Drive::find("ThemeActivityView/goal22700102/claim")->isGrey(); };
    EXPECT_TRUE(isReady());
    hold(3);
    EXPECT_FALSE(isReady() || reminds());
}
