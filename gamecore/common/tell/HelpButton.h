#pragma once
#include "gamecore/ui/UIButton.h"

namespace ui {
/// "?": explains a feature with name and text of its row in `gameDesc`.
///     layout.add(this, ui::newHelpButton(70), "helpBtn");
Owned<UIButton> newHelpButton(int gameDescRow);
}  // namespace ui
