#pragma once
#include "gamecore/manager/Event.h"
#include "proto/p_dabao_boss.h"

namespace EventType {
/// 1 who can be beaten now, 2 personal ones, 3 scores, 4 those of the month card, 5 all.
inline constexpr Event<OpenClose> OPEN_CLOSE_BOSSFB_VIEW{"OPEN_CLOSE_BOSSFB_VIEW"};
inline constexpr Event<OpenClose> OPEN_BOSS_SUBVIEW_FROM_CHAT{"OPEN_BOSS_SUBVIEW_FROM_CHAT"};  // a team's call
inline constexpr Event<> REQUEST_DABAO_FB_INFO{"REQUEST_DABAO_FB_INFO"};  // asks for the state of all bosses again
inline constexpr Event<> UPDATE_GOLDBOSS_STATE{"UPDATE_GOLDBOSS_STATE"};
inline constexpr Event<p_dabao_boss> THEME_BOSS_INFO{"THEME_BOSS_INFO"};
}  // namespace EventType
