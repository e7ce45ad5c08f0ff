#pragma once
#include <functional>
#include <string>

#include "engine/node/Node.h"

class EditBox;
class HtmlLabel;

/// A field for a message with emotes: they are codes while it is typed and pictures afterwards.
class ChatInput : public Node {
public:
    struct Options {
        Size size;
        std::string placeholder;
        /// What stays of a typed text; the former one is what was there before.
        std::function<std::string(const std::string& typed, const std::string& former)> settle;
        std::function<void()> onChange;
    };
    explicit ChatInput(Options options);
    const std::string& getString() const { return text_; }
    void setString(const std::string& text);
    /// The end of typing has just changed the text. It may be the tap on "send" that ended it: that one sends nothing
    /// which the player has not read.
    bool isCorrected() const;
    std::string getText() const override { return text_; }

private:
    void show();

    Options options_;
    EditBox* box_;
    Node* window_;
    HtmlLabel* shown_;
    std::string text_, former_;  // now, and before it was edited
    double correctedAt_ = -1e9;  // clock seconds
};
