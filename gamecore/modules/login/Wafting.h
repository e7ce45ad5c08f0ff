#pragma once
#include <span>

#include "engine/node/Sprite.h"

/// A picture of which parts move as in the wind: hair, ribbons, hems.
class Wafting : public Sprite {
public:
    struct Part {
        Vec2 at;          // its loose end, in points of the picture from its lower left corner
        float reach = 1;  // how far around that it moves, less and less
        Vec2 sway;
    };
    Wafting(PicturePtr picture, std::span<const Part> parts) : Sprite(std::move(picture)), parts_(parts) {}
    void draw(Painter&) override;

private:
    const std::span<const Part> parts_;
};
