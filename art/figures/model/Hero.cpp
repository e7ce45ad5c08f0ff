#include "art/figures/model/Hero.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace art {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
const Colour skin{1.0f, 0.80f, 0.66f};

Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }

Surface plain(Colour colour, float gloss = 0) {
    return [=](float, float) { return Finish{colour, gloss}; };
}
/// Cloth with an ornamented hem at its far end.
Surface hemmed(Colour cloth, Colour hem, float from = 0.86f) {
    return [=](float, float v) { return v > from ? Finish{hem, 0.35f} : Finish{cloth}; };
}
/// Rows of small plates laced over each other.
Surface scales(Colour metal, Colour lace, float rows, float columns) {
    return [=](float u, float v) {
        const float row = v * rows, column = u * columns + (int(row) % 2 ? 0.5f : 0.f);
        const float y = row - std::floor(row), x = column - std::floor(column);
        if (y < 0.16f) return Finish{lace * 0.8f};
        const float shade = 0.72f + 0.4f * y - (x < 0.14f ? 0.3f : 0.f);
        return Finish{metal * shade, 0.55f};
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
        head = neck + nodded * 0.155f;
        const float wide = female ? 0.165f : 0.205f;
        for (int side = 0; side < 2; ++side) {
            const float out = side ? 1 : -1;
            shoulder[side] = chest + right * (-out * wide) + up * 0.10f;
            const Vec& reach = side ? pose.leftHand : pose.rightHand;
            hand[side] = chest + up * 0.10f + right * -reach.x + up * reach.y + ahead * reach.z;
            elbow[side] =
                bend(shoulder[side], hand[side], 0.27f, 0.26f, right * (-out * 0.35f) - ahead * 0.9f - up * 0.2f);
            if (const Vec way = hand[side] - shoulder[side]; way.length() > 0.525f)
                hand[side] = shoulder[side] + way.unit() * 0.525f;
            hip[side] = hips + Vec{out * 0.085f, -0.04f, 0};
            foot[side] = (side ? pose.leftFoot : pose.rightFoot) + Vec{0, 0.07f, 0};
            knee[side] = bend(hip[side], foot[side], 0.43f, 0.42f, Vec{out * 0.15f, 0, 1});
        }
    }
};

void addHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    // it looks up a little, toward the player
    const float tilt = pose.nod + pose.lean * 0.6f + (pose.fall > 0 ? 0.f : 0.24f);
    const Vec up = turned(b.up, b.right, tilt),
              face = b.right.cross(up).dot(b.ahead) > 0 ? b.right.cross(up) : up.cross(b.right);
    const float r = o.female ? 0.128f : 0.134f;
    const auto at = [&](float side, float high, float front) {
        return b.head + b.right * (-side * r) + up * (high * r) + face * (front * r);
    };
    s.limb({b.neck - b.up * 0.05f, b.neck + up * 0.06f}, {0.056f, 0.05f}, plain(skin * 0.9f));
    s.ball(b.head, b.right * (-r * 0.84f), up * (r * 1.12f), face * (r * 0.96f), [=](float u, float v) {
        const float side = std::abs(u > 0.5f ? u - 1 : u);  // 0 is the middle of the face
        const float eye = std::hypot((side - 0.074f) / 0.034f, (v - 0.465f) / 0.036f);
        if (eye < 1 && v > 0.478f) return Finish{{0.10f, 0.06f, 0.08f}};  // lashes
        if (std::hypot((side - 0.072f) / 0.017f, (v - 0.462f) / 0.034f) < 1) return Finish{{0.16f, 0.09f, 0.08f}, 0.9f};
        if (eye < 0.9f) return Finish{{1, 1, 1}, 0, 0.3f};
        const float brow = v - 0.55f - (o.female ? 0.10f : 0.22f) * side;
        if (std::abs(side - 0.08f) < 0.042f && std::abs(brow) < (o.female ? 0.009f : 0.015f)) return Finish{o.hair};
        if (std::abs(v - 0.27f) < 0.015f && side < 0.030f) return Finish{{0.85f, 0.30f, 0.32f}};
        const float blush = std::max(0.f, 1 - std::hypot((side - 0.10f) / 0.07f, (v - 0.36f) / 0.08f));
        return Finish{mixed(skin, {1.0f, 0.52f, 0.48f}, blush * (o.female ? 0.45f : 0.2f)), 0.1f, 0.16f};
    });
    const Surface hair = [=](float u, float v) {
        return Finish{o.hair * (0.85f + 0.35f * std::abs(std::sin(u * 40))) + Colour{0.05f, 0.05f, 0.07f} * v, 0.3f};
    };
    if (o.cut == Outfit::Cut::Armour && o.splendour >= 4) {  // a helmet with a red plume
        s.ball(at(0, 0.26f, -0.1f), b.right * (-r * 1.06f), up * (r * 1.12f), face * (r * 1.1f), [=](float u, float v) {
            const float side = std::abs(u > 0.5f ? u - 1 : u);
            if (v < 0.47f && side < 0.19f) return Finish{o.metal * 0.25f};
            return Finish{v < 0.54f ? o.metal * 0.7f : o.metal, 0.75f};
        });
        s.limb({at(0, 1.3f, -0.1f), at(0, 1.8f, -0.1f)}, {0.02f, 0.008f}, plain(o.metal, 0.8f));
        s.limb({at(0, 1.7f, -0.1f), at(0, 2.1f, -0.4f), at(0, 1.9f, -1.2f), at(0, 1.1f, -1.8f)},
               {0.02f, 0.045f, 0.05f, 0.01f}, plain({0.95f, 0.10f, 0.08f}));
        return;
    }
    s.ball(at(0, 0.22f, -0.16f), b.right * (-r * 0.98f), up * (r * 1.08f), face * (r * 1.0f), hair);
    const float knot = o.female ? 0.062f : 0.048f;
    s.ball(at(0, 1.36f, -0.3f), {knot, knot * 1.1f, knot}, hair);
    // a pin through the knot, a crown for those of rank
    s.limb({at(0.85f, 1.28f, -0.3f), at(-0.85f, 1.28f, -0.3f)}, {0.011f, 0.011f}, plain(o.metal, 0.8f));
    if (o.splendour >= 3)
        for (const float side : {-0.36f, 0.f, 0.36f})
            s.limb({at(side, 1.08f, 0.28f), at(side * 1.3f, side == 0 ? 1.75f : 1.45f, 0.22f)}, {0.026f, 0.006f},
                   plain(o.metal, 0.85f));
    if (o.beard)
        s.limb({at(0, -0.62f, 0.62f), at(0, -1.3f, 0.85f), at(0, -2.3f, 0.75f)}, {0.05f, 0.045f, 0.008f}, hair);
    if (!o.female) return;
    s.limb({at(0, 0.1f, -0.8f), b.neck - b.ahead * 0.13f, b.chest - b.ahead * 0.17f - b.up * 0.08f,
            b.chest - b.ahead * 0.19f - b.up * 0.32f},
           {0.095f, 0.09f, 0.075f, 0.02f}, hair);
    for (const float side : {-1.f, 1.f})
        s.limb({at(side * 0.86f, 0.3f, 0.3f), b.neck - b.right * (side * 0.115f) + b.ahead * 0.06f,
                b.chest - b.right * (side * 0.12f) + b.ahead * 0.13f},
               {0.026f, 0.024f, 0.01f}, hair);
}

/// What a skirt shows of a leg: without shins only the shoe.
void addLeg(Sculpture& s, const Bones& b, int side, bool shins, const Surface& trousers, const Surface& boot) {
    const Vec ankle = b.foot[side];
    if (shins) {
        s.limb({mix(b.hip[side], b.knee[side], 0.7f), b.knee[side]}, {0.066f, 0.062f}, trousers);
        s.limb({b.knee[side], mix(b.knee[side], ankle, 0.35f), ankle}, {0.062f, 0.066f, 0.045f}, boot);
    }
    s.limb({ankle + Vec{0, -0.03f, -0.04f}, ankle + Vec{0, -0.035f, 0.11f}}, {0.045f, 0.04f}, boot);
}

/// A skirt that hangs from the waist and gives way to the legs; `length` 1 reaches the floor.
void addSkirt(Sculpture& s, const Bones& b, float waistWide, float length, float flare, const Surface& surface) {
    std::vector<Ring> rings;
    const Vec waist = b.hips + Vec{0, 0.09f, 0};
    constexpr int steps = 12;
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
    s.tube(rings, surface, 36);
}

}  // namespace

Sculpture heroBody(const Outfit& o, const Pose& pose) {
    Sculpture s;
    const Bones b(pose, o.female);
    const Colour gold = o.metal;
    const bool robe = o.cut == Outfit::Cut::Robe, armour = o.cut == Outfit::Cut::Armour;

    for (int side = 0; side < 2; ++side)
        addLeg(s, b, side, !robe, plain(armour ? o.under * 0.8f : o.under),
               armour ? plain(gold * 0.8f, 0.6f) : plain(o.cloth * 0.45f, 0.2f));

    const auto folds = [=](Colour cloth, Colour hem, float slit) {
        return [=](float u, float v) {
            const float front = std::abs(u - 0.25f),
                        open = slit * 0.5f * (0.35f + v);  // the skirt's u begins at the side
            if (v > 0.94f) return Finish{hem, 0.35f};
            if (o.splendour >= 3 && v > 0.78f && v < 0.91f) {  // embroidery
                const float x = u * 18 - std::floor(u * 18) - 0.5f, y = (v - 0.845f) / 0.065f;
                if (std::abs(std::abs(x) * 2.2f + std::abs(y) - 0.72f) < 0.2f) return Finish{hem, 0.35f};
            }
            if (front < open) return Finish{o.under * (0.92f + 0.1f * std::sin(u * 2 * pi * 22))};
            if (front < open + 0.014f) return Finish{hem, 0.35f};
            return Finish{cloth * (0.88f + 0.18f * std::sin(u * 2 * pi * 11) * std::min(1.f, v * 1.5f))};
        };
    };
    const float wide = o.female ? 0.135f : 0.175f, deep = o.female ? 0.095f : 0.115f;
    if (robe) addSkirt(s, b, wide * 0.86f, 1, 0.16f, folds(o.cloth, gold, 0.10f));
    if (o.cut == Outfit::Cut::Coat) addSkirt(s, b, wide * 0.86f, 0.76f, 0.10f, folds(o.cloth, gold, 0.20f));
    if (armour) {
        addSkirt(s, b, wide * 0.86f, 0.62f, 0.06f, folds(o.cloth, gold, 0.02f));
        addSkirt(s, b, wide * 0.96f, 0.42f, 0.085f, scales(o.metal, o.cloth, 4, 16));
    }

    // the trunk, from the waist to the neck
    const auto ring = [&](Vec at, float w, float d) { return Ring{at, b.right * -w, b.ahead * d}; };
    const Vec waist = b.hips + Vec{0, 0.10f, 0};
    const Surface trunk = [=](float u, float v) {
        const float front = std::abs(u - 0.25f);
        if (armour) return scales(o.metal, o.cloth, 7, 14)(u, v);
        // the collar runs down crosswise to the belt
        const float collar = (1 - v) * 0.02f + std::max(0.f, v - 0.35f) * 0.16f;
        if (front < collar - 0.03f) return Finish{v > 0.8f ? skin : o.under};
        if (front < collar) return Finish{gold, 0.35f};
        return Finish{o.cloth};
    };
    s.tube({ring(waist - b.up * 0.03f, wide * 0.78f, deep * 0.95f),
            ring(mix(waist, b.chest, 0.35f), wide * 0.84f, deep * 0.96f),
            ring(mix(waist, b.chest, 0.75f) + b.ahead * (o.female ? 0.02f : 0.01f), wide * 1.02f,
                 deep * (o.female ? 1.3f : 1.18f)),
            ring(b.chest + b.up * 0.04f, wide * 1.08f, deep * 1.12f),
            ring(b.chest + b.up * 0.11f, wide * 0.86f, deep * 0.9f), ring(b.neck - b.up * 0.015f, 0.07f, 0.065f),
            ring(b.neck, 0.05f, 0.05f)},
           trunk, 28);
    s.tube(
        {ring(waist - b.up * 0.035f, wide * 0.9f, deep * 1.12f),
         ring(waist + b.up * 0.035f, wide * 0.9f, deep * 1.12f)},
        [=](float u, float) {
            return std::abs(u - 0.25f) < 0.05f ? Finish{gold, 0.9f}
                                               : Finish{armour ? o.cloth * 0.5f : gold * 0.85f, 0.3f};
        },
        28);

    if (armour) {  // a mirror that wards off blows to the heart
        const Colour brass{1.0f, 0.76f, 0.30f};
        const auto disc = [&](float size, float out, Colour colour) {
            s.ball(b.chest + b.ahead * (deep * out) + b.up * 0.01f, b.right * -size, b.up * size, b.ahead * 0.02f,
                   plain(colour, 0.95f));
        };
        disc(0.078f, 1.20f, brass * 0.8f);
        disc(0.056f, 1.30f, mixed(brass, {1, 1, 1}, 0.5f));
    } else if (o.splendour >= 2) {  // a collar cut like clouds
        const auto edge = [&](float up, float grow) {
            return ring(b.neck + b.up * up, wide * grow, deep * grow * 1.1f);
        };
        s.tube(
            {edge(-0.005f, 0.42f), edge(-0.05f, 0.95f), edge(-0.085f, 1.14f), edge(-0.115f, 1.18f)},
            [=](float u, float v) {
                const float lobe = 0.80f + 0.16f * std::abs(std::sin(u * 2 * pi * 4));
                return v > lobe - 0.12f ? Finish{gold, 0.4f} : Finish{mixed(o.under, o.cloth, 0.25f)};
            },
            32);
    }

    for (int side = 0; side < 2; ++side) {
        const Vec &a = b.shoulder[side], &e = b.elbow[side], &h = b.hand[side];
        const float out = side ? -1.f : 1.f;
        if (armour) {
            s.limb({a, mix(a, e, 0.5f), e}, {0.07f, 0.066f, 0.052f}, plain(o.cloth));
            s.limb({e, mix(e, h, 0.5f), mix(e, h, 0.86f)}, {0.056f, 0.056f, 0.045f}, plain(gold, 0.75f));
            const float size = 0.10f + 0.008f * float(o.splendour);
            s.ball(a + b.up * 0.02f + b.right * (out * 0.025f), b.right * (-size * 1.05f), b.up * (size * 0.8f),
                   b.ahead * size, [=](float, float v) {
                       return v < 0.42f ? Finish{gold * 0.55f, 0.5f} : Finish{o.metal * (v > 0.8f ? 1.2f : 1), 0.8f};
                   });
        } else {
            const float open = robe ? 0.15f : 0.09f;
            const float arm = o.female ? 0.054f : 0.068f;
            s.limb({a, mix(a, e, 0.5f), e}, {arm, arm, 0.066f}, plain(o.cloth));
            // the sleeve opens toward the hand and hangs down
            const Vec along = (h - e).unit(), drop = (Vec{0, -1, 0} - along * -along.y).unit(),
                      cross = along.cross(drop);
            std::vector<Ring> sleeve;
            for (int i = 0; i <= 6; ++i) {
                const float t = float(i) / 6, r = std::lerp(0.066f, open, t);
                sleeve.push_back({mix(e, h, t * 0.9f) + drop * ((r - 0.06f) * 0.9f), cross * (r * 0.62f), drop * r});
            }
            s.tube(sleeve, hemmed(o.cloth, gold, 0.8f), 20);
        }
        s.ball(h, {0.042f, 0.045f, 0.042f}, plain(skin));
    }

    if (!armour) {  // the ends of the sash
        for (const float side : {-0.03f, 0.035f})
            s.limb({waist + b.ahead * (deep * 1.16f) - b.right * side,
                    waist + b.ahead * (deep * 1.5f) - b.right * (side * 1.4f) - Vec{0, 0.2f, 0},
                    waist + b.ahead * (deep * 1.75f) - b.right * (side * 2) - Vec{0, 0.42f, 0}},
                   {0.016f, 0.02f, 0.022f}, plain(gold, 0.3f));
    }
    if (robe && o.splendour >= 4) {  // a long ribbon that floats behind the arms
        const Vec back = b.chest - b.ahead * 0.3f + b.up * 0.12f;
        const auto end = [&](int side) {
            return b.elbow[side] - b.ahead * 0.25f + b.right * (side ? -0.22f : 0.22f) - Vec{0, 0.35f, 0};
        };
        s.limb({end(0), b.elbow[0] - b.ahead * 0.12f + b.right * 0.12f, back + b.right * 0.2f + b.up * 0.15f,
                back + b.up * 0.32f, back - b.right * 0.2f + b.up * 0.15f,
                b.elbow[1] - b.ahead * 0.12f - b.right * 0.12f, end(1)},
               {0.008f, 0.024f, 0.026f, 0.028f, 0.026f, 0.024f, 0.008f}, plain(mixed(o.cloth, {1, 1, 1}, 0.55f), 0.2f));
    }
    if (armour && o.splendour >= 2) {  // a cape
        std::vector<Ring> cape;
        for (int i = 0; i <= 8; ++i) {
            const float t = float(i) / 8, w = std::lerp(0.15f, 0.27f, t);
            const Vec at = b.chest + b.up * (0.10f - 0.95f * t) - b.ahead * (0.12f + 0.10f * t + pose.lean * 0.35f * t);
            cape.push_back({at, b.right * -w, b.ahead * 0.018f});
        }
        s.tube(
            cape,
            [=](float u, float v) {
                return v > 0.93f ? Finish{gold, 0.35f} : Finish{o.cloth * (0.8f + 0.22f * std::sin(u * 2 * pi * 7))};
            },
            30);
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
