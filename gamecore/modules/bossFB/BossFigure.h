#pragma once
#include "engine/base/Scope.h"
#include "engine/node/Node.h"

class AnimationView;

/// A boss on his stage, as wide as it is asked for: he stands on his feet and fits between floor and frame. Without the
/// stage he stands on whatever is behind.
class BossFigure : public Node {
public:
    static constexpr float kFeet = 0.21f;  // he stands at this part of its height
    explicit BossFigure(float width, bool withStage = true);
    void show(int typeId);  // 0: nobody
    void onEnter() override;

private:
    void fit();
    AnimationView* boss_ = nullptr;
    int typeId_ = 0;
    float scale_;
};
