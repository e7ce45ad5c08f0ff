#pragma once
#include "gamecore/events/EventWindow.h"

/// The window of the opening days; `index` is a type of activity.
class OpenServerActView : public EventWindow {
public:
    OpenServerActView();
    void onEnter() override;

private:
    bool cameForRewards_ = false;  // whoever has taken them all is shown the way out, once
};
