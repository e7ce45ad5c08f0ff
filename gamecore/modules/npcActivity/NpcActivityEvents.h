#pragma once
#include "gamecore/manager/Event.h"

struct m_copy_sweep_toc;

namespace EventType {
/// The board of one kind of activity; index: see NpcActivityView::Kind.
inline constexpr Event<OpenClose> OPEN_CLOSE_NPC_ACTIVITY_VIEW{"OPEN_CLOSE_NPC_ACTIVITY_VIEW"};
/// The reward of the dungeon around the player: once, or three times over?
inline constexpr Event<OpenClose> OPEN_CLOSE_ACTIVITY_REWARD_VIEW{"OPEN_CLOSE_ACTIVITY_REWARD_VIEW"};
/// What a sweep has brought (include "proto/dungeon.h" to read it).
inline constexpr Event<m_copy_sweep_toc> SHOW_ACTIVITY_TIP{"SHOW_ACTIVITY_TIP"};
}  // namespace EventType
