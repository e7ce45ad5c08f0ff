// What the chat adds to the links of announcements.
#include "gamecore/common/Links.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/MapTravel.h"

MODULE(chatLinks) {
    constexpr int kMeetNpc = 69, kWalkToNpc = 86;
    for (const int type : {kMeetNpc, kWalkToNpc})
        Links::provide(Links::Chat, type, [](const Links::Values& npc) {
            if (!npc.empty()) GameUtil::findNpcAndOpen(npc[0]);
        });
}
