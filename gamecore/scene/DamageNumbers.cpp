#include "gamecore/scene/DamageNumbers.h"

#include <span>
#include <unordered_map>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/map.h"

namespace {

using Fight::kHealed, Fight::kMissed;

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

constexpr float kStart = 80;  // a number begins so high above its place

/// What the own hero loses falls here, below his feet and below a strip that lies there.
Vec2 placeOfLoss(const Node& map, const Element& me, float half) {
    constexpr float kAbove = 10, kFalls = 44;
    const Vec2 at = besidePanels(map, me.getStand() - Vec2{0, kStart + 6}, half), start{0, kStart};
    const Rect lane = map.toScreen().box({at.x - half, at.y + kStart - kFalls, 2 * half, kFalls + kAbove});
    for (const Rect& part : PlateCrowd::shownParts())
        if (part.intersects(lane)) return map.fromScreen({lane.center().x, part.y}) - start - Vec2{0, kAbove};
    return at;
}

/// …and nobody else's number comes there.
Rect laneOfLosses(const Node& map, const Element& me) {
    constexpr float kHalf = 58, kBelow = 44, kAbove = 12;
    const Vec2 at = placeOfLoss(map, me, kHalf) + Vec2{0, kStart};
    return {at.x - kHalf, at.y - kBelow, 2 * kHalf, kBelow + kAbove};
}

/// Numbers in the air, of each body the newest one. It pushes those of others on, so that each can be read.
struct Flying {
    Ref<> node;
    const Element* body;  // only compared
    Vec2 at;              // where it rests
    float half = 0;       // of its width
    float row = 0;        // its height, with some air
    bool isUp = true;     // what the own hero takes falls
    double since = Clock::seconds();
};
/// A name that comes upon a number, or a number that comes upon a name: it goes on until both can be read.
void keepOffName(Node& number, float half, float row, bool isUp) {
    constexpr float kSeconds = 1.1f, kMost = 60, kPace = 260;
    const float middle = isUp ? 92 : 64;  // of its flight
    number.runAction(action::tween(kSeconds, [=, before = -1.0](Node& me, float) mutable {
        const Element* target = ElementsManager::getLockTarget();
        const HeadPlate* plate =
            target && !target->isDying() && !target->getGirth() ? target->headCharacterNode : nullptr;
        const Node* from = me.getParent();
        if (!plate || !from) return;
        const Rect name = from->toScreen().inverse().box(plate->toScreen().box(plate->getShown()));
        const Rect box{-half, middle - row / 2 - 8, 2 * half, row + 16};
        const float off = name.height <= 0 || name.right() <= box.x || name.x >= box.right() ? 0
                          : isUp ? std::max(0.f, name.top() - box.y)
                                 : std::min(0.f, name.y - box.top());
        const bool isMet = off != 0 && std::abs(off) < kMost && box.top() > name.y && box.y < name.top();
        const double now = Clock::seconds(), since = before < 0 ? 1 : now - before;
        before = now;
        const float step = kPace * float(since), y = me.getPosition().y;
        if (isMet)
            me.setPosition(0, isUp ? std::min(std::max(y, off), y + step) : std::max(std::min(y, off), y - step));
    }));
}

Node* addNumber(Node& layer, const Element& body, Vec2 at, float half, float row, bool isUp) {
    constexpr float kSeconds = 1.1f, kPush = 0.12f, kTouch = 0.5f;  // rounded sums meet by less than a point
    constexpr int kPushing = 3;
    struct InTheAir {
        std::vector<Flying> all;  // the latest one last
    };
    auto& all = singleton<InTheAir>().all;
    constexpr float kWay = 21;  // that it rises or falls
    // what fades already gives way at once to the next one that comes upon it
    constexpr double kRead = 0.5;
    std::erase_if(all, [&](const Flying& f) {
        const bool isMet =
            std::abs(at.x - f.at.x) < half + f.half && std::abs(at.y - f.at.y) < (row + f.row) / 2 + kWay;
        const bool isOver = f.isUp == isUp && (f.body == &body || (isMet && Clock::seconds() > f.since + kRead));
        if (f.node && isOver) f.node->removeSelf();
        return !f.node || isOver;
    });
    // what begins on the way of an earlier one goes ahead of it
    for (const Flying& f : all) {
        const float ahead = isUp ? at.y - f.at.y : f.at.y - at.y, apart = (row + f.row) / 2 + kWay;
        if (f.isUp == isUp && std::abs(at.x - f.at.x) < half + f.half && ahead > 0 && ahead < apart)
            at.y = f.at.y + (isUp ? apart : -apart);
    }
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const Rect lane = me ? laneOfLosses(layer, *me) : Rect{};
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
            const Rect pushed{old.at.x - old.half, old.at.y + kStart - old.row / 2, 2 * old.half, old.row + kWay};
            if (isUp && pushed.intersects(lane))
                old.at.x = old.at.x < lane.center().x ? lane.x - old.half : lane.right() + old.half;
            k = all.size();  // it may have come upon another one
        }
        if (old.at.y == before) continue;
        old.node->stopActionsByTag(kPushing);
        // those of one blow never stand on each other, not even for a moment
        if (Clock::seconds() < old.since + kPush) old.node->setPosition(old.at);
        else old.node->runAction(action::moveTo(kPush, old.at), kPushing);
    }
    Node* number = node->addChild(std::make_unique<Node>());
    keepOffName(*number, half, row, isUp);
    return number;
}

/// Where a number of that size comes out of a beast: over its head, beside it or on it. It hides neither the own hero
/// nor another beast, to which it would seem to belong, nor a name, a bar or a giant's face, and no panel hides it.
Vec2 placeOnBody(const Node& map, const Element& on, Vec2 wound, float half, float row, bool isLast) {
    constexpr float kRises = 24, kHead = 18, kReach = 34,
                    kName = 30;  // it may have none now, and be the next target
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const Vec2 feet = on.getStand();
    const float near = MapView::nearness(), height = on.getHeight(),
                out = me && me->getPosition().x > feet.x ? -1.f : 1.f;                   // away from the hero
    const float reach = on.isGreat() ? std::max(kReach, on.getReach() * 0.9f) : kReach;  // a pack stands close
    const Rect plate = on.headCharacterNode ? on.headCharacterNode->getShown() : Rect{};
    const Vec2 over{0, height + kHead + std::max(kName, plate.top()) / near + row / 2},
        beside{reach + half, height * 0.5f}, within{0, height * 0.4f},
        beyond{me ? me->getPosition().x - feet.x - out * (half + 46) : 0, height * 0.7f},  // at the hero's other side
        higher = over + Vec2{0, row}, freed = besidePanels(map, feet + higher, half) - feet;
    struct Place {
        Vec2 at;
        float price;  // points of what it may hide instead
    };
    const Place onBeast[] = {{over, 0},
                             {higher, 150},
                             {over + Vec2{0, 3 * row}, 500},  // out of a dense pack
                             {freed, 250},
                             {{beside.x * out, beside.y}, 300},
                             {{-beside.x * out, beside.y}, 900},
                             {beyond, 950},
                             {within, 2500}};
    // over its head, or low on its body at the side that was struck
    const float low = height * 0.16f, girth = float(on.getGirth());
    const Place onGiant[] = {{{wound.x, over.y}, 0},
                             {{0, over.y}, 100},
                             {{beside.x * out, low}, 200},
                             {{beside.x * out, beside.y}, 250},
                             {{-beside.x * out, beside.y}, 500},
                             {{wound.x, low}, 1800},
                             {{wound.x * 2, low}, 1900},
                             {{-wound.x * 2, low}, 2100},
                             {{0, -row}, 2300}};
    const std::span<const Place> places = girth > 0 ? std::span<const Place>(onGiant) : onBeast;
    const Rect face{feet.x - 50 * girth, feet.y + height * 0.36f, 100 * girth, height * 0.64f};
    const Size screen = Screen::size();
    const float top = ElementsManager::isTargetHeadShown() ? 84 : 30;  // with a great one's life and its ailments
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
    for (const auto& [id, other] : ElementsManager::getAllPlayers()) addPlate(*other);
    // the blow that fells a beast brings experience at once; the next one is struck while that is read
    constexpr double kReadGains = 1.6;
    struct Gained {
        double at = -kReadGains;
    };
    double& gainedAt = singleton<Gained>().at;
    if (isLast) gainedAt = Clock::seconds();
    if (Clock::seconds() < gainedAt + kReadGains) {
        const Vec2 gains = VisibleRect::center() + NewsLane::gainsRow();
        plates.push_back({gains.x + 25, gains.y - 2, 170, 36});
    }
    plates.push_back(PlateCrowd::newsStrip());
    const Rect lane = me ? laneOfLosses(map, *me) : Rect{};
    Vec2 best;
    float least = 1e9f;
    for (const auto& [at, price] : places) {
        const Rect box{feet.x + at.x - half, feet.y + at.y - row / 2, 2 * half, row + kRises};
        float cost = price;
        if (me) cost += 10 * hidden(box, {me->getPosition().x - 40, me->getPosition().y, 80, me->getHeight() + 40});
        cost += 30 * hidden(box, lane);
        if (on.isGreat()) cost += 3 * hidden(box, {feet.x - reach, feet.y, 2 * reach, height});
        for (const auto& [id, other] : ElementsManager::getAllMonsterCache())
            if (other != &on && !other->isDying())
                cost += 2 * hidden(box,
                                   {other->getStand().x - kReach, other->getStand().y, 2 * kReach, other->getHeight()});
        const Rect seen = map.toScreen().box(box);
        if (girth > 0) {
            cost += hidden(box, face);
            for (const auto& [id, other] : ElementsManager::getAllPlayers())  // who fight around its feet
                if (other != me)
                    cost += hidden(box, {other->getStand().x - 20, other->getStand().y, 40, other->getHeight()});
        }
        cost += 8 * (seen.width * seen.height - hidden(seen, {0, 0, screen.width, screen.height - top}));
        for (const Rect& plate : plates) cost += 8 * hidden(seen, plate);
        constexpr float kJumps = 10;  // it begins larger than it stays
        const Rect jumping{seen.x - kJumps, seen.y, seen.width + 2 * kJumps, seen.height};
        for (const Rect& part : PlateCrowd::shownParts()) cost += 8 * hidden(jumping, part);
        if (cost < least) least = cost, best = feet + at;
    }
    return best;
}

/// It rises out of the one who was hit; what the own hero takes falls at his feet.
void showNumber(const p_hit& hit, const Element& on, const Element* striker, float size = 1) {
    Node* layer = SceneModule::getHighLayer();
    if (!layer) return;
    const bool isMe = Fight::isMine(hit.is_monster, hit.id), isCritical = hit.multiple > 1,
               isHealed = hit.kind == kHealed;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const bool isTaken = isMe && !isHealed;
    const float row = size * (isCritical ? 32 : isTaken ? 20 : 27);
    Vec2 at = on.getStand();
    const float half =
        size * (hit.kind == kMissed ? 36 : (isCritical ? 80.f : 12.f) + 11 * float(std::to_string(hit.damage).size()));
    if (isMe) {
        at = isHealed ? besidePanels(*layer, at, half) : placeOfLoss(*layer, on, half);
    } else {
        const Element* by = striker ? striker : me;
        const Vec2 wound = on.getGirth() && by ? Impact::placeOnGiant(on, *by) : Vec2{};
        at = placeOnBody(*layer, on, wound, half, row, hit.hp <= 0) - Vec2{0, kStart};
    }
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
    const bool isHers = DamageNumbers::isCompanion(striker);
    if (hurt.kind == Kind::Dealt && (isHers || DamageNumbers::isCompanion(&on))) hurt.kind = Kind::Companion;
    // hers never takes the place of the own one on the same beast
    AnimationManager::showHurtEffect(addNumber(*layer, isHers ? *striker : on, at, half, row, !isTaken), {}, hurt);
}

}  // namespace

bool DamageNumbers::isCompanion(const Element* body) {
    const auto* monster = dynamic_cast<const Monster*>(body);
    return monster && monster->isOwnCompanion();
}

void DamageNumbers::tell(const p_hit& hit, const Element& on, Element* striker, float size) {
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
    const bool isHers = isCompanion(striker);
    const int64_t key = 2 * (hit.is_monster ? -hit.id : hit.id) + isHers;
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
            [hit, key, size, companion = Ref<Element>(isHers ? striker : nullptr)](float) {
                auto& all = singleton<Moments>().all;
                const auto moment = all.find(key);
                const Element* on = Fight::elementOf(hit.is_monster, hit.id);
                if (moment == all.end() || moment->second.rest == 0 || !on) return;
                p_hit rest = hit;
                rest.damage = std::exchange(moment->second.rest, 0);
                moment->second.until = Clock::seconds() + kMoment;
                showNumber(rest, *on, companion.get(), companion || isCompanion(on) ? size : 1);
            },
            std::max(0.f, float(moment.until - now)));
    moment.rest += hit.damage;
}
