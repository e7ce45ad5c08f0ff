#pragma once
#include "gamecore/ui/BasePanel.h"

struct ItemWindow;
struct newcomerRollRow;
class MultiLabel;

/// Places to be carried to at once, by kind. The fairy of the city does it for nothing, a stone of the bag wears down.
class TransferStoneView : public BasePanel {
public:
    explicit TransferStoneView(const ItemWindow& opened);

private:
    void refresh() override;  // the uses that are left
    void showPlaces();
    Owned<Node> createGroup(int kind, float width);
    void go(const newcomerRollRow& row);

    const bool isFromNpc_;
    MultiLabel* uses_;
};
