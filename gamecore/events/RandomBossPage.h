#pragma once
#include "gamecore/events/EventPage.h"

struct random_bossRow;

/// Bosses that roam somewhere: who they are, what they drop, three ways to where they hunt, and the scroll that is there
/// to be taken.
struct RandomBoss {
    int first = 11, last = 11;  // rows of `random_boss`; of several the one that holds today
    std::string scroll = "转生神殿卷轴";
};
EventPage::Maker randomBossPage(RandomBoss which = {});

/// "是否前往？": on foot, or at once; there he speaks to somebody. `leave` runs when he sets out on foot, or has been carried there.
void askToTravel(int npcId, std::function<void()> leave);
