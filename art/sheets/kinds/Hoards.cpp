#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

/// Ingots in a pile, the lower rows in front: `rank=1` a single one to `11` more than one can carry.
Painted hoard(const Entry& e) {
    static const std::vector<int> kPiles[] = {{1},          {2},          {2, 1},         {3, 1},
                                              {3, 2},       {3, 2, 1},    {4, 3, 1},      {4, 3, 2, 1},
                                              {5, 4, 3, 1}, {6, 5, 4, 2}, {7, 6, 5, 3, 2}};
    constexpr int kBright = 7;  // from this rank on it shines
    const int rank = std::clamp(int(e.number("rank", 1)), 1, int(std::size(kPiles)));
    const std::vector<int>& pile = kPiles[rank - 1];
    Canvas c(e.w, e.h, 3);
    if (rank >= kBright) look::halo(c, Tint(0xffc850), 0.16f * float(rank - kBright + 2));
    constexpr float kStep = 0.74f, kRise = 0.36f;  // from ingot to ingot, in its width
    const float columns = 1 + kStep * float(pile.front() - 1), rows = 0.72f + kRise * float(pile.size() - 1);
    const float side = std::min({c.w() * 0.96f / columns, c.h() * 0.92f / rows, c.h() * 0.84f});
    const int pixels = int(std::ceil(side));
    const Picture one =
        kinds()
            .at("goods")({.w = pixels, .h = pixels, .kind = "goods", .values = {{"ware", "ingot"}, {"ramp", "gold"}}})
            .picture;
    const float foot = c.h() / 2 + side * rows / 2 - side * 0.86f;
    for (int row = int(pile.size()) - 1; row >= 0; --row) {
        const int count = pile[size_t(row)];
        for (int i = 0; i < count; ++i) {
            const float along = (float(i) - float(count - 1) / 2) * kStep * side;
            c.picture(one, c.w() / 2 + along - side / 2, foot - float(row) * kRise * side, side, side);
        }
    }
    return {c.finished(), {}};
}

}  // namespace

KindTable hoardKinds() { return {{"hoard", hoard}}; }

}  // namespace art
