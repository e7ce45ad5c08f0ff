#include "art/figures/model/Hero.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Head.h"

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
const Colour skin{1.0f, 0.80f, 0.66f};

Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }

Surface plain(Colour colour, float gloss = 0) {
    return [=](float, float) { return Finish{colour, gloss}; };
}
float softly(float from, float to, float at) {
    const float t = std::clamp((at - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
/// Folds that grow deeper along the cloth; no two are alike.
std::function<float(float, float)> pleats(float count, float depth, float from = 0) {
    return [=](float u, float v) {
        const float a = 2 * pi * u, wave = std::sin(std::round(count) * a + 1.1f * std::sin(3 * a) + 0.7f * std::sin(2 * a + 1));
        return 1 + depth * softly(from, 1, v) * (wave - 0.35f * wave * wave);
    };
}
/// Small flowers woven into the cloth, in rows.
bool woven(float u, float v, float columns, float rows) {
    const float y = v * rows, x = u * columns + (int(y) % 2 ? 0.5f : 0.f);
    const float dx = x - std::floor(x) - 0.5f, dy = y - std::floor(y) - 0.5f;
    const float r = std::hypot(dx, dy * 1.1f);
    return r < 0.15f + 0.10f * std::cos(4 * std::atan2(dy, dx)) && r > 0.05f;
}
/// Rows of small plates laced over each other.
Surface scales(Colour metal, Colour lace, float rows, float columns) {
    return [=](float u, float v) {
        const float row = v * rows, column = u * columns + (int(row) % 2 ? 0.5f : 0.f);
        const float y = row - std::floor(row), x = column - std::floor(column) - 0.5f;
        const float rim = 0.10f + 0.5f * x * x;  // plates are round at their lower ends
        if (y < rim) return Finish{lace * 0.45f, 0.2f};
        if (y < rim + 0.14f) return Finish{metal * 1.1f, 0.75f};
        return Finish{metal * (0.66f + 0.22f * y - (std::abs(x) > 0.42f ? 0.22f : 0.f)), 0.62f};
    };
}

/// The joints of a hero in a pose.
struct Bones {
    Vec hips, chest, neck, head, right, up, ahead;                 // the last three: axes of the upper body
    Vec shoulder[2], elbow[2], hand[2], hip[2], knee[2], foot[2];  // right, left

    Bones(const Pose& pose, bool female) {
        hips = pose.hips;
        const auto lean = [&](Vec v, float part) {
            return turned(turned(v, {1, 0, 0}, pose.lean * part), {0, 1, 0}, pose.twist * part);
        };
        right = lean({-1, 0, 0}, 1), up = lean({0, 1, 0}, 1), ahead = lean({0, 0, 1}, 1);
        chest = hips + lean({0, 0.22f, 0}, 0.5f) + up * 0.16f;
        neck = chest + up * 0.17f;
        const Vec nodded = turned(up, right, pose.nod + pose.lean * 0.6f);
        head = neck + nodded * 0.174f;
        const float wide = female ? 0.155f : 0.195f;
        for (int side = 0; side < 2; ++side) {
            const float out = side ? 1 : -1;
            shoulder[side] = chest + right * (-out * wide) + up * 0.085f;
            const Vec& reach = side ? pose.leftHand : pose.rightHand;
            hand[side] = chest + up * 0.10f + right * -reach.x + up * reach.y + ahead * reach.z;
            elbow[side] =
                bend(shoulder[side], hand[side], 0.27f, 0.26f, right * (-out * 0.16f) - ahead * 0.9f - up * 0.2f);
            if (const Vec way = hand[side] - shoulder[side]; way.length() > 0.525f)
                hand[side] = shoulder[side] + way.unit() * 0.525f;
            hip[side] = hips + Vec{out * 0.085f, -0.04f, 0};
            foot[side] = (side ? pose.leftFoot : pose.rightFoot) + Vec{0, 0.07f, 0};
            knee[side] = bend(hip[side], foot[side], 0.43f, 0.42f, Vec{out * 0.15f, 0, 1});
        }
    }
};

/// The line on a head, by the angle from its front, where something begins.
struct Brim {
    std::vector<std::pair<float, float>> points;
    float at(float angle) const {
        angle = std::abs(angle);
        for (size_t i = 1; i < points.size(); ++i)
            if (angle <= points[i].first)
                return std::lerp(points[i - 1].second, points[i].second,
                                 softly(points[i - 1].first, points[i].first, angle));
        return points.back().second;
    }
};

/// A head, hair and what is worn on it, in its own measure: a tenth of a person.
class Bust {
public:
    Bust(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose)
        : s(s), o(o), b(b), head(Head::named(!o.face.empty() ? o.face : o.female ? "heroine" : "hero")),
          size(o.female ? 0.117f : 0.122f) {
        // it looks up a little, toward the player
        const float tilt = pose.nod + pose.lean * 0.6f + (pose.fall > 0 ? 0.f : 0.20f);
        up = turned(b.up, b.right, tilt);
        face = b.right.cross(up).dot(b.ahead) > 0 ? b.right.cross(up) : up.cross(b.right);
    }
    /// `side` is his left.
    Vec at(float side, float high, float front) const {
        return b.head + b.right * (-side * size) + up * (high * size) + face * (front * size);
    }
    Vec at(Vec v) const { return at(v.x, v.y, v.z); }
    void limb(const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) const {
        std::vector<Vec> places;
        for (const Vec& p : points) places.push_back(at(p));
        for (float& r : radii) r *= size;
        s.limb(places, radii, surface);
    }
    void ball(Vec middle, Vec half, const Surface& surface) const {
        s.ball(at(middle), b.right * (-half.x * size), up * (half.y * size), face * (half.z * size), surface);
    }
    /// What covers the head from a line upward; `out` says how far from the skin at `t` from the line to the crown.
    void cap(const Brim& brim, const std::function<float(float u, float v, float t)>& out, const Surface& surface,
             float top = pi / 2) const {
        s.shell(o.close ? 22 : 9, o.close ? 96 : 30, [&](float u, float t) {
            const float angle = Head::way(u, 0).around, high = std::lerp(brim.at(angle), top, t);
            const float v = (high + 1.25f) / (pi / 2 + 1.25f);
            const Head::Way way{angle, high};
            return at(way.direction() * out(u, v, t));
        }, surface);
    }

    void skin() const {
        const float level = o.close ? 0.f : 2.4f;
        s.shell(o.close ? 140 : 22, o.close ? 150 : 26, [&](float u, float v) {
            const float low = std::lerp(0.05f, 1.f, v);
            return at(Head::way(u, low).direction() * head.radius(u, low));
        }, [&skin = head, level, close = o.close, beard = o.beard, hair = o.hair](float u, float v) {
            const float low = std::lerp(0.05f, 1.f, v);
            Colour c = skin.skin(u, low, level);
            if (beard) {  // short hair on jaw and cheeks
                const Head::Way at = Head::way(u, low);
                const float jaw = softly(-0.42f, -0.62f, at.high + 0.16f * std::abs(at.around)) * softly(1.5f, 1.2f, std::abs(at.around));
                c = mixed(c, hair, 0.55f * jaw);
            }
            if (!close)  // from afar eyes and lips have to be seen, too
                c = c + (c + Colour{-0.80f, -0.62f, -0.52f}) * 0.5f;
            return Finish{c, 0.18f, 0.02f};
        });
        s.limb({b.neck - b.up * 0.06f, b.neck + up * 0.03f, at(0, -0.7f, -0.15f)},
               o.female ? std::vector{0.052f, 0.046f, 0.046f} : std::vector{0.064f, 0.057f, 0.056f},
               plain(Colour{0.80f, 0.61f, 0.50f}, 0.1f));
    }
    Surface strands(float count) const {
        const Colour hair = o.hair;
        return [=](float u, float v) {
            const float strand = 0.5f + 0.5f * std::sin(u * count * 6.28f + 3 * std::sin(u * 31)),
                        sheen = std::exp(-std::pow((v - 0.55f) / 0.16f, 2.f));
            return Finish{hair * (0.75f + 0.4f * strand) + Colour{0.16f, 0.15f, 0.17f} * (sheen * strand * 0.6f), 0.30f};
        };
    }
    /// Combed back from the forehead.
    void hair() const {
        const float front = o.female ? 0.64f : 0.76f;
        cap({{{0, front + (o.female ? 0.05f : -0.05f)}, {0.32f, front}, {0.75f, front - 0.04f}, {1.08f, 0.40f},
              {1.24f, o.female ? -0.25f : -0.06f}, {1.42f, 0.05f},
              {1.75f, 0.22f}, {2.1f, -0.30f}, {3.15f, -0.72f}}},
            [&](float u, float v, float t) {
                const float wave = 0.012f * std::sin(u * 160), angle = std::abs(Head::way(u, v).around);
                const bool ear = angle > 1.2f && angle < 2.f && v < 0.6f;  // it lies over the hair
                const float thick = head.skull(u, v) + (o.female ? 0.17f : 0.13f) + wave, skin = head.radius(u, v);
                return std::lerp(skin + 0.004f, ear ? thick : std::max(thick, skin + 0.05f), softly(0, 0.26f, t));
            },
            [hair = strands(o.close ? 60 : 14)](float u, float v) {
                Finish f = hair(u, v);
                const float brow = softly(0.62f, 0.5f, std::abs(2 * u - 1));  // it begins softly there
                f.colour = mixed(f.colour, {0.72f, 0.54f, 0.44f}, 0.5f * brow * softly(0.07f, 0, v));
                return f;
            });
    }
    void beard() const {
        const Surface hair = strands(9);
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.03f, -0.47f, 1.10f}, {side * 0.20f, -0.52f, 1.07f}, {side * 0.33f, -0.72f, 0.95f},
                  {side * 0.36f, -1.05f, 0.86f}},
                 {0.022f, 0.035f, 0.028f, 0.004f}, hair);
        for (int i = -2; i <= 2; ++i) {  // it hangs in locks from the chin
            const float x = 0.10f * float(i), out = 0.03f * float(i * i), length = 1.35f - 0.14f * float(i * i);
            limb({{x, -0.80f - out * 0.3f, 0.90f - out}, {x * 1.25f, -1.05f, 1.02f - out}, {x * 1.1f, -1.05f - 0.5f * length, 0.97f - out},
                  {x * 0.4f, -1.05f - length, 0.86f - out}},
                 {0.05f, 0.085f, 0.07f, 0.006f}, hair);
        }
    }
    void helmet() const {
        const Colour metal = o.metal, brass = mixed({0.95f, 0.70f, 0.28f}, o.metal, 0.25f), lace = o.cloth;
        // the neck guard of scales lies under the bowl
        cap({{{0, 0.40f}, {1.02f, 0.36f}, {1.12f, -0.50f}, {1.5f, -0.72f}, {3.15f, -0.92f}}},
            [&](float u, float v, float t) {
                return head.skull(u, v) + 0.16f + 0.34f * softly(0.75f, 0, t) * softly(0.9f, 1.6f, std::abs(Head::way(u, v).around));
            },
            [=](float u, float v) {
                return v < 0.06f ? Finish{brass, 0.7f} : scales(metal * 0.9f, lace, 9, 44)(u, v);
            },
            0.7f);
        cap({{{0, 0.40f}, {0.9f, 0.37f}, {1.3f, 0.26f}, {3.15f, 0.06f}}},
            [&](float u, float v, float t) {
                const float ridge = 0.02f * std::max(0.f, std::cos(u * 2 * pi * 8));
                return head.skull(u, v) + 0.23f + (t < 0.12f ? 0.05f : 0.f) + ridge + 0.10f * t;
            },
            [=](float u, float v) {
                if (v < 0.13f) return Finish{brass, 0.8f};
                return Finish{std::cos(u * 2 * pi * 8) > 0.86f ? brass : metal, 0.85f};
            });
        // a flame before the brow, a plume on the spike
        ball({0, 0.72f, 1.16f}, {0.16f, 0.24f, 0.06f}, plain(brass, 0.9f));
        ball({0, 0.70f, 1.21f}, {0.07f, 0.10f, 0.05f}, plain({0.85f, 0.08f, 0.06f}, 0.9f));
        for (const float side : {-1.f, 1.f})
            limb({{side * 0.10f, 0.64f, 1.16f}, {side * 0.34f, 0.80f, 1.13f}, {side * 0.46f, 1.16f, 1.02f}},
                 {0.05f, 0.06f, 0.01f}, plain(brass, 0.9f));
        limb({{0, 1.3f, -0.05f}, {0, 1.62f, -0.05f}, {0, 1.95f, -0.05f}}, {0.16f, 0.08f, 0.05f}, plain(brass, 0.85f));
        const Surface plume = [](float u, float v) {
            return Finish{Colour{0.86f, 0.09f, 0.06f} * (0.65f + 0.4f * std::abs(std::sin(u * 25)) + 0.1f * v), 0.1f};
        };
        limb({{0, 1.85f, -0.05f}, {0, 2.2f, -0.25f}, {0, 2.1f, -0.75f}, {0, 1.5f, -1.2f}, {0, 0.8f, -1.4f}},
             {0.06f, 0.17f, 0.22f, 0.18f, 0.02f}, plume);
    }
    void knot() const {  // with its crown and pin
        const Colour gold = mixed(o.metal, {0.95f, 0.72f, 0.32f}, 0.4f);
        const Surface hair = strands(6);
        ball({0, 1.42f, -0.28f}, {0.26f, 0.34f, 0.26f}, hair);
        const bool crown = o.splendour >= 3;
        const float high = crown ? 0.34f : 0.14f;
        const auto ring = [&](float y, float wide, float shift) {
            return Ring{at(0, y, -0.28f + shift), b.right * (-wide * size), face * (wide * 0.9f * size)};
        };
        const Colour wrap = crown ? gold : o.cloth;
        s.tube({ring(1.22f, 0.29f, 0), ring(1.24f, 0.33f, 0), ring(1.22f + high * 0.5f, 0.30f, 0.01f), ring(1.22f + high, 0.36f, 0.03f),
                ring(1.23f + high, 0.30f, 0.03f)},
               [=](float u, float v) {
                   const bool cut = crown && std::abs(std::sin(u * pi * 7)) < 0.16f && v > 0.3f && v < 0.75f;
                   return Finish{wrap * (cut ? 0.45f : 1.f), crown ? 0.85f : 0.15f};
               });
        if (crown)
            for (const float side : {-0.2f, 0.f, 0.2f})
                limb({{side, 1.45f, 0.06f}, {side * 1.5f, side == 0 ? 2.1f : 1.85f, 0.08f}}, {0.07f, 0.015f}, plain(gold, 0.85f));
        limb({{-0.62f, 1.36f, -0.28f}, {0.62f, 1.40f, -0.28f}}, {0.035f, 0.035f}, plain(gold, 0.85f));
    }
    void loops() const {  // a lady's hair, pinned up in two loops, and long down her back
        const Colour gold = mixed(o.metal, {1.0f, 0.78f, 0.36f}, 0.5f);
        const Surface hair = strands(6);
        ball({0, 1.25f, -0.35f}, {0.42f, 0.34f, 0.38f}, hair);
        const bool grand = o.splendour >= 3;
        for (const float side : {-1.f, 1.f}) {
            if (grand)
                limb({{side * 0.12f, 1.3f, -0.3f}, {side * 0.36f, 1.95f, -0.3f}, {side * 0.74f, 2.05f, -0.32f},
                      {side * 0.72f, 1.5f, -0.36f}, {side * 0.3f, 1.18f, -0.36f}},
                     {0.13f, 0.12f, 0.11f, 0.12f, 0.12f}, hair);
            // locks before the ears
            limb({{side * 0.70f, 0.55f, 0.50f}, {side * 0.83f, 0.05f, 0.42f}, {side * 0.80f, -0.6f, 0.40f}, {side * 0.66f, -1.45f, 0.52f}},
                 {0.05f, 0.085f, 0.075f, 0.008f}, hair);
            // pins with beads
            const float out = grand ? 0.62f : 0.55f;
            limb({{side * 0.2f, 1.2f, 0.1f}, {side * (out + 0.35f), 1.28f, 0.1f}}, {0.03f, 0.025f}, plain(gold, 0.85f));
            for (int i = 0; i < 3; ++i)
                ball({side * (out + 0.33f), 1.14f - 0.15f * float(i), 0.1f}, {0.045f, 0.055f, 0.045f},
                     plain(i == 2 ? Colour{0.9f, 0.2f, 0.25f} : gold, 0.8f));
        }
        if (!grand) ball({0, 1.72f, -0.4f}, {0.3f, 0.3f, 0.28f}, hair);
        // a flower of gold over the forehead
        for (int i = -2; i <= 2; ++i)
            ball({0.17f * float(i), 1.16f - 0.03f * float(i * i), 0.62f - 0.035f * float(i * i)},
                 {0.085f, i == 0 ? 0.17f : 0.11f, 0.05f}, plain(i == 0 ? Colour{0.9f, 0.2f, 0.3f} : gold, 0.85f));
        const Vec back = b.chest - b.ahead * 0.165f;
        s.limb({at(0, 0.35f, -0.62f), at(0, -0.35f, -0.78f), at(0, -1.0f, -0.84f), back + b.up * 0.02f, back - b.up * 0.14f,
                back - b.up * 0.36f - b.ahead * 0.03f},
               {0.085f, 0.100f, 0.096f, 0.090f, 0.078f, 0.012f}, hair);
    }

private:
    Sculpture& s;
    const Outfit& o;
    const Bones& b;
    const Head& head;
    float size;
    Vec up, face;
};

void addHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    const Bust bust(s, o, b, pose);
    bust.skin();
    if (o.beard) bust.beard();
    if (o.cut == Outfit::Cut::Armour && o.splendour >= 4) {
        bust.helmet();
        if (!o.female) return;
        for (const float side : {-1.f, 1.f})  // she shows some hair
            bust.limb({{side * 0.74f, 0.2f, 0.55f}, {side * 0.86f, -0.7f, 0.5f}, {side * 0.8f, -1.7f, 0.62f}},
                      {0.07f, 0.08f, 0.01f}, bust.strands(5));
        return;
    }
    bust.hair();
    if (o.female) bust.loops();
    else bust.knot();
}

/// A fist, or fingers that hang at ease; from afar there is only a hand.
void addHand(Sculpture& s, const Outfit& o, Vec elbow, Vec hand, Vec inward, bool fist) {
    const Surface skin = plain(Colour{0.84f, 0.64f, 0.52f}, 0.15f);
    const float size = o.female ? 0.88f : 1.f;
    const Vec along = (hand - elbow).unit(), palm = (inward - along * along.dot(inward)).unit(), wide = along.cross(palm);
    if (!o.close) return s.ball(hand, wide * (0.040f * size), along * (0.046f * size), palm * (0.032f * size), skin);
    s.ball(hand - along * 0.01f, wide * (0.038f * size), along * (0.042f * size), palm * (0.022f * size), skin);
    for (int i = 0; i < 4; ++i) {
        const Vec root = hand + along * (0.024f * size) + wide * ((float(i) - 1.5f) * 0.0185f * size);
        const float length = (i == 0 || i == 3 ? 0.85f : 1.f) * size, curl = fist ? 1.f : 0.35f;
        s.limb({root, root + along * (0.026f * length) + palm * (0.012f * curl),
                root + along * (0.05f * length * (1 - 0.55f * curl)) + palm * (0.042f * curl),
                root + along * (0.066f * length * (1 - 0.95f * curl)) + palm * (0.05f * curl)},
               {0.0115f * size, 0.0115f * size, 0.010f * size, 0.007f * size}, skin);
    }
    const Vec thumb = hand - along * 0.016f - wide * (0.034f * size) + palm * 0.008f;
    s.limb({thumb, thumb + along * 0.028f - wide * 0.006f + palm * 0.018f, thumb + along * 0.05f + palm * 0.034f},
           {0.014f * size, 0.012f * size, 0.008f * size}, skin);
}

/// What a skirt shows of a leg: without shins only the shoe.
void addLeg(Sculpture& s, const Bones& b, int side, bool shins, const Surface& trousers, const Surface& boot) {
    const Vec ankle = b.foot[side];
    if (shins) {
        s.limb({mix(b.hip[side], b.knee[side], 0.5f), mix(b.hip[side], b.knee[side], 0.85f), b.knee[side]},
               {0.078f, 0.074f, 0.064f}, trousers);
        s.limb({b.knee[side] + Vec{0, 0.03f, 0.012f}, mix(b.knee[side], ankle, 0.3f), mix(b.knee[side], ankle, 0.75f), ankle},
               {0.062f, 0.070f, 0.052f, 0.046f}, boot);
    }
    s.limb({ankle + Vec{0, -0.028f, -0.045f}, ankle + Vec{0, -0.036f, 0.03f}, ankle + Vec{0, -0.038f, 0.10f},
            ankle + Vec{0, -0.022f, 0.145f}},
           {0.044f, 0.047f, 0.036f, 0.012f}, boot);
}

/// A skirt that hangs from the waist and gives way to the legs; `length` 1 reaches the floor.
void addSkirt(Sculpture& s, const Bones& b, float waistWide, float length, float flare, const Surface& surface,
              const std::function<float(float, float)>& relief = {}, bool close = false) {
    std::vector<Ring> rings;
    const Vec waist = b.hips + Vec{0, 0.09f, 0};
    const int steps = close ? 24 : 12;
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / steps, y = std::lerp(waist.y, waist.y - (waist.y - 0.04f) * length, t);
        // where the legs are at this height
        const auto leg = [&](int side) {
            const bool above = y > b.knee[side].y;
            const Vec from = above ? b.hip[side] : b.knee[side], to = above ? b.knee[side] : b.foot[side];
            return mix(from, to, std::clamp((from.y - y) / std::max(from.y - to.y, 0.01f), 0.f, 1.f));
        };
        const Vec r = leg(0), l = leg(1), middle = mix(r, l, 0.5f);
        const float room = 0.085f + flare * t, below = std::min(1.f, t * 2.6f);
        rings.push_back({{std::lerp(waist.x, middle.x, t), y, std::lerp(waist.z, middle.z, std::min(1.f, t * 1.6f))},
                         {std::lerp(waistWide, std::abs(l.x - r.x) / 2 + room, below), 0, 0},
                         {0, 0, std::lerp(waistWide * 0.72f, std::abs(l.z - r.z) / 2 + room * 0.86f, below)}});
    }
    s.tube(rings, surface, close ? 120 : 36, relief);
}

}  // namespace

Sculpture heroBody(const Outfit& o, const Pose& pose) {
    Sculpture s;
    const Bones b(pose, o.female);
    const Colour gold = o.metal;
    const bool robe = o.cut == Outfit::Cut::Robe, armour = o.cut == Outfit::Cut::Armour;
    const int around = o.close ? 72 : 28;

    const Surface boots = [=](float, float v) {
        if (armour) {  // leather with a greave and bands of metal
            if (v < 0.12f || (v > 0.55f && v < 0.60f)) return Finish{gold, 0.8f};
            return v < 0.5f ? Finish{o.metal * 0.8f, 0.7f} : Finish{o.cloth * 0.25f + Colour{0.12f, 0.09f, 0.08f}, 0.35f};
        }
        return v < 0.12f ? Finish{gold, 0.4f} : Finish{o.cloth * 0.32f + Colour{0.06f, 0.05f, 0.05f}, 0.3f};
    };
    for (int side = 0; side < 2; ++side)
        addLeg(s, b, side, !robe, plain(armour ? o.under * 0.9f : o.under), boots);

    // a wrapped skirt: its front opens over what is worn below
    const auto folds = [=](Colour cloth, Colour hem, float slit) {
        return [=](float u, float v) {
            const float front = std::abs(u - 0.25f), open = slit * 0.5f * (0.35f + v);  // u begins at the left side
            if (v > 0.95f) return Finish{hem, 0.5f};
            if (o.splendour >= 3 && v > 0.80f && v < 0.92f) {  // embroidery
                const float x = u * 22 - std::floor(u * 22) - 0.5f, y = (v - 0.86f) / 0.06f;
                if (std::abs(std::abs(x) * 2.2f + std::abs(y) - 0.72f) < 0.2f) return Finish{hem, 0.5f};
            }
            if (front < open) return Finish{o.under * (v > 0.9f ? 0.85f : 1.f), 0.1f};
            if (front < open + 0.012f) return Finish{hem, 0.5f};
            if (o.splendour >= 4 && v > 0.1f && v < 0.78f && woven(u, v, 20, 11)) return Finish{mixed(cloth, hem, 0.55f), 0.4f};
            return Finish{cloth, 0.12f};
        };
    };
    const float wide = o.female ? 0.130f : armour ? 0.172f : 0.162f, deep = o.female ? 0.093f : 0.113f;
    if (robe) addSkirt(s, b, wide * 0.84f, 1, o.female ? 0.15f : 0.13f, folds(o.cloth, gold, 0.10f), pleats(13, 0.15f), o.close);
    if (o.cut == Outfit::Cut::Coat)
        addSkirt(s, b, wide * 0.84f, 0.74f, 0.085f, folds(o.cloth, gold, 0.20f), pleats(11, 0.14f), o.close);
    if (armour) {
        addSkirt(s, b, wide * 0.82f, 0.64f, 0.055f, folds(o.cloth, gold, 0.02f), pleats(12, 0.10f), o.close);
        const Surface plates = scales(o.metal, o.cloth, 6, 30);
        const Colour cloth = o.cloth;
        addSkirt(s, b, wide * 0.95f, 0.46f, 0.07f, [=](float u, float v) {
            const float front = std::abs(u - 0.25f), slit = std::min(std::abs(u - 0.5f), std::min(u, 1 - u));
            if (front < 0.036f) return front > 0.028f ? Finish{gold, 0.7f} : Finish{cloth, 0.15f};
            if (slit < 0.008f) return Finish{cloth * 0.25f};
            if (v > 0.93f || slit < 0.018f) return Finish{gold, 0.75f};
            return plates(u, v);
        }, {}, o.close);
    }

    // the trunk, from the waist to the neck
    const auto ring = [&](Vec at, float w, float d) { return Ring{at, b.right * -w, b.ahead * d}; };
    const Vec waist = b.hips + Vec{0, 0.10f, 0};
    const Surface plates = scales(o.metal, o.cloth, 9, 30);
    const Surface trunk = [=](float u, float v) {
        const float x = std::cos(2 * pi * u);  // his left side is 1
        const bool ahead = u < 0.5f;
        if (armour) {
            if (v > 0.80f) return v < 0.83f ? Finish{gold, 0.8f} : Finish{o.cloth, 0.15f};
            return plates(u, v);
        }
        if (v > 0.93f) return Finish{v > 0.955f && ahead && std::abs(x) < 0.8f ? Colour{0.80f, 0.60f, 0.48f} : gold, 0.3f};
        if (ahead) {  // the left side is wrapped over the right one
            const float left = std::lerp(0.42f, -0.75f, (0.95f - v) / 0.80f), right = std::lerp(-0.42f, 0.5f, (0.95f - v) / 0.62f);
            if (x > left) {
                if (x < left + 0.15f) return x < left + 0.03f ? Finish{gold * 0.6f, 0.3f} : Finish{gold, 0.35f};
            } else if (x < right) {
                if (x > right - 0.15f) return Finish{gold * 0.85f, 0.35f};
            } else if (v > 0.52f) {
                const float inner = std::min(x - right, left - x);
                return inner < 0.13f ? Finish{mixed(o.under, {1, 1, 1}, 0.5f), 0.1f} : Finish{{0.84f, 0.64f, 0.52f}, 0.15f};
            }
        }
        if (o.splendour >= 4 && woven(u, v, 12, 6)) return Finish{mixed(o.cloth, gold, 0.55f), 0.4f};
        return Finish{o.cloth, 0.12f};
    };
    std::vector<Ring> chest{ring(waist - b.up * 0.03f, wide * 0.78f, deep * 0.95f),
                            ring(mix(waist, b.chest, 0.35f), wide * 0.82f, deep * 0.96f),
                            ring(mix(waist, b.chest, 0.75f) + b.ahead * (o.female ? 0.022f : 0.01f), wide * 1.0f,
                                 deep * (o.female ? 1.32f : 1.18f)),
                            ring(b.chest + b.up * 0.04f, wide * 1.06f, deep * 1.12f),
                            ring(b.chest + b.up * 0.095f, wide * 0.90f, deep * 0.92f),
                            ring(b.chest + b.up * 0.135f, wide * 0.62f, deep * 0.76f),
                            ring(b.neck - b.up * 0.01f, 0.074f, 0.068f), ring(b.neck + b.up * 0.012f, 0.066f, 0.06f)};
    if (o.close) {  // rounder
        std::vector<Ring> fine;
        for (size_t i = 0; i + 1 < chest.size(); ++i)
            for (int k = 0; k < 6; ++k) {
                const float t = float(k) / 6;
                const auto curve = [&](Vec Ring::*m) {
                    const Vec p0 = chest[i ? i - 1 : 0].*m, p1 = chest[i].*m, p2 = chest[i + 1].*m,
                              p3 = chest[std::min(i + 2, chest.size() - 1)].*m;
                    return p1 + (p2 - p0) * (t / 2) + (p0 * 2 - p1 * 5 + p2 * 4 - p3) * (t * t / 2) +
                           (p1 * 3 - p0 - p2 * 3 + p3) * (t * t * t / 2);
                };
                fine.push_back({curve(&Ring::middle), curve(&Ring::a), curve(&Ring::b)});
            }
        fine.push_back(chest.back());
        chest = std::move(fine);
    }
    const bool cloth = !armour;
    s.tube(chest, trunk, around, [=](float u, float v) {  // cloth is gathered at the belt
        return cloth ? 1 + 0.05f * softly(0.75f, 0, v) * std::sin(17 * 2 * pi * u + 2 * std::sin(6 * pi * u)) : 1.f;
    });
    // a broad belt with a clasp
    const float girth = o.female ? 0.94f : 0.90f;
    s.tube({ring(waist - b.up * 0.045f, wide * girth, deep * 1.10f), ring(waist - b.up * 0.035f, wide * (girth + 0.03f), deep * 1.15f),
            ring(waist + b.up * 0.035f, wide * (girth + 0.01f), deep * 1.13f), ring(waist + b.up * 0.045f, wide * (girth - 0.02f), deep * 1.08f)},
           [=](float u, float v) {
               if (v < 0.3f || v > 0.7f) return Finish{gold, 0.75f};
               const float x = u * 16 - std::floor(u * 16) - 0.5f;
               if (armour && std::abs(x) < 0.12f) return Finish{gold, 0.7f};
               return Finish{armour ? o.cloth * 0.45f : mixed(o.cloth * 0.5f, o.under, 0.2f), 0.25f};
           },
           around);
    const Vec clasp = waist + b.ahead * (deep * 1.16f);
    s.ball(clasp, b.right * -0.042f, b.up * 0.040f, b.ahead * 0.018f, plain(gold, 0.9f));
    s.ball(clasp + b.ahead * 0.010f, b.right * -0.022f, b.up * 0.022f, b.ahead * 0.016f,
           plain(armour ? Colour{0.75f, 0.10f, 0.08f} : Colour{0.35f, 0.85f, 0.62f}, 0.9f));

    if (armour) {
        const Colour brass{0.98f, 0.74f, 0.30f};
        // a mirror wards off blows to the heart
        const Vec heart = b.chest + b.ahead * (deep * 1.19f) - b.up * 0.01f;
        const float r = o.female ? 0.046f : 0.058f;
        s.ball(heart, b.right * -r, b.up * r, b.ahead * 0.020f, plain(brass * 0.85f, 0.85f));
        s.ball(heart + b.ahead * 0.008f, b.right * (-0.72f * r), b.up * (0.72f * r), b.ahead * 0.018f,
               plain(mixed(o.metal, {1, 1, 1}, 0.3f), 0.95f));
        if (o.splendour >= 2)  // a scarf around the neck
            s.tube({ring(b.neck - b.up * 0.060f, 0.112f, 0.100f), ring(b.neck - b.up * 0.040f, 0.118f, 0.110f),
                    ring(b.neck - b.up * 0.014f, 0.094f, 0.088f), ring(b.neck + b.up * 0.002f, 0.070f, 0.066f)},
                   plain(mixed(o.cloth, {0.8f, 0.1f, 0.08f}, 0.35f), 0.1f), around, pleats(5, 0.10f, -1));
    } else if (o.splendour >= 5 || (o.female && o.splendour >= 2)) {  // a collar cut like clouds
        const auto edge = [&](float up, float grow) {
            return ring(b.neck + b.up * up, wide * grow, deep * grow * 1.12f);
        };
        s.tube({edge(-0.012f, 0.56f), edge(-0.040f, 0.92f), edge(-0.075f, 1.14f), edge(-0.112f, 1.20f)},
               [=](float u, float v) {
                   const float lobe = 0.80f + 0.16f * std::abs(std::sin(u * 2 * pi * 4));
                   return v > lobe - 0.12f ? Finish{gold, 0.6f} : Finish{mixed(o.under, o.cloth, 0.25f), 0.1f};
               },
               around);
    }

    for (int side = 0; side < 2; ++side) {
        const Vec &a = b.shoulder[side], &e = b.elbow[side], &h = b.hand[side];
        const float out = side ? -1.f : 1.f;
        const Vec down = (e - a).unit();
        if (armour) {
            s.limb({a + down * 0.05f, mix(a, e, 0.5f), e}, {0.050f, 0.060f, 0.050f}, plain(o.cloth, 0.1f));
            s.limb({e, mix(e, h, 0.5f), mix(e, h, 0.84f)}, {0.050f, 0.052f, 0.040f}, [=](float, float v) {
                return v < 0.16f || v > 0.84f ? Finish{gold, 0.8f} : Finish{o.metal * 0.9f, 0.75f};
            });
            // plates hang from the shoulder over the upper arm
            const float grow = (o.female ? 0.88f : 1.f) * (1 + 0.025f * float(o.splendour));
            const Vec outward = (b.right * out - down * down.dot(b.right * out)).unit(), front = down.cross(outward);
            const auto plate = [&](float along, float r, float off) {
                return Ring{a + down * along + outward * off + b.up * 0.012f, outward * (r * grow), front * (r * 1.08f * grow)};
            };
            s.tube({plate(-0.046f, 0.001f, -0.004f), plate(-0.041f, 0.040f, -0.002f), plate(-0.020f, 0.064f, 0), plate(0.03f, 0.073f, 0.002f),
                    plate(0.09f, 0.078f, 0.004f), plate(0.16f, 0.086f, 0.010f)},
                   [=](float u, float v) {
                       if (v > 0.92f) return Finish{gold, 0.8f};
                       if (v < 0.34f) return Finish{v > 0.29f ? gold : o.metal, 0.82f};
                       return scales(o.metal, o.cloth, 9, 22)(u, v);
                   },
                   o.close ? 40 : 20);
            if (o.splendour >= 4) {  // a beast's head bites into it
                const Vec beast = a + outward * (0.072f * grow) + b.up * 0.010f;
                s.ball(beast, outward * 0.030f, down * 0.042f, front * 0.036f, plain(gold, 0.9f));
                for (const float k : {-1.f, 1.f})
                    s.limb({beast + front * (k * 0.02f) - down * 0.03f, beast + front * (k * 0.045f) - down * 0.07f + outward * 0.012f,
                            beast + front * (k * 0.034f) - down * 0.105f + outward * 0.004f},
                           {0.014f, 0.011f, 0.003f}, plain(gold, 0.9f));
            }
        } else {
            const float open = robe ? 0.155f : 0.085f, arm = o.female ? 0.047f : 0.057f;
            std::vector<Ring> upper;
            const Vec broad = (b.right * out - down * down.dot(b.right * out)).unit(), thick = down.cross(broad);
            for (int i = 0; i <= 8; ++i) {
                const float t = float(i) / 8, r = std::lerp(arm, 0.056f, t) * (i == 0 ? 0.02f : i == 1 ? 0.82f : 1.f);
                upper.push_back({mix(a - down * 0.012f, e + down * 0.02f, t) - b.right * (out * 0.06f * std::max(0.f, 1 - 5 * t)), broad * r,
                                 thick * r});
            }
            s.tube(upper, plain(o.cloth, 0.12f), o.close ? 40 : 16, [](float u, float v) {
                return 1 + 0.035f * v * std::sin(v * 34 + 2 * std::sin(2 * pi * u));  // it is pushed up toward the elbow
            });
            // the sleeve opens toward the hand and hangs down
            const Vec along = (h - e).unit(), drop = (Vec{0, -1, 0} - along * -along.y).unit(),
                      cross = along.cross(drop);
            std::vector<Ring> sleeve;
            const int steps = o.close ? 14 : 6;
            for (int i = 0; i <= steps; ++i) {
                const float t = float(i) / float(steps), r = std::lerp(0.064f, open, t * t * 0.5f + t * 0.5f);
                sleeve.push_back({mix(e, h, t * 0.92f) + drop * ((r - 0.06f) * 0.95f), cross * (r * 0.50f), drop * r});
            }
            s.tube(sleeve, [=](float u, float v) {
                if (v > 0.82f) return v < 0.85f || v > 0.97f ? Finish{gold, 0.55f} : Finish{mixed(gold, o.cloth, 0.35f), 0.3f};
                if (o.splendour >= 4 && woven(u, v, 8, 4)) return Finish{mixed(o.cloth, gold, 0.5f), 0.4f};
                return Finish{o.cloth, 0.12f};
            }, o.close ? 48 : 20, pleats(6, 0.14f));
        }
        addHand(s, o, e, h, b.right * -out + b.ahead * 0.3f, side == 0);
    }

    if (!armour) {  // the ends of the sash
        for (const float side : {-0.026f, 0.034f}) {
            std::vector<Ring> ribbon;
            for (int i = 0; i <= 6; ++i) {
                const float t = float(i) / 6, w = 0.016f + 0.012f * t;
                ribbon.push_back({waist + b.ahead * (deep * (1.20f + 0.62f * t) + 0.012f * std::sin(t * 7)) - b.right * (side * (1 + 0.9f * t)) -
                                      Vec{0, 0.03f + (side > 0 ? 0.46f : 0.38f) * t, 0},
                                  b.right * -w, b.ahead * 0.004f});
            }
            s.tube(ribbon, [=](float, float v) { return v > 0.9f ? Finish{o.under, 0.1f} : Finish{gold, 0.4f}; }, 12);
        }
        // jade at the belt
        const Vec jade = waist + b.ahead * (deep * 1.15f) - b.right * 0.095f - b.up * 0.13f;
        s.limb({jade + b.up * 0.11f, jade}, {0.005f, 0.005f}, plain(gold, 0.5f));
        s.ball(jade, b.right * -0.020f, b.up * 0.022f, b.ahead * 0.009f, plain({0.55f, 0.92f, 0.72f}, 0.8f));
        s.limb({jade - b.up * 0.02f, jade - b.up * 0.11f}, {0.008f, 0.014f}, plain({0.8f, 0.14f, 0.12f}));
    }
    if (robe && o.female && o.splendour >= 3) {  // a long scarf lies over the arms and floats behind the back
        const Vec back = b.chest - b.ahead * 0.22f - b.up * 0.06f;
        const auto end = [&](int side) { return b.elbow[side] + b.right * (side ? -0.045f : 0.045f); };
        std::vector<Vec> path{end(0) - Vec{0, 0.62f, 0} + b.ahead * 0.06f, end(0) - Vec{0, 0.30f, 0} + b.ahead * 0.02f, end(0),
                              back + b.right * 0.20f,  back - b.ahead * 0.05f, back - b.right * 0.20f,
                              end(1), end(1) - Vec{0, 0.30f, 0} + b.ahead * 0.02f, end(1) - Vec{0, 0.62f, 0} + b.ahead * 0.06f};
        s.limb(path, {0.010f, 0.020f, 0.018f, 0.024f, 0.028f, 0.024f, 0.018f, 0.020f, 0.010f}, plain(mixed(o.cloth, {1, 1, 1}, 0.55f), 0.3f));
    }
    if (armour && o.splendour >= 2) {  // a cape
        std::vector<Ring> cape;
        const int steps = o.close ? 20 : 8;
        for (int i = 0; i <= steps; ++i) {
            const float t = float(i) / float(steps), w = std::lerp(0.155f, 0.30f, t);
            const Vec at = b.chest + b.up * (0.10f - 0.98f * t) - b.ahead * (0.12f + 0.10f * t + pose.lean * 0.35f * t);
            cape.push_back({at, b.right * -w, b.ahead * (0.016f + 0.03f * t)});
        }
        s.tube(cape, [=](float u, float v) { return v > 0.94f ? Finish{gold, 0.5f} : Finish{o.cloth * (u < 0.5f ? 0.7f : 1.f), 0.1f}; },
               o.close ? 90 : 30, pleats(15, 0.10f));
    }
    addHead(s, o, b, pose);
    if (pose.fall > 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    return s;
}

Sculpture heroWeapon(const Weapon& w, const Pose& pose, int direction) {
    Sculpture s;
    const Bones b(pose, w.female);
    const Vec viewer = turned({0, 0.5f, 0.866f}, {0, 1, 0}, float(direction - 4) * pi / 4);
    const Vec hand = b.hand[0], along = pose.blade.unit(), flat = viewer.cross(along).unit(), thin = along.cross(flat);
    const float grand = 1 + 0.07f * float(w.splendour);
    const auto ring = [&](float at, float width, float thick) {
        return Ring{hand + along * at, flat * width, thin * thick};
    };
    if (w.kind == Weapon::Kind::Staff) {
        s.limb({hand - along * 0.75f, hand + along * 0.62f}, {0.017f, 0.019f}, plain(w.handle, 0.4f));
        const Vec top = hand + along * 0.74f;
        s.ball(top, {0.07f * grand, 0.07f * grand, 0.07f * grand}, [=](float, float) {
            return Finish{w.steel, 0.9f, 0.55f};
        });
        for (int i = 0; i < 4; ++i) {
            const float a = float(i) * pi / 2;
            const Vec out = flat * std::cos(a) + thin * std::sin(a);
            s.limb({top - along * 0.14f, top + out * (0.11f * grand) - along * 0.03f,
                    top + out * (0.09f * grand) + along * 0.08f, top + out * 0.02f + along * (0.16f * grand)},
                   {0.016f, 0.016f, 0.012f, 0.004f}, plain(w.handle * 1.2f, 0.8f));
        }
    } else {
        const bool great = w.kind == Weapon::Kind::Sword;
        const float length = (great ? 0.92f : 0.80f) * grand, width = (great ? 0.052f : 0.026f) * grand;
        const Surface steel = [=](float u, float) {
            const float side = std::abs(std::cos(u * 2 * pi));
            return Finish{w.steel * (side < 0.35f   ? 0.72f
                                     : side > 0.93f ? 1.3f
                                                    : 1),
                          0.85f, w.splendour > 3 ? 0.35f : 0.12f};
        };
        s.tube({ring(0.07f, width * 0.8f, 0.012f), ring(0.12f, width, 0.014f),
                ring(length * 0.7f, width * (great ? 1.15f : 0.9f), 0.010f), ring(length * 0.9f, width * 0.8f, 0.008f),
                ring(length, 0.002f, 0.002f)},
               steel, 12);
        if (w.splendour > 8)  // barbs along the blades of the mighty
            for (const float side : {-1.f, 1.f})
                for (const float at : {0.22f, 0.36f, 0.5f}) {
                    const Vec root = hand + along * (length * at) + flat * (side * width * 0.7f);
                    s.limb({root, root + flat * (side * width * 1.5f) + along * (width * 1.1f),
                            root + flat * (side * width * 1.9f) + along * (width * 3.4f)},
                           {width * 0.42f, width * 0.3f, 0.003f}, steel);
                }
        s.limb({hand - along * 0.13f, hand + along * 0.06f}, {0.017f, 0.017f}, plain(w.handle * 0.6f));
        s.limb({hand + along * 0.07f - flat * (width * 1.9f), hand + along * 0.075f,
                hand + along * 0.07f + flat * (width * 1.9f)},
               {0.014f, 0.026f, 0.014f}, plain(w.handle, 0.8f));
        s.ball(hand - along * 0.15f, {0.024f, 0.024f, 0.024f}, plain(w.handle, 0.8f));
    }
    if (pose.fall > 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    return s;
}

Sculpture heroWings(const Wings& w, const Pose& pose) {
    Sculpture s;
    const Bones b(pose, w.female);
    const float span = 0.62f + 0.09f * float(w.splendour), fold = std::clamp(pose.wings, -0.2f, 1.f) * 1.1f + 0.25f;
    const int feathers = 9 + w.splendour;
    for (const float side : {-1.f, 1.f}) {
        const auto out = [&](float t) {  // it bends back towards its tip, so that it is broad from every side
            const float angle = fold * 0.8f - 0.2f + 0.85f * t;
            return b.right * (side * std::cos(angle)) - b.ahead * std::sin(angle);
        };
        const Vec root = b.chest - b.ahead * 0.13f + b.right * (side * 0.05f) + b.up * 0.02f;
        const auto bone = [&](float t) {  // rises steeply, then reaches out
            return root + out(t * 0.6f) * (span * 0.78f * t) + b.up * (span * (1.15f * t - 0.55f * t * t));
        };
        for (int layer = 0; layer < 2; ++layer) {
            for (int i = 0; i < feathers; ++i) {
                const float t = 0.12f + 0.88f * float(i) / float(feathers - 1);
                const float angle = std::lerp(-1.75f, layer ? 0.15f : 0.55f, t);  // from hanging down to pointing out
                const float length =
                    span * (layer ? 0.52f : 1) * (0.55f + 0.75f * std::sin(std::min(1.f, t + 0.12f) * pi * 0.62f));
                const Vec flat = out(t).cross(b.up), way = out(t) * std::cos(angle) + b.up * std::sin(angle),
                          wide = way.cross(flat).unit();
                const Vec base = bone(t) + b.ahead * (layer ? 0.012f : -0.004f * float(i));
                std::vector<Ring> feather;
                for (int k = 0; k <= 7; ++k) {
                    const float u = float(k) / 7,
                                breadth = span * 0.075f * std::sqrt(std::max(0.f, std::sin(pi * (0.12f + 0.88f * u))));
                    const Vec droop = b.up * (-0.10f * span * u * u);
                    feather.push_back({base + way * (length * u) + droop, wide * breadth, flat * 0.006f});
                }
                s.tube(
                    feather,
                    [=](float u, float v) {
                        const float quill = std::abs(std::cos(u * 2 * pi)) < 0.16f ? 1.18f : 1.f;
                        return Finish{mixed(w.feather, w.tip, std::clamp(v * 1.5f - 0.45f, 0.f, 1.f)) *
                                          (quill * (0.84f + 0.16f * v)),
                                      0.2f, 0.25f};
                    },
                    10);
            }
        }
        s.limb({root, bone(0.3f), bone(0.65f), bone(1)}, {0.03f, 0.04f, 0.032f, 0.012f}, plain(w.feather, 0.3f));
    }
    if (pose.fall > 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    return s;
}

}  // namespace art
