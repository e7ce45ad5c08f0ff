#include "gamecore/common/LblBtnLineView.h"

#include "gamecore/ui/ui.h"

LblBtnLineView::LblBtnLineView(Options o) : onClick_(std::move(o.onClick)) {
    auto label = ui::newLabel(o.text, {.size = o.fontSize, .color = o.color, .stroke = o.stroke ? 1.f : 0.f});
    const Size size = label->getContentSize();
    setContentSize(size);
    UIButton* button = addChild(ui::newHotArea(size), {size.width / 2, size.height / 2});
    button->onClick([this] { simulateClick(); });
    label_ = button->addChild(std::move(label), {size.width / 2, size.height / 2});
    line_ = addChild(std::make_unique<ColorBox>(Size{size.width, 1}, o.lineColor));
}

void LblBtnLineView::simulateClick() {
    if (const auto fn = onClick_) fn();
}

void LblBtnLineView::setColor(Color text, Color line) {
    label_->setColor(text);
    line_->setColor(line);
    line_->setContentSize({label_->getContentSize().width, 1});
}
