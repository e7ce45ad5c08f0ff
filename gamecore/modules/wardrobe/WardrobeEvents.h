#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_WARDROBE_VIEW{"OPEN_CLOSE_WARDROBE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_WARDROBE_PREVIEW_VIEW{"OPEN_CLOSE_WARDROBE_PREVIEW_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_WARDROBESPLIT_VIEW{"OPEN_CLOSE_WARDROBESPLIT_VIEW"};
inline constexpr Event<> WARDROBESPLIT_UPDATE{"WARDROBESPLIT_UPDATE"};  // stones have become experience
}  // namespace EventType
