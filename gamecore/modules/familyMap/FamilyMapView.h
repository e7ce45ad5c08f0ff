#pragma once
#include "gamecore/ui/BasePanel.h"

/// What the keeper of the guilds' land says of it, and the way there.
class FamilyMapView : public BasePanel {
public:
    FamilyMapView();
};
