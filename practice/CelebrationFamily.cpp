// Holidays: the celebration, its advancement day, and signing in.
#include <algorithm>

#include "gameconfig/jieri_all.h"
#include "gameconfig/jieri_chongzhifangsong.h"
#include "gameconfig/jieri_danri.h"
#include "gameconfig/jieri_denglu2.h"
#include "gameconfig/jieri_jinjie.h"
#include "gameconfig/jieri_qiandao.h"
#include "gameconfig/jieri_tanbao.h"
#include "gameconfig/jieri_xiaofei_rank.h"
#include "gameconfig/jieri_xiaofeisongli.h"
#include "practice/AdvanceOffer.h"
#include "practice/Announce.h"
#include "practice/Campaign.h"
#include "practice/Feasts.h"
#include "proto/celebration.h"

namespace {

using Goals = std::vector<Campaign::Goal>;
// The values link several things: the type column of jieri_all, the key into jieri_danri2, the
// page types of the campaign and the type a client asks for. Renumbering one breaks these links.
enum Type {
    Boss = 4,
    Recharge = 6,
    Hunt = 15,
    RechargeGift = 16,
    RandomBosses = 20,
    HuntGifts = 21,
    Login = 22,
    Rebate = 23,
    Giveaway = 24,
    Ranking = 25,
    Advance = 27,
    SpendingGifts = 28
};
const Kept<AdvanceBought> bought{"advancedInCelebration"};

/// Each celebration has other pages than the one before it.
constexpr int kProgrammes[][5] = {{Login, Recharge, HuntGifts, SpendingGifts},
                                  {Login, Boss, RandomBosses, RechargeGift, Rebate},
                                  {Login, Ranking, Advance, Hunt, Giveaway}};
struct Programme {
    int64_t run = 0;
    // Begins at -1 so that the first celebration, which adds 1, gets the first programme.
    int number = -1;
};
const Kept<Programme> programmes{"celebration programme"};

// Asking also turns the page: the first call in a new run picks the next programme, and 2 is
// followed by (2 + 1) % 3 = 0. Between celebrations run is 0, which leaves the programme as it is
// and answers false before the index, perhaps still -1, is used.
bool isListed(World& world, int type) {
    const int64_t run = Calendar::now(world, "celebration").first;
    Programme& now = programmes(world);
    if (run && run != now.run) now = {run, (now.number + 1) % int(std::size(kProgrammes))};
    return run && std::ranges::count(kProgrammes[now.number], type);
}

// A type without a case has no goals. The ids must differ within a type, because describe looks
// goals up by id.
Goals goalsOf(int type) {
    Goals goals;
    switch (type) {
        case Recharge:
        case RechargeGift:
            for (const auto* row : gameconfig::jieri_danri2[type])
                goals.push_back({row->activity, row->gold, row->reward});
            break;
        case HuntGifts:  // named by what they ask
            // The number of hunts serves as both id and target, so a claim names the number of
            // hunts it is for.
            for (const auto& row : gameconfig::jieri_tanbao.rows())
                goals.push_back({row.tanbao_cishu, row.tanbao_cishu, row.reward, row.showoff});
            break;
        case Login:
            for (const auto& row : gameconfig::jieri_denglu2.rows()) goals.push_back({row.id, 1, row.reward});
            break;
        case RandomBosses: {
            constexpr int kTempleScroll = 20000711;
            goals.push_back({1, 1, {{kTempleScroll, 1, 1}}});
            break;
        }
        case Ranking:
            for (const auto* row : gameconfig::jieri_xiaofei_rank[2])
                goals.push_back({row->id, row->target, {{row->reward_id, 1}}, row->showOff});
            break;
        case SpendingGifts:
            for (const auto& row : gameconfig::jieri_xiaofeisongli.rows())
                goals.push_back({row.id, row.target, row.reward, row.showoff});
            break;
    }
    return goals;
}
// The pages are registered once, whatever the programme. One that is not listed now returns no
// goals, and this alone switches it off until its turn comes.
Campaign::Page page(World& world, int type, const char* counter, bool daily = false, const char* late = nullptr) {
    return {.type = type,
            .counter = counter,
            .goals = [&world, type](Player&) { return isListed(world, type) ? goalsOf(type) : Goals(); },
            .daily = daily,
            .late = late};
}

/// What each payment brings besides, on the pages that only tell of it.
void payBack(World& world, Player& p, int64_t gold) {
    if (isListed(world, Rebate)) world.gain(p, Money::BoundGold, Feasts::rebateOf(gold));
    if (!isListed(world, Giveaway)) return;
    const auto& gift = *gameconfig::jieri_chongzhifangsong.rows().begin();
    // The total already includes this payment, so all - gold is what stood before it. The
    // difference of the two quotients is the number of thresholds crossed: with a target of 100, a
    // payment of 180 after 250 gives 430 / 100 - 250 / 100 = 4 - 2 = 2 gifts.
    const int64_t all = world.counted(p, "recharge", Calendar::now(world, "celebration").first);
    for (int64_t more = all / gift.money_target - (all - gold) / gift.money_target; more > 0; --more)
        world.give(p, gift.reward);
}

/// Rows as parallel lists.
m_festival_activity_info_toc describe(World& world, Player& p, const Campaign::Answer& a) {
    m_festival_activity_info_toc reply{.type = a.type, .time = Calendar::now(world, "celebration").left()};
    reply.consume_total = a.total;
    const auto goals = goalsOf(a.type);
    for (const auto& state : a.goals) {
        // Used without a test for the end: the states must come from the goals that goalsOf gives
        // for the same type.
        const auto goal = std::ranges::find(goals, state.id, &Campaign::Goal::id);
        p_festival_goods goods;
        for (const auto& reward : goal->rewards) goods.list.push_back({reward.id, reward.count, reward.isBound()});
        reply.ids.push_back(state.id);
        reply.status.push_back(state.status);
        reply.progress.push_back(state.progress);
        reply.rewards.push_back(std::move(goods));
        reply.conditions.push_back(goal->target);
    }
    if (a.type == Ranking)
        for (const auto& [place, id, name] : Feasts::board(world, "celebration"))
            reply.list.push_back({id, name, {place}});
    // The purchase is shown only in the celebration in which it was made. The test for a run other
    // than 0 is needed because, with no celebration on, both sides could be 0 and an empty
    // purchase would match.
    if (a.type == Advance && bought(p).run && bought(p).run == Calendar::now(world, "celebration").first)
        reply.jinjie_id = bought(p).system, reply.jinjie_level = bought(p).order;
    return reply;
}

// The handlers outlive this function. They hold the campaign by reference, so it must live as long
// as they do.
void celebrate(World& world, Requests& requests) {
    Campaign& feast = Campaign::start(
        world,
        {.season = "celebration",
         .icon = 19,
         .pages = {page(world, Login, "login", true), page(world, Recharge, "recharge", true, "累充有礼"),
                   page(world, RechargeGift, "recharge", true, "累充有礼"),
                   page(world, RandomBosses, "random boss", true), page(world, HuntGifts, "hunt", false, "宝藏有礼"),
                   page(world, SpendingGifts, "spend", false, "消费送礼"),
                   page(world, Ranking, "spend", false, "消费排行")},
         .tell = [&world](Player& p, const Campaign::Answer& a) { p.send(describe(world, p, a)); },
         .tellReady = [](Player& p, const auto& types) { p.send(m_festival_activity_reward_list_toc{types}); }});
    requests.on<m_festival_activity_config_tos>([&](Player& p, const auto&) {
        constexpr int kFirstSetting = 100;
        m_festival_activity_config_toc reply;
        for (const auto& row : gameconfig::jieri_all.rows())
            if (row.platform == "default" && row.tab_id < kFirstSetting && isListed(world, row.type))
                reply.list.push_back(
                    {row.numberid, row.type, row.tab_id, std::string(row.title), std::string(row.rule)});
        std::ranges::sort(reply.list, {}, &p_festival_page::tab_id);
        p.send(reply);
    });
    requests.on<m_festival_activity_info_tos>([&](Player& p, const auto& m) { feast.ask(p, m.type); });
    requests.on<m_festival_activity_reward_list_tos>(
        [&](Player& p, const auto&) { p.send(m_festival_activity_reward_list_toc{feast.getReady(p)}); });
    requests.on<m_festival_activity_fetch_tos>([&](Player& p, const auto& m) {
        // Despite its name it also carries success, as the code 0 at the end.
        const auto refuse = [&](int why) { p.send(m_festival_activity_fetch_toc{.err_code = why}); };
        const auto& row = *gameconfig::jieri_denglu2.rows().begin();
        // The paid form of the login gift: two more rewards for gold, and with the one from claim
        // below, three. Readiness is tested before paying, since a refusal from claim would come
        // only after the gold is gone. An unlisted login page has no goals, hence the test for
        // empty.
        if (m.type == Login && m.ext) {
            const auto now = feast.answer(p, Login).goals;
            if (now.empty() || now[0].status != Campaign::Ready) return refuse(Refusal::NothingToFetch);
            if (const int missing = world.pay(p, Money::Gold, row.gold)) return refuse(missing);
            for (int more = 0; more < 2; ++more) world.give(p, row.reward);
        }
        const int why = feast.claim(p, m.type, m.id);
        // Announced only after a successful claim, with another text for the paid form.
        if (!why && m.type == Login) announce(world, p, m.ext ? row.showoff_2 : row.showoff_1);
        refuse(why);
    });
    requests.on<m_festival_activity_jinjie_buy_tos>([&](Player& p, const auto& m) {
        p.send(m_festival_activity_jinjie_buy_toc{buyAdvance(world, p, Calendar::now(world, "celebration").first,
                                                             bought(p),
                                                             gameconfig::jieri_jinjie2(m.jinjie_id, m.jinjie_level))});
    });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t gold) {
        if (what == "recharge") payBack(world, p, gold);
    });
}

// --- the advancement day ---

enum Ladder { Day = 1, Systems = 3, Rebirth };
constexpr int kMount = 124, kWings = 123;
struct Step {
    int id, target;
    // The id of a mount or of wings whose order is asked for; 0 when the target is a sum of gold
    // or a grade.
    int system = 0;
};
// Systems is the last return and so also answers for any type that is neither Day nor Rebirth.
std::vector<Step> stepsOf(int type) {
    if (type == Day) return {{1, 3000}, {2, 12800}, {3, 32400}, {4, 64800}};
    if (type == Rebirth) return {{1, 3}};
    return {{1, 3, kMount}, {2, 5, kMount}, {3, 7, kMount}, {4, 3, kWings}, {5, 5, kWings}, {6, 7, kWings}};
}
// Grows with the step's id: the third gives 2 * 3 = 6 pills and 5 * 3 = 15 of the other.
std::vector<Reward> giftOf(const Step& step) {
    constexpr int kPill = 22700101, kAdvance = 23500111;
    return {{kPill, 2 * step.id}, {kAdvance, 5 * step.id}};
}

std::vector<p_jinjieri_row> rowsOf(const Campaign::Answer& a) {
    std::vector<p_jinjieri_row> rows;
    // Goes through the steps and not through the answer's goals, so the rows appear even when the
    // answer has no states; their state then keeps its default.
    for (const Step& step : stepsOf(a.type)) {
        const auto state = std::ranges::find(a.goals, step.id, &Campaign::State::id);
        p_jinjieri_row row{.id = step.id, .condition = step.target, .libao = "升阶丹礼包"};
        if (state != a.goals.end()) row.state = state->status;
        for (const auto& reward : giftOf(step)) row.goods_list.push_back({reward.id, reward.count, reward.isBound()});
        row.show_name = step.system ? std::string(step.system == kMount ? "坐骑" : "翅膀") + "达到" +
                                          std::to_string(step.target) + "阶"
                                    : "累计充值" + std::to_string(step.target) + "元宝";
        row.condition_type = step.system, row.condition_value = step.target;
        row.end_time = a.end;
        rows.push_back(std::move(row));
    }
    return rows;
}

// Three ladders in one campaign, differing in how progress is measured: Day uses the recharge
// counter, Systems and Rebirth a function of their own. The steps and gifts come from stepsOf and
// giftOf, which rowsOf uses too, so what is shown and what is given agree.
void advancementDay(World& world, Requests& requests) {
    const auto ladder = [](int type, const char* counter) {
        return Campaign::Page{
            .type = type, .counter = counter, .goals = [type](Player& p) {
                Goals goals;
                for (const Step& step : stepsOf(type)) {
                    // a system's order counts as reached or not: the page has no number of its own
                    const bool waits = step.system && orderOf(p, step.system) < step.target;
                    // For a system the target becomes 1 when its order is reached and 2 when it is
                    // not, against a progress that is always 1. With a mount of order 4, the step
                    // for order 3 asks 1 and is met, and the step for order 5 asks 2 and is not.
                    // The real order is thus read anew each time the goals are built.
                    goals.push_back({step.id, step.system ? int64_t(waits) + 1 : step.target, giftOf(step)});
                }
                return goals;
            }};
    };
    Campaign::Page day = ladder(Day, "recharge"), systems = ladder(Systems, ""), rebirth = ladder(Rebirth, "");
    // Only the recharge ladder starts again each day; the other two measure a state the player
    // keeps.
    day.daily = true;
    systems.progress = [](Player&) { return int64_t(1); };
    // Rebirth is compared directly, so its target of 3 is a grade.
    rebirth.progress = [](Player& p) { return int64_t(p.account->role.attr.grade); };
    Campaign& feast = Campaign::start(world, {.season = "advancement",
                                              .icon = 2099,
                                              .pages = {day, systems, rebirth},
                                              .tell = [](Player& p, const Campaign::Answer& a) {
                                                  auto rows = rowsOf(a);
                                                  if (a.type == Day)
                                                      p.send(m_jinjieri_meiri_info_toc{a.total, std::move(rows)});
                                                  if (a.type == Systems)
                                                      p.send(m_jinjieri_jinjie_info_toc{std::move(rows)});
                                                  if (a.type == Rebirth)
                                                      p.send(m_jinjieri_level_info_toc{std::move(rows)});
                                              }});
    requests.on<m_jinjieri_info_tos>([&](Player& p, const auto&) {
        m_jinjieri_info_toc reply;
        // Outside the season the reply goes out with an empty list.
        if (const auto run = Calendar::now(world, "advancement"))
            reply.list = {{Day, run.start(), run.end(), "当天累计充值达到目标，即可领取对应的奖励，每天零点重新累计。"},
                          {Systems, run.start(), run.end(), "坐骑、翅膀达到目标阶数，即可领取奖励。"},
                          {Rebirth, run.start(), run.end(), "转生达到目标，即可领取奖励。"}};
        p.send(reply);
    });
    requests.on<m_jinjieri_meiri_info_tos>([&](Player& p, const auto&) { feast.ask(p, Day); });
    requests.on<m_jinjieri_jinjie_info_tos>([&](Player& p, const auto&) { feast.ask(p, Systems); });
    requests.on<m_jinjieri_level_info_tos>([&](Player& p, const auto&) { feast.ask(p, Rebirth); });
    requests.on<m_jinjieri_meiri_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_jinjieri_meiri_fetch_toc{feast.claim(p, Day, m.id), m.id});
    });
    requests.on<m_jinjieri_jinjie_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_jinjieri_jinjie_fetch_toc{feast.claim(p, Systems, m.id), m.id});
    });
    requests.on<m_jinjieri_level_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_jinjieri_level_fetch_toc{feast.claim(p, Rebirth, m.id), m.id});
    });
}

// --- signing in ---

struct SignedIn {
    int64_t run = 0;
    // days holds the numbers of the days signed, counted from the start of the season. taken holds
    // the ids of rewards already fetched, and such an id is also the number of days it asks for.
    std::vector<int32_t> days, taken;
};
const Kept<SignedIn> signedIn{"festivalSignIn"};

// Campaign knows only the season and the icon here. The days and the rewards are in signedIn, and
// the handlers below share the small helpers that read it.
void signIn(World& world, Requests& requests) {
    constexpr int kFestival = 26, kLevel = 75;
    const auto now = [&world](Player& p) -> SignedIn& {
        SignedIn& own = signedIn(p);
        const int64_t run = Calendar::now(world, "checkin").first;
        // A record from another season is thrown away at the first look, days and rewards alike.
        // Handlers must therefore go through now and not read signedIn directly.
        if (own.run != run) own = {.run = run};
        return own;
    };
    // The first day is 1: a season that began on day 100 is at 102 - 100 + 1 = 3 on day 102.
    const auto day = [&world] { return int32_t(today() - Calendar::now(world, "checkin").first + 1); };
    // The days need not follow one another: having signed on days 1, 2 and 5 is enough for the
    // reward of 3.
    const auto waits = [](const SignedIn& own, int target) {
        return int(own.days.size()) >= target && !std::ranges::count(own.taken, target);
    };
    Campaign::start(world, {.season = "checkin", .icon = 22});  // what it counts it keeps itself
    // The lambdas are copied into each handler, because they are locals of this function and the
    // handlers are called long after it has returned.
    const auto tell = [=](Player& p, int type) {
        const SignedIn& own = now(p);
        m_festival_checkin_info_toc reply{.festival_type = type, .check_date = own.days, .day = day()};
        reply.is_today_checked = std::ranges::count(own.days, day()) > 0;
        for (const auto* row : gameconfig::jieri_qiandao[kFestival])
            if (waits(own, row->id)) reply.reward_list.push_back(row->id);
        p.send(reply);
    };
    requests.on<m_festival_checkin_info_tos>([=](Player& p, const auto& m) { tell(p, m.festival_type); });
    world.onRise.push_back([=](Player& p) {
        if (p.level >= kLevel && now(p).run) tell(p, kFestival);  // from now on he may sign
    });
    requests.on<m_festival_checkin_do_tos>([=](Player& p, const auto&) {
        SignedIn& own = now(p);
        if (p.level < kLevel) return p.send(m_common_error_toc{.error_str = std::to_string(kLevel) + "级以上才能签到"});
        // Signing is possible once a day and only while a season runs; a second attempt adds
        // nothing, so the size of days stays the true count.
        const bool may = own.run && !std::ranges::count(own.days, day());
        if (may) own.days.push_back(day());
        p.send(m_festival_checkin_do_toc{may ? 0 : Refusal::Failed});
    });
    requests.on<m_festival_checkin_fetch_tos>([=, &world](Player& p, const auto& m) {
        SignedIn& own = now(p);
        const auto& rows = gameconfig::jieri_qiandao[kFestival];
        const auto row = std::ranges::find_if(rows, [&](const auto* r) { return r->id == m.id; });
        // The id comes from the client, so it must name a row, be covered by the days signed and
        // not have been taken before. It is marked as taken before the reward is given.
        if (!own.run || row == rows.end() || !waits(own, m.id))
            return p.send(m_festival_checkin_fetch_toc{Refusal::NothingToFetch});
        own.taken.push_back(m.id);
        world.give(p, (*row)->reward);
        p.send(m_festival_checkin_fetch_toc{});
    });
}

}  // namespace

// Both questions go through isListed, so asking here may itself move the celebration on to its
// next programme.
bool Feasts::hasBeast(World& world) { return isListed(world, Boss); }
bool Feasts::ranksSpending(World& world) { return isListed(world, Ranking); }

FAMILY(celebration) {
    celebrate(world, requests);
    advancementDay(world, requests);
    signIn(world, requests);
}
// The wish comes first, so that the calendar already has a run to store. Storing that run with the
// chosen number keeps isListed from moving on to the next programme. Numbers count from 1 and wrap
// around: 2 gives index 1, and so does 5, as (5 - 1) % 3 = 1; anything below 1 is treated as 1.
COMMAND(celebration) {  // celebration 2: today, with the second of its programmes
    Calendar::wish(world, "celebration", true);
    const int count = int(std::size(kProgrammes));
    programmes(world) = {Calendar::now(world, "celebration").first,
                         (int(std::max<int64_t>(1, words.number(0, 1))) - 1) % count};
}
