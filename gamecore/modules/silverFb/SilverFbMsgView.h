#pragma once
#include "gamecore/common/BossBaseView.h"

/// Beside the field of crystals: how pure they are, what that earns, and the buttons that take it. The end of time
/// takes it, too.
class SilverFbMsgView : public BossBaseView {
public:
    SilverFbMsgView();
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void tick();
    void claim(int times);

    class MultiLabel* crystals_[5] = {};
    Label *total_, *reward_;
    class UIButton* fetchBtn_;
    Ref<> question_;
    bool runs_ = false;    // the clock was seen running
    bool isOver_ = false;  // and then at its end
};
