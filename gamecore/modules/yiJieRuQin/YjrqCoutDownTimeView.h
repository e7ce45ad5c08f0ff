#pragma once
#include "gamecore/ui/BaseLayer.h"

class DigitLabel;

/// In the middle of an invaded map: seconds until they come, or until they escape.
class yjrqCoutDownTimeView : public BaseLayer {
public:
    yjrqCoutDownTimeView(int type, int64_t time);
    void onEnter() override;

private:
    void tick();
    int64_t time_;
    DigitLabel* digits_;
};
