#pragma once
#include <array>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/crosslol.h"

struct cross_familylol_campRow;

/// The war of guilds of all servers: who meets whom, who stands where, and the battle.
class CrossConflictModel : public BaseModel<CrossConflictModel> {
public:
    enum Reward { Zone = 1, Grade };  // of the own war zone, of all of them together
    static constexpr int kMap = 300009, kRounds = 5;

    // observed
    std::map<int, std::vector<p_lol_rank>> rank;  // by grade; those that were asked for
    std::array<int, 3> places{};                  // by Reward; 0: none
    int prestige = 0;
    std::array<bool, 3> rewards{};  // by Reward: it waits
    m_cross_familylol_fight_toc bracket;
    std::optional<m_cross_familylol_info_toc> battle;
    std::optional<m_cross_familylol_boss_toc> boss;
    int64_t bossAt = 0;  // when it is back
    int arms = 1;        // 1 siege ram, 2 soldier

    static bool isInMap();
    static const cross_familylol_campRow* enemyCamp();
    bool hasReward() const { return rewards[Zone] || rewards[Grade]; }
    void setRankingData(const m_cross_familylol_rank_toc& m);
    void clearRankingData();  // the next look asks anew

    void ask(Reward type);                    // claims it
    void answered(bool granted);              // each answer belongs to the claim that was first
    void noAnswersCome() { asked_.clear(); }  // the line was cut
    /// Two lines of a box: what it is about, and who won it.
    struct Box {
        std::string title, name;
        bool isKnown = false;  // somebody did
        bool operator==(const Box&) const = default;
    };
    std::vector<Box> boxes(int round) const;  // from 1

private:
    std::deque<Reward> asked_;
};
