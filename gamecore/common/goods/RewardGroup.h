#pragma once
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseLayer.h"

/// Rewards in the middle of a room, as large as all of them can be seen at once; in rows of a list: `RewardRow`.
///     addChild(make<RewardGroup>(Size{330, 180}), middle)->setGoods(offer.rewards);
class RewardGroup : public Node {
public:
    explicit RewardGroup(Size room, float largest = 1.3f, bool isNamed = false);  // below each what it is called
    void setGoods(const GoodsList& goods);
    float getUsedHeight() const { return used_; }

private:
    float largest_, used_ = 0;
    bool isNamed_;
};
