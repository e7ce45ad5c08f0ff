#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// On the tournament's maps: where he stands while he waits, or who fights him.
class CSOneVsOneInfoView : public ContestPanel {
public:
    CSOneVsOneInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    const bool waits_;
    MultiLabel *first_, *second_, *third_, *clock_ = nullptr, *outcome_ = nullptr;
};
