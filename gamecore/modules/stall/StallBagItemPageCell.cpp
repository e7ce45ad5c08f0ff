#include "gamecore/modules/stall/StallBagItemPageCell.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/stall/StallPriceView.h"

static constexpr size_t kGoods = 12;

int StallBagItemPageCell::getCount() {
    return int(std::max<size_t>(1, (StallModel::getBagGoods().size() + kGoods - 1) / kGoods));
}

StallBagItemPageCell::StallBagItemPageCell() {
    setContentSize(kSize);
    goods_ = addChild(
        make<GoodsGrid>(GoodsGrid::Options{.viewSize = kSize, .columns = 4, .gap = 10, .tap = StallPriceView::askFor}));
}

void StallBagItemPageCell::updateCell(int page) {
    auto goods = StallModel::getBagGoods();
    const size_t first = std::min(size_t(page - 1) * kGoods, goods.size());
    goods_->setGoods(std::vector(goods.begin() + first, goods.begin() + std::min(first + kGoods, goods.size())));
}
