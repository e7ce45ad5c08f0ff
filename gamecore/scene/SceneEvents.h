#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "gamecore/manager/CoreEvents.h"

struct HideSetting {
    std::string hideType;  // "role", "roletitle", "selftitle", "skilleffect", "godWar"
    bool isHide = false;
};

struct NpcTalk : OpenClose {
    int npcid = 0;
    int tabIndex = 0;         // of the window that he opens
    bool ignoreTask = false;  // whatever quests he has
};

/// The player's own companion, as the map sees her.
struct CompanionLife {
    int64_t hp = 0, max_hp = 0;
};

struct AutoFight {
    bool on = false, byHand = false;  // by his own button, not by a rule
};

namespace EventType {
inline constexpr Event<CompanionLife> COMPANION_LIFE_CHANGED{"COMPANION_LIFE_CHANGED"};
inline constexpr Event<> MY_FIGHT_BEGINS{"MY_FIGHT_BEGINS"};                     // the first blow after some peace
inline constexpr Event<int> SKILL_START{"SKILL_START"};                          // cast this skill
inline constexpr Event<std::optional<bool>> TO_AUTO_FIGHT{"TO_AUTO_FIGHT"};      // no value: the other way round
inline constexpr Event<AutoFight> AUTO_FIGHT_CHANGED{"AUTO_FIGHT_CHANGED"};      // told after it
inline constexpr Event<HideSetting> HIDE_SETTING_UPDATE{"HIDE_SETTING_UPDATE"};  // of others on the map
inline constexpr Event<int> SKILL_OPEN{"SKILL_OPEN"};                            // a skill that stays on was switched
inline constexpr Event<bool> NOTIFY_SAFE_AREA{"NOTIFY_SAFE_AREA"};               // entered or left one
inline constexpr Event<> NOTIFY_MAP_SLICE_ENTER{"NOTIFY_MAP_SLICE_ENTER"};
inline constexpr Event<> MAP_TRANSFER_SUCC{"MAP_TRANSFER_SUCC"};
inline constexpr Event<int> MONSTER_INFO_DEAD{"MONSTER_INFO_DEAD"};  // its kind
inline constexpr Event<int64_t> MONSTER_DEAD{"MONSTER_DEAD"};
inline constexpr Event<int64_t> M_MAP_QUIT_TOC{"M_MAP_QUIT_TOC"};  // a player leaves the map
inline constexpr Event<> NO_DROP_PICKUP{"NO_DROP_PICKUP"};
inline constexpr Event<> MAY_UPDATE_MY_SKIN{"MAY_UPDATE_MY_SKIN"};
inline constexpr Event<NpcTalk> OPEN_NPC_TALK_VIEW{"OPEN_NPC_TALK_VIEW"};
}  // namespace EventType
