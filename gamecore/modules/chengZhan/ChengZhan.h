#pragma once
#include <vector>

#include "proto/siege.h"

/// The guilds that storm the city in the order of the old list: the own one first, then the first to sign up, then the
/// others from the last on.
std::vector<p_siege_family> joinList(const std::vector<p_siege_family>& families, int64_t own);
