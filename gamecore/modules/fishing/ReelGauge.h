#pragma once
#include <functional>

#include "engine/node/Node.h"

class ProgressBar;
class UIButton;

/// The fish pulls down, quick taps pull it up: at the upper end it is his, at the lower one it is gone. Tells once.
class ReelGauge : public Node {
public:
    explicit ReelGauge(std::function<void(bool won)> ended);
    void start();
    void stop();

private:
    void pull(float by);
    void show();

    std::function<void(bool)> ended_;
    ProgressBar *green_, *red_;
    Node* fish_;
    UIButton* reel_;
    Scope pulling_;
    float percent_ = 0;
};
