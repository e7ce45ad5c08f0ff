/*
 * Cuts a sprite into upright strips so that each can be sorted by one foot line against people.
 * cutUp walks over the picture in columns, asks spanAt where blocked ground lies there, and keeps
 * one strip while a common foot line still fits.
 */
#include "art/maps/Piece.h"

#include <algorithm>
#include <cmath>

#include "art/maps/render/Daylight.h"

namespace art {
namespace {

// narrow() keeps what two spans share; the defaults are so wide that they limit nothing.
struct Span {
    float back = -1e9f, front = 1e9f;
    void narrow(Span o) { back = std::max(back, o.back), front = std::min(front, o.front); }
};

/// Where the blocked ground begins and ends in a column of pixels; nothing blocked: no limits.
Span spanAt(const std::vector<Patch>& patches, float x) {
    float back = 1e9f, front = -1e9f;
    for (const Patch& patch : patches)
        for (size_t i = 0, j = patch.size() - 1; i < patch.size(); j = i++) {
            const Vec a = patch[i], b = patch[j];
            // Edges that do not cross the column are skipped, upright ones among them, so the
            // division below never meets zero.
            if ((a.x > x) == (b.x > x)) continue;
            const float z = a.z + (b.z - a.z) * (x - a.x) / (b.x - a.x);
            back = std::min(back, z), front = std::max(front, z);
        }
    return back > front ? Span{} : Span{back * aheadPixels, front * aheadPixels};
}

}  // namespace

std::vector<Piece> cutUp(const Land::Kind& kind, const Sprite& sprite) {
    constexpr int column = 20, around = 30;  // a person is about so wide on each side
    constexpr float tolerance = 18;
    std::vector<Piece> pieces;
    Span limits;
    const int right = sprite.x + sprite.picture.w;
    int from = sprite.x;
    const auto close = [&](int to) {
        const bool open = limits.back < -1e8f;
        // Midway between the limits; if they overlap by 16, the foot is wrong by 8 at most.
        const int foot = open ? 0 : int(std::lround((limits.back + limits.front) / 2));
        pieces.push_back({from, to, foot, open ? foot : int(limits.back) + 14});
        from = to, limits = {};
    };
    for (int x = sprite.x; x < right; x += column) {
        Span here;
        for (int k = -around; k <= column + around; k += 10)
            here.narrow(spanAt(kind.model.blocked, float(x + k) / unitPixels));
        Span joined = limits;
        joined.narrow(here);
        // `joined` still holds the limits of the closed strip, so it must start afresh from this
        // column.
        if (x > from && joined.back > joined.front + tolerance) close(x), joined = here;
        limits = joined;
    }
    close(right);
    return pieces;
}

}  // namespace art
