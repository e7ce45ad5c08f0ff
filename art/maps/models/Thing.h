#pragma once
#include <string>
#include <vector>

#include "art/maps/render/Mesh.h"

namespace art {

/// A convex patch of ground that a thing takes up: nobody can stand there.
using Patch = std::vector<Vec>;
Patch rectangle(float left, float back, float right, float front);
Patch circle(float x, float z, float radius);

/// Seen when it is not day: it lights everything around.
struct Flame {
    Vec at;
    float reach = 4;  // tiles
    Rgb colour{1, 1, 1};
    bool isLarge = false;   // as high as a person
    bool isUnseen = false;  // it only lights: the game lets nothing burn or glimmer there
};
/// The colour of one that gives no light: a column of smoke rises there.
inline constexpr Rgb smoke{0.02f, 0.02f, 0.02f};
Flame unseen(Vec at, float reach, Rgb colour);

struct Thing {
    Mesh mesh;
    std::vector<Patch> blocked;
    std::vector<Patch> deck;  // walkable, also over water
    std::vector<Flame> flames;
};

/// A torch burns there; its light is dimmed to a share of a free fire's, or stone beside it would lose its carving.
void addTorch(Thing& thing, Vec at, float reach, float share);
/// The whole of it, larger or smaller.
Thing sized(const Thing& thing, float size);
/// The thing of that name, its front toward the viewer. A name with a slash is an actor of the art packages.
Thing makeThing(const std::string& name, int variant);
/// How many siblings it has that differ; 0 for an unknown name.
int variantsOf(const std::string& name);

}  // namespace art
