#pragma once
#include "engine/node/Node.h"
#include "gamecore/modules/crossQualifying/Tier.h"

/// A tier as one sees it: its emblem with the stars of its level, and its name.
class TierPicture : public Node {
public:
    enum class Look { Great, Small, Line };  // of a window, beside another one, in a list
    TierPicture(const Tier& tier, Look look);
    static std::string iconOf(int dan);  // for rows of tables

private:
    void addStars(const Tier& tier, Vec2 middle, float scale, float rise);
};
