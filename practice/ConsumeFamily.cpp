// What somebody spends on a day pays back.
#include "gameconfig/consume_activity.h"
#include "practice/Campaign.h"
#include "practice/World.h"
#include "proto/consume.h"

namespace {
// The campaign has this one page, and its type has to be the same in the page, in `ask` and in
// `claim`.
constexpr int kToday = 213;

std::vector<Campaign::Goal> tiers(Player&) {
    std::vector<Campaign::Goal> goals;
    // The rows are those of the current weekday, looked up whenever the campaign asks for its
    // goals, so the tiers change with the day.
    for (const auto* row : gameconfig::consume_activity[Calendar::weekday()])
        goals.push_back({row->id, row->need_consume_gold, row->rewards, row->showoff});
    return goals;
}
}  // namespace

FAMILY(consume) {
    Campaign& spending = Campaign::start(
        world, {.season = "fair",
                .icon = 2085,
                .pages = {{.type = kToday, .counter = "spend", .goals = tiers, .daily = true, .late = "每日消费"}},
                .tell =
                    [](Player& p, const Campaign::Answer& now) {
                        // The client gets the gold spent and the tiers already fetched; tiers that
                        // are ready or out of reach are not listed.
                        m_consume_activity_info_toc info{.consume_gold = now.total};
                        for (const auto& goal : now.goals)
                            if (goal.status == Campaign::Taken) info.fetched_list.push_back(goal.id);
                        p.send(info);
                    },
                .tellReady =
                    [](Player& p, const std::vector<int32_t>& types) {
                        // With a single page, a list that isn't empty can be passed on as a plain
                        // yes.
                        p.send(m_consume_activity_info2_toc{.show_n = !types.empty()});
                    }});
    requests.on<m_consume_activity_info_tos>([&](Player& p, const auto&) { spending.ask(p, kToday); });
    requests.on<m_consume_activity_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_consume_activity_fetch_toc{.err_code = spending.claim(p, kToday, m.id), .id = m.id});
    });
}
COMMAND(spend) {  // gold that he has
    // A result other than 0 means that nothing could be paid.
    if (world.pay(p, Money::Gold, words.number(0))) words.refuse("元宝不足");
}
