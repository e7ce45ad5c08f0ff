#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/scene/map/Coordinate.h"

/// Where a tap on a row of the tracker leads: to somebody, to monsters, to something to gather, or whatever `action`
/// does.
struct TrackerLink {
    MissionConstant::FollowLink type = MissionConstant::FOLLOW_LINK_TYPE_NONE;
    int mapId = 0, id = 0;  // of the townsperson, monster or collect point
    Tile at{};              // of a random place
    std::function<void()> action;
    std::function<void()> fly;  // the same at once, for those who may; the places above have their own way

    static TrackerLink toNpc(int npcId);       // no link when there is no such person
    static TrackerLink toMonster(int typeId);  // nor when it lives in instances only
    static TrackerLink toPrey(int level);      // beasts of the open lands, as strong as a hero of that level
    static TrackerLink doing(std::function<void()> action, std::function<void()> fly = {});
    static TrackerLink opening(std::string href);  // "open|4|1", "npc|10000216": see common/Links.h
    static TrackerLink opening(std::function<void()> window);

    void follow() const;
    bool canFly() const;
    void flyThere(bool isFree = false) const;  // who may not reads why, and walks
};

/// One entry of the tracker at the left edge of the main screen, whatever it comes from. Quests are there by
/// themselves; another feature says what it has, and when that changed:
///     TrackerRows::provide(TrackerRows::Activities, [] {
///         return std::vector<TrackerRow>{{.title = TrackerRows::title("[日常]", "升阶丹", "寻找", "进阶副本", "1/2"),
///                                         .link = TrackerLink::toNpc(10000219)}};
///     });
///     TrackerRows::changed();
struct TrackerRow {
    int id = 0;         // 0: nobody asks for it by its number
    std::string title;  // two lines of markup
    TrackerLink link;
    bool waits = false;   // it cannot be done yet, and stands at the end
    bool pays = false;    // a duty of the day, worth more than hunting
    bool isGift = false;  // it only has to be fetched, and stands below the first row
};

namespace TrackerRows {
enum Place { Trial = 1, Activities = 10 };  // below the quests, the lowest first; any number between is a place too
void provide(int place, std::function<std::vector<TrackerRow>()> rows);
void changed();
/// An activity of every day, where `activitySort` has it and from its level on. `count` says how often it was done,
/// "1/3", or "" where that does not matter; nothing: that was all for today. `pays` tells whether it is worth more than
/// hunting, and can be done with what he has.
void provideDaily(
    int activity, std::function<std::optional<std::string>()> count, std::function<bool()> pays = [] { return true; });
std::string outOf(int done, int all);

/// "[日常]升阶丹" over "寻找 进阶副本 1/2".
std::string title(std::string_view tag, std::string_view name, std::string_view verb, std::string_view what,
                  std::string_view progress = {});
/// The lower line alone: the verb, what it is about, how far one is.
std::string target(std::string_view verb, std::string_view what, std::string_view progress = {});
std::string font(std::string_view colour, std::string_view text);  // in the row's own size

std::vector<TrackerRow> all();  // in their order
/// Where whoever has to rise goes first: what is left of today's duties; nothing: he hunts.
std::optional<TrackerRow> getDutyOfToday();
}  // namespace TrackerRows
