#pragma once
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/ui/BaseLayer.h"

class ChatInput;
class EmotePanel;
class LabelContentUtil;
class ScrollArea;
class UIButton;

/// One channel: what was said, and a field to say something.
class ChatPage : public BaseLayer {
public:
    /// What stays when another channel is chosen.
    struct Talk {
        std::string partner;   // of the private channel
        int64_t lastSaid = 0;  // server seconds
        std::string typed{};   // and not said yet
    };
    ChatPage(Size room, ChatChannel channel, Talk& talk);
    void onEnter() override;
    void onExit() override;
    void write(const std::string& text);  // into the input

private:
    void addLine(const ChatRecord& record);
    void send();
    void sendPosition();
    ChatChannel spokenIn() const;
    bool mayTalk();
    void say(const std::string& text, bool shield);
    void showTalkPad(bool shown);

    const ChatChannel channel_;
    Talk& talk_;
    ScrollArea* area_;
    LabelContentUtil* lines_;
    ChatInput* input_;
    std::vector<Node*> typing_;
    Ref<> pad_, switch_;  // of a guild on a phone
    Ref<EmotePanel> emotes_;
};

/// What the channel's tab and lines are marked with.
Color toneOf(ChatChannel channel);

/// Which channels the player wants to hear.
Owned<Node> newChatSettings(Size room);
