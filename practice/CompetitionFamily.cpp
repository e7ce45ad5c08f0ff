// Recharges of the second week pay back; beside them who forges his hammer far, then who wears a deified suit.
#include <algorithm>

#include "gameconfig/competition.h"
#include "gameconfig/itemVO.h"
#include "practice/Campaign.h"
#include "practice/World.h"
#include "proto/competition.h"

namespace {

// These numbers are at once the page types of the requests and the keys of the config table.
enum List { Recharge = 1, Hammer = 3, SuitRecharge = 4, Suit = 7 };
const Kept<int> hammer{"hammer"};  // its stage

// Yields a function instead of a list, because the rewards depend on the class of the player who
// is asked about.
auto rowsOf(int type) {
    return [type](Player& p) {
        std::vector<Campaign::Goal> goals;
        for (const auto* row : gameconfig::competition[type])
            goals.push_back({row->id, row->condition, Campaign::rewardsOf(*row, p.account->role.attr.category)});
        return goals;
    };
}

/// The least rebirth of his ten best deified pieces; 0 while he wears fewer.
int64_t gradeOfSuit(Player& p) {
    // Sorted from the highest down, the tenth grade is the weakest of his best ten. Nine pieces of
    // grade 8 with one of 5 and one of 3 give 5; the nine alone give 0.
    constexpr size_t kPieces = 10;
    std::vector<int> grades;
    for (const p_goods& goods : p.account->goods)
        if (const auto* item = gameconfig::itemVO[goods.typeid_];
            item && goods.loadposition > 0 && goods.shenhua_level > 0)
            grades.push_back(item->gradeNeed);
    std::ranges::sort(grades, std::greater{});
    return grades.size() < kPieces ? 0 : grades[kPieces - 1];
}

// Names, conditions and goods come from the config rows, the status from the campaign's answer. A
// row that the answer doesn't hold is left out.
std::vector<p_shenhua_competition> suitsOf(const Campaign::Answer& now) {
    std::vector<p_shenhua_competition> list;
    for (const auto* row : gameconfig::competition[Suit]) {
        const auto state = std::ranges::find(now.goals, row->id, &Campaign::State::id);
        if (state == now.goals.end()) continue;
        list.push_back({row->id, std::string(row->name), "当前穿戴", row->condition, state->status});
        for (const Reward& r : row->reward) list.back().goods_list.push_back({r.id, int(r.count), true});
    }
    return list;
}

// Both campaigns share this teller, and the page type picks the message.
void tell(Player& p, const Campaign::Answer& now) {
    if (now.type == Suit) return p.send(m_shenhua_competition_info_toc{suitsOf(now)});
    std::vector<p_competition> list;
    // The client's numbers differ from the campaign's states: 1 can be fetched, 3 has been
    // fetched, 2 is what remains.
    for (const auto& goal : now.goals)
        list.push_back({goal.id, goal.status == Campaign::Ready ? 1 : goal.status == Campaign::Taken ? 3 : 2});
    if (now.type == Hammer) p.send(m_competition_level_info_toc{now.type, now.end, list});
    else p.send(m_competition_pay_info_toc{now.type, now.end, now.total, list});
}

}  // namespace

FAMILY(competition) {
    // The recharge page reads a counter, the hammer page a progress function that looks at what
    // the player has now.
    Campaign& hammers = Campaign::start(world, {.season = "rechargereturn",
                                                .icon = 2078,
                                                .pages = {{.type = Recharge,
                                                           .counter = "recharge",
                                                           .goals = rowsOf(Recharge),
                                                           .daily = true,
                                                           .late = "充值回馈奖励"},
                                                          {.type = Hammer,
                                                           .goals = rowsOf(Hammer),
                                                           .progress = [](Player& p) { return hammer(p); },
                                                           .late = "神锤比拼"}},
                                                .tell = tell});
    // A season of its own lets this pair run apart from the first. Its recharge page reads the
    // same counter name as the other one.
    Campaign& suits = Campaign::start(
        world,
        {.season = "suitreturn",
         .icon = 2077,
         .pages = {{.type = SuitRecharge,
                    .counter = "recharge",
                    .goals = rowsOf(SuitRecharge),
                    .daily = true,
                    .late = "充值回馈奖励"},
                   {.type = Suit, .goals = rowsOf(Suit), .daily = true, .progress = gradeOfSuit, .late = "套装比拼"}},
         .tell = tell});
    // The handlers below copy this lambda. Its captures refer to the campaigns themselves and not
    // to the local names, so they outlast this function.
    const auto of = [&hammers, &suits](int type) -> Campaign& {
        // Numbers other than 1 and 3 go to the suits, unknown ones too; it is then for that
        // campaign to answer them.
        return type == Recharge || type == Hammer ? hammers : suits;
    };
    requests.on<m_competition_pay_info_tos>([=](Player& p, const auto& m) { of(m.type).ask(p, m.type); });
    requests.on<m_competition_level_info_tos>([=](Player& p, const auto& m) { of(m.type).ask(p, m.type); });
    requests.on<m_shenhua_competition_info_tos>([=](Player& p, const auto&) { of(Suit).ask(p, Suit); });
    // The reply repeats type and id beside the result, so the client can tell which reward it
    // concerns.
    requests.on<m_competition_pay_get_reward_tos>([=](Player& p, const auto& m) {
        p.send(m_competition_pay_get_reward_toc{
            .err_code = of(m.type).claim(p, m.type, m.id), .type = m.type, .id = m.id});
    });
    requests.on<m_competition_level_get_reward_tos>([=](Player& p, const auto& m) {
        p.send(m_competition_level_get_reward_toc{
            .err_code = of(m.type).claim(p, m.type, m.id), .type = m.type, .id = m.id});
    });
    // This request carries no page type, so the page is fixed here.
    requests.on<m_shenhua_competition_fetch_tos>([=](Player& p, const auto& m) {
        p.send(m_shenhua_competition_fetch_toc{.err_code = of(Suit).claim(p, Suit, m.cond_id), .cond_id = m.cond_id});
    });
}
