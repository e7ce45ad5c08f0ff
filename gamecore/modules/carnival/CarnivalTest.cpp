/*
 * Plays the server against the carnival: messages are handed to a TestClient, and the tests look
 * at the model, at the drawn window and at what the client sends back. They cover the packages
 * that pay double, tabs that come and go, sold out goods and the size of the sale cards. Drawn
 * text is read after frames() has run, so that the window has taken in the last message.
 */
#include "engine/drive/Drive.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "proto/carnival.h"
#include "tests/harness/TestClient.h"

TEST(Carnival, PackagesPayDoubleOncePerPlayerAndOnlyWhileItIsOn) {
    TestClient client{inGame(level(60))};
    const int icon = HudEntries::find("wonderful_carnival_activity")->id;
    const auto doubles = [] { return RechargeModel::getInstance().extras[RechargeModel::Extra::Double]; };
    // Each entry holds the package, how often it may pay double and how often it has: 600 is
    // unused and 3000 is used up.
    const m_wonderful_double_info_toc answer{{{600, 1, 0}, {3000, 1, 1}}};
    client.receive(answer);
    // The icon is not on yet, so told() in DoublePackages drops the entries of a late answer.
    EXPECT_TRUE(doubles().empty());  // it has ended meanwhile
    MainUIModel::getInstance().onSaveIconList({icon});
    Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_EXTRAS);
    client.sent<m_wonderful_double_info_tos>();
    client.receive(answer);
    // The used package stays in the map with 1 instead of vanishing, which lets the page tell used
    // up from unknown.
    EXPECT_EQ(doubles(), (std::map<int64_t, int>{{600, 2}, {3000, 1}}));
    // Taking the icon away is enough to empty the map; no message from the server is needed.
    MainUIModel::getInstance().onSaveIconList({});
    EXPECT_TRUE(doubles().empty());
}

TEST(Carnival, ItsFirstPageShowsWhatPaysDoubleTodayAndLeadsThere) {
    TestClient client{inGame(level(60))};
    MainUIModel::getInstance().onSaveIconList({HudEntries::find("wonderful_carnival_activity")->id});
    client.receive(m_wonderful_activity_info_toc{{{1, true, 0, 0, ""}}});
    Dispatcher::openByName("OPEN_CLOSE_CARNIVAL_VIEW", OpenClose{});
    client.frames();
    // This character stands before each gained amount, so its absence shows that no package is on
    // offer.
    EXPECT_EQ(client.tree("CarnivalView").find("得"), std::string::npos) << "nothing is known yet";
    client.receive(m_wonderful_double_info_toc{{{600, 1, 1}, {3000, 1, 0}, {9800, 1, 0}}});
    client.frames();
    const std::string shown = client.tree("CarnivalView");
    // 600 is used, so 3000 is the cheapest left and takes the stage with twice its gold, 6000. The
    // prices follow from 100 gold to the yuan: 30 and 98.
    for (const char* offer : {"得6000元宝", "30元", "98元", "得19600"})
        EXPECT_NE(shown.find(offer), std::string::npos) << offer;
    EXPECT_EQ(shown.find("得1200"), std::string::npos) << "he has had that one";
    client.receive(m_wonderful_double_info_toc{{{600, 1, 1}, {3000, 1, 1}}});
    client.frames();
    EXPECT_EQ(client.tree("CarnivalView").find("得"), std::string::npos) << "he has had them all";
    client.tap("CarnivalView/前往充值");
    EXPECT_TRUE(PanelManager::isViewExist("RechargeView"));
}

TEST(Carnival, ATabStaysWhenOthersCloseAndSoldOutAsksForNoNumber) {
    TestClient client{inGame(level(60))};
    // Sends all four types each time and marks only the given ones as open, so the closed ones
    // have to be filtered out by the client.
    const auto open = [&](std::vector<int> types) {
        m_wonderful_activity_info_toc all;
        for (int type = 1; type <= 4; ++type) all.list.push_back({type, std::ranges::count(types, type) > 0, 0, 0, ""});
        client.receive(all);
    };
    open({1, 2, 4});
    Dispatcher::openByName("OPEN_CLOSE_CARNIVAL_VIEW", OpenClose{.index = 4});
    client.receive(m_wonderful_sell_info_toc{{{22700101, 60, 10, 8, true}, {23500111, 80, 5, 5, true}}});
    // Types 1 and 2 close and 3 opens while the window stands on 4, which must keep its page
    // although its position among the tabs changes.
    open({3, 4});
    // All 5 of these are bought, so the tap must not open the dialog; of the other goods 2 of 10
    // are left, and it does.
    client.tap("CarnivalView/sale23500111/buy");
    EXPECT_FALSE(PanelManager::isViewExist("GoodsBuyView"));
    client.tap("CarnivalView/sale22700101/buy");
    client.frames();
    client.tap("GoodsBuyView/buyBtn");
    EXPECT_EQ(client.sent<m_wonderful_sell_buy_tos>().type_id, 22700101);
}

TEST(Carnival, CardsHaveTheRoomThatTheirNumberLeaves) {
    TestClient client{inGame(level(60))};
    client.receive(m_wonderful_activity_info_toc{{{4, true, 0, 0, ""}}});
    Dispatcher::openByName("OPEN_CLOSE_CARNIVAL_VIEW", OpenClose{});
    // The height is read from the card of 22700101, so both lists have to contain that item.
    const auto height = [&](std::vector<int> goods) {
        m_wonderful_sell_info_toc answer;
        for (const int id : goods) answer.list.push_back({id, 60, 10, 0, true});
        client.receive(answer);
        client.frames();
        return Drive::find("CarnivalView/sale22700101")->getContentSize().height;
    };
    const float single = height({22700101});
    EXPECT_LT(height({22700101, 23500111, 20000402, 20000702}), single) << "a second row wants to be seen, too";
}
