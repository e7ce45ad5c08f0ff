/*
 * Keeps the local record in step with what was taken and works out from the config row what the
 * stored time costs and whether it is full. The row is chosen by the hero's grade, and a missing
 * row or record counts as no gold and not full.
 */
#include "gamecore/modules/openServerGift/OffLineModel.h"

#include <algorithm>
#include <charconv>

#include "gameconfig/offline.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/util/Text.h"

void OffLineModel::take(const std::vector<p_goods>& goods) {
    std::erase_if(depot.goods_lst,
                  [&](const p_goods& mine) { return std::ranges::count(goods, mine.id, &p_goods::id) > 0; });
    // Set from what is left, not counted down: 12 pieces less 10 give 2.
    if (infor) infor->get_equip_num = int(depot.goods_lst.size());
    modelChanged(&OffLineModel::depot), modelChanged(&OffLineModel::infor);
}
bool OffLineModel::isOldEnough() { return myRole().attr.level >= kOpenLevel; }
const offlineRow* OffLineModel::row() {
    const int grade = myRole().attr.grade;
    for (const auto& row : gameconfig::offline.rows())
        if (row.grade_min <= grade && grade <= row.grade_max) return &row;
    return nullptr;
}
int OffLineModel::getTripleGold() const {
    constexpr int kPerSeconds = 10000;
    // Multiplied in 64 bits before dividing; the rest is dropped. 100 gold and 18725 seconds give
    // 187.
    return infor && row() ? int(int64_t(row()->gold) * infor->offline_time / kPerSeconds) : 0;
}
bool OffLineModel::isFull() const { return infor && row() && infor->offline_time >= row()->time_max; }

std::optional<int> OffLineModel::thresholdOf(const std::string& typed, int most) {
    const std::string_view text = trimmed(typed);
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Too many digits still make a whole number, so the sign picks the limit.
    if (error == std::errc::result_out_of_range && end == text.data() + text.size()) return text[0] == '-' ? 1 : most;
    // "2.5" stops at the dot and "5a" at the letter, so neither counts.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return int(std::clamp<int64_t>(number, 1, most));
}
