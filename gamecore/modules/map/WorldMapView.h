#pragma once
#include "gamecore/ui/BaseLayer.h"

struct worldMapListRow;

/// The known world: a tap on a place walks there, its button in the list carries there at once.
class WorldMapView : public BaseLayer {
public:
    explicit WorldMapView(Size room);

private:
    void addSite(const worldMapListRow& place, int number);
    Owned<Node> createRow(const worldMapListRow& place);
};
