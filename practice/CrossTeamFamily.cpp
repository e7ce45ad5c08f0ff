// Three against three: teams are formed, look for foes, and fight until one side has fallen.
#include <algorithm>

#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Instance.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/Scores.h"
#include "proto/chat.h"
#include "proto/crossteam.h"

namespace {

// Runs fights of three against three from the forming of a team to the reward. Requests change the
// shared list of teams; a ready team gets a time in enters, and everySecond, which also lets
// waiting guests join, hands it to fight when that time has come. fight opens an instance, splits
// the heroes into camps 1 and 2 and fills free places with strangers. A fall that empties a camp,
// or the check in everySecond, ends the instance, and onEnd pays through reward. Pointers into
// teams() hold only until a team is added or removed.
constexpr int kMap = 11001, kHonour = 6, kAlone = 1, kTeam = 4, kSeal = 25100601, kLevel = 120;
constexpr int kSearch = 10, kFight = 120, kStart = 5, kThinks = 2;  // seconds
constexpr size_t kPlaces = 3;
constexpr Tile kHomes[] = {{16, 30}, {34, 17}};  // of the camps
constexpr const char* kFightName = "three against three";

// Members are tied to players by role id alone, so one of them may have no session. A role belongs
// to one team at most: create, join and the guests in everySecond check teamOf before they add
// anybody.
struct Team {
    p_cross_team is;
    int64_t enters = 0;  // when it has found foes; 0: it looks for none
};
std::vector<Team>& teams() {
    static std::vector<Team> all;
    return all;
}
struct Guest {
    int64_t team, at;
    p_cross_member who;
};
std::vector<Guest>& guests() {  // who has been invited and thinks about it
    static std::vector<Guest> all;
    return all;
}
struct Record {
    int streak = 0;
};
const Kept<Record> record{"three against three"};
const KeptToday<int> fights{"fights of three"};

p_cross_member memberOf(const Player& p) {
    return {
        .role_id = p.id, .role_name = p.name, .category = p.category, .sex = p.sex, .level = p.level, .skin = p.skin};
}
p_cross_member stranger(World& world, const char* name, int category) {
    p_cross_member m{
        .role_id = world.newId(), .role_name = name, .category = category, .sex = category == 1 ? 1 : 2, .level = 122};
    m.skin.weapon = 1010008 + category * 1000, m.skin.clothes = 1020008 + category * 1000;
    return m;
}
Team* find(int64_t id) {
    const auto it = std::ranges::find_if(teams(), [&](auto& t) { return t.is.team_id == id; });
    return it == teams().end() ? nullptr : &*it;
}
Team* teamOf(int64_t role) {
    for (Team& t : teams())
        if (std::ranges::count(t.is.member_list, role, &p_cross_member::role_id)) return &t;
    return nullptr;
}
/// Other servers' teams wait for somebody, too.
void addStrangers(World& world) {
    static constexpr const char* kLeaders[] = {"萧残雪", "楚长歌", "沈孤烟"};
    // Only an entirely empty list is refilled, so strangers' teams that are gone do not return
    // while any other team is left.
    if (!teams().empty()) return;
    for (int i = 0; i < 3; ++i) {
        const auto leader = stranger(world, kLeaders[i], i + 1);
        teams().push_back({{world.newId(), kTeam, leader.role_id, {leader}}});
    }
}

void tell(World& world, Player& p) {
    addStrangers(world);
    m_cross_4v4_team_info_toc info{.lianshen = record(p).streak, .today_times = fights(p)};
    for (const Team& t : teams())
        if (t.is.team_type == kTeam && !t.is.member_list.empty())
            info.team_list.push_back({t.is.team_id, t.is.member_list.front().role_name + "的战队",
                                      int(t.is.member_list.size()), t.enters ? 1 : 0});
    if (const Team* own = teamOf(p.id)) info.self_team = own->is;
    p.send(info);
}
void tellAll(World& world, const Team& team) {
    for (const auto& m : team.is.member_list)
        if (Player* p = world.player(m.role_id); p && p->session) tell(world, *p);
}

/// One of them signs all of them up, and down again.
template <class Message>
void tellMembers(World& world, const Team& team, const Message& m) {
    for (const auto& member : team.is.member_list)
        if (const Player* p = world.player(member.role_id)) p->send(m);
}

void part(World& world, int64_t role) {
    Team* team = teamOf(role);
    if (!team) return;
    std::erase_if(team->is.member_list, [&](auto& m) { return m.role_id == role; });
    // exchange clears the time and yields the old one, so the cancel goes out only if a search was
    // running. He who leaves is already off the list and does not get it.
    if (std::exchange(team->enters, 0)) tellMembers(world, *team, m_cross_4v4_team_cancel_toc{});
    const bool hasHero = std::ranges::any_of(team->is.member_list, [&](auto& m) {
        const Player* p = world.player(m.role_id);
        return p && p->session;
    });
    // A team goes when nobody is left, or when its owner leaves and no member is online. If a hero
    // leaves a strangers' team, it stays, as its owner is still there. The id is captured by value
    // because erase_if moves elements as it runs, and team could then point at another one.
    if (team->is.member_list.empty() || (team->is.owner_id == role && !hasHero))
        return void(std::erase_if(teams(), [id = team->is.team_id](auto& t) { return t.is.team_id == id; }));
    if (team->is.owner_id == role) team->is.owner_id = team->is.member_list.front().role_id;
    tellAll(world, *team);
}

// ends is a point in unix time, not a duration, although it travels in left_seconds: the caller
// adds the seconds left to the clock.
void tellSides(Map& map, int64_t ends) {
    m_cross_4v4_map_info_toc sides{.left_seconds = ends};
    for (const int camp : {1, 2})
        for (const Player* p : Fighters::standing(map, camp)) sides.role_list.push_back({p->id, camp});
    map.tell(sides);
}

Reward sealsFor(bool won) { return {.id = kSeal, .count = won ? 5 : 2, .boundMark = true}; }

void reward(World& world, Player& p, bool won, bool drawn) {
    constexpr struct { int streak, honour; } kMore[] = {{20, 30}, {10, 20}, {3, 10}};
    int honour = won ? 30 : 10;
    int& streak = record(p).streak;
    // A draw counts as not won: the streak falls to 0 and the pay is that of a loss. Only the
    // result sent to the client differs.
    streak = won ? streak + 1 : 0;
    // kMore runs from the longest streak down and the first match ends the loop, so the order
    // matters: the third win in a row gives 30 + 10 = 40 honour, the tenth 50, the twentieth 60.
    for (const auto& more : kMore)
        if (streak >= more.streak) {
            honour += more.honour;
            break;
        }
    ++fights(p);
    const int64_t exp = won ? 2000000 : 1000000;
    gainScore(p, kHonour, honour);
    world.gainExp(p, exp);
    writeLetter(world, p.name, "跨服3v3", "您在跨服3v3中获得的道具已随信送达。", {sealsFor(won)});
    p.send(m_cross_4v4_game_end_toc{.result = won     ? 2
                                              : drawn ? 1
                                                      : 0,
                                    .reward_score = honour,
                                    .reward_exp = exp,
                                    .prop_list = {{kSeal}}});
}

std::vector<Player*> heroesOf(World& world, const Team& team) {
    std::vector<Player*> heroes;
    for (const auto& m : team.is.member_list)
        if (Player* p = world.player(m.role_id); p && p->session) heroes.push_back(p);
    return heroes;
}

/// Which camp alone stands; 0: both, or none.
int winnerOf(Instance& i) {
    // The two are equal while both camps stand and also when both are empty, so 0 does not by
    // itself mean a draw. Only onEnd reads it as one, when the fight is over.
    const bool one = !Fighters::standing(i.map(), 1).empty(), two = !Fighters::standing(i.map(), 2).empty();
    return one == two ? 0 : one ? 1 : 2;
}

/// Strangers take the places that heroes leave free: friends are better than foes.
void fill(World& world, Map& map, int camp, const std::vector<Player*>& heroes, const Team* team, const Player& like) {
    const Tile home = kHomes[camp - 1];
    std::vector<std::string> names;  // of those who come along
    // Members without a session are replaced by called fighters who bear their names. Without a
    // team there are no names, and the strength is 45 instead of 70.
    for (const auto& m : team ? team->is.member_list : std::vector<p_cross_member>())
        if (const Player* p = world.player(m.role_id); !p || !p->session) names.push_back(m.role_name);
    // k counts on from the heroes. With one hero in camp 1, whose home is {16, 30}, k is 1 and 2,
    // and the strangers get {14, 31} and {14, 34}. Places beyond the known names get an empty one.
    for (size_t k = heroes.size(); k < kPlaces; ++k) {
        const size_t mate = k - heroes.size();
        Player& p = Fighters::call(world, map,
                                   {.camp = camp,
                                    .home = {home.x - 2, home.y - 2 + int(k) * 3},
                                    .rises = 0,
                                    .strength = team ? 70 : 45,
                                    .name = mate < names.size() ? names[mate] : ""},
                                   like);
        // Puts their first thought off for the length of the fight; onArrive brings it forward
        // once a hero is there.
        p.nextThought = now() + kFight;
    }
}

/// Against another team that searches, too, or against strangers.
void fight(World& world, Team& team, Team* foes) {
    const std::vector<Player*> sides[] = {heroesOf(world, team),
                                          foes ? heroesOf(world, *foes) : std::vector<Player*>()};
    // The callbacks below hold copies of this, since they run after the locals of fight are gone.
    // Each hero of the plan must be in it: at() throws for anybody else.
    std::map<int64_t, int> camps;
    std::vector<Player*> all;
    for (const int camp : {1, 2})
        for (Player* p : sides[camp - 1]) camps[p->id] = camp, all.push_back(p);
    Instance::Plan plan{.name = kFightName, .map = kMap, .at = kHomes[0], .seconds = kFight, .stay = 8};
    plan.onArrive = [camps](Instance& here, Player& p) {
        const int camp = camps.at(p.id);
        if (!Fighters::of(p))
            Fighters::enlist(p, {.camp = camp, .home = kHomes[camp - 1], .rises = 0});  // he was cut off
        Dungeons::tellEnd(p, here.secondsLeft());
        tellSides(here.map(), unixTime() + here.secondsLeft());
        // min only brings a thought forward: if one hero arrives at second 0 and another at 3, the
        // strangers still begin at 5, not at 8.
        for (Player* other : here.players())
            if (!other->account) other->nextThought = std::min(other->nextThought, now() + kStart);
    };
    plan.share = [] { return std::vector{sealsFor(true)}; };
    plan.hasWon = [camps](Instance& i, int64_t hero) { return winnerOf(i) == camps.at(hero); };
    plan.onEnd = [&world, camps](Instance& i, Player& p, bool) {
        const int winner = winnerOf(i);
        reward(world, p, winner == camps.at(p.id), !winner);
    };
    Instance* i = Instance::open(world, all, plan);
    // The second try has no foes, so it cannot call itself again. The enters of foes stays as it
    // was.
    if (!i && foes) return fight(world, team, nullptr);  // one of them is busy elsewhere: his team searches on
    team.enters = 0;
    if (!i) {
        for (Player* p : all) p->send(m_cross_4v4_game_miss_toc{});
        return;
    }
    for (const int camp : {1, 2})
        for (Player* p : sides[camp - 1]) {
            // The plan has a single arrival tile, the home of camp 1, so each hero is set down at
            // his own camp here: on a valid tile found near it, or on the home itself if there is
            // none.
            p->tile =
                i->map().way.getValidNodeByPos(kHomes[camp - 1].x, kHomes[camp - 1].y, 8).value_or(kHomes[camp - 1]);
            Fighters::enlist(*p, {.camp = camp, .home = kHomes[camp - 1], .rises = 0});
        }
    fill(world, i->map(), 1, sides[0], &team, *all[0]);
    fill(world, i->map(), 2, sides[1], foes, *all.back());
    if (foes) foes->enters = 0;
    // This has to come last: erasing shifts the vector, and team and foes may then refer to other
    // teams.
    std::erase_if(teams(), [&](auto& t) {  // who fights alone has one for this fight
        return t.is.team_type == kAlone && camps.contains(t.is.owner_id);
    });
}

/// Nobody stands for it in any town: who may take part reads of it, and follows the words.
void announce(const World& world) {
    constexpr int kCall = 247;
    for (const auto& p : world.players)
        if (p->session && p->level >= kLevel) p->send(m_broadcast_show_off_toc{.template_ = kCall});
}

void everySecond(World& world) {
    constexpr int kHour = 19 * 3600 + 30 * 60;
    static int64_t next = 0;
    // next is 0 on the first call, so a start of the world announces nothing by itself. This check
    // must come before the line that moves next on to the following 19:30.
    if (next && unixTime() >= next && !Event::onlyWished) announce(world);
    if (unixTime() >= next) next = world.nextEventTime(kHour);
    for (size_t i = 0; i < guests().size();) {
        // A copy, because erase destroys the element while its values are still needed. After the
        // erase, i already stands at the next guest.
        const Guest guest = guests()[i];
        if (unixTime() < guest.at) {
            ++i;
            continue;
        }
        guests().erase(guests().begin() + long(i));
        Team* team = find(guest.team);
        // While he thought about it the team may have gone or filled up; he is then dropped
        // without a word.
        if (team && team->is.member_list.size() < kPlaces &&
            !teamOf(guest.who.role_id))  // he may have been asked twice
            team->is.member_list.push_back(guest.who), tellAll(world, *team);
    }
    for (size_t i = 0; i < teams().size(); ++i) {
        if (!teams()[i].enters || unixTime() < teams()[i].enters) continue;
        // Any other searching team will do, even before its own time: if one is ready at second
        // 100 and another at 105, they meet at 110, when the first one's ten seconds are over.
        const auto foes = std::ranges::find_if(teams(), [&](auto& t) { return &t != &teams()[i] && t.enters; });
        fight(world, teams()[i], foes == teams().end() ? nullptr : &*foes);
        // The loop's ++i turns this into 0. Each fight clears the enters of its team or removes
        // the team, so the new scan finds fewer and comes to an end.
        i = size_t(-1);  // there may be fewer now
    }
    for (auto& place : world.instances)  // a whole team has left
        if (place->plan().name == kFightName && !place->isOver() && winnerOf(*place)) place->end(winnerOf(*place) == 1);
}

}  // namespace

FAMILY(crossTeam) {
    Event::everySecond().push_back(everySecond);
    // This door refuses everybody, as the way in leads through fight. Registering it still makes
    // the map a shared one for isShared and for the quit request.
    CrossMaps::door(kMap, kMap, [](World&, Player&) -> std::string { return "请先报名参加跨服3v3"; });
    world.onQuit.push_back([&world](Player& p) { part(world, p.id); });
    Fighters::onFall().push_back([&world](Player& fallen, Player* by) {
        Instance* i = Instance::of(world, fallen);
        if (!i || i->plan().name != kFightName) return;
        i->map().tell(m_cross_4v4_map_info_toc{.role_list = {{by ? by->id : 0, 3 - Fighters::campOf(fallen)}}});
        // end gets true when camp 1 is the winner, here because camp 2 is empty; everySecond
        // passes it in the same sense.
        for (const int camp : {1, 2})
            if (Fighters::standing(i->map(), camp).empty()) return i->end(camp == 2);
    });
    requests.on<m_cross_4v4_team_info_tos>([&world](Player& p, const auto&) { tell(world, p); });
    requests.on<m_cross_4v4_team_create_tos>([&world](Player& p, const m_cross_4v4_team_create_tos& m) {
        if (p.level < kLevel || teamOf(p.id)) return p.send(m_cross_4v4_team_create_toc{.err_code = Refusal::Failed});
        teams().push_back({{world.newId(), m.type == kAlone ? kAlone : kTeam, p.id, {memberOf(p)}}});
        p.send(m_cross_4v4_team_create_toc{.team_info = teams().back().is});
    });
    requests.on<m_cross_4v4_team_join_tos>([&world](Player& p, const m_cross_4v4_team_join_tos& m) {
        Team* team = find(m.team_id);
        if (!team || p.level < kLevel || teamOf(p.id) || team->enters || team->is.member_list.size() >= kPlaces)
            return p.send(m_cross_4v4_team_join_toc{.err_code = Refusal::Failed});
        team->is.member_list.push_back(memberOf(p));
        p.send(m_cross_4v4_team_join_toc{.team_info = team->is});
        tellAll(world, *team);
    });
    requests.on<m_cross_4v4_team_leave_tos>([&world](Player& p, const auto&) {
        part(world, p.id);
        p.send(m_cross_4v4_team_leave_toc{});
    });
    requests.on<m_cross_4v4_team_kick_tos>([&world](Player& p, const m_cross_4v4_team_kick_tos& m) {
        Team* team = teamOf(p.id);
        if (!team || team->is.owner_id != p.id || teamOf(m.kick_id) != team || m.kick_id == p.id)
            return p.send(m_cross_4v4_team_kick_toc{.err_code = Refusal::Failed});
        part(world, m.kick_id);
        if (const Player* gone = world.player(m.kick_id)) gone->send(m_cross_4v4_team_leave_toc{});
        // Looked up anew after part, and still there: he is not the one who was kicked, and a team
        // stays as long as its owner does.
        p.send(m_cross_4v4_team_kick_toc{.team_info = teamOf(p.id)->is});
    });
    requests.on<m_cross_4v4_team_invite_tos>([&world](Player& p, const m_cross_4v4_team_invite_tos& m) {
        const Team* team = teamOf(p.id);
        const Player* other = world.player(m.invit_roleid);
        if (!team || team->is.owner_id != p.id || team->is.member_list.size() >= kPlaces || !other || teamOf(other->id))
            return p.send(m_cross_4v4_team_invite_toc{.err_code = Refusal::Failed});
        const m_cross_4v4_team_invite_toc invitation{
            .owner_id = p.id, .owner_name = p.name, .team_id = team->is.team_id};
        p.send(invitation);
        // Who is online decides for himself and can come through the join request. Who has no
        // session is queued and joins through everySecond after kThinks, 2 seconds.
        if (other->session) other->send(invitation);
        else guests().push_back({team->is.team_id, unixTime() + kThinks, memberOf(*other)});
    });
    requests.on<m_cross_4v4_team_refuse_tos>([&world](Player& p, const m_cross_4v4_team_refuse_tos& m) {
        const m_cross_4v4_team_refuse_toc refusal{.role_id = p.id, .role_name = p.name};
        p.send(refusal);
        if (const Team* team = find(m.team_id))
            if (const Player* owner = world.player(team->is.owner_id)) owner->send(refusal);
    });
    // Any member may do this, not just the owner, and it signs up the whole team. A second call
    // gets the time already set and does not put it off.
    requests.on<m_cross_4v4_team_ready_tos>([&world](Player& p, const auto&) {
        Team* team = teamOf(p.id);
        if (!team || p.map->isCopy || p.isDead())
            return p.send(m_cross_4v4_team_ready_toc{.err_code = Refusal::Failed});
        if (team->enters) return p.send(m_cross_4v4_team_ready_toc{.enter_time = team->enters});  // another one did
        team->enters = unixTime() + kSearch;
        tellMembers(world, *team, m_cross_4v4_team_ready_toc{.enter_time = team->enters});
    });
    requests.on<m_cross_4v4_team_cancel_tos>([&world](Player& p, const auto&) {
        Team* team = teamOf(p.id);
        if (!team) return p.send(m_cross_4v4_team_cancel_toc{});
        team->enters = 0;
        tellMembers(world, *team, m_cross_4v4_team_cancel_toc{});
    });
}

COMMAND(threes) { announce(world); }  // it is held

COMMAND(mates) {  // two strangers join his team of three, or somebody asks him into theirs: mates 1
    if (words.number(0)) {
        addStrangers(world);
        const auto& team = teams().front().is;
        return p.send(m_cross_4v4_team_invite_toc{
            .owner_id = team.owner_id, .owner_name = team.member_list.front().role_name, .team_id = team.team_id});
    }
    // They pass through guests() like invited ones, so everySecond still looks for room: in a team
    // of two just the first of them gets in.
    if (const Team* team = teamOf(p.id))
        for (const auto& [name, category] : {std::pair{"叶惊鸿", 2}, {"凌破军", 3}})
            guests().push_back({team->is.team_id, unixTime() + kThinks, stranger(world, name, category)});
}
