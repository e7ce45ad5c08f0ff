#pragma once
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"

/// What was won, over the whole screen, unless the player has had enough of it for this time.
void showPrizes(RewardTip::Title title, std::vector<p_reward> prizes);
