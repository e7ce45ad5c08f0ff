#include "gamecore/modules/title/TitleAttrView.h"

#include "gamecore/modules/title/TitleAttr.h"
#include "gamecore/ui/ui.h"

TitleAttrView::TitleAttrView() : BasePanel({.style = 2, .size = {380, 420}, .title = "称号总属性"}) {
    constexpr float kRow = 46, kMargin = 28;
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    float y = inner.top() - 4;
    for (const auto& [name, value] : TitleAttr::ofWorn()) {
        const float middle = y - kRow / 2;
        addChild(ui::newLabel(name + "：", {.size = 20, .color = ui::color::def}), {inner.x + kMargin, middle})
            ->setAnchorPoint({0, 0.5f});
        const bool isNothing = value == "0" || value == "0%";
        addChild(ui::newLabel(value, {.size = 20, .color = isNothing ? ui::color::grey : ui::color::green}),
                 {inner.x + inner.width - kMargin, middle})
            ->setAnchorPoint({1, 0.5f});
        y -= kRow;
        addChild(ui::new9Spr("#common/splitline.png", {inner.width - 2 * kMargin + 16, 4}), {inner.center().x, y});
    }
}
