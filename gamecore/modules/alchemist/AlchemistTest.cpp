#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/alchemist.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = AlchemistModel;
constexpr int kSword = 1011012, kPlainSword = 1011003, kArmour = 1021012;
const std::vector<p_prop> kRinsed{{100, 3, 0}, {1, 900, 7}};

struct Alchemy : testing::Test {
    TestClient client{inGame(level(100))};
    Alchemy() {
        myRole().attr.grade = 12, GameGlobal().isMerge = true;
        client.receive(m_alchemist_info_toc{.level = 2, .exp = 15, .major = 1, .score = 4});
        client.receive(m_equip_update_toc{.equips = {{.id = 101, .typeid_ = kSword, .num = 1, .loadposition = 101},
                                                     {.id = 102, .typeid_ = kArmour, .num = 1, .loadposition = 102}}});
    }
    static Model& model() { return Model::getInstance(); }
    static p_goods inBag(int id, int type, int count = 1) {
        return {.id = id, .typeid_ = type, .num = count, .bagid = 1, .position = id};
    }
    static p_goods contract(int id, int level, int major) {
        p_goods goods = inBag(id, Model::kContract);
        goods.reinforce_result = level, goods.engrave = major;
        return goods;
    }
    void fillBag() {
        client.receive(
            m_goods_update_toc{.goods = {inBag(1, Model::kPotion, 9), inBag(2, Model::kEnhancer),
                                         inBag(3, Model::kBestEnhancer), contract(4, 7, 2), contract(5, 9, 1)}});
    }
    void open() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ALCHEMIST_VIEW, kOpen);
        client.frames();
    }
    void tap(const std::string& what) {
        client.tap("AlchemistRinseView/" + what);
        client.frames();
    }
    static int64_t inSlot(const char* slot) {
        const auto* item = dynamic_cast<GoodsItem*>(Drive::find(std::string("AlchemistRinseView/") + slot));
        return item && item->getModel()
                   ? std::max<int64_t>(item->getModel()->p_goods.id, item->getModel()->p_goods.typeid_)
                   : 0;
    }
};

TEST_F(Alchemy, OnlyWornPiecesOfRebornHeroesAreRinsed) {
    client.receive(m_goods_update_toc{.goods = {inBag(1, kSword)}});
    ASSERT_EQ(Model::getEquipList(1).size(), 1u);
    EXPECT_EQ(Model::getEquipList(1)[0]->p_goods.id, 101);
    client.receive(m_equip_update_toc{.equips = {{.id = 7, .typeid_ = kPlainSword, .num = 1, .loadposition = 101}}});
    EXPECT_TRUE(Model::getEquipList(1).empty());
    p_goods rinsed = inBag(1, kSword);
    rinsed.alchemist_prop_list = kRinsed;
    EXPECT_TRUE(Model::getRinsedEquip().empty());
    client.receive(m_goods_update_toc{.goods = {rinsed}});
    EXPECT_EQ(Model::getRinsedEquip().size(), 1u);
}

TEST_F(Alchemy, StacksAreSummedUpAndContractsStayWhoseTheyAre) {
    client.receive(
        m_goods_update_toc{.goods = {contract(1, 7, 2), inBag(2, Model::kEnhancer, 2), inBag(3, Model::kEnhancer, 5),
                                     inBag(4, kSword), contract(5, 9, 3), inBag(6, Model::kEnhancer, 1)}});
    const auto all = Model::getMaterialList();
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[0].num, 8);
    EXPECT_EQ(std::pair(all[1].engrave, all[2].engrave), std::pair(2, 3));
    const p_goods bought = inBag(9, Model::kContract);
    EXPECT_EQ(model().getMaster(&all[2]).level, 9);
    EXPECT_EQ(model().getMaster(&bought).level, 2) << "without a maker he rinses as he can himself";
}

TEST_F(Alchemy, TheSlotsFollowChoiceContractAnswerAndBag) {
    fillBag();
    open();
    tap("rinse");
    EXPECT_TRUE(client.allSent<m_alchemist_shuffle_tos>().empty()) << "no piece";
    tap("pieces/grid/cell1");
    EXPECT_EQ(inSlot("piece"), kSword);
    EXPECT_EQ(inSlot("enhancer"), Model::kEnhancer) << "the plain one comes first";

    tap("stock/grid/cell4");  // armour of a master
    EXPECT_EQ(inSlot("contract"), Model::kContract);
    EXPECT_EQ(inSlot("piece"), 0) << "he does not rinse weapons";
    tap("pieces/grid/cell1");
    EXPECT_EQ(inSlot("piece"), kArmour);
    client.seconds(1.1f);
    for (int i = 0; i < 2; ++i) tap("rinse");
    const auto sent = client.allSent<m_alchemist_shuffle_tos>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(std::tuple(sent[0].equip_id, sent[0].in_bag, sent[0].up_item_id, sent[0].contract),
              std::tuple(int64_t(102), false, int(Model::kEnhancer), int64_t(4)));

    client.receive(m_goods_update_toc{.goods = {inBag(1, Model::kPotion, 4),
                                                {.id = 2, .typeid_ = Model::kEnhancer},
                                                {.id = 4, .typeid_ = Model::kContract}}});
    client.receive(m_alchemist_shuffle_toc{
        .new_equip = {.id = 102, .typeid_ = kArmour, .num = 1, .loadposition = 102, .alchemist_prop_list = kRinsed}});
    EXPECT_TRUE(Drive::find("AlchemistResultView/攻击：900"));
    EXPECT_TRUE(Drive::find("AlchemistResultView/（3段4星）"));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHEMISTRESULT_VIEW, RinseResult{kClose, {}});
    client.seconds(1.1f);
    EXPECT_EQ(inSlot("contract") + inSlot("piece"), 0) << "back at his own work";

    tap("pieces/grid/cell1");
    EXPECT_EQ(inSlot("enhancer"), Model::kBestEnhancer) << "the other one is used up";
    tap("rinse");
    EXPECT_TRUE(client.allSent<m_alchemist_shuffle_tos>().empty()) << "too little potion";
    client.receive(m_goods_update_toc{.goods = {{.id = 3, .typeid_ = Model::kBestEnhancer}}});
    EXPECT_EQ(inSlot("enhancer"), 0);
}

TEST_F(Alchemy, ReturnedPiecesGoWhereTheyAre) {
    fillBag();
    open();
    client.receive(m_goods_update_toc{.goods = {inBag(8, kSword)}});
    p_goods reset = inBag(8, kSword);
    reset.reinforce_result = 3;
    client.receive(m_alchemist_shuffle_toc{
        .new_equip = {.id = 101, .typeid_ = kSword, .num = 1, .loadposition = 101, .alchemist_prop_list = kRinsed}});
    client.receive(m_alchemist_reset_toc{.new_equip = reset});
    EXPECT_EQ(BagModel::getInstance().getBagGoodsById(8)->p_goods.reinforce_result, 3);
    EXPECT_EQ(myRole().getEquipsByLoadPosition(101)->p_goods.alchemist_prop_list.size(), 2u);
    // a refusal changes nothing
    client.receive(m_alchemist_choose_major_toc{.err_code = 6, .reason = "已是当前专精", .major = 3});
    client.receive(m_alchemist_fast_exp_toc{.err_code = 4, .level = 9, .exp = 9});
    EXPECT_EQ(std::tuple(model().state.specialization, model().state.level, model().state.exp), std::tuple(1, 2, 15));
    client.receive(m_alchemist_choose_major_toc{.major = 3});
    client.receive(m_alchemist_fast_exp_toc{.level = 3, .exp = 30});
    EXPECT_EQ(std::tuple(model().state.specialization, model().state.level, model().state.exp), std::tuple(3, 3, 30));
}

TEST_F(Alchemy, ProficiencyIsSoldUpToTheSegmentsEnd) {
    const struct {
        int level, exp;
        int64_t gold, remaining, affordable;
    } cases[] = {{0, 6000, 1000, 26, 4},
                 {0, 6380, 100000, 1, 400},
                 {0, 0, 249, 426, 0},
                 {9, 451030, 500, 1, 2},
                 {10, 0, 9999, 0, 39}};
    for (const auto& c : cases) {
        model().state.level = c.level, model().state.exp = c.exp;
        const auto left = model().getPurchases(c.gold);
        EXPECT_EQ(std::pair(left.remaining, left.affordable), std::pair(c.remaining, c.affordable))
            << c.level << " " << c.exp;
    }
}

TEST_F(Alchemy, NothingOpensBeforeASpecialization) {
    client.receive(m_alchemist_info_toc{});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ALCHEMIST_VIEW, OpenClose{.index = 2});
    client.frames();
    EXPECT_TRUE(Drive::find("AlchemistSpecializationView"));
    client.tap("AlchemistView/洗炼");
    EXPECT_FALSE(Drive::find("AlchemistRinseView"));
    client.receive(m_alchemist_choose_major_toc{.major = 4});
    client.tap("AlchemistView/洗炼");
    client.frames();
    EXPECT_TRUE(Drive::find("AlchemistRinseView"));
}

}  // namespace
