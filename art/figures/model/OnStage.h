#pragma once
#include <string>
#include <vector>

#include "art/figures/Light.h"
#include "art/figures/model/Portrait.h"

namespace art {

/// A model as windows show it: from the height of its eyes, by lamplight, with a soft shadow right under it.
class OnStage {
public:
    /// Wherever a model begins, and whatever it does there: its body comes to stand over the foot point, its feet
    /// around it. `toward` turns it to the viewer; `moments` are those between which it moves.
    OnStage(const std::vector<const Portrait*>& moments, float toward);

    Cel body(const Portrait& now, double pixels) const;
    Cel shadow(const Portrait& now, double pixels) const;
    /// What it stands on: "wave", "cloud", "snow", "fire" or "thunder", and mist where nothing else is told.
    static Cel place(const std::string& kind, Colour colour, float moment, double pixels);

private:
    Cel moved(Cel cel, double pixels) const;

    float toward_;
    Vec middle_;  // in the picture, y down
};

}  // namespace art
