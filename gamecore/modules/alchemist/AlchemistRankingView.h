#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;

/// The masters among the alchemists, and where the hero stands.
class AlchemistRankingView : public BaseLayer {
public:
    explicit AlchemistRankingView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    Node* table_;
    Label *chief_, *place_, *achievement_;
};
