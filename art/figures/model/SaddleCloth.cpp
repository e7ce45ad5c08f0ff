/*
 * Paints square textures by formula. The middle of each texel becomes u and v between 0 and 1, and
 * its colour follows from its distance to the edges and from a few repeating functions. The two
 * metal pictures hand their formula to one shared loop, while the cloth runs its own because its
 * fringe counts pixel rows. Within a formula a later assignment covers an earlier one, so the
 * order of the lines is the order of the layers.
 */
#include "art/figures/model/SaddleCloth.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Shapes.h"

namespace art {

static Picture embossed(const std::function<Colour(float u, float v)>& at) {
    constexpr int size = 192;
    Picture picture(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
            picture.at(x, y) = pixelOf(at((float(x) + 0.5f) / size, (float(y) + 0.5f) / size));
    return picture;
}

Picture saddleCloth(Colour cloth, Colour hem) {
    constexpr int size = 192;
    Picture picture(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // `low` is the distance to the nearer side edge. Taking 0.05 from it makes `rim`
            // negative only there: u = 0.03 gives -0.02, which is fringe, while the edges along v
            // begin with the border.
            const float u = (float(x) + 0.5f) / size, v = (float(y) + 0.5f) / size, low = std::min(u, 1 - u),
                        rim = std::min({low - 0.05f, v, 1 - v}), weave = 0.92f + 0.08f * float((x / 2 + y / 2) % 2),
                        worn = 0.86f + 0.28f * mottle(u * 9, v * 9, 4);
            Colour c = mixed(cloth, hem, 0.55f * clouds(v, 1 - 2 * low, 3, 3));
            if (rim < 0) c = hem * (y % 6 < 2 ? 0.25f : 0.75f);  // the fringe
            else if (rim < 0.075f) c = hem * (rim < 0.012f || rim > 0.063f ? 0.5f : 1.f);
            else if (rim < 0.10f) c = cloth * 0.55f;
            else if (rim < 0.115f) c = hem * 0.8f;
            // less light reaches it where it hangs
            picture.at(x, y) = pixelOf(c * (weave * worn * std::lerp(0.55f, 1.f, softly(0, 0.34f, low))));
        }
    return picture;
}

Picture barding(Colour metal, Colour trim) {
    return embossed([=](float u, float v) {
        const float rim = std::min({u, 1 - u, 0.8f * v, 0.8f * (1 - v)});
        // scales hang down from the spine, each over the one below
        const float down = std::abs(u - 0.5f) * 26, row = std::floor(down), along = v * 11 + (int(row) % 2 ? 0.5f : 0),
                    in = down - row, off = along - std::floor(along) - 0.5f, end = in + 1.6f * off * off;
        // `end` grows with the square of the distance from the scale's middle, which rounds its
        // lower edge: the dark gap starts at in = 0.96 in the middle, but at 0.56 where off is
        // 0.5.
        Colour c = metal * (end > 0.96f ? 0.25f : 0.60f + 0.75f * in * (1 - 1.2f * off * off));
        if (end > 0.80f && end <= 0.96f) c = mixed(metal * 1.5f, trim, 0.45f);
        if (rim < 0.07f) {
            const float boss = std::hypot(std::fmod((u + v) * 14, 1.f) - 0.5f, (rim - 0.035f) * 14);
            c = trim * (rim < 0.010f || rim > 0.060f ? 0.45f : boss < 0.3f ? 1.35f - boss : 0.85f);
        } else if (rim < 0.085f) c = metal * 0.25f;
        return c;
    });
}

Picture browPlate(Colour metal, Colour gem) {
    return embossed([=](float u, float v) {
        // The absolute sine gives eight petals, between 0.20 and 0.30 long.
        const float rim = std::min({u, 1 - u, v, 1 - v}), right = u - 0.5f, down = v - 0.36f,
                    far = std::hypot(right, 0.9f * down),
                    petal = 0.20f + 0.10f * std::abs(std::sin(4 * std::atan2(down, right)));
        Colour c = metal * (0.62f + 0.25f * std::sin(40 * far));
        if (far < petal) c = metal * (far > petal - 0.02f ? 0.3f : 0.75f + 2.2f * (far - 0.1f));
        if (far < 0.13f) c = metal * (far > 0.115f ? 0.3f : 1.3f);
        if (far < 0.095f) c = gem * (0.6f + 9 * std::max(0.f, 0.07f - std::hypot(right + 0.03f, down + 0.03f)));
        if (rim < 0.08f) c = metal * (rim < 0.015f || rim > 0.065f ? 0.35f : 1.25f);
        return c;
    });
}

}  // namespace art
