#pragma once
#include "gamecore/ui/BaseLayer.h"

/// What a hero gets who has every artifact there is.
class HunCeBonus : public BaseLayer {
public:
    explicit HunCeBonus(Size room);
};
