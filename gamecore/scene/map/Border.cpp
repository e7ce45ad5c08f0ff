/*
 * Plants copies of the given growths in a band along both sides of a land and draws those in
 * sight. The constructor lays out everything once, from a fixed seed, and sorts each side; draw()
 * then only culls and paints. Both use boxOf(), so the box of a side fits what is drawn in it.
 */
#include "gamecore/scene/map/Border.h"

#include <algorithm>

#include "engine/draw/Painter.h"

bool Border::grows(std::string_view frame) {
    constexpr std::string_view kWild[] = {"tree", "pine", "plum",  "maple",      "bare",   "palm",
                                          "peak", "crag", "cliff", "stalagmite", "boulder"};
    return std::ranges::any_of(kWild, [frame](std::string_view word) { return frame.find(word) != frame.npos; });
}

Border::Border(Size land, std::vector<Growth> kinds) : kinds_(std::move(kinds)) {
    // With no kinds, chance(0) below would divide by zero.
    if (kinds_.empty()) return;
    constexpr float kRow = 44, kApart = 78, kNearest = 46, kBelow = 120;
    constexpr int kColumns = 6;
    uint32_t seed = 7;  // the same woods at each visit
    const auto chance = [&seed](uint32_t below) {
        seed = seed * 1664525 + 1013904223;
        // The low bits of such a generator repeat after few steps, so they are dropped.
        return (seed >> 8) % below;
    };
    // A land 1000 high gets 26 rows, from 1000 down to −100, with six plants a row on each side.
    for (float y = land.height; y > -kBelow; y -= kRow)
        for (int column = 0; column < kColumns; ++column)
            for (const bool isRight : {false, true}) {
                const float out = kNearest + kApart * float(column) + float(chance(50));
                const size_t kind = chance(uint32_t(kinds_.size()));
                float half = 0;  // wide ones stand back: nobody walks where they seem to be
                for (const Piece& piece : kinds_[kind]) half = std::max(half, -piece.corner.x);
                // A growth reaching 200 to the left of its foot stands at least 150 away from the
                // edge.
                const float away = std::max(out, 0.75f * half);
                Side& side = sides_[isRight];
                side.plants.push_back(
                    {{isRight ? land.width + away : -away, y + float(chance(30))}, kind, chance(2) == 0});
                for (const Piece& piece : kinds_[kind]) {
                    const Rect box = boxOf(side.plants.back(), piece);
                    side.box = side.box.width > 0 ? side.box.joined(box) : box;
                }
            }
    // High feet come first, so that lower plants are painted over those behind them.
    for (Side& side : sides_)
        std::ranges::stable_sort(side.plants, std::greater<>(), [](const Plant& p) { return p.foot.y; });
}

Rect Border::boxOf(const Plant& plant, const Piece& piece) {
    const Size size = piece.picture->size;
    const float left = plant.isMirrored ? -piece.corner.x - size.width : piece.corner.x;
    return {plant.foot.x + left, plant.foot.y + piece.corner.y, size.width, size.height};
}

void Border::draw(Painter& painter) {
    for (const Side& side : sides_) {
        if (!painter.isInSight(side.box)) continue;
        for (const Plant& plant : side.plants)
            for (const Piece& piece : kinds_[plant.kind])
                if (const Rect box = boxOf(plant, piece); painter.isInSight(box))
                    painter.picture(*piece.picture, box, {}, plant.isMirrored);
    }
}
