#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// On the battlefield: how long it lasts, whose the lord's statue is by now, and the way to it.
class SiegePanel : public ContestPanel {
public:
    static constexpr int kMap = 10531;
    SiegePanel();
    void onEnter() override;

private:
    void refresh() override;
    MultiLabel *holder_, *strength_, *side_;
};
