#pragma once
#include "gamecore/ui/BasePanel.h"

/// The way to where weddings are held.
class MarriageEnterView : public BasePanel {
public:
    MarriageEnterView();
};
