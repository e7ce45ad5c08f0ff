/*
 * Lays goods out in a scrolling table of GoodsItem cells, fed either with lasting models or with
 * plain records. Each setGoods() keeps one source, empties the other and lets fill() work out how
 * many cells to flush; the update callback then gives each cell its item and its marks. Cells past
 * the end of the goods are shown empty.
 */
#include "gamecore/common/goods/GoodsGrid.h"

#include <algorithm>

#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"

// Runs before grid_ exists, so it reads the constructor's parameter, which is moved into grid_
// only after the base is built.
static TableView::Options tableOf(const GoodsGrid::Options& o) {
    const float cell = GoodsItem::kSize * o.scale;
    return {.viewSize = o.viewSize,
            .cellSize = {cell, cell},
            .gap = o.gap,
            .columns = o.columns,
            .selected = 0,
            .scrollBar = true};
}

GoodsGrid::GoodsGrid(Options options)
    : TableView(tableOf(options),
                {.create =
                     [this] {
                         // Reads grid_, which is initialised after the TableView base. Cells may
                         // therefore be made only once the constructor's body runs, where fill(0)
                         // comes first.
                         return make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true,
                                                                            .isShowNum = true,
                                                                            .scale = grid_.scale,
                                                                            .clickCallback = grid_.tap});
                     },
                 .update =
                     [this](Node& cell, int index) {
                         auto& item = static_cast<GoodsItem&>(cell);
                         // The table counts from 1. Index 0 would wrap round to a huge number here
                         // and end up as an empty cell.
                         const size_t i = size_t(index) - 1;
                         if (i < models_.size()) item.setModel(models_[i]);
                         else if (i < size_t(records_.size())) item.setGoods(records_[i]);
                         else item.setModel(nullptr);
                         GoodsModel* shown = item.getModel();
                         const bool isChosen = shown && grid_.isChosen && grid_.isChosen(*shown);
                         if (grid_.choosesSeveral || grid_.chosenIsGone) item.setTicked(isChosen, grid_.chosenIsGone);
                         else item.setChosen(isChosen);
                         const bool isBetter =
                             grid_.showsBetter && shown && shown->p_goods.id && GameUtil::isHaveBestEquip(*shown);
                         // The same cell may have shown a better item before, so the arrow has to
                         // be taken off as well as put on.
                         if (isBetter) item.addUpRocketSpr();
                         else if (grid_.showsBetter) item.removeUpRocketSpr();
                         if (grid_.dress) grid_.dress(item);
                     }}),
      grid_(std::move(options)) {
    if (!grid_.empty.empty()) nothing_ = addChild(ui::newNothing(grid_.empty, "#nothing/bag.png"), getBox().center());
    fill(0);
}

// Only the pointers are kept, so the models must live until other goods are set. An entry may be
// null and gives an empty cell.
void GoodsGrid::setGoods(std::vector<GoodsModel*> models) {
    models_ = std::move(models);
    records_ = {};
    fill(int(models_.size()));
}
void GoodsGrid::setGoods(GoodsList records) {
    models_.clear();
    records_ = std::move(records);
    fill(records_.size());
}

void GoodsGrid::fill(int goods) {
    // free places alone are nothing, too
    const bool isEmpty = std::ranges::none_of(records_, [](const p_goods& g) { return g.typeid_; }) &&
                         std::ranges::none_of(models_, [](const GoodsModel* m) { return m && m->p_goods.typeid_; });
    if (nothing_) nothing_->setVisible(isEmpty);
    if (nothing_ && isEmpty) return flushView(0);
    if (grid_.isExact) return flushView(goods);
    const float line = GoodsItem::kSize * grid_.scale + grid_.gap;
    // The gap is added to the height because the last line needs none below it. A height of 428
    // with cells of 80 and a gap of 6 gives 434 / 86, so 5 lines; without it there would be 4. In
    // 4 columns that is at least 20 cells, and 22 goods round up to 6 lines, so 24.
    const int columns = grid_.columns, lines = int((grid_.viewSize.height + grid_.gap) / line);
    flushView(std::max(lines, (goods + columns - 1) / columns) * columns);
}
