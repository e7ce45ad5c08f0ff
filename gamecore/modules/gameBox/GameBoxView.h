#pragma once
#include "gamecore/ui/BasePanel.h"

/// Offers the companion app.
class GameBoxView : public BasePanel {
public:
    GameBoxView();
};
