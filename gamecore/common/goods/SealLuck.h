#pragma once
#include <algorithm>
#include <vector>

#include "gameconfig/moyin_attr.h"
#include "proto/p_goods.h"

namespace GameUtil {

/// What a magic seal has by luck, as it is once the seal is of this type. What that type doesn't know keeps its value.
inline std::vector<p_skill_value> getSealLuck(int typeId, std::vector<p_skill_value> luck) {
    if (const auto* row = gameconfig::moyin_attr[typeId])
        for (p_skill_value& skill : luck) {
            const auto it = std::ranges::find(row->random_attr, skill.skill_id, &IdCount::id);
            if (it != row->random_attr.end()) skill.value = int32_t(it->count);
        }
    return luck;
}

}  // namespace GameUtil
