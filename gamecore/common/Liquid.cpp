#include "gamecore/common/Liquid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

static constexpr float kGlass = 0.95f;  // of the picture; around it is the golden rim

namespace {
/// Seen a little from above, it ends in a disc.
struct Surface : Node {
    explicit Surface(Color c) : color(c) {}
    void draw(Painter& painter) override {
        constexpr int kCorners = 64;
        std::array<Vec2, kCorners> rim;
        const Size half{getContentSize().width / 2, getContentSize().height / 2};
        for (int i = 0; i < kCorners; ++i) {
            const float turn = float(i) * 2 * std::numbers::pi_v<float> / kCorners;
            rim[size_t(i)] = {half.width * (1 + std::cos(turn)), half.height * (1 + std::sin(turn))};
        }
        painter.polygon(rim, color);
    }
    Color color;
};
}  // namespace

Liquid::Liquid(const std::string& sheet, const std::string& ball, Color surface) {
    auto glass = ui::newSpr(sheet + "glass.png");
    setContentSize(glass ? glass->getContentSize() : Size{1, 1});
    setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = getBox().center();
    radius_ = getContentSize().width / 2 * kGlass;
    if (glass) addChild(std::move(glass), middle);
    liquid_ = addChild(ui::newProgress(Progress::Kind::FromBottom, sheet + ball, 0), middle, 1);
    surface_ = addChild(std::make_unique<Surface>(surface), middle, 1);
    surface_->setAnchorPoint({0.5f, 0.5f});
    wave_ = addChild(ui::newSpr(sheet + "wave.png"), middle, 2);
    addChild(ui::newSpr(sheet + "front.png"), middle, 3);
    wave_->runAction(action::forever(action::sequence(action::fadeTo(0.7f, 130), action::fadeTo(0.7f, 255))));
}

void Liquid::fill(float part) {
    const Vec2 middle = getBox().center();
    part = std::clamp(part, 0.f, 1.f);
    // the picture is wider than the glass: the liquid rises within the glass only
    liquid_->setPercentage(part < 0.004f ? 0 : 100 * ((1 - kGlass) / 2 + part * kGlass));
    const float height = (part * 2 - 1) * radius_;
    const float width = std::sqrt(std::max(0.01f, 1 - height * height / (radius_ * radius_)));
    for (Node* top : {surface_, wave_}) {
        top->setVisible(part > 0.02f && part < 0.98f);
        top->setPosition(middle + Vec2{0, height});
    }
    surface_->setContentSize({width * 2 * radius_, width * 0.36f * radius_});
    wave_->setScale(width, 1);
}
