#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Learning and raising skills, and the keys they lie on.
class SkillView : public UITabBasePanel {
public:
    SkillView();
    void onEnter() override;
};
