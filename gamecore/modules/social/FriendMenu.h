#pragma once
#include "engine/base/Geometry.h"
#include "proto/p_friend.h"

/// What can be done with somebody, by the list in which he stands.
namespace FriendMenu {
void show(int type, const p_friend& who, Vec2 screenPoint);
}
