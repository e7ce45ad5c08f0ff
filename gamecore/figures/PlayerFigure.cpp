#include "gamecore/figures/PlayerFigure.h"

#include <bit>
#include <charconv>
#include <cmath>

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/manager/TimerManager.h"

using namespace AnimationManager;

/// What nobody can own, as a companion's dress, is named by its picture.
static std::string pictureOf(int item) {
    const auto* row = gameconfig::itemVO[item];
    return row ? std::string(row->s5picName) : std::to_string(item);
}
/// The wanted picture, or the stand-in when there is none.
static std::string either(std::string_view folder, std::string wanted, std::string standIn) {
    return FigureDef::load(folder, wanted) ? wanted : standIn;
}

/// By the kind of what is worn: 907 to 911, metal, wood, water, fire, earth.
static unsigned soulsOf(const p_skin& skin) {
    constexpr int kFirst = 907;
    unsigned souls = 0;
    for (const int soul :
         {skin.zhenling_jin, skin.zhenling_mu, skin.zhenling_huo, skin.zhenling_shui, skin.zhenling_tu})
        if (const auto* row = gameconfig::itemVO[soul]; row && row->kind >= kFirst && row->kind < kFirst + 5)
            souls |= 1u << (row->kind - kFirst);
    return souls;
}

static FigureParts getBodyParts(int sex, const p_skin& skin);
FigureParts getFigureParts(int sex, const p_skin& skin) {
    FigureParts parts = getBodyParts(sex, skin);
    parts.souls = soulsOf(skin);
    return parts;
}
static FigureParts getBodyParts(int sex, const p_skin& skin) {
    const std::string s = sex == 2 ? "2" : "1", plain = s + "1020009";
    const std::string mount = std::to_string(skin.mounts);
    const bool riding = skin.mounts != 0, isOneWithRider = mount.starts_with("99");
    FigureParts p{std::string(TYPE_PLAYER), plain};
    if (!skin.clothes && skin.skinid >= 10001)
        return {std::string(TYPE_MONSTER), either(TYPE_MONSTER, std::to_string(skin.skinid), "40001")};
    if (riding) {
        p.body = isOneWithRider ? either(TYPE_PLAYER, "h" + s + mount, "h" + plain) : "h" + plain;
        if (const auto* row = gameconfig::itemVO[skin.mounts]; row && row->isRoleMount == 1) {
            p.body = s + mount;
            return p;
        }
        if (isOneWithRider) return p;
        p.mount = either(TYPE_PLAYER, pictureOf(skin.mounts), "1240001");
        if (skin.clothes) p.cloth = either(TYPE_PLAYER, "h" + s + pictureOf(skin.clothes) + "c", "");
        if (skin.fashion_wing)
            p.wing = either(TYPE_PLAYER, "h" + s + std::to_string(skin.fashion_wing), "h" + s + "1230001");
        return p;
    }
    if (skin.clothes) p.body = either(TYPE_PLAYER, s + pictureOf(skin.clothes), plain);
    if (skin.weapon) p.weapon = either(TYPE_PLAYER, s + pictureOf(skin.weapon), s + "1010001");
    if (skin.fashion_wing) p.wing = either(TYPE_PLAYER, s + pictureOf(skin.fashion_wing), s + "1230001");
    return p;
}

std::optional<HeroLook> getHeroLook(std::string_view picture) {
    if (picture.find('|') == picture.npos) return {};
    int ids[9] = {};
    for (size_t i = 0; i < 9 && !picture.empty(); ++i) {
        std::from_chars(picture.data(), picture.data() + picture.size(), ids[i]);
        picture.remove_prefix(std::min(picture.size(), picture.find('|')));
        if (!picture.empty()) picture.remove_prefix(1);
    }
    return HeroLook{.sex = ids[5],
                    .category = ids[8],
                    .skin = {.weapon = ids[1], .clothes = ids[0], .fashion_wing = ids[2], .stamp = ids[3]}};
}

HeroLook getClassLook(int category, int step) {
    const int gear = category * 1000 + step;
    return {.sex = category == 1 ? 1 : 2,
            .category = category,
            .skin = {.weapon = 1010000 + gear, .clothes = 1020000 + gear}};
}

void PlayerFigure::updateSkin(int sex, const p_skin& skin) {
    const auto update = [this, sex, skin] { updateParts(getFigureParts(sex, skin)); };
    update();
    constexpr float kRest = 5;  // what has a stand-in may arrive
    arrivals_.end();
    TimerManager::every(arrivals_, kRest, [update](float) { update(); });
}

void PlayerFigure::updateParts(const FigureParts& parts) {
    if (parts == parts_) return;
    if (parts.souls != parts_.souls) circle(parts.souls);
    parts_ = parts;
    part(mount_, TYPE_PLAYER, parts_.mount, 0);
    part(body_, parts_.folder, parts_.body, 1);
    part(cloth_, TYPE_PLAYER, parts_.cloth, 1);
    if (body_) body_->yieldTo(cloth_);
    part(wing_, TYPE_PLAYER, parts_.wing, 2);
    part(weapon_, TYPE_PLAYER, parts_.weapon, 3);
    const std::string front = parts_.mount + "f";
    part(front_, TYPE_PLAYER, parts_.mount.empty() || !FigureDef::load(TYPE_PLAYER, front) ? "" : front, 4);
    const auto mount = parts_.mount.empty() ? nullptr : FigureDef::load(TYPE_PLAYER, parts_.mount);
    for (AnimationView* view : {body_, cloth_, wing_})
        if (view) view->setPosition({0, mount ? mount->seat : 0});
    play(std::string(action_), direction_, loop_, onEnd_);
    setFrozen(frozen_);
}

/// They follow each other at equal distances around the body, behind it and before it in turn.
void PlayerFigure::circle(unsigned souls) {
    constexpr const char* kLights[] = {"zhenling_jin", "zhenling_mu", "zhenling_shui", "zhenling_huo", "zhenling_tu"};
    constexpr float kSeconds = 6, kAround = 2 * float(M_PI);
    constexpr int kBehind = -1, kBefore = 5;
    constexpr Vec2 kMiddle{0, 46}, kRadius{50, 17};
    for (AnimationView* light : std::exchange(souls_, {})) light->removeSelf();
    const int count = std::popcount(souls);
    for (int soul = 0; soul < int(std::size(kLights)); ++soul) {
        if (!(souls >> soul & 1)) continue;
        const float from = kAround * float(souls_.size()) / float(count);
        souls_.push_back(showEffect(this, {.id = kLights[soul]}));
        souls_.back()->runAction(action::forever(action::tween(kSeconds, [=](Node& light, float turn) {
            const float angle = from + kAround * turn, depth = std::sin(angle);
            light.setPosition(kMiddle + Vec2{kRadius.x * std::cos(angle), kRadius.y * depth});
            light.setZ(depth > 0 ? kBehind : kBefore);
            light.setScale(1 - 0.2f * depth);
        })));
    }
}

AnimationView* PlayerFigure::part(AnimationView*& view, std::string_view folder, const std::string& id, int z) {
    if (id.empty()) {
        if (view) std::exchange(view, nullptr)->removeSelf();
    } else if (view) {
        view->change(folder, id);
    } else {
        view = addChild(std::make_unique<AnimationView>(folder, id), z);
        view->setRimmed(rimmed_);
    }
    return view;
}

void PlayerFigure::play(std::string_view action, int dir, bool loop, std::function<void()> onEnd) {
    action_ = action;
    direction_ = dir & 7;
    loop_ = loop;
    onEnd_ = std::move(onEnd);
    for (AnimationView* view : parts()) {
        if (!view) continue;
        view->setTimeoutCallBack({});
        view->startPlay(action_, direction_, loop);
        if (view != body_ && body_) view->follow(*body_);
    }
    if (!body_) return;
    for (AnimationView* view : {mount_, cloth_, wing_, weapon_, front_})
        if (view) view->follow(*body_);
    if (loop) return;
    body_->setTimeoutCallBack([this] {
        if (const auto fn = onEnd_) return fn();
        play("stand", direction_);
    });
}

bool PlayerFigure::isReady() const {
    const auto all = parts();
    return std::all_of(all.begin(), all.end(), [](const AnimationView* view) { return !view || view->isReady(); });
}
float PlayerFigure::getSeconds() const { return body_ ? body_->getSeconds() : 0; }
float PlayerFigure::getHeight() const {
    return body_ && body_->isReady() ? body_->getPosition().y + body_->getVisibleBox().top() : 90;
}
float PlayerFigure::getStandingHeight() const { return body_ ? body_->getStandingHeight() : 0; }
float PlayerFigure::getSeat() const { return body_ ? body_->getPosition().y : 0; }
Rect PlayerFigure::getVisibleBox() const { return body_ ? body_->getVisibleBox() : Rect{}; }
bool PlayerFigure::covers(Vec2 feet) const {
    constexpr float kEdge = 0.15f;  // of its picture: legs, shadow and air
    constexpr Rect kBody{-14, 18, 28, 56};
    const Rect box = getVisibleBox();
    return feet.y >= 0 && Rect{box.x + box.width * kEdge, box.y + box.height * kEdge, box.width * (1 - 2 * kEdge),
                               box.height * (1 - 2 * kEdge)}
                              .intersects({feet.x + kBody.x, feet.y + kBody.y, kBody.width, kBody.height});
}
void PlayerFigure::setFrozen(int frame) {
    frozen_ = frame;
    for (AnimationView* view : parts())
        if (view) view->setForceChangeCurrentFrame(frame);
}
void PlayerFigure::setSpeed(float speed) {
    for (AnimationView* view : parts())
        if (view) view->setSpeed(speed);
}
void PlayerFigure::hold(float seconds) {
    for (AnimationView* view : parts())
        if (view) view->hold(seconds);
}
void PlayerFigure::setRimmed(bool rimmed) {
    rimmed_ = rimmed;
    for (AnimationView* view : parts())
        if (view) view->setRimmed(rimmed);
}
void PlayerFigure::setOutlined(bool outlined) {
    for (AnimationView* view : {body_, cloth_})
        if (view) view->setOutlined(outlined);  // weapons and wings have a glow of their own
}
void PlayerFigure::setColor(Color color) {
    Node::setColor(color);
    for (AnimationView* view : parts())
        if (view) view->setColor(color);
}
void PlayerFigure::flash(Color light) {
    for (AnimationView* view : parts())
        if (view) view->flash(light);
}

Owned<Node> ui::createPlayerManager(int sex, const p_skin& skin, float scale) { return make<Doll>(sex, skin, scale); }

std::string ui::getWingBearer(int sex) { return sex == 2 ? "wingbearer2" : "wingbearer1"; }
