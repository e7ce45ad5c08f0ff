#pragma once
#include <cstdint>

#include "gamecore/manager/Event.h"

struct m_copy_next_wave_toc;
struct m_copy_sweep_toc;
struct m_dabao_fb_boss_toc;
struct p_dabao_boss;

/// The reward of a dungeon that was cleared, or swept: once, or several times over?
struct DungeonReward : OpenClose {
    int mapId = 0;
    bool isSweep = false;
};

namespace EventType {
// Every instance
inline constexpr Event<int64_t> UPDATE_SPARE_TIME{"UPDATE_SPARE_TIME"};  // the map's end: see MapTime.h
inline constexpr Event<int> REQUEST_COMMON_FB_ENTER{
    "REQUEST_COMMON_FB_ENTER"};  // to this map; there is no other answer
inline constexpr Event<> REQUEST_COMMON_FB_QUIT{"REQUEST_COMMON_FB_QUIT"};
inline constexpr Event<> SHOW_GUIDE_TIP_LEAVE{"SHOW_GUIDE_TIP_LEAVE"};  // nothing is left to do here

// Dungeons with entries a day (include "proto/dungeon.h" to read the messages)
inline constexpr Event<m_copy_next_wave_toc> NEXT_WAVE_BOSS{"NEXT_WAVE_BOSS"};  // they come; DungeonModel::run knows
inline constexpr Event<int> M_COPY_QUIT_TOC{"M_COPY_QUIT_TOC"};                 // he left this map
inline constexpr Event<int> M_COPY_SWEEP_TOC{"M_COPY_SWEEP_TOC"};  // this one was swept, or the sweep's reward taken
inline constexpr Event<m_copy_sweep_toc> SHOW_ACTIVITY_TIP{"SHOW_ACTIVITY_TIP"};  // what a sweep has brought
inline constexpr Event<> UPDATE_COPY_REMAIN_NUM{"UPDATE_COPY_REMAIN_NUM"};        // entries left have changed
inline constexpr Event<DungeonReward> OPEN_CLOSE_DUNGEON_REWARD_VIEW{"OPEN_CLOSE_DUNGEON_REWARD_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ACTIVITY_REWARD_VIEW{
    "OPEN_CLOSE_ACTIVITY_REWARD_VIEW"};  // the same in the daily dungeon around the player, beside the game

// Maps where bosses are hunted
inline constexpr Event<m_dabao_fb_boss_toc> M_DABAO_FB_BOSS_TOC{"M_DABAO_FB_BOSS_TOC"};
inline constexpr Event<p_dabao_boss> M_DABAO_FB_BOSS_UPDATE_TOC{"M_DABAO_FB_BOSS_UPDATE_TOC"};

// Windows
inline constexpr Event<OpenClose> OPEN_CLOSE_EVERYDAY_FB_VIEW{"OPEN_CLOSE_EVERYDAY_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CAILIAO_FB_VIEW{"OPEN_CLOSE_CAILIAO_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ANQUANGUAJI_FB_VIEW{"OPEN_CLOSE_ANQUANGUAJI_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_NEWPLAYER_DABAO_FB_VIEW{"OPEN_CLOSE_NEWPLAYER_DABAO_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_VIP_DABAO_FB_VIEW{"OPEN_CLOSE_VIP_DABAO_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_YUEKADABAO_VIEW{"OPEN_CLOSE_YUEKADABAO_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW{"OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_XUKONGHAIYU_FB_VIEW{"OPEN_CLOSE_XUKONGHAIYU_FB_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENDIAN_FB_VIEW{"OPEN_CLOSE_SHENDIAN_FB_VIEW"};  // the twelve temples
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENDIAN_VIEW{"OPEN_CLOSE_SHENDIAN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_JINJIE_BOSS_VIEW{"OPEN_CLOSE_JINJIE_BOSS_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_JINJIE_SUMMON_VIEW{"OPEN_CLOSE_JINJIE_SUMMON_VIEW"};
}  // namespace EventType
