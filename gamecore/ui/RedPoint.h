#pragma once
#include <string>

#include "engine/node/Node.h"

/// What a red dot says. Takes whatever a notice answers: true shows "N", false, 0 and "" nothing.
struct RedMark {
    RedMark(bool on = false) : shown(on) {}
    RedMark(int count) : text(std::to_string(count)), shown(count != 0) {}
    RedMark(std::string t);
    RedMark(const char* t) : RedMark(std::string(t)) {}
    std::string text;  // "N", "!" or a count
    bool shown;
};

namespace ui {
/// The dot alone, for places of its own.
Owned<Node> newRedPoint(const RedMark& mark = "!");
/// Shows, changes or hides the dot at a node's upper right corner; answers whether there is one now.
bool setRedPoint(Node& node, const RedMark& mark, Vec2 fromCorner = {-6, -6});
}  // namespace ui
