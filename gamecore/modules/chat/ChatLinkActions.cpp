// What the chat adds to the links of announcements.
#include <algorithm>

#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/scene/MapTravel.h"

// Handlers for the link types that navigate in ChatLinks.cpp passes to Links::open. Their values
// are the numbers that follow the type in the link, and there may be none.
MODULE(chatLinks) {
    static constexpr int kForge = 4, kLastPage = 4, kMeetNpc = 69, kWalkToNpc = 86;
    Links::provide(Links::Chat, kForge, [](const Links::Values& page) {
        // No page opens index 1; page 0 gives 1 as well, 2 gives 3, and 9 is held at 4 and gives
        // 5.
        const int index = page.empty() ? 1 : std::min(int(page[0]), kLastPage) + 1;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = index});
    });
    Links::provide(Links::Chat, kMeetNpc, [](const Links::Values& npc) {
        if (!npc.empty()) GameUtil::flyToNpcAndOpen(int(npc[0]));
    });
    Links::provide(Links::Chat, kWalkToNpc, [](const Links::Values& npc) {
        if (!npc.empty()) GameUtil::findNpcAndOpen(int(npc[0]));
    });
}
