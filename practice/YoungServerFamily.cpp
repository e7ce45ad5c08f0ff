// What a young server gives to all, to the castle's lord and to the fastest.
#include <algorithm>
#include <set>

#include "gameconfig/mergeServerGiftVO.h"
#include "gameconfig/quanminfuli.h"
#include "practice/Announce.h"
#include "practice/Events.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/youngserver.h"

namespace {

// Hands out welfare that a hero may fetch once, in limited numbers, and a daily gift for the
// holder of the castle lord's title. The best member level among the heroes opens the rows of the
// welfare table. tell and the fetch request judge a row by the same isOpen and fetchedInAll, so
// the list and the refusal agree. What was fetched is kept by hero, and the total is counted from
// those lists instead of being stored.
const Kept<std::vector<int>> fetched{"everybody's welfare"};

/// The best member of this server: there are others than those who play here.
int highestVip(World& world) {
    // The search starts at 9, so rows up to that level are open even when no hero has one.
    int highest = 9;
    for (const Account* hero : world.accounts.heroes())
        highest = std::max<int>(highest, hero->role.attr.super_vip_level);
    return highest;
}
/// Others come for theirs, too.
int fetchedInAll(World& world, const quanminfuliRow& row) {
    const auto heroes = world.accounts.heroes();
    const auto has = [&](Account* hero) { return std::ranges::count(fetched(*hero), row.activity_id) > 0; };
    // A third of the stock counts as gone from the start: of 30 pieces 10 are taken, and 20 heroes
    // can still fetch before the count reaches the maximum.
    return row.max / 3 + int(std::ranges::count_if(heroes, has));
}
bool isOpen(World& world, const quanminfuliRow& row) { return row.vipLevel <= highestVip(world); }

void tell(World& world, Player& p) {
    m_org_activity_info_toc reply{.max_vip_lv = highestVip(world)};
    for (const auto& row : gameconfig::quanminfuli.rows()) {
        const bool isFetched = std::ranges::count(fetched(p), row.activity_id) > 0;
        // A closed row reports 0 fetched, without the share of the others.
        reply.datas.push_back(
            {row.activity_id, isOpen(world, row), isFetched, isOpen(world, row) ? fetchedInAll(world, row) : 0});
    }
    p.send(reply);
}

const Kept<std::set<int>> titles{"titles"};
const KeptToday<std::vector<int>> kingsPiece{"castle lord's piece"};

}  // namespace

FAMILY(youngServer) {
    requests.on<m_org_activity_info_tos>([&world](Player& p, const m_org_activity_info_tos&) { tell(world, p); });
    Event::whenOther([&world](Player&) { return highestVip(world); }, [&world](Player& p) { tell(world, p); });
    requests.on<m_org_activity_fetch_tos>([&world](Player& p, const m_org_activity_fetch_tos& m) {
        const auto* row = gameconfig::quanminfuli[m.activity_id];
        // The row is tested first, since the later conditions read it. The count must still be
        // below the maximum, so the last piece can be fetched and the next try is refused.
        const bool may = row && isOpen(world, *row) && p.level >= row->role_lv_required &&
                         !std::ranges::count(fetched(p), m.activity_id) && fetchedInAll(world, *row) < row->max;
        if (!may) return p.send(m_org_activity_fetch_toc{.err_code = Refusal::NothingToFetch});
        // This entry both bars him from a second fetch and uses up one piece of the common stock.
        fetched(p).push_back(m.activity_id);
        world.gainExp(p, row->exp);
        world.gain(p, Money::BoundSilver, row->silver);
        world.gain(p, Money::BoundGold, row->gold);
        announce(world, p, row->reward_broadcast, {std::to_string(row->exp + row->silver + row->gold)});  // one of them
        p.send(m_org_activity_fetch_toc{});
    });
    requests.on<m_merge_shop_buy_tos>([&world](Player& p, const m_merge_shop_buy_tos& m) {
        constexpr int kCastle = 13, kLord = 1019;
        const auto refuse = [&](const char* why) {
            p.send(m_merge_shop_buy_toc{.err_code = Refusal::Failed, .reason = why, .gift_id = m.gift_id});
        };
        const auto* gift = gameconfig::mergeServerGiftVO[m.gift_id];
        if (!gift || gift->activityType != kCastle) return refuse("没有这件礼物");
        if (!titles(p).contains(kLord)) return refuse("非王城城主不能领取!");
        // Whether the list is empty decides, not which gift is in it: one gift of this kind a day,
        // whatever its id.
        if (!kingsPiece(p).empty()) return refuse("你今天已领取!");
        kingsPiece(p).push_back(m.gift_id);
        world.give(p, gift->categoryReward1);
        p.send(m_merge_shop_buy_toc{.gift_id = m.gift_id});
    });
}
