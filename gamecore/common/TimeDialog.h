#pragma once
#include <functional>
#include <string>

class Node;

namespace ui {

/// A question with a countdown; at zero the second button's action runs by itself.
struct TimeDialogOptions {
    std::string msg;
    int time = 5;
    struct {
        std::string text;
        std::function<void()> action;
    } first{"取消", {}}, second{"确定", {}};
};
Node* createTimeDialog(TimeDialogOptions options);  // nothing when the time is up already

/// A dark cover with a turning ring that swallows every touch until the caller removes it.
Node* createWaitingView(float darkness = 0.5f);

/// A text with a countdown, then `fn` (maintenance: the game ends).
Node* showWarnView(const std::string& text, int seconds, std::function<void()> fn);

}  // namespace ui
