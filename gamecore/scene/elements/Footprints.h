#pragma once
#include "engine/node/Node.h"

/// What somebody's trail leaves on the ground while he walks: a light for every step or two.
class Footprints : public Node {
public:
    /// `trail` is the fashion, 0 for none; the same one goes on.
    static void follow(Node& walker, int trail);
    explicit Footprints(int trail);
    void onEnter() override;

private:
    int trail_;
    Vec2 last_;
};
