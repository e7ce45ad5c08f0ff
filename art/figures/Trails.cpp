/*
 * Draws footprints of light in seven manners and writes them as looping frames. `trailJobs` makes
 * one job per row of `trails`; when it runs, `paint` sets up a `Light` for each frame, fills a
 * `Print` with place, size, age and two colours, and hands it to the row's draw function. Those
 * functions keep no state: what they add to the canvas follows from the print alone, largely faded
 * by `power`. As that is 0 at both ends of a life, the last frame runs into the first without a
 * jump.
 */
#include "art/figures/Trails.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/Figure.h"
#include "art/figures/Light.h"

namespace art {
namespace {

constexpr float turn = 2 * pi, ground = 0.5f;
const Colour white{1, 1, 1};

/// One print, from the moment when the foot leaves it (0) until it is gone (1).
struct Print {
    Light& light;
    Spot at;
    // `size` is the length of one unit in `lies` and `stands`. `t` has to stay within 0 and 1:
    // `power` raises `1 - t` to a broken exponent, which yields no number below zero.
    float size, t;
    Colour colour, second;

    // Comes up within the first eighth of the life, then fades: 0.5 * 0.93 = 0.46 at t = 1/16,
    // 0.44 at t = 1/2, and 0 at both ends.
    float power() const { return std::min(1.f, t * 8) * std::pow(1 - t, 1.2f); }
    // y grows downwards. With size 22 the place (1, 1) is 22 to the right and 11 down, while a
    // height of 1 in `stands` lifts by the full 22: heights are not squeezed.
    Spot lies(float x, float y) const { return {at.x + size * x, at.y + size * y * ground}; }
    Spot stands(float x, float y, float up) const { return {at.x + size * x, at.y + size * (y * ground - up)}; }
    /// A closed line through what `place` gives for 0 to 1, lying on the ground.
    void outline(float width, float strength, const std::function<Spot(float)>& place) const {
        // 41 knots for 40 steps: the last asks for `place(1)`, which must be the same spot as
        // `place(0)`, or the line stays open.
        std::vector<Knot> line;
        for (int i = 0; i <= 40; ++i) line.push_back({place(float(i) / 40), width, 1});
        light.strand(line, (colour + white * 0.2f) * strength);
    }
    void sparks(int count, float high, float wide) const {
        for (int i = 0; i < count; ++i) {
            // Direction and reach hang on the spark's index and not on `t`, so it keeps its path
            // from frame to frame. The square root makes it quick at first: half the way is done
            // at t = 1/4.
            const float a = turn * chance(i, 1), far = wide * (0.3f + 0.7f * chance(i, 2)), u = std::sqrt(t);
            const Spot now =
                stands(far * u * std::cos(a), far * u * std::sin(a), high * u * (0.4f + 0.6f * chance(i, 3)));
            light.glow(now, 1.5f + 2.5f * chance(i, 4), (i % 2 ? second : colour) * (2.2f * power()));
        }
    }
};

void ripples(const Print& p) {
    for (int i = 0; i < 3; ++i) {
        // Ring i sets out at t = i/6 and is gone at 2/3, 5/6 or 1, so the last one ends just as
        // the print does. Before its start u is not above 0 and it is skipped.
        const float u = p.t * 1.5f - 0.25f * float(i);
        if (u > 0 && u < 1) p.light.ring(p.at, p.size * (0.15f + 0.85f * u), ground, 2.6f, p.colour * (1.6f * (1 - u)));
    }
    p.light.glow(p.at, p.size * 0.5f, p.second * (0.7f * p.power()), ground);
    p.sparks(7, 0.8f, 0.5f);
}

void embers(const Print& p) {
    p.light.glow(p.at, p.size, p.colour * (0.7f * p.power()), ground);
    for (int i = -1; i <= 1; ++i) {
        const float high = p.size * (i ? 0.9f : 1.4f) * p.power();
        if (high > 2)
            p.light.fire(p.stands(0.42f * float(i), i ? 0 : 0.2f, 0.5f * high / p.size), p.size * 0.5f, high, p.colour,
                         p.t + 0.3f * float(i));
    }
    p.sparks(9, 1.8f, 0.6f);
}

void lightning(const Print& p) {
    constexpr int arms = 6;
    p.light.glow(p.at, p.size * 0.7f, p.second * p.power(), ground);
    for (int arm = 0; arm < arms; ++arm) {
        std::vector<Knot> way;
        // Changes in steps, so the arms hold one shape for a few frames and then jump to another.
        // Of sixteen frames, 0 to 2 share the value 0 and frame 3 brings 1.
        const int flicker = int(p.t * 6);
        for (int k = 0; k <= 5; ++k) {
            // Seven keys per arm keep the six knots of one arm apart from those of the next, so
            // that the arms do not bend alike.
            const float far = 0.22f * float(k),
                        a = turn * (float(arm) + 0.55f * (chance(arm * 7 + k, flicker) - 0.5f)) / arms;
            way.push_back({p.lies(far * std::cos(a), far * std::sin(a)), 3 - 0.45f * float(k), 1 - 0.12f * float(k)});
        }
        p.light.strand(way, (p.colour + white * 0.3f) * (2 * p.power()));
    }
}

void shadow(const Print& p) {
    p.light.haze(p.at, p.size * (0.7f + 0.5f * p.t), p.colour * (0.9f * p.power()), 3, ground);
    for (int i = 0; i < 3; ++i) {
        const float spin = turn * (0.6f * p.t + float(i) / 3);
        std::vector<Knot> arc;
        for (int k = 0; k <= 10; ++k) {
            // 0 at both ends and 1 in the middle: an arc of 1.6 radians swells in width from 1 to
            // 5 and tapers off again.
            const float a = spin + 0.16f * float(k), full = std::sin(pi * float(k) / 10);
            arc.push_back({p.lies(0.8f * std::cos(a), 0.8f * std::sin(a)), 1 + 4 * full, full});
        }
        p.light.strand(arc, p.second * (1.4f * p.power()));
    }
}

void fireworks(const Print& p) {
    for (int burst = 0; burst < 3; ++burst) {
        const Spot middle = p.stands(0.55f * float(burst - 1), 0.1f, burst == 1 ? 1.5f : 0.9f);
        const Colour c = burst == 1 ? p.colour : burst ? p.second : Colour{0.4f, 1, 0.6f};
        const float reach = p.size * 0.65f * std::sqrt(p.t);
        for (int ray = 0; ray < 12; ++ray) {
            const float a = turn * float(ray) / 12;
            const Spot tip{middle.x + reach * std::cos(a), middle.y + reach * (std::sin(a) + 0.4f * p.t)};
            p.light.line({0.5f * (middle.x + tip.x), 0.5f * (middle.y + tip.y)}, tip, 2, {}, c * (2 * p.power()));
            p.light.glow(tip, 3, (c + white * 0.3f) * (1.6f * p.power()));
        }
    }
    p.light.glow(p.at, p.size * 0.6f, p.colour * (0.5f * p.power()), ground);
}

// A closed curve for t from 0 to 1. It starts at the notch, (0, -0.31), and reaches the tip, (0,
// 1.06), at t = 1/2; the minus sets it upright on the canvas.
Spot heart(float t) {
    const float a = turn * t, s = std::sin(a);
    return {s * s * s, -(13 * std::cos(a) - 5 * std::cos(2 * a) - 2 * std::cos(3 * a) - std::cos(4 * a)) / 16};
}
void hearts(const Print& p) {
    p.light.glow(p.at, p.size * 0.9f, p.colour * (0.6f * p.power()), ground);
    p.outline(3.2f, 1.8f * p.power(), [&](float t) { return p.lies(0.9f * heart(t).x, 0.9f * heart(t).y); });
    for (int i = 0; i < 3; ++i) {  // small ones rise out of it
        const float up = (0.6f + 0.5f * float(i)) * p.t * 2, side = 0.5f * float(i - 1);
        p.outline(2, 1.5f * p.power(), [&](float t) {
            // The heart's y goes into the height with its sign turned, so the small ones stand
            // upright while the large one lies on the ground.
            const Spot h = heart(t);
            return p.stands(side + 0.2f * h.x, 0, up - 0.2f * h.y);
        });
    }
}

/// They flutter up in a curve, three sorts of unlike size and bearing: coloured wings with a bright hem and a spot.
void butterflies(const Print& p) {
    // The rim of one wing, from the body round and back to it, fore wing first; x runs outwards.
    // The hem joins the spots in this order.
    constexpr Spot kEdge[] = {{0.04f, -0.05f}, {0.3f, -0.62f},  {0.72f, -0.98f}, {1.02f, -0.9f},
                              {0.98f, -0.5f},  {0.72f, -0.12f}, {0.3f, 0.02f},   {0.62f, 0.16f},
                              {0.7f, 0.5f},    {0.46f, 0.82f},  {0.2f, 0.56f},   {0.04f, 0.12f}};
    struct Sort {
        float size, lean;
        Colour colour, spot;
    };
    const Sort sorts[] = {
        {0.5f, -0.5f, p.colour, p.second}, {0.28f, 0.6f, p.second, white}, {0.38f, 0.15f, {1, 0.65f, 0.2f}, p.colour}};
    p.light.glow(p.at, p.size * 0.6f, p.second * (0.5f * p.power()), ground);
    for (int i = 0; i < 3; ++i) {
        const auto& [size, lean, colour, spot] = sorts[i];
        // A quarter turn around the print while it drifts outwards. `open` beats four times in a
        // life and stays between 0.4 and 1, so a wing does not fold to nothing; 0.2 * i keeps the
        // three out of step.
        const float a = turn * (float(i) / 3 + 0.25f * p.t), far = 0.5f + 0.9f * p.t, wing = p.size * size,
                    open = 0.4f + 0.6f * std::abs(std::cos(turn * (2 * p.t + 0.2f * float(i))));
        const Spot body = p.stands(far * std::cos(a), far * std::sin(a), 0.2f + 1.7f * p.t * (0.6f + 0.3f * float(i)));
        const auto turned = [&](float x, float y) {
            return Spot{body.x + wing * (x * std::cos(lean) - y * std::sin(lean)),
                        body.y + wing * (x * std::sin(lean) + y * std::cos(lean))};
        };
        for (const float side : {-0.65f, 1.f}) {  // seen from the side, the farther wing is narrower
            const auto at = [&](Spot s) { return turned(side * open * s.x, s.y); };
            std::vector<Knot> edge;
            for (const Spot& s : kEdge) {
                edge.push_back({at(s), 0.05f * wing + 0.5f, 1});
                p.light.strand({{at({0.08f, 0}), 0.05f * wing, 0.5f}, {at({0.8f * s.x, 0.8f * s.y}), 0.34f * wing, 1}},
                               colour * (0.95f * p.power()));
            }
            p.light.strand(edge, (colour + white * 0.25f) * (1.1f * p.power()));
            p.light.glow(at({0.7f, -0.62f}), 0.2f * wing, spot * (1.5f * p.power()));
        }
        p.light.strand({{turned(0, -0.25f), 0.05f * wing + 0.6f, 1}, {turned(0, 0.4f), 0.04f * wing + 0.4f, 1}},
                       white * (1.3f * p.power()));
    }
}

struct Trail {
    const char* name;
    void (*draw)(const Print&);
    uint32_t colour, second;
};
constexpr Trail trails[] = {{"5030001", ripples, 0x60c8ff, 0x90f0ff},    {"5030002", embers, 0xff6018, 0xffc050},
                            {"5030003", lightning, 0x80a0ff, 0x6048ff},  {"5030004", shadow, 0x5030b0, 0xa070ff},
                            {"5030005", fireworks, 0xffb030, 0xff50a0},  {"5030006", hearts, 0xff3c78, 0xffa0c0},
                            {"5030007", butterflies, 0xff80d0, 0x60c0ff}};

bool paint(const Folders& folders, const Trail& trail) {
    constexpr int frames = 16, interval = 4, prints = 4;
    const std::string name = std::string("effect/") + trail.name;
    const auto print = [&](Light& light, Spot at, float size, float t) {
        trail.draw({light, at, size, t, Colour::of(trail.colour), Colour::of(trail.second)});
    };
    Figure small, large;
    for (int i = 0; i < frames; ++i) {
        const float now = float(i) / frames;
        Light one(-60, -90, 60, 50);
        print(one, {}, 22, now);
        small.frame("", small.add(one.cel()), interval);
        // the runner moves away to the upper left: the ground passes below him, and takes the prints along
        Light row(-130, -200, 420, 290);
        for (int k = 0; k < prints; ++k) {
            // Within one loop a print ages by a quarter and comes to where its neighbour began:
            // print 0 nears age 0.25, at (60, 30.5), where print 1 set out. So the row runs on
            // without a seam.
            const float age = (float(k) + now) / prints;
            print(row, {15 + 180 * age, 8 + 90 * age}, 54, age);
        }
        large.frame("", large.add(row.cel()), interval);
    }
    return small.writeSheets(folders.assets, name + "_") &&
           small.define(folders.assets, name, {.directional = false}) &&
           large.writeSheets(folders.assets, name + "_1_") &&
           large.define(folders.assets, name + "_1", {.directional = false});
}

}  // namespace

std::vector<Job> trailJobs(const Folders& folders) {
    std::vector<Job> jobs;
    // The job copies `folders` and its row, so it may run after this function has returned.
    for (const Trail& trail : trails)
        jobs.push_back({std::string("trail ") + trail.name, trail.name, [=] { return paint(folders, trail); }});
    return jobs;
}

}  // namespace art
