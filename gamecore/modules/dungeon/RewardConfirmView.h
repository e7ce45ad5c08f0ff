#pragma once
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/ui/BasePanel.h"

/// The reward of a dungeon that was cleared or swept: once for nothing, or several times over for gold. It closes when
/// the reward is taken, or with the map.
class RewardConfirmView : public BasePanel {
public:
    explicit RewardConfirmView(const DungeonReward& reward);
    void onEnter() override;
    void onCloseClickedHandler() override;
    void setGuideObject() override;

private:
    void claim(int times);
    const DungeonReward reward_;
    class ClaimButtons* buttons_;
};
