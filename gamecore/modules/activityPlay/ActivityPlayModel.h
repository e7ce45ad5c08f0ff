#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/activityPlay.h"

struct activeTaskInfoRow;
struct activityRow;
struct everyDayFBInfoRow;

/// What is left for today: tasks with their points and rewards, activities at their times, dungeons with entries.
class ActivityPlayModel : public BaseModel<ActivityPlayModel> {
public:
    enum Tab { Activeness = 1, Timing, EveryDayFB };

    m_completion_info_toc today;  // as the server counts
    void updateActivnessData(const m_completion_info_toc& news);
    Signal<> update_activeness_data;
    void belongTo(int64_t role);  // who enters: another one has done other things

    struct Task {
        const activeTaskInfoRow* row;
        int done;
        bool isDone() const;
        bool operator==(const Task&) const = default;
    };
    std::vector<Task> getAllTaskList() const;  // what is still to do first

    bool isReached(int tier) const;  // from 1
    bool isClaimed(int tier) const;
    int getNextClaim() const;               // the lowest that can be taken, or 0
    float getTierProgress(int tier) const;  // of its part of the bar, from 0 to 1

    /// What goes on, what has its time now, what is to come, what is over.
    std::vector<const activityRow*> getTimedActivities() const;
    /// Those that can still be entered first.
    std::vector<const everyDayFBInfoRow*> getEveryDayFBInfo() const;

    int getTipNum(int tab) const;  // what the hero may take or enter now, and tasks that are left
    int isNotice() const { return getTipNum(Activeness) + getTipNum(Timing) + getTipNum(EveryDayFB); }

private:
    int64_t whose_ = 0;
};
