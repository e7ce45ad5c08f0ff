/*
 * Takes over what the server tells about the pond and keeps it in the form in which the views read
 * it.
 */
#include "gamecore/modules/fishing/FishingModel.h"

#include <algorithm>

#include "gamecore/modules/role/RoleModel.h"

void FishingModel::setInfo(const m_hefu_fish_info_toc& told) {
    activityType = told.type;
    endTime = told.end_time;
    // Written last, so that whoever listens to daily_times finds the two fields above already new.
    setModel(&FishingModel::daily_times, told.daily_times, true);
}

void FishingModel::setHistory(std::vector<p_fish_record> logs) {
    std::ranges::stable_sort(logs, std::greater(), &p_fish_record::mtime);
    allHistoryData = std::move(logs);
    myHistoryData.clear();
    // Copied after sorting, so the player's own records are in the same order.
    std::ranges::copy_if(allHistoryData, std::back_inserter(myHistoryData),
                         [](const auto& record) { return record.role_name == myRole().base.role_name; });
}
