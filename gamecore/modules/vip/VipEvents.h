#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_VIP_VIEW{"OPEN_CLOSE_VIP_VIEW"};  // index: a VIP level
inline constexpr Event<OpenClose> OPEN_CLOSE_VIP_TEQUAN_VIEW{"OPEN_CLOSE_VIP_TEQUAN_VIEW"};
inline constexpr Event<OpenClose> OPEN_SUPER_VIP_VIEW{"OPEN_SUPER_VIP_VIEW"};
inline constexpr Event<> REQUEST_SUPER_VIP_INFO{"REQUEST_SUPER_VIP_INFO"};
/// VipModel::total_charge and the role's level are told anew.
inline constexpr Event<> GET_SUPER_VIP_INFO{"GET_SUPER_VIP_INFO"};
}  // namespace EventType
