#include "gamecore/common/Liquid.h"

#include <algorithm>
#include <cmath>

#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

static constexpr float kGlass = 0.95f;   // of the picture; around it is the golden rim
static constexpr float kInside = 0.88f;  // what the rim leaves open

Liquid::Liquid(const std::string& sheet, const std::string& ball, const std::string& surface) {
    auto glass = ui::newSpr(sheet + "glass.png");
    setContentSize(glass->getContentSize());
    setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = getBox().center();
    radius_ = getContentSize().width / 2;
    addChild(std::move(glass), middle);
    liquid_ = addChild(ui::newProgress(Progress::Kind::FromBottom, sheet + ball, 0), middle, 1);
    surface_ = addChild(ui::newSpr(sheet + surface), middle, 2);
    addChild(ui::newSpr(sheet + "front.png"), middle, 3);
    surface_->runAction(action::forever(action::sequence(action::fadeTo(0.9f, 205), action::fadeTo(0.9f, 255))));
}

/// Seen a little from above, what fills it ends in a disc that reaches the glass on all sides.
void Liquid::fill(float part) {
    part = std::clamp(part, 0.f, 1.f);
    // the picture is wider than the glass: the liquid rises within the glass only
    liquid_->setPercentage(part < 0.004f ? 0 : 100 * ((1 - kGlass) / 2 + part * kGlass));
    const float height = (part * 2 - 1) * kGlass;
    const float width = std::sqrt(std::max(0.f, kInside * kInside - height * height)) * 2 * radius_;
    surface_->setVisible(width > 0.2f * radius_);
    surface_->setPosition(getBox().center() + Vec2{0, height * radius_});
    surface_->setScale(width / surface_->getContentSize().width);
}
