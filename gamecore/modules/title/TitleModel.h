#pragma once
#include <map>
#include <vector>

#include "gamecore/ui/BaseModel.h"

struct titleVORow;

/// Which titles there are, and how the player stands to each. Those he owns and wears are the role's.
class TitleModel : public BaseModel<TitleModel> {
public:
    static constexpr int kVip = 1040;  // the members' own, which needs no place
    enum class State { Worn, Owned, Locked };
    enum Category { All = 1, Normal, Event };

    std::map<int, int64_t> ends;  // of those that end

    static bool isWorn(int title);
    static State stateOf(int title);
    /// First what he wears, then what he owns, then what he could win.
    static std::vector<int> list(Category category);
    /// Some kinds need no place; of the others only so many are worn at once.
    static bool takesPlace(int title);
    static int countPlaces();
    static bool hasPlaceFor(int title);
    int64_t getSecondsLeft(int title) const;  // 0: for good, or over
};
