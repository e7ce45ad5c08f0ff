#pragma once
#include <string_view>

/// Developer switches. Release builds ship with all of them off.
namespace selfDev {
inline constexpr bool enable_all_print = false;
inline constexpr std::string_view logConf[] = {"debugprint"};  // channels that are on
/// Listener calls and sheet loads that take long are reported.
inline constexpr bool timing = false;

constexpr bool isChannelOn(std::string_view name) {
    if (enable_all_print) return true;
    for (const auto on : logConf)
        if (on == name) return true;
    return false;
}
}  // namespace selfDev
