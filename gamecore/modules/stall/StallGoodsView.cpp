#include "gamecore/modules/stall/StallGoodsView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/ui/ui.h"

StallGoodsView::StallGoodsView(const p_goods& goods, const Words& words)
    : BasePanel({.style = 2, .size = {480, 330}, .title = words.title}),
      layout_("StallGoodsView"),
      facts_(words.facts) {
    layout_.add(this, ui::newPage({464, 198}), "back", -1);
    GoodsModel& shown =
        *layout_.add(this, make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true}), "icon")->getModel();
    const auto* item = shown.itemConfig;
    const std::string name = words.isForSale ? StallModel::nameForSale(shown) : shown.getNamePrefixed();
    layout_.add(this, ui::newLabelViaGoodsColor(name, 22, item ? item->color : 0), "name", {0, 0.5f});
    num_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "num", {0, 0.5f});
    setNum(goods.num);
    layout_.add(this, ui::newLabel(words.hint, {.size = 17, .color = ui::color::plain}), "hint");
    other_ = layout_.add(this, ui::newCommonButton(words.other, {150, 52}), "otherBtn");
    main_ = layout_.add(this, ui::newRedButton(words.main, {150, 52}), "mainBtn");
}

void StallGoodsView::setNum(int64_t num) { num_->setString("数量：" + std::to_string(num) + facts_); }
