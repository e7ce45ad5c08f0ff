/*
 * Keeps the server's last answer with the moment it came, and works out from both how long the
 * hero has been online, when the next gift is due and what the hall lists. A new answer replaces
 * the old one, sets the timer for the next question and then signals the listeners. No state is
 * changed here on a claim; that comes with the next list.
 */
#include "gamecore/modules/onlineReward/OnlineRewardModel.h"

#include <algorithm>

#include "gameconfig/onlineReward.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"

static constexpr int kList = 1;

// told_ and toldAt_ must be set before the timer, as getRemainTime reads both.
void OnlineRewardModel::updateOnlineRewardData(const m_online_reward_toc& reply) {
    told_ = reply;
    toldAt_ = GameGlobal().serverTime;
    next_.end();
    // one that is due already is asked for as well: the server may have looked a moment too early
    constexpr int64_t kAtLeast = 5;
    // With 10 seconds left it asks after 11; with 0 left it asks after 5, and so on until no gift
    // has status 0.
    if (std::ranges::count(reply.list, 0, &p_online_reward::status))
        TimerManager::after(next_, float(std::max(getRemainTime() + 1, kAtLeast)),
                            [] { ProtoManager::send(m_online_reward_tos{.op_type = kList}); });
    online_reward();
}
// toldAt_ at 0 makes isKnown false, and the ended timer no longer asks for the former role.
void OnlineRewardModel::forget() {
    told_ = {};
    toldAt_ = 0;
    next_.end();
    online_reward();
}

// Told 590 seconds and 4 seconds later, it gives 594. A clock set back adds nothing.
int64_t OnlineRewardModel::getDailyTime() const {
    return isKnown() ? told_.daily_time + std::max<int64_t>(0, GameGlobal().serverTime - toldAt_) : 0;
}
// The earliest time among gifts of status 0, in whatever order they came; ids without a table row
// are passed over. An overdue gift gives 0, too.
int64_t OnlineRewardModel::getRemainTime() const {
    int64_t next = 0;
    for (const auto& gift : told_.list)
        if (const auto* row = gift.status ? nullptr : gameconfig::onlineReward[gift.reward_id];
            row && (!next || row->onlineMinute * 60 < next))
            next = row->onlineMinute * 60;
    return next ? std::max<int64_t>(0, next - getDailyTime()) : 0;
}
int OnlineRewardModel::getAlreadyGetCnt() const {
    return int(std::ranges::count(told_.list, 2, &p_online_reward::status));
}

std::vector<Goal> OnlineRewardModel::getOnlineRewardList() const {
    constexpr int kGold = 21000111, kExperience = 22800100, kSilver = 21000130;
    std::vector<Goal> goals;
    for (const auto& row : gameconfig::onlineReward.rows()) {
        std::vector<Reward> rewards;
        for (const auto& [item, count] :
             {std::pair(kGold, row.rewardGold), {kExperience, row.rewardExp}, {kSilver, row.rewardSilver}})
            if (count) rewards.push_back({item, count, true});
        rewards.insert(rewards.end(), row.reward.begin(), row.reward.end());
        goals.push_back({.id = row.rewardID,
                         .text = "累计在线<font color='#6fdc6a'>" + std::to_string(row.onlineMinute) + "</font>分钟",
                         .rewards = rewards});
    }
    std::vector<Goal> told;
    for (const auto& gift : told_.list)
        told.push_back({.id = gift.reward_id, .state = Goal::State(std::clamp<int>(gift.status, 0, 2))});
    return Goals::joined(std::move(goals), told);
}
