#pragma once
#include <vector>

#include "engine/base/Geometry.h"
#include "proto/p_goods.h"

/// Small shows that tell the player where things go.
namespace BagEffects {
/// What the bag is about to gain flies into the corner, one icon after the other.
void showGained(const std::vector<p_goods>& update);
/// Points of light leave the middle of the screen and gather at the button that a used item feeds.
void playUseGoodsViewEffect(int typeId);
void playLightPointEffect(Vec2 target, Vec2 start);  // screen points
}  // namespace BagEffects
