#include "gamecore/manager/CoolingManager.h"

#include <map>
#include <string>

#include "engine/app/Clock.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/ui/OfRole.h"

namespace {
struct Ends {
    std::map<std::string, int64_t, std::less<>> at;  // key → clock milliseconds
};
}  // namespace

void CoolingManager::startCooling(int id, int64_t total, int64_t elapsed, bool isSkill) {
    const std::string key = (isSkill ? "skill" : "") + std::to_string(id);
    ofRole<Ends>().at[key] = Clock::milliseconds() + total - elapsed;
    Dispatcher::dispatchEvent(EventType::SKILL_CD_START, CoolDown{id, total, elapsed});
}

bool CoolingManager::isCoolingByName(std::string_view key, int64_t extra) {
    auto& at = ofRole<Ends>().at;
    const auto it = at.find(key);
    if (it == at.end()) return false;
    if (Clock::milliseconds() < it->second + extra) return true;
    at.erase(it);
    return false;
}
bool CoolingManager::isSkillCooling(int skillId) { return isCoolingByName("skill" + std::to_string(skillId)); }
