#pragma once
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/ui/BaseLayer.h"

class Label;
class ProgressBar;

/// The way back from death: on the spot, or safely at home, which happens by itself in the end.
class BossRebornView : public BaseLayer {
public:
    BossRebornView();
    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const Touch&) override { return true; }

private:
    void waitForTheFall();
    void addChoices();
    void choose(BossModel::Reborn how);
    void tick();

    int left_, whole_;
    Label* count_;
    ProgressBar* bar_;
    Ref<> question_;  // whether he pays; speaks of this death
};
