#pragma once
#include <map>
#include <span>
#include <string_view>
#include <vector>

struct openServerActivityRow;

/// What a new server offers on its first days, by group of activities: the kinds of advancement are one group, 2, every
/// other kind is its own. All of it is empty until the server has named the version in force.
struct OpenServerSchedule {
    using Row = openServerActivityRow;
    std::map<int, std::vector<const Row*>> openServerAct;  // by id; those of group 2 from the highest down
    std::map<int, int> openserver_startDay, openserver_endDay;
    /// What to take from the id of an entry to get its place among those of the day; none where nothing is on.
    std::map<int, int> openServerStartId;

    static OpenServerSchedule of(std::span<const Row> rows, int version, int today);
};

/// As it is today.
const OpenServerSchedule& openServerSchedule();
/// The server named a version.
void reloadOpenServerConfig(int version);
/// Group of a kind of activity, and what it is called in its window and in announcements; nothing for a strange one.
int openServerGroup(int type);
std::string_view openServerActName(int type);
/// One of its entries, by the number that claims and announcements give it: its kind × kOpenServerKind + its id.
inline constexpr int kOpenServerKind = 10000;
std::string_view openServerEntryName(int number);
