#pragma once
#include <cstdint>
#include <memory>
#include <string_view>

#include "gamecore/manager/Event.h"
#include "proto/p_goods.h"

struct jinjie_skillRow;
struct m_role2_getroleattr_toc;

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

/// A system that advances, to be led on.
struct AdvanceWindow : OpenClose {
    int loadposition = 0;
};
/// A skill that its system unlocks with an order.
struct SystemSkillWindow : OpenClose {
    const jinjie_skillRow* skill = nullptr;
    int order = 0;       // that the system has by now
    int heavenGift = 0;  // instead of a row: the gift of this system
};
using OtherRole = std::shared_ptr<const m_role2_getroleattr_toc>;  // to look at only; none: the own one
/// The role window, with a choice of what it shows first.
struct RoleWindow {
    int index = 0;          // tab, from 1; 0: the character
    int loadPositions = 0;  // or the tab of this advance system
    OtherRole other;
    bool openAdvanceView = false;  // goes on to the dialog that leads the tab's system on
};
/// What alchemy and magic seals add.
struct AdvancedAttrWindow : OpenClose {
    OtherRole other;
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
inline constexpr Event<RoleChange> FAMILY_ID_CHANGE_HANDLER{"FAMILY_ID_CHANGE_HANDLER"};  // another guild, or none
inline constexpr Event<RoleChange> ROLE_SOUL_CHANGED{"ROLE_SOUL_CHANGED"};
inline constexpr Event<RoleChange> ROLE_GRADE_CHANGED{"ROLE_GRADE_CHANGED"};
inline constexpr Event<RoleChange> ROLE_PKPOINT_CHANGED{"ROLE_PKPOINT_CHANGED"};
inline constexpr Event<RoleChange> ROLE_NEXT_LEVEL_CULTIVATION_CHANGE{"ROLE_NEXT_LEVEL_CULTIVATION_CHANGE"};
inline constexpr Event<int64_t> ROLE_FAMILY_CONTRIBUTE_CHANGE_A{"ROLE_FAMILY_CONTRIBUTE_CHANGE_A"};
inline constexpr Event<> ROLE_TEAM_ID_CHANGED{"ROLE_TEAM_ID_CHANGED"};
inline constexpr Event<> ROLE_ACTOR_BUFFS_CHANGE{"ROLE_ACTOR_BUFFS_CHANGE"};  // the record has the new ones
inline constexpr Event<> FLESH_SYSTEM_NOTICE{"FLESH_SYSTEM_NOTICE"};          // conditions on the level may be met now
inline constexpr Event<> ROLE_EQUIP_CHANGED{"ROLE_EQUIP_CHANGED"};            // put on or taken off
inline constexpr Event<p_goods> EQUIP_AUTO_LOAD{"EQUIP_AUTO_LOAD"};           // the server put this on
inline constexpr Event<> TITLE_INFO_BACK{"TITLE_INFO_BACK"};                  // titles came, or were put on or off
inline constexpr Event<> MOUNT_RIDE_SUCC{"MOUNT_RIDE_SUCC"};
inline constexpr Event<int> HORSE_START_DEFAULT{"HORSE_START_DEFAULT"};  // ride this mount; 0: the usual one
inline constexpr Event<> M_JINJIE_SKILL_UP_TOC{"M_JINJIE_SKILL_UP_TOC"};
inline constexpr Event<> FLESH_PEIYANG_SHUXING_VIEW{"FLESH_PEIYANG_SHUXING_VIEW"};

inline constexpr Event<OpenClose> OPEN_CLOSE_ROLE_VIEW{"OPEN_CLOSE_ROLE_VIEW"};
inline constexpr Event<RoleWindow> OPEN_ROLE_WINDOW{"OPEN_ROLE_WINDOW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_TITLE_VIEW{"OPEN_CLOSE_TITLE_VIEW"};
inline constexpr Event<AdvanceWindow> OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW{"OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW"};
inline constexpr Event<SystemSkillWindow> OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW{
    "OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW"};
inline constexpr Event<SystemSkillWindow> OPEN_CLOSE_ADVANCED_SYS_SKILL_ACTIVITE_VIEW{
    "OPEN_CLOSE_ADVANCED_SYS_SKILL_ACTIVITE_VIEW"};
inline constexpr Event<AdvancedAttrWindow> REQUEST_ADVANCEDATTR_VIEW{"REQUEST_ADVANCEDATTR_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW{"OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW"};
}  // namespace EventType
