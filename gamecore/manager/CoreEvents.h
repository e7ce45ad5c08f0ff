#pragma once
#include <string>

#include "gamecore/manager/Event.h"

class StackedWindow;

/// A reply that tells of no success, and why.
struct Refusal {
    int code = 0;  // 0: only the reason tells
    std::string reason;
};

/// Events of the core itself. Those of a feature stand in its own `…Events.h`.
namespace EventType {
inline constexpr Event<int> KEYBOARD_RELEASE{"KEYBOARD_RELEASE"};  // released key code: 6 Back, 23–26 arrows
inline constexpr Event<> WINDOWS_PRESS_KEY_C{"WINDOWS_PRESS_KEY_C"};
// Every window that comes onto the stack or leaves it, for the guide that leads new players.
inline constexpr Event<StackedWindow*> VIEW_PUSHED{"VIEW_PUSHED"};
inline constexpr Event<StackedWindow*> VIEW_POPPED{"VIEW_POPPED"};
inline constexpr Event<> POP_VIEW{"POP_VIEW"};
inline constexpr Event<Refusal> REQUEST_REFUSED{"REQUEST_REFUSED"};
inline constexpr Event<> GAME_NET_DISCONNECT{"GAME_NET_DISCONNECT"};
inline constexpr Event<> GET_SYSTEM_INFOR{"GET_SYSTEM_INFOR"};
inline constexpr Event<std::string> LOGIN_CONNECTED{"LOGIN_CONNECTED"};   // the account to authenticate again
inline constexpr Event<bool> SCENE_NET_CONNECTED{"SCENE_NET_CONNECTED"};  // during the game; the scene keeps it alive
inline constexpr Event<> CHANGED_MAP{"CHANGED_MAP"};
inline constexpr Event<> CHANGED_MAP_A{"CHANGED_MAP_A"};
inline constexpr Event<> MAP_ENTER{"MAP_ENTER"};
inline constexpr Event<> GAME_ENTER{"GAME_ENTER"};
}  // namespace EventType
