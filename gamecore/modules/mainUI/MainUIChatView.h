#pragma once
#include "engine/node/Node.h"

class LabelContentUtil;
struct ChatRecord;

/// The latest lines of chat, the way to the chat window, and loudspeaker texts that run through above.
class MainUIChatView : public Node {
public:
    static constexpr Size kSize{296, 119};
    MainUIChatView();
    void onEnter() override;

private:
    void addLine(const ChatRecord& record);
    void nextLaba();
    LabelContentUtil* lines_;
    Ref<> banner_;
};
