#include "gamecore/scene/Fight.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/BlowLight.h"
#include "gamecore/scene/BlowSounds.h"
#include "gamecore/scene/DamageNumbers.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/GroundMark.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/MapThings.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/map.h"

namespace {

constexpr int kRushes = 7;    // kind of skill: takes its caster to the enemy
constexpr double kPeace = 6;  // seconds without a strike end a fight

using Fight::elementOf, Fight::isMine, Fight::kHealed, Fight::kMissed;

struct State {
    double struckAt = 0, groanedAt = -9, warnedAt = -9, calledAt = -9;  // the own hero
    Ref<Element> striker;                                               // the last boss who struck him, and when
    double strikerAt = 0;
    std::unordered_map<int64_t, double> assailants;  // players who struck him, and when
    int picked = 0;                                  // things
    int64_t wantedId = 0;                            // the last one that the server was asked for, and when
    double wantedAt = 0;
};
State& state() { return singleton<State>(); }

/// A spell is heard as it is cast, a blade as it falls: just before it lands, unless its bearer fell first.
void swing(Element& striker, const skillVORow& skill) {
    constexpr int kWarrior = 1, kLastOfTheBlade = 3;
    constexpr float kFalls = 0.17f;  // seconds from its first breath to its edge
    const bool isBlade = skill.category == kWarrior && skill.sid % 100 <= kLastOfTheBlade;
    const float later = isBlade ? float(skill.damageDelay) / 1000 - kFalls : 0;
    const auto sound = [&skill, who = Ref<Element>(&striker)] {
        BlowSounds::strike(skill.sound_id, BlowSounds::loudnessOf(who.get()));
    };
    if (later <= 0) return sound();
    TimerManager::addTimeOut([sound](float) { sound(); }, later);
}

/// His heart warns him as soon as little life is left, and again while it gets less.
void warn(const p_hit& hit) {
    constexpr int kInDanger = 4;  // less than one part in so many
    constexpr double kPause = 1.5;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || hit.kind == kMissed || hit.kind == kHealed) return;
    if (hit.hp <= 0 || hit.hp >= me->mdata.max_hp / kInDanger) return;
    if (me->mdata.hp < me->mdata.max_hp / kInDanger && Clock::seconds() < state().warnedAt + kPause) return;
    state().warnedAt = Clock::seconds();
    BlowSounds::play("heartbeat");
}

/// Health counts as it arrives: what is shown late must not undo later news.
void count(const p_hit& hit) {
    Element* element = elementOf(hit.is_monster, hit.id);
    if (isMine(hit.is_monster, hit.id)) warn(hit);
    if (auto* monster = dynamic_cast<Monster*>(element)) {
        monster->updateCurrentHp(hit.hp);
        monster->isFalling = hit.hp <= 0;
    } else if (auto* player = dynamic_cast<Player*>(element)) {
        player->updateCurrentHp(hit.hp);
    }
}

/// A pack deals more blows than one wants to hear.
void groan(const p_hit& hit) {
    constexpr double kPause = 1.2;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || me->isDead || hit.kind == kMissed || hit.kind == kHealed) return;
    if (Clock::seconds() < state().groanedAt + kPause) return;
    state().groanedAt = Clock::seconds();
    BlowSounds::meet(*me);
    BlowSounds::cry(*me, "_hit");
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
    Element* striker = elementOf(blow.src_monster, blow.src_id);
    const bool isHers = DamageNumbers::isCompanion(striker) || DamageNumbers::isCompanion(element);
    if (isOwn || isHers)
        DamageNumbers::tell(hit, *element, striker, isBeside || (isHers && !isOwn) ? kBeside : kTarget);
    if (hit.kind != kMissed && hit.kind != kHealed) {
        constexpr int kSteel = 1;
        const int category = blow.src_monster ? kSteel : blow.skill_id / 100 % 10;
        Impact::land(
            *element, striker,
            {.direction = blow.dir, .isOwn = isOwn, .isHeavy = isOwn && hit.multiple > 1, .category = category});
        const float loudness = isMine(hit.is_monster, hit.id) ? 0 : BlowSounds::loudnessOf(striker);  // he groans
        if (category) BlowSounds::meet(*element, category, loudness);                                 // poison has none
        if (category || hit.hp <= 0) BlowSounds::cry(*element, hit.hp > 0 ? "_hit" : "_die", loudness);
    }
    if (auto* monster = dynamic_cast<Monster*>(element)) {
        if (hit.hp > 0 || !monster->isFalling) return;
        const int kind = monster->mdata.typeid_;
        ElementsManager::removeMonster(hit.id, true);
        Dispatcher::dispatchEvent(EventType::MONSTER_INFO_DEAD, kind);
        Dispatcher::dispatchEvent(EventType::MONSTER_DEAD, hit.id);
    }
}

/// What he has learnt beyond a skill broke out of it: he reads its name over his head.
void callByName(Element& me, const skillVORow& skill) {
    constexpr int kFirst = 1100, kLast = 1400;
    constexpr double kPause = 3;
    if (skill.sid < kFirst || skill.sid > kLast || Clock::seconds() < state().calledAt + kPause) return;
    state().calledAt = Clock::seconds();
    Node* layer = SceneModule::getHighLayer();
    if (!layer) return;
    constexpr float kSize = 0.45f, kOverName = 62, kLasts = 2.2f;
    Node* place = layer->addChild(std::make_unique<Node>(), me.getStand() + Vec2{-45, me.getHeight() + kOverName}, 60);
    place->setScale(kSize);
    place->runAction(action::sequence(action::wait(kLasts), action::removeSelf()));
    AnimationManager::showSkillWordEffect(place, std::to_string(skill.sid), {});
}

void fight_attack(const m_fight_attack_toc& m) {
    if (m.err_code) {
        if (!isMine(m.src_monster, m.src_id)) return;
        return SkillModule::onRefused(m.skill_id, m.err_code);
    }
    // it lifts its weapon over a place: he has time to leave it
    if (m.src_monster && m.skill_id && m.hits.empty()) return GroundMark::show({m.tx, m.ty});
    for (const p_hit& hit : m.hits) count(hit);
    Element* striker = elementOf(m.src_monster, m.src_id);
    Element* target = m.hits.empty() ? nullptr : elementOf(m.hits[0].is_monster, m.hits[0].id);
    // an ordinary pack has no end: who turned on it would never get to what he hunts
    const auto* beast = dynamic_cast<const Monster*>(striker);
    const bool isOnMe =
        std::ranges::any_of(m.hits, [](auto& hit) { return hit.kind != kHealed && isMine(hit.is_monster, hit.id); });
    if (isOnMe && beast && beast->isBoss()) state().striker = striker, state().strikerAt = Clock::seconds();
    if (isOnMe && !m.src_monster && !isMine(false, m.src_id)) state().assailants[m.src_id] = Clock::seconds();
    const auto* skill = gameconfig::skillVO[m.skill_id];
    if (auto* player = dynamic_cast<Player*>(striker); player && skill && skill->effect_type == kRushes)
        player->rush({m.tx, m.ty});
    if (striker && skill && isMine(m.src_monster, m.src_id)) callByName(*striker, *skill);
    const bool isPoison = !m.src_monster && !m.skill_id;  // it works on while he does something else
    if (striker && !isPoison && !isMine(m.src_monster, m.src_id))
        Fight::showStrike(*striker, m.skill_id, m.dir, target);
    // the blow lands when the blade is down; the own one has been falling since before the server knew of it
    const double fallen = isMine(m.src_monster, m.src_id) ? Clock::seconds() - state().struckAt : 0;
    const float delay = std::clamp(float(skill ? skill->damageDelay : 200) / 1000 - float(fallen), 0.f, 0.6f);
    TimerManager::addTimeOut(
        [m](float) {
            for (const p_hit& hit : m.hits) showHit(hit, m);
        },
        delay);
}

/// It jumps up to him, and sounds like what it is.
void map_pick(const m_map_pick_toc& m) {
    ++state().picked;
    Drops* drop = ElementsManager::alreadyHaveDrop(m.drop_id);
    MyPlayer* me = ElementsManager::getMyPlayer();
    if (!drop || !me) return;
    constexpr int kFirstGear = 101, kLastGear = 110;
    const auto* item = drop->dropInfo.ismoney ? nullptr : gameconfig::itemVO[drop->dropInfo.goodstypeid];
    BlowSounds::play(!item                                                 ? "t3_qian"
                     : item->useSound.size() > 1                           ? item->useSound
                     : item->kind >= kFirstGear && item->kind <= kLastGear ? "s_changeEquip"
                                                                           : "xianglian");
    drop->flyTo(*me);
    ElementsManager::removeDrop(m.drop_id);
}

}  // namespace

Element* Fight::getStriker() {
    constexpr double kForgets = 3;  // seconds
    const Ref<Element>& beast = state().striker;
    const bool isThere =
        beast && Clock::seconds() < state().strikerAt + kForgets && !beast->isDying() && !beast->isLeftAlone();
    return isThere && ElementsManager::isEnemy(*beast) ? beast.get() : nullptr;
}

bool Fight::isAssailant(int64_t player) {
    constexpr double kForgets = 60;  // seconds, as long as a grey name lasts
    const auto last = state().assailants.find(player);
    return last != state().assailants.end() && Clock::seconds() < last->second + kForgets;
}

void Fight::init() {
    ProtoManager::addListenServer(fight_attack, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(map_pick);
}
bool Fight::isMine(bool monster, int64_t id) { return !monster && id == DataGlobal().myId; }

Element* Fight::elementOf(bool monster, int64_t id) {
    return ElementsManager::getElement(monster ? ElementsManager::TYPE_MONSTER : ElementsManager::TYPE_PLAYER, id);
}

int Fight::wayTo(const Element& from, const Element* to, int otherwise) {
    if (!to || to == &from || (to->getStand() - from.getStand()).length() < 1) return otherwise;
    return getDirectionByPixel(from.getStand(), to->getStand());
}

bool Fight::isOn() { return state().struckAt && Clock::seconds() - state().struckAt < kPeace; }
int Fight::pickedUp() { return state().picked; }

void Fight::showStrike(Element& striker, int skillId, int direction, Element* target) {
    direction = wayTo(striker, target, direction);
    if (auto* monster = dynamic_cast<Monster*>(&striker)) {
        monster->strike(direction);
        if (target == ElementsManager::getMyPlayer()) BlowSounds::cry(*monster, "_attack");
    } else if (auto* player = dynamic_cast<Player*>(&striker)) {
        constexpr int kWarrior = 1, kMage = 2;  // who never strikes with the staff
        const int category = player->mdata.category;
        const bool blade = category == kWarrior || (category != kMage && skillId % 100 == 1);
        player->strike(blade ? "attack" : "magic", direction);
        if (const auto* skill = gameconfig::skillVO[skillId]) swing(*player, *skill);
        if (player == ElementsManager::getMyPlayer()) {
            const double now = Clock::seconds(), before = std::exchange(state().struckAt, now);
            if (!before || now - before > kPeace) Dispatcher::dispatchEvent(EventType::MY_FIGHT_BEGINS);
        }
    }
    BlowLight::showSkill(striker, skillId, direction, target);
    constexpr int kPierce = 2;  // the last of the plain ones
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (&striker == me && target && target != me && skillId % 100 <= kPierce)
        BlowLight::showPlain(*me, skillId, *target);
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
        if (thing && !MapThings::run(thing->mdata.typeid_, id))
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
    const double before = std::exchange(state().wantedAt, now);
    if (std::exchange(state().wantedId, dropId) == dropId && now - before < kAnswered) return;
    ProtoManager::send(m_map_pick_tos{.drop_id = dropId});
}
