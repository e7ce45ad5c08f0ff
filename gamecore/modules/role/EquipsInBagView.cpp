/*
 * Shows the wearable goods of the bag in a grid, where a tap opens the tip of a piece. The
 * constructor builds the grid and fills it once; from onEnter on, changes of the bag ask for a
 * refresh, which gathers the list anew.
 */
#include "gamecore/modules/role/EquipsInBagView.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/ScreenCover.h"

EquipsInBagView::EquipsInBagView() : BasePanel({.style = 3, .size = {480, 354}, .title = "已有装备"}) {
    addChild(make<ScreenCover>(ScreenCover::Options{.onTouch = [this] { onCloseClickedHandler(); }}), -20);
    const Rect inner = getInner();
    const Size room{430, inner.height - 24};
    grid_ =
        addChild(make<GoodsGrid>(GoodsGrid::Options{.viewSize = room,
                                                    .tap = [](GoodsModel& goods) { GoodsTip::showGoodsTip(&goods); },
                                                    .showsBetter = true,
                                                    .empty = "暂无"}),
                 {inner.center().x - room.width / 2, inner.y + 12});
    grid_->setAnchorPoint({0, 0});
    // The first filling; the signal is not connected until onEnter.
    refresh();
}

void EquipsInBagView::onEnter() {
    BasePanel::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}

void EquipsInBagView::refresh() {
    std::vector<GoodsModel*> wearable;
    // Empty cells are null and are skipped. The grid gets plain pointers, since the goods stay
    // owned elsewhere.
    for (const auto& cell : BagModel::getInstance().getAllBagGoodsByBagPosition())
        if (cell && cell->isEquipGoods()) wearable.push_back(cell.get());
    grid_->setGoods(wearable);
}
