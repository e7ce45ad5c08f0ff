#include "gamecore/common/goods/RewardRow.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kRim = 5;     // above and below the cells, for their glow
static constexpr int kLong = 10000;  // from here on amounts are told in short
static constexpr float kArrow = 32;  // beside the last of them that has room

RewardRow::RewardRow(GoodsList goods, Options options) : options_(options) {
    const float cell = GoodsItem::kSize * options_.scale;
    setContentSize({options_.width, cell});
    setAnchorPoint({0.5f, 0.5f});
    list_ = addChild(ui::newSimpleTableview(
        {.viewSize = {options_.width + options_.gap, cell + 2 * kRim},
         .cellSize = {cell + options_.gap, cell + 2 * kRim},
         .horizontal = true,
         .selected = 0},
        [scale = options_.scale] {
            return make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = scale});
        },
        [this](GoodsItem& item, int i) {
            const p_goods& goods = goods_[size_t(i) - 1];
            item.setGoods(goods);
            item.setItemNum(goods.num < kLong ? "" : GameUtil::expToOther(goods.num));
        }));
    list_->setPageStep({cell + options_.gap, 0});  // always whole items
    more_ = addChild(ui::newSpr("#common/ydjt.png"), 1);
    more_->setScale(0.9f);
    list_->onRest = [this] { more_->setVisible(!list_->isAtEnd()); };
    setGoods(std::move(goods));
}

void RewardRow::setGoods(GoodsList goods, int longest) {
    goods_ = std::move(goods);
    const float step = GoodsItem::kSize * options_.scale + options_.gap;
    const float free = options_.width + options_.gap - step * float(goods_.size());
    const float items =
        free < 0 ? std::floor((options_.width + options_.gap - kArrow) / step) * step : options_.width + options_.gap;
    const float beside = options_.width + options_.gap - step * float(std::max(longest, goods_.size()));
    list_->setPosition({(options_.centered ? std::max(0.f, beside / 2) : 0) - options_.gap / 2, -kRim});
    list_->setContentSize({std::max(items, step), list_->getContentSize().height});
    list_->flushView(goods_.size());
    list_->setContentOffset({0, 0});
    more_->setVisible(free < 0);
    more_->setPosition(std::max(items, step) + kArrow / 2 - options_.gap, getContentSize().height / 2);
}
