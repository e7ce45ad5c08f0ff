#pragma once
#include <string>

#include "gamecore/manager/Event.h"

/// What a guide tells over the whole screen, until it is tapped.
struct GirlTip : OpenClose {
    std::string msg;
};
namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_QUANMINGKUAFU_VIEW{"OPEN_CLOSE_QUANMINGKUAFU_VIEW"};  // by a page's number
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSS_SERVER_ONE_VS_ONE_VIEW{"OPEN_CLOSE_CROSS_SERVER_ONE_VS_ONE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CSONEVSONE_RANK_VIEW{"OPEN_CLOSE_CSONEVSONE_RANK_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW{
    "OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_BATTLE_TEAM_LIST_VIEW{"OPEN_CLOSE_BATTLE_TEAM_LIST_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_INVITE_LIST_VIEW{"OPEN_CLOSE_INVITE_LIST_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CS_CLIMB_TOWER_VIEW{"OPEN_CLOSE_CS_CLIMB_TOWER_VIEW"};  // 0: the way in
inline constexpr Event<OpenClose> OPEN_CLOSE_CS_BATTLE_CHEST_VIEW{"OPEN_CLOSE_CS_BATTLE_CHEST_VIEW"};
inline constexpr Event<GirlTip> OPEN_CLOSE_GIRL_TIPS_VIEW{"OPEN_CLOSE_GIRL_TIPS_VIEW"};
}  // namespace EventType
