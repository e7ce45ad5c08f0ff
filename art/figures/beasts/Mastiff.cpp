/*
 * Builds one dog-like beast for a single moment, as a dog or, when the skin's form is "nian", as a
 * horned beast with fire. The constructor turns the moment into a body tilt, a nape, a skull tilt
 * and a gape, and the part methods place their shapes through at, inHead and inJaw so that these
 * move together. Fur comes from furry, which walks along rings and hands its tufts to lock. The
 * order in sculpted matters: the head is enlarged before other parts exist, and the fall comes
 * last so that it turns the whole beast.
 */
#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {
namespace {

// The legs hang from these: spread to either side of the middle, hip above the ground at y 0, and
// fore or hind along z, where plus is towards the head.
constexpr float hip = 0.67f, hind = -0.42f, fore = 0.34f, spread = 0.165f;
const Colour black{0.07f, 0.05f, 0.05f}, ivory{0.97f, 0.92f, 0.78f}, iron{0.34f, 0.31f, 0.28f};

/// Cross-sections along z: where, how high, half as wide and half as high.
using Cuts = std::vector<std::array<float, 4>>;

/// How fur lies on a body, from its first ring to the last: so many rows of locks, each so long and broad, that stand
/// off or lie flat.
struct Coat {
    // A coat tries rows times around places, so the trunk's 24 by 36 gives 864 locks. Places below
    // least are dropped, not moved elsewhere, so raising it thins the coat.
    int rows, around;
    float length, width, stands;
    float from = 0, to = 1;  // along the body
    float least = -2;        // none grow lower down around it: -1 is the belly, 1 the back
};

Surface shortFur(Colour colour) {
    return [=](float u, float v) { return Finish{colour * (0.50f + 0.5f * mottle(u * 40, v * 9, 3)), 0.12f}; };
}

/// A round body through the points.
std::vector<Ring> sleeve(const std::vector<Vec>& points, const std::vector<float>& radii) {
    std::vector<Ring> rings;
    for (size_t i = 0; i < points.size(); ++i) {
        // The direction at a point comes from its two neighbours, and at either end from the one
        // there is. Taking that direction's share out of the x axis leaves a sideways radius
        // square to the path. A path must therefore not run along x, nor may neighbouring points
        // coincide, or there is nothing left to make a unit of.
        const Vec along = (points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]).unit(),
                  x = (Vec{1, 0, 0} - along * along.x).unit();
        // The second radius depends on which way the path runs: up for one that runs backwards
        // like the ruff, and to the rear for one that runs down like a leg. The dyes passed to
        // furry rely on this.
        rings.push_back({points[i], x * radii[i], x.cross(along) * radii[i]});
    }
    return rounder(rings, 4);
}

/// A war dog of the mountains: a heavy head in a ruff as large as a lion's. The "nian", the beast of the new year, is
/// built like it, with one horn, round eyes below curled brows, and fire in its mane.
class Mastiff {
public:
    Mastiff(const Skin& skin, const Moment& now);
    Sculpture sculpted();

private:
    /// Colours of fur by how high it grows around a body, from -1 to 1, and how far along.
    using Dye = std::function<Colour(float top, float along)>;

    Vec at(float x, float y, float z) const;
    Vec inHead(float x, float y, float z) const { return skull_.at({x, y, z}); }
    Vec inJaw(float x, float y, float z) const;
    void lock(Vec root, Vec way, Vec out, float length, float width, Colour colour, int id);
    void furry(const std::vector<Ring>& rings, const Coat& coat, const Dye& dye);

    void trunk();
    void ruff();
    void collar();
    void fire();
    void horn();
    void roundEye(float side);
    void head();
    void muzzle();
    void jaw();
    void eye(float side);
    void lips(float side);
    void teeth(float side);
    void ear(float side);
    void leg(float side, bool isFore);
    void paw(Vec foot, float size);
    void tail();

    const Skin& skin_;
    const Moment& now_;
    const bool isNian_;
    const Colour hide_, rust_;
    // Members are set in the order they are declared here, and the later ones read the earlier:
    // stretch_ needs gallop_, body_ needs gallop_, and nape_ and skull_ call at, which needs
    // stretch_, gallop_ and body_. Moving a line up would read values that are not set yet.
    const float gallop_, stretch_;
    const Tilt body_;
    const Vec nape_;
    // Its pivot is the origin, so its step is where the skull's own origin lands. sculpted uses
    // that point as the centre when it enlarges the head.
    const Tilt skull_;
    const float gape_;  // how far its jaws are open
    Sculpture s_, slight_;
};

Mastiff::Mastiff(const Skin& skin, const Moment& now)
    : skin_(skin),
      now_(now),
      isNian_(skin.form == "nian"),
      hide_(skin.hide),
      rust_(skin.edge),
      gallop_(now.runs ? 1.f : 0.f),
      stretch_(gallop_ * std::sin(now.phase)),
      body_{{0, hip, hind},
            {0,
             (now.moves ? 0.035f * std::sin(2 * now.phase) : 0.012f * std::sin(now.phase)) + 0.16f * now.hit -
                 0.10f * now.drawn,
             -0.22f * now.drawn + 0.52f * now.hit},
            0.26f * now.drawn - 0.62f * now.hit - 0.10f * now.hurt + 0.13f * gallop_ * std::cos(now.phase)},
      nape_(at(0, 0.92f, 0.34f)),
      skull_{{},
             at(0, 1.10f, 0.75f) + Vec{0, 0.012f * std::sin(now.phase + 1) - 0.06f * now.hit, 0.08f * now.hit},
             0.02f + 0.10f * now.drawn - 0.46f * now.hit},
      gape_((isNian_ ? 0.50f : 0.34f) + 0.75f * now.hit + 0.2f * now.fallen),
      slight_(skin.close) {}

/// It runs with its whole spine, which arches and stretches.
Vec Mastiff::at(float x, float y, float z) const {
    // At full stretch the arch is -0.11, so the middle of the back sinks by 0.11 while the body
    // grows 8% longer; at the opposite phase it rises by 0.05 and shortens. The factor falls to 0
    // near z 0.45 either way, so hips and shoulders move far less: at hind it is 0.12. Unless the
    // beast runs, both terms are 0 and just the tilt remains.
    const float arch = -0.08f * stretch_ - 0.03f * gallop_;
    return body_.at({x, y + arch * (1 - 5 * z * z), z * (1 + 0.08f * stretch_)});
}

// Here y counts from the hinge but z from the skull's origin, so (0, 0, 0.04) is the hinge itself
// and stays put at any gape. With a gape of 0.34, a point at z 0.325 lies 0.285 ahead of the hinge
// and drops by about 0.095.
Vec Mastiff::inJaw(float x, float y, float z) const {
    const Vec hinge{0, -0.075f, 0.04f}, p = hinge + turned({x, y, z - hinge.z}, {1, 0, 0}, gape_);
    return inHead(p.x, p.y, p.z);
}

// Both way and out should be units, since length scales them directly. The tip leans back towards
// the skin by 0.12 of the length and to one side by the curl, and the id picks tone, breadth and
// curl.
void Mastiff::lock(Vec root, Vec way, Vec out, float length, float width, Colour colour, int id) {
    const float tone = 0.72f + 0.5f * chance(id, 11), broad = width * (0.6f + 0.7f * chance(id, 12));
    const Vec curl = way.cross(out) * (0.5f * chance(id, 13) - 0.25f);
    slight_.leaf(
        {root, root + way * (0.55f * length), root + (way - out * 0.12f + curl) * length},
        {0.8f * broad, broad, 0.002f}, out,
        [=, tips = skin_.light, kindles = isNian_ && length > 0.15f](float u, float v) {
            // Only long locks of the nian glow. Lengths vary from 0.7 to 1.3 times the coat's, so
            // the short fur of its face, at most 0.104, stays dark, while its mane, at least 0.28,
            // kindles throughout. The ramp ends at 1.1, past the tip, so a tip stops short of the
            // full light colour.
            const float hair = mottle(u * 14 + float(id), v * 2, 3), hot = kindles ? softly(0.35f, 1.1f, v) : 0;
            return Finish{mixed(colour, tips, hot) * (tone * (0.52f + 0.60f * v + 0.34f * hair)), 0.12f, 0.25f * hot};
        },
        0.22f * broad);
}

void Mastiff::furry(const std::vector<Ring>& rings, const Coat& coat, const Dye& dye) {
    // The last place a lock may start is one ring before the end, because it reads the next ring
    // for its direction. So at least two rings are needed, and even along at exactly 1 stays
    // within the list.
    const int last = int(rings.size()) - 2;
    for (int id = 0; id < coat.rows * coat.around; ++id) {
        const int row = id / coat.around;
        // Chance moves a lock within its own row, so rows stay evenly filled. Around the body odd
        // rows start half a place further on, like bricks, which hides the seams between locks.
        const float along = std::lerp(coat.from, coat.to, (float(row) + chance(id, 2)) / float(coat.rows)),
                    a = 2 * pi * (float(id % coat.around) + 0.5f * float(row % 2) + 0.5f * chance(id, 1)) /
                        float(coat.around),
                    top = std::sin(a);
        // A sine is never below -1, so the default of -2 drops nothing. The ruff's -0.75 leaves a
        // bare strip of about 83 degrees under the throat.
        if (top < coat.least) continue;
        // The index is cut to a whole ring, so roots sit on rings and not between them; a path
        // with few rings would show its rows.
        const Ring &here = rings[size_t(along * float(last))], &next = rings[size_t(along * float(last)) + 1];
        // Fur flows from the first ring to the last, so the order of the rings decides which way
        // it lies. The pull downwards has its share along out removed: on a flank, where out is
        // level, the full 0.35 remains, and on top of the back it cancels to 0, so it does not
        // press locks into the skin.
        const Vec off = here.a * std::cos(a) + here.b * top, out = off.unit(),
                  flow = (next.middle - here.middle).unit(), down = Vec{0, -0.35f, 0} + out * (0.35f * out.y);
        // The root starts a little inside the skin, at 0.95 of the radius, so that no gap shows
        // beneath the lock.
        lock(here.middle + off * 0.95f, (flow + out * coat.stands + down).unit(), out,
             coat.length * (0.7f + 0.6f * chance(id, 3)), coat.width, dye(top, along), id);
    }
}

void Mastiff::trunk() {
    // Listed from chest to rump so that the fur lies backwards. The first and last cuts shrink to
    // 0.01 and close the ends.
    const Cuts cuts{{0.60f, 0.86f, 0.01f, 0.01f},    {0.52f, 0.85f, 0.20f, 0.25f},    {0.36f, 0.83f, 0.265f, 0.315f},
                    {0.15f, 0.82f, 0.250f, 0.280f},  {-0.12f, 0.83f, 0.205f, 0.210f}, {-0.40f, 0.82f, 0.210f, 0.205f},
                    {-0.56f, 0.81f, 0.150f, 0.150f}, {-0.60f, 0.81f, 0.01f, 0.01f}};
    std::vector<Ring> rings;
    for (const auto& [z, y, wide, high] : cuts) rings.push_back({at(0, y, z), {wide, 0, 0}, body_.way({0, high, 0})});
    rings = rounder(rings, 5);
    s_.tube(rings, plain(hide_ * 0.7f, 0.1f), 24);
    furry(rings, {24, 36, 0.19f, 0.019f, 0.32f, 0.05f, 0.97f},
          [&](float top, float) { return mixed(hide_ * 0.9f, hide_ * 1.2f, softly(-0.5f, 0.8f, top)); });
}

/// It frames the skull, and goes on behind the collar.
void Mastiff::ruff() {
    const Vec head = inHead(0, 0, -0.02f);
    const auto rings =
        sleeve({head, mix(nape_, head, 0.5f), nape_ - body_.way({0, 0.04f, 0.10f})}, {0.17f, 0.25f, 0.29f});
    // A dark tube under the fur hides the places where locks leave a gap.
    s_.tube(rings, plain(hide_ * 0.6f, 0.1f));
    furry(rings, {4, 44, 0.16f, 0.020f, 1.4f, 0, 0.20f, -0.75f},
          [&](float top, float) { return mixed(hide_ * 0.80f, mixed(hide_, rust_, 0.5f), softly(-0.1f, -0.6f, top)); });
    const Dye mane = [&](float top, float along) {
        return mixed(hide_ * (0.50f + 0.80f * along), mixed(hide_, rust_, 0.30f), softly(-0.3f, -0.8f, top));
    };
    const float longer = isNian_ ? 1.25f : 1;
    // The dog's fur stops at 0.20 and starts again at 0.42, which leaves room for the collar, set
    // at 0.36 of the way from skull to nape. The nian wears none, so its mane starts at 0.24
    // instead. Moving the collar means moving this gap.
    furry(rings, {5, 54, 0.33f * longer, 0.024f, 1.7f, isNian_ ? 0.24f : 0.42f, 0.60f}, mane);
    furry(rings, {11, 46, 0.32f * longer, 0.022f, 0.80f, 0.55f, 1}, mane);
}

/// A broad band of iron with spikes.
void Mastiff::collar() {
    // Skull and nape both lie at x 0, so ahead is square to the x axis and high comes out as a
    // unit. around then makes a true circle, with turn 0 at the top and 0.25 at the side.
    const Vec head = inHead(0, 0, 0), middle = mix(head, nape_, 0.36f) + Vec{0, -0.015f, 0},
              ahead = (head - nape_ + Vec{0, 0.06f, 0}).unit(), high = ahead.cross({1, 0, 0});
    const auto around = [=](float turn, float far) {
        return Vec{std::sin(2 * pi * turn) * far, 0, 0} + high * (std::cos(2 * pi * turn) * far);
    };
    s_.shell(
        40, 10,
        [=](float u, float v) {
            return middle + around(v, 0.285f + 0.020f * std::sin(2 * pi * u)) + ahead * (0.046f * std::cos(2 * pi * u));
        },
        [](float u, float v) {
            return Finish{iron * (0.7f + 0.5f * mottle(u * 12, v * 60, 4)), 0.72f};
        });
    // The half step puts the first spike 15 degrees from the top, so none stands straight up. A
    // spike begins at 0.295, inside the band's outer edge of 0.305, so its foot is hidden.
    for (int i = 0; i < 12; ++i) {
        const float turn = (float(i) + 0.5f) / 12;
        slight_.limb({middle + around(turn, 0.295f), middle + around(turn, 0.335f), middle + around(turn, 0.430f)},
                     {0.038f, 0.026f, 0.002f}, plain(iron * 1.3f, 0.75f));
    }
}

/// It runs along the spine, over the crown and out of the tail.
void Mastiff::fire() {
    // Flicker gains 1 for each 2 pi of phase while it moves and for each pi at rest.
    const float flicker = now_.phase / ((now_.moves ? 2 : 1) * pi);
    const auto burn = [&](Vec root, Vec way, float thick, int id) {
        s_.burn(Tongue::of(root, way * (0.75f + 0.5f * chance(id, 31)), thick, flicker, chance(id, 32)));
    };
    // One flame falls in each fifteenth of the back, so chance leaves no long bare stretch. The
    // three groups use ids 0 to 14, 70 to 81 and 40 to 59, which keeps them from sharing lengths
    // and flicker.
    for (int i = 0; i < 15; ++i) {
        const float t = (float(i) + chance(i, 33)) / 15;
        burn(at(0.16f * (chance(i, 34) - 0.5f), 1.04f + 0.10f * t, std::lerp(-0.52f, 0.16f, t)),
             {0.14f * (chance(i, 35) - 0.5f), 0.27f, -0.12f}, 0.040f, i);
    }
    // These sit around z -0.80 and between 1.20 and 1.32 high, where the nian's tail ends. They
    // don't read the tail's points, so both must be changed together.
    for (int i = 0; i < 12; ++i)
        burn(at(0.12f * (chance(i, 38) - 0.5f), 1.20f + 0.12f * chance(i, 39), -0.80f + 0.08f * (chance(i, 40) - 0.5f)),
             {0.12f * (chance(i, 41) - 0.5f), 0.30f, -0.06f}, 0.050f, i + 70);
    for (int i = 0; i < 20; ++i) {
        // The angle runs from -1.7 to 1.7 with 0 straight up, so the flames reach over the crown
        // and just past level on both sides.
        const float a = 3.4f * ((float(i) + chance(i, 36)) / 20 - 0.5f);
        burn(mix(nape_, inHead(0, 0, 0), chance(i, 37)) + Vec{0.42f * std::sin(a), 0.42f * std::cos(a), -0.06f},
             {0.10f * std::sin(a), 0.24f, -0.18f}, 0.042f, i + 40);
    }
}

/// Of old ivory, ringed by its years; a hoop of gold lies where it leaves the brow.
void Mastiff::horn() {
    const Surface ivory = [](float u, float v) {
        // Seventy radians make about eleven rings. The power below 1 crowds them at the base, and
        // fades takes them away between 0.45 and 0.85 of the length, so the tip is smooth.
        const float ring = 0.5f + 0.5f * std::sin(70 * std::pow(v, 0.8f)), fades = softly(0.85f, 0.45f, v),
                    fibre = mottle(u * 40, v * 4, 3);
        const Colour c = mixed(mixed({0.46f, 0.24f, 0.10f}, {0.90f, 0.66f, 0.30f}, softly(0, 0.35f, v)),
                               {1, 0.94f, 0.78f}, softly(0.35f, 0.95f, v));
        return Finish{c * ((1 - 0.34f * ring * fades) * (0.84f + 0.28f * fibre)), 0.45f, 0,
                      0.012f * (1 - ring * fades)};
    };
    slight_.limb(
        {inHead(0, 0.120f, 0.105f), inHead(0, 0.235f, 0.165f), inHead(0, 0.380f, 0.170f), inHead(0, 0.530f, 0.080f)},
        {0.058f, 0.050f, 0.034f, 0.002f}, ivory);
    std::vector<Vec> ring;
    // Step 16 repeats step 0 and closes the hoop. Its slant of -0.030 by 0.056 is square to the
    // horn's first stretch of 0.115 by 0.060, so it must be tilted anew if the horn's foot is
    // moved.
    for (int i = 0; i <= 16; ++i) {
        const float a = 2 * pi * float(i) / 16;
        ring.push_back(inHead(0.064f * std::sin(a), 0.168f - 0.030f * std::cos(a), 0.128f + 0.056f * std::cos(a)));
    }
    slight_.limb(ring, std::vector<float>(ring.size(), 0.014f), plain({0.95f, 0.70f, 0.25f}, 0.8f));
}

/// It bulges; the brow over it ends in a curl of gold.
void Mastiff::roundEye(float side) {
    const auto place = [&](float x, float y, float z) { return inHead(side * x, y, z); };
    const Vec eye = place(0.098f, 0.052f, 0.185f), ahead = skull_.way({side * 0.52f, 0.20f, 0.83f});
    // Taking out the share of the skull's up that lies along ahead makes the eye's axes square to
    // one another. This needs ahead to have length 1, which 0.52, 0.20 and 0.83 give to within a
    // thousandth.
    const Vec up = (skull_.way({0, 1, 0}) - ahead * ahead.dot(skull_.way({0, 1, 0}))).unit(), right = up.cross(ahead);
    const auto disc = [&](float far, float wide, float deep, const Surface& surface, Vec off = {}) {
        s_.ball(eye + ahead * far + off, right * wide, up * wide, ahead * deep, surface);
    };
    // Discs are stacked so that a later one reaches slightly further out: 0.045, 0.0485, 0.052 and
    // 0.055 from the white to the glint. The lids reach just 0.030 but are wider, so they show as
    // a rim.
    disc(-0.012f, 0.058f, 0.042f, plain({0.20f, 0.04f, 0.03f}, 0.2f));  // lids
    disc(0, 0.047f, 0.045f, plain({1, 0.84f, 0.42f}, 0.8f, 0.15f));
    disc(0.018f, 0.036f, 0.0305f, plain({0.88f, 0.24f, 0.04f}, 0.85f, 0.25f));
    disc(0.031f, 0.018f, 0.0210f, plain({0.04f, 0.01f, 0.01f}, 0.9f));
    disc(0.048f, 0.007f, 0.0070f, plain({1, 1, 1}, 0.5f, 0.8f), up * 0.011f - right * 0.010f);
    const Surface gold = [light = skin_.light, rust = rust_](float u, float v) {
        return Finish{mixed(rust, light, 0.5f * v) * (0.72f + 0.45f * mottle(u * 16, v * 6, 4)), 0.2f};
    };
    slight_.limb({place(0.022f, 0.050f, 0.250f), place(0.078f, 0.094f, 0.232f), place(0.145f, 0.128f, 0.168f),
                  place(0.190f, 0.175f, 0.120f), place(0.178f, 0.218f, 0.110f), place(0.150f, 0.200f, 0.130f)},
                 {0.022f, 0.033f, 0.033f, 0.026f, 0.020f, 0.010f}, gold);
    slight_.limb({place(0.150f, 0.012f, 0.190f), place(0.200f, 0.000f, 0.150f), place(0.245f, 0.030f, 0.110f),
                  place(0.232f, 0.062f, 0.110f)},
                 {0.012f, 0.022f, 0.018f, 0.006f}, gold);
}

void Mastiff::head() {
    // From the nose backwards, so the fur sweeps to the nape. Locks start at 0.52 of the way;
    // ahead of that the hair is just painted, which keeps the face clear.
    const Cuts cuts{
        {0.350f, -0.030f, 0.01f, 0.01f},   {0.340f, -0.030f, 0.075f, 0.055f}, {0.310f, -0.030f, 0.108f, 0.080f},
        {0.230f, -0.030f, 0.118f, 0.088f}, {0.155f, -0.015f, 0.145f, 0.110f}, {0.090f, 0.015f, 0.178f, 0.148f},
        {-0.010f, 0.025f, 0.185f, 0.160f}, {-0.120f, 0.020f, 0.130f, 0.120f}, {-0.150f, 0.020f, 0.01f, 0.01f}};
    std::vector<Ring> rings;
    for (const auto& [z, y, wide, high] : cuts)
        rings.push_back({inHead(0, y, z), {wide, 0, 0}, skull_.way({0, high, 0})});
    rings = rounder(rings, 5);
    s_.tube(
        rings,
        [hide = hide_, rust = rust_](float u, float v) {
            const float top = std::sin(2 * pi * u), hair = mottle(u * 70, v * 26, 3);
            const Colour c = mixed(rust, hide, softly(-0.15f, 0.35f, top + 0.3f * (hair - 0.5f)));
            return Finish{c * (0.75f + 0.45f * hair), 0.14f, 0, 0.008f * hair};
        },
        28);
    furry(rings, {10, 34, 0.080f, 0.013f, 0.18f, 0.52f, 0.90f},
          [&](float top, float) { return mixed(rust_, hide_, softly(-0.4f, 0.1f, top)); });
    muzzle();
    jaw();
    // The comma binds more loosely than the choice, so just the eye differs: lips, teeth and ear
    // are made for both beasts.
    for (const float side : {-1.f, 1.f}) isNian_ ? roundEye(side) : eye(side), lips(side), teeth(side), ear(side);
    if (isNian_) horn();
}

/// A wet nose, and the skin above it in folds: it snarls.
void Mastiff::muzzle() {
    s_.ball(inHead(0, 0.020f, 0.345f), {0.060f, 0, 0}, skull_.way({0, 0.042f, 0.01f}), skull_.way({0, 0, 0.038f}),
            plain(black, 0.8f));
    for (int i = 0; i < 3; ++i) {
        const float z = 0.290f - 0.050f * float(i), y = 0.046f + 0.010f * float(i), wide = 0.085f + 0.008f * float(i);
        slight_.limb({inHead(-wide, y - 0.045f, z + 0.035f), inHead(0, y, z), inHead(wide, y - 0.045f, z + 0.035f)},
                     {0.008f, 0.020f, 0.008f}, plain(hide_ * 0.95f, 0.2f));
    }
}

void Mastiff::jaw() {
    std::vector<Ring> rings;
    // The jaw's own up, turned first by the gape and then with the skull, so that its rings tilt
    // along with the points from inJaw.
    const Vec thick = skull_.way(turned({0, 0.045f, 0}, {1, 0, 0}, gape_));
    for (const auto& [t, wide] : std::vector<std::pair<float, float>>{
             {0, 0.01f}, {0.06f, 0.09f}, {0.5f, 0.100f}, {0.85f, 0.086f}, {0.97f, 0.06f}, {1, 0.004f}})
        rings.push_back(
            {inJaw(0, -0.035f, std::lerp(0.04f, 0.325f, t)), {wide, 0, 0}, thick * std::min(1.f, 12 * wide)});
    s_.tube(
        rounder(rings, 4),
        [rust = rust_](float u, float v) {  // its upper side is the mouth
            return Finish{mixed(rust * (0.7f + 0.3f * mottle(u * 40, v * 12, 3)), {0.62f, 0.16f, 0.16f},
                                softly(0.40f, 0.60f, std::sin(2 * pi * u))),
                          0.3f};
        },
        18);
}

/// Small, below a frown that is marked with rust.
void Mastiff::eye(float side) {
    // The pupil ends at z 0.190, just ahead of the eyeball's 0.188, so a small change to either
    // can hide it.
    s_.ball(inHead(side * 0.088f, 0.044f, 0.166f), {0.030f, 0.020f, 0.022f}, plain(skin_.light, 0.7f, 0.35f));
    s_.ball(inHead(side * 0.098f, 0.042f, 0.180f), {0.011f, 0.013f, 0.010f}, plain(black, 0.9f));
    slight_.limb({inHead(side * 0.018f, 0.038f, 0.212f), inHead(side * 0.084f, 0.090f, 0.174f),
                  inHead(side * 0.162f, 0.088f, 0.095f)},
                 {0.026f, 0.032f, 0.020f}, [hide = hide_, rust = rust_](float u, float v) {
                     const float mark = softly(0.38f, 0.46f, v) * softly(0.64f, 0.54f, v);
                     return Finish{mixed(hide * 0.8f, rust, mark) * (0.8f + 0.4f * mottle(u * 20, v * 14, 5)), 0.12f};
                 });
}

/// They hang at the corners of its mouth.
void Mastiff::lips(float side) {
    const Surface lip = [hide = hide_, rust = rust_](float u, float v) {  // black where it ends
        return Finish{mixed(hide * 0.45f, mixed(rust, hide, softly(0.62f, 0.85f, v)), softly(0.22f, 0.46f, v)) *
                          (0.78f + 0.22f * mottle(u * 22, v * 46, 5) + 0.14f * mottle(u * 7, v * 9, 3)),
                      0.2f};
    };
    s_.ball(inHead(side * 0.066f, -0.052f, 0.262f), skull_.way({0.070f, side * 0.012f, 0}),
            skull_.way({0, 0.072f, 0.022f}), skull_.way({0, 0.030f, 0.105f}), lip);
    s_.ball(inHead(side * 0.110f, -0.076f, 0.170f), skull_.way({0.042f, side * 0.015f, 0}),
            skull_.way({side * -0.02f, 0.098f, 0.040f}), skull_.way({0, 0.050f, 0.120f}), lip);
}

/// It hangs, half hidden in the ruff.
void Mastiff::ear(float side) {
    slight_.leaf(
        {inHead(side * 0.135f, 0.105f, 0.000f), inHead(side * 0.180f, 0.082f, 0.010f),
         inHead(side * 0.204f, 0.010f, 0.035f), inHead(side * 0.196f, -0.085f, 0.065f)},
        {0.030f, 0.062f, 0.052f, 0.004f}, skull_.way({side * 0.95f, 0.25f, 0.30f}),
        [hide = hide_](float u, float v) {
            return Finish{hide * (0.60f + 0.6f * mottle(u * 26, v * 5, 4)), 0.12f};
        },
        0.016f);
}

void Mastiff::teeth(float side) {
    const Surface tooth = plain(ivory, 0.5f);
    // Upper teeth hang in the skull and lower ones in the jaw, so they part as it opens. An upper
    // tooth is 0.01 longer than asked: 0.095 reaches from -0.085 down to -0.190.
    const auto upper = [&](float x, float z, float length, float wide) {
        slight_.limb({inHead(side * x, -0.085f, z), inHead(side * x, -0.095f - length, z + 0.01f)}, {wide, 0.003f},
                     tooth);
    };
    const auto lower = [&](float x, float z, float length, float wide) {
        slight_.limb({inJaw(side * x, 0, z), inJaw(side * 1.05f * x, length, z + 0.015f)}, {wide, 0.003f}, tooth);
    };
    upper(0.066f, 0.335f, 0.095f, 0.020f), lower(0.062f, 0.300f, 0.085f, 0.018f);
    for (int i = 0; i < 2; ++i) upper(0.014f + 0.022f * float(i), 0.352f, 0.025f, 0.011f);
    for (int i = 0; i < 2; ++i) lower(0.012f + 0.020f * float(i), 0.310f, 0.025f, 0.010f);
}

void Mastiff::leg(float side, bool isFore) {
    // Running, the fore pair and the hind pair are half a cycle apart, with 0.7 between left and
    // right. Walking, legs on a diagonal share a phase.
    const float phase = gallop_ > 0 ? now_.phase + (isFore ? 0 : pi) + 0.35f * side
                                    : now_.phase + (isFore == (side > 0) ? 0 : pi),
                gait = now_.moves ? 1.f : 0.f, lift = gait * std::max(0.f, std::cos(phase)), z = isFore ? fore : hind;
    const Vec root = at(side * spread, hip * (isFore ? 1.00f : 1.04f), z);
    // The foot is set on the ground and not through at, so it stays planted while the body leans.
    // Lift follows the cosine and reach the sine: the foot is in the air exactly while it swings
    // forward, and slides back on the ground. A walking step reaches 0.24 either way, a running
    // one 0.47.
    Vec foot{side * (spread + 0.03f),
             0.055f + hip * ((0.16f + 0.16f * gallop_) * lift + 0.10f * std::max(0.f, stretch_)),
             z + (0.36f + 0.34f * gallop_) * hip * gait * std::sin(phase) + 0.12f * now_.hit};
    if (isFore)  // it leaps at its prey
        foot = mix(foot, root + Vec{side * 0.03f, -0.20f * hip, (side > 0 ? 0.86f : 0.70f) * hip}, now_.hit);
    // Knee and hock sit at fixed shares of the line from root to foot, pushed forward or back, so
    // the leg grows and shrinks with that distance.
    const Vec down = foot - root, knee = root + down * 0.46f + Vec{side * 0.01f, 0, (isFore ? -0.03f : 0.13f) * hip},
              hock = root + down * 0.74f + Vec{0, 0, ((isFore ? 0.02f : -0.13f) - 0.10f * lift) * hip};
    const float heavy = isFore ? 1.08f : 1.f;
    const auto rings = sleeve({root + Vec{0, 0.12f, 0}, mix(root, knee, 0.4f), knee, hock, foot},
                              {0.10f, 0.160f * heavy, 0.112f * heavy, isFore ? 0.084f : 0.064f, 0.080f * heavy});
    s_.tube(rings, [hide = hide_, furred = shortFur(rust_)](float u, float v) {
        Finish f = furred(u, v);
        f.colour = mixed(hide * 0.6f, f.colour, softly(0.50f, 0.70f, v));
        return f;
    });
    // What furry passes as top is the rear here, because the rings run downwards. It gives the
    // backs of the legs some rust above the line where the fur turns to it.
    const auto dyed = [&](float rear, float along) {
        return mixed(hide_, rust_ * 0.9f, std::max(softly(0.46f, 0.70f, along), 0.45f * softly(0.4f, 0.9f, rear)));
    };
    furry(rings, {10, 20, isFore ? 0.16f : 0.20f, 0.020f, 0.50f, 0.05f, 0.55f}, dyed);
    furry(rings, {7, 18, 0.085f, 0.015f, 0.22f, 0.50f, 0.95f}, dyed);

    paw(foot, 0.090f * heavy);
}

void Mastiff::paw(Vec foot, float size) {
    const Surface furred = shortFur(rust_);
    s_.ball(foot + Vec{0, -0.012f, 0.4f * size}, {1.1f * size, 0.056f, 1.3f * size}, furred);
    for (int i = 0; i < 4; ++i) {
        const float x = float(i) - 1.5f;
        // Toes sit at -1.5, -0.5, 0.5 and 1.5, and the square holds the outer two back: 1.285
        // sizes ahead against 1.565 for the inner.
        const Vec toe = foot + Vec{0.56f * x, -0.2f, 1.60f - 0.14f * x * x} * size;
        s_.ball(toe, Vec{0.33f, 0.38f, 0.50f} * size, furred);
        slight_.limb({toe + Vec{0, 0.05f, 0.35f} * size, toe + Vec{0.06f * x, -0.14f, 0.95f} * size},
                     {0.14f * size, 0.02f * size}, plain(black * 1.5f, 0.6f));
    }
}

/// Curled over its back.
void Mastiff::tail() {
    // The root is left out of the wag, so the tail stays fixed to the rump.
    const float wag = 0.05f * std::sin(now_.phase);
    const auto rings =
        isNian_ ? sleeve({at(0, 0.90f, -0.50f), at(wag, 0.96f, -0.68f), at(1.5f * wag, 1.09f, -0.79f),
                          at(2 * wag, 1.24f, -0.80f), at(2.5f * wag, 1.34f, -0.78f)},
                         {0.05f, 0.065f, 0.090f, 0.070f, 0.005f})  // a torch
                : sleeve({at(0, 0.92f, -0.52f), at(0.02f + wag, 1.08f, -0.66f), at(0.07f + wag, 1.22f, -0.58f),
                          at(0.14f + wag, 1.21f, -0.40f), at(0.21f + wag, 1.08f, -0.32f)},
                         {0.07f, 0.10f, 0.115f, 0.095f, 0.02f});
    s_.tube(rings, plain(hide_ * 0.7f, 0.1f));
    furry(rings, {16, 20, 0.21f, 0.020f, 0.50f},
          [&](float, float along) { return mixed(hide_ * 1.1f, rust_, 0.55f * softly(0.35f, 0.9f, along)); });
}

Sculpture Mastiff::sculpted() {
    head();
    // Just the head is in the two sculptures yet, so it alone grows, about the skull's origin. A
    // part made before this line would be enlarged too, while the later ones can still meet the
    // skull at that point, which does not move.
    for (Sculpture* part : {&s_, &slight_}) part->scale(skull_.step, isNian_ ? 1.36f : 1.15f);
    trunk(), ruff(), tail();
    isNian_ ? fire() : collar();
    for (const float side : {-1.f, 1.f}) leg(side, true), leg(side, false);
    // Joined before the fall, so that both are turned by it.
    s_.add(slight_);
    if (now_.fallen > 0)
        s_.turn({0, 0, 1}, 1.42f * now_.fallen, {spread, 0, 0}), s_.shift({-0.2f * now_.fallen, 0.02f, 0});
    // This moves the result out of the member, so sculpted is good for one call per beast.
    return std::move(s_);
}

}  // namespace

Sculpture mastiff(const Skin& skin, const Moment& now) { return Mastiff(skin, now).sculpted(); }

}  // namespace art::beasts
