#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/ui/BasePanel.h"
#include "proto/p_climber.h"

/// The tower's floors with the right exit of each that is told, and who has climbed highest.
class CsClimbTowerView : public BasePanel {
public:
    CsClimbTowerView();
    void onEnter() override;

private:
    void refresh() override;
    RankTable<p_climber>* ranks_;
    Node* route_ = nullptr;
};
