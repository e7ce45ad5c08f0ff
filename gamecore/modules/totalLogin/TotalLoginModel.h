#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"

/// Fifteen days on which somebody comes. Each brings a reward, and the ring beside them grows with them.
class TotalLoginModel : public BaseModel<TotalLoginModel> {
public:
    static constexpr int kWelfare = 9, kOpenLevel = 70;  // its kind of welfare; from when on it is shown
    enum Status { Ahead, Ready, Taken };

    std::vector<int32_t> reward_status;  // by day; observed

    Status getStatus(int day) const {
        return day >= 1 && day <= int(reward_status.size()) ? Status(reward_status[size_t(day) - 1]) : Ahead;
    }
    int getRewardId() const;   // the first day that can be taken; 0: none
    int getRingLevel() const;  // days on which he came
    bool isOver() const;       // all taken
    static int ringOf(int level);
};
