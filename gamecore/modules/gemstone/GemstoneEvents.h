/*
 * Declares the event keys for opening and closing the gemstone and realm trial windows, and one
 * without a payload that tells of a stone set.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_GEMSTONE_VIEW{"OPEN_CLOSE_GEMSTONE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_GEMSTONE_VIEW_1{"OPEN_CLOSE_GEMSTONE_VIEW_1"};  // at the recipes
inline constexpr Event<OpenClose> OPEN_CLOSE_REALM_COPY_PANEL{"OPEN_CLOSE_REALM_COPY_PANEL"};
inline constexpr Event<> GEMSTONE_INLAY_SUCC{"GEMSTONE_INLAY_SUCC"};
}  // namespace EventType
