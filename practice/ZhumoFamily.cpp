// The team fight of guilds: a demon hides on an open map; whoever wakes it may follow it into its hall with his team.
#include <algorithm>

#include "gameconfig/family_killevil.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Events.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Refusals.h"
#include "practice/Teams.h"
#include "practice/Touches.h"
#include "proto/system.h"
#include "proto/zhumo.h"

namespace {

// Leads a team from a guild's task to a fight in a hall. begin checks the hero, places a shadow on
// an open map and notes it in tasks under whoever took it; taskOf lets his team find it there.
// Touching the shadow or gathering the team shows a panel of who is near, and enter opens the
// instance, whose end counts the day's wins and removes the task. Once a second told and shown are
// compared with the present state, and clients hear only of changes. Both must therefore be
// written whenever the matching message is sent.
constexpr int kShadow = 64001100, kADay = 3, kGuildLevel = 6, kNear = 12, kSeconds = 300, kAfterwards = 10, kMates = 3;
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
    int64_t leftAt = 0;      // when the line of who took it broke; 0: he is there
};
std::map<int64_t, Task> tasks;                     // by who took it
std::map<int64_t, std::pair<int64_t, bool>> told;  // by hero: the shadow that he knows of, and whether he leads

/// Whoever of a team took it, it is for all of them.
Task* taskOf(World& world, const Player& p) {
    // His own task goes before those of his team, among whom the first in the team's order counts.
    // The pointer leads into the map and holds until that task is erased.
    if (const auto own = tasks.find(p.id); own != tasks.end()) return &own->second;
    for (const Player* m : Teams::of(world, p))
        if (const auto his = tasks.find(m->id); his != tasks.end()) return &his->second;
    return nullptr;
}

const family_killevilRow* rowOf(const Player& p) {
    const int grade = p.account->role.attr.grade;
    const auto& rows = gameconfig::family_killevil.rows();
    // The upper bound is outside: a row from 1 to 3 takes grades 1 and 2. Reading the grade needs
    // an account, so callers must not come here with a wanderer.
    const auto it = std::ranges::find_if(rows, [=](auto& r) { return r.grade_min <= grade && grade < r.grade_max; });
    return it == rows.end() ? nullptr : &*it;
}

std::pair<int64_t, bool> newsFor(World& world, const Player& p) {
    const Task* task = taskOf(world, p);
    const auto team = Teams::of(world, p);
    // Somebody without a team leads himself; in a team it is the first member, whoever took the
    // task. Without a task the answer is 0 and false.
    return {task ? task->shadow : 0, task && (team.empty() || team[0] == &p)};
}

void tell(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    m_family_zhumo_mission_toc m{.times = todays(p).done, .max_times = kADay, .family_level = guild ? guild->level : 0};
    const Task* task = taskOf(world, p);
    if (task) {
        m.has_task = true, m.is_leader = newsFor(world, p).second;
        m.map_id = task->map, m.monster_id = task->shadow;
        m.tx = task->at.x, m.ty = task->at.y;
    }
    // Notes what this message says, or the check each second would send it again and again.
    told[p.id] = newsFor(world, p);
    p.send(m);
}

void end(World& world, int64_t taker) {
    const auto task = tasks.find(taker);
    // Nothing to do is no error: at the end of a fight this is called for one taker several times.
    if (task == tasks.end()) return;
    Map* map = world.map(task->second.map);
    // The shadow may be gone already. If it is there, it dies without a blow, and the clients on
    // the map are told to take it away.
    if (Beast* shadow = map ? map->beast(task->second.shadow) : nullptr) {
        shadow->hp = 0;
        map->tell(m_map_quit_toc{.monsters = {shadow->id}});
    }
    tasks.erase(task);
}

// Returns the reason of a refusal for the client to show, or an empty text when the task is his.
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
    // Only after the checks above, so that a refusal there leaves his earlier task and its shadow
    // alone.
    end(world, p.id);
    // The place is drawn up to 9 tiles to each side of the map's own point, then moved to a valid
    // node nearby; where none is found, the drawn point itself is used.
    const Tile around{land->liveMapX + world.random(-kAround, kAround),
                      land->liveMapY + world.random(-kAround, kAround)};
    const Beast* shadow =
        world.place(*map, kShadow, map->way.getValidNodeByPos(around.x, around.y, 8).value_or(around));
    if (!shadow) return "魔影尚未现身";
    // The tile is taken from the placed beast, because later distances are measured from where it
    // stands.
    tasks[p.id] = {map->id, shadow->id, shadow->tile};
    // Aims at four in all: a team of two asks for two more, and a team of five for none instead of
    // minus one.
    Teams::recruit(world, p, std::max(0, kMates + 1 - int(team.size())));
    return {};
}

/// He is as often reborn as the others, and has not done it often enough today; wanderers come along with anybody.
bool fits(const Player& m, const family_killevilRow& row) { return !m.account || rowOf(m) == &row; }
bool hasLeft(Player& m) { return !m.account || todays(m).done < kADay; }

std::map<int64_t, m_family_zhumo_panel_toc> shown;  // by hero, as long as he waits beside the demon

/// Who of his team stands by and may come; the others are still to come.
m_family_zhumo_panel_toc panelOf(World& world, const Player& p) {
    const auto* row = rowOf(p);
    if (!row) return {};
    m_family_zhumo_panel_toc panel{.grade_min = row->grade_min, .grade_max = row->grade_max};
    // Near means the same map object, not just the same id, and at most 12 tiles away. He himself
    // is in the list as a member of his team.
    for (Player* m : Teams::of(world, p))
        panel.member_info.push_back(
            {m->name, m->map == p.map && distance(m->tile, p.tile) <= kNear, fits(*m, *row), hasLeft(*m)});
    return panel;
}
void show(World& world, Player& p) {
    // Keeps the panel as it sends it; showWhoCame compares with this copy.
    if (rowOf(p)) p.send(shown[p.id] = panelOf(world, p));
}
/// He sees his team come, however late.
void showWhoCame(World& world) {
    // Goes through a copy, because the loop erases entries of the original.
    for (const auto& [id, before] : std::map(shown)) {
        Player* p = world.player(id);
        const Task* task = p && p->session && p->isThere ? taskOf(world, *p) : nullptr;
        // Once he walks off, quits or loses the task, his entry goes and the updates stop until he
        // asks for the panel anew.
        if (!task || p->map->id != task->map || distance(p->tile, task->at) > kNear) shown.erase(id);
        else if (panelOf(world, *p) != before) show(world, *p);
    }
}

// An empty text means that the hall has opened; otherwise it is the reason for the client, and
// nothing has been opened.
std::string enter(World& world, Player& p) {
    const Task* task = taskOf(world, p);
    const auto* row = rowOf(p);
    const auto team = Teams::of(world, p);
    if (!task || !row || p.map->id != task->map || distance(p.tile, task->at) > kNear) return "请先找到魔影";
    if (team.empty()) return "请先组建队伍";
    const auto isMissing = [&](const Player* m) {
        // Who has no session counts as present once the team has been called, even if he has not
        // arrived yet. Players with a session must really stand nearby.
        const bool comes = !m->session && task->hasCalled;
        return !comes && (m->map != p.map || distance(m->tile, p.tile) > kNear);
    };
    if (std::ranges::any_of(team, isMissing)) return "有队友不在附近，请先集合队友";
    // One member who does not fit keeps the whole team out, and the answer names him.
    for (Player* m : team) {
        if (!fits(*m, *row)) return m->name + "的转生等级不符";
        if (!hasLeft(*m)) return m->name + "今日诛魔次数已用完";
    }
    constexpr int kBlows = 160;  // of the hero; his team strikes, too
    const auto* demon = gameconfig::monsterVO[row->id];
    // The demon has no more life than 160 blows of who enters: an attack of 500 caps it at 80000,
    // while a weaker demon keeps its own. An attack below 1 counts as 1, and the factors are
    // widened before they are multiplied.
    const int64_t strength = std::min<int64_t>(demon ? demon->hp : 1000, int64_t(std::max(p.attack, 1)) * kBlows);
    const Tile lair{int(row->monster_pos[0].integer()), int(row->monster_pos[1].integer())};
    // The instance stays 13 seconds after the fight, three more than the client is told, so that
    // leaving at the announced time comes before the hall closes.
    Instance::Plan plan{.name = kHall,
                        .map = row->map_id2,
                        .seconds = kSeconds,
                        .waves = {{{row->id, lair, strength}}},
                        .stay = kAfterwards + 3};
    // The plan is used after enter has returned, so its functions hold the pointer to the table's
    // row and nothing local.
    plan.onArrive = [row](Instance& here, Player& hero) {
        hero.send(m_family_zhumo_enter_toc{.monster_type_id = row->id, .end_time = unixTime() + here.secondsLeft()});
    };
    plan.share = [] { return std::vector<Reward>{{22700101, 5, true}}; };
    plan.onEnd = [&world, row](Instance& here, Player& hero, bool won) {
        if (won) {
            constexpr int kOneIn = 4;
            // Counted before the extra reward is drawn, whose test for the day's first win relies
            // on a count of 1. A lost fight uses up none of the three tries.
            ++todays(hero).done;
            world.count(hero, "zhumo");
            // Any of them may have taken the task. He is ended separately as well, since his team
            // may no longer list him.
            for (const Player* m : Teams::of(world, hero)) end(world, m->id);
            end(world, hero.id);
            world.give(hero, here.plan().share());
            // The first win of the day brings an extra item for certain, later ones once in four.
            if (world.random(1, kOneIn) == 1 || todays(hero).done == 1)
                world.give(hero, row->itemshow[size_t(world.random(0, int(row->itemshow.size()) - 1))], 1, true);
        }
        hero.send(m_family_zhumo_challenge_result_toc{.is_win = won, .exit_time = unixTime() + kAfterwards});
        tell(world, hero);
    };
    return Instance::open(world, team, plan) ? "" : "现在不能进入副本";
}

}  // namespace

FAMILY(zhumo) {
    Teams::fightAlong().insert(kHall);
    world.onArrive.push_back([&world](Player& p) { tell(world, p); });
    world.onDay.push_back([&world](Player& p) { tell(world, p); });
    world.onLeaveMap.push_back([&world](Player& p, Map&) {  // in the hall they spare each other to the end
        const Instance* hall = p.account ? Instance::of(world, p) : nullptr;
        // He leaves the team only when he goes out of this hall after the fight and has no try
        // left today; with tries left the team stays together. Without an account there is no
        // hall, and the count is not read.
        if (!hall || hall->plan().name != kHall || !hall->isOver() || todays(p).done < kADay) return;
        Teams::leave(world, p);
        p.send(m_family_zhumo_leave_toc{});
    });
    world.onQuit.push_back([](Player& p) {
        // The task outlasts his line for a while; the check each second ends it if he does not
        // return.
        if (const auto task = tasks.find(p.id); task != tasks.end()) task->second.leftAt = unixTime();
    });
    world.onEnter.push_back([&world](Player& p) {  // his mates have gone their ways meanwhile
        const auto task = tasks.find(p.id);
        if (task == tasks.end()) return;
        task->second.leftAt = 0;
        // Back inside a copy nothing is reset: the team counts as called, as before.
        if (p.map->isCopy) return;  // they go on fighting there
        // Mates without a session must be called again before enter lets them pass from afar.
        task->second.hasCalled = false;
        Teams::recruit(world, p, kMates);
    });
    Event::everySecond().push_back([](World& w) {
        constexpr int kWaits = 300;
        showWhoCame(w);
        for (auto task = tasks.begin(); task != tasks.end();) {
            // Copies the entry and steps on before end erases it; the next position in the map
            // stays valid then. A taker who left at 1000 loses the task from 1301 on.
            const auto [taker, known] = *task++;
            if (known.leftAt && unixTime() - known.leftAt > kWaits) end(w, taker);
        }
        // A hero not yet in told gets 0 and false there, which equals the news of somebody without
        // a task, so he is not written to for nothing.
        for (auto& p : w.players)  // who has joined a team has its task, and who leads it now calls the others
            if (p->session && p->isThere && told[p->id] != newsFor(w, *p)) tell(w, *p);
    });
    touches()[13] = [&world](World&, Player& p, Beast& shadow) {
        const Task* task = taskOf(world, p);
        // The shadow stands on an open map where others can touch it, so its id must match the
        // task of the toucher's team.
        if (!task || task->shadow != shadow.id)
            return p.send(m_common_error_toc{.error_str = "这个魔影不属于你的队伍"});
        show(world, p);
    };
    requests.on<m_family_zhumo_mission_tos>([&world](Player& p, const m_family_zhumo_mission_tos&) {
        const std::string why = begin(world, p);
        if (why.empty()) tell(world, p);
        else p.send(m_family_zhumo_mission_toc{.error_code = Refusal::Failed, .reason = why});
    });
    requests.on<m_family_zhumo_enter_tos>([&world](Player& p, const m_family_zhumo_enter_tos&) {
        // A success is not answered here: the instance sends the message to each hero on his
        // arrival.
        if (const std::string why = enter(world, p); !why.empty())
            p.send(m_family_zhumo_enter_toc{.error_code = Refusal::Failed, .reason = why});
    });
    requests.on<m_family_zhumo_gather_tos>([&world](Player& p, const m_family_zhumo_gather_tos&) {
        Task* task = taskOf(world, p);
        const bool isThere = task && p.map->id == task->map && distance(p.tile, task->at) <= kNear;
        // Away from the shadow the call still goes out, with 0 in place of the shadow's id, but it
        // does not count as having called the team.
        Teams::gather<m_family_zhumo_gather_toc>(world, p, isThere ? task->shadow : 0);
        if (!isThere) return;
        task->hasCalled = true;
        show(world, p);  // wanderers stand by now
    });
    requests.on<m_family_zhumo_zhaomu_tos>([&world](Player& p, const m_family_zhumo_zhaomu_tos&) {
        Teams::advertise(world, p, "行会诛魔");
        p.send(m_family_zhumo_zhaomu_toc{});
    });
}
APPROACH(shadow) {  // the leader of his team calls him to the demon
    const auto team = Teams::of(world, p);
    // Tested before the task is read below, because the brackets would create an empty task for
    // somebody who has none. Only who took the task calls, and only when there is somebody besides
    // him.
    if (!tasks.contains(p.id) || team.size() < 2) return false;
    const Task& task = tasks[p.id];
    Teams::call<m_family_zhumo_gather_toc>(p, {task.map, int16_t(task.at.x), int16_t(task.at.y)});
    return true;
}
