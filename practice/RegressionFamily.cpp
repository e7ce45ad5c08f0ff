// Who was away for a month finds gifts: `gm gone 30` makes somebody who was.
#include <set>

#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/hud.h"
#include "proto/regression.h"

namespace {

constexpr int kIcon = 2098, kLongAway = 15, kLasts = 7;
enum Kind { Gifts = 1, SevenDays, FirstPayment, Payments };

struct Return {
    int64_t first = 0;    // his first day back
    std::set<int> taken;  // kind × 100 + row; of payments with the day before it
};
const Kept<Return> returns{"return"};

bool isBack(Player& p) { return returns(p).first && today() < returns(p).first + kLasts; }
void comeBack(World& world, Player& p) {
    returns(p) = {today(), {}};
    world.give(p, 21000116, 2, true);  // the first kind comes by itself
    p.send(m_icon_switch_toc{.icon_id = kIcon, .op_type = 1});
}

std::vector<p_regression_goods> goodsOf(int kind, int row) {
    const int more = kind == Payments ? 2 * row : row;
    return {{21000116, more, true}, {20000702, 1 + row / 2, true}, {22700101, 2 * row, true}};
}
int keyOf(int kind, int row) { return kind * 100 + row + (kind == Payments ? int(today() % 10000) * 1000 : 0); }
int64_t doneOf(World& world, Player& p, int kind) {
    if (kind == SevenDays) return world.counted(p, "login", returns(p).first);
    return world.counted(p, "recharge", kind == Payments ? today() : returns(p).first);
}
int rowsOf(int kind) { return kind == SevenDays ? 7 : kind == Payments ? 5 : kind == FirstPayment ? 1 : 2; }
int64_t targetOf(int kind, int row) {
    constexpr int kPayments[] = {600, 3000, 6800, 19800, 64800};
    return kind == SevenDays ? row : kind == Payments ? kPayments[row - 1] : 1;
}
int stateOf(World& world, Player& p, int kind, int row) {
    if (kind == Gifts) return 1;
    return returns(p).taken.contains(keyOf(kind, row)) ? 2 : doneOf(world, p, kind) >= targetOf(kind, row) ? 1 : 0;
}
std::string wordsOf(int kind, int row) {
    constexpr const char* kGifts[] = {"重逢之礼", "故友之礼"};
    const std::string number = std::to_string(targetOf(kind, row));
    return kind == Gifts       ? kGifts[row - 1]
           : kind == SevenDays ? "回归第" + number + "天登录奖励"
           : kind == Payments  ? "今日累计充值" + number + "元宝"
                               : "回归后首次充值任意数额";
}
std::vector<p_regression_reward> listOf(World& world, Player& p, int kind) {
    std::vector<p_regression_reward> list;
    for (int row = 1; isBack(p) && row <= rowsOf(kind); ++row)
        list.push_back({row, row, wordsOf(kind, row), stateOf(world, p, kind, row), goodsOf(kind, row)});
    return list;
}
void tell(World& world, Player& p, int kind) {
    const auto list = listOf(world, p, kind);
    if (kind == Gifts) return p.send(m_regression_denglu_info_toc{.list = list});
    if (kind == SevenDays)
        return p.send(m_regression_seven_day_info_toc{.list = list, .days = int(doneOf(world, p, kind))});
    if (kind == FirstPayment) return p.send(m_regression_first_pay_info_toc{.list = list});
    m_regression_total_pay_info_toc all{.today_pay = doneOf(world, p, kind)};
    for (const auto& r : list) all.list.push_back({r.type, r.sort_id, r.desc, r.state, r.list, {{21000117, 1, true}}});
    p.send(all);
}

int fetch(World& world, Player& p, int kind, int row) {
    if (!isBack(p) || row < 1 || row > rowsOf(kind) || stateOf(world, p, kind, row) != 1)
        return Refusal::NothingToFetch;
    returns(p).taken.insert(keyOf(kind, row));
    for (const auto& item : goodsOf(kind, row)) world.give(p, item.type_id, item.num, item.is_bind);
    if (kind == Payments) world.give(p, 21000117, 1, true);
    return 0;
}

}  // namespace

FAMILY(regression) {
    world.onEnter.push_back([&world](Player& p) {
        const int64_t last = p.account->role.ext.last_offline_time;
        if (last && unixTime() - last > kLongAway * 86400) comeBack(world, p);
        else if (isBack(p)) p.send(m_icon_switch_toc{.icon_id = kIcon, .op_type = 1});
    });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what != "recharge" || !isBack(p)) return;
        tell(world, p, FirstPayment), tell(world, p, Payments);
    });
    requests.on<m_regression_info_tos>([](Player& p, const auto&) {
        m_regression_info_toc all;
        const int64_t start = nextMidnight() - (today() + 1 - returns(p).first) * 86400;
        for (const int kind : {SevenDays, Gifts, FirstPayment, Payments})
            if (isBack(p))
                all.list.push_back({kind, int(all.list.size()), start, start + kLasts * 86400 - 1,
                                    "久别重逢，咸阳为你备下厚礼。活动期间均可领取，逾期不候。"});
        p.send(all);
    });
    requests.on<m_regression_denglu_info_tos>([&world](Player& p, const auto&) { tell(world, p, Gifts); });
    requests.on<m_regression_seven_day_info_tos>([&world](Player& p, const auto&) { tell(world, p, SevenDays); });
    requests.on<m_regression_first_pay_info_tos>([&world](Player& p, const auto&) { tell(world, p, FirstPayment); });
    requests.on<m_regression_total_pay_info_tos>([&world](Player& p, const auto&) { tell(world, p, Payments); });
    requests.on<m_regression_seven_day_fetch_tos>([&world](Player& p, const m_regression_seven_day_fetch_tos& m) {
        p.send(m_regression_seven_day_fetch_toc{fetch(world, p, SevenDays, m.type), m.type});
    });
    requests.on<m_regression_first_pay_fetch_tos>([&world](Player& p, const m_regression_first_pay_fetch_tos& m) {
        p.send(m_regression_first_pay_fetch_toc{fetch(world, p, FirstPayment, m.type), m.type});
    });
    requests.on<m_regression_total_pay_fetch_tos>([&world](Player& p, const m_regression_total_pay_fetch_tos& m) {
        p.send(m_regression_total_pay_fetch_toc{fetch(world, p, Payments, m.type), m.type});
    });
}
COMMAND(gone) { comeBack(world, p); }  // as if he had been away for long
