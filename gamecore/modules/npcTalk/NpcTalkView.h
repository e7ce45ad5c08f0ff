#pragma once
#include "gamecore/common/TalkLayer.h"

/// What a townsperson says who has nothing else for the player.
class NpcTalkView : public TalkLayer {
public:
    explicit NpcTalkView(int npcId);
    void onCloseClickedHandler() override;
};
