#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// What alchemy and magic seals on the own equipment add to single skills, and against them.
class AdvancedAttrView : public UITabBasePanel {
public:
    AdvancedAttrView();
};
