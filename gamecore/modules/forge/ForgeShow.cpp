// The forge's tabs, with a hero of rebirth 9 who has used it.
#include "gameconfig/compose.h"
#include "gameconfig/equipExchange.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/equipAdvance/EquipAdvanceEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/modules/forge/ForgeBaseView.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/modules/forge/GemstoneView.h"
#include "gamecore/modules/forge/InheritView.h"
#include "gamecore/modules/forge/JewelerView.h"
#include "gamecore/modules/forge/RestoreDialog.h"
#include "gamecore/modules/forge/SmeltView.h"
#include "gamecore/modules/gemstone/GemstoneEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

constexpr int kWorn[][2] = {{101, 1011018}, {102, 1021018}, {103, 1031017}, {104, 1041017}, {105, 1051017},
                            {106, 1061017}, {107, 1071017}, {108, 1081017}, {109, 1091017}};

p_goods piece(int64_t id, int type, int grade = 0) {
    const auto* item = gameconfig::itemVO[type];
    p_goods g{.id = id, .typeid_ = type, .num = 1, .tipin_level = grade};
    if (item) g.name = item->name;
    g.current_endurance = g.endurance = 100;
    return g;
}

template <class Add>
void addMaterials(const composeRow& r, Add add) {
    for (const auto& [type, num] : {std::pair{r.material1, r.num1}, {r.material2, r.num2}, {r.material3, r.num3}})
        if (type && num) add(type, 3 * num, std::vector<p_gem>());
}

void prepare() {
    DataGlobal().myCategory = 1;
    myRole().base = {.role_id = 77, .role_name = "慕容剑心无极", .sex = 1};
    myRole().attr = {.level = 80, .category = 1, .grade = 9, .skin = {.weapon = 1011018, .clothes = 1021018}};
    PlayerFacts& purse = PlayerFacts::getInstance();
    purse.level = 80, purse.silver = 5000000, purse.silver_bind = 300000, purse.gold = 500;
    std::vector<p_slot_foster> slots;
    for (const auto& [slot, type] : kWorn) {
        p_goods worn = piece(slot, type, slot == 101 ? 3 : 2 + slot * 5 % 9);
        worn.loadposition = worn.type = slot;
        myRole().loadEquip(worn);
        slots.push_back({slot, slot == 101 ? 8 : 3 + slot % 5, 2 + slot % 7, 3680 + slot, 1240 + slot});
    }
    ForgeModel::getInstance().setSlotData(slots);
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    const auto* row = gameconfig::equipTipin[1011018];
    int position = 0;
    const auto add = [&](int type, int num, std::vector<p_gem> gems = {}) {
        p_goods g = piece(1000 + ++position, type);
        g.num = num, g.bagid = BagModel::kBag, g.position = position, g.baoshi_list = std::move(gems);
        bag.addGoods(g, {.quiet = true});
    };
    add(1011012, 1, {{1, 801054}, {2, 804044}});
    add(1021010, 1), add(1031009, 1), add(1061004, 1);
    if (row) add(row->cost_id, 12);
    for (int kind = 1; kind <= 7; ++kind) add(800004 + kind * 1000 + (kind + 1) * 10, kind * 7);
    add(20000637, 13);
    for (const auto& title : CastingView::getTitles()) addMaterials(*CastingView::getRecipes(title).front(), add);
    myRole().updateEquipUpgradeInfos({{283, 6, 540}});
    p_goods bead = piece(283, 2830006);
    bead.loadposition = 283;
    myRole().loadEquip(bead);
    ExchangeShopModel::getInstance().setScore(ExchangeShopModel::JEMSTONE, 12345);
}
void open(int tab) {
    prepare();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = tab});
}

}  // namespace

SHOW_VIEW(ForgeStrength) { open(ForgeBaseView::Strengthening); }
SHOW_VIEW(ForgeSublimation) { open(ForgeBaseView::Sublimation); }
SHOW_VIEW(ForgeCasting) {
    open(ForgeBaseView::Casting);
    const composeRow& recipe = *CastingView::getRecipes(CastingView::getTitles().front()).front();
    BagModel::getInstance().addGoods({.id = 9,
                                      .typeid_ = recipe.material1,
                                      .num = recipe.num1,
                                      .bind = true,
                                      .bagid = BagModel::kBag,
                                      .position = 50},
                                     {.quiet = true});
}
SHOW_VIEW(ForgeSealBead) { open(ForgeBaseView::SealBead); }
SHOW_VIEW(ForgeGems) {
    open(ForgeBaseView::Gems);
    auto* window = PanelManager::getView<ForgeBaseView>();
    window->getTabBar()->onSetButtonSelected(ForgeBaseView::Gems);
    if (auto* page = dynamic_cast<GemstoneView*>(window->getPage()))
        page->choose(*BagModel::getInstance().getBagGoodsById(1001));
    ForgeModel::getInstance().boundGems = {1001, {2}};
    ForgeModel::getInstance().boundGemsTold();
}
SHOW_VIEW(ForgeTiPin) { open(ForgeBaseView::TiPin); }
SHOW_VIEW(ForgeTopSlot) {
    prepare();
    myRole().attr.level = 200;  // the highest that slots ask for
    std::vector<p_slot_foster> top;
    for (int slot = 101; slot <= 110; ++slot) top.push_back({slot, 20, 20, 9600, 19200});
    ForgeModel::getInstance().setSlotData(top);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, kOpen);
}
SHOW_VIEW(ForgeTopPiece) {
    prepare();
    for (const auto& [slot, type] : kWorn) {
        p_goods worn = piece(slot, type, gameconfig::equipTipin[type]->tipin_level);
        worn.loadposition = worn.type = slot;
        myRole().loadEquip(worn);
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = ForgeBaseView::TiPin});
}
SHOW_VIEW(ForgeRestore) {
    open(ForgeBaseView::TiPin);
    RestoreDialog::show(*myRole().getEquipsByLoadPosition(108));  // the first of the list
}
SHOW_VIEW(JewelerView) {
    prepare();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JEWELER_VIEW, kOpen);
    const auto gems = BagModel::getInstance().goods([](const GoodsModel& g) { return g.isGemstone(); });
    for (const size_t i : {0, 1, 3}) PanelManager::getView<JewelerView>()->toggle(gems[i]->p_goods.id);
}
SHOW_VIEW(EquipAdvanceView) {
    prepare();
    if (const auto* row = gameconfig::equipExchange[1530003])
        BagModel::getInstance().addGoods(
            {.id = 9, .typeid_ = row->need_item1, .num = row->num1 + 3, .bagid = BagModel::kBag, .position = 50},
            {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIPADVANCE_VIEW, EquipAdvanceWindow{{}, 1530003, 153});
}

template <class Page>
static Page* showPage(int tab) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FURNACE_VIEW, OpenClose{.index = tab});
    return dynamic_cast<Page*>(PanelManager::getView<UITabBasePanel>()->getPage());
}
SHOW_VIEW(SmeltView) {
    prepare();
    BagModel& bag = BagModel::getInstance();
    for (int64_t id = 1; id <= 4; ++id) {
        p_goods g = piece(id, id < 4 ? 1011014 : 1031013);
        g.bind = id == 2;
        g.bagid = 1, g.position = int32_t(20 + id), g.ronglian = id == 1 ? 1 : 0;
        bag.addGoods(g, {.quiet = true});
    }
    showPage<SmeltView>(1);
    ForgeModel::getInstance().setSmeltTargetModel(bag.getBagGoodsById(1));
    ForgeModel::getInstance().setSmeltCostModel(bag.getBagGoodsById(2));
    Dispatcher::dispatchEvent(EventType::UPDATE_SMELT_VIEW);
}
SHOW_VIEW(InheritView) {
    prepare();
    p_goods sword = myRole().getEquipsByLoadPosition(101)->p_goods;
    sword.reinforce_result = 12;
    myRole().loadEquip(sword);
    auto* page = showPage<InheritView>(2);
    page->pick(*myRole().getEquipsByLoadPosition(101));
    page->pick(*BagModel::getInstance().getBagGoodsById(1001));
}
SHOW_VIEW(GemstoneInlayPanel) {
    prepare();
    p_goods token = piece(170, 910002);
    token.loadposition = 170, token.stones = {811002, 811003};
    myRole().loadEquip(token);
    for (int64_t id = 0; id <= 4; ++id) {
        p_goods g = piece(id + 1, 811000 + int(id));
        g.num = 5, g.bagid = 1, g.position = int32_t(20 + id);
        BagModel::getInstance().addGoods(g, {.quiet = true});
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GEMSTONE_VIEW, kOpen);
}
SHOW_VIEW(GemstoneRecipes) {
    prepare();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GEMSTONE_VIEW_1, kOpen);
}
SHOW_VIEW(RealmCopyPanel) {
    prepare();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_COPY_PANEL, kOpen);
}
