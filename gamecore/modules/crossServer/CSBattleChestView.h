#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// On the field of chests: what comes when, how many he has, and the way to more.
class CSBattleChestView : public ContestPanel {
public:
    CSBattleChestView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    MultiLabel *end_, *boss_, *box_, *iron_, *copper_;
};
