#pragma once
#include "gamecore/modules/godOfWar/GodOfWarEvents.h"
#include "gamecore/ui/BasePanel.h"

/// What one skill of a companion does. A touch anywhere else closes it.
class GodOfWarSkillTipView : public BasePanel {
public:
    explicit GodOfWarSkillTipView(const CompanionSkill& skill);
    bool onTouchBegan(const Touch& touch) override;
};
