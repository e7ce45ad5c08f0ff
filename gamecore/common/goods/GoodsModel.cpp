#include "gamecore/common/goods/GoodsModel.h"

#include <algorithm>

#include "engine/draw/Picture.h"
#include "gameconfig/baoshi.h"
#include "gameconfig/equipRecycle.h"
#include "gameconfig/equipReinforce2.h"
#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipSlotReinforce.h"
#include "gameconfig/equipSlotShenghua.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/moyin_attr.h"
#include "gameconfig/moyin_attr_name.h"
#include "gameconfig/propertyName.h"
#include "gameconfig/roleCategoryName.h"
#include "gameconfig/suitVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/Tempering.h"
#include "gamecore/log/Log.h"
#include "gamecore/modules/role/RoleModel.h"

GoodsModel::GoodsModel(int type) : itemConfig(gameconfig::itemVO[type]) { p_goods.typeid_ = type; }

void GoodsModel::setGoods(const ::p_goods& record, bool force) {
    if (!itemConfig || itemConfig->typeid_ != record.typeid_) itemConfig = gameconfig::itemVO[record.typeid_];
    setModel(&GoodsModel::p_goods, record, force);
}

std::string GoodsModel::getImgPath() const {
    if (p_goods.typeid_ == 0) return {};
    if (itemConfig)
        if (std::string path = "icon/goods/" + std::string(itemConfig->itemPicTempName) + ".png";
            Pictures::exists(path))
            return path;
    debugprint("no picture for item " + std::to_string(p_goods.typeid_));
    return "#common/1.png";
}

std::string GoodsModel::getNamePrefixed() const {
    if (!itemConfig) return {};
    return (p_goods.shenhua_level > 0 || forceShowSuit ? "【神】" : "") +
           GameUtil::getNameWithRonglian(std::string(itemConfig->name), p_goods.ronglian);
}

// --- what it is ---

bool GoodsModel::isChildrenEquip() const {
    const int kind = itemConfig ? itemConfig->kind : p_goods.loadposition;
    return kind >= 901 && kind <= 906;
}

bool GoodsModel::isEquipGoods() const {
    if (!itemConfig) return false;
    const int kind = itemConfig->kind;
    for (const auto& [from, to] :
         {std::pair{283, 283}, {501, 505}, {601, 604}, {720, 721}, {801, 806}, {901, 911}, {921, 930}})
        if (kind >= from && kind <= to) return true;
    return kind / 100 == 1 && !isHorcrux();
}

bool GoodsModel::isEquipedInBaoShi() const { return gameconfig::baoshi[p_goods.typeid_]; }
bool GoodsModel::isInEquipRecycle() const { return gameconfig::equipRecycle[p_goods.typeid_]; }
bool GoodsModel::isInSuit() const { return itemConfig && gameconfig::suitVO[itemConfig->suitId]; }

bool GoodsModel::isShowSuitAttr() const {
    if (isEquipGoods() && isEquiped() && !is_other_equip && p_goods.shenhua_level > 0) return true;
    const auto worn = myRole().getLoadedEquips();
    return forceShowSuit && std::any_of(worn.begin(), worn.end(), [](auto* g) { return g->p_goods.shenhua_level > 0; });
}

// --- what it gives ---

/// What a growth table gives at a level, from 1.
static int valueAt(const std::vector<int32_t>& levels, int level) {
    return level >= 1 && level <= int(levels.size()) ? levels[size_t(level) - 1] : 0;
}

std::vector<GoodsModel::Attr> GoodsModel::getEquipBaseAttr() const {
    if (!itemConfig) return {};
    const itemVORow& row = *itemConfig;
    const int category = row.category_limit ? row.category_limit : DataGlobal().myCategory;
    const int life = category == 3 ? row.hp3 : category == 2 ? row.hp2 : row.hp;
    std::vector<Attr> out{{"attack", row.attack},
                          {"magic", row.magic},
                          {"daoshu", row.daoshu},
                          {"defense", row.defense},
                          {"mofang", row.mofang},
                          {"hp", row.hp > 0 ? life : 0},
                          {"mp", row.mp},
                          {"children_hp", row.children_hp},
                          {"children_attack", row.children_attack},
                          {"children_defence", row.children_defence}};
    if (const auto* better = p_goods.tipin_level > 0 ? gameconfig::equipTipin[p_goods.typeid_] : nullptr) {
        const std::vector<int32_t>* lists[] = {&better->attack, &better->magic, &better->daoshu, &better->defense,
                                               &better->mofang};
        for (size_t i = 0; i < std::size(lists); ++i) out[i].value = valueAt(*lists[i], p_goods.tipin_level);
    }
    std::erase_if(out, [](const Attr& a) { return a.value <= 0; });
    return out;
}

std::vector<GoodsModel::Attr> GoodsModel::getEquipEliteAttr() const {
    if (!isEquipGoods()) return {};
    const itemVORow& row = *itemConfig;
    std::vector<Attr> out{{"crit", row.crit},
                          {"crit_damage", row.crit_damage},
                          {"tough", row.tough},
                          {"amplify", row.amplify},
                          {"immune", row.immune}};
    std::erase_if(out, [](const Attr& a) { return a.value == 0; });
    return out;
}

std::vector<GoodsModel::Attr> GoodsModel::getEquipDeifyAttr() const {
    const auto* row = isEquipGoods() ? gameconfig::equipShenHua[p_goods.typeid_] : nullptr;
    if (!row) return {};
    const int level = p_goods.shenhua_level;
    std::vector<Attr> out{{"attack", valueAt(row->attack, level)},
                          {"magic", valueAt(row->magic, level)},
                          {"daoshu", valueAt(row->daoshu, level)},
                          {"defense", valueAt(row->defense, level)},
                          {"mofang", valueAt(row->mofang, level)}};
    std::erase_if(out, [](const Attr& a) { return a.value <= 0; });
    return out;
}

std::vector<GoodsModel::Attr> GoodsModel::getAttrExceptMainAttr() const {
    auto out = getEquipEliteAttr();
    std::erase_if(out, [](const Attr& a) { return a.value <= 0 || !gameconfig::propertyName[a.key]->percent; });
    return out;
}

int GoodsModel::getEquipStrengthPower(int level) const { return GameUtil::temperingOf(getKind(), level).power; }
int GoodsModel::getEquipStrengthCost(int level) const { return GameUtil::temperingOf(getKind(), level).cost; }
int GoodsModel::getStrengthLevelColor() const {
    const auto* row = gameconfig::equipReinforce2[p_goods.reinforce_result];
    return row ? row->star_color : 0;
}

GoodsModel::SlotLevels GoodsModel::getSlotLevels() const {
    if (!itemConfig || !isEquiped()) return {};
    // another player's item brings the levels of his slots along
    SlotLevels levels{p_goods.reinforce, p_goods.shenghua};
    const auto& forged = myRole().slotFoster;
    if (const auto it = forged.find(itemConfig->kind); it != forged.end() && myRole().getEquipsById(p_goods.id))
        levels = {it->second.reinforce_lv, it->second.shenghua_lv};
    return {std::min(levels.reinforce, itemConfig->maxReinforceLevel),
            std::min(levels.shenghua, itemConfig->maxShenghuaLevel)};
}

template <class Row>
static std::vector<int> gainsOf(const GoodsModel& goods, const Row* slot) {
    std::vector<int> gains;
    if (!slot) return gains;
    for (const auto& [key, value] : goods.getEquipBaseAttr()) {
        const std::string_view name = key;
        const bool attacks = name == "attack" || name == "magic" || name == "daoshu";
        gains.push_back(attacks ? slot->attack : name == "defense" || name == "mofang" ? slot->defense : 0);
    }
    return gains;
}
std::vector<int> GoodsModel::getEquippedReinforceAttr() const {
    const int level = getSlotLevels().reinforce;
    return gainsOf(*this, level > 0 ? gameconfig::equipSlotReinforce(getKind(), level) : nullptr);
}
std::vector<int> GoodsModel::getEquippedSublimationAttr() const {
    const int level = getSlotLevels().shenghua;
    return gainsOf(*this, level > 0 ? gameconfig::equipSlotShenghua(getKind(), level) : nullptr);
}

GoodsModel::MoYinInfo GoodsModel::getMoYinInfo() const {
    MoYinInfo info;
    if (const auto* row = gameconfig::moyin_attr[p_goods.typeid_]) {
        for (const auto& [key, value] : {std::pair{"max_attack", row->max_attack},
                                         {"max_magic", row->max_magic},
                                         {"max_daoshu", row->max_daoshu},
                                         {"defence", row->defence},
                                         {"magic_defence", row->magic_defence}})
            if (value)
                info.base.push_back({std::string(gameconfig::propertyName[key]->short_name), std::to_string(value)});
        const int life[] = {row->max_hp_1, row->max_hp_2, row->max_hp_3};
        for (int category = 1; category <= 3; ++category)
            info.base.push_back(
                {std::string(gameconfig::roleCategoryName[category]->name) + "HP", std::to_string(life[category - 1])});
    }
    for (const p_skill_value& luck : p_goods.moyin_attr_list)
        if (const auto* row = gameconfig::moyin_attr_name[luck.skill_id]) {
            char percent[32];
            std::snprintf(percent, sizeof percent, "%g%%", luck.value / 100.);
            info.random.push_back({std::string(row->name), percent, row->category});
        }
    return info;
}

GoodsModel::Stars GoodsModel::starsOf(int level) {
    const int stage = level / 10, star = level % 10;
    return star == 0 && stage > 0 ? Stars{stage - 1, 10} : Stars{stage, star};
}

// --- gems ---

int GoodsModel::getCanXiangQianPos() const {
    const auto* row = gameconfig::baoshi[p_goods.typeid_];
    if (!row) return 0;
    int sockets = row->num;
    for (const int vip : {row->vip1, row->vip2, row->vip3}) sockets += myRole().attr.super_vip_level >= vip;
    const auto& gems = p_goods.baoshi_list;
    for (int pos = 1; pos <= sockets; ++pos)
        if (std::none_of(gems.begin(), gems.end(), [&](auto& gem) { return gem.pos == pos; })) return pos;
    return 0;
}
int GoodsModel::getHasXianQianPosByTypeid(int gem) const {
    const auto& gems = p_goods.baoshi_list;
    const auto it = std::find_if(gems.begin(), gems.end(), [&](auto& g) { return g.typeid_ == gem; });
    return it == gems.end() ? 0 : it->pos;
}
