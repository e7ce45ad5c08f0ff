#pragma once
#include "engine/base/Scope.h"
#include "engine/node/Node.h"

class AnimationView;

/// A boss on his stage, as wide as it is asked for: he stands on his feet and fits between floor and frame.
class BossFigure : public Node {
public:
    explicit BossFigure(float width);
    void show(int typeId);  // 0: nobody
    void onEnter() override;

private:
    void fit();
    AnimationView* boss_ = nullptr;
    int typeId_ = 0;
    float scale_;
};
