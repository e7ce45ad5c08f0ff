/*
 * Settles fights between players. refusal tells beforehand whether a blow is allowed, by contest,
 * map, truce and mode; wound carries it out and judges the striker, who may turn grey for hitting
 * the innocent and gather pk_points for felling them. Enough points make a name red, which lays
 * him open to the Justice mode and may cost him gear when he dies. Once a second grey names run
 * out and points are pardoned. wound does not ask refusal itself, so its caller has to.
 */
#include <algorithm>
#include <map>

#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/common/goods/UseOrder.h"
#include "practice/Buffs.h"
#include "practice/CrossMaps.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Friends.h"
#include "practice/Guilds.h"
#include "practice/Pieces.h"
#include "practice/Rivals.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

static constexpr int kSafe = 1305, kWrongMode = 1306, kGone = 1308;
static constexpr int kTruceToken = 29600000, kTruce = 142000;  // what it lends
static constexpr int kForAMurder = 50;
enum Mode { Peace, All, Team, Guild, Justice };

static int pointsOf(const Player& p) { return p.account ? p.account->role.base.pk_points : 0; }
// Four murders at 50 points make 200, and the first point pardoned after that ends it again. Who
// has no account has no points and is never red.
bool Rivals::isRed(const Player& p) {
    constexpr int kRed = 200;
    return pointsOf(p) >= kRed;
}
static bool isGrey(const Player& p) { return p.account && p.account->role.base.if_gray_name; }
/// From the moment that one of their guilds has declared it.
static bool areAtWar(World& world, const Player& p, const Player& other) {
    const auto *own = Guilds::of(world, p), *his = Guilds::of(world, other);
    return own && his && (own->enemy == his->id || his->enemy == own->id);
}

/// Whoever strikes somebody innocent has a grey name for a minute, and everybody may strike him.
static std::map<int64_t, int64_t> greyUntil;
// The time is renewed before the flag is compared, so a further such blow prolongs the minute,
// while messages go out only when the colour changes. A grey name without an entry in greyUntil
// reads as 0 and is cleared in the next round.
static void setGrey(const Player& p, bool isOn) {
    constexpr int kMinute = 60;
    if (isOn) greyUntil[p.id] = unixTime() + kMinute;
    else greyUntil.erase(p.id);
    if (!p.account || std::exchange(p.account->role.base.if_gray_name, isOn) == isOn) return;
    p.send(m_role2_base_reload_toc{.role_base = p.account->role.base});
    if (p.map) p.map->tell(m_map_sight_toc{.roles = {p.seen()}}, &p);
}

int Rivals::refusal(World& world, const Player& p, const Player& other) {
    const auto* rules = gameconfig::mapServerVO[p.map->id];
    if (&p == &other || other.isDead()) return kGone;
    // Camps come before all the rest: in a contest neither the map's rules nor a truce nor the
    // mode count, and someone without a camp can't be struck.
    if (const int camp = Fighters::campOf(p)) {
        const int his = Fighters::campOf(other);
        return his && his != camp ? 0 : kWrongMode;
    }
    if (!rules || rules->force_pk_mode == 0) return kSafe;
    if (other.buffed([](const buffVORow& b) { return int(b.buff_id == kTruce); })) return kWrongMode;
    // 0 has returned above. A positive value forces its mode on everybody, a negative one leaves
    // the player his own.
    const int mode = rules->force_pk_mode > 0 ? rules->force_pk_mode : p.account->role.base.pk_mode;
    const auto guildOf = [](const Player& who) {
        return who.account ? who.account->role.base.family_id : who.familyId;
    };
    // In Guild mode a player without a guild may strike anybody. The last branch serves All and
    // also 5, which the request for a new mode lets through.
    const bool may = mode == Justice ? isRed(other) || isGrey(other)
                     : mode == Team  ? std::ranges::count(Teams::of(world, p), &other) == 0
                     : mode == Guild ? !guildOf(p) || guildOf(p) != guildOf(other)
                                     : mode != Peace;
    return may ? 0 : kWrongMode;
}

void Rivals::wound(World& world, Player& p, Player& other, int damage) {
    if (other.account) world.hurt(other, damage, p.name);
    else if ((other.hp = std::max<int64_t>(0, other.hp - damage)); other.isDead())
        p.map->tell(m_role2_dead_other_toc{.roleid = other.id});
    // Set before any return, since the round of every second reckons from here how long a fallen
    // one has lain.
    other.foughtAt = now();
    if (Fighters::campOf(other)) {  // a contest, and no murder
        if (other.isDead()) p.send(m_role2_kill_toc{}), Fighters::fell(other, &p);
        return;
    }
    if (!other.account) other.path.clear(), other.nextThought = std::max(other.nextThought, now() + 3);  // stunned
    constexpr int kArena = 66002;  // where they only measure themselves against each other
    const auto* rules = gameconfig::mapServerVO[p.map->id];
    const bool isSport =
        p.map->id == kArena || CrossMaps::isShared(*p.map) || (rules && rules->force_pk_mode > 0);  // all come to fight
    // Judged before the colours change below. Sport ends without points or resentment; felling a
    // red, a grey or an enemy in war brings no points either, but is still resented.
    const bool isFair = isSport || isRed(other) || isGrey(other) || areAtWar(world, p, other);
    if (!isFair && !isRed(p)) setGrey(p, true);
    if (!other.isDead()) return;
    if (isSport) return p.send(m_role2_kill_toc{});
    constexpr int kSparedFrom = 5, kSpared = 30;  // from that VIP level on, so often in a hundred
    const bool isSpared = p.account->role.attr.super_vip_level >= kSparedFrom && world.random(1, 100) <= kSpared;
    if (!isFair && !isSpared) {
        // From 150 points this leads to 200: the name is red now, and the grey is taken off.
        world.set(p, "pk_points", pointsOf(p) + kForAMurder);
        if (isRed(p)) setGrey(p, false);  // red from now on
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    }
    p.send(m_role2_kill_toc{});
    if (other.account) Friends::resent(other, p);
}

/// A red name often loses a piece of gear out of his bag where he falls; the best VIPs keep it more often. What he has
/// made something of stays his.
static void loseGear(World& world, Player& p) {
    constexpr int kOften = 60, kSeldom = 30, kCarefulFrom = 9, kFirst = 101, kLast = 110;
    const auto* rules = gameconfig::mapServerVO[p.map->id];
    if (!Rivals::isRed(p) || !rules || !rules->is_drop || p.map->isCopy || Fighters::campOf(p)) return;
    if (world.random(1, 100) > (p.account->role.attr.super_vip_level < kCarefulFrom ? kOften : kSeldom)) return;
    auto& goods = p.account->goods;
    // The first piece that fits is taken, with no draw among them. The drop is handed nothing but
    // its type.
    const auto piece = std::ranges::find_if(goods, [](const p_goods& g) {
        const auto* item =
            g.bagid == 1 && !g.bind && !UseOrder::isWorkedOn(g) ? gameconfig::itemVO[g.typeid_] : nullptr;
        return item && item->kind >= kFirst && item->kind <= kLast;
    });
    if (piece == goods.end()) return;
    // Copied because erase ends the iterator, while the messages and the drop still need the
    // piece.
    const p_goods lost = *piece;
    goods.erase(piece);
    p.send(m_goods_update_toc{.goods = {{.id = lost.id, .typeid_ = lost.typeid_}}});
    p.send(m_common_error_toc{.error_str = "红名死亡，掉落了" + lost.name});
    world.drop(*p.map, p.tile, lost.typeid_, 1, false, 0);
}

FAMILY(rivals) {
    world.onBlow.push_back([&world](Player& p, bool given) {
        if (!given && p.isDead()) loseGear(world, p);
    });
    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        const auto* truce = item.typeid_ == kTruceToken ? gameconfig::buffVO[kTruce] : nullptr;
        // Tokens used together add up: three prolong the truce by three times its duration.
        if (truce) prolong(p, *truce, truce->duration * count);
        return truce != nullptr;
    });
    // a minute in the world makes good for one point; who wanders about gets up again
    Event::everySecond().push_back([](World& w) {
        static constexpr int kMinute = 60, kLies = 8;
        static std::map<int64_t, double> pardon;  // a player's next one
        for (auto& p : w.players) {
            if (p->session && p->isThere) p->endBuffs();
            if (isGrey(*p) && unixTime() >= greyUntil[p->id]) setGrey(*p, false);
            if (!p->session && p->map && !Fighters::of(*p) && p->isDead() && now() - p->foughtAt > kLies) {
                p->hp = p->maxHp;
                p->map->tell(m_role2_relive_toc{.map_role = {p->id, p->hp}});
            }
            if (!p->session || pointsOf(*p) <= 0) {
                // Leaving the game throws away a minute that has begun, so only time spent in the
                // world counts.
                pardon.erase(p->id);
            } else if (const auto [next, isNew] = pardon.try_emplace(p->id, now() + kMinute);
                       !isNew && now() >= next->second) {
                // Counts on from the old deadline and not from now, so that a late round does not
                // stretch the minutes: 50 points take 50 of them. try_emplace leaves a deadline
                // that is already running as it is.
                next->second += kMinute;
                w.set(*p, "pk_points", pointsOf(*p) - 1);
            }
        }
    });
}
