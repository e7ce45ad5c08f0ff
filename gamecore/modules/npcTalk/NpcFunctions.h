#pragma once
#include <string>
#include <string_view>

/// What a townsperson does beside talking, by the key in his row of the NPC table.
struct NpcFunction {
    std::string_view key;
    std::string_view event;              // the window it opens
    int index = 0;                       // which of its pages
    std::string (*refusal)() = nullptr;  // why the player may not, as he reads it; empty: he may

    /// False when nobody has built that window yet; then he just talks. A page that is asked for comes first.
    bool run(int tabIndex = 0) const;
};

namespace NpcFunctions {
const NpcFunction* find(std::string_view key);
}
