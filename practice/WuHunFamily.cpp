// Martial souls of the dominator gear: each try costs coins and essence, and may fail.
#include "gameconfig/equip_wuhun_attr.h"
#include "gameconfig/equip_wuhun_level.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/wuhun.h"

namespace {

// Raises the soul of a piece of gear one step at a time and adds up what the steps reached are
// worth. A table row is keyed by 100 * grade + step; nextStep finds the row to pay for, strengthen
// charges for it and writes its grade and step into the piece, and sumOf reads the rows back. The
// hook in world.strength and martialPower both rest on sumOf, so a raised piece counts at the next
// calculation.
constexpr int kSteps = 60;
enum Slot { First = 188, Last = 193 };

/// The step that comes next for this piece; nothing when its kind goes no further.
const equip_wuhun_attrRow* nextStep(const p_goods& piece) {
    const auto* kind = gameconfig::equip_wuhun_level[piece.typeid_];
    if (!kind) return nullptr;
    // Step 59 of grade 2 leads to row 260; from step 60 it goes on to row 301, if the kind allows
    // grade 3.
    if (piece.wuhun_level < kSteps)
        return gameconfig::equip_wuhun_attr[100 * piece.wuhun_class + piece.wuhun_level + 1];
    return piece.wuhun_class < kind->wuhun_class ? gameconfig::equip_wuhun_attr[100 * (piece.wuhun_class + 1) + 1]
                                                 : nullptr;
}

void strengthen(World& world, Player& p, int64_t id) {
    const auto refuse = [&](const char* why) {
        p.send(m_equip_wuhun_up_toc{.err_code = Refusal::Failed, .reason = why});
    };
    const p_goods* piece = p.account->findGoods(id);
    const auto* next = piece ? nextStep(*piece) : nullptr;
    if (!next) return refuse("不能继续强化");
    // Counted before pay, so that too few materials cost no coins.
    if (world.countItems(p, next->need_type_id) < next->need_num) return refuse("材料不足");
    if (world.pay(p, Money::BoundSilver, next->need_money)) return refuse("金币不足");
    world.takeItems(p, next->need_type_id, next->need_num);
    // The rate is out of 10000: 2500 succeeds once in four. Coins and materials are gone by now,
    // whatever the roll says.
    if (world.random(1, 10000) > next->rate) return refuse("强化失败");
    p_goods* grown = p.account->findGoods(id);  // the bag has moved
    grown->wuhun_class = next->wuhun_class;
    grown->wuhun_level = next->wuhun_level;
    if (grown->loadposition) p.send(m_equip_update_toc{.equips = {*grown}});
    else p.send(m_goods_update_toc{.goods = {*grown}});
    p.send(m_equip_wuhun_up_toc{});
    // Comes after the new step is written, because the strength is summed from the piece itself.
    world.showStrength(p);
}

/// A full grade keeps what it gave.
int64_t sumOf(const p_goods& piece, int32_t equip_wuhun_attrRow::*column) {
    int64_t sum = 0;
    // Full grades count by their last row, the current one by its own step: grade 2 at step 10
    // adds rows 60, 160 and 210. A row that does not exist adds nothing.
    for (int grade = 0; grade <= piece.wuhun_class; ++grade) {
        const int step = grade < piece.wuhun_class ? kSteps : piece.wuhun_level;
        if (const auto* row = gameconfig::equip_wuhun_attr[100 * grade + step]) sum += row->*column;
    }
    return sum;
}
void addSouls(Player& p, p_role_fight& f) {
    for (const p_goods& g : p.account->goods) {
        if (g.loadposition < First || g.loadposition > Last) continue;
        (p.category == 1 ? f.max_attack : f.max_magic) += int32_t(sumOf(g, &equip_wuhun_attrRow::level_value));
        f.combat_power += martialPower(g);
    }
}

}  // namespace

int64_t martialPower(const p_goods& piece) { return sumOf(piece, &equip_wuhun_attrRow::power); }

FAMILY(wuhun) {
    world.strength.push_back(addSouls);
    requests.on<m_equip_wuhun_up_tos>(
        [&world](Player& p, const m_equip_wuhun_up_tos& m) { strengthen(world, p, m.equip_id); });
}
