#pragma once
#include "gamecore/ui/BaseModel.h"

class BossModel : public BaseModel<BossModel> {
public:
    // of the last death
    int nReliveType = 0;          // 2: only at the safe point; 99: no dialog
    int m_reborn_free_times = 0;  // revivals on the spot that cost nothing

    enum class Reborn : int { OnTheSpot = 1, Safe = 2 };
    static void toReborn(Reborn how);
};
