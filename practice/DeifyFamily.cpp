// Deification of worn gear: a level costs material, or gold for what is missing; restoring gives all of it back.
#include <algorithm>
#include <climits>

#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipShenHuaTao.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Announce.h"
#include "practice/Growth.h"
#include "practice/Hoards.h"
#include "practice/Pieces.h"
#include "practice/Refusals.h"
#include "proto/deify.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

constexpr int kGrade = 4, kTold = -1, kCrystal = 20000631;

int valueAt(const std::vector<int32_t>& list, int level) {
    return level >= 1 && level <= int(list.size()) ? int(list[size_t(level) - 1]) : 0;
}
p_goods* wornPiece(Player& p, int64_t id) {
    p_goods* g = p.account->findGoods(id);
    return g && g->loadposition >= 101 && g->loadposition <= 120 ? g : nullptr;
}

int upgrade(World& world, Player& p, const m_shenhua_upgrade_tos& m) {
    const p_goods* g = wornPiece(p, m.good_id);
    const auto* row = g ? gameconfig::equipShenHua[g->typeid_] : nullptr;
    if (!row || g->shenhua_level >= row->shenhua_level || p.account->role.attr.grade < kGrade) return Refusal::Failed;
    const int need = valueAt(row->num, g->shenhua_level + 1);
    const int held = int(std::min<int64_t>(need, world.countItems(p, row->cost_id)));
    if (held < need) {
        if (!m.is_cost_gold) return p.send(m_common_error_toc{.error_str = "神化材料不足"}), kTold;
        if (const int why = world.pay(p, Money::Gold, int64_t(need - held) * row->gold)) return why;
    }
    putInto(world, p, m.good_id, row->cost_id, held);
    p_goods* piece = wornPiece(p, m.good_id);  // the bag has moved
    ++piece->shenhua_level;
    p.send(m_equip_update_toc{.equips = {*piece}});
    constexpr const char *kNone = "0", *kDeified = "1";
    const std::string type = std::to_string(piece->typeid_);
    if (piece->shenhua_level > 1) announce(world, p, 288, {type, kNone, std::to_string(piece->shenhua_level)});
    else
        announce(world, p, 102,
                 {type, kNone, kNone, kNone, std::to_string(piece->ronglian), kNone, kNone, kNone, kDeified});
    return 0;
}

int restore(World& world, Player& p, int64_t id) {
    p_goods* g = wornPiece(p, id);
    const auto* row = g ? gameconfig::equipShenHua[g->typeid_] : nullptr;
    if (!row || !g->shenhua_level) return Refusal::Failed;
    const int refund = spentOn(row->num, std::exchange(g->shenhua_level, 0));
    p.send(m_equip_update_toc{.equips = {*g}});
    takeOutOf(world, p, id, row->cost_id, refund);
    return 0;
}

void addDivine(Player& p, p_role_fight& f) {
    int pieces = 0, lowest = INT_MAX;
    for (const p_goods& g : p.account->goods) {
        if (g.loadposition < 101 || g.loadposition > 120) continue;
        ++pieces, lowest = std::min(lowest, int(g.shenhua_level));
        const auto* row = g.shenhua_level ? gameconfig::equipShenHua[g.typeid_] : nullptr;
        if (!row) continue;
        const auto at = [&](const std::vector<int32_t>& list) { return valueAt(list, g.shenhua_level); };
        f.max_attack += at(row->attack);
        f.max_magic += std::max(at(row->magic), at(row->daoshu));
        f.defence += at(row->defense);
        f.magic_defence += at(row->mofang);
        f.combat_power += at(row->power) - gameconfig::itemVO[g.typeid_]->combatPower;
    }
    if (const auto* suit = pieces >= 10 ? gameconfig::equipShenHuaTao[lowest] : nullptr) {
        f.crit += suit->baoji;
        f.crit_damage += suit->baojizhi;
        f.combat_power += suit->taozhuangpower;
    }
}

}  // namespace

FAMILY(deify) {
    world.strength.push_back(addDivine);
    requests.on<m_shenhua_upgrade_tos>([&world](Player& p, const m_shenhua_upgrade_tos& m) {
        const int why = upgrade(world, p, m);
        if (why != kTold) p.send(m_shenhua_upgrade_toc{.error_code = why});
        if (!why) world.showStrength(p);
    });
    requests.on<m_shenhua_restore_tos>([&world](Player& p, const m_shenhua_restore_tos& m) {
        const int why = restore(world, p, m.good_id);
        p.send(m_shenhua_restore_toc{.error_code = why});
        if (!why) world.showStrength(p);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* beast = gameconfig::monsterVO[typeId];
        if (!beast || beast->type != 1 || !p.account || p.account->role.attr.grade < kGrade) return;
        const bool isBoss = beast->displayColor >= 6, isElite = beast->displayColor >= 4;
        if (isBoss ? hoards(typeId, 2) : world.random(1, 100) <= (isElite ? 15 : 2))
            world.drop(*p.map, p.tile, kCrystal, isBoss ? 15 : 1, false, p.id);
    });
}
