/*
 * Answers what the login days look like in the last server record, and reads their rewards from
 * the config table by the player's class. Days count from 1 and reward_status from 0, so getStatus
 * and getNextDay shift by one.
 */
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"

#include <algorithm>

#include "gameconfig/welfare.h"
#include "gamecore/modules/role/RoleModel.h"

OpenServerGiftModel::Status OpenServerGiftModel::getStatus(int day) const {
    const auto& all = sevenDays.reward_status;
    // An empty record or a day outside it reads as Ahead, so it can be asked before the server has
    // answered.
    return day >= 1 && day <= int(all.size()) ? Status(all[size_t(day) - 1]) : Ahead;
}
int OpenServerGiftModel::countDays(Status status) const {
    return int(std::ranges::count(sevenDays.reward_status, int(status)));
}
bool OpenServerGiftModel::isOldEnough() { return myRole().attr.level >= openLevel; }
int OpenServerGiftModel::getNextDay() const {
    const auto& all = sevenDays.reward_status;
    // Ahead counts as left too: {2, 2, 2, 0, 0, 0, 0} gives 4, though day 4 cannot be taken yet.
    const auto next = std::ranges::find_if(all, [](int status) { return status < Taken; });
    return next == all.end() ? 0 : int(next - all.begin()) + 1;
}

std::vector<p_goods> OpenServerGiftModel::rewardsOf(int day) {
    const auto* row = gameconfig::welfare2(kSevenDays, day);
    if (!row) return {};
    std::vector<p_goods> goods;
    const auto add = [&](const std::vector<int32_t>& byClass, int count) {
        // Three ids mean one per class, so category 2 takes index 1; otherwise the first serves
        // all.
        const size_t own = byClass.size() == 3 ? size_t(std::clamp(myRole().attr.category, 1, 3)) - 1 : 0;
        if (!byClass.empty() && byClass[own]) goods.push_back({.typeid_ = byClass[own], .num = count, .bind = true});
    };
    add(row->reward1, row->num1), add(row->reward2, row->num2), add(row->reward3, row->num3);
    add(row->reward4, row->num4), add(row->reward5, row->num5), add(row->reward6, row->num6);
    return goods;
}

std::string OpenServerGiftModel::iconOf(int day, const std::string& picture) {
    const auto* row = gameconfig::welfare2(kSevenDays, day);
    const bool byClass = row && row->reward1.size() > 1;
    return "icon/sevenday/" + picture + "_" + std::to_string(day) +
           (byClass ? "_" + std::to_string(std::clamp(myRole().attr.category, 1, 3)) : std::string()) + ".png";
}
