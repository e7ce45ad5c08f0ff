#pragma once
#include <cstdint>

#include "proto/p_skin.h"

class Player;
class World;

/// What he wears, grows and rides by himself. What others see is composed of it: `composeLook`.
p_skin& ownLook(Player& player);
/// His own look, over it what hangs in his wardrobe, without what he hides.
void composeLook(Player& player);
void showLook(Player& player);  // the same, and everybody near him sees it
/// Of all heroes only this one is called so from now on; a stranger, or 0: none of them.
void crown(World& world, int title, int64_t role);
/// One of the wanderers has a fashion or two.
void dressUp(Player& wanderer, int luck);
