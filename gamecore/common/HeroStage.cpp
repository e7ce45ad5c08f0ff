/*
 * Shows a dressed figure on a Stage with two buttons that turn it. The constructor builds the hall
 * and the arrows once; show() then creates, redresses or replaces the doll, and showTrail() turns
 * it away and puts an effect into the hall's room. doll_ is null until the first show(), and a set
 * trail_ marks the turned-away pose that the next show() undoes.
 */
#include "gamecore/common/HeroStage.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/ui/ui.h"

HeroStage::HeroStage(Size size, float scale, Vec2 arrows) : scale_(scale) {
    // Keeps 38 free at either edge: a width of 540 leaves the usual 118, a width of 300 gives 150
    // - 38 = 112.
    const float beside = std::min(arrows.x, size.width / 2 - 38);
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle{size.width / 2, size.height / 2};
    hall_ = addChild(make<Stage>(size), middle, -2);
    hall_->shine(1);
    feet_ = hall_->getFeet();
    const auto arrow = [&](const char* picture, float side, int by) {
        UIButton* button = addChild(ui::newCustomButton({picture}), {middle.x + side * beside, feet_ + arrows.y}, 2);
        button->setAnchorPoint({0.5f, 0.5f});
        button->onClick([this, by] {
            if (doll_) doll_->turn(doll_->getDirection() + by);
        });
        return button;
    };
    left_ = arrow("#role/turnLeft.png", -1, -1);
    left_->setName("turnLeft");
    right_ = arrow("#role/turnRight.png", 1, 1);
    right_->setName("turnRight");
}

void HeroStage::furnish(std::string_view hall) { hall_->furnish(hall); }
Node& HeroStage::getRoom() const { return hall_->getRoom(); }

/// How far a mount reaches from its middle, whichever way it is turned; 0 while its large figure is not there.
static float reachOf(const std::string& mount) {
    // A frame that starts at -200 and is 350 wide reaches max(200, 150) = 200.
    const auto figure = FigureDef::load(AnimationManager::TYPE_EFFECT, mount + Doll::kRiding);
    float reach = 0;
    if (figure)
        for (const auto& [name, action] : figure->actions)
            for (const FigureDef::Frame& frame : action.frames)
                reach = std::max({reach, -frame.offset.x, frame.offset.x + frame.size.x});
    return reach;
}

void HeroStage::show(int sex, const p_skin& skin) {
    if (trail_) {
        std::exchange(trail_, nullptr)->removeSelf();
        doll_->turn(Doll::kFacing);
        doll_->setPosition(getContentSize().width / 2, feet_);
    }
    float scale = scale_;
    if (skin.mounts) {  // as large as the hall is wide; the tips of the longest tails and wings may leave it
        constexpr float kFilled = 0.92f, kLeast = 0.6f, kMost = 0.85f;
        const float reach = reachOf(getFigureParts(sex, skin).mount);
        // With scale_ 0.95, width 540 and reach 400 the factor is 496.8 / 760, about 0.65, so the
        // mount spans 92% of the hall. A reach of 0 ends at kLeast.
        scale *= std::clamp(reach ? kFilled * getContentSize().width / (2 * reach * scale_) : 0, kLeast, kMost);
    }
    // At an unchanged scale the same doll is dressed anew. Otherwise a new one takes its place,
    // since the scale goes in at construction, and the old direction is read before it is removed.
    if (doll_ && std::exchange(shownScale_, scale) == scale) return doll_->dress(sex, skin);
    const int facing = doll_ ? doll_->getDirection() : Doll::kFacing;
    if (doll_) doll_->removeSelf();
    shownScale_ = scale;
    doll_ = addChild(make<Doll>(sex, skin, scale), {getContentSize().width / 2, feet_});
    doll_->turn(facing);
}

void HeroStage::showTrail(int trail) {
    constexpr int kAway = 7;
    constexpr float kAhead = 48, kLarge = 1.15f;  // most of the room is the trail's
    const auto* item = gameconfig::itemVO[trail];
    if (!doll_ || !item) return;
    doll_->turn(kAway);
    doll_->setPosition(getContentSize().width / 2 - kAhead, feet_ + kAhead / 4);
    trail_ = AnimationManager::showEffect(
        &getRoom(), {.id = std::string(item->s5picName) + "_1", .at = doll_->getPosition(), .soft = true});
    if (trail_) trail_->setScale(kLarge);
}

void HeroStage::setTurning(bool turns) {
    left_->setVisible(turns);
    right_->setVisible(turns);
}
