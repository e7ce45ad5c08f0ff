/*
 * Turns a request for one activity into plain facts, read from one of three config tables
 * according to the request's kind. `of` finds the row by id and passes it to the helper for its
 * table, or fills in the facts itself for a dungeon. An id without a row gives default facts, so
 * callers get an empty name instead of an error.
 */
#include "gamecore/modules/activityPlay/ActivityFacts.h"

#include "gameconfig/activity.h"
#include "gameconfig/activityplay.h"
#include "gameconfig/everyDayFBInfo.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

constexpr int kAltar = 52102;

// Generic because both activity tables have these columns; what is not named here keeps its
// default.
ActivityFacts ofRow(const auto& row) {
    return {.name = std::string(row.actName),
            .time = Schedule::text(row.startTime, row.endTime),
            .about = std::string(row.desc),
            .level = row.level,
            .rewards = row.rewardsId,
            .npc = row.npcId};
}

ActivityFacts ofTimed(const activityRow& row) {
    ActivityFacts facts = ofRow(row);
    if (row.icon == ActivityCalls::kChestsIcon) facts.npc = ActivityCalls::kAmongChests;
    return facts;
}

/// All its times of the day, from several rows.
ActivityFacts ofCalendar(const activityplayRow& row) {
    ActivityFacts facts = ofRow(row);
    constexpr int kAtTimes = 1;
    if (row.actType != kAtTimes) facts.time = "全天";
    else facts.time.clear();
    // Rows that share a name are the windows of one activity: two of them give two times parted by
    // two spaces.
    for (const auto* window : gameconfig::activityplay2[row.actName])
        if (row.actType == kAtTimes)
            facts.time += (facts.time.empty() ? "" : "  ") + Schedule::text(window->startTime, window->endTime);
    facts.grade = row.jingjie;
    facts.map = facts.land = row.actMapId;
    // "0" stands for no window. `opens` is a view, so the text behind it must outlive the facts.
    if (row.handle != "0") facts.opens = row.handle;
    if (row.actName == "天降宝箱") facts.npc = ActivityCalls::kAmongChests, facts.opens = {};
    if (row.actName == "押送囚犯")
        facts.left = []() -> std::optional<int> { return EscortModel::getInstance().remain; };
    // `left` is a plain function pointer, so the lambda captures nothing and asks the model at
    // each call. Before the server has reported the count it gives nullopt, which keeps "unknown"
    // apart from 0.
    if (row.actMapId == kAltar)
        facts.left = []() -> std::optional<int> {
            const DungeonModel& model = DungeonModel::getInstance();
            return model.isReported(kAltar) ? std::optional(model.getFBRemainNum(kAltar)) : std::nullopt;
        };
    return facts;
}

}  // namespace

ActivityFacts ActivityFacts::of(const OpenActivityDetail& what) {
    if (what.kind == OpenActivityDetail::Timed)
        if (const auto* row = gameconfig::activity[what.id]) return ofTimed(*row);
    if (what.kind == OpenActivityDetail::Calendar)
        if (const auto* row = gameconfig::activityplay[what.id]) return ofCalendar(*row);
    const auto* row = what.kind == OpenActivityDetail::Dungeon ? gameconfig::everyDayFBInfo[what.id] : nullptr;
    if (!row) return {};
    return {.name = std::string(row->FBName),
            .time = "全天",
            .about = std::string(row->desc),
            .level = row->lv,
            .land = landCalled(row->FBName, what.id),
            .rewards = row->rewardsId,
            .npc = row->npcId,
            .page = DungeonModel::placeOf(what.id)};
}

// Grade stays 0 for timed activities and dungeons, so there the level decides unless a hero's
// grade is negative.
bool ActivityFacts::mayJoin() const { return myRole().attr.level >= level && myRole().attr.grade >= grade; }
