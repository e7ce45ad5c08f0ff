#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/depot/DepotEvents.h"
#include "gamecore/modules/depot/DepotModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/depot.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

namespace {

constexpr int kPotion = 601011, kKeeper = 10000217;

struct Depot : testing::Test {
    Depot() { bag.setBagGrid({{1, 30}}); }
    static p_goods stack(int64_t id, int bagid, int position, int num = 1) {
        return {.id = id, .typeid_ = kPotion, .num = num, .bagid = bagid, .position = position};
    }
    void member() { myRole().attr.super_vip_level = 3; }
    void open() {
        Dispatcher::dispatchEvent(OPEN_CLOSE_DEPOT_VIEW, kOpen);
        client.frames(30);
    }
    std::string contents() {  // "cell:id"
        std::string out;
        for (int cell = 1; cell <= DepotModel::DEPOT_MAX_GRID_NUM; ++cell)
            if (const int64_t id = depot.getCell(cell).p_goods.id)
                out += std::to_string(cell) + ":" + std::to_string(id) + " ";
        return out;
    }
    TestClient client{inGame(level(30))};
    BagModel& bag = BagModel::getInstance();
    DepotModel& depot = DepotModel::getInstance();
};

TEST_F(Depot, FollowsTheServer) {
    Dispatcher::dispatchEvent(GAME_ENTER);
    client.receive(m_depot_info_toc{.depot_num = 15, .goods_lst = {stack(1, 6, 1), stack(2, 6, 4), stack(3, 6, 200)}});
    EXPECT_EQ(contents(), "1:1 4:2 ");
    client.receive(m_depot_info_toc{.depot_num = 15, .goods_lst = {stack(2, 6, 4)}});
    EXPECT_EQ(contents(), "4:2 ") << "an answer is the whole warehouse";
    client.receive(m_goods_update_toc{.goods = {stack(5, 1, 1)}});
    client.receive(m_depot_swap_toc{.goods1 = stack(5, 1, 1, 0), .goods2 = stack(5, 6, 1)});
    EXPECT_EQ(contents(), "1:5 4:2 ");
    EXPECT_FALSE(bag.getBagGoodsById(5));
    client.receive(m_depot_tidy_toc{.goods_list = {stack(2, 6, 1), stack(5, 6, 2)}});
    EXPECT_EQ(contents(), "1:2 2:5 ");
    client.receive(m_depot_tidy_toc{});
    client.receive(m_depot_swap_toc{.err_code = 1401, .goods1 = stack(2, 6, 1, 0)});
    EXPECT_EQ(contents(), "1:2 2:5 ");
    client.receive(m_depot_swap_toc{.goods1 = stack(2, 6, 1, 0), .goods2 = stack(2, 1, 1)});
    EXPECT_EQ(contents(), "2:5 ");
    client.receive(m_depot_extend_toc{.depot_num = 20});
    EXPECT_EQ(depot.openedNum, 20);
    Dispatcher::dispatchEvent(GAME_ENTER);
    EXPECT_EQ(contents(), "2:5 ");
    open();
    client.sent<m_depot_info_tos>();  // a lost line may have swallowed an answer
    RoleEntry(DataGlobal().myId + 1);
    Dispatcher::dispatchEvent(GAME_ENTER);
    EXPECT_EQ(contents(), "") << "another role";
    EXPECT_TRUE(depot.isNeedGetInfo());
}

TEST_F(Depot, WhatIsWantedBeforeTheFirstAnswerWaitsForIt) {
    open();
    EXPECT_EQ(client.sent<m_depot_info_tos>().npc_id, kKeeper);
    client.receive(m_depot_info_toc{.err_code = 1401});
    member();
    Dispatcher::dispatchEvent(REQUSET_PUT_DEPOT, int64_t(7));
    EXPECT_EQ(client.sent<m_depot_info_tos>().npc_id, 0);
    EXPECT_TRUE(client.allSent<m_depot_swap_tos>().empty());
    client.receive(m_depot_info_toc{.depot_num = 15, .goods_lst = {stack(1, 6, 1)}});
    const auto put = client.sent<m_depot_swap_tos>();
    EXPECT_EQ(put.goodsid, 7);
    EXPECT_EQ(put.position, 2);
    EXPECT_FALSE(Drive::find("DepotView")) << "the refused window is forgotten";
}

TEST_F(Depot, WithoutAMembershipAThingIsCarriedToTheKeeper) {
    constexpr int kFromX = 93, kFromY = 104;
    SceneModule::preEnterMap(kCity, kFromX, kFromY);
    client.receive(m_map_enter_toc{
        .map_id = kCity,
        .roles = {{.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .move_speed = 600, .pos = {kFromX, kFromY}}}});
    client.receive(m_depot_info_toc{.depot_num = 15});
    Dispatcher::dispatchEvent(REQUSET_PUT_DEPOT, int64_t(7));
    client.frames();
    client.tap("AlertView/前往仓库");
    EXPECT_TRUE(client.allSent<m_depot_swap_tos>().empty());
    client.seconds(6);
    EXPECT_EQ(client.sent<m_depot_swap_tos>().goodsid, 7) << "he is there";
}

TEST_F(Depot, AMembershipAsksAhead) {
    const struct {
        int before, now;
        bool asks;
    } cases[] = {{0, 3, true}, {4, 3, true}, {2, 5, true}, {3, 4, false}, {1, 2, false}};
    for (const auto& c : cases) {
        myRole().attr.super_vip_level = c.now;
        RoleChange change;
        change.oldValue = c.before, change.newValue = c.now;
        Dispatcher::dispatchEvent(ROLE_SUPER_VIP_LEVEL_CHANGE, change);
        client.seconds(1.5);
        EXPECT_EQ(client.allSent<m_depot_info_tos>().size(), size_t(c.asks)) << c.before << " " << c.now;
    }
}

TEST_F(Depot, ATapMovesAThingAcross) {
    client.receive(m_goods_update_toc{.goods = {stack(5, 1, 2), stack(6, 1, 3)}});
    client.receive(m_depot_info_toc{.depot_num = 15, .goods_lst = {stack(1, 6, 1)}});
    open();
    client.tap("DepotView/bag/cell2");
    client.tap("DepotView/bag/cell2");  // before the answer
    client.tap("DepotView/bag/cell3");
    const auto in = client.allSent<m_depot_swap_tos>();
    ASSERT_EQ(in.size(), 2u);
    EXPECT_EQ(in[0].tbagid, 6);
    EXPECT_EQ(in[0].position, 2);
    EXPECT_EQ(in[1].position, 3) << "quick taps exchange nothing";
    client.tap("DepotView/depot/cell1");
    const auto out = client.sent<m_depot_swap_tos>();
    EXPECT_EQ(out.tbagid, 1);
    EXPECT_EQ(out.position, 1);
    client.receive(m_depot_swap_toc{.goods1 = stack(5, 1, 2, 0), .goods2 = stack(5, 6, 2)});
    client.tap("DepotView/depot/cell2");
    EXPECT_EQ(client.sent<m_depot_swap_tos>().goodsid, 5) << "it has arrived and may go back at once";
    client.tap("DepotView/depot/cell17");
    client.play("tap \"AlertView/确 定\"");
    EXPECT_EQ(client.sent<m_depot_extend_tos>().depot_num, 17);
}

TEST_F(Depot, CellsCostMoreFromGroupToGroup) {
    const struct {
        int opened, cells, gold, items;
    } cases[] = {{15, 1, 200, 1}, {33, 4, 1200, 6}, {69, 3, 2000, 10}, {104, 1, 800, 4}};
    for (const auto& c : cases) {
        depot.openedNum = c.opened;
        EXPECT_EQ(depot.getOpenGridCost(c.cells).gold, c.gold) << c.opened;
        EXPECT_EQ(depot.getOpenGridCost(c.cells).items, c.items) << c.opened;
        EXPECT_EQ(depot.getMaxGridNumByExtendNum(c.items), c.cells) << c.opened;
        EXPECT_EQ(depot.getMaxGridNumByExtendNum(c.items - 1), c.cells - 1) << c.opened;
    }
    depot.openedNum = 105;
    EXPECT_EQ(depot.getMaxGridNumByExtendNum(99), 0);
}

}  // namespace
