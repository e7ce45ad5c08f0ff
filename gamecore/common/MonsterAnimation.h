#pragma once
#include "engine/node/Node.h"

class AnimationView;

namespace ui {
/// A monster that stands there, its feet at `at`: in boss windows. With `room`, it fills that above them,
/// however small or huge it is on maps.
AnimationView* creatMonsterAnimation(int monsterId, Node* parent, Vec2 at, Size room = {});
}  // namespace ui
