/*
 * Checks the recipe lookup at its edges, then the model's bookkeeping with two equal pieces and
 * one stone in the bag.
 */
#include "gameconfig/compose.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/equipAdvance/EquipAdvanceModel.h"
#include "tests/harness/TestClient.h"

TEST(EquipAdvance, TellsWhichThingsOfTheBagBecomeMore) {
    TestClient client;
    auto& bag = BagModel::getInstance();
    auto& model = EquipAdvanceModel::getInstance();
    constexpr int kPiece = 1530001, kLast = 1530006, kStone = 801014;
    ASSERT_TRUE(EquipAdvanceModel::isEquipAdvanceByTypeId(kPiece));
    EXPECT_EQ(EquipAdvanceModel::getEquipAdvanceByTypeId(kPiece)->composeId, kPiece + 1);
    for (const int other : {0, kLast, kStone}) EXPECT_FALSE(EquipAdvanceModel::isEquipAdvanceByTypeId(other)) << other;

    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    int64_t id = 0;
    for (const int type : {kPiece, kStone, kPiece}) {
        bag.addGoods({.id = ++id, .typeid_ = type, .num = 1, .bagid = 1, .position = int32_t(id)}, {.quiet = true});
        model.addData(*bag.getBagGoodsById(id));
    }
    // data_ holds the kind twice, yet it merely filters the bag's goods, so the result is two and
    // not four.
    EXPECT_EQ(model.getData().size(), 2u) << "each piece once, the stone not at all";
    model.delData(*bag.getBagGoodsById(1));
    EXPECT_EQ(model.getData().size(), 2u) << "the other one is still minded";
    // Ids 1 and 3 are of the same kind, so this removes its last entry; the bag itself still holds
    // both pieces.
    model.delData(*bag.getBagGoodsById(3));
    EXPECT_TRUE(model.getData().empty());
}
