#pragma once
#include "gamecore/modules/infinitetower/InfiniteTowerEvents.h"
#include "gamecore/ui/BasePanel.h"

/// A suppression skill: what it does, and which floor gives it. Goes at a touch beside it.
class InfiniteSkillView : public BasePanel {
public:
    explicit InfiniteSkillView(const TowerSkill& what);
};
