/*
 * Checks the goods widgets in a running test client: messages from the server change bag and
 * purse, and the tests read the outcome from the widgets or from the texts on the screen. The
 * fixture starts a client in the game at level 30, put hangs a widget on the window layer, give
 * fills the bag, and sees looks for a text. A test goes through its changes in order, so a later
 * check may build on goods or money given before.
 */
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/UIButton.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPotion = 601011, kStone = 20200101;

struct Pieces : testing::Test {
    Pieces() { client.frames(); }
    template <class T>
    T* put(Owned<T> node) {
        return LayerManager().windowLayer->addChild(std::move(node), {480, 320});
    }
    // id is the position in the bag as well, so goods that should lie side by side need different
    // ids.
    void give(int64_t id, int type, int num) {
        client.receive(m_goods_update_toc{
            .goods = {{.id = id, .typeid_ = type, .num = num, .bagid = 1, .position = int32_t(id)}}});
    }
    // The quotes make it match a whole text, so 7 is not found in 17.
    bool sees(const std::string& text) { return client.tree().find('"' + text + '"') != std::string::npos; }
    TestClient client{inGame(level(30))};
};

TEST_F(Pieces, AMaterialFollowsTheBag) {
    auto* material = put(make<MaterialItem>(kPotion, 20));
    client.frames();
    EXPECT_TRUE(sees("0/20") && !material->isEnough());
    const auto isGrey = [&] { return material->getChildren().front()->isGrey(); };
    give(1, kPotion, 15);
    EXPECT_TRUE(isGrey()) << "he has some, but too few";
    give(2, kPotion, 5);
    EXPECT_TRUE(sees("20/20") && material->isEnough() && !isGrey());
    material->setNeed(kStone, 1);
    // More potions must not count now: the need has moved to stones, of which there are none.
    give(3, kPotion, 9);
    EXPECT_TRUE(sees("0/1"));
    give(4, kStone, 3);
    EXPECT_TRUE(sees("3/1"));
}

TEST_F(Pieces, AStepIsPaidFromBagAndPurse) {
    auto* step = put(make<GrowthStep>(GrowthStep::Options{.buttons = {{"强 化", {}}}}));
    step->show({.costs = {{kPotion, 2}, {Money::Silver, 100}, {"精华", 5, 5}}});
    // Each cost alone can block: first potions and silver lack, then silver only, until 60 and 40
    // make up the 100. The cost by name, 5 of 5, is met throughout.
    EXPECT_FALSE(step->canPay());
    give(1, kPotion, 2);
    EXPECT_FALSE(step->canPay());
    client.receive(m_role2_attr_change_toc{.roleid = 1, .changes = {{6, 60}, {7, 40}}});
    EXPECT_EQ(PlayerFacts::getInstance().silver + PlayerFacts::getInstance().silver_bind, 100);
    EXPECT_TRUE(step->canPay()) << "bound money counts";
    client.frames();
    EXPECT_FALSE(step->getButton()->isGrey());
    step->show({.costs = {{"精华", 6, 5}}});
    EXPECT_FALSE(step->canPay());
    EXPECT_TRUE(step->getButton()->isGrey());
}

TEST_F(Pieces, AGridEndsWithAWholeRow) {
    auto* grid = put(make<GoodsGrid>(GoodsGrid::Options{.viewSize = {430, 172}, .columns = 5}));
    EXPECT_EQ(grid->getCount(), 10) << "as many as fit";
    // Eleven need three rows of five, so 15 cells; without goods the grid falls back to the 10
    // that fit the view.
    grid->setGoods(sampleGoods(11));
    EXPECT_EQ(grid->getCount(), 15);
    client.frames();
    EXPECT_TRUE(static_cast<GoodsItem*>(grid->getCellByIndex(1))->getModel());
    grid->setGoods(std::vector<GoodsModel*>{});
    EXPECT_EQ(grid->getCount(), 10);
    EXPECT_FALSE(static_cast<GoodsItem*>(grid->getCellByIndex(1))->getModel());
}

TEST_F(Pieces, ARankingKnowsWhereThePlayerStands) {
    using Table = RankTable<std::string>;
    // 丙 is second in the list but has place 7, so finding 7 shows that the place comes from the
    // callback and not from the row.
    auto* table = put(make<Table>(Table::Options{.columns = {{"角色名", 0, [](auto& name) { return name; }}},
                                                 .place = [](auto& name) { return name == "丙" ? 7 : 1; },
                                                 .isOwn = [](auto& name) { return name == "丙"; }}));
    table->setRows({"甲", "丙"});
    client.frames();
    EXPECT_TRUE(sees("7") && !sees("未上榜"));
    table->setRows({"甲"});
    client.frames();
    EXPECT_TRUE(sees("未上榜"));
    table->setRows({});
    EXPECT_TRUE(sees("暂无排名"));
}

TEST_F(Pieces, OnlyMembersTakeARewardSeveralTimes) {
    int taken = 0;
    auto* claim = put(make<ClaimButtons>(
        ClaimButtons::Options{.offers = {{}, {.times = 3, .gold = 100}}, .claim = [&](int times) { taken = times; }}));
    client.frames();
    EXPECT_TRUE(sees("VIP1可领取多倍"));
    EXPECT_EQ(claim->getBest(), 1);
    claim->getButton(1)->simulateClick();
    EXPECT_EQ(taken, 1);
    claim->getButton(3)->simulateClick();
    client.frames(30);
    EXPECT_EQ(taken, 1);
    EXPECT_TRUE(sees("成为VIP"));
    client.receive(m_role2_attr_change_toc{.roleid = 1, .changes = {{65, 1}}});
    EXPECT_TRUE(sees("消耗100元宝\n(优先绑定元宝)"));
    EXPECT_FALSE(claim->getButton(3)->isGrey()) << "who has no gold is led to more";
    // Being VIP is not enough for the best offer: without gold it stays 1, and 100 gold makes it
    // 3.
    EXPECT_EQ(claim->getBest(), 1);
    PlayerFacts::getInstance().gold = 100;
    EXPECT_EQ(claim->getBest(), 3);
    PlayerFacts::getInstance().gold = 0;
    client.seconds(1);
    // The tap still reaches claim with no gold, unlike the earlier one without VIP.
    claim->getButton(3)->simulateClick();
    EXPECT_EQ(taken, 3);
}

}  // namespace
