#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/fish.h"

/// The pond: how often he has cast today, what the line does, and who caught what.
class FishingModel : public BaseModel<FishingModel> {
public:
    enum class Line { Idle, Cast, Fight };

    int daily_times = 0;     // observed
    Line line = Line::Idle;  // observed
    int activityType = 1;
    int64_t endTime = 0;
    std::vector<p_fish_record> allHistoryData, myHistoryData;  // the newest first

    bool isFishing() const { return line != Line::Idle; }
    void setInfo(const m_hefu_fish_info_toc& told);
    void setHistory(std::vector<p_fish_record> logs);
};
