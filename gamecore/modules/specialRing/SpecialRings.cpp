#include "gamecore/modules/specialRing/SpecialRings.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/rings.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"

const std::vector<int>& SpecialRings::positions() {
    static const std::vector<int> all = [] {
        std::vector<int> found;
        for (const auto& row : gameconfig::rings.rows())
            if (found.empty() || found.back() != row.loadPosition) found.push_back(row.loadPosition);
        return found;
    }();
    return all;
}

SpecialRings::Ring SpecialRings::at(int position) {
    Ring ring{.position = position, .worn = myRole().getEquipsByLoadPosition(position), .base = position * 10000};
    if (!gameconfig::itemVO[ring.base]) ring.base += 1000;
    const int typeId = ring.worn ? ring.worn->p_goods.typeid_ : 0;
    if (const auto* row = typeId ? gameconfig::mount2[typeId] : nullptr)
        ring.level = row->propLevel, ring.needExp = row->needExp, ring.gold = row->gold;
    return ring;
}

int64_t SpecialRings::essence() {
    return ExchangeShopModel::getInstance().getScoreByType(ExchangeShopModel::RING_TYPE);
}

bool SpecialRings::Ring::canActivate() const {
    if (level) return false;
    if (!BagModel::getInstance().getBagGoodsByTypeid(base + 1).empty()) return true;
    return position == kUniversal &&
           std::ranges::all_of(positions(), [](int other) { return other == kUniversal || at(other).isTop(); });
}
bool SpecialRings::Ring::hasEssence() const { return level && !isTop() && essence() >= needExp; }
bool SpecialRings::Ring::canUpgrade() const {
    return hasEssence() && myRole().attr.silver + myRole().attr.silver_bind >= gold;
}

bool SpecialRings::isNotice() {
    return std::ranges::any_of(positions(), [](int position) {
        const Ring ring = at(position);
        return ring.canActivate() || ring.canUpgrade();
    });
}
