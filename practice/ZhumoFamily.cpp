// The team fight of guilds: a demon hides on an open map; whoever wakes it may follow it into its hall with his team.
#include <algorithm>

#include "gameconfig/family_killevil.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Refusals.h"
#include "practice/Teams.h"
#include "practice/Touches.h"
#include "proto/system.h"
#include "proto/zhumo.h"

namespace {

constexpr int kShadow = 64001100, kADay = 3, kGuildLevel = 6, kNear = 12, kSeconds = 300, kAfterwards = 10;
const std::string kHall = "zhumo";
struct Today {
    int done = 0;
};
const KeptToday<Today> todays{"zhumo"};
struct Task {
    int map = 0;
    int64_t shadow = 0;
    Tile at;
    bool hasCalled = false;  // his team to the shadow: a wanderer who joins later comes by himself
};
std::map<int64_t, Task> tasks;  // by who took it

const family_killevilRow* rowOf(const Player& p) {
    const int grade = p.account->role.attr.grade;
    const auto& rows = gameconfig::family_killevil.rows();
    const auto it = std::ranges::find_if(rows, [=](auto& r) { return r.grade_min <= grade && grade < r.grade_max; });
    return it == rows.end() ? nullptr : &*it;
}

void tell(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    m_family_zhumo_mission_toc m{.times = todays(p).done, .max_times = kADay, .family_level = guild ? guild->level : 0};
    if (const auto task = tasks.find(p.id); task != tasks.end()) {
        const auto team = Teams::of(world, p);
        m.has_task = true, m.is_leader = !team.empty() && team[0] == &p;
        m.map_id = task->second.map, m.monster_id = task->second.shadow;
        m.tx = task->second.at.x, m.ty = task->second.at.y;
    }
    p.send(m);
}

void end(World& world, Player& p) {
    const auto task = tasks.find(p.id);
    if (task == tasks.end()) return;
    Map* map = world.map(task->second.map);
    if (Beast* shadow = map ? map->beast(task->second.shadow) : nullptr) {
        shadow->hp = 0;
        map->tell(m_map_quit_toc{.monsters = {shadow->id}});
    }
    tasks.erase(task);
}

std::string begin(World& world, Player& p) {
    constexpr int kAround = 9;
    const Guild* guild = Guilds::of(world, p);
    const auto* row = rowOf(p);
    const auto team = Teams::of(world, p);
    if (!guild || guild->level < kGuildLevel) return "行会等级未达到6级";
    if (!row) return "转生等级未达到1转";
    if (todays(p).done >= kADay) return "今日诛魔次数已用完";
    if (team.empty()) return "请先组建队伍";
    Map* map = world.map(row->map_id1);
    const auto* land = gameconfig::mapClientVO[row->map_id1];
    if (!map || !land) return "魔影尚未现身";
    end(world, p);
    const Tile around{land->liveMapX + world.random(-kAround, kAround),
                      land->liveMapY + world.random(-kAround, kAround)};
    const Beast* shadow =
        world.place(*map, kShadow, map->way.getValidNodeByPos(around.x, around.y, 8).value_or(around));
    if (!shadow) return "魔影尚未现身";
    tasks[p.id] = {map->id, shadow->id, shadow->tile};
    constexpr int kMates = 3;
    Teams::recruit(world, p, std::max(0, kMates + 1 - int(team.size())));
    return {};
}

/// Who of his team stands by; the others are still to come.
void show(World& world, Player& p) {
    const auto* row = rowOf(p);
    if (!row) return;
    m_family_zhumo_panel_toc panel{.grade_min = row->grade_min, .grade_max = row->grade_max};
    for (const Player* m : Teams::of(world, p))
        panel.member_info.push_back({m->name, m->map == p.map && distance(m->tile, p.tile) <= kNear, true, true});
    p.send(panel);
}

std::string enter(World& world, Player& p) {
    const auto task = tasks.find(p.id);
    const auto* row = rowOf(p);
    const auto team = Teams::of(world, p);
    if (task == tasks.end() || !row || p.map->id != task->second.map || distance(p.tile, task->second.at) > kNear)
        return "请先找到魔影";
    const auto isMissing = [&](const Player* m) {
        const bool comes = !m->session && task->second.hasCalled;
        return !comes && (m->map != p.map || distance(m->tile, p.tile) > kNear);
    };
    if (std::ranges::any_of(team, isMissing)) return "有队友不在附近，请先集合队友";
    constexpr int kBlows = 160;  // of the hero; his team strikes, too
    const auto* demon = gameconfig::monsterVO[row->id];
    const int64_t strength = std::min<int64_t>(demon ? demon->hp : 1000, int64_t(std::max(p.attack, 1)) * kBlows);
    const Tile lair{int(row->monster_pos[0].integer()), int(row->monster_pos[1].integer())};
    Instance::Plan plan{.name = kHall,
                        .map = row->map_id2,
                        .seconds = kSeconds,
                        .waves = {{{row->id, lair, strength}}},
                        .stay = kAfterwards + 3};
    plan.onEnd = [&world, row](Instance&, Player& hero, bool won) {
        if (won) {
            constexpr int kOneIn = 4;
            ++todays(hero).done;
            world.count(hero, "zhumo");
            end(world, hero);
            world.give(hero, 22700101, 5, true);
            if (world.random(1, kOneIn) == 1 || todays(hero).done == 1)
                world.give(hero, row->itemshow[size_t(world.random(0, int(row->itemshow.size()) - 1))], 1, true);
        }
        hero.send(m_family_zhumo_challenge_result_toc{.is_win = won, .exit_time = unixTime() + kAfterwards});
        tell(world, hero);
        if (won && todays(hero).done >= kADay) hero.send(m_family_zhumo_leave_toc{});
    };
    if (!Instance::open(world, team, plan)) return "现在不能进入副本";
    for (Player* m : team)
        m->whenThere([m, row, end = unixTime() + kSeconds] {
            m->send(m_family_zhumo_enter_toc{.monster_type_id = row->id, .end_time = end});
        });
    return {};
}

}  // namespace

FAMILY(zhumo) {
    Teams::fightAlong().insert(kHall);
    world.onArrive.push_back([&world](Player& p) { tell(world, p); });
    world.onDay.push_back([&world](Player& p) { tell(world, p); });
    world.onQuit.push_back([&world](Player& p) { end(world, p); });
    touches()[13] = [&world](World&, Player& p, Beast& shadow) {
        const auto task = tasks.find(p.id);
        if (task == tasks.end() || task->second.shadow != shadow.id)
            return p.send(m_common_error_toc{.error_str = "这个魔影不属于你的队伍"});
        show(world, p);
    };
    requests.on<m_family_zhumo_mission_tos>([&world](Player& p, const m_family_zhumo_mission_tos&) {
        const std::string why = begin(world, p);
        if (why.empty()) tell(world, p);
        else p.send(m_family_zhumo_mission_toc{.error_code = Refusal::Failed, .reason = why});
    });
    requests.on<m_family_zhumo_enter_tos>([&world](Player& p, const m_family_zhumo_enter_tos&) {
        if (const std::string why = enter(world, p); !why.empty())
            p.send(m_family_zhumo_enter_toc{.error_code = Refusal::Failed, .reason = why});
    });
    requests.on<m_family_zhumo_gather_tos>([&world](Player& p, const m_family_zhumo_gather_tos&) {
        Teams::gather<m_family_zhumo_gather_toc>(world, p);
        const auto task = tasks.find(p.id);
        if (task == tasks.end() || p.map->id != task->second.map || distance(p.tile, task->second.at) > kNear) return;
        task->second.hasCalled = true;
        show(world, p);  // they stand by now
    });
    requests.on<m_family_zhumo_zhaomu_tos>([&world](Player& p, const m_family_zhumo_zhaomu_tos&) {
        Teams::advertise(world, p, "行会诛魔");
        p.send(m_family_zhumo_zhaomu_toc{});
    });
}
APPROACH(shadow) {  // the leader of his team calls him to the demon
    const auto team = Teams::of(world, p);
    if (!tasks.contains(p.id) || team.size() < 2) return false;
    p.send(m_family_zhumo_gather_toc{.map_id = tasks[p.id].map, .tx = tasks[p.id].at.x, .ty = tasks[p.id].at.y});
    return true;
}
