#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

struct missionVO;

/// The main quest that introduces the ten-star errands, in their look: what it asks, what it brings, and one button.
class MissionAcceptView : public BasePanel {
public:
    MissionAcceptView();

private:
    void addGoal(const missionVO& mission);
    void addRewards(const missionVO& mission);
    void addButton(const missionVO& mission);
    void accepMission();
    Layout layout_;
};
