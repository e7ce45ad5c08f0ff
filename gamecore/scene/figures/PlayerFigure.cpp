/*
 * Turns a skin into the names of its parts and shows them as stacked AnimationViews, one for each
 * part in use. getFigureParts() chooses the names, updateParts() creates, swaps or removes the
 * views, and play() starts them all together. The body leads: the others take over its start time,
 * and its end alone decides what follows. ui::createPlayerManager() builds a gently swelling
 * figure from the same names, out of effects where the body has one.
 */
#include "gamecore/scene/figures/PlayerFigure.h"

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gamecore/scene/figures/AnimationView.h"

using namespace AnimationManager;

static std::string pictureOf(int item) {
    const auto* row = gameconfig::itemVO[item];
    return row ? std::string(row->s5picName) : std::string();
}
/// The wanted picture, or the stand-in when there is none.
static std::string either(std::string_view folder, std::string wanted, std::string standIn) {
    return FigureDef::load(folder, wanted) ? wanted : standIn;
}

FigureParts getFigureParts(int sex, const p_skin& skin) {
    const std::string s = sex == 2 ? "2" : "1", plain = s + "1020009";
    const std::string mount = std::to_string(skin.mounts);
    // A mount whose number starts with 99 shares one picture with its rider, so the body alone is
    // returned, without mount, wing or weapon.
    const bool riding = skin.mounts != 0, isOneWithRider = mount.starts_with("99");
    FigureParts p{std::string(TYPE_PLAYER), plain, "", "", ""};
    if (!skin.clothes && skin.skinid >= 10001)
        return {std::string(TYPE_MONSTER), either(TYPE_MONSTER, std::to_string(skin.skinid), "40001"), "", "", ""};
    if (riding) {
        p.body = isOneWithRider ? either(TYPE_PLAYER, "h" + s + mount, "h" + plain) : "h" + plain;
        if (const auto* row = gameconfig::itemVO[skin.mounts]; row && row->isRoleMount == 1) {
            p.body = s + mount;
            return p;
        }
        if (isOneWithRider) return p;
        p.mount = either(TYPE_PLAYER, pictureOf(skin.mounts), "1240001");
        if (skin.fashion_wing)
            p.wing = either(TYPE_PLAYER, "h" + s + std::to_string(skin.fashion_wing), "h" + s + "1230001");
        return p;
    }
    if (skin.clothes) p.body = either(TYPE_PLAYER, s + pictureOf(skin.clothes), plain);
    if (skin.weapon) p.weapon = either(TYPE_PLAYER, s + pictureOf(skin.weapon), s + "1010001");
    if (skin.fashion_wing) p.wing = either(TYPE_PLAYER, s + pictureOf(skin.fashion_wing), s + "1230001");
    return p;
}

void PlayerFigure::updateSkin(int sex, const p_skin& skin) { updateParts(getFigureParts(sex, skin)); }

void PlayerFigure::updateParts(const FigureParts& parts) {
    if (parts == parts_) return;
    parts_ = parts;
    // The last number orders the parts from back to front: the front piece of a mount, where one
    // exists, covers the rider.
    part(mount_, TYPE_PLAYER, parts_.mount, 0);
    part(body_, parts_.folder, parts_.body, 1);
    part(wing_, TYPE_PLAYER, parts_.wing, 2);
    part(weapon_, TYPE_PLAYER, parts_.weapon, 3);
    const std::string front = parts_.mount + "f";
    part(front_, TYPE_PLAYER, parts_.mount.empty() || !FigureDef::load(TYPE_PLAYER, front) ? "" : front, 4);
    const auto mount = parts_.mount.empty() ? nullptr : FigureDef::load(TYPE_PLAYER, parts_.mount);
    for (AnimationView* view : {body_, wing_})
        if (view) view->setPosition({0, mount ? mount->seat : 0});
    play(std::string(action_), direction_, loop_);
}

AnimationView* PlayerFigure::part(AnimationView*& view, std::string_view folder, const std::string& id, int z) {
    if (id.empty()) {
        // The member is cleared before the view goes, so that no later call reaches a removed
        // view.
        if (view) std::exchange(view, nullptr)->removeSelf();
    } else if (view) {
        view->change(folder, id);
    } else {
        view = addChild(std::make_unique<AnimationView>(folder, id), z);
    }
    return view;
}

void PlayerFigure::play(std::string_view action, int dir, bool loop, std::function<void()> onEnd) {
    action_ = action;
    direction_ = dir & 7;
    loop_ = loop;
    for (AnimationView* view : {mount_, body_, wing_, weapon_, front_}) {
        if (!view) continue;
        // An action that is cut short must not report its end into the new one.
        view->setTimeoutCallBack({});
        view->startPlay(action_, direction_, loop);
        if (view != body_ && body_) view->follow(*body_);
    }
    if (!body_) return;
    // Once more, because mount_ comes before body_ in the loop above and has copied the start time
    // of the body's former play.
    for (AnimationView* view : {mount_, wing_, weapon_, front_})
        if (view) view->follow(*body_);
    if (loop) return;
    body_->setTimeoutCallBack([this, onEnd = std::move(onEnd)] {
        if (onEnd) return onEnd();
        play("stand", direction_);
    });
}

float PlayerFigure::getSeconds() const { return body_ ? body_->getSeconds() : 0; }
// A body on a seat 50 high, with a frame reaching 100 above its anchor, gives 150; until its
// pictures are there, 90 is assumed.
float PlayerFigure::getHeight() const { return body_ && body_->isReady() ? body_->getPosition().y + body_->getVisibleBox().top() : 90; }
void PlayerFigure::setFrozen(int frame) {
    for (AnimationView* view : {mount_, body_, wing_, weapon_, front_})
        if (view) view->setForceChangeCurrentFrame(frame);
}

Owned<Node> ui::createPlayerManager(int sex, const p_skin& skin, float scale) {
    const FigureParts parts = getFigureParts(sex, skin);
    Owned<Node> figure;
    if (!parts.mount.empty() || !FigureDef::load(TYPE_EFFECT, parts.body + "_1")) {
        auto small = make<PlayerFigure>();  // in the saddle, or in a form of its own
        small->updateParts(parts);
        scale *= 3;
        figure = std::move(small);
    } else {
        figure = make<Node>();
        // wings have no sex
        const std::string wing = parts.wing.empty() ? "" : parts.wing.substr(1) + "_1";
        // The leading sex digit has been cut from the wing: 21230001 becomes 1230001_1. Without a
        // weapon its name is just _1, which the length test skips.
        for (const auto& [id, z] : {std::pair{wing, 0}, {parts.body + "_1", 1}, {parts.weapon + "_1", 2}})
            if (id.size() > 2 && FigureDef::load(TYPE_EFFECT, id)) showEffect(figure.get(), {.id = id, .z = z});
    }
    figure->setScale(scale);
    // Swells by 1.2 percent and shrinks back within 3.6 s, starting from the final scale: 3 goes
    // to 3.036.
    figure->runAction(action::forever(action::sequence(action::scaleTo(1.7f, scale, scale * 1.012f, Ease::SineOut),
                                                       action::scaleTo(1.9f, scale, scale, Ease::SineIn))));
    return figure;
}
