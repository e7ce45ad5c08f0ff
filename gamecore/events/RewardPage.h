#pragma once
#include "gamecore/events/EventPage.h"
#include "gamecore/events/RewardRows.h"

/// The page that most events have: rows of goals. Only `goals` is needed, and not even that where the server's answer
/// says all of them.
///     {29, "登录奖励", rewardPage({.goals = loginDays})}
///     {24, "累计充值", rewardPage({.goals = tiers, .rows = {.way = "前往充值", .go = toRecharge}, .deed = "充值"})}
struct RewardPage {
    std::function<std::vector<Goal>(int type)> goals{};
    RewardRows::Options rows{};
    std::string deed{};   // "充值": over the rows stands how much of it brings the next `prize`, with a bar
    std::string total{};  // "今日累计充值：": there stands the answer's `total`
    std::string unit = "元宝";
    bool leaves = false;  // the window closes when a row leads elsewhere
    std::string
        banner{};  // behind the head, "#events/banner_….png"; where gold is counted, gold or an abacus by itself
};
EventPage::Maker rewardPage(RewardPage how);
/// Gifts for who spends enough; the rows that are ahead lead to the mall.
EventPage::Maker spendingGifts(std::function<std::vector<Goal>(int type)> goals);
