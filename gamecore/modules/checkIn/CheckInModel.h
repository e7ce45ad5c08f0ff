#pragma once
#include <cstdint>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"

/// How often the hero has signed in. Rewards go by that count, not by the date, and after the last one begin anew.
class CheckInModel : public BaseModel<CheckInModel> {
public:
    void setData(int days, bool today);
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
