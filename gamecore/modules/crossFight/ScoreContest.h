#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/manager/Event.h"

/// How a contest stands, as the server last told it.
struct ScoreBoard {
    struct Place {
        int rank = 0;
        int64_t id = 0;
        std::string name, detail;
        int64_t power = 0, score = 0;
    };
    int64_t score = 0;
    int rank = 0;               // the own ones
    std::vector<Place> places;  // while it goes on
    std::vector<Place> last;    // how it ended
    Signal<> changed;
};

/// A contest for scores on one map of all servers. The melee and the guilds' war for flags have the same page, panel,
/// rankings and rewards; what differs stands in its record.
struct ScoreContest {
    struct Tier {
        std::string earned;  // "第1名"
        GoodsList goods;
    };
    std::string title;
    int map, tab, activity, rules, rewardRules;  // rows of `activity` and `gameDesc`
    std::string winner;                          // "您": whose place it is
    std::string who, detail, power;              // columns of its rankings
    RankTableBase::Sign sign;                    // before who stands in them
    size_t most;                                 // places that are shown
    Event<OpenClose> ranking, finalRanking, rewards;
    ScoreBoard& (*board)();
    int64_t (*own)();  // id of the own place
    void (*ask)();     // for the ranking
    std::vector<Tier> (*tiers)();

    void start() const;  // its page in the window of all contests
    void told(int64_t score, int rank, std::optional<int> secondsLeft) const;
    void ranked(int kind, std::vector<ScoreBoard::Place> places) const;
    /// The last one tells the places, and more about each; before, they are counted through.
    Owned<RankTable<ScoreBoard::Place>> newRanking(Size size, bool isFinal, const std::string& ownCaption = "",
                                                     float rowHeight = RankTableBase::kTwoLines) const;
};

/// "第6-10名", "击败3名对手": what a row of a reward table asks for.
std::string conditionOf(std::string_view kind, const std::vector<int32_t>& values);
/// All of them, in the table's order.
std::vector<ScoreContest::Tier> tiersOf(const auto& table, std::optional<bool> bound = {}) {
    std::vector<ScoreContest::Tier> all;
    for (const auto* row : table) {
        std::vector<Reward> goods = row->rewards;
        for (Reward& one : goods)
            if (bound) one.boundMark = bound;
        all.push_back({conditionOf(row->reward_type, row->para), goods});
    }
    return all;
}
