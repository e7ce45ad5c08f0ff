#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The own team, teams and players around, and the guild's teams against demons.
class TeamView : public UITabBasePanel {
public:
    enum Which { MYTEAM = 1, NEARBYTEAM, NEARBY_PLAYER, FAMILY_TEAM };
    explicit TeamView(const OpenClose& asked);
    static std::vector<UITabBasePanel::Tab> tabs(std::function<void(int tab)> choose);
};
