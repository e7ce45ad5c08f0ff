#pragma once
#include <string>

#include "engine/node/Node.h"

class Progress;

/// A glass ball and what gathers in it. The sheet has its pictures: glass.png, what fills it (`ball`),
/// its `surface` and front.png over all.
///     layout.add(this, make<Liquid>("#peiYang/", "ball1.png", "surface1.png"), "ball")->fill(0.4f);
class Liquid : public Node {
public:
    Liquid(const std::string& sheet, const std::string& ball, const std::string& surface);
    void fill(float part);  // 0 to 1

private:
    float radius_;
    Progress* liquid_;
    Node* surface_;
};
