#pragma once
#include "gamecore/ui/UITabBasePanel.h"

class Label;

/// What a hero has achieved, and the medals for it.
class AchievementView : public UITabBasePanel {
public:
    enum Tab { Hero = 1, Medal };
    explicit AchievementView(const OpenClose& how);
    void onEnter() override;
    void showIndex(int asked) override;

private:
    /// "Now the medal", and once there was one: "close it".
    void showGuide();
    void refresh() override;
    Label* score_;
    bool isGuided_ = false;
};
