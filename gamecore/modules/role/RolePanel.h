#pragma once
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

class ShownRole;

/// The role window: a tab for each advance system that is open, and last the character. Another player's is only
/// looked at.
class RolePanel : public UITabBasePanel {
public:
    explicit RolePanel(const RoleWindow& how);
    void onEnter() override;

private:
    RolePanel(const RoleWindow& how, const ShownRole& role);
    int advanceAt_ = 0;  // the system whose next order is shown at once
};
