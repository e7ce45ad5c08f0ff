#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/map/TransferRing.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

TEST(Map, TheRingCarriesWhoAskedForItAndRestsThen) {
    TestClient client{inGame(level(20))};
    p_goods worn{.id = 9, .typeid_ = 1510001, .num = 1, .loadposition = 151};
    auto* ring = LayerManager().uiLayer->addChild(make<TransferRing>());
    EXPECT_FALSE(ring->carryTo({5, 6})) << "he has none";
    myRole().loadEquip(worn);
    EXPECT_FALSE(ring->carryTo({5, 6})) << "taps walk until he chooses otherwise";
    client.tap("transmodebtn");
    EXPECT_TRUE(ring->carryTo({5, 6}));
    EXPECT_EQ(client.sent<m_map_transfer_tos>().mode, 4);
    worn.end_time = GameGlobal().serverTime + 40;
    myRole().loadEquip(worn);
    EXPECT_FALSE(ring->carryTo({5, 6}));
}

TEST(Map, WhatAFullBagRefusedIsWantedAgainWhenThereIsRoom) {
    TestClient client{inGame(level(20))};
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{1, 1}});
    client.receive(m_goods_update_toc{.goods = {{.id = 1, .typeid_ = 601011, .num = 1, .bagid = 1, .position = 1}}});
    ElementsManager::alreadyPickUpGoodsid().insert(7);
    client.receive(m_goods_update_toc{.goods = {{.id = 1, .typeid_ = 601011, .bagid = 1, .position = 1}}});
    EXPECT_TRUE(ElementsManager::alreadyPickUpGoodsid().empty());
}
