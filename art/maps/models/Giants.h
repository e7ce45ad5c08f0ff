#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// Of what giants are kneaded (Moulded.h). Their belly lies at y 0.3, their shoulders at 2.4; all are alike on both sides
// but for their arms.
float giantsTrunk(Vec p);
float giantsArm(Vec p, Vec elbow, Vec wrist, Vec fist);
float giantsHead(Vec p);
/// Eyes and a throat that burn, horns with rings, fangs.
void addGiantsFace(Mesh& mesh, const Skin& horn, const Skin& fang);

Thing boundDemon();  // of stone, with bat's wings, in chains on his plinth

}  // namespace art
