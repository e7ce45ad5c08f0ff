#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/crossclimb.h"

struct crossClimbPointRow;

/// The tower of twenty floors, each with one exit that leads up.
class ClimbTowerModel : public BaseModel<ClimbTowerModel> {
public:
    static constexpr int kFirstMap = 60811, kFloors = 20, kTop = kFirstMap + kFloors - 1;
    static int floorOf(int map) { return map - kFirstMap + 1; }
    static bool isIn(int map) { return map >= kFirstMap && map <= kTop; }

    // observed
    std::vector<int32_t> points;  // the right exit of each floor; 0: not told
    std::vector<p_climber> ranks;
    int counts[5] = {};   // by the types of `cross_climb_info`
    int64_t nextPig = 0;  // server second
    int changes = 0;      // of the two above

    int pointOf(int floor) const;
    bool isKnown() const;  // at least one of them
    /// The exit of this floor that leads nearer to another one; nothing when that isn't told.
    const crossClimbPointRow* wayTo(int map, int target) const;

    /// The map that he is on his way to, floor after floor; 0: he goes where he likes.
    int goal = 0;
    void walkOn();  // to the exit that leads on

    /// What is said on arrival: one leaves a floor by an exit, or fallen.
    int jumpedFrom = 0;
    bool hasRisen = false, wasGuided = false;
    std::string arrive(int map);
    void clear();
};
