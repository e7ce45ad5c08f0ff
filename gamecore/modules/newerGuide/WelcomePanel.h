#pragma once
#include "gamecore/ui/BaseLayer.h"

/// Greets a new hero in the main city and sends him on his way; the main screen comes back with it.
class WelcomePanel : public BaseLayer {
public:
    WelcomePanel();
    bool onTouchBegan(const Touch&) override { return true; }
    void onCloseClickedHandler() override;  // the close key does what the button does
};
