#include "gamecore/modules/crossQualifying/CrossQualifyingFbView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"

CrossQualifyingFbView::CrossQualifyingFbView(int64_t end) : end_(end) {
    left_ = addChild(ui::newLabelAtlas("", "number/crossQualifying.png", 20, 28));
    left_->setAnchorPoint({0.5f, 0.5f});
    left_->setScale(1.6f);
}
void CrossQualifyingFbView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { removeSelf(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    tick();
}
void CrossQualifyingFbView::tick() {
    const int64_t left = end_ - GameGlobal().serverTime;
    if (left < 0) return removeSelf();
    left_->setString(std::to_string(left));
}
