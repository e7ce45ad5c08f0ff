#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// Of what giants are kneaded (Moulded.h). Their belly lies at y 0.3, their shoulders at 2.4; all are alike on both sides
// but for their arms.
float giantsTrunk(Vec p);
float giantsArm(Vec p, Vec elbow, Vec wrist, Vec fist);
float giantsHead(Vec p);
/// One of them on his feet, which stand at y -2.5.
struct GiantsArm {
    Vec elbow, wrist, fist;
};
Mesh standingGiant(const GiantsArm& left, const GiantsArm& right, const Skin& skin);
void addLoincloth(Mesh& mesh, const Skin& belt, const Skin& cloth);
/// Eyes and a throat that burn; horns with rings, fangs.
void addGiantsFace(Mesh& mesh, const Skin& horn, const Skin& fang);

/// On his back: bones like fingers, skin between them. `side` is -1 or 1.
void addGiantsWing(Mesh& mesh, float side, const Skin& bone, const Skin& skin);
Thing boundDemon();  // of stone, with bat's wings, in chains on his plinth
Thing mazeGiant();   // of old bronze, leaning on his axe

}  // namespace art
