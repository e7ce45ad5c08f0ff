/*
 * Models a bare skull from balls and limbs added to a Sculpture. addSkull gives places and sizes
 * in units of the head and turns them into the model's space through the head's axes, so the whole
 * skull turns and grows with them.
 */
#include "art/figures/model/Skull.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"

namespace art {

Surface weathered(Colour bone) {
    // The colour is captured by value, because the Surface is called after this function has
    // returned.
    return [bone](float u, float v) {
        const float worn = mottle(u * 6 + 9, v * 9 + 4, 3);
        return Finish{bone * (0.80f + 0.34f * worn), 0.25f};
    };
}

void addSkull(Sculpture& s, const HeadAxes& axes, Colour bone, Colour light, float bite) {
    const float size = axes.up.length();
    const auto ball = [&](Vec at, Vec half, const Surface& surface) {
        s.ball(axes.middle + axes.way(at), axes.left * half.x, axes.up * half.y, axes.front * half.z, surface);
    };
    const auto limb = [&](const std::vector<Vec>& points, std::vector<float> radii, const Surface& surface) {
        std::vector<Vec> places;
        for (const Vec& p : points) places.push_back(axes.middle + axes.way(p));
        // A ball is stretched by all three axes, but a limb's radius is a single number, so it
        // follows the length of `up` alone.
        for (float& r : radii) r *= size;
        s.limb(places, radii, surface);
    };
    const Surface white = weathered(bone * 1.08f), hollow = plain({0.05f, 0.03f, 0.04f});
    ball({0, 0.18f, -0.10f}, {0.80f, 0.80f, 0.90f}, white);
    ball({0, -0.25f, 0.36f}, {0.56f, 0.44f, 0.42f}, white);
    limb({{-0.66f, 0.06f, 0.42f},
          {-0.34f, 0.20f, 0.76f},
          {0, 0.08f, 0.82f},
          {0.34f, 0.20f, 0.76f},
          {0.66f, 0.06f, 0.42f}},
         {0.08f, 0.13f, 0.10f, 0.13f, 0.08f}, white);
    ball({0, -0.36f, 0.76f}, {0.11f, 0.15f, 0.06f}, hollow);
    const Surface teeth = [bone](float u, float) {
        // u * 22 makes 22 teeth, with a dark gap around the middle of each step: 3.5 is dark, 3.7
        // is bone.
        return Finish{std::abs(std::fmod(u * 22, 1.f) - 0.5f) < 0.14f ? Colour{0.16f, 0.10f, 0.08f} : bone * 1.15f,
                      0.4f};
    };
    ball({0, -0.60f, 0.52f}, {0.38f, 0.13f, 0.28f}, teeth);
    // Lower teeth and chin sink by `bite` while the jaw's ends stay at -0.30, so it swings open
    // from there. At 0 the rows of teeth overlap by 0.07; a larger bite parts them.
    ball({0, -0.76f - bite, 0.46f}, {0.34f, 0.10f, 0.28f}, teeth);
    limb({{-0.56f, -0.30f, 0.02f},
          {-0.48f, -0.76f - bite, 0.20f},
          {0, -0.95f - bite, 0.66f},
          {0.48f, -0.76f - bite, 0.20f},
          {0.56f, -0.30f, 0.02f}},
         {0.10f, 0.13f, 0.15f, 0.13f, 0.10f}, white);
    for (const float k : {-1.f, 1.f}) {
        limb({{k * 0.76f, -0.12f, 0}, {k * 0.66f, -0.26f, 0.42f}, {k * 0.36f, -0.34f, 0.68f}}, {0.08f, 0.10f, 0.07f},
             white);
        ball({k * 0.33f, -0.06f, 0.66f}, {0.24f, 0.20f, 0.16f}, hollow);
        // The light reaches forward to 0.85 and the hollow only to 0.82, so it shows in front of
        // the dark.
        ball({k * 0.33f, -0.05f, 0.78f}, {0.13f, 0.11f, 0.07f}, plain(light, 0.3f, 2.4f));
    }
}

}  // namespace art
