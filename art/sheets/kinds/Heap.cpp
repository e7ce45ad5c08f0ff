/*
 * Paints a single piece once, without the `heap` value, and lays that picture three or six times
 * from the back to the front, with a shadow beneath each piece.
 */
#include "art/sheets/kinds/Heap.h"

#include <cmath>
#include <utility>

namespace art {

Painted heapOf(const Entry& e, Kind paint) {
    static const std::vector<std::pair<float, float>>  // across, and down from the highest; the last ones lie in front
        few{{0.50f, 0.3f}, {0.35f, 0.9f}, {0.65f, 1}},
        many{{0.50f, 0}, {0.33f, 0.46f}, {0.67f, 0.46f}, {0.26f, 0.92f}, {0.74f, 0.92f}, {0.50f, 1}};
    Entry single = e;
    single.values.erase("heap");
    const Picture one = paint(single).picture;
    const bool isFew = e.number("heap", 1) < 4;
    // The highest and lowest pieces touch 0.20 and 0.97 of the height: with `high` 0.5 and three
    // pieces, `half` is 0.175 and the centres run from 0.375 to 0.795.
    const float high = float(one.opaqueBox().h) / float(one.h),
                side = (isFew ? 0.70f : 0.58f) * (high > 0.8f ? 0.8f : 1), half = high * side / 2;
    Canvas c(e.w, e.h, 3);
    for (const auto& [x, down] : isFew ? few : many) {
        Canvas piece(e.w, e.h, 3);
        piece.picture(one, c.w() * (x - side / 2), c.h() * (std::lerp(0.20f + half, 0.97f - half, down) - side / 2),
                      c.w() * side, c.h() * side);
        c.shadow(piece.covered(), c.w() * 0.035f, 0, 0, 1);  // else gold lies on gold
        c.add(piece);
    }
    return {c.finished(), {}};
}

}  // namespace art
