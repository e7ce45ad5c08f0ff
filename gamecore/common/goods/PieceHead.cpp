/*
 * Builds a 300 by 80 strip with a goods cell and two lines of text at its right, all blank until
 * show fills them for a piece.
 */
#include "gamecore/common/goods/PieceHead.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/ui.h"

PieceHead::PieceHead() : Node(Size{300, 80}) {
    setAnchorPoint({0, 0.5f});
    item_ = addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = 0.9f}), {38, 40});
    grown_ = addChild(ui::newSpr("#common/up2.png"), {62, 18}, 1);
    name_ = addChild(ui::newLabel("", {.size = 22, .stroke = 1}), {88, 55});
    detail_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {88, 25});
    for (Label* line : {name_, detail_}) line->setAnchorPoint({0, 0.5f});
}

void PieceHead::show(const GoodsModel& piece, const p_goods& as, const std::string& detail) {
    item_->setGoods(as);
    // The cell may show a later state of the piece, and the arrow appears just when that state's
    // shenhua_level is above the piece's own.
    grown_->setVisible(as.shenhua_level > piece.p_goods.shenhua_level);
    name_->setString(piece.getNamePrefixed());
    name_->setColor(ui::goodsColor(piece.itemConfig->color));
    detail_->setString(detail);
}
