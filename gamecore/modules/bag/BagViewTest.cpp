#include "engine/drive/Drive.h"
#include "engine/input/Keys.h"
#include "gameconfig/equipExchange.h"
#include "gameconfig/equipRecycle.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/Recycling.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/UIButton.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/mission.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPotion = 601011, kSword = 1011003, kWeakSword = 1011001, kBetterSword = 1011004, kBox = 29900101,
              kPlainNecklace = 1030001;

struct BagWindow : testing::Test {
    BagWindow() {
        DataGlobal().myCategory = 1;
        bag.setBagGrid({{1, 30}});
        client.receive(m_goods_inbag_list_toc{.bagid = 1, .goods = {stack(1, kPotion, 7, 1), stack(2, kSword, 1, 2)}});
    }
    static p_goods stack(int64_t id, int type, int num, int position) {
        return {.id = id, .typeid_ = type, .num = num, .bagid = 1, .position = position, .name = "x"};
    }
    void play(const std::string& line) { client.play(line); }
    void open() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
        client.frames(30);
    }

    TestClient client{inGame()};
    BagModel& bag = BagModel::getInstance();
};

TEST_F(BagWindow, AThingIsCarriedToAnotherOpenCell) {
    open();
    play("drag BagView/cell1 172 0 0.3");
    const auto moved = client.allSent<m_goods_swap_tos>();
    ASSERT_EQ(moved.size(), 1u);
    EXPECT_EQ(moved[0].id1, 1);
    EXPECT_EQ(moved[0].position2, 3);
    play("drag BagView/cell1 0 -258 0.3");  // locked
    play("drag BagView/cell1 10 0 0.3");    // its own
    play("drag BagView/cell1 172 0");       // a quick one scrolls
    EXPECT_EQ(client.allSent<m_goods_swap_tos>().size(), 0u);
}

TEST_F(BagWindow, ASlowTapShowsAThingLikeAQuickOne) {
    open();
    const Node* cell = Drive::find("BagView/cell1");
    const Vec2 at = cell->toScreen()(cell->getBox().center());
    Touches::down(0, at);
    client.seconds(0.4);  // lifted, but carried nowhere
    Touches::up(0, at + Vec2{2, 1});
    client.frames();
    EXPECT_TRUE(Drive::find("GoodsTip"));
}

TEST_F(BagWindow, WhatTakesThePlaceOfACarriedThingStaysWhereItIs) {
    open();
    const Node* cell = Drive::find("BagView/cell1");
    const Vec2 from = cell->toScreen()(cell->getBox().center()), to = from + Vec2{172, 0};
    Touches::down(0, from);
    client.seconds(0.4);
    bag.removeGoods(1);  // medicine that was taken by itself
    bag.addGoods(stack(99, kSword, 1, 1), {.quiet = true});
    client.frames();
    Touches::move(0, to);
    client.frames();
    Touches::up(0, to);
    EXPECT_TRUE(client.allSent<m_goods_swap_tos>().empty());
}

TEST_F(BagWindow, ALockedCellOffersToOpenAllUpToIt) {
    open();
    for (int i = 0; i < 2; ++i) {  // the second time before the answer
        play("tap BagView/cell35");
        play("tap \"AlertView/确 定\"");
    }
    const auto asked = client.allSent<m_item_extend_bag_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].extend_num, 5);
    client.receive(m_item_extend_bag_toc{.grid_number = 35});
    client.frames();
    play("tap BagView/cell36");
    play("tap \"AlertView/确 定\"");
    EXPECT_EQ(client.allSent<m_item_extend_bag_tos>().at(0).extend_num, 1);
    client.receive(m_item_extend_bag_toc{.grid_number = 36});
    client.frames();
    play("tap BagView/cell38");
    client.receive(m_item_extend_bag_toc{.grid_number = 46});  // he has risen
    play("tap \"AlertView/确 定\"");
    EXPECT_TRUE(client.allSent<m_item_extend_bag_tos>().empty()) << "it is open already";
}

TEST_F(BagWindow, RemindsOfTheLastTenCellsAndOfMissingMedicine) {
    LayerManager().windowLayer->addChild(make<MainUIPushView>());
    std::vector<p_goods> more;
    for (int i = 3; i <= 19; ++i) more.push_back(stack(i, 20000701, 1, i));
    client.receive(m_goods_update_toc{.goods = more});
    EXPECT_FALSE(Drive::find("push4"));
    client.receive(m_goods_update_toc{.goods = {stack(20, 24000101, 1, 20)}});
    EXPECT_TRUE(Drive::find("push4")) << "ten are left";
    myRole().attr.level = 50;
    client.receive(m_goods_destroy_toc{.succ = true, .id = 20});
    EXPECT_FALSE(Drive::find("push4"));
    EXPECT_TRUE(Drive::find("push5"));
    myRole().attr.level = 49;
    client.receive(m_goods_update_toc{.goods = {stack(19, 20000701, 2, 19)}});
    EXPECT_FALSE(Drive::find("push5")) << "another role, which is too young for it";
    myRole().attr.level = 50;
    client.receive(m_goods_update_toc{.goods = {stack(19, 20000701, 1, 19)}});
    EXPECT_TRUE(Drive::find("push5"));
    client.receive(m_goods_update_toc{.goods = {stack(21, 20500101, 1, 20)}});
    EXPECT_FALSE(Drive::find("push5")) << "the pack will do";
}

TEST_F(BagWindow, AFullOneSendsNobodyToTheRecyclerInVain) {
    LayerManager().windowLayer->addChild(make<MainUIPushView>());
    std::vector<p_goods> more;
    for (int i = 3; i <= 28; ++i) more.push_back(stack(i, 20000701, 1, i));
    client.receive(m_goods_update_toc{.goods = more});
    const auto recycles = [&](int level, std::optional<int> leftToday) {
        myRole().attr.level = level;
        if (leftToday) client.receive(m_equip_recycle_info_toc{.left_list = {{1, *leftToday}}});
        client.tap("push4");
        const bool isOpen = Drive::find("EquipRecycleView") != nullptr;
        EXPECT_NE(isOpen, Drive::find("BagView") != nullptr) << "there he can make room himself";
        PanelManager::clearView();
        client.frames(30);
        return isOpen;
    };
    p_goods worn = stack(40, kBetterSword, 1, 0);
    worn.bagid = 0, worn.loadposition = 101;
    myRole().loadEquip(worn);
    EXPECT_TRUE(recycles(12, 5));
    EXPECT_FALSE(recycles(11, 5)) << "too young";
    EXPECT_FALSE(recycles(12, 0)) << "enough for today";
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    EXPECT_TRUE(recycles(12, {})) << "tomorrow";
}

TEST_F(BagWindow, OpeningItTwiceClosesIt) {
    open();
    EXPECT_TRUE(bag.bagViewOpened);
    open();
    EXPECT_FALSE(bag.bagViewOpened);
    EXPECT_FALSE(PanelManager::hasView());
}

TEST_F(BagWindow, AStackIsUsedWholeOrSplitByOne) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BATCH_USE_VIEW, ItemWindow{.id = 1});
    play("tap \"BatchUseOrSplitItemsView/使 用\"");
    EXPECT_EQ(client.allSent<m_item_use_tos>().at(0).usenum, 7);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPLIT_ITEMS_VIEW, ItemWindow{.id = 1});
    play("tap \"BatchUseOrSplitItemsView/拆 分\"");
    const auto split = client.allSent<m_goods_divide_tos>().at(0);
    EXPECT_EQ(split.num, 1);
    EXPECT_EQ(split.bagposition, 3);
}

TEST_F(BagWindow, ABoxGivesNothingBeforeAChoice) {
    client.receive(m_goods_update_toc{.goods = {stack(3, kBox, 3, 3)}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOXSELECT_VIEW, ItemWindow{.id = 3});
    client.frames(30);
    play("tap \"BoxSelectUseView/领 取\"");
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 0u);
    play("tap BoxSelectUseView/cell5/Sprite");
    play("tap \"BoxSelectUseView/领 取\"");
    const auto taken = client.allSent<m_item_use_tos>().at(0);
    EXPECT_EQ(taken.usenum, 3);
    EXPECT_EQ(taken.effect_ids, std::vector<int64_t>{24000101});
    EXPECT_FALSE(PanelManager::hasView());
}

TEST_F(BagWindow, WhatIsBetterIsPutOnByItselfWhileTheRoleIsYoung) {
    myRole().attr.level = 30;
    client.receive(m_goods_update_toc{.goods = {stack(4, kBetterSword, 1, 4)}});
    client.seconds(0.5);
    ASSERT_TRUE(Drive::find("QuickUsePanel4"));
    client.frames(540);
    EXPECT_EQ(client.allSent<m_equip_load_tos>().at(0).equipid, 4);
    EXPECT_FALSE(Drive::find("QuickUsePanel4"));

    client.receive(m_goods_update_toc{.goods = {stack(5, 1011005, 1, 5)}});
    client.seconds(0.5);
    EXPECT_FALSE(Drive::find("QuickUsePanel5")) << "he may not wear it yet";
    client.receive(m_role2_levelup_toc{.level = 40});
    client.seconds(1);
    EXPECT_FALSE(Drive::find("QuickUsePanel5")) << "his new level is alone on the screen at first";
    client.seconds(2);
    ASSERT_TRUE(Drive::find("QuickUsePanel5"));
    client.receive(m_goods_destroy_toc{.succ = true, .id = 5});
    client.frames();
    EXPECT_FALSE(Drive::find("QuickUsePanel5")) << "it left the bag";

    client.receive(m_goods_update_toc{.goods = {stack(7, kBetterSword, 1, 5)}});
    client.seconds(0.5);
    Node* talk = LayerManager().topLayer->addChild(make<TalkLayer>(10000203, "…"));
    client.seconds(10);
    EXPECT_TRUE(client.allSent<m_equip_load_tos>().empty()) << "behind somebody's words he would not see it";
    talk->removeSelf();
    client.seconds(10);
    EXPECT_EQ(client.allSent<m_equip_load_tos>().at(0).equipid, 7);

    myRole().base.status = 1;
    client.receive(m_goods_update_toc{.goods = {stack(6, kBetterSword, 1, 5)}});
    client.seconds(10);
    EXPECT_TRUE(Drive::find("QuickUsePanel6")) << "the dead put nothing on";
    EXPECT_TRUE(client.allSent<m_equip_load_tos>().empty());
}

TEST_F(BagWindow, NeitherGainsNorWordsBeginTheCountdownAnew) {
    myRole().attr.level = 30;
    client.receive(m_goods_update_toc{.goods = {stack(4, kBetterSword, 1, 4)}});
    client.seconds(0.5);
    for (int beast = 1; beast <= 5; ++beast) {  // each is a good part of a level
        client.receive(m_role2_levelup_toc{
            .level = 30, .exp = myRole().attr.exp + 100, .next_level_exp = 1000, .total_add_exp = 100});
        client.seconds(1);
        EXPECT_TRUE(Drive::find("QuickUsePanel4")) << beast;
    }
    Node* talk = LayerManager().topLayer->addChild(make<TalkLayer>(10000203, "…"));
    client.seconds(3);
    EXPECT_TRUE(client.allSent<m_equip_load_tos>().empty());
    talk->removeSelf();
    client.seconds(5);
    EXPECT_EQ(client.allSent<m_equip_load_tos>().size(), 1u);
}

TEST_F(BagWindow, WhileHeFightsABossOnlyNewGearIsOffered) {
    constexpr int kDouble = 20300103, kSeal = 1640002, kBoss = 51002301;
    myRole().attr.level = 30;
    const auto isShown = [](const char* card) {
        const Node* node = Drive::find(card);
        return node && node->isShown();
    };
    client.receive(m_goods_update_toc{.goods = {stack(4, kDouble, 1, 4)}});
    client.seconds(0.5);
    EXPECT_TRUE(isShown("QuickUsePanel4"));
    ElementsManager::lockTarget(
        ElementsManager::addMonster({.monsterid = 7, .typeid_ = kBoss, .hp = 100, .max_hp = 100}));
    client.seconds(0.5);
    EXPECT_FALSE(isShown("QuickUsePanel4"));
    client.receive(m_goods_update_toc{.goods = {stack(5, kSeal, 1, 5)}});
    client.seconds(0.5);
    EXPECT_TRUE(isShown("QuickUsePanel5"));
    client.seconds(10);
    EXPECT_EQ(client.allSent<m_equip_load_tos>().at(0).equipid, 5) << "seals and feathers put themselves on, too";
    ElementsManager::removeMonster(7);
    client.seconds(0.5);
    EXPECT_TRUE(isShown("QuickUsePanel4"));
}

TEST_F(BagWindow, NoOfferLiesOnAWindowNorComesInAContest) {
    constexpr int kDouble = 20300103, kDuel = 300004;
    myRole().attr.level = 30;
    client.receive(m_goods_update_toc{.goods = {stack(4, kDouble, 1, 4)}});
    const auto isOffered = [&] {
        client.seconds(0.5);
        return Drive::find("QuickUsePanel4") != nullptr;
    };
    EXPECT_TRUE(isOffered());
    client.open("ChangeNameView");
    EXPECT_FALSE(isOffered()) << "it would lie on its buttons";
    PanelManager::clearView();
    EXPECT_TRUE(isOffered());
    const int map = std::exchange(GameGlobal().map.mapId, kDuel);
    EXPECT_FALSE(isOffered());
    GameGlobal().map.mapId = map;
    EXPECT_TRUE(isOffered());
}

TEST_F(BagWindow, WhatMakesHimATenthStrongerIsSoonOfferedAgain) {
    constexpr int kGrownUp = 85;  // nothing is put on by itself any more
    myRole().attr.level = kGrownUp;
    const int gain = gameconfig::itemVO[kBetterSword]->combatPower;
    client.receive(m_goods_update_toc{.goods = {stack(4, kBetterSword, 1, 4)}});
    client.seconds(0.5);
    for (const int times : {10, 11}) {
        myRole().fight.combat_power = gain * times;
        client.tap("QuickUsePanel4/closeBtn");
        client.seconds(20);
        EXPECT_FALSE(Drive::find("QuickUsePanel4")) << "he has just waved it away";
        bool isBack = false;
        for (int i = 0; i < 40 && !isBack; ++i) client.seconds(1), isBack = Drive::find("QuickUsePanel4");
        EXPECT_EQ(isBack, times == 10);
    }
}

TEST_F(BagWindow, WhatHeKeptForHisRebirthIsOfferedAfterIt) {
    constexpr int kReborn = 1011010;
    myRole().attr.level = 85;
    client.receive(m_goods_update_toc{.goods = {stack(4, kReborn, 1, 4)}});
    client.seconds(120);
    EXPECT_FALSE(Drive::find("QuickUsePanel4"));
    myRole().attr.grade = 1;
    bool comes = false;
    for (int i = 0; i < 70 && !comes; ++i) client.seconds(1), comes = Drive::find("QuickUsePanel4");
    EXPECT_TRUE(comes);
}

TEST_F(BagWindow, ASwordThatComesChangesNothingInWhatHeChooses) {
    constexpr int kGift = 2060039;
    myRole().attr.level = 30;
    client.receive(m_goods_update_toc{.goods = {stack(4, kGift, 5, 4)}});
    client.seconds(0.5);
    client.tap("QuickUsePanel4/number");
    ASSERT_TRUE(TextInput::isActive());
    client.receive(m_goods_update_toc{.goods = {stack(5, kBetterSword, 1, 5)}});
    client.seconds(25);
    EXPECT_TRUE(TextInput::isActive()) << "he is writing how many";
    TextInput::stop();
    client.tap("QuickUsePanel4/minus");
    client.seconds(10);
    EXPECT_EQ(client.sent<m_equip_load_tos>().equipid, 5);
    client.receive(m_goods_update_toc{.goods = {stack(5, kBetterSword, 0, 5)}});
    client.seconds(1);
    client.tap("QuickUsePanel4/useBtn");
    EXPECT_EQ(client.sent<m_item_use_tos>().usenum, 4);
}

TEST_F(BagWindow, NoOfferLiesThereForLongNorOnAButton) {
    constexpr int kDouble = 20300103;
    myRole().attr.level = 80;
    const auto offer = [&](int64_t id) {
        client.receive(m_goods_update_toc{.goods = {stack(id, kDouble, 1, int(id))}});
        client.seconds(0.5);
        return Drive::find("QuickUsePanel" + std::to_string(id));
    };
    const Node* card = offer(4);
    ASSERT_TRUE(card);
    const Rect there = card->toScreen().box(card->getBox());
    client.seconds(21);
    EXPECT_FALSE(Drive::find("QuickUsePanel4")) << "also when no other one waits";

    UIButton* go =
        LayerManager().uiLayer->addChild(make<UIButton>(UIButton::Options{.size = {108, 42}}),
                                         LayerManager().uiLayer->fromScreen({there.right() - 60, there.center().y}));
    go->onClick([] {});
    card = offer(5);
    ASSERT_TRUE(card);
    EXPECT_FALSE(card->toScreen().box(card->getBox()).intersects(go->toScreen().box(go->getBox())));
    go->removeSelf();
}

TEST_F(BagWindow, TheGreatestGiftsAreTakenAndOffered) {
    constexpr int kPill = 22800101, kBrick = 21000212, kRing = 1210001;
    myRole().attr.level = 80;
    client.receive(m_goods_update_toc{.goods = {stack(4, kBrick, 30, 4), stack(5, kPill, 52, 5)}});
    client.seconds(0.5);
    const auto used = client.allSent<m_item_use_tos>();
    ASSERT_EQ(used.size(), 1u);
    EXPECT_EQ(std::pair(used[0].itemid, used[0].usenum), std::pair(int64_t(4), 30)) << "money needs no question";
    client.tap("QuickUsePanel5/useBtn");
    EXPECT_EQ(client.sent<m_item_use_tos>().usenum, 52);
    client.receive(m_goods_update_toc{.goods = {stack(6, kRing, 1, 6)}});
    client.seconds(0.5);
    client.tap("QuickUsePanel6/useBtn");
    client.frames(5);
    EXPECT_TRUE(Drive::find("SpecialRingPanel")) << "where it is activated";
    PanelManager::clearView();
    std::set<std::string> offered;
    for (int i = 0; i < 125; ++i, client.seconds(10))
        for (const char* panel : {"QuickUsePanel5", "QuickUsePanel6"})
            if (Drive::find(panel)) offered.insert(panel);
    EXPECT_EQ(offered.size(), 2u) << "they still lie there, and take turns";
}

TEST_F(BagWindow, LearningFasterIsOfferedUntilSomethingOfTheKindIsAtWork) {
    constexpr int kDouble = 20300103, kKind = 20, kBuffs = 66;
    myRole().attr.level = 30;
    client.receive(m_goods_update_toc{.goods = {stack(4, kDouble, 2, 4)}});
    client.seconds(12);
    EXPECT_TRUE(client.allSent<m_item_use_tos>().empty()) << "its hour begins when he likes";
    EXPECT_TRUE(Drive::find("QuickUsePanel4"));
    const p_buff twice{.buff_type = kKind, .end_time = GameGlobal().serverTime + 60};
    client.receive(m_role2_attr_change_toc{.roleid = DataGlobal().myId,
                                           .changes = {{.change_type = kBuffs, .new_buffs = {twice}}}});
    client.receive(m_goods_update_toc{.goods = {stack(5, kDouble, 1, 5)}});
    client.seconds(0.5);
    EXPECT_FALSE(Drive::find("QuickUsePanel4")) << "a second one would take the place of the first";
    EXPECT_FALSE(Drive::find("QuickUsePanel5"));
}

TEST_F(BagWindow, WhatComesAmongDominatorGearIsNotOfferedAfterwards) {
    client.open("ZhuLingMainView");
    client.receive(m_goods_update_toc{.goods = {stack(4, 1011005, 1, 4)}});
    client.seconds(0.5);
    PanelManager::clearView();
    client.seconds(1);
    EXPECT_FALSE(Drive::find("QuickUsePanel4"));
}

TEST_F(BagWindow, OfTwoBetterPiecesTheWeakerIsNotPutOnLast) {
    myRole().attr.level = 45;
    client.receive(m_goods_update_toc{.goods = {stack(4, 1011005, 1, 4), stack(5, kBetterSword, 1, 5)}});
    client.seconds(0.5);
    ASSERT_TRUE(Drive::find("QuickUsePanel4") && !Drive::find("QuickUsePanel5")) << "one at a time";
    client.seconds(9);
    EXPECT_EQ(client.sent<m_equip_load_tos>().equipid, 4);
    EXPECT_TRUE(client.allSent<m_equip_load_tos>().empty()) << "both were due at once";

    client.receive(m_goods_update_toc{.goods = {stack(6, kBetterSword, 1, 6)}});
    client.seconds(9);
    ASSERT_TRUE(Drive::find("QuickUsePanel6"));
    p_goods worn = stack(4, 1011005, 1, 0);
    worn.bagid = 0, worn.loadposition = 101;
    client.receive(m_equip_load_toc{.succ = true, .equip1 = worn, .equip2 = {.id = 4, .bagid = 1}});
    EXPECT_FALSE(Drive::find("QuickUsePanel6"));
}

TEST_F(BagWindow, WhatWaitedForAWindowIsOfferedOnlyWhileItIsBetter) {
    client.open("ChangeNameView");
    client.receive(m_goods_update_toc{.goods = {stack(4, kBetterSword, 1, 4), stack(5, 1011005, 1, 5)}});
    client.seconds(1);
    p_goods worn = stack(5, 1011005, 1, 0);
    worn.bagid = 0, worn.loadposition = 101;
    client.receive(m_equip_load_toc{.succ = true, .equip1 = worn, .equip2 = {.id = 5, .bagid = 1}});
    PanelManager::clearView();
    client.seconds(1);
    EXPECT_FALSE(Drive::find("QuickUsePanel4"));
}

TEST_F(BagWindow, RecyclingLeavesWhatIsOfUseAndMindsTheDay) {
    p_goods worn = stack(9, kSword, 1, 0);
    worn.bagid = 0, worn.loadposition = 101;
    myRole().loadEquip(worn);
    p_goods deified = stack(6, kWeakSword, 1, 6), withGem = stack(7, kWeakSword, 1, 7),
            rinsed = stack(11, kWeakSword, 1, 11);
    deified.shenhua_level = 1;
    rinsed.alchemist_prop_list = {{100, 2, 0}};
    withGem.baoshi_list = {{1, 5}};
    client.receive(m_goods_update_toc{.goods = {stack(4, kWeakSword, 1, 4), stack(5, kBetterSword, 1, 5), deified,
                                                withGem, stack(8, kWeakSword, 1, 8), rinsed}});
    using Ids = std::vector<int64_t>;
    EXPECT_EQ(Recycling::getRoleRecycleList().ids, (Ids{2, 4, 8}));
    EXPECT_EQ(Recycling::getRecycleNum(1, 1, 0).ids, (Ids{2, 4, 5, 7, 8}));
    EXPECT_EQ(Recycling::getRecycleNum(2, 1, 0).num(), 0);
    client.receive(m_goods_update_toc{.goods = {stack(10, kPlainNecklace, 1, 10)}});
    EXPECT_EQ(Recycling::getRecycleNum(1, 1, 0).ids, (Ids{2, 4, 5, 7, 8, 10})) << "for everybody";
    EXPECT_EQ(Recycling::getRecycleNum(2, 1, 0).num(), 0);
    client.receive(m_goods_update_toc{.goods = {stack(10, kPlainNecklace, 0, 10)}});
    client.receive(m_equip_recycle_info_toc{.left_list = {{1, 2}}});
    EXPECT_EQ(Recycling::getRoleRecycleList().ids, (Ids{2, 4})) << "two a day";
    EXPECT_EQ(Recycling::getAllRecycle().ids, (Ids{2, 4, 5, 7, 8})) << "all that can ever go";

    GameGlobal().isMerge = true;
    EXPECT_TRUE(Recycling::isOpen(5));
    GameGlobal().isMerge = false;
    GameGlobal().serverTime = GameGlobal().openedTime;
    EXPECT_TRUE(Recycling::isOpen(1));
    EXPECT_FALSE(Recycling::isOpen(2));
}

TEST_F(BagWindow, WhatTheForgeWouldGiveBackIsNotBurntUnasked) {
    p_goods graded = stack(4, kWeakSword, 1, 4), worn = stack(9, kSword, 1, 0);
    myRole().attr.level = 80;
    graded.tipin_level = 3;
    worn.bagid = 0, worn.loadposition = 101;
    myRole().loadEquip(worn);
    client.receive(m_goods_update_toc{.goods = {graded}});
    client.open("EquipRecycleView");
    client.tap("EquipRecycleView/band1");
    EXPECT_FALSE(Drive::find("RecyleCanGetExpView"));
    client.tap("AlertView/取 消");
    EXPECT_FALSE(Drive::find("RecyleCanGetExpView"));
    client.tap("EquipRecycleView/band1");
    client.tap("AlertView/确 定");
    EXPECT_TRUE(Drive::find("RecyleCanGetExpView"));
}

TEST_F(BagWindow, RepairsWhereTheDamageIs) {
    p_goods worn = stack(9, kSword, 1, 0);
    worn.bagid = 0, worn.loadposition = 101, worn.current_endurance = 10, worn.endurance = 30;
    myRole().loadEquip(worn);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_MAINTAIN_VIEW, kOpen);
    client.frames(30);
    play("tap \"MaintainEquipView/修 理\"");
    EXPECT_EQ(client.allSent<m_equip_fix_tos>().size(), 0u) << "nothing is chosen";
    play("tap MaintainEquipView/一键修理");
    const auto asked = client.allSent<m_equip_fix_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_TRUE(asked[0].fix_type);
}

TEST_F(BagWindow, WhatLeavesTheBagMeanwhileIsNeitherRepairedNorRecycled) {
    p_goods damaged = stack(4, kWeakSword, 1, 4);
    damaged.current_endurance = 1, damaged.endurance = 30;
    client.receive(m_goods_update_toc{.goods = {damaged, stack(5, kWeakSword, 1, 5)}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_MAINTAIN_VIEW, kOpen);
    client.frames(30);
    client.tap("MaintainEquipView/cell1");
    client.receive(m_goods_destroy_toc{.succ = true, .id = 4});
    client.tap("MaintainEquipView/修 理");
    EXPECT_TRUE(client.allSent<m_equip_fix_tos>().empty()) << "no id means all of them";

    const RecycleList list = Recycling::getRecycleNum(1, 1, 0);
    client.receive(m_goods_destroy_toc{.succ = true, .id = 5});
    client.receive(m_goods_update_toc{.goods = {stack(6, kWeakSword, 1, 5)}});
    EXPECT_EQ(list.idsInBag(), std::vector<int64_t>{2});
}

TEST_F(BagWindow, TheRecycleWindowFollowsWhatMayStillGoToday) {
    client.receive(m_goods_update_toc{.goods = {stack(4, kWeakSword, 1, 4), stack(5, kWeakSword, 1, 5)}});
    client.receive(m_equip_load_toc{.succ = true, .equip1 = [] {
                                        p_goods worn = stack(9, kBetterSword, 1, 0);
                                        worn.bagid = 0, worn.loadposition = 101;
                                        return worn;
                                    }()});
    myRole().attr.level = 80;
    client.open("EquipRecycleView");
    EXPECT_TRUE(Drive::find("EquipRecycleView/回收角色装备（3）"));
    client.receive(m_equip_recycle_info_toc{.left_list = {{1, 1}}});
    EXPECT_TRUE(Drive::find("EquipRecycleView/回收角色装备（1）"));
    const auto reads = [&](const char* text) {
        return client.tree("EquipRecycleView").find(text) != std::string::npos;
    };
    const std::string all =
        std::to_string(gameconfig::equipRecycle[kSword]->exp + 2 * gameconfig::equipRecycle[kWeakSword]->exp) + "经验";
    EXPECT_TRUE(reads(all.c_str())) << "of all, whatever goes today";
    EXPECT_FALSE(reads("今日可回收数量已用完"));
    client.receive(m_equip_recycle_info_toc{.left_list = {{1, 0}}});
    EXPECT_TRUE(reads(all.c_str()) && reads("今日可回收数量已用完"));
    EXPECT_TRUE(Drive::find("EquipRecycleView/回收角色装备（0）")->isGrey());
    client.tap("EquipRecycleView/回收角色装备（0）");
    client.seconds(1);
    EXPECT_TRUE(Drive::find("alertLayer/今日可回收数量已用完")) << "there are three";
    client.tap("EquipRecycleView/band1");
    client.allSent<m_equip_recycle_do_tos>();
    client.tap("RecyleCanGetExpView/recycleBtn");
    EXPECT_TRUE(client.allSent<m_equip_recycle_do_tos>().empty());
    client.tap("RecyleCanGetExpView/closeBtn");

    client.allSent<m_equip_recycle_info_tos>();
    client.receive(m_equip_recycle_do_toc{.equip_list = {kWeakSword}});
    client.sent<m_equip_recycle_info_tos>();
    client.receive(m_equip_recycle_do_toc{.is_full = true});
    EXPECT_TRUE(client.allSent<m_equip_recycle_info_tos>().empty()) << "nothing went";

    const auto totals = [&] { return reads("0经验、0魂值"); };
    EXPECT_FALSE(totals());
    client.frames(30);
    client.tap("AlertView/确 定");  // although the store is full
    client.receive(m_equip_recycle_do_toc{.equip_list = {kWeakSword}});
    client.frames();
    EXPECT_TRUE(totals());
    client.tap("EquipRecycleView/closeBtn");
    client.seconds(4);
    client.receive(m_equip_recycle_do_toc{.equip_list = {kWeakSword}});
    EXPECT_TRUE(Drive::find("回收成功!")) << "the window has closed with the last of it";
}

TEST_F(BagWindow, PartsOfWingsAndMountsAreRecycledOnTheirOwn) {
    constexpr int kPart = 1530001, kQuest = 10000112;
    for (const auto& part : gameconfig::equipExchange.rows())
        EXPECT_TRUE(gameconfig::equipRecycle[part.item_id]) << part.item_id;
    myRole().attr.level = 20;
    client.receive(m_mission_list_toc{.list = {{.id = kQuest, .current_status = MissionConstant::STATUS_INDO}}});
    client.receive(m_goods_update_toc{.goods = {stack(4, kPart, 1, 4), stack(5, kPart, 1, 5)}});
    client.open("EquipRecycleView");
    EXPECT_TRUE(Drive::find("EquipRecycleView/回收进阶装备（2）"));
    client.receive(m_equip_recycle_info_toc{.left_list = {{100, 1}}});
    client.tap("EquipRecycleView/回收进阶装备（1）");
    client.tap("AlertView/确 定");  // he wears none yet
    EXPECT_TRUE(Drive::find("RecyleCanGetExpView/recycleBtn/GuideTip")) << "his quest asks for it";
    client.tap("RecyleCanGetExpView/recycleBtn");
    EXPECT_EQ(client.sent<m_equip_recycle_do_tos>().equipids, std::vector<int64_t>{4});
}

TEST_F(BagWindow, ANewNameCountsHoweverLateTheAnswerIs) {
    client.open("ChangeNameView");
    client.type("ChangeNameView/name", " 萧炎 ");
    client.tap("ChangeNameView/确 定");
    EXPECT_EQ(client.sent<m_role2_rename_tos>().new_name, "萧炎");
    client.tap("ChangeNameView/取 消");
    client.open("ChangeNameView");
    client.type("ChangeNameView/name", "药尘");
    client.tap("ChangeNameView/确 定");
    client.receive(m_role2_rename_toc{.succ = true});
    EXPECT_EQ(myRole().attr.role_name, "萧炎");
    client.receive(m_role2_rename_toc{.succ = false, .reason = "改名冷却中"});
    EXPECT_EQ(myRole().attr.role_name, "萧炎") << "the second wish was refused";
}

TEST_F(BagWindow, AChoiceCountsOnlyWhatTheBoxOffers) {
    constexpr int kThree = 29900203;
    const auto open = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECTGIT_VIEW, ItemWindow{.id = 7, .typeid_ = kThree});
        client.frames(30);
    };
    open();
    EXPECT_FALSE(Drive::find("SelectgitView/entry4"));
    client.tap("SelectgitView/确认选择");
    EXPECT_TRUE(client.allSent<m_item_use_box_tos>().empty());
    client.tap("SelectgitView/entry2");
    client.tap("SelectgitView/确认选择");
    EXPECT_EQ(client.sent<m_item_use_box_tos>().index, 2);
    EXPECT_FALSE(Drive::find("SelectgitView"));
    open();
    client.tap("SelectgitView/确认选择");
    EXPECT_EQ(client.sent<m_item_use_box_tos>().index, 2) << "as last time";
    RoleEntry(DataGlobal().myId + 1);
    open();
    client.tap("SelectgitView/确认选择");
    EXPECT_TRUE(client.allSent<m_item_use_box_tos>().empty()) << "another role, maybe of another class";
}

TEST_F(BagWindow, APlayerIsFoundAndReached) {
    client.receive(m_goods_update_toc{.goods = {stack(8, 2450006, 1, 8)}});
    Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, int64_t{8});
    client.frames(30);
    client.type("ToFindPlayerView/name", myRole().attr.role_name);
    client.tap("ToFindPlayerView/确 定");
    EXPECT_TRUE(client.allSent<m_item_trace_tos>().empty()) << "not himself";
    client.type("ToFindPlayerView/name", "萧炎");
    client.tap("ToFindPlayerView/确 定");
    EXPECT_EQ(client.sent<m_item_trace_tos>().goods_id, 8);
    client.receive(m_item_trace_toc{
        .succ = true, .target_name = "萧炎", .target_mapid = kCity, .target_tx = 99, .target_ty = 104});
    client.frames(30);
    client.tap("AlertView/确 定");
    client.seconds(1);
    EXPECT_FALSE(client.allSent<m_move_walk_path_tos>().empty()) << "he is on his way";
}

}  // namespace
