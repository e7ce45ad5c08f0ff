/*
 * Builds walls, gates and towers, and what stands near them, out of a few shared pieces: a leaning
 * block, battlements, a many-sided storey and a curved roof. A model fills its mesh and then the
 * patches where nobody can stand, and larger ones are joined from smaller ones. Fronts look toward
 * +z. Faces of brick go in first and get the direction of their pattern afterwards, by a count of
 * triangles taken before them, so that order has to be kept.
 */
#include "art/maps/models/Towers.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/maps/models/Carving.h"
#include "art/maps/models/Fire.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Moulded.h"
#include "art/maps/models/Wonders.h"

namespace art {
namespace {

const Skin bricks = brick(Rgb(0x8b8a85)), red = timber(palette::lacquer), sandDrifts = plain(Rgb(0xc79a5c));

// Runs along x; for other sides the caller turns the mesh. The length is split into whole steps of
// about 0.75, and a tooth takes the middle 0.6 of each: the parapet's length of 3 gives four steps
// of 0.75, teeth of 0.45 and gaps of 0.3.
void battlements(Mesh& mesh, float left, float right, float z, float y, float thick) {
    mesh.box({left, y, z - thick / 2}, {right, y + 0.3f, z + thick / 2}, bricks);
    // At least one, or a stretch shorter than 0.75 would divide by zero below.
    const int count = std::max(1, int((right - left) / 0.75f));
    const float step = (right - left) / float(count);
    for (int i = 0; i < count; ++i) {
        const float at = left + step * (float(i) + 0.2f);
        mesh.box({at, y + 0.3f, z - thick / 2}, {at + step * 0.6f, y + 0.72f, z + thick / 2}, bricks);
        mesh.box({at - 0.03f, y + 0.72f, z - thick / 2 - 0.04f},
                 {at + step * 0.6f + 0.03f, y + 0.8f, z + thick / 2 + 0.04f}, palette::stone);
    }
}

/// A block whose sides lean in a little, with a stone foot.
void rampart(Mesh& mesh, float x, float z, float height) {
    const size_t first = mesh.triangles.size();
    const float lean = height * 0.06f;
    // Only the long faces lean, by 0.06 of the height, which is 0.198 for the city wall's 3.3. The
    // ends stay upright, so pieces in a row close. Multiplying both x and z by s makes the back a
    // half turn of the front, which keeps it facing outward.
    for (const float s : {1.f, -1.f}) {
        mesh.quad({-x * s, height, (z - lean) * s}, {x * s, height, (z - lean) * s}, {x * s, 0, z * s},
                  {-x * s, 0, z * s}, bricks);
    }
    mesh.project(first, {1, 0, 0}, {0, -1, 0});
    // The ends get an index of their own and a pattern along z, since x does not change across
    // them.
    const size_t sides = mesh.triangles.size();
    for (const float s : {1.f, -1.f})
        mesh.quad({x * s, height, (z - lean) * s}, {x * s, height, (lean - z) * s}, {x * s, 0, -z * s},
                  {x * s, 0, z * s}, bricks);
    mesh.project(sides, {0, 0, 1}, {0, -1, 0});
    mesh.quad({-x, height, lean - z}, {x, height, lean - z}, {x, height, z - lean}, {-x, height, z - lean},
              palette::stone);
    // Stands out before and behind but not at the ends, where the next piece begins. addCorners
    // starts at the same 0.42.
    mesh.box({-x, 0, -z - 0.08f}, {x, 0.42f, z + 0.08f}, palette::stone);
}

/// A roof over a regular outline; its corners swing up.
void pointedRoof(Mesh& mesh, int sides, float inner, float outer, float top, float drop, float lift, Rgb tiles) {
    const Skin cover = roofTiles(tiles), ridge = plain(tiles * 0.7f);
    for (int i = 0; i < sides; ++i) {
        // The half step turns a flat side, not a corner, to the front when there are four or eight
        // sides. Four corners then lie on the diagonals, so for a square of half width w the
        // caller passes w times the root of 2.
        const float a0 = 2 * pi * (float(i) + 0.5f) / float(sides), a1 = 2 * pi * (float(i) + 1.5f) / float(sides);
        const auto at = [&](float u, float t) {
            const float r = std::lerp(inner, outer, t), edge = std::pow(std::abs(u * 2 - 1), 4.f);
            const Vec from{r * std::cos(a1), 0, r * std::sin(a1)}, to{r * std::cos(a0), 0, r * std::sin(a0)};
            Vec p = mix(from, to, u);
            // t goes from the top to the eaves. The fall is steep at first, with 0.6 of the drop
            // done half way, and lift counts most where corner and eaves meet: the pavilion's roof
            // ends at 4.5 - 1.75 = 2.75 in the middle of a side and at 3.25 at its corners.
            p.y = top - drop * (1.4f * t - 0.4f * t * t) + lift * edge * t * t;
            return p;
        };
        mesh.sheet(10, 8, at, cover);
        mesh.sheet(
            10, 1,
            [&](float u, float t) {
                return at(u, 1) + Vec{0, -0.1f * t, 0};
            },
            ridge);
        // Each side draws the ridge at its corner u = 0 and leaves the other to its neighbour.
        // Nine points end at the eaves; a tenth goes on by half the last step and turns up.
        // fold[7] is the ninth's forerunner, so it depends on the 8 below.
        std::vector<Vec> fold;
        for (int k = 0; k <= 8; ++k) fold.push_back(at(0, float(k) / 8) + Vec{0, 0.05f, 0});
        fold.push_back(fold.back() + (fold.back() - fold[7]) * 0.5f + Vec{0, 0.08f, 0});
        mesh.tube(fold, {0.07f}, ridge, 6);
    }
}

void finial(Mesh& mesh, float y, float size, Rgb colour) {
    mesh.lathe({0, y, 0},
               {{0.3f * size, 0},
                {0.16f * size, 0.15f * size},
                {0.3f * size, 0.4f * size},
                {0.26f * size, 0.6f * size},
                {0.08f * size, 0.8f * size},
                {0.12f * size, 0.95f * size},
                {0.01f, 1.4f * size}},
               plain(colour), 10);
}

// The radius reaches to the corner posts, not to the middle of a side. The corners are those of
// pointedRoof, so walls and roof line up.
void storey(Mesh& mesh, int sides, float radius, float low, float high, bool open) {
    const Skin paper = lattice(Rgb(0x7a2418), Rgb(0xe2c98e));
    for (int i = 0; i < sides; ++i) {
        const float a0 = 2 * pi * (float(i) + 0.5f) / float(sides), a1 = 2 * pi * (float(i) + 1.5f) / float(sides);
        const Vec from{radius * std::cos(a1), 0, radius * std::sin(a1)},
            to{radius * std::cos(a0), 0, radius * std::sin(a0)};
        mesh.pillar(from + Vec{0, low, 0}, high - low, 0.11f, red, 8);
        const auto board = [&](float y0, float y1, const Skin& skin) {
            mesh.quad(from + Vec{0, y1, 0}, to + Vec{0, y1, 0}, to + Vec{0, y0, 0}, from + Vec{0, y0, 0}, skin);
        };
        board(high - 0.28f, high, plain(palette::beam));
        // Closed storeys have paper up to the beam. Open ones have a low railing with one side
        // left out, number sides / 4: of eight that is the one from 112.5 to 157.5 degrees, at the
        // front left.
        if (!open) board(low, high - 0.28f, paper);
        else if (i != sides / 4) board(low, low + 0.45f, lattice(Rgb(0x8c2b1e), Rgb(0x4a2018)));
    }
}

}  // namespace

Thing cityWall() {
    Thing model;
    // The extra 0.03 lets neighbouring pieces overlap instead of showing a slit. The top reaches
    // 1.25 - 0.198 = 1.052 from the middle, and the battlements with their caps 0.85 + 0.16 + 0.04
    // = 1.05, so they just fit.
    constexpr float x = wallLength / 2 + 0.03f, z = 1.25f, height = 3.3f;
    rampart(model.mesh, x, z, height);
    battlements(model.mesh, -x, x, z - 0.4f, height, 0.32f);
    battlements(model.mesh, -x, x, 0.4f - z, height, 0.32f);
    model.blocked = {rectangle(-x, -z, x, z)};
    return model;
}

Thing wallTower() {
    Thing model;
    constexpr float x = 2.2f, height = 3.9f;
    rampart(model.mesh, x, x, height);
    Mesh sides;
    for (const float s : {1.f, -1.f}) battlements(sides, 0.25f - x, x - 0.25f, s * (x - 0.45f), height, 0.32f);
    model.mesh.add(sides);
    model.mesh.add(sides, {}, pi / 2);
    Mesh hut;
    addHouse(hut, {.length = 2.6f,
                   .depth = 2.2f,
                   .wall = 1.3f,
                   .base = 0.1f,
                   .rise = 1.1f,
                   .eaves = 0.5f,
                   .bays = 1,
                   .wood = Rgb(0x8c2b1e)});
    model.mesh.add(hut, {0, height, 0});
    model.blocked = {rectangle(-x, -x, x, x)};
    return model;
}

Thing bastion() {
    // Both stand on the origin, so the tower juts out 0.95 before and behind the wall. Taking
    // blocked[0] relies on wallTower having a single patch.
    Thing wall = cityWall(), tower = wallTower();
    wall.mesh.add(tower.mesh);
    wall.blocked.push_back(tower.blocked[0]);
    return wall;
}

namespace {

/// A passage through a block of bricks; half its length and depth, half the passage's width, where its arch begins.
struct Passage {
    // cityGate and postern fill these by position and gateway unpacks them by position, so their
    // order counts.
    float x, z, height, half, spring;
    float name, nameHigh, nameWide;  // the middle of the board above it; half its height and width
    House hall;
};

Thing gateway(const Passage& size) {
    Thing model;
    Mesh& mesh = model.mesh;
    const auto& [x, z, height, half, spring, name, nameHigh, nameWide, above] = size;
    // the passage: from its rim to the outline of the block
    const auto rim = [&](float u) {
        if (u < 0.25f) return Vec{-half, spring * u * 4, 0};
        if (u > 0.75f) return Vec{half, spring * (1 - u) * 4, 0};
        const float a = pi * (0.75f - u) * 2;
        return Vec{half * std::cos(a), spring + half * std::sin(a), 0};
    };
    // Like rim, this goes from the left foot over the top to the right foot and bends at 0.25 and
    // 0.75, so points of equal u can be joined across the brickwork. The crown of the arch, for
    // cityGate 1.7 + 1.5 = 3.2, has to stay below the board, whose lower edge is at 3.55.
    const auto outline = [&](float u) {
        if (u < 0.25f) return Vec{-x, height * u * 4, 0};
        if (u > 0.75f) return Vec{x, height * (1 - u) * 4, 0};
        return Vec{x * (u - 0.5f) * 4, height, 0};
    };
    size_t first = mesh.triangles.size();
    for (const float s : {1.f, -1.f})
        mesh.sheet(
            48, 1,
            [&](float u, float t) {
                return mix(outline(u), rim(u), t) + Vec{0, 0, s * z};
            },
            bricks);
    mesh.project(first, {1, 0, 0}, {0, -1, 0});
    mesh.sheet(
        24, 6,
        [&](float u, float t) {
            return rim(u) + Vec{0, 0, z - 2 * z * t};
        },
        palette::stone);
    for (const float s : {1.f, -1.f}) {  // a frame of palette::stone around the arch
        std::vector<Vec> frame;
        for (int i = 0; i <= 24; ++i) frame.push_back(rim(float(i) / 24) + Vec{0, 0, s * z});
        mesh.tube(frame, {0.13f}, palette::stone, 6);
    }
    first = mesh.triangles.size();
    for (const float s : {1.f, -1.f})
        mesh.quad({x * s, height, z * s}, {x * s, height, -z * s}, {x * s, 0, -z * s}, {x * s, 0, z * s}, bricks);
    mesh.project(first, {0, 0, 1}, {0, -1, 0});
    mesh.quad({-x, height, -z}, {x, height, -z}, {x, height, z}, {-x, height, z}, palette::stone);
    for (const float s : {1.f, -1.f}) {
        battlements(mesh, -x, x, s * (z - 0.2f), height, 0.3f);
        // Begins at 1.35 of the half passage, which leaves the opening and its frame free. For s =
        // -1 the outer end is the smaller number, hence min and max below.
        const float inner = s * half * 1.35f, outer = s * x;  // a stone foot on both sides of the passage
        mesh.box({std::min(inner, outer), 0, -z - 0.1f}, {std::max(inner, outer), 0.45f, z + 0.1f}, palette::stone);
    }
    // its name over the passage
    mesh.box({-nameWide, name - nameHigh, z}, {nameWide, name + nameHigh, z + 0.12f}, plain(palette::gilding));
    mesh.box({0.15f - nameWide, name - (nameHigh - 0.12f), z + 0.1f},
             {nameWide - 0.15f, name + (nameHigh - 0.12f), z + 0.15f}, plain(palette::sign));
    Mesh hall;
    addHouse(hall, above);
    mesh.add(hall, {0, height, 0});
    // Closes the passage as well; postern opens it by replacing this first patch.
    model.blocked = {rectangle(-x, -z, x, z)};
    return model;
}

enum class Corners { Dressed, Bricks };

/// Along the corners of a `rampart`, so that one sees which of two walls stands out: dressed stones, long and short in turn,
/// or a seam of darker bricks.
void addCorners(Mesh& mesh, float x, float z, float height, Corners kind) {
    const bool isDressed = kind == Corners::Dressed;
    const Skin skin = isDressed ? palette::stone : brick(Rgb(0x6f6d68));
    constexpr float kFoot = 0.42f, kStone = 0.33f;
    // Whole stones, stretched to end at the top: a tower of 3.5 / 0.84 = 4.17 has 3.75 above the
    // foot, which makes eleven stones of 0.34.
    const int count = int((height - kFoot) / kStone);
    const float high = (height - kFoot) / float(count);
    for (int i = 0; i < count; ++i) {
        // 0.06 is the lean of rampart and has to follow it, or the upper stones would sink into
        // the wall or float before it. Dressed stones measure 0.6 along one face and 0.34 along
        // the other, swapped in each course; the seam of bricks is 0.34 both ways.
        const float y = kFoot + high * float(i), lean = 0.06f * y, along = isDressed && i % 2 == 0 ? 0.6f : 0.34f,
                    back = isDressed ? 0.94f - along : along;
        for (const float side : {-1.f, 1.f})
            for (const float face : {-1.f, 1.f}) {
                const float outer = side * (x + 0.035f), inner = side * (x - along), front = face * (z - lean + 0.05f),
                            deep = face * (z - lean - back);
                mesh.box({std::min(outer, inner), y + 0.015f, std::min(front, deep)},
                         {std::max(outer, inner), y + high - 0.015f, std::max(front, deep)}, skin);
            }
    }
}

/// Square, of the same bricks as the wall beside it, with a watchman's room below a roof of tiles.
void addWatchtower(Thing& model, Vec foot, float half, float high, Corners corners = Corners::Dressed) {
    // half and high are finished measures. They are divided by the size here and the mesh is
    // shrunk by it at the end, so the bricks come out as small as posternWall's while a half width
    // of 1.6 stays 1.6. The patch is not scaled and takes half as it is.
    constexpr float size = 0.84f;  // as its wall
    const float x = half / size, top = high / size, post = 0.62f * x;
    Mesh tower, sides;
    rampart(tower, x, x, top);
    addCorners(tower, x, x, top, corners);
    for (const float s : {1.f, -1.f}) battlements(sides, -x, x, s * (x - 0.14f), top, 0.28f);
    tower.add(sides);
    tower.add(sides, {}, pi / 2);
    storey(tower, 4, post * std::sqrt(2.f), top, top + 1.35f, false);
    // The eaves hang down to top + 1.25, so the room's upper edge at 1.35 lies behind them. The
    // knob starts 0.08 below the peak and covers the hole of radius 0.05.
    pointedRoof(tower, 4, 0.05f, (x + 0.3f) * std::sqrt(2.f), top + 2.2f, 0.95f, 0.28f, palette::slate);
    Mesh knob;
    finial(knob, 0, 0.5f, palette::gilding);
    tower.add(knob, {0, top + 2.12f, 0});
    model.mesh.add(tower, foot, 0, size);
    model.blocked.push_back(rectangle(foot.x - half, foot.z - half, foot.x + half, foot.z + half));
}

}  // namespace

Thing cityGate() {
    return gateway({6,
                    2.4f,
                    4.6f,
                    1.5f,
                    1.7f,
                    3.95f,
                    0.4f,
                    1.3f,
                    {.length = 8.6f,
                     .depth = 3.4f,
                     .wall = 1.9f,
                     .base = 0.15f,
                     .rise = 1.9f,
                     .eaves = 0.9f,
                     .bays = 5,
                     .tiles = palette::greenGlaze,
                     .wood = palette::lacquer,
                     .plaster = palette::redWall,
                     .hall = true}});
}

// Variants 0 to 2 have a watchtower on each side; 3 and 4 go without and take the first two signs
// again. A tower's inner edge is at 4.3 - 0.8 = 3.5, so it overlaps the block, which ends at 3.6.
Thing postern(int variant) {
    static const std::u32string signs[] = {U"咸 阳", U"雄 关", U"雁 门"};
    Thing model = gateway({3.6f,
                           1.3f,
                           2.75f,
                           1.15f,
                           0.95f,
                           2.51f,
                           0.37f,
                           1.05f,
                           {.length = 5.2f,
                            .depth = 2,
                            .wall = 0.72f,
                            .base = 0.1f,
                            .rise = 0.78f,
                            .eaves = 0.6f,
                            .bays = 3,
                            .wood = palette::lacquer,
                            .plaster = palette::redWall,
                            .hall = true}});
    carvedSlab(model.mesh, {-0.9f, 2.21f, 1.4f}, {0.9f, 2.81f, 1.48f}, signs[variant % 3], plain(palette::sign),
               plain(palette::gilding, 0.7f));
    // towers stand where its stones meet those of the wall, or `cornerTower` does
    for (const float s : {-1.f, 1.f})
        if (variant < 3) addWatchtower(model, {s * 4.3f, 0, 0.6f}, 0.8f, 2.95f);
    // This variant can be walked through: the block's patch shrinks to the part left of the
    // passage and a new one covers the right. The numbers repeat 3.6, 1.3 and 1.15 from above and
    // must change with them.
    if (variant == 2) {  // nobody has shut it
        model.blocked[0] = rectangle(-3.6f, -1.3f, -1.15f, 1.3f);
        model.blocked.push_back(rectangle(1.15f, -1.3f, 3.6f, 1.3f));
    }
    return model;
}

Thing cornerTower() {
    Thing model;
    addWatchtower(model, {0, 0, 0}, 1.6f, 3.5f, Corners::Bricks);
    return model;
}

Thing posternEnd() {
    Thing model;
    addWatchtower(model, {0, 0, 0}, 1.05f, 3.4f);
    return model;
}

Thing posternTower() {
    Thing model;
    addWatchtower(model, {0, 0, 0}, 1.6f, 3.5f);
    return model;
}

Thing posternWall() {
    Thing model;
    // Only the mesh is taken from cityWall, so the patch is worked out afresh, without the 0.03 of
    // overlap.
    constexpr float size = 0.84f, x = wallLength / 2 * size, z = 1.25f * size;
    model.mesh.add(cityWall().mesh, {}, 0, size);
    model.blocked = {rectangle(-x, -z, x, z)};
    return model;
}

Thing parapet() {
    Thing model;
    constexpr float x = 1.5f, z = 0.3f, high = 0.5f;
    const size_t first = model.mesh.triangles.size();
    model.mesh.box({-x, 0, -z}, {x, high, z}, bricks);
    // Slanted between x and z, so that one direction serves the long faces and the ends alike.
    model.mesh.project(first, {1, 0, 0.6f}, {0, -1, 0});
    battlements(model.mesh, -x, x, 0, high, 0.46f);
    model.blocked = {rectangle(-x, -z, x, z)};
    return model;
}

Thing buriedWall(int variant) {
    // it leans, and goes down into the ground at one end; a breach in its middle
    const float lean = variant ? -0.2f : 0.16f, c = std::cos(lean), s = std::sin(lean);
    constexpr float half = 2.7f, thick = 0.5f, top = 1.15f;
    Thing model;
    // The shape is a function that is below zero inside the wall: max keeps what parts have in
    // common, min joins them, and a term above zero in the breach or under the ground cuts that
    // away. The box must hold all of it; once tilted, the farthest teeth reach about 3.0 sideways
    // and 2.3 up.
    Mesh wall = moulded(
        {-3.2f, -0.05f, -0.9f}, {3.2f, 2.9f, 0.9f}, 0.05f,
        [&](Vec p) {
            const float x = p.x * c + p.y * s, y = p.y * c - p.x * s,
                        tooth = 0.59f * std::abs(x / 0.95f - std::round(x / 0.95f));
            // The breach is an oval around a point 0.5 above the top. It goes down by 0.75 / 0.8 =
            // 0.94 to about 0.71, so it notches the wall and does not split it.
            const float worn = 0.14f * (roughness(x * 2.2f + 9, y * 2.2f + p.z, 83 + variant, 3) - 0.5f),
                        body = std::max({std::abs(x) - half, y - top, std::abs(p.z) - thick}),
                        ledge = std::max({std::abs(x) - half, std::abs(y - top) - 0.09f, std::abs(p.z) - thick - 0.1f}),
                        teeth = std::max({std::abs(x) - half, y - top - 0.62f, top - y - 0.1f, tooth - 0.17f,
                                          std::abs(p.z - 0.28f) - 0.2f}),
                        breach = 0.75f - std::hypot(x - (variant ? -0.7f : 0.9f), 0.8f * (y - top - 0.5f));
            return std::max({std::min({body, ledge, teeth}) + worn, breach + worn * 2, -p.y});
        },
        brick(Rgb(0xb08a5c)));
    wall.project(0, {1, 0, 0.5f}, {0, -1, 0.25f});
    model.mesh.add(wall);
    // the wind has heaped sand against both sides, most where it is lowest
    const float low = variant ? 1.f : -1.f;
    for (const float side : {1.f, -1.f})
        model.mesh.sheet(
            36, 14,
            [&](float u, float t) {
                const float x = (u - 0.5f) * 6.6f * side, end = std::sin(pi * u),
                            reach = (0.5f + 1.9f * (0.6f + 0.4f * std::sin(x * 1.3f + side)) * end),
                            high = end * (0.62f + 0.24f * std::sin(x * 0.9f + 2 * side) - 0.09f * low * x);
                // Starts at 0.3, inside the wall's half thickness of 0.5, so the upper edge is
                // hidden. The outer rim ends 0.015 above the floor, as two surfaces at one height
                // would flicker.
                return Vec{x, 0.015f + std::max(0.f, high) * std::pow(1 - t, 1.6f) * (1 + 0.5f * t),
                           side * (0.3f + reach * t)};
            },
            sandDrifts);
    model.blocked = {rectangle(-2.9f, -0.8f, 2.9f, 0.9f)};
    return sized(model, 1.3f);
}

Thing sandDrift(int variant) {
    Thing model;
    model.mesh.sheet(  // a slow rise up to a crest that bends with the wind, a steep lee behind it
        40, 30,
        [&](float u, float t) {
            const float x = 2 * u - 1, crest = 0.62f + 0.1f * std::sin(5 * u + float(variant) * 2), end = 1 - x * x;
            const float up = t < crest ? smooth(0, 1, t / crest) : std::pow((1 - t) / (1 - crest), 1.3f);
            // At both tips end is 0, which takes away the height and the depth, and the last term
            // draws them back to -0.9 while the middle of the front lies at 1.5: a crescent.
            return Vec{2.9f * x + 0.5f * t, 0.015f + 0.95f * std::pow(end, 1.4f) * up,
                       (1.5f - 2.9f * t) * std::sqrt(end) - 0.9f * x * x};
        },
        sandDrifts);
    model.blocked = {rectangle(-1.9f, -1.2f, 2.1f, 1)};
    return model;
}

Thing beacon() {
    Thing model;
    Mesh& mesh = model.mesh;
    const Skin brick_ = brick(Rgb(0x9a7a58)), rim = ashlar(Rgb(0xb0a48c)), beam = timber(Rgb(0x6b4a30));
    constexpr float foot = 1.75f, top = 1.35f, high = 2.55f;
    addPlinth(mesh, 1, 2.7f, Rgb(0x9a9284));
    const size_t first = mesh.triangles.size();
    const auto corner = [](float x, float z, float y) {
        // The width would reach top only at 2.81. The walls stop at 2.55 with a half width of
        // 1.39, under a rim of 1.49.
        const float half = std::lerp(foot, top, (y - 0.26f) / high);
        return Vec{x * half, y, z * half};
    };
    for (const auto& [ax, az, bx, bz] :
         {std::array{-1.f, 1.f, 1.f, 1.f}, {1, 1, 1, -1}, {1, -1, -1, -1}, {-1, -1, -1, 1}})
        mesh.quad(corner(ax, az, high), corner(bx, bz, high), corner(bx, bz, 0.26f), corner(ax, az, 0.26f), brick_);
    mesh.project(first, {1, 0, 0.6f}, {0, -1, 0});
    constexpr float out = top + 0.14f;
    mesh.box({-out, high, -out}, {out, high + 0.22f, out}, rim);
    for (int i = 0; i < 4; ++i) {  // battlements
        const float a = -out + 0.76f * float(i), b = a + 0.7f;
        for (const float z : {-out, out - 0.24f})
            mesh.box({a + 0.06f, high + 0.2f, z}, {b - 0.08f, high + 0.56f, z + 0.24f}, rim);
        for (const float x : {-out, out - 0.24f})
            mesh.box({x, high + 0.2f, a + 0.06f}, {x + 0.24f, high + 0.56f, b - 0.08f}, rim);
    }
    Random dice(12);
    for (int i = 0; i < 16; ++i) {  // logs that burn, more of them at its foot
        // Half a turn is enough, as a log reaches both ways from its middle.
        const float a = dice(0, pi), y = high + 0.35f + 0.05f * float(i % 5);
        const Vec way{0.85f * std::cos(a), 0.12f, 0.85f * std::sin(a)}, at{dice(-0.2f, 0.2f), y, dice(-0.2f, 0.2f)};
        mesh.tube({at - way, at + way}, {0.11f}, i % 3 ? plain(Rgb(0x2b211c)) : plain(Rgb(0xe8561a), 0.9f), 7);
    }
    fire(mesh, {0, high + 0.45f, 0.5f}, 1.05f, 2.1f);
    for (const float s : {-1.f, 1.f}) {
        for (int i = 0; i < 5; ++i)
            mesh.tube({{s * 2.15f - 0.3f, 0.4f + 0.2f * float(i / 2), 0.5f + 0.24f * float(i % 2)},
                       {s * 2.15f + 0.3f, 0.4f + 0.2f * float(i / 2), 0.5f + 0.24f * float(i % 2)}},
                      {0.12f}, beam, 8);
        mesh.tube({{s * 0.28f, 0.2f, foot + 0.42f}, {s * 0.28f, high + 0.5f, top + 0.14f}}, {0.05f}, beam, 7);
    }
    for (int i = 0; i < 9; ++i) {  // a ladder leans before it
        // Follows the rails drawn above, so both have to move together; the half step keeps rungs
        // off their ends.
        const float t = (float(i) + 0.5f) / 9, y = std::lerp(0.2f, high + 0.4f, t),
                    z = std::lerp(foot + 0.42f, top + 0.16f, t);
        mesh.tube({{-0.28f, y, z}, {0.28f, y, z}}, {0.035f}, beam, 6);
    }
    model.blocked = {rectangle(-2.5f, -1.9f, 2.5f, 2.1f)};
    // sized moves the places below but keeps the reaches. The third flame gives no light: its
    // colour makes smoke rise.
    model.flames = {{{0, high + 0.9f, 0.9f}, 9, {1.2f, 1, 0.9f}, true},
                    {{0, 0.6f, 3}, 6, {0.9f, 0.8f, 0.7f}},
                    {{0, high + 1, 0.6f}, 0.5f, smoke}};
    return sized(model, 0.7f);
}

Thing pagoda(int storeys, Rgb tiles) {
    Thing model;
    Mesh& mesh = model.mesh;
    constexpr int sides = 8;
    mesh.lathe({}, {{3.1f, 0}, {3.1f, 0.35f}, {2.9f, 0.4f}, {2.9f, 0.7f}, {0, 0.7f}}, palette::stone, sides);
    float y = 0.7f, radius = 2.1f;
    for (int i = 0; i < storeys; ++i) {
        const float height = i ? 1.15f : 1.7f, next = radius * 0.87f;
        storey(mesh, sides, radius, y, y + height, false);
        const bool last = i + 1 == storeys;
        const float drop = last ? 1.5f : 0.62f;
        // The inner edge is as wide as the next storey, so the roof meets its walls; the last roof
        // closes almost to a point.
        pointedRoof(mesh, sides, last ? 0.05f : next, radius + 0.75f, y + height + drop + 0.05f, drop, 0.3f, tiles);
        // The next storey starts 0.53 up, while this roof's inner edge is at 0.67, so no slit
        // shows. After the last one y lies 0.05 under the tip, where the finial covers the hole.
        y += height + (last ? drop : drop * 0.85f), radius = next;
    }
    finial(mesh, y, 1.3f, Rgb(0xd0a848));
    model.blocked = {circle(0, 0, 3.2f)};
    return model;
}

Thing pavilion(int sides, Rgb tiles) {
    Thing model;
    Mesh& mesh = model.mesh;
    mesh.lathe({}, {{2.5f, 0}, {2.5f, 0.2f}, {2.3f, 0.22f}, {2.3f, 0.4f}, {0, 0.4f}}, palette::stone, sides);
    storey(mesh, sides, 1.9f, 0.4f, 2.7f, true);
    pointedRoof(mesh, sides, 0.05f, 2.75f, 4.5f, 1.75f, 0.5f, tiles);
    finial(mesh, 4.45f, 0.75f, Rgb(0xc94a32));
    mesh.lathe({0, 0.4f, 0}, {{0.16f, 0}, {0.16f, 0.55f}, {0.55f, 0.6f}, {0.55f, 0.7f}, {0, 0.7f}}, palette::stone, 10);
    // The whole floor is closed, also behind the gap in the railing.
    model.blocked = {circle(0, 0, 2.5f)};
    return model;
}

}  // namespace art
