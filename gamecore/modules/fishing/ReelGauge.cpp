#include "gamecore/modules/fishing/ReelGauge.h"

#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

static constexpr float kLength = 250;  // of the way between water and hook

ReelGauge::ReelGauge(std::function<void(bool won)> ended) : Node({150, 384}), ended_(std::move(ended)) {
    Layout layout("ReelGauge");
    addChild(ui::new9Spr("#common/smallBj.png", getContentSize()), getBox().center(), -1)->setOpacity(185);
    layout.add(this, ui::newSpr("#fishing/hook.png"), "hook");
    const auto bar = [&](const char* fill) {
        ProgressBar* made =
            layout.add(this, make<ProgressBar>(ProgressBar::Options{.size = {kLength, 26}, .fill = fill}), "bar");
        made->setRotation(-90);
        return made;
    };
    green_ = bar("#common/proImg.png");
    red_ = bar("#common/loginProImg.png");
    fish_ = layout.add(this, ui::newSpr("#fishing/fish.png"), "fish");
    reel_ = layout.add(this, ui::newRedButton("收 杆", {130, 60}), "shouGanBtn");
    reel_->onClick([this] { pull(10); });
    setVisible(false);
}

void ReelGauge::start() {
    percent_ = 50;
    setVisible(true);
    reel_->enable(true);
    SystemGuideModule::addGuideOnViewChild(reel_, {.text = "连击收杆", .touchDismiss = true, .levelCheck = false});
    pulling_.end();
    TimerManager::every(pulling_, 0.1f, [this](float) { pull(-0.5f); });
    show();
}

void ReelGauge::stop() {
    pulling_.end();
    SystemGuideModule::removeGuideOnViewChild(reel_);
    reel_->enable(false);
    setVisible(false);
}

void ReelGauge::pull(float by) {
    percent_ = std::clamp(percent_ + by, 0.f, 100.f);
    if (percent_ > 0 && percent_ < 100) return show();
    const bool won = percent_ > 0;
    stop();
    ended_(won);
}

void ReelGauge::show() {
    const bool isWinning = percent_ >= 50;
    green_->setVisible(isWinning);
    red_->setVisible(!isWinning);
    (isWinning ? green_ : red_)->setPercentage(percent_);
    Layout layout("ReelGauge");
    fish_->setPosition(layout.at("fish") + Vec2{0, kLength * percent_ / 100});
}
