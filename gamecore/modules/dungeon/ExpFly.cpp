// 经验: what flies to the hero's bar.
#include "gamecore/modules/dungeon/ExpFly.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gameconfig/levelVO.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kTick = 0.1f, kCounts = 1.2f, kFlies = 0.6f;
constexpr float kDigit = 18, kBelow = -28;
constexpr float kSolid = 150;  // of the plate; beyond, it fades
constexpr float kBarLength = 815;

// Filled share of the experience bar, from 0 to 1. A level without a row, or one whose row asks
// for no experience, counts as full, which also avoids dividing by zero; experience beyond the
// need is cut to 1.
float progress() {
    const auto& role = myRole().attr;
    const auto* row = gameconfig::levelVO[role.level];
    return row && row->exp > 0 ? float(std::min(1., double(role.exp) / double(row->exp))) : 1;
}

void launch(Vec2 from) {
    Node* layer = LayerManager().topLayer;
    // The orb lands where the filled part of the bar ends: at a quarter, 0.25 * 815 = 203.75 gives
    // x = 203.
    const Vec2 to{std::floor(progress() * kBarLength), -30};
    Node* orb = layer->addChild(ui::newSpr("#common/expQiu.png"), from);
    const Vec2 first{from.x, 320};
    const Size size = orb->getContentSize();
    Node* core = orb->addChild(ui::newSpr("particle/spark.png"), {size.width / 2, size.height / 2});
    core->setAdditive(true);
    core->setScale(1.6f);
    // The effect may yield no node, and then the orb flies without a tail.
    if (Node* tail = AnimationManager::showEffect(
            orb, {.id = "jingyan_qiu", .at = {size.width / 2, size.height / 2}, .z = -1, .blend = true}))
        tail->runAction(action::tween(kFlies, [before = from](Node& node, float) mutable {
            // The tail is a child of the orb, so the flight is read from how far its parent moved
            // since the last step. Swapping the arguments of atan2 measures the angle clockwise
            // from straight up: upwards is 0, to the right is 90. A step without movement keeps
            // the last angle.
            const Vec2 now = node.getParent()->getPosition(), way = now - std::exchange(before, now);
            if (way.length() > 0) node.setRotation(std::atan2(way.x, way.y) * 57.29578f);
        }));
    // The burst is added to the layer, not to the orb, so it plays on when the orb is removed 0.2
    // seconds later.
    orb->runAction(action::sequence(action::bezierTo(kFlies, first, {820, 180}, to), action::call([layer, to] {
                                        AnimationManager::showEffect(
                                            layer, {.id = "jingyan_bao", .at = to, .loop = false, .z = 100});
                                    }),
                                    action::wait(0.2f), action::removeSelf()));
}

// Shows the amount as two labels while it counts, the leading digit and the rest, then swaps them
// for one label with the exact number. Given a callback, it calls it and removes itself; without
// one it stays.
class Counter : public Node {
public:
    Counter(int64_t amount, std::function<void()> done) : amount_(amount), count_(amount), done_(std::move(done)) {
        constexpr float kLarge = 1.25f;  // it is seen during a fight
        setScale(kLarge);
        const std::string text = std::to_string(amount);
        constexpr float kWord = 64;  // left of the number, which stands in the middle
        const float wide = kDigit * float(text.size()), left = -wide / 2;
        // The plate widens only for long numbers: four digits need 4 * 18 + 64 = 136 and keep
        // scale 1, five need 154 and get about 1.03.
        addChild(ui::newSpr("#common/expAddBg.png"), {-kWord / 2, kBelow}, -2)
            ->setScale(std::max(1.f, (wide + kWord) / kSolid), 1.3f);
        addChild(ui::newCaption("经验+", 26), {left - 6, kBelow})->setAnchorPoint({1, 0.5f});
        AnimationManager::showEffect(  // between plate and words
            this, {.id = "jingyan_fire", .at = {-kWord / 2, 0}, .z = -1, .blend = true});
        lead_ = digits(std::to_string(count_.digit), {left, kBelow}, 0);
        // Both parts are anchored on the left, one digit width apart, so the leading digit keeps
        // its place while the rest changes length. For a single digit this text is empty.
        rest_ = digits(text.substr(1), {left + kDigit, kBelow}, 0);
        whole_ = digits(text, {0, kBelow}, 0.5f);
        whole_->setVisible(false);
    }
    void onEnter() override {
        TimerManager::every(scope, kTick, [this](float) { tick(); });
    }

private:
    DigitLabel* digits(const std::string& text, Vec2 at, float anchor) {
        DigitLabel* label = addChild(ui::newLabelAtlas(text, "number/expAddNumber.png", kDigit, 26), at);
        label->setAnchorPoint({anchor, 0.5f});
        return label;
    }
    void tick() {
        // The repeating timer is not stopped at the end, so later ticks must be turned away here.
        if (++tick_ > count_.ticks) return;
        lead_->setString(std::to_string(count_.leading(tick_)));
        if (amount_ >= 10) rest_->setString(std::to_string(count_.rest(tick_)));
        // The steps are rounded down and the rest ends near the true value, not on it, so the last
        // tick brings in the exact amount.
        if (tick_ < count_.ticks) return;
        whole_->setVisible(true);
        lead_->setVisible(false);
        rest_->setVisible(false);
        if (!done_) return;
        // Fills up to 1.2 seconds whatever the number of ticks: 7 ticks leave 0.5 seconds to read
        // the amount, 12 leave practically none.
        TimerManager::after(scope, kCounts - kTick * float(count_.ticks), [this] {
            // The callback runs first, since removing the node may destroy the counter that holds
            // it.
            done_();
            removeSelf();
        });
    }

    const int64_t amount_;
    const ExpFly::Count count_;
    const std::function<void()> done_;
    DigitLabel *lead_, *rest_, *whole_;
    int tick_ = 0;
};

struct Shown {
    Ref<Counter> counter;
};

}  // namespace

// Splits the amount by its highest power of ten. For 4567 the unit is 1000 and the digit 4, which
// gives 12 ticks, 3 for each unit of the digit, and a step of 999 / 12 = 83, so the rest climbs to
// 996. As step * ticks stays below the unit, the rest never outgrows its places.
ExpFly::Count::Count(int64_t amount) {
    constexpr int kTicks[] = {10, 10, 9, 12, 10, 12, 7, 8, 9};  // each a multiple of its digit
    int64_t unit = 1;
    while (amount / unit >= 10) unit *= 10;
    // The clamp keeps the table index valid for an amount of 0 or less too, which newCounter does
    // not turn away.
    digit = int(std::clamp<int64_t>(amount / unit, 1, 9));
    ticks = kTicks[digit - 1];
    perUnit = ticks / digit;
    if (unit == 1) return;  // a single digit counts alone
    step = (unit - 1) / ticks;
    // An amount ending in 0 keeps that 0 throughout the count: for 3000 the step 999 / 9 = 111
    // becomes 110.
    if (amount % 10 == 0) step -= step % 10;
}
// The digit on show begins with the final one instead of a 0, then climbs from 1: for a 4 with 3
// ticks each, ticks 0 to 2 show 4, tick 3 shows 1, tick 6 shows 2 and tick 12 shows 4 again.
int ExpFly::Count::leading(int tick) const { return tick < perUnit ? digit : tick / perUnit; }

Owned<Node> ExpFly::newCounter(int64_t amount) { return make<Counter>(amount, nullptr); }

void ExpFly::play(int64_t amount, Vec2 at) {
    if (amount <= 0) return;
    at.x += (Screen::size().width - 960) / 2;  // places are those of the smallest screen; windows stand in the middle
    Ref<Counter>& counter = singleton<Shown>().counter;
    // One counter is up at a time; the handle still points to the earlier one here, so it must go
    // before the handle is set anew.
    if (counter) counter->removeSelf();
    counter = LayerManager().topLayer->addChild(make<Counter>(amount, [at] { launch(at); }), at);
    counter->setName(std::string(NewsLane::kCounter));
    NotifyOnScreen::makeWay();
}

MODULE(expFly) {
    // The event carries no place, so the default kRecycling applies.
    Dispatcher::addEventListener(EventType::EXP_ADD_ANI_EFF, [](int64_t amount) { ExpFly::play(amount); });
}
