#pragma once
#include <string>

#include "art/figures/model/Sculpture.h"

namespace art {

/// An animal on four legs; lengths as in the model, a wolf is about 1 long.
struct Beast {
    float length = 1, height = 0.62f, girth = 0.17f;
    float neck = 0.26f, lift = 0.6f;  // how steeply the neck rises: 0 ahead … 1 straight up
    float head = 0.14f, snout = 0.16f, ears = 0.12f;
    float tail = 0.5f, bush = 0.05f, mane = 0, tails = 1;
    float horns = 0, antlers = 0, tusks = 0, hoofs = 0, stripes = 0, spots = 0, saddle = 0;
    Colour fur{0.5f, 0.5f, 0.5f}, belly{0.8f, 0.8f, 0.8f}, dark{0.2f, 0.2f, 0.2f}, eyes{1, 0.8f, 0.2f},
        cloth{0.8f, 0.1f, 0.1f};
};

/// `moment` runs from 0 to 1 through stand, walk, run, attack, magic, hurt or dead.
Sculpture beastIn(const Beast& beast, const std::string& action, float moment);

}  // namespace art
