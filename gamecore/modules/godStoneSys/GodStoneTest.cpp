// The ladder of stones, and the notice that waits for an upgrade.
#include <algorithm>

#include "engine/drive/Drive.h"
#include "gameconfig/npcExchange.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/goods.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPhoenix = 860000;

struct GodStones : testing::Test {
    TestClient client{inGame(level(50))};
    GodStones() { GameGlobal().openedTime = 0; }  // its first weeks sell something else
};

TEST_F(GodStones, TheLadderFollowsWhatIsWornAndWhatLiesInTheBag) {
    const struct {
        int worn, inBag, next;
        bool isMax, isEquiped;
    } cases[] = {{0, 0, 1, false, false}, {4, 6, 7, false, false},
                 {4, 2, 5, false, true},  {9, 0, 9, true, true},
                 {0, 9, 9, true, false},  {7 - kPhoenix, 0, 1, false, true}};  // no stone at all
    for (const auto& c : cases) {
        if (c.worn) myRole().loadEquip({.id = 7, .typeid_ = kPhoenix + c.worn, .num = 1, .loadposition = 133});
        else myRole().unloadEquip(133);
        BagModel::getInstance().removeGoods(8);
        if (c.inBag)
            BagModel::getInstance().addGoods(
                p_goods{.id = 8, .typeid_ = kPhoenix + c.inBag, .num = 1, .bagid = 1, .position = 1}, {.quiet = true});
        const auto stone = GodStoneModel::getStoneMax()[5];
        EXPECT_EQ(stone.stage(), c.next) << c.worn << " worn, " << c.inBag << " in the bag";
        EXPECT_EQ(stone.isMax, c.isMax) << c.next;
        EXPECT_EQ(stone.isEquiped, c.isEquiped) << c.next;
        EXPECT_EQ(GodStoneModel::getCost(stone).cost == 0, c.isMax);
    }
}

TEST_F(GodStones, EveryStageHasItsPrice) {
    for (int line = 81; line <= 89; ++line)
        for (int stage = 1; stage <= 9; ++stage) {
            const auto* row = gameconfig::npcExchange[line * 10000 + stage];
            ASSERT_TRUE(row) << line << " " << stage;
            EXPECT_EQ(row->deduct1[0], line - 70);
        }
}

TEST_F(GodStones, EnoughEssenceIsSaidAndLeadsToTheStone) {
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.seconds(6);  // reminders sleep while he arrives
    myRole().updateEquipUpgradeInfos({{133, 0, 90}});
    myRole().updateEquipUpgradeExp(133, 10);
    client.frames(30);
    client.tap("RemindView/开始升级");
    client.frames(30);
    EXPECT_TRUE(PanelManager::isViewExist("GodStonePanel"));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kClose);

    myRole().updateEquipUpgradeInfosByLoadposition({133, 0, 0});
    myRole().updateEquipUpgradeExp(133, 100);
    client.seconds(2);
    ASSERT_TRUE(Drive::find("RemindView"));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
    client.frames();
    EXPECT_FALSE(Drive::find("RemindView")) << "it would lie over the buttons there";
}

TEST_F(GodStones, TheDotNeedsEssenceAndAHigherLevel) {
    myRole().updateEquipUpgradeInfos({{133, 0, 99}});
    EXPECT_FALSE(GodStoneModel::getInstance().isNotice());
    myRole().updateEquipUpgradeInfos({{133, 0, 100}});
    EXPECT_TRUE(GodStoneModel::getInstance().isNotice());
    myRole().loadEquip({.id = 7, .typeid_ = kPhoenix + 9, .num = 1, .loadposition = 133});
    EXPECT_FALSE(GodStoneModel::getInstance().isNotice()) << "at its top";
}

TEST_F(GodStones, TwoTapsUseTheBottlesOnce) {
    constexpr int kBottle = 25800001;
    BagModel::getInstance().addGoods({.id = 8, .typeid_ = kBottle, .num = 99, .bagid = 1, .position = 1},
                                     {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
    client.frames(30);
    for (int i = 0; i < 2; ++i) client.tap("GodStonePanel/一键购买");
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
}

TEST_F(GodStones, NobodyPaysForMoreAtTheTop) {
    myRole().loadEquip({.id = 7, .typeid_ = kPhoenix + 9, .num = 1, .loadposition = 133});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
    client.frames(30);
    client.tap("GodStonePanel/升 级");
    EXPECT_TRUE(client.allSent<m_equip_upgrade_request_tos>().empty());
    client.tap("GodStonePanel/一键购买");
    client.frames(30);
    EXPECT_FALSE(PanelManager::isViewExist("GoodsBuyView"));
    EXPECT_TRUE(Drive::find("已达到最高等级"));
}

TEST_F(GodStones, WhatTheServerPutsOnIsToldUnlessAnUpgradeWaits) {
    const auto tellsOfGear = [&] {
        client.seconds(4);  // earlier notices are gone
        const p_goods stone{.id = 7, .typeid_ = kPhoenix + 1, .num = 1, .loadposition = 133};
        client.receive(m_equip_load_toc{.succ = true, .equip1 = stone});
        return client.tree().find("穿戴成功") != std::string::npos;
    };
    const auto upgrade = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
        client.frames(30);
        client.tap("GodStonePanel/升 级");
        EXPECT_EQ(client.sent<m_equip_upgrade_request_tos>().item_type, 133);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kClose);
    };
    EXPECT_TRUE(tellsOfGear());
    upgrade();
    EXPECT_FALSE(tellsOfGear()) << "it waits, also with its window closed";
    client.receive(m_equip_upgrade_request_toc{.reason = "金币不足"});
    EXPECT_TRUE(tellsOfGear()) << "refused";
    upgrade();
    client.receive(m_equip_upgrade_request_toc{.item_type = 133, .order = 1});
    EXPECT_TRUE(tellsOfGear()) << "granted";
}

}  // namespace
