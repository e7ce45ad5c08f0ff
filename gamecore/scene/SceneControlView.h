#pragma once
#include "engine/node/Node.h"

/// The control stick: its direction is the player's.
class SceneControlView : public Node {
public:
    static constexpr float kSide = 170;
    SceneControlView();
    void onEnter() override;
    void onExit() override;

private:
    void steer(Vec2 from);
    void release();
    Node* knob_;
    float reach_;
    int direction_ = -1;  // while a thumb holds it out
};
