#include "gamecore/modules/bag/GoodsModel.h"

#include "engine/draw/Picture.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/log/Log.h"

GoodsModel::GoodsModel(int type) : itemConfig(gameconfig::itemVO[type]) { p_goods.typeid_ = type; }

void GoodsModel::setGoods(const ::p_goods& record, bool force) {
    if (!itemConfig || itemConfig->typeid_ != record.typeid_) itemConfig = gameconfig::itemVO[record.typeid_];
    setModel(&GoodsModel::p_goods, record, force);
}

std::string GoodsModel::getImgPath() const {
    if (!itemConfig) return {};
    std::string path = "icon/goods/" + std::string(itemConfig->itemPicTempName) + ".png";
    if (Pictures::exists(path)) return path;
    debugprint("no picture for item " + std::string(itemConfig->name));
    return "#common/1.png";
}

std::string GoodsModel::getNamePrefixed() const {
    if (!itemConfig) return {};
    return (p_goods.shenhua_level > 0 ? "【神】" : "") + std::string(itemConfig->name);
}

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

std::vector<GoodsModel::Attr> GoodsModel::getEquipBaseAttr() const {
    std::vector<Attr> out;
    if (!itemConfig) return out;
    const itemVORow& row = *itemConfig;
    const auto add = [&](const char* key, int test, int value) {
        if (test > 0) out.push_back({key, value});
    };
    add("attack", row.attack, row.attack);
    add("magic", row.magic, row.magic);
    add("daoshu", row.daoshu, row.daoshu);
    add("defense", row.defense, row.defense);
    add("mofang", row.mofang, row.mofang);
    const int category = row.category_limit ? row.category_limit : DataGlobal().myCategory;
    add("hp", row.hp, category == 3 ? row.hp3 : category == 2 ? row.hp2 : row.hp);
    add("mp", row.mp, row.mp);
    add("children_hp", row.children_hp, row.children_hp);
    add("children_attack", row.children_attack, row.children_attack);
    add("children_defence", row.children_defence, row.children_defence);
    return out;
}

GoodsModel::Stars GoodsModel::starsOf(int level) {
    const int stage = level / 10, star = level % 10;
    return star == 0 && stage > 0 ? Stars{stage - 1, 10} : Stars{stage, star};
}
