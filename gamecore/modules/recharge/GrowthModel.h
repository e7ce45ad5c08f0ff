#pragma once
#include <map>

#include "gamecore/ui/BaseModel.h"
#include "proto/fund.h"

struct growth_fundRow;

/// Gold that is given once and returns step by step: the investment by days, the growth fund by rebirths.
class GrowthModel : public BaseModel<GrowthModel> {
public:
    enum Type { Investment = 1, Fund = 2 };
    using Steps = std::map<int, int>;              // row of `growth_fund` → state
    std::map<int, std::map<int, Steps>> fundInfo;  // observed; by type, then purchase

    void setFundInfo(const m_growth_fund_info_toc& info);
    const Steps* getFundInfo(int type, int purchase) const;  // nothing before it was told
    static const growth_fundRow* getPurchase(int type);      // what it costs, and what comes back at once
    bool isNotice(int type) const;                           // a step can be fetched
    bool isNotice() const { return isNotice(Investment) || isNotice(Fund); }
    void belongTo(int64_t role);  // forgets what was another one's

private:
    int64_t whose_ = 0;
};
