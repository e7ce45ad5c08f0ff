/*
 * Finds the quality and upgrade rows whose range a talent value falls into, and turns that value
 * into progress per rank.
 */
#include "gamecore/modules/children/ChildTalent.h"

#include <algorithm>

#include "gameconfig/children_quality.h"
#include "gameconfig/children_upgrade_talent.h"

// Both ends of a range belong to it, and the first match wins. Gives null when no range fits,
// otherwise a pointer into the table, so rows must outlive the call.
template <class Rows>
static auto covering(const Rows& rows, int talent) -> decltype(&*rows.begin()) {
    const auto it = std::ranges::find_if(
        rows, [talent](const auto& row) { return row.talent_min <= talent && talent <= row.talent_max; });
    return it == rows.end() ? nullptr : &*it;
}

// The number of rows serves as the top rank, so ranks must run from 1 without gaps.
int ChildTalent::getMaxZizhi() { return int(gameconfig::children_quality.rows().size()); }
int ChildTalent::getMaxWuxing() {
    const auto* top = getDatasByZizhi(getMaxZizhi());
    return top ? top->talent_max : 0;
}
const children_qualityRow* ChildTalent::getDatasByZizhi(int rank) { return gameconfig::children_quality[rank]; }
const children_qualityRow* ChildTalent::getZizhiDataByWuxing(int talent) {
    return covering(gameconfig::children_quality.rows(), talent);
}
const children_upgrade_talentRow* ChildTalent::getLevelupDataByWuxing(int talent) {
    return covering(gameconfig::children_upgrade_talent.rows(), talent);
}

// One percentage per rank: full below the present one, 0 above it. With rank 3 covering 40 to 60,
// a talent of 45 gives 100, 100, 25, then zeros. The max() keeps a range of a single value from
// dividing by zero.
std::vector<float> ChildTalent::getWuxingProgress(int talent) {
    const auto* now = getZizhiDataByWuxing(talent);
    if (!now) return {};
    std::vector<float> out;
    for (int rank = 1; rank <= getMaxZizhi(); ++rank)
        out.push_back(rank < now->quality_lv   ? 100.f
                      : rank > now->quality_lv ? 0.f
                                               : 100.f * float(talent - now->talent_min) /
                                                     float(std::max(1, now->talent_max - now->talent_min)));
    return out;
}
