#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// A red packet over everything else: one button opens it.
class DiamondGetView : public BasePanel {
public:
    DiamondGetView();

private:
    Layout layout_;
};
