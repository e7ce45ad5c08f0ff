#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_monster_statistic.h"

/// The imperial tomb: who of its lords still lives.
class KuafuModel : public BaseModel<KuafuModel> {
public:
    static constexpr int kMap = 10533;
    std::vector<p_monster_statistic> lords;  // observed
};
