#pragma once
#include <cstdint>

#include "engine/base/Scope.h"
#include "engine/base/Signal.h"
#include "gamecore/events/Goal.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/onlineReward.h"

/// Gifts for the time that the hero is online today. The server counts it, and is asked again when the next one is due.
class OnlineRewardModel : public BaseModel<OnlineRewardModel> {
public:
    void updateOnlineRewardData(const m_online_reward_toc& reply);
    void forget();  // another role was here for another time
    Signal<> online_reward;

    std::vector<Goal> getOnlineRewardList() const;
    bool isKnown() const { return toldAt_ > 0; }
    int64_t getDailyTime() const;   // seconds, up to now
    int64_t getRemainTime() const;  // until the next one; 0: none is ahead
    bool isHaveReward() const { return Goals::hasReady(getOnlineRewardList()); }
    int getAlreadyGetCnt() const;

private:
    int64_t toldAt_ = 0;
    m_online_reward_toc told_;
    Scope next_;
};
