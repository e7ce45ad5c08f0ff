// Special rings: who can be activated, what a tap asks for, and how long they rest.
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/modules/specialRing/SpecialRings.h"
#include "proto/goods.h"
#include "proto/mount.h"
#include "proto/ring.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kRebirth = 141, kLast = 150;

// Each test starts in the game with a role of level 50 and sets rings and essence directly,
// without a server's answer.
struct Rings : testing::Test {
    TestClient client{inGame(level(50))};

    static void wear(int position, int level) {
        myRole().loadEquip(
            {.id = position, .typeid_ = position * 10000 + level, .num = 1, .loadposition = position, .level = level});
    }
    static void setEssence(int64_t amount) {
        ExchangeShopModel::getInstance().setScore(ExchangeShopModel::RING_TYPE, amount);
    }
    // Opens the panel at the given ring and taps its button. The frames in between let the panel
    // appear before the tap looks for it.
    void press(int position) {
        ItemWindow what;
        what.index = RoleModel::getSpecialRingIndexByKindid(position);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, what);
        client.frames();
        client.tap("SpecialRingPanel/act");
    }
};

TEST_F(Rings, TheUniversalOneWaitsForAllOthers) {
    const auto universal = [] { return SpecialRings::at(SpecialRings::kUniversal); };
    // One ring stays at level 9, which is enough to hold the universal one back until it reaches
    // 10 as well.
    for (const int position : SpecialRings::positions())
        if (position != SpecialRings::kUniversal) wear(position, position == kLast ? 9 : 10);
    EXPECT_FALSE(universal().canActivate());
    wear(kLast, 10);
    EXPECT_TRUE(universal().canActivate());
    wear(SpecialRings::kUniversal, 1);
    EXPECT_FALSE(universal().canActivate()) << "an active ring never asks to be activated";
}

TEST_F(Rings, AKeyActivatesWithoutOneTheShopOpens) {
    int shops = 0;
    // Adds up the indexes the shop is opened with. The panel asks for index 1, so one opening
    // makes 1.
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SHOP_VIEW, [&](const OpenShop& what) { shops += what.index; });
    press(kRebirth);
    EXPECT_EQ(shops, 1);
    EXPECT_TRUE(client.allSent<m_equip_upgrade_request_tos>().empty());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW, OpenShop{kClose});
    // The key is the ring's own item of level 1, here 1410001, lying in the bag and not worn.
    BagModel::getInstance().addGoods(
        p_goods{.id = 9, .typeid_ = kRebirth * 10000 + 1, .num = 1, .bagid = 1, .position = 1}, {.quiet = true});
    EXPECT_TRUE(SpecialRings::isNotice());
    // The button cools for a second after a tap, so the next press has to wait that long.
    client.seconds(1);
    Awaited::refused();  // the shop has answered
    press(kRebirth);
    const auto asked = client.sent<m_equip_upgrade_request_tos>();
    EXPECT_EQ(asked.item_type, kRebirth);
    EXPECT_EQ(asked.op_type, 1);
}

TEST_F(Rings, MissingEssenceIsOfferedInWholePieces) {
    OpenGoodsBuy offer;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, [&](const OpenGoodsBuy& o) { offer = o; });
    wear(kRebirth, 4);  // takes 450
    // 450 - 149 leaves 301, which three pieces of a hundred would not cover.
    setEssence(149);
    press(kRebirth);
    EXPECT_EQ(offer.num, 4) << "a hundred each";
    EXPECT_TRUE(client.allSent<m_equip_upgrade_request_tos>().empty());
    // Closes the offer, so that the next tap goes to the panel again.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{{.close = true}});
    setEssence(450);
    client.frames();
    client.tap("SpecialRingPanel/act");
    EXPECT_EQ(client.sent<m_equip_upgrade_request_tos>().item_type, kRebirth);
}

TEST_F(Rings, TwoTapsThatWakeARingBuyNoLevel) {
    BagModel::getInstance().addGoods(
        p_goods{.id = 9, .typeid_ = kRebirth * 10000 + 1, .num = 1, .bagid = 1, .position = 1}, {.quiet = true});
    setEssence(5000);
    press(kRebirth);
    // The ring becomes active between the two taps, and with 5000 essence the second would be a
    // valid upgrade. Only the pause in act() holds it back.
    wear(kRebirth, 1);
    client.frames();
    client.tap("SpecialRingPanel/act");
    client.receive(m_equip_upgrade_request_toc{.item_type = kRebirth, .order = 1});
    EXPECT_EQ(client.allSent<m_equip_upgrade_request_tos>().size(), 1u);
    // Once the second is over, the first of two quick taps goes through. The count is 1 again
    // because allSent gives what was sent since it was last asked.
    client.seconds(1);
    for (int i = 0; i < 2; ++i) client.tap("SpecialRingPanel/act");
    EXPECT_EQ(client.allSent<m_equip_upgrade_request_tos>().size(), 1u) << "that one is meant, its second tap is not";
}

TEST_F(Rings, WhatALevelGivesStaysToBeReadWhileCoinsComeIn) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, ItemWindow{});
    client.frames();
    client.tap("SpecialRingPanel/level3");
    const auto isShown = [] { return bool(Drive::find("SpecialRingPanel/RingTip")); };
    ASSERT_TRUE(isShown());
    // A change of coins refreshes the panel, which must leave the tip open.
    Dispatcher::dispatchEvent(EventType::ROLE_SILVER_CHANGED, RoleChange{});
    client.frames();
    EXPECT_TRUE(isShown());
    // The cell's label is tapped by its text, the ring's name without "戒指".
    client.tap("SpecialRingPanel/磐龙");
    EXPECT_FALSE(isShown()) << "it spoke of another ring";
}

TEST_F(Rings, PromisesTheLifeOfHisClass) {
    // The life expected for classes 1 to 3 from the same ring and level. Only the figure in the
    // property text changes with the class.
    const char* life[] = {"+240", "+148", "+187"};
    for (int category = 1; category <= 3; ++category) {
        // The class is set before the panel opens, because the text is made while the ring is
        // shown. The panel is closed after each round so that the next one builds it anew.
        DataGlobal().myCategory = category;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, ItemWindow{});
        client.frames();
        EXPECT_TRUE(Drive::find(std::string("SpecialRingPanel/") + life[category - 1])) << category;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, ItemWindow{kClose});
        client.frames();
    }
}

TEST_F(Rings, EssenceInTheBagIsUsedBeforeAnyIsBought) {
    int offers = 0;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, [&](const OpenGoodsBuy&) { ++offers; });
    wear(kRebirth, 4);  // takes 450
    setEssence(0);
    // The 450 missing are met by four hundreds and then five of the thirty tens. Their ids are 21
    // and 20, so the larger pieces go first although they lie second in the bag; the third item is
    // left alone.
    const int inBag[][2] = {{25100702, 30}, {25100703, 4}, {20000702, 9}};  // tens, hundreds, and something else
    for (int i = 0; i < 3; ++i)
        BagModel::getInstance().addGoods(
            p_goods{.id = 20 + i, .typeid_ = inBag[i][0], .num = inBag[i][1], .bagid = 1, .position = i + 1},
            {.quiet = true});
    press(kRebirth);
    const auto used = client.allSent<m_item_use_tos>();
    ASSERT_EQ(used.size(), 2u);
    EXPECT_TRUE(used[0].itemid == 21 && used[0].usenum == 4);
    EXPECT_TRUE(used[1].itemid == 20 && used[1].usenum == 5);
    EXPECT_EQ(offers, 0);
}

TEST_F(Rings, RestReachesOnlyRingsThatAreWorn) {
    wear(kRebirth, 1);
    const int64_t until = GameGlobal().serverTime + 100;
    // The ring that is not worn comes first in the message, so the test also shows that skipping
    // it does not end the loop.
    client.receive(m_rings_info_toc{.rings = {{kLast, until}, {kRebirth, until}}});
    EXPECT_EQ(myRole().getEquipsByLoadPosition(kRebirth)->p_goods.end_time, until);
    // The empty slot still has a model, and its end_time has to stay 0.
    EXPECT_EQ(myRole().getEquipsByLoadPosition(kLast)->p_goods.end_time, 0);
}

}  // namespace
