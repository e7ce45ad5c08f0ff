#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_stall_goods.h"

class GoodsGrid;
class Label;
class TableView;

/// What the player sells, beside what he could put up.
class StallOfMineView : public BaseLayer {
public:
    explicit StallOfMineView(Size room);
    void onEnter() override;

private:
    void refresh() override;

    Layout layout_;
    std::vector<p_stall_goods> offers_;
    TableView* list_;
    GoodsGrid* bag_;
    Label *count_, *tip_, *bagTip_;
    static constexpr int kSeen = 5;  // cards at once
    Node* free_[kSeen];
    Node* empty_;
};
