#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Beast-soul gear: composing it, its next grades, its crystals.
class ArsenalView : public UITabBasePanel {
public:
    explicit ArsenalView(const OpenClose& what);
};
