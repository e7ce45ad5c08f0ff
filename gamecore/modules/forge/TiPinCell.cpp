/*
 * Draws one entry of the list of pieces that can be graded up. The constructor makes the fixed
 * nodes, and show() fills them and may be called again for another piece, so it sets each text
 * anew, even to an empty one.
 */
#include "gamecore/modules/forge/TiPinCell.h"

#include "gameconfig/equipTipin.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GradeStars.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/ui/ui.h"

TiPinCell::TiPinCell() {
    setContentSize(kSize);
    item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = 0.75f}), {44, 63});
    name_ = addChild(ui::newLabel("", {.size = 18, .stroke = 1}), {86, 80});
    name_->setAnchorPoint({0, 0.5f});
    grade_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::gold, .stroke = 1}), {217, 80});
    grade_->setAnchorPoint({1, 0.5f});
    place_ = addChild(ui::newLabel("", {.size = 16, .color = ui::color::green}), {44, 18});
}

void TiPinCell::show(GoodsModel& piece) {
    const auto* row = gameconfig::equipTipin[piece.p_goods.typeid_];
    item_->setModel(&piece);
    name_->setString(piece.getNamePrefixed());
    name_->setColor(ui::goodsColor(piece.itemConfig->color));
    // Fits the name into a width of 100: 125 is scaled by 0.8, 80 stays at 1. The inner max keeps
    // an empty name from dividing by zero. Measure after setString.
    name_->setScale(std::min(1.f, 100 / std::max(1.f, name_->getContentSize().width)));
    const int grade = piece.p_goods.tipin_level;  // so many stars cannot be counted at a glance
    grade_->setString(grade ? "+" + std::to_string(grade) : "");
    place_->setString(piece.isEquiped() ? "已穿戴" : "背包");
    place_->setColor(piece.isEquiped() ? ui::color::green : ui::color::grey);
    // The row of stars is built anew for each grade, so the former one must go first or they would
    // pile up.
    if (stars_) stars_->removeSelf();
    stars_ = addChild(newGradeStars(grade, row ? row->tipin_level : 0, 18, 2), {84, 21});
    ui::setRedPoint(*this, ForgeModel::isCanTiPin(piece) ? "N" : "", {-16, -16});
}
