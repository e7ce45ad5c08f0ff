/*
 * Pays experience for standing in the city and pills for time spent outside the game. A tick each
 * second adds to a pile kept for the player, within a daily allowance of seconds and a highest
 * sum; a request then turns the pile into experience once, or twice or threefold for gold.
 * Quitting notes the time, and the next entry turns the absence into gifts that wait until he
 * fetches them. Arrivals on certain maps are also counted as an event of the day.
 */
#include "gameconfig/guaji.h"
#include "gameconfig/levelVO.h"
#include "practice/Events.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/guaji.h"

namespace {
constexpr int kADay = 4 * 3600, kFaster = 10, kStep = 6;

struct Rest {
    int64_t exp = 0;
};
const Kept<Rest> rests{"rest"};
struct Used {
    int seconds = 0;
};
const KeptToday<Used> useds{"rested"};

/// A client that has asked counts on at the usual pace: what he looks at is what he gets, at the price that he reads.
std::map<int64_t, int64_t> looks;  // until when, by player
constexpr int kLook = 60;

void rest(Player& p) {
    const auto* level = gameconfig::levelVO[p.level];
    const int64_t most = gameconfig::guaji[1]->max_exp;
    int64_t& exp = rests(p).exp;
    if (!p.account || !p.session || !p.map || p.map->id != kCity || !level) return;
    // Seconds are used up only while the pile has room, and each sixth one pays. With 50 exp for
    // his level that step adds 500, or 50 within a minute of his last look. The cut below keeps
    // the last step from passing max_exp.
    if (useds(p).seconds >= kADay || exp >= most || ++useds(p).seconds % kStep) return;
    const int pace = unixTime() < looks[p.id] ? 1 : kFaster;
    exp = std::min(most, exp + int64_t(level->onlinePracticeExp) * pace);
}
/// Who rests outside the game finds a pill for each hour; here a minute counts as one.
struct Gone {
    int64_t since = 0;  // 0: he is here
    int seconds = 0, gifts = 0;
};
const Kept<Gone> gones{"rested outside"};
constexpr int kHour = 60, kMostGifts = 8, kPill = 22800102;
void comeBack(Player& p) {
    Gone& gone = gones(p);
    const int64_t since = std::exchange(gone.since, 0);
    const int64_t seconds = since ? std::max<int64_t>(0, unixTime() - since) : 0;
    if (seconds >= kHour) {
        gone.gifts = int(std::min<int64_t>(kMostGifts, gone.gifts + seconds / kHour));
        // Ninety seconds away make 90 / 60 = 1 gift and 90 * 60 = 5400 seconds to show. Both add
        // to what he left unfetched, up to eight gifts. Cutting the absence to 3600 before the
        // cast keeps long ones within int.
        gone.seconds = std::min<int>(kMostGifts * 3600, gone.seconds + int(std::min<int64_t>(seconds, 3600)) * 60);
    }
    if (gone.gifts) p.send(m_lixianguaji_info_toc{.time = gone.seconds, .giftnum = gone.gifts});
}

void tell(Player& p) { p.send(m_guaji_info_toc{.time = useds(p).seconds, .exp = rests(p).exp}); }
}  // namespace

FAMILY(guaji) {
    world.onArrive.push_back([&world](Player& p) {
        constexpr int kQuietPlaces = 33, kFirst = 61001, kLast = 61999;
        const bool isNew = !world.counted(p, "event " + std::to_string(kQuietPlaces), today());
        if (p.account && p.map->id >= kFirst && p.map->id <= kLast && isNew) world.countKind(p, "event", kQuietPlaces);
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) rest(*p);
    });
    world.onQuit.push_back([](Player& p) {
        if (p.account) gones(p).since = unixTime();
    });
    world.onEnter.push_back([](Player& p) {
        if (p.account) comeBack(p);
    });
    requests.on<m_lixianguaji_fetch_tos>([&world](Player& p, const m_lixianguaji_fetch_tos&) {
        Gone& gone = gones(p);
        if (!gone.gifts) return p.send(m_lixianguaji_fetch_toc{.err_code = Refusal::NothingToFetch});
        world.give(p, kPill, gone.gifts, true);
        gone = {};
        p.send(m_lixianguaji_fetch_toc{});
    });
    requests.on<m_guaji_info_tos>([](Player& p, const m_guaji_info_tos&) {
        looks[p.id] = unixTime() + kLook;
        tell(p);
    });
    requests.on<m_guaji_fetch_tos>([&world](Player& p, const m_guaji_fetch_tos& m) {
        const guajiRow& rule = *gameconfig::guaji[1];
        if (m.type < 0 || m.type > 2) return p.send(m_guaji_fetch_toc{.reason_code = 1});  // once, twice or threefold
        // Rounded up, so a begun unit costs a whole one: 1001 exp at 1000 per unit are 2 units.
        const int64_t exp = rests(p).exp, units = (exp + rule.perExp - 1) / rule.perExp;
        const int64_t price = units * (m.type == 1 ? rule.fee_rate2 : m.type == 2 ? rule.fee_rate3 : 0);
        if (const int missing = world.pay(p, Money::AnyGold, price))
            return p.send(m_guaji_fetch_toc{.reason_code = missing});
        world.gainExp(p, exp * (m.type + 1));
        rests(p).exp = 0;
        p.send(m_guaji_fetch_toc{});
    });
}
