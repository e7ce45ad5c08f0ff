#pragma once
#include "gamecore/common/BossBaseView.h"

class MultiLabel;

/// During three against three: how many of each side stand, and how long it goes on.
class CSThreeVsThreeInfoView : public BossBaseView {
public:
    CSThreeVsThreeInfoView();
    void onEnter() override;

private:
    void refresh() override;
    MultiLabel* heads_;
};
