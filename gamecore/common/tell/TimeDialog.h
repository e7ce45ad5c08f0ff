#pragma once
#include <functional>
#include <string>

class Node;

namespace ui {

/// A question with a countdown; at zero the second button's action runs by itself.
struct TimeDialogOptions {
    std::string msg;
    int time = 5;
    struct Button {
        std::string text;
        std::function<void()> action;
    };
    Button first{"取 消", {}}, second{"确 定", {}};
    bool onlySecond = false;  // nothing to choose: no first button, no close button
};
Node* createTimeDialog(TimeDialogOptions options);  // nothing when the time is up already

/// A text with a countdown, then `fn` (maintenance: the game ends).
Node* showWarnView(const std::string& text, int seconds, std::function<void()> fn);

/// A dark cover with a turning ring that swallows every touch until the caller removes it.
Node* createWaitingView(float darkness = 0.5f);

}  // namespace ui
