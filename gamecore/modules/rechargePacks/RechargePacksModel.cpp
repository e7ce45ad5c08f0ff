/*
 * Tells for each kind of gift which parts are taken, ready or still ahead, out of the records kept
 * by type and the rows of the pay rebate table. stateOf is the base: isReady puts it to every row,
 * and getCurrent picks the part it compares with. take changes a record after a grant and
 * announces it last, so that observers see the finished state.
 */
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"

#include <algorithm>

#include "gameconfig/payRebate.h"

static bool has(const std::vector<int32_t>& list, int id) { return std::ranges::find(list, id) != list.end(); }

const m_pay_rebate_info_toc* RechargePacksModel::getRechargeData(int type) const {
    const auto it = records.find(type);
    return it == records.end() ? nullptr : &it->second;
}

RechargePacksModel::State RechargePacksModel::stateOf(int type, int payId) const {
    const auto* record = getRechargeData(type);
    if (!record) return Ahead;
    if (has(record->fetch_lst, payId)) return Taken;
    if (record->pay_money < 1) return Ahead;
    // For these two the record itself lists what is due; for the rest it is the first untaken
    // part, once enough was paid.
    if (type == First || type == Merged) return has(record->can_fetch_list, payId) ? Ready : Ahead;
    const auto* row = gameconfig::payRebate2(type, payId);
    return payId == getCurrent(type) && row && record->pay_money >= row->needPay ? Ready : Ahead;
}

bool RechargePacksModel::isReady(int type) const {
    return std::ranges::any_of(gameconfig::payRebateDays[type],
                               [&](const auto* row) { return stateOf(type, row->payId) == Ready; });
}

int RechargePacksModel::getCurrent(int type) const {
    const auto* record = getRechargeData(type);
    const auto& rows = gameconfig::payRebateDays[type];
    for (const auto* row : rows)
        if (!record || !has(record->fetch_lst, row->payId)) return row->payId;
    return rows.empty() ? 1 : rows.back()->payId;
}

void RechargePacksModel::take(int type, int payId) {
    const auto it = records.find(type);
    if (it == records.end()) return;
    auto& record = it->second;
    std::erase(record.can_fetch_list, payId);
    if (!has(record.fetch_lst, payId)) record.fetch_lst.push_back(payId);
    const bool isWhole = std::ranges::all_of(gameconfig::payRebateDays[type],
                                             [&](const auto* row) { return has(record.fetch_lst, row->payId); });
    // This erase ends the life of `record`, so nothing below may use it. A Merged record stays
    // even when all is taken.
    if (type != Merged && (isWhole || type == Daily)) records.erase(it);  // tomorrow the server tells of the next day
    modelChanged(&RechargePacksModel::records);
}
