/*
 * Finds where a head stands and how it is turned, then lets callers shape things on it in head
 * measures. The constructor turns the body's axes into the head's own `right`, `up` and `face`;
 * `at` maps head measures through them into the figure's space, and `limb`, `ball`, `leaf` and
 * `cap` use it before handing shapes to the sculpture. Hair takes the same path: `tuft` makes each
 * hair with `strand` and adds them together. The outfit and bones are held by reference, so they
 * must outlive the Bust.
 */
#include "art/figures/model/Bust.h"

#include <algorithm>
#include <cmath>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/Face.h"
#include "art/figures/model/HeroWear.h"

namespace art {
std::string faceName(const Outfit& o) {
    static const char* const faces[3][2] = {{"hero", "heroine"}, {"mage", "sorceress"}, {"taoist", "fairy"}};
    return o.face.empty() ? faces[int(o.cut)][o.female] : o.face;  // each school has faces of its own
}

// Works the same on both sides, as the sign is dropped. The points must be sorted by rising angle
// and there must be at least one; beyond the last, its height holds.
float Brim::at(float angle) const {
    angle = std::abs(angle);
    for (size_t i = 1; i < points.size(); ++i)
        if (angle <= points[i].first)
            return std::lerp(points[i - 1].second, points[i].second,
                             softly(points[i - 1].first, points[i].first, angle));
    return points.back().second;
}

Bust::Bust(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose)
    : s(s),
      o(o),
      b(b),
      head(Head::named(faceName(o), o.portrait ? Head::Kind::Speaks
                                    : o.close  ? Head::Kind::Likeness
                                               : Head::Kind::Plain)),
      size(o.female ? 0.117f : 0.122f) {
    // it looks up a little, toward the player; soldiers who speak bear it level
    const float raised = pose.fall != 0           ? 0.f
                         : o.female || o.portrait ? 0.20f
                                                  : 0.32f,
                tilt = pose.nod + pose.lean * 0.6f + raised;
    up = turned(b.up, b.right, tilt);
    right = turned(b.right, up, pose.look);
    // The cross product may point forward or back; the test against the body's `ahead` picks the
    // order that looks forward.
    face = right.cross(up).dot(b.ahead) > 0 ? right.cross(up) : up.cross(right);
    up = turned(up, face, -pose.tilt), right = turned(right, face, -pose.tilt);
}

Bust::Bust(Sculpture& s, const Bust& as)
    : s(s), o(as.o), b(as.b), head(as.head), size(as.size), up(as.up), right(as.right), face(as.face) {}

Vec Bust::at(float side, float high, float front) const {
    return b.head + right * (-side * size) + up * (high * size) + face * (front * size);
}

std::function<Vec(Vec)> Bust::places() const {
    return [middle = b.head, side = right * -size, high = up * size, front = face * size](Vec v) {
        return middle + side * v.x + high * v.y + front * v.z;
    };
}

Ring Bust::around(float high, float r) const {
    return {at(0, high, -0.05f), right * (-1.04f * r * size), face * (1.15f * r * size) + up * (0.12f * r * size)};
}

void Bust::limb(const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) const {
    std::vector<Vec> places;
    for (const Vec& p : points) places.push_back(at(p));
    for (float& r : radii) r *= size;
    s.limb(places, radii, surface);
}

void Bust::ball(Vec middle, Vec half, const Surface& surface) const {
    s.ball(at(middle), right * (-half.x * size), up * (half.y * size), face * (half.z * size), surface);
}

void Bust::leaf(const std::vector<Vec>& points, std::vector<float> widths, Vec broad, const Surface& surface,
                float thick) const {
    std::vector<Vec> places;
    for (const Vec& p : points) places.push_back(at(p));
    for (float& w : widths) w *= size;
    s.leaf(places, widths, right * -broad.x + up * broad.y + face * broad.z, surface, thick * size);
}

void Bust::cap(const Brim& brim, const std::function<float(float u, float v, float t)>& out, const Surface& surface,
               float top) const {
    s.shell(
        o.close ? 22 : 9, o.close ? 96 : 30,
        [&](float u, float t) {
            const float angle = Head::way(u, 0).around, high = std::lerp(brim.at(angle), top, t);
            // Undoes the head's scale of heights, from -1.25 at the bottom to pi/2 at the crown: a
            // height of 0.16 gives 1.41 / 2.82, about 0.5. `out` needs it to ask the head about
            // the same spot.
            const float v = (high + 1.25f) / (pi / 2 + 1.25f);
            const Head::Way way{angle, high};
            return at(way.direction() * out(u, v, t));
        },
        surface);
}

Surface Bust::strands(float count) const {
    const Colour hair = o.hair;
    return [=](float u, float v) {
        const float coarse = 0.5f + 0.5f * std::sin(u * count * 6.28f + 3 * std::sin(u * 31) +
                                                    1.5f * std::sin(v * 5 + u * 17)),
                    fine = 0.5f + 0.5f * std::sin(u * count * 16.9f + 4 * std::sin(u * 43 + v * 2)),
                    strand = 0.6f * coarse + 0.4f * fine, sheen = std::exp(-std::pow((v - 0.55f) / 0.16f, 2.f));
        return Finish{hair * (0.78f + 0.34f * strand) + Colour{0.16f, 0.15f, 0.17f} * (sheen * strand * 0.6f), 0.30f};
    };
}

void Bust::strand(Sculpture& hairs, const std::vector<Vec>& points, float thick, Colour colour, float tone, Colour root,
                  float gleam) const {
    std::vector<Vec> places;
    std::vector<float> widths;
    for (const Vec& p : points) {
        // `places` has not grown yet, so t is this point's own share of the way; at least two
        // points are needed. Three points get widths of 1.1, 0.9 and 0.15 times `thick`, before
        // scaling, so the hair ends in a tip.
        const float t = float(places.size()) / float(points.size() - 1);
        places.push_back(at(p)), widths.push_back(size * thick * (t < 1 ? 1.1f - 0.4f * t : 0.15f));
    }
    hairs.limb(places, widths, [=](float u, float v) {
        const float sheen = std::exp(-std::pow((v - 0.40f) / 0.14f, 2.f)) * std::abs(std::sin(2 * pi * u));
        const Colour own = colour * (0.58f + 0.50f * tone) + Colour{0.10f, 0.09f, 0.085f} * (gleam * sheen * tone);
        return Finish{mixed(own, root, 0.7f * softly(0.16f, 0, v)), 0.28f};
    });
}

void Bust::tuft(const std::vector<Vec>& way, const std::vector<float>& radii, int count, float thick, Colour colour,
                float flat) const {
    const size_t last = way.size() - 1;
    Sculpture hairs(o.portrait && o.female);  // else so thin that few sides are enough
    for (int k = 0; k < count; ++k) {
        // The square root spreads the hairs evenly over the round section; without it they would
        // crowd in the middle.
        const float angle = 2 * pi * chance(k, 12.98f), far = std::sqrt(chance(k, 78.23f)), tone = chance(k, 39.35f),
                    length = 0.72f + 0.32f * chance(k, 93.99f);
        std::vector<Vec> hair;
        for (size_t i = 0; i <= last; ++i) {
            const Vec along = (way[std::min(i + 1, last)] - way[i ? i - 1 : 0]).unit(),
                      across = along.cross({1, 0, 0}).unit();
            const float wave = 0.07f * std::sin(2.1f * float(i) + 9 * tone),
                        aside = radii[i] * (far * std::cos(angle) + wave);
            // A hair may stop short: its last point lies 72 to 100 percent along the final
            // stretch, as lengths above 1 are cut.
            const Vec middle = i ? mix(way[i - 1], way[i], i == last ? std::min(1.f, length) : 1) : way[i];
            hair.push_back(middle + Vec{aside, 0, 3 * (flat - 1) * aside * aside} +
                           across * (radii[i] * flat * (far * std::sin(angle) + wave)));
        }
        strand(hairs, hair, thick, colour, tone, colour * 0.8f);
    }
    s.add(hairs);
}

float Bust::chance(int hair, float seed) {
    // Adding 1 keeps hair 0 from a sine of zero, which would give it 0 for each seed. The same
    // hair and seed give the same number, so a head looks alike each time.
    const float x = std::sin(float(hair + 1) * seed) * 4375.85f;
    return x - std::floor(x);
}

// `way` must have length 1, as its y goes straight into asin.
std::pair<float, float> Bust::placeOf(Vec way) {
    const float around = std::abs(std::atan2(way.x, way.z)) / pi, v = (std::asin(way.y) + 1.25f) / (pi / 2 + 1.25f);
    float low = 0, high = 1;
    // The curve from u to angle has no simple inverse, so ten halvings find it to about a
    // thousandth. For an `around` of 0.2825, about 51 degrees aside, t comes out at 0.5 and u at
    // 0.75.
    for (int i = 0; i < 10; ++i) {
        const float t = (low + high) / 2;
        (t * (0.42f + 0.58f * t * t) < around ? low : high) = t;
    }
    return {0.5f + std::copysign(low / 2, way.x), v};
}

float Bust::covered(Vec way, float thick) const {
    const auto [u, v] = placeOf(way);
    // The larger of the two wins, so hair stays at least 0.05 above the face even where the skull
    // lies deep below it.
    return std::max(head.skull(u, v) + thick, head.radius(u, v) + 0.05f);
}

Brim Bust::hairline(const Outfit& o) {
    const Features& f = featuresOf(faceName(o));
    // At age 0 a man's `bare` is 0.05, at age 1 it is 0.15: without `high`, the line at 0.68 rises
    // from 0.815 to 0.925, the middle by just 0.06.
    const float front = o.female ? 0.64f : 0.76f, bare = o.female ? 0 : 0.05f + 0.10f * f.age;
    const float high = isFine(o) ? 0.10f : 0;  // a free forehead, and a slight peak in its middle
    return {{{0, front + (o.female ? 0.05f : -0.03f) + 0.6f * bare + 0.75f * high},
             {isFine(o) ? 0.42f : 0.32f, front + 0.9f * bare + high},
             {0.68f, front + 1.1f * bare + high},
             {1.04f, 0.42f + bare + 1.2f * high},
             {1.24f, (o.female ? -0.25f : -0.06f) + high},
             {1.42f, 0.05f},
             {1.75f, 0.22f},
             {2.1f, -0.30f},
             {3.15f, -0.72f}}};
}

bool Bust::isFine(const Outfit& o) { return o.close && !o.portrait && isHero(o); }

const Brim& Bust::bandline() {
    static const Brim line{{{0, 0.44f}, {0.9f, 0.41f}, {1.5f, 0.31f}, {3.15f, 0.12f}}};
    return line;
}

bool Bust::isCovered() const {
    const std::string helm = o.wears("helm");
    return !helm.empty() && helm != "band";
}

const Features& Bust::features() const { return featuresOf(faceName(o)); }

}  // namespace art
