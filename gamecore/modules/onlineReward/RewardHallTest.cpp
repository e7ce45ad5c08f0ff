/*
 * Checks the models and views behind the hall's pages by feeding them server messages and looking
 * at what they send, show or compute. Most cases start a TestClient with a hero of a given level;
 * receive plays the server, seconds lets time pass, and tap and Drive::find stand for the player's
 * hand and eye. Several tests go through small tables in which each row is one rule or edge case.
 * The models are reached through getInstance, so a test sets the state it relies on itself.
 */
#include "engine/drive/Drive.h"
#include "engine/node/EditBox.h"
#include "gameconfig/levelNotice.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "gamecore/modules/collectInfo/CollectInfoModel.h"
#include "gamecore/modules/contactGM/ContactGMModel.h"
#include "gamecore/modules/findBack/FindBackModel.h"
#include "gamecore/modules/levelReward/LevelRewardModel.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/newerGuide/NewerGuideController.h"
#include "gamecore/modules/onlineReward/OnlineRewardModel.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/modules/totalLogin/TotalLoginModel.h"
#include "proto/role.h"
#include "proto/smallGifts.h"
#include "proto/youngserver.h"
#include "tests/harness/TestClient.h"

// After 4 days without today the fifth is shown and may be signed; with today the fourth is shown
// and may not. 30 days without today begin again at 1, and 31 with today stand at a 1 that is
// already signed.
TEST(RewardHall, TheDayToSignIsChosen) {
    TestClient client{inGame(level(80))};
    const struct {
        int days;
        bool today;
        int shown;
        bool maySign;
    } cases[] = {{0, false, 1, true},   {0, true, 1, false},  {4, false, 5, true}, {4, true, 4, false},
                 {30, true, 30, false}, {30, false, 1, true}, {31, true, 1, false}};
    auto& model = CheckInModel::getInstance();
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.days) + (c.today ? " with today" : ""));
        model.setData(c.days, c.today);
        EXPECT_EQ(model.getDayToShow(), c.shown);
        EXPECT_EQ(model.maySign(c.shown), c.maySign);
        EXPECT_FALSE(model.maySign(c.shown + 2)) << "they come one after the other";
    }
}

// The first argument is the day he chose, 0 for none, and the second is today. On day 4 the
// nearest earlier one is 2; on day 2 the search goes back over the week's end to 5. With nothing
// left to find, today itself is shown.
TEST(RewardHall, TheNearestDayWithSomethingMissedOpens) {
    TestClient client{inGame(level(80))};
    auto& model = FindBackModel::getInstance();
    model.initData({{2, {{1, 1, 3}}}, {5, {{1, 1, 2}}}});
    EXPECT_EQ(model.dayToShow(0, 4), 2);
    EXPECT_EQ(model.dayToShow(0, 2), 5) << "of last week";
    EXPECT_EQ(model.dayToShow(2, 6), 2) << "he had chosen it";
    model.clearDay(2);
    EXPECT_EQ(model.dayToShow(2, 6), 5);
    model.clearDay(5);
    EXPECT_EQ(model.dayToShow(2, 6), 6);
}

TEST(RewardHall, TheNextGiftIsAskedForAlsoWhenItIsOverdue) {
    TestClient client{inGame(level(80))};
    const auto told = [&](int seconds) {
        // The later gift stands first in the list, so taking the first entry instead of the
        // earliest would be noticed.
        client.receive(m_online_reward_toc{.op_type = 1, .list = {{2, 0}, {1, 0}}, .daily_time = seconds});
        // Takes away what was sent so far, so that the last check sees the timer's request alone.
        client.allSent<m_online_reward_tos>();
        return OnlineRewardModel::getInstance().getRemainTime();
    };
    EXPECT_EQ(told(590), 10) << "they meet by their ids";
    EXPECT_EQ(told(700), 0);
    // An overdue gift is asked for after 5 seconds, the least wait in the model, and 7 is past
    // that.
    client.seconds(7);
    EXPECT_FALSE(client.allSent<m_online_reward_tos>().empty());
}

// The guide claims with operation 2 and gift id 0, and names no gift from the list.
TEST(RewardHall, TheNextGiftIsHadWithoutTheHall) {
    TestClient client{inGame(level(80))};
    NewerGuideController::requestOnLineReward();
    const auto asked = client.sent<m_online_reward_tos>();
    EXPECT_EQ(std::pair(asked.op_type, asked.reward_id), std::pair(2, 0));
}

// Gift 1 has status 1 and can be taken. Its coins come from columns of their own in the table,
// apart from the other rewards, and 100万 is 1,000,000.
TEST(RewardHall, AGiftTellsAllItsCoins) {
    TestClient client{inGame(level(80))};
    client.open("OnlineLibaoView");
    client.receive(m_online_reward_toc{.op_type = 1, .list = {{1, 1}}, .daily_time = 700});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("goal1/100万"));
}

// Letters and digits are kept, with their case; blanks, dashes and Chinese characters fall out. If
// nothing remains, nothing is sent and the box keeps what was typed.
TEST(RewardHall, ACodeIsCleanedAndMakesRoomForTheNext) {
    TestClient client{inGame(level(30))};
    client.open("ActCodeView");
    auto* box = dynamic_cast<EditBox*>(Drive::find("ActCodeView/code"));
    ASSERT_TRUE(box);
    for (const auto& [typed, sent] :
         {std::pair(" ab-12 ", "ab12"), {"激活码", ""}, {"！？ --", ""}, {"", ""}, {"Xy9", "Xy9"}}) {
        box->setString(typed);
        client.seconds(1.1);
        client.tap("ActCodeView/redeem");
        const auto all = client.allSent<m_welfare_activate_code_tos>();
        EXPECT_EQ(all.empty() ? "" : all.front().code, sent) << typed;
        // The box is emptied as soon as the code is sent, before the server has refused it.
        EXPECT_EQ(box->getString(), all.empty() ? typed : "") << typed;
        if (!all.empty()) client.receive(m_welfare_activate_code_toc{.err_code = 6, .reason = "激活码错误"});
    }
}

// A mail address needs at least three characters before its one @, and two to four parts without
// gaps after it: mail.example.com.cn passes, a.b.c.d.e does not. A phone number has exactly eleven
// digits; the bad ones have ten, twelve, or a letter in the eleventh place.
TEST(RewardHall, WhatIsNoAddressOrNumberIsNotSent) {
    for (const char* good : {"abc@x.cn", "li_ming7@mail.example.com.cn", "abc@b.c"})
        EXPECT_TRUE(ContactGMModel::isMail(good)) << good;
    for (const char* bad : {"", "abc", "ab@x.cn", "abc@xcn", "abc@x..cn", "abc@.x.cn", "abc@x.cn.", "abc@a.b.c.d.e",
                            "a b@x.cn", "abc@b@x.cn", "李@x.cn"})
        EXPECT_FALSE(ContactGMModel::isMail(bad)) << bad;
    EXPECT_TRUE(CollectInfoModel::isPhoneNumber("10000000000"));
    for (const char* bad : {"", "1380013800", "138001380000", "1380013800a"})
        EXPECT_FALSE(CollectInfoModel::isPhoneNumber(bad)) << bad;
}

TEST(RewardHall, ARefusedPhoneCodeMakesRoomForAnother) {
    TestClient client{inGame(level(30))};
    client.open("CollectInfoView");
    auto* box = dynamic_cast<EditBox*>(Drive::find("CollectInfoView/code"));
    ASSERT_TRUE(box);
    box->setString("1234");
    // The answer that a code is on its way must leave alone what was typed; only the refusal below
    // empties the box.
    client.receive(m_kefu_get_code_toc{.time = GameGlobal().serverTime + 60});
    EXPECT_EQ(box->getString(), "1234");
    client.receive(m_kefu_award_toc{.err_code = 25, .type = 2});
    EXPECT_EQ(box->getString(), "");
}

// The activity is open from the start, so the level alone holds the dot back. Going from 79 to 80
// must both light it and signal the hall, or the open view would keep the old mark.
TEST(RewardHall, WhatWaitedForALevelLightsUpWithIt) {
    TestClient client{inGame(level(79))};
    client.receive(m_org_activity_info_toc{.datas = {{.activity_id = 101, .is_opened = true}}});
    const auto waits = [] { return RewardHall::page(RewardHall::Welfare).notice().shown; };
    EXPECT_FALSE(waits());
    bool isTold = false;
    Scope scope;
    RewardHall::onChanged().connect(scope, [&] { isTold = true; });
    client.receive(m_role2_levelup_toc{.level = 80});
    EXPECT_TRUE(isTold && waits());
}

// The reward is the place, counted from 1, of the first status 1, and the ring counts all that are
// not 0. So 2, 1, 1, 0 gives reward 2 and ring 3, while fifteen times 2 leaves nothing to take and
// a ring of 15.
TEST(RewardHall, FifteenDaysRaiseTheRing) {
    auto& model = TotalLoginModel::getInstance();
    const std::tuple<std::vector<int32_t>, int, int> cases[] = {
        {{}, 0, 0}, {{0, 0}, 0, 0}, {{2, 2, 1, 0}, 3, 3}, {{2, 1, 1, 0}, 2, 3}, {std::vector<int32_t>(15, 2), 0, 15}};
    for (const auto& [status, reward, ring] : cases) {
        model.reward_status = status;
        EXPECT_EQ(model.getRewardId(), reward);
        EXPECT_EQ(model.getRingLevel(), ring);
    }
    // No TestClient is used here, so the shared model is emptied by hand.
    model.reward_status.clear();
}

// Below show_level a notice is hidden, and below its level it waits. At 30 of 30 autoPop decides:
// with check_type 1 it is claimed, without it shown. Lacking autoPop it goes on waiting.
TEST(RewardHall, ANoticeIsShownOrClaimedWhenItsLevelHasCome) {
    using Model = LevelRewardModel;
    const struct {
        levelNoticeRow row;
        int hero;
        Model::Step step;
    } cases[] = {{{.level = 30, .show_level = 20, .check_type = 1}, 19, Model::Hide},
                 {{.level = 30, .show_level = 20, .check_type = 1}, 29, Model::Wait},
                 {{.level = 30, .show_level = 20, .check_type = 1, .autoPop = true}, 30, Model::Claim},
                 {{.level = 30, .show_level = 20, .autoPop = true}, 29, Model::Wait},
                 {{.level = 30, .show_level = 20, .autoPop = true}, 30, Model::Show},
                 {{.level = 30, .show_level = 20}, 30, Model::Wait}};
    for (const auto& c : cases)
        EXPECT_EQ(Model::getNoticeStep(&c.row, c.hero), c.step) << c.hero << " " << c.row.check_type;
    TestClient client{inGame(level(50))};
    GameGlobal().isDebug = false;  // there it comes at once
    client.open("LevelNoticePanel");
    // After the answer the panel still stands at 1 second and must be gone at 2.5.
    client.receive(m_gift_level_toc{.type = 1, .level = 60});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("LevelNoticePanel"));
    client.seconds(1.5);
    EXPECT_FALSE(Drive::find("LevelNoticePanel")) << "that level has none";
}

TEST(RewardHall, ALevelsGiftIsTakenWithOneTapAlsoWhenNoTableKnowsIt) {
    TestClient client{inGame(level(57))};
    // Gift 50 is shown with its own level. Gift 55 shows 57, the level the hero has.
    for (const auto& [gift, shown] : {std::pair(50, "达到50级"), {55, "达到57级"}}) {
        client.receive(m_gift_level_toc{.type = 2, .sub_type = 1, .level = gift});
        client.seconds(6);
        EXPECT_NE(client.tree("LevelRewardView").find(shown), std::string::npos) << gift;
        client.tap("LevelRewardView/take");
        EXPECT_EQ(client.sent<m_gift_level_tos>().type, 2);
        client.seconds(0.5);
        EXPECT_FALSE(Drive::find("LevelRewardView"));
        const auto isListed = [](const TrackerRow& row) { return row.title.find("等级礼包") != row.title.npos; };
        EXPECT_TRUE(std::ranges::any_of(TrackerRows::all(), isListed)) << "until it was given";
        // Tells that the gift was given, which ends this round before the next one.
        client.receive(m_gift_level_toc{.type = 2, .sub_type = 2});
    }
}
