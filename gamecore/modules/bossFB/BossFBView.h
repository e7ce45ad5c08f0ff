#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// "Which boss can I beat now?" Who lives, who waits for the hero alone, and what beaten ones make of him.
class BossFBView : public UITabBasePanel {
public:
    explicit BossFBView(const OpenClose& how);  // whoever is sent to a tab is shown the next step there
    void onEnter() override;
};
