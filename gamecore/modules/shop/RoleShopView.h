#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// What the town's traders sell, and what the player sold them.
class RoleShopView : public UITabBasePanel {
public:
    RoleShopView();
};
