#pragma once
#include <functional>

#include "proto/p_map_role.h"

/// Whether his guild is an enemy of the own one: guilds tell it, his name shows it.
inline std::function<bool(const p_map_role&)>& isAtWar() {
    static std::function<bool(const p_map_role&)> told = [](const p_map_role&) { return false; };
    return told;
}
