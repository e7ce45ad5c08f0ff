#pragma once
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

/// The hall of all activities: a calendar, and cards that open what else there is.
class ActivityView : public UITabBasePanel {
public:
    explicit ActivityView(const OpenActivityHall& how);
    void showIndex(int kind) override;

private:
    static int tabOf(int kind, int detail);
};
