#pragma once
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"
#include "art/sheets/studio/Studio.h"

namespace art {

/// One of those whom a player can be (studio/Heroes) stands in the studio, where light goes from one thing to the next.
class Posed {
public:
    /// `turn` is that of the whole body to the viewer's right.
    Posed(const Outfit& outfit, const Pose& pose, float turn);

    const Bones& bones() const { return bones_; }
    /// Where a place beside the body comes to lie before the camera.
    studio::Place before(const studio::Place& place) const;
    /// Of the head, with the axes of its measure.
    studio::Place head() const;
    /// The middle of the head lies at `x`, `y` of the picture; one unit of the model is so many pixels long.
    studio::Shot aimed(studio::Shot shot, float pixels, float x, float y) const;
    /// Body, clothes and head, as they stand before the camera of that shot.
    studio::Body seenBy(const studio::Shot& shot) const;

private:
    Outfit outfit_;
    Pose pose_;
    Bones bones_;
    float turn_;
};

}  // namespace art
