#pragma once
#include "engine/node/Node.h"

/// The control stick: its direction is the player's.
class SceneControlView : public Node {
public:
    SceneControlView();
    void onExit() override;

private:
    void steer(Vec2 from);
    void release();
    Node* knob_;
    float reach_;
};
