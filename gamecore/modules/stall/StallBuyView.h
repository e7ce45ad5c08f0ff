#pragma once
#include "gamecore/modules/stall/StallGoodsView.h"
#include "proto/p_stall_goods.h"

/// How many one gets of an offer, and what they cost: all of them or none.
class StallBuyView : public StallGoodsView {
public:
    explicit StallBuyView(const p_stall_goods& offer);
};
