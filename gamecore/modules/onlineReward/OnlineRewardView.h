#pragma once
#include "gamecore/ui/BasePanel.h"

/// The reward hall, in the form that shows the gifts of the first seven days.
class OnlineRewardView : public BasePanel {
public:
    OnlineRewardView();
};
