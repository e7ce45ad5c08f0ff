#pragma once
#include <cstdint>
#include <vector>

#include "gamecore/manager/Event.h"

/// The fifteen days come with the same messages as the first seven.
namespace EventType {
inline constexpr Event<std::vector<int32_t>> TOTAL_LOGIN_INFO_RETURN{"TOTAL_LOGIN_INFO_RETURN"};  // by day
inline constexpr Event<> TOTAL_LOGIN_REWARD_RETURN{"TOTAL_LOGIN_REWARD_RETURN"};
}  // namespace EventType
