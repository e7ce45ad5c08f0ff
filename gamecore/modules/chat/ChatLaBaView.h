#pragma once
#include "gamecore/ui/BasePanel.h"

class ChatInput;
class EmotePanel;
class Label;

/// A loudspeaker: one short text that everybody on the server reads.
class ChatLaBaView : public BasePanel {
public:
    explicit ChatLaBaView(int64_t labaId);

private:
    void send();
    void write(const std::string& text);

    const int64_t labaId_;
    ChatInput* input_;
    Label* remaining_;
    Ref<EmotePanel> emotes_;
};
