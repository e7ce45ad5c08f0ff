#pragma once
#include "gamecore/ui/BaseLayer.h"

class HtmlLabel;
class Label;

/// At the edge of the map while a prisoner is led away: the time that is left, where to, and what for.
class NpcEscortPrisonerInfoView : public BaseLayer {
public:
    NpcEscortPrisonerInfoView();
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void tick();
    Label* clock_;
    HtmlLabel* text_;
    Ref<> question_;  // whether he gives up
};
