#pragma once
#include "gamecore/ui/BasePanel.h"

/// A demon has come up: who he is, what he guards, and where the way to his den is open.
class TreasureFBBossView : public BasePanel {
public:
    TreasureFBBossView();

private:
    void transfer();
};
