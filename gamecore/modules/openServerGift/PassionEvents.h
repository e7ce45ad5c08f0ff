#pragma once
#include <string>

#include "gamecore/manager/Event.h"

/// The pieces of one class among which the castle's lord chooses.
struct OpenTaoZhuang : OpenClose {
    std::string title;
};
namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_7_DAY_LOGIN_VIEW{"OPEN_CLOSE_7_DAY_LOGIN_VIEW"};  // index: a tab
inline constexpr Event<OpenTaoZhuang> OPEN_CLOSE_TAO_ZHUANG_VIEW{"OPEN_CLOSE_TAO_ZHUANG_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CUR_RANK_VIEW{"OPEN_CLOSE_CUR_RANK_VIEW"};  // index: a tab of the hub
inline constexpr Event<OpenClose> OPEN_CLOSE_SERVER_Gift_VIEW{"OPEN_CLOSE_SERVER_Gift_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENG_QI_TIPS_VIEW{"OPEN_CLOSE_SHENG_QI_TIPS_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SKILL_SHOW_VIEW{
    "OPEN_CLOSE_SKILL_SHOW_VIEW"};  // index: SkillShowView::Kind
}  // namespace EventType
