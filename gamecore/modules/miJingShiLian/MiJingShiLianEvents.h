#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW{"OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW"};  // by contest
inline constexpr Event<OpenClose> OPEN_CLOSE_MI_JING_SHI_LIAN_RANK_VIEW{"OPEN_CLOSE_MI_JING_SHI_LIAN_RANK_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SEE_MI_JING_SHI_LIAN_RANK_VIEW{
    "OPEN_CLOSE_SEE_MI_JING_SHI_LIAN_RANK_VIEW"};
}  // namespace EventType
