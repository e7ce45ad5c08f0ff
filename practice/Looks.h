#pragma once
#include "proto/p_skin.h"

class Player;

/// What he wears, grows and rides by himself. What others see is composed of it: `composeLook`.
p_skin& ownLook(Player& player);
/// His own look, over it what hangs in his wardrobe, without what he hides.
void composeLook(Player& player);
void showLook(Player& player);  // the same, and everybody near him sees it
/// One of the wanderers has a fashion or two.
void dressUp(Player& wanderer, int luck);
