#pragma once
#include "gamecore/common/tell/TalkLayer.h"

struct missionVO;

/// A townsperson gives a quest, or takes it back; what it brings lies beside him. A tap accepts it or hands it in.
class MissionView : public TalkLayer {
public:
    explicit MissionView(const missionVO& mission);
    ~MissionView() override;
    void onCloseClickedHandler() override { handle_mission(); }

private:
    void handle_mission();
    void addRewards(const missionVO& mission);
    int id_;
};
