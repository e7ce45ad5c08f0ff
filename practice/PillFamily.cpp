// Aptitude pills: whoever takes one is stronger for ever.
#include "gameconfig/itemVO.h"
#include "gameconfig/upgradeDrug.h"
#include "practice/World.h"

static const Kept<std::map<int, int>> taken{"pills"};  // how many, by the number of the pill

FAMILY(pill) {
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        constexpr int kAptitude = 1;
        const auto& pills = gameconfig::upgradeDrug.rows();
        const auto pill = std::ranges::find(pills, item.typeid_, &upgradeDrugRow::item_id);
        if (pill == pills.end() || pill->attr_type != kAptitude) return false;
        taken(p)[pill->id] += count;
        world.showStrength(p);
        return true;
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        for (const auto& [id, times] : taken(p)) {
            const auto* pill = gameconfig::upgradeDrug[id];
            if (!pill) continue;
            f.max_attack += pill->attack * times;
            f.max_magic += std::max(pill->magic, pill->daoshu) * times;
            f.defence += pill->defense * times;
            f.magic_defence += pill->mofang * times;
            f.combat_power += 10 * (pill->attack + pill->defense + pill->mofang) * times;
        }
    });
}
