#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/ui/MultiLabel.h"
#include "proto/activityBox.h"

/// While chests fall on the city: which waves have come, and how many are left for the hero.
class ActivityBoxView : public BossBaseView {
public:
    ActivityBoxView();
    void onEnter() override;
    void onExit() override;
    void invite();  // unfolds it for whoever comes for the chests
    void updateView(const m_activity_box_info_toc& info);

private:
    void tick();
    void showRest(int64_t seconds);
    static constexpr int kWaves = 3;
    bool wasOpen_ = false;  // before the player chose
    int64_t next_ = 0;      // wave, in server seconds; 0: none, or it was asked for
    MultiLabel *waves_[kWaves], *countdown_, *left_, *mine_;
};
