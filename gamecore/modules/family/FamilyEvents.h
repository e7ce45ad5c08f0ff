#pragma once
#include <cstdint>

#include "gamecore/manager/Event.h"

/// The door to guilds: the own one at the tab `index`, or the list of all for who has none.
struct FamilyWindow : OpenClose {
    enum Extra { Any, List, My } extra = Any;
};

namespace EventType {
inline constexpr Event<FamilyWindow> OPEN_CLOSE_FAMILY_VIEW{"OPEN_CLOSE_FAMILY_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILY_SHOP_VIEW{"OPEN_CLOSE_FAMILY_SHOP_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILY_DECREE_VIEW{"OPEN_CLOSE_FAMILY_DECREE_VIEW"};  // tokens
inline constexpr Event<int64_t> REQUEST_FAMILY_APPLY{"REQUEST_FAMILY_APPLY"};                      // to that guild
inline constexpr Event<OpenClose> OPEN_CLOSE_HONGBAO_PLAY_VIEW{
    "OPEN_CLOSE_HONGBAO_PLAY_VIEW"};                                  // whoever finds a guild on the server's first day
inline constexpr Event<> REQUEST_FAMILY_SELF{"REQUEST_FAMILY_SELF"};  // what the own guild is like now: FamilyModel
}  // namespace EventType
