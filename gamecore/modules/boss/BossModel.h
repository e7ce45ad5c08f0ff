#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_monster_statistic.h"

struct worldBossRow;

class BossModel : public BaseModel<BossModel> {
public:
    // of the last death
    int nReliveType = 0;          // 2: only at the safe point; 99: no dialog
    int m_reborn_free_times = 0;  // revivals on the spot that cost nothing

    enum class Reborn : int { OnTheSpot = 1, Safe = 2 };
    static void toReborn(Reborn how);

    std::vector<p_monster_statistic> bosses;  // of the map where many fight; observed
    static constexpr int kAhead = -1;
    int trialMap = 0;  // where he is on a hero trial; kAhead: the instance that he enters next
    Scope trial;       // counts down to the end of one that was passed
    void forget() {
        bosses.clear();
        trialMap = 0;
        trial.end();
    }

    enum Kind : int { FAMILY_BOSS = 178, WORLD_BOSS = 219 };  // the townsman's function that leads there
    static const worldBossRow* getCurBossVo(Kind kind);       // of a server of today's age
};
