#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The forge: strengthening, sublimation, making things, the seal bead, gems, grading up.
class ForgeBaseView : public UITabBasePanel {
public:
    enum Tab { Strengthening = 1, Sublimation, Casting, SealBead, Gems, TiPin };
    explicit ForgeBaseView(const OpenClose& what);
    void showIndex(int) override {}  // whoever works at a tab is not torn away from it
    void onEnter() override;
    void updateData(bool isUp);  // a piece was graded up or restored
};
