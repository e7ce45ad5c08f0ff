// Who was away for long finds gifts, and smaller ones after a week: `gm gone 7` makes somebody who was.
#include <array>
#include <set>

#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/hud.h"
#include "proto/regression.h"

namespace {

// Runs two weeks of gifts for those who return: a large one after 15 days away, kept in `returns`,
// and a small one after 7, kept in `welcomes`. Quitting notes the time, and the next entry
// measures the absence and lets comeBack start one of the two. From then on what can be fetched is
// worked out afresh from the counts of logins and recharges, and only what was taken is stored. A
// recharge sends the pages of whichever week is running once more.
constexpr int kIcon = 2098, kLongAway = 15, kLasts = 7;
// The numbers go into the stored marks (kind * 100 + row), so changing them would make old marks
// mean something else.
enum Kind { Gifts = 1, SevenDays, FirstPayment, Payments };

struct Return {
    int64_t first = 0;    // his first day back
    std::set<int> taken;  // kind × 100 + row; of payments with the day before it
};
const Kept<Return> returns{"return"};

const Kept<int64_t> left{"left the game"};  // when; 0: he is here

// The first day counts as one of the seven: begun on day 100, it lasts through day 106. A first of
// 0 means that he never came back.
bool lasts(const Return& r) { return r.first && today() < r.first + kLasts; }
bool isBack(Player& p) { return lasts(returns(p)); }

// The middle number halves the row and drops the rest: rows 1 to 5 give 1, 2, 2, 3, 3. Row 3 of
// Payments brings 6, 2 and 6.
std::vector<p_regression_goods> goodsOf(int kind, int row) {
    const int more = kind == Payments ? 2 * row : row;
    return {{21000116, more, true}, {20000702, 1 + row / 2, true}, {22700101, 2 * row, true}};
}
/// What was paid counts for its day alone.
int markOf(int kind, int row, bool isDaily) { return kind * 100 + row + (isDaily ? int(today() % 10000) * 1000 : 0); }
// On day 20123, row 2 of Payments gives 123 * 1000 + 402 = 123402, so the same row can be taken
// again the next day. Marks of the other kinds, such as 203, hold for the whole week.
int keyOf(int kind, int row) { return markOf(kind, row, kind == Payments); }
// Logins and the first payment count from the day he came back, Payments from today alone.
int64_t doneOf(World& world, Player& p, int kind) {
    if (kind == SevenDays) return world.counted(p, "login", returns(p).first);
    return world.counted(p, "recharge", kind == Payments ? today() : returns(p).first);
}
int rowsOf(int kind) { return kind == SevenDays ? 7 : kind == Payments ? 5 : kind == FirstPayment ? 1 : 2; }
// The row must be 1 to 5 for Payments, as it picks from the array; callers check the range before
// they ask.
int64_t targetOf(int kind, int row) {
    constexpr int kPayments[] = {600, 3000, 6800, 19800, 64800};
    return kind == SevenDays ? row : kind == Payments ? kPayments[row - 1] : 1;
}
// 2 is taken, 1 can be fetched, 0 is not reached yet. Gifts stay at 1, because comeBack hands them
// over without marking them.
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
    // isBack stands in the condition of the loop, so the list is simply empty once the week is
    // over.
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
    // The extra item named here is the one that fetch gives for Payments; the two must agree.
    for (const auto& r : list) all.list.push_back({r.type, r.sort_id, r.desc, r.state, r.list, {{21000117, 1, true}}});
    p.send(all);
}

// The range of the row is checked before stateOf, which would otherwise reach past the array in
// targetOf.
int fetch(World& world, Player& p, int kind, int row) {
    if (!isBack(p) || row < 1 || row > rowsOf(kind) || stateOf(world, p, kind, row) != 1)
        return Refusal::NothingToFetch;
    // Once marked, the same row has state 2, and a second request is refused.
    returns(p).taken.insert(keyOf(kind, row));
    for (const auto& item : goodsOf(kind, row)) world.give(p, item.type_id, item.num, item.is_bind);
    if (kind == Payments) world.give(p, 21000117, 1, true);
    return 0;
}

// --- after a week: all of it in one answer ---

constexpr int kSmallIcon = 2094, kAway = 7, kWelcomeTitle = 2200078;
enum Tag { Gift = 1, Days, Recharges };
// Separate from `returns`, so the marks of the two weeks cannot clash although both begin at 1 *
// 100.
const Kept<Return> welcomes{"welcome"};

int markOf(int tag, int key) { return markOf(tag, key, tag == Recharges); }
// Uses the same 0, 1 and 2 as stateOf. Gift has the single key 0, Days needs as many logins as its
// key, and Recharges borrows the sums of Payments.
int statusOf(World& world, Player& p, int tag, int key) {
    const Return& mine = welcomes(p);
    if (!lasts(mine)) return 0;
    if (mine.taken.contains(markOf(tag, key))) return 2;
    return tag == Gift   ? key == 0
           : tag == Days ? world.counted(p, "login", mine.first) >= key
                         : world.counted(p, "recharge", today()) >= targetOf(Payments, key);
}
// Gift has key 0 and so brings one of each, with the title in front; day 7 brings 8, the fifth
// recharge 10. The third number of an entry says whether the item is bound, as takeWelcome reads
// it.
std::vector<p_reward> smallGoods(int tag, int key) {
    const int more = tag == Recharges ? 2 * key : key + 1;
    std::vector<p_reward> goods{{21000116, more, 1}, {22700101, more, 1}};
    if (tag == Gift) goods.insert(goods.begin(), {kWelcomeTitle, 1, 1});
    return goods;
}
void welcome(World& world, Player& p) {
    m_role_return_info_toc all;
    const Return& mine = welcomes(p);
    // Without a running week the answer still goes out, only empty.
    if (!lasts(mine)) return p.send(all);
    for (const int tag : {Gift, Days, Recharges})
        all.return_tag.push_back({tag, "欢迎回到咸阳，薄礼已备，活动结束前均可领取。"});
    all.return_reward = {statusOf(world, p, Gift, 0), smallGoods(Gift, 0)};
    for (int day = 1; day <= rowsOf(SevenDays); ++day)
        all.return_sevenday.push_back({day, statusOf(world, p, Days, day), smallGoods(Days, day)});
    const int64_t paid = world.counted(p, "recharge", today());
    for (int row = 1; row <= rowsOf(Payments); ++row)
        all.return_recharge.push_back(
            {row, targetOf(Payments, row), statusOf(world, p, Recharges, row), smallGoods(Recharges, row), paid});
    // Seconds to the end of the last day. Begun on day 100 and asked on day 102, it is the rest of
    // today plus 100 + 7 - 1 - 102 = 4 whole days.
    all.left_time = nextMidnight() + (mine.first + kLasts - 1 - today()) * 86400 - unixTime();
    p.send(all);
}
int takeWelcome(World& world, Player& p, int tag, int key) {
    // The last key is 0 for Gift, which together with the lower bound below leaves it no other
    // key.
    const int last = tag == Days ? rowsOf(SevenDays) : tag == Recharges ? rowsOf(Payments) : 0;
    if (tag < Gift || tag > Recharges || key < (tag == Gift ? 0 : 1) || key > last || statusOf(world, p, tag, key) != 1)
        return Refusal::NothingToFetch;
    welcomes(p).taken.insert(markOf(tag, key));
    for (const auto& item : smallGoods(tag, key)) world.give(p, int(item.key), item.val, item.val2 != 0);
    return 0;
}

// Starts one week and leaves the other as it is: 20 days restart `returns`, 10 days `welcomes`.
// The empty set clears the old marks, so everything can be fetched anew.
void comeBack(World& world, Player& p, int64_t days) {
    const bool isLong = days >= kLongAway;
    (isLong ? returns : welcomes)(p) = {today(), {}};
    for (int row = 1; isLong && row <= rowsOf(Gifts); ++row)  // these come by themselves
        for (const auto& item : goodsOf(Gifts, row)) world.give(p, item.type_id, item.num, item.is_bind);
}
std::array<std::pair<int, Return>, 2> buttons(Player& p) { return {{{kIcon, returns(p)}, {kSmallIcon, welcomes(p)}}}; }
void tellButtons(Player& p) {
    // Who never came back hears nothing; for a week that is over the message goes out with op_type
    // false.
    for (const auto& [icon, mine] : buttons(p))
        if (mine.first) p.send(m_icon_switch_toc{.icon_id = icon, .op_type = lasts(mine)});
}

}  // namespace

FAMILY(regression) {
    world.ownIcons.push_back([](Player& p, std::set<int32_t>& icons) {
        for (const auto& [icon, mine] : buttons(p))
            if (lasts(mine)) icons.insert(icon);
    });
    world.onQuit.push_back([](Player& p) { left(p) = unixTime(); });
    world.onEnter.push_back([&world](Player& p) {
        // Only whole days count: 6 days and 23 hours make 6, too few for a welcome. Taking the
        // time out leaves 0, so the same absence is not counted twice, and somebody with no time
        // noted has 0 days.
        const int64_t last = std::exchange(left(p), 0), days = last ? (unixTime() - last) / 86400 : 0;
        if (days >= kAway) comeBack(world, p, days);
        tellButtons(p);
    });
    world.onDay.push_back(tellButtons);  // the week may be over
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what != "recharge") return;
        // Only the two pages that depend on recharges are sent again.
        if (isBack(p)) tell(world, p, FirstPayment), tell(world, p, Payments);
        if (lasts(welcomes(p))) welcome(world, p);
    });
    requests.on<m_role_return_info_tos>([&world](Player& p, const auto&) { welcome(world, p); });
    requests.on<m_role_return_reward_tos>([&world](Player& p, const m_role_return_reward_tos& m) {
        p.send(m_role_return_reward_toc{.err_code = takeWelcome(world, p, m.tag_id, m.key)});
    });
    requests.on<m_regression_info_tos>([](Player& p, const auto&) {
        m_regression_info_toc all;
        // Midnight at the start of his first day. On day 102 with a first of 100, it goes back 3
        // days from the start of day 103.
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
    // In these three requests `type` carries the row, not the kind.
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
// Skips the test for 7 days that entering makes, so any number below 15 starts the small week, and
// 15 or more the large one.
COMMAND(gone) {  // as if he had been away for so many days
    comeBack(world, p, words.number(0, 30));
    tellButtons(p);
}
