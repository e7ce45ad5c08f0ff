#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the first ten VIP levels grant, side by side. Nothing of the game opens it yet: VipNewView tells the same, a level
/// at a time.
class VipTeQuanView : public BasePanel {
public:
    VipTeQuanView();
};
