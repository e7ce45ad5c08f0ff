/*
 * Remembers which activities run and picks the one that the button beside the head is to show. Two
 * records stand side by side: actlist_list tells by id whether an activity runs, and notices_
 * holds the ids that may be shown. start and stop change notices_ but not the map, so their caller
 * has to keep the map in step.
 */
#include "gamecore/modules/activity/ActivityState.h"

#include <algorithm>

#include "gameconfig/activity.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/modules/role/RoleModel.h"

bool ActivityState::isActivityOpenedById(int id) const {
    const auto it = actlist_list.find(id);
    return it != actlist_list.end() && it->second;
}
// An id without an entry has not ended, it has never run; only an entry that says false counts.
bool ActivityState::hasEnded(int id) const { return actlist_list.contains(id) && !isActivityOpenedById(id); }

bool ActivityState::isActivityIsOpen(int npcId) const {
    return std::any_of(actlist_list.begin(), actlist_list.end(), [npcId](const auto& entry) {
        const auto* row = gameconfig::activity[entry.first];
        return entry.second && row && row->npcId == npcId;
    });
}

void ActivityState::start(const activityRow& row) {
    constexpr int kTold[] = {1, 3, 4};
    if (std::find(std::begin(kTold), std::end(kTold), row.actType) == std::end(kTold)) return;
    // A repeated start keeps the id at its first place, so the list stays in order of beginning
    // and without doubles.
    if (std::find(notices_.begin(), notices_.end(), row.id) == notices_.end()) notices_.push_back(row.id);
}
void ActivityState::stop(int id) {
    std::erase(notices_, id);
    // The next run of the same activity may then speak its bubble again.
    guided.erase(id);
}
void ActivityState::clear() {
    // asked and guided stay as they are, so a list that is built anew does not repeat old
    // questions.
    notices_.clear();
    actlist_list.clear();
    hasActivityBox = false;
}
void ActivityState::forget() {
    asked.clear();
    guided.clear();
}

const activityRow* ActivityState::getActNoticeShow() const {
    const activityRow* best = nullptr;
    for (const int id : notices_) {
        const auto* row = gameconfig::activity[id];
        // With equal priority the one that began first stays, because only a higher one replaces
        // it. The level is read at each call.
        if (row && row->level <= myRole().attr.level && (!best || row->priority > best->priority)) best = row;
    }
    return best;
}

std::string GameUtil::getAcitityTimeByNpcType(int npcId, int perLine) {
    std::string text;
    int count = 0;
    for (const auto* row : gameconfig::activitytable3) {
        if (row->npcId != npcId) continue;
        // With two to a line, the second entry (1 % 2 = 1) follows after spaces and the third (2 %
        // 2 = 0) on a new line. perLine must not be 0.
        if (count) text += count % perLine ? "     " : "\n";
        text += Schedule::text(row->startTime, row->endTime);
        ++count;
    }
    return text;
}
