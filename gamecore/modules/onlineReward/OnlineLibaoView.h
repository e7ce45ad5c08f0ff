#pragma once
#include "gamecore/ui/BaseLayer.h"

class HtmlLabel;
class Label;
class RewardRows;

/// How long the hero has been online today, and what that brings.
class OnlineLibaoView : public BaseLayer {
public:
    explicit OnlineLibaoView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    Label *time_, *next_;
    RewardRows* rows_;
};
