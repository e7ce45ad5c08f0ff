/*
 * Checks the altar's geometry on plain lists, and its windows through a test client that taps
 * buttons, hands in the server's answers and looks at what was sent. The order of answers matters
 * in these tests: several of them are about what a tap may do while an answer is still on its way.
 */
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/tdBossFB/TDBossFBModel.h"
#include "proto/dungeon.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

TEST(Altar, EachGuardTakesTheNearestPlace) {
    const auto all = TDBossFBModel::getArachersPos({});
    ASSERT_EQ(all.size(), 10u);
    // The first guard stands on his place. The second is two tiles from both {26, 20} and {26,
    // 24}. The third has a squared distance of 2 to {20, 29} and 8 to {23, 28}.
    const auto rest = TDBossFBModel::getArachersPos({{12, 16}, {26, 22}, {21, 30}});
    ASSERT_EQ(rest.size(), 7u);
    for (const Tile taken : {Tile{12, 16}, Tile{26, 24}, Tile{20, 29}})  // of two that are equally near the later one
        EXPECT_EQ(std::count(rest.begin(), rest.end(), taken), 0) << taken.x << " " << taken.y;
    EXPECT_TRUE(TDBossFBModel::getArachersPos(all).empty());
    EXPECT_EQ(TDBossFBModel::getMaxWaveNum(TDBossFBModel::kMap), 6);
}

TEST(Altar, ASecondVisitBeginsBeforeItsFirstWave) {
    TestClient client{inGame(level(80))};
    // Six waves are left over from an earlier visit. With them hasStarted() holds and the button
    // is disabled, so the tap below gets through only if the change of map has dropped them.
    client.receive(m_td_info_toc{.map_id = TDBossFBModel::kMap, .wave_num = 6});
    GameGlobal().map.mapId = TDBossFBModel::kMap;
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    client.frames(30);
    client.tap("TDBossFBView/startGuaiBtn");
    EXPECT_EQ(client.allSent<m_td_start_tos>().size(), 1u);
    client.receive(m_td_start_toc{});
    client.receive(m_td_info_toc{.map_id = TDBossFBModel::kMap});  // the first wave is on its way
    // Longer than the button's cooling time of 1, so that the second tap is held back by isCalled
    // and not by the cooling; wave_num is 0 again.
    client.seconds(2);
    client.tap("TDBossFBView/startGuaiBtn");
    EXPECT_TRUE(client.allSent<m_td_start_tos>().empty()) << "he calls them once";
}

TEST(Altar, WhatWasEarnedIsRemindedOfOnceAndClaimed) {
    TestClient client{inGame(level(80))};
    const auto open = [&] {
        Dispatcher::openByName("OPEN_CLOSE_TD_BOSS_ENTRY_VIEW", kOpen);
        client.frames(30);
    };
    open();
    client.receive(m_copy_progress_toc{.enter_list = {TDBossFBModel::kMap, 1, 0}});
    client.receive(m_td_info_toc{.map_id = TDBossFBModel::kMap, .got_exp = 5000});
    client.frames(30);
    EXPECT_NE(client.tree().find("储备经验:5000"), std::string::npos);
    client.tap("TDBossFBClaimView/closeBtn");
    client.frames(30);
    client.tap("TDBossFBEntryView/closeBtn");
    EXPECT_TRUE(Drive::find("TDBossFBEntryView")) << "he is reminded";
    client.tap("TDBossFBEntryView/closeBtn");
    client.frames(30);
    EXPECT_FALSE(Drive::find("TDBossFBEntryView")) << "but not locked in";

    // The same sum once more: the claim has to be offered anew at the next opening, although he
    // closed it before.
    open();
    client.receive(m_td_info_toc{.map_id = TDBossFBModel::kMap, .got_exp = 5000});
    client.frames(30);
    client.tap("TDBossFBClaimView/免费领取");
    EXPECT_EQ(client.sent<m_td_exp_tos>().mult, 1);
    client.receive(m_td_exp_toc{.map_id = TDBossFBModel::kMap, .exp = 5000});
    client.frames(30);
    EXPECT_FALSE(Drive::find("TDBossFBClaimView"));
    client.tap("TDBossFBEntryView/enterBtn");
    EXPECT_EQ(client.sent<m_copy_enter_tos>().map_id, TDBossFBModel::kMap);
}

TEST(Altar, TwoTapsBuyOneGuard) {
    TestClient client{inGame(level(80))};
    GameUtil::setAlertTag("buyGuard", true, "9999元宝");  // nobody asks him
    client.receive(m_td_enter_toc{});
    // The bag is empty, so a tap means buying. No answer comes between the two, and the second
    // must find the first still pending.
    for (int i = 0; i < 2; ++i) client.tap("TDBossFBCatView/goodsItem1");
    EXPECT_EQ(client.allSent<m_shop_buy_tos>().size(), 1u);
}
