#pragma once
#include "gamecore/ui/UIButton.h"

struct HudEntry;

/// What a tap on any button of the main screen does: its window, or the small one with its children.
void tapHudEntry(const HudEntry& entry, UIButton& button, bool below);
