/*
 * Draws one line of an attribute list, with a fixed name and a replaceable value that shrinks when
 * it is too long.
 */
#include "gamecore/modules/role/AttrRow.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

static constexpr float kHeight = 30, kMargin = 8;

AttrRow::AttrRow(const std::string& name, float width) : Node(Size{width, kHeight}) {
    setAnchorPoint({0, 0.5f});
    addChild(ui::new9Spr("#common/line.png", {width, 2}), {width / 2, 1}, -1)->setOpacity(110);
    Node* caption = addChild(ui::newLabel(name, {.size = 18, .color = ui::color::def}), {kMargin, kHeight / 2});
    caption->setAnchorPoint({0, 0.5f});
    // Margins lie at both ends and between the texts: a name 60 wide in a row of 200 leaves 200 -
    // 24 - 60 = 116.
    room_ = width - 3 * kMargin - caption->getContentSize().width;
    value_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::white}), {width - kMargin, kHeight / 2});
    value_->setAnchorPoint({1, 0.5f});
}
void AttrRow::setValue(const std::string& text) {
    value_->setString(text);
    // Measured anew for each text, and never enlarged beyond 1.
    value_->setScale(std::min(1.f, room_ / std::max(1.f, value_->getContentSize().width)));
}
