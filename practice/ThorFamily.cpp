// The hammer: iron for each blow, which may fail; gold buys what iron is missing.
#include "gameconfig/thor.h"
#include "practice/Announce.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/system.h"
#include "proto/thor.h"

namespace {

const Kept<int> stage{"hammer"};

int forge(World& world, Player& p, bool isCostGold, bool& rises) {
    const auto* next = gameconfig::thor[stage(p) + 1];
    if (!next || p.account->role.attr.grade < next->openzz) return Refusal::Failed;
    const int64_t held = std::min<int64_t>(next->neednumber, world.countItems(p, next->needitem)),
                  missing = next->neednumber - held;
    if (missing && !isCostGold) return Refusal::Failed;
    if (missing)
        if (const int why = world.pay(p, Money::AnyGold, missing * next->diamond_good)) return why;
    world.takeItems(p, next->needitem, held);
    const bool isMember = p.account->role.attr.super_vip_level >= next->vip;
    rises = succeeds(world, p, (next->front_end_success + (isMember ? next->vip_front_end_success : 0)) / 100);
    if (rises) {
        ++stage(p), world.showStrength(p);
        announce(world, p, next->showoff, {std::to_string(next->proplevel) + "阶"});
    } else p.send(m_common_error_toc{.error_str = "升阶失败，再接再厉！"});
    return 0;
}

}  // namespace

int hammerTimes(const Player& p) {
    const auto* row = p.account ? gameconfig::thor[stage(*p.account)] : nullptr;
    return row ? std::max(1, row->multiple) : 1;
}

FAMILY(thor) {
    requests.on<m_thor_upgrade_info_tos>(
        [](Player& p, const m_thor_upgrade_info_tos&) { p.send(m_thor_upgrade_info_toc{.level = stage(p)}); });
    requests.on<m_thor_upgrade_up_tos>([&world](Player& p, const m_thor_upgrade_up_tos& m) {
        bool rises = false;
        const int why = forge(world, p, m.op_type == 2, rises);
        p.send(m_thor_upgrade_up_toc{.err_code = why, .is_upgrade_up_succ = rises, .level = stage(p)});
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        const auto* row = gameconfig::thor[stage(p)];
        if (!row) return;
        f.crit += row->crit;
        f.crit_damage += row->crit_damage;
        f.tough += row->tough;
        f.combat_power += row->combatPower;
    });
}
COMMAND(hammer) {  // its stage
    stage(p) = int(words.number(0));
    p.send(m_thor_upgrade_info_toc{.level = stage(p)});
    world.showStrength(p);
}
