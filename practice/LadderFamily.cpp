// The ladder: likenesses of the leaderboards' heroes, of whom one is a little weaker than the player, one his equal, two
// stronger.
#include <algorithm>

#include "gameconfig/cross_rankmatch.h"
#include "gameconfig/cross_rankmatch_dan.h"
#include "gameconfig/cross_rankmatch_reward.h"
#include "practice/Calendar.h"
#include "practice/Fighters.h"
#include "practice/Growth.h"
#include "practice/Instance.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "proto/crossrank.h"
#include "proto/role.h"

namespace {

// Also the mark by which the callbacks below tell a ladder fight from other instances.
constexpr const char* kFight = "ladder";
constexpr int kMap = 300010, kSeconds = 60, kLeaders = 40, kSeasonDays = 28;
constexpr Tile kArrival{14, 16};
// One entry for each opponent offered, from the weakest to the strongest. `power` only makes the
// figure shown, so 92 turns a player's 10000 into 9200; `strength` is what the opponent is given
// in the fight.
struct {
    int power, strength;
} constexpr kMirrors[] = {{92, 40}, {100, 55}, {118, 75}, {135, 260}};  // in hundredths

// Stored by the order of its fields, so new ones belong at the end. A season of 0 means that he
// has not met the ladder yet.
struct Climber {
    int season = 0;
    int stars = 7;  // of all tiers below and his own: two are missing to the second tier
    int won = 0, fought = 0;
    std::vector<p_ladder_log> log;
    std::vector<p_ladder_mirror> mirrors;
    // Unix time from which tellMirrors draws a new list. The default 0 lies in the past, so the
    // first look draws one.
    int64_t changesAt = 0;
    int bought = 0;  // further choices of whom to meet; no midnight takes them
};
const Kept<Climber> climber{"ladder"};
// Counts what was used up today; the limits come from rules().
struct Day {
    int fights = 0, refreshes = 0;
};
const KeptToday<Day> day{"ladder today"};
struct Age {
    int number = 3;
    int64_t began = 0;
};
const Kept<Age> seasons{"season of the ladder"};
// An entry means that a fight is still without a result: challenge puts it in, and endFight takes
// it out. It lives in memory only and does not outlast a restart.
std::map<int64_t, p_ladder_mirror>& foes() {  // whom each one fights, until he has his result
    static std::map<int64_t, p_ladder_mirror> all;
    return all;
}

const cross_rankmatchRow& rules() { return *gameconfig::cross_rankmatch[1]; }
// Takes the last row whose threshold is reached, which needs the rows in rising order of
// have_star. If the thresholds were 0, 9 and 18, 10 stars would give the row of 9. At least one
// row must fit, since the result is dereferenced.
const cross_rankmatch_danRow& tierOf(int stars) {
    const cross_rankmatch_danRow* tier = nullptr;
    for (const auto& row : gameconfig::cross_rankmatch_dan.rows())
        if (row.have_star <= stars) tier = &row;
    return *tier;
}
/// One follows the other, at midnight.
Age& season(World& world) {
    // Seasons move on only when somebody asks. The loop makes up for as many as have passed
    // meanwhile, and each start stays a multiple of 28 days after the first.
    constexpr int64_t kDay = 86400;
    Age& now = seasons(world);
    // The very first season is set to have begun ten days before today's midnight, so today is its
    // eleventh day of 28.
    if (!now.began) now.began = nextMidnight() - 11 * kDay;
    while (unixTime() >= now.began + kSeasonDays * kDay) now.began += kSeasonDays * kDay, ++now.number;
    return now;
}

// Draws a new list of opponents and starts the time until the next draw, whether a player asked
// for it or the old list ran out.
void giveMirrors(World& world, Player& p) {
    Climber& c = climber(p);
    c.mirrors.clear();
    c.changesAt = unixTime() + rules().refresh_mirror;
    // The leaders taken are from, from + 2, from + 4 and from + 6. Starting at 32 at the latest,
    // that ends at 38, still within the 40.
    const int from = world.random(1, kLeaders - 8);
    for (int i = 0; i < int(std::size(kMirrors)); ++i) {
        m_role2_getroleattr_toc who;
        if (!describeLeader(from + 2 * i, who)) continue;
        // The tiers shown lie three stars below, level, three and six above: with 7 stars those of
        // 4, 7, 10 and 13. Below zero there would be no tier to find.
        const auto& tier = tierOf(std::max(0, c.stars + (i - 1) * 3));
        c.mirrors.push_back({.role_id = from + 2 * i,
                             .role_name = who.role_base.role_name,
                             .server_name = i % 2 ? "江南一区" : "练习二区",
                             .category = who.role_info.category,
                             .power = int64_t(p.account->role.fight.combat_power) * kMirrors[i].power / 100,
                             .dan = tier.dan,
                             .dan_level = tier.dan_level});
    }
}
// The free part stops at zero, so it can't eat into the choices he has paid for.
int choicesOf(Player& p) { return std::max(0, rules().refresh - day(p).refreshes) + climber(p).bought; }
void tellMirrors(World& world, Player& p) {
    // The list is renewed before the answer is put together, so the time and the mirrors sent
    // belong to each other.
    if (unixTime() >= climber(p).changesAt) giveMirrors(world, p);
    p.send(m_cross_rankmatch_mirror_info_toc{.free_mirror_num = choicesOf(p),
                                             .free_challenge_num = rules().challenge - day(p).fights,
                                             .auto_refresh_now = climber(p).changesAt,
                                             .mirror_list = climber(p).mirrors});
}
// The client wants the stars within the tier, so those needed to reach it are taken off the total.
void tellTier(Player& p) {
    const auto& tier = tierOf(climber(p).stars);
    p.send(m_cross_rankmatch_info_toc{
        .dan = tier.dan, .dan_level = tier.dan_level, .star_num = climber(p).stars - tier.have_star});
}

// Any category other than 2 and 3 gets the first list.
const std::vector<Reward>& shareOf(const Player& p, const cross_rankmatch_rewardRow& row) {
    return p.category == 3 ? row.reward3 : p.category == 2 ? row.reward2 : row.reward1;
}

/// A season that ended since he was told last: its reward, and the tier with which he goes on.
void beginSeason(World& world, Player& p) {
    Climber& c = climber(p);
    // The new number is noted at once, so a second call in the same season finds nothing to do. A
    // former number of 0 is somebody new, who has no reward coming.
    const int former = std::exchange(c.season, season(world).number);
    if (!former || former == c.season) return;
    const auto& tier = tierOf(c.stars);
    // The letter goes by the tier he ended with, so it has to be written before the stars are
    // reset below.
    writeLetter(world, p.name, "跨服排位赛", "您的段位为" + std::string(tier.dan_name) + "，赛季奖励已随信送达。",
                shareOf(p, *gameconfig::cross_rankmatch_reward(1, tier.dan)));
    // Wins, fights, log and mirrors start from their defaults, while bought choices are carried
    // over. With changesAt back at 0, the next look draws opponents to match his new stars.
    c = {.season = c.season, .stars = gameconfig::cross_rankmatch_dan(tier.new_dan, 1)->have_star, .bought = c.bought};
    p.send(m_cross_rankmatch_cycle_update_toc{.new_dan = tier.new_dan, .new_dan_level = 1});
}

// Settles a fight in one go: stars, reward, log, the player's own revival and the message. It is
// reached from the end of the instance and also from onArrive, when he is found elsewhere with a
// fight still open.
void endFight(World& world, Player& p, bool won) {
    Climber& c = climber(p);
    const auto& before = tierOf(c.stars);
    // The floor is the first level of his dan, so a defeat may cost him a level but not the dan.
    const int lowest = gameconfig::cross_rankmatch_dan(before.dan, 1)->have_star;  // nobody falls out of a tier
    c.stars = won ? c.stars + 1 : std::max(lowest, c.stars - 1);
    // If the next row begins at 9, a win with 8 stars makes 9 and then 10, shown as one star.
    // tierOf returns references into the table, so comparing addresses tells whether the row has
    // changed.
    if (won && &tierOf(c.stars) != &before) ++c.stars;  // the next one begins with a star
    c.won += won, ++c.fought;
    // Row 2 is for a win and row 3 for a defeat; row 1 above is the season's.
    const auto& row = *gameconfig::cross_rankmatch_reward(won ? 2 : 3, 0);
    world.give(p, shareOf(p, row));
    world.gainExp(p, row.exp);
    const auto& tier = tierOf(c.stars);
    const int stars = c.stars - tier.have_star;
    // The opponent is needed for the log, but his entry has to go: as long as it stands, the next
    // arrival outside the ladder would count as another defeat.
    const p_ladder_mirror foe = std::exchange(foes()[p.id], {});
    foes().erase(p.id);
    c.log.insert(c.log.begin(), {won, foe.server_name, foe.role_name, tier.dan, tier.dan_level, stars});
    // The newest fight is in front, so the oldest drops off the end.
    if (int(c.log.size()) > rules().log_max_count) c.log.pop_back();
    // He was enlisted with rises = 0, so a fallen player is brought back here.
    if (p.isDead()) Fighters::rise(p);
    p.send(m_cross_rankmatch_challenge_result_toc{
        .is_win = won, .new_dan = tier.dan, .new_dan_level = tier.dan_level, .new_star_num = stars});
}

/// Whose line was cut finds him still there.
void meet(World& world, Player& p, Instance& i) {
    const auto& mirrors = climber(p).mirrors;
    const p_ladder_mirror& foe = foes()[p.id];
    // His place in the list decides his strength. If the list has been drawn anew since the
    // challenge and he isn't in it, the place equals the list's size, and the min further down
    // keeps the index within kMirrors.
    const auto place = size_t(std::ranges::find(mirrors, foe.role_id, &p_ladder_mirror::role_id) - mirrors.begin());
    // The config keeps this point as a pair, with x in id and y in count.
    const auto at = rules().mirror_point[0];
    Fighters::enlist(p, {.camp = 1, .home = kArrival, .rises = 0});
    // Somebody standing in camp 2 means that the player has come back to a fight under way. He
    // then gets no second opponent and no new wait before the start.
    const bool isThere = !Fighters::standing(i.map(), 2).empty();
    p.send(m_cross_rankmatch_map_enter_toc{.start_attack_time = unixTime() + (isThere ? 0 : rules().setout_second),
                                           .end_attack_time = unixTime() + i.secondsLeft()});
    if (isThere) return;
    Player& mirror = Fighters::call(world, i.map(),
                                    {.camp = 2,
                                     .home = {int(at.id), int(at.count)},
                                     .rises = 0,
                                     .strength = kMirrors[std::min(place, std::size(kMirrors) - 1)].strength,
                                     .server = foe.server_name,
                                     .name = foe.role_name,
                                     .category = foe.category},
                                    p);
    // The opponent holds still for as long as the player was told to wait.
    mirror.nextThought = now() + rules().setout_second;
}

// Returns 0 or the reason for refusing. The attempt is counted only after the instance has been
// opened or carried on, so a failure there costs nothing.
int challenge(World& world, Player& p, int64_t id) {
    auto& mirrors = climber(p).mirrors;
    const auto mirror = std::ranges::find(mirrors, id, &p_ladder_mirror::role_id);
    // Each mirror can be challenged once; after that it takes a new list.
    if (mirror == mirrors.end() || mirror->is_challenge) return Refusal::Failed;
    if (day(p).fights >= rules().challenge) return Refusal::NoEntriesLeft;
    Instance::Plan plan{.name = kFight, .map = kMap, .at = kArrival, .seconds = kSeconds, .stay = 90};
    plan.onArrive = [&world](Instance& i, Player& hero) { meet(world, hero, i); };
    plan.onEnd = [&world](Instance&, Player& hero, bool won) { endFight(world, hero, won); };
    Instance* here = Instance::of(world, p);
    if (here && here->plan().name == kFight && here->isOver()) {  // the next one, without the way home
        // An opponent left from the last fight would look to meet like the new one already in
        // place, and no other would be called.
        Fighters::dismissAll(here->map());
        here->goOn(plan);
    } else if (!Instance::open(world, {&p}, plan)) return Refusal::Failed;
    // A copy, so that a new draw of the list during the fight doesn't change whom he is fighting.
    foes()[p.id] = *mirror;
    mirror->is_challenge = true;
    ++day(p).fights;
    return 0;
}

/// The leaderboards' heroes with those who play among them, also who is away.
std::vector<p_ladder_hero> ranks(World& world, Player& p, bool all) {
    const auto add = [](auto& list, int64_t id, const std::string& name, const char* server, int category, int level,
                        int stars) {
        const auto& tier = tierOf(stars);
        // The rank stays 0 until the list is sorted.
        list.push_back({0, id, name, server, category, tier.dan, tier.dan_level, stars - tier.have_star, level});
    };
    std::vector<p_ladder_hero> list;
    static constexpr const char* kServers[] = {"练习一区", "练习二区", "江南一区"};
    // The full list takes all 40 leaders, the local one each third: 1, 4, 7 and so on up to 40,
    // which makes 14.
    for (int i = 1; i <= kLeaders; i += all ? 1 : 3) {
        m_role2_getroleattr_toc who;
        // The leaders' stars fall with their place, in whole numbers: 98 for the first, 95 for the
        // second, 0 for the fortieth.
        if (describeLeader(i, who))
            add(list, i, who.role_base.role_name, kServers[all ? i % 3 : 0], who.role_info.category,
                who.role_info.level, 100 - 5 * i / 2);
    }
    for (Account* hero : world.accounts.heroes()) {
        const auto& [base, attr] = std::tie(hero->role.base, hero->role.attr);
        // Others appear once they have fought this season. The player who asks is listed in any
        // case, so he can find himself.
        if (base.role_id == p.id || climber(*hero).fought)
            add(list, base.role_id, base.role_name, kServers[0], attr.category, attr.level, climber(*hero).stars);
    }
    // Highest first by dan, level and stars. The sort is stable, so at a tie the leaders, who were
    // added first, stay ahead of the players.
    std::ranges::stable_sort(list, std::ranges::greater(),
                             [](auto& h) { return std::tuple(h.dan, h.dan_level, h.star_num); });
    for (size_t i = 0; i < list.size(); ++i) list[i].rank_index = int(i) + 1;
    return list;
}

}  // namespace

FAMILY(ladder) {
    // Both moments are needed: whoever is online at midnight learns of a new season then, the
    // others when they next enter.
    for (auto* moment : {&world.onEnter, &world.onDay})
        moment->push_back([&world](Player& p) { beginSeason(world, p); });
    otherSeasons["ladder"] = [](World& w) {
        // Ends the running season early: the next number, begun now. Players without a session are
        // left out here and catch up on entering, because their stored number differs.
        season(w) = {season(w).number + 1, unixTime()};
        for (auto& p : w.players)
            if (p->session) beginSeason(w, *p);
    };
    world.onArrive.push_back([&world](Player& p) {  // who runs away has lost, and who comes back too late
        const Instance* i = Instance::of(world, p);
        // A fight without a result while he stands outside a ladder instance is closed as a
        // defeat. Back in the instance, he goes on fighting.
        if (foes().contains(p.id) && (!i || i->plan().name != kFight)) endFight(world, p, false);
    });
    Fighters::onFall().push_back([&world](Player& fallen, Player*) {
        Instance* i = Instance::of(world, fallen);
        if (i && i->plan().name == kFight) i->end(!fallen.session);
    });
    requests.on<m_cross_rankmatch_info_tos>([](Player& p, const auto&) { tellTier(p); });
    requests.on<m_cross_rankmatch_cycle_info_tos>([&world](Player& p, const auto&) {
        const Age& now = season(world);
        p.send(m_cross_rankmatch_cycle_info_toc{.cycle_no = now.number,
                                                .win_num = climber(p).won,
                                                .total_num = climber(p).fought,
                                                .start_time = now.began,
                                                .end_time = now.began + kSeasonDays * 86400});
    });
    requests.on<m_cross_rankmatch_cross_rank_tos>(
        [&world](Player& p, const auto&) { p.send(m_cross_rankmatch_cross_rank_toc{ranks(world, p, true)}); });
    requests.on<m_cross_rankmatch_local_rank_tos>(
        [&world](Player& p, const auto&) { p.send(m_cross_rankmatch_local_rank_toc{ranks(world, p, false)}); });
    requests.on<m_cross_rankmatch_mirror_info_tos>([&world](Player& p, const auto&) { tellMirrors(world, p); });
    requests.on<m_cross_rankmatch_refresh_mirror_tos>([&world](Player& p, const auto&) {
        // Once this is passed and the free choices are used up, at least one bought choice must be
        // left, so the subtraction below can't go under zero.
        if (choicesOf(p) <= 0) return p.send(m_cross_rankmatch_refresh_mirror_toc{.err_code = Refusal::NoEntriesLeft});
        if (day(p).refreshes < rules().refresh) ++day(p).refreshes;  // the free ones first
        else --climber(p).bought;
        // This also sets changesAt anew, so tellMirrors sends this list.
        giveMirrors(world, p);
        p.send(m_cross_rankmatch_refresh_mirror_toc{});
        tellMirrors(world, p);
    });
    requests.on<m_cross_rankmatch_buy_refresh_num_tos>(
        [&world](Player& p, const m_cross_rankmatch_buy_refresh_num_tos& m) {
            // Numbers below 1 are refused before paying, since a negative one would make the price
            // negative. The price is multiplied in 64 bits, so a large order doesn't overflow an
            // int.
            const int missing =
                m.buy_num < 1 ? Refusal::Failed : world.pay(p, Money::Gold, int64_t(rules().refresh_gold) * m.buy_num);
            if (missing) return p.send(m_cross_rankmatch_buy_refresh_num_toc{.err_code = missing});
            // Reached only when pay returned 0, so choices are added after the gold has been
            // taken.
            climber(p).bought += m.buy_num;
            p.send(m_cross_rankmatch_buy_refresh_num_toc{.buy_num = m.buy_num});
        });
    requests.on<m_cross_rankmatch_challenge_tos>([&world](Player& p, const m_cross_rankmatch_challenge_tos& m) {
        p.send(m_cross_rankmatch_challenge_toc{.err_code = challenge(world, p, m.mirror_role_id)});
    });
    requests.on<m_cross_rankmatch_challenge_log_tos>(
        [](Player& p, const auto&) { p.send(m_cross_rankmatch_challenge_log_toc{climber(p).log}); });
}
