#pragma once
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/BasePanel.h"

/// A skill of an advancing system: what it does and what unlocks it.
class AdvancedSysSkillTipView : public BasePanel {
public:
    explicit AdvancedSysSkillTipView(const SystemSkillWindow& what);
};

/// The same with its price, to activate it.
class AdvancedSysSkillActiviteView : public BasePanel {
public:
    explicit AdvancedSysSkillActiviteView(const SystemSkillWindow& what);
};
