#pragma once
#include "gamecore/ui/BasePanel.h"

/// The two are engaged.
class MarriageProposeSuccView : public BasePanel {
public:
    MarriageProposeSuccView();
};
