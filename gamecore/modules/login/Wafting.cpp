/*
 * Draws a picture as a net of 30 by 27 cells and shifts the corners near each part with the clock.
 * Where a corner reads from the sheet stays fixed and only its place on the screen moves, so the
 * picture bends between corners.
 */
#include "gamecore/modules/login/Wafting.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"

void Wafting::draw(Painter& painter) {
    if (!picture_) return;
    constexpr int kColumns = 30, kRows = 27;
    // 31 × 28 = 868 corners, so an index fits into 16 bits.
    std::array<Painter::Vertex, (kColumns + 1) * (kRows + 1)> net;
    std::array<uint16_t, kColumns * kRows * 6> triangles;
    const Vec2 corners = picture_->offset;  // nothing is painted beyond them, and others lie there in the sheet
    const Size size = getContentSize(),
               seen{picture_->pixels.width / picture_->density, picture_->pixels.height / picture_->density};
    // Reduced while still a double: a large number of seconds would lose its fractions as a float,
    // and the motion would stutter.
    const float now = float(std::fmod(Clock::seconds(), 1000));
    size_t corner = 0, used = 0;
    for (int row = 0; row <= kRows; ++row)
        for (int column = 0; column <= kColumns; ++column) {
            const Vec2 source{corners.x + seen.width * float(column) / kColumns,
                              corners.y + seen.height * float(row) / kRows},
                still{source.x, size.height - source.y};
            Vec2 at = still;
            for (const Part& part : parts_) {
                // 1 at the loose end, 0 from `reach` on. It is measured from the still place, so
                // the order of the parts does not matter. The curve below eases both ends: 0.5
                // stays 0.5, 0.25 becomes about 0.16. As 0.7 + 0.3 = 1, a part shifts a corner by
                // no more than its sway.
                const float near = std::max(0.f, 1 - (still - part.at).length() / part.reach);
                // a wave runs through it, never twice the same
                const float wave = still.y / 70 + part.at.x;
                at =
                    at + part.sway * (near * near * (3 - 2 * near) *
                                      (0.7f * std::sin(1.5f * now + wave) + 0.3f * std::sin(2.7f * now + 1.6f * wave)));
            }
            net[corner++] = {at, getColor(), source};
        }
    for (int row = 0; row < kRows; ++row)
        for (int column = 0; column < kColumns; ++column) {
            const int a = row * (kColumns + 1) + column, b = a + kColumns + 1;
            for (const int i : {a, a + 1, b, b, a + 1, b + 1}) triangles[used++] = uint16_t(i);
        }
    painter.triangles(picture_.get(), net, triangles);
}
