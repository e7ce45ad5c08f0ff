/*
 * Sorts the activities of a new server into groups and keeps the plan for the current server day.
 * The version arrives first through reloadOpenServerConfig. The next read then builds the plan
 * from the table, and later reads reuse it until the day changes. Names of entries are looked up
 * in that same plan, so they are empty before a version is known.
 */
#include "gamecore/common/rules/OpenServerSchedule.h"

#include <algorithm>
#include <optional>

#include "engine/base/Singleton.h"
#include "gameconfig/openServerActivity.h"
#include "gamecore/common/rules/TimeText.h"

int openServerGroup(int type) {
    constexpr int kAdvancement[] = {2, 3, 4, 18, 19, 20, 21, 27};
    return std::find(std::begin(kAdvancement), std::end(kAdvancement), type) == std::end(kAdvancement) ? type : 2;
}

std::string_view openServerActName(int type) {
    constexpr std::pair<int, std::string_view> kNames[] = {
        {24, "累计充值"}, {28, "充值返利"}, {2, "进阶返利"},  {5, "转生比拼"},  {26, "赏金猎人"}, {23, "皇城称霸"},
        {29, "登录奖励"}, {30, "随机boss"}, {31, "皇城特权"}, {32, "投资返利"}, {33, "元宝boss"}, {34, "元宝返利"}};
    // Searching by group gives every kind of advancement the one name stored under 2.
    const auto* name = std::ranges::find(kNames, openServerGroup(type), &std::pair<int, std::string_view>::first);
    return name == std::end(kNames) ? std::string_view() : name->second;
}

std::string_view openServerEntryName(int number) {
    // For example, 240003 is kind 24, id 3.
    const int type = number / kOpenServerKind, id = number % kOpenServerKind;
    const auto& all = openServerSchedule().openServerAct;
    const auto group = all.find(openServerGroup(type));
    if (group == all.end()) return {};
    for (const auto* row : group->second)
        if (row->type == type && row->id == id) return row->name;
    return {};
}

// The result points into rows, which must therefore outlive it.
OpenServerSchedule OpenServerSchedule::of(std::span<const Row> rows, int version, int today) {
    OpenServerSchedule out;
    const auto lower = [](std::map<int, int>& all, int group, int value) {
        // emplace leaves an existing value alone, so the first row sets the entry and later ones
        // can just lower it.
        int& lowest = all.emplace(group, value).first->second;
        lowest = std::min(lowest, value);
    };
    for (const Row& row : rows) {
        if (row.version != version) continue;
        const int group = openServerGroup(row.type);
        out.openServerAct[group].push_back(&row);
        lower(out.openserver_startDay, group, row.startDay);
        int& end = out.openserver_endDay.emplace(group, row.endDay).first->second;
        end = std::max(end, row.endDay);
        // One less than the lowest id on today: if that is 7, 6 is stored and entry 7 gets place
        // 1.
        if (row.startDay <= today && today <= row.endDay) lower(out.openServerStartId, group, row.id - 1);
    }
    for (auto& [group, list] : out.openServerAct)
        std::stable_sort(list.begin(), list.end(), [isDown = group == 2](const Row* a, const Row* b) {
            return isDown ? a->id > b->id : a->id < b->id;
        });
    return out;
}

namespace {
struct Current {
    std::optional<int> version;
    int day = 0;  // that the schedule was made for
    OpenServerSchedule schedule;
};
}  // namespace

const OpenServerSchedule& openServerSchedule() {
    Current& now = singleton<Current>();
    const int today = GameUtil::getFewDaysAfterOpenSever();
    // The day starts at 0 while server days start at 1, so the first read after a version always
    // builds. Later ones build when the day differs, replacing the contents behind references
    // handed out before.
    if (now.version && std::exchange(now.day, today) != today)
        now.schedule = OpenServerSchedule::of(gameconfig::openServerActivity.rows(), *now.version, today);
    return now.schedule;
}
// Replacing the whole record also clears the old plan and sets the day back to 0, which forces the
// rebuild.
void reloadOpenServerConfig(int version) { singleton<Current>() = {.version = version}; }
