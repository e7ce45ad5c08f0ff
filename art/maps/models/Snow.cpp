/*
 * Lays a sheet of snow on a finished mesh. Triangles that look up far enough are cut small, lifted
 * by a noise that depends on place alone, and collected with a count of how often each side
 * occurs; a side met once gets a rim down to the surface. Because depth is a function of position,
 * neighbouring pieces meet at the same height. The snow is added to the thing's mesh last, so it
 * is not snowed on itself.
 */
#include "art/maps/models/Snow.h"

#include <array>
#include <cmath>
#include <map>

#include "art/common/Numbers.h"

namespace art {
namespace {

using Corners = std::array<Vec, 3>;

/// How deep it lies; below 0 the wind has swept it away.
float depthAt(Vec p) { return 0.17f * roughness(p.x * 1.6f + p.y * 0.7f, p.z * 1.6f - p.y, 61, 3) - 0.035f; }

/// Where a triangle looks. Flat boards have normals that point inside: light turns them toward whoever sees them.
Vec outward(const Mesh& mesh, const Mesh::Triangle& t) {
    const auto& [a, b, c] = t.corners;
    const Vec mean = (a.normal + b.normal + c.normal).unit();
    const bool flat =
        mesh.skins[t.skin].coat < 0 && a.normal.dot(b.normal) > 0.9999f && a.normal.dot(c.normal) > 0.9999f;
    // For a flat board the result ends up against the cross product of its sides, whichever way
    // its normals were given.
    return flat && (b.at - a.at).cross(c.at - a.at).dot(mean) > 0 ? mean * -1 : mean;
}

void divide(const Corners& c, std::vector<Corners>& parts) {
    constexpr float finest = 0.2f;
    int longest = 0;
    float length = 0;
    for (int i = 0; i < 3; ++i)
        if (const Vec side = c[(i + 1) % 3] - c[i]; side.dot(side) > length) length = side.dot(side), longest = i;
    // Lengths are squared here. Neighbours halve a shared side at the same points: 0.7 becomes
    // four pieces of 0.175.
    if (length < finest * finest) return parts.push_back(c);
    const Vec a = c[longest], b = c[(longest + 1) % 3], tip = c[(longest + 2) % 3], middle = mix(a, b, 0.5f);
    divide({a, middle, tip}, parts), divide({middle, b, tip}, parts);
}

}  // namespace

Thing snowedIn(Thing thing) {
    const Vec up{0, 1, 0};
    std::vector<Corners> parts;
    for (const auto& t : thing.mesh.triangles) {
        // 0.45 admits slopes up to about 63 degrees.
        if (outward(thing.mesh, t).y > 0.45f && t.corners[0].at.y > 0.1f)
            divide({t.corners[0].at, t.corners[1].at, t.corners[2].at}, parts);
    }
    Mesh snow;
    snow.skins = {plain(Rgb(0xd2dce7))};
    const auto add = [&snow](Corners at, const Corners& normals) {
        snow.triangles.push_back({{{at[0], normals[0]}, {at[1], normals[1]}, {at[2], normals[2]}}, 0});
    };
    const auto top = [&](Vec p) { return p + up * depthAt(p); };
    const auto slope = [&](Vec p) {
        constexpr float step = 0.05f;
        return Vec{(depthAt(p) - depthAt(p + Vec{step, 0, 0})) / step, 1,
                   (depthAt(p) - depthAt(p + Vec{0, 0, step})) / step}
            .unit();
    };
    struct Side {
        Vec from, to, inside;
        int count = 0;
    };
    using Key = std::array<int, 3>;
    // Rounded to 1/500, so that corners which differ by rounding errors share a key.
    const auto key = [](Vec p) {
        return Key{int(std::lround(p.x * 500)), int(std::lround(p.y * 500)), int(std::lround(p.z * 500))};
    };
    std::map<std::pair<Key, Key>, Side> sides;
    for (const Corners& c : parts) {
        // A piece with one corner above 0 stays; corners of negative depth dip below the surface.
        if (std::max({depthAt(c[0]), depthAt(c[1]), depthAt(c[2])}) <= 0) continue;
        add({top(c[0]), top(c[1]), top(c[2])}, {slope(c[0]), slope(c[1]), slope(c[2])});
        for (int i = 0; i < 3; ++i) {
            const Vec a = c[i], b = c[(i + 1) % 3];
            // minmax makes a side the same from either direction.
            Side& side = sides[std::minmax(key(a), key(b))];
            // A later piece overwrites the ends, but a side counted twice is dropped below anyway.
            side = {a, b, c[(i + 2) % 3], side.count + 1};
        }
    }
    for (const auto& [name, side] : sides) {  // its edge, where what it lies on ends
        if (side.count > 1) continue;
        const Vec a = side.from, b = side.to, along = (b - a).unit();
        Vec out = (a - side.inside) - along * (a - side.inside).dot(along);
        out = (Vec{out.x, 0, out.z}.unit() + up * 0.5f).unit();
        add({top(a), top(b), b}, {out, out, out}), add({top(a), b, a}, {out, out, out});
    }
    thing.mesh.add(snow);
    return thing;
}

}  // namespace art
