/*
 * Shows a caption and the seconds left until a server time, and removes itself when less than one
 * is left. onEnter() ticks at once, so the right number stands there from the start.
 */
#include "gamecore/common/CountDownPlate.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"

CountDownPlate::CountDownPlate(const std::string& words, int64_t time) : BaseLayer({.enabled = false}), time_(time) {
    constexpr Size kPlate{300, 50};
    setContentSize({400, 100});
    setAnchorPoint({0.5f, 0.5f});
    Layout layout("CountDownPlate");
    PlateCrowd::keepOff(
        *addChild(ui::new9Spr("#hwn/bg.png", kPlate), layout.at("plate"), -1));  // nor do news run over it
    layout.add(this, ui::newCaption(words, 20), "words");
    digits_ = layout.add(this, ui::newLabelAtlas("0", "number/ryzznum.png", 42, 55), "digits", {0.5f, 0.5f});
    digits_->setScale(0.7f);
}
void CountDownPlate::onEnter() {
    TimerManager::every(scope, 1, [this](float) { tick(); });
    tick();
}
void CountDownPlate::tick() {
    // Taken from the server's clock each time, not counted down, so late ticks add no error: 1000
    // at 990 shows 10.
    const int64_t left = time_ - GameGlobal().serverTime;
    if (left < 1) return removeSelf();
    digits_->setString(std::to_string(left));
}
