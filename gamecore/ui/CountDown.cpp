/*
 * Keeps the moment to end at and works out the whole seconds left from the clock on each frame, so
 * time spent off screen counts too. The label is told only when that number changes.
 */
#include "gamecore/ui/CountDown.h"

#include "engine/app/Clock.h"
#include "engine/node/Label.h"
#include "gamecore/common/rules/TimeText.h"

void CountDown::start(int64_t seconds) {
    end_ = Clock::seconds() + double(seconds);
    shown_ = -1;
    if (isOnScreen()) onEnter();
}

void CountDown::onEnter() {
    scope.end();
    tick();
    if (isOnScreen() && shown_ != 0) scope.add(Clock::frames().connect([this](float) { tick(); }));
}

void CountDown::tick() {
    // Rounds up, so 0 comes only at the end; the 0.001 keeps clock rounding from turning 90 into
    // 91.
    const int64_t left = std::max<int64_t>(0, int64_t(std::ceil(end_ - Clock::seconds() - 0.001)));
    if (std::exchange(shown_, left) == left) return;
    // The callback may remove this node, so shown_ is read afterwards only if the node still
    // stands.
    const Ref<CountDown> alive(this);
    if (const auto fn = tick_) fn(label_, left);
    else label_.setString(GameUtil::secondFormatTime(left));
    if (alive && shown_ == 0) scope.end();
}

CountDown* ui::createCountDown(Label& label, int64_t seconds, CountDown::Tick tick) {
    if (Node* former = label.getChildByName("countDown")) former->removeSelf();
    auto count = std::make_unique<CountDown>(label, std::move(tick));
    count->setName("countDown");
    count->start(seconds);  // before it joins the screen, where it tells at once
    return label.addChild(std::move(count));
}
