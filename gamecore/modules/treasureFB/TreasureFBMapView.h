#pragma once
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Where the treasure of a map lies, and how to get there; whoever stands on it digs.
class TreasureFBMapView : public BasePanel {
public:
    explicit TreasureFBMapView(const ItemWindow& map);

private:
    /// The window and the bag make room for the way.
    void leave();
};
