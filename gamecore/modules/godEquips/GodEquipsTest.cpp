/*
 * Both tests open the window through its event, tap its buttons and count the purchase requests
 * that reach the client's outbox.
 */
#include "gamecore/modules/godEquips/GodEquipsView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

TEST(Showcase, ASlowLineSellsOnePieceHoweverOftenItIsAskedFor) {
    TestClient client{inGame(level(80))};
    Showcase what;
    what.index = 1;
    // The second visit starts with a fresh button, so its cooling time cannot explain the single
    // request; askOnceOf holds across windows.
    for (int visit = 0; visit < 2; ++visit) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW, what);
        client.frames(30);
        client.tap("GodEquipsView/buy");
        client.tap("GodEquipsView/buy");
        client.tap("GodEquipsView/closeBtn");
        client.seconds(0.5);
    }
    EXPECT_EQ(client.allSent<m_shop_buy_tos>().size(), 1u);
}

TEST(Showcase, SellsNobodyWhatIsBeneathHim) {
    constexpr int kMount = 124, kEighth = 8;
    // The mount on offer has level 8: at order 7 it can be bought, at order 8 the button is
    // disabled.
    for (const int order : {kEighth - 1, kEighth}) {
        TestClient client{inGame(level(80))};
        myRole().updateEquipUpgradeInfos({{.item_type = kMount, .order = order}});
        Showcase what;
        what.index = 1;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW, what);
        client.frames(30);
        client.tap("GodEquipsView/buy");
        EXPECT_EQ(client.allSent<m_shop_buy_tos>().size(), order < kEighth ? 1u : 0u) << order;
    }
}
