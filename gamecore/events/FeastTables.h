#pragma once
#include "gamecore/events/SpendingRank.h"

/// Feasts of merged servers and of those that never were have tables of the same columns: what their rows ask for, in the
/// same words.
namespace FeastTables {

template <class Table>
std::vector<Goal> hunts(const Table& table) {
    std::vector<Goal> goals;
    for (const auto& row : table.rows())
        goals.push_back({.id = row.id,
                         .text = "寻宝" + std::to_string(row.tanbao_cishu) + "次",
                         .rewards = Goals::gift(row.reward_id),
                         .target = row.tanbao_cishu});
    return goals;
}

template <class Table>
std::vector<Goal> spending(const Table& table) {
    std::vector<Goal> goals;
    for (const auto& row : table.rows())
        goals.push_back({.id = row.id,
                         .text = "累计消费" + Goals::gold(row.target) + "可领",
                         .rewards = row.reward,
                         .target = row.target});
    return goals;
}

/// The tables are there for good: gameconfig has them.
template <class Places, class Own>
SpendingRank ranking(const Places& places, const Own& own, std::function<void()> recharge) {
    return {.prizes =
                [&places] {
                    std::vector<SpendingRank::Prize> prizes;
                    for (const auto& row : places.rows()) prizes.push_back({row.id, Goals::gift(row.reward_id)});
                    return prizes;
                },
            .goals =
                [&own] {
                    std::vector<Goal> goals;
                    for (const auto& row : own.rows())
                        goals.push_back({.id = row.id, .rewards = Goals::gift(row.reward_id), .target = row.target});
                    return goals;
                },
            .recharge = std::move(recharge)};
}

}  // namespace FeastTables
