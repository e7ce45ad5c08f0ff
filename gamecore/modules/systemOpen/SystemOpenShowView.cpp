/*
 * Celebrates one newly opened function on a dark cover and waits for a touch. The constructor
 * picks picture and caption from the event's data and keeps a copy; on the touch leave() uses that
 * copy to find the matching button of the main screen, sends lights there and removes the view.
 * The tower and the ladder also get their own window, opened by a timer once the lights have
 * landed.
 */
#include "gamecore/modules/systemOpen/SystemOpenShowView.h"

#include "engine/node/Action.h"
#include "gameconfig/skillVO.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/MainUIActivityView.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIFuncView.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr Color kBackdrop{0, 0, 0, 220};
constexpr Vec2 kNoButton{605, 564};
constexpr int kLights = 5;
// The lights take 0.2 + 1.3 = 1.5 seconds, so the window opens 0.1 after they are gone; whoever
// changes the flight must change this too.
constexpr float kOpensAfter = 1.6f, kSlot = 80;

// A button number other than 0 picks from the function bar, 0 picks by floor and weight from the
// activities. Without a main screen, or without such a button, the fixed point kNoButton serves.
// The result is in screen coordinates.
Vec2 targetOf(const SystemOpenShow& what) {
    const MainUIView* hud = MainUIController::getMainUIView();
    const UIButton* button = !hud          ? nullptr
                             : what.button ? hud->funcView->getFuncBtnByIndex(what.button)
                                           : hud->activityView->getBtnByPlace(what.floor, what.weight);
    return button ? button->toScreen()(button->getBox().center()) : kNoButton;
}

/// Each light takes its own way.
void flyLights(Vec2 target) {
    Node* layer = LayerManager().topLayer;
    const Vec2 middle = VisibleRect::center();
    // The 1 added keeps the modulus above zero when the way is shorter than one. A way of -200.5
    // gives a whole number from 0 to 200.
    const auto stray = [](float way) { return float(std::rand() % (int(std::abs(way)) + 1)); };
    for (int i = 0; i < kLights; ++i) {
        const float aside = std::rand() % 2 ? -100 : 100;
        const Vec2 bend{stray(middle.x - target.x) + aside, stray(middle.y - target.y) + aside};
        // Hung on the top layer and not on the view, which leave() removes while the lights still
        // fly.
        Node* light = layer->addChild(ui::newSpr("particle/goods.png"), layer->fromScreen(middle + Vec2{0, 32}), 100);
        light->setName("unlockLight");
        light->setAdditive(true);
        light->runAction(action::sequence(
            action::wait(0.2f),
            action::bezierTo(1.3f, layer->fromScreen(middle), layer->fromScreen(bend), layer->fromScreen(target)),
            action::removeSelf()));
    }
}

}  // namespace

SystemOpenShowView::SystemOpenShowView(SystemOpenShow what) : BaseLayer({.enabled = false}), what_(what) {
    setName("SystemOpenShowView");
    constexpr float top = 172;  // between the light and what is told meanwhile
    addChild(make<ScreenCover>(ScreenCover::Options{.color = kBackdrop, .onTouch = [this] { leave(); }}), -5);
    AnimationManager::showEffect(this, {.id = "jipinzhanshi", .at = {0, -10}});
    Node* hint =
        addChild(ui::newLabel("点击任意处继续", {.size = 20, .color = ui::color::gold, .stroke = 2}), {0, -230}, 2);
    hint->runAction(action::forever(action::sequence(action::fadeTo(0.8f, 110), action::fadeTo(0.8f, 255))));
    if (what.type == SystemOpenShow::RuneTower) {
        addChild(ui::newSpr("#runeTower/4.png"), {0, -20}, 2);
        addChild(ui::newSpr("#runeTower/opentips.png"), {0, top}, 2);
    } else if (what.type == SystemOpenShow::Ladder) {
        addChild(ui::newSpr("#systemOpen/ladder.png"), {0, -20}, 2);
        addChild(ui::newSpr("#shenqi/openSystem_Qualifying.png"), {0, top}, 2);
    } else if (const auto* skill = gameconfig::skillVO[what.sid]; what.type == SystemOpenShow::Skill && skill) {
        Node* slot = addChild(ui::newSpr("#common/skillbj.png"), {0, -14}, 2);
        Node* icon = slot->addChild(ui::newSpr(SkillModel::getPicture(*skill)), slot->getBox().center());
        // A picture 64 wide is scaled by 80 / 64 = 1.25; the slot's own 1.6 then enlarges both.
        icon->setScale(kSlot / icon->getContentSize().width);  // those of the tower are smaller
        slot->setScale(1.6f);
        addChild(ui::newCaption("恭喜解锁" + std::string(skill->name), 44), {0, top}, 2);
    }
}

void SystemOpenShowView::leave() {
    flyLights(targetOf(what_));
    if (what_.type == SystemOpenShow::RuneTower || what_.type == SystemOpenShow::Ladder) {
        const char* window = what_.type == SystemOpenShow::RuneTower ? "OPEN_CLOSE_INFINITE_TOWER_VIEW"
                                                                     : "OPEN_CLOSE_CROSSQUALIFYING_VIEW";
        Dispatcher::openByName("OPEN_CLOSE_REALM_VIEW", kClose);
        // The timer fires after this view is removed, so it takes only the pointer to a string
        // literal, and not this.
        TimerManager::addTimeOut([window](float) { Dispatcher::openByName(window); }, kOpensAfter);
    }
    removeSelf();
}
