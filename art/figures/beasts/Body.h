#pragma once
#include <algorithm>
#include <cmath>
#include <string>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Sculpture.h"

/// What our own beasts have in common.
namespace art::beasts {

/// Colours by their words in creatures.txt, and which kind of its family it is.
struct Skin {
    std::string form;
    Colour hide, edge, light;
    bool shines = false;  // its light was named
    bool close = false;   // to be seen from near
};

/// One moment of an action, as far as all beasts do the same.
struct Moment {
    bool moves, runs, strikes;
    float phase;      // of its steps or its breath
    float drawn = 0;  // how far it has drawn back before a blow …
    float hit = 0;    // … and how far the blow has gone
    float fallen = 0, hurt = 0;

    Moment(const std::string& action, float moment)
        : moves(action == "walk" || action == "run"),
          runs(action == "run"),
          strikes(action == "attack" || action == "magic"),
          phase((moves ? 2 : 1) * pi * moment) {
        if (strikes)
            drawn = softly(0, 0.36f, moment) * (1 - softly(0.40f, 0.57f, moment)),
            hit = softly(0.40f, 0.57f, moment) * (1 - softly(0.72f, 1, moment));
        if (action == "dead") fallen = softly(0, 0.9f, moment);
        if (action == "hurt") hurt = 1;
    }
};

/// A part of a body that turns around a hinge, up or down, and takes a step.
struct Tilt {
    Vec hinge, step;
    float pitch;  // above 0 it bows

    Vec way(Vec v) const { return turned(v, {1, 0, 0}, pitch); }
    Vec at(Vec v) const { return hinge + way(v - hinge) + step; }
};

/// A leg of whoever walks upright; `side` -1 is the right one.
struct Leg {
    Vec hip, foot, knee;
    float step;  // how far ahead it is, from -1 to 1

    Leg(const Moment& now, Vec hips, float side) : hip(hips + Vec{side * 0.20f, -0.03f, 0}) {
        const float phase = now.phase + (side > 0 ? pi : 0), gait = now.moves ? 1.f : 0.f;
        step = gait * std::sin(phase);
        foot = {side * (0.27f + 0.07f * now.hit), 0.085f + 0.125f * gait * std::max(0.f, std::cos(phase)),
                0.03f + 0.27f * step};
        knee = mix(hip, foot, 0.5f) + Vec{side * 0.045f, 0, 0.115f};
    }
};

/// Each with a bright rim; the belly is pale.
Surface shortFeathers(Colour hide, Colour edge);

// The forms of a family stand behind it.
Sculpture insect(const Skin& skin, const Moment& now);  // rhino, stag, queen
Sculpture scorpion(const Skin& skin, const Moment& now);
Sculpture mimic(const Skin& skin, const Moment& now);
Sculpture giant(const Skin& skin, const Moment& now);   // frost, blood
Sculpture golem(const Skin& skin, const Moment& now);   // guard, bronze, moss, mesa, ice, lava, peak
Sculpture raptor(const Skin& skin, const Moment& now);  // eagle, vulture
Sculpture wader(const Skin& skin, const Moment& now);
Sculpture quadruped(const Skin& skin,
                    const Moment& now);  // fox, ninetail, foxsteed, wolf, firewolf, goat, camel, hippo
Sculpture mastiff(const Skin& skin, const Moment& now);
Sculpture crocodile(const Skin& skin, const Moment& now);  // marsh, king, ember (one that glows)
Sculpture tortoise(const Skin& skin, const Moment& now);
Sculpture walrus(const Skin& skin, const Moment& now);
Sculpture cart(const Skin& skin, const Moment& now);  // ram (breaks gates), goods (drawn by an ox)
/// buffalo, bull, muskox, boar; ember and blaze burn, plated and iron are rhinoceroses in armour
Sculpture brute(const Skin& skin, const Moment& now);

}  // namespace art::beasts
