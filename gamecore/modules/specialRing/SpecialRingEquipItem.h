#pragma once
#include "gamecore/common/goods/GoodsItem.h"

class Progress;

/// A special ring in its list: grey until it is activated, shaded while it rests, with what is left as a band of light.
class SpecialRingEquipItem : public GoodsItem {
public:
    SpecialRingEquipItem();
    void setRing(int position);
    void onEnter() override;

private:
    void cool();

    int64_t restsUntil_ = 0;
    int wholeRest_ = 0;  // seconds
    Node* shade_ = nullptr;
    Progress* rest_ = nullptr;  // how much of it is left
    Node* ends_[2] = {};        // lights that soften where the band begins and ends
};
