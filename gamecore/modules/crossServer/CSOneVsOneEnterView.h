#pragma once
#include "gamecore/ui/BaseLayer.h"

/// The tournament's page: the best of the last one and the way in, or its last rounds and rewards in their place.
class CSOneVsOneEnterView : public BaseLayer {
public:
    explicit CSOneVsOneEnterView(Size room);
    void onEnter() override;
    void showEnterView();
    void showRankView(bool rewards);

private:
    void refresh() override;
    void addPodium();
    Node *content_ = nullptr, *podium_ = nullptr;
    bool isEntry_ = true;
};
