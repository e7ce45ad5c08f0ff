/*
 * Shrinking, flight and callback run in one sequence, so `then` comes last, after about 0.9
 * seconds.
 */
#include "gamecore/common/tell/FlyHome.h"

#include "engine/node/Action.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/util/VisibleRect.h"

void flyHome(Node& window, Vec2 home, std::function<void()> then) {
    // The target is converted to windowLayer's coordinates, which suits a window lying directly in
    // it.
    const Vec2 button = LayerManager().windowLayer->fromScreen(VisibleRect::rightTop() - home);
    window.runAction(
        action::sequence(action::scaleTo(0.1f, 0.1f), action::moveTo(0.8f, button), action::call(std::move(then))));
}
