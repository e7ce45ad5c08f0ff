#pragma once
#include <string>

#include "gamecore/manager/Event.h"

/// What the letter window starts with.
struct LetterWindow : OpenClose {
    enum Tab { Read = 1, Write = 2 };
    std::string name;       // whom to write to
    bool toFamily = false;  // to the whole guild
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FRIEND_VIEW{"OPEN_CLOSE_FRIEND_VIEW"};  // `index`: which list
inline constexpr Event<OpenClose> OPEN_CLOSE_TEAM_VIEW{"OPEN_CLOSE_TEAM_VIEW"};      // `index`: a TeamView::Tab
inline constexpr Event<LetterWindow> OPEN_CLOSE_MAIL_VIEW{"OPEN_CLOSE_MAIL_VIEW"};
}  // namespace EventType
