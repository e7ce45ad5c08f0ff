#pragma once
#include "gamecore/ui/BasePanel.h"

/// To whom one belongs, and beside it the children of both.
class MarriageView : public BasePanel {
public:
    MarriageView();
};
