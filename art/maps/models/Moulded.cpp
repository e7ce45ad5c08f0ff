/*
 * Samples a distance function on a grid and wraps its zero surface in triangles. A first pass
 * gives each crossed cell one corner, a second joins the corners of the four cells around each
 * crossed edge. Both rely on the same sign test, so the second finds only corners that the first
 * has set.
 */
#include "art/maps/models/Moulded.h"

#include <array>
#include <cmath>

namespace art {

// `cell` must be above 0. Leave a margin around the body: edges on the border of the grid get no
// faces, so a body that reaches it stays open.
Mesh moulded(Vec low, Vec high, float cell, const std::function<float(Vec)>& shape, const Skin& skin) {
    const auto cells = [cell](float length) { return int(std::ceil(length / cell)) + 1; };
    const std::array<int, 3> size{cells(high.x - low.x), cells(high.y - low.y), cells(high.z - low.z)};
    // Distances in `depth` between neighbours along x, y and z. On a grid 3 wide and 4 high they
    // are 1, 3 and 12.
    const std::array<size_t, 3> step{1, size_t(size[0]), size_t(size[0]) * size[1]};
    const auto place = [&](int x, int y, int z) { return low + Vec{float(x), float(y), float(z)} * cell; };
    std::vector<float> depth;
    depth.reserve(step[2] * size[2]);
    for (int z = 0; z < size[2]; ++z)
        for (int y = 0; y < size[1]; ++y)
            for (int x = 0; x < size[0]; ++x) depth.push_back(shape(place(x, y, z)));

    // each cell that the surface crosses has one corner of it, in the middle of the crossings of the cell's edges
    std::vector<Mesh::Corner> corners(depth.size());
    for (int z = 0; z + 1 < size[2]; ++z)
        for (int y = 0; y + 1 < size[1]; ++y)
            for (int x = 0; x + 1 < size[0]; ++x) {
                const size_t first = x * step[0] + y * step[1] + z * step[2];
                Vec sum;
                int crossings = 0;
                for (int from = 0; from < 8; ++from)
                    for (int axis = 0; axis < 3; ++axis) {
                        // The bits of `from` are x, y and z; an edge starts only where its own bit
                        // is 0, so each of the twelve counts once.
                        if (from >> axis & 1) continue;
                        const size_t a =
                            first + (from & 1) * step[0] + (from >> 1 & 1) * step[1] + (from >> 2) * step[2];
                        const float near = depth[a], far = depth[a + step[axis]];
                        // Differing signs also mean that `near - far` below isn't 0. Depths of -1
                        // and 3 cross at 0.25.
                        if ((near < 0) == (far < 0)) continue;
                        Vec at{float(x + (from & 1)), float(y + (from >> 1 & 1)), float(z + (from >> 2))};
                        (axis == 0 ? at.x : axis == 1 ? at.y : at.z) += near / (near - far);
                        sum = sum + at, ++crossings;
                    }
                if (!crossings) continue;
                const Vec at = low + sum * (cell / float(crossings));
                const float reach = 0.5f * cell;
                const auto slope = [&](Vec way) { return shape(at + way * reach) - shape(at - way * reach); };
                // Depth grows outwards, so its slope is the normal.
                corners[first] = {at, Vec{slope({1, 0, 0}), slope({0, 1, 0}), slope({0, 0, 1})}.unit()};
            }

    Mesh mesh;
    mesh.skins.push_back(skin);
    // Starts at 1 because a face reaches back to the cells before it.
    for (int z = 1; z + 1 < size[2]; ++z)
        for (int y = 1; y + 1 < size[1]; ++y)
            for (int x = 1; x + 1 < size[0]; ++x)
                for (int axis = 0; axis < 3; ++axis) {
                    const size_t a = x * step[0] + y * step[1] + z * step[2];
                    if ((depth[a] < 0) == (depth[a + step[axis]] < 0)) continue;
                    const size_t u = step[(axis + 1) % 3], v = step[(axis + 2) % 3];
                    mesh.triangles.push_back({{corners[a], corners[a - u], corners[a - u - v]}, 0});
                    mesh.triangles.push_back({{corners[a], corners[a - u - v], corners[a - v]}, 0});
                }
    return mesh;
}

}  // namespace art
