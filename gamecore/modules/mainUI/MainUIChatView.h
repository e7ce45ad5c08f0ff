#pragma once
#include "engine/node/Node.h"

class LabelContentUtil;
struct ChatRecord;

/// The latest lines of chat with the button of the chat window at their left, loudspeaker texts that run through above,
/// and above all of it what waits for the player. Its origin is the lower left corner of the room it was given.
class MainUIChatView : public Node {
public:
    explicit MainUIChatView(float room);  // its width, beside the companion's head
    void onEnter() override;

private:
    void addLine(const ChatRecord& record);
    void addSpeaker(const ChatRecord& record);
    void nextLaba();
    void createMainuiVoiceBtn();  // members of a guild talk
    void fit();                   // no higher than what is there
    bool isTight() const;         // who uses the loudspeaker stands above his words
    float room_, width_;          // of all, of the lines
    LabelContentUtil* lines_;
    Node *strip_, *back_, *pushes_;
    Ref<> banner_, voice_;
};
