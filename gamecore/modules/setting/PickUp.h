#pragma once
#include <algorithm>
#include <iterator>
#include <optional>

#include "gameconfig/itemVO.h"
#include "proto/p_map_drop.h"
#include "proto/p_sys_config.h"

/// What a player's switches say of what lies on the ground.
namespace PickUp {

/// Of the plainest equipment to pick up; none: no colour is asked for.
inline std::optional<int> leastColour(const p_sys_config& c) {
    const bool on[] = {c.auto_pick4, c.auto_pick5, c.auto_pick6, c.auto_pick12, c.auto_pick13};
    const auto first = std::find(std::begin(on), std::end(on), true);
    return first == std::end(on) ? std::nullopt : std::optional(int(first - on) + 5);
}

/// It is worth the way when one of them says so.
inline bool wants(const p_sys_config& c, const p_map_drop& drop) {
    constexpr int kPage = 2000011, kMoney = 210, kClassThing = 251;
    const auto* item = gameconfig::itemVO[drop.goodstypeid];
    if (drop.ismoney || !item) return c.auto_pick7;
    if (drop.goodstypeid == kPage) return c.auto_pick8;
    if (item->kind == kMoney) return item->attack > 0 ? c.auto_pick7 : item->magic > 0 ? c.auto_pick14 : c.auto_pick9;
    if (const int limit = item->category_limit; item->kind == kClassThing && limit >= 1 && limit <= 3)
        return limit == 1 ? c.auto_pick16 : limit == 2 ? c.auto_pick17 : c.auto_pick18;
    if (item->kind / 100 == 1) {
        const auto least = leastColour(c);
        if (least && drop.colour >= *least) return true;
        if (!least && c.auto_pick10) return item->gradeNeed >= std::max(1, c.auto_use_gap10);
        return drop.colour <= 4 && c.auto_pick9;
    }
    return c.auto_pick9;
}

}  // namespace PickUp
