// How every kind of light looks. All of it is computed from the moment, so effects that run in a circle close smoothly.
#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/common/Scale.h"
#include "art/figures/Effects.h"

namespace art {
namespace {

constexpr float turn = 2 * pi;
constexpr float ground = 0.5f;  // the floor is seen at this slant
const Colour white{1, 1, 1};

// Values below 0 wrap upward as well, which a cast to int would not do: part(-0.25) is 0.75.
// Trails that reach back behind the start of a round depend on it.
float part(float v) { return v - std::floor(v); }
/// Comes quickly, goes slowly.
float flare(float t) { return t < 0.15f ? t / 0.15f : std::pow(std::max(0.f, 1 - (t - 0.15f) / 0.85f), 1.5f); }

// What a kind of light gets to draw with. The painters below take now.t as a way from 0 to 1 and
// keep nothing between calls, so a picture hangs on the moment alone. The light is only borrowed
// for the length of a call.
struct Stage {
    Light& light;
    Colour colour;
    float size;
    Spot at;
    Moment now;

    // A single run swells and dies away along half a sine, which is back at 0 by t = 0.98 and is
    // held there by the min, so nothing is left to vanish at the end. What goes round stays at
    // full power.
    float power() const { return now.once ? std::sin(pi * std::min(1.f, now.t * 1.02f)) : 1; }
    // y grows downward, so a positive sine lies nearer to the viewer; several painters use that to
    // make the front brighter. With flat at 1 the circle stands upright and round.
    Spot around(float angle, float radius, float flat = ground) const {
        return {at.x + std::cos(angle) * radius, at.y + std::sin(angle) * radius * flat};
    }
    /// A point on the floor ahead of the caster.
    Spot ahead(float far, float side, float up = 0) const {
        // Directions count in eighths of a turn, clockwise: 0 looks up the picture, 2 right, 4
        // down. A positive side is to the caster's right. Far and side are shortened with the
        // floor, up is not: direction 2, far 100 and side 10 give a point 100 to the right and 5
        // lower.
        const float a = float(now.direction) * pi / 4, sx = std::sin(a), sy = -std::cos(a);
        return {at.x + sx * far - sy * side, at.y + (sy * far + sx * side) * ground - up};
    }
};

/// Four fine rays and a heart.
void star(Light& light, Spot at, float reach, Colour colour) {
    // The level ray is 0.7 as long as the upright one. The lower bound of 1.6 keeps the heart of a
    // star visible once its reach falls below 8.
    for (const Spot ray : {Spot{reach * 0.7f, 0}, Spot{0, reach}})
        light.strand({{{at.x - ray.x, at.y - ray.y}, 0.5f, 0},
                      {at, std::max(1.6f, reach * 0.2f), 1.5f},
                      {{at.x + ray.x, at.y + ray.y}, 0.5f, 0}},
                     colour + white * 0.4f);
    light.glow(at, reach * 0.5f, colour);
}

/// A seal on the ground: the eight trigrams turn slowly around its middle.
void circle(const Stage& s) {
    constexpr int signs[] = {7, 3, 5, 1, 0, 4, 2, 6};  // a bit for each whole line, in their old order
    const float r = s.size / 2, power = s.power(), spin = s.now.t * turn / 8;
    s.light.ring(s.at, r * 0.96f, ground, 3.2f, s.colour * (0.9f * power));
    s.light.ring(s.at, r * 0.86f, ground, 2, s.colour * (0.6f * power));
    s.light.ring(s.at, r * 0.4f, ground, 2.4f, s.colour * (0.8f * power));
    s.light.glow(s.at, r, s.colour * (0.35f * power), ground);
    const Colour ink = (s.colour + white * 0.15f) * (0.95f * power);
    for (int i = 0; i < 8; ++i)
        for (int k = 0; k < 3; ++k) {
            // The three lines of a sign lie at 0.76, 0.65 and 0.54 of the radius, bit 0 outermost.
            // Dividing by far turns a fixed length into an angle, so the inner lines come out as
            // long as the outer ones.
            const float middle = spin + float(i) * turn / 8, far = r * (0.76f - 0.11f * float(k)),
                        half = r * 0.17f / far;
            // Both halves are drawn in either case. For a set bit they meet in the middle,
            // otherwise a quarter of each half stays open: 5 is whole, broken, whole.
            const float gap = signs[i] >> k & 1 ? 0 : half * 0.25f;
            s.light.line(s.around(middle - half, far), s.around(middle - gap, far), 3, ink, ink);
            s.light.line(s.around(middle + gap, far), s.around(middle + half, far), 3, ink, ink);
        }
}

// A ring that breathes twice in a round, with four arcs running along it and a wedge on each that
// points inward.
void target(const Stage& s) {
    const float r = s.size / 2 * (1 + 0.04f * std::sin(s.now.t * turn * 2));
    s.light.ring(s.at, r * 0.8f, ground, 2.2f, s.colour * 0.7f);
    s.light.glow(s.at, r, s.colour * 0.3f, ground);
    for (int arm = 0; arm < 4; ++arm) {
        // The arms move on by a quarter turn in a round and are all alike, so at the end each
        // stands where the next one began and the seam does not show. An arc spans 1.1 of the 1.57
        // between two arms, which leaves a gap.
        const float begin = s.now.t * turn / 4 + float(arm) * turn / 4;
        std::vector<Knot> arc;
        for (int i = 0; i <= 12; ++i) {
            const float u = float(i) / 12, full = std::sin(pi * u);
            arc.push_back({s.around(begin + 1.1f * u, r), 1 + 3.5f * full, 0.3f + 0.7f * full});
        }
        s.light.strand(arc, s.colour * 1.6f);
        // 0.55 is half of the arc's 1.1, so the wedge sits where the arc is thickest.
        const float middle = begin + 0.55f;  // and points at whom it is about
        s.light.strand({{s.around(middle, r), 5, 1}, {s.around(middle, r * 0.7f), 0, 0.5f}},
                       (s.colour + white * 0.2f) * 1.5f);
    }
}

// Upright beams side by side on the front rim of a floor circle. They are weaker toward the sides
// and flicker each for itself.
void pillar(const Stage& s) {
    constexpr int beams = 13;
    const float half = s.size / 4, high = s.size * 2, power = s.power();
    for (int i = 0; i < beams; ++i) {
        // Each beam is shifted at random within its own slot, so they stay spread out. As long as
        // chance lies between 0 and 1, side ends at 2 * 12.8 / 13 - 1 = 0.97 at most, and the root
        // below gets no negative number.
        const float side = 2 * (float(i) + 0.8f * chance(i, 5)) / beams - 1, x = side * half;
        const float strength = (1 - std::abs(side) * 0.7f) * (0.4f + 0.9f * mottle(float(i), s.now.t * 6, 3));
        const Spot foot{s.at.x + x, s.at.y + std::sqrt(1 - side * side) * half * ground};
        // The upper end has the empty colour, so a beam fades out upward instead of being cut off.
        s.light.line(foot, {s.at.x + x, s.at.y - high * (0.55f + 0.45f * chance(i, 6))},
                     half * (0.12f + 0.4f * chance(i, 7)), s.colour * (0.6f * strength * power), {});
    }
    s.light.glow(s.at, half * 2, s.colour * power, ground);
}

/// Embers: few large and bright, many small ones. They sway as they rise, and lean into their flight.
void rise(const Stage& s) {
    // Larger effects get more embers, yet small ones keep at least ten: a size of 100 gives 30.
    const int count = int(s.size / 5) + 10;
    for (int i = 0; i < count; ++i) {
        // Every ember has its own offset into the round, so they do not start together, and t = 1
        // finds each where t = 0 had it. The root spreads them evenly over the disc; without it
        // they would crowd in the middle.
        const float u = part(s.now.t + chance(i)), a = chance(i, 1) * turn, r = s.size / 2 * std::sqrt(chance(i, 2));
        // The third power makes large ones rare: a chance of 0.5 becomes 0.125.
        const float large = std::pow(chance(i, 4), 3.f), high = s.size * (0.5f + 0.8f * chance(i, 3));
        // Where the ember is at a point v of its life. The tail asks the same function for earlier
        // points, so it bends along the path really flown.
        const auto spot = [&](float v) {
            const Spot foot = s.around(a + v * 0.8f, r);
            const float sway = s.size * (0.03f + 0.06f * chance(i, 5)) * std::sin(v * 5 + a * 3);
            return Spot{foot.x + sway, foot.y - v * high};
        };
        // The time goes in as whole rounds, here two, or the twinkle would jump at the seam.
        const float twinkle = 0.75f + 0.25f * std::sin(turn * (2 * s.now.t + chance(i, 6)));
        // The sine is 0 at both ends of a life, which hides the leap from the top back to the
        // floor.
        const float power = std::sin(pi * u) * s.power() * twinkle * (0.5f + 0.9f * large);
        // The tail is meant in pixels, 5 to 25 and somewhat more for large ones; dividing by the
        // height of the climb turns it into a part of the life, as spot expects.
        const float width = 1.7f + 2.6f * large, tail = (5 + 20 * chance(i, 7) * (0.4f + large)) / high;
        constexpr int knots = 5;
        std::vector<Knot> way;
        for (int k = 0; k <= knots; ++k) {
            const float v = float(k) / knots;  // thickest behind its point
            way.push_back({spot(u - tail * (1 - v)), width * std::sin(pi * std::pow(v, 1.4f)), v});
        }
        s.light.strand(way, (s.colour + white * 0.35f) * (2.2f * power));
        // Knot 3 of 5 has v = 0.6, and 0.6 to the power of 1.4 is about 0.49: the thickest place
        // of the ember, where its halo belongs.
        s.light.glow(way[knots - 2].at, width * 2.6f, s.colour * (0.6f * power));
    }
}

/// Thrown out, slowed by the air, and drawn down: no two fly alike.
void sparks(const Stage& s) {
    constexpr int count = 34, knots = 4;
    // Sparks come up within the first eighth and fade to the end. The power needs t to be no more
    // than 1.
    const float fade = std::pow(1 - s.now.t, 1.2f) * std::min(1.f, s.now.t * 8);
    for (int i = 0; i < count; ++i) {
        const float a = (float(i) + chance(i)) * turn / count, large = std::pow(chance(i, 2), 2.f),
                    far = s.size / 2 * (0.3f + 0.7f * chance(i, 1)), trail = 0.08f + 0.22f * chance(i, 3);
        // Air slows them: at half the time they have done 0.81 of their way.
        const float go = 1 - std::pow(1 - s.now.t, 2.4f);
        std::vector<Knot> way;
        for (int k = 0; k <= knots; ++k) {
            // Each knot lies a little further back on the way, and the trail shortens as the spark
            // slows. The lower bound keeps the tail in the middle until the spark has gone further
            // than its trail is long.
            const float v = float(k) / knots, u = std::max(0.f, go - trail * (1 - v) * (1 - 0.6f * s.now.t));
            // The drop grows with the square of the way, so the paths curve down late. The clamp
            // keeps sparks of small effects visible and those of large ones thin.
            way.push_back(
                {{s.at.x + std::cos(a) * far * u, s.at.y + std::sin(a) * far * u * 0.8f + s.size * 0.18f * u * u},
                 (1.6f + 2.8f * large) * v * std::clamp(s.size / 240, 0.5f, 1.f),
                 v * v});
        }
        s.light.strand(way, (s.colour + white * 0.35f) * ((1.1f + 1.4f * large) * fade));
    }
}

/// A shell over the city: a whole globe of stars, each draws its way after it, hangs, sinks and goes out flickering.
void shell(const Stage& s) {
    constexpr int stars = 110, knots = 6;
    constexpr float golden = 2.39996f, calm = 0.42f;  // from then on they flicker
    const float t = s.now.t, late = std::max(0.f, t - calm) / (1 - calm);
    const auto reach = [](float u) { return 1 - std::pow(1 - u, 3.f); };
    for (int i = 0; i < stars; ++i) {
        // Equal steps in height and the golden angle between neighbours spread the stars evenly
        // over a globe. The half step keeps them off the two poles. Only the cosine is used for x,
        // as the depth of the globe cannot be seen from the side.
        const float high = 1 - 2 * (float(i) + 0.5f) / stars, around = golden * float(i),
                    far = s.size / 2 * (0.86f + 0.14f * chance(i)), wide = far * std::sqrt(1 - high * high);
        std::vector<Knot> way;
        for (int k = 0; k <= knots; ++k) {
            // The trail is the star's own past: knot v shows where it was up to 0.24 earlier, with
            // the sinking of that moment. At the beginning all knots lie together in the middle.
            const float v = float(k) / knots, u = std::max(0.f, t - 0.24f * (1 - v)), go = reach(u);
            way.push_back({{s.at.x + std::cos(around) * wide * go, s.at.y - high * far * go + s.size * 0.11f * u * u},
                           1 + 1.6f * v,
                           v * v});
        }
        // The seed changes 24 times in a run, so the flicker jumps from step to step instead of
        // gliding. Before calm the factor is 1 and late is 0, so the stars shine steadily.
        const float flicker = late > 0 ? 0.35f + 0.65f * chance(i, 3 + int(t * 24)) : 1,
                    power = std::min(1.f, t * 10) * std::pow(1 - late, 1.4f) * flicker;
        s.light.strand(way, (s.colour + white * 0.12f) * (1.5f * power));
        s.light.glow(way.back().at, 4, (s.colour + white * 0.5f) * (0.9f * power));
    }
}

// Three rings on the floor that run outward together, fast at first: at half the time they have
// 0.75 of the full radius. They thin out and fade as they go, and are gone at t = 1.
void wave(const Stage& s) {
    const float go = 1 - std::pow(1 - s.now.t, 2.f), fade = 1 - s.now.t, r = s.size / 2 * go;
    s.light.ring(s.at, r, ground, 3 + 5 * fade, (s.colour + white * 0.7f) * (1.5f * fade));
    s.light.ring(s.at, r * 0.86f, ground, r * 0.2f + 3, s.colour * (0.9f * fade));
    s.light.ring(s.at, r * 0.62f, ground, 3 + 8 * fade, s.colour * (0.5f * fade));
}

// A round light with uneven rays. A single run flares up and dies down; otherwise it pulses
// between 0.5 and 1 and closes after one round.
void flash(const Stage& s) {
    constexpr int rays = 14;
    const float power = s.now.once ? flare(s.now.t) : 0.75f + 0.25f * std::sin(s.now.t * turn);
    s.light.glow(s.at, s.size / 2, s.colour * (1.2f * power));
    s.light.glow(s.at, s.size / 5, (s.colour + white * 0.5f) * (0.7f * power));
    for (int i = 0; i < rays; ++i) {
        const float beat = std::sin(turn * (s.now.t + chance(i, 2)));
        // The shift stays below one slot, so rays keep their order around the middle. The three
        // parts of the length add up to 1 at most, so no ray leaves the half size.
        const float a = (float(i) + 0.8f * chance(i)) * turn / rays + 0.06f * beat,
                    far = s.size / 2 * (0.35f + 0.55f * chance(i, 1) + 0.1f * beat);
        s.light.strand(
            {{s.at, s.size * 0.022f, 0.8f}, {{s.at.x + std::cos(a) * far, s.at.y + std::sin(a) * far}, 0, 0}},
            s.colour * (power * (0.4f + 0.5f * chance(i, 3))));
    }
}

/// Rings on water go out from whoever stands in it.
void ripple(const Stage& s) {
    for (int i = 0; i < 3; ++i) {
        // The rings are a third of a round apart. Their strength is 0 at both ends of u, so the
        // jump from the rim back to 0.3 of the radius stays hidden.
        const float u = part(s.now.t + float(i) / 3);
        s.light.ring(s.at, s.size / 2 * (0.3f + 0.7f * u), ground, 2.6f,
                     s.colour * (1.1f * (1 - u) * std::min(1.f, 5 * u)));
    }
}

/// The light of a lamp: it never stands quite still.
void glimmer(const Stage& s) {
    // One and three whole waves in a round: uneven to the eye, and still without a seam.
    const float power = 0.6f + 0.14f * std::sin(s.now.t * turn) + 0.1f * std::sin(s.now.t * turn * 3 + 1);
    s.light.glow(s.at, s.size / 2, s.colour * (0.5f * power));
    s.light.glow(s.at, s.size / 5, s.colour * (0.5f * power));
}

/// What a spell throws on the floor around the place where it strikes.
void pool(const Stage& s) {
    const float power = s.now.once ? flare(s.now.t) : 0.85f + 0.15f * std::sin(s.now.t * turn);
    s.light.glow(s.at, s.size / 2, s.colour * (0.9f * power), ground);
    s.light.glow(s.at, s.size / 5, (s.colour + white * 0.3f) * (0.5f * power), ground);
}

/// A blade's crescent over the floor around the caster, as wide as it strikes: there at once, and slow to fade.
void slash(const Stage& s) {
    // Directions count from up the picture, the angles of a crescent from the right, hence the
    // quarter turn taken off. The blade is through after a third of the time.
    const float facing = float(s.now.direction) * pi / 4 - pi / 2,
                go = 1 - std::pow(1 - std::min(1.f, s.now.t * 3), 2.f);
    // Full strength holds until t = 0.41. The head runs from 0.9 before the facing to 1.5 past it
    // while the length grows from 0.7 to 3.4, so the crescent opens up more than it travels.
    const float fade = std::min(1.f, 1.7f * (1 - s.now.t)), head = facing - 0.9f + 2.4f * go;
    const float length = 0.7f + 2.7f * go;
    s.light.crescent({s.at.x, s.at.y - 22}, {s.size / 2, 0}, {0, s.size * 0.28f}, head, length,
                     s.colour * (3.4f * fade), (s.colour + white * 1.6f) * (1.6f * fade));
}

/// One broad cut about the hero's hand, as his blade comes down. It runs in a plane that leans to his left: 0 upright,
/// `flat` along the floor. There almost at once; its end catches up with its point as it fades.
constexpr float flat = pi / 2;
// Angles count in the plane of the cut: 0 is straight ahead, and a quarter turn further is down
// for an upright plane and to the left for a flat one. A negative lean tips it to the right. The
// blade goes from one angle to the other, both around 0.
void cut(const Stage& s, float lean, float from, float to, float power) {
    constexpr float hand = 48, down = 0.866f;
    // The 0.2 lets the cut begin with 0.36 of its way done, so even the first picture shows
    // something. It is through at t = 0.31; from 0.35 on late draws its end after it.
    const float go = 1 - std::pow(1 - std::min(1.f, s.now.t * 2.6f + 0.2f), 2.f),
                late = std::max(0.f, s.now.t - 0.35f) / 0.65f, fade = std::min(1.f, 2.6f * (1 - s.now.t)) * power;
    const float r = s.size / 2 * (1 + 0.06f * late), head = std::lerp(from, to, go);
    // Points ahead and to the left, taken at r, serve as the two axes of the plane once the anchor
    // is subtracted again. The vertical share of the second axis is added below, shortened by down
    // as the floor is by its slant.
    const Spot hub{s.at.x, s.at.y - hand}, far = s.ahead(r, 0), left = s.ahead(0, -r * std::sin(lean));
    // The length reaches back to where the cut began, so the start seems to stand still while the
    // point moves. Later up to 0.4 of it is lost. The lower bound of 0.3 keeps the crescent from
    // shrinking to nothing.
    s.light.crescent(hub, {far.x - s.at.x, far.y - s.at.y},
                     {left.x - s.at.x, left.y - s.at.y + r * down * std::cos(lean)}, head,
                     std::max(0.3f, (head - from) * (1 - 0.4f * late)), s.colour * (3.2f * fade),
                     (s.colour + white * 1.5f) * (1.7f * fade));
}
/// A plane that is seen from its edge shows nothing: facing the viewer a cut leans more.
float slant(const Stage& s) {
    // Directions 0 and 4 give the full 0.95, the slanting ones about 0.11, and 2 and 6, which are
    // seen from the side, give 0: there the cut may stand upright.
    return 0.95f * std::max(0.f, 1 - 1.25f * std::abs(std::sin(float(s.now.direction) * pi / 4)));
}

void swing(const Stage& s) { cut(s, slant(s), -2.1f, 1.1f, 1); }
void sweep(const Stage& s) { cut(s, flat, -2, 1.9f, 1); }
// The minus tips the plane to the other side than a swing, and 0.2 of lean remains even in side
// view, so two blows in a row do not look alike.
void backhand(const Stage& s) { cut(s, -0.2f - slant(s) * 0.8f, -2.1f, 1, 1); }

/// He turns on his heel: two blades of wind chase each other all around him.
void spin(const Stage& s) {
    // The turning ends after two thirds of the time, with 1.6 turns done, and the fading sets in
    // at half of it.
    const float go = 1 - std::pow(1 - std::min(1.f, s.now.t * 1.5f), 1.7f), fade = std::min(1.f, 2 * (1 - s.now.t));
    const float head = float(s.now.direction) * pi / 4 - pi / 2 + 1.6f * turn * go;
    for (int blade = 0; blade < 2; ++blade) {
        const float r = s.size / 2 * (1 - 0.12f * float(blade));
        // The blades stand half a turn apart and grow to 2.9 in length, less than that half turn,
        // so they do not run into each other.
        s.light.crescent({s.at.x, s.at.y - 18 - 14 * float(blade)}, {r, 0}, {0, r * 0.56f}, head + pi * float(blade),
                         0.5f + 2.4f * go, s.colour * (3 * fade), (s.colour + white * 1.4f) * (1.5f * fade));
    }
}

/// Where steel or a spell meets a body: thorns of light, no two alike, around a white heart.
void burst(const Stage& s) {
    constexpr int thorns = 11;
    // The thorns shoot out fast and then hang, while the light goes down from the first moment.
    const float go = 1 - std::pow(1 - s.now.t, 3.f), fade = std::pow(1 - s.now.t, 1.3f);
    for (int i = 0; i < thorns; ++i) {
        // Thorns 0, 3, 6 and 9 have the full length and the others about half, which gives the
        // star its ragged outline.
        const float a = (float(i) + 0.8f * chance(i)) * turn / thorns,
                    far = s.size / 2 * (i % 3 ? 0.35f + 0.3f * chance(i, 1) : 1);
        const auto spot = [&](float u) { return Spot{s.at.x + std::cos(a) * far * u, s.at.y + std::sin(a) * far * u}; };
        // The near end moves out as well, from the middle to 0.55, where the far end began. So the
        // thorns come loose from the heart and fly off.
        const float from = 0.55f * s.now.t, to = 0.55f + 0.45f * go;
        s.light.thorn(spot(from), spot(to), s.size * 0.1f * (1 - 0.6f * s.now.t), s.colour * (1.6f * fade));
        s.light.thorn(spot(from), spot(to * 0.9f), s.size * 0.05f, white * (2.4f * fade));
    }
    // Gone at t = 0.59, before the thorns are.
    const float heart = std::max(0.f, 1 - 1.7f * s.now.t);
    s.light.glow(s.at, s.size * 0.34f, s.colour * (1.1f * heart));
    s.light.glow(s.at, s.size * 0.16f, white * (1.1f * heart));
}

/// The ground breaks open: jagged ways from the middle, each forks once.
void cracks(const Stage& s) {
    constexpr int ways = 9, steps = 5;
    // Nearly half of the length is there at once and the rest by t = 0.09. A single run holds its
    // strength for the first fifth and then fades.
    const float go = std::min(1.f, 0.45f + s.now.t * 6), power = s.now.once ? std::min(1.f, 1.25f * (1 - s.now.t)) : 1;
    for (int i = 0; i < ways; ++i) {
        const float far = s.size / 2 * (0.6f + 0.4f * chance(i, 1)) * go;
        float angle = (float(i) + 0.7f * chance(i)) * turn / ways;
        Spot before = s.around(angle, far * 0.08f);
        for (int k = 1; k <= steps; ++k) {
            const float u = float(k) / steps, width = s.size * 0.016f * (1.2f - u);
            // Every step bends by up to 0.275 to either side. The index i * steps + k gives each
            // step a number of its own, and the time is not in it, so the cracks keep their shape
            // while they grow.
            angle += (chance(i * steps + k, 2) - 0.5f) * 0.55f;
            const Spot next = s.around(angle, far * u);
            s.light.line(before, next, width + 1.2f, s.colour * (1.7f * power), s.colour * (1.7f * power));
            // Even ways fork at the second step and odd ones at the third, to opposite sides, so
            // that the forks do not form a ring. Their ends fade out.
            if (k == 2 + i % 2)
                s.light.line(next, s.around(angle + (i % 2 ? 0.5f : -0.5f), far * (u + 0.3f)), width + 1,
                             s.colour * (2 * power), {});
            before = next;
        }
    }
}

/// The way of a point: there at once, and slow to fade.
void thrust(const Stage& s) {
    constexpr float high = 50;  // of the outstretched hand
    // As with a cut, the 0.2 gives the first picture something to show: the point starts at 0.36
    // of the way and arrives at t = 0.27.
    const float go = 1 - std::pow(1 - std::min(1.f, s.now.t * 3 + 0.2f), 2.f),
                fade = std::min(1.f, 1.8f * (1 - s.now.t));
    const Spot hand = s.ahead(26, 0, high), tip = s.ahead(s.size * go, 0, high);
    for (int i = -2; i <= 2; ++i) {
        // Side thorns are shorter the further out they lie, 0.81 and 0.68 of the way against 0.94
        // in the middle. They drift apart with time, and run together to half their distance at
        // the point.
        const float side = float(i) * (9 + 5 * s.now.t), lead = s.size * go * (0.94f - 0.13f * std::abs(float(i)));
        s.light.thorn(s.ahead(lead * 0.2f, side, high), s.ahead(lead, side * 0.5f, high), i ? 7 : 26,
                      s.colour * ((i ? 1.4f : 2.4f) * fade));
    }
    s.light.thorn(hand, tip, 11, white * (3 * fade));
    // the air gives way in rings around its path
    for (int i = 0; i < 3; ++i) {
        const float at = 0.35f + 0.25f * float(i);
        // A ring appears only after the point has passed it. The first, at 0.35, is there from the
        // start, as the point begins at 0.36.
        if (at > go) continue;
        const float r = 9 + 26 * s.now.t + 3 * float(i);
        std::vector<Knot> ring;
        // 24 is included on purpose: it repeats the first point and closes the ring.
        for (int k = 0; k <= 24; ++k) {
            const float a = float(k) * turn / 24;
            // The ring stands across the flight. The cosine moves it sideways and a little along
            // the way, which gives it depth in side view; the sine is its height, and the upper
            // part is the brighter one.
            const Spot side = s.ahead(s.size * at + std::cos(a) * r * 0.32f, std::cos(a) * r * 0.6f, high);
            ring.push_back({{side.x, side.y - std::sin(a) * r}, 2.6f, 0.55f + 0.45f * std::sin(a)});
        }
        s.light.strand(ring, s.colour * (0.45f * fade));
    }
    s.light.glow(tip, s.size / 9, s.colour * (1.1f * fade));
    s.light.glow(tip, s.size / 24, white * (1.3f * fade));
}

/// Blades of light that fly apart ahead of the caster.
void fan(const Stage& s) {
    const float go = 1 - std::pow(1 - s.now.t, 1.6f), fade = std::sin(pi * std::min(1.f, s.now.t + 0.08f));
    for (int i = -3; i <= 3; ++i) {
        // Each blade is at most 0.4 of the size long. Until it has flown that far its near end
        // stays with the caster, so it seems to grow out of him.
        const float a = float(i) * 0.3f, far = s.size * go, near = std::max(0.f, far - s.size * 0.4f);
        s.light.line(s.ahead(std::cos(a) * near, std::sin(a) * near, 30),
                     s.ahead(std::cos(a) * far, std::sin(a) * far, 30), 6, {},
                     (s.colour + white * 0.35f) * (1.4f * fade));
    }
}

// Six strikes follow each other in a run, each with a path of its own that stays put while it
// fades to half. The strike's number is the seed, so the shape changes just between strikes.
void bolt(const Stage& s) {
    const int strike = int(s.now.t * 6);
    const float fade = (1 - part(s.now.t * 6) * 0.5f) * (s.now.once ? 1 - s.now.t * 0.6f : 1);
    // Draws one jagged way twice, as a broad halo in the colour and a pale core over it. Both
    // share their points, or the core would leave its halo. The parameter end is the share of
    // width and strength left where the way ends.
    const auto fork = [&](Spot from, Spot to, float width, int seed, float power, float end) {
        std::vector<Knot> halo, core;
        for (int i = 0; i <= 12; ++i) {
            // The swing to the sides is 0 at both ends, so the lightning hits exactly the points
            // it is given. It starts at a tenth of its width and has all of it after 0.18 of the
            // way.
            const float u = float(i) / 12, wild = std::sin(pi * u) * s.size * 0.16f,
                        left = std::lerp(1.f, end, u) * std::min(1.f, 0.1f + 5 * u);
            const Spot spot{std::lerp(from.x, to.x, u) + (chance(i, seed) - 0.5f) * 2 * wild,
                            std::lerp(from.y, to.y, u)};
            halo.push_back({spot, width * 3.4f * left, left}), core.push_back({spot, width * left, left});
        }
        s.light.strand(halo, s.colour * (0.9f * power));
        s.light.strand(core, (s.colour * 0.6f + white * 0.5f) * (1.9f * power));
    };
    const Spot sky{s.at.x + (chance(strike, 9) - 0.5f) * s.size * 0.5f, s.at.y - s.size * 2};
    fork(sky, s.at, std::max(2.f, s.size * 0.04f), strike, fade, 1);
    for (int i = 0; i < 3; ++i) {
        const float u = 0.3f + 0.2f * float(i);
        const Spot from{std::lerp(sky.x, s.at.x, u), std::lerp(sky.y, s.at.y, u)};
        // Multiples of 31 keep the seeds of the branches away from those of the main ways, which
        // are small; otherwise a branch could repeat the bends of another strike.
        fork(from, {from.x + (chance(strike, 20 + i) - 0.5f) * s.size, from.y + s.size * 0.6f}, 2.2f,
             strike + 31 * (i + 1), fade * 0.7f, 0.2f);
    }
    s.light.glow(s.at, s.size / 2, s.colour * (0.7f * fade), ground);
}

// Three fires inside each other, each lower and narrower than the last. The inner ones keep less
// of the colour and get some red and green added, which turns the heart yellowish.
void flame(const Stage& s) {
    const float power = s.power(), high = s.size * 1.4f;
    s.light.fire(s.at, s.size * 0.95f, high, s.colour * (0.85f * power), s.now.t);
    s.light.fire(s.at, s.size * 0.72f, high * 0.72f, (s.colour * 0.4f + Colour{0.1f, 0.13f, 0}) * power, s.now.t);
    s.light.fire(s.at, s.size * 0.45f, high * 0.42f, (s.colour * 0.2f + Colour{0.12f, 0.15f, 0.04f}) * power, s.now.t);
    s.light.glow({s.at.x, s.at.y - s.size * 0.1f}, s.size * 0.5f, s.colour * (0.4f * power), 0.6f);
    for (int i = 0; i < 7; ++i) {  // sparks leave it
        // A spark keeps its place across the fire for good and only sways around it. Its strength
        // is 0 at both ends of u, where it drops back to its beginning.
        const float u = part(s.now.t + chance(i)), x = s.at.x + s.size * 0.4f * (chance(i, 1) - 0.5f);
        const auto spot = [&](float v) {
            return Spot{x + s.size * 0.08f * std::sin(v * 7 + float(i)), s.at.y - s.size * (0.4f + 0.85f * v)};
        };
        s.light.strand({{spot(u - 0.09f), 0, 0}, {spot(u - 0.02f), 1.2f + s.size * 0.01f, 1}, {spot(u), 0, 0.6f}},
                       (s.colour + Colour{0.4f, 0.4f, 0.1f}) * (1.6f * std::sin(pi * u) * power));
    }
}

/// Along the upper edge of a plate.
void blaze(const Stage& s) {
    const float high = 26 + s.size * 0.08f;
    s.light.blaze(s.at, s.size, high, s.colour * (0.9f * s.power()), s.now.t);
    // The inner flames have a fixed yellow of their own and do not follow the colour of the layer.
    s.light.blaze(s.at, s.size * 0.94f, high * 0.6f, Colour{0.75f, 0.5f, 0.12f} * s.power(), s.now.t);
}

/// Flies straight up; the game turns it toward its target.
void ball(const Stage& s) {
    const float r = s.size / 4;
    for (int i = 0; i < 18; ++i) {
        // Puffs drift downward behind the ball, shrink, fade and gather toward its axis. Two whole
        // passes in a round keep the loop closed. The game's turning relies on this tail hanging
        // straight below the anchor.
        const float u = part(s.now.t * 2 + chance(i)), x = s.at.x + (chance(i, 1) - 0.5f) * r * 1.2f * (1 - u);
        s.light.haze({x, s.at.y + u * s.size * 0.75f}, r * (0.9f - 0.6f * u), s.colour * (0.7f * (1 - u)), float(i));
    }
    s.light.glow(s.at, r * 1.7f, s.colour * 0.8f);
    for (int i = 0; i < 6; ++i)  // it boils
        s.light.haze(s.around(turn * (s.now.t + float(i) / 6), r * 0.3f, 1), r * 0.8f, s.colour * 0.7f, float(i) + 40);
    s.light.glow(s.at, r, (s.colour + white * 0.6f) * 0.8f);
    s.light.glow(s.at, r * 0.5f, white * 1.2f);
}

// Crystals shoot out of the floor around the anchor. In a single run they are up after a fifth of
// the time and fade over the last third; otherwise they just stand.
void ice(const Stage& s) {
    const float grow = s.now.once ? std::min(1.f, s.now.t * 5) : 1,
                fade = s.now.once ? std::min(1.f, 3 * (1 - s.now.t)) : 1;
    for (int i = 0; i < 11; ++i) {
        const float a = float(i) * turn / 11 + chance(i) * 0.4f, r = i < 7 ? s.size * 0.32f : s.size * 0.14f;
        const Spot base = s.around(a, r);
        const float high = s.size * (0.45f + 0.4f * chance(i, 1)) * grow * (i < 7 ? 0.8f : 1.2f);
        // The tip goes on outward by 0.6 of the distance between base and middle, so the outer
        // crystals lean more than the inner ones.
        const Spot tip{base.x + (base.x - s.at.x) * 0.6f, base.y - high};
        s.light.shard(base, tip, s.size * 0.08f, s.colour * (0.8f * fade));
    }
    s.light.glow(s.at, s.size * 0.6f, s.colour * (0.6f * fade), ground);
}

// A whirlwind built of levels from the floor upward, each with two wisps on opposite sides and
// some haze. The square in the radius opens it like a funnel, from 0.07 of the size at the foot to
// 0.43 at the top.
void storm(const Stage& s) {
    constexpr int levels = 15, knots = 14;
    for (int i = 0; i < levels; ++i) {
        const float u = float(i) / (levels - 1), r = s.size * (0.07f + 0.1f * u + 0.26f * u * u),
                    y = s.at.y - u * s.size * 1.25f;
        // The sway grows with the height, so the foot stays on the anchor, and u * 3 delays it
        // upward, which makes the column bend instead of shifting as a whole.
        const Spot middle{s.at.x + std::sin(s.now.t * turn + u * 3) * s.size * 0.05f * u, y};
        for (int arm = 0; arm < 2; ++arm) {
            std::vector<Knot> wisp;
            const float begin = s.now.t * turn + u * 8 + float(arm) * pi;
            for (int k = 0; k <= knots; ++k) {
                // Between 0.2 at the back and 1 in front; without this difference the wisps would
                // look like flat rings.
                const float v = float(k) / knots, a = begin + v * 3.6f, near = 0.6f + 0.4f * std::sin(a);
                wisp.push_back({{middle.x + std::cos(a) * r, middle.y + std::sin(a) * r * 0.35f - v * s.size * 0.05f},
                                1 + s.size * 0.055f * std::sin(pi * v),
                                std::sin(pi * v) * near});
            }
            s.light.strand(wisp, (s.colour + white * 0.15f) * (0.85f * s.power()));
        }
        s.light.haze(middle, r * 1.2f, s.colour * (0.16f * s.power()), float(i), 0.5f);
    }
    s.light.glow(s.at, s.size * 0.4f, s.colour * (0.5f * s.power()), ground);
}

// Puffs that rise from the floor, spread from 0.16 to 0.32 of the size and circle slowly. Each is
// at its strongest halfway, and invisible when it starts again below.
void cloud(const Stage& s) {
    for (int i = 0; i < 14; ++i) {
        const float u = part(s.now.t + chance(i)), a = chance(i, 1) * turn;
        const Spot spot = s.around(a + u, s.size * 0.3f * chance(i, 2));
        s.light.haze({spot.x, spot.y - u * s.size * 0.35f}, s.size * (0.16f + 0.16f * u),
                     s.colour * (0.75f * std::sin(pi * u) * s.power()), float(i), 0.75f);
    }
}

/// Bands of light that wind around a figure on the anchor; brighter before it than behind, and never over its face.
void shield(const Stage& s) {
    constexpr int steps = 26;
    constexpr float calm = 0.62f;  // it stays for minutes
    const float r = s.size * 0.42f, strength = calm * s.power();
    for (int band = 0; band < 3; ++band) {
        const float high = s.size * (0.16f + 0.25f * float(band)), tilt = 0.16f * float(band - 1);
        // The middle band is wider than its neighbours and turns against them. The others tilt to
        // opposite sides, so the three do not look like parallel hoops.
        const float wide = r * (band == 1 ? 1 : 0.88f),
                    begin = (s.now.t + float(band) / 3) * turn * (band == 1 ? -1 : 1);
        const auto spot = [&](float a) {
            return Spot{s.at.x + std::cos(a) * wide,
                        s.at.y - high + std::sin(a) * wide * 0.3f + std::cos(a) * wide * tilt};
        };
        std::vector<Knot> halo, core;
        for (int i = 0; i <= steps; ++i) {
            // The band covers 4.4 of a full turn and gains strength from u = 0 on. Behind the
            // figure 0.3 of the light remains; the full light is reached a little before the very
            // front, where the clamp holds it.
            const float u = float(i) / steps, a = begin + u * 4.4f,
                        near = 0.3f + 0.7f * std::clamp(0.5f + 0.6f * std::sin(a), 0.f, 1.f),
                        end = std::min(1.f, (1 - u) * 5);  // pointed ahead, too
            halo.push_back({spot(a), (8 * u + 2) * (0.4f + 0.6f * end), u * near});
            core.push_back({spot(a), 2.6f * u * end, u * near});
        }
        s.light.strand(halo, s.colour * (1.3f * strength));
        s.light.strand(core, (s.colour + white) * (1.2f * strength));
    }
    s.light.ring(s.at, r, ground, 6, s.colour * (0.7f * strength));
    s.light.glow(s.at, r * 1.15f, s.colour * (0.5f * strength), ground);
}

/// Veils of light that rise around somebody, of all heights, and thin out.
void aura(const Stage& s) {
    constexpr int veils = 18, knots = 6;
    const float r = s.size * 0.42f;
    for (int i = 0; i < veils; ++i) {
        // Each veil keeps to its own slot around the figure, with a shift smaller than the slot,
        // so no large gaps open.
        const float u = part(s.now.t + chance(i)), a = (float(i) + 0.7f * chance(i, 1)) * turn / veils,
                    high = s.size * (0.25f + 0.6f * chance(i, 2)), wide = s.size * (0.02f + 0.05f * chance(i, 3));
        std::vector<Knot> veil;
        for (int k = 0; k <= knots; ++k) {
            const float v = float(k) / knots;
            const Spot spot = s.around(a + 0.3f * (chance(i, 5) - 0.5f) * v, r * (1 - 0.1f * v));
            // The whole veil climbs by half its height during its life. The root moves the
            // broadest and brightest place down to a quarter of the height, so it thins out slowly
            // toward the top.
            veil.push_back({{spot.x, spot.y - high * (0.5f * u + v)},
                            1 + wide * std::sin(pi * std::sqrt(v)),
                            std::sin(pi * std::sqrt(v))});
        }
        s.light.strand(veil, s.colour * ((0.6f + 0.5f * chance(i, 4)) * std::sin(pi * u) * s.power()));
    }
    s.light.ring(s.at, r, ground, 2.4f, s.colour * (0.6f * s.power()));
    s.light.ring(s.at, r, ground, s.size * 0.09f, s.colour * (0.45f * s.power()));
}

/// Two lights that chase each other along a closed line; `at` gives the point for a way from 0 to 1.
template <typename Way>
void chase(const Stage& s, float width, Way&& at) {
    for (int light = 0; light < 2; ++light) {
        std::vector<Spot> trail;
        // The trail goes from 0.3 of the way behind up to the light itself, which is its last
        // point. It may cross the seam: at t = 0.1 it starts at part(-0.2) = 0.8. So the line
        // given must end where it begins.
        for (int i = 0; i <= 14; ++i)
            trail.push_back(at(part(s.now.t + float(light) / 2 - 0.3f * (1 - float(i) / 14))));
        s.light.path(trail, width, s.colour * 1.1f + white * 0.15f);
        star(s.light, trail.back(), width * 1.9f, s.colour);
    }
}

void roll(const Stage& s) {
    const float r = s.size * 0.44f;
    s.light.ring(s.at, r, 1, 4, s.colour * 0.4f);
    chase(s, 7, [&](float u) { return s.around(u * turn, r, 1); });
}

/// Stars that go round over somebody's head.
void stun(const Stage& s) {
    constexpr float flat = 0.34f;
    const float r = s.size * 0.42f;
    s.light.ring(s.at, r, flat, 3, s.colour * 0.35f);
    for (int i = 0; i < 4; ++i) {
        // A quarter turn in a round is enough: the four stars are alike, so each ends where the
        // next one stood. Those in front are larger and brighter, 1.25 against 0.75 behind.
        const float a = (s.now.t + float(i)) * turn / 4, near = 1 + 0.25f * std::sin(a);
        star(s.light, s.around(a, r, flat), s.size * 0.2f * near, s.colour * (1.3f * near));
    }
}

/// The edge of a square cell that stands on the anchor.
/// Around an item. Runners make it shine, so only what is rare has them.
void edges(const Stage& s, bool runs) {
    // The line lies 5 pixels inside the cell, which leaves room for its glow.
    const float half = s.size / 2 - 5;
    const Spot middle{s.at.x, s.at.y - s.size / 2};
    const auto edge = [&](float u) {
        // A quarter of u for each side, clockwise from the upper left corner. The mask lets u = 1
        // start again on the upper side, and neighbours meet in their corner, as chase needs it.
        const float side = u * 4, along = part(side) * 2 - 1;
        switch (int(side) & 3) {
            case 0:
                return Spot{middle.x + along * half, middle.y - half};
            case 1:
                return Spot{middle.x + half, middle.y + along * half};
            case 2:
                return Spot{middle.x - along * half, middle.y + half};
            default:
                return Spot{middle.x - half, middle.y - along * half};
        }
    };
    // With runners the line keeps still and leaves the movement to them; without them it breathes
    // between 0.2 and 0.44.
    const Colour calm = s.colour * (runs ? 0.45f : 0.32f + 0.12f * std::sin(s.now.t * turn));
    for (int side = 0; side < 4; ++side)
        s.light.line(edge(float(side) / 4), edge(float(side) / 4 + 0.2499f), 4, calm, calm);
    if (runs) chase(s, 6, edge);
}
void frame(const Stage& s) { edges(s, true); }
void rim(const Stage& s) { edges(s, false); }

// Two chevrons above each other that point down and bob once in a round. The lower one is
// brighter, which draws the eye in the direction they point.
void arrow(const Stage& s) {
    const float drop = s.size * 0.12f * (1 + std::sin(s.now.t * turn));
    for (int i = 0; i < 2; ++i) {
        const float y = s.at.y + drop + float(i) * s.size * 0.3f, half = s.size * 0.34f;
        const Colour c = s.colour * (i ? 1.3f : 0.8f);
        const Spot tip{s.at.x, y + s.size * 0.3f};
        s.light.strand({{{s.at.x - half, y}, 3, 1}, {tip, 6, 1.5f}, {{s.at.x + half, y}, 3, 1}}, c * 1.8f);
    }
}

// Seven stones that fall from the upper right, each with its own delay. Every one is either in the
// air, with a burning tail, or spreading as fire where it came down.
void meteor(const Stage& s) {
    for (int i = 0; i < 7; ++i) {
        const float u = part(s.now.t * 1.5f + chance(i)), fall = std::min(1.f, u * 1.6f);
        // An angle of 2.4 from one to the next and a root in the distance scatter the places
        // evenly over the floor, with the first in the middle.
        const Spot land = s.around(float(i) * 2.4f, s.size * 0.38f * std::sqrt(float(i) / 6));
        const Spot now{land.x + (1 - fall) * s.size * 0.5f, land.y - (1 - fall) * s.size * 1.3f};
        if (fall < 1) {
            const float wide = 6 + s.size * 0.018f;
            // Points back along the fall. 0.16 to 0.42 has nearly the slope of 0.5 to 1.3 above;
            // if one pair changes, the other must follow, or the tail stands askew to the flight.
            const auto behind = [&](float v) { return Spot{now.x + s.size * 0.16f * v, now.y - s.size * 0.42f * v}; };
            s.light.strand({{behind(1), 1, 0}, {behind(0.4f), wide * 0.6f, 0.5f}, {now, wide, 1}}, s.colour * 1.4f);
            s.light.strand({{behind(0.5f), 0, 0}, {now, wide * 0.4f, 1}}, s.colour + white * 0.5f);
            // The floor in the seed gives the fire new shapes twelve times a round, in steps.
            for (int k = 0; k < 10; ++k)  // it burns as it falls
                s.light.haze(behind(float(k) * 0.06f), wide * (1.7f - 0.13f * float(k)),
                             s.colour * (0.9f - 0.08f * float(k)), float(i * 9 + k) + std::floor(s.now.t * 12));
        } else {
            // The fall ends at u = 1 / 1.6 = 0.625, so 0.375 of the round remains: left runs from
            // 1 at the impact to 0, when the next fall begins. A change to 1.6 needs one here too.
            const float left = (1 - u) / 0.375f;
            s.light.haze(land, s.size * (0.28f - 0.12f * left), s.colour * (1.5f * left), float(i), 0.7f);
            s.light.glow(land, s.size * 0.16f, (s.colour + white * 0.4f) * left, 0.6f);
        }
    }
}

/// Swords of light that fall and stay in the ground for a moment.
void rain(const Stage& s) {
    for (int i = 0; i < 9; ++i) {
        // The delays differ by up to 0.31 of the run. The factor 1.6 makes up for them: even the
        // latest sword gets to 1.6 - 0.5 = 1.1, cut to 1, and has faded by the end.
        const float u = std::clamp(s.now.t * 1.6f - chance(i) * 0.5f, 0.f, 1.f), fall = std::min(1.f, u * 3);
        if (u <= 0) continue;
        const Spot land = s.around(float(i) * 2.4f, s.size * 0.42f * std::sqrt(float(i) / 8));
        // The sword has landed at a third of its own time, stands for another third and fades in
        // the last.
        const float y = land.y - (1 - fall) * s.size * 1.2f, fade = std::min(1.f, 3 * (1 - u));
        s.light.shard({land.x, y - s.size * 0.55f}, {land.x, y}, 5, (s.colour + white * 0.3f) * (1.1f * fade));
        s.light.line({land.x - 9, y - s.size * 0.4f}, {land.x + 9, y - s.size * 0.4f}, 3, s.colour * fade,
                     s.colour * fade);
        s.light.line({land.x, y - s.size}, {land.x, y - s.size * 0.4f}, 4, {}, s.colour * (0.8f * fade));
        // Not before the point touches the floor, or the ring would spread under a sword still in
        // the air.
        if (fall >= 1) s.light.ring(land, s.size * 0.16f * u, ground, 4, s.colour * (fade * 0.8f));
    }
}

/// A doorway to another map.
void portal(const Stage& s) {
    const float r = s.size / 2;
    for (int arm = 0; arm < 5; ++arm) {
        std::vector<Spot> swirl;
        for (int i = 0; i <= 18; ++i) {
            // Five equal arms that move on by a fifth of a turn close the round without a jump.
            // Toward the middle an arm is turned by up to 2.6 more, which winds it up; its outer
            // end, at 0.12 + 0.85 = 0.97, meets the ring below.
            const float u = float(i) / 18, a = s.now.t * turn / 5 + float(arm) * turn / 5 + (1 - u) * 2.6f;
            swirl.push_back(s.around(a, r * (0.12f + 0.85f * u)));
        }
        s.light.path(swirl, r * 0.13f + 1, s.colour * 0.75f);
    }
    s.light.ring(s.at, r * 0.97f, ground, 3 + r * 0.05f, s.colour + white * 0.25f);
    s.light.glow(s.at, r * 0.9f, s.colour * 0.8f, ground);
}

}  // namespace

// Draws one layer at one moment with the painter its kind names. A kind that is not in the table
// draws nothing and gives false, so the caller can tell a wrong name from an effect that is dark
// just now.
bool drawLayer(Light& light, const EffectLayer& layer, const Moment& moment) {
    // Built at the first call and kept. A new kind needs a function that takes only a Stage, and
    // its name here; helpers that want more, such as cut and edges, come in through small
    // functions like swing and rim.
    static const std::map<std::string, void (*)(const Stage&)> kinds = {
        {"circle", circle}, {"target", target}, {"pillar", pillar},   {"rise", rise},     {"sparks", sparks},
        {"wave", wave},     {"flash", flash},   {"slash", slash},     {"thrust", thrust}, {"fan", fan},
        {"bolt", bolt},     {"flame", flame},   {"blaze", blaze},     {"ball", ball},     {"ice", ice},
        {"storm", storm},   {"cloud", cloud},   {"shield", shield},   {"aura", aura},     {"roll", roll},
        {"stun", stun},     {"frame", frame},   {"rim", rim},         {"arrow", arrow},   {"meteor", meteor},
        {"rain", rain},     {"portal", portal}, {"glimmer", glimmer}, {"burst", burst},   {"cracks", cracks},
        {"spin", spin},     {"swing", swing},   {"ripple", ripple},   {"sweep", sweep},   {"backhand", backhand},
        {"pool", pool},     {"shell", shell}};
    const auto it = kinds.find(layer.kind);
    if (it == kinds.end()) return false;
    it->second({light, layer.colour, layer.size, layer.at, moment});
    return true;
}

}  // namespace art
