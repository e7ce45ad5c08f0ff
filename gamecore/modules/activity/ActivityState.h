#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Scope.h"
#include "gamecore/ui/BaseModel.h"

struct activityRow;

/// Which timed activities run. The server says so; after a lost line it says it anew.
class ActivityState : public BaseModel<ActivityState> {
public:
    bool isActivityOpenedById(int id) const;
    bool isActivityIsOpen(int npcId) const;  // any of this townsman's
    bool hasEnded(int id) const;             // it ran since the login

    void start(const activityRow& row);
    void stop(int id);
    void clear();
    void forget();                     // another role was not asked yet
    std::map<int, bool> actlist_list;  // whether it runs; none: not since the login

    /// The most important one that concerns the player, or nothing.
    const activityRow* getActNoticeShow() const;
    std::set<int> guided;  // whose bubble the player has seen

    bool hasActivityBox = false;   // chests fall, and he may take part
    bool comesForBox = false;      // he said yes to that, and is on his way
    std::map<int, int64_t> asked;  // when he was last asked to go there
    Scope noticeSoon, boxSoon;
    bool isFirstList = true;  // of today's counts since the client started

private:
    std::vector<int> notices_;  // of the kinds that the button beside the head tells, as they began
};

namespace GameUtil {
/// "9:00-9:20     15:00-15:20": all times of a townsman's activities.
std::string getAcitityTimeByNpcType(int npcId, int perLine = 2);
}  // namespace GameUtil
