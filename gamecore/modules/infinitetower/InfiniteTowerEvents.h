#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/infinitetower/TowerFloor.h"

/// The card of a suppression skill.
struct TowerSkill : OpenClose {
    int sid = 3001;
    bool open = false;           // it was gained
    TowerFloor source = {1, 1};  // where one gains it
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_INFINITE_TOWER_VIEW{"OPEN_CLOSE_INFINITE_TOWER_VIEW"};
inline constexpr Event<TowerSkill> OPEN_CLOSE_INFINITE_SKILL_VIEW{"OPEN_CLOSE_INFINITE_SKILL_VIEW"};
}  // namespace EventType
