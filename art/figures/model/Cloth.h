#pragma once
#include <functional>

#include "art/figures/model/Sculpture.h"

namespace art {

/// What our own people's things are made of. Patterns and plates stand out from their ground where one sees them from near.

inline Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }
inline constexpr Colour brass{0.98f, 0.74f, 0.30f};

Surface plain(Colour colour, float gloss = 0, float shine = 0);
/// Folds that grow deeper along the cloth; no two are alike.
std::function<float(float u, float v)> pleats(float count, float depth, float from = 0);
/// Small medallions woven into the cloth, in rows.
bool woven(float u, float v, float columns, float rows);
/// The endless key pattern along a hem; `v` runs from 0 to 1 across it.
bool fret(float u, float v, float count);
/// Clouds that roll up at both ends, in rows.
float clouds(float u, float v, float columns, float rows);
/// Rows of small plates laced over each other.
Surface scales(Colour metal, Colour lace, float rows, float columns);
/// Long plates of lacquer or iron side by side, sewn together with a lace that shows.
Surface lamellae(Colour plate, Colour lace, float rows, float columns);
/// The same for eyes that are near: each plate lies for itself over the one below. `at` gives the surface, u along a row
/// and v down, which looks away from `inside`.
void layPlates(Sculpture& s, const std::function<Vec(float u, float v)>& at, Vec inside, int rows, int columns,
               Colour plate, Colour lace);
/// Rows of feathers, dark at their tips.
Surface feathers(Colour down, Colour tip, float rows, float columns);
/// Forged and gilded: a groove follows the edge of a blade, soot stays in it, and what is touched is worn bright.
Surface chased(Colour metal);
/// A blade that is more spirit than steel: its edges and ridge give light, what lies between is dark and clear.
Surface ethereal(Colour light);
/// Metal with a rolled edge of another one: `edge` of its length at the end.
Surface rimmed(Colour metal, Colour rim, float edge = 0.14f);

}  // namespace art
