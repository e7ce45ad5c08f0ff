// The first days after a merge.
#include "gameconfig/hefu_danri.h"
#include "gameconfig/hefu_tanbao.h"
#include "gameconfig/hefu_xiaofei_geren.h"
#include "gameconfig/hefu_xiaofeisongli.h"
#include "gameconfig/jieri_jinjie.h"
#include "practice/AdvanceOffer.h"
#include "practice/Campaign.h"
#include "practice/Feasts.h"
#include "practice/Shops.h"
#include "proto/carnival.h"
#include "proto/hefu.h"

static const Kept<AdvanceBought> bought{"advancedAfterMerge"};

/// The first five payments of 648 元 a day bring twice their gold.
static constexpr int kDoubles = 5;
// Compared with the gold of a payment and also sent to the client as the key of the doubled offer,
// so both uses must keep the same number.
static constexpr int64_t kDoubled = 64800;
static const KeptToday<int> doubled{"doubledAfterMerge"};
// The key is in the list while the season of the merge runs and fewer than five doublings were
// used today; otherwise the list goes out empty, which tells the client that there is none left.
static void tellDoubles(World& world, Player& p) {
    m_hefu_double_pay_info_toc info;
    if (Calendar::now(world, "merged") && doubled(p) < kDoubles) info.double_list.push_back({.key = kDoubled});
    p.send(info);
}

FAMILY(hefu) {
    constexpr int kRanking = 3, kPacks[] = {2001112, 2001113};
    // Either season opens these two packs. The calendar is read inside the function, so the answer
    // follows the seasons without registering the packs again.
    for (const int pack : kPacks)
        Shops::seasons[pack] = [&] { return Calendar::now(world, "merged") || Calendar::now(world, "festival"); };
    Campaign& merged = Campaign::start(
        world,
        {.season = "merged",
         .icon = 17,
         .pages = {{.type = 1,
                    .counter = "recharge",
                    .goals = Campaign::each(gameconfig::hefu_danri,
                                            [](const auto& row) -> Campaign::Goal {
                                                // The table names a single item, so it is wrapped
                                                // into a reward of one piece; the gold is the target
                                                // that the day's counter must reach.
                                                return {row.activity, row.gold, {{row.reward_id, 1}}, row.showoff};
                                            }),
                    .daily = true,
                    .late = "累充有礼"},
                   {.type = 2,
                    .counter = "hunt",
                    .goals = Campaign::each(gameconfig::hefu_tanbao,
                                            [](const auto& row) -> Campaign::Goal {
                                                return {row.id, row.tanbao_cishu, {{row.reward_id, 1}}, row.showoff};
                                            }),
                    .late = "宝藏有礼"},
                   {.type = kRanking,
                    .counter = "spend",
                    .goals = Campaign::each(gameconfig::hefu_xiaofei_geren,
                                            [](const auto& row) -> Campaign::Goal {
                                                // This page and type 12 below both read the "spend"
                                                // counter, each with goals of its own, so the same
                                                // spending moves both.
                                                return {row.id, row.target, {{row.reward_id, 1}}};
                                            }),
                    .late = "消费排行"},
                   {.type = 12,
                    .counter = "spend",
                    .goals = Campaign::each(gameconfig::hefu_xiaofeisongli,
                                            [](const auto& row) -> Campaign::Goal {
                                                // This table holds a whole reward, which is passed
                                                // on as it is.
                                                return {row.id, row.target, row.reward, row.showoff};
                                            }),
                    .late = "消费送礼"}},
         .tell = [&world](Player& p, const Campaign::Answer& a) {
             p.send(m_hefu_info_toc{.type = a.type,
                                    .end_time = Calendar::now(world, "merged").left(),
                                    .progress = a.total,
                                    .reward_list = a.as<p_hefu_reward>()});
         }});
    requests.on<m_hefu_info_tos>([&](Player& p, const auto& m) { merged.ask(p, m.type); });
    requests.on<m_hefu_fetch_tos>(
        [&](Player& p, const auto& m) { p.send(m_hefu_fetch_toc{.error_code = merged.claim(p, m.type, m.id)}); });
    requests.on<m_hefu_consume_rank_tos>([&world](Player& p, const auto&) {
        m_hefu_consume_rank_toc reply;
        for (const auto& [place, id, name] : Feasts::board(world, "merged"))
            reply.rank_list.push_back({place, id, name});
        p.send(reply);
    });
    requests.on<m_hefu_double_pay_info_tos>([&world](Player& p, const auto&) { tellDoubles(world, p); });
    // Grants the same gold once more. The amount must be exactly 64800: two smaller payments with
    // that sum bring nothing. The fifth finds the count at 4 and passes, the sixth finds 5 and
    // returns. The client is told after the count has gone up, so the fifth makes the offer
    // vanish.
    world.onCount.push_back([&](Player& p, const std::string& what, int64_t gold) {
        if (what != "recharge" || gold != kDoubled || !merged.isOn() || doubled(p) >= kDoubles) return;
        ++doubled(p);
        world.gain(p, Money::Gold, gold);
        tellDoubles(world, p);
    });
    // Gives 0 outside the season, so a purchase of an earlier day matches neither then nor on a
    // later day.
    const auto day = [&world] { return Calendar::now(world, "merged") ? today() : 0; };  // each has an offer of its own
    const auto tellAdvanced = [=](Player& p) {
        // A run of 0 would equal day() outside the season and look like a purchase; the first test
        // prevents that.
        const bool is = bought(p).run && bought(p).run == day();
        p.send(m_merge_jinjie_info_toc{is ? bought(p).system : 0, is ? bought(p).order : 0});
    };
    requests.on<m_merge_jinjie_info_tos>([=](Player& p, const auto&) { tellAdvanced(p); });
    // Both lambdas are copied in, because they are locals of this function and the handler
    // outlives it. The state goes out after the purchase, since it is read from the record that
    // the purchase works on.
    requests.on<m_merge_jinjie_buy_tos>([=, &world](Player& p, const auto& m) {
        p.send(m_merge_jinjie_buy_toc{
            buyAdvance(world, p, day(), bought(p), gameconfig::jieri_jinjie2(m.jinjie_id, m.jinjie_level))});
        tellAdvanced(p);
    });
}
