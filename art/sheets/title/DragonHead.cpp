/*
 * Draws the dragon's head without a mesh, as a field of distances through which a ray for each
 * pixel walks until it meets a surface. addTo carries the pixels into the head's own space,
 * nearest joins all parts into one distance and names the part that gave it, and skinAt colours
 * the place accordingly. The result replaces a pixel of the stage unless something nearer is
 * there. One half of the head is modelled and mirrored, with y up and z towards the muzzle. The
 * scale pattern at the end also serves skins outside the head.
 */
#include "art/sheets/title/DragonHead.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"

namespace art {
namespace {

using namespace clay;

// nearest turns back by this angle and DragonHead::jaw turns forward by it, so teeth, tongue and
// beard stay on the jaw when it changes.
constexpr float gape = 0.50f;
const Vec hinge{0, -0.12f, 0.02f}, eye{0.335f, 0.315f, 0.50f}, throat{0, -0.34f, 0.28f};
const Colour deep = Colour::of(0x0c3038), jade = Colour::of(0x2c8078), gold = Colour::of(0xd89a3c);

/// What a place of the head belongs to, and how far it is.
struct Near {
    enum Part { Skin, Spike, Jaw, Tongue, Tooth, Antler, Eye } part;
    float far;
    // The smallest distance wins, and on a tie the part put first stays. Distances are negative
    // inside a part.
    void put(float d, Part what) {
        if (d < far) far = d, part = what;
    }
};

/// `p` is on its positive side: both halves are alike.
float skull(Vec p) {
    // The order matters: carve cuts only what has been joined before it. The sockets therefore
    // come after the brows, and the palate comes last so that nothing fills the mouth again.
    float d = egg(p, {0, 0.22f, -0.12f}, {0.46f, 0.42f, 0.58f});
    d = join(d, rod(p, {0.06f, 0.26f, 0.25f}, {0.06f, 0.12f, 1.20f}, 0.27f, 0.19f), 0.16f);     // the bridge
    d = join(d, egg(p, {0.16f, -0.03f, 1.08f}, {0.23f, 0.17f, 0.42f}), 0.12f);                  // what bears the fangs
    d = join(d, egg(p, {0.15f, 0.19f, 1.40f}, {0.16f, 0.14f, 0.17f}), 0.08f);                   // nostrils
    d = join(d, rod(p, {0.34f, -0.05f, 0.25f}, {0.33f, -0.06f, 1.05f}, 0.12f, 0.075f), 0.10f);  // lips
    d = join(d, egg(p, {0.36f, 0, 0.05f}, {0.25f, 0.30f, 0.34f}), 0.12f);                       // cheeks
    const Vec brow{0.42f, 0.47f, 0.42f};
    d = join(d, rod(p, {0.12f, 0.37f, 0.80f}, brow, 0.085f, 0.125f), 0.06f);
    d = join(d, rod(p, brow, {0.60f, 0.72f, -0.15f}, 0.125f, 0.03f), 0.07f);
    d = carve(d, egg(p, {0.40f, 0.33f, 0.52f}, {0.14f, 0.085f, 0.15f}), 0.05f);  // sockets
    d = carve(d, egg(p, {0.205f, 0.215f, 1.53f}, {0.055f, 0.045f, 0.08f}), 0.03f);
    // The ripple of at most 0.016 fades to nothing at the limits tested here, so the skin has no
    // step there.
    if (p.z > 0.45f && p.y > 0.05f)  // wrinkles over the muzzle
        d += 0.016f * std::sin(p.z * 34 + 5 * p.x) * softly(0.45f, 0.65f, p.z) * softly(1.36f, 1.15f, p.z) *
             softly(0.05f, 0.2f, p.y);
    return carve(d, egg(p, {0, -0.24f, 0.62f}, {0.24f, 0.17f, 0.70f}), 0.03f);  // the palate
}

float lowerJaw(Vec p) {
    // Shaped as if the mouth were shut; the caller turns the point into this space first.
    float d = rod(p, {0.30f, -0.22f, 0.02f}, {0.17f, -0.26f, 1.05f}, 0.15f, 0.10f);
    d = join(d, egg(p, {0, -0.27f, 1.08f}, {0.22f, 0.12f, 0.20f}), 0.08f);
    d = join(d, egg(p, {0, -0.30f, 0.5f}, {0.24f, 0.11f, 0.62f}), 0.08f);
    return carve(d, egg(p, {0, -0.12f, 0.62f}, {0.20f, 0.12f, 0.52f}), 0.03f);
}

float antler(Vec p) {
    struct Branch {
        Vec from, to;
        float thick, thin, soft;
    };
    // Each branch begins on an earlier one, with thickness given at both ends. The last starts at
    // height 1.40, a little over halfway up the second, so moving the second means moving it too.
    static const Branch branches[] = {{{0.34f, 0.92f, -0.30f}, {0.44f, 1.16f, -0.78f}, 0.085f, 0.07f, 0.03f},
                                      {{0.44f, 1.16f, -0.78f}, {0.46f, 1.58f, -1.16f}, 0.07f, 0.045f, 0.03f},
                                      {{0.46f, 1.58f, -1.16f}, {0.38f, 1.98f, -1.24f}, 0.045f, 0.006f, 0.02f},
                                      {{0.34f, 0.92f, -0.30f}, {0.46f, 1.32f, -0.10f}, 0.065f, 0.006f, 0.05f},
                                      {{0.44f, 1.16f, -0.78f}, {0.66f, 1.34f, -1.14f}, 0.055f, 0.005f, 0.05f},
                                      {{0.455f, 1.40f, -1}, {0.50f, 1.82f, -0.82f}, 0.045f, 0.005f, 0.05f}};
    float d = rod(p, {0.20f, 0.52f, -0.02f}, {0.34f, 0.92f, -0.30f}, 0.105f, 0.085f);
    for (const Branch& b : branches) d = join(d, rod(p, b.from, b.to, b.thick, b.thin), b.soft);
    return d + 0.003f * std::sin(44 * (p.y - p.z));
}

/// The nearest of a row of teeth, `step` apart.
float inRow(float z, float first, float step, int count) {
    // Only the nearest tooth has to be measured, however long the row. With first 0.50, step 0.145
    // and count 5, z = 0.8 gives 2.07, rounded to 2, and so the tooth at 0.79; a z beyond the row
    // gives its last tooth, at 1.08.
    return first + step * std::round(std::clamp((z - first) / step, 0.f, float(count - 1)));
}

Vec jawTurned(Vec p, float angle) { return turned(p - hinge, {1, 0, 0}, angle) + hinge; }

// Folding x onto the positive side gives both halves for the price of one. The distance is what
// addTo steps by, and the part is what skinAt colours by, so a new part needs a put here and a
// case there.
Near nearest(Vec p) {
    p.x = std::abs(p.x);
    Near n{Near::Skin, skull(p)};
    n.put(egg(p, eye, {0.095f, 0.062f, 0.105f}), Near::Eye);
    // The lids are a slightly larger egg around the eyeball, cut by two slanting planes. At the
    // eye's middle they leave it open from y = 0.267 to 0.361, and the slant of 0.25 raises both
    // edges towards the muzzle.
    const float lid = egg(p, eye, {0.108f, 0.075f, 0.118f}), upper = eye.y + 0.046f, lower = eye.y - 0.048f;
    n.put(std::max(lid, upper + 0.25f * (p.z - eye.z) - p.y), Near::Skin);
    n.put(std::max(lid, p.y - lower - 0.25f * (p.z - eye.z)), Near::Skin);

    // Instead of turning the jaw open, the point is turned back into the shut jaw. Turning keeps
    // distances, so those measured from q compare with those from p. Whatever should move with the
    // jaw must be measured from q.
    const Vec q = jawTurned(p, -gape);
    n.put(lowerJaw(q), Near::Jaw);
    n.put(egg(q, {0, -0.17f + 0.10f * std::sin(q.z * 3), 0.60f}, {0.12f, 0.05f, 0.50f}), Near::Tongue);
    const float above = inRow(p.z, 0.50f, 0.145f, 5), below = inRow(q.z, 0.45f, 0.15f, 4);
    n.put(rod(p, {0.22f, -0.10f, 1.28f}, {0.235f, -0.44f, 1.33f}, 0.062f, 0.006f), Near::Tooth);
    n.put(rod(p, {0.09f, -0.12f, 1.40f}, {0.09f, -0.27f, 1.43f}, 0.045f, 0.006f), Near::Tooth);
    n.put(rod(p, {0.315f, -0.10f, above}, {0.305f, -0.28f, above + 0.02f}, 0.050f, 0.005f), Near::Tooth);
    n.put(rod(q, {0.175f, -0.20f, 1.13f}, {0.20f, 0.14f, 1.17f}, 0.055f, 0.006f), Near::Tooth);
    n.put(rod(q, {0.24f, -0.16f, below}, {0.245f, 0, below + 0.02f}, 0.045f, 0.005f), Near::Tooth);
    // The antler's root, at 0.52 with a radius of 0.105, stays above this height, so lower points
    // are spared its seven rods.
    if (p.y > 0.3f) n.put(antler(p), Near::Antler);
    // The roots lie within 0.38 of height, the tips spread over 1.2: for `up` 0.45 a spike runs
    // from y = 0.255 to 0.59, for -0.81 from -0.12 to -0.61.
    for (const float up : {0.45f, 0.03f, -0.39f, -0.81f})  // spikes fan out behind the cheeks
        n.put(rod(p, {0.46f, 0.12f + 0.3f * up, -0.22f}, {0.78f - 0.05f * std::abs(up), 0.16f + 0.95f * up, -0.72f},
                  0.075f, 0.004f),
              Near::Spike);
    return n;
}

/// The colour of a place on it, and how it takes the light. `normal` is that of the body, in its own ways.
Seen skinAt(Vec p, Near::Part part, Vec normal) {
    // The side is kept before x is folded, because the normal isn't folded and its tilts must be
    // mirrored by hand.
    const float side = p.x < 0 ? -1.f : 1.f;
    p.x = std::abs(p.x);
    Seen seen{.normal = normal, .gloss = 0.4f};
    switch (part) {
        case Near::Skin: {
            seen.color = mixed(deep, jade, 0.4f + 0.5f * softly(-0.1f, 0.5f, p.y));
            const float rough =
                mottle(p.x * 34 + 50, p.y * 34 + 50, 5.f) + mottle(p.x * 13 + 50, p.z * 30 + 50, 6.f) - 1;
            seen.normal = (normal + Vec{0.30f * side, 0.35f, 0.25f} * rough).unit();
            seen.color = seen.color * (1 + 0.35f * rough);
            // The rows count up towards the back of the head, in line with the direction {0, 0,
            // -1} handed to addScale. The scales are full up to z = 0.35 and gone at 0.75, which
            // leaves the muzzle bare.
            const float row = -15 * (p.z + 0.45f * p.y), around = std::atan2(p.x, p.y + 0.5f) * 13;
            if (const float scaly = softly(0.75f, 0.35f, p.z); scaly > 0)
                addScale(seen, around, row, Vec{side * p.y, -p.x, 0}.unit(), {0, 0, -1}, 0.8f * scaly);
            if (p.z > 0.2f) seen.color = mixed(seen.color, gold, 0.5f * softly(0.02f, -0.1f, p.y));  // lips
            // This line follows the brow shaped in skull: at z = 0.42 it gives 0.48, where the rod
            // stands at 0.47. Move both together, or the gold slips off the ridge.
            const float brow = 0.50f - 0.35f * (p.z - 0.36f);
            seen.color =
                mixed(seen.color, gold, 0.55f * softly(0.09f, 0, std::abs(p.y - brow)) * softly(0.1f, 0.3f, p.x));
            break;
        }
        case Near::Spike:
            seen.color = mixed(Colour::of(0x9c3418), gold, softly(0.5f, 0.75f, p.x));
            break;
        case Near::Jaw:
            seen.color = mixed(gold, deep, 0.6f);
            addScale(seen, 13 * (p.y + 0.7f * p.z), -13 * (p.z - 0.5f * p.y), {0, 1, 0}, {0, 0, -1}, 0.6f);
            break;
        case Near::Tongue:
            seen.color = Colour::of(0xb02818), seen.glow = 0.25f;
            break;
        case Near::Tooth:
            // Upper teeth are brown at the root, y = -0.10, and ivory from -0.19 down.
            seen.color =
                mixed(Colour::of(0x8c5830), Colour::of(0xf4e8c8), p.z > 0.4f ? softly(-0.10f, -0.19f, p.y) : 1);
            seen.gloss = 0.7f;
            break;
        case Near::Antler:
            seen.color = mixed(Colour::of(0x50260f), Colour::of(0xf8d08c), softly(0.5f, 1.7f, p.y)), seen.gloss = 0.5f;
            break;
        case Near::Eye: {
            // The pupil is an upright slit, 0.008 to either side at the middle and 0.002 at a
            // height of 0.06. `slit` is 0 inside it and 1 outside, so the pupil stays dark and
            // gives no glow.
            const float across = (p.z - 0.525f) + 0.35f * (p.x - 0.4f), up = p.y - eye.y,
                        slit = softly(0.008f, 0.014f, std::abs(across) + 0.10f * std::abs(up)),
                        far = std::hypot(across, up) / 0.075f,
                        rays = mottle(std::atan2(up, across) * 9 + 60, far * 2 + 9, 4.f);
            seen.color =
                mixed(Colour::of(0xfff078), Colour::of(0xd84408), std::clamp(far + 0.5f * rays - 0.25f, 0.f, 1.f));
            seen.color = mixed(Colour::of(0x180400), seen.color, slit);
            seen.gloss = 0.9f, seen.glow = 2 * slit;
            break;
        }
    }
    return seen;
}

}  // namespace

// From the stage to the head, for directions only: neither place nor size enters. y is flipped
// because it grows downwards on the stage and upwards in the head.
Vec DragonHead::into(Vec way) const {
    way = turned({way.x, -way.y, way.z}, {0, 0, 1}, roll);
    return turned(turned(way, {0, 1, 0}, yaw), {1, 0, 0}, pitch);
}

// Undoes into step by step, in reverse order and with opposite angles. A change to one needs its
// mirror in the other, or light and shape no longer agree.
Vec DragonHead::out(Vec way) const {
    way = turned(turned(way, {1, 0, 0}, -pitch), {0, 1, 0}, -yaw);
    way = turned(way, {0, 0, 1}, -roll);
    return {way.x, -way.y, way.z};
}

Vec DragonHead::jaw(Vec place) const { return at(jawTurned(place, gape)); }

// The rays run side by side, without perspective, through a cube of 2.6 head units to each side.
// The farthest antler tip lies about 2.4 from the middle; anything longer would be cut off. Each
// row writes its own pixels only.
void DragonHead::addTo(Stage& stage) const {
    const Window& window = stage.window;
    constexpr float reach = 2.6f, fine = 0.003f;
    const Vec ray = into({0, 0, -1});
    eachRow(window.h, [&](int row) {
        const float y = (window.y(row) - middle.y) / size;
        if (std::abs(y) > reach) return;
        for (int column = 0; column < window.w; ++column) {
            const float x = (window.x(column) - middle.x) / size;
            if (std::abs(x) > reach) continue;
            const Vec from = into({x, y, reach});
            Near near = nearest(from);
            float far = near.far;
            // Blended and rippled shapes can report more distance than there is, so a step takes
            // only 0.88 of it to keep from jumping through thin parts. A ray ends on a hit, beyond
            // the cube or after 60 steps.
            for (int i = 0; i < 60 && near.far > fine && far < 2 * reach; ++i)
                near = nearest(from + ray * far), far += near.far * 0.88f;
            Seen& place = stage.px[size_t(row) * window.w + column];
            // The ray starts at the near face, so a hit after 2.6 lies at the depth of the middle,
            // and one after 2.1 is 80 nearer when size is 160.
            const float depth = middle.z + (reach - far) * size;
            if (near.far > fine || depth < place.depth) continue;
            const Vec p = from + ray * far;
            const auto away = [&](Vec by) { return nearest(p + by).far; };
            const float here = away({}), e = 0.004f;
            // The distance grows fastest straight away from the surface, so its change over a
            // small step along each axis gives the normal.
            const Vec normal = Vec{away({e, 0, 0}) - here, away({0, e, 0}) - here, away({0, 0, e}) - here}.unit();
            float open = 0;  // what is carved, or lies under a brow, is dark
            // Over open skin the distance at `out` along the normal is about `out`, which adds a
            // full quarter. In a fold another surface is closer and the quarter shrinks.
            for (const float out : {0.05f, 0.10f, 0.15f, 0.20f})
                open += 0.25f * std::clamp(away(normal * out) / out, 0.f, 1.f);
            Seen seen = skinAt(p, near.part, normal);
            // skinAt works with the head's directions, so the normal is turned to the stage only
            // after it.
            seen.depth = depth, seen.normal = this->out(seen.normal), seen.gloss *= open;
            const Vec toThroat = throat - p;
            // The fire's light falls off from the throat, to 0.37 of its strength at a distance of
            // 0.42, and surfaces turned away keep 0.36 of what is left.
            const float fire = std::exp(-std::pow(toThroat.length() / 0.42f, 2.f)) *
                               (0.36f + 0.64f * softly(-0.5f, 0.15f, normal.dot(toThroat.unit())));
            // Folds darken the skin to a quarter at most, and before the fire is mixed in, so that
            // the deep of the mouth can still shine.
            seen.color = mixed(seen.color * (0.25f + 0.75f * open), Colour::of(0xffa030), 0.9f * fire);
            seen.glow += 2.6f * fire;
            place = seen;
        }
    });
}

void addScale(Seen& seen, float across, float along, Vec around, Vec way, float strength) {
    // Every other row is shifted by half a scale. The test for odd rows holds below zero too,
    // which the head needs, as its rows run negative.
    const float row = std::floor(along), down = along - row, shifted = across + (int(row) & 1 ? 0.5f : 0.f),
                aside = shifted - std::floor(shifted) - 0.5f;
    // `beyond` is 0 on the rounded lower edge: the scale reaches down to 1 in its middle but only
    // to 0.45 at its sides. Above that edge comes a gold rim 0.16 wide, below it the dark gap.
    const float beyond = down - 1 + 2.2f * aside * aside;  // below it the next ones are seen
    const Colour own = beyond > 0        ? deep * 0.25f
                       : beyond > -0.16f ? gold
                                         : mixed(deep, jade, softly(-1, -0.1f, beyond));
    seen.color = mixed(seen.color, own, strength);
    seen.normal =
        (seen.normal + (around * (0.9f * aside) + way * (beyond > 0 ? -0.6f : 0.30f * (down - 0.3f))) * strength)
            .unit();
    // Gloss is set outright, whatever the strength, so a caller wanting another value must set it
    // afterwards.
    seen.gloss = beyond > 0 ? 0.f : 0.6f;
}

}  // namespace art
