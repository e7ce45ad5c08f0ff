#pragma once
#include <map>

#include "gamecore/ui/BaseModel.h"
#include "proto/pay.h"

struct payRebateRow;

/// Gifts for a first and a second recharge, for the first one of a day, and for those on a merged server.
class RechargePacksModel : public BaseModel<RechargePacksModel> {
public:
    enum Type { First = 1, Daily = 2, Total = 4, Second = 5, Merged = 7 };
    enum State { Ahead = 1, Ready, Taken };
    std::map<int, m_pay_rebate_info_toc> records;  // observed

    /// Nothing once all gifts are taken, or today's.
    const m_pay_rebate_info_toc* getRechargeData(int type) const;
    State stateOf(int type, int payId) const;
    bool isReady(int type) const;    // any of them can be taken
    int getCurrent(int type) const;  // the first one that isn't taken; all are: the last
    void take(int type, int payId);  // it was granted
};
