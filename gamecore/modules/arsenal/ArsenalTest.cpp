#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/arsenal/ArsenalEvents.h"
#include "gamecore/modules/arsenal/ArsenalModel.h"
#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/fursuit.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kHat = 20192101, kOthersHat = 20292101, kWind = 20041301;
const p_fursuit_stone kSet{.type_id = kWind, .grade = 1, .kind = 413};

struct Arsenal : testing::Test {
    TestClient client{inGame(level(140))};
    Arsenal() {
        myRole().attr.grade = 15, GameGlobal().isMerge = true;
        const auto inBag = [](int id, int type) {
            return p_goods{.id = id, .typeid_ = type, .num = 1, .bagid = 1, .position = id};
        };
        client.receive(
            m_goods_update_toc{.goods = {inBag(1, kHat), inBag(2, kOthersHat), inBag(3, kHat + 9), inBag(4, kWind)}});
        client.receive(m_equip_update_toc{
            .equips = {{.id = 5, .typeid_ = kHat + 101, .num = 1, .loadposition = 922, .fursuit_stone_list = {kSet}},
                       {.id = 6, .typeid_ = kHat + 9, .num = 1, .loadposition = 921}}});
    }
    void open(int page) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ARSENAL_VIEW, OpenClose{.index = page});
        client.frames();
    }
};

TEST_F(Arsenal, OffersTheOwnClassWornPiecesFirst) {
    const auto ids = [](const std::vector<GoodsModel*>& pieces) {
        std::vector<int64_t> all;
        for (const auto* piece : pieces) all.push_back(piece->p_goods.id);
        return all;
    };
    EXPECT_EQ(ids(ArsenalModel::getGear()), (std::vector<int64_t>{6, 5, 1, 3}));
    EXPECT_EQ(ids(ArsenalModel::getGear(ArsenalModel::kTopGrade - 1)), (std::vector<int64_t>{5, 1})) << "to upgrade";
    EXPECT_EQ(CastingView::getTitles(10, 15).size(), 6u);
}

TEST_F(Arsenal, ASetTellsItsProgressOrNone) {
    const auto set = ArsenalModel::getSet({.fursuit_stone_list = {kSet}});
    EXPECT_EQ(std::tuple(set.pieces, set.needed, set.isAwake()), std::tuple(0, 10, false));
    const std::vector<p_fursuit_suit> told{{.kind = 414, .grade = 1, .cur_num = 3, .max_num = 10},
                                           {.kind = 413, .grade = 1, .cur_num = 10, .max_num = 10}};
    EXPECT_TRUE(ArsenalModel::getSet({.fursuit_stone_list = {kSet}, .fursuit_suit_attr_list = told}).isAwake());
    EXPECT_FALSE(ArsenalModel::getSet({.fursuit_suit_attr_list = told}).row) << "without a crystal";
}

TEST_F(Arsenal, ACrystalIsNotSetOverAnotherOne) {
    open(3);
    const auto set = [&](const char* piece) {
        client.tap(piece);
        client.tap("ArsenalInlayView/crystals/1阶风元晶");
        client.frames();
        client.tap("GoodsTip/镶嵌");
        client.frames();
    };
    set("ArsenalInlayView/gear/2阶翼狮甲");
    EXPECT_TRUE(client.allSent<m_equip_fursuit_stone_up_tos>().empty());
    set("ArsenalInlayView/gear/1阶人鱼帽");
    const auto sent = client.sent<m_equip_fursuit_stone_up_tos>();
    EXPECT_EQ(std::tuple(sent.equip_id, sent.is_load, sent.stone_id), std::tuple(int64_t(1), false, int64_t(4)));
}

TEST_F(Arsenal, TakingOutACrystalIsFree) {
    const p_fursuit_stone fine{.type_id = kWind + 1, .grade = 2, .kind = 413};
    for (const p_fursuit_stone& stone : {kSet, fine}) {
        const p_goods worn{
            .id = 5, .typeid_ = kHat + 101, .num = 1, .loadposition = 922, .fursuit_stone_list = {stone}};
        client.receive(m_equip_update_toc{.equips = {worn}});
        open(3);
        client.tap("ArsenalInlayView/gear/2阶翼狮甲");
        client.tap("ArsenalInlayView/拆 卸");
        client.frames();
        EXPECT_EQ(client.sent<m_equip_fursuit_stone_down_tos>().equip_id, 5) << stone.grade;
        client.receive(m_equip_fursuit_stone_down_toc{});
    }
}

}  // namespace
