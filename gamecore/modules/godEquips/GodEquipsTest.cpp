#include "gamecore/modules/godEquips/GodEquipsView.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

TEST(Showcase, ASlowLineSellsOnePieceHoweverOftenItIsAskedFor) {
    TestClient client{inGame(level(80))};
    Showcase what;
    what.index = 1;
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
