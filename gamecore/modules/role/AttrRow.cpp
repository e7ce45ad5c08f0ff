#include "gamecore/modules/role/AttrRow.h"

#include "gamecore/ui/ui.h"

static constexpr float kHeight = 30, kMargin = 8;

AttrRow::AttrRow(const std::string& name, float width) : Node(Size{width, kHeight}) {
    setAnchorPoint({0, 0.5f});
    addChild(ui::new9Spr("#common/normalBj.png", getContentSize()), getBox().center(), -1);
    addChild(ui::newLabel(name, {.size = 18, .color = ui::color::def}), {kMargin, kHeight / 2})
        ->setAnchorPoint({0, 0.5f});
    value_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::white}), {width - kMargin, kHeight / 2});
    value_->setAnchorPoint({1, 0.5f});
}
void AttrRow::setValue(const std::string& text) { value_->setString(text); }
