#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the ways of fighting other players mean, for who is old enough to be attacked.
class PKModeGuidePanel : public BasePanel {
public:
    PKModeGuidePanel();
};
