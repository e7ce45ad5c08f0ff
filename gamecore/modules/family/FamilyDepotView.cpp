/*
 * Shows the guild's depot beside the equipment the player can donate, and turns taps into requests
 * to FamilyController. Stored goods, filters and the selection live in the shared
 * FamilyDepotModel, while the view keeps its own gift grid, whose cells hold their places. Changes
 * of the depot, contribution, equipment or bag all lead to the one refresh(). The guild's master
 * can also destroy goods, singly from the tip or several at once in a selecting mode that ends
 * when the view is left.
 */
#include "gamecore/modules/family/FamilyDepotView.h"

#include "engine/files/Settings.h"
#include "gameconfig/family.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyDepotModel.h"
#include "gamecore/modules/family/FamilyDialogs.h"
#include "gamecore/modules/family/FamilyDonateView.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static constexpr int kRules = 91;
// kStep is the distance from one cell to the next, so four rows are 4 * kStep - kGap high: four
// cells and the three gaps between them.
static constexpr float kCell = 0.95f, kGap = 8, kStep = kCell * GoodsItem::kSize + kGap;
static FamilyModel& family() { return FamilyModel::getInstance(); }
static FamilyDepotModel& depot() { return FamilyDepotModel::getInstance(); }

// A level of 0 reads the row of level 1; a level without a row opens no cells.
static int openCells() {
    const auto* row = gameconfig::family[std::max(1, family().family_info.level)];
    return row ? row->depot_grid : 0;
}
// The player's id is part of the key, so each character on a device has a guide of its own.
static std::string guideKey() { return std::to_string(DataGlobal().myId) + "depotGuideKey"; }
static bool isNew() { return Settings::getInt(guideKey()) == 0; }
/// Good enough to begin with: the first of them leads the grid, and a new member is shown it once.
static bool isWorthy(const p_goods& goods) {
    constexpr int kLevel = 60;
    const auto* item = gameconfig::itemVO[goods.typeid_];
    // Either is enough: goods of level 60 pass even without a config, and goods of level 10 pass
    // if their gradeNeed is above 0.
    return goods.level >= kLevel || (item && item->gradeNeed > 0);
}
// Unbound goods with a family_cont above 0, the same column that the depot's payable filter
// compares with the player's contribution. The entries are copies, so the list does not follow the
// bag by itself.
static std::vector<p_goods> givable() {
    std::vector<p_goods> all;
    for (const GoodsModel* goods : BagModel::getInstance().goods(
             [](const GoodsModel& g) { return g.itemConfig && g.itemConfig->family_cont > 0 && !g.p_goods.bind; }))
        all.push_back(goods->p_goods);
    return all;
}

FamilyDepotView::FamilyDepotView(Size room) : BaseLayer({.enabled = false}), layout_("FamilyDepotView") {
    setContentSize(room);
    // The cells must exist before refresh() hands them to the grid.
    depot().open(openCells());
    const float left = 420, right = room.width - left - 6, high = room.height - 64;
    layout_.add(this, ui::newPage({left, high}), "depotBack", -2);
    layout_.add(this, ui::newPage({right, high}), "bagBack", -2);
    layout_.add(this, ui::newPage({room.width, 58}), "foot", -2);
    layout_.add(this, ui::newCaption("行会仓库", 24), "depotTitle");
    layout_.add(this, ui::newCaption("可捐献装备", 24), "bagTitle");
    layout_.add(this, ui::newHelpButton(kRules), "help");
    // The grid holds no selection of its own: isChosen asks the model for each goods id, so after
    // a change of the selection flushView() is enough to move the marks.
    depot_ = layout_.add(this,
                         make<GoodsGrid>(GoodsGrid::Options{
                             .viewSize = {4 * kStep, 4 * kStep - kGap},
                             .columns = 4,
                             .gap = kGap,
                             .scale = kCell,
                             .tap = [this](GoodsModel& goods) { tapStored(goods); },
                             .isChosen = [](GoodsModel& g) { return depot().selection.contains(g.p_goods.id); },
                             .choosesSeveral = true,
                             .isExact = true,
                             .showsBetter = true}),
                         "depot");
    bag_ = layout_.add(
        this,
        make<GoodsGrid>(GoodsGrid::Options{
            .viewSize = {5 * kStep, 4 * kStep - kGap},
            .gap = kGap,
            .scale = kCell,
            .tap =
                [](GoodsModel& goods) {
                    // Empty cells of the grid carry id 0 and have no tip.
                    if (!goods.p_goods.id) return;
                    GoodsTip::showGoodsTip(
                        &goods,
                        {.hideButtons = true,
                         .noCompare = true,
                         .extraButtons = {{"捐献物品", [](GoodsModel& g) { FamilyController::putIn(g.p_goods.id); },
                                           [] { return isNew() ? "点击捐献" : ""; }}},
                         .guildDepot = true});
                },
            .showsBetter = true,
            .empty = "背包暂无可捐献装备"}),
        "bag");
    addControls();
}

void FamilyDepotView::addControls() {
    contribution_ =
        layout_.add(this,
                    make<MultiLabel>(MultiLabel::Parts{{"贡献度：", ui::color::def}, {"", ui::color::green}},
                                     MultiLabel::Options{.fontSize = 19}),
                    "contribution", {0, 0.5f});
    count_ = layout_.add(
        this, make<MultiLabel>(MultiLabel::Parts{{"数量:", ui::color::def}, {""}}, MultiLabel::Options{.fontSize = 18}),
        "count", {1, 0.5f});
    // Ties a check box to one flag of the model. The flag outlives the view, so the box starts
    // with the setting last chosen.
    const auto filter = [&](const char* words, const char* place, bool FamilyDepotModel::*flag) {
        auto* box = layout_.add(
            this,
            make<CheckBoxButton>(CheckBoxButton::Options{.caption = words, .fontSize = 19, .ticked = depot().*flag}),
            place, {0, 0.5f});
        box->onClick([flag](bool on) {
            // Known goods are filtered at once, without waiting for the server. The count itself
            // is unchanged by a filter, so its observers are notified by hand to redraw; the
            // request then brings a current list.
            depot().*flag = on;
            depot().showWanted();
            depot().modelChanged(&FamilyDepotModel::count);
            FamilyController::askForDepot();
        });
    };
    filter("本职业", "ofMyClass", &FamilyDepotModel::ofMyClass);
    filter("可兑换", "payable", &FamilyDepotModel::payable);
    layout_.add(this, ui::newBlueButton("贡献换金币", {150, 46}), "exchange")->onClick([] {
        PanelManager::pushAnew(make<FamilyExchangeView>());
    });
    // What follows is for the master alone, so controls for everyone belong above this line. For
    // others destroy_ gets no button, which is why refresh() tests it.
    if (!family().isMasterOfFml()) return;
    destroy_ = layout_.add(this, ui::newCommonButton("一键销毁", {130, 46}), "destroy");
    destroy_->onClick([this] { destroyChosen(); });
}

void FamilyDepotView::onEnter() {
    BaseLayer::onEnter();
    const auto soon = [this] { refreshSoon(); };
    // Listeners are in place before the depot is asked for, so the answer cannot be missed.
    depot().registerModelChanged(scope, &FamilyDepotModel::count, soon);
    Dispatcher::addEventListener(scope, EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, soon);
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, soon);
    BagModel::getInstance().goodsByBagPosition.connect(scope, soon);
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, FamilyController::askForDepot);
    FamilyController::askForDepot();
    std::vector<p_goods> all = givable();
    const auto worthy = std::ranges::find_if(all, isWorthy);
    // Brings the first worthy gift to the front and keeps the order of the rest: a, b, W, c
    // becomes W, a, b, c. Without a worthy one there is no guide, and the key stays unset for a
    // later visit.
    if (worthy != all.end()) std::rotate(all.begin(), worthy, worthy + 1), isGuided_ = isNew();
    // Set before refresh(), because followBag() keeps known goods in their cells and so preserves
    // this order.
    gifts_ = std::move(all);
    refresh();
    constexpr float kHalfCell = kCell * GoodsItem::kSize / 2;
    // Points at the centre of the top left cell: half a cell from the left and half a cell below
    // the top, as y grows upwards.
    if (isGuided_)  // the grid would cut it off
        SystemGuideModule::addGuideOnViewChild(
            this, {.text = "选择捐献装备",
                   .point = bag_->convertTo(*this, {kHalfCell, bag_->getContentSize().height - kHalfCell}),
                   .around = {2 * kHalfCell, 2 * kHalfCell}});
}

// The selection lies in the shared model and would outlive this view, so it is dropped here. The
// guide counts as seen from now on; until then isNew() stays true and the donate button keeps its
// hint.
void FamilyDepotView::onExit() {
    stopSelecting();
    if (isGuided_) Settings::setInt(guideKey(), 1);
    BaseLayer::onExit();
}

void FamilyDepotView::refresh() {
    depot_->setGoods(depot().getCells());
    // Has to come before the grid is set: it removes gifts that left the bag and adds new ones
    // without moving the others.
    FamilyDepotModel::followBag(gifts_, givable());
    bag_->setGoods(gifts_);
    contribution_->setString(std::to_string(FamilyModel::getMySelfFamilyContribution()));
    // Counts all stored goods, also those hidden by a filter.
    count_->setString(std::to_string(depot().count) + "/" + std::to_string(openCells()));
    if (destroy_) destroy_->setString(depot().isSelecting ? "确认销毁" : "一键销毁");
}

void FamilyDepotView::tapStored(GoodsModel& goods) {
    // Taken by value, since the cell may hold other goods by the time a button of the tip is
    // pressed.
    const int64_t id = goods.p_goods.id;
    if (!id) return;
    // While selecting, a tap marks or unmarks and opens no tip; toggle() refuses only an eleventh
    // choice.
    if (depot().isSelecting) {
        if (!depot().toggle(id)) NotifyOnScreen::add("一次最多选择10个物品");
        return depot_->flushView();
    }
    std::vector<GoodsTip::Button> buttons = {{"兑换物品", [id](GoodsModel&) { FamilyController::takeOut(id); }}};
    if (family().isMasterOfFml())
        buttons.push_back({"销毁物品", [id](GoodsModel& g) {
                               FamilyDialogs::ask(
                                   {.btns = {{}, {.action = [id] { FamilyController::destroy(id); }}},
                                    .text = "您确定要销毁物品【" + HtmlUtil::plain(g.getNamePrefixed()) + "】吗？",
                                    .silence = AlertView::Silence::Ignore});
                           }});
    GoodsTip::showGoodsTip(&goods,
                           {.hideButtons = true, .noCompare = true, .extraButtons = buttons, .guildDepot = true});
}

// The first press enters the selecting mode and renames the button through refresh(); later
// presses ask for confirmation of what is chosen. Declining leaves both mode and selection as they
// are.
void FamilyDepotView::destroyChosen() {
    if (!std::exchange(depot().isSelecting, true)) return refresh();
    if (depot().selection.empty()) return NotifyOnScreen::add("请点击选中需要销毁的物品");
    FamilyDialogs::ask({.btns = {{},
                                 {.action =
                                      [] {
                                          // others may have taken some meanwhile
                                          const auto& chosen = depot().selection;
                                          // The selection is read again on confirmation, as
                                          // removed goods drop out of it: of 5 chosen with 2 gone,
                                          // 3 are sent, and with none left no request goes out.
                                          if (!chosen.empty())
                                              FamilyController::destroyAll({chosen.begin(), chosen.end()});
                                      }}},
                        .text = "您确定要销毁以上" + std::to_string(depot().selection.size()) + "件物品吗？",
                        .silence = AlertView::Silence::Ignore});
}

// Clears the choice in the model first, so that the flushed grid draws no marks.
void FamilyDepotView::stopSelecting() {
    depot().stopSelecting();
    depot_->flushView();
}
