#pragma once
#include <vector>

#include "gamecore/manager/Event.h"

/// A townsperson and the quest he gives or takes back.
struct MissionDialog : OpenClose {
    int npcId = 0;
    int missionId = 0;
};
/// What a quest lent him, to be looked at.
struct JipinShow : OpenClose {
    int mission_id = 0;
};
struct JipinExpire : OpenClose {
    std::vector<int> expire_list;  // kinds of items
};

namespace EventType {
inline constexpr Event<MissionDialog> OPEN_CLOSE_MISSION_VIEW{"OPEN_CLOSE_MISSION_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_MISSION_ACCEPT_VIEW{"OPEN_CLOSE_MISSION_ACCEPT_VIEW"};
inline constexpr Event<MissionDialog> OPEN_CLOSE_MISSION_TASK_LOOP_VIEW{"OPEN_CLOSE_MISSION_TASK_LOOP_VIEW"};
inline constexpr Event<bool> MISSION_LIST_UPDATE{"MISSION_LIST_UPDATE"};  // true: the whole list is new
inline constexpr Event<int> MISSION_ROW_UPDATE{"MISSION_ROW_UPDATE"};     // only this quest got on
inline constexpr Event<int> AUTO_DO_MISSION{"AUTO_DO_MISSION"};           // the player sets out for this quest
inline constexpr Event<> M_MONSTER_TOUCH_TOC{"M_MONSTER_TOUCH_TOC"};      // he has gathered something in the city
inline constexpr Event<OpenClose> OPEN_CLOSE_PKMODE_GUIDE_PANEL{"OPEN_CLOSE_PKMODE_GUIDE_PANEL"};
inline constexpr Event<JipinShow> OPEN_CLOSE_JIPIN_SHOW_VIEW{"OPEN_CLOSE_JIPIN_SHOW_VIEW"};
inline constexpr Event<JipinExpire> OPEN_CLOSE_JIPIN_EXPIRE_VIEW{"OPEN_CLOSE_JIPIN_EXPIRE_VIEW"};
}  // namespace EventType
