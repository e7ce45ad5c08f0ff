#pragma once
#include "gamecore/manager/Event.h"
#include "proto/bossfb.h"

/// Loot of a boss that several have beaten.
struct BossLoot : OpenClose {
    m_team_boss_roll_info_toc param;
};

namespace EventType {
/// 1 who can be beaten now, 2 personal ones, 3 scores, 4 those of the month card, 5 all.
inline constexpr Event<OpenClose> OPEN_CLOSE_BOSSFB_VIEW{"OPEN_CLOSE_BOSSFB_VIEW"};
inline constexpr Event<OpenClose> OPEN_BOSS_SUBVIEW_FROM_CHAT{"OPEN_BOSS_SUBVIEW_FROM_CHAT"};  // a team's call
inline constexpr Event<> REQUEST_DABAO_FB_INFO{"REQUEST_DABAO_FB_INFO"};  // asks for the state of all bosses again
inline constexpr Event<> UPDATE_GOLDBOSS_STATE{"UPDATE_GOLDBOSS_STATE"};
inline constexpr Event<p_dabao_boss> THEME_BOSS_INFO{"THEME_BOSS_INFO"};
inline constexpr Event<m_dabao_fb_info_toc> FESTIVAL_BOSS_INFO{"FESTIVAL_BOSS_INFO"};  // those of holidays among all

inline constexpr Event<OpenClose> OPEN_CLOSE_GRADEBOSS_VIEW{"OPEN_CLOSE_GRADEBOSS_VIEW"};  // whom the reborn may face
inline constexpr Event<int> REQUEST_GRADE_BOSS_FETCH{"REQUEST_GRADE_BOSS_FETCH"};  // 1 once, 2 several times over
inline constexpr Event<OpenClose> OPEN_CLOSE_GRADEBOSS_FINISH_VIEW{"OPEN_CLOSE_GRADEBOSS_FINISH_VIEW"};
inline constexpr Event<BossLoot> OPEN_CLOSE_TEAM_BOSS_DROP_VIEW{"OPEN_CLOSE_TEAM_BOSS_DROP_VIEW"};

// Bosses of the hunting grounds: those that the player's rebirth admits, and all. Only one of the two is open.
inline constexpr Event<OpenClose> OPEN_CLOSE_DABAONPC_VIEW{"OPEN_CLOSE_DABAONPC_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_DABAOOUTLINE_VIEW{"OPEN_CLOSE_DABAOOUTLINE_VIEW"};
}  // namespace EventType
