#pragma once
#include "gamecore/ui/BaseLayer.h"

struct worldMapListRow;

/// The places one can travel to, each with its picture: a tap walks there, the button carries there at once.
class WorldMapView : public BaseLayer {
public:
    explicit WorldMapView(Size room);

private:
    Owned<Node> createPlace(const worldMapListRow& place, Size size);
};
