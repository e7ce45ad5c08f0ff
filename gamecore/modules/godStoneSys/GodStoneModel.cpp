#include "gamecore/modules/godStoneSys/GodStoneModel.h"

#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/mount2.h"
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
