#pragma once
#include "engine/base/Geometry.h"

struct p_buff;

/// What a buff does and how long it lasts, beside its icon. One at a time; a touch outside closes it.
void showBuffTip(const p_buff& buff, Vec2 screenPoint);
/// "buffIcon/…": empty for a buff that the table lacks or hides.
#include <string>
std::string buffPicture(int buffId);
