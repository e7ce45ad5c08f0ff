/*
 * Draws one soul attribute as a ball of liquid with its name, value, cap and pending change. The
 * constructor builds all the parts once, show() only updates them, and celebrate() relies on the
 * arrows that the last show() left visible.
 */
#include "gamecore/modules/role/SoulBall.h"

#include "engine/node/Action.h"
#include "gamecore/common/Liquid.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/modules/role/SoulTraining.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Size kSize{128, 250};
constexpr Vec2 kBall{64, 184};

// Bobs without end: by way in 0.3 seconds and back again, so it doesn't drift. A negative way
// starts downwards.
Owned<Node> newArrow(const char* picture, float way) {
    auto arrow = ui::newSpr(picture);
    arrow->runAction(
        action::forever(action::sequence(action::moveBy(0.3f, {0, way}), action::moveBy(0.3f, {0, -way}))));
    return arrow;
}
}  // namespace

SoulBall::SoulBall(int index) : Node(kSize) {
    setAnchorPoint({0.5f, 0.5f});
    // Pictures are numbered from 1: index 0 takes ball1.png and surface1.png.
    const std::string kind = std::to_string(index + 1) + ".png";
    ball_ = addChild(make<Liquid>("#peiYang/", "ball" + kind, "surface" + kind), kBall, 1);
    shade_ = addChild(ui::newSpr("#common/shadow.png"), kBall, 2);  // below the number
    shade_->setScale(1.1f, 0.42f);
    value_ = addChild(ui::newLabel("", {.size = 20, .stroke = 2}), kBall, 3);
    full_ = addChild(ui::newSpr("#peiYang/full.png"), {kBall.x, kBall.y + 30}, 3);
    addChild(ui::new9Spr("#common/normalBj.png", {128, 108}), {kBall.x, 66}, -2);
    name_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), {kBall.x, 104});
    cap_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::plain}), {kBall.x, 76});
    change_ = addChild(ui::newLabel("", {.size = 20}), {kBall.x, 40});
    up_ = addChild(newArrow("#peiYang/up.png", 3), {104, 40}, 1);
    down_ = addChild(newArrow("#peiYang/down.png", -3), {104, 40}, 1);
}

void SoulBall::show(const SoulAttribute& a) {
    const int64_t value = std::max<int64_t>(0, a.value);
    // The filled share, from 0 to 1: 150 of 600 gives 0.25, more than the cap still gives 1, and a
    // cap of 0 leaves the ball empty instead of dividing by it.
    const float part = a.cap > 0 ? std::min(1.f, float(double(value) / double(a.cap))) : 0;
    name_->setString(a.name);
    value_->setString("+" + std::to_string(value));
    cap_->setString(GameUtil::expToOther(a.value) + "/" + GameUtil::expToOther(a.cap) + (a.isFull() ? "(满)" : ""));
    // Shrinks a long text to 118 wide, so a width of 236 is scaled by 0.5, while short ones keep
    // their size. It has to follow setString(), whose text decides the width.
    cap_->setScale(std::min(1.f, 118 / std::max(1.f, cap_->getContentSize().width)));
    full_->setVisible(a.isFull());
    ball_->fill(part);
    shade_->setVisible(part > 0);  // in an empty ball it would be a stain
    // Negative numbers bring their own sign; zero is shown as +0.
    change_->setString((a.change >= 0 ? "+" : "") + std::to_string(a.change));
    change_->setColor(a.change > 0 ? ui::color::green : a.change < 0 ? ui::color::red : ui::color::white);
    up_->setVisible(a.change > 0);
    down_->setVisible(a.change < 0);
}

// Call it before show() gets the saved state: a change of 0 hides both arrows, and then no effect
// would play.
void SoulBall::celebrate() {
    if (!up_->isVisible() && !down_->isVisible()) return;  // it stayed as it was
    AnimationManager::showEffect(this,
                                 {.id = "lianhunchenggong", .at = {kBall.x, kBall.y - 40}, .loop = false, .z = 5});
}
