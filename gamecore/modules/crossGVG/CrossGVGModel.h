#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_cross_gvg_flag.h"

struct ScoreContest;

/// The war in which guilds of all servers hold flags.
class CrossGVGModel : public BaseModel<CrossGVGModel> {
public:
    static constexpr int kMap = 300007;
    std::vector<p_cross_gvg_flag> limitFlagsData;  // observed; as last told

    static bool isInMap();
    static void requestFlags();               // the map panel opens with them, or shows them anew
    static const ScoreContest& getContest();  // its scores and rankings
};
