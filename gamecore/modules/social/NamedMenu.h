#pragma once
#include "engine/base/Geometry.h"

struct Somebody;

/// What one can do with somebody who is only known by his name and number: talk, look, befriend, write.
void showNamedMenu(const Somebody& who, Vec2 screenPoint);
