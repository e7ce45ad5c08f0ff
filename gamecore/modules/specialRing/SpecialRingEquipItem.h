#pragma once
#include "gamecore/common/goods/GoodsItem.h"

class Progress;

/// A special ring in its list: grey until it is activated, under a turning shadow while it rests.
class SpecialRingEquipItem : public GoodsItem {
public:
    SpecialRingEquipItem();
    void setRing(int position);
    void onEnter() override;

private:
    void cool();

    int64_t restsUntil_ = 0;
    int wholeRest_ = 0;  // seconds
    Progress* shadow_ = nullptr;
};
