#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"

/// How often the hero has signed in. Rewards go by that count, not by the date, and after the last one begin anew.
class CheckInModel : public BaseModel<CheckInModel> {
public:
    void setData(int days, bool today);
    /// This month: the days on which he signed in, and the last gift for several of them that was taken.
    struct Month {
        std::vector<int> checks;
        int reward_id = 0;
        int getNextRewardId() const;  // the first that was reached and not taken; 0: none
    } month;
    void belongTo(int64_t role);
    Signal<> changed;

    bool isKnown() const { return known_; }
    bool hasSignedToday() const { return today_; }
    int getDays() const { return days_; }
    int getSigned() const;     // of the present round
    int getDayToShow() const;  // the one just signed, or the next
    bool maySign(int day) const { return known_ && !today_ && day == getDayToShow(); }

private:
    int64_t whose_ = 0;
    int days_ = 0;
    bool today_ = false, known_ = false;
};
