/*
 * Hangs a named child on a walker which compares his position ten times a second with the last one
 * it marked. Once he is at least 46 away, an effect is left on the map's ground at the place he
 * came from.
 */
#include "gamecore/scene/elements/Footprints.h"

#include "gameconfig/itemVO.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/map/MapView.h"

static constexpr std::string_view kName = "footprints";

void Footprints::follow(Node& walker, int trail) {
    auto* now = static_cast<Footprints*>(walker.getChildByName(kName));
    // Without such a child the trail counts as 0, so asking for 0 then changes nothing.
    if ((now ? now->trail_ : 0) == trail) return;
    if (now) now->removeSelf();
    if (trail) walker.addChild(make<Footprints>(trail))->setName(std::string(kName));
}

Footprints::Footprints(int trail) : trail_(trail) {}

void Footprints::onEnter() {
    constexpr float kEvery = 0.1f, kApart = 46;
    last_ = getParent()->getPosition();
    TimerManager::every(scope, kEvery, [this](float) {
        const Vec2 now = getParent()->getPosition();
        const MapView* map = SceneModule::getMap();
        if (!map || !getParent()->isShown() || (now - last_).length() < kApart) return;
        // Moved on before the item is looked up: the next distance counts from here even if
        // nothing is drawn.
        const Vec2 left = std::exchange(last_, now);
        const auto* item = gameconfig::itemVO[trail_];
        if (item && FigureDef::load(AnimationManager::TYPE_EFFECT, item->s5picName))
            AnimationManager::showEffect(map->getGround(),
                                         {.id = std::string(item->s5picName), .at = left, .loop = false, .soft = true});
    });
}
