#pragma once
#include <vector>

#include "gamecore/manager/Event.h"
#include "proto/p_goods.h"

/// What a rinse has brought.
struct RinseResult : OpenClose {
    p_goods piece;  // as it is now
};

namespace EventType {
/// index: 1 rinsing, 2 the segment, 3 specializations, 4 the ranking.
inline constexpr Event<OpenClose> OPEN_CLOSE_ALCHEMIST_VIEW{"OPEN_CLOSE_ALCHEMIST_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SPECIALOZATION_VIEW{"OPEN_CLOSE_SPECIALOZATION_VIEW"};  // index: which
inline constexpr Event<OpenClose> OPEN_CLOSE_CHEMISTRESET_VIEW{"OPEN_CLOSE_CHEMISTRESET_VIEW"};
inline constexpr Event<RinseResult> OPEN_CLOSE_CHEMISTRESULT_VIEW{"OPEN_CLOSE_CHEMISTRESULT_VIEW"};
}  // namespace EventType
