// The investment returns gold every day, the growth fund with each rebirth: both bound.
#include "gameconfig/growth_fund.h"
#include "practice/Announce.h"
#include "practice/Events.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/fund.h"

namespace {

// These numbers go to the player as the state of a row. Ahead stands both for a row he has not
// reached and for the rows of a type he has not bought.
enum State { Ahead, Ready, Taken };
constexpr int kInvestment = 1;

struct Funds {
    std::map<int, int64_t> since;  // the day of the purchase, by type
    std::set<int> taken;           // rows
};
const Kept<Funds> funds{"funds"};

// The purchase is looked at first, then whether the row was taken, and only then how far he is.
// The investment counts the days since its purchase: bought on day 100, it has reached 3 on day
// 103, so a row with num 3 is Ready and one with num 4 is Ahead. Other types compare his grade
// with num.
State stateOf(Player& p, const growth_fundRow& step) {
    const Funds& mine = funds(p);
    const auto since = mine.since.find(step.type);
    if (since == mine.since.end()) return Ahead;
    if (mine.taken.contains(step.id)) return Taken;
    const int64_t reached = step.type == kInvestment ? today() - since->second : p.account->role.attr.grade;
    return reached >= step.num ? Ready : Ahead;
}

void tell(Player& p, int type) {
    m_growth_fund_info_toc info{.type = type, .gold_id = type};
    for (const auto* step : gameconfig::growth_fund2[type]) info.list.push_back({step->id, stateOf(p, *step)});
    p.send(info);
}

void invest(World& world, Player& p, const m_growth_fund_invest_tos& m) {
    const auto refuse = [&](int code, const char* why = "") {
        p.send(m_growth_fund_invest_toc{.err_code = code, .reason = why, .type = m.type});
    };
    const auto& steps = gameconfig::growth_fund2[m.type];
    // front() needs a row, so an empty type is refused first. The price below comes from the table
    // and not from the request.
    if (steps.empty() || steps.front()->gold_id != m.gold_id) return refuse(Refusal::Failed);
    if (funds(p).since.contains(m.type)) return refuse(Refusal::Failed, "您已经购买过了");
    // Anything but zero is the reason he could not pay. The purchase is noted only afterwards, so
    // a refusal leaves him free to try again.
    if (const int missing = world.pay(p, Money::Gold, steps.front()->gold)) return refuse(missing);
    funds(p).since[m.type] = today();
    world.countKind(p, "invest", m.type);
    constexpr int kOfInvestment = 277, kOfFund = 278;
    announce(world, p, m.type == kInvestment ? kOfInvestment : kOfFund);
    p.send(m_growth_fund_invest_toc{.type = m.type});
    tell(p, m.type);
}

void fetch(World& world, Player& p, const m_growth_fund_fetch_tos& m) {
    const auto* step = gameconfig::growth_fund[m.cfg_id];
    // The request names the row, so its type and state are checked here. Once taken it is no
    // longer Ready, and a second request for it ends here.
    if (!step || step->type != m.type || stateOf(p, *step) != Ready)
        return p.send(m_growth_fund_fetch_toc{.err_code = Refusal::NothingToFetch});
    funds(p).taken.insert(step->id);
    world.gain(p, Money::BoundGold, step->return_gold);
    p.send(m_growth_fund_fetch_toc{.type = m.type, .cfg_id = m.cfg_id});
    tell(p, m.type);
}

}  // namespace

FAMILY(fund) {
    world.icons.insert(91);  // both pages of the recharge window
    requests.on<m_growth_fund_info_tos>([](Player& p, const m_growth_fund_info_tos& m) { tell(p, m.type); });
    requests.on<m_growth_fund_invest_tos>(
        [&world](Player& p, const m_growth_fund_invest_tos& m) { invest(world, p, m); });
    requests.on<m_growth_fund_fetch_tos>([&world](Player& p, const m_growth_fund_fetch_tos& m) { fetch(world, p, m); });
    // A new day moves only the investment on; the other types depend on his grade, which is
    // watched below.
    world.onDay.push_back([](Player& p) {
        if (funds(p).since.contains(kInvestment)) tell(p, kInvestment);
    });
    Event::whenOther([](Player& p) { return p.account->role.attr.grade; },
                     [](Player& p) {
                         for (const auto& [type, since] : funds(p).since)
                             if (type != kInvestment) tell(p, type);
                     });
}
