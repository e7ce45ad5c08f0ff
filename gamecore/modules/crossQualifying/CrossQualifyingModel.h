#pragma once
#include <optional>
#include <vector>

#include "gamecore/config/Cells.h"
#include "gamecore/modules/crossQualifying/Tier.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/crossrank.h"

struct cross_rankmatch_rewardRow;

/// The ladder of mirrors as the server last told it; what is not known yet is empty.
class CrossQualifyingModel : public BaseModel<CrossQualifyingModel> {
public:
    static constexpr int kMap = 300010;
    enum Prize { Season = 1, Won, Lost };
    using Ranks = std::optional<std::vector<p_ladder_hero>>;  // the first stands first

    std::optional<Tier> tier;
    std::optional<m_cross_rankmatch_cycle_info_toc> season;
    Ranks crossRank, localRank;                              // of all servers, of this one
    std::optional<m_cross_rankmatch_mirror_info_toc> offer;  // whom he may fight
    std::optional<std::vector<p_ladder_log>> log;

    void setRank(Ranks CrossQualifyingModel::*list, std::vector<p_ladder_hero> heroes);
    /// What a season brings, by his tier, or a fight; nothing while that is unknown.
    const cross_rankmatch_rewardRow* rewardOf(Prize kind) const;
    std::vector<Reward> goodsOf(Prize kind) const;  // of his class
    /// The leaderboards change slowly: whoever comes back within the hour sees those that he has.
    bool mayAskRanks(int64_t now);

private:
    int64_t askedRanks_ = 0;
};
