#pragma once
#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

/// A thick column that rises from something that burns and bends with the wind.
class Smoke : public Node {
public:
    Smoke();
    void draw(Painter&) override;

private:
    PicturePtr puff_;
};
