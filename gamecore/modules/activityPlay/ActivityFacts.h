#pragma once
#include <optional>
#include <string>
#include <vector>

struct OpenActivityDetail;

/// What a player wants to know of an activity, from whichever table it comes.
struct ActivityFacts {
    std::string name, time, about;
    int level = 0, grade = 0;
    int map = 0;   // that one enters; 0: its name says enough
    int land = 0;  // where it happens, if it has one of its own
    std::vector<int> rewards;
    int npc = 0;                             // who leads there
    int page = 0;                            // of the window that he opens; 0: as he thinks best
    std::string_view opens;                  // a window in place of the way
    std::optional<int> (*left)() = nullptr;  // entries of today, where somebody counts them

    static ActivityFacts of(const OpenActivityDetail& what);
    bool mayJoin() const;
};
