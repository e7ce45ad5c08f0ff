#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"

#include <algorithm>

#include "gameconfig/cross_rankmatch_reward.h"
#include "gamecore/modules/role/RoleModel.h"

void CrossQualifyingModel::setRank(Ranks CrossQualifyingModel::*list, std::vector<p_ladder_hero> heroes) {
    std::ranges::stable_sort(heroes, {}, &p_ladder_hero::rank_index);
    this->*list = std::move(heroes);
    modelChanged(list);
}

const cross_rankmatch_rewardRow* CrossQualifyingModel::rewardOf(Prize kind) const {
    if (kind != Season) return gameconfig::cross_rankmatch_reward(kind, 0);
    return tier ? gameconfig::cross_rankmatch_reward(kind, tier->dan) : nullptr;
}

std::vector<Reward> CrossQualifyingModel::goodsOf(Prize kind) const {
    const auto* row = rewardOf(kind);
    const int own = myRole().attr.category;
    return !row ? std::vector<Reward>() : own == 3 ? row->reward3 : own == 2 ? row->reward2 : row->reward1;
}

bool CrossQualifyingModel::mayAskRanks(int64_t now) {
    constexpr int64_t kStay = 3600;
    const bool areKnown = crossRank && localRank;  // a broken line may have swallowed them
    if (areKnown && now - askedRanks_ < kStay) return false;
    askedRanks_ = now;
    return true;
}
