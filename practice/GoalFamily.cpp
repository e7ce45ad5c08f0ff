// Goals of a server's first weeks: two windows, one family of messages.
#include <algorithm>

#include "gameconfig/goal_activity.h"
#include "gameconfig/rebate_activity.h"
#include "practice/Campaign.h"
#include "practice/Events.h"
#include "practice/Guilds.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/goalact.h"

namespace {

constexpr int kSevenDaysIcon = 61, kRebateIcon = 62, kPlaces = 20;
// These numbers are the types in the tables and in the messages. All of the first event lie below
// RebateRecharge and all of the second from there on; page and the choice of the campaign rest on
// that border.
enum SevenDays { Rebirth = 1, Power, Bosses, Recharge, City, Shop };
enum Rebate { RebateRecharge = 11, Bounties, RebateRebirth, RebateCity };

/// What the city asks for, by the row of the table.
constexpr const char kJoined[] = "join guild";
// The first row of the table takes the first deed, and rows beyond the end take the last one.
constexpr const char* kCity[] = {"escort", kJoined, "dungeon", "strengthen", "event"};
constexpr const char* kRebateCity[] = {kJoined, "event", "event"};

// Builds one page of either event. The goals are a function, because rewards depend on the
// player's class and progress on his own deeds, so they are worked out anew for whoever asks.
Campaign::Page page(World& world, int type, const char* counter) {
    Campaign::Page page{.type = type, .counter = counter};
    page.goals = [&world, type](Player& p) {
        std::vector<Campaign::Goal> goals;
        const auto add = [&](const auto& rows, std::span<const char* const> city, const char* season) {
            for (const auto* row : rows) {
                goals.push_back(
                    {row->id, row->reward_condition.back(), Campaign::rewardsOf(*row, p.account->role.attr.category)});
                // Only the city pages bring deeds along; elsewhere a goal has no progress of its
                // own and the page or its counter supplies it.
                if (city.empty()) continue;
                // Row 2 takes index 1, join guild. Row 7 would be index 6, which is cut to 4,
                // event. Row ids must begin at 1 within a type for this to fit.
                const std::string_view deed = city[std::min<size_t>(size_t(row->id) - 1, city.size() - 1)];
                goals.back().progress = world.counted(p, std::string(deed), Calendar::now(world, season).first);
                if (deed == kJoined && Guilds::of(world, p)) goals.back().progress = 1;  // however long he is in it
            }
        };
        if (type < RebateRecharge)
            add(gameconfig::goal_activity[type], type == City ? std::span(kCity) : std::span<const char* const>(),
                "sevendays");
        else
            add(gameconfig::rebate_activity[type],
                type == RebateCity ? std::span(kRebateCity) : std::span<const char* const>(), "rebate");
        // Limited places go to Rebirth, Power, RebateRebirth and RebateCity; Bounties is 12 and
        // lies below the last comparison.
        if (type == Rebirth || type == Power || type >= RebateRebirth)
            for (auto& goal : goals) goal.places = kPlaces;
        return goals;
    };
    if (type == Recharge || type == RebateRecharge) page.late = "累计充值";
    // Grade and combat power are read from the role as they stand, so these pages need no counter.
    if (type == Rebirth || type == RebateRebirth)
        page.progress = [](Player& p) { return int64_t(p.account->role.attr.grade); };
    if (type == Power) page.progress = [](Player& p) { return int64_t(p.account->role.fight.combat_power); };
    return page;
}

}  // namespace

FAMILY(goals) {
    const auto tell = [](Player& p, const Campaign::Answer& a) {
        p.send(m_goal_activity_info_toc{a.type, a.start, a.end, a.as<p_goal_activity>()});
    };
    // Static, because the functions that use it live on after this family is set up. The lists are
    // kept by player id.
    static std::map<int64_t, std::vector<int32_t>> ready[2];  // each event's own, told as one
    const auto tellReady = [](int which) {
        return [which](Player& p, const std::vector<int32_t>& types) {
            ready[which][p.id] = types;
            // Starts as a copy, so the stored list does not grow. If the first event has 1 and 3
            // ready and the second then tells 11, he gets 1, 3 and 11; the new list alone would
            // leave out the others.
            m_goal_activity_reward_toc all{ready[0][p.id]};
            all.list.insert(all.list.end(), ready[1][p.id].begin(), ready[1][p.id].end());
            p.send(all);
        };
    };
    Campaign& week = Campaign::start(
        world, {.season = "sevendays",
                .icon = Event::onlyWished ? 0 : kSevenDaysIcon,
                .pages = {page(world, Rebirth, ""), page(world, Power, ""), page(world, Bosses, "boss"),
                          page(world, Recharge, "recharge"), page(world, City, ""), page(world, Shop, "")},
                .tell = tell,
                .tellReady = tellReady(0)});
    Campaign& rebates =
        Campaign::start(world, {.season = "rebate",
                                .icon = Event::onlyWished ? 0 : kRebateIcon,
                                .pages = {page(world, RebateRecharge, "recharge"), page(world, Bounties, "boss"),
                                          page(world, RebateRebirth, ""), page(world, RebateCity, "")},
                                .tell = tell,
                                .tellReady = tellReady(1)});
    const auto of = [&](int type) -> Campaign& { return type < RebateRecharge ? week : rebates; };
    // After each recharge during the rebates he hears how much is missing for the next reward.
    // With a total of 300 and rows asking 100, 500 and 1000, the second is named with 200 missing.
    // The rows must rise for the first unmet one to be the nearest; when all are met, the notice
    // goes out empty.
    world.onCount.push_back([&](Player& p, const std::string& what, int64_t) {
        if (what != "recharge" || !rebates.isOn()) return;
        const auto now = rebates.answer(p, RebateRecharge);
        for (const auto* row : gameconfig::rebate_activity[RebateRecharge])
            if (const int64_t missing = row->reward_condition.back() - now.total; missing > 0)
                return p.send(m_goal_activity_notify_toc{.next_fetch_id = row->id, .next_need_gold = missing});
        p.send(m_goal_activity_notify_toc{});
    });
    requests.on<m_goal_activity_info_tos>([=](Player& p, const auto& m) { of(m.type).ask(p, m.type); });
    requests.on<m_goal_activity_fetch_tos>([=](Player& p, const auto& m) {
        p.send(m_goal_activity_fetch_toc{of(m.type).claim(p, m.type, m.id), m.type, m.id});
    });
}
