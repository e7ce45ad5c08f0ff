#pragma once
#include "engine/draw/Painter.h"
#include "engine/node/Shapes.h"

/// Where a line runs through: its words come and go softly at both ends.
class RunningWords : public ClipNode {
public:
    static constexpr float kSoft = 30;
    using ClipNode::ClipNode;

protected:
    void pushClip(Painter& painter) const override { painter.pushClip(getBox(), {.left = kSoft, .right = kSoft}); }
};
