#pragma once
#include "art/figures/model/Sculpture.h"

namespace art {

/// The storm that carries a spirit who has no legs: sand or mist that hangs from his waist and stands on its point.
struct Whirl {
    Vec waist;
    float wide;  // at the waist
    float turn;  // 0 and 1 are alike
    float lag;   // how far its point stays behind
    Colour deep, pale;
    bool close;

    void addTo(Sculpture& s) const;

private:
    Vec axis(float t) const;
    float radius(float t) const;
    Vec at(float angle, float t, float share) const;
    void addCore(Sculpture& s) const;
    void addLayer(Sculpture& s, float share, float dense, float gaps, float light) const;
    void addStreams(Sculpture& s) const;
    void addGrains(Sculpture& s) const;
    void addCloud(Sculpture& s) const;
};

}  // namespace art
