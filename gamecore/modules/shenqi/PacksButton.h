#pragma once
#include "gamecore/ui/UIButton.h"

namespace ui {
/// Leads from where a system grows to its discount shop (8000 + type).
Owned<UIButton> newPacksButton(int type);
/// Sparks that turn around such a gift, never over its name.
void addPacksLight(UIButton& packs);
}  // namespace ui
