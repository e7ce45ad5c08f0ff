#pragma once
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseModel.h"

/// The gift of a level that the hero has reached.
class LevelRewardModel : public BaseModel<LevelRewardModel> {
public:
    int level = 0;  // whose gift waits; 0: none does; observed

    static GoodsList rewardsOf(int level);  // for the own class; none: only the server knows what it holds
    static int getShownLevel();             // of such a gift his own
};
