#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagItem.h"

/// A cell whose goods a tap moves across, from the warehouse into the bag or back.
class DepotItem : public BagItem {
public:
    DepotItem(Place place, CellStore& store, const Event<int64_t>& move) : BagItem(place, store), move_(move) {}

protected:
    void isTouchEnable() override;
    void clickedHandler() override;

private:
    Event<int64_t> move_;
};
