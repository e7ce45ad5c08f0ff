#include "gamecore/ui/ProgressBar.h"

#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

ProgressBar::ProgressBar(Options o) : options_(std::move(o)) {
    setAnchorPoint({0.5f, 0.5f});
    Owned<Node> groove = std::make_unique<Sprite9>(Pictures::find(options_.groove));
    if (options_.size != Size{}) groove->setContentSize(options_.size);
    const Size size = groove->getContentSize();
    setContentSize(size);
    addChild(std::move(groove), {size.width / 2, size.height / 2}, -2);
    auto fill = std::make_unique<Sprite9>(Pictures::find(options_.fill));
    if (fill->getPicture()) least_ = fill->getPicture()->caps.left + fill->getPicture()->caps.right;
    fill->setAnchorPoint({0, 0.5f});
    fill_ = addChild(std::move(fill), {options_.border, size.height / 2}, -1);
    setPercentage(options_.percent);
}

void ProgressBar::setPercentage(float percent) {
    percent = std::clamp(percent, 0.f, 100.f);
    if (std::exchange(percent_, percent) == percent) return;
    const float width = getContentSize().width - 2 * options_.border;
    fill_->setVisible(percent > 0);
    fill_->setContentSize({std::max(width * percent / 100, least_), getContentSize().height - 2 * options_.border});
}
void ProgressBar::setProgress(int64_t now, int64_t whole) {
    setPercentage(whole > 0 ? float(double(now) * 100 / double(whole)) : 100);
    setString(std::to_string(now) + "/" + std::to_string(whole));
}
void ProgressBar::setString(const std::string& text) {
    const Size size = getContentSize();
    if (!label_)
        label_ = addChild(ui::newLabel("", {.size = options_.fontSize, .color = ui::color::white, .stroke = 1.4f}),
                          {size.width / 2, size.height / 2});
    label_->setString(text);
}

template <class Bar>
static void run(Bar& bar, float percent, ui::Running how) {
    static constexpr int kTag = 9002;
    bar.stopActionsByTag(kTag);
    const auto step = [from = bar.getPercentage(), percent](Node& node, float t) {
        static_cast<Bar&>(node).setPercentage(from + (percent - from) * t);
    };
    bar.runAction(action::sequence(action::tween(how.seconds, step), action::call([done = std::move(how.done)] {
                                       if (done) done();
                                   })),
                  kTag);
}
void ui::setProgressPercent(Progress& bar, float percent, Running how) { run(bar, percent, std::move(how)); }
void ui::setProgressPercent(ProgressBar& bar, float percent, Running how) { run(bar, percent, std::move(how)); }
