#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The book of soul artifacts: a chapter for each kind, and what the whole collection brings.
class HunCeView : public UITabBasePanel {
public:
    HunCeView();
};
