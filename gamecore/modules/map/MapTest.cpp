/*
 * Checks the ring, the current map, the world map and the small map from the outside: the tests
 * tap nodes by name, feed in messages of the server, and look at what is sent or shown. The map
 * and the player's goods are mostly set by hand, so a test depends on the values it writes itself.
 * Where silence is expected, messages sent earlier have to be taken out first.
 */
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/map/CurrentMapView.h"
#include "gamecore/modules/map/MapGuide.h"
#include "gamecore/modules/map/TransferRing.h"
#include "gamecore/modules/map/WorldMapView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/crossgvg.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/mission.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

TEST(Map, TheRingCarriesWhoAskedForItAndRestsThen) {
    TestClient client{inGame(level(20))};
    p_goods worn{.id = 9, .typeid_ = 1510001, .num = 1, .loadposition = 151};
    auto* ring = LayerManager().uiLayer->addChild(make<TransferRing>());
    EXPECT_FALSE(ring->carryTo({5, 6})) << "he has none";
    myRole().loadEquip(worn);
    EXPECT_FALSE(ring->carryTo({5, 6})) << "taps walk until he chooses otherwise";
    // carryTo answers false until this button is tapped, even with the ring worn; onTouchBegan
    // would then walk.
    client.tap("transmodebtn");
    EXPECT_TRUE(ring->carryTo({5, 6}));
    EXPECT_EQ(client.sent<m_map_transfer_tos>().mode, 4);
    // The same ring, now with an end time 40 later than the server's clock, is refused although
    // the mode is still on.
    worn.end_time = GameGlobal().serverTime + 40;
    myRole().loadEquip(worn);
    EXPECT_FALSE(ring->carryTo({5, 6}));
}

TEST(Map, ADeveloperFliesWhereHeTapsUntilHeWalksAgain) {
    TestClient client{inGame(level(20))};
    client.open("MapPanel");
    // Takes out transfers sent while the panel opened, so that the checks below see only what the
    // taps cause.
    client.allSent<m_map_transfer_tos>();
    client.tap("MapPanel/flight");
    EXPECT_EQ(client.sent<m_shop_buy_tos>().buy_itemid, 20700101) << "what pays for it";
    client.tap("MapPanel/map");
    EXPECT_EQ(client.sent<m_map_transfer_tos>().mode, 0);
    // The second tap switches flight off, and the same spot on the map then sends no transfer.
    client.tap("MapPanel/flight");
    client.tap("MapPanel/map");
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
}

TEST(Map, WhatAFullBagRefusedIsWantedAgainWhenThereIsRoom) {
    TestClient client{inGame(level(20))};
    BagModel& bag = BagModel::getInstance();
    // A grid with a single place, so that one piece fills the bag.
    bag.setBagGrid({{1, 1}});
    client.receive(m_goods_update_toc{.goods = {{.id = 1, .typeid_ = 601011, .num = 1, .bagid = 1, .position = 1}}});
    ElementsManager::alreadyPickUpGoodsid().insert(7);
    // The same piece without a num, which is then 0, leaves the bag. The change of isCurBagFull
    // reaches the listener of the map module, which empties the set.
    client.receive(m_goods_update_toc{.goods = {{.id = 1, .typeid_ = 601011, .bagid = 1, .position = 1}}});
    EXPECT_TRUE(ElementsManager::alreadyPickUpGoodsid().empty());
}

TEST(Map, NewsOfTheFlagsRedrawThemAndLeaveTheMapOpen) {
    TestClient client{inGame(level(80))};
    GameGlobal().map = {.mapId = 300007, .width = 4800, .height = 2400, .titleCol = 80, .titleRow = 80};
    p_cross_gvg_flag flag{.pos = {300007, 40, 40}};
    client.receive(m_cross_gvg_flag_list_toc{.flag_list = {flag}});
    // Nothing here opened the panel by hand: the list of flags did.
    ASSERT_TRUE(Drive::find("MapPanel"));
    EXPECT_TRUE(Drive::find("MapPanel/暂无所属行会"));
    // With an owner the row shows guild and server instead of the words for a free flag, in the
    // panel that was open already.
    flag.owner = {9, "一区", "凌霄阁"};
    client.receive(m_cross_gvg_flag_list_toc{.flag_list = {flag}});
    EXPECT_TRUE(Drive::find("MapPanel/[一区]"));
    EXPECT_FALSE(Drive::find("MapPanel/暂无所属行会"));
}

TEST(Map, ExitsOfTheTowerAreNamedByTheirDirection) {
    // The first tile is a listed exit; the second is in no row and gets the answer kept for that
    // case.
    EXPECT_EQ(CurrentMapView::getHowClimbIndex(136, 121), "东");
    EXPECT_EQ(CurrentMapView::getHowClimbIndex(5, 5), "北");
}

TEST(Map, NeighboursOnTheMapAreBothNamed) {
    TestClient client{inGame(level(24))};
    // The player's level of 24 is above the 22 the gate asks for, yet the level is part of the
    // name looked up below.
    GameGlobal().map = {.mapId = 51002, .width = 7200, .height = 3000, .titleCol = 120, .titleRow = 100};
    LayerManager().uiLayer->addChild(make<CurrentMapView>(Size{900, 440}));
    const Node *officer = Drive::find("CurrentMapView/map/边军校尉"),
               *gate = Drive::find("CurrentMapView/map/迷雾大泽(22级)");
    ASSERT_TRUE(officer && gate);
    // Heights grow upwards. The officer's name is over his mark, and the gate's had to take
    // another side.
    EXPECT_GT(officer->getPosition().y, gate->getPosition().y) << "his mark lies between the two names";
}

TEST(Map, TheGuideToTheSmithLeavesTheMapOfOtherLandsAlone) {
    TestClient client{inGame(level(10))};
    // The quest that guideGoal looks for; without it in the list the guide would have no goal.
    client.receive(m_mission_list_toc{.list = {{.id = 10000233, .current_status = 4}}});
    const auto tapsAt = [&](int map) {
        GameGlobal().map = {.mapId = map, .width = 7200, .height = 3000, .titleCol = 120, .titleRow = 100};
        // Needed each time, because removing the view at the end of the last call switched the
        // guide off.
        Dispatcher::dispatchEvent(EventType::GUIDE_OPEN_MAP_PANEL, true);
        Node* view = LayerManager().uiLayer->addChild(make<CurrentMapView>(Size{900, 440}));
        const Node* picture = Drive::find("CurrentMapView/map");
        // A tap near the lower left corner of the picture. True means it was treated as a tap on
        // the land, false that the guide took it.
        const bool isTaken =
            picture && static_cast<CurrentMapView*>(view)->onTouchBegan({.at = picture->toScreen()({9, 9})});
        view->removeSelf();
        return isTaken;
    };
    EXPECT_TRUE(tapsAt(51002)) << "he walks where he tapped";
    EXPECT_FALSE(tapsAt(kCity)) << "any tap leads to the smith";
    client.receive(m_mission_do_toc{.id = 10000233, .pre_status = 4});
    EXPECT_FALSE(MapGuide::getInstance().isOn) << "nothing on the screen points at the map any longer";
    // The guide is switched on once more for the last call, but with the quest gone from the list
    // it has no goal, and the tap walks again.
    client.receive(m_mission_update_toc{.del_mission_list = {10000233}});
    EXPECT_TRUE(tapsAt(kCity)) << "he has been there";
}

TEST(Map, APictureOfTheWorldWalksThereAndItsButtonCarries) {
    TestClient client{inGame(level(20))};
    GameGlobal().map.mapId = 51002;
    LayerManager().uiLayer->addChild(make<WorldMapView>(Size{900, 440}))->setName("world");
    client.tap("world/site100002");
    EXPECT_TRUE(SkillModule::isTravelling());
    // Ends the first journey, so that the next check can be met only by the tap on the row.
    SkillModule::forceWay();
    client.tap("world/row100002");
    EXPECT_TRUE(SkillModule::isTravelling()) << "so does its name in the list";
    // Both journeys so far were on foot; only the button below asks the server for a transfer.
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
    client.tap("world/传 送");
    EXPECT_EQ(client.sent<m_map_transfer_tos>().map_id, kCity);
}

TEST(Map, TheSmallOneOfDevelopersCarriesOrWalks) {
    TestClient client{inGame(level(20))};
    client.open("MapPanel");  // there is a land
    client.play("minimap");
    client.tap("smallMapView");
    // The first way of the small map sends a transfer within the same land and starts no walk;
    // after the second command it is the other way round.
    EXPECT_EQ(client.sent<m_map_transfer_tos>().map_id, GameGlobal().map.mapId);
    EXPECT_FALSE(SkillModule::isTravelling());
    client.play("minimap walk");
    client.tap("smallMapView");
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
    EXPECT_TRUE(SkillModule::isTravelling());
    client.play("minimap off");
    EXPECT_FALSE(Drive::find("smallMapView"));
}
