#include "gamecore/modules/godStoneSys/GodStoneModel.h"

#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/npcExchange.h"
#include "gameconfig/propertyName.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

struct Levels {
    std::map<std::pair<int, int>, const mount2Row*> rows;  // by kind and level
    Levels() {
        for (const auto& row : gameconfig::mount2.rows()) rows[{row.type, row.propLevel}] = &row;
    }
};

int levelOf(int kind) {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(kind);
    const auto* row = worn && worn->p_goods.typeid_ ? gameconfig::mount2[worn->p_goods.typeid_] : nullptr;
    return row ? row->propLevel : 0;
}

}  // namespace

const mount2Row* GodStoneModel::getLevel(int kind, int level) {
    const auto& rows = singleton<Levels>().rows;
    const auto it = rows.find({kind, level});
    return it == rows.end() ? nullptr : it->second;
}
int GodStoneModel::getMaxLevelByType(int kind) {
    int level = 0;
    while (getLevel(kind, level + 1)) ++level;
    return level;
}

GodStoneModel::Step GodStoneModel::getCurLevelAndNextConfig(int kind) const {
    Step step{.level = levelOf(kind)};
    const auto *now = getLevel(kind, step.level), *first = getLevel(kind, 1), *next = getLevel(kind, step.level + 1);
    if (now) step.item = now->id, step.cost = now->gold;
    if (step.item <= 0 && first) step.item = first->id;
    step.nextLevel = next ? next->propLevel : step.level;
    step.nextItem = next ? next->id : step.item;
    return step;
}

bool GodStoneModel::isNotice2(int kind) const {
    const p_equip_upgrade* record = myRole().getEquipUpgradeInfos(kind);
    const int level = levelOf(kind);
    const auto* now = getLevel(kind, level);
    return record && now && level < getMaxLevelByType(kind) && record->exp >= now->needExp;
}

std::vector<GodStoneModel::Stone> GodStoneModel::getStoneMax() {
    constexpr int kLines = 9, kStages = 9;
    std::vector<Stone> ladder;
    for (int line = 1; line <= kLines; ++line) {
        const int base = (80 + line) * 10000;
        const auto* first = gameconfig::itemVO[base + 1];
        const GoodsModel* worn = first ? myRole().getEquipsByLoadPosition(first->kind) : nullptr;
        const bool wears = worn && worn->p_goods.id;
        Stone stone{.isEquiped = wears};
        int next = wears ? std::clamp(worn->p_goods.typeid_ - base, 0, kStages) + 1 : 1;
        for (int stage = kStages; stage >= next; --stage)
            if (!BagModel::getInstance().getBagGoodsByTypeid(base + stage).empty()) {
                stone.isEquiped = false;
                next = stage + 1;
                break;
            }
        stone.isMax = next > kStages;
        stone.typeId = base + std::min(next, kStages);
        ladder.push_back(stone);
    }
    return ladder;
}

GodStoneModel::StoneCost GodStoneModel::getCost(const Stone& stone) {
    constexpr const char* kEssences[] = {"red_elite", "blue_elite", "yellow_elite", "agate_elite", "mystery_elite",
                                         "sun_elite", "moon_elite", "star_elite",   "jade_elite"};
    const auto* row = gameconfig::npcExchange[stone.typeId];
    const size_t code = row && !row->deduct1.empty() ? size_t(row->deduct1[0]) - 11 : 0;
    const char* field = kEssences[code < std::size(kEssences) ? code : 0];
    const auto* name = gameconfig::propertyName[field];
    return {.cost = stone.isMax || !row || row->deduct1.size() < 2 ? 0 : row->deduct1[1],
            .owned = myRole().getValueByFieldName(field).value_or(0),
            .name = name ? std::string(name->short_name) : ""};
}
