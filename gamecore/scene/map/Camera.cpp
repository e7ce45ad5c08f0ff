#include "gamecore/scene/map/Camera.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr Vec2 kMiddle{0, 40};  // of a hero, above his feet

struct State {
    Vec2 wanted = kMiddle, now = kMiddle;  // from his feet
    double next = 0, soughtAt = 0, livedAt = 0;
};

/// The view rises before a giant, so that it is seen whole: below the bars, and the hero above what tells his strength.
float raise(const MyPlayer& me) {
    constexpr int kSight = 10;
    constexpr float kTall = 260, kPart = 0.1f;  // points; of the screen
    const auto& beasts = ElementsManager::getAllMonsterCache();
    const bool towers = std::any_of(beasts.begin(), beasts.end(), [&](auto& entry) {
        const Monster& beast = *entry.second;
        return (beast.getGirth() || beast.getHeight() > kTall) && !beast.isDead &&
               beast.getPosition().y > me.getPosition().y &&
               getGridDistance(beast.gridPosition(), me.gridPosition()) <= kSight;
    });
    return towers ? kPart * Screen::size().height : 0;
}

/// On a high back his name would stand under the buttons.
float aboveUsual(const MyPlayer& me) {
    constexpr float kRider = 120;
    return std::max(0.f, me.getHeight() - kRider);
}

/// Whom he has to do with: the target, else the giant before him or what he has come to touch.
const Element* partner(const MyPlayer& me) {
    constexpr int kSight = 9, kTouch = 4;
    const auto distance = [&](const Element& e) { return getGridDistance(e.gridPosition(), me.gridPosition()); };
    if (const Element* target = ElementsManager::getLockTarget()) return distance(*target) <= kSight ? target : nullptr;
    const Element* nearest = nullptr;
    for (auto& [id, thing] : ElementsManager::getAllMonsterCache()) {
        const int sight = thing->isCollect ? kTouch : thing->getGirth() ? kSight : 0;
        if (!thing->isDead && distance(*thing) <= sight && (!nearest || distance(*thing) < distance(*nearest)))
            nearest = thing;
    }
    return nearest;
}

/// The nearest place of the view from which both can be seen.
Vec2 seek(const MyPlayer& me, const Element& other, Vec2 usual, Vec2 now) {
    constexpr float kStep = 26, kCovered = 900, kTurning = 0.4f;
    constexpr int kSteps = 7;
    const MapView& map = *SceneModule::getMap();
    const float near = MapView::nearness();
    const Size screen = Screen::size();
    const std::vector<Rect>& parts = PlateCrowd::shownParts();
    const auto bodyOf = [&](const Element& e, float half, Vec2 look) {
        const Vec2 feet = (e.getStand() - look) * near + Vec2{screen.width, screen.height} / 2;
        return Rect{feet.x - half * near, feet.y - 24, 2 * half * near, (e.getHeight() + 34) * near};
    };
    Vec2 best = usual;
    float least = 1e9f;
    for (int x = -kSteps; x <= kSteps; ++x)
        for (int y = -kSteps; y <= kSteps; ++y) {
            const Vec2 at = usual + Vec2{float(x), float(y)} * kStep, look = map.within(me.getPosition() + at);
            const float cost = (PlateCrowd::hidden(bodyOf(me, 30, look), parts) +
                                PlateCrowd::hidden(bodyOf(other, 40 + 50 * float(other.getGirth()), look), parts)) *
                                   kCovered +
                               (at - usual).length() + (at - now).length() * kTurning;
            if (cost < least) least = cost, best = at;
        }
    return best;
}

}  // namespace

Vec2 Camera::follow(const MyPlayer& me, float dt) {
    constexpr double kThink = 0.15, kCalm = 1.5;  // seconds; the next beast is near in a pack
    constexpr float kQuick = 2.8f;                // of the way each second
    State& s = singleton<State>();
    if (const double now = Clock::seconds(); now >= s.next || now < s.next - kThink) {
        s.next = now + kThink;
        const Vec2 usual = kMiddle + Vec2{0, raise(me) + aboveUsual(me)};
        // once a window asks him how he comes back, the fallen lies between it and the tracker
        constexpr float kTracker = 250, kHalfWindow = 228;
        constexpr double kFalls = 1.5;  // before that nothing moves
        if (!me.isDead) s.livedAt = now;
        const bool isAsked = now > s.livedAt + kFalls && PanelManager::getTitleRow() && !VisibleRect::isNarrow();
        const float middle = VisibleRect::center().x,
                    between = (VisibleRect::side() + kTracker + middle - kHalfWindow) / 2;
        const Element* other = me.isDead || me.isSteered() ? nullptr : partner(me);
        if (other) s.wanted = seek(me, *other, usual, s.wanted), s.soughtAt = now;
        else if (isAsked) s.wanted = usual + Vec2{(middle - between) / MapView::nearness(), 0};
        else if (now > s.soughtAt + kCalm || now < s.soughtAt) s.wanted = usual;
    }
    s.now += (s.wanted - s.now) * std::min(1.f, kQuick * dt);
    return me.getPosition() + s.now;
}
