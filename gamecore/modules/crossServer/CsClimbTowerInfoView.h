#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// On the tower's floors: the way to the route, and what there is to find.
class CsClimbTowerInfoView : public ContestPanel {
public:
    CsClimbTowerInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    MultiLabel *pig_, *chests_, *bosses_;
    bool isAtExit_ = true;  // he may have arrived there
};
