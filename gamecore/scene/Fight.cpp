#include "gamecore/scene/Fight.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mSkillEffectVO2.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/Touches.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/scene/figures/FigureDef.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/map.h"

namespace {

constexpr int kRushes = 7;                // kind of skill: takes its caster to the enemy
constexpr int kMissed = 1, kHealed = 2;   // kinds of hits
constexpr int kSwing = 200;               // of 255: whoever stands in the light is still seen

bool isMine(bool monster, int64_t id) { return !monster && id == DataGlobal().myId; }

Element* elementOf(bool monster, int64_t id) {
    return ElementsManager::getElement(monster ? ElementsManager::TYPE_MONSTER : ElementsManager::TYPE_PLAYER, id);
}

void sound(std::string_view name) {
    if (name.size() > 1) GameMusicManager::playEffect("sounds/" + std::string(name) + ".mp3");
}

/// Towards where somebody is by now, as it is seen.
int wayTo(const Element& from, const Element* to, int otherwise) {
    if (!to || to == &from || (to->getStand() - from.getStand()).length() < 1) return otherwise;
    return getDirectionByPixel(from.getStand(), to->getStand());
}

constexpr Vec2 kHand{0, 34};  // of a hero, from his feet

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
    constexpr float kDegrees = 57.29578f, kLeast = 0.4f;
    const Vec2 painted = paintedWay(direction);
    const Vec2 way = target.getStand() +
                     (target.getGirth() ? Impact::placeOnGiant(target, striker)
                                        : Vec2{0, std::min(target.getHeight() * 0.45f, 60.f)}) -
                     striker.getStand() - kHand;
    const float turn = std::remainder(std::atan2(way.x, way.y) - std::atan2(painted.x, painted.y), 2 * float(M_PI));
    if (!target.getGirth()) light.setScale(std::clamp(way.length() / reach, kLeast, 1.f));
    light.setRotation(turn * kDegrees);
    // the foot point swings around the hand
    light.setPosition(foot + kHand - Vec2{std::sin(turn), std::cos(turn)} * (kHand.y * light.getScaleY()));
}

/// The own plain blow is seen from its first moment, before its skill's light: the blade's quick arc, a bolt or a
/// talisman on its way.
void showBlow(const MyPlayer& me, int direction, const Element& target) {
    Node* layer = SceneModule::getHighLayer();
    constexpr float kFlies = 0.22f;
    constexpr Vec2 kBody{0, 26};
    if (me.mdata.category > 1) {
        AnimationManager::showBullet(layer, me.mdata.category == 2 ? "blowbolt" : "blowcharm", me.getPosition() + kHand,
                                     target.getStand() + kBody, kFlies, {});
        return;
    }
    AnimationManager::showEffect(
        layer, {.id = "blowarc", .at = me.getPosition(), .loop = false, .direction = direction, .z = 4, .blend = true});
}

/// What a skill looks like, on him who casts it and on him it meets.
void showEffects(Element& striker, int skillId, int direction, Element* target) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (&striker != me && ElementsManager::getHidden().skilleffect) return;
    if (const auto* skill = gameconfig::skillVO[skillId]; skill && skill->category > 1)
        Impact::darkenGround(skill->distance > 0 && target ? *target : striker);
    // the own blows stand out from those of everybody around
    const float strength = &striker == me || target == me ? 1 : 0.5f;
    for (const auto* row : gameconfig::mobileSkillEffVO[skillId]) {
        if (row->effect.empty()) continue;
        // the light of a blade is nearly as quick as the blade
        const float speed = row->needDir == 2 ? 1.5f : 1;
        const auto play = [&](Element& on) {
            const Ref<Element> element(&on), aimed(&on == &striker && row->needDir ? target : nullptr);
            constexpr float kMan = 90;  // what hits a low beast hits its body, not the air above it
            const Vec2 at = on.getGirth()                       ? Impact::placeOnGiant(on, striker)
                            : &on != &striker && row->playLayer ? Vec2{0, std::min(0.f, (on.getHeight() - kMan) / 2)}
                                                                : Vec2{};
            const bool isOwn = &on == me, isCaster = &on == &striker;
            const bool isOnGround = &on != &striker && row->playLayer == 0;  // and stays there when he moves on
            // what meets a body is as large as it; on a giant only the own blows, for those of a crowd would cover it
            const Element* met = !isCaster ? &on : row->needDir && target && target->getGirth() ? target : nullptr;
            const float size = met && (&striker == me || !met->getGirth()) ? Impact::sizeOn(*met) : 1;
            TimerManager::addTimeOut(
                [element, aimed, row, direction, speed, at, isOwn, isCaster, isOnGround, strength, size](float) {
                    if (!element) return;
                    if (isOnGround) return Impact::mark(row->effect, row->effect_action, element->getStand());
                    const int way = wayTo(*element, aimed.get(), direction);
                    // seen over the pack that it cuts into; the pack behind him it covers from behind him
                    const bool isAway = row->needDir && (way & 7) % 7 < 2,
                               isOwnSwing = row->needDir && row->playLayer && isOwn && !isAway,
                               isBehind = isCaster && !row->needDir;
                    Node* layer = isOwnSwing ? SceneModule::getHighLayer() : &element->getBody();
                    const auto shine = [&](int z) {
                        Node* light =
                            AnimationManager::showEffect(layer, {.id = std::string(row->effect),
                                                                 .action = std::string(row->effect_action),
                                                                 .at = isOwnSwing ? element->getPosition() : at,
                                                                 .loop = false,
                                                                 .direction = row->needDir ? way : 4,
                                                                 .z = z,
                                                                 .blend = true,
                                                                 .soft = true,
                                                                 .speed = speed});
                        if (light) light->setScale(size);
                        return light;
                    };
                    constexpr int kBehind = -1, kBefore = 4;
                    if (!isCaster) {
                        // it blazes behind the one who is struck, whose shape stays to be seen through what is before
                        constexpr int kVeil = 70, kOnGiant = 180;  // whose body would hide it all
                        const bool isGiant = element->getGirth() > 0;
                        if (Node* light = isGiant ? nullptr : shine(kBehind)) light->setOpacity(int(255 * strength));
                        if (Node* light = shine(kBefore))
                            light->setOpacity(int((isGiant ? kOnGiant : kVeil) * strength));
                        return;
                    }
                    Node* light = shine(row->playLayer == 0 || isAway || isBehind ? kBehind : kBefore);
                    if (!light) return;
                    // a swing passes beside him, and what rises around its caster shines behind him
                    light->setOpacity(int((isBehind ? 255 : kSwing) * strength));
                    if (row->needDir) enlarge(*light, size);
                    if (!row->isThrust || !aimed) return;
                    // in a crowd the struck one is pushed about while it shines
                    constexpr float kShines = 0.6f;
                    const auto follow = [element, aimed, way, foot = isOwnSwing ? element->getPosition() : at,
                                         reach = reachOf(row->effect, row->effect_action, way)](Node& thrust, float) {
                        if (element && aimed) aim(thrust, foot, *element, *aimed, way, reach);
                    };
                    follow(*light, 0);
                    light->runAction(action::tween(kShines, follow));
                },
                float(row->delay) / 1000);
        };
        if (row->needBall && target) {
            AnimationManager::showBullet(SceneModule::getHighLayer(), row->effect, striker.getPosition() + Vec2{0, 45},
                                         target->getStand() + Vec2{0, 30}, 0.25f, {});
            continue;
        }
        if (row->effOnSelf) play(striker);
        if (row->effOnTarget && target) play(*target);
    }
}

/// The panels at both sides hide no number, nor does the top of the screen.
Vec2 besidePanels(const Node& map, Vec2 at, float half) {
    constexpr float kFlight = 180, kTop = 60, kChest = 190;  // from the upper edge; what hangs there is wider
    const Size screen = Screen::size();
    const Vec2 seen = map.toScreen()(at);
    half *= MapView::nearness();
    const float y = std::min(seen.y, screen.height - kTop - kFlight),
                left = VisibleRect::side() + (y + kFlight > screen.height - kChest ? 400 : 320) + half,
                right = screen.width - VisibleRect::side() - 150 - half;
    return map.fromScreen({std::clamp(seen.x, left, std::max(left, right)), y});
}

/// Numbers in the air, of each body the newest one. It pushes those of others on, so that each can be read.
struct Flying {
    Ref<> node;
    const Element* body;  // only compared
    Vec2 at;           // where it rests
    float half = 0;    // of its width
    float row = 0;     // its height, with some air
    bool isUp = true;  // what the own hero takes falls
    double since = Clock::seconds();
};
Node* addNumber(Node& layer, const Element& body, Vec2 at, float half, float row, bool isUp) {
    constexpr float kSeconds = 1.1f, kPush = 0.12f, kTouch = 0.5f;  // rounded sums meet by less than a point
    constexpr int kPushing = 3;
    struct InTheAir {
        std::vector<Flying> all;  // the latest one last
    };
    auto& all = singleton<InTheAir>().all;
    // what fades already gives way to the next blow at once
    constexpr double kRead = 0.5;
    std::erase_if(all, [&](const Flying& f) {
        const bool isOver = f.isUp == isUp && (f.body == &body || Clock::seconds() > f.since + kRead);
        if (f.node && isOver) f.node->runAction(action::sequence(action::fadeOut(0.08f), action::removeSelf()));
        return !f.node || isOver;
    });
    // what begins on the way of an earlier one goes ahead of it
    constexpr float kWay = 10;
    for (const Flying& f : all) {
        const float ahead = isUp ? at.y - f.at.y : f.at.y - at.y, apart = (row + f.row) / 2 + kWay;
        if (f.isUp == isUp && std::abs(at.x - f.at.x) < half + f.half && ahead > 0 && ahead < apart)
            at.y = f.at.y + (isUp ? apart : -apart);
    }
    Node* node = layer.addChild(std::make_unique<Node>(), at, 50);
    node->runAction(action::sequence(action::wait(kSeconds), action::removeSelf()));
    all.push_back({node, &body, at, half, row, isUp});
    for (size_t i = all.size() - 1; i-- > 0;) {
        Flying& old = all[i];
        if (old.isUp != isUp) continue;
        const float before = old.at.y;
        for (size_t k = all.size(); --k > i;) {
            const Flying& later = all[k];
            const float apart = (later.row + old.row) / 2;
            if (later.isUp != isUp || std::abs(later.at.x - old.at.x) >= later.half + old.half ||
                std::abs(later.at.y - old.at.y) >= apart - kTouch)
                continue;
            old.at.y = later.at.y + (isUp ? apart : -apart);
            k = all.size();  // it may have come upon another one
        }
        if (old.at.y == before) continue;
        old.node->stopActionsByTag(kPushing);
        // those of one blow never stand on each other, not even for a moment
        if (Clock::seconds() < old.since + kPush) old.node->setPosition(old.at);
        else old.node->runAction(action::moveTo(kPush, old.at), kPushing);
    }
    return node;
}

/// Where a number of that size comes out of a beast: over its head, beside it or on it. It hides neither the own hero
/// nor another beast, to which it would seem to belong, nor a name or a bar, and no panel hides it.
Vec2 placeOnBody(const Node& map, const Element& on, float half, float row) {
    constexpr float kRises = 24, kHead = 10, kReach = 34;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const Vec2 feet = on.getStand();
    const float near = MapView::nearness(), height = on.getHeight(),
                out = me && me->getPosition().x > feet.x ? -1.f : 1.f;  // away from the hero
    const Rect plate = on.headCharacterNode ? on.headCharacterNode->getShown() : Rect{};
    const Vec2 over{0, height + kHead + std::max(0.f, plate.top() / near) + row / 2},
        beside{kReach + half, height * 0.5f}, within{0, height * 0.4f},
        higher = over + Vec2{0, row}, freed = besidePanels(map, feet + higher, half) - feet;
    const struct {
        Vec2 at;
        float price;  // points of what it may hide instead
    } places[] = {{over, 0},
                  {higher, 150},
                  {freed, 250},
                  {{beside.x * out, beside.y}, 300},
                  {{-beside.x * out, beside.y}, 900},
                  {within, 2500}};
    const auto hidden = [](const Rect& a, const Rect& b) {
        const Rect both = a.cutBy(b);
        return std::max(0.f, both.width) * std::max(0.f, both.height);
    };
    static std::vector<Rect> plates;  // kept: a blow allocates nothing
    plates.clear();
    const auto addPlate = [](const Element& e) {
        if (const HeadPlate* shown = e.headCharacterNode; shown && !e.isDying())
            plates.push_back(shown->toScreen().box(shown->getShown()));
    };
    if (me) addPlate(*me);
    for (const auto& [id, beast] : ElementsManager::getAllMonsterCache()) addPlate(*beast);
    Vec2 best;
    float least = 1e9f;
    for (const auto& [at, price] : places) {
        const Rect box{feet.x + at.x - half, feet.y + at.y - row / 2, 2 * half, row + kRises};
        float cost = price;
        if (me) cost += 4 * hidden(box, {me->getPosition().x - 26, me->getPosition().y, 52, me->getHeight() + 40});
        for (const auto& [id, other] : ElementsManager::getAllMonsterCache())
            if (other != &on && !other->isDying())
                cost += 2 * hidden(box,
                                   {other->getStand().x - kReach, other->getStand().y, 2 * kReach, other->getHeight()});
        const Rect seen = map.toScreen().box(box);
        for (const Rect& plate : plates) cost += 4 * hidden(seen, plate);
        for (const Rect& part : PlateCrowd::shownParts()) cost += 8 * hidden(seen, part);
        if (cost < least) least = cost, best = feet + at;
    }
    return best;
}

/// It rises out of the one who was hit; what the own hero takes falls at his feet.
void showNumber(const p_hit& hit, const Element& on, const Element* striker, float size = 1) {
    Node* layer = SceneModule::getHighLayer();
    if (!layer) return;
    constexpr float kStart = 80;  // it begins so high above its place
    const bool isMe = isMine(hit.is_monster, hit.id), isCritical = hit.multiple > 1, isHealed = hit.kind == kHealed;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const bool isTaken = isMe && !isHealed;
    if (isCritical && VisibleRect::isNarrow()) size *= 0.9f;  // there is less room between the panels
    const float row = size * (isCritical ? 36 : isTaken ? 20 : 27);
    Vec2 at = on.getStand();
    const float half =
        size * (hit.kind == kMissed ? 36 : (isCritical ? 80.f : 12.f) + 11 * float(std::to_string(hit.damage).size()));
    if (isMe) {
        at += isHealed ? Vec2{} : Vec2{0, -kStart - 6};
    } else if (const Element* by = striker ? striker : me; on.getGirth() && by) {
        at += Impact::placeOnGiant(on, *by) - Vec2{0, kStart / 2};  // out of the wound, beside the own hero
        constexpr float kHalfMan = 28, kName = 60;
        const Vec2 off = me ? at + Vec2{0, kStart} - me->getPosition() : Vec2{999, 0};
        const float least = kHalfMan + half;
        if (std::abs(off.x) < least && off.y > -kName && off.y < me->getHeight() + kName)
            at.x += (off.x < 0 ? -least : least) - off.x;
    }
    if (isMe || on.getGirth()) at = besidePanels(*layer, at, half);
    else at = placeOnBody(*layer, on, half, row) - Vec2{0, kStart};
    AnimationManager::Hurt hurt{.value = hit.damage,
                                .multiple = hit.multiple,
                                .direction = 4,
                                .isRising = !isMe,
                                .way = isMe && !isHealed ? 0.2f
                                       : isMe            ? 0.4f
                                                         : 0.14f,
                                .size = size};
    using Kind = AnimationManager::Hurt::Kind;
    hurt.kind = hit.kind == kMissed ? Kind::Miss : isHealed ? Kind::Heal : isMe ? Kind::Taken : Kind::Dealt;
    AnimationManager::showHurtEffect(addNumber(*layer, on, at, half, row, !isTaken), {}, hurt);
}

/// A pack bites faster than one can read: what somebody takes within a moment after a blow is one more number.
void tellDamage(const p_hit& hit, const Element& on, const Element* striker, float size) {
    constexpr float kMoment = 0.4f;
    struct Moment {
        double until = 0;
        int32_t rest = 0;
    };
    struct Moments {
        std::unordered_map<int64_t, Moment> all;  // monsters below zero
    };
    auto& all = singleton<Moments>().all;
    const double now = Clock::seconds();
    std::erase_if(all, [now](auto& entry) { return entry.second.until + kMoment < now; });
    const int64_t key = hit.is_monster ? -hit.id : hit.id;
    const auto [it, isFirst] = all.try_emplace(key, Moment{now + kMoment});
    Moment& moment = it->second;
    const bool isLast = hit.is_monster && hit.hp <= 0;
    if (isFirst || isLast || hit.multiple > 1 || hit.kind == kMissed || hit.kind == kHealed) {
        p_hit whole = hit;
        if (isLast) whole.damage += std::exchange(moment.rest, 0);
        return showNumber(whole, on, striker, size);
    }
    if (moment.rest == 0)
        TimerManager::addTimeOut(
            [hit, key](float) {
                auto& all = singleton<Moments>().all;
                const auto moment = all.find(key);
                const Element* on = elementOf(hit.is_monster, hit.id);
                if (moment == all.end() || moment->second.rest == 0 || !on) return;
                p_hit rest = hit;
                rest.damage = std::exchange(moment->second.rest, 0);
                moment->second.until = Clock::seconds() + kMoment;
                showNumber(rest, *on, nullptr);
            },
            std::max(0.f, float(moment.until - now)));
    moment.rest += hit.damage;
}

/// Health counts as it arrives: what is shown late must not undo later news.
void count(const p_hit& hit) {
    Element* element = elementOf(hit.is_monster, hit.id);
    if (auto* monster = dynamic_cast<Monster*>(element)) {
        monster->updateCurrentHp(hit.hp);
        monster->isFalling = hit.hp <= 0;
    } else if (auto* player = dynamic_cast<Player*>(element)) {
        player->updateCurrentHp(hit.hp);
    }
}

/// Not at each of the blows that a pack deals.
void groan(const p_hit& hit) {
    constexpr double kPause = 1.5;
    struct Last {
        double at = -kPause;
    };
    double& last = singleton<Last>().at;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || hit.kind == kMissed || hit.kind == kHealed || Clock::seconds() < last + kPause) return;
    last = Clock::seconds();
    sound(me->mdata.sex == 2 ? "j2_gongsha_nv" : "j2_gongsha_nan");
}

void showHit(const p_hit& hit, const m_fight_attack_toc& blow) {
    Element* element = elementOf(hit.is_monster, hit.id);
    if (!element) return;
    // the numbers of other people's fights would only hide the own ones
    const bool isOwn = isMine(blow.src_monster, blow.src_id) || isMine(hit.is_monster, hit.id);
    if (isMine(hit.is_monster, hit.id)) groan(hit);
    // a sweep's numbers leave the target's the largest, but for a critical one
    constexpr float kTarget = 1, kBeside = 0.62f;
    const bool isBeside = hit.is_monster && hit.id != blow.hits[0].id && hit.multiple <= 1;
    if (isOwn) tellDamage(hit, *element, elementOf(blow.src_monster, blow.src_id), isBeside ? kBeside : kTarget);
    if (hit.kind != kMissed && hit.kind != kHealed)
        Impact::land(*element, elementOf(blow.src_monster, blow.src_id),
                     {.direction = blow.dir,
                      .isOwn = isOwn,
                      .isHeavy = isOwn && hit.multiple > 1,
                      .category = blow.src_monster ? 1 : blow.skill_id / 100 % 10});
    if (auto* monster = dynamic_cast<Monster*>(element)) {
        if (monster->mtype && isMine(blow.src_monster, blow.src_id))
            sound(hit.hp > 0 ? monster->mtype->soundBeAttack : monster->mtype->soundDie);
        if (hit.hp > 0 || !monster->isFalling) return;
        const int kind = monster->mdata.typeid_;
        ElementsManager::removeMonster(hit.id, true);
        Dispatcher::dispatchEvent(EventType::MONSTER_INFO_DEAD, kind);
        Dispatcher::dispatchEvent(EventType::MONSTER_DEAD, hit.id);
    }
}

struct LastStrike {
    double at = 0;  // of the own ones
};
int picked = 0;

struct LastPick {
    int64_t id = 0;
    double at = 0;
};

void fight_attack(const m_fight_attack_toc& m) {
    if (m.err_code) {
        if (!isMine(m.src_monster, m.src_id)) return;
        Helper::errorHandler(m.err_code);
        return SkillModule::onRefused(m.skill_id, m.err_code);
    }
    for (const p_hit& hit : m.hits) count(hit);
    Element* striker = elementOf(m.src_monster, m.src_id);
    Element* target = m.hits.empty() ? nullptr : elementOf(m.hits[0].is_monster, m.hits[0].id);
    const auto* skill = gameconfig::skillVO[m.skill_id];
    if (auto* player = dynamic_cast<Player*>(striker); player && skill && skill->effect_type == kRushes)
        player->rush({m.tx, m.ty});
    const bool isPoison = !m.src_monster && !m.skill_id;  // it works on while he does something else
    if (striker && !isPoison && !isMine(m.src_monster, m.src_id))
        Fight::showStrike(*striker, m.skill_id, m.dir, target);
    // the blow lands when the blade is down; the own one has been falling since before the server knew of it
    const double fallen = isMine(m.src_monster, m.src_id) ? Clock::seconds() - singleton<LastStrike>().at : 0;
    const float delay = std::clamp(float(skill ? skill->damageDelay : 200) / 1000 - float(fallen), 0.f, 0.6f);
    TimerManager::addTimeOut(
        [m](float) {
            for (const p_hit& hit : m.hits) showHit(hit, m);
        },
        delay);
}

/// It jumps up to him, and sounds like what it is.
void map_pick(const m_map_pick_toc& m) {
    ++picked;
    Drops* drop = ElementsManager::alreadyHaveDrop(m.drop_id);
    MyPlayer* me = ElementsManager::getMyPlayer();
    if (!drop || !me) return;
    constexpr int kFirstGear = 101, kLastGear = 110;
    const auto* item = drop->dropInfo.ismoney ? nullptr : gameconfig::itemVO[drop->dropInfo.goodstypeid];
    sound(!item                                                 ? "t3_qian"
          : item->useSound.size() > 1                           ? item->useSound
          : item->kind >= kFirstGear && item->kind <= kLastGear ? "s_changeEquip"
                                                                : "xianglian");
    drop->flyTo(*me);
    ElementsManager::removeDrop(m.drop_id);
}

}  // namespace

void Fight::init() {
    ProtoManager::addListenServer(fight_attack, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(map_pick);
}
int Fight::pickedUp() { return picked; }

void Fight::showStrike(Element& striker, int skillId, int direction, Element* target) {
    direction = wayTo(striker, target, direction);
    if (auto* monster = dynamic_cast<Monster*>(&striker)) {
        monster->strike(direction);
        if (monster->mtype && target == ElementsManager::getMyPlayer()) sound(monster->mtype->soundAttack);
    } else if (auto* player = dynamic_cast<Player*>(&striker)) {
        const bool blade = player->mdata.category == 1 || skillId % 100 == 1;
        player->strike(blade ? "attack" : "magic", direction);
        if (const auto* skill = gameconfig::skillVO[skillId]; skill && player == ElementsManager::getMyPlayer())
            sound(skill->sound_id);
        if (player == ElementsManager::getMyPlayer()) {
            constexpr double kPeace = 8;
            const double now = Clock::seconds(), before = std::exchange(singleton<LastStrike>().at, now);
            if (!before || now - before > kPeace) Dispatcher::dispatchEvent(EventType::MY_FIGHT_BEGINS);
        }
    }
    showEffects(striker, skillId, direction, target);
    constexpr int kPierce = 2;  // the last of the plain ones
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (&striker == me && target && target != me && skillId % 100 <= kPierce) showBlow(*me, direction, *target);
}

void Fight::fetch(Element& drop) {
    const Tile at = drop.gridPosition();
    // somebody may stand on it
    SkillModule::approach(drop, astar().isWalkable(at.x, at.y) ? 0 : 1, [id = drop.id] { pickUp(id); });
}

void Fight::gather(Element& point) {
    ElementsManager::lockTarget(&point);
    SkillModule::approach(point, 1, [id = point.id] {
        const Monster* thing = ElementsManager::alreadyHaveMonster(id);
        if (thing && !Touches::run(thing->mdata.typeid_, id))
            ProtoManager::send(m_monster_touch_tos{.monster_id = id, .status = 1});
    });
}

void Fight::gather(int typeId) {
    if (Element* point = ElementsManager::getOneCollectInMap(2, typeId)) gather(*point);
    else NotifyOnScreen::add("采集物没有刷新");
}

void Fight::pickUp(int64_t dropId) {
    if (!ElementsManager::alreadyHaveDrop(dropId)) return;
    // asked for once: what the bag has no room for is not asked for again and again
    ElementsManager::alreadyPickUpGoodsid().insert(dropId);
    // who walks up to a thing asks as he gets there, and as he stands there: the second would be told that it is gone
    constexpr double kAnswered = 1;
    const double now = Clock::seconds();
    const LastPick last = std::exchange(singleton<LastPick>(), {dropId, now});
    if (last.id == dropId && now - last.at < kAnswered) return;
    ProtoManager::send(m_map_pick_tos{.drop_id = dropId});
}
