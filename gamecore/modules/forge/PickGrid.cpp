/*
 * Shows goods in rows of four and asks its owner, through callbacks, which of them are chosen or
 * unfit. It keeps no choice of its own: a tap is passed on, and the owner changes its state and
 * calls setGoods again, which redraws the cells.
 */
#include "gamecore/modules/forge/PickGrid.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/ui.h"

static constexpr int kColumns = 4, kLeast = 16;

PickGrid::PickGrid(Options options)
    : TableView({.viewSize = options.viewSize,
                 .cellSize = {GoodsItem::kSize, GoodsItem::kSize},
                 .gap = 8,
                 .columns = kColumns,
                 .selected = 0,
                 .scrollBar = true},
                {.create =
                     [this] {
                         // The callbacks reach pick_ and goods_, which are constructed after the
                         // TableView base, so they must not run before the constructor has
                         // finished.
                         return make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true,
                                                                            .clickCallback = [this](GoodsModel& goods) {
                                                                                if (goods.p_goods.id) pick_.tap(goods);
                                                                            }});
                     },
                 .update =
                     [this](Node& cell, int index) {
                         auto& item = static_cast<GoodsItem&>(cell);
                         // Indexes count from 1; cells past the last piece are padding and get
                         // null.
                         GoodsModel* goods = index <= int(goods_.size()) ? goods_[size_t(index) - 1] : nullptr;
                         item.setModel(goods);
                         const bool isUnfit = goods && pick_.isUnfit(*goods);
                         item.setOpacity(isUnfit ? 150 : 255);
                         item.setNotShowEff(isUnfit);
                         const bool isChosen = goods && pick_.isChosen(*goods);
                         if (pick_.choosesSeveral) item.setTicked(isChosen);
                         else item.setChosen(isChosen);
                     }}),
      pick_(std::move(options)) {}

void PickGrid::setGoods(std::vector<GoodsModel*> goods) {
    goods_ = std::move(goods);
    // Rounds up to full rows with a minimum of 16 cells: 3 pieces give 16, and 17 give (17 + 3) /
    // 4 * 4 = 20.
    flushView((std::max(int(goods_.size()), kLeast) + kColumns - 1) / kColumns * kColumns);
}
