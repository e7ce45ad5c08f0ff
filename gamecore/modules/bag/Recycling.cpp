#include "gamecore/modules/bag/Recycling.h"

#include <algorithm>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/systemOpenLevel.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

static constexpr int kAdvanced = 100;  // their recycle id
static constexpr int kLowLevel = 80, kOpenLevel = 23;

void RecycleList::add(GoodsModel& g, const equipRecycleRow& row) {
    goods.push_back(&g);
    ids.push_back(g.p_goods.id);
    exp += row.exp;
    hun_exp += row.hun_exp;
    if (row.reward.size() == 2) items[int(row.reward[0].integer())] += int(row.reward[1].integer());
}
std::vector<int64_t> RecycleList::idsInBag() const {
    auto out = ids;
    std::erase_if(out, [](int64_t id) { return !BagModel::getInstance().getBagGoodsById(id); });
    return out;
}
bool RecycleList::hasGems() const {
    return std::any_of(goods.begin(), goods.end(), [](auto* g) { return !g->p_goods.baoshi_list.empty(); });
}
bool RecycleList::hasGrades() const {
    return std::any_of(goods.begin(), goods.end(), [](auto* g) { return g->p_goods.tipin_level > 0; });
}
bool RecycleList::hasBetterThanWorn() const {
    return std::any_of(goods.begin(), goods.end(), [](auto* g) { return GameUtil::isHaveBestEquip(*g); });
}

/// Of what can be recycled at all, in the order of the cells; what an alchemist has rinsed is reset first.
template <class Takes>
static RecycleList collect(Takes takes) {
    RecycleList list;
    for (GoodsModel* goods : BagModel::getInstance().goods()) {
        const auto* row = gameconfig::equipRecycle[goods->p_goods.typeid_];
        const p_goods& g = goods->p_goods;
        if (row && g.shenhua_level == 0 && g.alchemist_prop_list.empty() && takes(*goods, *row)) list.add(*goods, *row);
    }
    return list;
}

/// Counts what is taken against today's limits; the month card lifts them.
class Limits {
public:
    bool allow(int recycleId) {
        if (Recycling::isUnlimited()) return true;
        const auto& left = BagModel::getInstance().recyleLeft;
        const auto limit = left.find(recycleId);
        return limit == left.end() || taken_[recycleId]++ < limit->second;
    }

private:
    std::map<int, int> taken_;
};

static int bandOf(int reborn) { return reborn <= 0 ? 0 : reborn >= 9 ? 5 : (reborn + 1) / 2; }

bool Recycling::isUnlimited() { return DataGlobal().month_vip_lv >= 2; }
bool Recycling::isTooYoung() {
    const auto* limit = gameconfig::systemOpenLevel[kOpenLevel];
    return limit && myRole().attr.level < limit->openLevel;
}
bool Recycling::refusesYoung() {
    if (!isTooYoung()) return false;
    NotifyOnScreen::add(std::to_string(gameconfig::systemOpenLevel[kOpenLevel]->openLevel) +
                        "级以上玩家可以回收武器，衣服");
    return true;
}

int Recycling::openDayOf(int band) {
    static constexpr int kDays[] = {1, 1, 4, 8, 14, 20};
    return kDays[std::clamp(band, 0, 5)];
}
bool Recycling::isOpen(int band) {
    return GameGlobal().isMerge.value_or(false) || GameUtil::getFewDaysAfterOpenSever() >= openDayOf(band);
}

RecycleList Recycling::getRecycleNum(int category, int level, int band) {
    return collect([&](const GoodsModel&, const equipRecycleRow& row) {
        const int wearer = row.category ? row.category : DataGlobal().myCategory;  // plain pieces are his own
        if (row.recycle_id == kAdvanced || wearer != category) return false;
        if (band > 0) return bandOf(row.reborn) == band;
        return level == 1 ? row.reborn == 0 && row.lev <= kLowLevel : row.lev == level;
    });
}

static bool isAdvancedOfToday(const GoodsModel& goods, const equipRecycleRow& row, Limits& limits) {
    return row.recycle_id == kAdvanced && goods.p_goods.tipin_level == 0 && limits.allow(kAdvanced);
}
static bool isOfRoleToday(const GoodsModel& goods, const equipRecycleRow& row, Limits& limits) {
    const p_goods& g = goods.p_goods;
    return row.recycle_id != kAdvanced && Recycling::isOpen(bandOf(row.reborn)) && !GameUtil::isHaveBestEquip(goods) &&
           g.baoshi_list.empty() && g.tipin_level == 0 && limits.allow(row.recycle_id);
}
RecycleList Recycling::mountEquipList() {
    return collect(
        [limits = Limits()](auto& goods, auto& row) mutable { return isAdvancedOfToday(goods, row, limits); });
}
RecycleList Recycling::getRoleRecycleList() {
    return collect([limits = Limits()](auto& goods, auto& row) mutable { return isOfRoleToday(goods, row, limits); });
}
RecycleList Recycling::getAllRecycle() {
    return collect([](auto&, auto&) { return true; });
}
bool Recycling::isShareUsed(bool advanced) {
    const auto waits = [advanced](auto&, const equipRecycleRow& row) {
        return (row.recycle_id == kAdvanced) == advanced && isOpen(bandOf(row.reborn)) &&
               !Limits().allow(row.recycle_id);
    };
    return collect(waits).num() > 0;
}
