#pragma once
#include "gamecore/events/EventPage.h"

/// A picture, what it brings, and one button: it takes the reward, or leads where one earns it.
///     {12, "充值返利", giftPage({.picture = "#baiFu/rebate.png", .way = "立即充值", .go = toRecharge})}
///     {22, "登录狂欢", giftPage({.rewards = ofLogin, .tripleGold = 888, .claim = […](int id, int times) { … }})}
struct GiftPage {
    std::string picture{};                 // behind it all, 744 x 372: the lower third is covered
    int monster = 0;                       // has half of the page instead, the rest stands beside him
    float beyond = 0;                      // part of the picture's height by which his weapon may leave it
    std::string hero{};                    // so does the player himself, under these words
    bool wordsBeside = false;              // the picture leaves its left half to them
    std::string text{};                    // markup, over the rewards
    std::function<std::string()> news{};   // the same, another one with each answer
    std::function<GoodsList()> rewards{};  // none: those of the answer's first goal
    std::string ready = "领取奖励", ahead = "领取奖励", taken = "已领取", gone = "已领完";
    std::string way{};  // while nothing can be taken: "立即充值"
    std::function<void()> go{};
    std::function<std::string()> closed{};  // why nobody goes there now, or nothing; asked again each second
    std::string also{};                     // a second way, beside the first, under a picture
    std::function<void()> goAlso{};
    bool hasButton = true;                           // else it only tells what comes by itself
    std::string where{};                             // in its place, in two short lines: where it comes
    bool leaves = false;                             // the window closes then
    int64_t tripleGold = 0;                          // the same reward three times over costs that
    std::function<void(int id, int times)> claim{};  // where more than the id is asked for; else the event's own
    std::string promise{};                           // in golden letters, while there are no rewards to show
    struct Example {
        static constexpr int kIngots = 21000101, kBoundIngots = 21000111;
        int item = 0;
        std::string amount{};  // of it
    } example{};               // before them: what a promise means
};
EventPage::Maker giftPage(GiftPage how);
/// Nothing is taken there: the rules over it say everything.
EventPage::Maker picturePage(std::string picture);
