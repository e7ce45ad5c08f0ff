#include "gamecore/ui/BasePanel.h"

#include "gamecore/ui/Motion.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"

namespace {
struct Style {
    const char* frame;
    Size size;
    float header;  // height of the title bar
    float border;
    float title = 28;
};
constexpr Style kStyles[] = {{"#common/big_bg.png", {940, 580}, 58, 20, 34},
                             {"#common/panel2.png", {640, 440}, 52, 8},
                             {"#common/panel3.png", {640, 440}, 52, 8},
                             {"#common/tipsPanel.png", {480, 320}, 48, 12},
                             {"#common/tipsPanel.png", {480, 440}, 48, 12}};

/// Tips have no title bar of their own: those with a title get one, as every window has.
void layBand(Node& frame, float titleDepth) {
    constexpr float kRim = 5, kHigh = 42;
    const Size size = frame.getContentSize();
    Node* band = frame.getChildByName("band");
    if (!band) (band = frame.addChild(ui::new9Spr("#common/title_bg.png")))->setName("band");
    band->setContentSize({size.width - 2 * kRim, kHigh});
    band->setPosition(size.width / 2, size.height - titleDepth);
}
}  // namespace

BasePanel::BasePanel(Options o) {
    const Style& style = kStyles[std::clamp(o.style, 1, int(std::size(kStyles))) - 1];
    const Size size = o.size == Size{} ? style.size : o.size;
    titleDepth_ = style.title;
    border_ = style.border, header_ = style.header;
    setAnchorPoint({0.5f, 0.5f});
    // without a title bar the close button would lie on the ornament in the corner
    if (o.style >= 4 && o.needCloseBtn && o.bgImg.empty()) o.bgImg = "#common/tipsPanelClose.png";
    if (o.isQuestion) addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}}), -20);
    frame_ = addChild(ui::new9Spr(o.bgImg.empty() ? style.frame : o.bgImg, size), Vec2{}, -10);
    if (o.needCloseBtn) {
        closeButton_ = addChild(ui::newCloseButton(), Vec2{}, 20);
        closeButton_->setName("closeBtn");
        closeButton_->onClick([this] { onCloseClickedHandler(); });
    }
    fitTo(size);
    if (o.title.empty()) return;
    setTitleLabel(o.title);
    if (o.style >= 4) layBand(*frame_, titleDepth_);
}

void BasePanel::fitTo(Size size) {
    if (getContentSize() == size) return;
    setContentSize(size);
    if (shadow_) shadow_->removeSelf();
    shadow_ = addChild(ui::newShadow(size), -11);
    frame_->setContentSize(size);
    frame_->setPosition(size.width / 2, size.height / 2);
    inner_ = {border_, border_, size.width - 2 * border_, size.height - border_ - header_};
    if (title_) title_->setPosition(size.width / 2, size.height - titleDepth_);
    if (frame_->getChildByName("band")) layBand(*frame_, titleDepth_);
    if (closeButton_) closeButton_->setPosition(size.width - 26, size.height - 26);
}

void BasePanel::setTitleLabel(const std::string& pictureOrText) {
    if (title_) title_->removeSelf();
    const Size size = getContentSize();
    title_ = addChild(ui::newCaption(pictureOrText), {size.width / 2, size.height - titleDepth_}, 5);
    constexpr float kPainted = 0.86f;  // painted letters fill their picture; all titles are equally high
    if (title_ && pictureOrText.starts_with("#")) title_->setScale(kPainted);
}

void BasePanel::onEnter() {
    StackedWindow::onEnter();
    // a small window whose words would stand on its bare wood
    constexpr float kTitled = 2 * 8;  // the borders of boxes with a title bar; tips are paper by themselves
    const Size own = getContentSize();
    if (own.width - inner_.width <= kTitled && !getChildByName("page") &&
        !ui::hasPlate(*this, {inner_.width, inner_.height}, 0.4f))
        addChild(ui::newPage({inner_.width - 8, inner_.height - 6}), inner_.center(), -9)->setName("page");
    bindCloseKey();
    ui::popIn(*this);
}

void BasePanel::onCloseClickedHandler() {
    if (const auto close = closeEvent_) close();
    else PanelManager::popView(this);
}
void BasePanel::showIndex(int index) {
    for (auto& child : getChildren())
        if (auto* tabs = dynamic_cast<UITabBar*>(child.get())) return tabs->onSetButtonSelected(index);
}

namespace {
/// Wherever its page is, it stands beside the close button, off what the page shows.
class QuestionButton : public UIButton {
public:
    using UIButton::UIButton;
    void visit(Painter& painter) override {
        const Node* window = getParent();
        while (window && !dynamic_cast<const BasePanel*>(window)) window = window->getParent();
        if (window) {
            const Size size = window->getContentSize();
            setPosition(window->convertTo(*getParent(), {size.width - 80, size.height - 28}));
            setScale(0.86f);
        }
        UIButton::visit(painter);
    }
};
}  // namespace

Owned<UIButton> ui::newWenHaoButton() {
    return make<QuestionButton>(UIButton::Options{.images = {"#common/wenhaobtn1.png", "#common/wenhaobtn2.png", ""}});
}
