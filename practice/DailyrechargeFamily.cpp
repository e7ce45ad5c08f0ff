// What the recharges of a day pay back, and the steps of the giveaway.
#include "gameconfig/everyRecharge.h"
#include "practice/Campaign.h"
#include "practice/Post.h"
#include "practice/World.h"
#include "proto/dailyrecharge.h"

namespace {

constexpr int kToday = 214, kSteps = 215;
const KeptToday<bool> hasExtensions{"extensions"};  // of bag and warehouse, as their locked cells promise

std::vector<Campaign::Goal> tiers(Player&) {
    std::vector<Campaign::Goal> goals;
    for (const auto& row : gameconfig::everyRecharge_week_info.rows())
        if (row.week == Calendar::weekday()) goals.push_back({row.id, row.recharge, row.reward, row.showOffID});
    return goals;
}

struct Step {
    int gold;
    const char* name;
    std::vector<Reward> goods;
};
const std::vector<Step>& steps() {
    static const std::vector<Step> all = {{1800, "青铜礼包", {{22700101, 10}, {21000212, 3}}},
                                          {6800, "白银礼包", {{22700101, 30}, {23500111, 10}, {21000212, 10}}},
                                          {19800, "黄金礼包", {{22700101, 80}, {23500111, 40}, {20000401, 10}}},
                                          {64800, "至尊礼包", {{22700101, 200}, {23500111, 120}, {20000401, 40}}}};
    return all;
}
std::vector<Campaign::Goal> giveaway(Player&) {
    std::vector<Campaign::Goal> goals;
    for (const Step& step : steps()) goals.push_back({int(goals.size()) + 1, step.gold, step.goods});
    return goals;
}
std::vector<p_recharge_fangsong> listOf(const Campaign::Answer& now) {
    std::vector<p_recharge_fangsong> list;
    for (const auto& goal : now.goals) {
        const Step& step = steps()[size_t(goal.id) - 1];
        list.push_back(
            {goal.id, step.gold, goal.status, "累计充值<font color='#ffdd67'>%s</font>元宝可领取", step.name});
        for (const Reward& r : step.goods) list.back().items.push_back({r.id, r.count, r.isBound()});
    }
    return list;
}

void tell(Player& p, const Campaign::Answer& now) {
    if (now.type == kSteps)
        return p.send(m_recharge_fangsong_info_toc{.recharge_gold = now.total, .list = listOf(now)});
    m_activity_recharge_info_toc info{.daily_pay = now.total, .today_sum_pay = now.total};
    for (const auto& goal : now.goals) info.ids.push_back(goal.id), info.status.push_back(goal.status);
    p.send(info);
}

}  // namespace

FAMILY(dailyrecharge) {
    Campaign& daily = Campaign::start(
        world, {.season = "fair",
                .icon = 18,
                .pages = {{.type = kToday, .counter = "recharge", .goals = tiers, .daily = true, .late = "每日累充"}},
                .tell = tell});
    Campaign& steady = Campaign::start(
        world, {.season = "festival",
                .icon = 2088,
                .pages = {{.type = kSteps, .counter = "recharge", .goals = giveaway, .late = "充值放送"}},
                .tell = tell});
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t amount) {
        constexpr int kBagCells = 20000101, kDepotCells = 20000201, kEach = 2;
        if (what != "recharge" || amount <= 0 || std::exchange(hasExtensions(p), true)) return;
        writeLetter(world, p.name, "每日充值", "您已完成今日充值，请收下随信附上的背包扩展格和仓库扩展格。",
                    {{kBagCells, kEach}, {kDepotCells, kEach}});
    });
    requests.on<m_activity_recharge_info_tos>([&](Player& p, const auto&) { daily.ask(p, kToday); });
    requests.on<m_activity_recharge_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_activity_recharge_fetch_toc{.err_code = daily.claim(p, kToday, m.id), .id = m.id});
    });
    requests.on<m_recharge_fangsong_info_tos>([&](Player& p, const auto&) { steady.ask(p, kSteps); });
    requests.on<m_recharge_fangsong_fetch_tos>([&](Player& p, const auto& m) {
        const int why = steady.claim(p, kSteps, m.id);
        const auto now = steady.answer(p, kSteps);
        p.send(m_recharge_fangsong_fetch_toc{.err_code = why, .recharge_gold = now.total, .list = listOf(now)});
    });
}
