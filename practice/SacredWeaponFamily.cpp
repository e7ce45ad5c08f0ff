// The sacred weapon sleeps in shards of its soul: who holds enough of them wakes it, and leads it on with more.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/shenqiVO.h"
#include "practice/Giving.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/system.h"

namespace {

constexpr int kShard = 2000054;
const Kept<int> weapon{"sacred weapon"};  // its level; 0: it sleeps

const shenqiVORow* rowOf(int level) {
    for (const auto& row : gameconfig::shenqiVO.rows())
        if (row.level == level) return &row;
    return nullptr;
}

std::string wake(World& world, Player& p, int used) {
    const auto* next = rowOf(weapon(p) + 1);
    if (!next) return "神兵已达最高境界";
    if (p.level < next->need_lv) return std::to_string(next->need_lv) + "级才能唤醒神兵";
    const int64_t missing = next->num1 - world.countItems(p, kShard);
    const std::string name(next->name);
    if (missing > 0) return "唤醒" + name + "还需要" + std::to_string(missing) + "个神兵残魂";
    if (used > next->num1) return "唤醒" + name + "只需要" + std::to_string(next->num1) + "个神兵残魂";
    world.takeItems(p, kShard, next->num1 - used);  // the others go by being used
    ++weapon(p);
    world.showStrength(p);
    p.send(m_common_error_toc{.error_str = name + "已被唤醒，为您所用！"});
    return {};
}

}  // namespace

FAMILY(sacredWeapon) {
    Giving::ways()[kShard] = [&world](Player& p, const itemVORow&, const m_item_use_tos& m) {
        return wake(world, p, m.usenum);
    };
    // by itself it would make of any beginner the strongest hero: it wakes in the weapon that he bears, a tenth by level
    world.strength.push_back([](Player& p, p_role_fight& f) {
        constexpr int kHand = 101, kTenth = 10;
        const auto* row = rowOf(weapon(p));
        if (!row) return;
        f.amplify += row->attack_deepen;
        const auto borne = std::ranges::find(p.account->goods, kHand, &p_goods::loadposition);
        const auto* item = borne == p.account->goods.end() ? nullptr : gameconfig::itemVO[borne->typeid_];
        if (!item) return;
        f.max_attack += item->attack * row->level / kTenth;
        f.max_magic += std::max(item->magic, item->daoshu) * row->level / kTenth;
        f.combat_power += item->combatPower * row->level / kTenth;
    });
}
