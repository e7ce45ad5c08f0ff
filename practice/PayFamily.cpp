// Gifts for a recharge: for the first one in three parts, for the second, and for the first one of each day.
#include <algorithm>
#include <set>

#include "gameconfig/payRebate.h"
#include "practice/Announce.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/pay.h"

namespace {

enum Type { First = 1, Daily = 2, Second = 5 };

struct Rebates {
    int recharges = 0;
    int64_t firstDay = 0, secondGold = 0, fetchedDay = 0;  // when today's was fetched
    std::set<int> first, second, daily;                    // taken parts
};
const Kept<Rebates> rebates{"rebates"};

std::set<int>& takenOf(Player& p, int type) {
    Rebates& mine = rebates(p);
    return type == First ? mine.first : type == Second ? mine.second : mine.daily;
}

/// Nothing when all of them are taken, or today's, or when there is no such gift.
std::optional<m_pay_rebate_info_toc> recordOf(World& world, Player& p, int type) {
    if (type != First && type != Daily && type != Second) return {};
    const Rebates& mine = rebates(p);
    const auto& taken = takenOf(p, type);
    const auto& rows = gameconfig::payRebateDays[type];
    if (taken.size() >= rows.size() || (type == Daily && mine.fetchedDay == today())) return {};
    m_pay_rebate_info_toc record{.pay_type = type, .fetch_lst = {taken.begin(), taken.end()}};
    record.pay_money = type == First    ? world.counted(p, "recharge")
                       : type == Second ? mine.secondGold
                                        : world.counted(p, "recharge", today());
    for (const auto* row : rows) {
        const bool isDue = type != First || (mine.firstDay && today() - mine.firstDay >= row->payId - 1);
        if (record.pay_money >= std::max(1, row->needPay) && isDue && !taken.contains(row->payId))
            record.can_fetch_list.push_back(row->payId);
    }
    if (type == Daily && !record.can_fetch_list.empty()) record.can_fetch_list.resize(1);  // a day's gift is one
    return record;
}

void tell(World& world, Player& p, int type) {
    if (const auto record = recordOf(world, p, type)) p.send(*record);
}

void fetch(World& world, Player& p, const m_pay_rebate_fetch_tos& m) {
    const auto record = recordOf(world, p, m.pay_type);
    const auto* row = gameconfig::payRebate2(m.pay_type, m.pay_id);
    if (!record || !row || !std::ranges::count(record->can_fetch_list, m.pay_id))
        return p.send(m_pay_rebate_fetch_toc{.err_code = Refusal::NothingToFetch});
    takenOf(p, m.pay_type).insert(m.pay_id);
    if (m.pay_type == Daily) rebates(p).fetchedDay = today();
    const std::vector<Reward>* const kOwn[] = {&row->warriorReward, &row->magicianReward, &row->taoismReward};
    const auto& own = *kOwn[std::clamp(p.account->role.attr.category, 1, 3) - 1];
    world.give(p, own);
    world.give(p, row->reward);
    const auto& best = own.empty() ? row->reward : own;
    if (row->templete && !best.empty()) announce(world, p, row->templete, {std::to_string(best[0].id)});
    p.send(m_pay_rebate_fetch_toc{.pay_type = m.pay_type, .pay_id = m.pay_id});
}

}  // namespace

FAMILY(pay) {
    const auto tellAll = [&world](Player& p) {
        for (const int type : {First, Second, Daily}) tell(world, p, type);
    };
    world.onEnter.push_back(tellAll);
    world.onDay.push_back(tellAll);
    requests.on<m_pay_rebate_info_tos>([&world](Player& p, const auto& m) { tell(world, p, m.pay_type); });
    requests.on<m_pay_rebate_fetch_tos>([&world](Player& p, const auto& m) { fetch(world, p, m); });
    world.onCount.push_back([tellAll](Player& p, const std::string& what, int64_t gold) {
        if (what != "recharge") return;
        Rebates& mine = rebates(p);
        if (!mine.recharges++) mine.firstDay = today();
        else mine.secondGold += gold;
        tellAll(p);
    });
}
