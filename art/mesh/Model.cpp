/*
 * Gives a coat its colour at a point, joins and smooths still models, and picks the loader for a
 * name. Coat::at passes one texel through dye, stain and baked shade, each step building on the
 * last. Still::add and rounded work on plain lists, where faces hold indices into corners and
 * coats that must be shifted or kept in step.
 */
#include "art/mesh/Model.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "art/mesh/Actor.h"
#include "art/mesh/Unit.h"

namespace art {

Texture::Texel Coat::at(float u, float v, float u2, float v2, float level) const {
    Texture::Texel t = colour ? colour->at(u, v, level) : Texture::Texel{1, 1, 1, 1};
    if (alpha == Alpha::Dye) {
        // Low alpha takes the dye, full alpha keeps the texture: with a dye red of 0.55, r is
        // multiplied by 0.55 at alpha 0 and by 1 at alpha 1. It must happen before alpha is
        // overwritten with 1 below.
        t.r *= std::lerp(dye.x, 1.f, t.a), t.g *= std::lerp(dye.y, 1.f, t.a), t.b *= std::lerp(dye.z, 1.f, t.a);
    }
    if (alpha != Alpha::Holes) t.a = 1;
    if (stained > 0) {
        // A texel as light as the average gets 0.2 + 0.7 = 0.9, the value evened pulls all others
        // to. The floor of 0.04 keeps a nearly black picture from blowing up the quotient.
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
    // Taken before the lists grow: with 10 corners already here, corner 2 of the other becomes 12.
    const auto corner = uint32_t(corners.size()), coat = uint32_t(coats.size());
    corners.insert(corners.end(), other.corners.begin(), other.corners.end());
    coats.insert(coats.end(), other.coats.begin(), other.coats.end());
    for (Face face : other.faces) {
        for (uint32_t& c : face.corners) c += corner;
        face.coat += coat;
        faces.push_back(face);
    }
}

Still rounded(const Still& rough) {
    Still still{rough.corners, {}, rough.coats};
    // where pictures of the skin meet, a place has several corners; they must bulge alike
    std::map<std::array<float, 3>, Vec> normals;
    const auto keyOf = [](Vec at) { return std::array{at.x, at.y, at.z}; };
    for (const auto& corner : rough.corners) {
        Vec& sum = normals[keyOf(corner.at)];
        sum = sum + corner.normal;
    }
    for (auto& corner : still.corners) corner.normal = normals[keyOf(corner.at)].unit();
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> halves;
    const auto half = [&](uint32_t from, uint32_t to) {
        // The pair is put in order, so two faces that share an edge also share its new corner,
        // whose index is the list's size before it is added.
        const auto [it, isNew] = halves.try_emplace(std::minmax(from, to), uint32_t(still.corners.size()));
        if (!isNew) return it->second;
        // Copies, because push_back may move the list they come from.
        const auto a = still.corners[from], b = still.corners[to];
        const Vec way = b.at - a.at;
        // On a flat stretch both dots are 0 and the middle stays. For a = (1, 0) and b = (0, 1) on
        // a circle, with normals pointing outwards, (0.5, 0.5) is pushed out to (0.625, 0.625).
        still.corners.push_back(
            {(a.at + b.at) * 0.5f + (b.normal * way.dot(b.normal) - a.normal * way.dot(a.normal)) * 0.125f,
             (a.normal + b.normal).unit(), (a.u + b.u) / 2, (a.v + b.v) / 2, (a.u2 + b.u2) / 2, (a.v2 + b.v2) / 2});
        return it->second;
    };
    for (const auto& face : rough.faces) {
        const auto [a, b, c] = face.corners;
        const uint32_t ab = half(a, b), bc = half(b, c), ca = half(c, a);
        for (const auto& corners : {std::array{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}})
            still.faces.push_back({corners, face.coat});
    }
    return still;
}

std::shared_ptr<const Model> Model::load(const std::string& packages, const std::string& name,
                                         const std::vector<std::string>& words) {
    // A null unit only means that megaglest has none of that name; what Unit::load throws is
    // passed on and Actor is not tried.
    if (auto unit = Unit::load(packages + "/megaglest", name, words)) return unit;
    return Actor::load(packages + "/0ad", name, words);
}

}  // namespace art
