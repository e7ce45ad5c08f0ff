#pragma once
#include "gamecore/modules/family/FamilyDialogs.h"

class Label;
class ChatInput;
class EmotePanel;

/// A short call that the whole guild reads.
class FamilyLaBaView : public FamilyDialog {
public:
    FamilyLaBaView();

private:
    void send();
    ChatInput* input_;
    Label* remaining_;
    Ref<EmotePanel> emotes_;
};
