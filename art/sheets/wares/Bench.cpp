/*
 * Builds a ware as a solid out of tubes, balls, limbs and flat planes, and hands it over tilted
 * and shaded. modelled looks up a maker by the ware's form, lets it work on a fresh Bench, and
 * only then turns and shades what has gathered in the bench's Sculpture. The pieces defined here
 * append to that one Sculpture: setting builds a collar and claws and leaves the stone to jewel,
 * while wheel, beads, box and tassel stand alone. The free functions ridged, oldBronze and glutton
 * touch no bench and only compute finishes and relief.
 */
#include "art/sheets/wares/Bench.h"

#include <array>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"

namespace art {

// The lengths of a and b are the radii, so unequal ones give an ellipse. They must not be
// parallel, or their cross product is zero and the bar has no axis. from and to are fractions of a
// full turn, counted from a toward b.
void Bench::wheel(Vec middle, Vec a, Vec b, float out, float deep, const Surface& surface, float from, float to) {
    std::vector<Ring> rings;
    const int steps = 56;
    const Vec axis = a.cross(b).unit();
    // Runs to steps inclusive, 57 rings for 56 pieces, so that a full wheel ends on the ring it
    // began with. With from 0 and to 1, i = 14 is a quarter turn and lies exactly at middle + b.
    for (int i = 0; i <= steps; ++i) {
        const float angle = 2 * pi * std::lerp(from, to, float(i) / steps);
        const Vec way = a * std::cos(angle) + b * std::sin(angle);
        rings.push_back({middle + way, way.unit() * out, axis * deep});
    }
    s.tube(rings, surface, 24);
}

void Bench::beads(int count, const std::function<std::pair<Vec, float>(int)>& at,
                  const std::function<Surface(int)>& surface) {
    // at and surface are asked once for each number, in rising order; a count of zero or less adds
    // nothing.
    for (int i = 0; i < count; ++i) {
        const auto [place, r] = at(i);
        s.ball(place, {r, r, r}, surface(i));
    }
}

void Bench::jewel(Vec at, Vec front, Vec up, float r, int cut, Colour colour) {
    // front may have any length and up need not stand square to it, but the two must not be
    // parallel, or right vanishes. With front toward z and up along y, right is x and high is y.
    front = front.unit();
    const Vec right = up.cross(front).unit(), high = front.cross(right);
    if (cut == 1) {  // polished, not cut: light enters from the upper left and leaves at the other side
        s.ball(at, right * r, high * r, front * (0.62f * r), plain(colour * 0.72f, 0.9f, 0.10f));
        // The glow must break through the body to be seen. At its middle the body's surface lies
        // 0.62 * sqrt(1 - 0.22² - 0.26²) = 0.58 r forward, while the glow reaches 0.20 + 0.43 =
        // 0.63 r.
        s.ball(at + right * (0.22f * r) - high * (0.26f * r) + front * (0.20f * r), right * (0.66f * r),
               high * (0.60f * r), front * (0.43f * r), plain(mixed(colour, {1, 1, 1}, 0.22f), 0.7f, 0.40f));
        // The glint clears the body by a hair: it reaches 0.44 + 0.10 = 0.54 r where the body's
        // surface is at about 0.539 r. Set any deeper it would drown.
        s.ball(at - right * (0.34f * r) + high * (0.36f * r) + front * (0.44f * r), right * (0.20f * r),
               high * (0.15f * r), front * (0.10f * r), plain({1, 1, 1}, 0.2f, 1.0f));
        return;
    }
    if (cut == 3) {  // the same as a drop
        // A drop isn't centred on its place: its spine runs from 0.75 r below to 1.35 r above, so
        // its tip overtops the collar of setting, which is 1.22 r wide.
        s.limb({at - high * (0.75f * r), at - high * (0.35f * r), at + high * (0.40f * r), at + high * (1.35f * r)},
               {0.40f * r, 0.80f * r, 0.58f * r, 0.03f * r}, plain(colour * 0.80f, 0.9f, 0.14f));
        s.ball(at + right * (0.16f * r) - high * (0.50f * r) + front * (0.48f * r), right * (0.42f * r),
               high * (0.34f * r), front * (0.30f * r), plain(mixed(colour, {1, 1, 1}, 0.25f), 0.7f, 0.40f));
        s.ball(at - right * (0.26f * r) + high * (0.02f * r) + front * (0.62f * r), right * (0.13f * r),
               high * (0.24f * r), front * (0.08f * r), plain({1, 1, 1}, 0.2f, 1.0f));
        return;
    }
    // The outline in units of r, x along right and y along high, listed clockwise as seen from the
    // front. The loop below relies on that order to know which side lies where.
    std::vector<std::array<float, 2>> edge;
    // Angles start at the top, and turn shifts them by a part of one side. Ten corners with turn
    // 0.5 begin at 18 degrees, which leaves a flat side on top; with turn 0 a corner is there.
    const auto round = [&](int n, float rx, float ry, float turn) {
        for (int i = 0; i < n; ++i) {
            const float a = 2 * pi * (float(i) + turn) / float(n);
            edge.push_back({rx * std::sin(a), ry * std::cos(a)});
        }
    };
    if (cut == 2)
        edge = {{-0.62f, 0.95f}, {0.62f, 0.95f},   {0.95f, 0.62f},   {0.95f, -0.62f},
                {0.62f, -0.95f}, {-0.62f, -0.95f}, {-0.95f, -0.62f}, {-0.95f, 0.62f}};
    else if (cut == 4) round(6, 1, 1, 0);
    else if (cut == 5) round(4, 0.82f, 1.25f, 0);
    else round(10, 1, 1, 0.5f);
    // grow scales the outline toward the middle, out lifts it along front; both count in r, so
    // grow 0 falls on the axis whatever p is.
    const auto place = [&](const std::array<float, 2>& p, float grow, float out) {
        return at + right * (p[0] * r * grow) + high * (p[1] * r * grow) + front * (out * r);
    };
    const auto n = int(edge.size());
    for (int i = 0; i < n; ++i) {
        // The remainder joins the last corner to the first and closes the outline.
        const auto &a = edge[size_t(i)], &b = edge[size_t((i + 1) % n)];
        if (cut == 2) {  // in steps: each side is one plane, light from the upper left, and leaves at the lower right
            // lit sums the heights of both corners and their leaning to the left. The upper left
            // corner side gives (1.57 + 0.7 * 1.57) / 3.2 = 0.83, the lower right one -0.83; only
            // there does through become positive.
            const float lit = (b[1] + a[1] - 0.7f * (a[0] + b[0])) / 3.2f, through = std::max(0.f, -lit);
            // One step of the slope, from the outline at size from and height low to size to and
            // height high. A bright above 1 can't just multiply the colour, so the excess is mixed
            // in as white: 1.18 gives 18 percent.
            const auto step = [&](float from, float low, float to, float high, float bright) {
                s.facet(place(a, from, low), place(b, from, low), place(b, to, high), place(a, to, high),
                        at - front * r,
                        plain(bright > 1 ? mixed(colour, {1, 1, 1}, bright - 1) : colour * bright, 0.5f, 0.2f));
            };
            // Each step must begin with the size and height at which the one before it ends, or
            // gaps open between them: 0.76 at 0.30, then 0.54 at 0.42.
            step(1, 0, 0.76f, 0.30f, 0.72f + 0.55f * lit + 0.5f * through);
            step(0.76f, 0.30f, 0.54f, 0.42f, 0.95f + 0.5f * lit + 0.3f * through);
            // The table weighs lit the other way round: at the upper left it is 0.62 - 0.25 =
            // 0.37, at the lower right 0.62 + 0.25 + 0.42 = 1.29. So the depth glows opposite to
            // where light enters.
            step(0.54f, 0.42f, 0, 0.43f, 0.62f - 0.3f * lit + 0.5f * through);
            step(1, 0, 0, -0.7f, 0.6f);
            continue;
        }
        // low is positive for sides in the lower half. spark alternates from side to side, which
        // closes without two equal neighbours because the outlines that get here have 10, 6 or 4
        // corners.
        const float low = -(a[1] + b[1]) / 2,
                    spark = i % 2 ? 1.15f : 0.85f;  // light leaves at the side away from the sky
        const Colour side = colour * ((0.55f + 0.45f * std::max(0.f, low)) * spark);
        s.facet(place(a, 1, 0), place(b, 1, 0), place(b, 0.62f, 0.42f), place(a, 0.62f, 0.42f), at - front * r,
                plain(side, 0.93f, 0.18f + 0.40f * std::max(0.f, low)));
        // through the table one looks onto the cuts below: dark and bright ones in turn, around a glow in the depth
        const bool isLit = i < n / 3 || i == n - 1;
        // isLit tells only on even sides, as odd ones are dark anyway. Of ten sides it holds for
        // 9, 0, 1 and 2, so 0 and 2 are mixed half with white, and 4, 6 and 8 by just 0.12.
        const Colour deep = i % 2 ? colour * 0.34f : mixed(colour, {1, 1, 1}, isLit ? 0.50f : 0.12f),
                     heart = mixed(colour, {1, 1, 1}, 0.30f);
        s.facet(place(a, 0.62f, 0.42f), place(b, 0.62f, 0.42f), place(b, 0.26f, 0.43f), place(a, 0.26f, 0.43f),
                at - front * r, [=](float, float v) {
                    return Finish{mixed(deep, colour * (i % 2 ? 0.9f : 0.5f), v), 0.3f, 0.34f};
                });
        // Both inner corners are the same point, which makes a triangle of the plane. Bright and
        // dark swap against the ring around it: odd sides, dark there, are bright here.
        s.facet(place(a, 0.26f, 0.43f), place(b, 0.26f, 0.43f), place({0, 0}, 0, 0.43f), place({0, 0}, 0, 0.43f),
                at - front * r, plain(i % 2 ? heart : colour * 0.62f, 0.3f, 0.40f));
        // The underside narrows to a tip 0.7 r behind. It passes at itself as the point within,
        // since at - front * r would lie beyond that tip.
        s.facet(place(a, 1, 0), place(b, 1, 0), place({0, 0}, 0, -0.7f), place({0, 0}, 0, -0.7f), at,
                plain(colour * 0.6f, 0.9f, 0.1f));
    }
}

void Bench::setting(Vec at, Vec front, Vec up, float r, int cut, Colour colour, Colour metal) {
    front = front.unit();
    const Vec right = up.cross(front).unit(), high = front.cross(right);
    // A cup that opens to 1.22 r and then folds back inward to 0.9 r, which makes a lip. The
    // stone's edge, 1 r wide at 0.06 r forward, lies inside the lip, and its tip at 0.06 - 0.7 =
    // -0.64 r stays within the cup, which starts at -0.75 r.
    s.tube({{at - front * (0.75f * r), right * (0.35f * r), high * (0.35f * r)},
            {at - front * (0.35f * r), right * (0.95f * r), high * (0.95f * r)},
            {at + front * (0.05f * r), right * (1.22f * r), high * (1.22f * r)},
            {at + front * (0.12f * r), right * (1.12f * r), high * (1.12f * r)},
            {at - front * (0.05f * r), right * (0.9f * r), high * (0.9f * r)}},
           plain(metal, 0.9f), 28);
    // The claws stand at 45, 135, 225 and 315 degrees, between the corners of a lozenge, which lie
    // on right and high.
    for (int i = 0; i < 4; ++i) {
        const float a = pi * (0.25f + 0.5f * float(i));
        const Vec out = right * std::cos(a) + high * std::sin(a);
        // Each claw rises outside the stone and bends over it. It ends 0.82 r out and 0.36 r
        // forward, where the slope of a round stone is at about 0.26 r.
        s.limb({at + out * (1.15f * r) - front * (0.1f * r), at + out * (1.08f * r) + front * (0.22f * r),
                at + out * (0.82f * r) + front * (0.36f * r)},
               {0.14f * r, 0.13f * r, 0.07f * r}, plain(mixed(metal, {1, 1, 1}, 0.2f), 0.9f));
    }
    // jewel works out right and high again from the same front and up, so stone and collar agree.
    // Change one derivation and the other must follow.
    jewel(at + front * (0.06f * r), front, up, r, cut, colour);
}

// r, u and f are half edges: an r of length 0.30 makes a box 0.60 wide. face covers front and
// back, side the other four, so the top gets side as well.
void Bench::box(Vec m, Vec r, Vec u, Vec f, const Surface& side, const Surface& face) {
    s.facet(m - r + u + f, m + r + u + f, m + r - u + f, m - r - u + f, m, face);
    s.facet(m - r + u - f, m + r + u - f, m + r - u - f, m - r - u - f, m, face);
    for (const float k : {-1.f, 1.f}) {
        s.facet(m - r + u * k + f, m + r + u * k + f, m + r + u * k - f, m - r + u * k - f, m, side);
        s.facet(m + r * k + u + f, m + r * k - u + f, m + r * k - u - f, m + r * k + u - f, m, side);
    }
}

void Bench::tassel(Vec at, float length, Colour colour) {
    s.ball(at, {0.020f, 0.020f, 0.020f}, plain(trim, 0.85f));
    // The strand hangs straight down along y whatever the ware does, with a slight sway in x;
    // length is measured from at.
    s.limb({at - Vec{0, 0.02f, 0}, at - Vec{0.004f, length * 0.4f, 0}, at - Vec{-0.008f, length, 0}},
           {0.016f, 0.028f, 0.036f}, [=](float u, float) {
               return Finish{colour * (0.75f + 0.3f * std::abs(std::sin(u * 28))), 0.1f};
           });
}

Surface ridged(Colour metal, Colour rim) {
    return [=](float u, float v) {
        // edge is 1 at u = 0 and 0.5, and 0 at 0.25 and 0.75. The rim covers u within about 0.10
        // of the former, the bright ridge within about 0.02 of the latter; past v = 0.92 the rim
        // goes all the way around.
        const float edge = std::abs(std::cos(2 * pi * u));
        return edge > 0.80f || v > 0.92f
                   ? Finish{rim, 0.85f, 0, 0.006f}
                   : Finish{metal * (edge < 0.14f ? 1.15f : 0.90f), 0.78f, 0, 0.006f * (1 - edge)};
    };
}

Finish oldBronze(Colour metal, float relief) {
    const Colour patina{0.16f, 0.30f, 0.24f};
    // At relief 0 the darkened metal takes 30 percent patina; at 1 the patina is gone and the
    // metal is 1.25 times as bright. The weights rely on relief staying within 0 and 1.
    return {mixed(mixed(metal * 0.70f, patina, 0.30f), metal * 1.25f, relief), 0.45f + 0.4f * relief, 0,
            0.004f + 0.016f * relief};
}

float glutton(float x, float y) {
    // Folding x makes the face symmetric, so what follows describes one half. Parts are joined by
    // max instead of a sum, which keeps crossing strokes from rising higher than each alone.
    x = std::abs(x);
    const auto stroke = [](float far, float wide) { return softly(wide, 0.6f * wide, std::abs(far)); };
    // The distance from the eye's middle, with y stretched to make the eye wider than high. At
    // (0.42, 0.05) it is 0, the pupil; at (0.69, 0.05) it is 0.27, the middle of the ring around
    // it.
    const float eye = std::hypot((x - 0.42f) * 1.0f, (y - 0.05f) * 1.35f);
    float mark = std::max(softly(0.15f, 0.10f, eye), stroke(eye - 0.27f, 0.06f));
    mark = std::max(mark, softly(0.10f, 0.07f, x) * softly(-0.62f, -0.5f, y));                               // its nose
    mark = std::max(mark, stroke(y - 0.50f - 0.25f * std::sin(4.2f * x), 0.10f) * softly(0.08f, 0.16f, x));  // horns
    mark = std::max(mark, stroke(y + 0.50f - 0.22f * std::cos(5 * x), 0.09f) * softly(0.95f, 0.85f, x));     // jaws
    return mark;
}

Sculpture modelled(const Ware& ware) {
    // Built once, on the first call. A new form needs its entry here besides its maker; the key
    // must match ware.form exactly.
    static const std::map<std::string, void (*)(Bench&)> makers = {{"ring", makeRing},
                                                                   {"weddingrings", makeWeddingRings},
                                                                   {"thumbring", makeThumbRing},
                                                                   {"necklace", makeNecklace},
                                                                   {"bangle", makeBangle},
                                                                   {"bracer", makeBracer},
                                                                   {"earrings", makeEarrings},
                                                                   {"earring", makeEarring},
                                                                   {"pendant", makePendant},
                                                                   {"belt", makeBelt},
                                                                   {"boots", makeBoots},
                                                                   {"helmet", makeHelmet},
                                                                   {"greave", makeGreave},
                                                                   {"book", makeBook},
                                                                   {"tigerhat", makeTigerHat},
                                                                   {"tigershoes", makeTigerShoes},
                                                                   {"bib", makeBib},
                                                                   {"locket", makeLocket},
                                                                   {"toysword", makeToySword},
                                                                   {"sash", makeSash},
                                                                   {"magicring", makeMagicRing},
                                                                   {"spiritfire", makeSpiritFire},
                                                                   {"soul", makeSoul},
                                                                   {"seal", makeSeal},
                                                                   {"star", makeStar},
                                                                   {"finhat", makeFinHat},
                                                                   {"cuirass", makeCuirass},
                                                                   {"axe", makeAxe},
                                                                   {"spear", makeSpear},
                                                                   {"carver", makeCarver},
                                                                   {"shield", makeShield},
                                                                   {"ward", makeWard},
                                                                   {"trousers", makeTrousers},
                                                                   {"pauldron", makePauldron},
                                                                   {"mantle", makeMantle},
                                                                   {"claws", makeClaws},
                                                                   {"girdle", makeGirdle},
                                                                   {"feather", makeFeather},
                                                                   {"saddle", makeSaddle},
                                                                   {"horseshoe", makeHorseshoe},
                                                                   {"reins", makeReins},
                                                                   {"stirrup", makeStirrup},
                                                                   {"chest", makeChest},
                                                                   {"coin", makeCoin},
                                                                   {"ingot", makeIngot},
                                                                   {"letter", makeLetter},
                                                                   {"gift", makeGift},
                                                                   {"trophy", makeTrophy},
                                                                   {"medal", makeMedal},
                                                                   {"hammer", makeHammer},
                                                                   {"rod", makeRod},
                                                                   {"starlight", makeStarlight},
                                                                   {"moneytree", makeMoneyTree},
                                                                   {"sundial", makeSundial},
                                                                   {"compass", makeCompass},
                                                                   {"censer", makeCenser},
                                                                   {"finder", makeFinder},
                                                                   {"gourd", makeGourd}};
    Bench bench(ware);
    // at throws std::out_of_range for a form that has no maker, before anything is built.
    makers.at(ware.form)(bench);
    // Turning after the maker lets makers work upright; one that should be seen otherwise has to
    // allow for these 30 degrees itself, as makeStarlight does. Shading comes last, when each part
    // is in its final place.
    bench.s.turn({1, 0, 0}, -pi / 6);  // those who look stand higher
    bench.s.shade();
    // A member isn't moved by itself on return, so without std::move the whole sculpture would be
    // copied.
    return std::move(bench.s);
}

}  // namespace art
