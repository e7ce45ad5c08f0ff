#include "gamecore/modules/role/RoleModel.h"

#include <iterator>

#include "gameconfig/loadPosition.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/HiddenEquips.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/proto/Fields.h"

namespace {

constexpr int kSpecialRings[] = {141, 149, 720, 721, 121, 122, 151, 147, 148, 150, 152};  // in the order of their tabs

}  // namespace

RoleModel::~RoleModel() = default;
RoleModel::RoleModel() {
    for (const auto& row : gameconfig::loadPosition.rows()) {
        auto& slot = equipsByLoadPosition_[row.position] = std::make_unique<GoodsModel>();
        slot->p_goods.loadposition = row.position;
    }
}

/// The server names what somebody wears, rides and may open, never what he doesn't.
void RoleModel::forget() {
    static_cast<AdvanceSystems&>(*this) = {};
    havedTitles.clear();
    slotFoster.clear();
    curRideMount = -1, lastMount = 0, leftMountAt = 0;
    titleLimit = 1;
    HiddenEquips::forget();
    for (const auto& [position, slot] : equipsByLoadPosition_)
        if (slot->p_goods.id) unloadEquip(position);
}

void RoleModel::setRoleDetail(const p_role_details& d) {
    base = d.base, attr = d.attr, fight = d.fight, pos = d.pos, ext = d.ext;
    Dispatcher::dispatchEvent(EventType::ROLE_ACTOR_BUFFS_CHANGE);
}

std::optional<int64_t> RoleModel::getValueByFieldName(std::string_view name) const {
    std::optional<int64_t> value;
    const auto look = [&](const auto& part) { return (value = numberField(part, name)).has_value(); };
    look(base) || look(attr) || look(fight) || look(pos) || look(ext);
    return value;
}
bool RoleModel::setValueByFieldName(std::string_view name, int64_t value) {
    const auto set = [&](auto& part) { return setNumberField(part, name, value); };
    if (set(base) || set(attr) || set(fight) || set(pos) || set(ext)) return true;
    gprint("设置人物属性出错，属性" + std::string(name) + "不存在");
    return false;
}

GoodsModel* RoleModel::getEquipsByLoadPosition(int position) const {
    const auto it = equipsByLoadPosition_.find(position);
    return it == equipsByLoadPosition_.end() ? nullptr : it->second.get();
}
GoodsModel* RoleModel::getEquipsById(int64_t id) const {
    const auto it = equipsById_.find(id);
    return it == equipsById_.end() ? nullptr : it->second;
}
std::vector<GoodsModel*> RoleModel::getLoadedEquips() const {
    std::vector<GoodsModel*> worn;
    for (int position = 101; position <= 120; ++position)
        if (GoodsModel* slot = getEquipsByLoadPosition(position); slot && slot->p_goods.id > 0) worn.push_back(slot);
    return worn;
}
std::vector<GoodsModel*> RoleModel::getAllLoadEquips() const {
    std::vector<GoodsModel*> worn;
    for (const auto& [position, slot] : equipsByLoadPosition_)
        if (slot->p_goods.id > 0) worn.push_back(slot.get());
    return worn;
}
GoodsModel* RoleModel::getEquipModelOnSameLoadposition(const GoodsModel& goods) const {
    return goods.isEquipGoods() && goods.itemConfig ? getEquipsByLoadPosition(goods.itemConfig->kind) : nullptr;
}

void RoleModel::loadEquip(const p_goods& record) {
    if (HiddenEquips::keep(record)) return;
    GoodsModel* slot = getEquipsByLoadPosition(record.loadposition);
    if (!slot) return gprint("装备槽位loadEquip.loadposition不存在~" + std::to_string(record.loadposition));
    const BagModel::Changes together;  // the bag compares itself with what is worn
    if (slot->p_goods.id != record.id && getEquipsById(slot->p_goods.id) == slot) equipsById_.erase(slot->p_goods.id);
    equipsById_[record.id] = slot;
    slot->setGoods(record);
}

void RoleModel::unloadEquip(int position) {
    GoodsModel* slot = getEquipsByLoadPosition(position);
    if (!slot) return;
    const BagModel::Changes together;
    // it may have moved to another slot already
    if (getEquipsById(slot->p_goods.id) == slot) equipsById_.erase(slot->p_goods.id);
    slot->setGoods({.loadposition = position});
}

int RoleModel::getSpecialRingPlace(int kind) {
    const auto it = std::find(std::begin(kSpecialRings), std::end(kSpecialRings), kind);
    return it == std::end(kSpecialRings) ? 0 : int(it - kSpecialRings) + 1;
}

std::string RoleModel::getRoleImg(int category, int variant) {
    if (category < 1 || category > 3) gprint("玩家 category 为0！！！");
    return "#common/head_" + std::to_string(std::clamp(category, 1, 3)) + "_" + std::to_string(variant) + ".png";
}
