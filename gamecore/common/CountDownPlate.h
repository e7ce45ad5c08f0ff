#pragma once
#include <string>

#include "gamecore/ui/BaseLayer.h"

class DigitLabel;

/// Over the map: what comes, and how many seconds there are until then. It goes when it has come.
class CountDownPlate : public BaseLayer {
public:
    CountDownPlate(const std::string& words, int64_t time);  // in server seconds
    void onEnter() override;

private:
    void tick();
    const int64_t time_;
    DigitLabel* digits_;
};
