#pragma once
#include "gamecore/common/DropDownMenu.h"

namespace ui {
/// A menu whose upper edge begins where the finger is, above all windows, and whole on the screen.
void showMenuAt(DropDownMenu::Options menu, Vec2 screenPoint);
}  // namespace ui
