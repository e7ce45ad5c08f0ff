#pragma once
#include "gamecore/modules/crossFight/ScoreContest.h"
#include "gamecore/ui/BaseModel.h"

/// The melee of all servers.
class CrossFightModel : public BaseModel<CrossFightModel> {
public:
    static constexpr int kMap = 300006;
    ScoreBoard board;
};
