#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// "What is there to do today?" Tasks with their rewards, activities at their times, dungeons.
class ActivityPlayView : public UITabBasePanel {
public:
    explicit ActivityPlayView(const OpenClose& how);
    void onEnter() override;
};
