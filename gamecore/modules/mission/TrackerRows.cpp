#include "gamecore/modules/mission/TrackerRows.h"

#include <algorithm>
#include <map>

#include "engine/base/Singleton.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"

namespace {
struct State {
    std::map<int, std::function<std::vector<TrackerRow>()>> provided;
};

std::string font(std::string_view colour, std::string_view text) {
    return "<font color='" + std::string(colour) + "'>" + std::string(text) + "</font>";
}
}  // namespace

void TrackerRows::provide(int place, std::function<std::vector<TrackerRow>()> rows) {
    singleton<State>().provided[place] = std::move(rows);
}
void TrackerRows::changed() { Dispatcher::dispatchEvent(EventType::MISSION_LIST_UPDATE, false); }

std::string TrackerRows::target(std::string_view verb, std::string_view what, std::string_view progress) {
    return font("#eadfd3", verb) + " " + font("#23e342", what) + font("#eadfd3", " " + std::string(progress));
}
std::string TrackerRows::title(std::string_view tag, std::string_view name, std::string_view verb,
                               std::string_view what, std::string_view progress) {
    return font("#eacf37", std::string(tag) + std::string(name)) + "<br/>" + target(verb, what, progress);
}

std::vector<TrackerRow> TrackerRows::all() {
    std::vector<TrackerRow> rows;
    for (const missionVO* mission : MissionModel::getInstance().getMissionSortArr()) rows.push_back(mission->row());
    for (const auto& [place, provided] : singleton<State>().provided)
        for (TrackerRow& row : provided()) rows.push_back(std::move(row));
    std::stable_partition(rows.begin(), rows.end(), [](const TrackerRow& row) { return !row.waits; });
    return rows;
}
