#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "gamecore/config/Cells.h"

class Player;
class World;

/// What each hero takes along from a contest. He reads it when it is over.
class Spoils {
public:
    void come(int64_t hero) { won_[hero]; }  // else only who has won something is told
    void add(int64_t hero, int typeId, int64_t count = 1) { won_[hero][typeId] += count; }
    void add(int64_t hero, const std::vector<Reward>& rewards);
    /// What he picks up on one of these maps. `now`: those of the contest that goes on there, or nothing.
    static void watch(int firstMap, int lastMap, Spoils* (*now)(const Player&));
    /// "神塔已关闭，您" → "神塔已关闭，您获得修为丹×2、金砖×1！" Where he is led out, he reads it there.
    void tell(World& world, const std::string& what) const;
    void tell(Player& player, const std::string& what) const;

private:
    std::map<int64_t, std::map<int, int64_t>> won_;
};
