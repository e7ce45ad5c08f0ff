#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// On the demons' ground: which one is there, which one follows, and the way to it.
class Cs_FamilyBossFbView : public ContestPanel {
public:
    Cs_FamilyBossFbView();
    void onEnter() override;

private:
    void refresh() override;
    class LblBtnLineView* now_;
    MultiLabel* next_;
};
