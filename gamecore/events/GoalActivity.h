#pragma once
#include <algorithm>
#include <functional>

#include "gamecore/config/Cells.h"
#include "gamecore/events/EventModel.h"

/// `goal_activity` serves several windows. Who derives from this says which types his table lists, and gets their
/// answers and dots; nobody else listens to those messages.
///     struct SevenDays : GoalActivity {
///         bool lists(int type) const override { return gameconfig::goal_days_types.contains(type); }
///     };
class GoalActivity : public EventModel {
public:
    GoalActivity();
    virtual bool lists(int type) const = 0;
    void ask(int type) override;
    void claim(int type, int id) override;
};

/// Goals of the tables that such windows have, each in the words of its page; what the own class gets comes first.
template <class Row>
std::vector<Goal> goalsOfTable(const std::vector<const Row*>& rows, int category,
                               const std::function<std::string(const Row&)>& text) {
    std::vector<Goal> goals;
    for (const Row* row : rows) {
        const std::vector<Reward>* const own[] = {&row->categoryReward1, &row->categoryReward2, &row->categoryReward3};
        std::vector<Reward> rewards = *own[std::clamp(category, 1, 3) - 1];
        rewards.insert(rewards.end(), row->reward.begin(), row->reward.end());
        goals.push_back({.id = row->id,
                         .text = text(*row),
                         .rewards = rewards,
                         .target = row->reward_condition.empty() ? 1 : row->reward_condition.back(),
                         .prize = std::string(row->libao)});
    }
    return goals;
}
