#pragma once
#include "gamecore/ui/BaseLayer.h"

/// The first companion arrives: her picture over the dimmed screen for two seconds, then her badge flies to the skill
/// pad and she is called for nothing.
class SummonZhanshenView : public BaseLayer {
public:
    SummonZhanshenView();
    void onEnter() override;
    void onExit() override;

private:
    void fly();
};
