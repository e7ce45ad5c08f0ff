#pragma once
#include <functional>
#include <string_view>

/// How one leaves a map, and what stands beside the "leave" button there. A feature adds its maps when it starts:
///     WaysOut::add({.first = 66001, .last = 66001, .question = "…？", .leave = [] { … }});
/// Maps that nobody names are left by their kind, so that every instance has a way out.
struct WayOut {
    int first = 0, last = 0;  // maps
    std::string_view question = "你确定要离开副本么?";
    std::function<void()> leave;  // none: DungeonController::requestQuitFB
    bool hasTeam = true;          // the "team" button shows where the map's rules ask for one; false: never
    bool autoFight = true;        // false: here nobody fights by himself
    bool isPrivate = false;       // the activity buttons don't come back before he is out
};

namespace WaysOut {
void add(WayOut way);  // of two that hold a map, the later one counts
const WayOut& of(int mapId);
void leave();  // the current map, at once

// The usual ways
void toCity();
void toNpc(int npcId);  // where he stands; to the city when there is no such person
void quitCopy();        // m_copy_quit_tos
void quitCommon();      // m_common_fb_quit_tos
void quitCrossServer();
}  // namespace WaysOut
