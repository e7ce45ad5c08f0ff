#pragma once
#include <string>

#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Hero.h"

namespace art {

/// A companion at one moment, while she is dressed.
struct Beauty {
    const Outfit& o;
    const Pose& pose;
    bool rests, travels;        // what she does; else she fights
    Vec other{-0.4f, 1, 0.1f};  // where what her left hand holds points
    Sculpture body = Sculpture(o.close),
              behind = Sculpture(o.close);  // behind: below her head, where that is painted by hand
    const Bones b = Bones(pose, true);

    Colour gold() const { return o.colour("trim", o.metal); }
    Colour gem() const { return o.colour("gem", o.metal); }
    Colour silk() const { return o.colour("silk", o.under); }
};

// Clothes over her robe
/// A skirt that begins over her breast, as at a court that loves dancing.
void wearHighSkirt(Beauty& w, Colour cloth, Colour stripes);
/// A short one over the long one, in petals.
void wearPetals(Beauty& w, Colour cloth, Colour edge, float length, int petals);
/// Tied over her belt, with a jewel.
void wearSash(Beauty& w, Colour cloth);
/// An embroidered strip that hangs down before her.
void wearPanel(Beauty& w, Colour cloth, Colour edge);
/// Long feathers of a kite that spread behind her.
void wearFeathers(Beauty& w, Colour down, Colour tip);
/// It trails behind her on the floor.
void wearTrain(Beauty& w, Colour cloth, Colour edge, float wide);
/// Broad sleeves that hang from both wrists.
void wearWideSleeves(Beauty& w, Colour cloth, Colour edge, float length);
void wearVeil(Beauty& w, Colour gauze);

// What she holds, and what surrounds her
void holdBasket(Beauty& w);
void holdFans(Beauty& w);
void swingSilk(Beauty& w);
void playZither(Beauty& w);
void holdSwords(Beauty& w);
void standBeforeMoon(Beauty& w);
/// A queen's crown, as wide as her shoulders.
void wearPhoenixCrown(Beauty& w);
void standInWater(Beauty& w);

/// Her hair as one sees it from afar, and what she wears in it; `who` is the name of her portrait.
void dressHair(Beauty& w, const std::string& who);

}  // namespace art
