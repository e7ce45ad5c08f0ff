#pragma once
#include "gamecore/ui/BaseLayer.h"

/// "You have learned this": a tap, or three seconds, sends its icon to its key on the main screen.
class SkilLearnTipsView : public BaseLayer {
public:
    explicit SkilLearnTipsView(int skillId);
    void onEnter() override;
    bool onTouchBegan(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void fly();  // and goes

private:
    int skillId_;
    bool isPressed_ = false;
};
