#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

class GoodsModel;
struct equipRecycleRow;

/// Surplus equipment that can go together, and what it brings.
struct RecycleList {
    std::vector<GoodsModel*> goods;
    std::vector<int64_t> ids;  // theirs when they were listed: a model may get another item
    int64_t exp = 0, hun_exp = 0;
    std::map<int, int> items;  // rewards: type → count

    int num() const { return int(goods.size()); }
    std::vector<int64_t> idsInBag() const;  // one may have been put on since
    bool hasGems() const;
    bool hasGrades() const;  // whose materials the forge would give back
    bool hasBetterThanWorn() const;
    void add(GoodsModel& goods, const equipRecycleRow& row);
};

namespace Recycling {
bool isUnlimited();  // a month card lifts the day's limits
/// Below a level nothing is taken from him at all; `refusesYoung` tells him so.
bool isTooYoung();
bool refusesYoung();

/// The server day from which equipment of a rebirth band (0: by level) may go; a merged server takes all.
int openDayOf(int band);
bool isOpen(int band);

RecycleList getRecycleNum(int category, int level, int band);
RecycleList mountEquipList();      // advanced equipment, as much as may still go today
RecycleList getRoleRecycleList();  // all that the role has no use for
RecycleList getAllRecycle();       // whatever can ever go
bool isShareUsed(bool advanced);   // there is more, of which nothing goes today
}  // namespace Recycling
