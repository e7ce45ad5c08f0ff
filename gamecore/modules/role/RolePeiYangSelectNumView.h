#pragma once
#include <functional>

#include "gamecore/ui/BasePanel.h"

/// How many runs of soul training are made at once; later grades of rebirth allow more.
class RolePeiYangSelectNumView : public BasePanel {
public:
    RolePeiYangSelectNumView(int current, std::function<void(int count)> choose);
};
