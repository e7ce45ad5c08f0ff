#pragma once
#include <string>

#include "gamecore/manager/Event.h"

/// Who has won the city.
struct ZhaoShu : OpenClose {
    std::string guild, lord;
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CASTELLAN_VIEW{"OPEN_CLOSE_CASTELLAN_VIEW"};  // a statue, by its Figure
inline constexpr Event<ZhaoShu> OPEN_CLOSE_ZHAO_SHU_VIEW{"OPEN_CLOSE_ZHAO_SHU_VIEW"};      // a new lord is proclaimed
inline constexpr Event<OpenClose> OPEN_CLOSE_SIGN_UP_VIEW{"OPEN_CLOSE_SIGN_UP_VIEW"};  // a guard, by SignUpView::Style
inline constexpr Event<OpenClose> OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW{"OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW"};
inline constexpr Event<> FIRST_LORD_REWARDED{"FIRST_LORD_REWARDED"};  // who won the city first after a merge
}  // namespace EventType
