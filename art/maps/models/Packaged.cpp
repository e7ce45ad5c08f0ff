/*
 * Turns the idle pose of a packaged model into a Thing: faces become scaled triangles with one
 * skin per coat, and corners near the ground are collected. If the caller gives no blocked
 * patches, around() makes one from those corners, as a convex outline on x and z.
 */
#include "art/maps/models/Packaged.h"

#include <algorithm>

#include "art/mesh/Model.h"

namespace art {
namespace {

/// The outline around places on the ground.
Patch around(std::vector<Vec> places) {
    // The two passes below walk along x, so the places must be sorted, with z deciding ties.
    std::sort(places.begin(), places.end(), [](Vec a, Vec b) { return a.x != b.x ? a.x < b.x : a.z < b.z; });
    Patch hull;
    for (int side = 0; side < 2; ++side) {
        const size_t first = hull.size();
        for (const Vec p : places) {
            while (hull.size() >= first + 2) {
                const Vec a = hull[hull.size() - 2], b = hull.back();
                // A positive cross product keeps b: from (0,0) by (0,1) to (1,0) it is -1, so
                // (0,1) goes.
                if ((b.x - a.x) * (p.z - a.z) - (b.z - a.z) * (p.x - a.x) > 0) break;
                hull.pop_back();
            }
            hull.push_back(p);
        }
        // The last point of one pass starts the next, so it is dropped here to avoid a duplicate.
        hull.pop_back();
        std::reverse(places.begin(), places.end());
    }
    return hull;
}

}  // namespace

Thing packaged(const std::string& name, float scale, const std::vector<std::string>& words,
               std::vector<Patch> blocked) {
    const Still still = Model::load(ART_PACKAGES, name, words)->at("idle", 0);
    Thing thing;
    thing.mesh.source = name;
    for (const std::string& word : words) thing.mesh.source += ' ' + word;
    thing.mesh.coats = still.coats;
    for (size_t i = 0; i < still.coats.size(); ++i) {
        thing.mesh.coats[i].shade = nullptr;  // our own light makes it
        thing.mesh.skins.push_back(wrapped(int(i), still.coats[i].alpha == Coat::Alpha::Holes));
    }
    std::vector<Vec> feet;
    for (const auto& face : still.faces) {
        Mesh::Triangle triangle{.corners = {}, .skin = int(face.coat)};
        float top = -1;
        for (int i = 0; i < 3; ++i) {
            const auto& c = still.corners[face.corners[i]];
            triangle.corners[i] = {c.at * scale, c.normal, c.u, c.v};
            top = std::max(top, c.at.y);
        }
        if (top <= 0) continue;  // foundations reach below the ground
        thing.mesh.triangles.push_back(triangle);
        // The corners are already scaled, so 0.5 is in our units.
        for (const auto& c : triangle.corners)
            if (c.at.y < 0.5f) feet.push_back({c.at.x, 0, c.at.z});
    }
    thing.blocked = std::move(blocked);
    if (thing.blocked.empty() && feet.size() > 2) thing.blocked = {around(std::move(feet))};
    return thing;
}

}  // namespace art
