#include "gamecore/scene/map/Border.h"

#include <algorithm>

#include "engine/draw/Painter.h"

bool Border::grows(std::string_view frame) {
    constexpr std::string_view kWild[] = {"tree", "pine", "plum",  "maple",      "bare",   "palm",
                                          "peak", "crag", "cliff", "stalagmite", "boulder"};
    return std::ranges::any_of(kWild, [frame](std::string_view word) { return frame.find(word) != frame.npos; });
}

Border::Border(Size land, std::vector<Growth> kinds) : kinds_(std::move(kinds)) {
    if (kinds_.empty()) return;
    constexpr float kRow = 44, kApart = 78, kNearest = 46, kBelow = 120;
    constexpr int kColumns = 6;
    uint32_t seed = 7;  // the same woods at each visit
    const auto chance = [&seed](uint32_t below) {
        seed = seed * 1664525 + 1013904223;
        return (seed >> 8) % below;
    };
    for (float y = land.height; y > -kBelow; y -= kRow)
        for (int column = 0; column < kColumns; ++column)
            for (const bool isRight : {false, true}) {
                const float out = kNearest + kApart * float(column) + float(chance(50));
                const size_t kind = chance(uint32_t(kinds_.size()));
                float half = 0;  // wide ones stand back: nobody walks where they seem to be
                for (const Piece& piece : kinds_[kind]) half = std::max(half, -piece.corner.x);
                const float away = std::max(out, 0.75f * half);
                plants_.push_back({{isRight ? land.width + away : -away, y + float(chance(30))}, kind, chance(2) == 0});
            }
    std::ranges::stable_sort(plants_, std::greater<>(), [](const Plant& p) { return p.foot.y; });
}

void Border::draw(Painter& painter) {
    for (const Plant& plant : plants_)
        for (const Piece& piece : kinds_[plant.kind]) {
            const Size size = piece.picture->size;
            const float left = plant.isMirrored ? -piece.corner.x - size.width : piece.corner.x;
            const Rect box{plant.foot.x + left, plant.foot.y + piece.corner.y, size.width, size.height};
            if (painter.isInSight(box)) painter.picture(*piece.picture, box, {}, plant.isMirrored);
        }
}
