// The way onto maps that servers share, and back.
#include "practice/CrossMaps.h"

#include "gameconfig/activity.h"
#include "gameconfig/crossEtc.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Instance.h"
#include "practice/World.h"
#include "proto/crossserver.h"
#include "proto/dungeon.h"
#include "proto/system.h"

namespace {
// Keeps a list of doors, one for a range of map ids each, and answers requests to enter or quit
// shared maps by it. A door's own function decides: it can move the player through take and return
// an empty string, or return the reason why not. take notes the place he comes from, and home
// reads that note when he quits, when a door turns him away as he enters the world, or when the
// map is cleared.
struct Gate {
    int first, last;
    CrossMaps::Door door;
};
std::vector<Gate>& gates() {
    static std::vector<Gate> all;
    return all;
}
// Both ends belong to the range, and where ranges overlap the one registered first wins. The
// pointer leads into the vector, so it must not be kept across another door().
const Gate* gateOf(int map) {
    for (const Gate& gate : gates())
        if (gate.first <= map && map <= gate.last) return &gate;
    return nullptr;
}
struct Place {
    int map = kCity, x = 95, y = 104;
};
const Kept<Place> before{"before shared maps"};
}  // namespace

void CrossMaps::door(int first, int last, Door door) { gates().push_back({first, last, std::move(door)}); }
/// Who comes back after his line was cut knocks at the same door, and stays where he stands.
void CrossMaps::take(World& world, Player& p, Map& map, Tile at) {
    if (p.map == &map) return;
    // Going from one shared map to another, or out of an instance, keeps the earlier note;
    // otherwise home would lead back into a contest.
    if (!gateOf(p.map->id) && !p.map->isCopy) before(p) = {p.map->id, p.tile.x, p.tile.y};
    world.moveTo(p, map, p.map->id == map.id ? p.tile : at);
}
void CrossMaps::take(World& world, Player& p, int id, Tile at) {
    if (Map* map = world.map(id)) take(world, p, *map, at);
}
void CrossMaps::home(World& world, Player& p) {
    const Place to = before(p);
    world.moveTo(p, to.map, {to.x, to.y});
}
bool CrossMaps::isShared(const Map& map) { return gateOf(map.id); }
void CrossMaps::clear(World& world, int id) {
    if (Map* map = world.map(id)) clear(world, *map);
}
void CrossMaps::clear(World& world, Map& map) {
    Fighters::dismissAll(map);
    // Walks over a copy, since home moves players off this very map while the loop runs.
    for (Player* p : std::vector(map.players)) home(world, *p);
    for (Beast& b : map.beasts) b.hp = 0, b.backAt = 0;
    map.drops.clear();
}
// The first bound he misses gives the reason: level, then server days, then rebirth. Without a
// crossEtc row only the level counts.
std::string CrossMaps::unfit(World& world, const Player& p, int id) {
    const auto* row = gameconfig::activity[id];
    if (row && p.level < row->level) return "等级不足，需要达到" + std::to_string(row->level) + "级";
    const auto& plans = gameconfig::crossEtc.rows();
    const auto plan = std::ranges::find(plans, id, &crossEtcRow::actId);
    if (plan == plans.end()) return "";
    // A merged server skips this wait. With serverOpenDays at 7, day 6 is refused and day 7
    // passes.
    if (!world.isMerged() && world.serverDay() < plan->serverOpenDays)
        return "开服第" + std::to_string(plan->serverOpenDays) + "天起开放";
    return p.account->role.attr.grade < plan->level ? "达到" + std::to_string(plan->level) + "转后方可参加" : "";
}
std::string CrossMaps::refusal(World& world, const Player& p, int id) {
    const std::string why = unfit(world, p, id);
    return !why.empty() || Event::endOf(world, id) ? why : "活动尚未开启";
}

FAMILY(crossMaps) {
    requests.on<m_cross_server_enter_tos>([&world](Player& p, const m_cross_server_enter_tos& m) {
        const Gate* gate = gateOf(m.map_id);
        const std::string why =
            !gate || !p.map || p.isDead() || p.map->isCopy || gateOf(p.map->id) ? "当前无法进入" : gate->door(world, p);
        if (!why.empty()) return p.send(m_cross_server_enter_toc{.err_code = 1, .reason = why});
        p.whenThere([&p] { p.send(m_cross_server_enter_toc{}); });
    });
    requests.on<m_cross_server_quit_tos>([&world](Player& p, const m_cross_server_quit_tos&) {
        if (!p.map || !gateOf(p.map->id))
            return p.send(m_cross_server_quit_toc{.err_code = 1, .reason = "当前无法退出"});
        // His instance is looked up only if his saved position is not itself on a shared map;
        // otherwise, or without an instance, the noted place is used.
        Instance* own = gateOf(p.account->role.pos.map_id) ? nullptr : Instance::of(world, p);
        if (own) own->leave(p);  // who fights while others wait leaves the contest as a whole
        else CrossMaps::home(world, p);
        p.whenThere([&p] { p.send(m_cross_server_quit_toc{}); });
    });
    // his line was cut: as long as he may, he goes on where he was
    world.onEnter.push_back([&world](Player& p) {
        const Gate* gate = gateOf(p.map->id);
        if (!gate || p.map->isCopy) return;  // what is an instance has taken him back itself
        if (gate->door(world, p).empty())
            return p.whenThere([&p] {  // only now his client knows whose side he is on
                for (const Player* other : p.map->players) p.send(m_map_sight_toc{.roles = {other->seen()}});
            });
        CrossMaps::home(world, p);
        p.whenThere([&p] { p.send(m_common_error_toc{.error_str = "您参加的活动已经结束"}); });
    });
}
