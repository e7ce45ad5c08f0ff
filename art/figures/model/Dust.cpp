/*
 * Blends the gathered layers into a picture, far ones first: sorting by pixel and then by rising
 * depth lets each layer cover what lies behind it.
 */
#include "art/figures/model/Dust.h"

#include <algorithm>
#include <tuple>

namespace art {

void Dust::over(Picture& picture) {
    std::ranges::sort(layers_, {}, [](const Layer& layer) { return std::tuple(layer.pixel, layer.depth); });
    for (const Layer& layer : layers_) {
        Pixel& p = picture.px[layer.pixel];
        // Over an opaque pixel a layer of 0.25 leaves 0.75 of it, and alpha stays 1.
        const float own = float(p.a) / 255 * (1 - layer.dense), alpha = own + layer.dense;
        const auto laid = [&](uint8_t before, float colour) {
            return uint8_t((own * float(before) + layer.dense * 255 * std::clamp(colour, 0.f, 1.f)) / alpha + 0.5f);
        };
        p = {laid(p.r, layer.colour.r), laid(p.g, layer.colour.g), laid(p.b, layer.colour.b),
             uint8_t(255 * alpha + 0.5f)};
    }
}

}  // namespace art
