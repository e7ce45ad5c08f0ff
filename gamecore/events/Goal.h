#pragma once
#include <concepts>
#include <string>
#include <vector>

#include "gamecore/common/goods/GoodsList.h"

/// What one has to do, and what it brings. A table tells the upper half, the server's answer the lower one; they meet by
/// their id, never by their place.
struct Goal {
    enum State : uint8_t { Ahead, Ready, Taken, Gone };  // gone: others were faster

    int id = 0;
    std::string text;     // markup
    GoodsList rewards;    // GameUtil::getGiftByCategory({gift}): of the own class
    int64_t target = 0;   // how far he is shows beside it: "2/5"
    std::string prize;    // its name, where the head says what comes next; or the reward itself, where no item does
    std::string picture;  // before the text
    int64_t price = 0;    // in ingots, where its button buys
    int claim = 0;        // what its claim names, where that is not the id
    std::string missing;  // said at a tap while it is ahead, or gone, where the page's own words don't tell why
    std::string why;      // the same in a few words above its grey button, where nothing else in the row shows it
    int extra = 0;        // so many of the rewards, the last ones, are given besides
    std::string extraOf;  // for what: it stands before them

    State state = Ahead;
    int64_t progress = 0;
    int left = -1;  // how many are left for everybody; below 0: there is no limit

    int getClaim() const { return claim ? claim : id; }
};

namespace Goals {
/// The goals of a table with what the server says of them. Whom it doesn't name is ahead; strangers are left out.
std::vector<Goal> joined(std::vector<Goal> ofTable, const std::vector<Goal>& ofServer);
/// What can be taken first, then what is ahead, at the end what is over; else as they were.
std::vector<Goal> sorted(std::vector<Goal> goals);
bool hasReady(const std::vector<Goal>& goals);
/// For samples: somebody has come that far, and has taken the first that he reached.
std::vector<Goal> reached(std::vector<Goal> ofTable, int64_t progress);

GoodsList gift(int id);                      // what it holds for the own class
GoodsList inside(const GoodsList& rewards);  // the same of a single bag; nothing of other rewards
std::string gold(int64_t sum);               // "500元宝"

/// The entries of an answer as most families write them: `id` or `key`, `status` or `val` (0 ahead, 1 ready, 2 taken,
/// 3 gone), perhaps `progress` or `finish_data`, and `remain_num` or `left_num`.
template <class Entry>
std::vector<Goal> of(const std::vector<Entry>& entries) {
    std::vector<Goal> goals;
    for (const Entry& e : entries) {
        Goal goal;
        if constexpr (requires { e.id; }) goal.id = int(e.id);
        else goal.id = int(e.key);
        int64_t status = 0;
        if constexpr (requires { e.status; }) status = e.status;
        else status = e.val;
        goal.state = status >= 0 && status <= Goal::Gone ? Goal::State(status) : Goal::Ahead;
        if constexpr (requires { e.progress; }) goal.progress = e.progress;
        else if constexpr (requires { e.finish_data; }) goal.progress = e.finish_data;
        if constexpr (requires { e.remain_num; }) goal.left = int(e.remain_num);
        else if constexpr (requires { e.left_num; }) goal.left = int(e.left_num);
        goals.push_back(std::move(goal));
    }
    return goals;
}
}  // namespace Goals
