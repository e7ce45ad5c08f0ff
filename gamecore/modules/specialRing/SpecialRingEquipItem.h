#pragma once
#include "gamecore/common/goods/GoodsItem.h"

class Progress;

/// A special ring in its list: grey until it is activated; while it rests, a band of light tells what is left.
class SpecialRingEquipItem : public GoodsItem {
public:
    SpecialRingEquipItem();
    void setRing(int position);
    void onEnter() override;

private:
    void cool();

    int64_t restsUntil_ = 0;
    int wholeRest_ = 0;                        // seconds
    Node *light_ = nullptr, *spot_ = nullptr;  // around the ring; the spot ends what is left
    Progress* rest_ = nullptr;
};
