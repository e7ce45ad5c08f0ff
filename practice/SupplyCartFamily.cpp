// The supply cart of a guild: it sets out at the gate of the outskirts, goes on while its guard is near, and robbers wait
// twice on the way.
#include <algorithm>

#include "gameconfig/family_yunsong.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Events.h"
#include "practice/Guilds.h"
#include "practice/Refusals.h"
#include "proto/map.h"
#include "proto/system.h"
#include "proto/yunsong.h"

namespace {

constexpr int kLand = 51002, kTaker = 10000312, kCart = 67001901, kRobber = 67001902, kSeconds = 300, kNear = 8;
constexpr Tile kStart{14, 50};
// Added to the guard's id in seen, hide and drive alike; if they differed, clients could not match
// the cart that moves or quits with the one they were shown.
constexpr int64_t kOffset = int64_t(2) << 40;  // of its id from the player's
const KeptToday<int> runs{"supplyCart"};
/// It is paid for: it waits for its guard when his line breaks, and for his claim when it has arrived.
struct Cart {
    Tile at;
    std::vector<Tile> path;  // still to go, the next step last
    // Of the whole path at the start; minus what is left of it, this gives the tiles already gone.
    size_t length = 0;
    int ambushes = 0;
    int64_t endsAt = 0;  // 0: he guards none
    int64_t leftAt = 0;  // by its guard; 0: he is there
    bool isUnderWay() const { return endsAt && !path.empty(); }
};
const Kept<Cart> cartOf{"supply cart under way"};

const family_yunsongRow& rules() { return *gameconfig::family_yunsong[1]; }

void tell(Player& p) {
    m_family_yabiao_info_toc m{.remain_times = std::max(0, rules().time - runs(p))};
    if (const Cart& cart = cartOf(p); cart.endsAt) {
        m.end_time = cart.endsAt, m.has_arrived = cart.path.empty();
        m.map_id = kLand, m.x = cart.at.x, m.y = cart.at.y;
    }
    p.send(m);
}
p_map_monster seen(const Player& p, const Cart& cart) {
    return {.monsterid = p.id + kOffset,
            .typeid_ = kCart,
            .monster_name = p.name + "的物资车",
            .monster_type = 1,
            .roleid = p.id,
            .hp = 1,
            .max_hp = 1,
            .move_speed = 120,
            .pos = {int16_t(cart.at.x), int16_t(cart.at.y), 4}};
}
void hide(World& world, const Player& p) {
    if (Map* land = world.map(kLand)) land->tell(m_map_quit_toc{.monsters = {p.id + kOffset}});
}
void end(World& world, Player& p) {
    // The cart may be cleared first, since hide needs only the player's id.
    cartOf(p) = {};
    hide(world, p);
}
/// Who comes sees all that are under way, and the others see his.
void show(World& world, Player& p) {
    m_map_sight_toc all;
    for (auto& guard : world.players)
        if (guard->session && cartOf(*guard).endsAt) all.monsters.push_back(seen(*guard, cartOf(*guard)));
    if (!all.monsters.empty()) p.send(all);
    if (cartOf(p).endsAt) p.map->tell(m_map_sight_toc{.monsters = {seen(p, cartOf(p))}}, &p);
}

// Returns the refusal, or empty once he is on his way. Everything that can refuse comes before the
// changes, and payment is the last of it, so nobody pays for a run that does not begin.
std::string setOut(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    const auto* taker = gameconfig::npcBaseVo[kTaker];
    Map* land = world.map(kLand);
    if (!guild || guild->level < rules().family_level) return "行会等级不足";
    if (p.account->role.attr.grade < rules().level) return "转生等级不足";
    if (cartOf(p).endsAt) return "您已经在护送物资车";
    if (runs(p) >= rules().time) return "今日运送次数已用完";
    if (p.account->role.attr.family_contribute < rules().gongxian) return "行会贡献不足";
    if (!land || !taker) return "道路不通";
    if (world.pay(p, Money::AnyGold, rules().pay)) return "元宝不足";
    Guilds::contribute(world, p, -rules().gongxian);
    Cart cart{.at = kStart, .endsAt = unixTime() + kSeconds};
    cart.path = pathOf(land->way.findPath(kStart.x, kStart.y, taker->xpos, taker->ypos + 2));
    cart.length = cart.path.size();
    ++runs(p);
    // Stored before the move, so that onArrive finds the cart when it shows him on the new map.
    cartOf(p) = std::move(cart);
    world.moveTo(p, kLand, {kStart.x + 2, kStart.y});
    return {};
}

// Any living robber within 8 tiles holds the cart up, also one that came for another guard's cart.
bool isAmbushed(const Map& land, const Cart& cart) {
    return std::ranges::any_of(land.beasts, [&](const Beast& b) {
        return b.row->typeid_ == kRobber && !b.isDead() && distance(b.tile, cart.at) <= kNear;
    });
}

/// A step of a second: half as fast as who guards it.
void drive(World& world, Player& p, Cart& cart) {
    constexpr size_t kTiles = 2;
    constexpr int kBlows = 10;
    Map& land = *p.map;
    if (cart.path.empty() || distance(p.tile, cart.at) > kNear || isAmbushed(land, cart)) return;
    constexpr int kAmbushes = 2, kApart = 12;  // tiles, near the gate: farther on tigers do their work
    const int gone = int(cart.length - cart.path.size());
    // The cart goes two tiles at a time, so the ambushes come at 14 tiles gone (above 12) and at
    // 26 (above 24). A shorter way has fewer.
    if (cart.ambushes < kAmbushes && gone > kApart * (cart.ambushes + 1)) {
        // Counted before the robber is placed, so the same ambush does not come again next second.
        ++cart.ambushes;
        // between it and its guard: elsewhere a wall may keep the two apart
        const auto between = pathOf(land.way.findPath(p.tile.x, p.tile.y, cart.at.x, cart.at.y));
        // The middle of the way from guard to cart, or the cart's own tile when there is no way to
        // halve.
        const Tile at = between.empty() ? cart.at : between[between.size() / 2];
        // Ten times the guard's attack, counted as 10 at least: an attack of 50 gives 500, one of
        // 3 gives 100.
        if (Beast* robber = world.place(land, kRobber, at, int64_t(std::max(p.attack, 10)) * kBlows))
            robber->angryAt = p.id;
        return p.send(m_common_error_toc{.error_str = "劫匪拦路，保护物资车！"});
    }
    const size_t steps = std::min(kTiles, cart.path.size());
    std::string way;  // the goal first
    // The next step is last in path, so counting i down from 2 puts the farther tile in front: way
    // holds the goal's x and y, then those of the tile before it.
    for (size_t i = steps; i > 0; --i) {
        const Tile& step = cart.path[cart.path.size() - i];
        way += char(step.x), way += char(step.y);
    }
    // Sent while cart.at is still the old tile, as tx and ty tell where the walk begins.
    land.tell(m_move_walk_path_toc{
        .is_monster = true, .id = p.id + kOffset, .tx = int16_t(cart.at.x), .ty = int16_t(cart.at.y), .path = way});
    cart.path.resize(cart.path.size() - steps);
    // Through uint8_t, because a plain char may be signed and would turn a coordinate above 127
    // negative. The path was not empty, so way has at least these two bytes.
    cart.at = {uint8_t(way[0]), uint8_t(way[1])};
    if (cart.path.empty()) p.send(m_common_error_toc{.error_str = "物资车已送达，请找军需官领取奖励"});
}

}  // namespace

FAMILY(supplyCart) {
    world.onArrive.push_back([&world](Player& p) {
        tell(p);
        if (p.map->id == kLand) show(world, p);
    });
    world.onQuit.push_back([&world](Player& p) {
        cartOf(p).leftAt = unixTime();
        if (cartOf(p).endsAt) hide(world, p);
    });
    world.onEnter.push_back([](Player& p) {
        Cart& cart = cartOf(p);
        const int64_t leftAt = std::exchange(cart.leftAt, 0);
        // The time away is added to the deadline: who leaves with 100 seconds to go has 100 on his
        // return, however long he was gone.
        if (cart.isUnderWay() && leftAt) cart.endsAt += unixTime() - leftAt;
    });
    world.onDay.push_back(tell);
    world.onKill.push_back([](Player& p, int typeId) {
        if (typeId == kRobber) p.send(m_common_error_toc{.error_str = "劫匪已退，继续前行"});
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            // While leftAt is set the deadline is not looked at; onEnter clears it and moves the
            // deadline.
            if (!p->session || !cartOf(*p).endsAt || cartOf(*p).leftAt) continue;
            // Asked before the map is, so time also runs out while the guard is on another map. A
            // cart that has arrived is not under way and stays.
            if (cartOf(*p).isUnderWay() && unixTime() >= cartOf(*p).endsAt) {
                end(w, *p);
                p->send(m_common_error_toc{.error_str = "时间已到，物资车折返了"});
            } else if (p->map && p->map->id == kLand && p->isThere) {
                drive(w, *p, cartOf(*p));
            }
            tell(*p);
        }
    });
    requests.on<m_family_yabiao_do_tos>([&world](Player& p, const m_family_yabiao_do_tos& m) {
        enum { SetOut = 1, Claim };
        const Cart& cart = cartOf(p);
        std::string why;
        if (m.type == SetOut) why = setOut(world, p);
        else if (m.type != Claim || !cart.endsAt || cart.isUnderWay()) why = "物资车还没有送到";
        else {
            const int second = world.eventTime();
            // Both ends belong to the span of double reward.
            const bool isDouble = rules().act_time <= second && second <= rules().act_end;
            for (const IdCount& goods : isDouble ? rules().act_reward : rules().reward)
                world.give(p, goods.id, goods.count, true);
            // With endsAt back at 0 a second claim is refused, and he may set out again.
            end(world, p);
        }
        p.send(m_family_yabiao_do_toc{.err_code = why.empty() ? 0 : Refusal::Failed, .reason = why, .type = m.type});
        tell(p);
    });
}
