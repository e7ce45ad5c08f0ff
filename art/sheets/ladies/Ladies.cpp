/*
 * Turns a lady's name into finished pictures: a square portrait of her head, or a loose head in
 * two layers. Each picture starts with a window that maps her drawing units to pixels, then hair,
 * body and face are painted onto one Silk from back to front. Only the portrait gets the evening
 * light, after all painting, since it is worked out from the finished body mask. An unknown name
 * gives an empty result.
 */
#include "art/sheets/ladies/Ladies.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

/// Warm light from her left: the other side and what is low turn to dusk, and a rim of light runs along it.
void dusk(Silk& silk) {
    const Mask body = silk.body();
    Mask away = body;
    for (int y = 0; y < away.h; ++y)
        for (int x = 0; x < away.w; ++x) {
            const float low = float(y) / float(away.h), aside = std::clamp(0.62f - float(x) / float(away.w), 0.f, 1.f);
            // Darkness grows towards the left and, because of the cube, mostly near the bottom:
            // the lower left corner gets about 0.48, while halfway down the height adds only 0.03.
            away.at(x, y) = std::min(1.f, 0.36f * aside + 0.26f * low * low * low);
        }
    silk.glaze({away, 0, 0}, Tint(0.76f, 0.55f, 0.48f));
    // At least one pixel, or small pictures would lose the rim: a scale of 0.5 would give 0.
    const int wide = std::max(1, int(1.4f * silk.window.scale));
    silk.light({(body - body.moved(wide, wide / 2)).blurred(1) * 1.5f, 0, 0}, Tint(0.95f, 0.76f, 0.54f, 0.6f));
}

/// That part of her; empty when she has no such picture.
Picture painted(const std::string& who, const std::function<Window(const Lady&)>& window) {
    const Lady* lady = findLady(who);
    if (!lady) return {};
    Window seen = window(*lady);
    const int high = seen.h;
    // The extra rows are painted and shaded too, then cut off at the end.
    seen.h += int(40 * seen.scale);  // folds run on where she is cut off
    Silk silk(seen);
    const Sitting sitting(*lady, silk);
    paintHairBehind(sitting), paintNeckAndDress(sitting), paintFace(sitting), paintHair(sitting);
    dusk(silk);
    return silk.finished().cut({0, 0, seen.w, high});
}

}  // namespace

Picture ladyHead(const std::string& who, int side) {
    return painted(who, [&](const Lady& lady) -> Window {
        constexpr float span = 222;
        // The window follows the head sideways as it tilts. Its 222 units fill the picture, so a
        // side of 444 pixels gives scale 2.
        return {.left = 198 + 72 * std::sin(lady.tilt) - 0.5f * span,
                .top = 187 - 0.5f * span,
                .scale = float(side) / span,
                .w = side,
                .h = side};
    });
}

LooseHead looseHead(const std::string& who, float unit) {
    const Lady* lady = findLady(who);
    if (!lady) return {};
    constexpr float aside = 1.7f, above = 2.5f, below = 3.1f;
    LooseHead head;
    // Both layers use the same window and offset, so they fit exactly when stacked, and something
    // can be drawn between them.
    for (const bool isBehind : {true, false}) {
        const float scale = unit / 90;
        Window seen{.scale = scale, .w = int(2 * aside * unit), .h = int((above + below) * unit)};
        seen.left = 196 + 62 * std::sin(lady->tilt) - aside * 90;
        seen.top = 271 - 62 * std::cos(lady->tilt) - above * 90;
        Silk silk(seen);
        const Sitting sitting(*lady, silk);
        if (isBehind) paintHairBehind(sitting), paintNeck(sitting);
        else paintFace(sitting), paintHair(sitting);
        Picture picture = silk.finished();
        for (int y = int((above + 1.6f) * unit); y < picture.h; ++y)  // every strand ends somewhere else
            for (int x = 0; x < picture.w; ++x) {
                // The noise depends on the column only and has the same seeds in both layers, so
                // their ends match. Without noise, hair is solid down to 1.90 units, half clear at
                // 2.075 and gone at 2.25.
                const float across = float(x) / unit,
                            end = 2.25f + 0.30f * noise(11 * across, 0.f, 5u) + 0.20f * noise(4 * across, 0.f, 6u),
                            left = (end - (float(y) / unit - above)) / 0.35f;
                Pixel& p = picture.at(x, y);
                p.a = uint8_t(float(p.a) * std::clamp(left, 0.f, 1.f));
            }
        (isBehind ? head.behind : head.before) = {std::move(picture), -int(aside * unit), -int(above * unit)};
    }
    return head;
}

}  // namespace art
