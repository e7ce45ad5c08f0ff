/*
 * Loads animations and stacks one frame of each into a single cel. The order of the words is the
 * order of drawing, so later ones cover earlier ones. Shadows are gathered apart from the bodies,
 * and the two meet again only after enlarging.
 */
#include "art/figures/Layers.h"

#include <algorithm>

#include "art/figures/Job.h"
#include "art/figures/Retouch.h"

namespace art {

std::optional<Layers> Layers::load(const std::string& sources, const std::vector<std::string>& words) {
    Layers result;
    for (const std::string& word : words) {
        const auto [path, colour] = nameAndColour(word);
        auto animation = SourceAnimation::load(sources, path);
        if (!animation) return {};
        if (colour != 0xffffff) dye(animation->sheet(), pixelOf(colour));
        result.layers_.push_back(std::move(*animation));
    }
    // frames() asks the first layer, so load hands out nothing rather than an empty stack.
    if (result.layers_.empty()) return {};
    return result;
}

Cel Layers::draw(const std::string& action, int frame, int direction, const Finish& finish) const {
    std::vector<Cel> cels;
    // Starts inside out, so the first cel sets all sides. Cels from -10 to 20 and from 5 to 45
    // give a width of 55.
    Box all{1 << 20, 1 << 20, -(1 << 20), -(1 << 20)};  // w and h hold the far corner meanwhile
    for (const SourceAnimation& layer : layers_) {
        cels.push_back(layer.cel(action, frame, direction));
        const Cel& c = cels.back();
        all = {std::min(all.x, c.x), std::min(all.y, c.y), std::max(all.w, c.x + c.picture.w),
               std::max(all.h, c.y + c.picture.h)};
    }
    Cel body{Picture(all.w - all.x, all.h - all.y), all.x, all.y}, ground = body;
    for (Cel& cel : cels) {
        const Picture shadow = takeShadow(cel.picture);
        body.picture.draw(cel.picture, cel.x - all.x, cel.y - all.y);
        for (int y = 0; y < shadow.h; ++y) {
            for (int x = 0; x < shadow.w; ++x) {  // the shadows of all layers become one
                uint8_t& a = ground.picture.at(x + cel.x - all.x, y + cel.y - all.y).a;
                // The darker one wins instead of a sum: 90 over 60 stays 90.
                a = std::max(a, shadow.at(x, y).a);
            }
        }
    }
    brighten(body.picture, 1.25f);  // painted for dungeons; ours is a sunny land
    Cel result = enlarged(body, finish.scale);
    // The halo is made before the ground joins, so it follows the body and not the shadow.
    if (finish.halo) result = withHalo(result, *finish.halo);
    if (!finish.shadow) return result;
    return over(enlargedSoftly(ground, finish.scale), result);
}

}  // namespace art
