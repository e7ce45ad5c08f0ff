#pragma once
#include <map>
#include <string>
#include <vector>

#include "gamecore/ui/UITabBasePanel.h"

/// Wishes to the practice world: a line each, with its values. It closes nothing and remembers what was typed last.
/// Debug builds only.
class CmdView : public UITabBasePanel {
public:
    CmdView();
};
