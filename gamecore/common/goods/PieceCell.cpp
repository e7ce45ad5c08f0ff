#include "gamecore/common/goods/PieceCell.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/ui.h"

PieceCell::PieceCell() : Node(kSize) {
    item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = 0.85f}), {42, 42});
    name_ = addChild(ui::newLabel("", {.size = 18, .stroke = 1}), {84, 60});
    detail_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::plain}), {84, 26});
    for (Label* line : {name_, detail_}) line->setAnchorPoint({0, 0.5f});
    place_ = addChild(ui::newLabel("", {.size = 17}), {246, 26});
    place_->setAnchorPoint({1, 0.5f});
}

void PieceCell::show(GoodsModel& piece, const std::string& detail) {
    item_->setModel(&piece);
    name_->setString(std::string(piece.itemConfig->name));
    name_->setColor(ui::goodsColor(piece.itemConfig->color));
    name_->setScale(std::min(1.f, 162 / std::max(1.f, name_->getContentSize().width)));
    detail_->setString(detail);
    place_->setString(piece.isEquiped() ? "已穿戴" : "背包");
    place_->setColor(piece.isEquiped() ? ui::color::green : ui::color::grey);
}
