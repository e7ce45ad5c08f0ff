/*
 * Builds shapes as triangles whose corners carry place, normal and surface coordinates, and whose
 * skin is an index into the mesh's own list. Each shape first asks use() for that index, then
 * appends to triangles; pillar and lathe go through tube and sheet. Coordinates are mostly lengths
 * in units, so patterns keep their size on small and large shapes alike. Finished meshes are
 * joined with add(), which renumbers skins and coats, while project() and turn() rework corners
 * already made.
 */
#include "art/maps/render/Mesh.h"

#include <algorithm>

#include "art/common/Numbers.h"

namespace art {

// Equal skins share one entry. The search runs from the back, so the skin added last is found at
// once; rend - it counts from the front, giving 2 for the last of three.
int Mesh::use(const Skin& skin) {
    const auto it = std::find(skins.rbegin(), skins.rend(), skin);
    if (it != skins.rend()) return int(skins.rend() - it) - 1;
    skins.push_back(skin);
    return int(skins.size()) - 1;
}

void Mesh::quad(Vec a, Vec b, Vec c, Vec d, const Skin& skin) {
    const Vec normal = (d - a).cross(b - a).unit() * -1;
    const float w = (b - a).length(), h = (d - a).length();
    const int s = use(skin);
    const Corner ca{a, normal, 0, 0}, cb{b, normal, w, 0}, cc{c, normal, w, h}, cd{d, normal, 0, h};
    triangles.push_back({{ca, cb, cc}, s});
    triangles.push_back({{ca, cc, cd}, s});
}

// Five faces, with none below. Each starts at its upper left corner as seen from outside, so on
// the walls v grows downward.
void Mesh::box(Vec l, Vec h, const Skin& skin) {
    quad({l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, l.y, h.z}, {l.x, l.y, h.z}, skin);  // front
    quad({h.x, h.y, l.z}, {l.x, h.y, l.z}, {l.x, l.y, l.z}, {h.x, l.y, l.z}, skin);
    quad({l.x, h.y, l.z}, {l.x, h.y, h.z}, {l.x, l.y, h.z}, {l.x, l.y, l.z}, skin);
    quad({h.x, h.y, h.z}, {h.x, h.y, l.z}, {h.x, l.y, l.z}, {h.x, l.y, h.z}, skin);
    quad({l.x, h.y, l.z}, {h.x, h.y, l.z}, {h.x, h.y, h.z}, {l.x, h.y, h.z}, skin);  // top
}

void Mesh::sheet(int columns, int rows, const std::function<Vec(float, float)>& at, const Skin& skin) {
    const int s = use(skin);
    std::vector<Corner> corners;
    corners.reserve(size_t(columns + 1) * (rows + 1));
    // Half a cell to either side: normals come from differences around each corner, cut off at the
    // borders, where only one side is left.
    const float ds = 0.5f / float(columns), dt = 0.5f / float(rows);
    float width = 0;  // where the surface is widest
    // One width for all rows, the longest of three sampled ones, keeps u in straight lines where
    // the surface narrows; with a width for each row the pattern would slant.
    for (const float t : {0.f, 0.5f, 1.f}) {
        float length = 0;
        for (int i = 0; i < columns; ++i)
            length += (at(float(i + 1) / float(columns), t) - at(float(i) / float(columns), t)).length();
        width = std::max(width, length);
    }
    for (int j = 0; j <= rows; ++j) {
        for (int i = 0; i <= columns; ++i) {
            const float u = float(i) / float(columns), v = float(j) / float(rows);
            const Vec across = at(std::min(1.f, u + ds), v) - at(std::max(0.f, u - ds), v);
            const Vec along = at(u, std::min(1.f, v + dt)) - at(u, std::max(0.f, v - dt));
            corners.push_back({at(u, v), along.cross(across).unit(), u * width, 0});
            // v adds up the true distance from the corner one row above. That one is columns + 2
            // from the end, since the new corner is already in the list.
            if (j)
                corners.back().v = corners[corners.size() - columns - 2].v +
                                   (corners.back().at - corners[corners.size() - columns - 2].at).length();
        }
    }
    for (int j = 0; j < rows; ++j) {
        for (int i = 0; i < columns; ++i) {
            const Corner &a = corners[size_t(j) * (columns + 1) + i], &b = (&a)[1], &d = (&a)[columns + 1],
                         &c = (&d)[1];
            triangles.push_back({{a, b, c}, s});
            triangles.push_back({{a, c, d}, s});
        }
    }
}

// Needs at least one radius; if there are fewer radii than points, the last one goes on. The ends
// stay open.
void Mesh::tube(const std::vector<Vec>& points, const std::vector<float>& radii, const Skin& skin, int around) {
    const int s = use(skin), last = int(points.size()) - 1;
    std::vector<Corner> corners;
    Vec side{0.31f, 0.2f, 0.93f};
    float length = 0;
    for (int i = 0; i <= last; ++i) {
        const Vec along = (points[std::min(i + 1, last)] - points[std::max(0, i - 1)]).unit();
        // The side is carried from ring to ring and only made square to the new direction, so the
        // tube doesn't twist at bends. A direction parallel to the starting side would leave
        // nothing of it.
        side = (side - along * along.dot(side)).unit();
        const Vec other = along.cross(side);
        if (i) length += (points[i] - points[i - 1]).length();
        const float radius = radii[std::min<size_t>(i, radii.size() - 1)];
        // One corner more than there are sides: the last lies on the first but has the full u, or
        // the pattern would run backwards across the closing side.
        for (int k = 0; k <= around; ++k) {
            const float angle = 2 * pi * float(k) / float(around);
            const Vec out = side * std::cos(angle) + other * std::sin(angle);
            corners.push_back({points[i] + out * radius, out, 2 * pi * radii[0] * float(k) / float(around), length});
        }
    }
    for (int i = 0; i < last; ++i) {
        for (int k = 0; k < around; ++k) {
            const Corner &a = corners[size_t(i) * (around + 1) + k], &b = (&a)[1], &d = (&a)[around + 1], &c = (&d)[1];
            triangles.push_back({{a, b, c}, s});
            triangles.push_back({{a, c, d}, s});
        }
    }
}

void Mesh::pillar(Vec foot, float height, float radius, const Skin& skin, int around) {
    tube({foot, foot + Vec{0, height, 0}}, {radius}, skin, around);
}

void Mesh::lathe(Vec foot, const std::vector<std::pair<float, float>>& outline, const Skin& skin, int around) {
    const int last = int(outline.size()) - 1;
    for (int i = 0; i < last; ++i) {  // a fold between any two rings: turned wood and stone have edges
        const auto [r0, y0] = outline[i];
        const auto [r1, y1] = outline[i + 1];
        // v runs from the upper ring down and the angle runs backwards, which makes the sheet's
        // normals point away from the axis. Each ring is a sheet of its own, so v starts at 0
        // again at every fold.
        sheet(
            around, 1,
            [&, r0 = r0, y0 = y0, r1 = r1, y1 = y1](float u, float v) {
                const float r = r1 + (r0 - r1) * v, angle = -2 * pi * u;
                return foot + Vec{r * std::cos(angle), y1 + (y0 - y1) * v, r * std::sin(angle)};
            },
            skin);
    }
}

// Dividing by the half axes gives the true normal of a flattened ball, so none of them may be 0.
void Mesh::ball(Vec middle, Vec half, const Skin& skin, int around) {
    const int s = use(skin), rows = std::max(3, around / 2);
    const auto at = [&](int i, int j) {
        const float a = 2 * pi * float(i) / float(around), b = pi * float(j) / float(rows);
        const Vec out{std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)};
        return Corner{middle + Vec{out.x * half.x, out.y * half.y, out.z * half.z},
                      Vec{out.x / half.x, out.y / half.y, out.z / half.z}.unit(), half.x * a, half.y * b};
    };
    for (int j = 0; j < rows; ++j) {
        for (int i = 0; i < around; ++i) {
            // At the poles one triangle of each square has no area and is left out: 14 around and
            // 7 rows make 168 triangles, not 196.
            if (j) triangles.push_back({{at(i, j), at(i + 1, j), at(i + 1, j + 1)}, s});
            if (j + 1 < rows) triangles.push_back({{at(i, j), at(i + 1, j + 1), at(i, j + 1)}, s});
        }
    }
}

void Mesh::leaf(Vec at, Vec along, Vec across, Vec normal, const Skin& skin) {
    const int s = use(skin);
    // The number goes into u at all corners, where paintLeaves() reads it. Calling project() over
    // leaves would overwrite it.
    const float name = float(triangles.size());  // every leaf has its own colour
    const Corner foot{at, normal, name}, tip{at + along, normal, name};
    const Corner left{at + along * 0.45f - across * 0.5f, normal, name};
    const Corner right{at + along * 0.45f + across * 0.5f, normal, name};
    triangles.push_back({{foot, left, tip}, s});
    triangles.push_back({{foot, tip, right}, s});
}

// For first, take triangles.size() before making the shapes. Directions longer than 1 make the
// pattern finer.
void Mesh::project(size_t first, Vec u, Vec v) {
    for (size_t i = first; i < triangles.size(); ++i)
        for (Corner& c : triangles[i].corners) c.u = c.at.dot(u), c.v = c.at.dot(v);
}

// The other mesh must not be this one, as the lists grow while it is read. Corners are turned,
// scaled, then moved; u and v stay, so at scale 2 patterns laid by them look twice as large.
void Mesh::add(const Mesh& other, Vec at, float angle, float scale) {
    const Vec up{0, 1, 0};
    std::vector<int> names;
    for (Skin skin : other.skins) {
        // Must happen before the other's coats are appended: with two coats here, its coat 1
        // becomes 3. A negative coat means none and stays.
        if (skin.coat >= 0) skin.coat += int(coats.size());
        names.push_back(use(skin));
    }
    coats.insert(coats.end(), other.coats.begin(), other.coats.end()), source += other.source;
    for (Triangle t : other.triangles) {
        for (Corner& c : t.corners) c.at = turned(c.at, up, angle) * scale + at, c.normal = turned(c.normal, up, angle);
        t.skin = names[t.skin];
        triangles.push_back(t);
    }
}

void Mesh::turn(float angle) {
    for (Triangle& t : triangles)
        for (Corner& c : t.corners)
            c.at = turned(c.at, {0, 1, 0}, angle), c.normal = turned(c.normal, {0, 1, 0}, angle);
}

}  // namespace art
