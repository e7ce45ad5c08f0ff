/*
 * Declares the events by which the companion windows are opened and closed and a token is turned
 * into an activation, so that senders need not know the windows.
 */
#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagEvents.h"

struct CompanionSkill : OpenClose {
    int skillId = 705;
    bool isHasSkillId = false;  // the chosen companion has learned it
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_GOD_OF_WAR_VIEW{"OPEN_CLOSE_GOD_OF_WAR_VIEW"};
inline constexpr Event<CompanionSkill> OPEN_CLOSE_GOD_OF_WAR_SKILL_TIP_VIEW{"OPEN_CLOSE_GOD_OF_WAR_SKILL_TIP_VIEW"};
inline constexpr Event<ItemWindow> ACTIVATE_GOD_OF_WAR{"ACTIVATE_GOD_OF_WAR"};
}  // namespace EventType
