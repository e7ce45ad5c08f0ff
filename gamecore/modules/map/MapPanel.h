#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Where one is and where one can go: the current map, and the world.
class MapPanel : public UITabBasePanel {
public:
    MapPanel();
    void onEnter() override;
};
