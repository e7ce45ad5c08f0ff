#include <map>
#include <vector>

#include "art/figures/beasts/Body.h"

#include "art/common/Numbers.h"

namespace art::beasts {
namespace {

/// Cross-sections along z: where, how high, half as wide and half as high.
using Cuts = std::vector<std::array<float, 4>>;

struct Build {
    Cuts trunk, head;      // the head around its own middle
    Vec neck, bow, skull;  // the neck leaves the trunk here, bends so far, and bears the skull there
    std::array<float, 3> thick;
    float nod;  // how the head is held; above 0 it looks down
    float hip, spread, fore, hind, leg, shank;
    Vec eye;
    float eyes;
    Vec ear;
    bool hoofed = false;
};

const Build& buildOf(const std::string& form) {
    static const Build fox{{{-0.56f, 0.66f, 0.01f, 0.01f},
                            {-0.52f, 0.66f, 0.09f, 0.10f},
                            {-0.36f, 0.65f, 0.150f, 0.165f},
                            {-0.12f, 0.64f, 0.135f, 0.150f},
                            {0.12f, 0.63f, 0.155f, 0.185f},
                            {0.30f, 0.64f, 0.150f, 0.195f},
                            {0.44f, 0.66f, 0.10f, 0.14f},
                            {0.50f, 0.67f, 0.01f, 0.01f}},
                           {{-0.15f, 0.01f, 0.01f, 0.01f},
                            {-0.13f, 0.01f, 0.085f, 0.085f},
                            {-0.03f, 0.01f, 0.150f, 0.125f},
                            {0.07f, -0.01f, 0.135f, 0.110f},
                            {0.16f, -0.045f, 0.075f, 0.066f},
                            {0.28f, -0.065f, 0.048f, 0.044f},
                            {0.36f, -0.070f, 0.034f, 0.032f},
                            {0.38f, -0.070f, 0.005f, 0.005f}},
                           {0, 0.70f, 0.36f},
                           {0, 0.02f, 0.05f},
                           {0, 1.00f, 0.60f},
                           {0.160f, 0.130f, 0.105f},
                           0.10f,
                           0.62f,
                           0.105f,
                           0.30f,
                           -0.40f,
                           0.105f,
                           0.036f,
                           {0.086f, 0.034f, 0.112f},
                           0.033f,
                           {0.085f, 0.09f, -0.03f}},
        camel{{{-0.72f, 1.28f, 0.01f, 0.01f},
               {-0.67f, 1.28f, 0.14f, 0.17f},
               {-0.45f, 1.27f, 0.250f, 0.270f},
               {-0.10f, 1.24f, 0.290f, 0.300f},
               {0.22f, 1.24f, 0.280f, 0.310f},
               {0.44f, 1.26f, 0.215f, 0.270f},
               {0.60f, 1.28f, 0.13f, 0.17f},
               {0.66f, 1.29f, 0.01f, 0.01f}},
              {{-0.15f, 0.02f, 0.01f, 0.01f},
               {-0.13f, 0.02f, 0.09f, 0.09f},
               {-0.01f, 0.02f, 0.125f, 0.125f},
               {0.13f, 0.00f, 0.105f, 0.105f},
               {0.28f, -0.035f, 0.080f, 0.080f},
               {0.40f, -0.05f, 0.088f, 0.082f},
               {0.47f, -0.07f, 0.062f, 0.060f},
               {0.49f, -0.07f, 0.01f, 0.01f}},
              {0, 1.28f, 0.50f},
              {0, -0.27f, 0.22f},
              {0, 1.92f, 1.04f},
              {0.205f, 0.135f, 0.100f},
              0.16f,
              1.20f,
              0.165f,
              0.40f,
              -0.50f,
              0.145f,
              0.056f,
              {0.105f, 0.045f, 0.090f},
              0.030f,
              {0.095f, 0.11f, -0.05f},
              true},
        hippo{{{-0.86f, 0.70f, 0.01f, 0.01f},
               {-0.80f, 0.70f, 0.22f, 0.24f},
               {-0.58f, 0.70f, 0.370f, 0.370f},
               {-0.15f, 0.67f, 0.440f, 0.420f},
               {0.22f, 0.68f, 0.420f, 0.410f},
               {0.48f, 0.73f, 0.345f, 0.365f},
               {0.66f, 0.77f, 0.24f, 0.27f},
               {0.74f, 0.78f, 0.01f, 0.01f}},
              {{-0.22f, 0.02f, 0.01f, 0.01f},
               {-0.18f, 0.02f, 0.17f, 0.16f},
               {0.00f, 0.04f, 0.235f, 0.195f},
               {0.16f, 0.03f, 0.205f, 0.155f},
               {0.34f, 0.00f, 0.215f, 0.135f},
               {0.52f, -0.02f, 0.285f, 0.155f},
               {0.65f, -0.04f, 0.240f, 0.125f},
               {0.70f, -0.05f, 0.02f, 0.02f}},
              {0, 0.80f, 0.52f},
              {0, 0.02f, 0.02f},
              {0, 0.90f, 0.90f},
              {0.340f, 0.300f, 0.230f},
              0.16f,
              0.60f,
              0.270f,
              0.42f,
              -0.54f,
              0.200f,
              0.125f,
              {0.150f, 0.195f, 0.060f},
              0.040f,
              {0.150f, 0.17f, -0.10f}};
    static const Build goat{{{-0.58f, 0.80f, 0.01f, 0.01f},
                             {-0.54f, 0.80f, 0.11f, 0.13f},
                             {-0.36f, 0.79f, 0.175f, 0.200f},
                             {-0.08f, 0.77f, 0.195f, 0.215f},
                             {0.20f, 0.77f, 0.185f, 0.220f},
                             {0.38f, 0.80f, 0.145f, 0.195f},
                             {0.50f, 0.83f, 0.085f, 0.12f},
                             {0.55f, 0.84f, 0.01f, 0.01f}},
                            {{-0.13f, 0.01f, 0.01f, 0.01f},
                             {-0.11f, 0.01f, 0.075f, 0.080f},
                             {-0.01f, 0.01f, 0.102f, 0.108f},
                             {0.10f, -0.01f, 0.090f, 0.094f},
                             {0.21f, -0.04f, 0.068f, 0.072f},
                             {0.30f, -0.06f, 0.060f, 0.056f},
                             {0.345f, -0.07f, 0.040f, 0.038f},
                             {0.355f, -0.07f, 0.005f, 0.005f}},
                            {0, 0.86f, 0.38f},
                            {0, -0.03f, 0.05f},
                            {0, 1.20f, 0.64f},
                            {0.180f, 0.130f, 0.095f},
                            0.28f,
                            0.76f,
                            0.115f,
                            0.34f,
                            -0.42f,
                            0.115f,
                            0.038f,
                            {0.090f, 0.035f, 0.060f},
                            0.026f,
                            {0.085f, 0.06f, -0.05f},
                            true};
    const auto onShorterLegs = [](Build b, float by) {
        for (auto& cut : b.trunk) cut[1] -= by;
        b.neck.y -= by, b.skull.y -= by, b.hip -= by;
        return b;
    };
    /// Other measures (broad, high and long) for its skull, and for the muzzle, which begins there.
    const auto reshape = [](Cuts& head, float muzzleFrom, Vec skull, Vec muzzle) {
        for (auto& [z, y, wide, high] : head) {
            const Vec by = z < muzzleFrom ? skull : muzzle;
            wide *= by.x, high *= by.y, z *= by.z;
        }
    };
    static const Build low = onShorterLegs(fox, 0.09f), spirit = [&] {  // with round cheeks
        Build b = onShorterLegs(fox, 0.14f);
        reshape(b.head, 0.05f, {1.20f, 1.20f, 1.08f}, {1.38f, 1.20f, 0.80f});
        b.skull = b.skull + Vec{0, 0.02f, -0.02f};
        b.thick = {0.175f, 0.150f, 0.125f}, b.leg = 0.112f, b.shank = 0.046f;
        b.eye = {0.100f, 0.040f, 0.118f}, b.eyes = 0.034f, b.ear = {0.100f, 0.10f, -0.03f};
        return b;
    }();
    static const Build wolf = [&] {  // a deep chest on long legs, the head held low
        Build b = fox;
        for (auto& cut : b.trunk) cut[2] *= cut[0] > 0 ? 1.28f : 1.08f, cut[3] *= cut[0] > 0 ? 1.22f : 1.06f;
        reshape(b.head, 0.1f, {1.12f, 1.12f, 1.05f}, {1.75f, 1.85f, 0.90f});
        b.thick = {0.205f, 0.165f, 0.130f}, b.leg = 0.115f, b.shank = 0.042f, b.spread = 0.120f;
        b.skull = b.skull + Vec{0, -0.10f, 0.07f};
        b.eye = {0.108f, 0.048f, 0.128f}, b.eyes = 0.029f, b.ear = {0.100f, 0.09f, -0.03f};
        return b;
    }();
    static const std::map<std::string, const Build*> builds = {
        {"fox", &low},     {"ninetail", &spirit}, {"foxsteed", &spirit}, {"wolf", &wolf},
        {"camel", &camel}, {"goat", &goat},       {"hippo", &hippo}};
    return *builds.at(form);
}

}  // namespace

/// Animals of the land that are no oxen: they snap or bite.
Sculpture quadruped(const Skin& skin, const Moment& now) {
    Sculpture s, slight(skin.close);  // what is thin needs few corners
    const std::string& form = skin.form;
    const Build& b = buildOf(form);
    const bool isSteed = form == "foxsteed", isSpirit = isSteed || form == "ninetail", isWolf = form == "wolf",
               isFox = isSpirit || isWolf || form == "fox", isCamel = form == "camel", isHippo = form == "hippo",
               isGoat = form == "goat", bounds = isFox || isGoat;
    const Colour hide = skin.hide, edge = skin.edge,
                 dark = isSpirit ? skin.light * 0.75f
                        : isWolf ? mixed(hide, edge, 0.55f)
                                 : hide * (!isFox        ? 0.40f
                                           : skin.shines ? 0.55f
                                                         : 0.16f),
                 black{0.07f, 0.05f, 0.05f};
    const float gait = now.moves ? 1.f : 0.f, leaps = isFox ? 1.f : 0.35f, gallop = bounds && now.runs ? 1.f : 0.f,
                bob = now.moves ? 0.035f * std::sin(2 * now.phase) : 0.012f * std::sin(now.phase);
    const Tilt body{
        {0, b.hip, b.hind},
        {0, bob + (isGoat ? 0 : (0.16f * now.hit - 0.10f * now.drawn) * leaps), -0.22f * now.drawn + 0.52f * now.hit},
        (isGoat     ? 0.06f * now.hit - 0.55f * now.drawn
         : isSpirit ? 0.26f * now.drawn - 0.46f * now.hit  // with its whole body, forepaws and open jaws ahead
                    : (0.18f * now.drawn - 0.42f * now.hit) * leaps) -
            0.10f * now.hurt + 0.13f * gallop * std::cos(now.phase)};
    // foxes run with their whole spine: it arches while all paws gather below it, and stretches for the leap
    const float stretch = gallop * std::sin(now.phase), arch = -0.10f * stretch - 0.03f * gallop,
                wriggle = isFox && now.moves ? 0.03f : 0.f;
    const auto at = [&](float x, float y, float z) {
        return body.at(
            {x + wriggle * std::sin(now.phase - 3 * z), y + arch * (1 - 5 * z * z), z * (1 + 0.10f * stretch)});
    };
    const Vec reach{0, (isGoat ? -0.34f : -0.06f) * now.hit + 0.04f * now.drawn,
                    (isCamel || isGoat || isSpirit ? 0.22f : 0.08f) * now.hit - 0.10f * now.drawn},
        head = at(0, b.skull.y, b.skull.z) + reach + Vec{0, 0.012f * std::sin(now.phase + 1), 0};
    const Tilt skull{{},
                     head,
                     b.nod + 0.10f * now.drawn -
                         (isHippo    ? 0.42f
                          : isGoat   ? -0.95f
                          : isSpirit ? 0.50f
                                     : 0.16f) *
                             now.hit};
    const auto inHead = [&](float x, float y, float z) { return skull.at({x, y, z}); };

    const Surface fur = [=](float u, float v) {  // u = 0.25 is the back
        const float top = std::sin(2 * pi * u),
                    hair = 0.6f * mottle(u * 150, v * 46, 2) + 0.4f * mottle(u * 60, v * 18, 4),
                    patch = mottle(u * 7, v * 6, 6),
                    border = top + 0.35f * (patch - 0.5f) + 0.20f * (hair - 0.5f) +
                             softly(0.55f, 0.72f, v) * float(!isFox && !isHippo);
        if (isHippo) {  // bare skin in folds, rosy below and dark along the back
            const float fold = softly(0.10f, 0, std::abs(mottle(u * 5 + 9, v * 26, 5) - 0.5f)),
                        blotch = softly(0.48f, 0.66f, mottle(u * 12 + 3, v * 10, 7));
            return Finish{mixed(edge, hide, softly(-0.75f, 0.05f, border)) *
                              (0.96f + 0.22f * patch - 0.26f * fold - 0.16f * blotch - 0.26f * softly(0.2f, 1, top)),
                          0.42f, 0, 0.006f * (1 - fold)};
        }
        Colour c = mixed(edge, hide, softly(-0.55f, -0.10f, border));
        c = mixed(c, hide * (isWolf ? 0.42f : 0.62f),
                  (isWolf ? 0.85f : 0.55f) * softly(isWolf ? 0.45f : 0.72f, 1, border));
        return Finish{c * (0.80f + 0.36f * hair), 0.14f, 0, 0.010f * hair};
    };
    const Surface coat = [=](float u, float v) {  // hair that runs along a limb
        const float hair = 0.6f * mottle(u * 46, v * 7, 3) + 0.4f * mottle(u * 20, v * 5, 5);
        return Finish{hide * (isHippo ? 0.94f : 0.78f + 0.38f * hair), isHippo ? 0.42f : 0.14f, 0, 0.008f * hair};
    };
    const auto tuft = [&](Vec root, Vec way, float length, float width, Vec face, Colour colour, int luck) {
        const float tone = 0.80f + 0.36f * chance(luck, 11);
        slight.leaf(
            {root, root + way * (0.55f * length), root + way * length + Vec{0, -0.12f * length, 0}},
            {0.6f * width, width, 0.002f}, face,
            [=](float, float v) {
                return Finish{colour * (tone * (0.86f + 0.22f * v)), 0.1f};
            },
            0.35f * width);
    };
    const auto trunk = [&](const auto& place, const auto& turn, const Cuts& cuts, const Surface& surface) {
        std::vector<Ring> rings;
        for (const auto& [z, y, wide, high] : cuts)
            rings.push_back({place(0, y, z), {wide, 0, 0}, turn.way({0, high, 0})});
        s.tube(rounder(rings, 5), surface, 28,
               [](float u, float v) { return 0.985f + 0.03f * mottle(u * 9, v * 11, 3); });
    };
    trunk(at, body, b.trunk, fur);
    const Vec nape = at(0, b.neck.y, b.neck.z), bend = mix(nape, head, 0.5f) + body.way(b.bow);
    slight.limb({nape, bend, head + skull.way({0, -0.02f, -0.04f})}, {b.thick[0], b.thick[1], b.thick[2]},
                [=](float u, float v) {
                    Finish f = isHippo ? fur(0.25f, v) : coat(u, v);
                    if (isFox)
                        f.colour = mixed(f.colour, edge, softly(0.55f, 0.85f, std::sin(2 * pi * (u - 0.25f)) * -1));
                    return f;
                });

    // the head
    const Surface face = [=](float u, float v) {
        Finish f = fur(u, v);
        const float top = std::sin(2 * pi * u);
        if (isFox)
            f.colour = mixed(edge, hide, softly(-0.25f, 0.12f, top - 0.35f * softly(0.45f, 0.8f, v))) *
                       (0.9f + 0.2f * mottle(u * 60, v * 20, 3));
        if (isSpirit)  // the roof of its mouth
            f.colour =
                mixed(f.colour, {0.62f, 0.16f, 0.16f}, now.hit * softly(-0.45f, -0.70f, top) * softly(0.52f, 0.62f, v));
        if (isSpirit)
            f.colour = mixed(f.colour, skin.light,
                             0.9f * softly(0.94f, 0.99f, top) * softly(0.25f, 0.35f, v) * softly(0.7f, 0.5f, v));
        if (isCamel) f.colour = mixed(f.colour, edge, 0.8f * softly(0.6f, 0.85f, v));
        if (isHippo && v > 0.94f) f.colour = mixed(hide, edge, 0.45f);
        else if (isHippo)  // a rosy muzzle
            f.colour = mixed(f.colour, edge, softly(0.50f, 0.72f, v) * (0.34f + 0.36f * softly(0.7f, -0.1f, top)));
        return f;
    };
    trunk(inHead, skull, b.head, face);
    const auto& [endZ, endY, endWide, endHigh] = b.head[b.head.size() - 2];
    const float gape = now.hit * (isHippo    ? 1.15f
                                  : isGoat   ? 0
                                  : isSpirit ? 1.05f
                                             : 0.75f) +
                       (isHippo  ? -0.03f
                        : isWolf ? 0.24f
                                 : 0.06f) +
                       0.5f * now.fallen;
    const Vec hinge{0, isHippo ? -0.08f : endY - 0.2f * endHigh, isHippo ? 0.10f : 0.06f};
    const auto inJaw = [&](float x, float y, float z) {
        const Vec p = hinge + turned({x, y, z - hinge.z}, {1, 0, 0}, gape);
        return inHead(p.x, p.y, p.z);
    };
    const float jaw = endZ - (isHippo ? 0.04f : 0.05f);
    {
        std::vector<Ring> rings;
        const Vec thick = skull.way(turned({0, isHippo ? 0.075f : 0.55f * endHigh, 0}, {1, 0, 0}, gape));
        const float low = isHippo ? -0.10f : -0.65f * endHigh;
        for (const auto& [t, wide] : std::vector<std::pair<float, float>>{{0, 0.02f},
                                                                          {0.06f, 0.75f},
                                                                          {0.45f, isHippo ? 0.78f : 1.0f},
                                                                          {0.80f, 0.95f},
                                                                          {0.96f, 0.72f},
                                                                          {1, 0.02f}})
            rings.push_back({inJaw(0, low, std::lerp(hinge.z, jaw, t)),
                             {wide * endWide, 0, 0},
                             thick * std::min(1.f, 1.3f * wide)});
        s.tube(
            rounder(rings, 4),
            [=](float u, float v) {  // its upper side is the mouth
                const float top = std::sin(2 * pi * u);
                Finish f = fur(0.75f, v);
                f.colour = mixed(f.colour, {0.72f, 0.24f, 0.22f},
                                 softly(0.45f, 0.62f, top) * (isHippo ? softly(0, 0.25f, gape) : 1));
                return f;
            },
            18);
        const Surface ivory = plain({0.97f, 0.92f, 0.78f}, 0.5f);
        if (!b.hoofed && (now.hit > 0.05f || isWolf))
            for (const float side : {-1.f, 1.f}) {
                const float x = side * 0.72f * endWide, long_ = isHippo ? 0.20f : 0.055f,
                            wide = isHippo ? 0.034f : 0.012f;
                slight.limb(
                    {inJaw(x, low + 0.3f * long_, jaw - 0.06f), inJaw(1.06f * x, low + 1.15f * long_, jaw - 0.03f)},
                    {wide, 0.003f}, ivory);
                if (isHippo)
                    slight.limb({inJaw(0.4f * x, low + 0.03f, jaw - 0.04f), inJaw(0.4f * x, low + 0.14f, jaw + 0.04f)},
                                {0.026f, 0.010f}, ivory);
                slight.limb({inHead(0.9f * x, endY - 0.5f * endHigh, endZ - 0.04f),
                             inHead(0.9f * x, endY - 0.8f * endHigh - 0.8f * long_, endZ - 0.03f)},
                            {0.9f * wide, 0.003f}, ivory);
            }
    }
    if (!isHippo) {  // a wet nose
        const float broad = isWolf ? 0.036f : isFox ? 0.027f : 0;
        if (broad > 0)
            s.ball(inHead(0, endY + 0.45f * endHigh, endZ + 0.015f), {broad, 0.8f * broad, 0.8f * broad},
                   plain(black, 0.8f));
    }
    for (const float side : {-1.f, 1.f}) {
        const Vec eye{side * b.eye.x, b.eye.y, b.eye.z},
            out = isHippo ? Vec{side * 0.78f, 0.2f, 0.3f}.unit()
                          : Vec{side, 0.25f,
                                isFox      ? 0.62f
                                : b.hoofed ? 0.28f
                                           : 0.45f}
                                .unit(),
            along = Vec{0, 1, 0}.cross(out).unit() * side, upright = out.cross(along);
        const auto placed = [&](Vec v) { return inHead(v.x, v.y, v.z); };
        if (isHippo)  // eyes lie in low hills
            s.ball(placed(eye - Vec{side * 0.010f, 0.022f, 0.006f}), {0.062f, 0.058f, 0.085f},
                   plain(hide * 0.9f, 0.4f));
        const Vec white = isHippo ? eye + out * 0.030f + Vec{0, 0, 0.018f} : eye;
        const auto lens = [&](Vec at_, float deep, float high, float wide, const Surface& surface) {
            s.ball(placed(at_), skull.way(out * (deep * b.eyes)), skull.way(upright * (high * b.eyes)),
                   skull.way(along * (wide * b.eyes)), surface);
        };
        lens(white, 0.42f,
             isFox     ? 0.72f
             : isHippo ? 0.62f
                       : 0.88f,
             isHippo ? 0.80f : 0.95f,
             plain(skin.shines && !isSpirit ? skin.light : Colour{0.90f, 0.56f, 0.14f}, 0.7f, 0.3f));
        lens(white + (out * 0.16f + Vec{0, 0, 0.26f}) * b.eyes, 0.42f, 0.66f, 0.62f, plain(black, 0.9f));
        if (isHippo)
            slight.limb({placed(white + along * -0.040f), placed(white + upright * 0.026f + out * 0.008f),
                         placed(white + along * 0.040f)},
                        {0.008f, 0.016f, 0.008f}, plain(hide * 0.62f, 0.4f));
        else  // lids, lined and slanting
            slight.limb({placed(eye + Vec{side * 0.012f, 0.85f * b.eyes, -1.8f * b.eyes}),
                         placed(eye + Vec{side * 0.008f, 1.05f * b.eyes, 0}),
                         placed(eye + Vec{-side * 0.012f, 0.1f * b.eyes, 1.8f * b.eyes})},
                        {0.004f, 0.008f, 0.003f},
                        plain(isSpirit  ? skin.light * 0.8f
                              : isCamel ? hide * 0.4f
                                        : black,
                              0.2f));
        if (b.hoofed || isHippo)
            s.ball(inHead(side * (isHippo ? 0.12f : 0.55f * endWide), endY + 0.72f * endHigh + (isHippo ? 0.020f : 0),
                          endZ - (isHippo ? 0.03f : 0)),
                   isHippo ? Vec{0.052f, 0.034f, 0.06f} : Vec{0.012f, 0.016f, 0.022f},
                   isHippo ? plain(mixed(hide, edge, 0.42f), 0.4f) : plain(black));
        if (isHippo)
            s.ball(inHead(side * 0.125f, endY + 0.80f * endHigh + 0.030f, endZ + 0.010f), {0.022f, 0.011f, 0.020f},
                   plain(black));

        const Vec ear{side * b.ear.x, b.ear.y, b.ear.z};
        const Surface outside = [=](float u, float v) {
            const bool inner = std::sin(2 * pi * u) > 0.1f && std::abs(std::cos(2 * pi * u)) < 0.72f;
            return Finish{inner ? mixed(edge, {0.85f, 0.5f, 0.45f}, 0.25f) * (isWolf ? 0.42f : 0.85f)
                                : mixed(hide, dark, isFox ? softly(0.45f, 0.75f, v) : 0.4f),
                          0.1f};
        };
        const float twitch = 0.02f * std::sin(3 * now.phase) - 0.10f * now.drawn * float(isFox);
        if (isFox)
            slight.leaf({placed(ear - Vec{0, 0.05f, 0}), placed(ear + Vec{side * 0.030f, 0.08f, 0.0f + 0.5f * twitch}),
                         placed(ear + Vec{side * 0.065f, isWolf ? 0.14f : 0.22f, -0.02f + twitch})},
                        {isWolf ? 0.048f : 0.060f, isWolf ? 0.050f : 0.066f, 0.003f},
                        skull.way({side * 0.35f, 0.1f, 1}), outside, 0.016f);
        else {
            const float long_ = isCamel ? 0.11f : isGoat ? 0.15f : 0.09f, up = isGoat ? 0.2f : 0.7f;
            slight.leaf({placed(ear), placed(ear + Vec{side * 0.6f * long_, 0.5f * up * long_, -0.01f}),
                         placed(ear + Vec{side * long_, up * long_, -0.03f})},
                        {0.022f, isHippo ? 0.050f : 0.040f, 0.004f}, skull.way({0, 0.4f, 1}), outside, 0.014f);
        }
        if (isFox && !isWolf)  // whiskers of fur on the cheeks
            for (int i = 0; i < 7; ++i)
                tuft(inHead(side * 0.115f, -0.05f - 0.010f * float(i % 3), 0.035f - 0.025f * float(i)),
                     skull.way(Vec{side * 0.85f, -0.45f, -0.45f - 0.05f * float(i)}.unit()),
                     0.12f + 0.03f * chance(i, 3), 0.026f, skull.way({side * 0.3f, 0.5f, 1}), edge, i);
    }

    if (isGoat) {  // ringed horns that sweep up and back, and a beard
        const Surface ringed = [=](float, float v) {
            const float ring = 0.5f + 0.5f * std::sin(95 * std::pow(v, 0.8f));
            return Finish{mixed(skin.light * 0.55f, skin.light, ring), 0.3f, 0, 0.006f * ring};
        };
        for (const float side : {-1.f, 1.f}) {
            std::vector<Vec> points;
            std::vector<float> radii;
            for (int i = 0; i <= 12; ++i) {
                const float t = float(i) / 12, turn = 2.9f * t;
                points.push_back(inHead(side * (0.045f + 0.17f * t), 0.08f + 0.30f * std::sin(turn),
                                        0.01f - 0.27f * (1 - std::cos(turn))));
                radii.push_back(0.046f * std::pow(1 - t, 0.6f) + 0.004f);
            }
            slight.limb(points, radii, ringed);
        }
        for (int i = 0; i < 12; ++i)
            tuft(inHead(0.035f * (chance(i, 1) - 0.5f), -0.11f, 0.20f + 0.07f * chance(i, 2)),
                 Vec{0.3f * (chance(i, 3) - 0.5f), -1, -0.15f}.unit(), 0.15f + 0.08f * chance(i, 4), 0.020f,
                 {0.4f, 0, 1}, hide * 0.5f, i);
    }

    // fur that hangs or stands off
    const auto ruff = [&](int rows, int around, float from, float to, float length, float width, Colour top,
                          Colour low) {
        for (int row = 0; row < rows; ++row)
            for (int i = 0; i < around; ++i) {
                const int id = i + around * row;
                if (isCamel && std::cos(2 * pi * float(i) / float(around)) < 0.1f) continue;  // only below its throat
                const float a = 2 * pi * (float(i) + 0.5f * float(row % 2) + 0.4f * chance(id, 1)) / float(around),
                            t = std::lerp(from, to, (float(row) + 0.4f * chance(id, 2)) / float(rows));
                const Vec mid = t < 0.5f ? mix(nape, bend, 2 * t) : mix(bend, head, 2 * t - 1),
                          along = (head - nape).unit(), x{1, 0, 0}, y = along.cross(x) * -1,
                          out = x * std::sin(a) + y * std::cos(a);
                const float r = 0.86f * (t < 0.5f ? std::lerp(b.thick[0], b.thick[1], 2 * t)
                                                  : std::lerp(b.thick[1], b.thick[2], 2 * t - 1));
                tuft(mid + out * r, (out * 0.55f - along * 0.75f + Vec{0, -0.35f, 0}).unit(),
                     length * (0.75f + 0.5f * chance(id, 3)), width, out,
                     mixed(top, low, softly(-0.3f, 0.3f, std::cos(a))), id);
            }
    };
    if (isWolf) {
        ruff(9, 28, -0.10f, 0.90f, 0.17f, 0.024f, hide * 0.80f, mixed(hide, edge, 0.65f));
        for (int i = 0; i < 44; ++i) {  // its hackles are up
            const float t = float(i) / 44, x = 0.10f * (chance(i, 1) - 0.5f);
            tuft(at(x, b.trunk[3][1] + 0.17f + 0.07f * softly(0.7f, 0.1f, t) - 2 * x * x, 0.42f - 0.80f * t),
                 body.way(Vec{2 * x, 0.75f, -0.8f}.unit()), 0.15f * (1.1f - 0.5f * t), 0.024f, {0.3f, 0.5f, 1},
                 hide * 0.45f, i);
        }
    } else if (isFox) ruff(7, 24, 0.02f, 0.78f, 0.145f, 0.024f, hide, edge);
    if (isGoat) ruff(8, 26, -0.12f, 0.80f, 0.13f, 0.022f, hide * 0.85f, mixed(hide, edge, 0.45f));
    if (isCamel) ruff(10, 22, 0.04f, 0.9f, 0.13f, 0.022f, hide * 0.85f, hide * 0.66f);
    if (isCamel) {
        for (const float z : {-0.34f, 0.20f}) {  // two humps, with hair on their tops
            const Vec top = at(0, 1.82f, z - 0.04f);
            s.tube(
                rounder({{at(0, 1.38f, z), {0.20f, 0, 0}, body.way({0, 0, 0.25f})},
                         {at(0, 1.56f, z), {0.165f, 0, 0}, body.way({0, 0, 0.20f})},
                         {at(0, 1.70f, z - 0.02f), {0.130f, 0, 0}, body.way({0, 0, 0.160f})},
                         {at(0, 1.79f, z - 0.04f), {0.075f, 0, 0}, body.way({0, 0, 0.095f})},
                         {top, {}, {}}},
                        4),
                [=](float u, float v) {
                    Finish f = coat(u, v);
                    f.colour = mixed(f.colour, hide * 0.55f, softly(0.45f, 0.9f, v));
                    return f;
                },
                20);
            for (int i = 0; i < 26; ++i) {
                const float a = 2 * pi * float(i) / 13, low = i < 13 ? 0 : 0.14f;
                const Vec out{std::sin(a), 0, std::cos(a)};
                tuft(top + out * (0.02f + 0.5f * low) + Vec{0, 0.01f - low, 0}, (out * 0.42f + Vec{0, -1, 0}).unit(),
                     0.17f, 0.036f, out + Vec{0, 0.5f, 0}, hide * 0.55f, i);
            }
        }
        for (int i = 0; i < 12; ++i)
            tuft(inHead(0.05f * (chance(i, 1) - 0.5f), 0.11f, -0.10f + 0.011f * float(i)),
                 skull.way(Vec{0.8f * (chance(i, 2) - 0.5f), 0.8f, -0.5f}.unit()), 0.11f, 0.024f, {0, 0.3f, 1},
                 hide * 0.55f, i);
    }

    for (const float side : {-1.f, 1.f})
        for (const bool fore : {true, false}) {
            const float phase = gallop > 0 ? now.phase + (fore ? 0 : pi) + 0.35f * side
                                           : now.phase + (fore == (side > 0) ? 0 : pi),
                        z = fore ? b.fore : b.hind, lift = gait * std::max(0.f, std::cos(phase)), high = b.hip;
            const Vec root = at(side * b.spread, b.hip * (fore ? 0.98f : 1.02f), z);
            Vec foot{side * (b.spread + 0.02f),
                     0.045f + (0.16f + 0.16f * gallop) * high * lift + 0.10f * high * std::max(0.f, stretch),
                     z + (0.36f + 0.34f * gallop) * high * gait * std::sin(phase) + 0.12f * now.hit};
            if (fore)  // it leaps at its prey; a goat rears before it drives its horns home
                foot = foot + (isGoat ? Vec{0, 0.78f, 0.06f} * (now.drawn * high)
                                      : Vec{0, 0.34f, 0.50f} * (leaps * now.hit * high));
            if (fore && isSpirit)
                foot = mix(foot, root + Vec{side * 0.03f, -0.20f * high, (side > 0 ? 0.86f : 0.70f) * high}, now.hit);
            const Vec down = foot - root,
                      knee = root + down * 0.46f + Vec{side * 0.01f, 0, (fore ? -0.03f : 0.13f) * high},
                      hock = root + down * 0.72f + Vec{0, 0, (fore ? 0.02f : -0.12f) * high - 0.10f * lift * high};
            const Surface leg = [=](float u, float v) {
                Finish f = coat(u, v);
                const float sock = isSpirit            ? 0.2f * softly(0.6f, 0.9f, v)
                                   : bounds || isCamel ? softly(0.32f, 0.55f, v)
                                                       : 0.3f * softly(0.5f, 1, v);
                f.colour = mixed(f.colour, isCamel ? edge * 0.85f : dark, sock * (isCamel ? 0.75f : 1.f));
                return f;
            };
            const Vec thigh = knee - root, ahead = Vec{1, 0, 0}.cross(thigh.unit());
            const float wide = b.leg * (fore ? 1.f : 1.18f);
            s.ball(root + thigh * 0.22f - Vec{side * 0.25f * wide, 0, 0}, {wide * 0.95f, 0, 0}, thigh * -0.80f,
                   ahead * (1.15f * wide), coat);
            slight.limb({root + thigh * 0.35f, knee, hock, foot + Vec{0, 0.03f, -0.01f}},
                        {0.80f * b.leg, std::lerp(b.leg, b.shank, 0.62f), b.shank * (fore ? 0.95f : 1.05f), b.shank},
                        leg);
            const Colour furry = mixed(hide, skin.light, 0.18f);
            const float paw = b.shank * (isSpirit ? 1.34f : 1.22f);
            s.ball(foot + Vec{0, -0.012f, 0.5f * paw}, {1.05f * paw, std::min(0.055f, 0.85f * paw), 1.45f * paw},
                   isCamel || isHippo ? leg
                                      : plain(b.hoofed   ? black * 1.6f
                                              : isSpirit ? furry
                                                         : dark,
                                              0.25f));
            if (isWolf)
                for (int i = 0; i < 4; ++i) {
                    const float x = float(i) - 1.5f;
                    const Vec toe = foot + Vec{0.52f * x, -0.2f, 1.75f - 0.14f * x * x} * paw;
                    s.ball(toe, Vec{0.30f, 0.36f, 0.50f} * paw, plain(dark * 0.85f, 0.2f));
                    slight.limb({toe + Vec{0, 0.05f, 0.35f} * paw, toe + Vec{0.06f * x, -0.12f, 0.95f} * paw},
                                {0.13f * paw, 0.02f * paw}, plain(black * 1.5f, 0.6f));
                }
            if (isHippo || isSpirit)
                for (int i = -1; i <= 1; ++i)
                    s.ball(foot + Vec{0.62f * paw * float(i), -0.016f, 1.75f * paw - 0.2f * paw * float(i * i)},
                           Vec{0.34f, 0.34f, 0.40f} * paw,
                           isHippo ? plain(mixed(edge, hide, 0.6f) * 0.9f, 0.4f)
                                   : plain(isSpirit ? furry * 0.94f : dark * 0.8f, 0.3f));
        }

    // tails
    const float wag = std::sin(now.phase + 0.6f);
    const Vec rump = at(0, b.trunk[1][1] + 0.6f * b.trunk[1][3], b.trunk[1][0]);
    /// Soft all over: a thick brush whose fur parts in locks at its sides and runs together at the tip.
    const auto brush = [&](const std::vector<Vec>& points, float wide, Colour tip, float dipped, int id) {
        const float shaded = isSpirit && id % 2 ? 0.80f : 1;  // every other one lies behind its neighbours
        const auto colour = [=](float t) {
            return mixed(hide * (0.86f + 0.14f * t), tip, softly(dipped, std::min(1.f, dipped + 0.30f), t)) * shaded;
        };
        const auto thick = [=](float t) { return wide * (0.16f * (1 - t) + 0.95f * std::sin(pi * std::pow(t, 1.3f))); };
        const int last = int(points.size()) - 1;
        std::vector<Ring> rings;
        Vec side{1, 0, 0};
        for (int i = 0; i <= last; ++i) {
            const Vec along = (points[size_t(std::min(i + 1, last))] - points[size_t(std::max(i - 1, 0))]).unit();
            side = (side - along * along.dot(side)).unit();
            const float r = i == last ? 0.004f : thick(float(i) / float(last));
            rings.push_back({points[size_t(i)], side * r, along.cross(side) * r});
        }
        s.tube(
            rounder(rings, 3),
            [=](float u, float v) {
                const float hair = mottle(u * 34 + float(id), v * 7, 2), lock = mottle(u * 9 + float(id), v * 3, 5);
                return Finish{colour(v + 0.16f * (lock - 0.5f)) * (0.80f + 0.16f * hair + 0.16f * lock), 0.08f,
                              isSpirit ? 0.07f + 0.09f * softly(dipped, 1, v) : 0, 0.010f * hair};
            },
            16, [=](float u, float v) { return 0.92f + 0.16f * mottle(u * 9 + float(id), v * 3, 5); });
        const int hairs = skin.close ? 44 : 22;
        for (int i = 0; i < hairs; ++i) {
            const float t = 0.18f + 0.70f * (float(i) + 0.5f) / float(hairs), k = t * 0.999f * float(last),
                        a = 2.4f * float(i);
            const Vec from = points[size_t(k)], to = points[size_t(k) + 1], way = (to - from).unit(),
                      x = way.cross({0.3f, 0.2f, 1}).unit(), y = way.cross(x), out = x * std::cos(a) + y * std::sin(a),
                      root = mix(from, to, k - std::floor(k)) + out * (0.80f * thick(t));
            const float long_ = wide * (1.05f + 0.4f * chance(i + 31 * id, 4)), tone = 0.94f + 0.12f * chance(i, 11),
                        off = std::lerp(0.30f, -0.25f, softly(0.5f, 1, t));
            slight.leaf(
                {root, root + (way + out * (off + 0.12f)) * (0.5f * long_), root + (way + out * off) * long_},
                {0.15f * wide, 0.17f * wide, 0.002f}, out,
                [=](float, float v) {
                    return Finish{colour(t + 0.12f * v) * tone, 0.08f, isSpirit ? 0.14f : 0.05f};
                },
                0.05f * wide);
        }
    };
    /// A tail leaves the rump along `first`, bends toward `then` and ends along `tip`; it waves like a ribbon, later
    /// toward its end.
    const auto waving = [&](Vec first, Vec then, Vec tip, float length, float wave, float late) {
        constexpr int count = 8;
        std::vector<Vec> points{rump};
        for (int i = 0; i < count; ++i) {
            const float t = (float(i) + 0.5f) / count,
                        swing = wave * t * std::sin(now.phase * (now.moves ? 1 : 2) - 3.2f * t + late);
            Vec way = t < 0.5f ? mix(first, then, 2 * t) : mix(then, tip, 2 * t - 1);
            way = turned(turned(way.unit(), {0, 1, 0}, swing), {1, 0, 0}, 0.8f * swing);
            points.push_back(points.back() + way * (length / count));
        }
        return points;
    };
    if (isSpirit)
        for (int i = 0; i < 9; ++i) {
            const float a = 0.37f * (float(i) - 4), far = i % 2 ? 0.90f : 1.08f,
                        fast = now.runs    ? 1.f
                               : now.moves ? 0.4f
                                           : 0.f,
                        back = (isSteed ? 0.75f : 0.25f) + 0.5f * fast + 0.6f * now.drawn, high = 1 - 0.35f * fast;
            const Vec out{std::sin(a), std::cos(a) * high, 0};
            // in a blow they whip forward over its head
            brush(waving(mix({0.35f * out.x, 0.25f, -0.8f}, {0.7f * out.x, 1, -0.5f}, now.hit),
                         mix({out.x, out.y, -back}, {1.2f * out.x, 1, 0.8f}, now.hit),
                         mix({1.25f * out.x, 0.30f * out.y - 0.15f, -0.5f - back}, {0.7f * out.x, 0.1f, 1.5f}, now.hit),
                         (1.42f + 0.40f * now.hit) * far, now.runs ? 0.42f : 0.30f, 0.75f * float(i)),
                  0.158f, skin.light, 0.66f, i);
        }
    else if (isWolf)
        brush(waving({0, -0.1f, -1}, {0, now.runs ? -0.2f : -1.1f, -0.8f}, {0, now.runs ? 0 : -0.7f, -1}, 0.80f, 0.28f,
                     0),
              0.110f, hide * 0.6f, 0.66f, 1);
    else if (isFox)
        brush(waving({0, 0.1f, -1}, {0, now.runs ? -0.05f : -0.55f, -1}, {0, now.runs ? 0.05f : 0.35f, -1}, 0.98f,
                     0.32f, 0),
              0.150f, edge * 1.05f, 0.58f, 1);
    else if (isGoat)  // short and upright
        brush(waving({0, 0.5f, -0.8f}, {0, 0.9f, -0.6f}, {0, 0.6f, -0.8f}, 0.20f, 0.10f, 0), 0.055f, hide * 0.5f, 0.4f,
              1);
    else {
        const float long_ = isCamel ? 0.55f : 0.26f;
        const Vec tip = rump + Vec{0.08f * wag, -long_, -0.10f};
        slight.limb({rump, mix(rump, tip, 0.4f) + Vec{0, 0, -0.06f}, tip}, {0.035f, 0.026f, 0.018f},
                    plain(hide * 0.8f, 0.2f));
        for (int i = 0; i < 6; ++i)
            tuft(tip + Vec{0, 0.05f, 0}, Vec{0.2f * (float(i) - 2.5f) / 3, -1, 0}.unit(), 0.14f, 0.022f, {1, 0, 0.5f},
                 hide * 0.45f, i);
    }
    s.add(slight);
    if (now.fallen > 0)
        s.turn({0, 0, 1}, 1.42f * now.fallen, {b.spread, 0, 0}), s.shift({-0.2f * now.fallen, 0.02f, 0});
    return s;
}

}  // namespace art::beasts
