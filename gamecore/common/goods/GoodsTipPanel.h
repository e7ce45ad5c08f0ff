#pragma once
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/ui/Layout.h"

class GoodsTipText;

/// One item's card in the tooltip: head, scrolling text, foot.
class GoodsTipPanel : public Node {
public:
    static constexpr float kWidth = 385;
    struct How {
        bool worn = false;    // the piece beside the one that was asked about
        bool better = false;  // than what is worn
        bool guildDepot = false;
    };
    GoodsTipPanel(const GoodsModel& goods, How how);  // the model outlives it

private:
    void addHead(Node& head, How how);
    void addFoot(Node& foot, bool equip, How how);
    void describe(GoodsTipText& text) const;

    const GoodsModel& goods_;
    const itemVORow& row_;
    Layout layout_;
};
