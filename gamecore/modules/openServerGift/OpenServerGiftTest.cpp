/*
 * Drives the gift windows through a test client: server messages are played in, buttons are tapped
 * by their path, and the checks look at the model, the screen and what was sent. Most of the state
 * lives in shared models, so each case sets the record or level it relies on.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/openServerGift/OpenServerGiftView.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/openServerGift/QuanMinFuLiView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "tests/harness/TestClient.h"

TEST(SevenDays, TheNextGiftIsTheFirstThatIsLeft) {
    TestClient client{inGame(level(80, 2))};
    auto& model = OpenServerGiftModel::getInstance();
    // A status below Taken is left, whether Ready or Ahead; all taken and no record both give 0.
    const std::pair<std::vector<int32_t>, int> cases[] = {
        {{2, 2, 1, 0, 0, 0, 0}, 3}, {{2, 2, 2, 0, 0, 0, 0}, 4}, {{2, 2, 2, 2, 2, 2, 2}, 0}, {{}, 0}};
    for (const auto& [status, day] : cases) {
        client.receive(m_welfare_query_toc{.welfare_type = 3, .reward_status = status});
        EXPECT_EQ(model.getNextDay(), day);
    }
    EXPECT_EQ(OpenServerGiftModel::rewardsOf(3).front().typeid_, 1012109) << "a mage gets her staff";
    // Day 3 has a chief reward for each class, so the class, 2, ends the name; day 2 has one for
    // all.
    EXPECT_EQ(OpenServerGiftModel::iconOf(3), "icon/sevenday/icon_3_2.png");
    EXPECT_EQ(OpenServerGiftModel::iconOf(2), "icon/sevenday/icon_2.png");
}

TEST(CastleLordsPiece, IsForTheLordAlone) {
    TestClient client{inGame(level(84))};
    MyPlayer* me = ElementsManager::setMyPlayer({.role_id = DataGlobal().myId});
    // The index is the player's own class, so the class check in claim passes and only the
    // lordship is tested.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TAO_ZHUANG_VIEW,
                              OpenTaoZhuang{{.index = DataGlobal().myCategory}, "套装"});
    for (const bool isLord : {false, true}) {
        me->mdata.is_king = isLord;
        client.seconds(1);
        client.tap("TaoZhuangView/piece1/领 取");
        EXPECT_EQ(Drive::find("非王城城主不能领取!") != nullptr, !isLord);
        // The second round expects no refusal on the screen, so the first round's message must
        // have gone by then.
        client.seconds(6);
    }
}

TEST(WelfareForAll, OffersWhatTheLevelAllows) {
    // One level on either side of the limit: 79 gets the message, 80 sends the request.
    for (const auto& [age, sends] : {std::pair{79, false}, {80, true}}) {
        SCOPED_TRACE(age);
        TestClient client{inGame(level(age))};
        client.open("QuanMinFuLiView");
        myRole().attr.level = age;
        client.receive(m_org_activity_info_toc{.datas = {{101, true, false, 34}}, .max_vip_lv = 9});
        client.seconds(1.1);
        // The count is compared with a bool, so level 80 needs exactly one ready and level 79
        // none.
        EXPECT_EQ(QuanMinFuLiModel::getInstance().countReady(), sends);
        client.allSent<m_org_activity_fetch_tos>();
        client.tap("goal101/claim");
        EXPECT_EQ(!client.allSent<m_org_activity_fetch_tos>().empty(), sends);
        EXPECT_EQ(bool(Drive::find("需要达到80级才能领取！")), !sends);
    }
}

TEST(OpeningPacks, StandBesideTheDaysThatAreLeft) {
    const std::tuple<std::vector<int32_t>, bool, bool> cases[] = {// days; packs; whether a day is left
                                                                  {{2, 2, 1, 0, 0, 0, 0}, true, true},
                                                                  {{2, 2, 2, 2, 2, 2, 2}, true, false},
                                                                  {{2, 2, 1, 0, 0, 0, 0}, false, true},
                                                                  {{2, 2, 2, 2, 2, 2, 2}, false, false}};
    for (const auto& [status, hasPacks, hasDay] : cases) {
        SCOPED_TRACE(std::to_string(hasPacks) + std::to_string(hasDay));
        TestClient client{inGame(level(80))};
        // The record comes before the window, since the days tab is decided while the window is
        // built.
        client.receive(m_welfare_query_toc{.welfare_type = 3, .reward_status = status});
        if (hasPacks) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SERVER_Gift_VIEW, kOpen);
        else PanelManager::push(make<OpenServerGiftView>(std::vector<int>()));
        client.seconds(1);
        EXPECT_EQ(bool(Drive::find("OpenServerGiftView/王者特惠")), hasPacks);
        EXPECT_EQ(bool(Drive::find("OpenServerGiftView/七天登录")), hasDay && hasPacks) << "one page needs no tab";
        if (hasDay) {
            // Beside packs the days page has to be chosen by its tab; alone it is already on show.
            if (hasPacks) client.tap("OpenServerGiftView/七天登录");
            client.seconds(0.5);
            client.tap("OpenServerGiftView/领 取");
            // In {2, 2, 1, 0, 0, 0, 0} the third day is the one that is Ready, and its number goes
            // out as the reward id.
            EXPECT_EQ(client.sent<m_welfare_fetch_tos>().reward_id, 3);
        } else if (!hasPacks) {
            // The button closes this window before it opens the hall, so the one must be found and
            // the other not.
            client.tap("OpenServerGiftView/奖励大厅");
            client.seconds(1);
            EXPECT_TRUE(Drive::find("RewardHallView"));
            EXPECT_FALSE(Drive::find("OpenServerGiftView"));
        }
    }
}
