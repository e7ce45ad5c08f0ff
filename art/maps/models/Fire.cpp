/*
 * Builds a still flame from one or two upright sheets: behind, a wide dark one that narrow fires
 * do without, and 0.06 ahead of it a smaller bright one, in colours that the fuel picks.
 */
#include "art/maps/models/Fire.h"

#include "art/common/Numbers.h"

namespace art {
void fire(Mesh& mesh, Vec at, float wide, float high, Fuel fuel) {
    const bool isSoul = fuel == Fuel::Soul, isCandle = wide < 0.1f;
    const Skin back = isSoul ? flame(Rgb(0x164a72), Rgb(0x2aa8a4), 5) : flame(Rgb(0xb82c0a), Rgb(0xf0781c), 5),
               front = isSoul ? flame(Rgb(0x1f8f9a), Rgb(0x66dcc8), isCandle ? 1 : 3)
                              : flame(Rgb(0xf0701a), Rgb(0xffbe40), isCandle ? 1 : 3);
    const auto sheet = [&](float half, float tall, float ahead, const Skin& skin) {
        const float low = at.y - 0.08f * high, u = float(int(high * 100 + wide * 10) + int(ahead * 100));
        mesh.quad({at.x - half, low + tall, at.z + ahead}, {at.x + half, low + tall, at.z + ahead},
                  {at.x + half, low, at.z + ahead}, {at.x - half, low, at.z + ahead}, skin);
        // The quad just added is the last two triangles. Their u stays within one whole step: wide
        // 0.25 and high 0.75 give 77 for the back sheet, so its corners lie at 77.001 and 77.999.
        for (size_t i = mesh.triangles.size() - 2; i < mesh.triangles.size(); ++i)
            for (auto& c : mesh.triangles[i].corners)
                c.u = u + (c.at.x > at.x ? 0.999f : 0.001f), c.v = c.at.y > low + tall / 2 ? 1 : 0;
    };
    if (!isCandle) sheet(1.3f * wide, 1.12f * high, 0, back);
    sheet((isCandle ? 1.4f : 0.95f) * wide, (isCandle ? 1.1f : 0.8f) * high, 0.06f, front);
}

}  // namespace art
