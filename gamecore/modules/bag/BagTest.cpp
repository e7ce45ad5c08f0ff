/*
 * Drives the bag with messages as the server would send them and checks both the state of BagModel
 * and the messages that go back. Bag holds the client and writes the contents as one string;
 * ItemUse adds listeners that note where BagController::useGoods leads; Medicine adds settings for
 * automatic use and lets frames run. Reading allSent hands out what was sent since it was last
 * read for that message, so one check also clears the way for the next. Role, settings and game
 * state are reached through global objects, so changes made early in a test still hold in its
 * later steps.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/equipRecycle.h"
#include "gameconfig/fashions_activate.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/godOfWar/GodOfWarEvents.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/miscActivity/misc/flower/FlowerEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/shenshou/ShenShouEvents.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/modules/transferStone/TransferStoneEvents.h"
#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiEvents.h"
#include "gamecore/scene/SceneEvents.h"
#include "proto/clothespress.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPotion = 601011, kMana = 601010, kStone = 20200101, kChain = 20000706;

// Opens thirty cells of bag 1 before a test begins. The client is declared ahead of the reference
// to the model, so it is built first and the constructor body finds both ready.
struct Bag : testing::Test {
    Bag() { bag.setBagGrid({{1, 30}}); }
    static p_goods stack(int64_t id, int type, int num, int position) {
        return {.id = id, .typeid_ = type, .num = num, .bagid = 1, .position = position};
    }
    void update(std::vector<p_goods> goods) { client.receive(m_goods_update_toc{.goods = std::move(goods)}); }

    /// Every way of looking at the bag tells the same: "position:id×num" of each cell.
    std::string contents() {
        // Walks the cells by position and asks the other lookups about each thing it finds. The
        // position comes from the record, not from the place in the walk, so a record left with an
        // old position shows up in the string.
        std::string out;
        std::map<int, int> sums;
        int found = 0;
        for (const auto& cell : bag.getAllBagGoodsByBagPosition()) {
            const p_goods& g = cell->p_goods;
            // An empty cell is still there as a model, with id 0, and must count neither as found
            // nor in the sums.
            if (g.id == 0) continue;
            ++found;
            sums[g.typeid_] += g.num;
            out += std::to_string(g.position) + ":" + std::to_string(g.id) + "×" + std::to_string(g.num) + " ";
            const GoodsModel* byId = bag.getBagGoodsById(g.id);
            EXPECT_TRUE(byId && byId->p_goods == g) << g.id;
            // The same object has to stand in the list of its kind exactly once; comparing
            // pointers catches both a forgotten entry and a second copy.
            const auto& same = bag.getBagGoodsByTypeid(g.typeid_);
            EXPECT_EQ(std::count(same.begin(), same.end(), byId), 1) << g.id;
        }
        EXPECT_EQ(bag.getCurGoodsNum(), found);
        // Asking sums for a kind that was not met creates a 0, so a kind that has wholly left the
        // bag must be counted as 0 by the model too.
        for (const int type : {kPotion, kMana, kStone}) EXPECT_EQ(bag.getGoodsNumByTypeId(type), sums[type]) << type;
        return out;
    }

    TestClient client{inGame()};
    BagModel& bag = BagModel::getInstance();
};

TEST_F(Bag, CountsWhatComesMovesChangesAndGoes) {
    int told = 0;
    Scope scope;
    // The model of a kind exists before anything of that kind is held, and its num is the sum over
    // all stacks: 5 and 3 are told as 8.
    bag.getKindOfGoodsModelByTypeid(kPotion).registerModelChanged(
        scope, &GoodsModel::p_goods, [&](const p_goods& now, const p_goods&) { told = now.num; });
    update({stack(1, kPotion, 5, 1), stack(2, kPotion, 3, 2)});
    EXPECT_EQ(contents(), "1:1×5 2:2×3 ");
    EXPECT_EQ(told, 8) << "who observed the kind before its first arrival hears of it";
    // An update replaces the number of a stack and does not add to it: 5 becomes 2, and stack 2,
    // which is not mentioned, keeps its 3.
    update({stack(1, kPotion, 2, 1)});
    EXPECT_EQ(contents(), "1:1×2 2:2×3 ");
    // Both records arrive with their new positions, so the answer is applied as it stands: id 2 is
    // now in cell 1 and id 1 in cell 2.
    client.receive(
        m_goods_swap_toc{.succ = true, .goods1 = stack(1, kPotion, 2, 2), .goods2 = stack(2, kPotion, 3, 1)});
    EXPECT_EQ(contents(), "1:2×3 2:1×2 ");
    // The string does not show kinds and stays the same; the sums inside contents() make the
    // difference, as they now want 3 potions and 2 of the other kind.
    update({stack(1, kMana, 2, 2)});
    EXPECT_EQ(contents(), "1:2×3 2:1×2 ") << "an item that became another kind";
    // The answer to tidying is a complete list of the bag, so stack 1 is gone because it is left
    // out.
    client.receive(m_goods_tidy_toc{.bagid = 1, .goods = {stack(2, kPotion, 3, 1)}});
    EXPECT_EQ(contents(), "1:2×3 ");
    // Two ways of leaving: a number of 0, here for a stack that was not held at all, and a bagid
    // other than 1. The second takes away the last 3 potions, hence told ends at 0.
    update({stack(9, kPotion, 0, 7), {.id = 2, .typeid_ = kPotion, .num = 3, .bagid = 6, .position = 1}});
    EXPECT_EQ(contents(), "") << "what lies elsewhere has left the bag";
    EXPECT_EQ(told, 0);
}

TEST_F(Bag, AFullListReplacesWhatIsThereAndTellsOnce) {
    update({stack(1, kPotion, 5, 1)});
    std::vector<p_goods> all;
    // Ids 100 to 129 fill the positions 1 to 30, so every open cell is taken and id 110 lies in
    // cell 11.
    for (int i = 0; i < 30; ++i) all.push_back(stack(100 + i, kMana, 1, i + 1));
    int refreshes = 0, counts = 0;
    Scope scope;
    // Both observers are connected after the first stack has come, so they count the full list
    // alone. Thirty arrivals must end in one refresh and one change of the kind, not thirty.
    bag.goodsByBagPosition.connect(scope, [&] { ++refreshes; });
    bag.getKindOfGoodsModelByTypeid(kMana).registerModelChanged(scope, &GoodsModel::p_goods, [&] { ++counts; });
    client.receive(m_goods_inbag_list_toc{.bagid = 1, .goods = all});
    EXPECT_EQ(refreshes, 1);
    EXPECT_EQ(counts, 1);
    EXPECT_EQ(bag.getBagGoodsById(1), nullptr);
    EXPECT_EQ(bag.getGoodsNumByTypeId(kMana), 30);
    EXPECT_TRUE(bag.isFull());
    // Position 0 stands for no free cell, since the cells themselves count from 1.
    EXPECT_EQ(bag.getEmptyItemPosition(), 0);
    // Destroying id 110 frees cell 11, which must be offered at once, and the flag for a full bag
    // has to fall with it.
    client.receive(m_goods_destroy_toc{.succ = true, .id = 110});
    EXPECT_EQ(bag.getEmptyItemPosition(), 11);
    EXPECT_FALSE(bag.isCurBagFull);
}

TEST_F(Bag, WhatWasTakenOffWhileTheLineBrokeIsNotWornAnyMore) {
    constexpr int kSword = 1011001, kArmour = 1021001;
    client.receive(m_equip_update_toc{.equips = {{.id = 8, .typeid_ = kSword, .loadposition = 101, .type = 101},
                                                 {.id = 9, .typeid_ = kArmour, .loadposition = 102, .type = 102}}});
    // Id 8 turns up in the bag list though the role still wears it. The list wins: slot 101 is
    // emptied, while slot 102 is left alone because id 9 is not in the list. An emptied slot still
    // has a model, with id 0.
    client.receive(m_goods_inbag_list_toc{.bagid = 1, .goods = {stack(8, kSword, 1, 1)}});
    EXPECT_EQ(myRole().getEquipsByLoadPosition(101)->p_goods.id, 0);
    EXPECT_EQ(myRole().getEquipsByLoadPosition(102)->p_goods.id, 9);
    EXPECT_EQ(contents(), "1:8×1 ");
}

TEST_F(Bag, TidyingJoinsStacksAndWhatOneHoldsStaysTheSame) {
    // Stacks of 3 and 4 join as 7 under id 2, and the two stones swap their order, so each id that
    // stays ends in another cell than before.
    update({stack(1, kPotion, 3, 1), stack(2, kPotion, 4, 2), stack(3, kStone, 1, 5), stack(4, kStone, 1, 9)});
    const GoodsModel* held = bag.getBagGoodsById(4);
    client.receive(m_goods_tidy_toc{
        .bagid = 1, .goods = {stack(2, kPotion, 7, 1), stack(4, kStone, 1, 2), stack(3, kStone, 1, 3)}});
    EXPECT_EQ(contents(), "1:2×7 2:4×1 3:3×1 ");
    // Models follow the id and not the cell: stone 4 went from cell 9 to cell 2 and must still be
    // the same object, or a pointer kept by somebody else would point to the wrong thing.
    EXPECT_EQ(bag.getBagGoodsById(4), held) << "a window may have chosen it";
}

TEST_F(Bag, ShowsOneLockedPageAfterTheOpenOnes) {
    // The open cells are rounded up to pages of 30 and one page is added, up to 150 in all. 31
    // open cells fill two pages and give 90; 121 would give 180 and stop at 150; none open shows
    // none.
    for (const auto& [opened, shown] :
         {std::pair{0, 0}, {24, 60}, {30, 60}, {31, 90}, {120, 150}, {121, 150}, {150, 150}})
        EXPECT_EQ(BagModel::shownCells(opened), shown) << opened;
}

TEST_F(Bag, WhatIsToldTwiceIsThereOnce) {
    update({stack(1, kPotion, 5, 1)});
    // The same id comes a second time by another way, added quietly. It must replace the record
    // and not put another 5 on top.
    bag.addGoods(stack(1, kPotion, 5, 1), {.quiet = true});
    EXPECT_EQ(contents(), "1:1×5 ");
}

TEST_F(Bag, ExtensionItemsReachAsFarAsTheirPrice) {
    const struct {
        // With 30 cells open, 40 items pay for cells 31 to 60 with 30 of them, and the other 10
        // buy five more at two each, which makes 35. With 150 open there is nothing left to buy,
        // however many items are held.
        int opened, items, cells;
    } cases[] = {{30, 0, 0}, {30, 8, 8}, {30, 40, 35}, {150, 99, 0}};  // two a cell from the 61st on
    for (const auto& c : cases) {
        bag.bagOpenNum = c.opened;
        EXPECT_EQ(bag.getMaxGridNumByExtendNum(c.items), c.cells) << c.opened << " " << c.items;
        // The price of the cells must lead back to the same number of items: 35 cells cost 30 + 10
        // = 40. Where no cell can be had, the way back has no meaning and is left out.
        if (c.cells) {
            EXPECT_EQ(bag.getOpenGridCost(c.cells).items, c.items);
        }
    }
}

TEST_F(Bag, ABetterPieceForTheOwnClassIsARedDot) {
    constexpr int kPlainSword = 1011001, kMagesStaff = 1012001;
    // The class decides which pieces count. For class 1 the staff gives no dot even with nothing
    // worn, while the sword does.
    DataGlobal().myCategory = 1;
    EXPECT_FALSE(bag.isNotice());
    update({stack(1, kMagesStaff, 1, 1)});
    EXPECT_FALSE(bag.isNotice());
    update({stack(2, kPlainSword, 1, 2)});
    EXPECT_TRUE(bag.isNotice());
    // The same kind of sword is now worn, and a piece must be strictly better to keep the dot.
    myRole().loadEquip({.id = 3, .typeid_ = kPlainSword, .num = 1, .loadposition = 101});
    EXPECT_FALSE(bag.isNotice()) << "as good as what is worn";
}

TEST_F(Bag, AFullExperienceStoreIsOverfilledOnlyOnPurpose) {
    std::string heard;
    // Success and the flying experience write into one string, so their order and their absence
    // are both checked. The exclamation mark shows that the store was overfilled.
    Dispatcher::addEventListener(EventType::SELL_RECYCLE_SUCC, [&](const RecycledGoods& gained) {
        heard += std::to_string(gained.addExp) + (gained.is_full ? "!" : "") + " ";
    });
    Dispatcher::addEventListener(EventType::EXP_ADD_ANI_EFF, [&](int64_t) { heard += "flies "; });
    BagController::sendEquipsHandler({7, 8});
    EXPECT_FALSE(client.allSent<m_equip_recycle_do_tos>().at(0).is_force);
    // This answer is a refusal: it must open the question and tell nobody of a success. The ids 7
    // and 8 have to be kept until the player confirms, as the second request repeats them with
    // is_force.
    client.receive(m_equip_recycle_do_toc{.is_full = true});
    ASSERT_EQ(Drive::perform(R"(tap "AlertView/确 定")", [&] { client.frames(); }), "");
    const auto again = client.allSent<m_equip_recycle_do_tos>().at(0);
    EXPECT_TRUE(again.is_force);
    EXPECT_EQ(again.equipids, (std::vector<int64_t>{7, 8}));
    // This answer leaves is_full out, yet the gain is told with the mark, so the forced request
    // must be remembered until it is answered. Two pieces of one kind count twice, and no
    // experience flies.
    client.receive(m_equip_recycle_do_toc{.equip_list = {1011001, 1011001}});
    EXPECT_EQ(heard, std::to_string(2 * gameconfig::equipRecycle[1011001]->exp) + "! ")
        << "nothing went the first time, and nothing is gained";
}

/// Where the use of an item leads: a window (and its tab), a request to wear it or to use so many of it.
class ItemUse : public Bag {
protected:
    ItemUse() {
        // Opening a window is an event, so listening is enough to learn where an item leads. The
        // tab is written after the name if it is above 1; a window without a suffix was asked for
        // its first tab or for none.
        for (const auto& event : {EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, EventType::OPEN_CLOSE_EXCHANGE_VIEW,
                                  EventType::OPEN_SELECT_FLOWER_TARGET_VIEW, EventType::OPEN_CLOSE_MARRIAGE_FLOWER_VIEW,
                                  EventType::OPEN_CLOSE_CHAT_LABA_VIEW, EventType::OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW,
                                  EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW, EventType::ACTIVATE_GOD_OF_WAR,
                                  EventType::OPEN_CLOSE_LOGINWELFARE_VIEW, EventType::OPEN_CLOSE_TREASUREFBMAP_VIEW,
                                  EventType::OPEN_CLOSE_BOXSELECT_VIEW, EventType::OPEN_CLOSE_CHILDREN_MAIN_VIEW,
                                  EventType::OPEN_CLOSE_USE_GOODS_TIPS_VIEW, EventType::OPEN_CLOSE_CHANGE_NAME_VIEW,
                                  EventType::OPEN_CLOSE_ZHUANZHI_VIEW})
            Dispatcher::addEventListener(event, [this, name = event.name](const ItemWindow& window) {
                led += std::string(name) + (window.index > 1 ? std::to_string(window.index) : "");
            });
    }
    // Clears what was noted, uses a stack of 5 with id 7 and returns windows first, then requests.
    // So "wear7" names the id of the piece and "use1" the number taken.
    std::string use(int kind, int type = 1, BagController::Use how = {}) {
        led.clear();
        row = {.typeid_ = type, .kind = kind, .reserveField = 3};
        GoodsModel goods(p_goods{.id = 7, .typeid_ = type, .num = 5, .bagid = 1});
        // Kind 0 stands for goods without a config row. These must still be sent to the server as
        // a plain use.
        goods.itemConfig = kind ? &row : nullptr;
        BagController::useGoods(goods, how);
        for (auto& m : client.allSent<m_equip_load_tos>()) led += "wear" + std::to_string(m.equipid);
        for (auto& m : client.allSent<m_item_use_tos>()) led += "use" + std::to_string(m.usenum);
        return led;
    }
    itemVORow row;
    std::string led;
};

TEST_F(ItemUse, GoesWhereTheItemBelongs) {
    struct Case {
        int kind, type;
        const char* where;
    };
    for (const Case& c : {Case{0, 1, "use1"},
                          {201, kPotion, "use1"},
                          {105, 1, "wear7"},
                          {121, 1, "OPEN_CLOSE_SPECIAL_RING_VIEW5"},
                          {720, 1, "OPEN_CLOSE_SPECIAL_RING_VIEW3"},
                          {907, 1, "wear7"},
                          {930, 1, "wear7"},
                          {205, 20503004, "OPEN_CLOSE_EXCHANGE_VIEW4"},
                          {205, 2450004, "OPEN_CLOSE_CHAT_LABA_VIEW"},
                          {205, 20000615, "OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW"},
                          {239, 23900001, "OPEN_CLOSE_TRANSFER_STONE_VIEW"},
                          {287, 1, "ACTIVATE_GOD_OF_WAR3"},
                          {292, 1, "OPEN_CLOSE_LOGINWELFARE_VIEW"},
                          {294, 1, "OPEN_CLOSE_TREASUREFBMAP_VIEW"},
                          {295, 1, "OPEN_SELECT_FLOWER_TARGET_VIEW"},
                          {299, 1, "OPEN_CLOSE_BOXSELECT_VIEW"},
                          {228, 22800107, "OPEN_CLOSE_USE_GOODS_TIPS_VIEW"},
                          {205, 1261320, "OPEN_CLOSE_CHANGE_NAME_VIEW"},
                          {205, 21700201, "OPEN_CLOSE_ZHUANZHI_VIEW"}})
        EXPECT_EQ(use(c.kind, c.type), c.where) << c.kind << " " << c.type;
    // Uses a kind, changes the state and uses it again, so one string shows both sides of a
    // condition. The changes are not taken back and hold for the checks below.
    const auto before = [&](int kind, auto change) {
        const std::string first = use(kind);
        change();
        return first + ", then " + use(kind);
    };
    EXPECT_EQ(before(297, [] { DataGlobal().isSingleMan = true; }), "OPEN_CLOSE_MARRIAGE_FLOWER_VIEW, then ");
    EXPECT_EQ(before(399, [] { DataGlobal().childrenNum = 1; }), ", then OPEN_CLOSE_CHILDREN_MAIN_VIEW3");
    // Without the merge and the grade nothing is sent, not even a request that would be refused.
    // Both are set together, so this says nothing about either alone.
    EXPECT_EQ(before(803, [] { GameGlobal().isMerge = true, myRole().attr.grade = 12; }), ", then wear7");
    // The whole stack goes at once only if the caller asks for it and the kind allows it; the next
    // two kinds take one of the 5 all the same.
    EXPECT_EQ(use(201, kPotion, {.wholeStack = true}), "use5");
    EXPECT_EQ(use(301, 1, {.wholeStack = true}), "use1") << "one is summoned at a time";
    EXPECT_EQ(use(203, 1, {.wholeStack = true}), "use1") << "a buff is taken once";
}

TEST_F(ItemUse, MindsTheStateOfTheRole) {
    // Status 1 forbids use in the city but not on map 12005, so the map has to be looked at
    // together with the status.
    const auto dead = [&](int map) {
        myRole().base.status = 1;
        GameGlobal().map.mapId = map;
        return use(201);
    };
    EXPECT_EQ(dead(kCity), "");
    EXPECT_EQ(dead(12005), "use1");
    myRole().base.status = 6;
    EXPECT_EQ(use(201), "");
    myRole().base.status = 0;
    BagController::setUseGoodsEnabled(false);
    EXPECT_EQ(use(201), "");
    BagController::setUseGoodsEnabled(true);
    // This flag stops the stone but not an ordinary item, unlike the switch of the controller
    // above it, which stopped the ordinary item too.
    DataGlobal().isCouldNotUseItem = true;
    EXPECT_EQ(use(202, kStone), "");
    EXPECT_EQ(use(201), "use1");
}

TEST_F(ItemUse, CoinsThatComeFasterThanTheAnswersAreUsedOnce) {
    constexpr int kCoins = 21000111;
    std::string used;
    // The arrival of coins sends the request by itself; nobody calls useGoods here. The request
    // asks for all that is held at that moment.
    const auto coins = [&](int num) {
        update({stack(1, kCoins, num, 1)});
        for (auto& m : client.allSent<m_item_use_tos>()) used += std::to_string(m.usenum) + " ";
    };
    // The first coin is sent, and the 3 that come before the answer send nothing. After the answer
    // the 2 then held are asked for, which gives "1 2 ".
    for (const int held : {1, 3}) coins(held);
    client.receive(m_item_use_toc{.type_id = kCoins});
    coins(2);
    EXPECT_EQ(used, "1 2 ") << "the server would miss what is asked for twice";
    // A refusal names no kind and must still end the waiting, or the coins would lie in the bag
    // unused.
    client.receive(m_item_use_toc{.err_code = 1402});
    coins(2);
    EXPECT_EQ(used, "1 2 2 ") << "what was refused is tried again";
}

TEST_F(ItemUse, ABoxThatCostsIngotsIsOpenedOnceBeforeTheAnswer) {
    constexpr int kCosts = 298;
    // The second use falls silent because the first is still unanswered. The answer carries kind
    // 1, the default kind of use(), and that sets it free again.
    EXPECT_EQ(use(kCosts), "use1");
    EXPECT_EQ(use(kCosts), "");
    client.receive(m_item_use_toc{.type_id = 1});
    EXPECT_EQ(use(kCosts), "use1");
}

TEST_F(ItemUse, TheStoneWithTheFewestUsesLeftGoesFirst) {
    std::vector<p_goods> stones{stack(1, kStone, 1, 1), stack(2, kStone, 1, 2), stack(3, kStone, 1, 3)};
    stones[0].current_endurance = 9, stones[1].current_endurance = 2, stones[2].current_endurance = 50;
    update(stones);
    // The player picks stone 3 with 50 uses left, but the request names stone 2, which has 2 left.
    // The choice is made among all stones of the kind in the bag.
    BagController::useGoods(*bag.getBagGoodsById(3));
    const auto sent = client.allSent<m_item_use_tos>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].itemid, 2);
}

TEST_F(ItemUse, ABuffThatWouldCoverAnotherAsksFirst) {
    constexpr int kDoubleExp = 20300103, kDouble = 1001, kTriple = 1002, kType = 20;
    update({stack(1, kDoubleExp, 2, 1)});
    const auto useWhileHolding = [&](int buff) {
        // Both buffs are of type 20. The same buff again is sent straight away, while another one
        // of that type would be lost, so the request waits behind a question.
        myRole().fight.buffs = {{.buff_id = buff, .buff_type = kType}};
        BagController::useGoods(*bag.getBagGoodsById(1));
        return client.allSent<m_item_use_tos>().size();
    };
    EXPECT_EQ(useWhileHolding(kDouble), 1u);
    EXPECT_FALSE(Drive::find("AlertView"));
    EXPECT_EQ(useWhileHolding(kTriple), 0u);
    EXPECT_TRUE(Drive::find("AlertView"));
}

TEST_F(ItemUse, AChainGoesOnByItself) {
    update({stack(1, kChain, 1, 1), stack(2, kChain, 1, 2)});
    client.receive(m_item_use_toc{.type_id = kChain});
    // The next link is not sent with the answer but about a second later; 66 frames are 1.1
    // seconds at 60 a second.
    EXPECT_TRUE(client.allSent<m_item_use_tos>().empty());
    client.frames(66);
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
    // With both stacks at 0 the answer to the last link must not start another request.
    update({stack(1, kChain, 0, 1), stack(2, kChain, 0, 2)});
    client.receive(m_item_use_toc{.type_id = kChain});
    client.frames(66);
    EXPECT_TRUE(client.allSent<m_item_use_tos>().empty());
}

/// 25 seconds with some life left, after a rest: "kind×uses" of what was taken.
class Medicine : public Bag {
protected:
    static constexpr int kMedicine = 24000101, kPack = 20500101, kHome = 20400101;
    Medicine() {
        // Mana is full, so life alone can call for something. Medicine is due below 50 percent
        // with a gap of 10 seconds, the way home below 30 percent.
        myRole().fight = {.max_hp = 100, .mp = 100, .max_mp = 100};
        p_sys_config& c = SettingModel::getInstance().config;
        c.auto_use1 = true, c.auto_use_id1 = kMedicine, c.auto_use_percent1 = 50, c.auto_use_gap1 = 10;
        c.auto_use5 = true, c.auto_use_id5 = kHome, c.auto_use_percent5 = 30;
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    }
    // Uses the kind as the id of its stack, so the ids in the requests can be read as kinds. The
    // map sorts them, which is why the way home comes before the medicine in the result.
    std::string at(int life, std::vector<int> held) {
        std::vector<p_goods> goods;
        for (const int type : held) goods.push_back(stack(type, type, 9, int(goods.size()) + 1));
        client.receive(m_goods_inbag_list_toc{.bagid = 1, .goods = goods});
        // Twelve seconds in full health outlast the gap, so a use from an earlier call cannot
        // delay the first one of this call.
        myRole().fight.hp = 100;
        client.frames(720);
        myRole().fight.hp = life;
        client.frames(1500);
        std::map<int64_t, int> uses;
        for (const auto& use : client.allSent<m_item_use_tos>()) ++uses[use.itemid];
        std::string out;
        for (const auto& [type, times] : uses) out += std::to_string(type) + "×" + std::to_string(times) + " ";
        return out;
    }
};

TEST_F(Medicine, IsTakenAsOftenAsTheSettingsSay) {
    EXPECT_EQ(at(60, {kMedicine, kPack, kHome}), "");
    // A gap of 10 seconds fits three uses into 25: near the start and about 10 and 20 seconds
    // later. At 40 percent the way home, due below 30, is not touched.
    EXPECT_EQ(at(40, {kMedicine, kPack, kHome}), "24000101×3 ");
    // With no medicine in the bag, the pack is used in its place and at the same pace.
    EXPECT_EQ(at(40, {kPack}), "20500101×3 ");
    EXPECT_EQ(at(20, {kMedicine, kHome}), "20400101×3 24000101×3 ") << "a way home every eleven seconds";
    GameGlobal().map.mapId = 300006;
    EXPECT_EQ(at(20, {kMedicine, kHome}), "");
    GameGlobal().map.mapId = 0;
    myRole().base.status = 1;
    EXPECT_EQ(at(20, {kMedicine, kHome}), "") << "too late";
}

TEST_F(Medicine, IsNotAnnouncedUnlessHeTakesItHimself) {
    const auto isTold = [&] {
        // Answers the request and looks for the message of success in the text on screen; two
        // frames give it time to appear.
        client.receive(m_item_use_toc{.type_id = kMedicine});
        client.frames(2);
        return client.tree().find("使用物品成功") != std::string::npos;
    };
    EXPECT_EQ(at(100, {kMedicine}), "");
    myRole().fight.hp = 40;
    client.seconds(1.1f);
    ASSERT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
    EXPECT_FALSE(isTold());
    // Full life keeps the automatic use quiet, so the answer that follows belongs to the player's
    // own request.
    myRole().fight.hp = 100;
    Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, int64_t{kMedicine});
    EXPECT_TRUE(isTold());
}

TEST_F(Medicine, WaitsForTheLineAndHelpsAtOnceAfterwards) {
    EXPECT_EQ(at(100, {kMedicine}), "");
    // While the role is not in the game, no request may go out. Nor may the waiting use up the
    // gap, as the medicine has to be sent within about a second after the return.
    GameGlobal().alreadyEnterGame = false;
    myRole().fight.hp = 40;
    client.seconds(2);
    EXPECT_TRUE(client.allSent<m_item_use_tos>().empty());
    GameGlobal().alreadyEnterGame = true;
    client.seconds(1.1f);
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
}

TEST_F(Medicine, BoughtInNeedHelpsAtOnce) {
    EXPECT_EQ(at(40, {}), "");
    // No frame runs between the arrival and the check, so the arrival itself has to trigger the
    // use and not the next regular look at the life.
    update({stack(1, kMedicine, 1, 1)});
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
    SettingModel::getInstance().config.auto_use1 = false;
    // The field is written directly into the config, so the change has to be announced by hand for
    // its observers to hear of it.
    SettingModel::getInstance().modelChanged(&SettingModel::config);
    EXPECT_EQ(at(40, {kMedicine}), "");
}

TEST_F(Bag, KindsOfGoods) {
    itemVORow row;
    // Decides by the kind in the config row. The lists below take kinds from both sides of a
    // border, such as 141 and 142, 146 and 147 or 505 and 506, so a range that grows or shrinks by
    // one is noticed.
    const auto isEquip = [&](int kind) {
        row.kind = kind;
        GoodsModel goods;
        goods.itemConfig = &row;
        return goods.isEquipGoods();
    };
    for (const int kind :
         {101, 110, 141, 147, 150, 199, 283, 501, 505, 601, 604, 720, 721, 801, 806, 901, 906, 907, 911, 921, 930})
        EXPECT_TRUE(isEquip(kind)) << kind;
    for (const int kind : {0, 99, 142, 146, 200, 282, 500, 506, 605, 719, 807, 912, 920, 931, 1001})
        EXPECT_FALSE(isEquip(kind)) << kind;
    // An empty slot has no config row, so it is known as a child's slot by its loadposition alone.
    // It must not pass for a piece of equipment.
    GoodsModel emptyChildSlot;
    emptyChildSlot.p_goods.loadposition = 903;
    EXPECT_TRUE(emptyChildSlot.isChildrenEquip());
    EXPECT_FALSE(emptyChildSlot.isEquipGoods());
}

TEST_F(Bag, LifeCountsForTheClassOfTheItemElseForTheOwn) {
    itemVORow row{.hp = 10, .hp2 = 20, .hp3 = 30};
    GoodsModel goods;
    goods.itemConfig = &row;
    // The limit of the item goes before the class of the player: class 2 with an item for class 1
    // gets 10, not 20. A limit of 0 leaves it to the player's class.
    const auto life = [&](int own, int limit) {
        DataGlobal().myCategory = own;
        row.category_limit = limit;
        return goods.getEquipBaseAttr().at(0).value;
    };
    for (const auto& [own, limit, hp] : {std::tuple{1, 0, 10}, {2, 0, 20}, {3, 0, 30}, {2, 1, 10}, {1, 3, 30}})
        EXPECT_EQ(life(own, limit), hp) << own << " " << limit;
}

TEST_F(Bag, AStrengthenedSlotGivesToWhatIsWornInIt) {
    itemVORow row{.typeid_ = 1011001, .kind = 101, .attack = 8, .hp = 5, .mofang = 3, .maxReinforceLevel = 2};
    // Writes the strengthening and then the sublimation, each closed by a bar, so an empty list
    // can be told from a list of zeros.
    const auto gains = [&](const p_goods& record) {
        GoodsModel goods(record);
        goods.itemConfig = &row;
        std::string out;
        for (const auto& list : {goods.getEquippedReinforceAttr(), goods.getEquippedSublimationAttr()}) {
            for (const int value : list) out += std::to_string(value) + " ";
            out += "| ";
        }
        return out;
    };
    const p_goods inBag{.id = 3, .typeid_ = 1011001};
    p_goods worn = inBag;
    worn.loadposition = 101;
    // The levels belong to the slot and not to the piece. The slot has level 7, but the row allows
    // 2, so a worn piece gets the values of level 2; in the bag the same piece gets nothing.
    myRole().slotFoster[101] = {.slot = 101, .reinforce_lv = 7, .shenghua_lv = 1};
    myRole().loadEquip(worn);
    EXPECT_EQ(gains(inBag), "| | ");
    EXPECT_EQ(gains(worn), "41 14 0 | | ") << "no higher than the item allows";
    row.maxShenghuaLevel = 5;
    EXPECT_EQ(gains(worn), "41 14 0 | 24 8 0 | ");
    // Id 4 is not what this role wears in slot 101, so the role's own slot must not be used. The
    // level 1 in the record counts and gives 18 6 0 instead of 41 14 0.
    p_goods another = worn;
    another.id = 4, another.reinforce = 1;
    EXPECT_EQ(gains(another), "18 6 0 | | ") << "of somebody else, with the levels of his slots";
}

TEST_F(Bag, ASealTellsWhatItsTypeAndItsLuckGive) {
    // The values are hundredths of a percent, so 250 is told as 2.5% and 200 as 2%. The last pair
    // adds nothing to the text.
    const auto info =
        GoodsModel({.id = 1, .typeid_ = 8031001, .moyin_attr_list = {{100102, 250}, {200302, 200}, {5, 1}}})
            .getMoYinInfo();
    std::string told;
    for (const auto& list : {info.base, info.random})
        for (const auto& a : list) told += a.name + a.value + " ";
    EXPECT_EQ(told,
              "攻击600 魔法600 道术600 防御300 魔防300 战士HP6000 法师HP4000 道士HP5000 加强疾风刺2.5% 抵抗傀儡术2% ");
    EXPECT_EQ(info.random.at(1).category, 3);
}

TEST_F(Bag, TheExperienceStoreTellsWhatItDoesFirst) {
    update({stack(1, 22800107, 1, 1)});
    Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, int64_t{1});
    // Using it must first open the question and send nothing; the request goes out when the button
    // is tapped.
    client.frames(30);
    EXPECT_TRUE(client.allSent<m_item_use_tos>().empty());
    EXPECT_EQ(Drive::perform(R"(tap "AlertView/使 用")", [&] { client.frames(); }), "");
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
}

TEST_F(Bag, ACallForHelpWaitsUntilItsTimeIsUp) {
    // The timeout is a moment of server time, not a length. A call that ends right now is already
    // over and opens nothing.
    const int64_t now = GameGlobal().serverTime;
    const auto call = [&](int64_t timeout) {
        client.receive(m_role2_call_toc{.type = 1, .src_role_name = "萧炎", .map_id = kCity, .timeout = timeout});
        return Drive::find("AlertView") != nullptr;
    };
    LayerManager().windowLayer->addChild(make<MainUIPushView>());
    EXPECT_FALSE(call(now)) << "too late";
    EXPECT_TRUE(call(now + 5));
    EXPECT_TRUE(call(now + 10)) << "again, from elsewhere";
    // Seven seconds lie between the end of the first call at 5 and that of the second at 10. If
    // the first timer cleared the sign on the main view, the second call would be lost; after 11
    // seconds both must be gone.
    client.seconds(7);
    EXPECT_TRUE(Drive::find("push13")) << "the first one's end is not the second's";
    client.seconds(4);
    EXPECT_FALSE(Drive::find("AlertView"));
    EXPECT_FALSE(Drive::find("push13"));
    EXPECT_TRUE(call(GameGlobal().serverTime + 60));
    client.tap("AlertView/是");
    EXPECT_TRUE(Drive::find("push13")) << "he may be refused";
    // Accepting leaves the sign in place, and the arrival on the other map takes it away, well
    // before the 60 seconds are over.
    Dispatcher::dispatchEvent(EventType::MAP_TRANSFER_SUCC);
    client.seconds(1);
    EXPECT_FALSE(Drive::find("push13"));
}

TEST_F(Bag, TheSoulOfAGarmentIsOfferedWhileThatHasStarsLeft) {
    constexpr int kSoul = 2474004;
    update({stack(1, kSoul, 1, 1)});
    const GoodsModel& soul = *bag.getBagGoodsById(1);
    // The garment is looked up from the soul, so the test follows the config. The soul is offered
    // before the garment is owned and at level 2, and at level 3 no longer.
    const int garment = gameconfig::fashions_stone[kSoul]->fashions;
    EXPECT_TRUE(BagModel::isOffered(soul));
    client.receive(m_clothespress_update_toc{.list = {{.type_id = garment, .fashion_level = 2}}});
    EXPECT_TRUE(BagModel::isOffered(soul));
    client.receive(m_clothespress_update_toc{.list = {{.type_id = garment, .fashion_level = 3}}});
    EXPECT_FALSE(BagModel::isOffered(soul));
}

TEST_F(Bag, TenStarsMakeAStage) {
    // A full ten is the tenth star of its own stage and does not open the next: 10 is stage 0 with
    // 10 stars, 11 is stage 1 with one. Level 0 is the one case without a star.
    for (const auto& [level, stage, star] : {std::tuple{0, 0, 0}, {1, 0, 1}, {10, 0, 10}, {11, 1, 1}, {20, 1, 10}}) {
        EXPECT_EQ(GoodsModel::starsOf(level).stage, stage) << level;
        EXPECT_EQ(GoodsModel::starsOf(level).star, star) << level;
    }
}

}  // namespace
