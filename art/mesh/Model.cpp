#include "art/mesh/Model.h"

#include <stdexcept>

#include "art/mesh/Actor.h"
#include "art/mesh/Unit.h"

namespace art {

Texture::Texel Coat::at(float u, float v, float u2, float v2, float level) const {
    Texture::Texel t = colour ? colour->at(u, v, level) : Texture::Texel{1, 1, 1, 1};
    if (alpha == Alpha::Dye) {
        t.r *= std::lerp(dye.x, 1.f, t.a), t.g *= std::lerp(dye.y, 1.f, t.a), t.b *= std::lerp(dye.z, 1.f, t.a);
    }
    if (alpha != Alpha::Holes) t.a = 1;
    if (stained > 0) {
        const auto lightOf = [](const Texture::Texel& c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; };
        // whatever the pattern was like, on average it becomes as light as the new colour
        const float light = std::lerp(
            0.2f + 0.7f * lightOf(t) / std::max(0.04f, lightOf(colour ? colour->average() : t)), 0.9f, evened);
        const auto soak = [&](float own, float other) { return std::min(1.f, std::lerp(own, other * light, stained)); };
        const Vec dyed = pale ? mix(stain, *pale, u2) : stain;
        t.r = soak(t.r, dyed.x), t.g = soak(t.g, dyed.y), t.b = soak(t.b, dyed.z);
    }
    if (shade) {
        const float open = shade->at(u2, v2).g;
        t.r *= open, t.g *= open, t.b *= open;
    }
    return t;
}

void Still::add(const Still& other) {
    const auto corner = uint32_t(corners.size()), coat = uint32_t(coats.size());
    corners.insert(corners.end(), other.corners.begin(), other.corners.end());
    coats.insert(coats.end(), other.coats.begin(), other.coats.end());
    for (Face face : other.faces) {
        for (uint32_t& c : face.corners) c += corner;
        face.coat += coat;
        faces.push_back(face);
    }
}

std::shared_ptr<const Model> Model::load(const std::string& packages, const std::string& name,
                                         const std::vector<std::string>& words) {
    if (auto unit = Unit::load(packages + "/megaglest", name, words)) return unit;
    return Actor::load(packages + "/0ad", name, words);
}

}  // namespace art
