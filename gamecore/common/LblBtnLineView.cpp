/*
 * Keeps a label, its touch area and a line one unit high at the same width. A touch and
 * simulateClick take the same way to the stored callback.
 */
#include "gamecore/common/LblBtnLineView.h"

#include "gamecore/ui/ui.h"

LblBtnLineView::LblBtnLineView(Options o) : onClick_(std::move(o.onClick)) {
    button_ = addChild(ui::newHotArea({}));
    button_->onClick([this] { simulateClick(); });
    label_ =
        button_->addChild(ui::newLabel(o.text, {.size = o.fontSize, .color = o.color, .stroke = o.stroke ? 1.f : 0.f}));
    line_ = addChild(std::make_unique<ColorBox>(Size{0, 1}, o.lineColor));
    layOut();
}
void LblBtnLineView::layOut() {
    const Size size = label_->getContentSize();
    setContentSize(size);
    button_->setContentSize(size);
    button_->setPosition(size.width / 2, size.height / 2);
    label_->setPosition(size.width / 2, size.height / 2);
    line_->setContentSize({size.width, 1});
}
void LblBtnLineView::setString(const std::string& text) {
    label_->setString(text);
    layOut();
}

void LblBtnLineView::simulateClick() {
    // Called through a copy: the callback may replace or clear onClick_, and must not be destroyed
    // while it still runs.
    if (const auto fn = onClick_) fn();
}

void LblBtnLineView::setColor(Color text, Color line) {
    label_->setColor(text);
    line_->setColor(line);
}
