#pragma once
#include <functional>
#include <vector>

#include "art/common/Vec.h"
#include "art/maps/render/Skin.h"
#include "art/mesh/Model.h"

namespace art {

/// What a map's thing is made of: triangles with their skins. One unit is the width of a tile; y is up, z toward the
/// front. A grown person is about 1.6 high.
class Mesh {
public:
    struct Corner {
        Vec at, normal;
        float u = 0, v = 0;  // on the surface, in units
    };
    struct Triangle {
        Corner corners[3];
        int skin;
    };

    void quad(Vec a, Vec b, Vec c, Vec d, const Skin& skin);  // u runs from a to b, v from a to d
    void box(Vec low, Vec high, const Skin& skin);
    /// A smooth surface through places from (0, 0) to (1, 1).
    void sheet(int columns, int rows, const std::function<Vec(float s, float t)>& at, const Skin& skin);
    /// A round bar through points.
    void tube(const std::vector<Vec>& points, const std::vector<float>& radii, const Skin& skin, int around = 8);
    void pillar(Vec foot, float height, float radius, const Skin& skin, int around = 10);
    /// Turned on a lathe: (radius, height) from the lowest to the highest.
    void lathe(Vec foot, const std::vector<std::pair<float, float>>& outline, const Skin& skin, int around = 16);
    void ball(Vec middle, Vec halfAxes, const Skin& skin, int around = 14);
    void leaf(Vec at, Vec along, Vec across, Vec normal, const Skin& skin);  // lit as if it looked toward `normal`

    /// Lays skins straight onto everything made since `first`, whatever its shape: u and v grow along these directions.
    void project(size_t first, Vec u, Vec v);

    void add(const Mesh& other, Vec at = {}, float turn = 0, float scale = 1);
    void turn(float angle);  // everything, around the upright axis

    std::vector<Triangle> triangles;
    std::vector<Skin> skins;
    std::vector<Coat> coats;  // textures, for skins that name one
    std::string source;       // where they come from

private:
    int use(const Skin& skin);
};

}  // namespace art
