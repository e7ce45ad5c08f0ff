#pragma once
#include <string>

#include "engine/node/Node.h"

class AnimationView;

namespace ui {
/// The drawings for windows, which are larger than those of maps; the latter where there are none. A room
/// of great height shows the largest that there are.
std::string getLarge(std::string_view folder, std::string_view id, float height = 0);
/// A monster that stands there, its feet at `at`: in boss windows. With `room`, it fills that above them,
/// however small or huge it is on maps.
AnimationView* creatMonsterAnimation(int monsterId, Node* parent, Vec2 at, Size room = {});
/// One of those who look like heroes, as companions do: painted large, her feet at her position.
Owned<Node> createMonsterHero(int monsterId, float scale = 1);
}  // namespace ui
