/*
 * Builds the model of one person or spirit out of tubes, limbs, balls and leaves, each with a
 * surface function that colours it and may raise it. A pose becomes bones, Fit adds the measures
 * and colours that the clothes share, and heroBody then adds legs, skirts, trunk, arms and head to
 * one Sculpture. Its order matters: counts taken on the way mark what the wind may move, broad
 * bodies are reshaped before the head is added, and a fall turns the figure before a storm is set
 * below it. Outfit answers what is worn and in which colour, with defaults by cut and splendour.
 * The beard comes as a Sculpture of its own, on bones found in the same way.
 */
#include "art/figures/model/Hero.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Curve.h"
#include "art/figures/model/Face.h"
#include "art/figures/model/Headgear.h"
#include "art/figures/model/HeroWear.h"
#include "art/figures/model/HornedHead.h"
#include "art/figures/model/Regalia.h"
#include "art/figures/model/Whirl.h"

namespace art {
namespace {

// Chosen in addGesture, where a fist goes before a spell and a spell before ease; talons take no
// heed of it.
enum class Grip { Fist, Ease, Spell };  // two fingers raised

/// Clay from the kiln; of what it was painted with little is left.
Finish fired(const Finish& f) {
    // The weights add up to 1, so white gives 1. The clamp keeps the root below from a negative
    // number and the mixture between its two clays.
    const float light = std::clamp(0.34f * f.colour.r + 0.50f * f.colour.g + 0.16f * f.colour.b, 0.f, 1.f);
    // The root lifts dark paint: a lightness of 0.25 already lies halfway between dark and pale
    // clay.
    const Colour clay = mixed({0.30f, 0.18f, 0.13f}, {0.84f, 0.62f, 0.46f}, std::sqrt(light));
    // The height is handed on, so folds and scales stay in relief when their colours are gone.
    return {mixed(clay, f.colour, 0.16f), 0.08f, 0, f.height, false, true};
}

/// Sand that runs around the limbs of a spirit of the desert.
Surface sandy(const Outfit& o) {
    // Takes a copy of the skin's colour and nothing else of the outfit, so the surface may outlive
    // it.
    return [skin = featuresOf(o.face).skin](float u, float v) {
        // u is multiplied by whole numbers throughout, so the bands meet where the limb closes at
        // u = 0 and 1. They climb with v, and the inner sine makes them waver.
        const float layer = std::sin(2 * pi * (u + 5 * v + 0.25f * std::sin(2 * pi * (2 * u - 3 * v))));
        // With the layer between -1 and 1, the brightness runs from 0.68 to 1.16 and the height
        // from 0 to 0.008, so pale bands are also the raised ones.
        return Finish{skin * (0.92f + 0.24f * layer), 0.1f, 0, 0.004f * (1 + layer)};
    };
}

/// A spirit's, larger than a man's, with nails like knives.
void addTalons(Sculpture& s, const Outfit& o, Vec elbow, Vec hand, Vec inward, bool isRight) {
    // The palm is `inward` without its share along the forearm, so `inward` must not run along the
    // arm. The cross product is mirrored for the right hand, which keeps the thumb at negative
    // `wide` on both.
    const Vec along = (hand - elbow).unit(), palm = (inward - along * along.dot(inward)).unit(),
              wide = along.cross(palm) * (isRight ? -1.f : 1.f);
    // `hide` is declared first because `finger` copies it: the last third of a finger is dark
    // nail, the rest is sand.
    const Surface hide = sandy(o), finger = [=](float u, float v) {
        return v > 0.66f ? Finish{{0.16f, 0.10f, 0.08f}, 0.6f} : hide(u, v);
    };
    s.ball(hand, wide * 0.074f, along * 0.074f, palm * 0.046f, hide);
    for (int i = 0; i < 5; ++i) {
        const bool isThumb = i == 4;
        // Four fingers stand at -1.5, -0.5, 0.5 and 1.5 steps across the palm, the thumb at -1.9.
        // Times 0.035 that is 0.067 aside, still within the palm's half width of 0.074.
        const float aside = isThumb ? -1.9f : float(i) - 1.5f, reach = isThumb ? 0.9f : 1.2f;
        const Vec out = (along + wide * (0.30f * aside)).unit(),
                  root = hand + along * (isThumb ? 0.f : 0.050f) + wide * (0.035f * aside);
        // The second point dips away from the palm and the last one comes 0.070 back over it,
        // while the radius shrinks to 0.002: so it ends as a hooked claw.
        s.limb({root, root + out * (0.058f * reach) - palm * 0.010f, root + out * (0.112f * reach) + palm * 0.010f,
                root + out * (0.175f * reach) + palm * 0.070f},
               {0.024f, 0.023f, 0.020f, 0.002f}, finger);
    }
}

/// As one sees it in a picture of nothing but him: joints, nails, a thumb that closes over what the fingers hold.
void addFineHand(Sculpture& s, Colour bare, Vec elbow, Vec hand, Vec inward, bool isRight, Grip grip, float size) {
    // Builds the back of the hand as one tube, then four fingers with three bones each, then the
    // thumb. The frame is found from the forearm and `inward`, as for talons, and the grip decides
    // how far each joint bends.
    const Vec along = (hand - elbow).unit(), palm = (inward - along * along.dot(inward)).unit(),
              wide = along.cross(palm) * (isRight ? -1.f : 1.f);  // toward the little finger
    // A place in the hand's own frame: toward the fingertips, toward the little finger, and out of
    // the palm. `size` is applied here, so offsets given to it are those of a hand of size 1.
    const auto at = [&](float far, float side, float in) {
        return hand + (along * far + wide * side + palm * in) * size;
    };
    const Surface skin = [=](float u, float v) {
        // Two narrow bells around v = 0.40 and 0.72 mark the joints; the fast sine beside them
        // draws creases, which fade to nothing elsewhere because they are multiplied by the bells.
        const float joint =
                        std::exp(-std::pow((v - 0.40f) / 0.06f, 2.f)) + std::exp(-std::pow((v - 0.72f) / 0.05f, 2.f)),
                    crease = std::abs(std::sin(60 * v)) * joint;
        // Joints and fingertips are redder. The sum is capped at 1 so that the mixture cannot run
        // past the red.
        const Colour c = mixed(bare, {bare.r * 0.98f, bare.g * 0.74f, bare.b * 0.68f},
                               std::min(1.f, 0.35f * joint + 0.6f * softly(0.80f, 1, v)) + 0.f * u);
        return Finish{c * (1 - 0.10f * crease), 0.15f, 0, -1, true};
    };
    const Surface plain = [=](float, float v) {
        return Finish{mixed(bare, {bare.r * 0.98f, bare.g * 0.78f, bare.b * 0.72f}, 0.45f * softly(0.6f, 1, v)), 0.15f,
                      0, -1, true};
    };
    const bool isFist = grip == Grip::Fist;
    // In a fist the knuckles move away from the palm, which leaves room for the curled fingers.
    // The fingers start from the same offset, so both must change together.
    const float back = isFist ? -0.019f : 0;
    const auto ring = [&](float far, float in, float w, float d) {
        return Ring{at(far, 0, in), wide * (w * size), palm * (d * size)};
    };
    // The offset sets in by steps from the wrist, 0, then 0.3, 0.8 and all of it, so that the back
    // of the hand bends rather than breaks. The last ring is small and closes the end between the
    // fingers.
    s.tube(rounder({ring(-0.075f, 0, 0.020f, 0.016f), ring(-0.050f, back * 0.3f, 0.024f, 0.018f),
                    ring(-0.022f, back * 0.8f, 0.036f, 0.018f), ring(0.008f, back, 0.041f, 0.016f),
                    ring(0.026f, back, 0.038f, 0.013f), ring(0.034f, back, 0.020f, 0.006f)},
                   5),
           plain, 28);
    for (int i = 0; i < 4; ++i) {
        // Counted from the thumb: the second finger is the longest, the fourth the shortest and
        // thinnest.
        const float side = (float(i) - 1.5f),
                    length = (i == 1   ? 1.06f
                              : i == 3 ? 0.80f
                                       : 0.97f),
                    r = i == 3 ? 0.0086f : 0.0098f;
        // For a spell the two fingers next to the thumb stay stretched and the other two fold.
        const bool points = grip == Grip::Spell && i < 2;
        // Bends in radians, one for each joint, which the loop below adds up. A fist turns 0.70 +
        // 1.35 + 0.95 = 3.0, almost half a circle, so its tips point back to the wrist. At ease
        // the first finger turns 0.48 and the last 1.17, so the hand closes gently toward the
        // little finger.
        const std::array<float, 3> bends = isFist   ? std::array{0.70f, 1.35f, 0.95f}
                                           : points ? std::array{0.04f, 0.05f, 0.03f}
                                           : grip == Grip::Spell
                                               ? std::array{1.05f, 1.45f, 0.80f}
                                               : std::array{0.10f + 0.13f * float(i), 0.22f + 0.10f * float(i), 0.16f};
        const float spread = isFist || grip == Grip::Spell ? 0.02f : 0.10f;
        // Two places at the knuckle, then two more from each of the three bones make eight, one
        // for each of the eight radii given to the limb below.
        std::vector<Vec> places{at(0.014f, side * 0.0192f, back), at(0.026f, side * 0.0196f, back)};
        Vec tip = places.back(), out;
        float turn = 0;
        for (int k = 0; k < 3; ++k) {
            turn += bends[size_t(k)];
            // Bending turns the bone from the forearm's direction toward the palm; the share of
            // `wide` fans the fingers out, more so in an open hand.
            out = (along * std::cos(turn) + palm * std::sin(turn) + wide * (spread * side)).unit();
            const Vec next = tip + out * (std::array{0.040f, 0.026f, 0.020f}[size_t(k)] * length * size);
            // The middle of the bone has to be taken before `tip` moves on to its end.
            places.push_back(mix(tip, next, 0.5f)), places.push_back(tip = next);
        }
        const float f = r * size;
        // The radii swell at the joints and shrink between them, then taper at the tip; they go
        // with the order of `places`.
        s.limb(places, {f * 1.10f, f * 1.18f, f * 1.02f, f * 1.08f, f * 0.95f, f * 0.99f, f * 0.90f, f * 0.66f}, skin);
        const Vec nail = (out.cross(wide)).unit() * (out.cross(wide).dot(palm) > 0 ? -1.f : 1.f);
        s.ball(tip - out * (0.004f * size) + nail * (f * 0.50f), wide * (f * 0.55f), out * (f * 0.95f),
               nail * (f * 0.30f), [=](float, float) {
                   return Finish{mixed(bare, {1, 0.80f, 0.76f}, 0.5f), 0.4f, 0, -1, true};
               });
    }
    // Each thumb starts at the same root and has four places for the four radii below. In a fist
    // it climbs 0.050 out of the palm to lie over the fingers, for a spell it crosses to the
    // folded ones, and at ease it stays 0.056 aside.
    const std::vector<Vec> thumb = isFist ? std::vector{at(-0.046f, -0.020f, 0), at(-0.022f, -0.038f, 0.010f),
                                                        at(0.002f, -0.036f, 0.034f), at(0.020f, -0.024f, 0.050f)}
                                   : grip == Grip::Spell
                                       ? std::vector{at(-0.046f, -0.020f, 0), at(-0.016f, -0.036f, 0.016f),
                                                     at(0.010f, -0.016f, 0.036f), at(0.022f, 0.006f, 0.044f)}
                                       : std::vector{at(-0.046f, -0.020f, 0), at(-0.018f, -0.042f, 0.010f),
                                                     at(0.010f, -0.054f, 0.020f), at(0.034f, -0.056f, 0.024f)};
    s.limb(thumb, {0.0150f * size, 0.0135f * size, 0.0115f * size, 0.0078f * size}, plain);
}

/// From afar there is only a hand.
void addHand(Sculpture& s, const Outfit& o, Vec elbow, Vec hand, Vec inward, bool isRight, Grip grip) {
    // Talons go before the other choices, so a spirit of the desert has them at any distance.
    // After that a portrait takes the fine hand, a figure far away a single ball, and the rest get
    // a palm with simple fingers.
    if (o.face == "djinn") return addTalons(s, o, elbow, hand, inward, isRight);
    const bool isUnearthly = o.face == "wight" || o.face == "fiend";
    const Colour bare = isUnearthly ? featuresOf(o.face).skin
                        : o.female  ? Colour{0.94f, 0.76f, 0.66f}
                                    : Colour{0.86f, 0.66f, 0.54f};
    // Horned ones wear their hide on their hands too. The lambda is wrapped in Surface so that
    // both branches have one type.
    const Surface skin = isHorned(o) ? hideOf(o) : Surface([=](float, float) {
        return Finish{bare, 0.15f, 0, -1, true};
    });
    // gloved in light they look smaller; demons have fists like hammers
    const float size = (o.female ? 0.88f : 1.f) * (o.close ? 1.16f : 1.f) * (isHorned(o) ? 1.4f : 1.f);
    const Vec along = (hand - elbow).unit(), palm = (inward - along * along.dot(inward)).unit(),
              wide = along.cross(palm) * (isRight ? -1.f : 1.f);  // toward the little finger
    // The fine hand gets a size of its own, since `size` above is meant for the simple one. Horned
    // ones keep the simple hand even in a portrait.
    if (o.portrait && !isHorned(o))
        return addFineHand(s, bare, elbow, hand, inward, isRight, grip, o.female ? 0.92f : 1.14f);
    if (!o.close) return s.ball(hand, wide * (0.040f * size), along * (0.046f * size), palm * (0.032f * size), skin);
    // The palm is set back a little and is flatter than the single ball seen from afar, because
    // fingers now take up the front of the hand.
    s.ball(hand - along * 0.01f, wide * (0.038f * size), along * (0.042f * size), palm * (0.022f * size), skin);
    for (int i = 0; i < 4; ++i) {
        const Vec root = hand + along * (0.024f * size) + wide * ((float(i) - 1.5f) * 0.0185f * size);
        const bool points = grip == Grip::Spell && i < 2;
        // A curl of 0.02 is a stretched finger and 1 a closed one; at ease it grows from 0.16 to
        // 0.46 toward the little finger. The folded fingers of a spell also get 1, as in a fist.
        const float length = (i == 0 || i == 3 ? 0.85f : 1.f) * (points ? 1.35f : 1.f) * size,
                    curl = points               ? 0.02f
                           : grip == Grip::Ease ? 0.16f + 0.10f * float(i)
                                                : 1.f;
        // With a curl of 1 and a length of 1 the last three places lie 0.026, 0.0225 and 0.0033
        // ahead of the root and up to 0.05 out of the palm, so the finger folds back on itself.
        // Near 0 it runs straight on to 0.066.
        s.limb({root, root + along * (0.026f * length) + palm * (0.012f * curl),
                root + along * (0.05f * length * (1 - 0.55f * curl)) + palm * (0.042f * curl),
                root + along * (0.066f * length * (1 - 0.95f * curl)) + palm * (0.05f * curl)},
               {0.0115f * size, 0.0115f * size, 0.010f * size, 0.007f * size}, skin);
    }
    // It starts on the side away from the little finger and leans over the palm, so one shape
    // serves for every grip.
    const Vec thumb = hand - along * 0.016f - wide * (0.034f * size) + palm * 0.008f;
    s.limb({thumb, thumb + along * 0.028f - wide * 0.006f + palm * 0.018f, thumb + along * 0.05f + palm * 0.034f},
           {0.014f * size, 0.012f * size, 0.008f * size}, skin);
}

/// A warrior's scarf, wound up to the chin, or the two edges of a robe crossed before the chest.
void addCollar(Sculpture& s, const Outfit& o, const Bones& b, Colour trim) {
    // Armour gets the scarf at any distance. For the other cuts there are two pairs of crossed
    // edges, and these are built only when the figure is seen from near.
    if (o.cut == Outfit::Cut::Armour) {
        const auto ring = [&](float high, float w, float d) {
            return Ring{b.neck + b.up * high + b.ahead * (0.012f * softly(-0.05f, 0.03f, high)), b.right * -w,
                        b.ahead * d};
        };
        // The last ring lies lower than the one before it and is narrower, so the scarf's upper
        // edge rolls inward and has no sharp rim.
        std::vector<Ring> scarf{ring(-0.064f, 0.112f, 0.100f), ring(-0.046f, 0.122f, 0.112f),
                                ring(-0.016f, 0.100f, 0.096f), ring(0.010f, 0.082f, 0.080f),
                                ring(0.030f, 0.080f, 0.080f),  ring(0.038f, 0.074f, 0.074f),
                                ring(0.030f, 0.064f, 0.064f)};
        if (o.close) scarf = rounder(scarf, 6);
        return s.tube(scarf, plain(o.colour("scarf", mixed(o.cloth, {0.8f, 0.1f, 0.08f}, 0.35f)), 0.1f),
                      o.close ? 72 : 28, [near = o.portrait](float u, float v) {  // it is wound aslant
                          // Four windings from bottom to top, shifted by a sine of u so that they
                          // run aslant. Here and below u enters in whole turns, and so the cloth
                          // closes without a step.
                          const float turn = v * 4 + 0.5f * std::sin(2 * pi * u + 0.6f),
                                      wound = std::sin(2 * pi * turn);
                          if (!near) return 1 + 0.05f * wound + 0.02f * std::sin(2 * pi * (3 * u + 2 * v));
                          const float crease = std::sin(2 * pi * (7 * v - 2 * u + 0.3f * std::sin(6 * pi * u)));
                          // A sine times its own amount keeps its sign but flattens the middle,
                          // 0.5 becoming 0.25: narrow ridges and furrows instead of soft waves.
                          return 1 + 0.07f * wound * std::abs(wound) + 0.035f * crease * std::abs(crease);
                      });
    }
    if (!o.close) return;  // from afar the painted edges are enough
    const float chest = o.female ? 0.122f : 0.131f;
    // Lays one pair of edges around the neck. It is called for the shirt first and then for the
    // robe, whose larger `over` keeps it outside the shirt.
    const auto edge = [&](float lift, float wide, float over, const Surface& surface) {
        for (const float side : {1.f, -1.f}) {  // the left one lies over the right one
            // Both edges take the same way down to the chest, so the left one needs these 0.007
            // more or the two would cut through each other.
            const float out = over + (side > 0 ? 0.007f : 0.f);
            const auto at = [&](float x, float y, float z) {
                return b.neck - b.right * (side * x) + b.up * (y + lift) + b.ahead * z;
            };
            // The way begins behind the neck and comes over the shoulder to the front; x is
            // counted toward the edge's own side and becomes negative once it has crossed the
            // middle.
            std::vector<Vec> path{at(0.0f, 0.020f, -0.076f - over), at(0.052f + over, 0.018f, -0.051f),
                                  at(0.074f + over, 0.004f, 0.005f)};
            const bool hidden =  // under what lies on the shoulders
                !o.wears("collar").empty() || o.wears("chest") == "stole";
            // Where something else covers the chest the edges end close below the throat, or they
            // would show through it.
            if (hidden)
                path.insert(path.end(), {at(0.040f, -0.030f, 0.058f + out), at(-0.006f, -0.066f, 0.070f + out)});
            else path.insert(path.end(), {at(0.055f, -0.040f, 0.066f + out), at(0.012f, -0.100f, chest * 0.82f + out)});
            // The left edge goes on across the body toward the right hip. The right one ends soon
            // after, nearer to the body, where the left one covers it.
            if (!hidden && side > 0)
                path.insert(path.end(), {at(-0.035f, -0.170f, chest + out), at(-0.072f, -0.270f, chest + 0.5f * out),
                                         at(-0.092f, -0.360f, chest * 0.80f), at(-0.098f, -0.420f, chest * 0.68f)});
            else if (!hidden) path.push_back(at(-0.022f, -0.155f, chest * 0.78f));
            // The number of places differs, 5 when hidden, else 9 for the left and 6 for the
            // right, so the widths are counted from the path.
            s.leaf(path, std::vector<float>(path.size(), hidden ? 0.7f * wide : wide),
                   b.right * (-side * 0.8f) + b.ahead + b.up * 0.2f, surface, 0.006f);
        }
    };
    edge(0.012f, 0.016f, 0, plain(mixed(o.under, {1, 1, 1}, 0.5f), 0.1f));
    // u runs around the flat cross-section, so the cosine is near 1 or -1 at its two rims: those
    // become the raised trim, and the cloth lies between.
    edge(-0.006f, 0.020f, 0.009f, [=, cloth = mixed(trim, o.cloth, 0.25f)](float u, float) {
        const float across = std::abs(std::cos(2 * pi * u));
        return across > 0.86f ? Finish{trim, 0.6f, 0, 0.003f} : Finish{cloth, 0.2f, 0, 0.001f};
    });
}

/// What a skirt shows of a leg: without shins only the shoe.
void addLeg(Sculpture& s, const Bones& b, int side, bool shins, bool thighs, float stout, bool close,
            const Surface& trousers, const Surface& boot, const Surface& shoe, const Surface& sole) {
    // Draws what is asked for of thigh and shin, and then a shoe with its sole in any case.
    // `stout` thickens the shin and widens the shoe, but leaves the thigh as it is.
    const Vec ankle = b.foot[side];
    if (shins) {
        // A whole thigh starts at the hip; under a longer skirt its lower half will do, and it is
        // thinner so that it stays inside.
        if (thighs)
            s.limb({mix(b.hip[side], b.knee[side], 0.05f), mix(b.hip[side], b.knee[side], 0.5f), b.knee[side]},
                   {0.088f, 0.086f, 0.064f}, trousers);
        else
            s.limb({mix(b.hip[side], b.knee[side], 0.5f), mix(b.hip[side], b.knee[side], 0.85f), b.knee[side]},
                   {0.062f, 0.064f, 0.060f}, trousers);
        // The boot begins 0.03 above the knee and a little before it, so that it overlaps the end
        // of the thigh when the knee bends.
        s.limb({b.knee[side] + Vec{0, 0.03f, 0.012f}, mix(b.knee[side], ankle, 0.3f), mix(b.knee[side], ankle, 0.75f),
                ankle},
               {0.066f * stout, 0.072f * stout, 0.052f * stout, 0.045f * stout}, boot);
    }
    // toes point outward, and down where the leg swings
    const Vec ahead = Vec{side ? 0.30f : -0.30f, 0, 1}.unit(), shin = (b.knee[side] - ankle).unit();
    // With the ankle at 0.07 or lower the foot lies flat. Higher up it turns toward a right angle
    // with the shin, halfway at about 0.14 and wholly from about 0.21 on.
    const Vec along =
        mix(ahead, (ahead - shin * ahead.dot(shin)).unit(), std::clamp((ankle.y - 0.07f) * 7, 0.f, 1.f)).unit();
    const Vec wide = Vec{0, 1, 0}.cross(along).unit(), high = along.cross(wide);
    // Takes the lower and upper bound of a section and makes of them its middle and half height:
    // -0.052 and 0.034 give a middle of -0.009 and a half height of 0.043.
    const auto ring = [&](float far, float w, float low, float top) {
        return Ring{ankle + along * far + high * ((low + top) / 2), wide * (w * stout), high * ((top - low) / 2)};
    };
    const auto part = [&](std::vector<Ring> rings, const Surface& surface) {
        s.tube(close ? rounder(rings, 4) : rings, surface, close ? 28 : 12);
    };
    part({ring(-0.066f, 0.002f, -0.040f, -0.038f), ring(-0.060f, 0.032f, -0.050f, 0.000f),
          ring(-0.020f, 0.044f, -0.052f, 0.034f), ring(0.030f, 0.044f, -0.052f, 0.018f),
          ring(0.080f, 0.046f, -0.052f, -0.004f), ring(0.125f, 0.036f, -0.050f, -0.010f),
          ring(0.152f, 0.018f, -0.040f, -0.004f), ring(0.160f, 0.002f, -0.020f, -0.014f)},
         shoe);
    // The sole's upper side reaches -0.046 while the shoe goes down to -0.052, so they overlap and
    // no gap shows. Its lower side is 0.070 below the ankle, the very height at which a foot still
    // lies flat.
    part({ring(-0.070f, 0.002f, -0.062f, -0.056f), ring(-0.064f, 0.036f, -0.070f, -0.046f),
          ring(0.0f, 0.046f, -0.070f, -0.046f), ring(0.080f, 0.050f, -0.070f, -0.046f),
          ring(0.130f, 0.038f, -0.068f, -0.044f), ring(0.156f, 0.016f, -0.058f, -0.036f),
          ring(0.162f, 0.002f, -0.046f, -0.040f)},
         sole);
}

/// A ring of iron under each sole, on a strap from the saddle.
void addStirrups(Sculpture& s, const Bones& b, Colour metal) {
    for (int side = 0; side < 2; ++side) {
        const float out = side ? 1.f : -1.f;
        // Moved ahead of the ankle so that the ball of the foot rests in it. The lowest point is
        // 0.094 below the ankle, beneath the sole at 0.070.
        const Vec middle = b.foot[side] + Vec{out * 0.018f, -0.010f, 0.055f};
        std::vector<Vec> ring;
        // Thirteen places for twelve steps: the last falls on the first and closes the ring.
        for (int i = 0; i <= 12; ++i) {
            const float a = 2 * pi * float(i) / 12;
            ring.push_back(middle + Vec{0.066f * std::sin(a), 0.084f * std::cos(a), 0});
        }
        s.limb(ring, std::vector<float>(ring.size(), 0.010f), plain(metal, 0.8f));
        // ring[0] is the top, where sine is 0 and cosine 1, so the strap must take that one.
        s.limb({ring[0], b.hips + Vec{out * 0.30f, -0.14f, 0.08f}}, {0.011f, 0.011f},
               plain({0.16f, 0.09f, 0.06f}, 0.3f));
    }
}

/// In the saddle it parts: each half lies over a thigh and falls from the knee.
void addPartedSkirt(Sculpture& s, const Bones& b, float waistWide, float length, float flare, const Surface& surface,
                    const std::function<float(float, float)>& relief, bool close) {
    // Makes one tube for each leg along a smooth way from the waist over the thigh and knee. Rings
    // are set at even distances on that way, and the pattern of the one skirt is then shared out
    // between the two tubes.
    const Vec waist = b.hips + Vec{0, 0.09f, 0};
    for (int side = 0; side < 2; ++side) {
        const float out = side ? 1.f : -1.f;
        // Below the knee the cloth follows the shin for three fifths and its own weight for the
        // rest.
        const Vec knee = b.knee[side] + Vec{0, 0.015f, 0},
                  shin = mix(b.foot[side] - b.knee[side], {0, -0.42f, 0}, 0.4f);
        const std::vector<Vec> way =
            curveThrough<Vec>({waist + Vec{out * 0.035f, 0, 0}, b.hip[side] + Vec{out * 0.015f, 0.01f, 0.02f},
                               mix(b.hip[side], knee, 0.55f) + Vec{0, 0.01f, 0}, knee, knee + shin * 0.5f, knee + shin,
                               knee + shin * 1.3f},
                              6);
        float whole = 0;
        for (size_t i = 1; i < way.size(); ++i) whole += (way[i] - way[i - 1]).length();
        // Here `length` is a distance along the leg and not a share of the height; it cannot go
        // beyond the end of the way.
        const float far = std::min(whole, 0.98f * length);
        std::vector<Ring> rings;
        const int steps = close ? 24 : 14;
        for (int i = 0; i <= steps; ++i) {
            const float t = float(i) / float(steps);
            float left = t * far;
            size_t k = 1;
            // Walks along the pieces until the remaining distance lies within one. The first
            // condition stops at the last piece, so a rounding error at the end cannot lead past
            // the vector.
            while (k + 1 < way.size() && left > (way[k] - way[k - 1]).length())
                left -= (way[k] - way[k - 1]).length(), ++k;
            // `wide` is the x axis made perpendicular to the way, so a ring never shears where the
            // leg bends.
            const Vec along = (way[k] - way[k - 1]).unit(), at = way[k - 1] + along * left,
                      wide = (Vec{1, 0, 0} - along * along.x).unit(), high = along.cross(wide);
            // Over the first quarter of a unit the tube narrows from the waist to the thigh.
            // Beyond half a unit it widens by `flare`, more in its height than aside.
            const float reach = t * far, room = std::lerp(waistWide * 0.80f, 0.098f, std::min(1.f, reach * 4)),
                        falls = std::max(0.f, reach - 0.50f);
            rings.push_back({at, wide * (room + 0.6f * flare * falls), high * (room * 0.96f + 1.9f * flare * falls)});
        }
        // the edges of its opening meet on the inner side of each thigh
        const auto around = [side](float u) {
            // Turns a tube's own u into that of the whole skirt. For side 0 it runs from 0.25 to
            // 0.75; for side 1 from 0.75 through 1, which is 0, to 0.25. So both tubes meet at
            // 0.25, where the front opens, and at 0.75 behind.
            const float from = side ? (u < 0.5f ? u : u - 1) : u - 0.5f, at = (side ? 0.f : 0.5f) + 0.5f * from;
            return at < 0 ? at + 1 : at;
        };
        // `relief` may be empty, and calling an empty std::function throws, hence the test.
        s.tube(
            rings, [=](float u, float v) { return surface(around(u), v); }, close ? 72 : 24,
            [=](float u, float v) { return relief ? relief(around(u), v) : 1.f; });
    }
}

/// A skirt that hangs from the waist and gives way to the legs; `length` 1 reaches the floor. One of several `layers` is not
/// stretched toward what lies below, so that the inner one stays inside.
void addSkirt(Sculpture& s, const Bones& b, float waistWide, float length, float flare, const Surface& surface,
              const std::function<float(float, float)>& relief = {}, bool close = false, bool layers = false) {
    // Hoops are laid from waist to hem, widened until the legs fit inside, and then stretched for
    // a stride. Whoever rides gets two halves instead, and there `layers` has no part.
    if (b.astride) return addPartedSkirt(s, b, waistWide, length, flare, surface, relief, close);
    struct Hoop {
        Vec at;
        float wide, front, back;  // how far it reaches aside, ahead and behind
    };
    std::vector<Hoop> hoops;
    const Vec waist = b.hips + Vec{0, 0.09f, 0};
    const int steps = close ? 24 : 12;
    for (int i = 0; i <= steps; ++i) {
        // Length 1 ends 0.04 above the floor, length 0 at the waist.
        const float t = float(i) / float(steps), y = std::lerp(waist.y, waist.y - (waist.y - 0.04f) * length, t);
        // where the legs are at this height
        const auto leg = [&](int side) {
            // Finds the piece of the leg at this height and the place on it. The least height of
            // 0.01 keeps the division sound when a knee is lifted as high as the hip.
            const bool above = y > b.knee[side].y;
            const Vec from = above ? b.hip[side] : b.knee[side], to = above ? b.knee[side] : b.foot[side];
            return mix(from, to, std::clamp((from.y - y) / std::max(from.y - to.y, 0.01f), 0.f, 1.f));
        };
        const Vec r = leg(0), l = leg(1), middle = mix(r, l, 0.5f);
        const float apart = std::abs(l.x - r.x) / 2, ahead = std::abs(l.z - r.z) / 2;
        // The last share of `room` counts when the feet are apart both aside and ahead, for an
        // ellipse is narrowest toward its diagonals. `below` hands over from the waist's size to
        // that of the legs within the first 0.38 of the length.
        const float room = 0.092f + flare * t + 0.35f * std::min(apart, ahead), below = std::min(1.f, t * 2.6f);
        const Vec at{std::lerp(waist.x, middle.x, t), y, std::lerp(waist.z, middle.z, std::min(1.f, t * 1.6f))};
        const float deep = std::lerp(waistWide * 0.72f, ahead + room * 0.98f, below);
        Hoop hoop{at, std::lerp(waistWide, apart + room, below), deep, deep};
        // Grows the hoop until a leg of that thickness fits in: first aside, then in depth,
        // because the ellipse's depth at x depends on its width. A later call may widen it again,
        // which can only give an earlier leg more room.
        const auto cover = [&](Vec leg, float thick) {
            const float x = std::abs(leg.x - at.x) + 0.7f * thick, z = std::abs(leg.z - at.z) + 0.9f * thick;
            // The width is at least 1.12 times x, so the root below is never taken of less than
            // about 0.2. For legs far ahead the factor grows to 1.4; otherwise the depth would
            // have to be more than twice z.
            hoop.wide = std::max(hoop.wide, std::lerp(1.12f, 1.4f, std::min(1.f, 4 * std::abs(leg.z - at.z))) * x);
            float& reach = leg.z > at.z ? hoop.front : hoop.back;
            reach = std::max(reach, z / std::sqrt(1 - x * x / (hoop.wide * hoop.wide)));
        };
        for (int side = 0; side < 2; ++side) {  // a knee that is both aside and ahead would come through
            constexpr float thick = 0.094f;
            // At the waist the legs have no thickness yet, or they would burst the belt; they have
            // all of it from a fifth of the way down.
            cover(side ? l : r, thick * std::min(1.f, t * 5));
            // The knee counts as a ball, of which this height cuts a circle: 0.05 away from its
            // middle, a radius of 0.094 leaves 0.080.
            if (const float off = std::abs(y - b.knee[side].y); off < thick)
                cover(b.knee[side], std::sqrt(thick * thick - off * off));
        }
        hoops.push_back(hoop);
    }
    // of whoever strides, it is stretched from the waist to whatever holds it out, and falls from there
    const Vec step = b.foot[0] - b.foot[1];
    // A stride of up to 0.25 leaves the skirt as it is, one of 0.40 stretches it fully, and 0.325
    // by half. A lifted foot counts double.
    const float stride = std::max(std::abs(step.z), 2 * std::abs(step.y)),
                taut = std::clamp((stride - 0.25f) / 0.15f, 0.f, 1.f);
    // Works on the outline before or behind him, `way` being the sign of z. From the top down, a
    // hoop is held out by the straight line from the one above to whichever lower one reaches
    // farthest, and it may draw in by no more than `slope` for its drop. It must go downward,
    // since each step uses the hoop above as already moved.
    const auto drape = [&](float Hoop::*reach, float way, float slope) {
        const auto at = [&](size_t i) { return way * hoops[i].at.z + hoops[i].*reach; };
        for (size_t i = 1; i < hoops.size(); ++i) {
            float far = std::max(at(i), at(i - 1) - slope * (hoops[i - 1].at.y - hoops[i].at.y));
            // The hoops have even distances, so the line from hoop i - 1 to hoop k passes i at 1 /
            // (k - i + 1) of its way. With `layers` this loop does not run at all.
            for (size_t k = i + 1; k < hoops.size() && !layers; ++k)
                far = std::max(far, std::lerp(at(i - 1), at(k), 1 / float(k - i + 1)));
            hoops[i].*reach += taut * (far - at(i));
        }
    };
    drape(&Hoop::front, 1, 0.45f);
    drape(&Hoop::back, -1, 0.10f);
    std::vector<Ring> rings;
    for (const Hoop& hoop : hoops) {  // who stands has as much room behind as ahead; an egg has no corners for a leg
        // In the largest stride 85 hundredths of the difference between front and back remain; at
        // rest there is none, and both take the larger reach.
        const float even = std::max(hoop.front, hoop.back), less = 0.85f * taut,
                    front = std::lerp(even, hoop.front, less), back = std::lerp(even, hoop.back, less);
        // An ellipse has one depth, so the difference goes into its place: a front of 0.3 and a
        // back of 0.2 become a half depth of 0.25, moved 0.05 ahead.
        rings.push_back({hoop.at + Vec{0, 0, (front - back) / 2}, {hoop.wide, 0, 0}, {0, 0, (front + back) / 2}});
    }
    s.tube(rings, surface, close ? 120 : 36, relief);
}

/// What the parts of somebody's clothes have in common.
struct Fit {
    // The trim and the plates each fall back on the outfit's metal when they have no colour of
    // their own.
    Colour gold, plate;
    bool robe, armour;
    bool gown;         // a woman's coat: sleeves that hang, over a skirt down to the ground
    bool stout;        // with no waist
    float wide, deep;  // of the trunk
    float nip;         // how much armour is drawn in at the waist
    Vec waist;
    int around;  // corners of a ring

    // Members are set in the order in which they are declared, and `wide`, `deep` and `nip` read
    // `stout` and `armour`: these must stay above them. Being stout goes before being a woman or
    // armoured, so such a one has the same trunk in any cut.
    Fit(const Outfit& o, const Bones& b)
        : gold(o.colour("trim", o.metal)),
          plate(o.colour("plate", o.metal)),
          robe(o.cut == Outfit::Cut::Robe),
          armour(o.cut == Outfit::Cut::Armour),
          gown(o.cut == Outfit::Cut::Coat && o.female),
          stout(o.wears("build") == "stout"),
          wide(stout      ? 0.150f
               : o.female ? 0.130f
               : armour   ? 0.172f
                          : 0.174f),
          deep(stout      ? 0.118f
               : o.female ? 0.093f
                          : 0.113f),
          nip(stout          ? 1.20f
              : !armour      ? 1
              : o.female     ? 0.84f
              : isGeneral(o) ? 1.05f
                             : 0.93f),
          waist(b.hips + Vec{0, 0.10f, 0}),
          around(o.close ? 72 : 28) {}
};

// Robes and gowns hide the shins unless `strides` is set. The boots' v runs from the knee down to
// the ankle, which is why the cuff has the small values.
void addLegs(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f, bool strides) {
    const Colour leather =
        (f.armour ? o.cloth * 0.3f : mixed(o.cloth, o.under, 0.6f) * 0.34f) + Colour{0.07f, 0.055f, 0.05f};
    const Surface laced = lamellae(o.metal, o.cloth, 4, 9);
    const Surface boots = [=](float u, float v) {
        if (f.armour) {  // a greave over leather
            const bool front = u < 0.5f;
            if ((v > 0.13f && v < 0.16f) || (v > 0.80f && v < 0.84f)) return Finish{f.gold, 0.85f, 0, 0.006f};
            if (v < 0.13f) return Finish{o.cloth * (std::abs(v - 0.07f) < 0.012f ? 0.35f : 0.62f), 0.12f, 0, 0.004f};
            // Only the front half has plates. Both coordinates are stretched to fill their
            // pattern: u from 0 to 0.5, and v from 0.16 to 0.80, so that 0.48 lies in its middle.
            if (front && v < 0.80f) return laced(2 * u, (v - 0.16f) / 0.64f);
            return Finish{o.cloth * 0.25f + Colour{0.12f, 0.09f, 0.08f}, 0.35f, 0, 0};
        }
        return v < 0.12f || std::abs(v - 0.20f) < 0.02f ? Finish{f.gold, 0.4f} : Finish{leather, 0.3f};
    };
    const Surface shoe = [=](float, float v) {
        // v runs from heel to toe, so this caps the toes with metal.
        return f.armour && v > 0.72f ? Finish{f.gold, 0.8f} : Finish{leather, 0.3f};
    };
    for (int side = 0; side < 2; ++side)
        addLeg(s, b, side, (!f.robe && !f.gown) || strides, !o.wears("skirt").empty() || isHero(o),
               isGeneral(o) ? 1.18f : 1.f, o.close, plain(f.armour ? o.under * 0.9f : o.under), boots, shoe,
               plain(isHorned(o) ? o.hair * 0.4f : Colour{0.78f, 0.74f, 0.66f}, 0.1f));
}

/// Folds that run aslant over cloth, seen from near: how far it stands out.
float creased(float u, float v) {
    // As with the scarf, the sine times its own amount sharpens the folds. The result lies between
    // 0 and 0.017, never below the cloth.
    const float fold = std::sin(2 * pi * (2 * u + 2.3f * v) + 2.2f * std::sin(7 * v + 5 * u));
    return 0.0085f * (1 + fold * std::abs(fold));
}

/// Silk of a gown, with clouds of gold thread; on pale silk they take the colour of its hems.
Finish silk(const Outfit& o, const Fit& f, float u, float v, float columns, float rows) {
    const float thread = o.close ? clouds(u, v, columns, rows) : 0;  // from afar it would be grey noise
    // Blue is what tells pale silk from the rest here: above 0.6 the thread takes the trim's
    // colour.
    const Colour gold = o.cloth.b > 0.6f ? f.gold : Colour{1, 0.94f, 0.62f};
    return {mixed(o.cloth, gold, 0.8f * thread), 0.12f + 0.4f * thread, 0, creased(u, v)};
}

/// The coat lies over a pleated skirt, which shows where it opens and below its hem.
void addGownSkirt(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f, float length) {
    // Coat and pleated skirt are one surface, and `inside` decides which of them a point belongs
    // to. Both the colours and the relief ask it, so the step in the cloth follows the painted
    // edge.
    constexpr float hem = 0.80f;
    const auto inside = [](float u, float v) {  // how far from the coat's edge, below 0 where it covers
        // The larger of two distances: into the opening, whose half width grows from 0.035 at the
        // waist to 0.135 at the bottom, and below the hem. At v = 0.9 the second is 0.025, so
        // there the skirt shows all around.
        return std::max(0.10f * (0.35f + v) - std::abs(u - 0.25f), 0.25f * (v - hem));
    };
    addSkirt(
        s, b, f.wide * f.nip * 0.84f, length, 0.08f,
        [=](float u, float v) {
            const float in = inside(u, v);
            if (in > 0) {
                const float fold = std::sin(2 * pi * 46 * u + 2 * std::sin(9 * u + 3 * v));
                if (v > 0.965f) return Finish{f.gold, 0.5f};
                if (v > 0.90f && v < 0.95f && fret(u, (v - 0.90f) / 0.05f, 44)) return Finish{f.gold, 0.4f};
                return Finish{o.under * (0.90f + 0.06f * fold), 0.1f, 0, 0.004f * (1 + fold)};
            }
            // A band of 0.012 just outside the edge becomes the coat's raised border.
            if (in > -0.012f) return Finish{f.gold, 0.5f, 0, 0.012f};
            return silk(o, f, u, v, 20, 11);
        },
        [=, coat = pleats(13, 0.17f), skirt = pleats(19, 0.12f)](float u, float v) {
            // The skirt is drawn in to 0.92 of its pleats, so that the coat lies visibly over it;
            // the change is spread over a narrow strip to avoid a torn edge.
            return std::lerp(coat(u, v), 0.92f * skirt(u, v), softly(-0.002f, 0.022f, inside(u, v)));
        },
        o.close);
}

/// Where a place of his body lies once he has fallen.
Vec fallen(Vec at, const Pose& pose) {
    // Angle and pivot must be those of the turn at the end of heroBody. A fall of 1 is 0.47 of
    // half a circle, nearly 85 degrees, so he does not lie quite flat.
    const Vec feet{0, 0.06f, 0};
    return turned(at - feet, {1, 0, 0}, -pose.fall * pi * 0.47f) + feet;
}

/// What carries a spirit who has no legs: a serpent's body that lies coiled behind it.
void addTail(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f, const Pose& pose) {
    const Colour skin = o.colour("plate", o.cloth), gem = o.colour("gem", f.gold);
    // The walking feet still drive it: their distance along z becomes the swing of the coils.
    const float sway = 0.5f * (pose.leftFoot.z - pose.rightFoot.z);
    const std::vector<Vec> coil{{0, 0.55f, 0.06f},      {0.05f, 0.24f, 0.12f},   {0.26f, 0.13f, -0.02f},
                                {0.22f, 0.12f, -0.42f}, {-0.26f, 0.11f, -0.48f}, {-0.55f, 0.10f, -0.08f},
                                {-0.34f, 0.09f, 0.36f}, {0.18f, 0.07f, 0.46f},   {0.62f, 0.06f, 0.26f},
                                {0.86f, 0.07f, -0.04f}, {0.98f, 0.24f, -0.18f}};
    // Two places in the body and eleven of the coil make thirteen, the number of radii below. The
    // coil follows the hips in x and z but keeps its own height, so it stays on the ground when
    // they rise and sink.
    std::vector<Vec> path{f.waist, b.hips - Vec{0, 0.06f, 0}};
    for (size_t i = 0; i < coil.size(); ++i)  // it winds as it glides
        path.push_back(coil[i] + Vec{b.hips.x + 0.30f * sway * std::sin(0.9f * float(i)), 0, b.hips.z});
    s.limb(path,
           {0.118f, 0.142f, 0.145f, 0.140f, 0.130f, 0.120f, 0.110f, 0.098f, 0.084f, 0.068f, 0.050f, 0.030f, 0.004f},
           [=](float u, float v) {
               // Ninety rows of sixteen scales, every other row shifted by half a scale. The rim
               // is curved: in the middle of a scale the dark edge begins at 0.92 of the row, at
               // its sides already at about 0.55.
               const float row = v * 90, x = u * 16 + (int(row) % 2 ? 0.5f : 0.f), off = x - std::floor(x) - 0.5f,
                           in = row - std::floor(row), rim = in + 1.5f * off * off,
                           ring = softly(0.55f, 0.9f, std::sin(v * 62));
               const Colour c = mixed(skin, gem, 0.65f * ring);
               return Finish{rim > 0.92f ? c * 0.45f : c * (0.85f + 0.3f * in), 0.45f, 0.05f, 0.003f * in};
           });
}

/// Or a storm: when he falls, it still touches the ground where he stood.
void addStorm(Sculpture& s, const Outfit& o, const Fit& f, const Pose& pose) {
    // The storm is added after the body was broadened and turned, so it has to allow for both by
    // itself: here with a factor, below by asking where the fallen waist lies.
    const float wide = 0.95f * f.wide * (isBroad(o) ? 1.24f : 1.f);
    Whirl{.waist = fallen(f.waist, pose),
          .wide = wide,
          .turn = pose.whirl,
          .lag = 0.9f * pose.drag,
          .deep = o.colour("plate", o.cloth),
          .pale = o.under,
          .close = o.close}
        .addTo(s);
}

/// A wrapped skirt: its front opens over what is worn below.
void addSkirts(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f, float drag) {
    // A general has guards on his thighs in place of any skirt. The others go by cut, and heroes
    // on foot get loose flaps.
    if (isGeneral(o)) return addThighGuards(s, o, b, f.deep);
    // Makes the surface of a wrapped skirt. The tests go from what lies on top to what lies below,
    // so the hem and its embroidery run across the opening, and the opening's edge cuts the woven
    // pattern.
    const auto folds = [=](Colour cloth, Colour hem, float slit) {
        return [=](float u, float v) {
            // A slit of 0.16 is 0.028 to either side at the waist and 0.108 at the bottom.
            const float front = std::abs(u - 0.25f), open = slit * 0.5f * (0.35f + v);  // u begins at the left side
            if (v > 0.95f) return Finish{hem, 0.5f};
            if (o.splendour >= 3 && fret(u, (v - 0.82f) / 0.10f, 30)) return Finish{hem, 0.5f};  // embroidery
            if (front < open) return Finish{o.under * (v > 0.9f ? 0.85f : 1.f), 0.1f};
            if (front < open + 0.012f) return Finish{hem, 0.5f};
            if (o.splendour >= 4 && v > 0.1f && v < 0.78f && woven(u, v, 20, 11))
                return Finish{mixed(cloth, hem, 0.55f), 0.4f};
            return Finish{cloth, 0.12f};
        };
    };
    // whoever runs kicks the hem up; men show their boots below it
    const float length = (f.robe && !o.female ? 0.88f : 1.f) - std::clamp(drag - 0.05f, 0.f, 0.12f) * 1.8f;
    // A man in no robe has flaps that grow with his splendour: 0.76 at 3, and from 5 on 0.92, the
    // same as with a robe. In the saddle he goes on to the skirts below, which can part.
    if (isHero(o) && !b.astride)
        return addFlaps(s, o, b, f.robe ? 0.92f : 0.52f + 0.08f * float(std::min(o.splendour, 5)),
                        [=, long_ = folds(o.cloth, f.gold, 0.08f)](float u, float v) {
                            const float side = std::abs(std::abs(u - 0.5f) - 0.25f) * 4;  // 1 at both edges
                            if (v > 0.95f || side > 0.92f) return Finish{f.gold, 0.45f, 0, 0.005f};
                            if (f.robe) return long_(u, v);
                            if (v > 0.87f || side > 0.82f) return Finish{mixed(o.under, o.cloth, 0.1f), 0.15f};
                            if (o.splendour >= 4 && woven(u, v, 18, 10))
                                return Finish{mixed(o.cloth, f.gold, 0.55f), 0.4f};
                            return Finish{o.cloth, 0.12f, 0, o.close ? 0.6f * creased(2 * u, v) : -1};
                        });
    if (f.robe)
        addSkirt(s, b, f.wide * 0.84f, length, o.female ? 0.075f : 0.035f,  // it falls, and stands out from nobody
                 folds(o.cloth, f.gold, o.female ? 0.10f : 0.16f), pleats(13, o.female ? 0.11f : 0.09f), o.close);
    // A gown is a woman's coat, so what follows is for men's coats alone.
    if (f.gown) addGownSkirt(s, o, b, f, length);
    else if (o.cut == Outfit::Cut::Coat) {
        const bool isJacket = !o.wears("skirt").empty();  // a boy's ends at his hips
        const float low = !isJacket ? 0.74f : o.wears("skirt") == "hips" ? 0.24f : 0.38f;
        addSkirt(s, b, f.wide * 0.84f, low, isJacket ? 0.125f : 0.085f,
                 folds(o.cloth, f.gold, isJacket ? 0.10f : 0.20f), pleats(11, 0.14f), o.close);
    }
    if (f.armour && o.wears("skirt") == "short") {  // tassets over the hips and a strip of cloth: the legs are free
        const Surface plates = scales(o.metal, o.cloth, 4, 26);
        // Nothing is worn in the way of pleats, hence the empty relief; the last argument keeps
        // these plates from being stretched by a stride.
        addSkirt(
            s, b, f.wide * 0.95f * f.nip, 0.24f, 0.075f,
            [=](float u, float v) {
                return v > 0.88f ? Finish{f.gold, 0.75f, 0, 0.004f} : plates(u, v);
            },
            {}, o.close, true);
        // The same strip hangs before and behind, with `ahead` as its sign.
        for (const float ahead : {1.f, -1.f}) {
            std::vector<Vec> path;
            for (int i = 0; i <= 5; ++i) {
                // Within the first fifth of its way the strip moves out from the belt to 0.225,
                // where it clears the tassets, and then falls straight. Six places go with the six
                // widths below.
                const float t = float(i) / 5, below = std::min(1.f, 5 * t),
                            far = std::lerp(1.25f * f.deep, 0.225f, below);
                // over the plates, which do not turn with his breast
                const Vec out = mix(b.ahead, {0, 0, 1}, below).unit();
                path.push_back(f.waist + out * (ahead * far) - Vec{0, 0.58f * t, 0});
            }
            s.leaf(
                path, {0.080f, 0.088f, 0.092f, 0.092f, 0.080f, 0.020f}, Vec{0, 0, ahead},
                [=, cloth = o.cloth](float u, float v) {
                    const float edge = std::abs(std::cos(2 * pi * u));
                    if (edge > 0.84f || (v > 0.70f && v < 0.75f)) return Finish{f.gold, 0.6f, 0, 0.004f};
                    return Finish{cloth * (clouds(edge, v, 2, 4) > 0.5f ? 1.35f : 1.f), 0.15f};
                },
                0.008f);
        }
    } else if (f.armour) {
        // The cloth is longer than the plates over it: 0.57 against 0.41 for men, 0.74 against
        // 0.31 for women. Both are skirts of their own, built as layers so that a stride does not
        // push the inner through the outer.
        const float hanging = o.female ? 0.74f : 0.57f, plated = o.female ? 0.31f : 0.41f;
        addSkirt(
            s, b, f.wide * 0.82f * f.nip, hanging, o.female ? 0.095f : 0.050f,
            folds(o.cloth, f.gold, o.female ? 0.12f : 0.02f),
            [pleat = pleats(12, o.female ? 0.14f : 0.10f), end = plated / hanging](float u, float v) {
                // `end` is where the plates stop on the cloth's own v, 0.72 for men. Above it the
                // pleats are squeezed to 0.58, and they open over the last 0.14 before it.
                return pleat(u, v) * std::lerp(0.58f, 1.f, softly(end - 0.14f, end, v));  // drawn in below the plates
            },
            o.close, true);
        const Surface plates = scales(o.metal, o.cloth, 6, 30);
        const Colour cloth = o.cloth;
        addSkirt(
            s, b, f.wide * 0.95f * f.nip, plated, o.female ? 0.085f : 0.062f,
            [=](float u, float v) {
                // Distances to the middle of the front and to the nearest side. The sides are at u
                // = 0.5 and at 0, which is also 1, so that one needs both ends.
                const float front = std::abs(u - 0.25f), slit = std::min(std::abs(u - 0.5f), std::min(u, 1 - u));
                if (front < 0.036f) return front > 0.028f ? Finish{f.gold, 0.7f} : Finish{cloth, 0.15f};
                if (slit < 0.008f) return Finish{cloth * 0.25f};
                if (v > 0.93f || slit < 0.018f) return Finish{f.gold, 0.75f};
                return plates(u, v);
            },
            {}, o.close, true);
    }
}

/// From the waist to the neck.
void addTrunk(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f) {
    if (isGeneral(o)) return addBreastplate(s, o, b, f.wide, f.deep);
    // The first axis points to his left, so u = 0 is his left side and u = 0.25 his breast; the
    // surfaces of trunk and belt count on that.
    const auto ring = [&](Vec at, float w, float d) { return Ring{at, b.right * -w, b.ahead * d}; };
    const bool laced = o.wears("chest") == "lamellar";
    const Surface plates = laced ? lamellae(o.metal, o.cloth, 8, 34) : scales(o.metal, o.cloth, 9, 30);
    const Surface trunk = [=](float u, float v) {
        const float x = std::cos(2 * pi * u);  // his left side is 1
        const bool ahead = u < 0.5f;
        if (f.armour) {
            if (v > 0.80f) return v < 0.83f ? Finish{f.gold, 0.8f} : Finish{o.cloth, 0.15f};
            return plates(u, v);
        }
        if (v > 0.93f)
            return Finish{v > 0.955f && ahead && std::abs(x) < 0.8f ? Colour{0.80f, 0.60f, 0.48f} : f.gold, 0.3f};
        if (ahead) {  // the left side is wrapped over the right one
            // Both edges begin 0.42 from the middle at v = 0.95 and run down across the breast.
            // They meet at about v = 0.67 in the middle, and between them above that the shirt and
            // the throat are seen. The left one is tested first, so it lies on top.
            const float left = std::lerp(0.42f, -0.75f, (0.95f - v) / 0.80f),
                        right = std::lerp(-0.42f, 0.5f, (0.95f - v) / 0.62f);
            if (x > left) {
                if (x < left + 0.15f) return x < left + 0.03f ? Finish{f.gold * 0.6f, 0.3f} : Finish{f.gold, 0.35f};
            } else if (x < right) {
                if (x > right - 0.15f) return Finish{f.gold * 0.85f, 0.35f};
            } else if (v > 0.52f) {
                const float inner = std::min(x - right, left - x);
                return inner < 0.13f ? Finish{mixed(o.under, {1, 1, 1}, 0.5f), 0.1f}
                                     : Finish{{0.84f, 0.64f, 0.52f}, 0.15f};
            }
        }
        // The folds are taken from the amount of x, which is the same at u = 0 and 1; so they show
        // no seam there.
        const float height = o.close ? creased(std::abs(x), 1.4f * v) : -1;
        if (o.splendour >= 4 && woven(u, v, 12, 6)) return Finish{mixed(o.cloth, f.gold, 0.55f), 0.4f, 0, height};
        return Finish{o.cloth, 0.12f, 0, height};
    };
    // In a portrait the plates are laid one by one over the trunk, whose painted ones remain
    // below. The function places them on an arc of 1.9 radians to each side of the breast,
    // narrower by up to 17 hundredths toward the shoulders.
    if (laced && o.portrait)
        layPlates(
            s,
            [&](float u, float v) {
                const float around = std::lerp(-1.9f, 1.9f, u), high = std::lerp(0.112f, -0.06f, v),
                            narrow = 1 - 0.17f * softly(0.03f, 0.11f, high);
                return b.at(f.wide * 1.10f * narrow * std::sin(around), high,
                            f.deep * 1.20f * narrow * std::cos(around));
            },
            b.chest, 3, 17, f.plate, o.cloth);
    // `nip` works on the two lowest rings alone, so waists change while shoulders stay. From the
    // third ring the trunk widens to the chest and then closes in steps up to the neck.
    std::vector<Ring> chest{ring(f.waist - b.up * 0.03f, f.wide * 0.78f * f.nip, f.deep * 0.95f),
                            ring(mix(f.waist, b.chest, 0.35f), f.wide * 0.82f * f.nip, f.deep * 0.96f),
                            ring(mix(f.waist, b.chest, 0.75f) + b.ahead * (o.female ? 0.022f : 0.01f), f.wide * 1.0f,
                                 f.deep * (!o.female  ? 1.18f
                                           : f.armour ? 1.42f
                                                      : 1.32f)),
                            ring(b.chest + b.up * 0.04f, f.wide * 1.06f, f.deep * 1.12f),
                            ring(b.chest + b.up * 0.095f, f.wide * 0.90f, f.deep * 0.92f),
                            ring(b.chest + b.up * 0.135f, f.wide * 0.62f, f.deep * 0.76f),
                            ring(b.neck - b.up * 0.01f, 0.074f, 0.068f),
                            ring(b.neck + b.up * 0.012f, 0.066f, 0.06f)};
    if (o.close) chest = rounder(chest, 6);
    const bool cloth = !f.armour;
    // Plates are hard and keep a factor of 1. In cloth the gathers are strongest at the belt and
    // gone at v = 0.75. The second share lives between 0.40 and 0.92, and its squared cosine makes
    // both sides alike.
    s.tube(chest, trunk, f.around, [=](float u, float v) {  // cloth is gathered at the belt, and drawn toward the arms
        if (!cloth) return 1.f;
        const float drawn = o.close ? 0.014f * softly(0.40f, 0.65f, v) * softly(0.92f, 0.80f, v) : 0;
        return 1 + 0.05f * softly(0.75f, 0, v) * std::sin(17 * 2 * pi * u + 2 * std::sin(6 * pi * u)) +
               drawn * std::sin(30 * v + 9 * std::cos(2 * pi * u) * std::cos(2 * pi * u));
    });
}

/// A broad one with a clasp.
void addBelt(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f) {
    const auto ring = [&](Vec at, float w, float d) { return Ring{at, b.right * -w, b.ahead * d}; };
    // It contains the same `nip` as the trunk, so the belt stays outside whatever waist it goes
    // around.
    const float girth = (o.female ? 0.94f : 0.90f) * f.nip;
    s.tube(
        {ring(f.waist - b.up * 0.045f, f.wide * girth, f.deep * 1.10f),
         ring(f.waist - b.up * 0.035f, f.wide * (girth + 0.03f), f.deep * 1.15f),
         ring(f.waist + b.up * 0.035f, f.wide * (girth + 0.01f), f.deep * 1.13f),
         ring(f.waist + b.up * 0.045f, f.wide * (girth - 0.02f), f.deep * 1.08f)},
        [=](float u, float v) {
            if (v < 0.3f || v > 0.7f) return Finish{f.gold, 0.75f};
            // From -0.5 to 0.5 within each of sixteen parts; armour has a metal stud in the middle
            // of each.
            const float x = u * 16 - std::floor(u * 16) - 0.5f;
            if (f.armour && std::abs(x) < 0.12f) return Finish{f.gold, 0.7f};
            return Finish{f.armour ? o.cloth * 0.45f : mixed(o.cloth * 0.5f, o.under, 0.2f), 0.25f};
        },
        f.around);
    // At 1.16 of the depth, just outside the belt's widest 1.15. The stone's front then stands
    // 0.008 before that of the clasp.
    const Vec clasp = f.waist + b.ahead * (f.deep * 1.16f);
    s.ball(clasp, b.right * -0.042f, b.up * 0.040f, b.ahead * 0.018f, plain(f.gold, 0.9f));
    s.ball(clasp + b.ahead * 0.010f, b.right * -0.022f, b.up * 0.022f, b.ahead * 0.016f,
           plain(f.armour ? Colour{0.75f, 0.10f, 0.08f} : Colour{0.35f, 0.85f, 0.62f}, 0.9f));
}

// A sleeve or bare hide down to the elbow, then a bracer that ends at 0.84 of the forearm and
// leaves the wrist to the hand.
void addPlatedArm(Sculpture& s, const Outfit& o, const Fit& f, Vec a, Vec e, Vec h) {
    const Vec down = (e - a).unit();
    const bool isDjinn = o.face == "djinn";
    const float strong = isBroad(o) ? 1.22f : 1;
    if (isHorned(o) || isDjinn)
        s.limb({a + down * 0.02f, mix(a, e, 0.42f), e}, {0.074f, isDjinn ? 0.080f : 0.100f, 0.066f},
               isDjinn ? sandy(o) : hideOf(o));
    else
        s.limb({a + down * 0.05f, mix(a, e, 0.5f), e}, {0.050f, 0.060f * strong, 0.050f * strong},
               plain(o.cloth, 0.1f));
    s.limb({e, mix(e, h, 0.45f), mix(e, h, 0.84f)}, {0.050f * strong, 0.054f * strong, 0.040f}, [=](float, float v) {
        // Gold at both ends, and between them seven bands with a dark line in the middle of each.
        return v < 0.16f || v > 0.84f
                   ? Finish{f.gold, 0.8f}
                   : Finish{f.plate * (std::abs(std::fmod(v * 7, 1.f) - 0.5f) < 0.08f ? 0.45f : 0.88f), 0.75f};
    });
}

/// It opens toward the hand and hangs down.
void addSleeve(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f, int side) {
    // Heroes wear another kind of sleeve. The rest get a tight tube to the elbow, a wide one from
    // there, and mostly a lining to look into.
    if (isHero(o))
        return addWideSleeve(s, o, b, side, [=](float u, float v) {
            if (o.splendour >= 4 && woven(u, v, 9, 8)) return Finish{mixed(o.cloth, f.gold, 0.5f), 0.4f};
            return Finish{o.cloth, 0.12f, 0, o.close ? 0.6f * creased(u, v) : -1};
        });
    const Vec &a = b.shoulder[side], &e = b.elbow[side], &h = b.hand[side];
    const float out = side ? -1.f : 1.f;
    const Vec down = (e - a).unit();
    // The radius at the opening: for a man's robe 0.145, and 0.205 from a splendour of 5 on, where
    // it stops growing.
    const float open = f.robe   ? (o.female ? 0.185f : 0.145f) + 0.012f * float(std::min(o.splendour, 5))
                       : f.gown ? 0.215f
                                : 0.095f,
                arm = o.female ? 0.041f : 0.062f;
    std::vector<Ring> upper;
    // The sideways direction without its share along the arm, so the rings stand square to it.
    const Vec broad = (b.right * out - down * down.dot(b.right * out)).unit(), thick = down.cross(broad);
    // The first ring is almost a point and closes the shoulder. Over the first 0.29 of the way the
    // rings are also pulled in toward the body, so that the sleeve begins inside the trunk.
    for (int i = 0; i <= 8; ++i) {
        const float t = float(i) / 8, r = std::lerp(arm, o.female ? 0.049f : 0.060f, t) * (i == 0   ? 0.02f
                                                                                           : i == 1 ? 1.05f
                                                                                           : i == 2 ? 1.06f
                                                                                                    : 1.f);
        upper.push_back(
            {mix(a - down * 0.012f, e + down * 0.02f, t) - b.right * (out * 0.085f * std::max(0.f, 1 - 3.4f * t)),
             broad * r, thick * r});
    }
    const Surface cloth = [=](float u, float v) { return f.gown ? silk(o, f, u, v, 6, 4) : Finish{o.cloth, 0.12f}; };
    s.tube(upper, cloth, o.close ? 40 : 16, [](float u, float v) {
        // it is pushed up toward the elbow
        return 1 + 0.055f * v * std::sin(v * 34 + 2 * std::sin(2 * pi * u) + 1.3f * std::sin(4 * pi * u));
    });
    if (o.close) {
        // Upper and lower sleeve are separate tubes, and the ball fills the wedge between them at
        // a bent elbow.
        s.ball(e, {0.058f, 0.058f, 0.058f}, cloth);
        // cloth falls from the neck over a round shoulder
        const float grow = o.female ? 0.78f : 1.f;
        const Vec root = b.neck - b.up * 0.036f + b.right * (out * 0.040f), in = b.right * (out * -0.016f);
        s.limb({root, mix(root, a, 0.5f) - b.up * 0.010f, a - b.up * 0.020f + in, mix(a, e, 0.30f) + in * 0.6f,
                mix(a, e, 0.62f)},
               {0.020f * grow, 0.036f * grow, 0.056f * grow, 0.060f * grow, 0.055f * grow}, [=](float u, float v) {
                   // The folds fade in away from the neck, where this piece has to lie smooth
                   // against the trunk.
                   const float height = creased(u, v) * softly(0.10f, 0.35f, v);
                   if (o.splendour >= 4 && woven(u, v, 6, 5))
                       return Finish{mixed(o.cloth, f.gold, 0.5f), 0.4f, 0, height};
                   return Finish{o.cloth, 0.12f, 0, height};
               });
    }
    // Downward without its share along the forearm: the side of the arm on which the sleeve hangs.
    const Vec along = (h - e).unit(), drop = (Vec{0, -1, 0} - along * -along.y).unit(), cross = along.cross(drop);
    const Vec heavy = f.gown ? mix(drop, {0, -1, 0}, 0.5f).unit() : drop;  // wide ones give way to their weight
    const auto folds = pleats(6, o.close && !o.female ? 0.06f : 0.14f);    // few deep ones look like rags from near
    std::vector<Ring> sleeve;
    const int steps = o.close ? 14 : 6;
    for (int i = 0; i <= steps; ++i) {
        // Half of the widening is even and half grows with the square: in the middle of the
        // forearm 0.375 of it is reached, so most of it comes near the hand.
        const float t = float(i) / float(steps), r = std::lerp(0.064f, open, t * t * 0.5f + t * 0.5f);
        const Vec hang = mix(drop, heavy, t).unit();
        // The middle sinks as the ring grows: a radius of 0.2 lowers it by 0.133, which leaves the
        // upper edge close to the arm and all the width hanging below.
        sleeve.push_back({mix(e, h, t * 0.92f) + hang * ((r - 0.06f) * 0.95f), cross * (r * 0.50f), hang * r});
    }
    s.tube(
        sleeve,
        [=](float u, float v) {
            if (v > 0.82f)
                return v < 0.85f || v > 0.97f ? Finish{f.gold, 0.55f} : Finish{mixed(f.gold, o.cloth, 0.35f), 0.3f};
            if (f.gown) return silk(o, f, u, v, 9, 4);
            if (o.splendour >= 4 && woven(u, v, 8, 4)) return Finish{mixed(o.cloth, f.gold, 0.5f), 0.4f};
            return Finish{o.cloth, 0.12f};
        },
        o.close ? 48 : 20, folds);
    if (o.close && o.female) return;
    // one looks into it, up to the sleeve of the shirt: an open one looks like a black glove. Its lining lies on all of
    // the cloth and has its folds, or the hem looks torn; some light of its own, or it is full of soot
    std::vector<Ring> lining;
    // It starts at the opening and goes inward to a quarter of the sleeve, so the lining's v runs
    // against that of the cloth; the rings are 0.93 as large to stay within it.
    for (int i = steps; i >= steps / 4; --i) {
        const Ring& wall = sleeve[size_t(i)];
        lining.push_back({wall.middle - along * 0.012f, wall.a * 0.93f, wall.b * 0.93f});
    }
    // The folds are asked at 1 - 0.75 v to undo that reversal: the lining's 0 is the sleeve's 1,
    // and its 1 is the sleeve's 0.25.
    s.tube(
        lining,
        [lit = mixed(o.cloth, o.under, 0.65f)](float, float v) {
            return Finish{lit * (1 - 0.45f * v), 0.1f, 0.12f};
        },
        o.close ? 48 : 20, [=](float u, float v) { return folds(u, 1 - 0.75f * v); });
    s.limb({mix(e, h, 0.45f), mix(e, h, 0.75f), mix(e, h, 0.97f)}, {0.046f, 0.042f, 0.036f},
           plain(mixed(o.under, {1, 1, 1}, 0.3f), 0.1f));
}

// Decides what a hand does, has it built, and adds the fire or the light above it. Side 0 is the
// right hand, which holds the weapon; a raised hand is always the left one.
void addGesture(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f, const Pose& pose, int side) {
    const Vec &e = b.elbow[side], &h = b.hand[side];
    const float out = side ? -1.f : 1.f;
    const bool holds = side == 0 && !o.unarmed && o.wears("hands").empty(), raised = side == 1 && pose.raised > 0;
    // a great sword takes both
    const bool grips = o.portrait && !o.unarmed && (b.hand[0] - b.hand[1]).length() < 0.14f;
    const Vec inward = o.wears("hands") == "offering" ? b.up : b.right * -out + b.ahead * 0.3f;  // his palms are up
    // The first match counts: whatever holds or grips is a fist, and so are the hands of horned
    // ones. The sign of a spell belongs to a raised hand in a coat.
    addHand(s, o, e, h, inward, side == 0,
            holds || grips || isHorned(o)          ? Grip::Fist
            : raised && o.cut == Outfit::Cut::Coat ? Grip::Spell
                                                   : Grip::Ease);
    // Nine flames with scattered directions. The height of the hips goes into them, so they change
    // as he moves without a clock of their own.
    if (raised && o.face == "ember")  // he holds fire
        for (int i = 0; i < 9; ++i)
            s.burn(Tongue::of(
                h + b.up * 0.05f,
                Vec{0.10f * (chance(i, 1) - 0.5f), 0.20f + 0.12f * chance(i, 2), 0.10f * (chance(i, 3) - 0.5f)}, 0.055f,
                pose.hips.y * 9, chance(i, 4)));
    if (raised && f.robe && o.close && !o.portrait && o.wears("hands").empty()) {  // light gathers over a mage's hand
        const Vec light = h + (h - e).unit() * 0.135f;
        s.ball(light, {0.034f, 0.034f, 0.034f}, plain(mixed(o.colour("gem", f.gold), {1, 1, 1}, 0.2f), 0.6f, 0.5f));
    }
}

/// Its ends, and jade at the belt.
void addSash(Sculpture& s, const Outfit& o, const Bones& b, const Fit& f) {
    // Two ribbons hang from the belt and follow the skirt outward, reaching their full distance
    // after two thirds of their length. Past that they fall straight, the one on his left longer
    // than the other.
    const float rise = o.female ? 1.25f : 1.05f;  // how far the skirt stands out below the belt
    for (const float side : {-0.026f, 0.034f}) {
        std::vector<Ring> ribbon;
        for (int i = 0; i <= 6; ++i) {
            const float t = float(i) / 6, w = 0.016f + 0.012f * t;
            ribbon.push_back(
                {f.waist +
                     b.ahead * (f.deep * (1.20f + rise * std::min(1.f, 1.5f * t)) + 0.012f * std::sin(t * 7) + 0.020f) -
                     b.right * (side * (1 + 0.9f * t)) -
                     Vec{0, 0.03f + (side > 0 ? 0.46f : 0.38f) * (o.female ? 1.3f : 1.f) * t, 0},
                 b.right * -w, b.ahead * 0.004f});
        }
        s.tube(
            ribbon,
            [=](float, float v) {
                return v > 0.9f ? Finish{o.under, 0.1f} : Finish{f.gold, 0.4f};
            },
            12);
    }
    // jade at the belt
    const Vec jade = f.waist + b.ahead * (f.deep * 1.15f) - b.right * 0.095f - b.up * 0.13f;
    s.limb({jade + b.up * 0.11f, jade}, {0.005f, 0.005f}, plain(f.gold, 0.5f));
    s.ball(jade, b.right * -0.020f, b.up * 0.022f, b.ahead * 0.009f, plain({0.55f, 0.92f, 0.72f}, 0.8f));
    s.limb({jade - b.up * 0.02f, jade - b.up * 0.11f}, {0.008f, 0.014f}, plain({0.8f, 0.14f, 0.12f}));
}

/// A long one lies over the arms and floats behind the back.
void addScarf(Sculpture& s, const Outfit& o, const Bones& b) {
    const Vec back = b.chest - b.ahead * 0.22f - b.up * 0.06f;
    const auto end = [&](int side) { return b.elbow[side] + b.right * (side ? -0.045f : 0.045f); };
    // Nine places for nine radii, alike on both sides: from one hanging end over the elbow, around
    // behind the back and down over the other elbow.
    std::vector<Vec> path{end(0) - Vec{0, 0.62f, 0} + b.ahead * 0.06f,
                          end(0) - Vec{0, 0.30f, 0} + b.ahead * 0.02f,
                          end(0),
                          back + b.right * 0.20f,
                          back - b.ahead * 0.05f,
                          back - b.right * 0.20f,
                          end(1),
                          end(1) - Vec{0, 0.30f, 0} + b.ahead * 0.02f,
                          end(1) - Vec{0, 0.62f, 0} + b.ahead * 0.06f};
    s.limb(path, {0.010f, 0.020f, 0.018f, 0.024f, 0.028f, 0.024f, 0.018f, 0.020f, 0.010f},
           plain(mixed(o.cloth, {1, 1, 1}, 0.55f), 0.3f));
}

// Body and beard both ask here, so a change of stance cannot part them.
Bones bonesOf(const Outfit& o, const Pose& pose) {
    return isHero(o) ? heroBones(o, pose) : Bones(isBroad(o) ? braced(pose) : pose, o.female);
}

/// Where the head sits: higher on broad shoulders, and on a neck that is seen.
Bones bearingHead(const Outfit& o, Bones b) {
    // The joints are moved one after another, but each has to be measured against bones that have
    // not moved; hence the copy.
    const Bones slim = b;
    if (isBroad(o))
        for (Vec* joint : {&b.chest, &b.neck, &b.head}) *joint = broadened(*joint, slim);
    else if (!o.portrait && !o.female && o.cut != Outfit::Cut::Armour)
        b.head = b.head + b.up * 0.022f - b.ahead * 0.012f;  // no collar of iron hides his neck
    return b;
}

}  // namespace

/// What a man alone wears of that kind goes before what both do.
static auto named(const Outfit& o, const std::string& part) {
    // For a woman the search for "he:" is skipped by starting at the end, which reads as not
    // found. The iterator points into the outfit's own ornaments and lasts no longer than they do.
    const auto own = o.female ? o.ornaments.end() : o.ornaments.find("he:" + part);
    return own != o.ornaments.end() ? own : o.ornaments.find(part);
}

// What is written for a part goes before the defaults, and "none" gives an empty word, which is
// how a default is taken off. Armour with a splendour of 4, for example, has beasts on the
// shoulders, a tassel and a long cape without asking; the other cuts have a default for the collar
// alone.
std::string Outfit::wears(const std::string& part) const {
    if (const auto it = named(*this, part); it != ornaments.end()) return it->second == "none" ? "" : it->second;
    if (cut == Cut::Armour) {
        if (part == "shoulders") return splendour >= 4 ? "beast" : "plates";
        if (part == "helm") return splendour >= 4 ? "tassel" : "";
        if (part == "cape") return splendour >= 2 ? "long" : "";
    } else if (part == "collar") return splendour >= 5 || (female && splendour >= 2) ? "cloud" : "";
    return {};
}

// The word is read as a hexadecimal number, and std::stoul throws if it does not begin as one.
// "none" has no special meaning here, unlike in wears.
Colour Outfit::colour(const std::string& part, Colour otherwise) const {
    const auto it = named(*this, part);
    return it == ornaments.end() ? otherwise : Colour::of(uint32_t(std::stoul(it->second, nullptr, 16)));
}

// Empty for whoever has no beard, and for horned ones even if they are given one. The bones go
// through bearingHead, as for the head, so that the beard sits on the chin.
Sculpture heroBeard(const Outfit& o, const Pose& pose) {
    Sculpture s;
    if (o.beard && !isHorned(o)) addBeard(s, o, bearingHead(o, bonesOf(o, pose)), pose);
    return s;
}

Sculpture heroBody(const Outfit& o, const Pose& pose) {
    Sculpture s(o.close);
    const Bones b = bonesOf(o, pose);
    const Fit f(o, b);
    // No word means two legs. A serpent's tail is added at once, but a storm has to wait until the
    // body has been turned.
    const std::string legs = o.wears("legs");
    const bool walks = legs.empty();
    if (walks) addLegs(s, o, b, f, b.astride || pose.drag > 0.05f || (f.robe && !o.female));  // then a hem shows them
    else if (legs == "serpent") addTail(s, o, b, f, pose);
    if (walks && pose.stirrups) addStirrups(s, b, f.gold);
    // What was added before this count, legs, shoes and stirrups, stays as it is in the wind.
    const size_t clothes = s.count();
    if (walks) addSkirts(s, o, b, f, pose.drag);
    addTrunk(s, o, b, f);
    addBelt(s, o, b, f);
    // A robe's edges belong to it and are kept under a collar, where addCollar shortens them; a
    // scarf over armour gives way to one.
    if (!f.armour || o.wears("collar").empty()) addCollar(s, o, b, f.gold);
    addChest(s, o, b, f.wide, isGeneral(o) ? 1.24f * f.deep : f.deep);
    for (int side = 0; side < 2; ++side) {
        if (f.armour) addPlatedArm(s, o, f, b.shoulder[side], b.elbow[side], b.hand[side]);
        else addSleeve(s, o, b, f, side);
        addShoulders(s, o, b, side);
        addGesture(s, o, b, f, pose, side);
    }
    // A sash needs cloth that falls before him: not over armour, a coil or storm, a saddle or a
    // short skirt.
    if (!f.armour && walks && !b.astride && o.wears("skirt").empty()) addSash(s, o, b, f);
    if (f.robe && o.female && o.splendour >= 3 && !o.ornaments.contains("ribbon")) addScarf(s, o, b);
    addCape(s, o, b, pose);
    addBack(s, o, b, pose);
    const bool drifts = pose.wind != 0 || pose.drag != 0;
    // The wind must come before the reshaping and before there is a head, which gets a gentler one
    // of its own below.
    if (drifts) s.blow(pose.wind, f.waist.y, 0.05f, clothes, pose.drag);
    // Everything so far was built on slim bones and is broadened here at once. The head must not
    // be among it, since bearingHead has already moved its joints.
    if (isBroad(o)) s.reshape([&](Vec at) { return broadened(at, b); });
    const size_t hair = s.count();
    if (isHorned(o)) addHornedHead(s, o, b, pose);
    else if (!o.headless) {
        const Bones bones = bearingHead(o, b);
        // The head is a Sculpture of its own so that scaling touches nothing else. It grows from a
        // point 0.10 below the head's joint, which stays where it is, and so the neck still fits.
        Sculpture head(o.close);
        addHead(head, o, bones, pose);
        // faces tell more than anything else, and from afar they are small; lords look mightier with theirs
        if (!o.portrait && !isBroad(o)) head.scale(bones.head - bones.up * 0.10f, o.close ? 1.07f : 1.18f);
        s.add(head);
    }
    // From the second count on there is nothing but the head and what goes with it; it takes 0.7
    // of the wind.
    if (drifts) s.blow(0.7f * pose.wind, b.neck.y + 0.04f, b.neck.y - 0.30f, hair, pose.drag);
    // Last of the movements, so that clothes and head, already blown, tip over as one. The pivot
    // is at the feet, as in `fallen`.
    if (pose.fall != 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    if (legs == "storm") addStorm(s, o, f, pose);
    // Comes at the very end because it paints over whatever has been added by then.
    if (o.face == "clay") s.paint(fired);
    return s;
}

}  // namespace art
