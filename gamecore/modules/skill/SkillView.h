#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Learning and raising skills, and the keys they lie on.
class SkillView : public UITabBasePanel {
public:
    explicit SkillView(int tab = 1);
    void onEnter() override;
};
