/*
 * Answers questions about the settings that take more than reading one field: which medicine rules
 * are in force, what lies on a hot key and which equipment colour is the least wanted. It computes
 * from `config` at each call and keeps no copy, so edits made in place show at once.
 */
#include "gamecore/modules/setting/SettingModel.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gamecore/modules/setting/PickUp.h"

// Ordered by key: entry 0 is key 1, hence the `key - 1` below.
static constexpr int32_t p_sys_config::*kKeys[] = {
    &p_sys_config::skillkey1, &p_sys_config::skillkey2, &p_sys_config::skillkey3, &p_sys_config::skillkey4,
    &p_sys_config::skillkey5, &p_sys_config::skillkey6, &p_sys_config::skillkey7, &p_sys_config::skillkey8};

SettingModel::SettingModel() : isPlayAttackMusic(Settings::getInt("isPlayGameEffectTag") != 2) {}

std::vector<SettingModel::AutoUse> SettingModel::getHpAutoUseGoodsTypeIds() const {
    std::vector<AutoUse> out;
    if (config.auto_use1) out.push_back({config.auto_use_id1, config.auto_use_percent1, config.auto_use_gap1});
    if (config.auto_use5) out.push_back({config.auto_use_id5, config.auto_use_percent5, 0});
    // A rule that is switched on but lacks an item or a percentage is dropped.
    std::erase_if(out, [](auto& rule) { return rule.typeId == 0 || rule.percent == 0; });
    // Rules at 30 and 70 come out as 70, 30; at equal percentages the one from auto_use1 stays
    // first.
    std::stable_sort(out.begin(), out.end(), [](auto& a, auto& b) { return a.percent > b.percent; });
    return out;
}
std::vector<SettingModel::AutoUse> SettingModel::getMpAutoUseGoodsTypeIds() const {
    if (!config.auto_use2 || config.auto_use_id2 == 0 || config.auto_use_percent2 == 0) return {};
    return {{config.auto_use_id2, config.auto_use_percent2, config.auto_use_gap2}};
}

// A key outside 1 to 8 reads as empty, and setting it does nothing.
int SettingModel::getSystemSkillkeyByIndex(int key) const { return key >= 1 && key <= 8 ? config.*kKeys[key - 1] : 0; }
void SettingModel::setSystemSkillkey(int key, int id) {
    if (key >= 1 && key <= 8) config.*kKeys[key - 1] = id;
}

int SettingModel::getMinLevelEquipToDrop() const { return PickUp::leastColour(config).value_or(kNoColour); }
