#pragma once
#include <string>

#include "art/figures/Light.h"

namespace art {

/// One layer of an effect, as its recipe names it: what it shows, in which colour, how large and where.
struct EffectLayer {
    std::string kind;
    Colour colour;
    float size = 100;
    Spot at;
    bool directional() const {
        return kind == "slash" || kind == "swing" || kind == "sweep" || kind == "backhand" || kind == "spin" ||
               kind == "thrust" || kind == "fan";
    }
};

struct Moment {
    float t = 0;        // 0 to 1 through the effect
    bool once = false;  // it comes and goes; otherwise it runs in a circle
    int direction = 4;  // of the caster
};

/// Adds the layer to the canvas; false when there is no such kind.
bool drawLayer(Light& light, const EffectLayer& layer, const Moment& moment);

}  // namespace art
