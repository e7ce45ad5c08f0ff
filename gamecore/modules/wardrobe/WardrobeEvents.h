/*
 * Declares the events that open and close the wardrobe's windows, and one that tells of stones
 * turned into experience. The detail window has an ItemWindow with its event, which can name a tab
 * and a stone.
 */
#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagEvents.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_WARDROBE_VIEW{"OPEN_CLOSE_WARDROBE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_WARDROBE_PREVIEW_VIEW{"OPEN_CLOSE_WARDROBE_PREVIEW_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_WARDROBESPLIT_VIEW{"OPEN_CLOSE_WARDROBESPLIT_VIEW"};
inline constexpr Event<> WARDROBESPLIT_UPDATE{"WARDROBESPLIT_UPDATE"};  // stones have become experience
inline constexpr Event<ItemWindow> OPEN_CLOSE_WARDROBEDETAIL_VIEW{"OPEN_CLOSE_WARDROBEDETAIL_VIEW"};
}  // namespace EventType
