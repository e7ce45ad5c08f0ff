#pragma once
#include <cstdint>
#include <vector>

#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/ui/BasePanel.h"

/// A box out of which the player takes one of several rewards.
class BoxSelectUseView : public BasePanel {
public:
    explicit BoxSelectUseView(int64_t boxId);
    void choose(int index);

private:
    void take();
    int64_t boxId_;
    std::vector<GameUtil::GiftGoods> choices_;
    class TableView* list_ = nullptr;
    class NumberSelect* amount_ = nullptr;
};
