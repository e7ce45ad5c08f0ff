#pragma once
#include <string>
#include <vector>

#include "art/common/Vec.h"
#include "art/figures/Light.h"
#include "art/mesh/Texture.h"

namespace art {

struct Features;

/// A head, sculpted once by its features (model/Face): how far its surface lies from a point between the ears, and its
/// skin. `u` runs around it from the back (0.5 looks ahead), `v` from the neck to the crown. Its size is a tenth of a
/// person's: 2.4 high.
class Head {
public:
    /// Throws std::runtime_error when there is none of that name.
    /// One who `speaks` looks at the player out of the corners of his eyes; a `likeness` has a photographed face.
    enum class Kind { Plain, Speaks, Likeness };
    static const Head& named(const std::string& name, Kind kind = Kind::Plain);

    struct Way {
        float around, high;  // angles: 0 is ahead, the left side positive; above the level of the eyes
        Vec direction() const;
    };
    static Way way(float u, float v);

    float radius(float u, float v) const { return at(shape_, u, v); }
    /// Without ears, nose and chin: what hair and helmets lie on.
    float skull(float u, float v) const { return at(skull_, u, v); }
    Colour skin(float u, float v, float level) const;

private:
    Head(const Features& features, const class Likeness* likeness);
    float at(const std::vector<float>& map, float u, float v) const;

    int w_ = 0, h_ = 0;
    std::vector<float> shape_, skull_;
    std::shared_ptr<const Texture> skin_;
};

}  // namespace art
