#pragma once
#include "gamecore/common/tell/TalkLayer.h"

/// What a townsperson says who has nothing else for the player.
class NpcTalkView : public TalkLayer {
public:
    static constexpr int kBounty = 85100777;  // has errands for a certain number of times a day
    explicit NpcTalkView(int npcId);
    void onCloseClickedHandler() override;

private:
    int npcId_;
};
