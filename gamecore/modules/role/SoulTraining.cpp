/*
 * Turns the role's training data and the config caps into SoulAttribute values, and answers
 * questions about all four by building them afresh on each call, so nothing here can go stale.
 */
#include "gamecore/modules/role/SoulTraining.h"

#include "gameconfig/peiyangVO.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/modules/role/RoleModel.h"

// Kept within 1 to 3, since it picks the hit point column and the weight in getPower().
static int category() { return std::clamp(myRole().attr.category, 1, 3); }

SoulAttribute SoulAttribute::get(int index) {
    const auto& row = *gameconfig::peiyangVO[1];
    const auto& data = myRole().peiYangData;
    const auto* hp = category() == 1 ? &row.zs_hp : category() == 2 ? &row.fs_hp : &row.ds_hp;
    // The cap is the third number of a config line; a shorter line gives 0.
    const auto cap = [](const std::vector<int32_t>& line) { return int64_t(line.size() > 2 ? line[2] : 0); };
    if (index == 0) return {GameUtil::getAttackName(category()), data.gj, data.cur_gj, cap(row.gj)};
    if (index == 1) return {"防御", data.fy, data.cur_fy, cap(row.fy)};
    if (index == 2) return {"魔防", data.mf, data.cur_mf, cap(row.mf)};
    return {"生命", data.hp, data.cur_hp, cap(*hp)};
}

template <class Is>
static int countOf(Is is) {
    int n = 0;
    // Each true adds 1 to the count.
    for (int i = 0; i < SoulAttribute::kCount; ++i) n += is(SoulAttribute::get(i));
    return n;
}
bool SoulTraining::isALLFull() {
    return countOf([](const SoulAttribute& a) { return a.isFull(); }) == SoulAttribute::kCount;
}
bool SoulTraining::isHaveCanBaoCunData() {
    return countOf([](const SoulAttribute& a) { return a.change != 0; }) > 0;
}
// False as well when the last run changed nothing.
bool SoulTraining::isAllUp() {
    return isHaveCanBaoCunData() && !countOf([](const SoulAttribute& a) { return a.change < 0; });
}

int64_t SoulTraining::getPower() {
    // a mage's and a taoist's hit points are scarcer, so each counts for more
    const auto& data = myRole().peiYangData;
    const int64_t attack = (data.cur_gj + data.cur_fy + data.cur_mf) * 10;
    // 300 hit points count as 300, 600 or 400 for categories 1, 2 and 3. Multiplying by 4 before
    // dividing by 3 matters, as 4 / 3 alone would be 1 in whole numbers.
    return attack + (category() == 1 ? data.cur_hp : category() == 2 ? data.cur_hp * 2 : data.cur_hp * 4 / 3);
}
