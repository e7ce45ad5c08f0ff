#include "gamecore/scene/BattleModule.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/scene/elements/Sides.h"
#include "gamecore/ui/ui.h"

namespace BattleModule {

namespace {
constexpr double kThink = 0.2;  // seconds between two decisions

struct State {
    bool fighting = false, toldNoDrop = true;
    double next = 0;
    int64_t asked = 0;  // the last thing to be gathered, and when it was
    double askedAt = 0;
    std::optional<double> goesOnAt;  // the stick has only interrupted it
    Tile stoodAt;                    // at the last decision
    std::vector<std::function<bool(const Monster&)>> prizes;
    Ref<Label> tip;  // what goes on by itself
    int tipOpacity = 255;
    double coveredAt = -9;
};
State& state() { return singleton<State>(); }

/// Whom one may attack, by PK mode; in peace nobody.
std::unordered_map<int, ElementsManager::MayAttack> getAutoFightPlayerHandler() {
    // in one team, guild or camp; 0 is none
    const auto other = [](auto which) {
        return [which](const p_map_role& role) {
            const MyPlayer* me = ElementsManager::getMyPlayer();
            return !me || role.*which == 0 || role.*which != me->mdata.*which;
        };
    };
    return {{1, [](const p_map_role&) { return true; }},
            {2, other(&p_map_role::team_id)},
            {3, other(&p_map_role::family_id)},
            {4, [](const p_map_role& role) { return role.if_gray_name || Player::hasRedName(role); }},
            {5, other(&p_map_role::battle_team)}};
}

/// Nobody picks up what has not come down yet: he sees what it is.
bool isFlying(const Element& drop) { return static_cast<const Drops&>(drop).isFlying(); }

bool pickNext(int within = 999999) {
    const auto drop = ElementsManager::getOneDropByDistance(0);
    if (drop.element && drop.distance > within) return false;
    if (!drop.element) {
        if (!std::exchange(state().toldNoDrop, true)) Dispatcher::dispatchEvent(EventType::NO_DROP_PICKUP);
        return false;
    }
    state().toldNoDrop = false;
    if (!isFlying(*drop.element)) Fight::fetch(*drop.element);
    return true;
}

/// Players before beasts, where the settings allow it.
Element* findEnemy() {
    if (!ElementsManager::rules().fightsOnlyMonsters)
        if (Element* player = findRival()) return player;
    return ElementsManager::getOneTargetToAttackByAutoFight().element;
}

void gatherNext(Element* thing) {
    constexpr double kAnswered = 2;
    if (!thing || (thing->id == state().asked && Clock::seconds() - state().askedAt < kAnswered)) return;
    state().asked = thing->id, state().askedAt = Clock::seconds();
    Fight::gather(*thing);
}
/// Where there is nobody to fight: crystals, herbs and chests, one after the other.
void gatherNext() {
    const auto& rules = ElementsManager::rules();
    const int wanted = rules.huntedKind ? rules.huntedKind() : 0;
    if (!rules.collecting) gatherNext(ElementsManager::getOneTargetAutoCollect(wanted));
}

int distanceTo(const Element& e) {
    return getGridDistance(ElementsManager::getMyPlayer()->gridPosition(), e.gridPosition());
}
/// So near a foe keeps him from bending down.
bool isChallenged() {
    constexpr int kNear = 4;
    return std::ranges::any_of(ElementsManager::getAllPlayers(), [](const auto& entry) {
        const Player& p = *entry.second;
        return !p.isDead && ElementsManager::isEnemy(p) && distanceTo(p) <= kNear;
    });
}
/// In some contests things are worth more than the fallen: the nearest that his camp has not got yet. False: he fights.
bool seizeNext() {
    Monster* best = nullptr;
    for (const auto& [id, thing] : ElementsManager::getAllMonsterCache()) {
        const auto isIt = [&](const auto& isPrize) { return isPrize(*thing); };
        const int camp = thing->mdata.battle_team;
        if (thing->isCollect && !thing->isLeftAlone() && std::ranges::any_of(state().prizes, isIt) &&
            (!camp || camp != ElementsManager::getMyPlayer()->mdata.battle_team) &&
            (!best || distanceTo(*thing) < distanceTo(*best)))
            best = thing;
    }
    if (!best) return false;
    if (ElementsManager::rules().collecting) return true;
    const auto* aim = dynamic_cast<const Monster*>(ElementsManager::getLockTarget());
    const bool isComing = SkillModule::isOnTheWay() && aim && aim->isCollect;
    if (isChallenged()) {
        if (isComing) SkillModule::forceWay();
        return false;
    }
    if (!isComing) gatherNext(best);
    return true;
}

/// A boss who strikes him comes before what his quest asks for, as long as that is not at hand.
bool comesLater(const Element& target) {
    constexpr int kAtHand = 3;
    const auto* beast = dynamic_cast<const Monster*>(&target);
    const auto& hunted = ElementsManager::rules().huntedKind;
    return beast && hunted && beast->mdata.typeid_ == hunted() && distanceTo(*beast) > kAtHand;
}

void fightOn() {
    MyPlayer& me = *ElementsManager::getMyPlayer();
    if (me.isBusy() || me.isSteered() || seizeNext()) return;
    Element* target = ElementsManager::getLockedEnemy();
    // he may only have looked at him
    if (const auto* player = dynamic_cast<const Player*>(target); player && Sides::isMate(player->mdata))
        ElementsManager::clearLockedTarget(), target = nullptr;
    Element* striker = Fight::getStriker();
    const bool turnsBack = striker && target && striker != target && comesLater(*target);
    if (SkillModule::isOnTheWay() && !turnsBack) return;
    if (turnsBack || !target) target = striker;
    // what lies there is taken between two fights, or at once; while beasts bite nobody bends down, and nobody turns his
    // back on one for some coins far away
    constexpr int kNear = 10;
    if ((ElementsManager::rules().picksFirst || (!target && !ElementsManager::isBesieged())) && pickNext(kNear)) return;
    if (!target) target = findEnemy();
    if (!target) {
        if (!pickNext()) gatherNext();
        return;
    }
    ElementsManager::lockTarget(target);  // also one that a search has chosen, of whom nobody was told
    const auto& next = SkillModule::caster().nextSkill;
    const int skill = next ? next() : 0;
    if (skill && skill != SkillModule::getBasicAttack() && !CoolingManager::isSkillCooling(skill))
        SkillModule::cast(skill);
    else SkillModule::attack(*target);
}
}  // namespace

void init() {
    ElementsManager::rules().mayAttack = getAutoFightPlayerHandler();
    Dispatcher::addEventListener(EventType::TO_AUTO_FIGHT, [](const std::optional<bool>& on) {
        state().fighting = on.value_or(!state().fighting);
        ElementsManager::rules().isAutomatic = state().fighting;
        state().goesOnAt.reset();
        if (!state().fighting) SkillModule::clearContinueTimer();
        else ElementsManager::alreadyPickUpGoodsid().clear();  // the bag may have room by now
        Dispatcher::dispatchEvent(EventType::AUTO_FIGHT_CHANGED, AutoFight{state().fighting, !on});
    });
}

Element* findRival() {
    const auto& rules = ElementsManager::rules();
    const auto mode = rules.mayAttack.find(rules.pkMode);
    if (mode == rules.mayAttack.end() || SceneModule::isSafe()) return nullptr;
    // who may strike everybody still spares his own
    const auto isFoe = [&mayAttack = mode->second](const p_map_role& role) {
        return mayAttack(role) && !Sides::isMate(role);
    };
    return ElementsManager::getOnePlayerToAttackByAutoFight(isFoe).element;
}

void seize(std::function<bool(const Monster& thing)> isPrize) { state().prizes.push_back(std::move(isPrize)); }

bool isAutoFight() { return state().fighting; }
void setAutoFight(bool on) {
    state().goesOnAt.reset();
    if (on != state().fighting) Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, std::optional(on));
}
void interrupt() {
    const bool goesOn = state().fighting || state().goesOnAt;
    setAutoFight(false);
    if (goesOn) state().goesOnAt = std::numeric_limits<double>::infinity();
}
void goOnSoon() {
    constexpr double kPause = 1;
    if (state().goesOnAt) state().goesOnAt = Clock::seconds() + kPause;
}

static void showTip(const std::string& text) {
    Ref<Label>& tip = state().tip;
    if (tip && tip->getString() == text) return;
    if (tip) tip->removeSelf();
    if (text.empty() || !LayerManager().uiLayer) return;
    tip = LayerManager().uiLayer->addChild(
        ui::newLabel(text, {.size = 22, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
        {Screen::size().width / 2, NewsLane::tipRow()}, 3);
    tip->setName("autoWayTip");
    state().tipOpacity = 255;
    PlateCrowd::keepOff(*tip);
}
/// Nobody fights below words, and no bubble covers half of them: they come back when the place has been free for a
/// moment.
static void clearBodies() {
    constexpr int kTag = 5;
    constexpr float kFade = 0.15f;
    constexpr double kFree = 1;
    const Ref<Label>& tip = state().tip;
    if (!tip) return;
    const Rect box = tip->toScreen().box(tip->getBox());
    bool isTaken = GuideTip::speaksIn(box);
    if (state().fighting)
        ElementsManager::eachElement([&](Element& e) {
            const float half = e.getReach() * 0.7f, below = e.eletype == ElementsManager::TYPE_PLAYER ? 125 : 10;
            const Vec2 feet = e.getStand();
            isTaken |= e.getParent()
                           ->toScreen()
                           .box({feet.x - half, feet.y - below, 2 * half, e.getHeight() + below})
                           .intersects(box);
        });
    const double now = Clock::seconds();
    if (isTaken) state().coveredAt = now;
    const int wanted = now < state().coveredAt + kFree ? 0 : 255;
    if (std::exchange(state().tipOpacity, wanted) == wanted) return;
    tip->stopActionsByTag(kTag);
    tip->runAction(action::fadeTo(kFade, wanted), kTag);
}
void showAutoWayTip(bool shown) {
    showTip(!shown || NewsLane::hasCard() ? ""
            : state().fighting            ? "自动战斗中…"
            : SkillModule::isTravelling() ? "自动寻路中…"
                                          : "");
    clearBodies();
}

void update() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || me->isDead) return state().goesOnAt.reset();
    if (Clock::seconds() < state().next) return;
    if (state().goesOnAt && Clock::seconds() >= *state().goesOnAt) setAutoFight(true);
    state().next = Clock::seconds() + kThink;
    showAutoWayTip(true);
    // what one stands on is picked up by itself, also what was refused when he last came here
    if (!state().fighting) {
        if (const Tile at = me->gridPosition(); at != std::exchange(state().stoodAt, at))
            ElementsManager::eachElement([at](Element& e) {
                if (e.eletype == ElementsManager::TYPE_DROP && e.gridPosition() == at)
                    ElementsManager::alreadyPickUpGoodsid().erase(e.id);
            });
        const auto drop = ElementsManager::getOneDropByDistance(0);
        if (drop.element && drop.distance == 0 && !isFlying(*drop.element)) Fight::pickUp(drop.element->id);
        return;
    }
    fightOn();
}

}  // namespace BattleModule
