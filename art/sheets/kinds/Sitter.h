#pragma once
#include <functional>
#include <string>

#include "art/common/Picture.h"
#include "art/figures/model/Hero.h"
#include "art/sheets/paint/Painting.h"

namespace art {

/// Anybody dressed in people.txt or players.txt; nothing when the name is that of something else, or of nobody.
const Outfit* outfitOf(const std::string& name);

/// Light from behind runs along the right side.
void edge(Picture& person, float strength);

/// Somebody who sits for his picture.
class Sitter {
public:
    enum class Hands { Hang, Offer, Lay };  // palms up, or on those that somebody offers
    /// `turn` is that of his body, `look` that of his head.
    Sitter(const std::string& who, float turn, float look, Hands hands = Hands::Hang);

    /// Somebody sits with him, so far to the right.
    void join(const Sitter& other, float apart);

    bool isKnown() const { return person_.count() > 0; }
    /// The middle of his head lies at `x`, `y` of the picture.
    Picture seen(int w, int h, float pixels, float x, float y) const;

private:
    void sit(Outfit outfit, const Pose& pose, float turn);

    Sculpture person_, beard_;
    Vec head_;
    float turn_ = 0;
};

}  // namespace art
