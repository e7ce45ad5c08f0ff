#pragma once
#include <string_view>

/// What a townsperson does beside talking, by the key in his row of the NPC table.
struct NpcFunction {
    std::string_view key;
    std::string_view event;        // the window it opens
    std::string_view notice = {};  // said instead
    int index = 0;                 // which of its pages

    /// False when nobody has built that window yet; then he just talks.
    bool run() const;
};

namespace NpcFunctions {
const NpcFunction* find(std::string_view key);
}
