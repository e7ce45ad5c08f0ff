#pragma once
#include "gamecore/ui/UIButton.h"

struct HudEntry;

/// A button of the main screen with its red dot, and its glow until it was tapped once. A tap opens its window, or the
/// small one with its children.
Owned<UIButton> newHudButton(const HudEntry& entry);
void setHudNotice(UIButton& button, const HudEntry& entry);      // its red dot
void refreshHudButton(UIButton& button, const HudEntry& entry);  // and its glow
void tapHudEntry(const HudEntry& entry, UIButton& button, bool below);
