/*
 * Looks up the body measures of a four-legged animal by the name of its form. Four sets are
 * written out as numbers; the others start as copies of the fox's and are then lowered, scaled or
 * partly overwritten. All of them are built once, on the first call, in the order in which they
 * stand, since later ones read earlier ones. Callers get a reference to a shared set that lasts as
 * long as the program, so many animals can use one.
 */
#include "art/figures/beasts/Frames.h"

#include <map>

namespace art::beasts {

const Frame& frameOf(const std::string& form) {
    // The values follow the order of the fields in Frame, so a new field there shifts whatever
    // comes after it. Cuts run from back to front, and the first and last are almost points, which
    // closes the shape. No form name leads to this fox itself: it is the base for low, spirit and
    // wolf, and a change here reaches all three wherever they don't overwrite it.
    static const Frame fox{{{-0.56f, 0.66f, 0.01f, 0.01f},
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
    // The last value sets hoofed, as it does for the camel; fox and hippo leave it out and keep
    // the default of false.
    static const Frame goat{{{-0.58f, 0.80f, 0.01f, 0.01f},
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
    // It works on a copy, so the fox stays as it is. Trunk, neck, skull and hip sink by the same
    // amount, which keeps the body's shape and takes the difference from the legs alone: 0.09
    // brings the hip from 0.62 to 0.53 and the skull from 1.00 to 0.91.
    const auto onShorterLegs = [](Frame b, float by) {
        for (auto& cut : b.trunk) cut.y -= by;
        b.neck.y -= by, b.skull.y -= by, b.hip -= by;
        return b;
    };
    /// Other measures (broad, high and long) for its skull, and for the muzzle, which begins there.
    const auto reshape = [](Cuts& head, float muzzleFrom, Vec skull, Vec muzzle) {
        // The factors are chosen by the old z, before z itself is scaled, so muzzleFrom counts in
        // the measures of the unchanged head, and a cut right at it belongs to the muzzle. The
        // cuts must stay in order across that border: for spirit, -0.03 becomes -0.032 and 0.07
        // becomes 0.056.
        for (auto& [z, y, wide, high] : head) {
            const Vec by = z < muzzleFrom ? skull : muzzle;
            wide *= by.x, high *= by.y, z *= by.z;
        }
    };
    static const Frame low = onShorterLegs(fox, 0.09f), spirit = [&] {  // with round cheeks
        Frame b = onShorterLegs(fox, 0.14f);
        reshape(b.head, 0.05f, {1.20f, 1.20f, 1.08f}, {1.38f, 1.20f, 0.80f});
        b.skull = b.skull + Vec{0, 0.02f, -0.02f};
        b.thick = {0.175f, 0.150f, 0.125f}, b.leg = 0.112f, b.shank = 0.046f;
        // reshape changes nothing but the cuts, so the measures for eyes and ears have to be set
        // by hand to suit the wider head.
        b.eye = {0.100f, 0.040f, 0.118f}, b.eyes = 0.034f, b.ear = {0.100f, 0.10f, -0.03f};
        return b;
    }();
    static const Frame wolf = [&] {  // a deep chest on long legs, the head held low
        Frame b = fox;
        // Cuts in front of the middle grow more than those behind it, which makes the chest: at z
        // = 0.12 the half width goes from 0.155 to 0.198, at z = -0.12 only from 0.135 to 0.146.
        // The hip keeps the fox's full 0.62, as this copy isn't lowered.
        for (auto& cut : b.trunk) cut.wide *= cut.z > 0 ? 1.28f : 1.08f, cut.high *= cut.z > 0 ? 1.22f : 1.06f;
        reshape(b.head, 0.1f, {1.12f, 1.12f, 1.05f}, {1.75f, 1.85f, 0.90f});
        b.thick = {0.205f, 0.165f, 0.130f}, b.leg = 0.115f, b.shank = 0.042f, b.spread = 0.120f;
        b.skull = b.skull + Vec{0, -0.10f, 0.07f};
        b.eye = {0.108f, 0.048f, 0.128f}, b.eyes = 0.029f, b.ear = {0.100f, 0.09f, -0.03f};
        return b;
    }();
    // The map holds pointers to the sets above, so several names can share one without a copy.
    static const std::map<std::string, const Frame*> builds = {
        {"fox", &low},       {"ninetail", &spirit}, {"foxsteed", &spirit}, {"wolf", &wolf},
        {"firewolf", &wolf}, {"camel", &camel},     {"goat", &goat},       {"hippo", &hippo}};
    // A name that isn't in the map makes at() throw std::out_of_range; there is no set to fall
    // back on.
    return *builds.at(form);
}

}  // namespace art::beasts
