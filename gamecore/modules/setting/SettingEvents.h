#pragma once
#include "gamecore/manager/Event.h"

struct SkillKey {
    int sid = 0;
    int index = 0;  // hot key 1 to 6; 0: where there is room
};

namespace EventType {
inline constexpr Event<SkillKey> REQUEST_SKILL_KEY_CONFIG_SET{"REQUEST_SKILL_KEY_CONFIG_SET"};
inline constexpr Event<> REQUEST_SYSTEM_CONFIG_CHANGE{"REQUEST_SYSTEM_CONFIG_CHANGE"};  // send the edited settings
inline constexpr Event<> SYSTEM_CONFIG_CHANGE{"SYSTEM_CONFIG_CHANGE"};                  // they are in force
inline constexpr Event<OpenClose> OPEN_CLOSE_SETTING_PANEL{"OPEN_CLOSE_SETTING_PANEL"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FEEDBACK_PANEL{"OPEN_CLOSE_FEEDBACK_PANEL"};
}  // namespace EventType
