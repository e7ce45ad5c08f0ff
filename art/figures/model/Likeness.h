#pragma once
#include <memory>
#include <string>

#include "art/common/Vec.h"
#include "art/figures/Light.h"
#include "art/mesh/Texture.h"

namespace art {

/// A photographed face (art/heroes) that lies over a sculpted one: where figures are large, painted skin looks like a
/// doll's.
class Likeness {
public:
    /// Null for faces of which there is no photograph.
    static const Likeness* of(const std::string& face);

    /// The skin at a place of a head in the measure of model/Face, as if no face were shortened.
    Colour over(Colour bare, Vec at) const;

private:
    /// Where things lie in the picture, in parts of its height: from its upper edge, then from its middle.
    struct Marks {
        const char* photograph;
        float eyes, nose, lips, chin, aside, cheeks, jaw;
        float dim = 1;  // less lifts its shadows
    };
    explicit Likeness(const Marks& marks);

    Marks marks_;
    std::shared_ptr<const Texture> picture_;
};

}  // namespace art
