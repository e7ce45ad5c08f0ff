#pragma once
#include "engine/node/Node.h"

class DigitLabel;

/// Over the fight: how many seconds it still lasts. Goes when they are over, and with the map.
class CrossQualifyingFbView : public Node {
public:
    explicit CrossQualifyingFbView(int64_t end);
    void onEnter() override;

private:
    void tick();
    const int64_t end_;
    DigitLabel* left_;
};
