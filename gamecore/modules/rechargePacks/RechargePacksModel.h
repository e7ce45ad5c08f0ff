#pragma once
#include <map>

#include "gamecore/ui/BaseModel.h"
#include "proto/pay.h"

/// The gifts for a first and a second recharge, and for the first one of a day.
class RechargePacksModel : public BaseModel<RechargePacksModel> {
public:
    enum Type { First = 1, Second = 5 };
    std::map<int, m_pay_rebate_info_toc> records;  // observed
    /// Nothing once the gift is taken.
    const m_pay_rebate_info_toc* getRechargeData(int type) const {
        const auto it = records.find(type);
        return it == records.end() ? nullptr : &it->second;
    }
};
