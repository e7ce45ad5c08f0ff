/*
 * The constructor builds the whole panel: a figure in a class look stands on a stage, with a name
 * band above it that carries the name of the clothes in that look.
 */
#include "gamecore/modules/suit/SuitPreviewView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

SuitPreviewView::SuitPreviewView() : BasePanel({.style = 2, .size = {400, 460}, .title = "套装预览"}) {
    // The clamp keeps the class within 1 to 3, so a category of 0 asks for the look of class 1.
    const p_skin suit = getClassLook(std::clamp(myRole().attr.category, 1, 3), 16).skin;
    const Rect inner = getInner();
    auto* stage = addChild(make<Stage>(Size{inner.width, inner.height}), inner.center());
    addChild(ui::createPlayerManager(myRole().base.sex, suit, 0.88f), {inner.center().x, inner.y + stage->getFeet()},
             1);
    // Clothes without a row in itemVO leave the caption empty.
    const auto* clothes = gameconfig::itemVO[suit.clothes];
    const Vec2 top{inner.center().x, inner.top() - 32};
    addChild(ui::new9Spr("#common/nameband.png", {260, 40}), top, 2);
    addChild(ui::newCaption(clothes ? std::string(clothes->name) : "", 26), top, 3);
}
