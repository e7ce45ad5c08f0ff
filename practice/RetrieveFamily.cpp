// What was missed on the last days can be bought back. Who comes to the hall for the first time was away for three days.
#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/retrieve.h"
#include "gameconfig/sendNpcExp.h"
#include "gameconfig/starMission.h"
#include "gameconfig/tdFb.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/findBack.h"

namespace {

// Six ended days may be kept and no more, since requests name a day by its weekday: within six
// days in a row no weekday comes twice.
constexpr int kDays = 6;  // before today

struct Missed {
    std::map<int64_t, std::map<int, int>> days;  // runs that are left, by kind
    int64_t looked = 0;                          // the last day that was counted
};
const Kept<Missed> missed{"missed"};

int weekdayOf(int64_t day) { return int((day + 3) % 7) + 1; }  // the first of all days was a Thursday

/// Runs a day, the deed that counts as one, and who may go there.
struct Run {
    int aDay;
    std::string deed;
    int level, grade = 0;
};
// The deed has to be spelt as it is counted, for instance "dungeon 123" for map 123. A dungeon
// without a row gets 0 runs a day, so none can be left over; a map without rules asks for level
// 999.
Run runOf(const retrieveRow& row) {
    if (row.type == 1) return {3, "escort", 73};
    if (row.type == 2) return {10, "errand", 73};
    const auto* dungeon = gameconfig::everyDayFBVO[row.mapId];
    const auto* rules = gameconfig::mapServerVO[row.mapId];
    return {dungeon ? dungeon->freeNum : 0, "dungeon " + std::to_string(row.mapId), rules ? rules->enter_level : 999,
            rules ? rules->enter_reincarnation : 0};
}

/// Every day that has ended since he was last here.
void look(World& world, Player& p) {
    Missed& m = missed(p);
    const int64_t day = today();
    constexpr int kAway = 3;
    // Starts with the day of the last look itself, which had not ended then. A second look on the
    // same day has nothing to go through, so runs already bought do not come back. After ten days
    // away the last six are counted.
    const int64_t from = m.looked ? std::max(m.looked, day - kDays) : day - kAway;
    for (int64_t d = from; d < day; ++d)
        for (const auto& row : gameconfig::retrieve.rows()) {
            const Run run = runOf(row);
            // Takes the server's day back to day d: on server day 5, three days ago was day 2, so
            // a row with opendays 3 is passed over. The 1 shuts out days that come to 0 or less,
            // and merged worlds skip the test.
            const bool wasOpen = world.isMerged() || world.serverDay() - (day - d) >= std::max(1, row.opendays);
            if (!wasOpen || p.account->role.attr.grade < run.grade) continue;
            // The difference leaves the runs of day d alone: counts of 5 and 4 make 1 done, and of
            // 3 a day 2 are left. Level and grade are those he has now, not those of that day.
            const int64_t done = world.counted(p, run.deed, d) - world.counted(p, run.deed, d + 1);
            if (p.level >= run.level && done < run.aDay) m.days[d][row.type] = run.aDay - int(done);
        }
    m.looked = day;
    std::erase_if(m.days, [&](const auto& entry) { return entry.first < day - kDays; });
}

void tell(World& world, Player& p) {
    look(world, p);
    m_retrieve_info_toc reply;
    for (const auto& [day, runs] : missed(p).days) {
        p_retrieve_day list{.week = weekdayOf(day)};
        for (const auto& [type, left] : runs) list.list.push_back({.id = type, .type = type, .remain_times = left});
        reply.list.push_back(list);
    }
    p.send(reply);
}

// Gives the live map, so the handlers below change what is kept. They do not look again: what can
// be bought is what the last look left.
std::map<int, int>* dayOf(Player& p, int week) {
    for (auto& [day, runs] : missed(p).days)
        if (weekdayOf(day) == week) return &runs;
    return nullptr;
}

enum Choice { Coins = 1, Once, Threefold };
// 0 means that it is paid; anything else goes back to the client as the error code.
int pay(World& world, Player& p, int choice, int64_t coins, int64_t once, int64_t threefold) {
    if (choice == Coins) return world.pay(p, Money::BoundSilver, coins);
    return world.pay(p, Money::AnyGold, choice == Threefold ? threefold : once);
}
/// What a run brings, as the hall shows it.
struct Worth {
    int64_t exp = 0;
    int item = 0;
    int64_t count = 0;
};
Worth worthOf(const Player& p, const retrieveRow& row) {
    enum Source { Escort = 1, Errand, Altar };
    constexpr int64_t kAltar = 20000000;
    if (row.cfgType == Escort) {
        const auto& rows = gameconfig::sendNpcExp.rows();
        // The level is held between the first and the last row, because the row found is used
        // without a check.
        const auto& pay = *gameconfig::sendNpcExp[std::clamp<int>(p.level, rows.front().level, rows.back().level)];
        return {pay.m5exp, pay.reward, pay.num};
    }
    if (row.cfgType == Errand) {
        const auto& best = gameconfig::starMission.rows().back();
        return {best.exp, best.reward, best.num};
    }
    if (const auto* altar = gameconfig::tdFb[row.mapId]; altar && row.cfgType == Altar)
        return {kAltar, altar->reward_item, altar->reward_num};
    const auto* dungeon = gameconfig::everyDayFBVO[row.mapId];
    return dungeon ? Worth{dungeon->award_exp, dungeon->award_item, dungeon->award_itemNum} : Worth{};
}
void give(World& world, Player& p, const retrieveRow& row, int choice, int runs) {
    const int percent = choice == Coins ? row.silverMulti : choice == Threefold ? row.goldMulti2 : row.goldMulti;
    const Worth worth = worthOf(p, row);
    // Multiplied before it is divided, so that fractions are cut off just once: 1000 exp for 3
    // runs at 50 percent are 1500. Of an item at least one is given, as 1 piece at 50 percent
    // would come to 0.
    world.gainExp(p, worth.exp * runs * percent / 100);
    if (worth.count) world.give(p, worth.item, std::max<int64_t>(1, worth.count * runs * percent / 100), true);
}

}  // namespace

FAMILY(retrieve) {
    requests.on<m_retrieve_info_tos>([&world](Player& p, const m_retrieve_info_tos&) { tell(world, p); });
    requests.on<m_retrieve_reward_tos>([&world](Player& p, const m_retrieve_reward_tos& m) {
        m_retrieve_reward_toc reply{.week = m.week, .type = m.type, .id = m.id, .num = m.num};
        const auto* row = gameconfig::retrieve[m.type];
        auto* day = dayOf(p, m.week);
        const bool isLeft = row && day && day->contains(m.type) && m.num > 0 && m.num <= day->at(m.type) &&
                            m.buy_type >= Coins && m.buy_type <= Threefold;
        // The row is read for the price only when isLeft holds, which includes that it exists. The
        // casts come before the products, so these are reckoned in 64 bits.
        reply.err_code = !isLeft ? int(Refusal::NothingToFetch)
                                 : pay(world, p, m.buy_type, int64_t(row->silver) * m.num, int64_t(row->gold) * m.num,
                                       int64_t(row->gold2) * m.num);
        if (!reply.err_code) {
            if (((*day)[m.type] -= m.num) == 0) day->erase(m.type);
            give(world, p, *row, m.buy_type, m.num);
        }
        p.send(reply);
    });
    requests.on<m_retrieve_all_tos>([&world](Player& p, const m_retrieve_all_tos& m) {
        m_retrieve_all_toc reply{.week = m.week};
        auto* day = dayOf(p, m.week);
        const bool isLeft = day && !day->empty() && m.buy_type >= Coins && m.buy_type <= Threefold;
        int64_t coins = 0, once = 0, threefold = 0;
        if (isLeft)
            for (const auto& [type, runs] : *day) {
                const auto& row = *gameconfig::retrieve[type];
                coins += int64_t(row.silver) * runs, once += int64_t(row.gold) * runs,
                    threefold += int64_t(row.gold2) * runs;
            }
        reply.err_code = isLeft ? pay(world, p, m.buy_type, coins, once, threefold) : int(Refusal::NothingToFetch);
        // The day is emptied before anything is handed out, and the loop walks over the old
        // content that exchange returns. One payment covers it all: 2 runs at 100 and 3 at 50 cost
        // 350.
        if (!reply.err_code)
            for (const auto& [type, runs] : std::exchange(*day, {}))
                give(world, p, *gameconfig::retrieve[type], m.buy_type, runs);
        p.send(reply);
    });
}
