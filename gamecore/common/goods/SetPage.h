#pragma once
#include <string>
#include <vector>

#include "engine/node/Node.h"

/// What ten worn pieces give together once all have come to one level: the set that is active, the next one, and how
/// many pieces are there already. It stands on a page of its own; the room below is the view's.
class SetPage : public Node {
public:
    static constexpr float kWidth = 272, kPad = 18;
    struct Gain {
        std::string name, value;
    };
    struct Set {
        std::string name;
        std::vector<Gain> gains;  // two stand beside each other
    };
    struct Content {
        Set now, next;  // one without a name: none
        int pieces = 0, needed = 10;
        std::string condition;  // of the next one
        std::string complete;   // where none comes
    };
    /// `head` is the title's share: links may stand below it. `line` is how high one of the lines is.
    SetPage(float height, const std::string& title, float head = 54, float line = 30);
    void show(const Content& content);

private:
    float begin_, line_;
    Node* content_ = nullptr;
};
