#pragma once
#include <cstdint>
#include <functional>

#include "engine/node/Node.h"

class Label;

/// Counts down on a label for as long as the label is there, exactly even while nobody looks:
///     ui::createCountDown(*label, 90);                                      // 00:01:30 …
///     ui::createCountDown(*label, 5, [](Label& l, int left) { … });        // now, then each second down to 0
class CountDown : public Node {
public:
    using Tick = std::function<void(Label& label, int64_t secondsLeft)>;
    CountDown(Label& label, Tick tick) : label_(label), tick_(std::move(tick)) {}
    void start(int64_t seconds);
    void stop() { scope.end(); }
    void onEnter() override;

private:
    void tick();
    Label& label_;
    Tick tick_;
    double end_ = 0;
    int64_t shown_ = -1;
};

namespace ui {
/// Replaces a countdown that the label may have.
CountDown* createCountDown(Label& label, int64_t seconds, CountDown::Tick tick = {});
}  // namespace ui
