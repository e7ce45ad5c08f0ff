/*
 * Works out what smelting adds to an item. getSmeltGains looks up the row of a level and passes
 * each open slot to getSmeltAttr, which picks the attribute and its amount; getSmeltPower weighs
 * the results into one number. A level of 0 or without a row gives no gains and a power of 0.
 */
#pragma once
#include <algorithm>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "gameconfig/itemVO.h"
#include "gameconfig/ronglian.h"

namespace GameUtil {

using SmeltGain = std::pair<std::string_view, int>;  // attribute and amount

/// The attribute of a smelting slot for this item, and what it gives.
inline SmeltGain getSmeltAttr(const itemVORow& item, const std::vector<std::string_view>& keys, int value) {
    if (keys.empty()) return {};
    // category_limit counts from 1; 0 or less is taken as 1, and one beyond the list falls back to
    // the first key.
    const size_t own = size_t(std::max<int>(1, item.category_limit)) - 1;
    const std::string_view key = keys[own < keys.size() ? own : 0];
    const SmeltGain scaled[] = {{"attack", item.attack},
                                {"daoshu", item.daoshu},
                                {"defense", item.defense},
                                {"magic", item.magic},
                                {"mofang", item.mofang}};
    // For these five, value is a share of the item's own base in ten-thousandths, rounded up: base
    // 150 and value 1234 make 18.51, so 19. Other attributes get value as it is.
    for (const auto& [name, base] : scaled)
        if (name == key) return {key, int((int64_t(base) * value + 9999) / 10000)};
    return {key, value};
}

/// All that an item smelted to this level has gained, in the order of the table.
inline std::vector<SmeltGain> getSmeltGains(const itemVORow& item, int level) {
    std::vector<SmeltGain> gains;
    const auto* row = level > 0 ? gameconfig::ronglian[level] : nullptr;
    if (!row) return gains;
    const std::pair<const decltype(row->attr1)&, int> slots[] = {
        {row->attr1, row->num1}, {row->attr2, row->num2}, {row->attr3, row->num3}, {row->attr4, row->num4},
        {row->attr5, row->num5}, {row->attr6, row->num6}, {row->attr7, row->num7}};
    // ronglian_attr says how many slots count, at most the seven of the table. Slots with the same
    // attribute stay separate entries.
    for (int i = 0; i < std::min<int>(item.ronglian_attr, int(std::size(slots))); ++i)
        gains.push_back(getSmeltAttr(item, slots[i].first, slots[i].second));
    return gains;
}

inline int64_t getSmeltPower(const itemVORow& item, int level) {
    int64_t power = 0;
    // An attack of 19 and a crit of 2 make 19 * 10 + 2 * 200 = 590.
    for (const auto& [key, value] : getSmeltGains(item, level))
        power += int64_t(value) * (key == "amplify" || key == "immune" ? 300
                                   : key == "crit" || key == "tough"   ? 200
                                                                       : 10);
    return power;
}

}  // namespace GameUtil
