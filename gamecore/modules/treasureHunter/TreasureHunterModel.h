#pragma once
#include <string>

#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/catch.h"

/// Commissions to catch fugitives: how many are left, and where the own fugitive hides.
class TreasureHunterModel : public BaseModel<TreasureHunterModel> {
public:
    m_catch_mission_info_toc missionInfo;  // observed

    int getLeft() const { return std::max(0, missionInfo.total_num - missionInfo.use_num); }
    static std::string whyLocked();  // empty: commissions are open to him
    static GoodsList getReward();

    void moveAndTouch() const;   // on foot
    void carryAndTouch() const;  // at once
    /// Opens the way to him, or says that he is somebody else's.
    void checkIsMineBoss(int64_t monster) const;

private:
    void touchIfNear() const;
};
