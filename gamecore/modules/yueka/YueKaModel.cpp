/*
 * Keeps the last month card message and mirrors its level into DataGlobal for other features. The
 * server's answers and the expiry that endInTime finds both pass through updateYueKaInfo, so the
 * copies change together. The static methods read the config tables.
 */
#include "gamecore/modules/yueka/YueKaModel.h"

#include <algorithm>

#include "gameconfig/vip.h"
#include "gameconfig/vip_month_Info.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"

// The globals are written before setModel, so a listener that setModel calls already reads the new
// values there.
void YueKaModel::updateYueKaInfo(const m_vip_info_toc& told) {
    DataGlobal().month_vip = told.vip_level != 0;
    DataGlobal().month_vip_lv = told.vip_level;
    setModel(&YueKaModel::info, told, true);
}

void YueKaModel::endInTime() {
    // The empty message stands for no card. Its level of 0 stops the next tick at the first test.
    if (info.vip_level && info.expiration_time && GameGlobal().serverTime >= info.expiration_time) updateYueKaInfo({});
}
bool YueKaModel::endsSoon() const {
    // 259200 seconds: a card with 259199 left ends soon, one with 259200 does not yet.
    constexpr int64_t kSoon = 3 * 86400;
    return info.vip_level && info.expiration_time - GameGlobal().serverTime < kSoon;
}

const std::vector<const vipRow*>& YueKaModel::getConfig() {
    static const auto cards = [] {
        std::vector<const vipRow*> all;
        for (const vipRow& row : gameconfig::vip.rows()) all.push_back(&row);
        // The table's order is not relied on; YueKaView uses the place in this list as the level.
        std::ranges::sort(all, {}, &vipRow::level);
        return all;
    }();
    return cards;
}

std::vector<std::string> YueKaModel::getPrivateConfig(int level) {
    std::vector<std::string> lines;
    for (const auto& row : gameconfig::vip_month_Info.rows()) {
        const std::string_view cells[] = {row.svipMonth1, row.svipMonth2, row.svipMonth3};
        // The level picks the column: 2 reads svipMonth2. Empty cells give no line, and a level
        // outside 1 to 3 gives an empty list.
        if (level >= 1 && level <= 3 && !cells[level - 1].empty()) lines.emplace_back(cells[level - 1]);
    }
    return lines;
}
