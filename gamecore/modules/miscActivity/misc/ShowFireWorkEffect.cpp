// 烟花: fires burst over the land for half a minute; one goes on playing under them.
#include <cmath>
#include <random>

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/fair.h"

namespace {

// The map on which a show may go on, and the show's depth within the scene layer.
constexpr int kMap = 400008, kOverMap = 6;
constexpr float kPause = 2;  // seconds
constexpr const char *kRed = "yanhua", *kBlue = "yanhualan";

// Darkens the land and lets fires burst until its count runs out, then removes itself. Closing it
// earlier is left to the listener below.
class ShowFireWorkEffect : public Node {
public:
    // The time is a number of ticks, each kPause long, not of seconds.
    explicit ShowFireWorkEffect(int time) : Node(Screen::size()), time_(time) { setName("ShowFireWorkEffect"); }
    void onEnter() override {
        constexpr Color kNight{6, 8, 40, 165};  // by day nobody would see them
        Node* night = addChild(make<ColorBox>(getContentSize(), kNight), -1);
        // Starts invisible and is dark after one second, before the first tick at two.
        night->setOpacity(0);
        night->runAction(action::fadeIn(1));
        // Asked for in advance, so that the pictures have two seconds to load before the first
        // burst.
        for (const char* fire : {kRed, kBlue}) AnimationManager::preload(AnimationManager::TYPE_EFFECT, fire);
        TimerManager::every(scope, kPause, [this](float) {
            // Counted before the burst: with 2, the first tick bursts and the second ends the show
            // after four seconds. With 0 or less it ends at the first tick. Nothing may follow
            // removeSelf here, hence the return.
            if (--time_ <= 0) return removeSelf();
            burst();
        });
    }
    /// One or two, not at the same moment.
    void burst() {
        // Shorter than kPause, so the fires of one tick are due before the next tick comes.
        constexpr float kLatest = 1.6f;
        // The number is drawn once, at the start of the loop, with even chances for one and two.
        for (int left = any(0, 1) < 0.5f ? 1 : 2; left > 0; --left)
            TimerManager::after(scope, any(0, kLatest), [this] { fire(); });
    }
    /// Red and golden, or violet and blue, anywhere over the land.
    void fire() {
        // Keeps the centre of a fire off the border. The area has to be more than 100 wide and
        // high, or the range for the draw would be upside down.
        constexpr float kEdge = 50;
        const Size size = getContentSize();
        fire({std::round(any(kEdge, size.width - kEdge)), std::round(any(kEdge, size.height - kEdge))},
             any(0, 1) < 0.5f, any(1.2f, 1.6f));
    }
    void fire(Vec2 at, bool isRed, float large) {
        // Played once, not looped. The effect may be null, and then there is nothing to scale.
        if (Node* shown = AnimationManager::showEffect(
                this, {.id = isRed ? kRed : kBlue, .at = at, .loop = false, .blend = true}))
            shown->setScale(large);
    }

private:
    // From must not be greater than to, as the distribution requires. The generator is seeded at
    // the first call and shared by all shows.
    static float any(float from, float to) {
        static std::minstd_rand random{std::random_device()()};  // not the game's dice
        return std::uniform_real_distribution(from, to)(random);
    }
    int time_;
};

}  // namespace

MODULE(fireworks) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_FIREWORK_EFFECT_VIEW, [](const FireworkShow& how) {
        // Lives as long as the listener, so that a later event finds the show that is running. A
        // second opening neither restarts nor lengthens it.
        static Ref<Node> show;
        if (how.close && show) show->removeSelf();
        if (how.close || show) return;
        show = LayerManager().sceneLayer->addChild(make<ShowFireWorkEffect>(how.time), kOverMap);
    });
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        // Arriving on kMap leaves a running show alone; any other map ends it. Without a show the
        // closing event does nothing.
        if (GameGlobal().map.mapId != kMap)
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FIREWORK_EFFECT_VIEW, FireworkShow{kClose});
    });
    ProtoManager::addListenServer([](const m_jieri_xqyh_refresh_toc&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FIREWORK_EFFECT_VIEW, FireworkShow{});
    });
}

SHOW_VIEW(ShowFireWorkEffect) {
    // Added directly instead of by the event, because the sample needs the node to place its
    // fires. Its random bursts begin only at two seconds.
    auto* show = LayerManager().sceneLayer->addChild(make<ShowFireWorkEffect>(15));
    const Size size = show->getContentSize();
    struct {
        float after, x, y, large;
    } constexpr kFires[] = {{1.1f, 0.24f, 0.62f, 1.4f}, {1.35f, 0.76f, 0.56f, 1.6f}, {1.4f, 0.5f, 0.4f, 1.2f}};
    // The fires come at fixed spots and are all lit by 1.4 seconds.
    for (const auto& one : kFires)  // the picture of them is taken after two seconds
        TimerManager::after(show->scope, one.after, [=] {
            // The outer two, at 0.24 and 0.76 of the width, are red and the middle one blue. The
            // values are captured by copy, since this runs after the loop is over.
            show->fire({size.width * one.x, size.height * one.y}, one.x > 0.7f || one.x < 0.3f, one.large);
        });
}
