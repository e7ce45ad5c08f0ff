#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<> ANDROID_SDK_LOGIN_RESULT{"ANDROID_SDK_LOGIN_RESULT"};  // the player may choose a server
}  // namespace EventType
