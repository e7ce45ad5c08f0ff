/*
 * Turns sculpted beasts into meshes for maps, in their own colours or in one stone. A Sculpture is
 * visited part by part: the grid of corners becomes quads, the surface is painted into a picture
 * unless stone is given, and five skins of rising glow take up what shines. A Still already has
 * coats and faces, so it gets one skin per coat and its faces are copied over. Both count on the
 * order in which skins are pushed, since triangles refer to them by index.
 */
#include "art/maps/models/Sculpted.h"

#include <algorithm>

#include "art/common/Numbers.h"

namespace art {
namespace {

// A lower bound: a skin with more relief than this keeps its own.
constexpr float detailed = 0.8f;  // what is carved finely shows it
constexpr int lights = 5;         // steps from a surface that is only lit to one that shines

// Samples at the middle of each pixel: at size 48 the first column is taken at 0.0104, the last at
// 0.9896. Only colour goes in; shine is left to the skins.
std::shared_ptr<const Texture> drawn(const Surface& surface, int size) {
    Picture picture(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const Colour c = surface((float(x) + 0.5f) / float(size), (float(y) + 0.5f) / float(size)).colour;
            picture.at(x, y) = {toByte(c.r), toByte(c.g), toByte(c.b), 255};
        }
    return Texture::of(std::move(picture));
}

/// By which pictures of it are known: a mesh is told from others by its shape and its source, not by its coats.
std::string sourceOf(const std::vector<Coat>& coats) {
    constexpr int grid = 12;
    uint64_t hash = 0;
    for (const Coat& coat : coats)
        for (int i = 0; i < grid * grid && coat.colour; ++i) {
            const float u = (float(i % grid) + 0.5f) / grid, v = (float(i / grid) + 0.5f) / grid;
            const auto there = coat.at(u, v, u, v, 0);
            // The + 1 keeps black from being swallowed: a hash of 0 and a part of 0 would else
            // give 0 again.
            for (const float part : {there.r, there.g, there.b}) hash = (hash ^ toByte(part)) * 1099511628211u + 1;
        }
    return std::to_string(hash);
}

}  // namespace

Skin shining(Rgb light) { return plain(light * 0.2f, 5.2f); }

Mesh sculpted(const Sculpture& beast, float scale, const std::optional<Skin>& stone) {
    Mesh mesh;
    beast.visit([&](const std::vector<Sculpture::Corner>& corners, int around, const Surface& surface) {
        // Corners come in rows of around + 1. The last of a row is not joined to its first, so a
        // closed ring has to bring that corner twice.
        const int first = int(mesh.skins.size()), row = around + 1;
        if (!stone) mesh.coats.push_back({.colour = drawn(surface, corners.size() > 250 ? 160 : 48)});
        // spirals run around it and along it, all about as large; slender parts have none
        float girth = 0, length = 0;
        for (size_t i = 0; i + row < corners.size(); i += size_t(row)) {
            float ring = 0;
            for (size_t k = i; k + 1 < i + row; ++k) ring += (corners[k + 1].at - corners[k].at).length();
            girth = std::max(girth, ring), length += (corners[i + row].at - corners[i].at).length();
        }
        // Whole numbers, so that no spiral is cut at the seam: 9.5 spirals around become 8, 5.7
        // along become 5.
        const float across = std::floor(girth * scale / spiral / 2) * 2, along = std::floor(length * scale / spiral);
        const bool isPlain = stone && (across < 4 || along < 2);
        for (int i = 0; i < lights; ++i) {
            Skin skin = stone ? *stone : wrapped(int(mesh.coats.size()) - 1, false);
            skin.relief = std::max(skin.relief, detailed);
            skin.glow += 0.3f * float(i);
            // In stone the brightest step drops the skin made above for a light in the colour of
            // the surface's middle.
            if (const Colour c = surface(0.5f, 0.5f).colour; stone && i == lights - 1) skin = shining({c.r, c.g, c.b});
            mesh.skins.push_back(skin);
        }
        // A shine of 0.5 gives step 2; 1 would give 5 and is held at 4.
        const auto lightAt = [&](float u, float v) {
            return std::clamp(int(surface(u, v).shine * lights), 0, lights - 1);
        };
        const auto quad = [&](Mesh::Corner a, Mesh::Corner b, Mesh::Corner c, Mesh::Corner d, int light) {
            if (stone)
                for (Mesh::Corner* corner : {&a, &b, &c, &d})
                    corner->u *= isPlain ? 0 : across * spiral, corner->v *= isPlain ? 0 : along * spiral;
            mesh.triangles.push_back({{a, b, d}, first + light});
            mesh.triangles.push_back({{b, c, d}, first + light});
        };
        for (int i = 0; i + row + 1 < int(corners.size()); ++i) {
            if (i % row == row - 1) continue;
            const auto at = [&](float u, float v) -> Mesh::Corner {
                const auto &a = corners[size_t(i)], &b = corners[size_t(i) + 1], &d = corners[size_t(i + row)],
                           &c = corners[size_t(i + row) + 1];
                const auto between = [&](auto of) { return mix(mix(of(a), of(b), u), mix(of(d), of(c), u), v); };
                return {between([](const auto& k) { return k.at; }) * scale,
                        between([](const auto& k) { return k.normal; }),
                        std::lerp(std::lerp(a.u, b.u, u), std::lerp(d.u, c.u, u), v),
                        std::lerp(std::lerp(a.v, b.v, u), std::lerp(d.v, c.v, u), v)};
            };
            // what shines in parts is cut into pieces that do or don't
            const Mesh::Corner low = at(0, 0), high = at(1, 1);
            // Measured after scaling: a diagonal of 0.32 gives 6 parts each way.
            const int parts = std::clamp(int((high.at - low.at).length() / 0.05f), 1, 24);
            bool isEven = true;
            const int light = lightAt(at(0.5f, 0.5f).u, at(0.5f, 0.5f).v);
            // Tries the middles of the pieces and stops at the first that differs from the cell's
            // own middle; an even cell stays two triangles instead of up to 1152.
            for (int k = 0; k < parts * parts && isEven; ++k) {
                const auto there =
                    at((float(k % parts) + 0.5f) / float(parts), (float(k / parts) + 0.5f) / float(parts));
                isEven = lightAt(there.u, there.v) == light;
            }
            if (isEven) {
                quad(low, at(1, 0), high, at(0, 1), light);
                continue;
            }
            const float step = 1 / float(parts);
            for (int k = 0; k < parts * parts; ++k) {
                const float u = float(k % parts) * step, v = float(k / parts) * step;
                const auto middle = at(u + step / 2, v + step / 2);
                quad(at(u, v), at(u + step, v), at(u + step, v + step), at(u, v + step), lightAt(middle.u, middle.v));
            }
        }
    });
    mesh.source = sourceOf(mesh.coats);
    return mesh;
}

Mesh sculpted(const Still& beast, float scale, const std::optional<Skin>& stone) {
    Mesh mesh;
    mesh.coats = beast.coats;
    mesh.source = sourceOf(mesh.coats);
    for (size_t i = 0; i < beast.coats.size(); ++i) {
        mesh.coats[i].shade = nullptr;  // our own light makes it
        Skin skin = stone ? *stone : wrapped(int(i), beast.coats[i].alpha == Coat::Alpha::Holes);
        if (!skin.holes) skin.relief = std::max(skin.relief, detailed);
        // At most 0.8 is added: a coat's glow of 0.5 gives 0.2, one of 3 gives 0.8.
        skin.glow += 0.4f * std::min(2.f, beast.coats[i].glow);
        mesh.skins.push_back(skin);
    }
    for (const auto& face : beast.faces) {
        // The skin of what burns stays in the list, so the indices of the other faces still hold.
        if (beast.coats[face.coat].burns) continue;
        Mesh::Triangle triangle{.corners = {}, .skin = int(face.coat)};
        for (int i = 0; i < 3; ++i) {
            const auto& c = beast.corners[face.corners[i]];
            triangle.corners[i] = {c.at * scale, c.normal, c.u, c.v};
        }
        mesh.triangles.push_back(triangle);
    }
    return mesh;
}

}  // namespace art
