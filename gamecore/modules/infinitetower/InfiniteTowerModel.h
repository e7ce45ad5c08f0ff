#pragma once
#include <vector>

#include "gamecore/modules/infinitetower/TowerFloor.h"
#include "gamecore/ui/BaseModel.h"

/// How far the player has come in the rune tower.
class InfiniteTowerModel : public BaseModel<InfiniteTowerModel> {
public:
    static constexpr int kMap = 660001, kFoot = 0, kRoof = TowerFloor::kTop + 1;

    TowerFloor cleared;  // observed

    bool isNotice() const { return !cleared.isLast(); }
    static int getAttack();  // his own, that floors recommend one for
    bool isStrongEnough() const { return getAttack() >= cleared.next().config().recommended_attack; }

    /// The rows of the window, from above, while this floor is the one to fight: the floor after it, itself, those
    /// below and the foot. Over the tenth floor is the roof.
    static std::vector<int> getNeedShowTower(TowerFloor challenge);
};
