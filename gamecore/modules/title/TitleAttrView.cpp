/*
 * Lists the sums of the main attributes over the worn titles, with a title's picture on top if one
 * is worn. The panel is filled once, in its constructor, and does not follow later changes.
 */
#include "gamecore/modules/title/TitleAttrView.h"

#include "gamecore/common/TitlePicture.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/title/TitleAttr.h"
#include "gamecore/ui/ui.h"

static constexpr float kPlate = 80;
// A function, because the panel's size is needed before the constructor's body runs; the layout
// below asks it again.
static float roomForPlate() { return myRole().base.cur_title.empty() ? 0 : kPlate; }

TitleAttrView::TitleAttrView() : BasePanel({.style = 2, .size = {380, 420 + roomForPlate()}, .title = "称号总属性"}) {
    constexpr float kRow = 46, kMargin = 28;
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    if (roomForPlate() > 0)
        addChild(ui::newTitlePicture(myRole().base.cur_title.front()), {inner.center().x, inner.top() - kPlate / 2});
    float y = inner.top() - 4 - roomForPlate();
    for (const auto& [name, value] : TitleAttr::ofWorn()) {
        const float middle = y - kRow / 2;
        addChild(ui::newLabel(name + "：", {.size = 20, .color = ui::color::def}), {inner.x + kMargin, middle})
            ->setAnchorPoint({0, 0.5f});
        // The lines carry finished text, so a zero is known by how it reads, with or without a
        // percent sign.
        const bool isNothing = value == "0" || value == "0%";
        addChild(ui::newLabel(value, {.size = 20, .color = isNothing ? ui::color::grey : ui::color::green}),
                 {inner.x + inner.width - kMargin, middle})
            ->setAnchorPoint({1, 0.5f});
        // Down to the row's lower edge, where the splitting line goes.
        y -= kRow;
        addChild(ui::new9Spr("#common/splitline.png", {inner.width - 2 * kMargin + 16, 4}), {inner.center().x, y});
    }
}
