#pragma once
#include <string>

class Node;

namespace ui {
/// Help: a title over a scrolling text (markup), usually name and text of a help row.
Node* createIntroduceView(const std::string& title, const std::string& desc);
}  // namespace ui
