#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"

/// The best of the ladder, of all servers or of this one, with the player's own place.
class crossQualifyingRankView : public Node {
public:
    explicit crossQualifyingRankView(float height);
    void onEnter() override;
    void updateRankView(int kind);  // 1 all servers, 2 this one

private:
    int kind_ = 1;
    Node* own_ = nullptr;  // how high the player stands
    RankTable<p_ladder_hero>* table_;
    class UITabBar* tabs_;
};
