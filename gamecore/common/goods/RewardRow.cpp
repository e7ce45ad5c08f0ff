/*
 * Shows goods in one horizontal table whose cells are used again, with an arrow while more lies to
 * the right. The constructor builds the table and the arrow and then calls setGoods, which needs
 * both. Each setGoods stores the goods, works out how many whole cells fit, and lays out table and
 * arrow anew. The cells read the stored goods by index whenever the table fills them.
 */
#include "gamecore/common/goods/RewardRow.h"

#include <algorithm>
#include <map>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/CountTag.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kRim = 5;     // above and below the cells, for their glow
static constexpr float kArrow = 32;  // beside the last of them that has room

namespace {

/// Gear of several grades shares a picture: in a row with such pieces each tells its grade.
bool hasLookAlikes(const GoodsList& goods) {
    // try_emplace keeps the first grade seen for a picture and hands it back for later ones, so
    // grades 3 and 5 under one picture differ and end the search. Goods without a grade don't
    // count.
    std::map<std::string_view, int> grades;  // by picture
    return std::ranges::any_of(goods, [&](const p_goods& one) {
        const auto* row = gameconfig::itemVO[one.typeid_];
        return row && row->gradeNeed > 0 &&
               grades.try_emplace(row->itemPicTempName, row->gradeNeed).first->second != row->gradeNeed;
    });
}

class RewardCell : public GoodsItem {
public:
    explicit RewardCell(float scale) : GoodsItem(nullptr, {.clickEnable = true, .isShowNum = true, .scale = scale}) {
        grade_ = addChild(make<CountTag>(), {9, kSize - 15}, 6);
        grade_->setAnchorPoint({0, 0.5f});
        grade_->setCellScale(scale);
    }
    void show(const p_goods& goods, bool tellsGrade) {
        setGoods(goods);
        constexpr int kWan = 10000, kLong = 100000;  // 19800 is no "1万"
        // 20000 and 123456 are shortened, 12500 is not. Both texts are set on every call, even to
        // empty, since the cell may still carry those of its last goods.
        const bool isShort = goods.num >= kLong || (goods.num >= kWan && goods.num % kWan == 0);
        setItemNum(isShort ? GameUtil::expToOther(goods.num) : "");
        const auto* row = gameconfig::itemVO[goods.typeid_];
        grade_->setCount(tellsGrade && row && row->gradeNeed > 0 ? std::to_string(row->gradeNeed) + "转" : "");
    }

private:
    CountTag* grade_;
};

}  // namespace

RewardRow::RewardRow(GoodsList goods, Options options) : options_(options) {
    const float cell = GoodsItem::kSize * options_.scale;
    setContentSize({options_.width, cell});
    setAnchorPoint({0.5f, 0.5f});
    // The view is one gap wider than the row because each cell brings its own gap, the last one
    // too. The table counts its cells from 1, goods_ from 0.
    list_ = addChild(ui::newSimpleTableview(
        {.viewSize = {options_.width + options_.gap, cell + 2 * kRim},
         .cellSize = {cell + options_.gap, cell + 2 * kRim},
         .horizontal = true,
         .selected = 0},
        [scale = options_.scale] { return make<RewardCell>(scale); },
        [this](RewardCell& cell, int i) { cell.show(goods_[size_t(i) - 1], tellsGrades_); }));
    list_->setPageStep({cell + options_.gap, 0});  // always whole items
    more_ = addChild(ui::newSpr("#common/ydjt.png"), 1);
    more_->setScale(0.9f);
    more_->setName(GuideTip::kSpared);
    list_->onRest = [this] { more_->setVisible(!list_->isAtEnd()); };
    setGoods(std::move(goods));
}

void RewardRow::setGoods(GoodsList goods, int longest) {
    // Goods and grade flag have to be in place before flushView, as the cells read both.
    goods_ = std::move(goods);
    tellsGrades_ = hasLookAlikes(goods_);
    const float step = GoodsItem::kSize * options_.scale + options_.gap;
    // With a width of 350, a gap of 8 and a step of 100, room is 358 and whole is 300: three goods
    // fit, while four leave -42 free, so three cells and the arrow show.
    const float room = options_.width + options_.gap, whole = std::floor((room - kArrow) / step) * step;
    const auto freeOf = [&](int count) { return room - step * float(count); };
    const float free = freeOf(goods_.size()), ofLongest = freeOf(std::max(longest, goods_.size()));
    const float items = free < 0 ? whole : room;
    // what goes on stands in the middle together with its arrow; shorter rows begin where the longest does
    const float beside = ofLongest < 0 ? options_.width - (whole - options_.gap + kArrow) : ofLongest;
    // In that example four centred goods leave 350 - (300 - 8 + 32) = 26 beside them, so the row
    // begins at 13.
    const float left = options_.centered ? std::max(0.f, beside / 2) : 0;
    list_->setPosition({left - options_.gap / 2, -kRim});
    // At least one cell stays visible, even where cell and arrow together are wider than the room.
    list_->setContentSize({std::max(items, step), list_->getContentSize().height});
    list_->flushView(goods_.size());
    list_->setContentOffset({0, 0});
    more_->setVisible(free < 0);
    more_->setPosition(left + std::max(items, step) + kArrow / 2 - options_.gap, getContentSize().height / 2);
}
