/*
 * Paints a stairway of rock pillars by marching a ray for each point of the picture through a
 * field of distances. ascent() builds one Way from the picture's size and asks at() for the colour
 * of a point. at() steps along the ray by what nearest() returns, nearest() picks the closest
 * shape that around() measures in a place's own coordinates, and where the ray enters something,
 * lit() and colour() shade it. Clouds are laid over the result last.
 */
#include <algorithm>
#include <cmath>

#include "art/common/Vec.h"
#include "art/sheets/kinds/Kinds.h"

namespace art {
namespace {

float reach(float a, float b) { return std::sqrt(a * a + b * b); }  // std::hypot takes a care that costs seconds here

/// A way into the sky, in the round: pillars of rock with a paved place on each, and a flight of steps from every place
/// to the next one, which is farther away. y is up, z away from who looks, and a place's number counts upward.
class Way {
public:
    Way(float left, float right, float rise) : left_(left), right_(right) {
        const float across = right - left;
        length_ = reach(across, kAway);
        along_ = {across / length_, 0, kAway / length_};
        // Solved so that a place lies exactly `rise` higher on the page than the one before: at()
        // gets it back as up_ * kCos + kAway * kSin. With rise 500 this is (500 - 71) / 0.959,
        // about 447.
        up_ = (rise - kAway * kSin) / kCos;
        run_ = length_ - 2 * kRim;
    }
    /// What is seen `up` points above the first place, at x; nothing where the sky is.
    Tint at(float x, float up) const;

private:
    enum class Stuff { Rock, Paving, Ring, Step, Curb };
    struct Near {
        float far = 1e9f;
        Stuff stuff = Stuff::Rock;
        Vec own;  // seen from its place, with the next one at the right
        void add(float d, Stuff what, Vec from) {
            if (d < far) *this = {d, what, from};
        }
    };
    static constexpr float kSin = 0.284f, kCos = 0.959f;  // it is seen from a little above
    static constexpr float kAway = 250, kRim = 90, kWide = 31;
    static constexpr int kSteps = 13;

    Near nearest(Vec p, int first, int last) const;
    Near around(Vec own) const;
    Tint colour(const Near& what) const;
    Tint lit(Vec p, const Near& what, int first, int last) const;
    float slopeAt(float s) const { return up_ * std::clamp(s / run_, 0.f, 1.f); }
    float alongFlight(Vec own) const { return own.x * along_.x + own.z * along_.z - kRim; }
    float acrossFlight(Vec own) const { return own.x * along_.z - own.z * along_.x; }

    float left_, right_, length_, up_, run_;
    Vec along_;
};

/// Distance to a place's pillar and to the flight that begins there.
Way::Near Way::around(Vec own) const {
    Near near;
    const float r = reach(own.x, own.z);
    // Distance to an upright cylinder: negative inside, and reckoned to the rim when the point is
    // both outside and above or below. Taking 1 off at the calls rounds the edges.
    const auto drum = [&](float radius, float top, float foot) {
        const float side = r - radius, high = std::max(own.y - top, foot - own.y);
        return std::min(std::max(side, high), 0.f) + reach(std::max(side, 0.f), std::max(high, 0.f));
    };
    near.add(drum(95, 0, -11) - 1, Stuff::Paving, own);
    near.add(drum(87, -10, -26) - 1, Stuff::Curb, own);
    const float deep = -own.y - 20;
    float rock = std::max(r - 78 + 0.08f * std::max(deep, 0.f), -deep);
    if (rock < 22) {  // clefts run down it, ledges around it
        const float turn = std::atan2(own.z, own.x);
        // Cosine and sine of the turn let the broad clefts close around the pillar without a seam.
        // Noise bends the field, so its distances are no longer true; the factor 0.6 below
        // shortens the ray's steps lest it leap through the rock.
        rock += 26 * layeredNoise(std::cos(turn) * 2.6f + 7, std::sin(turn) * 2.6f + own.y / 110, 4, 21) +
                5 * layeredNoise(turn * 2, own.y / 17, 3, 22);
    }
    near.add(rock * 0.6f, Stuff::Rock, own);

    const float s = alongFlight(own), w = acrossFlight(own), a = run_ / kSteps, b = up_ / kSteps;
    const float ends = std::max(-14 - s, s - run_ - 8);
    float steps = 1e9f;
    // Only the step under the point and the next one matter: those before are lower and covered by
    // this one. Step i fills what lies beyond i * a up to (i + 1) * b, so the thirteenth is level
    // with the next place.
    const int here = std::clamp(below(s / a), 0, kSteps - 1);
    for (int i = here; i <= std::min(here + 1, kSteps - 1); ++i) {
        const float before = float(i) * a - s, above = own.y - float(i + 1) * b;
        steps = std::min(steps,
                         std::min(std::max(before, above), 0.f) + reach(std::max(before, 0.f), std::max(above, 0.f)));
    }
    // an arch from pillar to pillar bears them
    const float t = std::clamp(s / run_, 0.f, 1.f), back = slopeAt(s) - 30 - 60 * (2 * t - 1) * (2 * t - 1) - own.y;
    near.add(std::max({steps, std::abs(w) - kWide, ends, back * 0.6f}), Stuff::Step, own);
    // The mass under the steps reaches 45 past either end, into the pillars, so that no gap opens
    // between them.
    const float deeper = (own.y - slopeAt(s) + 24) * 0.7f, beyond = std::abs(s - run_ / 2) - run_ / 2 - 45;
    near.add(std::max({deeper, std::abs(w) - kWide, beyond, back * 0.6f}), Stuff::Step, own);
    // a / reach(a, b) turns the height above a slanting line into the distance square to it.
    const float slope = (own.y - slopeAt(s) - b * 0.75f) * a / reach(a, b), edge = std::abs(w) - kWide - 4;
    near.add(std::max({slope, std::abs(edge) - 4, ends, back * 0.6f + 3}), Stuff::Curb, own);
    const float gap = run_ / 4, post = std::clamp(std::round(s / gap), 0.f, 4.f) * gap;
    const float foot = slopeAt(post) + b;
    const Vec from{s - post, own.y - foot, edge};
    near.add(std::max(std::max(std::abs(from.x), std::abs(from.z)) - 3.4f, std::abs(from.y - 6) - 11), Stuff::Curb,
             own);
    near.add((from - Vec{0, 20.5f, 0}).length() - 4.4f, Stuff::Ring, own);
    return near;
}

Way::Near Way::nearest(Vec p, int first, int last) const {
    Near best;
    for (int i = first; i <= last; ++i) {
        const bool atLeft = i % 2 == 0;
        Vec own = p - Vec{atLeft ? left_ : right_, up_ * float(i), kAway * float(i)};
        // Mirrored, so that around() and colour() need to know only flights that go to the right.
        if (!atLeft) own.x = -own.x;
        // a box around all of it is often enough to know
        const float away =
            std::max({-100 - own.x, own.x - length_, -100 - own.z, own.z - kAway - 40, own.y - up_ - 40});
        if (away > best.far) continue;
        // Far off, the box's distance serves as the step and Rock is a mere filler, since a hit
        // needs less than 0.12. The box has no lower side because pillars go down without end.
        const Near near = away > 30 ? Near{away, Stuff::Rock, own} : around(own);
        if (near.far < best.far) best = near;
    }
    return best;
}

Tint Way::colour(const Near& what) const {
    const Vec& o = what.own;
    const auto joint = [](float v, float wide) { return std::abs(v - std::round(v)) < wide ? 0.55f : 1.f; };
    const float grain = layeredNoise((o.x + o.z) / 9, (o.y + o.z) / 9, 4, 5);
    const auto stone = [&](Tint light, float shade) {
        return mix(Tint(0x1c1618), light, shade * (0.86f + 0.5f * grain));
    };
    const float r = reach(o.x, o.z);
    switch (what.stuff) {
        case Stuff::Ring:
            return Tint(0xf0b040);
        case Stuff::Rock:
            return stone(Tint(0x86707c), 0.8f + 0.5f * layeredNoise((o.x - o.z) / 16, o.y / 60, 4, 8));
        case Stuff::Paving: {
            if (o.y < -2) return stone(Tint(0xb8a48e), joint(std::atan2(o.z, o.x) * 5, 0.03f));
            if (std::abs(r - 77) < 2.6f) return Tint(0xffc050);
            // Rows are 19 wide and row n has 6n stones: at r = 50 the row is 2.63, which gives 12
            // around; the innermost disc counts as row one.
            const float row = r / 19, stones = std::max(1.f, std::floor(row)) * 6 / (2 * float(M_PI));
            return stone(Tint(0xa89684), joint(row, 0.045f) * joint(std::atan2(o.z, o.x) * stones, 0.02f * 19 / r * 3));
        }
        case Stuff::Curb:
            return stone(Tint(0xc4b29a), o.y < -12 ? joint(std::atan2(o.z, o.x) * 8, 0.04f) : 1);
        case Stuff::Step:
            break;
    }
    const float w = std::abs(acrossFlight(o));
    if (w > kWide - 0.5f)
        return stone(Tint(0x9a8878), joint(o.y / 13, 0.06f) *
                                         joint(alongFlight(o) / 26 + (below(o.y / 13 + 0.5f) % 2 ? 0.5f : 0.f), 0.03f));
    if (w < 15) return mix(Tint(0x8c1a10), Tint(0xb02a18), 0.5f + grain);
    if (w < 17.5f) return Tint(0xe8a83c);
    return stone(Tint(0xc0ae98), 1);
}

/// The sun stands to the left of who looks; the evening sky lights the rest.
Tint Way::lit(Vec p, const Near& what, int first, int last) const {
    const auto far = [&](Vec at) { return nearest(at, first, last).far; };
    constexpr float e = 0.6f;
    const Vec k1{1, -1, -1}, k2{-1, -1, 1}, k3{-1, 1, -1}, k4{1, 1, 1};
    // Four samples at the corners of a tetrahedron give the gradient; the corners add up to zero,
    // so the distance at p itself cancels out.
    const Vec normal =
        (k1 * far(p + k1 * e) + k2 * far(p + k2 * e) + k3 * far(p + k3 * e) + k4 * far(p + k4 * e)).unit();
    const Vec sun = Vec{-0.5f, 0.72f, -0.5f}.unit();
    float open = 1, sunny = 1;
    for (const float step : {5.f, 16.f}) open -= 0.45f * std::max(0.f, 1 - far(p + normal * step) / step);
    // The narrowest pass, 7 * d / t, makes the shadow soft: clearing a rock by 2 after 70 leaves
    // 0.2 of the sun. Starting 3 off the surface keeps a point from shading itself.
    for (float t = 3; t < 170 && sunny > 0.02f;) {
        const float d = far(p + normal + sun * t);
        sunny = std::min(sunny, std::max(0.f, 7 * d / t));
        t += std::clamp(d, 2.f, 30.f);
    }
    const float direct = std::max(0.f, normal.dot(sun)) * sunny,
                sky = std::max(open, 0.1f) * (0.65f + 0.35f * normal.y);
    const Tint own = colour(what);
    const auto light = [&](float c, float warm, float cool) {
        return std::min(1.f, c * (1.15f * warm * direct + 0.62f * cool * sky));
    };
    Tint seen{light(own.r, 1.f, 0.78f), light(own.g, 0.85f, 0.66f), light(own.b, 0.66f, 0.86f)};
    if (what.stuff == Stuff::Ring || (what.stuff == Stuff::Paving && own.r > 0.95f)) seen = mix(seen, own, 0.55f);
    return seen;
}

Tint Way::at(float x, float up) const {
    const float each = up_ * kCos + kAway * kSin, apart = kAway * kCos - up_ * kSin;
    // Place i can show from 330 below it to 40 above the next one. With each = 500 and up = 700
    // the quotients 0.32 and 2.06 give places 0 to 2.
    const int first = below((up - each - 40) / each), last = below((up + 330) / each);
    const Vec eye{x, up * kCos, up * kSin}, ahead{0, -kSin, kCos};
    Tint seen(0, 0, 0, 0);
    bool inside = false;
    const float end = apart * float(last) + 420;
    for (float t = apart * float(first) - 220; t < end && seen.a < 0.98f;) {
        const Vec p = eye + ahead * t;
        const Near what = nearest(p, first, last);
        // Shaded once, on entering. A pillar's fading foot covers only partly, so the ray goes on
        // through the solid and adds what lies behind, front to back, until 0.98 is covered.
        if (what.far < 0.12f && !inside) {
            const float foot = std::clamp((245 + what.own.y) / 60, 0.f, 1.f);  // pillars rise out of the mist
            if (foot > 0) {
                const Tint colour = mix(lit(p, what, first, last), Tint(0xb89098),
                                        0.85f * std::clamp((-what.own.y - 70) / 170, 0.f, 1.f));
                const float share = foot * (1 - seen.a);
                const float all = seen.a + share;
                seen = mix(seen.with(1), colour, share / all).with(all);
            }
        }
        inside = what.far < 0.12f;
        t += inside ? std::max(2.f, -what.far) : std::max(what.far, 0.12f);
    }
    for (int i = first; i <= last; ++i) {  // clouds lie around their feet
        const float dx = (x - (i % 2 == 0 ? left_ : right_)) / 125, dy = (up - each * float(i) + 222) / 34;
        const float puff = 1.15f - reach(dx, dy) + 0.95f * layeredNoise(dx * 3 + 9, dy * 0.9f, 4, 61);
        const float share = std::clamp(puff * 1.5f, 0.f, 0.85f), all = share + seen.a * (1 - share);
        // Without this an empty sky would divide nothing by nothing below.
        if (share <= 0) continue;
        const Tint cloud = mix(Tint(0xa07c90), Tint(0xf4cdb0), std::clamp(0.45f + dy * 0.5f + puff * 0.25f, 0.f, 1.f));
        seen = mix(seen.with(1), cloud, share / all).with(all);
    }
    return seen;
}

/// A length of the way, with a place at its lower left and one at its upper right. Each length goes on where the one
/// below it ends.
Painted ascent(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // Two places fit into the height, and left and right alternate by twos, so the picture's upper
    // edge meets the lower edge of the next length.
    const Way way(110, c.w() - 110, c.h() / 2);
    c.paint([&](float x, float y) { return way.at(x, c.h() - 70 - y); });
    return {c.finished(), {}};
}

}  // namespace

KindTable ascentKinds() { return {{"ascent", ascent}}; }

}  // namespace art
