#pragma once
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

/// What alchemy and magic seals on the worn equipment add to single skills, and against them.
class AdvancedAttrView : public UITabBasePanel {
public:
    explicit AdvancedAttrView(const AdvancedAttrWindow& whose);
};
