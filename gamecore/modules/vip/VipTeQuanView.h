#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the first ten VIP levels grant, side by side.
class VipTeQuanView : public BasePanel {
public:
    VipTeQuanView();
};
