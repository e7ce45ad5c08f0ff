// Dominator gear: the three states of a piece, and what a god soul may be made of.
#include "engine/drive/Drive.h"
#include "gameconfig/compose.h"
#include "gameconfig/fengling.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinEvents.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "proto/goods.h"
#include "proto/zhulin.h"
#include "tests/harness/TestClient.h"

namespace {

using State = ZhuLinModel::State;
// The first and the last tier of one piece: the first can be promoted when full, the last cannot.
constexpr int kEarring = 1880001, kLastEarring = 1880010;

// Starts each test with a client in the game at level 80. piece() only builds goods; put() lays
// them in the bag and wear() loads them on the role.
struct Dominators : testing::Test {
    TestClient client{inGame(level(80))};
    static p_goods piece(int64_t id, int type, int level) {
        return {.id = id, .typeid_ = type, .num = 1, .fengling = p_level_value{.level = level}};
    }
    static void put(p_goods g) {
        // The id serves as position too, so pieces in one test need different ids.
        g.bagid = 1, g.position = int(g.id);
        BagModel::getInstance().addGoods(g, {.quiet = true});
    }
    static void wear(p_goods g) {
        // 188 is kFirst, the place the tests look the piece up at.
        g.loadposition = 188;
        myRole().loadEquip(g);
    }
};

TEST_F(Dominators, APieceIsFilledThenPromotedThenDone) {
    // The full levels come from the table, so a change of level_max doesn't break the test. The
    // 200 below is fixed and must follow the table's exp.
    const int full = gameconfig::fengling[kEarring]->level_max, last = gameconfig::fengling[kLastEarring]->level_max;
    EXPECT_EQ(ZhuLinModel::look(GoodsModel(piece(1, kEarring, 0))).state, State::Injection);
    EXPECT_EQ(ZhuLinModel::look(GoodsModel(piece(1, kEarring, 0))).need, 200);
    EXPECT_EQ(ZhuLinModel::look(GoodsModel(piece(1, kEarring, full))).state, State::Promotion);
    EXPECT_EQ(ZhuLinModel::look(GoodsModel(piece(1, kLastEarring, last))).state, State::Final);
}

TEST_F(Dominators, TheButtonAsksForTheNextStepThatCanBePaid) {
    wear(piece(7, kEarring, 0));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, ItemWindow{});
    client.frames();
    // 3 is the kind of spirit this piece takes. It needs 200 for level 1, so 199 must send
    // nothing.
    client.receive(m_fengling_info_toc{.list = {{3, 199}}});
    client.frames();
    client.tap("SubZhuLinView/注 灵");
    EXPECT_TRUE(client.allSent<m_fengling_zhu_tos>().empty()) << "one is missing";
    client.receive(m_fengling_info_toc{.list = {{3, 200}}});
    client.seconds(1);
    client.tap("SubZhuLinView/注 灵");
    // The second tap comes before any answer, while the shown level is still 0.
    client.tap("SubZhuLinView/注 灵");
    const auto asked = client.allSent<m_fengling_zhu_tos>();
    ASSERT_EQ(asked.size(), 1u) << "the second would pay for one more level, unseen";
    EXPECT_TRUE(asked[0].loaded);
    // A refusal carries an error code and no piece; the worn one must keep its level.
    client.receive(m_fengling_zhu_toc{.err_code = 1401});
    EXPECT_EQ(ZhuLinModel::look(*myRole().getEquipsByLoadPosition(188)).level, 0) << "refused";
}

TEST_F(Dominators, TheWindowStaysForASecondAfterAnInjection) {
    wear(piece(7, kEarring, 0));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, ItemWindow{});
    client.frames();
    p_goods grown = piece(7, kEarring, 1);
    // Without the load position granted() would update the bag instead of the worn piece.
    grown.loadposition = 188;
    client.receive(m_fengling_zhu_toc{.equip = grown});
    // Taps close on every open window and tells whether none is left.
    const auto close = [&] {
        PanelManager::eachView([](StackedWindow& window) { window.onCloseClickedHandler(); });
        return !PanelManager::hasView();
    };
    EXPECT_FALSE(close());
    // A little over the one second that linger() holds the window.
    client.seconds(1.1);
    EXPECT_TRUE(close());
}

// Four pieces of one type, of which just the first counts: the second has spirit level 1, the
// third a gem, and the fourth is worn.
TEST_F(Dominators, OnlyPlainPiecesBecomeGodSouls) {
    put(piece(1, kEarring, 0));
    put(piece(2, kEarring, 1));
    p_goods withGem = piece(3, kEarring, 0);
    withGem.baoshi_list = {{1, 801014}};
    put(withGem);
    wear(piece(4, kEarring, 0));
    EXPECT_EQ(ZhuLinModel::countMaterial(kEarring), 1);
}

TEST_F(Dominators, WhoComposesAGodSoulReadsWhatItCosts) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENHUN_COMPOSE_VIEW, kOpen);
    client.frames();
    const int soul = ZhuLinModel::getShenhunTypeListByCate(myRole().attr.category).front();
    // The price is read from the recipe of the first soul of the role's own category, then looked
    // for as text in the window's tree.
    const std::string price = std::to_string(gameconfig::compose4[soul]->needBindSilver);
    EXPECT_NE(client.tree("ShenhunComposeView").find(price), std::string::npos) << price;
}

// Category 9 leaves the list of souls empty. The window must stand being opened, refreshed by new
// goods and tapped, and must not ask for confirmation.
TEST_F(Dominators, AnUnknownClassHasNoGodSouls) {
    myRole().attr.category = 9;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENHUN_COMPOSE_VIEW, kOpen);
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kEarring, .num = 1, .bagid = 1, .position = 5}}});
    client.tap("ShenhunComposeView/compose");
    EXPECT_FALSE(Drive::find("AlertView"));
}

TEST_F(Dominators, GodSoulsOpenByGradeAndDayWhichMergedServersSkip) {
    ItemWindow souls;
    // Asks for the tab of the souls, which the module checks before it opens the window.
    souls.index = 2;
    // Takes the day out of the condition, so that the grade alone decides: 10 is refused, 11
    // opens.
    GameGlobal().isMerge = true;
    myRole().attr.grade = 10;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, souls);
    EXPECT_FALSE(PanelManager::hasView());
    myRole().attr.grade = 11;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, souls);
    EXPECT_TRUE(PanelManager::hasView());
}

}  // namespace
