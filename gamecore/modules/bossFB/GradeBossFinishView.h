#pragma once
#include "gamecore/ui/BasePanel.h"

/// After a defeat: a good word, and what makes a hero stronger.
class GradeBossFinishView : public BasePanel {
public:
    GradeBossFinishView();
};
