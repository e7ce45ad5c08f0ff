#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The two tokens that members of a guild wear, step by step.
class FamilyDecree : public UITabBasePanel {
public:
    explicit FamilyDecree(const OpenClose& asked);
    void onEnter() override;

private:
    void refresh() override { getTabBar()->flushView(); }
};
