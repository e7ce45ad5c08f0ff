#pragma once
#include "gamecore/manager/Event.h"

struct SkillWindow : OpenClose {
    int skillId = 0;
};

namespace EventType {
inline constexpr Event<> UPDATE_MAIN_UI_SKILL_VIEW{"UPDATE_MAIN_UI_SKILL_VIEW"};  // the learned skills changed
inline constexpr Event<> HAS_YIHUO_SKILL{"HAS_YIHUO_SKILL"};  // a strange flame taught him one that takes rage
inline constexpr Event<> UP_ZHIYAO_LV{"UP_ZHIYAO_LV"};        // of making medicine
inline constexpr Event<> REFRESH_ZHI_YAO_HUOLI{"REFRESH_ZHI_YAO_HUOLI"};  // the energy for it
inline constexpr Event<> CLEAR_SKILL_SHORT_CUT{"CLEAR_SKILL_SHORT_CUT"};
inline constexpr Event<SkillWindow> OPEN_CLOSE_SKILL_LEARN_TIPS_VIEW{"OPEN_CLOSE_SKILL_LEARN_TIPS_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SKILL_VIEW{"OPEN_CLOSE_SKILL_VIEW"};
}  // namespace EventType
