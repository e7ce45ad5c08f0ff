/*
 * Answers what pills have done for the hero: how often each was taken, which system it serves, its
 * limit and the attributes gained. The counts come from uses, which the controller fills; the rest
 * is looked up in config tables and in the hero's present state, so results change as he advances.
 */
#include "gamecore/modules/upgradeDrug/UpgradeDrugModel.h"

#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/upgradeDrug.h"
#include "gamecore/modules/role/RoleModel.h"

// Marks for the two systems whose level isn't read by their own part number; levelOf treats them
// apart.
static constexpr int kFire = 0, kCharacter = 1;
static constexpr UpgradeDrugModel::System kSystems[] = {
    {124, {253, 254}, 6, "坐骑提升至6阶才可使用", "坐骑"},
    {123, {255, 256}, 3, "翅膀提升至3阶才可使用", "翅膀"},
    {125, {257, 258}, 6, "印绶提升至6阶才可使用", "印绶"},
    {kFire, {259, 260}, 3, "激活六道轮回炎才可使用", "异火"},
    {kCharacter, {UpgradeDrugModel::kFoundation, 0}, 1, "角色达到1转才可使用", "人物"}};

int UpgradeDrugModel::getDataById(int pill) const {
    const auto it = uses.find(pill);
    return it == uses.end() ? 0 : it->second;
}

const UpgradeDrugModel::System* UpgradeDrugModel::systemOf(int pill) {
    // The character has one pill and a 0 in the second place. Without the check for pill, a 0
    // would be taken for his.
    for (const System& system : kSystems)
        if (pill && (system.pills[0] == pill || system.pills[1] == pill)) return &system;
    return nullptr;
}

int UpgradeDrugModel::levelOf(const System& system) {
    if (system.part == kCharacter) return myRole().attr.grade;
    return myRole().getOrder(system.part == kFire ? RoleModel::LINGHUOLOADPOSITION : system.part);
}

// The limit depends on the hero's grade. A grade without a row gives 0, which reads as no limit.
int UpgradeDrugModel::mostOf(int pill) {
    const auto* grade = pill == kFoundation ? gameconfig::flyRaiseVO[myRole().attr.grade] : nullptr;
    return grade ? grade->max_num : 0;
}

std::array<int64_t, 5> UpgradeDrugModel::getAdded(int pill) const {
    constexpr int kShare = 2, kPerUse = 200;  // half a percent of what the system gives by itself
    const auto* row = gameconfig::upgradeDrug[pill];
    const System* system = systemOf(pill);
    const int64_t times = getDataById(pill);
    if (!row) return {};
    // A fixed pill gives its row's values times the uses: 30 attack taken 7 times is 210.
    if (row->attr_type != kShare)
        return {row->attack * times, row->daoshu * times, row->magic * times, row->defense * times,
                row->mofang * times};
    const int part = !system ? 0 : system->part == kFire ? RoleModel::LINGHUOLOADPOSITION : system->part;
    // The share is taken from the item of the system's present order, so the gain grows along with
    // the system.
    const auto* grown = gameconfig::itemVO[RoleModel::getAdvanceKey(part, system ? levelOf(*system) : 0)];
    if (!grown) return {};
    // Multiplied first, to lose less in the rounding: 5050 attack and 7 uses give 35350 / 200 =
    // 176, whereas dividing first would give 175.
    return {grown->attack * times / kPerUse, grown->daoshu * times / kPerUse, grown->magic * times / kPerUse,
            grown->defense * times / kPerUse, grown->mofang * times / kPerUse};
}
