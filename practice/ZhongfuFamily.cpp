// The feast of a server that stays alone.
#include "gameconfig/zhongfu_all.h"
#include "gameconfig/zhongfu_chongzhifangsong.h"
#include "gameconfig/zhongfu_chongzhifanli.h"
#include "gameconfig/zhongfu_danri.h"
#include "gameconfig/zhongfu_denglu.h"
#include "gameconfig/zhongfu_jinjie.h"
#include "gameconfig/zhongfu_tanbao.h"
#include "gameconfig/zhongfu_xiaofei_geren.h"
#include "gameconfig/zhongfu_xiaofeisongli.h"
#include "practice/AdvanceOffer.h"
#include "practice/Announce.h"
#include "practice/Campaign.h"
#include "practice/Feasts.h"
#include "practice/Post.h"
#include "proto/zhongfu.h"

// Runs a seasonal campaign whose pages reward logins, payments, hunts and spending. The Campaign
// gets the pages with their counters and goals, and the requests for news and rewards go through
// it; tell turns its answer into the client's message. Payments also reach payBack through
// world.onCount, which sends rebates and gifts by letter. The offer for advancing is bought apart
// from the pages, and its record, bought, is shown only during the season run it belongs to.
static const Kept<AdvanceBought> bought{"advancedForLess"};

/// Some tabs are there for a day.
static bool isListed(World& world, int tab) {
    // A tab needs three things at once: a row, a running season, and dates that hold the server's
    // day. Without a row the other two are not asked.
    const auto* row = gameconfig::zhongfu_all[tab];
    return row && Calendar::now(world, "midserver") && row->start_end_date.holds(world.serverDay(), world.isMerged());
}

static auto recharges(World& world, int type) {
    // The goals are built at each call, so a tab whose day has passed yields none. The type is
    // captured by value because the function outlives this call.
    return [&world, type](Player&) {
        std::vector<Campaign::Goal> goals;
        if (!isListed(world, type)) return goals;
        for (const auto* row : gameconfig::zhongfu_danri2[type])
            goals.push_back({row->numberid, row->gold, {{row->reward_id, 1}}, row->showoff});
        return goals;
    };
}

/// The words of a table's letter, "~p" by "~p".
static std::string filled(std::string_view words, std::initializer_list<int64_t> numbers) {
    std::string text(words);
    // Each number takes the first mark that is left: "~p of ~p" with 100 and 10 becomes "100 of
    // 10". Numbers put in hold no mark themselves, so none is replaced twice, and numbers without
    // a mark are dropped.
    for (const int64_t number : numbers)
        if (const size_t at = text.find("~p"); at != std::string::npos) text.replace(at, 2, std::to_string(number));
    return text;
}
/// What each payment brings besides comes by letter.
static void payBack(World& world, Player& p, int64_t gold) {
    constexpr int kRebate = 3, kGiveaway = 4, kBoundGold = 21000111;
    // Both ends of a row's range belong to it, and a payment within several rows brings a letter
    // for each.
    for (const auto& row : gameconfig::zhongfu_chongzhifanli.rows())
        if (isListed(world, kRebate) && row.recharge_min <= gold && gold <= row.recharge_max)
            writeLetter(world, p.name, std::string(row.title), filled(row.mail, {gold, row.return_gold}),
                        {{kBoundGold, row.return_gold, true}});
    if (!isListed(world, kGiveaway)) return;
    // Only the first row is used, and it is read without a test, so the table must not be empty.
    const auto& gift = *gameconfig::zhongfu_chongzhifangsong.rows().begin();
    // The colons are needed: inside its own initializer the plain name would mean this variable.
    // The sum is taken to hold the present payment already, which the next line subtracts again.
    const int64_t today = world.counted(p, "recharge", ::today());
    // Counts the multiples of the target that this payment crossed: with a target of 1000, 800
    // paid earlier and 1500 now, it is 2300 / 1000 - 800 / 1000 = 2. Small payments thus add up
    // over the day, and no multiple is rewarded twice.
    const int64_t times = today / gift.money_target - (today - gold) / gift.money_target;
    std::vector<Reward> goods = gift.reward_id;
    for (Reward& reward : goods) reward.count *= times;
    // No multiple crossed, no letter; the goods would all have a count of 0.
    if (times) writeLetter(world, p.name, std::string(gift.title), filled(gift.mail, {today}), goods);
}

FAMILY(zhongfu) {
    // The two ones are unrelated: kLogin is the type of a page, kTriple a value of the fetch
    // request's ext field.
    constexpr int kLogin = 1, kAdvance = 10, kTriple = 1;
    // The handlers below use the campaign after this function has returned, so it must be a
    // reference to something that lives on and not a local copy.
    Campaign& feast = Campaign::start(
        world,
        {.season = "midserver",
         .icon = 16,
         .pages = {{.type = kLogin,
                    .counter = "login",
                    .goals = [](Player&) -> std::vector<Campaign::Goal> {
                        // The page has a single goal, reached with a count of one login; the
                        // table's first row gives the reward.
                        const auto& row = *gameconfig::zhongfu_denglu.rows().begin();
                        return {{row.id, 1, {{row.reward_id, 1}}}};
                    },
                    .daily = true},
                   {.type = 2, .counter = "recharge", .goals = recharges(world, 2), .daily = true, .late = "累充有礼"},
                   {.type = 5, .counter = "recharge", .goals = recharges(world, 5), .daily = true, .late = "累充有礼"},
                   {.type = 6,
                    .counter = "hunt",
                    .goals = Campaign::each(gameconfig::zhongfu_tanbao,
                                            [](const auto& row) -> Campaign::Goal {
                                                return {row.id, row.tanbao_cishu, {{row.reward_id, 1}}, row.showoff};
                                            }),
                    .late = "宝藏有礼"},
                   {.type = 9,
                    .counter = "spend",
                    .goals = Campaign::each(gameconfig::zhongfu_xiaofei_geren,
                                            [](const auto& row) -> Campaign::Goal {
                                                return {row.id, row.target, {{row.reward_id, 1}}, row.showOff};
                                            }),
                    .late = "消费排行"},
                   {.type = 11,
                    .counter = "spend",
                    .goals = Campaign::each(gameconfig::zhongfu_xiaofeisongli,
                                            [](const auto& row) -> Campaign::Goal {
                                                return {row.id, row.target, row.reward, row.showoff};
                                            }),
                    .late = "消费送礼"}},
         .tell =
             [&world](Player& p, const Campaign::Answer& a) {
                 // The client wants the seconds that remain, not the moment of the end; 0 stands
                 // for a page without an end.
                 m_zhongfu_info_toc reply{.type = a.type, .count_down = a.end ? a.end - unixTime() : 0};
                 reply.list = a.as<p_zhongfu>();
                 // A purchase from an earlier run stays in the account, but must not show up as
                 // bought in this one.
                 if (bought(p).run == Calendar::now(world, "midserver").first)
                     reply.jinjie_id = bought(p).system, reply.jinjie_level = bought(p).order;
                 p.send(reply);
             },
         .tellReady = [](Player& p, const auto& types) { p.send(m_zhongfu_can_fetch_toc{types}); }});
    requests.on<m_zhongfu_info_tos>([&](Player& p, const auto& m) { feast.ask(p, m.type); });
    requests.on<m_zhongfu_fetch_tos>([&](Player& p, const auto& m) {
        const auto& login = *gameconfig::zhongfu_denglu.rows().begin();
        const bool triple = m.type == kLogin && m.ext == kTriple;
        if (triple) {
            // Asked before he pays, so that a login reward which is not ready costs him no gold.
            const auto now = feast.answer(p, kLogin).goals;
            if (now.empty() || now[0].status != Campaign::Ready)
                return p.send(m_zhongfu_fetch_toc{.err_code = Refusal::NothingToFetch});
            if (const int missing = world.pay(p, Money::Gold, login.gold))
                return p.send(m_zhongfu_fetch_toc{.err_code = missing});
            // Two here, and the single one of the ordinary claim below, make three.
            world.give(p, {{login.reward_id, 2}});
        }
        const int why = feast.claim(p, m.type, m.id);
        // The text of the announcement depends on whether he paid for the triple reward.
        if (!why && m.type == kLogin) announce(world, p, triple ? login.showoff_2 : login.showoff_1);
        p.send(m_zhongfu_fetch_toc{.err_code = why});
    });
    requests.on<m_zhongfu_rank_tos>([&](Player& p, const auto& m) {
        m_zhongfu_rank_toc reply{.type = m.type};
        for (const auto& [place, id, name] : Feasts::board(world, "midserver")) reply.list.push_back({id, name, place});
        p.send(reply);
    });
    requests.on<m_zhongfu_jinjie_buy_tos>([&](Player& p, const auto& m) {
        const int why = buyAdvance(world, p, Calendar::now(world, "midserver").first, bought(p),
                                   gameconfig::zhongfu_jinjie2(m.jinjie_id, m.jinjie_level));
        p.send(m_zhongfu_jinjie_buy_toc{.err_code = why});
        // The reply to the purchase carries only an error code; what he bought travels in the
        // page's answer, so that is sent again.
        if (!why) feast.ask(p, kAdvance);
    });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t gold) {
        // onCount speaks of other counters, too; only for this one is the amount a payment.
        if (what == "recharge") payBack(world, p, gold);
    });
}
