// Weeks with a theme.
#include <algorithm>

#include "gameconfig/zhuti_activity_leichong.h"
#include "gameconfig/zhuti_activity_lianchong.h"
#include "gameconfig/zhuti_activity_qifu.h"
#include "practice/Campaign.h"
#include "practice/ExchangeOffers.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/theme.h"

namespace {

enum Activity { DaysOfRecharge = 1, Recharge = 3, Prayer, Exchange };
constexpr int kMedal = 20000609, kIcon = 2073;
constexpr char kSeason[] = "theme", kEdition[] = "default";

struct Offer {
    int item, medals, most;
};
/// Outfit, weapon and mount of 金戈铁马 are found nowhere else.
constexpr Offer kOffers[] = {{2472004, 80, 1},   {2471004, 60, 1}, {2474004, 100, 1}, {22700102, 20, 10},
                             {20000401, 15, 10}, {2060040, 30, 5}, {20000612, 10, 20}};

/// Each week two of the garments that are found nowhere else at all.
constexpr int kRare[] = {2470006, 2472008, 2471006, 2472009, 2474006, 2472010, 2475006, 2470007, 2474007, 2475007};
std::vector<Offer> offersOf(World& world) {
    constexpr int kMedals = 150, kComplete = 3;
    std::vector<Offer> all(std::begin(kOffers), std::end(kOffers));
    if (const auto run = Calendar::now(world, kSeason))
        for (const int64_t i : {2 * (run.first / 7), 2 * (run.first / 7) + 1})
            all.push_back({kRare[size_t(i) % std::size(kRare)], kMedals, kComplete});
    return all;
}

struct Week {
    int64_t run = 0;
    std::map<int32_t, int32_t> exchanged;
};
const Kept<Week> weeks{"themeWeek"};
const KeptToday<int> prayed{"prayedForFree"};

Week& weekOf(World& world, Player& p) {
    Week& own = weeks(p);
    const int64_t run = Calendar::now(world, kSeason).first;
    if (own.run != run) own = {.run = run};
    return own;
}

std::vector<Campaign::Goal> goalsOf(int activity) {
    std::vector<Campaign::Goal> goals;
    if (activity == DaysOfRecharge)
        for (const auto* row : gameconfig::zhuti_activity_lianchong2[kEdition])
            goals.push_back({row->days, row->days, row->reward});
    if (activity == Recharge)
        for (const auto* row : gameconfig::zhuti_activity_leichong2[kEdition])
            goals.push_back({row->type, row->money, row->reward});
    return goals;
}
/// Days of the week on which he recharged enough.
int64_t daysOfRecharge(World& world, Player& p) {
    const auto& rows = gameconfig::zhuti_activity_lianchong2[kEdition];
    const auto run = Calendar::now(world, kSeason);
    int64_t days = 0, after = 0;
    for (int64_t day = today(); run && day >= run.first; --day) {
        const int64_t since = world.counted(p, "recharge", day);
        days += !rows.empty() && since - std::exchange(after, since) >= rows[0]->money;
    }
    return days;
}

p_theme_record recordOf(World& world, Player& p, const Campaign::Answer& a) {
    p_theme_record record{.id = a.type};
    if (const auto run = Calendar::now(world, kSeason))
        record.time = run.end() - unixTime(), record.start_time = run.start(), record.end_time = run.end();
    const auto goals = goalsOf(a.type);
    for (const auto& state : goals.empty() ? std::vector<Campaign::State>() : a.goals) {
        const auto goal = std::ranges::find(goals, state.id, &Campaign::Goal::id);
        p_theme_goods goods;
        for (const auto& reward : goal->rewards) goods.list.push_back({reward.id, reward.count, reward.isBound()});
        record.ids.push_back(state.id);
        record.status.push_back(state.status);
        record.rewards.push_back(std::move(goods));
        const auto& days = gameconfig::zhuti_activity_lianchong2[kEdition];
        record.conditions.push_back(a.type == DaysOfRecharge ? days[0]->money : goal->target);
    }
    if (a.type == DaysOfRecharge) record.days = int32_t(a.total);
    if (a.type == Recharge) record.pay_total = a.total;
    if (a.type == Prayer) {
        for (const auto* row : gameconfig::zhuti_activity_qifu2[kEdition]) record.ids.push_back(row->type);
        record.status = {prayed(p)}, record.limits = {1}, record.intervals = {0};
    }
    if (a.type == Exchange)
        for (const Offer& offer : offersOf(world)) {
            record.ids.push_back(offer.item);
            record.deducts.push_back(offer.medals);
            record.totals.push_back(offer.most);
            record.exchanges.push_back(weekOf(world, p).exchanged[offer.item]);
        }
    return record;
}

/// Free once a day; for gold it brings more medals, now and then many times as many, and perhaps something besides.
int pray(World& world, Player& p, int type) {
    const auto& rows = gameconfig::zhuti_activity_qifu2[kEdition];
    const auto row = std::ranges::find_if(rows, [type](const auto* r) { return r->type == type; });
    if (row == rows.end() || !Calendar::now(world, kSeason)) return Refusal::Failed;
    const int price = (*row)->consume_gold.size() > 1 ? (*row)->consume_gold[1] : 0;
    if (!price && prayed(p)) return Refusal::NothingToFetch;
    if (const int missing = price ? world.pay(p, Money::AnyGold, price) : 0) return missing;
    if (!price) ++prayed(p);
    // chance in a hundred, thing, count; of the medals also how many times as many as the least that is
    const auto give = [&](const auto& thing) { world.give(p, {{int(thing[1].integer()), thing[2].integer()}}); };
    const auto& medals = (*row)->reward;
    int64_t dice = world.random(1, 100);
    size_t drawn = 0;
    while (drawn + 1 < medals.size() && (dice -= medals[drawn][0].integer()) > 0) ++drawn;
    give(medals[drawn]);
    if (const auto times = int32_t(medals[drawn][3].integer()); times > 1) p.send(m_theme_qifu_toc{times});
    const auto& besides = (*row)->award;
    for (size_t i = 0; i < besides.size(); ++i)
        if (world.random(1, 100) <= besides[i][0].integer()) give(besides[i]);
    return 0;
}

std::string exchange(World& world, Player& p, int item, int amount) {
    int32_t& done = weekOf(world, p).exchanged[item];
    const auto offers = offersOf(world);
    const auto known = std::ranges::find(offers, item, &Offer::item);
    if (!Calendar::now(world, kSeason) || known == offers.end()) return "活动已结束";
    const Offer& offer = *known;
    if (done + amount > offer.most) return "兑换次数已用完";
    if (!world.takeItems(p, kMedal, offer.medals * amount)) return "荣耀勋章不足";
    done += amount;
    world.give(p, offer.item, amount, true);
    p.send(m_theme_exchange_single_toc{offer.item, offer.most - done});
    return {};
}

}  // namespace

FAMILY(theme) {
    const auto page = [&world](int activity, const char* counter) {
        Campaign::Page page{
            .type = activity, .counter = counter, .goals = [activity](Player&) { return goalsOf(activity); }};
        if (activity == DaysOfRecharge) {
            page.progress = [&world](Player& p) { return daysOfRecharge(world, p); };
            page.late = "连充送礼";
        }
        if ((page.daily = activity == Recharge)) page.late = "每日累充";
        if (activity == Prayer) {  // the free one waits
            page.goals = [](Player&) { return std::vector<Campaign::Goal>{{}}; };
            page.progress = [](Player& p) { return int64_t(!prayed(p)); };
        }
        return page;
    };
    Campaign& week = Campaign::start(
        world,
        {.season = kSeason,
         .icon = kIcon,
         .pages = {page(DaysOfRecharge, "recharge"), page(Recharge, "recharge"), page(Prayer, ""), page(Exchange, "")},
         .tell = [&world](Player& p, const Campaign::Answer& a) { p.send(m_theme_info_toc{recordOf(world, p, a)}); },
         .tellReady = [](Player& p, const auto& types) { p.send(m_theme_reward_list_toc{types}); }});
    requests.on<m_theme_info_tos>([&](Player& p, const auto& m) { week.ask(p, m.id); });
    requests.on<m_theme_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_theme_fetch_toc{m.id == Prayer ? pray(world, p, m.type) : week.claim(p, m.id, m.type)});
        if (m.id == Prayer) week.ask(p, Prayer);
    });
    const auto offer = [](int item) {
        exchangeOffers()[item] = [item](World& w, Player& p, int amount) { return exchange(w, p, item, amount); };
    };
    for (const Offer& always : kOffers) offer(always.item);
    for (const int item : kRare) offer(item);
}
