#include "engine/drive/Drive.h"
#include "gameconfig/baoshi.h"
#include "gameconfig/compose.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/modules/forge/ForgeBaseView.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/modules/forge/GemstoneView.h"
#include "gamecore/modules/forge/InheritView.h"
#include "gamecore/modules/forge/JewelerView.h"
#include "gamecore/modules/forge/SmeltView.h"
#include "gamecore/modules/gemstone/GemstoneEvents.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/forge.h"
#include "proto/mission.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kSword = 1011018;  // of rebirth 15

struct Forge : testing::Test {
    Forge() {
        myRole().attr.level = 70;
        DataGlobal().myCategory = myRole().attr.category = 1;
        bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    }
    GoodsModel& wear(int slot, int type, int grade = 0) {
        myRole().loadEquip(
            {.id = slot, .typeid_ = type, .num = 1, .loadposition = slot, .type = slot, .tipin_level = grade});
        return *myRole().getEquipsByLoadPosition(slot);
    }
    p_goods put(int64_t id, int type, int num = 1) {
        const p_goods g{.id = id, .typeid_ = type, .num = num, .bagid = 1, .position = int32_t(id)};
        bag.addGoods(g, {.quiet = true});
        return g;
    }
    TestClient client;
    ForgeModel& model = ForgeModel::getInstance();
    BagModel& bag = BagModel::getInstance();
};

TEST_F(Forge, SlotsGoAsFarAsTheRolesLevel) {
    struct Case {
        int role, cap;
    };
    for (const auto& [role, cap] : {Case{1, 1}, {39, 3}, {70, 7}, {200, 20}}) {
        EXPECT_EQ(ForgeModel::getSlotCanLv(ForgeModel::Strengthen, 101, role), cap) << role;
        EXPECT_EQ(ForgeModel::getSlotCanLv(ForgeModel::Sublimation, 110, role), cap) << role;
    }
}

TEST_F(Forge, OffersTheLowestSlotThatCanGrow) {
    EXPECT_EQ(model.getCanUpgradeMinLvSlotIndex(ForgeModel::Strengthen), 1);
    const auto next = [&](std::initializer_list<int> levels) {  // by place in the window
        std::vector<p_slot_foster> slots;
        for (const int level : levels)
            slots.push_back({.slot = ForgeModel::getSlotByIndex(int(slots.size()) + 1), .reinforce_lv = level});
        model.setSlotData(slots);
        return model.getCanUpgradeMinLvSlotIndex(ForgeModel::Strengthen);
    };
    EXPECT_EQ(next({7, 7, 7, 7, 7, 7, 7, 7, 7, 7}), 1) << "all at their cap";
    EXPECT_EQ(next({4, 1, 2, 4, 4, 4, 4, 4, 4, 4}), 2) << "visited after 3, but lower";
    EXPECT_EQ(next({4, 3, 3, 4, 4, 4, 4, 4, 4, 4}), 3) << "one column after the other";
}

TEST_F(Forge, WhatIsWornHearsThatItsSlotGrew) {
    const GoodsModel& sword = wear(101, kSword);
    Scope scope;
    int told = 0, grown = 0;
    const_cast<GoodsModel&>(sword).registerModelChanged(scope, &GoodsModel::p_goods, [&] { ++told; });
    Dispatcher::addEventListener(scope, EventType::EQUIP_SLOT_UPDATE_SINGLE, [&](const p_slot_foster&) { ++grown; });
    client.receive(m_equip_slot_foster_toc{.is_succ = true, .type = 1, .data = p_slot_foster{101, 5, 0, 1200, 0}});
    EXPECT_EQ(told, 1);
    EXPECT_EQ(grown, 1);
    EXPECT_EQ(sword.getSlotLevels().reinforce, 5);
    EXPECT_EQ(model.getPower(ForgeModel::Strengthen), 1200);
    client.receive(m_equip_slot_foster_toc{.type = 1});
    client.receive(m_equip_slot_foster_toc{.is_succ = true, .type = 1, .data = p_slot_foster{125, 9}});
    EXPECT_EQ(grown, 1);
}

TEST_F(Forge, GradeUpCountsTheTenPiecesOnTheBody) {
    for (int slot = 101; slot <= 110; ++slot) wear(slot, kSword, slot == 104 ? 2 : 3);
    wear(111, kSword);  // merit gear
    EXPECT_EQ(ForgeModel::getTiPinSuitLevel(), 2);
    EXPECT_EQ(ForgeModel::getTiPinEquipNumByLevel(3), 9);
    myRole().unloadEquip(104);
    EXPECT_EQ(ForgeModel::getTiPinSuitLevel(), 0);

    // somebody else's piece counts with what he has on
    GoodsModel other(p_goods{.id = 9, .typeid_ = kSword, .loadposition = 101, .tipin_level = 1});
    other.is_other_equip = true;
    for (int slot = 101; slot <= 110; ++slot)
        other.allEquips.push_back({.id = slot, .typeid_ = kSword, .loadposition = slot, .tipin_level = 1});
    GoodsTipText text(370);
    GoodsTip::writeSections(other, text);
    std::string words;
    const std::function<void(const Node&)> read = [&](const Node& node) {
        words += node.getText();
        for (const auto& child : node.getChildren()) read(*child);
    };
    read(text);
    EXPECT_NE(words.find("(10/"), words.npos) << words;
}

TEST_F(Forge, OnlyWornPiecesWaitForTheirMaterial) {
    const auto& row = *gameconfig::equipTipin[kSword];
    const GoodsModel& sword = wear(101, kSword);
    put(1, kSword);
    put(2, row.cost_id, row.num[0] - 1);
    EXPECT_FALSE(ForgeModel::hasCanTiPinEquip());
    put(3, row.cost_id);
    EXPECT_TRUE(ForgeModel::hasCanTiPinEquip());
    EXPECT_FALSE(ForgeModel::isCanTiPin(*bag.getBagGoodsById(1)));
    ASSERT_EQ(ForgeModel::getTiPinEnableEquips().size(), 2u);
    EXPECT_EQ(ForgeModel::getTiPinEnableEquips()[0], &sword);
    wear(101, kSword, row.tipin_level);
    EXPECT_EQ(ForgeModel::getEquipTiPinStatus(*myRole().getEquipsByLoadPosition(101)).status,
              ForgeModel::TiPinStatus::Top);
    EXPECT_FALSE(ForgeModel::hasCanTiPinEquip());
    EXPECT_FALSE(ForgeModel::hasEquipTiPinEnable());
}

TEST_F(Forge, AHurriedThumbGradesUpOnePiece) {
    for (const int slot : {101, 102}) wear(slot, kSword);
    put(1, gameconfig::equipTipin[kSword]->cost_id, 99);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = ForgeBaseView::TiPin});
    client.frames(2);
    client.tap("TiPinView/提 品");
    p_goods graded = myRole().getEquipsByLoadPosition(101)->p_goods;
    graded.tipin_level = 1;
    client.receive(m_tipin_upgrade_toc{.equip = graded});
    client.tap("TiPinView/提 品");
    EXPECT_EQ(client.allSent<m_tipin_upgrade_tos>().size(), 1u);
    client.seconds(1);
    client.tap("TiPinView/提 品");
    EXPECT_EQ(client.sent<m_tipin_upgrade_tos>().good_id, 102);
}

TEST_F(Forge, AHurriedThumbPaysForOneTryAtASlot) {
    for (const auto& [tab, button] :
         {std::pair{ForgeBaseView::Strengthening, "qianghuaBtn"}, {ForgeBaseView::Sublimation, "shenghuaBtn"}}) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = tab});
        client.frames(30);
        for (int tap = 0; tap < 2; ++tap) client.tap(button);
        EXPECT_EQ(client.allSent<m_equip_slot_foster_tos>().size(), 1u) << button;
        for (const char* tap : {"StrengthView/slot1", "StrengthView/slot1", button}) client.tap(tap);
        EXPECT_TRUE(client.allSent<m_equip_slot_foster_tos>().empty()) << button << ": the slot was chosen already";
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, kClose);
    }
}

TEST_F(Forge, RecipesTellHowManyTheBagAllows) {
    const auto& recipe = *gameconfig::compose4[801024];
    put(1, recipe.material1, recipe.num1 * 2 + 1);
    EXPECT_EQ(CastingView::countPossible(recipe), 2);
    for (const auto& title : CastingView::getTitles())
        for (const auto* row : CastingView::getRecipes(title)) EXPECT_TRUE(row->roleType == 0 || row->roleType == 1);
}

TEST_F(Forge, MakingIsGreyWhileSomethingLacks) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = ForgeBaseView::Casting});
    client.frames(2);
    const Node* page = PanelManager::getView<ForgeBaseView>()->getPage();
    const auto isGrey = [page] { return page->getChildByName("detail")->getChildByName("make")->isGrey(); };
    const composeRow& recipe = *CastingView::getRecipes(CastingView::getTitles().front()).front();
    EXPECT_TRUE(isGrey());
    int id = 0;
    for (const auto& [type, num] :
         {std::pair{recipe.material1, recipe.num1}, {recipe.material2, recipe.num2}, {recipe.material3, recipe.num3}})
        if (type && num) put(++id, type, num);
    client.frames(2);
    EXPECT_TRUE(isGrey()) << "no money yet";
    PlayerFacts::getInstance().setModel(&PlayerFacts::silver, int64_t(recipe.needSilver + recipe.needBindSilver));
    client.frames(2);
    EXPECT_FALSE(isGrey());
}

TEST_F(Forge, SocketsOpenWithMembership) {
    const int type = 1011003;  // one of its own, then for members 3, 5 and 7
    const int expected[] = {0, 3, 5, 7, -1};
    for (int i = 1; i <= 5; ++i) EXPECT_EQ(GemstoneView::getSocketLevel(type, i), expected[i - 1]) << i;
    p_goods sword{.id = 1, .typeid_ = type, .num = 1, .baoshi_list = {{1, 801014}}};
    EXPECT_EQ(GoodsModel(sword).getCanXiangQianPos(), 0);
    myRole().attr.super_vip_level = 5;
    EXPECT_EQ(GoodsModel(sword).getCanXiangQianPos(), 2);
    sword.baoshi_list.push_back({2, 801024});
    const auto totals = GemstoneView::getTotals(sword);
    ASSERT_EQ(totals.size(), 1u);
    EXPECT_EQ(totals[0].value, gameconfig::itemVO[801014]->attack + gameconfig::itemVO[801024]->attack);
}

TEST_F(Forge, RepliesAreToldAndKept) {
    struct Case {
        m_item_compose_toc reply;
        std::string said;
        int made;
    };
    int made = 0;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::ITEM_COMPOSE_SUCC, [&] { ++made; });
    const std::string gem(gameconfig::itemVO[801014]->name);
    for (const auto& [reply, said, count] :
         {Case{{.succ = true}, "恭喜，合成成功！", 1},
          {{}, "合成失败啦~~", 0},
          {{.err_code = 8, .compos_item = p_goods{.typeid_ = 801014}}, gem + "数量不足", 0},
          {{.err_code = 8, .reason = "今天不行"}, "今天不行", 0},
          {{.err_code = 987654}, "", 0}}) {
        client.seconds(5);  // what was said before is gone
        made = 0;
        const std::string before = client.tree();
        client.receive(reply);
        if (said.empty()) EXPECT_EQ(client.tree(), before);
        else EXPECT_NE(client.tree().find(said), std::string::npos) << said;
        EXPECT_EQ(made, count) << said;
    }
}

TEST_F(Forge, AGemThatLeftTheBagIsNotRecycled) {
    const int worth = gameconfig::itemVO[801014]->reserveField;
    put(1, 801014, 5);
    put(2, 801024, 1);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JEWELER_VIEW, kOpen);
    auto* window = PanelManager::getView<JewelerView>();
    ASSERT_TRUE(window);
    client.tap("JewelerView/gems/GoodsItem");
    EXPECT_EQ(window->getExpectedScore(), 5 * worth);
    client.tap("JewelerView/gems/GoodsItem[2]");
    bag.removeGoods(1);
    client.frames();
    EXPECT_EQ(window->getExpectedScore(), gameconfig::itemVO[801024]->reserveField);
    for (int i = 0; i < 2; ++i) client.tap("JewelerView/回 收");
    EXPECT_EQ(client.allSent<m_baoshi_recycle_tos>().size(), 1u);
}

TEST_F(Forge, SlotsThatGrewWhileTheLineWasCutAreShown) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, kOpen);
    client.frames();
    EXPECT_FALSE(Drive::find("ForgeBaseView/+4"));
    client.receive(m_equip_slot_foster_info_toc{.datas = {{.slot = 101, .reinforce_lv = 4}}});
    EXPECT_TRUE(Drive::find("ForgeBaseView/+4"));
}

TEST_F(Forge, ATooltipMayOutliveItsWindow) {
    put(1, 801014, 5);
    put(2, 1011003);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JEWELER_VIEW, kOpen);
    client.tap("JewelerView/gems/GoodsItem");
    client.tap("JewelerView/entries/GoodsItem");
    PanelManager::clearView();
    client.tap("GoodsTip/取消回收");

    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = ForgeBaseView::Gems});
    client.frames();
    client.tap("ForgeBaseView/equips/GoodsItem");
    client.tap("ForgeBaseView/gems/GoodsItem");
    PanelManager::clearView();
    client.tap("GoodsTip/镶嵌");
    const auto asked = client.sent<m_baoshi_up_tos>();
    EXPECT_EQ(std::tuple(asked.equip_id, asked.baoshi_id, asked.pos), std::tuple(2, 1, 1));
}

TEST_F(Forge, OnlyItsLikeIsSmeltedIntoAPiece) {
    constexpr int kOther = 1031013;
    const auto piece = [&](int64_t id, int type, int smelted, std::vector<p_gem> gems = {}) -> GoodsModel& {
        bag.addGoods({.id = id,
                      .typeid_ = type,
                      .num = 1,
                      .bagid = 1,
                      .position = int32_t(id),
                      .ronglian = smelted,
                      .baoshi_list = std::move(gems)},
                     {.quiet = true});
        return *bag.getBagGoodsById(id);
    };
    GoodsModel& target = piece(1, kSword, 2);
    EXPECT_EQ(SmeltView::whyNot(piece(2, kSword, 5)), "熔炼等级已满");
    EXPECT_EQ(SmeltView::whyNot(piece(3, kSword, 0, {{1, 801014}})), "请先将宝石卸下再放入");
    model.setSmeltTargetModel(&target);
    EXPECT_EQ(SmeltView::whyNot(piece(4, kOther, 0)), "请选择同部位同转生等级装备");
    EXPECT_EQ(SmeltView::whyNot(piece(5, kSword, 3)), "该装备比熔炼目标装备属性更高");
    EXPECT_EQ(SmeltView::whyNot(piece(6, kSword, 2)), "");
    EXPECT_GT(ForgeModel::getSmeltPower(target), 0);
    EXPECT_EQ(ForgeModel::getSmeltPower(piece(7, kSword, 0)), 0);
    model.setSmeltCostModel(bag.getBagGoodsById(6));
    bag.removeGoods(6);
    piece(8, kSword, 2);
    EXPECT_FALSE(model.getSmeltCostModel()) << "the next piece of its kind was not chosen";
    model.setSmeltCostModel(bag.getBagGoodsById(8));
    bag.removeGoods(1);
    EXPECT_FALSE(model.getSmeltTargetModel()) << "it left the bag";
    model.setSmeltTargetModel(bag.getBagGoodsById(4));
    EXPECT_FALSE(model.getSmeltCostModel()) << "chosen for another one";
    client.open("SmeltView");
    bag.updateGoods({.id = ForgeModel::getInstance().getSmeltTargetModel()->p_goods.id, .typeid_ = 9}, {});
    EXPECT_FALSE(model.getSmeltTargetModel()) << "nobody knows what the server made of it";
    Dispatcher::dispatchEvent(EventType::UPDATE_SMELT_VIEW);
    client.frames(2);
    client.tap("SmeltView/help");
    EXPECT_NE(client.tree().find("装备熔炼"), std::string::npos);
}

TEST_F(Forge, StrengthPassesOnlyFromAPieceThatIsThere) {
    InheritView page({900, 480});
    bag.addGoods({.id = 1, .typeid_ = kSword, .num = 1, .bagid = 1, .position = 1, .reinforce_result = 5},
                 {.quiet = true});
    page.pick(*bag.getBagGoodsById(1));
    bag.removeGoods(1);
    put(2, kSword);  // it takes the place of the other one
    page.pick(*bag.getBagGoodsById(2));
    EXPECT_TRUE(Drive::find("请选择已强化的装备作为源装备"));
}

TEST_F(Forge, StonesAreMadeAsLongAsThereIsMaterial) {
    put(1, 811001, 7);  // three make a better one
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GEMSTONE_VIEW_1, kOpen);
    client.frames(2);
    client.tap("GemstoneInlayPanel/plus");
    client.tap("GemstoneInlayPanel/plus");
    EXPECT_TRUE(Drive::find("材料不足"));
    client.tap("GemstoneInlayPanel/合 成");
    const auto asked = client.sent<m_item_compose_tos>();
    EXPECT_EQ(std::pair(asked.compose_id, asked.number), std::pair(811002, 2));
}

TEST_F(Forge, TheBeadGrowsWithCollectedSouls) {
    constexpr int kBead = GodStoneModel::kSealBead;
    const GodStoneModel& beads = GodStoneModel::getInstance();
    const auto first = beads.getCurLevelAndNextConfig(kBead);
    EXPECT_EQ(first.level, 0);
    EXPECT_EQ(first.item, first.nextItem) << "an empty place shows the first one";
    EXPECT_FALSE(beads.isNotice2(kBead));
    myRole().updateEquipUpgradeInfos({{kBead, 0, 1'000'000}});
    EXPECT_TRUE(beads.isNotice2(kBead));
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.seconds(6);  // reminders sleep while he arrives
    for (const int level : {29, 30}) {
        myRole().attr.level = level;
        Reminders::changed(kBead);
        EXPECT_EQ(bool(Drive::find("RemindView")), level == 30) << "it leads to the forge, which opens then";
        EXPECT_EQ(HudEntries::feature("forge").notice().shown, level == 30);
    }
    const int top = GodStoneModel::getMaxLevelByType(kBead);
    wear(kBead, 2830000 + top);
    EXPECT_EQ(beads.getCurLevelAndNextConfig(kBead).nextLevel, top);
    EXPECT_FALSE(beads.isNotice2(kBead));
}

TEST_F(Forge, WhoseQuestAsksForOneStrengtheningIsShownTheWayOutAfterIt) {
    constexpr int kQuest = 10000116;
    client.receive(m_mission_list_toc{
        .list = {{.id = kQuest, .current_status = 3, .listener_list = {{.type = 10, .value = 1, .need_num = 1}}}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, kOpen);
    client.frames(2);
    EXPECT_TRUE(Drive::find("qianghuaBtn/guideTip"));
    client.receive(
        m_equip_slot_foster_toc{.is_succ = true, .type = 1, .data = p_slot_foster{.slot = 101, .reinforce_lv = 1}});
    client.receive(m_mission_update_toc{.update_mission_list = {{.id = kQuest, .current_status = 4}}});
    client.frames(2);
    EXPECT_TRUE(Drive::find("点击关闭") && !Drive::find("qianghuaBtn/guideTip"));
}

TEST_F(Forge, OpensFromLevelThirtyAndStaysAtItsTab) {
    const auto open = [](int tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = tab});
        return PanelManager::getView<ForgeBaseView>();
    };
    myRole().attr.level = 29;
    EXPECT_FALSE(open(1));
    myRole().attr.level = 30;
    auto* window = open(ForgeBaseView::Gems);
    ASSERT_TRUE(window);
    client.frames(2);
    EXPECT_EQ(open(1)->getTabBar()->getSelectedIndex(), ForgeBaseView::Gems);
}

}  // namespace
