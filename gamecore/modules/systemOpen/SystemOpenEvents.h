#pragma once
#include "gamecore/manager/Event.h"

struct levelNotice3Row;

/// A function that has just opened.
struct SystemOpenAlert : OpenClose {
    const levelNotice3Row* row = nullptr;
};
/// A feature's own entrance in lights; a touch sends the light to its button.
struct SystemOpenShow : OpenClose {
    enum Type { RuneTower = 1, Skill, Ladder };
    int type = 0;
    int floor = 0, weight = 0;  // of the activity button that the light flies to
    int button = 0;             // or of the function bar, from 1
    int sid = 0;                // the skill
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW{"OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW"};
inline constexpr Event<SystemOpenAlert> ALERT_SYSTEM_OPEN{"ALERT_SYSTEM_OPEN"};
inline constexpr Event<SystemOpenShow> OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW{"OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW"};
}  // namespace EventType
