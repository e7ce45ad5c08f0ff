/*
 * Models what is worn on a head: hats, crowns, headbands, a dead man's wrappings and a spirit's
 * hood. The four functions at the end copy the given Bust into a short-lived Crown and call one of
 * its methods, which takes colours from the options `o`, builds surfaces and hands curves and
 * widths to the shape makers, whose results gather in `s`. Crown has no fields of its own and its
 * methods are const, so nothing carries over from one call to the next. Figures seen from near get
 * more or finer shapes in several places.
 */
#include "art/figures/model/Crowns.h"

#include <algorithm>
#include <cmath>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/HeroWear.h"
#include "art/figures/model/Regalia.h"

namespace art {
namespace {

// Points are in the head's own measure: x to the side, y up, z towards the face, so the back of
// the head has negative z. `at()` carries such a point into the figure, while bare lengths given
// to outside helpers are multiplied by `size` by hand. Leaf, limb and tuft get one width for each
// point of their curve, so add or drop the two together.
class Crown : public Bust {
public:
    explicit Crown(const Bust& on) : Bust(on) {}

    /// What stands on the hair of the learned: a scholar's cloth, a lotus, a phoenix, a lord's gilded cap, an emperor's board.
    /// A kerchief is a wanderer's.
    void crown(const std::string& kind) const {
        const Colour gold = o.colour("trim", mixed(o.metal, {1.0f, 0.78f, 0.36f}, 0.4f)),
                     gem = o.colour("gem", {0.35f, 0.85f, 0.62f});
        // Near portraits get petals with veins and a lit edge; from afar a brighter rim is enough
        // to part one gilded leaf from the next.
        const Surface gilt = o.portrait ? petalOf(gold, gold * 0.4f) : rimmed(gold, mixed(gold, {1, 1, 1}, 0.4f));
        // `y` and `z` are the foot of the ornament: on top of the head for a man, lower and well
        // to the front for a woman. Lotus, plum, lofty and phoenix are built up from there; the
        // other kinds bring their own heights.
        const float thin = o.portrait ? 0.018f : 0.035f, y = o.female ? 1.05f : 1.18f, z = o.female ? 0.42f : -0.05f;
        // A kind that matches no branch adds nothing. Phoenix is asked for twice, and the test for
        // a man has to stay first, since the later one takes whoever is left.
        if (kind == "scarf") {
            const Surface cloth = plain(o.colour("plume", o.cloth), 0.1f);
            ball({0, 1.28f, -0.28f}, {0.46f, 0.44f, 0.46f}, cloth);
            // The fine ends aren't level: `side` also enters the last height, so one stops at -2.5
            // and the other at -1.9. The coarse ones both stop at -2.4.
            for (const float side : {-1.f, 1.f})
                if (isFine(o))  // down his back, each in a wave of its own
                    leaf({{side * 0.12f, 1.15f, -0.68f},
                          {side * 0.24f, 0.55f, -1.20f},
                          {side * 0.16f, -0.35f, -1.46f},
                          {side * 0.30f, -1.30f, -1.52f},
                          {side * 0.20f, -2.20f - 0.3f * side, -1.78f}},
                         {0.08f, 0.12f, 0.13f, 0.14f, 0.15f}, {0.3f * side, 0.2f, -1}, cloth);
                else
                    leaf({{side * 0.2f, 1.15f, -0.68f},
                          {side * 0.42f, 0.5f, -1.25f},
                          {side * 0.46f, -0.9f, -1.5f},
                          {side * 0.75f, -2.4f, -1.75f}},
                         {0.14f, 0.17f, 0.19f, 0.23f}, {0, 0.2f, -1}, cloth);
        } else if (kind == "kerchief") {
            kerchief(o.colour("plume", o.cloth), gold);
        } else if (kind == "hat") {  // a fisherman's
            strawHat(s, at(0, 0.64f, -0.04f), (up + face * 0.03f).unit(), face, 2.35f * size, 1.3f * size, o.close);
        } else if (kind == "official") {  // a judge's black cap, its two wings as straight as the law
            const Surface cloth = plain(o.colour("plume", {0.07f, 0.06f, 0.08f}), 0.35f);
            ball({0, 0.88f, -0.12f}, {0.96f, 0.50f, 0.98f}, cloth);
            ball({0, 1.34f, -0.38f}, {0.66f, 0.56f, 0.50f}, cloth);
            for (const float side : {-1.f, 1.f})
                leaf({{side * 0.5f, 0.98f, -0.72f},
                      {side * 1.2f, 1.02f, -0.76f},
                      {side * 2.1f, 1.08f, -0.76f},
                      {side * 2.35f, 1.08f, -0.76f}},
                     {0.07f, 0.12f, 0.24f, 0.10f}, {0, 0.1f, 1}, cloth, 0.03f);
            ball({0, 0.98f, 0.82f}, {0.15f, 0.18f, 0.07f}, plain(gem, 0.85f, 0.5f));
        } else if (kind == "lotus") {
            // Seven petals, 0.42 radians apart, reach 1.26 to either side of the front. The middle
            // one is 0.62 high and the outermost 0.44. They belly out to 0.48 halfway up and close
            // again to 0.42 at the tip.
            for (int i = -3; i <= 3; ++i) {
                const float a = 0.42f * float(i), high = 0.62f - 0.06f * std::abs(float(i));
                const Vec out{std::sin(a), 0, std::cos(a)};
                leaf({Vec{0, y, z} + out * 0.28f, Vec{0, y + 0.5f * high, z} + out * 0.48f,
                      Vec{0, y + high, z} + out * 0.42f},
                     {0.08f, 0.16f, 0.01f}, out, gilt);
            }
            ball({0, y + 0.42f, z + 0.2f}, {0.13f, 0.16f, 0.13f}, plain(gem, 0.8f, 0.6f));
        } else if (kind == "plum") {
            plum(gold, gem, y, z);
        } else if (kind == "board") {
            board(gold, gem);
        } else if (kind == "lofty") {
            lofty(gold, gem, y, z, 1);
        } else if (kind == "phoenix" && !o.female) {
            // A man's phoenix is the lofty cap at 0.55 of its grandeur: lower, with three ribs
            // instead of five, without the row of beads and with short cords.
            lofty(gold, gem, y, z, 0.55f);
        } else if (kind == "phoenix") {
            const float slim = o.portrait ? 0.62f : 1;
            // The cosine of twice the angle gives the arch: half the height of a piece is 0.15 in
            // the middle and about 0.08 at both ends, before `slim` makes it lower for a portrait.
            for (int i = -4; i <= 4; ++i) {  // a band, higher in the middle
                const float a = 0.24f * float(i);
                ball({0.82f * std::sin(a), y + 0.06f, z - 0.42f + 0.55f * std::cos(a)},
                     {0.12f, (0.10f + 0.05f * std::cos(2 * a)) * slim, 0.05f}, plain(gold, 0.88f));
            }
            for (int i = -2; i <= 2; ++i) {  // a phoenix: her tail stands like a fan, an eye in each plume
                // The square of `i` rounds off the fan: the plumes are 0.86, 0.81 and 0.66 long
                // from the middle outwards.
                const float a = 0.40f * float(i), high = 0.86f - 0.05f * float(i * i);
                const Vec way{std::sin(a), std::cos(a), -0.12f}, foot{0, y + 0.02f, z + 0.02f};
                leaf({foot, foot + way * (0.45f * high), foot + way * (0.80f * high), foot + way * high},
                     {0.05f, 0.09f * slim, 0.13f * slim, 0.05f}, {0, 0.1f, 1}, gilt, thin);
                // The eye sits at 0.80 of the plume, where the leaf is widest, and a little before
                // it, or it would sink into the gold.
                ball(foot + way * (0.80f * high) + Vec{0, 0, 0.04f}, {0.055f, 0.075f, 0.03f}, plain(gem, 0.8f, 0.4f));
            }
            for (const float side : {-1.f, 1.f})
                for (int i = 0; i < 3; ++i) {  // her wings are spread over the temples
                    // Each further feather is shorter and lower than the one above: the tips lie
                    // 1.12, 0.99 and 0.86 out to the side, so all three stay in sight.
                    const float k = float(i);
                    leaf({{side * 0.10f, y + 0.16f, z + 0.14f},
                          {side * (0.46f - 0.05f * k), y + 0.40f - 0.10f * k, z + 0.10f},
                          {side * (0.86f - 0.10f * k), y + 0.42f - 0.15f * k, z - 0.08f},
                          {side * (1.12f - 0.13f * k), y + 0.26f - 0.17f * k, z - 0.26f}},
                         {0.06f, 0.10f * slim, 0.09f * slim, 0.01f}, {0, 0.2f, 1}, gilt, thin);
                }
            // Neck and beak in one: it rises, bends forward at the top and runs out thin.
            limb({{0, y + 0.10f, z + 0.12f},
                  {0, y + 0.34f, z + 0.20f},
                  {0, y + 0.48f, z + 0.26f},
                  {0, y + 0.46f, z + 0.38f}},
                 {0.10f, 0.06f, 0.065f, 0.015f}, plain(gold, 0.88f));
            ball({0, y + 0.12f, z + 0.16f}, {0.14f, 0.18f, 0.08f}, plain(gem, 0.85f, 0.5f));
            for (const float side : {-1.f, 1.f})  // strings of beads from a lady's
                for (int i = 0; i < (o.female ? 5 : 0); ++i)
                    ball({side * (0.95f + 0.02f * float(i)), 0.95f - 0.24f * float(i), 0.25f}, {0.05f, 0.075f, 0.05f},
                         plain(i % 2 ? gem : gold, 0.85f));
        }
    }
    /// Cloth tied over all of his hair, puffed up where the knot is, both ends hanging from the nape.
    void kerchief(Colour cloth, Colour hem) const {
        // The hem is the part with `v` below 0.17: a dark stripe with a line of the hem's colour
        // on either side. Above it, five whole waves over `u` make the folds, so the pattern meets
        // itself where `u` goes from 1 back to 0. The height stays between 0 and 0.008.
        const Surface folded = [=](float u, float v) {
            const float fold = std::sin(2 * pi * 5 * u + 5 * v + 2 * std::sin(9 * v));
            if (v < 0.17f)
                return Finish{v > 0.03f && v < 0.14f ? cloth * 0.62f : hem, v > 0.03f && v < 0.14f ? 0.1f : 0.5f};
            return Finish{cloth * (0.94f + 0.08f * fold), 0.08f, 0, 0.004f * (1 + fold), false, true};
        };
        // The pairs are the angle around from the face and the height of the edge there, high over
        // the brow and low at the nape. The list ends at 3.15, just past half a turn, so that the
        // very back is still covered.
        cap(
            {{{0, 0.56f}, {0.9f, 0.50f}, {1.5f, 0.34f}, {3.15f, -0.10f}}},
            [&](float u, float v, float t) {
                // Three parts add up: the cover over the hair, a thicker roll along the hem that
                // ends between 0.13 and 0.16, and a slow swelling towards the top.
                return covered(Head::way(u, v).direction(), 0.20f) + 0.05f * softly(0.16f, 0.13f, t) + 0.08f * t;
            },
            folded);
        const Surface soft = plain(cloth * 0.96f, 0.08f);
        ball({0, 1.16f, -0.40f}, {0.60f, 0.50f, 0.46f}, soft);
        for (const float side : {-1.f, 1.f})
            leaf({{side * 0.10f, 0.15f, -1.16f},
                  {side * 0.38f, 0.02f, -1.38f},
                  {side * 0.66f, -0.75f, -1.48f},
                  {side * 0.92f, -1.75f, -1.50f}},
                 {0.10f, 0.19f, 0.23f, 0.26f}, {side * 0.2f, 0.2f, -1}, soft);
        // The knot hides where both hanging ends begin; their first points lie inside it. Move
        // them together.
        ball({0, 0.14f, -1.20f}, {0.16f, 0.13f, 0.12f}, soft);
    }
    /// A twig in blossom, stuck into the hair beside its knot.
    void plum(Colour gold, Colour gem, float y, float z) const {
        // The twig and its blossoms are all measured from `side`, so they move together: farther
        // out for a woman, close to the knot for a man.
        const float side = o.female ? 0.62f : 0.30f;
        const std::vector<Vec> twig{{-0.5f * side, y + 0.02f, z + 0.30f},
                                    {side, y + 0.06f, z + 0.26f},
                                    {side + 0.38f, y + 0.30f, z + 0.10f},
                                    {side + 0.55f, y + 0.68f, z + 0.04f}};
        limb(twig, {0.045f, 0.045f, 0.035f, 0.018f}, plain({0.22f, 0.12f, 0.10f}, 0.2f));
        // Here `at` is the middle of the blossom and hides the method of that name. The petals
        // stand 0.62 r from it and are 0.50 r in radius; neighbours are about 0.73 r apart, so
        // they overlap and leave no gaps. Two tints of white keep them from melting into one.
        const auto blossom = [&](Vec at, float r) {
            for (int i = 0; i < 5; ++i) {
                const float a = 2 * pi * float(i) / 5;
                ball(at + Vec{std::sin(a), std::cos(a), 0} * (0.62f * r), {0.50f * r, 0.50f * r, 0.22f * r},
                     plain(mixed(gem, {1, 1, 1}, i % 2 ? 0.10f : 0.22f), 0.2f, 0.15f));
            }
            ball(at + Vec{0, 0, 0.16f * r}, {0.26f * r, 0.26f * r, 0.20f * r}, plain(gold, 0.5f, 0.3f));
        };
        // The blossoms grow smaller up the twig, 0.27, 0.22 and 0.17, and a closed bud ends it.
        blossom({0.35f * side, y + 0.06f, z + 0.46f}, 0.27f);
        blossom({side + 0.12f, y + 0.12f, z + 0.38f}, 0.22f);
        blossom({side + 0.42f, y + 0.40f, z + 0.18f}, 0.17f);
        ball({side + 0.55f, y + 0.72f, z + 0.04f}, {0.08f, 0.10f, 0.08f}, plain(gem, 0.3f, 0.2f));
    }
    /// A pin through the hair, cords with a bead of jade from both its ends.
    void pin(Colour gold, Colour gem, float y, float z, float half, float low) const {
        limb({{-half, y, z}, {half, y, z}}, {0.055f, 0.055f}, plain(gold, 0.88f));
        for (const float side : {-1.f, 1.f}) {
            ball({side * half, y, z}, {0.10f, 0.11f, 0.11f}, plain(gem, 0.85f, 0.3f));
            // Cords need somewhere to fall: if `low` isn't beneath the pin, just the knobs at its
            // ends are made.
            if (low >= y) continue;
            limb({{side * half, y, z},
                  {side * (half + 0.10f), 0.5f * (y + low), z + 0.10f},
                  {side * half, low, z + 0.16f}},
                 {0.030f, 0.034f, 0.040f}, plain(mixed(gold, {0.75f, 0.10f, 0.07f}, 0.6f), 0.2f));
            ball({side * half, low - 0.08f, z + 0.16f}, {0.07f, 0.11f, 0.07f}, plain(gem, 0.85f, 0.3f));
        }
    }
    /// An emperor's: a lacquered board, round as the sky before and square as the earth behind, strings of jade at both ends.
    void board(Colour gold, Colour gem) const {
        const Surface lacquer = plain({0.055f, 0.042f, 0.045f}, 0.5f), rim = plain(gold, 0.85f);
        ball({0, 0.84f, -0.12f}, {0.95f, 0.48f, 0.97f}, lacquer);
        s.tube(
            {around(0.95f, 0.74f), around(1.45f, 0.66f), around(1.98f, 0.58f)},
            [=](float, float v) {
                // `u` plays no part, so both gold stripes run all the way around.
                return (v > 0.05f && v < 0.16f) || (v > 0.72f && v < 0.80f) ? Finish{gold, 0.85f}
                                                                            : Finish{{0.055f, 0.042f, 0.045f}, 0.5f};
            },
            o.close ? 40 : 14);
        // The gem's front lies at 0.66 and that of its setting at 0.61, so it stands out by 0.05.
        ball({0, 1.36f, 0.52f}, {0.20f, 0.22f, 0.09f}, rim),
            ball({0, 1.36f, 0.59f}, {0.11f, 0.13f, 0.07f}, plain(gem, 0.9f, 0.4f));
        // Hides the method `at` and speaks of places on the board, with x and z from -1 to 1. The
        // board leans forward: its height is 2.16 at the back and 1.96 in front.
        const auto at = [](float x, float z) { return Vec{0.80f * x, 2.06f - 0.10f * z, 1.42f * z - 0.02f}; };
        leaf(
            {at(0, -1), at(0, -0.5f), at(0, 0), at(0, 0.5f), at(0, 1)}, {0.80f, 0.80f, 0.80f, 0.80f, 0.78f},
            {0, 1, 0.07f},
            [=](float u, float v) {
                // The cosine is 1 or -1 at `u` 0 and 0.5, the two long edges, so gold runs about
                // 0.085 of `u` to either side of them. What is left is dark on one face and red on
                // the other.
                const float edge = std::abs(std::cos(2 * pi * u));
                if (edge > 0.86f || v < 0.05f || v > 0.95f) return Finish{gold, 0.85f};
                return Finish{u < 0.5f ? Colour{0.07f, 0.05f, 0.06f} : Colour{0.42f, 0.06f, 0.05f}, 0.45f};
            },
            0.09f);
        // Both ends together have 144 beads from near and 40 from afar; fewer but bigger ones keep
        // the strings looking full.
        const int strings = o.close ? 9 : 5, beads = o.close ? 8 : 4;
        for (const float end : {1.f, -1.f})  // those before him end at the brow, or one would not see his face
            for (int i = 0; i < strings; ++i) {
                // Spreads the strings evenly from -0.92 to 0.92 of the board's half width and
                // hangs them just inside its edge. There must be at least two, for the count less
                // one divides.
                const Vec top = at(0.92f * (2 * float(i) / float(strings - 1) - 1), 0.97f * end);
                // In front, eight beads share 1.05, so they come every 0.13 and touch, being 0.14
                // high. The lowest then hangs with its middle near 0.88. Behind, they share 1.5
                // and show gaps.
                const float step = (end > 0 ? 1.05f : 1.5f) / float(beads), r = o.close ? 0.062f : 0.105f;
                for (int bead = 0; bead < beads; ++bead)
                    ball(top - Vec{0, 0.10f + step * (float(bead) + 0.5f), 0}, {r, o.close ? 0.07f : 0.14f, r},
                         plain(bead % 3 == 2 ? gem : Colour{0.93f, 0.90f, 0.78f}, 0.7f, 0.05f));
            }
        pin(gold, gem, 1.22f, -0.12f, 0.98f, -0.75f);
    }
    /// Of those who rule a land or a school: ribs of gold arch back over a high cap, a mountain before it.
    void lofty(Colour gold, Colour gem, float y, float z, float grand) const {
        // The root lets the width shrink less than the height: at 0.55 the cap keeps about 0.74 of
        // its width, and so doesn't turn into a spike.
        const float wide = (o.female ? 0.42f : 0.52f) * std::sqrt(grand), high = (o.female ? 0.85f : 1.f) * grand;
        const Surface silk = plain(mixed(o.cloth * 0.45f, {0.06f, 0.05f, 0.06f}, 0.4f), 0.3f), rib = plain(gold, 0.88f);
        // `out` lifts the line off the cap: forward at the brow, up at the top, back at the nape.
        // The silk uses 0 and the ribs 0.05, so both follow one shape and the ribs lie on the
        // cloth. Change the cap here and its ribs come along.
        const auto along = [&](float x, float out) {  // from the brow over the top to the nape
            return std::vector<Vec>{{x, y - 0.06f, z + 0.44f + out},
                                    {x, y + 0.50f * high, z + 0.42f + out},
                                    {0.94f * x, y + 0.98f * high + out, z + 0.12f},
                                    {0.90f * x, y + 0.92f * high + out, z - 0.36f - out},
                                    {0.92f * x, y + 0.30f * high, z - 0.62f - out}};
        };
        leaf(along(0, 0), {wide, 1.02f * wide, 0.98f * wide, 0.94f * wide, 0.90f * wide}, {0, 0.5f, 1}, silk, 0.10f);
        // The ribs go from one side of the cap to the other, the outer two on its edges: three of
        // them, or five when `grand` is 1.
        const int ribs = grand < 1 ? 1 : 2;
        for (int i = -ribs; i <= ribs; ++i)
            limb(along(float(i) * wide / float(ribs), 0.05f), {0.045f, 0.060f, 0.065f, 0.060f, 0.045f}, rib);
        // The beads over the brow belong to the full cap alone. `crown` hands in exactly 1 for it,
        // so comparing floats for equality holds here.
        for (int i = -4; i <= 4 && grand == 1; ++i) {
            const float a = 0.24f * float(i);
            ball({0.80f * std::sin(a), y - 0.02f, z - 0.40f + 0.92f * std::cos(a)}, {0.12f, 0.10f, 0.06f}, rib);
        }
        // 0.70 for the full cap and about 0.57 for the one at 0.55. The mountain shrinks less than
        // the cap, whose top it then just overlooks.
        const float peak = 0.40f + 0.30f * grand;  // the mountain: rounded as a cicada's wing
        leaf({{0, y - 0.04f, z + 0.55f},
              {0, y + 0.35f * peak, z + 0.60f},
              {0, y + 0.72f * peak, z + 0.59f},
              {0, y + 0.94f * peak, z + 0.57f},
              {0, y + 1.02f * peak, z + 0.55f}},
             {0.78f * wide, 0.86f * wide, 0.66f * wide, 0.34f * wide, 0.02f}, {0, 0.1f, 1},
             rimmed(gold, mixed(gold, {1, 1, 1}, 0.4f)), 0.04f);
        ball({0, y + 0.42f * peak, z + 0.66f}, {0.10f, 0.13f, 0.06f}, plain(gem, 0.9f, 0.5f));
        // The cords fall 1.49 below the pin on the full cap, and 0.14 on the small one.
        pin(gold, gem, y + 0.14f, z - 0.08f, wide + 0.42f, grand < 1 ? y : y - 1.35f);
    }
    /// Thin stone or gold, darker where it grows, with a bright edge and veins.
    static Surface petalOf(Colour stone, Colour gem) {
        // `aside` is 0 along the middle and 1 at both edges. The sixth power thins nine soft waves
        // to narrow veins, which fade towards the tip. The brighter of edge and tip wins, so where
        // they meet the light isn't added twice. Colours are captured by value, because the
        // surface outlives this call.
        return [=](float u, float v) {
            const float aside = std::abs(2 * u - 1), vein = std::pow(std::abs(std::sin(9 * pi * u)), 6.f);
            Colour c = mixed(mixed(stone * 0.62f, gem * 0.75f, 0.45f), stone, softly(0.05f, 0.75f, v));
            c = mixed(c, stone * 0.72f, 0.35f * vein * (1 - v));
            return Finish{mixed(c, {1, 0.97f, 0.92f}, 0.5f * std::max(softly(0.72f, 0.95f, aside), softly(0.8f, 1, v))),
                          0.6f, 0.06f};
        };
    }
    /// Cloth around the hair, its ends hanging down the back.
    void band(Colour cloth) const {
        if (o.portrait) return wound(cloth);
        cap(
            {{{0, 0.62f}, {1.f, 0.55f}, {1.7f, 0.28f}, {3.15f, 0.10f}}},
            [&](float u, float v, float t) {
                return head.skull(u, v) + 0.22f + 0.02f * std::sin(t * 24 + 3 * std::sin(u * 12));
            },
            plain(cloth, 0.1f), 0.86f);
        for (const float side : {-1.f, 1.f})
            leaf({{side * 0.08f, 0.35f, -1.08f},
                  {side * 0.28f, 0.0f, -1.45f},
                  {side * 0.36f, -0.9f, -1.62f},
                  {side * 0.62f, -1.8f, -1.75f}},
                 {0.10f, 0.17f, 0.20f, 0.24f}, {0, 0.2f, -1}, plain(cloth, 0.1f));
    }
    /// A strip of linen pressed on brow and hair, its folds running together in a knot behind his right ear.
    void wound(Colour cloth) const {
        // Strip, knot and loose ends are all placed from this lower line and from `knot`, an angle
        // of about 100 degrees to one side, so moving either moves the whole bandage.
        const Brim& low = bandline();
        constexpr float knot = -1.75f;
        const Surface linen = weave(cloth);
        s.shell(
            48, 300,
            [&](float u, float t) {
                // `remainder` takes the short way around: 4.53 is the same place as -1.75, and
                // both give about 0. `near` grows to 1 at the knot and narrows the strip there
                // from 0.30 to 0.20, as if pulled together.
                const float angle = Head::way(u, 0).around, far = std::remainder(angle - knot, 2 * pi),
                            near = softly(1.1f, 0.1f, std::abs(far)), wide = 0.30f - 0.10f * near,
                            across = 1.1f * t - 0.05f;
                const Vec way = Head::Way{angle, low.at(angle) + 0.05f * near + wide * across}.direction();
                // three turns of it, that cross each other on the way around
                const float turn = 2.4f * across + 0.42f * std::sin(angle + 0.6f) + 0.10f * std::sin(3 * angle),
                            fold = std::abs(std::sin(pi * turn)),
                            crease = std::sin(34 * across + 7 * std::sin(1.7f * angle + 2) + 5 * far);
                // Zero at both borders, so the folds die away there and the strip lies down on the
                // hair instead of ending in an open, ragged rim.
                const float edge = softly(0, 0.12f, t) * softly(1, 0.88f, t);
                return at(way * (covered(way, 0.05f) - 0.015f +
                                 edge * (0.030f + 0.050f * std::sqrt(fold) + 0.007f * crease * (0.5f + near))));
            },
            linen);
        for (const float side : {-1.f, 1.f})  // what has slipped out of it
            tuft({{side * 0.70f, 0.38f, 0.36f},
                  {side * 0.79f, 0.16f, 0.36f},
                  {side * 0.82f, -0.10f, 0.32f},
                  {side * 0.77f, -0.42f, 0.36f}},
                 {0.03f, 0.05f, 0.06f, 0.07f}, 7, 0.0055f, o.hair);
        // The middle of the knot, somewhat outside the head. The hanging ends start from this same
        // point and so come out of it.
        const Vec tied = Head::Way{knot, low.at(knot) + 0.16f}.direction() * 1.12f;
        s.shell(
            24, 48,
            [&](float u, float t) {
                // Three folds around the knot, twisted by `t`. The sign is dropped, so an odd
                // count still closes at the seam. The radius goes from 0.095 in a fold to 0.135
                // between them.
                const float fold = std::abs(std::sin(3 * pi * u + 2.5f * t));  // drawn tight around itself
                return at(tied +
                          Head::Way{2 * pi * u, pi * (t - 0.5f)}.direction() * (0.095f + 0.040f * std::sqrt(fold)));
            },
            linen);
        const Surface hanging = [linen](float u, float v) {
            Finish f = linen(u, v);
            // Keeps the threads and colour of the linen but gives it lengthwise folds instead of
            // its own height. They grow flatter towards the end, and the height stays above 0.
            f.height = 0.010f + 0.007f * (1 - 0.4f * v) * std::sin(6 * pi * u + 2 * std::sin(4 * v));
            return f;
        };
        // The second end hangs 0.25 lower and farther back than the first, so that they don't
        // cover each other.
        for (const float end : {0.f, 1.f})
            leaf({tied, tied + Vec{-0.10f, 0.02f - 0.12f * end, -0.12f - 0.10f * end},
                  tied + Vec{-0.10f - 0.05f * end, -0.34f - 0.10f * end, -0.20f - 0.16f * end},
                  tied + Vec{-0.02f - 0.16f * end, -0.80f - 0.25f * end, -0.16f - 0.22f * end}},
                 {0.06f, 0.10f, 0.13f, 0.15f}, {-1, 0.1f, 0.5f - 0.5f * end}, hanging, 0.05f);
    }
    /// Coarse threads, faded where they are worn.
    static Surface weave(Colour cloth) {
        // The product of two quick waves crosses the threads and changes the brightness by 7
        // percent at most. The slow one lets between 0 and 20 percent of the worn tint through.
        return [=](float u, float v) {
            const float thread = std::sin(u * 1900) * std::sin(v * 260),
                        fade = std::sin(u * 23 + 3 * std::sin(v * 7)) * std::sin(v * 9 + 2 * std::sin(u * 31));
            return Finish{mixed(cloth * (1 + 0.07f * thread), Colour{0.62f, 0.40f, 0.32f}, 0.10f + 0.10f * fade),
                          0.05f,
                          0,
                          -1,
                          false,
                          true};
        };
    }
    /// A dead man's: linen over hair, cheeks and mouth; only his eyes are free.
    void shroud() const {
        const Colour linen = o.colour("silk", {0.90f, 0.85f, 0.74f});
        // Makes the shape function for a given thickness. `thick` is copied, since it is gone by
        // the time the inner function runs. Over the ears, 1.6 radians to either side, the cloth
        // stands 0.16 farther out.
        const auto around = [&](float thick) {
            return [&, thick](float u, float v, float) {
                const float ear = std::abs(std::abs(Head::way(u, v).around) - 1.6f);  // pressed to his head
                return covered(Head::way(u, v).direction(), thick + 0.16f * softly(0.5f, 0.1f, ear));
            };
        };
        // The upper cloth ends at 0.17 over the eyes and drops to about -0.17 at the sides and
        // back, the same height that is given to the lower cloth. So a slit stays open in front
        // alone.
        cap({{{0, 0.17f}, {0.5f, 0.15f}, {0.85f, -0.16f}, {3.15f, -0.18f}}}, around(0.10f), bandaged(linen, 7, 0.35f));
        cap({{{0, -1.2f}, {3.15f, -1.2f}}}, around(0.03f), bandaged(linen, 5, 0.25f), -0.17f);
        for (const float side : {-1.f, 1.f})
            ball({side * 0.33f, 0, 0.90f}, {0.10f, 0.035f, 0.05f}, plain(o.colour("gem", {0.4f, 1, 0.8f}), 0.1f, 0.9f));
        for (const float side : {0.f, 1.f})
            leaf({{-0.2f, 0.3f, -1.1f}, {-0.4f - 0.2f * side, -0.3f, -1.5f}, {-0.7f - 0.5f * side, -1.4f, -1.7f}},
                 {0.12f, 0.14f, 0.08f}, {0, 0.2f, -1}, plain(linen * 0.85f, 0.05f));
    }
    /// A spirit's: two eyes burn in the darkness below it.
    void hood(const Pose& pose) const {
        const Colour cloth = o.colour("scarf", o.cloth);
        const auto ring = [&](float front, float high, float wide, float tall) {
            return Ring{at(0, high, front), right * (-wide * size), up * (tall * size)};
        };
        // The first three rings are the lining: they come forward from inside to the lip at 1.10.
        // The others turn back over the outside and close almost to a point behind. Their order
        // makes the surface, so put new rings in where they belong along this way.
        const std::vector<Ring> folds{
            ring(0.30f, 0.02f, 0.78f, 0.90f),  ring(0.86f, 0.04f, 0.82f, 0.98f),  ring(1.10f, 0.08f, 0.90f, 1.10f),
            ring(1.00f, 0.10f, 1.02f, 1.22f),  ring(0.50f, 0.10f, 1.10f, 1.26f),  ring(-0.10f, 0.12f, 1.08f, 1.24f),
            ring(-0.66f, 0.16f, 0.92f, 1.06f), ring(-1.12f, 0.30f, 0.58f, 0.66f), ring(-1.50f, 0.50f, 0.02f, 0.02f)};
        s.tube(
            rounder(folds, o.close ? 6 : 2),
            [=, hem = o.colour("trim", o.metal)](float u, float v) {
                const float crease = std::sin(7 * v + 2 * pi * (5 * u + 0.5f * std::sin(4 * pi * u)));
                // The hem lies just past the lip. Below 0.27 the cloth is seen from inside and
                // keeps a tenth of its colour, which makes the darkness around the eyes.
                if (v > 0.27f && v < 0.33f) return Finish{hem, 0.6f, 0, 0.006f};
                return Finish{
                    cloth * (v < 0.27f ? 0.10f : 0.92f + 0.16f * crease), 0, 0, 0.004f * (1 + crease), false, true};
            },
            o.close ? 72 : 24, [](float u, float v) {  // drawn up to a point over the brow
                // The factor widens a ring by 16 percent at `u` 0.25, the top, and by little more
                // than 1 percent a tenth of the way to either side: a point, not a bulge. The
                // ripples begin beyond the lining.
                const float peak = u - 0.25f;
                return 1 + 0.16f * std::exp(-peak * peak / 0.004f) +
                       0.035f * softly(0.1f, 0.4f, v) * std::sin(2 * pi * 7 * u + 9 * v);
            });
        ball({0, -1.08f, 0}, {0.84f, 0.42f, 0.84f}, plain(cloth * 0.9f));
        shadowedFace(pose);
    }
    void shadowedFace(const Pose& pose) const {
        s.shell(
            o.close ? 90 : 16, o.close ? 90 : 20,
            [&](float u, float v) {
                // Leaves out the lowest twentieth of the way up the head. The 0.96 keeps this dark
                // face a little inside the head's own measure.
                const float low = std::lerp(0.05f, 1.f, v);
                return at(Head::way(u, low).direction() * (0.96f * head.radius(u, low)));
            },
            [](float, float) {
                return Finish{{0.17f, 0.09f, 0.06f}, 0.1f, 0, -1, false, true};
            });
        const Surface fiery = plain(mixed(o.colour("gem", {1, 0.5f, 0.1f}), {1, 1, 0.7f}, 0.45f), 0.1f, 2.6f);
        for (const float side : {-1.f, 1.f}) {
            // The eyes slant: from -0.06 at the nose up to 0.24 at the temple, thickest in the
            // middle.
            limb({{side * 0.16f, -0.06f, 0.74f}, {side * 0.36f, 0.05f, 0.76f}, {side * 0.60f, 0.24f, 0.66f}},
                 {0.05f, 0.125f, 0.02f}, fiery);
            // A flame at each eye, leaning to opposite sides; `side` also goes into the last
            // value, which sets the two apart.
            s.burn(Tongue::of(at(side * 0.42f, 0.06f, 0.84f), (right * -side * 0.5f + up * 0.8f) * (0.75f * size),
                              0.11f * size, pose.whirl, 0.5f * side));
        }
    }
};

}  // namespace

void addCrown(const Bust& on, const std::string& kind) { Crown(on).crown(kind); }
void addBand(const Bust& on, Colour cloth) { Crown(on).band(cloth); }
void addShroud(const Bust& on) { Crown(on).shroud(); }
// The pose matters for the flames alone: it is passed down to `shadowedFace`, which reads its
// whirl.
void addHood(const Bust& on, const Pose& pose) { Crown(on).hood(pose); }

}  // namespace art
