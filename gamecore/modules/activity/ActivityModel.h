#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/activity.h"

struct activityplayRow;

/// How often the hero took part in each activity today, and what the hall of activities lists.
class ActivityModel : public BaseModel<ActivityModel> {
public:
    enum Kind { Calendar = 1, Settings, Rewards };

    void saveActivityList(const std::vector<p_activity_count>& counts);  // in place of all before
    void updateActivityList(const p_activity_count& count);
    const p_activity_count* getActivityInfoById(int id) const;  // nothing: nobody told of it

    /// Of each activity the row of its first time, by the calendar's tab.
    static std::vector<const activityplayRow*> getCalendar(int specificType);
    static bool isRunning(const activityplayRow& row);

    /// A button of the main screen, or a window that has none.
    struct Launcher {
        std::string_view name, picture;
        std::string_view key;     // of the button whose dot it shares
        std::string_view event;   // of its window; who has none is not listed
        std::string_view detail;  // what waits there
        enum : uint8_t {
            Always,
            WithButton,
            WithTiers,
            BeforeMerge,
            WhereShared,
            WithFunds,
            WithPacket,
            UntilBound
        } listed = Always;
        int index = 0;  // what it opens there
        void open() const;
        bool isThere() const;
        bool hasNews() const;
    };
    static std::vector<const Launcher*> getLaunchers(Kind kind);

private:
    std::map<int, p_activity_count> activity_list;
};

namespace ActivityPicture {
std::string of(std::string_view actName);  // of an activity; one for all where it has none
}  // namespace ActivityPicture
