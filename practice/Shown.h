#pragma once
#include <cstdint>
#include <vector>

#include "proto/p_goods.h"

class Player;

/// What a player may show in the chat besides his bag and what he wears; each family adds its own.
using FindShown = const p_goods* (*)(Player& player, int64_t id);
inline std::vector<FindShown>& shownElsewhere() {
    static std::vector<FindShown> all;
    return all;
}
