#pragma once
#include <string>

#include "gamecore/manager/Event.h"

struct ServerEntry;

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_LOGIN_VIEW{"OPEN_CLOSE_LOGIN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CREATE_ROLE_VIEW{"OPEN_CLOSE_CREATE_ROLE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_LOGIN_LODING_VIEW{"OPEN_CLOSE_LOGIN_LODING_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SELECT_SERVER_VIEW{"OPEN_CLOSE_SELECT_SERVER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_NOTICE_VIEW{"OPEN_CLOSE_NOTICE_VIEW"};
inline constexpr Event<std::string> ROLE_NAME_RECEIVED{"ROLE_NAME_RECEIVED"};
inline constexpr Event<bool> CREATE_ROLE_ANSWERED{"CREATE_ROLE_ANSWERED"};           // whether the server agreed
inline constexpr Event<ServerEntry> SELECT_SERVER_CHANGED{"SELECT_SERVER_CHANGED"};  // the player picked one
inline constexpr Event<> UPDATE_SELECT_SERVER_VIEW{"UPDATE_SELECT_SERVER_VIEW"};     // there is a new list
inline constexpr Event<OpenClose> OPEN_CLOSE_ERROR_VIEW{"OPEN_CLOSE_ERROR_VIEW"};
inline constexpr Event<std::string> ON_ERROR_MSG{"ON_ERROR_MSG"};  // for the developers' list
inline constexpr Event<> STOP_GAME{"STOP_GAME"};
/// Behind the loading screen all is there but the world: what will be shown with it can be built now.
inline constexpr Event<> GAME_LOADED{"GAME_LOADED"};
}  // namespace EventType
