#include "gamecore/modules/godEquips/GodEquipsView.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

TEST(Showcase, TwoTapsBuyOnePiece) {
    TestClient client{inGame(level(80))};
    Showcase what;
    what.index = 1;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW, what);
    client.frames(30);
    client.tap("GodEquipsView/buy");
    client.tap("GodEquipsView/buy");
    EXPECT_EQ(client.allSent<m_shop_buy_tos>().size(), 1u);
}
