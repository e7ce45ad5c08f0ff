// The tournament of all servers' heroes: its last three rounds for merit, then the last sixteen, until one is left.
#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/cross1V1.h"
#include "gameconfig/cross1V1Reward.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Instance.h"
#include "practice/Looks.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/Scores.h"
#include "proto/chat.h"
#include "proto/crossserver.h"

namespace {

constexpr int kEvent = 41, kFirstRound = 43, kFirstRounds = 1, kSixteen = 11, kFinal = 15, kOver = 100, kMerit = 3;
constexpr int kDuel = 20, kReady = 3, kRest = 6;  // seconds
constexpr const char *kDuelName = "duel", *kHome = "练习一区";
constexpr Tile kArrival{16, 15};
enum Result { Won = 1, Lost, NobodyCame };

struct Rival {
    p_duel_rank who;
    int camp = 1;  // of the hero himself
};
struct Cup {
    int stage = 0, round = 0;            // 0: none is held
    int64_t next = 0;                    // when the next duels begin; 0: some go on
    std::vector<p_duel_rank> all, left;  // who takes part, by merit; who is still in the last rounds, in pairs
    m_cross_1v1_rank_promote_toc bracket;
    std::map<int64_t, bool> won;      // the heroes' duels of this round
    std::vector<p_duel_rank> out;     // the last who went out stand first
    std::map<int64_t, Rival> rivals;  // whom each hero meets in it
};
Cup& cup() {
    static Cup now;
    return now;
}
struct Prize {
    int rank = 0;
    bool isRewarded = false;
};
const Kept<Prize> prize{"tournament"};
const Kept<std::vector<p_cross_hero>> best{"best of the tournament"};

const cross1V1Row& rules() { return *gameconfig::cross1V1[1]; }
Tile placeOf(const std::vector<IdCount>& places) { return {places[0].id, int(places[0].count)}; }
std::vector<Player*> heroes(World& world) {
    std::vector<Player*> here;
    for (auto& p : world.players)
        if (p->session && p->isThere && p->map && p->map->id == rules().waitMapID) here.push_back(p.get());
    return here;
}
p_duel_rank* entryOf(std::vector<p_duel_rank>& list, int64_t role) {
    const auto it = std::ranges::find(list, role, &p_duel_rank::role_id);
    return it == list.end() ? nullptr : &*it;
}

void sort() {
    std::ranges::stable_sort(cup().all, std::ranges::greater(), &p_duel_rank::score);
    for (size_t i = 0; i < cup().all.size(); ++i) cup().all[i].rank_id = int(i) + 1;
}
void tellPlace(const Player& p) {
    if (const p_duel_rank* own = entryOf(cup().all, p.id)) p.send(m_cross_1v1_rank_toc{.type = 2, .rank = {*own}});
}
void tellNext(const Player& p) {
    p.send(m_cross_1v1_state_toc{.type = cup().stage, .parm = cup().round});
    if (cup().next) p.send(m_cross_1v1_notify_toc{.type = 3, .time = cup().next});
}

constexpr int kTitle = 1052, kWinner = 246;  // of the first, until the next one begins; how all hear of him

void begin(World& world) {
    static constexpr const char* kServers[] = {"练习二区", "练习三区", "江南一区"};
    static constexpr const char* kNames[] = {
        "凌无涯", "萧残雪", "叶惊鸿", "楚长歌",   "沈孤烟",   "慕容断水", "上官听潮", "独孤望舒", "凌破军", "萧惊鸿",
        "叶长歌", "楚孤烟", "沈断水", "慕容听潮", "上官望舒", "独孤破军", "凌残雪",   "萧长歌",   "叶孤烟", "楚断水"};
    crown(world, kTitle, 0);
    cup() = {.stage = kFirstRounds, .round = kFirstRound, .next = unixTime() + 2 * kRest};
    for (size_t i = 0; i < std::size(kNames); ++i)
        cup().all.push_back(
            {0, world.newId(), kNames[i], kServers[i % std::size(kServers)], 2000 - int(i) * 40 + int(i * 7 % 5)});
    sort();
}

/// Two of the first three rounds are for a ready hero; in the last ones his rivals grow stronger.
int strengthOf() {
    return cup().stage == kFirstRounds ? (cup().round == kFirstRound + 1 ? 260 : 45)
                                       : 40 + (cup().stage - kSixteen) * 8;
}

void finish(World& world, Player& p, const p_duel_rank& rival, Result result) {
    const bool won = result != Lost;
    cup().won[p.id] = won;
    gainScore(p, kMerit, won ? rules().winScore : rules().loseScore);
    world.gainExp(p, won ? rules().winExp : rules().loseExp);
    if (p_duel_rank* own = entryOf(cup().all, p.id); own && cup().stage == kFirstRounds)
        own->score += won ? rules().winScore : rules().loseScore;
    p.send(m_cross_1v1_result_toc{
        .type = result, .state = cup().stage, .server_name = rival.server_name, .role_name = rival.role_name});
}

/// Whose line was cut goes on as long as the duel lasts.
void announceRival(Instance& here, Player& p) {
    const Rival& rival = cup().rivals[p.id];
    const bool isBack = !Fighters::of(p);
    if (isBack) Fighters::enlist(p, {.camp = rival.camp, .home = p.tile, .rises = 0});
    Dungeons::tellEnd(p, here.secondsLeft());
    p.send(m_cross_1v1_pk_info_toc{.role_list = {{kHome, p.name}, {rival.who.server_name, rival.who.role_name}}});
    if (isBack) return;
    p.send(m_cross_1v1_notify_toc{.type = 2, .time = unixTime() + kReady});
    for (Player* other : here.players())
        if (!other->account) other->nextThought = now() + kReady;
}
Instance::Plan ring() {
    return {.name = kDuelName,
            .map = cup().stage == kFirstRounds ? rules().primaryPkMapID : rules().promotePkMapID,
            .at = placeOf(rules().born1),
            .seconds = kDuel + kReady,
            .stay = 4,
            .onArrive = announceRival};
}

/// Two heroes of this server stand in one ring.
void meet(World& world, Player& one, Player& two) {
    Instance::Plan plan = ring();
    plan.onEnd = [&world](Instance& i, Player& hero, bool) {
        const auto& here = i.players();
        const auto other = std::ranges::find_if(here, [&](const Player* p) { return p != &hero; });
        const auto lifeOf = [](const Player& p) { return double(p.hp) / double(std::max<int64_t>(1, p.maxHp)); };
        const bool won = other == here.end() || lifeOf(hero) > lifeOf(**other) ||
                         (lifeOf(hero) == lifeOf(**other) && hero.id < (*other)->id);
        finish(world, hero, {.role_name = other == here.end() ? "" : (*other)->name, .server_name = kHome},
               won ? Won : Lost);
    };
    Instance* i = Instance::open(world, {&one, &two}, plan);
    if (!i) return;
    const Tile across = placeOf(rules().born2);
    two.tile = i->map().way.getValidNodeByPos(across.x, across.y, 8).value_or(across);
    Fighters::enlist(one, {.camp = 1, .home = one.tile, .rises = 0});
    Fighters::enlist(two, {.camp = 2, .home = two.tile, .rises = 0});
    cup().rivals[one.id] = {{.role_name = two.name, .server_name = kHome}, 1};
    cup().rivals[two.id] = {{.role_name = one.name, .server_name = kHome}, 2};
}

void duel(World& world, Player& p, const p_duel_rank& rival) {
    Instance::Plan plan = ring();
    plan.onEnd = [&world, rival](Instance& i, Player& hero, bool won) {
        if (!i.secondsLeft() && !hero.isDead())  // time is up: who has more left
            for (const Player* other : i.players())
                if (!other->session) won = other->isDead() || hero.hp * other->maxHp > other->hp * hero.maxHp;
        finish(world, hero, rival, won ? Won : Lost);
    };
    Instance* i = Instance::open(world, {&p}, plan);
    if (!i) return;
    Fighters::enlist(p, {.camp = 1, .home = plan.at, .rises = 0});
    Player& other = Fighters::call(world, i->map(),
                                   {.camp = 2,
                                    .home = placeOf(rules().born2),
                                    .rises = 0,
                                    .strength = strengthOf(),
                                    .server = rival.server_name,
                                    .name = rival.role_name},
                                   p);
    other.nextThought = now() + kDuel;
    cup().rivals[p.id] = {rival, 1};
}

/// Everybody in the last rounds meets his neighbour; among strangers the better one goes on.
const p_duel_rank* neighbourOf(int64_t role) {
    const auto& left = cup().left;
    for (size_t i = 0; i < left.size(); ++i)
        if (left[i].role_id == role) return (i ^ 1) < left.size() ? &left[i ^ 1] : nullptr;
    return nullptr;
}
bool isHero(World& world, const p_duel_rank& who) { return world.accounts.ofRole(who.role_id); }
void beginRound(World& world) {
    cup().next = 0;
    cup().won.clear();
    const auto here = heroes(world);
    std::set<const Player*> met;
    for (Player* p : here) {
        const bool isFirst = cup().stage == kFirstRounds;
        if ((!isFirst && !entryOf(cup().left, p->id)) || met.contains(p)) continue;
        const p_duel_rank* rival = isFirst ? &cup().all[size_t(world.random(0, 15))] : neighbourOf(p->id);
        if (isFirst && rival->role_id == p->id) rival = &cup().all[16];
        Player* hero = !isFirst && rival ? world.player(rival->role_id) : nullptr;
        if (hero && std::ranges::count(here, hero)) met.insert(hero), meet(world, *p, *hero);
        else if (rival && (isFirst || !isHero(world, *rival))) duel(world, *p, p_duel_rank(*rival));
        else finish(world, *p, {}, NobodyCame);
    }
}

void keepRound() {
    auto& b = cup().bracket;
    std::vector<p_duel_rank>* const rounds[] = {&b.promote_one, &b.promote_twe, &b.promote_four, &b.promote_eight,
                                                &b.promote_sixteen};
    for (int i = 0; i < 5; ++i)
        if (cup().left.size() == size_t(1) << i) *rounds[i] = cup().left;
}
void endRound(World& world) {
    Cup& c = cup();
    if (c.stage == kFirstRounds) {
        sort();
        if (c.round < rules().primaryNum) ++c.round;
        else {
            c.stage = kSixteen, c.left = {c.all.begin(), c.all.begin() + 16};
            world.tell(m_broadcast_show_off_toc{.template_ = rules().promoteStartShowoff});
        }
    } else {
        std::vector<p_duel_rank> next;
        for (size_t i = 0; i + 1 < c.left.size(); i += 2) {
            const auto won = [&](const p_duel_rank& who) { return c.won.contains(who.role_id) && c.won[who.role_id]; };
            const bool second = won(c.left[i + 1]) || (isHero(world, c.left[i]) && !won(c.left[i]));
            p_duel_rank &winner = c.left[i + second], &loser = c.left[i + !second];
            if (const Player* p = world.player(loser.role_id)) p->send(m_cross_1v1_promote_lose_toc{.type = c.stage});
            c.out.insert(c.out.begin(), loser);
            next.push_back(winner);
            next.back().rank_id = int(next.size());
        }
        c.left = std::move(next);
        c.stage = c.left.size() == 2 ? kFinal : c.stage + 1;
    }
    keepRound();
    if (c.left.size() == 1) {
        world.tell(m_broadcast_show_off_toc{.template_ = rules().promoteEndShowoff});
        return Event::end(world, kEvent);
    }
    c.next = unixTime() + kRest;
    for (Player* p : heroes(world)) tellPlace(*p), tellNext(*p);
}

void conclude(World& world) {
    Cup& c = cup();
    if (c.left.empty()) c.left = {c.all.begin(), c.all.begin() + std::min<long>(16, long(c.all.size()))};
    c.left.insert(c.left.end(), c.out.begin(), c.out.end());
    const auto& first = c.left.front();
    crown(world, kTitle, first.role_id);
    world.tell(
        m_broadcast_show_off_toc{.template_ = kWinner, .params = {first.role_name, std::to_string(first.role_id)}});
    best(world).clear();
    for (const auto& who : c.left) best(world).push_back({who.server_name, who.role_name});
    const auto write = [&world](const std::string& to, const char* text, int rank) {
        writeLetter(world, to, "跨服英雄会", text, gameconfig::cross1V1Reward[rank]->reward);
    };
    for (const auto& who : c.all) {
        const auto place = std::ranges::find(c.left, who.role_id, &p_duel_rank::role_id) - c.left.begin();
        const int rank = std::min(int(place), 16) + 1;
        Player* p = world.player(who.role_id);
        if (p && prize(*p).rank && !prize(*p).isRewarded)
            write(who.role_name, "您上一届的奖励尚未领取，已随信送达。", prize(*p).rank);
        if (p) prize(*p) = {.rank = rank <= 16 ? rank : 0};
        if (rank > 16) write(who.role_name, "感谢您参加跨服英雄会，参与奖已随信送达。", rank);
        else if (!p) write(who.role_name, "您在跨服英雄会中名列前茅，奖励已随信送达。", rank);  // he has left
    }
    for (const auto& p : world.players)  // also who still fights, or is on his way out of the last ring
        if (p->session && p->map && rules().waitMapID <= p->map->id && p->map->id <= rules().promotePkMapID)
            p->whenThere([who = p.get()] { who->send(m_cross_1v1_state_toc{.type = kOver}); });
    const auto bracket = c.bracket;
    c = {.bracket = bracket};
}

void everySecond(World& world) {
    if (!cup().stage) return;
    if (std::ranges::any_of(world.instances, [](auto& i) { return i->plan().name == kDuelName; })) return;
    if (!cup().next) endRound(world);
    else if (unixTime() >= cup().next) beginRound(world);
}

}  // namespace

CONTEST(tournament, 300, kEvent) { begins ? begin(world) : conclude(world); }

FAMILY(tournament) {
    Event::everySecond().push_back(everySecond);
    Fighters::onFall().push_back([&world](Player& fallen, Player*) {
        Instance* i = Instance::of(world, fallen);
        if (i && i->plan().name == kDuelName) i->end(!fallen.session);
    });
    CrossMaps::door(rules().waitMapID, rules().promotePkMapID, [](World& w, Player& p) {
        if (std::string why = CrossMaps::refusal(w, p, kEvent); !why.empty()) return why;
        CrossMaps::take(w, p, rules().waitMapID, kArrival);
        if (!entryOf(cup().all, p.id) && cup().stage == kFirstRounds)
            cup().all.push_back({0, p.id, p.name, kHome, 1700}), sort();
        Event::join(w, p, kEvent);
        return std::string();
    });
    world.onArrive.push_back([](Player& p) {
        if (p.map->id == rules().waitMapID && cup().stage) tellPlace(p), tellNext(p);
    });
    requests.on<m_cross_1v1_rank_tos>([](Player& p, const m_cross_1v1_rank_tos& m) {
        if (m.type == 1) p.send(m_cross_1v1_rank_toc{.type = 1, .rank = cup().all});
        else tellPlace(p);
    });
    requests.on<m_cross_1v1_rank_promote_tos>(
        [](Player& p, const m_cross_1v1_rank_promote_tos&) { p.send(cup().bracket); });
    requests.on<m_cross_1v1_notify_tos>([](Player& p, const m_cross_1v1_notify_tos&) { tellNext(p); });
    requests.on<m_cross_1v1_state_tos>([](Player& p, const m_cross_1v1_state_tos&) { tellNext(p); });
    requests.on<m_cross_1v1_reward_info_tos>([&world](Player& p, const m_cross_1v1_reward_info_tos&) {
        p.send(m_cross_1v1_reward_info_toc{
            .rank = prize(p).rank, .is_rewarded = prize(p).isRewarded, .rank_four = best(world)});
    });
    requests.on<m_cross_1v1_reward_tos>([&world](Player& p, const m_cross_1v1_reward_tos&) {
        const auto* row = gameconfig::cross1V1Reward[prize(p).rank];
        if (!row || std::exchange(prize(p).isRewarded, true))
            return p.send(m_cross_1v1_reward_toc{.err_code = Refusal::NothingToFetch});
        world.give(p, row->reward);
        p.send(m_cross_1v1_reward_toc{});
    });
}
