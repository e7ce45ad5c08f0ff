/*
 * Keeps one guide arrow on the window layer, placed at its control anew on each timer tick, with
 * an optional dark mask around that control. The arrow watches its control and bubble and removes
 * itself when either is gone; its exit takes the mask along, whichever way it was removed.
 */
#include "gamecore/modules/newerGuide/GuideArrow.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ScreenCover.h"

namespace {

// Both are references that do not own; isShown() relies on arrow being empty once the node is
// gone.
struct State {
    Ref<> arrow, mask;
};

/// Follows its control over the window layer.
class Arrow : public Node {
public:
    Arrow(Node& control, const GuideArrow::Look& look) : control_(&control) {
        setName("guideArrow");
        const Vec2 middle = control.toScreen()(control.getBox().center());
        const auto dir = look.dir ? GuideTip::Dir(look.dir) : GuideTip::directionAt(middle);
        tip_ = addChild(ui::newGuideTip({.dir = dir, .say = look.text, .touchEnable = true, .control = &control}));
    }
    void onEnter() override {
        follow();
        TimerManager::every(scope, 0, [this](float) { follow(); });
    }
    void onExit() override {
        if (auto& mask = singleton<State>().mask) mask->removeSelf();
    }

private:
    void follow() {
        // tip_ is empty once the bubble has been taken away, and the arrow has no use without it.
        if (!control_ || !control_->isOnScreen() || !tip_) return removeSelf();
        // A control that is merely hidden keeps its arrow, which shows again together with it.
        setVisible(control_->isShown());
        if (const Node* parent = getParent())
            setPosition(control_->convertTo(*parent, control_->getBox().center()) + Vec2{0, 3});
    }
    Ref<> control_, tip_;
};

}  // namespace

void GuideArrow::remove() {
    if (auto& arrow = singleton<State>().arrow) arrow->removeSelf();
}

bool GuideArrow::isShown() { return bool(singleton<State>().arrow); }
void GuideArrow::pointAt(Node& control, const Look& look) {
    // Must precede the new mask: the old arrow's exit removes whatever mask is stored, and would
    // take the new one.
    remove();
    State& s = singleton<State>();
    if (look.dark) s.mask = ui::createClippingCircleNode(control);
    s.arrow = LayerManager().windowLayer->addChild(make<Arrow>(control, look), PanelManager::getNextOrder());
}
