#include "gamecore/scene/BlowLight.h"

#include "engine/base/Singleton.h"
#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "gameconfig/mSkillEffectVO2.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/FigureDef.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/map/MapView.h"

namespace {

constexpr Vec2 kHand{0, 50};  // of a hero who strikes, from his feet
constexpr float kDegrees = 57.29578f;

/// The light of a blow grows out of the hand that deals it.
void enlarge(Node& light, float size) {
    light.setScale(size);
    light.setPosition(light.getPosition() + kHand * (1 - size));
}

/// Where a thrust is painted to: its way on the ground, which is seen from above.
Vec2 paintedWay(int direction) {
    constexpr float kSlant = 0.5f;
    const float angle = float(direction & 7) * 0.78539816f;
    const Vec2 way{std::sin(angle), std::cos(angle) * kSlant};
    return way * (1 / way.length());
}

/// How far from the hand a painted thrust gets.
float reachOf(std::string_view effect, std::string_view action, int direction) {
    constexpr float kTip = 0.9f;  // the rest is its glow
    const auto def = FigureDef::load(AnimationManager::TYPE_EFFECT, effect);
    const auto found = def ? def->find(action, direction) : std::nullopt;
    const Vec2 way = paintedWay(direction);
    float reach = 1;
    for (size_t i = 0; found && i < found->action->frames.size(); ++i) {
        const auto& f = found->action->frames[i];
        const float left = found->mirrored ? -f.offset.x - f.size.x : f.offset.x, top = -f.offset.y - kHand.y;
        const float x = way.x < 0 ? left : left + f.size.x, y = way.y < 0 ? top - f.size.y : top;
        // along its way it leaves the picture at the nearer edge
        reach = std::max(
            reach, std::min(std::abs(way.x) > 0.1f ? x / way.x : 9999, std::abs(way.y) > 0.1f ? y / way.y : 9999));
    }
    return reach * kTip;
}

/// A thrust is painted in eight directions and one length; this turns it about the hand onto its target, where it ends.
void aim(Node& light, Vec2 foot, const Element& striker, const Element& target, int direction, float reach) {
    constexpr float kLeast = 0.8f;  // it goes on through whoever stands near
    const Vec2 painted = paintedWay(direction);
    const Vec2 way = target.getStand() +
                     (target.getGirth() ? Impact::placeOnGiant(target, striker)
                                        : Vec2{0, std::min(target.getHeight() * 0.45f, 60.f)}) -
                     striker.getStand() - kHand;
    // beside his blade it goes the blade's way; far off it has to meet somebody, but none who has slipped behind him
    constexpr float kBeside = 0.15f, kAfar = 0.5f;
    const float most = way.length() < reach * kLeast ? kBeside : kAfar;
    const float turn = std::clamp(
        std::remainder(std::atan2(way.x, way.y) - std::atan2(painted.x, painted.y), 2 * float(M_PI)), -most, most);
    if (!target.getGirth()) light.setScale(std::clamp(way.length() / reach, kLeast, 1.f));
    light.setRotation(turn * kDegrees);
    // the foot point swings around the hand
    light.setPosition(foot + kHand - Vec2{std::sin(turn), std::cos(turn)} * (kHand.y * light.getScaleY()));
}

/// Looks of one blow take turns: those with a number behind its name, from 2.
std::string nextLook(std::string_view effect, std::string_view action, bool isOwn) {
    struct Turns {
        int own = 0, others = 0;
    };
    std::string name(action);
    const auto def = FigureDef::load(AnimationManager::TYPE_EFFECT, effect);
    if (!def) return name;
    int looks = 1;
    while (def->actions.contains(name + std::to_string(looks + 1) + "_d0")) ++looks;
    if (looks == 1) return name;
    Turns& turns = singleton<Turns>();
    const int look = (isOwn ? turns.own : turns.others)++ % looks;
    return look ? name + std::to_string(look + 1) : name;
}

/// What lies on one body at a time must not add up to a white star: the own blow, or else the latest, is seen in full, and
/// whatever else is there dimmed.
void share(Node& body, std::initializer_list<Node*> lights, bool isOwn) {
    constexpr std::string_view kOwn = "ownblow", kOthers = "blow";
    constexpr float kDimmed = 0.35f;
    const auto dim = [](Node& light) { light.setOpacity(int(float(light.getOpacity()) * kDimmed)); };
    bool outshone = false;
    for (const auto& there : body.getChildren()) {
        if (there->getName() == kOthers) dim(*there);
        outshone |= !isOwn && there->getName() == kOwn;
    }
    for (Node* light : lights) {
        if (!light) continue;
        light->setName(std::string(isOwn ? kOwn : kOthers));
        if (outshone) dim(*light);
    }
}

/// Large bodies, often pale ones, under whom a light in full would be a white pool.
bool isLeader(const Element* e) {
    const auto* beast = dynamic_cast<const Monster*>(e);
    return beast && beast->isLeader();
}

/// The striker once more, over his own light: one sees the arm and the blade that deal the blow.
class Striker : public Node {
public:
    explicit Striker(Player& who) : who_(&who) {}
    void visit(Painter& painter) override {
        constexpr int kFirm = 225;
        if (!who_ || who_->isDead) return;
        setPosition(who_->getPosition());
        const Painter::State outside = painter.enter(toParent(), kFirm, false, false);
        who_->mc->visit(painter);
        painter.leave(outside);
    }

private:
    Ref<Player> who_;
};

/// What one row of a skill's looks shows on one body.
struct Light {
    const mSkillEffectVO2Row* row;
    std::string action;
    Ref<Element> on, aimed;  // at whom it points, if it does
    Vec2 at;                 // on the body
    int direction = 0;
    float size = 1, strength = 1;
    bool isCaster = false, isOwn = false;  // it lies on him who strikes; he is the own hero

    AnimationView* shine(Node* layer, Vec2 place, int way, int z) const {
        AnimationView* light = AnimationManager::showEffect(layer, {.id = std::string(row->effect),
                                                                    .action = action,
                                                                    .at = place,
                                                                    .loop = false,
                                                                    .direction = row->needDir ? way : 4,
                                                                    .z = z,
                                                                    .blend = true,
                                                                    .soft = true});
        if (light) light->setScale(size);
        return light;
    }

    /// It blazes behind the one who is struck, whose shape stays to be seen through what is before.
    void showOnStruck() const {
        constexpr int kVeil = 70, kOnLeader = 120, kOnGiant = 135;  // whose body would hide it all
        const bool isGiant = on->getGirth() > 0;
        const int way = Fight::wayTo(*on, aimed.get(), direction);
        Node* behind = isGiant ? nullptr : shine(&on->getBody(), at, way, kBehind);
        if (behind) behind->setOpacity(int((isLeader(on.get()) ? kOnLeader : 255) * strength));
        Node* before = shine(&on->getBody(), at, way, kBefore);
        if (before) before->setOpacity(int((isGiant ? kOnGiant : kVeil) * strength));
        share(on->getBody(), {behind, before}, isOwn);
    }

    /// A swing passes beside him, and what rises around its caster shines behind him.
    void showOnCaster() const {
        const int kSwing = isOwn ? 255 : 200;  // the light itself is soft: whoever stands in it is still seen
        // as his blade is drawn, wherever its target has gone meanwhile
        auto* hero = dynamic_cast<Player*>(on.get());
        const int way = hero && row->needDir ? hero->mc->getDirection() : Fight::wayTo(*on, aimed.get(), direction);
        // seen over the pack that it cuts into; the pack behind him it covers from behind him
        const bool isAway = row->needDir && (way & 7) % 7 < 2,
                   isOwnSwing = row->needDir && row->playLayer && isOwn && !isAway, isAround = !row->needDir;
        const MapView* map = SceneModule::getMap();
        // below a giant, whose head stays before it
        const bool isUnderGiant =
            isOwn && row->needDir && row->playLayer && !row->isThrust && aimed && aimed->getGirth();
        Node* layer = &on->getBody();
        Vec2 foot = at;
        if (isUnderGiant) layer = &aimed->getBody(), foot = on->getStand() - aimed->getStand();
        else if (isOwnSwing && map) layer = map->getAir(), foot = on->getPosition();
        AnimationView* light =
            shine(layer, foot, way, isUnderGiant || row->playLayer == 0 || isAway || isAround ? kBehind : kBefore);
        if (!light) return;
        constexpr float kOnGiant = 0.8f, kOnLeader = 0.6f;  // whose head stays to be seen
        const float seen = !aimed ? 1 : aimed->getGirth() ? kOnGiant : isLeader(aimed.get()) ? kOnLeader : 1;
        light->setOpacity(int(float(isAround ? 255 : kSwing) * strength * seen));
        constexpr int kFirm = 200;  // the own strokes are seen on planks and sand, too
        if (isOwn && row->needDir) light->setCover(kFirm);
        if (row->needDir) enlarge(*light, size);
        if (isUnderGiant) {  // its way is seen through the body, too
            constexpr int kVeil = 64;
            if (AnimationView* veil = shine(layer, foot, way, kBefore)) veil->setOpacity(kVeil), enlarge(*veil, size);
        }
        if (!row->isThrust) return;
        // the arm stays out as long as its light
        constexpr float kStretched = 0.4f;
        if (hero) hero->mc->hold(kStretched);
        if (hero && isOwnSwing && map)
            layer->addChild(std::make_unique<Striker>(*hero), kBefore + 1)
                ->runAction(action::sequence(action::wait(kStretched), action::removeSelf()));
        if (!aimed) return;
        // in a crowd the struck one is pushed about while it shines
        constexpr float kShines = 0.6f;
        const auto follow = [on = on, aimed = aimed, way, foot, reach = reachOf(row->effect, row->effect_action, way)](
                                Node& thrust, float) {
            if (on && aimed) aim(thrust, foot, *on, *aimed, way, reach);
        };
        follow(*light, 0);
        light->runAction(action::tween(kShines, follow));
    }

    void show() const {
        if (!on) return;
        if (isCaster) showOnCaster();
        else if (row->playLayer) showOnStruck();
        else Impact::mark(row->effect, row->effect_action, on->getStand());  // and stays there when he moves on
    }

    static constexpr int kBehind = -1, kBefore = 4;
};

Light lightOn(Element& on, const mSkillEffectVO2Row& row, Element& striker, Element* target) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    constexpr float kMan = 90;  // what hits a low beast hits its body, not the air above it
    const bool isCaster = &on == &striker;
    const bool isNear = &striker == me || target == me;
    constexpr float kOfOthers = 0.58f;
    // what meets a body is as large as it; on a giant only the own blows, for those of a crowd would cover it
    const Element* met = !isCaster ? &on : row.needDir && target && target->getGirth() ? target : nullptr;
    const bool fits = met && (&striker == me || !met->getGirth());
    constexpr float kWidest = 1.2f;  // a swing; it cuts into a giant's body, not over its head
    const float fit = fits ? std::min(Impact::sizeOn(*met, me && me->mdata.category > 1), isCaster ? kWidest : 9) : 1;
    return {.row = &row,
            .action = nextLook(row.effect, row.effect_action, &striker == me),
            .on = Ref<Element>(&on),
            .aimed = Ref<Element>(isCaster && row.needDir ? target : nullptr),
            .at = on.getGirth()                ? Impact::placeOnGiant(on, striker)
                  : !isCaster && row.playLayer ? Vec2{0, std::min(0.f, (on.getHeight() - kMan) / 2)}
                                               : Vec2{},
            // the own blows stand out: those of everybody around are small, for a faint large one looks like glass
            .size = fit * (isNear ? 1 : kOfOthers),
            .strength = isNear ? 1 : 0.8f,
            .isCaster = isCaster,
            .isOwn = &striker == me};
}

/// Another player, or who fights for him. What beasts do is a warning, and stays in sight.
bool isOfOthers(const Element& striker) {
    const auto* beast = dynamic_cast<const Monster*>(&striker);
    const int64_t owner = beast ? beast->mdata.roleid : striker.id;
    return owner > 0 && owner != DataGlobal().myId;
}

}  // namespace

void BlowLight::showSkill(Element& striker, int skillId, int direction, Element* target) {
    if (isOfOthers(striker) && ElementsManager::getHidden().skilleffect) return;
    if (const auto* skill = gameconfig::skillVO[skillId]; skill && skill->category > 1)
        Impact::darkenGround(skill->distance > 0 && target ? *target : striker);
    for (const auto* row : gameconfig::mobileSkillEffVO[skillId]) {
        if (row->effect.empty()) continue;
        if (row->needBall && target) {
            AnimationManager::showBullet(SceneModule::getHighLayer(), row->effect, striker.getPosition() + Vec2{0, 45},
                                         target->getStand() + Vec2{0, 30}, 0.25f, {});
            continue;
        }
        const auto play = [&](Element& on) {
            Light light = lightOn(on, *row, striker, target);
            light.direction = direction;
            TimerManager::addTimeOut([light](float) { light.show(); }, float(row->delay) / 1000);
        };
        if (row->effOnSelf) play(striker);
        if (row->effOnTarget && target) play(*target);
    }
}

void BlowLight::showPlain(const MyPlayer& me, int skillId, Element& target) {
    if (me.mdata.category <= 1) return;
    float flies = 0.22f;  // it becomes the light that its skill shows on the target
    for (const auto* row : gameconfig::mobileSkillEffVO[skillId])
        if (row->effOnTarget) flies = std::max(flies, float(row->delay) / 1000);
    const bool isMage = me.mdata.category == 2;
    const Vec2 hand = me.getPosition() + kHand, foot = target.getStand();
    // a talisman stays beside its target, which is seen: on the near side, or beyond when the thrower stands there
    constexpr float kBeside = 38, kBelowName = 32, kRoom = 75;
    const bool isOnRight = (foot.x < hand.x) == (std::abs(foot.x - hand.x) > kRoom);
    const Vec2 body = isMage ? Vec2{0, 26}
                             : Vec2{isOnRight ? kBeside : -kBeside,
                                    std::clamp(target.getHeight() - kBelowName, 16.f, 60.f)},
               met = target.getGirth() ? Impact::placeOnGiant(target, me) : body, way = foot + met - hand;
    if (isMage) {  // it leaves the head of the staff as that is thrust
        constexpr float kThrust = 0.15f, kStaff = 45, kFastest = 0.1f;
        const float far = std::max(way.length(), 1.f);
        const Vec2 head = hand + way * (std::min(kStaff, far / 2) / far) + Vec2{0, 22};
        const auto leave = [=](float) {
            AnimationManager::showBullet(SceneModule::getHighLayer(), "blowbolt", head, foot + met,
                                         std::max(kFastest, flies - kThrust),
                                         [=] { Impact::mark("litbolt", "litbolt", foot); });
        };
        TimerManager::addTimeOut(leave, kThrust);
        return;
    }
    AnimationView* flying = AnimationManager::showBullet(
        SceneModule::getHighLayer(), "blowcharm", hand, foot + met, flies, [=, on = Ref<Element>(&target)] {
            Impact::mark("litcharm", "litcharm", foot);
            if (!on) return;
            // it sticks to whom it meets, and burns up
            AnimationManager::showEffect(&on->getBody(), {.id = "stuckcharm", .at = met, .loop = false, .z = 6});
        });
    if (!flying) return;
    AnimationManager::preload(AnimationManager::TYPE_EFFECT, "stuckcharm");  // takes over without a gap
    // its fire trails behind; the paper stays upright, for its signs are read
    constexpr float kLeans = 16;
    if (Node* paper = AnimationManager::showEffect(flying, {.id = "flyingcharm", .z = 1}))
        paper->setRotation(kLeans * way.x / std::max(way.length(), 1.f) - flying->getRotation());
}
