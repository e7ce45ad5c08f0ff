/*
 * Names the signals that open and close the death, world boss and hero trial views, and those that
 * announce a death or a revival. Events with OpenClose need that argument; the others carry
 * nothing.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_BOSS_REBORN_VIEW{"OPEN_CLOSE_BOSS_REBORN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_WORLD_BOSS_FB_VIEW{
    "OPEN_CLOSE_WORLD_BOSS_FB_VIEW"};  // index 2: the guild's
inline constexpr Event<OpenClose> OPEN_CLOSE_HERO_TRIAL_VIEW{"OPEN_CLOSE_HERO_TRIAL_VIEW"};
inline constexpr Event<> ROLE_DEAD_NOTIFY{"ROLE_DEAD_NOTIFY"};  // died in a story instance
inline constexpr Event<> ROLE_KILLED{"ROLE_KILLED"};            // by somebody
inline constexpr Event<> REBORTH_SUCCESS{"REBORTH_SUCCESS"};
inline constexpr Event<> ROLE2_RELIVE_RETURN{"ROLE2_RELIVE_RETURN"};
}  // namespace EventType
