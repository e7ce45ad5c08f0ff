#pragma once
#include <string>

#include "gamecore/ui/BaseLayer.h"

/// A guide says something over the whole screen; a tap takes her away, or a few seconds.
class GirlTipsView : public BaseLayer {
public:
    explicit GirlTipsView(const std::string& msg);
    bool onTouchBegan(const Touch&) override { return true; }
    void onTouchEnded(const Touch&) override { removeSelf(); }
};
