#include "gamecore/figures/Doll.h"

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/TimerManager.h"

using namespace AnimationManager;

Doll::Doll(int sex, const p_skin& skin, float scale) {
    setScale(scale);
    runAction(action::forever(action::sequence(action::scaleTo(1.7f, scale, scale * 1.012f, Ease::SineOut),
                                               action::scaleTo(1.9f, scale, scale, Ease::SineIn))));
    dress(sex, skin);
}

void Doll::dress(int sex, const p_skin& skin) {
    constexpr int kFinest = 7;  // qualities from here on
    parts_ = getFigureParts(sex, skin);
    const auto* weapon = gameconfig::itemVO[skin.weapon];
    gleams_ = weapon && weapon->color >= kFinest;
    show();
}

void Doll::turn(int dir) {
    if (std::exchange(direction_, dir & 7) != direction_) show();
}

void Doll::setColor(Color color) {
    Node::setColor(color);
    for (AnimationView* view : {mount_, wing_, body_, weapon_, front_})
        if (view) view->setColor(color);
    if (small_) small_->setColor(color);
}

static constexpr const char* kBlow = "_a";

bool Doll::prepareStrike() const {
    if (!parts_.mount.empty() || !FigureDef::load(TYPE_EFFECT, parts_.body + kBlow)) return false;
    bool isReady = true;
    for (const std::string& part : {parts_.body + kBlow, parts_.weapon + kBlow}) {
        preload(TYPE_EFFECT, part);
        if (FigureDef::load(TYPE_EFFECT, part) && !hasResource(TYPE_EFFECT, part)) isReady = false;
    }
    return isReady;
}

void Doll::strike(float seconds) {
    if (!prepareStrike()) return;  // a weapon would swing without its hand
    constexpr int kHalf = 3;
    const std::pair<AnimationView*, const std::string&> all[] = {
        {body_, parts_.body}, {weapon_, parts_.weapon}, {gleam_, parts_.weapon}};
    for (const auto& [view, id] : all)
        if (view && FigureDef::load(TYPE_EFFECT, id + kBlow)) {
            view->change(TYPE_EFFECT, id + kBlow);
            view->startPlay(ACTION_ATTACK, kHalf, false);
        }
    TimerManager::after(blow_, seconds, [this] { show(); });
}

bool Doll::isLargeInTheSaddle() const {
    for (const std::string& id : {parts_.mount, rider(), parts_.wing})
        if (!id.empty() && !FigureDef::load(TYPE_EFFECT, id + kRiding)) return false;
    return !parts_.mount.empty();
}

void Doll::show() {
    blow_.end();
    constexpr float kSmall = 3;
    const bool rides = isLargeInTheSaddle(),
               isLarge = rides || (parts_.mount.empty() && FigureDef::load(TYPE_EFFECT, parts_.body + "_1"));
    if (rides) showInTheSaddle();
    else showOnFoot(isLarge);
    if (small_ && isLarge) std::exchange(small_, nullptr)->removeSelf();
    if (isLarge) return;
    if (!small_) (small_ = addChild(make<PlayerFigure>()))->setScale(kSmall);
    small_->updateParts(parts_);
    small_->play(ACTION_STAND, direction_);
}

/// Drawn as on maps: each part lies over the one before it, from all sides.
void Doll::showInTheSaddle() {
    const auto large = [](const std::string& id) { return id.empty() ? id : id + kRiding; };
    part(mount_, large(parts_.mount), 0);
    part(body_, large(rider()), 1);
    part(wing_, large(parts_.wing), 2);
    part(front_, large(parts_.mount + "f"), 4);
    part(weapon_, "", 3);
    gleam("");
    const Vec2 seat{0, FigureDef::load(TYPE_EFFECT, large(parts_.mount))->seat};
    for (AnimationView* view : {body_, wing_})
        if (view) view->setPosition(seat);
}

/// Nothing of whoever has only a small figure.
void Doll::showOnFoot(bool isLarge) {
    const bool faces = direction_ == kFacing, showsBack = direction_ < 3 || direction_ > 5;
    const auto large = [&](const std::string& id, const char* facing = "_1") {
        const std::string turned = id + (faces ? facing : "_t");
        return isLarge && !id.empty() && FigureDef::load(TYPE_EFFECT, turned) ? turned : "";
    };
    part(mount_, "", 0);
    part(front_, "", 4);
    part(wing_, large(parts_.wing.empty() ? "" : parts_.wing.substr(1)), showsBack ? 2 : 0);  // wings have no sex
    const std::string openHanded = parts_.weapon.empty() ? large(parts_.body, "_0") : "";
    part(body_, openHanded.empty() ? large(parts_.body) : openHanded, 1);
    const std::string moving = faces ? large(parts_.weapon, "_held") : "";  // light runs along the blade by itself
    part(weapon_, moving.empty() ? large(parts_.weapon) : moving, 3);
    gleam(moving.empty() ? large(parts_.weapon) : "");
    for (AnimationView* view : {body_, wing_})
        if (view) view->setPosition({});
}

/// Light comes and goes on the finest weapons: their picture lies over itself.
void Doll::gleam(const std::string& weapon) {
    const bool isNew = !gleam_;
    part(gleam_, gleams_ ? weapon : "", 4);
    if (!gleam_ || !isNew) return;
    constexpr int kBright = 110;
    gleam_->setAdditive(true);
    gleam_->setOpacity(0);
    gleam_->runAction(action::forever(action::sequence(action::fadeTo(0.9f, kBright, Ease::SineOut),
                                                       action::fadeTo(1.3f, 0, Ease::SineIn), action::wait(0.8f))));
}

void Doll::part(AnimationView*& view, const std::string& id, int z) {
    if (id.empty()) {
        if (view) std::exchange(view, nullptr)->removeSelf();
        return;
    }
    if (view) view->change(TYPE_EFFECT, id);
    else view = addChild(make<AnimationView>(TYPE_EFFECT, id));
    view->setZ(z);
    view->startPlay(ACTION_STAND, direction_);
}
