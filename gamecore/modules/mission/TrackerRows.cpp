#include "gamecore/modules/mission/TrackerRows.h"

#include <algorithm>
#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/activity.h"
#include "gameconfig/activitySort.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {
struct State {
    std::map<int, std::function<std::vector<TrackerRow>()>> provided;
};
}  // namespace

void TrackerRows::provide(int place, std::function<std::vector<TrackerRow>()> rows) {
    singleton<State>().provided[place] = std::move(rows);
}
void TrackerRows::provideDaily(int activity, std::function<std::optional<std::string>()> count,
                               std::function<bool()> pays) {
    const auto* row = gameconfig::activity[activity];
    for (const auto& place : gameconfig::activitySort.rows()) {
        if (place.id != activity || !row) continue;
        provide(Activities + place.index, [=, &place]() -> std::vector<TrackerRow> {
            const auto done = myRole().attr.level >= row->level ? count() : std::nullopt;
            if (!done) return {};
            return {{.id = row->id,
                     .title = title("[" + std::string(place.name) + "]", place.missionName, "寻找",
                                    GameUtil::getNpcName(row->npcId), *done),
                     .link = TrackerLink::toNpc(row->npcId),
                     .pays = pays()}};
        });
    }
}
std::string TrackerRows::outOf(int done, int all) { return std::to_string(done) + "/" + std::to_string(all); }
void TrackerRows::changed() { Dispatcher::dispatchEvent(EventType::MISSION_LIST_UPDATE, false); }

std::string TrackerRows::font(std::string_view colour, std::string_view text) {
    return "<font color='" + std::string(colour) + "'>" + std::string(text) + "</font>";
}
std::string TrackerRows::target(std::string_view verb, std::string_view what, std::string_view progress) {
    return font("#eadfd3", verb) + " " + font("#23e342", what) + font("#eadfd3", " " + std::string(progress));
}
std::string TrackerRows::title(std::string_view tag, std::string_view name, std::string_view verb,
                               std::string_view what, std::string_view progress) {
    return font("#eacf37", std::string(tag) + std::string(name)) + "<br/>" + target(verb, what, progress);
}

std::optional<TrackerRow> TrackerRows::getDutyOfToday() {
    constexpr int kFromLevel = 50;  // until then the story leads everywhere
    if (myRole().attr.level < kFromLevel) return {};
    for (const auto& [place, provided] : singleton<State>().provided)
        for (const TrackerRow& row : provided())
            if (row.pays && row.link.type) return row;
    return {};
}

std::vector<TrackerRow> TrackerRows::all() {
    std::vector<TrackerRow> rows;
    for (const missionVO* mission : MissionModel::getInstance().getMissionSortArr())
        if (!mission->isSpent()) rows.push_back(mission->row());
    for (const auto& [place, provided] : singleton<State>().provided)
        for (TrackerRow& row : provided()) rows.push_back(std::move(row));
    // the main line stays in sight, also when he has to rise for it first
    const missionVO* main = MissionModel::getInstance().getMainMission();
    std::stable_partition(rows.begin(), rows.end(),
                          [=](const TrackerRow& row) { return !row.waits || (main && row.id == main->id); });
    // he rises by what pays most: it stands above the level that he has to reach
    const auto waiting = std::ranges::find_if(rows, [=](auto& row) { return main && row.id == main->id && row.waits; });
    const auto duty = std::ranges::find_if(rows, &TrackerRow::pays);
    if (waiting < duty && duty != rows.end() && getDutyOfToday()) std::rotate(waiting, duty, duty + 1);
    // gifts come next, but not before the story
    const auto story = std::ranges::find_if(rows, [=](auto& row) { return main && row.id == main->id; });
    const auto next = rows.begin() + (story == rows.end() ? !rows.empty() : story - rows.begin() + 1);
    std::stable_partition(next, rows.end(), [](const TrackerRow& row) { return row.isGift; });
    return rows;
}
