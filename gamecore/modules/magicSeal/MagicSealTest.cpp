/*
 * Plays the seal pages through a test client: messages from the server fill the bag and the
 * equipment, taps on named nodes drive the views, and the requests that go out are compared with
 * the expected ones. Each test begins with the same six seals, ids 1 to 4 in the bag and ids 5 and
 * 6 worn. Frames have to run between opening a page, tapping in it and answering a question.
 */
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/magicSeal/MagicSealEvents.h"
#include "gamecore/modules/magicSeal/MagicSealModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/goods.h"
#include "proto/moyin.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

struct Seals : testing::Test {
    TestClient client{inGame(level(140))};
    Seals() {
        myRole().attr.grade = 15, GameGlobal().isMerge = true;
        // The expectations below rest on the last digit of these types going with the grade: ids 1
        // and 4 are of grade 1, and id 2 alone is at the highest.
        client.receive(
            m_goods_update_toc{.goods = {seal(1, 8031001), seal(2, 8041006), seal(3, 8051005), seal(4, 8061001)}});
        client.receive(m_equip_update_toc{.equips = {{.id = 5, .typeid_ = 8031003, .num = 1, .loadposition = 803},
                                                     {.id = 6, .typeid_ = 8041001, .num = 1, .loadposition = 804}}});
    }
    static p_goods seal(int id, int type) { return {.id = id, .typeid_ = type, .num = 1, .bagid = 1, .position = id}; }
    void open(int page) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAGIC_SEAL_VIEW, OpenClose{.index = page});
        client.frames();
    }
    static std::vector<int64_t> ids(const std::vector<GoodsModel*>& seals) {
        std::vector<int64_t> all;
        for (const auto* seal : seals) all.push_back(seal->p_goods.id);
        return all;
    }
    // The frames before the tap let the question appear, those after it let the answer take
    // effect.
    void confirm() {
        client.frames();
        client.tap("AlertView/确 定");
        client.frames();
    }
};

TEST_F(Seals, EachPageOffersItsOwn) {
    using namespace MagicSealModel;
    using Ids = std::vector<int64_t>;
    // Whole vectors are compared, so the order of the seals is checked along with the choice.
    EXPECT_EQ(ids(getSealsInBag()), (Ids{1, 2, 3, 4})) << "to wear";
    EXPECT_EQ(ids(getSeals()), (Ids{1, 2, 3, 4, 5, 6})) << "to recast: any grade, the worn ones last";
    EXPECT_EQ(ids(getSeals([](auto& row) { return row.grade < getMaxUpgradeLv(); })), (Ids{1, 3, 4, 5, 6}));
    EXPECT_EQ(ids(getSealsInBag([](auto& row) { return row.grade == 1; })), (Ids{1, 4})) << "to recycle";
}

TEST_F(Seals, TheNextGradeKeepsTheLuckAndRaisesIt) {
    constexpr int kUnknown = 5;
    // Both known entries rise from 200 to 447, the unknown one keeps its 7, and the entries stay
    // in their order. The result is bound although the seal put in does not say so.
    const p_goods next = MagicSealModel::getUpgraded(
        {.typeid_ = 8031001, .moyin_attr_list = {{100104, 200}, {kUnknown, 7}, {100102, 200}}});
    EXPECT_EQ(next.typeid_, 8031002);
    EXPECT_TRUE(next.bind);
    EXPECT_EQ(next.moyin_attr_list, (std::vector<p_skill_value>{{100104, 447}, {kUnknown, 7}, {100102, 447}}));
}

TEST_F(Seals, AnUpgradeIsPaidOnceAndItsSealStaysChosen) {
    open(2);
    client.tap("MagicSealView/rise");
    client.seconds(1.1f);
    EXPECT_TRUE(client.allSent<m_moyin_upgrade_tos>().empty()) << "nothing is chosen";
    client.tap("MagicSealView/pieces/三阶暗影魔印");
    // Two taps with no answer from the server in between must give a single request.
    for (int i = 0; i < 2; ++i) client.tap("MagicSealView/rise");
    const auto sent = client.allSent<m_moyin_upgrade_tos>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(std::pair(sent[0].equip_id, sent[0].loaded), std::pair(int64_t(5), true));
    // The seal comes back under the same id 5 but with the next type, 8031004. The tap on rise
    // that follows chooses nothing anew, so a request for id 5 shows that the choice outlived the
    // change.
    client.receive(m_equip_update_toc{.equips = {{.id = 5, .typeid_ = 8031004, .num = 1, .loadposition = 803}}});
    client.receive(m_moyin_upgrade_toc{});
    client.seconds(1.1f);
    client.tap("MagicSealView/rise");
    EXPECT_EQ(client.sent<m_moyin_upgrade_tos>().equip_id, 5);

    // whoever has one of the first grade may still sell it, so he is asked
    client.receive(m_moyin_upgrade_toc{});
    // This is seal 1, which lies in the bag, so loaded must be false in the end. That nothing is
    // found before the answer relies on the earlier request having been taken out by the call to
    // sent above.
    client.tap("MagicSealView/pieces/一阶暗影魔印");
    client.seconds(1.1f);
    client.tap("MagicSealView/rise");
    EXPECT_TRUE(client.allSent<m_moyin_upgrade_tos>().empty());
    confirm();
    EXPECT_FALSE(client.sent<m_moyin_upgrade_tos>().loaded);
}

TEST_F(Seals, AnEmptySlotMarksWhatFitsIntoIt) {
    // Slot 805 now has three candidates, 8051005, 8051006 and 8051001. The highest type belongs to
    // id 7.
    client.receive(m_goods_update_toc{.goods = {seal(7, 8051006), seal(8, 8051001)}});
    open(1);
    const auto* bag = dynamic_cast<PieceGrid*>(Drive::find("MagicSealWearView/seals"));
    ASSERT_TRUE(bag);
    client.tap("MagicSealWearView/slot805");
    ASSERT_TRUE(bag->getChosen());
    EXPECT_EQ(bag->getChosen()->p_goods.id, 7) << "the best one";
    EXPECT_FALSE(Drive::find("GoodsTip")) << "nothing is worn there";
    client.tap("MagicSealWearView/slot803");
    EXPECT_TRUE(Drive::find("GoodsTip"));
}

TEST_F(Seals, WhatLeftTheBagIsNotRecycled) {
    open(4);
    client.tap("MagicSealRecycleView/seals/一阶暗影魔印");
    client.tap("MagicSealRecycleView/seals/一阶陨星魔印");
    // The second tap on the same seal must neither list it twice nor take it off the list, as the
    // request names id 4 exactly once.
    client.tap("MagicSealRecycleView/seals/一阶陨星魔印");
    // An update without a count takes seal 1 out of the bag while it is still listed on the page.
    client.receive(m_goods_update_toc{.goods = {{.id = 1, .typeid_ = 8031001}}});
    client.tap("MagicSealRecycleView/recycle");
    confirm();
    EXPECT_EQ(client.sent<m_moyin_recycle_tos>().goods_id_list, std::vector<int64_t>{4});
}

}  // namespace
