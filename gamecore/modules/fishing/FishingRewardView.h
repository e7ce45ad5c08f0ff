#pragma once
#include "gamecore/manager/PanelManager.h"

/// What hung at the hook. It is looked at until it is confirmed.
class FishingRewardView : public StackedWindow {
public:
    struct Catch {
        enum Kind { Fish, Rich, Won, Lost } kind = Fish;
        int gift = 0, times = 1;
    };
    explicit FishingRewardView(const Catch& what);
    void onCloseClickedHandler() override { PanelManager::popView(this); }
};
