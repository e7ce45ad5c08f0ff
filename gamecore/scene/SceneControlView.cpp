#include "gamecore/scene/SceneControlView.h"

#include "engine/node/Action.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ui.h"

static constexpr float kDeadZone = 14;

SceneControlView::SceneControlView() : Node(Size{kSide, kSide}), reach_(kSide * 0.32f) {
    setName("SceneControlView");
    setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle{kSide / 2, kSide / 2};
    auto plate = ui::newSpr("#common/skillbj.png");
    plate->setScale(kSide / plate->getContentSize().width);
    plate->setOpacity(130);
    addChild(std::move(plate), middle);
    knob_ = addChild(ui::newNode({}), middle);
    knob_->addChild(ui::newSpr("#common/skillbj2.png"), Vec2{});
    knob_->addChild(ui::newSpr("#stretch/glow.png"), Vec2{});
    setTouch({.began =
                  [this](const Touch& t) {
                      const Vec2 from = fromScreen(t.at) - Vec2{kSide / 2, kSide / 2};
                      if (from.length() > kSide / 2) return false;
                      steer(from);
                      return true;
                  },
              .moved =
                  [this](const Touch& t) {
                      steer(fromScreen(t.at) - Vec2{kSide / 2, kSide / 2});
                  },
              .ended = [this](const Touch&) { release(); },
              .cancelled = [this](const Touch&) { release(); }});
}

void SceneControlView::onEnter() {
    // the thumb does not let go because a gate was passed
    Dispatcher::addEventListener(scope, EventType::MAP_ENTER, [this] {
        if (MyPlayer* me = ElementsManager::getMyPlayer(); me && direction_ >= 0) me->setJoystick(direction_);
    });
}

void SceneControlView::steer(Vec2 from) {
    const float length = from.length();
    knob_->stopAllActions();
    knob_->setPosition(Vec2{kSide / 2, kSide / 2} + (length > reach_ ? from * (reach_ / length) : from));
    MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || length < kDeadZone) return;
    if (!me->isSteered()) {
        BattleModule::interrupt();
        SkillModule::forceWay();
    }
    direction_ = int(std::lround(std::atan2(from.x, from.y) / 0.78539816f) + 8) & 7;
    me->setJoystick(direction_);
}

void SceneControlView::release() {
    direction_ = -1;
    knob_->runAction(action::moveTo(0.08f, {kSide / 2, kSide / 2}));
    if (MyPlayer* me = ElementsManager::getMyPlayer()) me->setJoystick(-1);
    BattleModule::goOnSoon();
}
void SceneControlView::onExit() { release(); }
