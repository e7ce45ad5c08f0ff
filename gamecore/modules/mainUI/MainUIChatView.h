#pragma once
#include "engine/node/Node.h"

class LabelContentUtil;
struct ChatRecord;

/// The latest lines of chat with the button of the chat window at their left, and loudspeaker texts that run through
/// above. Its origin is the lower left corner of the room it was given.
class MainUIChatView : public Node {
public:
    static constexpr float kHeight = 168;  // with the banner
    explicit MainUIChatView(float room);
    void onEnter() override;

private:
    void addLine(const ChatRecord& record);
    void addSpeaker(const ChatRecord& record);
    void nextLaba();
    void createMainuiVoiceBtn();  // members of a guild talk
    float room_, width_;          // of all, of the lines
    LabelContentUtil* lines_;
    Node* strip_;
    Ref<> banner_, voice_;
};
