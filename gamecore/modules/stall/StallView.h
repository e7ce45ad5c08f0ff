#pragma once
#include "gamecore/modules/stall/StallEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

/// The market: what everybody sells, what the player sells, what he got for it.
class StallView : public UITabBasePanel {
public:
    explicit StallView(const OpenStall& how);
};
