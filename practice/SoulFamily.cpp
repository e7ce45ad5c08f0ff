// Soul training: what a run changes waits until it is saved.
#include <algorithm>

#include "gameconfig/monsterVO.h"
#include "gameconfig/peiyangVO.h"
#include "practice/Hoards.h"
#include "practice/World.h"
#include "proto/mount.h"
#include "proto/unlock.h"

namespace {

constexpr int kLevel = 34, kCode = 2, kWelcome = 10;  // stones for the first runs

struct Soul {
    m_peiyang_info_toc now;
    bool isOpen = false;
};
const Kept<Soul> souls{"soul training"};

/// So many runs: each lies between the first two numbers, all of them together keep the attribute within 0 and its cap.
int64_t roll(World& world, const std::vector<int32_t>& line, int64_t trained, int runs) {
    int64_t sum = 0;
    for (int i = 0; i < runs; ++i) sum += world.random(line[0], line[1]);
    return std::clamp<int64_t>(sum, -trained, std::max<int64_t>(0, line[2] - trained));
}

/// Who comes to the level by himself sees it open; who was wished there has it.
void open(World& world, Player& p) {
    if (p.level < kLevel) return;
    const bool isFirst = !std::exchange(souls(p).isOpen, true);
    if (isFirst) world.give(p, gameconfig::peiyangVO[1]->item_id, kWelcome, true);
    const bool isNew = isFirst && p.level <= kLevel + 1 && p.map;
    p.send(isNew ? m_common_sys_unlock_toc{.new_open_list = {kCode}} : m_common_sys_unlock_toc{.open_list = {kCode}});
}

}  // namespace

FAMILY(soul) {
    world.strength.push_back([](Player& p, p_role_fight& f) {
        const m_peiyang_info_toc& soul = souls(p).now;
        f.max_attack += int32_t(soul.cur_gj);
        f.max_magic += int32_t(soul.cur_gj);
        f.defence += int32_t(soul.cur_fy);
        f.magic_defence += int32_t(soul.cur_mf);
        f.max_hp += soul.cur_hp;
        // a mage's and a taoist's hit points are scarcer, as the window says
        const int64_t hp = p.category == 1 ? soul.cur_hp : p.category == 2 ? soul.cur_hp * 2 : soul.cur_hp * 4 / 3;
        f.combat_power += (soul.cur_gj + soul.cur_fy + soul.cur_mf) * 10 + hp;
    });
    world.onRise.push_back([&world](Player& p) { open(world, p); });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* beast = gameconfig::monsterVO[typeId];
        if (!beast || beast->type != 1 || !p.account || p.level < kLevel) return;
        const bool isBoss = beast->displayColor >= 6, isElite = beast->displayColor >= 4;
        if (isBoss ? hoards(typeId, 0) : world.random(1, 100) <= (isElite ? 15 : 2))
            world.drop(*p.map, p.tile, gameconfig::peiyangVO[1]->item_id, isBoss ? 9 : 1, false, p.id);
    });
    world.onEnter.push_back([&world](Player& p) {
        open(world, p);
        p.send(souls(p).now);
    });
    requests.on<m_peiyang_info_tos>([&world](Player& p, const m_peiyang_info_tos& m) {
        const auto& row = *gameconfig::peiyangVO[1];
        const int grade = m.num == 100 ? row.num3 : m.num == 10 ? row.num2 : 0;
        m_peiyang_info_toc& soul = souls(p).now;
        if (m.num != 1 && m.num != 10 && m.num != 100) return;
        if (!souls(p).isOpen || p.account->role.attr.grade < grade)
            return p.send(m_common_error_toc{.error_str = "转生等级不足"});
        const int held = int(std::min<int64_t>(m.num, world.countItems(p, row.item_id)));
        if (held < m.num && world.pay(p, Money::Gold, int64_t(m.num - held) * row.gold))
            return p.send(m_common_error_toc{.error_str = "元宝不足"});
        world.takeItems(p, row.item_id, held);
        const auto& hp = p.category == 1 ? row.zs_hp : p.category == 2 ? row.fs_hp : row.ds_hp;
        soul.gj = roll(world, row.gj, soul.cur_gj, m.num);
        soul.fy = roll(world, row.fy, soul.cur_fy, m.num);
        soul.mf = roll(world, row.mf, soul.cur_mf, m.num);
        soul.hp = roll(world, hp, soul.cur_hp, m.num);
        p.send(soul);
    });
    requests.on<m_peiyang_replace_tos>([&world](Player& p, const m_peiyang_replace_tos&) {
        m_peiyang_info_toc& soul = souls(p).now;
        soul = {.cur_gj = soul.cur_gj + soul.gj,
                .cur_fy = soul.cur_fy + soul.fy,
                .cur_mf = soul.cur_mf + soul.mf,
                .cur_hp = soul.cur_hp + soul.hp};
        p.send(m_peiyang_replace_toc{});
        p.send(soul);
        world.showStrength(p);
    });
}
