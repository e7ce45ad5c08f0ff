#pragma once
#include "gamecore/events/EventPage.h"

/// Who spends most, with a reward for each place, and over it what everybody gets who reaches a sum of his own. The
/// ranking comes with the answer or by `event().ranked`.
struct SpendingRank {
    struct Prize {
        int place;  // from 1
        GoodsList rewards;
    };
    std::function<std::vector<Prize>()> prizes;
    std::function<std::vector<Goal>()> goals;  // his own; the first that he has not taken yet is on show
    std::function<void()> recharge;            // leads there, and the window closes
    std::string vacant = "虚位以待";           // stands where nobody is yet
    bool isFramed = false;                     // names stand in 【】
};
EventPage::Maker spendingRank(SpendingRank how);
