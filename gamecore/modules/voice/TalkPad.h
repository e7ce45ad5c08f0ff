#pragma once
#include "gamecore/ui/BaseLayer.h"

/// Hold it and speak; let go beside it, and nothing was said.
class TalkPad : public BaseLayer {
public:
    struct Look {
        const char *idle, *held;
        Size size;
        std::string text;
    };
    explicit TalkPad(Look look);
    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onExit() override;

private:
    bool isHeld(Vec2 screenPoint) const;
    void light(bool on);
    Node *idle_, *held_;
};
