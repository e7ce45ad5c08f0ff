#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/node/Ref.h"

class Node;

/// What is wrong with the picture of a view.
struct Finding {
    std::string what;                // "text-outside", "off-screen"
    std::vector<std::string> names;  // of the element and all around it, the nearest first
    std::string detail;
};
std::vector<Finding> inspect(const Node& view);

/// `# allow WHAT ELEMENT: reason`, a line of a layout file. ELEMENT may be "*".
struct Exception {
    std::string what, element, reason;
    bool covers(const Finding& finding) const;
};
std::vector<Exception> exceptionsOf(const std::string& layoutFile);

std::vector<std::string_view> allViews();
/// The visible ones, those further in last.
std::vector<Ref<>> buttonsIn(const Node& node);
