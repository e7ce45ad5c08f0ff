#pragma once
#include <functional>
#include <optional>

#include "engine/base/Geometry.h"
#include "proto/p_buff.h"

/// What a buff does and how long it lasts, beside its icon. One at a time; a touch outside closes it.
/// It asks for the buff again and again, and closes when that has ended.
void showBuffTip(std::function<std::optional<p_buff>()> buff, Vec2 screenPoint);
/// "buffIcon/…": empty for a buff that the table lacks or hides.
#include <string>
std::string buffPicture(int buffId);
