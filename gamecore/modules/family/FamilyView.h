#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The own guild. Who decides about applicants has a tab for them.
class FamilyView : public UITabBasePanel {
public:
    enum Tab { Info = 1, Members, Missions, Depot, Log, Skills, Requests };
    explicit FamilyView(int first);
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    int title_ = 0;  // whose pages and buttons are shown
};
