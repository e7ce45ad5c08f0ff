#pragma once
#include <string_view>

#include "gamecore/manager/Event.h"

struct CoolDown {
    int sid = 0;
    int64_t totalTime = 0, hasGoTime = 0;  // milliseconds
};
namespace EventType {
inline constexpr Event<CoolDown> SKILL_CD_START{"SKILL_CD_START"};
}

/// Remembers when cool-downs end and announces every one that starts.
namespace CoolingManager {
void startCooling(int id, int64_t totalMs, int64_t alreadyElapsedMs = 0, bool isSkill = false);
/// A skill is asked for as "skill" + its id; `extraMs` extends the cool-down for this question.
bool isCoolingByName(std::string_view key, int64_t extraMs = 0);
bool isSkillCooling(int skillId);
}  // namespace CoolingManager
