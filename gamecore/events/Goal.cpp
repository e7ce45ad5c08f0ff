/*
 * Merges, orders and queries lists of goals without keeping any state: a list taken by value is
 * changed and handed back, so the result reaches the caller only through the return value.
 */
#include "gamecore/events/Goal.h"

#include <algorithm>

#include "gamecore/common/goods/GoodsRules.h"

std::vector<Goal> Goals::joined(std::vector<Goal> ofTable, const std::vector<Goal>& ofServer) {
    for (Goal& goal : ofTable) {
        const auto told = std::ranges::find(ofServer, goal.id, &Goal::id);
        if (told == ofServer.end()) continue;
        goal.state = told->state, goal.progress = told->progress, goal.left = told->left;
    }
    return ofTable;
}
std::vector<Goal> Goals::sorted(std::vector<Goal> goals) {
    // Indexed by the state's number, so Ahead sorts as 1 and Ready as 0; a new state needs an
    // entry here.
    constexpr int kPlace[] = {1, 0, 2, 3};  // of each state
    std::ranges::stable_sort(goals, {}, [&](const Goal& goal) { return kPlace[goal.state]; });
    return goals;
}
bool Goals::hasReady(const std::vector<Goal>& goals) {
    return std::ranges::find(goals, Goal::Ready, &Goal::state) != goals.end();
}
std::vector<Goal> Goals::reached(std::vector<Goal> goals, int64_t progress) {
    // A lone goal starts as if one were taken already, so it shows Ready. Targets 1, 3, 5 with
    // progress 3 give Taken, Ready and an untouched third; without targets the first two count as
    // reached.
    bool hasTaken = goals.size() == 1;
    for (Goal& goal : goals) {
        goal.progress = progress;
        const bool isReached = goal.target ? progress >= goal.target : &goal < &goals.front() + 2;
        if (isReached) goal.state = std::exchange(hasTaken, true) ? Goal::Ready : Goal::Taken;
    }
    return goals;
}

GoodsList Goals::gift(int id) { return GameUtil::getGiftByCategory({id}); }
GoodsList Goals::inside(const GoodsList& rewards) {
    return rewards.size() == 1 ? gift(rewards[0].typeid_) : GoodsList();
}
std::string Goals::gold(int64_t sum) { return std::to_string(sum) + "元宝"; }
