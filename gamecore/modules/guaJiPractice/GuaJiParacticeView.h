#pragma once
#include "gamecore/manager/PanelManager.h"

class Label;
class MultiLabel;
class Liquid;

/// Floats over the running game while one rests in the city: the time that is left of today, and an orb that fills with
/// experience. It grows out of the screen's corner, can be dragged aside, and shrinks back into the corner.
class GuaJiParacticeView : public StackedWindow {
public:
    GuaJiParacticeView();
    void onEnter() override;
    void onCloseClickedHandler() override;
    void showIndex(int) override {}
    void onTouchMoved(const Touch& touch) override;

private:
    void refresh() override;
    void tick();
    void setPerKeDu(float ratio);
    void guaJiAddAni(int64_t gain);
    void expMan();

    MultiLabel *time_, *exp_;
    Liquid* orb_;
    int64_t shown_ = 0;
    bool isFullTold_ = false, isMoving_ = true, isLeaving_ = false;  // by itself
};
