#pragma once
#include <cstdint>
#include <vector>

#include "art/common/Picture.h"
#include "art/figures/Cel.h"

namespace art {

struct Colour {
    float r = 0, g = 0, b = 0;
    bool operator==(const Colour&) const = default;
    static Colour of(uint32_t rgb);
    Colour operator*(float f) const { return {r * f, g * f, b * f}; }
    Colour operator+(Colour c) const { return {r + c.r, g + c.g, b + c.b}; }
};

struct Spot {
    float x = 0, y = 0;
};

/// A place on a strand of light, how wide and how bright it is there.
struct Knot {
    Spot at;
    float width = 2, power = 1;
};

/// A dark canvas on which light adds up. Coordinates start at the anchor; y grows downward.
class Light {
public:
    Light(int left, int top, int right, int bottom);

    void glow(Spot at, float radius, Colour colour, float flat = 1);  // flat < 1 lays it on the ground
    void line(Spot from, Spot to, float width, Colour atFrom, Colour atTo);
    void strand(const std::vector<Knot>& knots, Colour colour);  // one even light, without seams at its knots
    void path(const std::vector<Spot>& spots, float width, Colour colour);  // thins out and fades toward its first spot
    void ring(Spot at, float radius, float flat, float width, Colour colour);
    /// The trace of a blade that runs around `at` from the arm `ahead` towards the arm `across`: from its point at the
    /// angle `head` to `length` behind it, torn air inside, a bright edge around it.
    void crescent(Spot at, Spot ahead, Spot across, float head, float length, Colour air, Colour edge);
    void thorn(Spot base, Spot tip, float width, Colour colour);                  // pointed at both ends
    void haze(Spot at, float radius, Colour colour, float seed, float flat = 1);  // a glow with torn edges
    /// A line of fire, and a single one, that burn upwards from their middle `at`; `moment` 0 and 1 are alike.
    void blaze(Spot at, float width, float high, Colour colour, float moment);
    void fire(Spot at, float width, float high, Colour colour, float moment);
    void shard(Spot base, Spot tip, float width, Colour colour);  // a crystal with a bright side

    /// Bright light turns pale, and keeps its colour; what is dark is transparent.
    Cel cel() const;

private:
    template <typename Fn>
    void each(float left, float top, float right, float bottom, Fn&& amountAt, Colour colour);

    int left_, top_, width_, height_;
    std::vector<Colour> px_;
};

}  // namespace art
