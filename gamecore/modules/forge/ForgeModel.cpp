#include "gamecore/modules/forge/ForgeModel.h"

#include <algorithm>
#include <map>

#include "gameconfig/equipSlotReinforce.h"
#include "gameconfig/equipSlotShenghua.h"
#include "gameconfig/equipTipin.h"
#include "gamecore/common/goods/SmeltGains.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Theme.h"

namespace {

constexpr int kSlots[] = {106, 103, 109, 110, 107, 108, 104, 102, 101, 105};  // by their place in the window
constexpr int kOrder[] = {1, 3, 5, 7, 9, 2, 4, 6, 8, 10};                     // one column after the other
constexpr bool isBodySlot(int position) { return position >= 101 && position <= 110; }

/// Whoever shows what is worn there shows its levels, too.
void tellWorn(int slot) {
    if (GoodsModel* worn = myRole().getEquipsByLoadPosition(slot); worn && worn->p_goods.id)
        worn->setGoods(p_goods(worn->p_goods), true);
}

std::vector<const GoodsModel*> onBody() {
    std::vector<const GoodsModel*> worn;
    for (const GoodsModel* piece : myRole().getLoadedEquips())
        if (isBodySlot(piece->p_goods.loadposition)) worn.push_back(piece);
    return worn;
}
const equipTipinRow* tipinOf(const GoodsModel& goods) { return gameconfig::equipTipin[goods.p_goods.typeid_]; }

}  // namespace

// --- slots ---

int ForgeModel::getSlotByIndex(int index) { return index >= 1 && index <= 10 ? kSlots[index - 1] : 0; }

void ForgeModel::setSlotData(const std::vector<p_slot_foster>& all) {
    auto& slots = myRole().slotFoster;
    slots.clear();
    for (const p_slot_foster& record : all)
        if (isBodySlot(record.slot)) slots[record.slot] = record;
    for (const int slot : kSlots) tellWorn(slot);
    slotsTold();
}
void ForgeModel::updateSlotData(const p_slot_foster& record) {
    if (!isBodySlot(record.slot)) return;
    myRole().slotFoster[record.slot] = record;
    tellWorn(record.slot);
    Dispatcher::dispatchEvent(EventType::EQUIP_SLOT_UPDATE_SINGLE, record);
}
p_slot_foster ForgeModel::getSlotInfoByKind(int slot) const {
    const auto it = myRole().slotFoster.find(slot);
    return it == myRole().slotFoster.end() ? p_slot_foster{.slot = slot} : it->second;
}
int ForgeModel::getLevel(Kind kind, int slot) const {
    const p_slot_foster record = getSlotInfoByKind(slot);
    return kind == Strengthen ? record.reinforce_lv : record.shenghua_lv;
}
int64_t ForgeModel::getPower(Kind kind) const {
    int64_t sum = 0;
    for (const auto& [slot, record] : myRole().slotFoster)
        sum += kind == Strengthen ? record.reinforce_power : record.shenghua_power;
    return sum;
}

template <class Table, class Level>
static int countOpen(const Table& table, Level level, int slot, int roleLevel) {
    int open = 0;
    for (const auto& row : table.rows()) open += row.slot == slot && row.*level != 0 && row.need_role_lv <= roleLevel;
    return open;
}
int ForgeModel::getSlotCanLv(Kind kind, int slot, int roleLevel) {
    using namespace gameconfig;
    return kind == Strengthen ? countOpen(equipSlotReinforce, &equipSlotReinforceRow::reinforce_level, slot, roleLevel)
                              : countOpen(equipSlotShenghua, &equipSlotShenghuaRow::shenghua_level, slot, roleLevel);
}
int ForgeModel::getCanUpgradeMinLvSlotIndex(Kind kind) const {
    int best = kOrder[0], lowest = getLevel(kind, getSlotByIndex(best));
    for (const int index : kOrder) {
        const int slot = getSlotByIndex(index), level = getLevel(kind, slot);
        if (level < lowest && level < getSlotCanLv(kind, slot, myRole().attr.level)) best = index, lowest = level;
    }
    return best;
}

// --- grading up ---

ForgeModel::TiPinStatus ForgeModel::getEquipTiPinStatus(const GoodsModel& goods) {
    const auto* row = tipinOf(goods);
    const itemVORow* item = goods.itemConfig;
    if (!row || !item || item->gradeNeed < 1)
        return {TiPinStatus::None, "不可提品", std::to_string(item ? item->level : 0) + "级", ui::color::red};
    const int level = goods.p_goods.tipin_level;
    const std::string grade = std::to_string(item->gradeNeed) + "转", done = "已提品 +" + std::to_string(level);
    if (level >= row->tipin_level) return {TiPinStatus::Top, done, grade, ui::color::yellow};
    if (level > 0) return {TiPinStatus::Begun, done, grade, ui::color::green};
    return {TiPinStatus::Eligible, "可提品", grade, ui::color::green};
}
bool ForgeModel::isCanTiPin(const GoodsModel& goods) {
    const auto* row = tipinOf(goods);
    const size_t level = size_t(goods.p_goods.tipin_level);
    if (!goods.isEquiped() || !row || int(level) >= row->tipin_level || level >= row->num.size()) return false;
    return BagModel::getInstance().getGoodsNumByTypeId(row->cost_id) >= row->num[level];
}
std::vector<GoodsModel*> ForgeModel::getTiPinEnableEquips() {
    std::vector<GoodsModel*> all = myRole().getLoadedEquips();
    for (GoodsModel* goods : BagModel::getInstance().goods([](auto& g) { return g.isEquipGoods(); }))
        all.push_back(goods);
    std::erase_if(all, [](auto* g) { return getEquipTiPinStatus(*g).status == TiPinStatus::None; });
    const auto key = [](const GoodsModel* g) {
        return std::tuple(!isCanTiPin(*g), !g->isEquiped(), g->p_goods.tipin_level, g->itemConfig->gradeNeed);
    };
    std::stable_sort(all.begin(), all.end(), [&](auto* a, auto* b) { return key(a) < key(b); });
    return all;
}
bool ForgeModel::hasCanTiPinEquip() {
    const auto worn = myRole().getLoadedEquips();
    return std::any_of(worn.begin(), worn.end(),
                       [](auto* g) { return getEquipTiPinStatus(*g).status != TiPinStatus::None && isCanTiPin(*g); });
}
bool ForgeModel::hasEquipTiPinEnable() {
    const auto worn = myRole().getLoadedEquips();
    return std::any_of(worn.begin(), worn.end(),
                       [](auto* g) { return getEquipTiPinStatus(*g).status <= TiPinStatus::Begun; });
}
int ForgeModel::getTiPinSuitLevel(std::span<const GoodsModel* const> worn) {
    int pieces = 0, lowest = INT_MAX;
    for (const GoodsModel* piece : worn)
        if (isBodySlot(piece->p_goods.loadposition))
            ++pieces, lowest = std::min(lowest, int(piece->p_goods.tipin_level));
    return pieces < 10 ? 0 : lowest;
}
int ForgeModel::getTiPinSuitLevel() { return getTiPinSuitLevel(onBody()); }
int ForgeModel::getTiPinEquipNum(std::span<const GoodsModel* const> worn, int fromLevel) {
    return int(std::ranges::count_if(
        worn, [=](auto* g) { return isBodySlot(g->p_goods.loadposition) && g->p_goods.tipin_level >= fromLevel; }));
}
int ForgeModel::getTiPinEquipNumByLevel(int level) { return getTiPinEquipNum(onBody(), level); }

// --- smelting ---

const std::vector<GoodsModel*>& ForgeModel::resetSmeltList() {
    smeltList_ = BagModel::getInstance().goods([](const GoodsModel& g) {
        return g.isEquipGoods() && g.itemConfig->gradeNeed >= 5 && g.itemConfig->ronglian_attr > 0;
    });
    std::stable_sort(smeltList_.begin(), smeltList_.end(), [](auto* a, auto* b) {
        return std::pair(-a->p_goods.ronglian, a->p_goods.typeid_) <
               std::pair(-b->p_goods.ronglian, b->p_goods.typeid_);
    });
    return smeltList_;
}
std::vector<GoodsModel*> ForgeModel::getSmeltList() const {
    auto list = smeltList_;
    std::erase_if(list, [](auto* g) { return !g->p_goods.id; });
    return list;
}
void ForgeModel::setSmeltTargetModel(const GoodsModel* goods) {
    smeltTarget_ = goods ? goods->p_goods.id : 0;
    smeltCost_ = 0;
}
void ForgeModel::setSmeltCostModel(const GoodsModel* goods) { smeltCost_ = goods ? goods->p_goods.id : 0; }
GoodsModel* ForgeModel::getSmeltTargetModel() const {
    GoodsModel* goods = BagModel::getInstance().getBagGoodsById(smeltTarget_);
    return goods && goods->itemConfig ? goods : nullptr;  // the server may have made another thing of it
}
GoodsModel* ForgeModel::getSmeltCostModel() const {
    return getSmeltTargetModel() ? BagModel::getInstance().getBagGoodsById(smeltCost_) : nullptr;
}
int64_t ForgeModel::getSmeltPower(const GoodsModel& goods) {
    return goods.itemConfig ? GameUtil::getSmeltPower(*goods.itemConfig, goods.p_goods.ronglian) : 0;
}
