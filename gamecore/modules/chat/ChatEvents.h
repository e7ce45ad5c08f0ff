#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagEvents.h"

/// The numbers are also the chat window's tabs.
enum class ChatChannel : uint8_t { None, Setting, Private, Near, Family, System, World, Cross, Team, Laba = 100 };

/// One line of chat. The markup has no sizes: each view shows it in its own.
struct ChatRecord {
    ChatChannel channel = ChatChannel::System;
    std::string channeltag, titlemsg, contentmsg;
    int64_t speakerId = 0;  // 0: an announcement
    std::string speaker;    // whose portrait leads to him
    int head = 0;
    int vip = 0;          // month card, shown as a badge
    bool silent = false;  // stays out of the list of everything
    int showOff = 0;      // the template it was filled from, with these values
    std::vector<std::string> params;
    std::string voice_guid;  // he can be heard
    int voice_len = 0;       // seconds
};

struct ChatWindow : OpenClose {
    ChatChannel index = ChatChannel::System;  // None: the one that was shown last
    std::string role_name;                    // whom to talk to
    std::string copy_name;                    // written into the input
};
struct ChatMessage {
    ChatChannel channel = ChatChannel::World;
    std::string msg;
    bool shield = false;
    std::string privateChatName;
    std::string voice_guid;  // the words of a recording
    int voice_len = 0;       // seconds
};
/// Flowers that rain over the screen.
struct FlowerEffect : OpenClose {
    int type = 0;  // template of the announcement
    int time = 0;  // seconds
};

namespace EventType {
inline constexpr Event<ChatRecord> MAINUI_CHATMESSAGE_ADD{"MAINUI_CHATMESSAGE_ADD"};
inline constexpr Event<> CHAT_LABA_DISPLAY{"CHAT_LABA_DISPLAY"};  // a loudspeaker text waits
inline constexpr Event<ChatWindow> OPEN_CLOSE_CHAT_VIEW{"OPEN_CLOSE_CHAT_VIEW"};
inline constexpr Event<ChatMessage> SEND_CHAT_MESSAGE{"SEND_CHAT_MESSAGE"};
inline constexpr Event<FlowerEffect> OPEN_CLOSE_FLOWER_EFFECT_VIEW{"OPEN_CLOSE_FLOWER_EFFECT_VIEW"};
inline constexpr Event<> YIJIERUQING_FLESH_GUIDE{"YIJIERUQING_FLESH_GUIDE"};  // the invaders' next wave is here
inline constexpr Event<ItemWindow> OPEN_CLOSE_CHAT_LABA_VIEW{"OPEN_CLOSE_CHAT_LABA_VIEW"};
}  // namespace EventType
