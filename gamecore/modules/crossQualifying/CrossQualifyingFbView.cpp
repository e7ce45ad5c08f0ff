#include "gamecore/modules/crossQualifying/CrossQualifyingFbView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/ui/ui.h"

CrossQualifyingFbView::CrossQualifyingFbView(int64_t end) : end_(end) {
    addChild(ui::new9Spr("#hwn/bg.png", {250, 50}), Vec2{0, 0}, -1)->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newCaption("战斗剩余", 22), Vec2{-46, 0})->setAnchorPoint({0.5f, 0.5f});
    left_ = addChild(ui::newLabelAtlas("", "number/crossQualifying.png", 20, 28), Vec2{46, 0});
    left_->setAnchorPoint({0.5f, 0.5f});
    left_->setScale(1.5f);
    addChild(ui::newCaption("秒", 22), Vec2{96, 0})->setAnchorPoint({0.5f, 0.5f});
}
void CrossQualifyingFbView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] {
        if (GameGlobal().map.mapId != CrossQualifyingModel::kMap) removeSelf();
    });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    tick();
}
void CrossQualifyingFbView::tick() {
    const int64_t left = end_ - GameGlobal().serverTime;
    if (left < 0) return removeSelf();
    left_->setString(std::to_string(left));
}
