// Deification: what counts as a suit, which piece waits, and what is asked of the server.
#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "engine/node/Node.h"
#include "gameconfig/equipShenHua.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/suit/SuitController.h"
#include "gamecore/modules/suit/SuitModel.h"
#include "proto/deify.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kSword = 1011014, kCrystal = 20000631;

struct Deification : testing::Test {
    TestClient client{inGame(level(80))};
    void SetUp() override {
        myRole().attr.grade = 9;
        // With this flag off and a server opened today the window stays shut, so it is on before
        // each test begins.
        GameGlobal().isMerge = true;
    }
    static void wear(int slot, int level, int type = kSword) {
        myRole().loadEquip({.id = slot, .typeid_ = type, .num = 1, .loadposition = slot, .shenhua_level = level});
    }
    static void put(int count) {
        // Id and position are derived from count: put(500) adds a stack with id 1400 at position
        // 500, so different counts give different goods.
        BagModel::getInstance().addGoods(
            p_goods{.id = 900 + count, .typeid_ = kCrystal, .num = count, .bagid = 1, .position = count},
            {.quiet = true});
    }
};

TEST_F(Deification, TheLowestOfTenPiecesIsTheSuit) {
    for (int slot = 101; slot <= 109; ++slot) wear(slot, 5);
    EXPECT_EQ(SuitModel::getShenHuaSuitLevel(), 0) << "nine pieces";
    EXPECT_EQ(SuitModel::getShenHuaEquipNum(), 9);
    EXPECT_FALSE(SuitModel::getSuitConfig());
    wear(110, 3);
    EXPECT_EQ(SuitModel::getShenHuaSuitLevel(), 3);
    // Nine pieces stand at 5 and slot 110 at 3, so nine reach level 4.
    EXPECT_EQ(SuitModel::getShenHuaEquipNumByLevel(4), 9);
    // An eleventh piece at level 0 pulls the lowest down to 0, yet it is not counted among the
    // deified ones, which stay at ten.
    wear(111, 0);
    EXPECT_EQ(SuitModel::getShenHuaSuitLevel(), 0) << "every worn piece counts";
    EXPECT_EQ(SuitModel::getShenHuaEquipNum(), 10);
}

TEST_F(Deification, OnlyTheLowestPieceLightsTheDot) {
    const auto& row = *gameconfig::equipShenHua[kSword];
    wear(101, 0), wear(102, row.shenhua_level);
    // One crystal short of the first price; the single one added below completes it and lights the
    // dot.
    put(row.num[0] - 1);
    EXPECT_FALSE(SuitModel::isNotice());
    put(1);
    EXPECT_TRUE(SuitModel::isNotice());
    EXPECT_EQ(SuitModel::getShenHuaEnableEquips()[0]->p_goods.id, 101);
    EXPECT_FALSE(SuitModel::isCanShenHua(*myRole().getEquipsByLoadPosition(102))) << "at its top";
    GameGlobal().isMerge = false;
    // An opening time equal to the server time makes this the first day, when neither the dot nor
    // the window appears.
    GameGlobal().openedTime = GameGlobal().serverTime;
    EXPECT_FALSE(SuitModel::isNotice()) << "not open on the first day";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen);
    EXPECT_FALSE(PanelManager::hasView());
}

TEST_F(Deification, GoldBuysWhatIsMissingOnlyWhenAsked) {
    wear(101, 0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen);
    client.frames();
    client.tap("ShenHuaView/一键升级");
    // The bag holds no crystals, so the tap only raises the question; the request goes out once
    // that is confirmed.
    EXPECT_TRUE(client.allSent<m_shenhua_upgrade_tos>().empty());
    client.tap("AlertView/确定");
    EXPECT_TRUE(client.sent<m_shenhua_upgrade_tos>().is_cost_gold);
    // The error leaves the piece at 0, so the same piece is asked for again, this time with
    // crystals in the bag and therefore without gold.
    client.receive(m_shenhua_upgrade_toc{.error_code = 4});
    put(500);
    client.seconds(1);
    client.tap("ShenHuaView/一键升级");
    const auto asked = client.sent<m_shenhua_upgrade_tos>();
    EXPECT_EQ(asked.good_id, 101);
    EXPECT_FALSE(asked.is_cost_gold);
}

TEST_F(Deification, WhoIsNotAskedAnyMorePaysForOneLevelAtATime) {
    wear(101, 0);
    // With this tag set the tap sends its request at once, without the alert that otherwise has to
    // be confirmed.
    GameUtil::setAlertTag("shenhua_upgrade", true, "99999元宝");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen);
    client.frames();
    const auto pay = [&] {
        // A tap too soon after the last one is dropped, so the pause makes sure that a count of 0
        // has another cause than haste.
        client.seconds(1);
        client.tap("ShenHuaView/一键升级");
        return client.allSent<m_shenhua_upgrade_tos>().size();
    };
    EXPECT_EQ(pay(), 1u);
    // The first request is still unanswered and holds the second back. The count covers only what
    // was sent since the last look, which is why the third call gives 1 and not 2.
    EXPECT_EQ(pay(), 0u) << "the next level has another price";
    client.receive(m_shenhua_upgrade_toc{.error_code = 4});
    EXPECT_EQ(pay(), 1u) << "answered";
}

TEST_F(Deification, NobodyChoosesAnotherPieceWhileHeIsAskedAboutOne) {
    wear(101, 1), wear(102, 2);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen);
    client.frames(30);
    const Node* other = Drive::find("ShenHuaView/cell2");
    ASSERT_TRUE(other);
    // Kept as a point on the screen, because the touch below goes to that place while the question
    // lies open, and not to a node by its name.
    const Vec2 at = other->toScreen()(other->getBox().center());
    client.tap("ShenHuaView/还 原");
    client.frames(30);
    Touches::down(0, at);
    client.frames(3);
    Touches::up(0, at);
    client.tap("RestoreView/取 消");
    client.tap("ShenHuaView/还 原");
    client.tap("RestoreView/confirm");
    // Had the touch reached the cell beneath the question, the request would name another piece
    // than the one he was asked about.
    EXPECT_EQ(client.sent<m_shenhua_restore_tos>().good_id, 101);
}

TEST_F(Deification, AHurriedThumbDeifiesOnePiece) {
    wear(101, 0), wear(102, 0);
    put(500);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen);
    client.frames();
    client.tap("ShenHuaView/神 化");
    // Raising 101 before the answer arrives leaves 102 at 0 as the lowest piece, so the last tap
    // has to name 102.
    wear(101, 1);
    client.receive(m_shenhua_upgrade_toc{});
    client.tap("ShenHuaView/神 化");
    // Two taps, one request: the second comes right after the answer and is dropped, and only
    // after a second's pause does a tap count again.
    EXPECT_EQ(client.allSent<m_shenhua_upgrade_tos>().size(), 1u);
    client.seconds(1);
    client.tap("ShenHuaView/神 化");
    EXPECT_EQ(client.sent<m_shenhua_upgrade_tos>().good_id, 102);
}

}  // namespace
