#pragma once
#include "art/common/Vec.h"
#include "art/maps/render/Rgb.h"

namespace art {

/// A spot on a surface; the skin may bend its normal.
struct Spot3 {
    Vec at, normal, along, across;  // along: where u grows, across: where v grows
    float u = 0, v = 0;
    Rgb glow;  // beyond the skin's own
};

enum class Pattern {
    Plain,
    Plaster,
    Timber,
    Planks,
    Brick,
    Ashlar,
    Rock,
    Tiles,
    Lattice,
    Door,
    Leaves,
    Bark,
    Thatch,
    Cloth,
    Metal,
    Crystal,
    Flame,
    Carved,
    Bronze,
    Molten,
    Ice
};

/// How a surface is coloured.
struct Skin {
    Rgb colour, second;
    Pattern pattern;
    float glow = 0;
    float leafy = 0;       // how much light comes through
    int coat = -1;         // of the mesh, in place of all this; u and v run over its texture
    int holes = 0;         // whether one sees through parts of the coat; a flame: how many tongues
    float relief = 0.45f;  // how far dirt marks its hollows, and light its edges
    bool operator==(const Skin&) const = default;

    Rgb at(Spot3& spot) const;           // bends its normal
    float heat(float u, float v) const;  // of a flame; it ends at 0
};

Skin plain(Rgb colour, float glow = 0);
Skin plaster(Rgb colour);
Skin timber(Rgb colour);  // grain along v
Skin planks(Rgb colour);  // boards along v
Skin brick(Rgb colour);
Skin ashlar(Rgb colour);  // large cut stones
Skin rock(Rgb colour, Rgb moss);
Skin roofTiles(Rgb colour);  // rows of round tiles running down along v
Skin lattice(Rgb wood, Rgb paper, float glow = 0);
Skin door(Rgb colour, Rgb studs);
Skin leaves(Rgb dark, Rgb light);
Skin bark(Rgb colour);
Skin thatch(Rgb colour);
Skin cloth(Rgb colour, Rgb stripes);
Skin wrapped(int coat, bool holes);
Skin metal(Rgb colour, float glow = 0);  // polished: the sky and the sun mirror in it
/// Light gathers in it and along its edges; u and v run from 0 to 1 over each face.
Skin crystal(Rgb deep, Rgb bright);
// For great figures, whatever their shape.
Skin carved(Rgb stone, Rgb moss);  // with grain, veins and cracks
/// Cast long ago, with rows of spirals, each so wide; it is smooth where u and v are 0.
Skin oldBronze(Rgb colour, Rgb patina);
constexpr float spiral = 0.2f;
Skin molten(Rgb crust, Rgb fire);  // it glows between black plates, less where u is 1
Skin ice(Rgb deep, Rgb bright);    // one sees into it
/// Burns on a face that looks to the viewer; v runs from 0 at its foot to 1, u from any whole number to the next, which
/// chooses its shape.
Skin flame(Rgb rim, Rgb body, int tongues);

}  // namespace art
