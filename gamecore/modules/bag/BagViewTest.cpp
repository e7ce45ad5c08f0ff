#include <gtest/gtest.h>

#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TestServer.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/Recycling.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TestStage.h"
#include "proto/goods.h"
#include "proto/role.h"

namespace {

constexpr int kPotion = 601011, kSword = 1011003, kWeakSword = 1011001, kBetterSword = 1011004, kBox = 29900101;

class BagWindow : public Stage {
protected:
    BagWindow() {
        DataGlobal().myCategory = 1;
        Modules::init("bag");
        Modules::init("role");
        bag.setBagGrid({{1, 30}});
        TestServer::tell(
            m_goods_inbag_list_toc{.bagid = 1, .goods = {stack(1, kPotion, 7, 1), stack(2, kSword, 1, 2)}});
    }
    static p_goods stack(int64_t id, int type, int num, int position) {
        return {.id = id, .typeid_ = type, .num = num, .bagid = 1, .position = position, .name = "x"};
    }
    static void play(const std::string& line) {
        EXPECT_EQ(Drive::perform(line, [] { frames(0.02f); }), "") << line;
    }
    void open() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
        frames(0.5f);
    }

    TestServer server;
    BagModel& bag = BagModel::getInstance();
};

TEST_F(BagWindow, AThingIsCarriedToAnotherOpenCell) {
    open();
    play("drag BagView/cell1 172 0 0.3");
    const auto moved = server.take<m_goods_swap_tos>();
    ASSERT_EQ(moved.size(), 1u);
    EXPECT_EQ(moved[0].id1, 1);
    EXPECT_EQ(moved[0].position2, 3);
    play("drag BagView/cell1 0 -258 0.3");  // locked
    play("drag BagView/cell1 10 0 0.3");    // its own
    play("drag BagView/cell1 172 0");       // a quick one scrolls
    EXPECT_EQ(server.take<m_goods_swap_tos>().size(), 0u);
}

TEST_F(BagWindow, ALockedCellOffersToOpenAllUpToIt) {
    open();
    play("tap BagView/cell35");
    play("tap \"AlertView/确 定\"");
    const auto asked = server.take<m_item_extend_bag_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].extend_num, 5);
    TestServer::tell(m_item_extend_bag_toc{.grid_number = 35});
    frames();
    play("tap BagView/cell36");
    play("tap \"AlertView/确 定\"");
    EXPECT_EQ(server.take<m_item_extend_bag_tos>().at(0).extend_num, 1);
}

TEST_F(BagWindow, RemindsOfTheLastTenCellsAndOfMissingMedicine) {
    put(make<MainUIPushView>());
    std::vector<p_goods> more;
    for (int i = 3; i <= 19; ++i) more.push_back(stack(i, 20000701, 1, i));
    TestServer::tell(m_goods_update_toc{.goods = more});
    EXPECT_FALSE(Drive::find("push4"));
    TestServer::tell(m_goods_update_toc{.goods = {stack(20, 24000101, 1, 20)}});
    EXPECT_TRUE(Drive::find("push4")) << "ten are left";
    myRole().attr.level = 50;
    TestServer::tell(m_goods_destroy_toc{.succ = true, .id = 20});
    EXPECT_FALSE(Drive::find("push4"));
    EXPECT_TRUE(Drive::find("push5"));
    TestServer::tell(m_goods_update_toc{.goods = {stack(21, 20500101, 1, 20)}});
    EXPECT_FALSE(Drive::find("push5")) << "the pack will do";
}

TEST_F(BagWindow, OpeningItTwiceClosesIt) {
    open();
    EXPECT_TRUE(bag.bagViewOpened);
    open();
    EXPECT_FALSE(bag.bagViewOpened);
    EXPECT_FALSE(PanelManager::hasView());
}

TEST_F(BagWindow, AStackIsUsedWholeOrSplitByOne) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BATCH_USE_VIEW, ItemWindow{.id = 1});
    play("tap \"BatchUseOrSplitItemsView/使 用\"");
    EXPECT_EQ(server.take<m_item_use_tos>().at(0).usenum, 7);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPLIT_ITEMS_VIEW, ItemWindow{.id = 1});
    play("tap \"BatchUseOrSplitItemsView/使 用\"");
    const auto split = server.take<m_goods_divide_tos>().at(0);
    EXPECT_EQ(split.num, 1);
    EXPECT_EQ(split.bagposition, 3);
}

TEST_F(BagWindow, ABoxGivesNothingBeforeAChoice) {
    TestServer::tell(m_goods_update_toc{.goods = {stack(3, kBox, 3, 3)}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOXSELECT_VIEW, ItemWindow{.id = 3});
    frames(0.5f);
    play("tap \"BoxSelectUseView/领 取\"");
    EXPECT_EQ(server.take<m_item_use_tos>().size(), 0u);
    play("tap BoxSelectUseView/cell5/Sprite");
    play("tap \"BoxSelectUseView/领 取\"");
    const auto taken = server.take<m_item_use_tos>().at(0);
    EXPECT_EQ(taken.usenum, 3);
    EXPECT_EQ(taken.effect_ids, std::vector<int64_t>{24000101});
    EXPECT_FALSE(PanelManager::hasView());
}

TEST_F(BagWindow, WhatIsBetterIsPutOnByItselfWhileTheRoleIsYoung) {
    myRole().attr.level = 30;
    TestServer::tell(m_goods_update_toc{.goods = {stack(4, kBetterSword, 1, 4)}});
    frames();
    ASSERT_TRUE(Drive::find("QuickUsePanel4"));
    frames(9);
    EXPECT_EQ(server.take<m_equip_load_tos>().at(0).equipid, 4);
    EXPECT_FALSE(Drive::find("QuickUsePanel4"));

    TestServer::tell(m_goods_update_toc{.goods = {stack(5, 1011005, 1, 5)}});
    frames();
    ASSERT_TRUE(Drive::find("QuickUsePanel5"));
    TestServer::tell(m_goods_destroy_toc{.succ = true, .id = 5});
    frames();
    EXPECT_FALSE(Drive::find("QuickUsePanel5")) << "it left the bag";
}

TEST_F(BagWindow, RecyclingLeavesWhatIsOfUseAndMindsTheDay) {
    p_goods worn = stack(9, kSword, 1, 0);
    worn.bagid = 0, worn.loadposition = 101;
    myRole().loadEquip(worn);
    p_goods deified = stack(6, kWeakSword, 1, 6), withGem = stack(7, kWeakSword, 1, 7);
    deified.shenhua_level = 1;
    withGem.baoshi_list = {{1, 5}};
    TestServer::tell(m_goods_update_toc{.goods = {stack(4, kWeakSword, 1, 4), stack(5, kBetterSword, 1, 5), deified,
                                                  withGem, stack(8, kWeakSword, 1, 8)}});
    using Ids = std::vector<int64_t>;
    EXPECT_EQ(Recycling::getRoleRecycleList().ids(), (Ids{2, 4, 8}));
    EXPECT_EQ(Recycling::getRecycleNum(1, 1, 0).ids(), (Ids{2, 4, 5, 7, 8}));
    EXPECT_EQ(Recycling::getRecycleNum(2, 1, 0).num(), 0);
    TestServer::tell(m_equip_recycle_info_toc{.left_list = {{1, 2}}});
    EXPECT_EQ(Recycling::getRoleRecycleList().ids(), (Ids{2, 4})) << "two a day";

    GameGlobal().isMerge = true;
    EXPECT_TRUE(Recycling::isOpen(5));
    GameGlobal().isMerge = false;
    GameGlobal().serverTime = GameGlobal().openedTime;
    EXPECT_TRUE(Recycling::isOpen(1));
    EXPECT_FALSE(Recycling::isOpen(2));
}

TEST_F(BagWindow, RepairsWhereTheDamageIs) {
    p_goods worn = stack(9, kSword, 1, 0);
    worn.bagid = 0, worn.loadposition = 101, worn.current_endurance = 10, worn.endurance = 30;
    myRole().loadEquip(worn);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_MAINTAIN_VIEW, kOpen);
    frames(0.5f);
    play("tap \"MaintainEquipView/修 理\"");
    EXPECT_EQ(server.take<m_equip_fix_tos>().size(), 0u) << "nothing is chosen";
    play("tap MaintainEquipView/一键修理");
    const auto asked = server.take<m_equip_fix_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_TRUE(asked[0].fix_type);
}

}  // namespace
