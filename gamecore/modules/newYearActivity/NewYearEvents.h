#pragma once
#include "gamecore/manager/Event.h"

/// How many wish coins are offered at most.
struct OpenWish : OpenClose {
    int num = 1;
};
namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW{
    "OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW"};  // index: a kind of page
inline constexpr Event<OpenWish> OPEN_CLOSE_USE_XUYUAN_ITEM_VIEW{"OPEN_CLOSE_USE_XUYUAN_ITEM_VIEW"};
}  // namespace EventType
