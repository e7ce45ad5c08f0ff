#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "art/common/Vec.h"
#include "art/mesh/Texture.h"

namespace art {

/// What a part of a model is wrapped in.
struct Coat {
    std::shared_ptr<const Texture> colour;
    std::shared_ptr<const Texture> shade;  // baked shade on the second coordinates (its green); may be missing
    enum class Alpha { None, Dye, Holes } alpha = Alpha::None;  // what the colour's alpha means
    bool yields = false;                                        // never hides whoever rides it
    bool burns = false;                                         // it is no surface, but fire
    Vec dye{0.55f, 0.05f, 0.04f};                               // red, green, blue where alpha is Dye and low
    Vec stain;                                                  // another colour for the same pattern of light and dark
    float stained = 0, glow = 0;                                // how much of it; how much light it gives by itself
    float evened = 0;                                           // how much the stained pattern fades
    std::optional<Vec> pale;  // what the stain turns into where the second coordinates go from 0 to 1

    /// The surface's own colour (0 to 1, as on a screen) and whether there is any.
    Texture::Texel at(float u, float v, float u2, float v2, float level) const;
};

/// A model caught in one moment: triangles with their coats. y is up, z ahead, x to its left, as with every model here.
struct Still {
    struct Corner {
        Vec at, normal;
        float u = 0, v = 0, u2 = 0, v2 = 0;
    };
    struct Face {
        std::array<uint32_t, 3> corners;
        uint32_t coat;
    };
    std::vector<Corner> corners;
    std::vector<Face> faces;
    std::vector<Coat> coats;

    void add(const Still& other);
};

/// The same beast with four times the triangles, bulging as its normals tell: no corners along back and neck.
Still rounded(const Still& rough);

/// A model of the art packages that can move. Sizes are the package's own: a person of 0ad is about 4 high.
class Model {
public:
    virtual ~Model() = default;
    /// Motions are "idle", "walk", "run", "attack", "death" and whatever else the model brings.
    virtual bool moves(const std::string& motion) const = 0;
    /// `moment` runs from 0 to 1 through the motion; without such a motion the model stands as it was made.
    virtual Still at(const std::string& motion, float moment) const = 0;
    virtual float seconds(const std::string& motion) const = 0;

    /// `name` is "fauna/tiger" (an actor of 0ad), or "magic/daemon" (a unit of megaglest). `packages` is the folder
    /// that art/fetch fills. Words may choose variants by name, put things on ("saddle=props/horse/cav_rein_leather"
    /// puts it at that point) or replace a motion ("attack=quadraped/feline_attack_02"), "skin=skeletal/x.png" the
    /// texture, "dye=RRGGBB" the cloth. Throws std::runtime_error when something is missing.
    static std::shared_ptr<const Model> load(const std::string& packages, const std::string& name,
                                             const std::vector<std::string>& words = {});
};

}  // namespace art
