#pragma once
#include "gamecore/manager/Event.h"

struct AchievementChange {
    int classify_id = 0;  // 0: the whole list came
};
namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_ACHIEVEMENT_VIEW{
    "OPEN_CLOSE_ACHIEVEMENT_VIEW"};  // 1 heroic deeds, 2 medals
inline constexpr Event<AchievementChange> ACHIEVEMENT_INFO_CHANGED{"ACHIEVEMENT_INFO_CHANGED"};
}  // namespace EventType
