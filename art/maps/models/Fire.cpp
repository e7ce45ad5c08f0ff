#include "art/maps/models/Fire.h"

#include "art/common/Numbers.h"

namespace art {
namespace {

/// From its foot to its tip.
struct Heat {
    Rgb foot, tip;
};

/// One tongue, thicker in its middle, its tip bent by the wind.
void tongue(Mesh& mesh, Vec foot, float wide, float high, float sway, const Heat& heat) {
    constexpr int bands = 6;
    for (int i = 0; i < bands; ++i) {
        const Rgb colour = mix(heat.foot, heat.tip, eased((float(i) + 0.5f) / bands));
        mesh.sheet(
            2, 3,
            [&](float u, float t) {
                const float at = (float(i) + 1 - t) / bands;  // its front looks to the viewer
                const float half = wide * std::sqrt(std::max(0.f, std::sin(pi * std::pow(0.1f + 0.9f * at, 0.75f))));
                const float bend = sway * at * at + 0.12f * high * std::sin(5 * at + 9 * sway) * at;
                return foot + Vec{(u * 2 - 1) * half + bend, at * high, 0};
            },
            plain(colour, 1.1f));
    }
}

}  // namespace

void fire(Mesh& mesh, Vec at, float wide, float high, Fuel fuel) {
    static const Heat wood[] = {
        {Rgb(0xf4801c), Rgb(0xc2340c)}, {Rgb(0xffb02c), Rgb(0xee661a)}, {Rgb(0xfff0a0), Rgb(0xffb63a)}};
    static const Heat soul[] = {
        {Rgb(0x1f8f8a), Rgb(0x164a72)}, {Rgb(0x48cdb8), Rgb(0x1f84a0)}, {Rgb(0xd8fff0), Rgb(0x58dcc8)}};
    Random dice(int(high * 100) + int(wide * 10));
    for (int layer = 0; layer < 3; ++layer) {               // red behind, bright in front
        const int count = wide < 0.1f ? 1 : 7 - 2 * layer;  // a candle has one
        const float spread = wide * (0.78f - 0.2f * float(layer)), tall = high * (1 - 0.26f * float(layer));
        for (int i = 0; i < count; ++i) {
            const float u = (float(i) + 0.5f) / float(count) * 2 - 1 + dice(-0.08f, 0.08f);
            tongue(mesh, at + Vec{u * spread, -0.06f * high, 0.05f * float(layer) + 0.012f * float(i % 3)},
                   wide * (0.34f - 0.04f * float(layer)), tall * (1 - 0.5f * u * u) * dice(0.62f, 1.f),
                   -0.22f * u * high + dice(-0.1f, 0.1f) * high, (fuel == Fuel::Soul ? soul : wood)[layer]);
        }
    }
}

}  // namespace art
