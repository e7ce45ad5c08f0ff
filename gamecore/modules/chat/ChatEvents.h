#pragma once
#include <string>

#include "gamecore/manager/Event.h"

enum class ChatChannel : uint8_t { Setting = 1, Private, Near, Family, System, World, Cross, Team, Laba = 100 };

/// One line of chat. The markup has no sizes: each view shows it in its own.
struct ChatRecord {
    ChatChannel channel = ChatChannel::System;
    std::string channeltag, titlemsg, contentmsg;
    int64_t speakerId = 0;
    int vip = 0;          // month card, shown as a badge
    bool silent = false;  // stays out of the list of everything
};

struct ChatWindow : OpenClose {
    ChatChannel index = ChatChannel::System;
    std::string role_name;  // whom to talk to
};
struct ChatMessage {
    ChatChannel channel = ChatChannel::World;
    std::string msg;
    bool shield = false;
    std::string privateChatName;
};

namespace EventType {
inline constexpr Event<ChatRecord> MAINUI_CHATMESSAGE_ADD{"MAINUI_CHATMESSAGE_ADD"};
inline constexpr Event<> CHAT_LABA_DISPLAY{"CHAT_LABA_DISPLAY"};  // a loudspeaker text waits
inline constexpr Event<ChatWindow> OPEN_CLOSE_CHAT_VIEW{"OPEN_CLOSE_CHAT_VIEW"};
inline constexpr Event<ChatMessage> SEND_CHAT_MESSAGE{"SEND_CHAT_MESSAGE"};
}  // namespace EventType
