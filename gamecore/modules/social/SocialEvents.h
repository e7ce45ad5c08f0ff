#pragma once
#include <string>

#include "gamecore/manager/Event.h"

/// What the letter window starts with.
struct LetterWindow : OpenClose {
    enum Tab { Read = 1, Write = 2 };
    std::string name;       // whom to write to
    bool toFamily = false;  // to the whole guild
};

/// The window that holds friends, letters and the team.
struct SocialWindow : OpenClose {
    enum Tab { Friends = 1, Letters, Team };
    int subindex = 0;  // the tab within; 0: its own choice
    std::string name;  // for a letter, as above
    bool toFamily = false;
};

namespace EventType {
inline constexpr Event<SocialWindow> OPEN_CLOSE_SOCIAL_VIEW{"OPEN_CLOSE_SOCIAL_VIEW"};
inline constexpr Event<SocialWindow> REQUEST_CHANGE_SOCIAL_CHANNEL{"REQUEST_CHANGE_SOCIAL_CHANNEL"};  // if it is open
inline constexpr Event<OpenClose> OPEN_CLOSE_FRIEND_VIEW{"OPEN_CLOSE_FRIEND_VIEW"};  // `index`: which list
inline constexpr Event<OpenClose> OPEN_CLOSE_TEAM_VIEW{"OPEN_CLOSE_TEAM_VIEW"};      // `index`: a TeamView::Which
inline constexpr Event<LetterWindow> OPEN_CLOSE_MAIL_VIEW{"OPEN_CLOSE_MAIL_VIEW"};
}  // namespace EventType
