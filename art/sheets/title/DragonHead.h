#pragma once
#include "art/sheets/title/Stage.h"

namespace art {

/// The head of the great dragon, kneaded at once for every point of the picture. Its own measure: x to a side, y up,
/// z toward the muzzle, which ends at 1.6.
struct DragonHead {
    Vec middle;
    float size = 1, yaw = 0, pitch = 0, roll = 0;

    Vec into(Vec way) const;  // from the scene's ways to its own
    Vec out(Vec way) const;
    Vec at(Vec place) const { return middle + out(place) * size; }
    /// A place of the lower jaw, as if the mouth were shut.
    Vec jaw(Vec place) const;
    void addTo(Stage& stage) const;
};

/// Rows of overlapping scales: the look of a place in its row. `across` runs around the body, `along` it, both by one
/// for each scale.
void addScale(Seen& seen, float across, float along, Vec around, Vec way, float strength = 1);

}  // namespace art
