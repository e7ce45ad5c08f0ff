#include "gamecore/ui/BasePanel.h"

#include "gamecore/ui/ui.h"

namespace {
struct Style {
    const char* frame;
    Size size;
    float header;  // height of the title bar
    float border;
};
constexpr Style kStyles[] = {{"#common/big_bg.png", {940, 580}, 56, 18},
                             {"#common/panel2.png", {640, 440}, 50, 14},
                             {"#common/panel3.png", {640, 440}, 50, 14},
                             {"#common/tipsPanel.png", {480, 320}, 44, 12},
                             {"#common/tipsPanel.png", {480, 440}, 44, 12}};
}  // namespace

BasePanel::BasePanel(Options o) {
    const Style& style = kStyles[std::clamp(o.style, 1, int(std::size(kStyles))) - 1];
    const Size size = o.size == Size{} ? style.size : o.size;
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::new9Spr(o.bgImg.empty() ? style.frame : o.bgImg, size), {size.width / 2, size.height / 2}, -10);
    inner_ = {style.border, style.border, size.width - 2 * style.border, size.height - style.border - style.header};
    if (!o.title.empty()) setTitleLabel(o.title);
    else if (!o.titleText.empty())
        title_ = addChild(ui::newLabel(o.titleText, {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 2,
                                                     .strokeColor = Color::hex(0x3a1a08)}),
                          {size.width / 2, size.height - style.header / 2}, 5);
    if (!o.needCloseBtn) return;
    closeButton_ = addChild(ui::newCloseButton(), {size.width - 26, size.height - 26}, 20);
    closeButton_->setName("closeBtn");
    closeButton_->onClick([this] { onCloseClickedHandler(); });
}

void BasePanel::setTitleLabel(const std::string& image) {
    if (title_) title_->removeSelf();
    const Size size = getContentSize();
    title_ = addChild(ui::newSpr(image), {size.width / 2, size.height - 28}, 5);
}

void BasePanel::onEnter() {
    StackedWindow::onEnter();
    bindCloseKey();
}

void BasePanel::onCloseClickedHandler() {
    if (closeEvent_) Dispatcher::dispatchEvent(*closeEvent_, kClose);
    else PanelManager::popView(this);
}
