/*
 * Sets up whole buildings from the parts of House.h. Those of two floors are built as two houses:
 * the lower with `skirt`, so that it gets just a rim of roof, the upper in a mesh of its own,
 * since addHouse starts at y 0, and then lifted on top. Their blocked rectangles are written out
 * by hand and have to follow whatever sizes change here; townHouse leaves that to house().
 */
#include "art/maps/models/Landmarks.h"

#include "art/maps/models/Ceremony.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Props.h"

namespace art {

// Length follows v % 3 and colours v % 4, so twelve variants differ: 7 gives a length of 6.5,
// three bays and the tiles that aren't slate. `v` must not be negative, as it picks from the
// tables.
Thing townHouse(int v) {
    static const Rgb woods[] = {Rgb(0x5a2d1c), Rgb(0x6e3a22), Rgb(0x4b3426), Rgb(0x7a2f20)};
    static const Rgb walls[] = {Rgb(0xd8d0bc), Rgb(0xcfc3a6), Rgb(0xc9bfae), Rgb(0xd9cbb0)};
    return house({.length = 5.6f + 0.9f * float(v % 3),
                  .depth = 4.4f,
                  .bays = v % 3 ? 3 : 2 + v % 2,
                  .tiles = v % 4 == 3 ? Rgb(0x6b635c) : palette::slate,
                  .wood = woods[v % 4],
                  .plaster = walls[v % 4]});
}

Thing inn(int v) {
    Thing model;
    const Rgb wood(0x8a2b1d), wall(0xd6c39c);
    addHouse(model.mesh, {.length = 7.4f,
                          .depth = 5.4f,
                          .wall = 2.2f,
                          .base = 0.3f,
                          .rise = 0.75f,
                          .eaves = 0.85f,
                          .bays = 4,
                          .wood = wood,
                          .plaster = wall,
                          .hall = true,
                          .skirt = true});
    Mesh upper;
    addHouse(upper, {.length = 6.2f,
                     .depth = 4.2f,
                     .wall = 1.6f,
                     .base = 0.1f,
                     .rise = 1.7f,
                     .eaves = 0.9f,
                     .bays = 4,
                     .tiles = v % 2 ? palette::greenGlaze : palette::slate,
                     .wood = wood,
                     .plaster = wall,
                     .hall = true});
    // The lower roof's inner edge lies at 0.3 + 2.2 + 0.2 + 0.75 = 3.45, so a floor set at 3.1
    // starts below it and the two overlap.
    model.mesh.add(upper, {0, 3.1f, -0.1f});
    for (const float x : {-3.2f, -1.1f, 1.1f, 3.2f}) paperLamp(model.mesh, {x, 2.35f, 3.3f}, 0.25f, paper(0));
    model.blocked = {rectangle(-4, -3, 4, 3.1f)};
    model.flames = {{{0, 1.9f, 3.6f}, 5, {0.9f, 0.6f, 0.45f}}};
    return model;
}

Thing greatHall(Rgb tiles) {
    Thing model;
    const Skin stone = ashlar(Rgb(0xc2bba9));
    Mesh& mesh = model.mesh;
    mesh.box({-9.5f, 0, -5.5f}, {9.5f, 0.9f, 5.5f}, stone);
    mesh.box({-8.6f, 0.9f, -4.8f}, {8.6f, 1.5f, 4.7f}, stone);
    // Eight blocks that all start at the ground and at z 4.6, each lower and longer than the one
    // before: tops from 1.5 to 0.17, fronts from 5.1 to 7.2, where the second blocked rectangle
    // ends too.
    for (int i = 0; i < 8; ++i)
        mesh.box({-2.2f, 0, 4.6f}, {2.2f, 1.5f - 0.19f * float(i), 5.1f + 0.3f * float(i)}, plain(Rgb(0xb5ae9c)));
    for (const float side : {-1.f, 1.f}) {
        mesh.add(railing(6.9f).mesh, {side * 5.9f, 0.9f, 5.3f});
        mesh.add(railing(10.4f).mesh, {side * 9.3f, 0.9f, 0}, 1.5708f);
    }
    addHouse(mesh, {.length = 14,
                    .depth = 7.4f,
                    .wall = 4.4f,
                    .base = 1.6f,
                    .rise = 0.9f,
                    .eaves = 1.2f,
                    .bays = 7,
                    .tiles = tiles,
                    .wood = palette::lacquer,
                    .plaster = palette::redWall,
                    .hall = true,
                    .skirt = true});
    Mesh upper;
    addHouse(upper, {.length = 12,
                     .depth = 5.4f,
                     .wall = 1.5f,
                     .base = 0.1f,
                     .rise = 2.9f,
                     .eaves = 1.3f,
                     .bays = 7,
                     .tiles = tiles,
                     .wood = palette::lacquer,
                     .plaster = palette::redWall,
                     .hall = true});
    // Again below the inner edge of the lower roof, 1.6 + 4.4 + 0.2 + 0.9 = 7.1.
    mesh.add(upper, {0, 6.4f, 0});
    model.blocked = {rectangle(-9.6f, -5.6f, 9.6f, 5.6f), rectangle(-2.3f, 5, 2.3f, 7.2f)};
    return model;
}

}  // namespace art
