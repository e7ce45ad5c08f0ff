// Teams. Those who wander about join and follow their leader, apply, invite, have teams of their own, and leave again.
#include <algorithm>

#include "gameconfig/mapClientVO.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Proud.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/bossfb.h"
#include "proto/chat.h"
#include "proto/role.h"
#include "proto/system.h"
#include "proto/team.h"

namespace {

enum Application { Asks = 1, Agrees, Refuses };
constexpr size_t kPlaces = 5;
constexpr int kTeamId = 64;  // as the client calls that number of a role

struct Team {
    int64_t id = 0;
    std::vector<int64_t> members;  // the leader first
};
/// Somebody who has made up his mind and tells it a moment later.
struct Answer {
    int64_t who = 0, leader = 0;
    bool hasThought = false;
};
struct AllTeams {
    std::vector<Team> all;
    std::vector<Answer> answers;
};
const Kept<AllTeams> teams{"teams"};
std::map<int64_t, int64_t> awaited;  // whose place is kept, and until when

Team* teamOf(World& world, int64_t who) {
    for (Team& t : teams(world).all)
        if (std::count(t.members.begin(), t.members.end(), who)) return &t;
    return nullptr;
}

void keepPlace(int64_t who) {
    constexpr int kLongest = 60;
    awaited[who] = unixTime() + kLongest;
}

std::vector<p_team_role> listOf(World& world, const Team& team) {
    std::vector<p_team_role> list;
    for (const int64_t id : team.members)
        if (const Player* p = world.player(id))
            list.push_back({.role_id = id,
                            .role_name = p->name,
                            .is_leader = id == team.members[0],
                            .level = p->level,
                            .category = p->category,
                            .sex = p->sex,
                            .skin = p->skin,
                            .team_id = team.id});
    return list;
}

void belong(World& world, Player& p, int64_t team) {
    if (team) world.count(p, "team");
    if (p.account) world.set(p, "team_id", team);
}
/// Who was left alone in his team is as free as who has none.
bool hasMates(World& world, const Player& p) {
    const Team* team = teamOf(world, p.id);
    return team && team->members.size() > 1;
}
/// What others see of it.
void showTeams(World& world, const std::vector<int64_t>& changed) {
    for (const int64_t id : changed) {
        Player* p = world.player(id);
        const int64_t team = p && hasMates(world, *p) ? teamOf(world, id)->id : 0;
        if (!p || std::exchange(p->teamId, team) == team || !p->map) continue;
        p->map->tell(m_role2_attr_change_toc{.roleid = id, .changes = {{.change_type = kTeamId, .new_value = team}}},
                     p);
    }
}

template <class M>
void tell(World& world, const Team& team, M message) {
    message.role_list = listOf(world, team);
    for (const int64_t id : team.members)
        if (const Player* p = world.player(id)) p->send(message);
}

Team& found(World& world, Player& leader) {
    if (Team* team = teamOf(world, leader.id)) return *team;
    teams(world).all.push_back({.id = world.newId(), .members = {leader.id}});
    belong(world, leader, teams(world).all.back().id);
    return teams(world).all.back();
}

void join(World& world, Player& leader, Player& p) {
    if (hasMates(world, p)) return p.send(m_common_error_toc{.error_str = "您已经在队伍中"});
    if (const Team* team = teamOf(world, leader.id); team && team->members.size() >= kPlaces)
        return p.send(m_common_error_toc{.error_str = "队伍已满"});
    std::erase_if(teams(world).all, [&](auto& t) { return t.members[0] == p.id; });
    Team& team = found(world, leader);
    team.members.push_back(p.id);
    belong(world, p, team.id);
    showTeams(world, team.members);
    tell(world, team, m_team_apply_toc{.succ = true, .op_type = Agrees, .apply_id = p.id, .apply_name = p.name});
}

/// Those who stay learn of it; nobody is left alone with people of the world's own.
void part(World& world, int64_t who) {
    Team* team = teamOf(world, who);
    if (!team) return;
    std::erase(team->members, who);
    if (Player* p = world.player(who)) {
        belong(world, *p, 0);
        p->send(m_team_auto_list_toc{});
        for (const int64_t id : team->members)
            if (const Player* m = world.player(id)) m->send(m_common_error_toc{.error_str = p->name + "离开了队伍"});
    }
    showTeams(world, {who});
    showTeams(world, team->members);
    tell(world, *team, m_team_auto_list_toc{});
    std::erase_if(teams(world).all, [](auto& t) { return t.members.empty(); });
}

bool leads(World& world, const Player& p) {
    const Team* team = teamOf(world, p.id);
    return team && team->members[0] == p.id;
}

/// Two of the wanderers have found each other before anybody asks.
void pairUp(World& world, const Player& p) {
    Player* leader = nullptr;
    for (Player* other : p.map->players) {
        if (other->session || other->name == kProud) continue;
        if (teamOf(world, other->id)) return;
        if (leader) return join(world, *leader, *other);
        leader = other;
    }
}

void follow(World& world, Player& p) {
    const Team* team = teamOf(world, p.id);
    const Player* leader = team ? world.player(team->members[0]) : nullptr;
    if (!leader || !leader->session || leader->map != p.map || distance(leader->tile, p.tile) < 4) return;
    p.path = pathOf(p.map->way.findPath(p.tile.x, p.tile.y, leader->tile.x, leader->tile.y));
    if (p.path.size() > 2) p.path.erase(p.path.begin(), p.path.begin() + 2);  // beside him, not onto his feet
    p.nextStep = now(), p.nextThought = now() + 5;
    p.map->tell(
        m_move_walk_path_toc{.id = p.id, .tx = int16_t(p.tile.x), .ty = int16_t(p.tile.y), .path = p.pathBytes()});
}

/// One after the other: two in the same moment would hide what the player has just read.
void answerNext(World& world) {
    auto& answers = teams(world).answers;
    if (answers.empty() || !std::exchange(answers.front().hasThought, true)) return;
    const Answer a = answers.front();
    answers.erase(answers.begin());
    Player *p = world.player(a.who), *leader = world.player(a.leader);
    if (!p || !leader) return;
    if (p->name != kProud && leader->name != kProud) return join(world, *leader, *p);
    m_common_error_toc refusal;
    refusal.error_str.append(kProud).append("：无名小辈，也配与我同行？");
    (p->session ? p : leader)->send(refusal);
}

/// Wanderers strike what the hero fights.
void strikeAlong(World& world) {
    for (const auto& den : world.instances) {
        if (!Teams::fightAlong().contains(den->plan().name) || den->isOver()) continue;
        const auto& inside = den->players();
        const auto hero =
            std::find_if(inside.begin(), inside.end(), [](Player* p) { return p->account && !p->isDead(); });
        if (hero == inside.end() || !(*hero)->isThere) continue;
        for (Player* p : std::vector(inside))
            for (Beast& b : den->map().beasts) {
                if (p->account || b.isDead()) continue;
                Teams::help(world, **hero, *p, b);
                break;
            }
    }
}

/// A leader among the wanderers asks out whom he sees nowhere around.
void askOut(World& world, const Player& leader) {
    for (const int64_t id : std::vector(teamOf(world, leader.id)->members)) {
        Player* p = world.player(id);
        if (!p || !p->session || p->map == leader.map) continue;
        part(world, id);
        p->send(m_team_boss_kick_toc{.role_id = id});
    }
}

/// They go on fighting there, and would strike him as he comes back if he were none of theirs.
void awaitInDens(World& world) {
    for (const auto& den : world.instances)
        if (Teams::fightAlong().contains(den->plan().name) && !den->isOver())
            for (const int64_t id : den->heroes())
                if (!world.player(id)) keepPlace(id);
}

/// Who has come to his leader is called no more.
void endCalls(World& world) {
    constexpr int kThere = 3;
    for (const auto& p : world.players) {
        if (!p->account || !p->isThere) continue;
        const auto call = calledTo(*p).find("leader");
        if (call == calledTo(*p).end()) continue;
        const p_tile& to = call->second.to;
        if (p->map->id == to.map_id && distance(p->tile, {to.tx, to.ty}) <= kThere) calledTo(*p).erase(call);
    }
}

void everySecond(World& world) {
    awaitInDens(world);
    endCalls(world);
    for (const auto& [id, until] : std::map(awaited))
        if (unixTime() >= until && awaited.erase(id) && !world.player(id)) part(world, id);
    answerNext(world);
    strikeAlong(world);
    for (size_t i = 0; i < world.players.size(); ++i) {
        Player& p = *world.players[i];
        if (p.session || !p.map || !teamOf(world, p.id)) continue;
        follow(world, p);
        if (Event::onlyWished || world.random(0, 900)) continue;
        leads(world, p) ? askOut(world, p) : part(world, p.id);
    }
}

}  // namespace

std::vector<Player*> Teams::of(World& world, const Player& p) {
    std::vector<Player*> all;
    if (const Team* team = teamOf(world, p.id))
        for (const int64_t id : team->members)
            if (Player* member = world.player(id)) all.push_back(member);
    return all;
}
void Teams::await(const Player& p) { keepPlace(p.id); }
void Teams::help(World& world, Player& hero, const Player& wanderer, Beast& b) {
    constexpr int kBlows = 120;  // of one alone
    world.wound(hero, b, std::max<int64_t>(1, b.maxHp / kBlows),
                {.src_id = wanderer.id,
                 .skill_id = wanderer.category * 100 + 1,
                 .tx = int16_t(b.tile.x),
                 .ty = int16_t(b.tile.y),
                 .dir = int8_t(directionTo(wanderer.tile, b.tile))});
}
void Teams::leave(World& world, const Player& p) { part(world, p.id); }
void Teams::recruit(World& world, const Player& leader, int count) {
    for (const auto& other : world.players) {
        if (count <= 0) return;
        if (other->session || other->name == kProud || teamOf(world, other->id)) continue;
        teams(world).answers.push_back({other->id, leader.id});
        --count;
    }
}

std::set<std::string>& Teams::fightAlong() {
    static std::set<std::string> names;
    return names;
}
void Teams::advertise(World& world, const Player& leader, const std::string& what) {
    recruit(world, leader, 2);
    world.tell(m_chat_in_channel_toc{.succ = true,
                                     .channel_sign = "channel_world",
                                     .role_info = {.roleid = leader.id,
                                                   .rolename = leader.name,
                                                   .category = leader.category,
                                                   .head = leader.category * 10 + leader.sex},
                                     .msg = "<u><a href='event:teamid_" + std::to_string(leader.id) +
                                            "'><font color='#23f58b'>[" + what +
                                            "，只差你一个：申请入队]</font></a></u>"});
}

FAMILY(team) {
    teams(world) = AllTeams();  // those of an earlier day have gone their ways
    Event::everySecond().push_back(everySecond);
    world.onEnter.push_back([&world](Player& p) {
        const Team* team = awaited.erase(p.id) ? teamOf(world, p.id) : nullptr;
        world.set(p, "team_id", team ? team->id : 0);
        if (!team) return;
        showTeams(world, team->members);
        p.whenThere([&world, &p] {
            if (const Team* own = teamOf(world, p.id)) tell(world, *own, m_team_change_leader_toc{.succ = true});
        });
    });
    world.onLeaveMap.push_back([&world](Player& p, Map&) {  // on the way back into the den they see that he is theirs
        if (p.account && !p.hasCome && hasMates(world, p)) p.teamId = teamOf(world, p.id)->id;
    });
    world.onQuit.push_back([&world](Player& p) {
        const Instance* den = Instance::of(world, p);
        if (den && Teams::fightAlong().contains(den->plan().name) && !den->isOver()) keepPlace(p.id);
        if (!awaited.contains(p.id)) part(world, p.id);
    });
    // an answer that brings the members and turns no page of an open window
    for (auto* moment : {&world.onRise, &world.onRename})
        moment->push_back([&world](Player& p) {
            if (const Team* team = teamOf(world, p.id)) tell(world, *team, m_team_change_leader_toc{.succ = true});
        });
    requests.on<m_team_query_tos>([&world](Player& p, const m_team_query_tos&) {
        if (!p.map) return;
        pairUp(world, p);
        m_team_query_toc reply{.succ = true};
        for (const Team& t : teams(world).all) {
            const Player* leader = world.player(t.members[0]);
            if (leader && leader != &p && leader->map == p.map)
                reply.nearby_list.push_back({.role_id = leader->id,
                                             .role_name = leader->name,
                                             .level = leader->level,
                                             .category = leader->category,
                                             .cur_team_number = int(t.members.size()),
                                             .sum_team_number = int(kPlaces),
                                             .auto_accept_team = !leader->session});
        }
        p.send(reply);
    });
    requests.on<m_team_create_tos>([&world](Player& p, const m_team_create_tos&) {
        if (teamOf(world, p.id)) return p.send(m_team_create_toc{.reason = "您已经在队伍中"});
        p.send(m_team_create_toc{.succ = true, .role_list = listOf(world, found(world, p))});
    });
    requests.on<m_team_apply_tos>([&world](Player& p, const m_team_apply_tos& m) {
        m_team_apply_toc reply{.op_type = m.op_type, .return_self = true, .apply_id = m.apply_id};
        const auto refuse = [&](const char* why) { reply.reason = why, p.send(reply); };
        reply.succ = true;
        if (m.op_type == Asks) {
            const Team* team = teamOf(world, m.role_id);
            Player* leader = team ? world.player(team->members[0]) : nullptr;
            reply.succ = false;
            if (hasMates(world, p)) return refuse("您已经在队伍中");
            if (!leader || leader == &p) return refuse("对方没有队伍");
            if (Friends::shuns(*leader, p)) return refuse("您已被对方屏蔽");
            if (team->members.size() >= kPlaces) return refuse("队伍已满");
            reply.succ = true;
            p.send(reply);
            if (!leader->session) return teams(world).answers.push_back({p.id, leader->id});
            leader->send(m_team_apply_toc{.succ = true, .op_type = Asks, .apply_id = p.id, .apply_name = p.name});
            return;
        }
        Player* applicant = world.player(m.apply_id);
        reply.succ = applicant && leads(world, p) && !hasMates(world, *applicant);
        if (!reply.succ) return refuse("申请已失效");
        reply.apply_name = applicant->name;
        p.send(reply);
        if (m.op_type == Agrees) join(world, p, *applicant);
        else applicant->send(m_common_error_toc{.error_str = p.name + "拒绝了您的入队申请"});
    });
    requests.on<m_team_invite_tos>([&world](Player& p, const m_team_invite_tos& m) {
        Player* other = world.player(m.role_id);
        const Team* team = teamOf(world, p.id);
        const char* why = !other || other == &p                     ? "对方不在线"
                          : Friends::shuns(*other, p)               ? "您已被对方屏蔽"
                          : hasMates(world, *other)                 ? "对方已有队伍"
                          : team && !leads(world, p)                ? "只有队长可以邀请"
                          : team && team->members.size() >= kPlaces ? "队伍已满"
                                                                    : nullptr;
        if (why) return p.send(m_team_invite_toc{.reason = why});
        p.send(m_team_invite_toc{.succ = true, .return_self = true, .role_name = other->name});
        if (!other->session) return teams(world).answers.push_back({other->id, p.id});
        other->send(
            m_team_invite_toc{.succ = true, .role_name = p.name, .team_id = team ? team->id : 0, .leader_id = p.id});
    });
    requests.on<m_team_accept_tos>([&world](Player& p, const m_team_accept_tos& m) {
        Player* leader = world.player(m.leader_id);
        if (!leader || leader == &p) return p.send(m_common_error_toc{.error_str = "队伍已解散"});
        join(world, *leader, p);
    });
    requests.on<m_team_refuse_tos>([&world](Player& p, const m_team_refuse_tos& m) {
        if (const Player* leader = world.player(m.leader_id))
            leader->send(m_common_error_toc{.error_str = p.name + "拒绝了您的组队邀请"});
    });
    requests.on<m_team_change_leader_tos>([&world](Player& p, const m_team_change_leader_tos& m) {
        Team* team = teamOf(world, p.id);
        const auto it =
            team ? std::find(team->members.begin(), team->members.end(), m.role_id) : decltype(team->members.begin()){};
        if (!team || !leads(world, p) || it == team->members.end())
            return p.send(m_team_change_leader_toc{.reason = "只有队长可以任命队长"});
        std::iter_swap(team->members.begin(), it);
        tell(world, *team, m_team_change_leader_toc{.succ = true});
    });
    requests.on<m_team_leave_tos>([&world](Player& p, const m_team_leave_tos&) {
        if (!teamOf(world, p.id)) return p.send(m_team_leave_toc{.reason = "您没有队伍"});
        part(world, p.id);
    });
    requests.on<m_team_disband_tos>([&world](Player& p, const m_team_disband_tos&) {
        if (!leads(world, p)) return p.send(m_team_disband_toc{.reason = "只有队长可以解散队伍"});
        const std::vector<int64_t> members = teamOf(world, p.id)->members;
        std::erase_if(teams(world).all, [&](auto& t) { return t.members == members; });
        for (const int64_t id : members)
            if (Player* m = world.player(id)) {
                belong(world, *m, 0), m->send(m_team_disband_toc{.succ = true});
                if (m != &p) m->send(m_common_error_toc{.error_str = p.name + "解散了队伍"});
            }
        showTeams(world, members);
    });
    requests.on<m_team_kick_tos>([&world](Player& p, const m_team_kick_tos& m) {
        if (!leads(world, p) || teamOf(world, m.role_id) != teamOf(world, p.id) || m.role_id == p.id)
            return p.send(m_team_kick_toc{.reason = "只有队长可以请出队员"});
        part(world, m.role_id);
        if (const Player* gone = world.player(m.role_id))
            gone->send(m_common_error_toc{.error_str = "您已被" + p.name + "请出队伍"});
    });
    requests.on<m_team_zhumo_info_tos>([&world](Player& p, const m_team_zhumo_info_tos&) {
        if (p.map) pairUp(world, p);
        m_team_zhumo_info_toc reply;
        for (const Team& t : teams(world).all) {
            const Player* leader = world.player(t.members[0]);
            const int grade = p.account->role.attr.grade;
            if (leader && !leader->session)
                reply.teamlist.push_back({.leader_id = leader->id,
                                          .leader_name = leader->name,
                                          .grade_min = grade,
                                          .grade_max = grade + 2,
                                          .cur_team_number = int(t.members.size()),
                                          .sum_team_number = int(kPlaces)});
        }
        p.send(reply);
    });
}

APPROACH(team) {
    const Team* team = teamOf(world, p.id);
    if (team && (!leads(world, p) || team->members.size() >= kPlaces)) return false;
    for (const Player* other : p.map->players) {
        if (other->session || other->name == kProud || teamOf(world, other->id) || Friends::shuns(p, *other)) continue;
        if (team)
            p.send(m_team_apply_toc{.succ = true, .op_type = Asks, .apply_id = other->id, .apply_name = other->name});
        else p.send(m_team_invite_toc{.succ = true, .role_name = other->name, .leader_id = other->id});
        return true;
    }
    return false;
}
COMMAND(askout) {  // the leader of his team has had enough of him
    Player* leader = hasMates(world, p) ? world.player(teamOf(world, p.id)->members[0]) : nullptr;
    if (!leader || leader == &p) return words.refuse("他不在别人的队伍中");
    part(world, p.id);
    p.send(m_team_boss_kick_toc{.role_id = p.id});
}
/// `gm support`: whoever is of his team, or without one of his guild, is asked to be with him at once.
COMMAND(support) {
    constexpr int kOfTeam = 1, kOfGuild = 2, kSeconds = 60;
    m_role2_call_toc call{
        .type = kOfTeam, .src_role_name = p.name, .map_id = p.map->id, .tx = p.tile.x, .ty = p.tile.y};
    call.timeout = unixTime() + kSeconds;
    for (const Player* mate : Teams::of(world, p))
        if (mate != &p) mate->send(call);
    if (const Guild* guild = hasMates(world, p) ? nullptr : Guilds::of(world, p))
        call.type = kOfGuild, Guilds::tell(world, *guild, call, &p);
}
