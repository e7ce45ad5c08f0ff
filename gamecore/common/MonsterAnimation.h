#pragma once
#include "engine/node/Node.h"

class AnimationView;

namespace ui {
/// A monster that stands there, its feet at `at`: in boss windows.
AnimationView* creatMonsterAnimation(int monsterId, Node* parent, Vec2 at);
}  // namespace ui
