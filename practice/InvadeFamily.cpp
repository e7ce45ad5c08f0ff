// The invasion: eight forts, a wave a minute, each boss stays for fifty seconds.
#include <algorithm>
#include <ranges>

#include "gameconfig/activity.h"
#include "gameconfig/invade.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/dungeon.h"
#include "proto/invade.h"

namespace {

// With these numbers, wave six starts 10 + 5 * 60 = 310 seconds after the beginning and leaves at
// 360, ten seconds before the event's 370 are over. kStays has to remain below kWave, because a
// fort remembers one beast at a time.
constexpr int kWave = 60, kStays = 50, kWaves = 6, kFirst = 850001, kForts = 8, kPrelude = 10;
constexpr Tile kBesideTheGuard{75, 82};  // who sent him there
// A wave goes from ToCome to Here and then to Dead or Escaped, never back. The numbers are sent to
// the client as they are.
enum State { Escaped = 1, Dead, Here, ToCome };

struct Fort {
    std::vector<p_invade_boss> waves;
    // An id and not a pointer: step looks the beast up anew each time, so one that has left the
    // map is simply not found.
    int64_t beast = 0;  // who is here now
};
std::map<int, Fort> forts;

// The day is counted in whole days up to the next midnight and is at least 1, so a server opened a
// few hours ago already has day 1. The first row that fits the map and the day wins; nullptr means
// that this fort has no invasion.
const invadeRow* planOf(World& world, int map) {
    const int day = std::max(1, int((nextMidnight() - world.openedTime()) / 86400));
    for (const auto& row : gameconfig::invade.rows())
        if (row.map_id == map && row.opendays.holds(day, world.isMerged())) return &row;
    return nullptr;
}

void tell(Map& map, const Fort& fort) {
    map.tell(m_invade_info_toc{.boss_info = fort.waves});
    // Waves lie in order of time, so the first one that is neither dead nor escaped is the one
    // that matters now. Type 2 carries the time it leaves, type 1 the time it comes, and type 3
    // says that none is left.
    const auto now = std::find_if(fort.waves.begin(), fort.waves.end(),
                                  [](auto& w) { return w.state == Here || w.state == ToCome; });
    if (now == fort.waves.end()) map.tell(m_invade_notice_toc{.map_id = map.id, .type = 3});
    else
        map.tell(m_invade_notice_toc{.map_id = map.id,
                                     .type = now->state == Here ? 2 : 1,
                                     .time = now->state == Here ? now->end_time : now->start_time});
}

// A fort without a plan gets no entry at all, and the requests below report it like one whose
// waves are over.
void begin(World& world) {
    forts.clear();
    for (int map = kFirst; map < kFirst + kForts; ++map)
        if (const auto* plan = planOf(world, map))
            for (int i = 0; i < kWaves; ++i) {
                // For i = 2 that is 10 + 120 = 130 seconds from now, and the end comes at 180.
                const int64_t start = unixTime() + kPrelude + i * kWave;
                forts[map].waves.push_back({.round = i + 1,
                                            .typeid_ = plan->boss_id[size_t(i)],
                                            .state = ToCome,
                                            .start_time = start,
                                            .end_time = start + kStays});
            }
}

// Moves the waves of one fort on by the clock. Each wave takes at most one step per call, so one
// that has just come is tested for death or departure in the next call at the earliest.
void step(World& world, int mapId, Fort& fort) {
    Map* map = world.map(mapId);
    if (!map) return;
    Beast* beast = map->beast(fort.beast);
    bool changed = false;
    for (auto& wave : fort.waves) {
        if (wave.state == ToCome && wave.start_time <= unixTime()) {
            wave.state = Here, changed = true;
            const auto* plan = planOf(world, mapId);
            beast = world.place(*map, wave.typeid_, {plan->position[0], plan->position[1]});
            fort.beast = beast ? beast->id : 0;
            const m_broadcast_show_off_toc call{.template_ = 273,
                                                .params = {std::to_string(wave.round), std::to_string(mapId)}};
            const int level = gameconfig::activity[54]->level;
            for (const auto& p : world.players)  // the first wave speaks for all, to those who may come
                if (mapId == kFirst && wave.round == 1 && p->level >= level) p->send(call);
        } else if (wave.state == Here && (!beast || beast->isDead())) {
            wave.state = Dead, changed = true;
        } else if (wave.state == Here && wave.end_time <= unixTime()) {
            wave.state = Escaped, changed = true;
            // Nobody has beaten him: his hp is set directly, and the map is told to take him away.
            beast->hp = 0;
            map->tell(m_map_quit_toc{.monsters = {beast->id}});
        }
    }
    // However many waves changed, the map hears of it once, and in a quiet second not at all.
    if (changed) tell(*map, fort);
}

bool isFort(int map) { return map >= kFirst && map < kFirst + kForts; }
// 1 while a boss is here, 2 while one is still to come, 3 when all are dead or gone. Between two
// waves it therefore falls back from 1 to 2.
int stateOf(const Fort& fort) {
    const auto has = [&](int state) {
        return std::any_of(fort.waves.begin(), fort.waves.end(), [state](auto& w) { return w.state == state; });
    };
    return has(Here) ? 1 : has(ToCome) ? 2 : 3;
}
// The invasion runs under three activity numbers, and the latest end counts. Callers take 0 to
// mean that none is running.
int64_t endOf(World& world) {
    return std::max({Event::endOf(world, 54), Event::endOf(world, 55), Event::endOf(world, 56)});
}

}  // namespace

EVENT(invasion, kPrelude + kWave * kWaves, 54, 55, 56) {
    if (begins) return begin(world);
    for (auto& [id, fort] : forts)
        for (Player* p : std::vector(world.map(id)->players)) world.moveTo(*p, kCity, kBesideTheGuard);
    forts.clear();
}

FAMILY(invasion) {
    world.onArrive.push_back([&world](Player& p) {  // his line was cut, and the invaders have gone
        if (isFort(p.map->id) && !endOf(world)) world.moveTo(p, kCity, kBesideTheGuard);
    });
    requests.on<m_invade_role_num_tos>([&world](Player& p, const m_invade_role_num_tos&) {
        m_invade_role_num_toc reply;
        // All eight forts are answered for, also those without a map (0 players) or without an
        // entry (state 3).
        for (int map = kFirst; map < kFirst + kForts; ++map) {
            const auto it = forts.find(map);
            Map* there = world.map(map);
            reply.role_num.push_back({map, there ? int(there->players.size()) : 0});
            reply.map_state.push_back({map, it == forts.end() ? 3 : stateOf(it->second)});
        }
        p.send(reply);
    });
    requests.on<m_invade_enter_tos>([&world](Player& p, const m_invade_enter_tos& m) {
        constexpr int kNotOpen = 1101;
        const auto* row = gameconfig::activity[55];
        if (!isFort(m.map_id) || !endOf(world) || (row && p.level < row->level) || p.map->isCopy)
            return p.send(m_invade_enter_toc{.err_code = kNotOpen});
        world.moveTo(p, m.map_id, Dungeons::arrivalOn(m.map_id));
        // The answer waits until he has arrived. The end is asked for again then, because the
        // invasion may have finished on his way.
        p.whenThere([&world, &p] {
            p.send(m_invade_enter_toc{});
            if (const int64_t end = endOf(world)) p.send(m_map_option_toc{.countdown = end});
        });
    });
    requests.on<m_invade_info_tos>([](Player& p, const m_invade_info_tos& m) {
        const auto it = forts.find(m.map_id);
        if (it == forts.end() || m.map_id != p.map->id) return p.send(m_invade_info_toc{});
        tell(*p.map, it->second);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {  // what the window of the forts shows
        const auto* plan = p.account && p.map && isFort(p.map->id) ? planOf(world, p.map->id) : nullptr;
        // Only the bosses of this fort's own waves count, not other beasts killed on the same map.
        if (!plan || !std::ranges::count(forts[p.map->id].waves, typeId, &p_invade_boss::typeid_)) return;
        for (const int item : plan->desc | std::views::drop(1))  // the first is experience
            world.drop(*p.map, p.tile, item, 1, false, p.id);
    });
    // Outside the invasion forts is empty, and this does nothing.
    Event::everySecond().push_back([](World& w) {
        for (auto& [id, fort] : forts) step(w, id, fort);
    });
}
