/*
 * Decides whether a reward is bound; an unmarked item without a row counts as unbound.
 */
#include "gameconfig/itemVO.h"

bool Reward::isBound() const {
    const auto* item = gameconfig::itemVO[id];
    return boundMark.value_or(item && item->bind);
}
