/*
 * Models heavy four-legged beasts as one `Sculpture` for one moment of an action. `Kind` turns the
 * form into flags, `Hide` paints skin and horn by them, and `Brute` derives the placing of body
 * and head from the moment before `sculpted` adds part after part. Trunk and head parts go through
 * `body_` or `inHead` and so follow the charge, while the hooves are placed on the ground. Parts
 * gather in `s_` and `slight_`, which are joined before a fallen beast is tipped over. A `Brute`
 * serves for one sculpture.
 */
#include "art/figures/beasts/Body.h"
#include "art/figures/beasts/Frames.h"

namespace art::beasts {
namespace {

/// Which of them it is.
struct Kind {
    // The flags overlap: `blaze` is a bull that burns, `ember` a boar that burns, `iron` the king
    // of the iron ones. A form not named here sets none and gives a beast with crescent horns,
    // dewlap and curls.
    explicit Kind(const std::string& form)
        : isKing(form == "iron"),
          isIron(isKing || form == "plated"),
          isOx(form == "muskox"),
          isBlaze(form == "blaze"),
          burns(isBlaze || form == "ember"),
          isBoar(form == "ember" || form == "boar"),
          isBull(isBlaze || form == "bull"),
          isBuffalo(form == "buffalo") {}

    // Members are set in this order, whatever the constructor's list says: `isKing` must stand
    // before `isIron`, and `isBlaze` before `burns` and `isBull`, which read them.
    bool isKing, isIron, isOx, isBlaze, burns, isBoar, isBull, isBuffalo;
};

/// Its hide, in its colours; u = 0.25 is the back.
struct Hide : Kind {
    explicit Hide(const Skin& skin)
        : Kind(skin.form), hide(skin.hide), edge(skin.edge), light(skin.light), dark(skin.hide * 0.45f) {}
    Finish operator()(float u, float v) const;
    /// Rings of age near the root of a horn or tusk.
    Finish horn(float u, float v) const;

    Colour hide, edge, light, dark;
};

// The first test that fits decides, so `ember`, which burns and is a boar, gets cracks and no
// bristles. What none of them catches falls through to the plain coat at the end.
Finish Hide::operator()(float u, float v) const {
    // `top` is 1 along the back and -1 along the belly, at u = 0.75.
    const float top = std::sin(2 * pi * u), hair = 0.6f * mottle(u * 150, v * 46, 2) + 0.4f * mottle(u * 60, v * 18, 4),
                dust = mottle(u * 7, v * 6, 6);
    const Colour c =
        mixed(mixed(dark, hide, softly(-0.9f, 0.2f, top)), edge, 0.16f * dust + 0.12f * softly(0.4f, 1, top));
    if (burns) {  // its hide has cracked over what glows below
        // Noise crosses 0.5 along thin winding lines: within 0.002 of it the crack is full, from
        // 0.022 on there is none. The second noise lets the cracks through in patches.
        const float crack = 0.85f * softly(0.022f, 0.002f, std::abs(mottle(u * 15 + 20, v * 11 + 20, 3) - 0.5f)) *
                            softly(0.35f, 0.6f, mottle(u * 6 + 3, v * 5 + 8, 7));
        return Finish{mixed(c * (0.80f + 0.34f * hair), light, crack), 0.22f, 1.3f * crack, 0.010f * hair};
    }
    if (isBoar)  // grizzled bristles, thickest along the flanks
        return Finish{
            mixed(c, edge, 0.38f * softly(0.45f, 0.80f, mottle(u * 260, v * 90, 9)) * softly(-0.6f, 0.2f, top)) *
                (0.84f + 0.30f * hair),
            0.14f, 0, 0.012f * hair};
    if (isIron) {  // bare skin: fine wrinkles, small warts, dust in the hollows
        const float wrinkle = softly(0.07f, 0, std::abs(mottle(u * 9 + 9, v * 34, 5) - 0.5f)),
                    wart = softly(0.50f, 0.85f, mottle(u * 90, v * 60, 3));
        return Finish{mixed(Colour{0.45f, 0.41f, 0.39f}, {0.56f, 0.47f, 0.38f}, 0.5f * dust) *
                          ((0.62f + 0.38f * softly(-0.9f, 0.6f, top)) * (1 - 0.26f * wrinkle) * (0.96f + 0.07f * wart)),
                      0.24f, 0, 0.008f * (1 - wrinkle) + 0.006f * wart};
    }
    if (isOx)  // snow stays on its back
        return Finish{mixed(c * (0.80f + 0.34f * hair), edge, softly(0.80f, 0.97f, top + 0.30f * (dust - 0.5f))), 0.1f,
                      0, 0.010f * hair};
    // Around the shoulders, v from 0.62 to 0.70, 0.45 is added, so a flank with top = 0.55 already
    // gets the full light; far from them that takes top = 1, the spine itself.
    const float lit = isBull  // sun on spine and shoulders
                          ? 0.55f * softly(0.55f, 1, top + 0.45f * softly(0.45f, 0.62f, v) * softly(0.85f, 0.70f, v))
                          : 0;
    return Finish{mixed(c, edge, lit) * (0.80f + 0.34f * hair), 0.22f, 0, 0.010f * hair};
}

Finish Hide::horn(float u, float v) const {
    if (isIron) {  // it grows in fibres, splits at its foot and is worn pale at its point
        const float fibre = mottle(u * 46, v * 5, 3),
                    split =
                        softly(0.07f, 0.01f, std::abs(mottle(u * 15, v * 2.2f, 8) - 0.5f)) * softly(0.75f, 0.30f, v),
                    chipped = mottle(u * 7, v * 16, 4);
        const Colour c = mixed(
            mixed({0.25f, 0.20f, 0.17f}, {0.50f, 0.42f, 0.33f}, softly(0.05f, 0.50f, v + 0.3f * (chipped - 0.5f))),
            {0.86f, 0.79f, 0.66f}, softly(0.45f, 0.95f, v));
        return Finish{c * ((0.74f + 0.46f * fibre) * (1 - 0.5f * split)), 0.34f, 0, 0.010f * fibre * (1 - split)};
    }
    // About nine and a half rings would fit between root, v = 0, and point, since 60 / (2 pi) =
    // 9.5, but they fade out from 0.3 to 0.75.
    const float ring = std::sin(v * 60) * softly(0.75f, 0.3f, v);
    const float hot = isBlaze ? softly(0.30f, 0.95f, v) : 0;
    const Colour ivory = mixed(mixed(dark, edge, 0.55f), {0.96f, 0.90f, 0.76f}, softly(0.1f, 0.85f, v));
    return Finish{mixed(ivory, light, hot) * (1 + 0.14f * ring), 0.5f, 0.8f * hot, 0.006f * ring};
}

// Cuts from rump to chest: z, height of the middle, half the width, half the height. They must
// stand in rising z, as `plate` searches them, and end in tiny ones that close the tube. The
// armour is laid over this same table and follows a change of it.
const Cuts kOx{{-0.90f, 0.98f, 0.01f, 0.01f}, {-0.85f, 0.98f, 0.17f, 0.20f}, {-0.62f, 0.98f, 0.32f, 0.34f},
               {-0.25f, 0.95f, 0.34f, 0.35f}, {0.10f, 0.95f, 0.38f, 0.44f},  {0.38f, 1.03f, 0.38f, 0.52f},
               {0.62f, 1.06f, 0.29f, 0.40f},  {0.82f, 1.04f, 0.19f, 0.27f},  {0.88f, 1.04f, 0.01f, 0.01f}};

/// Heavy beasts on four legs, that lower their heads and charge.
class Brute : Kind {
public:
    Brute(const Skin& skin, const Moment& now);
    Sculpture sculpted();

private:
    // `neck_` has been moved by the body already, so `skull_` turns around it without moving it
    // twice. Parts placed this way follow charge and nod together.
    Vec inHead(float x, float y, float z) const { return skull_.at(neck_ + Vec{x, y, z}); }
    /// A round part along its cuts, from a place on it.
    void along(const Tilt& where, const Cuts& cuts, const Surface& surface, Vec from = {});
    void plate(const Tilt& where, Vec base, const Cuts& cuts, float from, float to, float rear, float front, float off);
    void horn(const std::vector<Vec>& points, const std::vector<float>& radii);

    void trunk();
    void head();
    void snout();
    void dewlapAndCurls();
    void eye(float side);
    void look(float side);
    void horns(float side);
    void armour();
    void mane();
    void fire();
    void longHair();
    void leg(float side, bool fore);
    void pillar(Vec root, Vec knee, Vec foot, bool fore);
    void tail();

    const Skin& skin_;
    const Moment& now_;
    const Hide fur_;
    const Colour hide_, edge_, dark_;
    // `gait_` is 1 in walk or run and 0 otherwise, which stills the legs. `flicker_` divides the
    // phase by its own factor and so brings back the moment, 0 to 1, for the flames.
    const float gait_, flicker_;
    const float high_, broad_;  // its legs, its face
    // Built in this order because one needs the other: `neck_` is a point of `body_`, and `skull_`
    // hinges on `neck_` and adds to the body's pitch. At a full blow the head of a bull is at
    // -0.20 - 0.30 = -0.50, that of a boar at -0.66, give or take 0.03 for the nod.
    const Tilt body_;
    const Vec neck_;
    const Tilt skull_;
    const Cuts face_;
    // `slight_` is set up with `skin.close`. `sculpted` adds it to `s_` near the end, so nothing
    // may go into it after that.
    Sculpture s_, slight_;
};

// Cuts along the head from the neck to the nose, sinking as they go. Eyes, snout, horns and
// nostrils are placed by numbers that fit these profiles, so they have to move along with a change
// here.
Cuts faceOf(const Kind& kind, float broad) {
    return kind.isBoar
               ? Cuts{{-0.04f, 0.04f, 0.01f, 0.01f},   {0.02f, 0.04f, 0.13f, 0.15f},    {0.12f, 0.05f, 0.185f, 0.200f},
                      {0.26f, 0.00f, 0.165f, 0.185f},  {0.42f, -0.09f, 0.112f, 0.135f}, {0.58f, -0.17f, 0.086f, 0.095f},
                      {0.70f, -0.22f, 0.088f, 0.082f}, {0.72f, -0.23f, 0.01f, 0.01f}}
           : kind.isIron  // a saddle between brow and nose, a square lip
               ? Cuts{{-0.06f, 0.03f, 0.01f, 0.01f},   {0.00f, 0.04f, 0.15f, 0.16f},    {0.10f, 0.04f, 0.205f, 0.205f},
                      {0.24f, 0.00f, 0.200f, 0.195f},  {0.38f, -0.07f, 0.160f, 0.160f}, {0.52f, -0.10f, 0.152f, 0.160f},
                      {0.66f, -0.14f, 0.158f, 0.158f}, {0.76f, -0.19f, 0.130f, 0.118f}, {0.81f, -0.21f, 0.075f, 0.065f},
                      {0.82f, -0.21f, 0.01f, 0.01f}}
               : Cuts{{-0.04f, 0.04f, 0.01f, 0.01f},           {0.02f, 0.04f, 0.13f, 0.14f},
                      {0.12f, 0.04f, 0.195f * broad, 0.195f},  {0.26f, 0.00f, 0.188f * broad, 0.195f},
                      {0.39f, -0.07f, 0.145f * broad, 0.165f}, {0.50f, -0.13f, 0.146f * broad, 0.142f},
                      {0.58f, -0.17f, 0.138f, 0.115f},         {0.62f, -0.18f, 0.01f, 0.01f}};
}

// The hinge lies near the hind legs, so a pitch chiefly raises or sinks the front. Drawing back
// pulls the body 0.20 back and bows it; the blow throws it 0.50 ahead and lifts it. Twice the
// phase gives two bobs per stride; at rest one breath fits the loop, as the phase then ends at pi.
Tilt charging(const Moment& now) {
    const float bob = now.moves ? 0.04f * std::sin(2 * now.phase) : 0.014f * std::sin(now.phase);
    return {{0, 0.75f, -0.50f},
            {0, bob - 0.08f * now.drawn, -0.20f * now.drawn + 0.50f * now.hit},
            0.16f * now.drawn - 0.20f * now.hit - 0.12f * now.hurt};
}

Brute::Brute(const Skin& skin, const Moment& now)
    : Kind(skin.form),
      skin_(skin),
      now_(now),
      fur_(skin),
      hide_(skin.hide),
      edge_(skin.edge),
      dark_(fur_.dark),
      gait_(now.moves ? 1.f : 0.f),
      flicker_(now.phase / ((now.moves ? 2 : 1) * pi)),
      high_(isBoar ? 0.80f : 1),
      broad_(isIron ? 1.12f : 1),
      body_(charging(now)),
      neck_(body_.at({0, isBoar ? 0.88f : 1.06f, 0.62f})),
      skull_{neck_,
             {0, -0.20f * now.drawn, 0},
             body_.pitch + 0.50f * now.drawn - (isBoar ? 0.46f : 0.30f) * now.hit + 0.03f * std::sin(now.phase)},
      face_(faceOf(*this, broad_)),
      slight_(skin.close) {}

Sculpture Brute::sculpted() {
    trunk();
    head();
    snout();
    if (!isIron && !isBoar && !isOx) dewlapAndCurls();
    // The comma binds weaker than `?:`, so `horns` runs for both kinds and not just after `eye`.
    // For an iron one it does nothing; `armour` gives that its horns.
    for (const float side : {-1.f, 1.f}) isIron ? look(side) : eye(side), horns(side);
    if (isIron) armour();
    if (isBoar || isBuffalo) mane();
    if (burns) fire();
    if (isOx) longHair();
    for (const float side : {-1.f, 1.f})
        for (const bool fore : {true, false}) leg(side, fore);
    tail();
    // Has to come before the fall, or what is in `slight_` would stay upright while the rest tips
    // over.
    s_.add(slight_);
    // Tips it sideways by up to 1.42 radians, about 81 degrees, around a line on the ground beside
    // its feet.
    if (now_.fallen > 0)
        s_.turn({0, 0, 1}, 1.42f * now_.fallen, {0.30f, 0, 0}), s_.shift({-0.2f * now_.fallen, 0.02f, 0});
    // A member is not moved by itself on return, so it is said outright; after this the `Brute` is
    // used up.
    return std::move(s_);
}

void Brute::along(const Tilt& where, const Cuts& cuts, const Surface& surface, Vec from) {
    std::vector<Ring> rings;
    for (const auto& [z, y, wide, high] : cuts)
        rings.push_back({where.at(from + Vec{0, y, z}), {wide, 0, 0}, where.way({0, high, 0})});
    s_.tube(rounder(rings, 5), surface, 28, [](float u, float v) { return 0.985f + 0.03f * mottle(u * 9, v * 11, 3); });
}

/// A forged plate over what `cuts` tell, from one angle to another, 0 being the back; `off` its skin.
void Brute::plate(const Tilt& where, Vec base, const Cuts& cuts, float from, float to, float rear, float front,
                  float off) {
    const auto at = [=](float angle, float z, float out) {
        // Finds the two cuts around z; beyond either end the clamp holds the outermost one. In
        // `kOx` z = 0.5 lies halfway between 0.38 and 0.62: wide 0.335, high 0.46, y 1.045, so the
        // back, at angle 0, is at 1.505 plus `out`.
        size_t i = 1;
        while (i + 1 < cuts.size() && cuts[i].z < z) ++i;
        const float t = std::clamp((z - cuts[i - 1].z) / (cuts[i].z - cuts[i - 1].z), 0.f, 1.f);
        const auto between = [&](float Cut::*what) { return std::lerp(cuts[i - 1].*what, cuts[i].*what, t); };
        return where.at(base + Vec{std::sin(angle) * (between(&Cut::wide) + out),
                                   between(&Cut::y) + std::cos(angle) * (between(&Cut::high) + out), z});
    };
    s_.shell(
        12, 32,
        [=](float u, float v) {
            // One sheet makes both faces: u up to 0.5 runs over the outside, then t turns round
            // and comes back 0.07 below the hide, where the inner face is out of sight. u = 0.25
            // and u = 0.75 meet the same t = 0.5.
            const bool inner = u > 0.5f;
            // `bulge` is 0 on the border and rises steeply, so the plate touches the hide at its
            // edges and stands off by `off` within.
            const float t = inner ? 2 - 2 * u : 2 * u,
                        bulge = std::pow(std::max(0.f, std::sin(pi * t) * std::sin(pi * v)), 0.35f),
                        round = 0.16f * (front - rear) * std::pow(std::abs(2 * t - 1), 3.f);  // its corners
            return at(std::lerp(from, to, t), std::lerp(rear + round, front - round, v), inner ? -0.07f : off * bulge);
        },
        [hide = hide_, edge = edge_](float u, float v) {
            // `near` is the way to the closest border, 0 to 0.5. Rim, groove and studs are
            // measured from it, so they follow the outline of whatever plate is drawn.
            const float t = u > 0.5f ? 2 - 2 * u : 2 * u, near = std::min(std::min(t, 1 - t), std::min(v, 1 - v)),
                        rim = softly(0.11f, 0.08f, near), scratch = mottle(t * 40, v * 9, 8),
                        groove = softly(0.025f, 0.008f, std::abs(near - 0.19f));
            const bool stud = std::hypot(std::fmod(t * 6, 1.f) - 0.5f, (near - 0.055f) * 9) < 0.22f;
            return Finish{
                mixed(hide * (0.82f + 0.36f * scratch), edge * (stud ? 1.25f : 0.85f), rim) * (1 - 0.5f * groove),
                0.72f, 0, 0.016f * rim + (stud ? 0.012f : 0.f)};
        });
}

void Brute::horn(const std::vector<Vec>& points, const std::vector<float>& radii) {
    std::vector<Vec> placed;
    for (const Vec& p : points) placed.push_back(inHead(p.x, p.y, p.z));
    slight_.limb(placed, radii, [fur = fur_](float u, float v) { return fur.horn(u, v); });
}

void Brute::trunk() {
    if (isBoar)
        along(body_,
              {{-0.82f, 0.76f, 0.01f, 0.01f},
               {-0.76f, 0.76f, 0.16f, 0.18f},
               {-0.55f, 0.76f, 0.27f, 0.30f},
               {-0.20f, 0.76f, 0.31f, 0.34f},
               {0.15f, 0.82f, 0.34f, 0.42f},
               {0.42f, 0.86f, 0.31f, 0.42f},
               {0.66f, 0.84f, 0.23f, 0.32f},
               {0.80f, 0.80f, 0.15f, 0.22f},
               {0.84f, 0.80f, 0.01f, 0.01f}},
              fur_);
    else along(body_, kOx, fur_);
    // Reaches from inside the trunk over the neck into the skull. Its first and last points move
    // with different parts, so the joint stays covered while the head nods.
    slight_.limb({body_.at({0, isBoar ? 0.84f : 1.00f, 0.44f}), neck_, inHead(0, 0.02f, 0.20f)},
                 isBoar ? std::vector{0.22f, 0.21f, 0.15f} : std::vector{0.31f, 0.27f, 0.17f}, fur_);
}

void Brute::head() {
    const Surface bare = [fur = fur_](float u, float v) {
        // u = -0.1 gives top = -0.59, well below the 0.80 where snow begins; the other kinds keep
        // their own u.
        Finish f = fur(fur.isOx ? -0.1f : u, v);  // no snow stays on a face
        f.colour = fur.isBoar ? mixed(f.colour, fur.dark * 0.8f, softly(0.45f, 0.80f, v))
                              : mixed(f.colour, mixed(fur.hide, {0.86f, 0.80f, 0.72f}, 0.62f),
                                      softly(0.64f, 0.74f, v));  // a pale muzzle
        return f;
    };
    along(skull_, face_, isIron ? Surface(fur_) : bare, neck_);
}

void Brute::snout() {
    const Colour snout =
        isBoar ? mixed(hide_, {0.80f, 0.52f, 0.46f}, burns ? 0.2f : 0.6f) : Colour{0.17f, 0.13f, 0.14f};
    if (isBoar)
        s_.ball(inHead(0, -0.222f, 0.715f), {0.094f, 0, 0}, skull_.way({0, 0.088f, 0.02f}), skull_.way({0, 0, 0.030f}),
                plain(snout, 0.5f));
    else if (!isIron) {  // broad and wet, over a chin
        s_.ball(inHead(0, -0.118f, 0.572f), {0.136f, 0, 0}, skull_.way({0, 0.066f, -0.03f}), skull_.way({0, 0, 0.066f}),
                plain(snout, 0.9f));
        s_.ball(inHead(0, -0.262f, 0.500f), {0.095f, 0, 0}, skull_.way({0, 0.045f, 0}), skull_.way({0, 0, 0.095f}),
                plain(mixed(hide_, {0.86f, 0.80f, 0.72f}, 0.45f), 0.2f));
    }
}

/// Loose skin below the throat, curls between the horns.
void Brute::dewlapAndCurls() {
    // The upper end hangs on the head and the others on the body, so the skin stretches and swings
    // as the head nods.
    slight_.leaf({inHead(0, -0.16f, 0.22f), body_.at({0, 0.74f, 0.74f}), body_.at({0, 0.56f, 0.50f})},
                 {0.06f, 0.15f, 0.05f}, {1, 0, 0}, fur_, 0.05f);
    for (int i = 0; i < 40; ++i) {
        const Vec root =
            inHead(0.19f * (chance(i, 1) - 0.5f), 0.215f - 0.02f * float(i % 4), 0.10f + 0.035f * float(i % 4));
        // Middle and tip share `chance(i, 2)`, so a curl bends to one side along its whole length.
        slight_.leaf({root, root + skull_.way({0.2f * (chance(i, 2) - 0.5f), 0.03f, 0.05f}),
                      root + skull_.way({0.3f * (chance(i, 2) - 0.5f), -0.01f, 0.10f})},
                     {0.016f, 0.018f, 0.003f}, {0, 1, 0.5f},
                     plain(mixed(dark_, hide_, 0.55f) * (0.7f + 0.6f * chance(i, 3))), 0.014f);
    }
}

void Brute::eye(float side) {
    const float face = isBoar ? 0.150f : 0.168f * broad_;
    s_.ball(inHead(side * face, 0.07f, 0.27f), {0.030f, 0.026f, 0.036f}, plain(skin_.light, 0.6f, 1.5f));
    s_.ball(inHead(side * (face + 0.024f), 0.082f, 0.285f), {0.009f, 0.009f, 0.009f}, plain({1, 1, 1}, 0.5f));
    slight_.limb({inHead(side * (face - 0.04f), 0.155f, 0.22f), inHead(side * (face + 0.025f), 0.105f, 0.34f)},
                 {0.036f, 0.020f}, plain(dark_, 0.2f));  // a frown
    s_.ball(isBoar ? inHead(side * 0.036f, -0.215f, 0.742f) : inHead(side * 0.080f, -0.118f, 0.622f),
            {0.030f, 0.024f, 0.02f}, plain({0.04f, 0.02f, 0.02f}));
    slight_.leaf(
        {inHead(side * 0.15f, 0.08f, 0.08f), inHead(side * 0.28f, 0.08f, 0.02f), inHead(side * 0.38f, 0.02f, -0.02f)},
        {0.035f, 0.075f, 0.006f}, skull_.way({0, 0.4f, 1}), plain(mixed(dark_, hide_, 0.7f), 0.05f), 0.012f);
}

/// A rhinoceros looks small-eyed out of deep folds, with ears like rolled leaves.
void Brute::look(float side) {
    const auto at = [&](float x, float y, float z) { return inHead(side * x, y, z); };
    const Surface skin = fur_, fold = [fur = fur_](float u, float v) {
        // Fixed at the back's u, or the underside of so thin a fold would come out dark like a
        // belly.
        Finish f = fur(0.25f, v);
        f.colour = f.colour * (0.80f + 0.15f * mottle(u * 9, v * 12, 6));
        return f;
    };
    const Vec eye = at(0.172f, 0.062f, 0.335f);
    // Socket, eye, pupil and gleam sit one upon the other, pushed out by 0.022, 0.049 and 0.054;
    // without these steps the larger ball would swallow the smaller.
    s_.ball(eye, {0.042f, 0.046f, 0.056f}, plain({0.16f, 0.12f, 0.10f}, 0.3f));  // its socket
    s_.ball(eye + skull_.way({side * 0.022f, 0.004f, 0.014f}), {0.038f, 0.037f, 0.042f},
            plain(skin_.light, 0.85f, 0.55f));
    s_.ball(eye + skull_.way({side * 0.049f, 0.006f, 0.030f}), {0.013f, 0.021f, 0.017f},
            plain({0.03f, 0.01f, 0.01f}, 0.9f));
    s_.ball(eye + skull_.way({side * 0.054f, 0.020f, 0.034f}), {0.008f, 0.008f, 0.008f}, plain({1, 1, 1}, 0.5f, 0.6f));
    slight_.limb({at(0.150f, 0.105f, 0.430f), at(0.195f, 0.118f, 0.370f), at(0.222f, 0.108f, 0.300f),
                  at(0.205f, 0.065f, 0.240f)},
                 {0.016f, 0.030f, 0.030f, 0.012f}, fold);  // a heavy lid
    slight_.limb({at(0.168f, 0.020f, 0.410f), at(0.205f, 0.004f, 0.345f), at(0.210f, 0.025f, 0.265f)},
                 {0.010f, 0.018f, 0.010f}, fold);
    slight_.limb({at(0.165f, -0.030f, 0.410f), at(0.202f, -0.050f, 0.330f), at(0.210f, -0.020f, 0.220f)},
                 {0.008f, 0.016f, 0.010f}, fold);
    // nostrils, the mouth and the lip over it
    s_.ball(at(0.122f, -0.160f, 0.745f), skull_.way({0.020f, 0, side * -0.024f}), skull_.way({0, 0.030f, 0.012f}),
            skull_.way({side * 0.01f, 0, 0.030f}), plain({0.06f, 0.04f, 0.04f}, 0.3f));
    slight_.limb({at(0.125f, -0.122f, 0.775f), at(0.150f, -0.118f, 0.735f), at(0.156f, -0.150f, 0.690f)},
                 {0.010f, 0.020f, 0.012f}, fold);
    slight_.limb({at(0.000f, -0.262f, 0.805f), at(0.085f, -0.258f, 0.775f), at(0.138f, -0.245f, 0.690f),
                  at(0.152f, -0.205f, 0.560f)},
                 {0.016f, 0.017f, 0.015f, 0.006f}, plain({0.10f, 0.06f, 0.06f}, 0.3f));
    // ears stand up and listen ahead
    const Vec root = at(0.135f, 0.170f, 0.06f), tip = at(0.225f, 0.420f, 0.03f);
    slight_.leaf({root, mix(root, tip, 0.30f), mix(root, tip, 0.66f), tip}, {0.034f, 0.072f, 0.060f, 0.006f},
                 skull_.way({side * 0.35f, 0.1f, 1}), skin, 0.034f);
    // Brings the dark inner leaf ahead of the ear itself, or it would be hidden in it.
    const Vec into = skull_.way({side * 0.012f, 0.004f, 0.032f});
    slight_.leaf({mix(root, tip, 0.12f) + into, mix(root, tip, 0.42f) + into, mix(root, tip, 0.86f) + into * 0.6f},
                 {0.016f, 0.042f, 0.004f}, skull_.way({side * 0.35f, 0.1f, 1}), plain({0.30f, 0.21f, 0.19f}, 0.1f),
                 0.008f);
}

void Brute::horns(float side) {
    // An iron one passes through without a branch: its horns stand on the midline, and this runs
    // once for each side. `blaze` counts as a bull here, `ember` as a boar.
    if (isBoar) {
        horn({{side * 0.08f, -0.24f, 0.52f},
              {side * 0.20f, -0.25f, 0.62f},
              {side * 0.25f, -0.10f, 0.68f},
              {side * 0.21f, 0.06f, 0.62f}},
             {0.042f, 0.040f, 0.028f, 0.003f});
    } else if (isOx) {  // a helmet of horn, whose ends bend down and up again
        horn({{side * 0.01f, 0.20f, 0.16f},
              {side * 0.20f, 0.15f, 0.16f},
              {side * 0.31f, -0.06f, 0.20f},
              {side * 0.36f, -0.13f, 0.34f},
              {side * 0.40f, 0.02f, 0.46f}},
             {0.105f, 0.092f, 0.066f, 0.046f, 0.004f});
    } else if (isBull) {
        horn({{side * 0.08f, 0.17f, 0.14f},
              {side * 0.36f, 0.16f, 0.12f},
              {side * 0.64f, 0.24f, 0.22f},
              {side * 0.74f, 0.50f, 0.42f},
              {side * 0.62f, 0.82f, 0.54f}},
             {0.098f, 0.092f, 0.074f, 0.046f, 0.004f});
    } else if (!isIron)  // horns that sweep out and back like a crescent moon
        horn({{side * 0.06f, 0.18f, 0.14f},
              {side * 0.32f, 0.20f, 0.06f},
              {side * 0.62f, 0.20f, -0.04f},
              {side * 0.78f, 0.42f, -0.06f},
              {side * 0.66f, 0.70f, 0.04f}},
             {0.098f, 0.092f, 0.074f, 0.048f, 0.005f});
}

/// A rhinoceros in war armour, with fire in its gems.
void Brute::armour() {
    horn({{0, -0.04f, 0.62f}, {0, 0.10f, 0.72f}, {0, 0.36f, 0.84f}, {0, 0.72f, 0.80f}},
         {0.128f, 0.098f, 0.060f, 0.004f});
    horn({{0, 0.02f, 0.44f}, {0, 0.15f, 0.48f}, {0, 0.34f, 0.48f}}, {0.098f, 0.064f, 0.004f});
    // With `neck_` as base the plate gets the same frame as `inHead` and nods with the skull.
    plate(skull_, neck_, face_, -0.80f, 0.80f, 0.05f, 0.34f, 0.040f);  // it leaves his eyes free
    for (const float side : {-1.f, 1.f}) {
        plate(body_, {}, kOx, side * 0.10f, side * 2.05f, 0.12f, 0.70f, 0.085f);
        // They begin at 0.16, 0.68 and 1.20 radians and end at 0.86, 1.38 and 1.90, so neighbours
        // overlap by 0.18. The upper one also stands off further, 0.075 against 0.059 and 0.043,
        // and therefore covers the next.
        for (int i = 0; i < 3; ++i)  // one hangs over the next
            plate(body_, {}, kOx, side * (0.16f + 0.52f * float(i)), side * (0.86f + 0.52f * float(i)), -0.36f, 0.16f,
                  0.075f - 0.016f * float(i));
        plate(body_, {}, kOx, side * 0.10f, side * 1.75f, -0.84f, -0.30f, 0.080f);
        if (!isKing) continue;
        const Vec gem = body_.at({side * 0.455f, 1.12f, 0.42f});
        s_.ball(gem, {0.045f, 0.095f, 0.095f}, plain(edge_, 0.8f));
        s_.ball(gem + Vec{side * 0.022f, 0.005f, 0}, {0.040f, 0.066f, 0.066f}, plain(skin_.light, 0.8f, 0.5f));
    }
    for (int i = 0; isKing && i < 6; ++i) {  // blades of iron along its back
        const float z = 0.56f - 0.235f * float(i), y = 1.50f - 0.030f * float(i * i), high = 0.26f - 0.020f * float(i);
        slight_.leaf(
            {body_.at({0, y - 0.12f, z + 0.05f}), body_.at({0, y + 0.4f * high, z - 0.02f}),
             body_.at({0, y + high, z - 0.16f})},
            {0.10f, 0.085f, 0.004f}, {1, 0, 0},
            [hide = hide_, edge = edge_](float, float v) {
                return Finish{mixed(hide, edge, softly(0.45f, 1, v)), 0.75f};
            },
            0.035f);
    }
}

/// It stands up along neck and back.
void Brute::mane() {
    for (int i = 0; i < (isBoar ? 46 : 26); ++i) {
        const float t = float(i) / (isBoar ? 46.f : 26.f), z = 0.68f - 0.95f * t, x = 0.09f * (chance(i, 1) - 0.5f),
                    long_ = (isBoar ? 0.20f : 0.11f) * (0.8f + 0.5f * chance(i, 2)) * (1 - 0.5f * t);
        // The roots follow the hump: highest at z = 0.32, and 0.10 lower half a unit before or
        // behind it.
        const Vec root = body_.at({x, (isBoar ? 1.18f : 1.46f) - 0.10f * std::pow(std::abs(z - 0.32f) * 2, 2.f), z});
        slight_.leaf({root, root + Vec{x, 0.8f * long_, -0.3f * long_}, root + Vec{2.5f * x, long_, -0.9f * long_}},
                     {0.026f, 0.024f, 0.002f}, {1, 0, 0.3f}, plain(dark_ * (0.7f + 0.7f * chance(i, 3))), 0.01f);
    }
}

void Brute::fire() {
    for (int i = 0; i < 34; ++i) {
        // `chance` shifts a flame within its own 34th of the back, so they look strewn but leave
        // no long gap.
        const float t = (float(i) + chance(i, 5)) / 34, z = 0.62f - 1.15f * t;
        s_.burn(Tongue::of(
            body_.at({0.14f * (chance(i, 1) - 0.5f), (isBull ? 1.42f : 1.12f) - 0.16f * std::abs(z - 0.2f), z}),
            Vec{0.12f * (chance(i, 2) - 0.5f), 0.30f + 0.20f * chance(i, 3), -0.22f}, 0.065f, flicker_, chance(i, 4)));
    }
}

/// It hangs from its flanks almost to the ground.
void Brute::longHair() {
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i < 34; ++i) {
            // Strands alternate between the sides, and odd rows start half a step further back, so
            // they cover the gaps of the row above: the first are at z = 0.66 and z = 0.618.
            // `round` draws the hair in towards chest and rump like an ellipse; its floor of 0.05
            // keeps the square root real.
            const float side = i % 2 ? 1.f : -1.f, z = 0.66f - 1.44f * (float(i / 2) + 0.5f * float(row % 2)) / 17,
                        round = std::sqrt(std::max(0.05f, 1 - std::pow((z + 0.10f) / 0.86f, 2.f))),
                        luck = chance(i, row), out = (0.36f + 0.025f * float(row)) * round,
                        y = 1.08f - 0.13f * float(row), long_ = 0.24f + 0.12f * luck;
            slight_.leaf({body_.at({side * out, y, z}), body_.at({side * (out + 0.06f), y - 0.5f * long_, z - 0.02f}),
                          body_.at({side * (out + 0.02f), y - long_, z - 0.05f})},
                         {0.050f, 0.062f, 0.006f}, {side, 0.2f, 0},
                         plain(mixed(dark_, hide_, 0.35f + 0.75f * luck) * (1.12f - 0.06f * float(row)), 0.1f), 0.018f);
        }
}

void Brute::leg(float side, bool fore) {
    // Left fore and right hind share a phase and the other pair is half a stride off, so it trots.
    // The hoof goes as the sine and lifts as the cosine: it is in the air just while it moves
    // ahead, and on the ground while it moves back.
    const float phase = now_.phase + (fore == (side > 0) ? 0 : pi), z = fore ? 0.40f : -0.58f,
                lift = gait_ * std::max(0.f, std::cos(phase)),
                paw = fore && side > 0 ? now_.drawn : 0.f;  // it paws the ground
    // The root follows the body, the hoof does not: the legs stretch as the body charges, and the
    // blow carries the hooves part of the way, 0.34 before and 0.12 behind against 0.50 for the
    // body.
    const Vec root = body_.at({side * 0.21f, 0.86f * high_, z}),
              hoof{side * 0.23f, 0.05f + 0.13f * lift + 0.22f * paw,
                   z + 0.26f * gait_ * std::sin(phase) - 0.20f * paw + (fore ? 0.34f : 0.12f) * now_.hit},
              knee = mix(root, hoof, 0.52f) + Vec{side * 0.02f, 0.02f, fore ? 0.05f + 0.10f * (lift + paw) : -0.10f};
    if (isIron) return pillar(root, knee, hoof, fore);
    slight_.limb({root + Vec{-side * 0.02f, 0.08f, 0}, mix(root, knee, 0.45f), knee},
                 {0.20f * high_, 0.155f * high_, 0.105f}, fur_);
    slight_.limb({knee, mix(knee, hoof, 0.5f), hoof}, {0.106f, 0.076f, 0.092f}, [fur = fur_](float u, float v) {
        Finish f = fur(u, 0.5f + 0.2f * v);
        f.colour = mixed(f.colour, fur.dark * 0.7f, softly(0.05f, 0.75f, v));
        return f;
    });
    s_.ball(hoof + Vec{0, -0.005f, 0.03f}, {0.102f, 0.065f, 0.122f}, plain({0.10f, 0.08f, 0.08f}, 0.5f));
    for (int i = 0; isBlaze && i < 5; ++i)  // it treads on fire
        s_.burn(Tongue::of(hoof + Vec{0.09f * (chance(i, 6) - 0.5f), 0.02f, 0.12f * (chance(i, 7) - 0.5f)},
                           Vec{side * 0.10f * chance(i, 8), 0.24f, -0.16f}, 0.05f, flicker_, chance(i, 9)));
}

/// What bears iron: heavy thighs, skin that lies in folds over knee and ankle, three broad nails.
void Brute::pillar(Vec root, Vec knee, Vec foot, bool fore) {
    const Vec up{0, 1, 0};
    // A factor for the radius: creases 7.5 percent deep, spaced as if `count` of them filled the
    // leg, between `from` and `to`. The sine of u makes them wander up and down, so they do not
    // look like rings.
    const auto folded = [](float u, float v, float from, float to, float count) {
        return 1 - 0.075f * softly(from, from + 0.1f, v) * softly(to, to - 0.06f, v) *
                       softly(0.55f, 1, std::cos(2 * pi * (count * v + 0.10f * std::sin(2 * pi * u))));
    };
    const Vec within{-0.22f * root.x, 0, 0};  // its thigh begins below the iron
    const std::vector<Vec> points{root + up * 0.16f + within,
                                  root + up * 0.10f + within,
                                  mix(root, knee, 0.35f) + within * 0.4f,
                                  mix(root, knee, 0.78f),
                                  knee,
                                  mix(knee, foot, 0.45f),
                                  mix(knee, foot, 0.80f),
                                  foot - up * 0.01f};
    // One for each of the eight points above; the loop reads both by the same index.
    const std::vector<float> wide{0.01f, 0.150f, fore ? 0.178f : 0.200f, 0.145f, 0.138f, 0.112f, 0.122f, 0.130f};
    std::vector<Ring> rings;
    for (size_t i = 0; i < points.size(); ++i)
        rings.push_back({points[i], {wide[i], 0, 0}, {0, 0, wide[i] * (i < 4 ? 1.25f : 1.04f)}});
    s_.tube(rounder(rings, 8), fur_, 28, [=](float u, float v) {
        return folded(u, v, 0.42f, 0.97f, 11) * (0.985f + 0.03f * mottle(u * 9, v * 12, 3));
    });
    s_.ball(foot + Vec{0, -0.012f, 0.02f}, {0.142f, 0.055f, 0.150f}, plain({0.24f, 0.20f, 0.18f}, 0.15f));
    for (int i = -1; i <= 1; ++i) {
        const float a = 0.78f * float(i);
        const Vec out{std::sin(a), 0, std::cos(a)}, across{std::cos(a), 0, -std::sin(a)};
        s_.ball(foot + out * 0.118f + Vec{0, -0.004f, 0.012f}, across * (i ? 0.042f : 0.052f),
                up * 0.052f + out * -0.018f, out * 0.036f, [](float u, float v) {
                    return Finish{Colour{0.60f, 0.52f, 0.41f} * (0.68f + 0.4f * mottle(u * 18, v * 8, 4)), 0.4f};
                });
    }
    // a greave before the knee, held by a strap
    const float far = fore ? 0.150f : 0.146f;
    // `shin` points down, so the minus below makes v = 0 the upper edge, 0.13 above `mid`, and v =
    // 1 the lower one. `point` draws both out to a peak by 0.05 in the middle.
    const Vec shin = (foot - knee).unit(), mid = knee + shin * 0.015f;
    s_.shell(
        12, 24,
        [=](float u, float v) {
            // Folded like the sheet in `plate`, with the inner face inside the leg. It reaches
            // 1.25 radians to either side of the front and leaves the calf open.
            const bool inner = u > 0.5f;
            const float t = inner ? 2 - 2 * u : 2 * u, a = 1.25f * (2 * t - 1),
                        point = 0.05f * (1 - std::abs(2 * t - 1)),
                        bulge = std::pow(std::max(0.f, std::sin(pi * t) * std::sin(pi * v)), 0.4f),
                        r = inner ? far - 0.05f : far + 0.035f * bulge;
            return mid + Vec{std::sin(a) * r, 0, std::cos(a) * r} - shin * std::lerp(-0.13f - point, 0.12f + point, v);
        },
        [hide = hide_, edge = edge_](float u, float v) {
            const float t = u > 0.5f ? 2 - 2 * u : 2 * u, near = std::min(std::min(t, 1 - t), std::min(v, 1 - v)),
                        rim = softly(0.13f, 0.09f, near),
                        boss = softly(0.17f, 0.13f, std::hypot((t - 0.5f) * 1.3f, v - 0.5f));
            return Finish{mixed(hide * (0.8f + 0.4f * mottle(t * 30, v * 9, 8)), edge * 0.9f, std::max(rim, boss)),
                          0.72f, 0, 0.014f * std::max(rim, boss)};
        });
}

void Brute::tail() {
    // Twice the phase makes whole swings in a loop, even at rest, where the phase stops at pi; so
    // the tail ends where it began.
    const float wag = 0.10f * std::sin(now_.phase * 2);
    const Vec root = body_.at({0, isBoar ? 0.92f : 1.14f, -0.80f}),
              tip = root + Vec{wag, -0.48f * high_, -0.16f - 0.2f * now_.hit};
    slight_.limb({root, mix(root, tip, 0.4f) + Vec{0, 0.03f, -0.08f}, tip}, {0.034f, 0.024f, 0.018f},
                 plain(mixed(dark_, hide_, 0.6f)));
    s_.ball(tip, {0.045f, 0.095f, 0.045f}, plain(dark_ * 0.7f));
}

}  // namespace

// `Brute` keeps references to both arguments; it is gone before they are, and the sculpture has
// been moved out of it by then.
Sculpture brute(const Skin& skin, const Moment& now) { return Brute(skin, now).sculpted(); }

}  // namespace art::beasts
