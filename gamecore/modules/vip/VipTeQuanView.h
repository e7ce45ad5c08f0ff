#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the first ten VIP levels grant, side by side. VipNewView, which tells them one at a time, leads here.
class VipTeQuanView : public BasePanel {
public:
    VipTeQuanView();
};
