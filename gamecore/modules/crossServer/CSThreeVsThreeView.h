#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/p_cross_member.h"

class Label;
class TeamCard;
class UITabBar;

/// Where one gets ready for three against three: alone, or with a team of one's own.
class CSThreeVsThreeView : public BasePanel {
public:
    CSThreeVsThreeView();
    void onEnter() override;
    void onCloseClickedHandler() override;

private:
    enum Mode { Team = 1, Alone };
    bool mayChoose(int mode) const;
    void refresh() override;
    void addButtons();
    void start() const;
    void tapped(size_t slot, Vec2 at) const;
    void tick();
    UITabBar* modes_;
    TeamCard* cards_[3];
    UIButton *create_, *list_, *leave_, *start_, *cancel_;
    Label *facts_, *clock_;
};
