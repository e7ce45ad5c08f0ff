/*
 * Builds houses and their roofs out of boxes, posts and bent sheets, centred on the upright axis
 * and standing on y 0. addHouse sets the base, walls, bays, posts and beams first and then chooses
 * one of three roofs: a rim for another floor, a hall's roof, or a plain one with gables. All
 * three end in addRoof, which addHallRoof calls twice. The slope curve sag is shared by the tiles
 * and by the boards and plaster that close the gables, so they keep meeting when it changes.
 */
#include "art/maps/models/House.h"

#include <cmath>

namespace art {
namespace {

// The factors differ by 1, so t 1 gives 1 and a roof's drop stays its true height; halfway it has
// sunk by 0.58.
float sag(float t) { return 1.32f * t - 0.32f * t * t; }  // steep at the ridge, flat at the eaves
// `s` runs from -1 to 1 along an edge, `t` from the top to the eaves. At the eaves and s 0.5 this
// gives 0.03 of the lift, while swept already gives 0.18 of the sweep.
float corner(float s, float t) { return std::pow(std::abs(s), 5.f) * t * t; }
float swept(float s, float t) { return std::pow(std::abs(s), 2.5f) * t * t; }

}  // namespace

void addRoof(Mesh& mesh, const Roof& r) {
    // Compared exactly: a caller that wants gables has to assign the same value to both, as
    // addHouse and addHallRoof do. Gables get no sweep and no end slopes.
    const bool gable = r.innerX == r.outerX;
    const float sweep = gable ? 0 : r.sweep;
    const auto front = [&](float side) {
        return [&r, side, sweep](float u, float t) {
            const float s = (u * 2 - 1) * side, out = sweep * swept(s, t);
            return Vec{s * (std::lerp(r.innerX, r.outerX, t) + out), r.top - r.drop * sag(t) + r.lift * corner(s, t),
                       side * (std::lerp(r.innerZ, r.outerZ, t) + out)};
        };
    };
    // Where s and w are 1 or -1, both kinds of slope give the same points for each t, so their
    // edges close.
    const auto end = [&](float side) {
        return [&r, side, sweep](float u, float t) {
            const float w = (1 - u * 2) * side, out = sweep * swept(w, t);
            return Vec{side * (std::lerp(r.innerX, r.outerX, t) + out), r.top - r.drop * sag(t) + r.lift * corner(w, t),
                       w * (std::lerp(r.innerZ, r.outerZ, t) + out)};
        };
    };
    const Skin tiles = roofTiles(r.tiles), edge = plain(r.ridge * 0.8f), ridge = plain(r.ridge);
    const auto add = [&](const auto& at) {
        mesh.sheet(20, 10, at, tiles);
        mesh.sheet(
            20, 1,
            [&](float u, float t) {
                return at(u, 1) + Vec{0, -0.13f * t, 0};
            },
            edge);
    };
    for (const float side : {1.f, -1.f}) {
        add(front(side));
        if (!gable) add(end(side));
        // tiled beams over every fold
        for (const float u : {0.f, 1.f}) {
            // The front and back slopes hold all four folds between them, so the end slopes need
            // no beams; on a gable these are the sloping edges.
            std::vector<Vec> points;
            for (int i = 0; i <= 8; ++i) points.push_back(front(side)(u, float(i) / 8) + Vec{0, 0.06f, 0});
            mesh.tube(points, {0.09f}, ridge, 6);
        }
    }
    if (r.innerZ > 0) return;
    std::vector<Vec> points;
    for (int i = -6; i <= 6; ++i) {
        const float s = float(i) / 6;
        // The eighth power keeps the ridge level until near its ends: 0.001 higher at half way,
        // 0.22 at the tip.
        points.push_back({s * (r.innerX + 0.05f), r.top + 0.12f + 0.22f * std::pow(std::abs(s), 8.f), 0});
    }
    mesh.tube(points, {0.14f}, ridge, 8);
    for (const float s : {1.f, -1.f})  // curled ends
        mesh.tube({{s * r.innerX, r.top + 0.1f, 0},
                   {s * (r.innerX + 0.12f), r.top + 0.42f, 0},
                   {s * (r.innerX - 0.1f), r.top + 0.6f, 0}},
                  {0.16f, 0.12f, 0.05f}, ridge, 6);
}

void addHallRoof(Mesh& mesh, const Roof& r) {
    Roof upper = r, lower = r;
    upper.innerX = upper.outerX = r.innerX;
    upper.outerZ = lower.innerZ = r.outerZ * 0.5f;
    upper.drop = r.drop * 0.62f, upper.lift = 0;
    // The two drops add up to the one asked for, and the lower roof begins at the upper one's
    // eaves. Of a drop of 2.9 the upper takes 1.798, the lower 1.102.
    lower.top = r.top - upper.drop, lower.drop = r.drop - upper.drop;
    addRoof(mesh, lower);
    addRoof(mesh, upper);
    for (const float s : {1.f, -1.f})  // painted boards close the gables
        mesh.sheet(
            6, 1,
            [&](float u, float t) {
                const float w = (u * 2 - 1) * s, x = s * (r.innerX - 0.22f);
                const float y = upper.top - upper.drop * sag(std::abs(w));
                return Vec{x, std::lerp(y, lower.top - 0.05f, t), w * upper.outerZ};
            },
            plain(Rgb(0x8c2f22)));
}

void addHouse(Mesh& mesh, const House& h) {
    const float x = h.length / 2, z = h.depth / 2, top = h.base + h.wall;
    const Skin wood = timber(h.wood), wall = plaster(h.plaster), stone = ashlar(Rgb(0xa39c8c));
    const float porch = h.hall ? 0.9f : 0;  // pillars stand before the wall
    const float face = z - porch;
    mesh.box({-x - 0.35f, 0, -z - 0.35f}, {x + 0.35f, h.base, z + 0.35f}, stone);
    mesh.box({-x, h.base, -z}, {x, top, face}, wall);

    const float bay = h.length / float(h.bays);
    const auto front = [&](float left, float low, float right, float high, float out, const Skin& skin) {
        mesh.box({left, low, face}, {right, high, face + out}, skin);
    };
    for (int i = 0; i < h.bays; ++i) {
        const float left = -x + bay * float(i) + 0.14f, right = left + bay - 0.28f, high = top - 0.35f;
        // An odd count has its door in the middle bay, at i 1 of 3. A hall opens each bay but the
        // first and last; an even count without a hall gets windows alone.
        const bool middle = i * 2 + 1 == h.bays || (h.hall && i > 0 && i + 1 < h.bays);
        if (middle) {
            front(left, h.base, right, high, 0.03f,
                  h.hall ? lattice(h.wood, h.paper * 0.9f) : door(h.wood, h.wood * 1.5f));
            front((left + right) / 2 - 0.02f, h.base, (left + right) / 2 + 0.02f, high, 0.05f, plain(h.wood * 0.4f));
        } else {
            front(left, h.base + 0.75f, right, high, 0.03f, lattice(h.wood, h.paper));
            front(left - 0.05f, h.base + 0.68f, right + 0.05f, h.base + 0.78f, 0.08f, wood);
        }
    }
    for (int i = 0; i <= h.bays; ++i) {
        const float at = -x + bay * float(i);
        mesh.pillar({at, h.base, z - (porch ? 0.1f : 0)}, h.wall, porch ? 0.16f : 0.12f, wood);
        if (porch) front(at - 0.1f, h.base, at + 0.1f, top, 0.08f, wood);
    }
    // beams and brackets below the eaves
    const Skin beam = h.hall ? plain(palette::beam) : wood;
    mesh.box({-x - 0.15f, top - 0.3f, z - 0.18f}, {x + 0.15f, top, z + 0.1f}, beam);
    for (const float s : {1.f, -1.f}) {
        mesh.box({s * x - 0.1f, top - 0.3f, -z}, {s * x + 0.1f, top, z}, beam);
        for (const float w : {-1.f, -0.33f, 0.33f, 1.f})
            mesh.box({s * x - 0.09f, h.base, w * (z - 0.05f) - 0.1f}, {s * x + 0.09f, top, w * (z - 0.05f) + 0.1f},
                     wood);
    }
    if (h.hall) {
        // The extra 0.01 saves the last bracket from rounding when the length is a multiple of
        // 0.5.
        for (float at = -x; at <= x + 0.01f; at += 0.5f) {
            mesh.box({at - 0.13f, top, z - 0.1f}, {at + 0.13f, top + 0.22f, z + 0.3f}, plain(Rgb(0xc08a35)));
            mesh.box({at - 0.13f, top - 0.22f, z}, {at + 0.13f, top - 0.08f, z + 0.12f}, plain(palette::gilding));
        }
    }
    Roof roof{.outerX = x + h.eaves, .outerZ = z + h.eaves, .tiles = h.tiles, .ridge = h.tiles * 0.75f};
    // The eaves lie 0.2 above the wall whatever the rise: the default house has its wall's top at
    // 2.35, eaves at 2.55 and ridge at 4.25.
    roof.drop = h.rise, roof.top = top + 0.2f + h.rise;
    if (h.skirt) {
        roof.innerX = x - 0.7f, roof.innerZ = z - 0.7f;
        return addRoof(mesh, roof);
    }
    roof.innerX = h.hall ? x - 0.5f : roof.outerX;
    if (h.hall) return addHallRoof(mesh, roof);
    roof.lift = 0.12f;
    addRoof(mesh, roof);
    // plaster up to the ridge
    for (const float s : {1.f, -1.f})
        mesh.sheet(
            8, 1,
            [&](float u, float t) {
                // `w * z / roof.outerZ` turns a place on the wall into one on the slope, as the
                // slope runs on past the wall to the eaves.
                const float w = (u * 2 - 1) * s, y = roof.top - 0.05f - roof.drop * sag(std::abs(w) * z / roof.outerZ);
                return Vec{s * x, std::lerp(y, top - 0.1f, t), w * z};
            },
            wall);
}

Thing house(const House& h) {
    Thing model;
    addHouse(model.mesh, h);
    // The same 0.35 as the stone base in addHouse.
    model.blocked = {rectangle(-h.length / 2 - 0.35f, -h.depth / 2 - 0.35f, h.length / 2 + 0.35f, h.depth / 2 + 0.35f)};
    return model;
}

}  // namespace art
