/*
 * Answers what is left to do today by joining the server's last report with config tables and the
 * state of other models. Only `today` and its owner are stored; lists, tiers and counts are worked
 * out at each call, so they follow changes elsewhere without being told. A new report and a change
 * of role both go through updateActivnessData, which emits the signal. Tiers count from 1, whereas
 * the vectors behind them start at 0.
 */
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"

#include <algorithm>
#include <tuple>

#include "gameconfig/activeTaskInfo.h"
#include "gameconfig/activeTaskRewards.h"
#include "gameconfig/activity.h"
#include "gameconfig/everyDayFBInfo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleModel.h"

static constexpr int kTimed = 1;  // their kind in the table

// A tier out of range gives nullptr. getTierProgress relies on this for tier 0, the one "before"
// the first.
static const activeTaskRewardsRow* tierOf(int tier) {
    return tier >= 1 && tier <= int(gameconfig::activeTiers.size()) ? gameconfig::activeTiers[size_t(tier) - 1]
                                                                    : nullptr;
}

// Stored before the signal, because listeners read the model when it fires.
void ActivityPlayModel::updateActivnessData(const m_completion_info_toc& news) {
    today = news;
    update_activeness_data();
}
void ActivityPlayModel::belongTo(int64_t role) {
    // exchange records the new owner and returns the old one in one step, so entering again with
    // the same role clears nothing.
    if (std::exchange(whose_, role) != role) updateActivnessData({});
}

bool ActivityPlayModel::Task::isDone() const { return done >= row->total_num; }

std::vector<ActivityPlayModel::Task> ActivityPlayModel::getAllTaskList() const {
    std::vector<Task> tasks;
    // A task id that the table does not know is dropped, so `row` is never null in the result.
    for (const auto& task : today.completions)
        if (const auto* row = gameconfig::activeTaskInfo[task.id]) tasks.push_back({row, task.progress});
    // false sorts before true: unfinished tasks come first, and the table's sort column orders
    // each half.
    std::ranges::sort(tasks, {}, [](const Task& task) { return std::pair(task.isDone(), task.row->sort); });
    return tasks;
}

bool ActivityPlayModel::isReached(int tier) const {
    const auto* row = tierOf(tier);
    return row && today.cmpl_score >= row->proceeds;
}
// A history shorter than the tier means not claimed; {1, 0, 1} marks tiers 1 and 3 as taken.
bool ActivityPlayModel::isClaimed(int tier) const {
    return tier >= 1 && tier <= int(today.fetch_history.size()) && today.fetch_history[size_t(tier) - 1];
}
int ActivityPlayModel::getNextClaim() const {
    for (int tier = 1; tier <= int(gameconfig::activeTiers.size()); ++tier)
        if (isReached(tier) && !isClaimed(tier)) return tier;
    return 0;
}
float ActivityPlayModel::getTierProgress(int tier) const {
    const auto *row = tierOf(tier), *before = tierOf(tier - 1);
    const int from = before ? before->proceeds : 0;
    // Measures only the stretch since the previous tier. With tiers at 200 and 600, a score of 400
    // gives (400 - 200) / (600 - 200) = 0.5 for the second. Points have to rise from tier to tier,
    // or the divisor is not positive.
    return row ? std::clamp(float(today.cmpl_score - from) / float(row->proceeds - from), 0.f, 1.f) : 0;
}

std::vector<const activityRow*> ActivityPlayModel::getTimedActivities() const {
    enum { Runs, HasItsTime, ToCome, Over };
    const int now = Schedule::secondOfDay();
    // What the server has opened ranks first whatever the clock says; the clock sorts the rest.
    // Running ones are ordered by required level, the others by start time, and the id settles
    // ties.
    const auto order = [now](const activityRow* row) {
        const int state = ActivityState::getInstance().isActivityOpenedById(row->id) ? Runs
                          : Schedule::holds(row->startTime, row->endTime, now)       ? HasItsTime
                          : now < row->startTime.seconds                             ? ToCome
                                                                                     : Over;
        return std::tuple(state, state == Runs ? row->level : row->startTime.seconds, row->id);
    };
    const auto& all = gameconfig::activitytable2[kTimed];
    // Sorted as a copy, so the table's own order is left alone.
    std::vector<const activityRow*> rows(all.begin(), all.end());
    std::ranges::sort(rows, {}, order);
    return rows;
}

std::vector<const everyDayFBInfoRow*> ActivityPlayModel::getEveryDayFBInfo() const {
    std::vector<const everyDayFBInfoRow*> rows;
    // On a merged server the number of days since opening no longer matters and each dungeon is
    // listed.
    for (const auto* row : gameconfig::everyDayFBInfo2)
        if (GameGlobal().isMerge.value_or(false) || row->opendays <= GameUtil::getFewDaysAfterOpenSever())
            rows.push_back(row);
    std::ranges::sort(rows, {}, [](const everyDayFBInfoRow* row) {
        return std::pair(DungeonModel::getInstance().getFBRemainNum(row->mapid) == 0, row->id);
    });
    return rows;
}

// Unfinished tasks and unclaimed tiers add up on the first tab: 600 points with nothing claimed
// give 2 for the tiers alone. An unknown tab gives 0.
int ActivityPlayModel::getTipNum(int tab) const {
    const int level = myRole().attr.level;
    if (tab == Activeness) {
        auto count = std::ranges::count_if(getAllTaskList(), [](const Task& task) { return !task.isDone(); });
        for (int tier = 1; tier <= int(gameconfig::activeTiers.size()); ++tier)
            count += isReached(tier) && !isClaimed(tier);
        return int(count);
    }
    // Counts by the server's flag alone: an activity whose hour has come but which is not opened
    // adds nothing.
    if (tab == Timing)
        return int(std::ranges::count_if(gameconfig::activitytable2[kTimed], [level](const activityRow* row) {
            return row->level <= level && ActivityState::getInstance().isActivityOpenedById(row->id);
        }));
    if (tab == EveryDayFB)
        return int(std::ranges::count_if(getEveryDayFBInfo(), [level](const everyDayFBInfoRow* row) {
            return row->lv <= level && row->jingjie <= myRole().attr.grade &&
                   DungeonModel::getInstance().getFBRemainNum(row->mapid) > 0;
        }));
    return 0;
}
