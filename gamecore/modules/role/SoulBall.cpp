#include "gamecore/modules/role/SoulBall.h"

#include <cmath>

#include "engine/node/Action.h"
#include "gamecore/modules/role/SoulTraining.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Size kSize{128, 250};
constexpr Vec2 kBall{64, 184};
constexpr float kRadius = 55;  // of the glass within its golden rim
constexpr float kPicture = 116;

Owned<Node> newArrow(const char* picture, float way) {
    auto arrow = ui::newSpr(picture);
    if (!arrow) return nullptr;
    arrow->runAction(
        action::forever(action::sequence(action::moveBy(0.3f, {0, way}), action::moveBy(0.3f, {0, -way}))));
    return arrow;
}
}  // namespace

SoulBall::SoulBall(int index) : Node(kSize) {
    setAnchorPoint({0.5f, 0.5f});
    const std::string ball = "#peiYang/ball" + std::to_string(index + 1) + ".png";
    addChild(ui::newSpr("#peiYang/glass.png"), kBall)->setColor({110, 100, 110, 255});
    liquid_ = addChild(ui::newProgress(Progress::Kind::FromBottom, ball, 0), kBall, 1);
    surface_ = addChild(ui::newSpr(ball), kBall, 1);  // seen from above, the liquid ends in a disc
    surface_->setAdditive(true);
    wave_ = addChild(ui::newSpr("#peiYang/wave.png"), kBall, 2);
    wave_->runAction(action::forever(action::sequence(action::fadeTo(0.7f, 130), action::fadeTo(0.7f, 255))));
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
    const float part = a.cap > 0 ? std::min(1.f, float(double(value) / double(a.cap))) : 0;
    name_->setString(a.name);
    value_->setString("+" + std::to_string(value));
    cap_->setString(std::to_string(a.value) + "/" + std::to_string(a.cap));
    cap_->setScale(std::min(1.f, 108 / std::max(1.f, cap_->getContentSize().width)));
    full_->setVisible(a.isFull());
    // the picture is wider than the glass: the liquid rises within the glass only
    liquid_->setPercentage(part < 0.004f ? 0 : 100 * ((kPicture / 2 - kRadius) + part * 2 * kRadius) / kPicture);
    const float height = (part * 2 - 1) * kRadius;
    const float width = std::sqrt(std::max(0.01f, 1 - height * height / (kRadius * kRadius)));
    for (Node* top : {surface_, wave_}) {
        top->setVisible(part > 0.02f && part < 0.98f);
        top->setPosition(kBall.x, kBall.y + height);
    }
    surface_->setScale(width * 2 * kRadius / kPicture, width * 0.2f);
    wave_->setScale(width, 1);

    change_->setString((a.change >= 0 ? "+" : "") + std::to_string(a.change));
    change_->setColor(a.change > 0 ? ui::color::green : a.change < 0 ? ui::color::red : ui::color::white);
    up_->setVisible(a.change > 0);
    down_->setVisible(a.change < 0);
}

void SoulBall::celebrate() {
    AnimationManager::showEffect(this,
                                 {.id = "lianhunchenggong", .at = {kBall.x, kBall.y - 40}, .loop = false, .z = 5});
}
