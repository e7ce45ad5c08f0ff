/*
 * Sculpts a demon's head, with hide, eyes, tusks, horns and mane, onto a person's body. One bull's
 * head serves eleven faces: the face's row in a table bends the muzzle and chooses ears, horns and
 * tusks. Places are given in the head's own measure, and a small frame made from the bones and the
 * pose carries them into the figure's space. Skull and jaw come first, then what is paired left
 * and right, then tines, beard, nose ring, jewel and mane. The face must be in the table, so
 * isHorned has to be true before addHornedHead is called.
 */
#include "art/figures/model/HornedHead.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"

namespace art {
namespace {

/// A head in its own measure, as wide as 1.6.
struct Skull {
    // A broad figure's head is moved out like any other place on his body, or it would lag behind
    // the rest when he leans.
    Skull(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose)
        : s(s), o(o), middle((isBroad(o) ? broadened(b.head, b) : b.head) + b.up * 0.022f) {
        // The order matters: `left` is turned about the new `up`, and `front` is the cross of
        // both, so the three stay at right angles. The steady tilt of 0.36 is dropped once he
        // falls.
        up = turned(b.up, b.right, pose.nod + pose.lean * 0.6f + (pose.fall > 0 ? 0.f : 0.36f));  // toward the player
        left = turned(b.right, up, pose.look + (o.close ? 0.f : -0.25f)) * -1;  // he looks at whom he meets
        front = left.cross(up);
    }
    // x runs to his left, y up and z forward. This one is for directions and half axes, `at` is
    // for places. A skull 1.6 wide comes out as 1.6 * 0.164 = 0.26.
    Vec way(Vec v) const { return left * (v.x * size) + up * (v.y * size) + front * (v.z * size); }
    Vec at(Vec v) const { return middle + way(v); }
    // The radii are taken by value because they are scaled in place.
    void limb(const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) const {
        std::vector<Vec> places;
        for (const Vec& p : points) places.push_back(at(p));
        for (float& r : radii) r *= size;
        s.limb(places, radii, surface);
    }
    void ball(Vec at_, Vec half, const Surface& surface) const {
        s.ball(at(at_), way({half.x, 0, 0}), way({0, half.y, 0}), way({0, 0, half.z}), surface);
    }
    // There are four widths, so `points` should hold four places, as each call below does. `face`
    // has to be made a unit again, since `way` shrinks it.
    void lock(const std::vector<Vec>& points, float wide, Vec face, const Surface& surface) const {
        std::vector<Vec> places;
        for (const Vec& p : points) places.push_back(at(p));
        s.leaf(places, {0.7f * wide * size, wide * size, 0.75f * wide * size, 0.001f}, way(face).unit(), surface,
               0.3f * wide * size);
    }

    Sculpture& s;
    const Outfit& o;
    Vec middle, up, left, front;
    static constexpr float size = 0.164f;
};

/// How a head differs from a bull's.
struct Breed {
    // With 1, 1 and 0 the muzzle is the bull's own; `snout` below applies all three.
    float slim = 1, length = 1, drop = 0;  // of the muzzle
    enum class Ears { Hanging, Upright, Aside, None } ears = Ears::Hanging;
    bool horns = true, tall = true;
    float tusks = 1;
    bool demon = false;  // a short face, with hair of its own colour
    float wild = 0;      // how far that stands up
};
// A key in this table is what makes a face count as horned, even where the breed has no horns.
// Each breed but the imp is broad as well, through `tall`.
const std::map<std::string, Breed> breeds = {
    {"bull", {}},
    {"ember", {}},
    {"ram", {}},
    {"stag", {}},
    {"boar", {.slim = 0.86f, .length = 0.92f, .ears = Breed::Ears::Upright, .horns = false, .tusks = 2.1f}},
    {"wolf", {.slim = 0.62f, .length = 1.02f, .ears = Breed::Ears::Upright, .horns = false, .tusks = 0.7f}},
    {"eagle", {.slim = 0.52f, .length = 0.86f, .drop = 0.42f, .ears = Breed::Ears::None, .horns = false, .tusks = 0}},
    {"imp", {.slim = 0.86f, .length = 0.40f, .ears = Breed::Ears::Aside, .tall = false, .tusks = 0.9f}},
    {"yaksha", {.slim = 0.92f, .length = 0.42f, .ears = Breed::Ears::Aside, .tusks = 1.1f, .demon = true}},
    {"rakshasa",
     {.slim = 0.88f,
      .length = 0.38f,
      .ears = Breed::Ears::Aside,
      .horns = false,
      .tusks = 1.0f,
      .demon = true,
      .wild = 1}},
    {"asura", {.slim = 0.90f, .length = 0.40f, .ears = Breed::Ears::None, .tusks = 0.9f, .demon = true}}};

}  // namespace

bool isHorned(const Outfit& o) { return breeds.contains(o.face); }

// The imp, or a face outside the table, can still be broad by its build.
bool isBroad(const Outfit& o) {
    const auto breed = breeds.find(o.face);
    return (breed != breeds.end() && breed->second.tall) || o.wears("build") == "broad";
}

Pose braced(Pose pose) {
    // His right is toward negative x, so the feet end up 0.14 further apart.
    pose.rightFoot.x -= 0.07f, pose.leftFoot.x += 0.07f;
    return pose;
}

Vec broadened(Vec at, const Bones& b) {
    // The place moves away from the upright line through the hips and keeps its height: 0.10 to
    // the side becomes 0.117 at the hips and 0.142 from 0.38 above them.
    const float girth = std::lerp(1.17f, 1.42f, softly(0.02f, 0.38f, at.y - b.hips.y));  // most at the shoulders
    return {b.hips.x + (at.x - b.hips.x) * girth, at.y, b.hips.z + (at.z - b.hips.z) * girth};
}

Surface hideOf(const Outfit& o) {
    const bool burns = o.face == "ember";
    // Colours are captured by value, so the surface can be used after the outfit is gone.
    return [=, hair = o.hair, glow = o.colour("gem", {1, 0.4f, 0.1f})](float u, float v) {
        const float strand = std::sin(u * 190 + 5 * std::sin(v * 17)) * std::sin(v * 60 + 4 * std::sin(u * 31));
        if (burns) {  // cooled crust over what is molten
            // Cracks run where the coarse pattern passes 0.5; the finer one is added to that
            // distance and makes their width uneven.
            const float crack =
                std::abs(mottle(u * 9 + 40, v * 6 + 40, 3) - 0.5f) + 0.2f * mottle(u * 31 + 40, v * 23 + 40, 4);
            if (crack < 0.105f) return Finish{glow, 0.2f, 0.9f, 0};
        }
        // `strand` lies between -1 and 1: the colour goes from 0.62 to 1.22 of the hair's, and `1
        // + strand` keeps the height from falling below zero.
        return Finish{hair * (0.92f + 0.30f * strand), 0.22f, burns ? 0.16f : 0.f, 0.0016f * (1 + strand)};
    };
}

void addHornedHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    const Skull head(s, o, b, pose);
    const bool burns = o.face == "ember", isRam = o.face == "ram", isStag = o.face == "stag",
               isEagle = o.face == "eagle", isImp = o.face == "imp";
    // This throws for a face that the table lacks; there is no breed to fall back on.
    const Breed& breed = breeds.at(o.face);
    const bool isBare = isImp || breed.demon;  // its muzzle has neither fur nor leather
    /// Where something on a bull's muzzle lies on this one.
    const auto snout = [&](Vec v) {
        // Up to z = 0.30 nothing changes. An eagle's place at z = 1.30 is 1 beyond that: its x
        // shrinks to 0.52 of itself, its y to 0.76 and then drops by 0.42, and its z becomes 1.16.
        const float far = std::max(0.f, v.z - 0.30f), narrow = std::lerp(1.f, breed.slim, std::min(1.f, far * 1.5f));
        return Vec{v.x * narrow, v.y * (far > 0 ? std::lerp(1.f, narrow, 0.5f) : 1.f) - breed.drop * far * far,
                   v.z - far * (1 - breed.length)};
    };
    const Colour dark = o.hair, gold = o.colour("trim", brass), gem = o.colour("gem", {1, 0.35f, 0.08f});
    const Surface hide = hideOf(o), metal = plain(gold, 0.88f),
                  bone = plain(breed.demon ? Colour{0.74f, 0.53f, 0.24f} : Colour{0.93f, 0.88f, 0.74f}, 0.5f);

    // from the neck over the brows to the broad muzzle
    const auto ring = [&](float z, float y, float wide, float high) {
        // This and the beak's test ask for the bull's z, before `snout` shortens it, so they pick
        // the same rings whatever the breed's length. The front rings of the jaw pass through here
        // too.
        if (breed.demon && z > 0.9f) y += 0.18f, high *= 0.60f;  // only an upper lip, over a roaring mouth
        const Vec at = snout({wide, y, z});
        const float beak = isEagle && z > 0.9f ? 0.62f : 1;  // it ends in a hook
        // The height shrinks by as much as `snout` narrowed the width, but not by the hook's 0.62.
        // The 0.01 guards the division against a ring of no width.
        return Ring{head.at({0, at.y, at.z}), head.way({at.x * beak, 0, 0}),
                    head.way({0, high * at.x / std::max(wide, 0.01f) * (isEagle ? 0.8f : 1), 0})};
    };
    const Colour muzzle = isEagle ? Colour{0.95f, 0.68f, 0.16f}
                          : isBare
                              ? dark * 1.15f
                              : mixed(dark, burns ? Colour{0.62f, 0.22f, 0.10f} : Colour{0.72f, 0.54f, 0.40f}, 0.60f),
                 nose = dark * 0.35f;
    // The first and the last ring are almost points, which closes the tube at both ends. Keep the
    // rings in order from the back of the head to the nose, since the skin below measures `v`
    // along them.
    s.tube(
        rounder(
            {ring(-0.80f, 0.10f, 0.01f, 0.01f), ring(-0.66f, 0.10f, 0.52f, 0.50f), ring(-0.20f, 0.10f, 0.80f, 0.80f),
             ring(0.22f, 0.06f, 0.80f, 0.76f), ring(0.58f, -0.08f, 0.62f, 0.62f), ring(0.92f, -0.24f, 0.47f, 0.46f),
             ring(1.18f, -0.34f, 0.47f, 0.40f), ring(1.38f, -0.38f, 0.52f, 0.38f), ring(1.54f, -0.38f, 0.44f, 0.30f),
             ring(1.62f, -0.38f, 0.22f, 0.16f), ring(1.64f, -0.38f, 0.01f, 0.01f)},
            o.close ? 8 : 2),
        [=](float u, float v) {
            const Finish fur = hide(u, v * 0.6f);
            // Within this skin `snout` is a number, 0 on the fur and 1 on the muzzle, and hides
            // the function of that name. It also fades out the fur's glow and relief.
            const float snout = softly(0.52f, 0.68f, v);
            if (isEagle && v > 0.5f) return Finish{v > 0.84f ? muzzle * 0.4f : muzzle, 0.7f, 0, 0};
            // The sine leaves out the underside: the leather goes a little more than half the way
            // round.
            if (!isBare && v > 0.80f && std::sin(2 * pi * u) > -0.15f) return Finish{nose, 0.62f, 0, 0};  // wet leather
            return Finish{mixed(fur.colour, muzzle, snout), fur.gloss, fur.shine * (1 - snout),
                          fur.height * (1 - snout)};
        },
        o.close ? 72 : 20);
    // the jaw below it
    s.tube(rounder({ring(0.10f, -0.50f, 0.40f, 0.25f), ring(0.55f, -0.66f, 0.40f, 0.22f),
                    ring(1.00f, -0.80f, 0.33f, 0.16f), ring(1.32f, -0.84f, 0.32f, 0.13f),
                    ring(1.44f, -0.84f, 0.16f, 0.06f), ring(1.46f, -0.84f, 0.01f, 0.01f)},
                   o.close ? 6 : 2),
           plain(muzzle * 0.8f, 0.2f), o.close ? 40 : 14);
    // Only the centre goes through `snout`. The size is not narrowed with the muzzle, so the wide
    // mouths of the short faces have one of their own.
    head.ball(snout({0, -0.68f, 1.05f}), breed.demon ? Vec{0.34f, 0.22f, 0.30f} : Vec{0.27f, 0.10f, 0.32f},
              plain(burns ? gem : Colour{0.35f, 0.05f, 0.04f}, 0.3f, burns ? 1.f : 0.f));

    // `ember` lights the nostrils, and faintly even in those who do not burn.
    const Surface eye = plain(mixed(gem, {1, 0.85f, 0.3f}, 0.65f), 0.4f, 2.4f),
                  ember = plain(gem, 0.2f, burns ? 1.4f : 0.35f);
    if (breed.demon) head.limb({{0, 0.22f, 0.72f}, {0, 0, 0.84f}, {0, -0.15f, 0.93f}}, {0.10f, 0.12f, 0.15f}, hide);
    // k is -1 on his right and 1 on his left; it multiplies x, so one list of places serves both
    // sides.
    for (const float k : {-1.f, 1.f}) {
        // eyes that glow below a fierce brow
        head.ball({k * 0.50f, 0.12f, 0.62f}, {0.21f, 0.13f, 0.16f}, plain(dark * 0.2f));
        // The outer corner of the eye lies higher and further back than the inner one. In the
        // first axis k stands at y and z instead of x, because an axis and its opposite make the
        // same ball.
        s.ball(head.at({k * 0.50f, 0.12f, 0.70f}), head.way({0.175f, k * 0.055f, -0.07f * k}),
               head.way({-0.03f * k, breed.demon ? 0.135f : 0.095f, 0}), head.way({0, 0, 0.10f}), eye);
        head.ball({k * 0.475f, 0.12f, 0.795f}, {0.030f, 0.062f, 0.02f}, plain({0.12f, 0.02f, 0.01f}));
        // The flame is given the height of his hips, so it changes with the pose and needs no
        // clock.
        s.burn(Tongue::of(head.at({k * 0.46f, 0.12f, 0.80f}), head.way({k * 0.48f, 0.06f, 0.05f}),
                          burns ? 0.032f : 0.022f, pose.hips.y * 9, 0.3f));
        head.limb({{k * 0.16f, 0.10f, 0.86f},
                   {k * 0.42f, 0.27f, 0.80f},
                   {k * 0.72f, 0.42f, 0.50f},
                   {k * 0.84f, 0.44f, 0.18f}},
                  {0.10f, 0.145f, 0.13f, 0.05f}, hide);
        // nostrils, and a tusk at each corner of the mouth
        if (breed.demon) {  // a broad nose, and brows like flames
            // Places in this branch are written for the short face and skip `snout`: a new `slim`
            // or `length` moves the muzzle but not these.
            head.ball({k * 0.17f, -0.17f, 0.88f}, {0.13f, 0.11f, 0.13f}, hide);
            head.ball({k * 0.13f, -0.23f, 0.97f}, {0.060f, 0.045f, 0.05f}, plain(dark * 0.15f));
            // Each lock starts 0.20 further out and a little further back, along the curve of the
            // brow; the tips reach x = 0.70, 0.90 and 1.10.
            for (int i = 0; i < 3; ++i) {
                const float out = 0.24f + 0.20f * float(i);
                head.lock({{k * out, 0.20f + 0.07f * float(i), 0.86f - 0.12f * float(i)},
                           {k * (out + 0.12f), 0.38f + 0.07f * float(i), 0.93f - 0.14f * float(i)},
                           {k * (out + 0.26f), 0.60f + 0.08f * float(i), 0.90f - 0.15f * float(i)},
                           {k * (out + 0.46f), 0.92f + 0.10f * float(i), 0.76f - 0.16f * float(i)}},
                          0.115f, {0, 0.2f, 1}, plain(mixed(gem, {1, 0.55f, 0.1f}, 0.5f), 0.2f, 0.25f));
            }
            // a lion's muzzle: soft cheeks and black lips over golden fangs; rows of white teeth were a skull's
            const Surface lip = plain(dark * 0.22f, 0.45f);
            head.ball({k * 0.21f, -0.37f, 0.90f}, {0.25f, 0.17f, 0.20f}, hide);
            head.limb({{0, -0.46f, 1.04f},
                       {k * 0.20f, -0.54f, 1.04f},
                       {k * 0.40f, -0.56f, 0.90f},
                       {k * 0.50f, -0.70f, 0.70f}},
                      {0.030f, 0.042f, 0.045f, 0.030f}, lip);
            head.limb({{0, -0.90f, 1.00f}, {k * 0.22f, -0.87f, 0.95f}, {k * 0.44f, -0.76f, 0.74f}},
                      {0.055f, 0.055f, 0.035f}, lip);
            head.limb({{k * 0.27f, -0.54f, 0.98f}, {k * 0.27f, -0.76f, 1.02f}}, {0.060f, 0.012f}, bone);
        } else if (!isEagle) {
            head.ball(snout({k * 0.25f, -0.30f, 1.50f}), Vec{0.115f, 0.085f, 0.10f} * (isImp ? 0.55f : 1.f),
                      plain(nose * 0.3f));
            head.ball(snout({k * 0.25f, -0.31f, 1.55f}), Vec{0.060f, 0.040f, 0.06f} * (isImp ? 0.4f : 1.f), ember);
        }
        if (const float t = breed.tusks; t > 0) {
            // Only the root follows the muzzle, and `t` stretches the tusk from there. The girth
            // grows only once t passes 1.43: the boar's 2.1 makes it 1.47 times as thick, with the
            // tip 0.88 above the root.
            const Vec root = snout({k * 0.36f, -0.78f, 1.12f});
            head.limb({root, root + Vec{k * 0.14f, 0.16f, 0.10f} * t, root + Vec{k * 0.14f, 0.42f, 0.12f} * t},
                      {0.075f * std::max(1.f, 0.7f * t), 0.06f * std::max(1.f, 0.7f * t), 0.008f}, bone);
        }
        // ears hang below the horns, or stand up where there are none
        static const std::map<Breed::Ears, std::array<Vec, 4>> ears = {
            {Breed::Ears::Hanging,
             {Vec{0.74f, 0.34f, -0.12f}, {1.05f, 0.26f, -0.10f}, {1.32f, 0.12f, -0.10f}, {1.48f, -0.04f, -0.08f}}},
            {Breed::Ears::Upright,
             {Vec{0.46f, 0.58f, -0.05f}, {0.66f, 1.02f, -0.10f}, {0.76f, 1.40f, -0.08f}, {0.72f, 1.82f, 0.04f}}},
            {Breed::Ears::Aside,
             {Vec{0.66f, 0.10f, -0.05f}, {1.15f, 0.30f, -0.12f}, {1.70f, 0.58f, -0.20f}, {2.25f, 0.98f, -0.30f}}}};
        // Ears::None has no entry in the map, so such a head gets no ears.
        if (const auto ear = ears.find(breed.ears); ear != ears.end()) {
            std::vector<Vec> way(ear->second.begin(), ear->second.end());
            for (Vec& at : way) at.x *= k;
            head.lock(way, breed.ears == Breed::Ears::Hanging ? 0.17f : 0.27f, {0, 0.25f, 1}, hide);
            if (breed.ears != Breed::Ears::Hanging) {  // one sees into them
                // The inside is a narrower copy, drawn in to 0.84 of its length toward the root
                // and set forward, or the ear would hide it.
                for (Vec& at : way) at = mix(way[0], at, 0.84f) + Vec{0, 0.02f, 0.075f};
                head.lock(way, 0.14f, {0, 0.25f, 1}, plain(mixed(dark, {0.75f, 0.42f, 0.36f}, 0.55f)));
            }
        }
        // horns sweep out and up, or curl around a ram's ears, grooved, with a golden band
        if (!breed.horns) continue;
        // Breeds without horns have already gone on to the other side, so whatever both sides of
        // every breed need must be added above. The ember and the asura share one sweep, the bull
        // and the yaksha another.
        const std::vector<Vec> sweep =
            isImp ? std::vector<Vec>{{k * 0.36f, 0.66f, 0.30f},
                                     {k * 0.50f, 0.98f, 0.36f},
                                     {k * 0.58f, 1.22f, 0.30f},
                                     {k * 0.58f, 1.42f, 0.18f},
                                     {k * 0.52f, 1.60f, 0.02f}}
            : isRam
                ? std::vector<Vec>{{k * 0.44f, 0.66f, 0.16f},  {k * 0.86f, 1.16f, -0.30f}, {k * 1.34f, 0.84f, -0.78f},
                                   {k * 1.56f, 0.04f, -0.62f}, {k * 1.54f, -0.44f, 0.02f}, {k * 1.66f, -0.22f, 0.62f},
                                   {k * 1.98f, 0.24f, 0.82f}}
            : isStag                     ? std::vector<Vec>{{k * 0.40f, 0.66f, 0.10f},
                                                            {k * 0.95f, 1.35f, -0.35f},
                                                            {k * 1.65f, 2.05f, -0.40f},
                                                            {k * 1.95f, 2.95f, -0.05f},
                                                            {k * 1.70f, 3.75f, 0.35f}}
            : burns || o.face == "asura" ? std::vector<Vec>{{k * 0.50f, 0.62f, 0.05f},
                                                            {k * 1.02f, 0.96f, -0.10f},
                                                            {k * 1.22f, 1.55f, -0.02f},
                                                            {k * 0.98f, 2.15f, 0.22f},
                                                            {k * 0.62f, 2.50f, 0.50f}}
                                         : std::vector<Vec>{{k * 0.52f, 0.56f, 0.02f},
                                                            {k * 1.18f, 0.72f, 0.02f},
                                                            {k * 1.72f, 1.02f, 0.22f},
                                                            {k * 1.90f, 1.52f, 0.48f},
                                                            {k * 1.66f, 2.02f, 0.72f}};
        // One radius for each place in `sweep`: seven for the ram, five for the others. Change
        // both lists together.
        const std::vector<float> thick = isRam   ? std::vector{0.32f, 0.33f, 0.30f, 0.25f, 0.19f, 0.11f, 0.012f}
                                         : isImp ? std::vector{0.17f, 0.15f, 0.12f, 0.08f, 0.010f}
                                                 : std::vector{0.30f, 0.27f, 0.215f, 0.13f, 0.012f};
        head.limb(sweep, thick, [=](float u, float v) {
            // `v` runs from root to tip. `root` is full up to 0.12 and gone by 0.62, so the
            // grooves fade out into a smooth tip.
            const float groove = std::sin(v * 85 + 0.8f * std::sin(2 * pi * u)), root = softly(0.62f, 0.12f, v);
            if (v > 0.20f && v < 0.29f) return Finish{gold, 0.88f, 0, 0.005f};
            // Horn is dark at the root and at the tip and pale between; a burning one takes on the
            // gem's colour from 0.55 onward.
            const Colour horn =
                burns ? mixed({0.20f, 0.10f, 0.08f}, gem, softly(0.55f, 1, v))
                      : mixed({0.90f, 0.82f, 0.64f}, {0.20f, 0.13f, 0.09f}, std::max(root, softly(0.80f, 1, v)));
            return Finish{horn * (0.93f + 0.10f * groove * root), 0.55f, burns ? softly(0.55f, 1, v) : 0.f,
                          0.0015f * (1 + groove) * root};
        });
    }
    // i / 2 picks the tine and an odd i mirrors it: 5 is the third tine on his right. They start
    // beside the stag's sweep above and have to move with it.
    for (int i = 0; isStag && i < 8; ++i) {  // the tines of his antlers
        static const Vec tines[4][3] = {{{0.60f, 0.92f, -0.02f}, {0.70f, 1.25f, 0.75f}, {0.85f, 1.85f, 1.05f}},
                                        {{1.15f, 1.55f, -0.40f}, {1.05f, 2.15f, 0.05f}, {0.85f, 2.85f, 0.25f}},
                                        {{1.72f, 2.20f, -0.38f}, {2.35f, 2.60f, -0.30f}, {2.75f, 3.25f, 0.00f}},
                                        {{1.93f, 2.85f, -0.10f}, {2.35f, 3.30f, 0.05f}, {2.50f, 3.90f, 0.30f}}};
        std::vector<Vec> tine(std::begin(tines[i / 2]), std::end(tines[i / 2]));
        if (i % 2)
            for (Vec& at : tine) at.x = -at.x;
        head.limb(tine, {0.15f, 0.13f, 0.012f}, bone);
    }
    // a ram has a beard, others a ring through the nose; and a jewel before the forehead
    for (int i = 0; isRam && i < 9; ++i) {
        // Nine locks stand from x = -0.28 to 0.28, by turns at z = 1.25, 1.09 and 0.93, which
        // gives the beard depth.
        const float x = 0.07f * float(i - 4), z = 1.25f - 0.16f * float(i % 3);
        head.lock({{x, -0.86f, z}, {1.3f * x, -1.25f, z + 0.06f}, {x, -1.65f, z}, {0.4f * x, -1.95f, z - 0.12f}}, 0.11f,
                  {0, 0.1f, 1}, plain(mixed(dark, {0.9f, 0.9f, 0.8f}, 0.5f), 0.2f));
    }
    std::vector<Ring> loop;
    // Only the bull and the ember pass these tests. The 25th ring repeats the first and so closes
    // the loop.
    for (int i = 0; breed.horns && !isRam && !isStag && !isBare && i <= 24; ++i) {
        const float a = 2 * pi * float(i) / 24;
        // The angle starts at the bottom, which swings forward. `out` is already in the figure's
        // measure, so 0.21 and 0.042 are not scaled again.
        const Vec out = head.way({std::sin(a), -std::cos(a), 0.25f * std::cos(a)});
        loop.push_back({head.at({0, -0.62f, 1.66f}) + out * 0.21f, out * 0.042f, head.way({0, 0, 0.042f})});
    }
    if (!loop.empty()) s.tube(loop, metal, 10);
    // An imp's head ends here, without the golden strip, the jewel or the mane.
    if (isImp) return;
    head.lock({{0, 0.98f, 0.06f}, {0, 0.92f, 0.46f}, {0, 0.62f, 0.78f}, {0, 0.20f, 0.94f}}, 0.17f, {0, 0.6f, 1}, metal);
    head.ball({0, 0.66f, 0.80f}, {0.10f, 0.13f, 0.07f}, plain(gem, 0.9f, 0.7f));

    // a mane from the crown down to his shoulders and his breast
    const Surface hair = [=, mane = breed.demon ? o.colour("plume", dark) : dark](float u, float v) {
        return Finish{
            mixed(mane * 0.55f, mane * 1.5f, softly(0.1f, 1, v)) * (0.85f + 0.3f * std::abs(std::sin(u * 24))), 0.25f,
            0, 0.001f * (1 + std::sin(u * 50))};
    };
    for (int row = 0; row < 4; ++row)
        for (int i = 0; i < 15; ++i) {
            // Angle zero is the crown. Locks stand 24 degrees apart, and odd rows are shifted by
            // 12, so they cover the gaps of the row before.
            const float luck = chance(i, row), angle = 2 * pi * (float(i) + 0.5f * float(row % 2) + 0.5f * luck) / 15;
            const Vec out{std::sin(angle), std::cos(angle), 0};
            // It is the ears that are asked for: the boar and the wolf keep room for theirs, while
            // the eagle and the asura have a full first row.
            if (row == 0 && out.y > 0.2f && std::abs(out.x) > 0.45f && breed.ears != Breed::Ears::None)
                continue;  // there are the horns
            const float far = 0.66f + 0.10f * float(row), z = 0.02f - 0.22f * float(row),
                        long_ = (0.62f + 0.35f * luck + 0.14f * float(row)) * (1 + 0.75f * breed.wild),
                        spread = out.y > 0 ? 0.30f + 0.25f * breed.wild : 0.42f;
            // `down` falls and trails backward, but under the chin, where out.y is -1, its z is
            // 0.03 and the lock hangs on his breast. With `wild` at 1 its y turns from -0.40 to
            // 0.35, and the hair stands up.
            const Vec root = out * far + Vec{0, 0.06f, z},
                      down{0, -0.40f + 0.75f * breed.wild, -0.42f + 0.45f * std::max(0.f, -out.y)};
            // Flames replace the hair on the upper two thirds of the ring; the lowest third keeps
            // its locks.
            if (burns && out.y > -0.5f) {
                s.burn(Tongue::of(head.at(root * 0.85f + Vec{0, 0, -0.25f}),
                                  head.way((out * 0.45f + Vec{0, 0.45f, -0.75f}) * (1.5f * long_)), 0.050f,
                                  pose.hips.y * 9, luck));
                continue;
            }
            // The tip spreads by 1.1 after 1.3 at the place before, so each lock bends inward
            // again at its end.
            head.lock(
                {root, root + (out * spread + down * 0.3f) * long_, root + (out * spread * 1.3f + down * 0.9f) * long_,
                 root + (out * spread * 1.1f + down * 1.7f) * long_},
                0.17f, out + Vec{0, 0, 0.5f}, hair);
        }
}

}  // namespace art
