/*
 * Keeps the present period, the past ones and the state of payments, and answers what may be
 * bought and whether the player has won. told() takes in the server's message: it replaces now and
 * strikes from ordered what has been paid. Between messages order() and notBought() change
 * ordered, and report it only when the set really changed.
 */
#include "gamecore/modules/crossLottery/CrossLotteryModel.h"

#include <algorithm>

#include "gameconfig/crossLottery.h"
#include "gamecore/common/rules/TimeText.h"

/// Others buy as well: only his own shares, or another period, tell that a payment is over.
void CrossLotteryModel::told(const m_cross_lottery_info_toc& period) {
    // Another period starts with nothing on order; within the same one, 600 in has_buy_gold
    // strikes out 6.
    std::set<int> open = now && now->id == period.id ? ordered : std::set<int>();
    for (const int gold : period.has_buy_gold) open.erase(gold / 100);
    // begun must stay a part of ordered, for a lost connection puts it in ordered's place.
    std::erase_if(begun, [&](int yuan) { return !open.contains(yuan); });
    setModel(&CrossLotteryModel::now, std::optional(period), true);
    setModel(&CrossLotteryModel::ordered, std::move(open));
}
void CrossLotteryModel::order(int yuan) {
    latest = yuan;
    if (yuan && ordered.insert(yuan).second) modelChanged(&CrossLotteryModel::ordered);
}
/// Those before it may be paid all the same.
void CrossLotteryModel::notBought() {
    // With latest 0 nothing is removed, since order() never enters a 0.
    begun.erase(latest);
    if (ordered.erase(latest)) modelChanged(&CrossLotteryModel::ordered);
}
bool CrossLotteryModel::hasWon() const {
    return now && now->status == Drawn && now->award_no && std::ranges::count(now->my_no_list, now->award_no);
}

bool CrossLotteryModel::mayBuy(const Offer& offer) const {
    return now && now->status == OnSale && now->remain_amount >= offer.shares && !hasBought(offer) &&
           !ordered.contains(offer.yuan);
}
bool CrossLotteryModel::hasBought(const Offer& offer) const {
    return now && std::ranges::count(now->has_buy_gold, offer.yuan * 100);
}

std::vector<p_lottery_period> CrossLotteryModel::periods(Tab tab, int64_t player) const {
    auto list = tab == All ? history : own;
    if (tab == Won) std::erase_if(list, [&](auto& p) { return p.role_id != player; });
    for (auto& period : list) {
        const auto mine = std::ranges::find(own, period.id, &p_lottery_period::id);
        // A period missing from own keeps the numbers it came with.
        if (tab == All && mine != own.end()) period.my_no_list = mine->my_no_list;
    }
    std::ranges::stable_sort(list, std::ranges::greater(), &p_lottery_period::id);
    return list;
}

bool CrossLotteryModel::isGoingOn(const p_lottery_period& period) const {
    return now && now->id == period.id && now->status < Drawn;
}

bool CrossLotteryModel::isBound(int item) {
    for (const auto& row : gameconfig::crossLottery.rows())
        for (const auto& goods : row.goods)
            if (goods.id == item) return goods.isBound();
    // An item that no row lists counts as bound.
    return true;
}

std::string CrossLotteryModel::moment(int64_t ms) {
    std::string fraction = std::to_string(1000 + ms % 1000);  // 5 of them are .005
    fraction[0] = '.';
    return GameUtil::getFormatDate3(ms / 1000) + fraction;
}
