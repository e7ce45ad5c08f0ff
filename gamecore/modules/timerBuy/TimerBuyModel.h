#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/offers.h"

/// The pack that the server offers this player for some hours, one at a time.
class TimerBuyModel : public BaseModel<TimerBuyModel> {
public:
    m_timer_buy_info_toc data;  // observed
    int64_t getLeft() const;    // seconds; 0: no offer, or it has ended
};
