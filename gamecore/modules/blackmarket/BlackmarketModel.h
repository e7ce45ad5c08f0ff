#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/blackmarket.h"

/// What the black market has, as the server told it last, and whether its button has a red dot.
class BlackmarketModel : public BaseModel<BlackmarketModel> {
public:
    m_black_market_info_toc info;  // observed

    void updateInfo(const m_black_market_info_toc& now);
    static bool isSoldOut(const p_black_market_goods& offer) { return offer.buy_num >= offer.total_num; }

    bool isNotice() const { return isNExist_; }
    /// The player has seen the market. Counts only while the dot is there; it then stays away for this run.
    void setClickStatus(bool clicked);

private:
    bool isClicked_ = false, isNExist_ = false;
};
