#pragma once
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseModel.h"

struct levelNoticeRow;

/// The gift of a level that the hero has reached, and the notice of what a level brings.
class LevelRewardModel : public BaseModel<LevelRewardModel> {
public:
    int level = 0;  // whose gift waits; 0: none does; observed

    enum Kind { Notice = 1, Gift };          // as claims name them
    int noticeLevel = 0;                     // whose notice the server has told last
    const levelNoticeRow* notice = nullptr;  // that is shown; observed

    enum Step { Wait, Claim, Show, Hide };
    static Step getNoticeStep(const levelNoticeRow* row, int heroLevel);

    static GoodsList rewardsOf(int level);  // for the own class; none: only the server knows what it holds
    static int getShownLevel();             // of such a gift his own
};
