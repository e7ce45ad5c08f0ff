#pragma once
#include "art/figures/Light.h"
#include "art/mesh/Model.h"

namespace art {

/// What makes a rhinoceros a beast of the underworld: rock that has cooled over embers.
class LavaRhino {
public:
    LavaRhino(Colour rock, Colour ember);
    /// Its hide: stones, and the cracks between them that glow the more, the warmer it is there, from 0 to 1.
    Colour hideAt(Vec at, float warm) const;
    /// y up, z ahead, 1 from the nape to the muzzle, with both horns.
    const Still& head() const { return head_; }
    /// A blade of its crest, thick at the root, bent back, with edges that glow.
    Still blade(Vec root, Vec way, float length) const;

private:
    Colour faceAt(Vec p) const;
    Still makeHead() const;

    Colour rock_, ember_;
    Coat blade_;
    Still head_;
};

}  // namespace art
