#pragma once
#include "gamecore/manager/Event.h"

/// A townsperson and the quest he gives or takes back.
struct MissionDialog : OpenClose {
    int npcId = 0;
    int missionId = 0;
};

namespace EventType {
inline constexpr Event<MissionDialog> OPEN_CLOSE_MISSION_VIEW{"OPEN_CLOSE_MISSION_VIEW"};
inline constexpr Event<bool> MISSION_LIST_UPDATE{"MISSION_LIST_UPDATE"};  // true: the whole list is new
inline constexpr Event<int> AUTO_DO_MISSION{"AUTO_DO_MISSION"};           // the player sets out for this quest
}  // namespace EventType
