#pragma once
#include <vector>

#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// Toys and clothes of the bag take in energy; a full piece becomes the next tier's.
class ChildrenEquipUpgradeView : public BasePanel {
public:
    explicit ChildrenEquipUpgradeView(const ItemWindow& what);
    void onEnter() override;
    void celebrate();  // the server has done it

protected:
    void refresh() override;

private:
    void showPiece(const GoodsModel& piece);
    void act();

    Layout layout_;
    std::vector<GoodsModel*> pieces_;
    int64_t chosen_;  // goods id
    Node *page_, *detail_, *empty_;
    class TableView* list_;
    class Label *name_, *targetName_, *level_;
    class GoodsItem* target_;
    class GrowthStep* step_;
};
