#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_DAYSPECIAL_VIEW{"OPEN_CLOSE_DAYSPECIAL_VIEW"};
}

/// The daily specials are complete, but not on sale yet: nobody starts them with the game. MODULE(daySpecial) would.
namespace DaySpecialController {
void init();
void requestDaySpecialItem(int shopId);
void buyAll(int shopId);
}  // namespace DaySpecialController
