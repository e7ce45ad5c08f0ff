/*
 * Shows the goods waiting in the model's depot as a grid and passes two wishes on to the
 * controller: take some out, or tidy up. The view changes no goods itself; a change of the depot
 * in the model makes it refresh, and refresh hands the model's current cells to the grid.
 */
#include "gamecore/modules/findTreasure/TreasureDepotView.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/findTreasure/FindTreasureController.h"
#include "gamecore/modules/findTreasure/FindTreasureModel.h"
#include "gamecore/ui/ui.h"

static FindTreasureModel& model() { return FindTreasureModel::getInstance(); }

static void takeTen() {
    constexpr size_t kMost = 10;
    std::vector<int64_t> ids;
    // Takes the first ten in the depot's order, or all when there are fewer: of 23 goods, 10 go.
    for (const auto& goods : model().depot)
        if (ids.size() < kMost) ids.push_back(goods.id);
    if (ids.empty()) return NotifyOnScreen::add("已全部提取完毕！");
    FindTreasureController::takeOut(ids);
}

TreasureDepotView::TreasureDepotView()
    : BasePanel({.style = 3, .size = {690, 500}, .title = "宝藏仓库"}), layout_("TreasureDepotView") {
    layout_.add(this, ui::newPage({660, 364}), "back", -1);
    grid_ = layout_.add(
        this,
        make<GoodsGrid>(GoodsGrid::Options{
            .viewSize = {636, 346}, .columns = 7, .gap = 8.6f, .isExact = true, .empty = "宝藏仓库暂无物品"}),
        "tableview");
    UIButton* take = layout_.add(this, ui::newGreenButton("提取十件"), "extracBtn");
    take->setCoolingTime(0.5f);
    take->onClick(takeTen);
    UIButton* sort = layout_.add(this, ui::newBlueButton("整    理"), "sortBtn");
    sort->setCoolingTime(1);
    sort->onClick(FindTreasureController::tidyDepot);
}

void TreasureDepotView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &FindTreasureModel::depot, [this] { refreshSoon(); });
    // Fills the grid with what the model holds already, without waiting for a change.
    refresh();
}

void TreasureDepotView::refresh() { grid_->setGoods(model().getDepotCells()); }
