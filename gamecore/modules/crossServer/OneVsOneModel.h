#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/crossserver.h"

/// The tournament of heroes: rounds for merit, then the last sixteen until one is left.
class OneVsOneModel : public BaseModel<OneVsOneModel> {
public:
    static constexpr int kFirstRounds = 1, kSixteen = 11, kOver = 100;
    // observed
    std::vector<p_duel_rank> ranks;  // all
    std::optional<p_duel_rank> own;
    m_cross_1v1_rank_promote_toc bracket;
    m_cross_1v1_state_toc state;
    int64_t nextFight = 0;  // server second; 0: not known
    int64_t fightAt = 0;    // the same of the one that is about to begin
    std::vector<p_cross_name> fighters;
    int lostAt = 0;                                // the stage at which he went out
    std::optional<m_cross_1v1_result_toc> result;  // of his last duel
    std::optional<m_cross_1v1_reward_info_toc> reward;
    bool showsRewards = false;  // the window opens with them

    /// A duel of the last rounds. Who went on stands first, once that is decided.
    struct Duel {
        p_duel_rank first, second;  // without a name: nobody
        bool isDecided = false;
    };
    /// 1 the last two, 2 the last four, 3 eight, 4 sixteen.
    std::vector<Duel> duels(int round) const;
    bool mayClaim() const { return reward && reward->rank > 0 && !reward->is_rewarded; }
    int place() const;                     // by merit; once it is over, the one that was won; 0: none
    std::string progress() const;          // "12/45", "8强决赛"
    static std::string leftAt(int stage);  // "八强"; nothing for others than the last rounds
    /// How far he has come in the last rounds: "晋级8强决赛成功"; nothing before them.
    std::string outcome() const;
    void endOne();  // what belongs to one tournament goes with it
    void forget();
};
