#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

/// Many small pictures that fly, turn and fade: coins, sparks, points of light. They start around the node's position.
class Particles : public Node {
public:
    struct Spread {
        float mean = 0, by = 0;  // how far it strays to either side
    };
    struct Options {
        PicturePtr picture;
        int count = 50;      // sent out in `seconds`; of an endless one: about as many at a time
        float seconds = -1;  // negative: for ever
        Spread life{1};
        Spread angle{90};              // where they fly to: degrees against the clock, from straight right
        Vec2 area;                     // how far from the middle they start, to either side
        Spread size{32}, endSize{-1};  // points; no end size: they keep theirs
        Spread spin;                   // degrees a second, clockwise
        Color color, endColor{255, 255, 255, 0};
        bool additive = false;

        Spread speed{100};
        Spread outward;  // grows the speed away from the middle, or towards it when negative
        Vec2 gravity;

        /// Instead of the three above: they fly to the middle, or away from it, on circles.
        bool circling = false;
        Spread startRadius, endRadius;
        float turn = 0;  // degrees a second, against the clock
    };

    explicit Particles(Options options);
    /// A file with one option a line, by its name here: "life 1.2 0.3", "gravity 0 -400", "color ffcc00ff".
    static std::optional<Options> read(std::string_view file);

    void setGravity(Vec2 gravity) { options_.gravity = gravity; }  // also of those that fly already
    void stop() { options_.count = 0; }                            // sends out no more; it goes with its last one

    void onEnter() override;
    void draw(Painter&) override;

private:
    struct Particle {
        Vec2 at, speed;
        float age, life, size, endSize, rotation, spin;
        float outward, angle, radius, endRadius;
    };
    void step(float dt);
    Particle born() const;

    Options options_;
    std::vector<Particle> flying_;
    float age_ = 0, due_ = 0;
};
