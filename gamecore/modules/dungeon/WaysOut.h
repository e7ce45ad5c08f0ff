#pragma once
#include <functional>
#include <string_view>

/// How one leaves a map, and what is allowed there. A feature adds its maps when it starts:
///     WaysOut::add({.first = 66001, .last = 66001, .question = "…？", .leave = [] { … }});
/// Maps that nobody names are left by their kind, so that every instance has a way out.
struct WayOut {
    int first = 0, last = 0;  // maps
    std::string_view question = "你确定要离开副本么?";
    std::function<void()> leave;  // none: DungeonController::requestQuitFB
    bool hasTeam = true;          // the "team" button shows where the map's rules ask for one; false: never
    bool autoFight = true;        // false: here nobody fights by himself
    bool isPrivate = false;       // the activity buttons don't come back before he is out
    bool hasBag = true;           // false: nobody opens his bag or a shop there
    bool hasMedicine = true;      // false: nobody is given medicine there unless he takes it himself
    bool revives = false;         // who falls may rise where he fell, whatever the map's rules say
    bool opensBar = false;        // also on a map that all servers share the function bar opens
    std::string_view barClosed;   // why it doesn't
};

namespace WaysOut {
void add(WayOut way);  // of two that hold a map, the later one counts
const WayOut& of(int mapId);
const WayOut& here();
void leave();  // the current map, at once

// The usual ways
void toCity();
void toNpc(int npcId);  // where he stands; to the city when there is no such person
void quitCopy();        // m_copy_quit_tos
void quitCommon();      // m_common_fb_quit_tos
void quitCrossServer();
}  // namespace WaysOut
