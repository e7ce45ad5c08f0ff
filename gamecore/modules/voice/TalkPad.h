#pragma once
#include "engine/node/Node.h"

/// Hold it and speak; let go beside it, and nothing was said.
class TalkPad : public Node {
public:
    struct Look {
        const char *idle, *held;
        Size size;
        std::string text;
    };
    explicit TalkPad(Look look);
    void onExit() override;

private:
    bool isHeld(Vec2 screenPoint) const;
    void light(bool on);
    void letGo(bool says);
    Node *idle_, *held_;
};
