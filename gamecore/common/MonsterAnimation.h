#pragma once
#include "engine/node/Node.h"

class AnimationView;

namespace ui {
/// A monster that stands there, its feet at `at`: in boss windows. With `room`, it fills that above them,
/// however small or huge it is on maps.
AnimationView* creatMonsterAnimation(int monsterId, Node* parent, Vec2 at, Size room = {});
/// One of those who look like heroes, as companions do: painted large, her feet at her position.
Owned<Node> createMonsterHero(int monsterId, float scale = 1);
}  // namespace ui
