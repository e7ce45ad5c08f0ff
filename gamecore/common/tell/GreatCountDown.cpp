/*
 * Shows one large countdown at a time, held in a shared Ref so that a new one can remove the
 * former. Each second lowers the count, and reaching zero removes the node and runs the callback.
 * Being hidden, replaced or carried to another map ends it without the callback.
 */
#include "gamecore/common/tell/GreatCountDown.h"

#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

class Digits : public Node {
public:
    Digits(int seconds, std::function<void()> done, const std::string& caption)
        : left_(seconds), done_(std::move(done)) {
        if (!caption.empty()) addChild(ui::newCaption(caption, 34), {0, 88})->setAnchorPoint({0.5f, 0.5f});
        digits_ = addChild(ui::newLabelAtlas("", "number/biwunum.png", 68.2f, 86));
        digits_->setAnchorPoint({0.5f, 0.5f});
    }
    void onEnter() override {
        // it is often told before he is there, and is seen from then on; who only jumps stays
        const int ahead = SceneModule::getNextMap(), own = ahead ? ahead : GameGlobal().map.mapId;
        // While a map change is pending the digits belong to the map ahead and stay invisible
        // until it is reached.
        setVisible(!ahead);
        Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this, own] {
            if (GameGlobal().map.mapId != own) return removeSelf();
            setVisible(true);
            goOn();
        });
        TimerManager::every(scope, 1, [this](float) { next(); });
        show();
    }

private:
    // Time runs on while invisible, but the end waits for the arrival: of 5 seconds told 2 ahead,
    // the player sees 3; if all have passed, goOn finishes at once.
    void next() {
        --left_;
        if (isVisible()) goOn();
    }
    void goOn() {
        if (left_ > 0) return show();
        // Moved out first, because removeSelf may destroy this node and its members with it.
        const auto done = std::move(done_);
        removeSelf();
        if (done) done();
    }
    // The three actions last 0.95 seconds together, so they fit between two ticks.
    void show() {
        digits_->setString(std::to_string(left_));
        digits_->setScale(1.8f);
        digits_->setOpacity(255);
        digits_->runAction(action::sequence(action::scaleTo(0.25f, 1.1f, Ease::BackOut), action::wait(0.45f),
                                            action::fadeTo(0.25f, 60)));
    }
    int left_;
    std::function<void()> done_;
    DigitLabel* digits_;
};
Ref<Node>& shown() { return singleton<Ref<Node>>(); }

}  // namespace

void GreatCountDown::show(int seconds, std::function<void()> done, const std::string& caption) {
    hide();
    // Nothing to count: the former countdown is gone already, and the callback runs right away.
    if (seconds <= 0) return done ? done() : void();
    auto digits = make<Digits>(seconds, std::move(done), caption);
    digits->setName("greatCountDown");
    const Rect screen = VisibleRect::getVisibleRect();
    // above the hero, who stands in the middle
    shown() = LayerManager().uiLayer->addChild(std::move(digits), Vec2{screen.width / 2, screen.height * 0.68f}, 50);
}
void GreatCountDown::hide() {
    if (Node* digits = shown().get()) digits->removeSelf();
}
