#pragma once
#include <cstdint>
#include <string_view>

#include "gamecore/manager/Event.h"

/// A number of the role that changed.
struct RoleChange {
    std::string_view fieldName;
    int64_t newValue = 0, oldValue = 0;
};
struct ExpChange {
    int64_t newValue = 0, oldValue = 0;
    int64_t changeExpValue = 0;  // gained, also over several levels
    int lvGap = 0;
};
struct LevelChange {
    int newValue = 0, oldValue = 0;
    int64_t oldExp = 0;
};

namespace EventType {
inline constexpr Event<RoleChange> ROLE_MP_HP_CHANGED{"ROLE_MP_HP_CHANGED"};
inline constexpr Event<RoleChange> ROLE_SUB_HP_CHANGED{"ROLE_SUB_HP_CHANGED"};  // a loss
inline constexpr Event<ExpChange> ROLE_EXP_CHANGED{"ROLE_EXP_CHANGED"};
inline constexpr Event<LevelChange> ROLE_LEVEL_CHANGED{"ROLE_LEVEL_CHANGED"};
inline constexpr Event<RoleChange> ROLE_COMBAT_POWER_CHANGED{"ROLE_COMBAT_POWER_CHANGED"};
inline constexpr Event<RoleChange> ROLE_GOLD_CHANGED{"ROLE_GOLD_CHANGED"};
inline constexpr Event<RoleChange> ROLE_BGOLD_CHANGED{"ROLE_BGOLD_CHANGED"};
inline constexpr Event<RoleChange> ROLE_SILVER_CHANGED{"ROLE_SILVER_CHANGED"};
inline constexpr Event<RoleChange> ROLE_BSILVER_CHANGED{"ROLE_BSILVER_CHANGED"};
inline constexpr Event<RoleChange> ROLE_VIP_LEVEL_CHANGED{"ROLE_VIP_LEVEL_CHANGED"};
inline constexpr Event<RoleChange> ROLE_SUPER_VIP_LEVEL_CHANGE{"ROLE_SUPER_VIP_LEVEL_CHANGE"};
inline constexpr Event<RoleChange> ROLE_SOUL_CHANGED{"ROLE_SOUL_CHANGED"};
inline constexpr Event<RoleChange> ROLE_GRADE_CHANGED{"ROLE_GRADE_CHANGED"};
inline constexpr Event<RoleChange> ROLE_PKPOINT_CHANGED{"ROLE_PKPOINT_CHANGED"};
inline constexpr Event<RoleChange> ROLE_NEXT_LEVEL_CULTIVATION_CHANGE{"ROLE_NEXT_LEVEL_CULTIVATION_CHANGE"};
inline constexpr Event<int64_t> ROLE_FAMILY_CONTRIBUTE_CHANGE_A{"ROLE_FAMILY_CONTRIBUTE_CHANGE_A"};
inline constexpr Event<> ROLE_TEAM_ID_CHANGED{"ROLE_TEAM_ID_CHANGED"};
inline constexpr Event<> ROLE_ACTOR_BUFFS_CHANGE{"ROLE_ACTOR_BUFFS_CHANGE"};  // the record has the new ones
inline constexpr Event<> FLESH_SYSTEM_NOTICE{"FLESH_SYSTEM_NOTICE"};          // conditions on the level may be met now
inline constexpr Event<OpenClose> OPEN_CLOSE_ROLE_VIEW{"OPEN_CLOSE_ROLE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW{"OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW"};
}  // namespace EventType
