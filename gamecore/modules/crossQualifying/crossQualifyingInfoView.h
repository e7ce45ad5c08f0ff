#pragma once
#include "gamecore/ui/BaseLayer.h"

/// The player's own season: how strong he is, what he has won, and his last fights.
class crossQualifyingInfoView : public BaseLayer {
public:
    explicit crossQualifyingInfoView(float height);
    void onEnter() override;

private:
    void refresh() override;
    Node* content_ = nullptr;
};
