/*
 * Gives the fair's windows typed events that open and close them, so that a sender needs to know
 * no window's class. Two events carry a payload of their own, the length of a fireworks show and
 * the prizes of a reward tip; the others carry a plain OpenClose.
 */
#pragma once
#include <vector>

#include "gamecore/manager/Event.h"
#include "proto/p_reward.h"

struct FireworkShow : OpenClose {
    // Counted down once every two seconds until zero: 15 gives 14 ticks with bursts, and the
    // fifteenth ends the show after 30 seconds.
    int time = 15;  // bursts and pauses of two seconds
};
/// What was won, over the whole screen.
struct RewardTip : OpenClose {
    // The number picks the title picture, so Prayer needs title1.png; keep the order in step with
    // the pictures.
    enum Title { None, Prayer, Feast, Treasure };
    Title title = None;
    std::vector<p_reward> itemList;
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_MISC_ACTIVITY_VIEW{"OPEN_CLOSE_MISC_ACTIVITY_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_BUY_FLOWER_VIEW{"OPEN_CLOSE_BUY_FLOWER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_QUE_QIAO_HUI_VIEW{"OPEN_CLOSE_QUE_QIAO_HUI_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_JIERIDACAN_VIEW{"OPEN_CLOSE_JIERIDACAN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_JIERIREWARDS_VIEW{"OPEN_CLOSE_JIERIREWARDS_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_MISC_RANK_VIEW{"OPEN_CLOSE_MISC_RANK_VIEW"};
inline constexpr Event<FireworkShow> OPEN_CLOSE_FIREWORK_EFFECT_VIEW{"OPEN_CLOSE_FIREWORK_EFFECT_VIEW"};
inline constexpr Event<RewardTip> OPEN_CLOSE_REWARD_FULLSCREEN_TIP{"OPEN_CLOSE_REWARD_FULLSCREEN_TIP"};
inline constexpr Event<OpenClose> ALERT_ENTER_RANDOM_FB_VIEW{
    "ALERT_ENTER_RANDOM_FB_VIEW"};  // index: the townsman who leads there
}  // namespace EventType
