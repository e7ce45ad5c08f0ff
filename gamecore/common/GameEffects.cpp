/*
 * Plays small reward effects: ingots that fly from the middle of the screen into a corner, coins
 * over a node, and the light of a rise. Each function sets its effect going and returns, and no
 * state is kept between calls. Light and ingots remove themselves at the end of their actions.
 */
#include "gamecore/common/GameEffects.h"

#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

void GameEffects::showGoldEffect() {
    Node* layer = LayerManager().topLayer;
    static constexpr Vec2 kEnd{120, 45};
    // Both bends of the path are drawn once, before the loop, so that all ingots follow the same
    // curve.
    const auto stray = [&] { return layer->fromScreen({float(std::rand() % 171), float(std::rand() % 96)}); };
    const Vec2 first = stray(), second = stray();
    // the ingot, and smaller ones in its wake: behind it, and unseen until it leaves, as they would shine through it
    constexpr float kAppears = 0.5f;
    Node* light = layer->addChild(ui::newRays(), layer->fromScreen(VisibleRect::center()), 99);
    light->setScale(1.3f);
    light->setOpacity(0);
    // The light begins to fade at 0.8 s, when the first ingot has been on its way for 0.3 s.
    light->runAction(
        action::sequence(action::fadeIn(0.3f), action::wait(kAppears), action::fadeOut(0.4f), action::removeSelf()));
    for (int i = 0; i < 7; ++i) {
        Node* ingot =
            layer->addChild(ui::newSpr("#common/bigGold.png"), layer->fromScreen(VisibleRect::center()), i ? 99 : 100);
        // Without the picture the others are not tried either; the light still ends by itself.
        if (!ingot) return;
        if (i == 0) ingot->setName("goldEffect");
        else ingot->setScale(0.6f - 0.05f * float(i));
        ingot->setOpacity(0);
        ingot->setColor({255, 226, 150, 255});  // deep gold, also before the sun
        // The first leaves at 0.5 s. The fourth waits 0.68 s, appears within 0.05 s and leaves at
        // 0.73 s. The fade fills the last 0.05 s of the flight.
        ingot->runAction(
            action::sequence(action::wait(i ? kAppears + 0.06f * float(i) : 0), action::fadeIn(i ? 0.05f : kAppears),
                             action::together(action::bezierTo(0.8f, first, second, layer->fromScreen(kEnd)),
                                              action::scaleTo(0.8f, 0.2f),
                                              action::sequence(action::wait(0.75f), action::fadeOut(0.05f))),
                             action::removeSelf()));
    }
}

void GameEffects::showDropSilverEffect(Node* over) {
    // Without a node the file is not even read; if reading it fails, nothing is shown.
    const auto coins = over ? Particles::read("gamecore/particle/gold.particles") : std::nullopt;
    if (!coins) return;
    const Size size = over->getContentSize();
    over->addChild(std::make_unique<Particles>(*coins), {size.width / 2, size.height}, 100)->setName("coins");
}

void GameEffects::showRise(Node* parent, Vec2 at, int z) {
    AnimationManager::showEffect(parent, {.id = "advanced", .at = at, .loop = false, .z = z, .blend = true});
}
