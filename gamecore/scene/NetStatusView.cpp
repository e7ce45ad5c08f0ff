#include "gamecore/scene/NetStatusView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"

static constexpr int kGood = 150, kPoor = 400, kLost = 9999;  // milliseconds

NetStatusView::NetStatusView() : Label("", {.size = 14, .stroke = 1}) {
    setName("netStatus");
    setAnchorPoint({1, 0.5f});
}
void NetStatusView::onEnter() {
    show();
    TimerManager::every(scope, 1, [this](float) { show(); });
}
void NetStatusView::show() {
    const int delay = GameGlobal().netDelay;
    setString(delay >= kLost ? "已断开" : std::to_string(delay) + "ms");
    setColor(delay <= kGood ? ui::color::green : delay <= kPoor ? ui::color::yellow : ui::color::red);
}
