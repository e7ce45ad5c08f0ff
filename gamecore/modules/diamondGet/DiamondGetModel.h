#pragma once
#include "gamecore/ui/BaseModel.h"

/// The red packet for whoever is in the game at its hours.
class DiamondGetModel : public BaseModel<DiamondGetModel> {
public:
    int can_fetch_id = 0;  // 0: none to take
    static bool isInTimeFn();
    bool isCanReward() const { return can_fetch_id && isInTimeFn(); }
};
