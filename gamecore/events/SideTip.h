#pragma once
#include <functional>
#include <string>

#include "gamecore/events/Goal.h"

/// An event has news while one plays: a card at the right edge, which takes turns with all others there.
///     SideTip::show("recharge", {.text = "再充值300元宝", .rewards = goal.rewards, .way = "查看详情", .go = open});
struct SideTip {
    std::string text;   // markup, centred
    std::string prize;  // markup under it
    GoodsList rewards;
    std::string way;
    std::function<void()> go;
    std::function<bool()> isOnShow{};  // what it leads to; he needs no card any more

    static void show(const std::string& name, SideTip tip);  // in place of the one of that name
    /// He recharged: so much more, and the next goal is reached.
    static void showNext(const std::string& name, int64_t missing, const Goal& next, std::function<void()> go,
                         std::function<bool()> isOnShow);
    static void close(const std::string& name);
    static bool isThere(const std::string& name);  // also while it waits
};
