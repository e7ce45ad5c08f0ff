/*
 * Paints a cluster of leaning prisms with stones at its foot, point by point and without outlines.
 * Each pixel is split into nine points; for each of them every prism and the row of stones answer
 * with a brightness, or with -1 where they miss. A stone hides the prisms, and a later prism hides
 * an earlier one, so the order of kCluster is the order of depth.
 */
#include "art/figures/Crystals.h"

#include <algorithm>
#include <cmath>

namespace art {

namespace {

/// In parts of the whole height; they lean as they grow.
struct Prism {
    // x is the middle of the foot, lean how far the tip stands beside it, and wide half the width,
    // as a face runs from -1 to 1.
    double x, lean, tall, wide;
};
constexpr Prism kCluster[] = {{-0.20, -0.16, 0.66, 0.085}, {0.22, 0.18, 0.58, 0.08},  {0.01, 0.03, 0.98, 0.115},
                              {-0.33, -0.26, 0.40, 0.065}, {0.34, 0.27, 0.36, 0.065}, {-0.12, -0.07, 0.46, 0.085},
                              {0.15, 0.08, 0.50, 0.08},    {0.03, -0.02, 0.28, 0.07}};
constexpr double kTip = 0.78;  // where a prism begins to end

/// How light a point of a prism is; below 0: it lies beside it.
double lightOf(const Prism& prism, double x, double y) {
    const double t = y / prism.tall;
    if (t < 0 || t > 1) return -1;
    // Above kTip the half width shrinks evenly to 0: at t = 0.89 half of it is left. The lower
    // bound in the next line keeps t = 1 from dividing by zero.
    const double wide = t < kTip ? prism.wide : prism.wide * (1 - t) / (1 - kTip);
    const double face = (x - prism.x - prism.lean * t) / std::max(wide, 1e-6);
    if (std::abs(face) > 1) return -1;
    const double edge = std::min(std::abs(face + 0.4), std::abs(face - 0.35));
    const double sides = face < -0.4 ? 0.85 : face < 0.35 ? 1.15 : 0.55;
    return sides * (0.6 + 0.55 * t) + (t > kTip ? 0.15 : 0) + (edge < 0.07 ? 0.3 : 0);
}

/// Stones at the foot, lit from the upper left.
double stoneAt(double x, double y) {
    for (const double at : {-0.38, -0.2, 0.0, 0.19, 0.37}) {
        const double dx = (x - at) / 0.13, dy = (y - 0.01) / 0.065, off = dx * dx + dy * dy;
        if (off < 1) return 0.75 + 0.35 * (dy - dx) * 0.7;
    }
    return -1;
}

}  // namespace

Cel drawCrystals(Pixel colour, double pixels) {
    constexpr int kSamples = 3;
    const int width = int(pixels * 1.5), height = int(pixels * 1.15), foot = int(pixels * 1.03);
    Cel cel{Picture(width, height), -width / 2, -foot};
    for (int py = 0; py < height; ++py)
        for (int px = 0; px < width; ++px) {
            double red = 0, green = 0, blue = 0, covered = 0;
            for (int s = 0; s < kSamples * kSamples; ++s) {
                const double x = (px + (s % kSamples + 0.5) / kSamples - width / 2.0) / pixels;
                const double y = (foot - py - (s / kSamples + 0.5) / kSamples) / pixels;
                double light = -1;
                for (const Prism& prism : kCluster)
                    if (const double here = lightOf(prism, x, y); here >= 0) light = here;
                const double stone = stoneAt(x, y);
                if (light < 0 && stone < 0) continue;
                // what is lighter than its colour turns white
                const auto shade = [&](double channel) {
                    if (stone >= 0) return 110 * stone;
                    return light <= 1 ? channel * light : channel + (255 - channel) * std::min(1.0, (light - 1) * 1.3);
                };
                red += shade(colour.r), green += shade(colour.g), blue += shade(colour.b) + (stone >= 0 ? 12 : 0);
                ++covered;
            }
            if (covered == 0) continue;
            // The mean is taken over covered points only, so a rim keeps its full colour and just
            // its alpha falls: 3 points of 9 give 85.
            const auto mean = [&](double sum) { return uint8_t(std::clamp(sum / covered, 0.0, 255.0)); };
            cel.picture.px[size_t(py) * size_t(width) + size_t(px)] = {
                mean(red), mean(green), mean(blue), uint8_t(255 * covered / (kSamples * kSamples))};
        }
    return cel;
}

}  // namespace art
