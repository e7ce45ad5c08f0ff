#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class RewardRow;
class UIButton;
class UITabBar;

/// The month as a calendar, with what several days of it bring. Nobody opens it: signing in counts without dates now.
class CheckInView : public BaseLayer {
public:
    struct Record {
        std::vector<int> checks;  // days of this month
        int reward_id = -1;       // the last tier that was taken; below 0: nothing is known
    };
    CheckInView(Size room, Record record);
    /// The first tier that was reached and not taken; 0: none.
    static int getNextRewardId(const Record& record);

private:
    void addMonth();
    void addTiers();
    void showTier(int tier);

    Layout layout_;
    const Record record_;
    RewardRow* rewards_ = nullptr;
};
