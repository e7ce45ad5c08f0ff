#pragma once
#include "gamecore/modules/chat/ChatPage.h"
#include "gamecore/ui/UITabBasePanel.h"

/// The chat: a tab for each channel, and one for what the player wants to hear.
class ChatView : public UITabBasePanel {
public:
    explicit ChatView(const ChatWindow& how);
    void talkTo(const std::string& name);  // in private
    void write(const std::string& text);   // into the input, where the channel has one

private:
    Owned<Node> newPage(ChatChannel channel, Size room);
    ChatPage::Talk talk_;
    std::string copied_;
};
