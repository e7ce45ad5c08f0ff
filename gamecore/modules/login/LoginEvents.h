#pragma once
#include <string>

#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_LOGIN_VIEW{"OPEN_CLOSE_LOGIN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CREATE_ROLE_VIEW{"OPEN_CLOSE_CREATE_ROLE_VIEW"};

inline constexpr Event<OpenClose> OPEN_CLOSE_SELECT_SERVER_VIEW{"OPEN_CLOSE_SELECT_SERVER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_NOTICE_VIEW{"OPEN_CLOSE_NOTICE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ERROR_VIEW{"OPEN_CLOSE_ERROR_VIEW"};
inline constexpr Event<std::string> ON_ERROR_MSG{"ON_ERROR_MSG"};
inline constexpr Event<std::string> ROLE_NAME_RECEIVED{"ROLE_NAME_RECEIVED"};
inline constexpr Event<> SELECT_SERVER_CHANGED{"SELECT_SERVER_CHANGED"};
inline constexpr Event<> UPDATE_SELECT_SERVER_VIEW{"UPDATE_SELECT_SERVER_VIEW"};
inline constexpr Event<> STOP_GAME{"STOP_GAME"};
}  // namespace EventType
