#include <algorithm>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/itemVO.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

static void addWorn(Player& p, p_role_fight& f) {
    for (auto& g : p.account->goods) {
        const auto* item = g.loadposition ? gameconfig::itemVO[g.typeid_] : nullptr;
        if (!item) continue;
        f.max_attack += item->attack;
        f.max_magic += std::max(item->magic, item->daoshu);
        f.defence += item->defense;
        f.magic_defence += item->mofang;
        f.max_hp += item->hp;
        f.max_mp += item->mp;
        f.combat_power += item->combatPower;
        if (g.loadposition == 101) p.account->role.attr.skin.weapon = g.typeid_;
        if (g.loadposition == 102) p.account->role.attr.skin.clothes = g.typeid_;
    }
}

FAMILY(equip) {
    world.strength.push_back(addWorn);
    requests.on<m_equip_load_tos>([&world](Player& p, const m_equip_load_tos& m) {
        p_goods* g = p.account->findGoods(m.equipid);
        const auto* item = g ? gameconfig::itemVO[g->typeid_] : nullptr;
        const auto refuse = [&](const char* why) { p.send(m_common_error_toc{.error_str = why}); };
        if (!item || item->type != 1) return refuse("该物品不能穿戴");
        if (item->category_limit && item->category_limit != p.category) return refuse("职业不符，无法穿戴");
        if (item->levelNeed > p.level) return refuse("等级不足，无法穿戴");
        if (item->gradeNeed > p.account->role.attr.grade) return refuse("转生等级不足，无法穿戴");
        m_equip_load_toc reply{.succ = true, .equip2 = {.id = g->id, .bagid = 1}};  // gone from the bag
        m_goods_update_toc back;
        for (auto& worn : p.account->goods)
            if (worn.loadposition == item->kind) {
                worn.loadposition = 0, worn.bagid = 1, worn.position = g->position;
                back.goods.push_back(worn);
            }
        g->loadposition = g->type = item->kind, g->bagid = 0, g->position = 0;
        reply.equip1 = *g;
        world.calculate(p);
        p.send(reply);
        if (!back.goods.empty()) p.send(back);
        p.send(m_role2_fight_reload_toc{.role_fight = p.account->role.fight, .is_client_show_effect = true});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    });
    requests.on<m_equip_unload_tos>([&world](Player& p, const m_equip_unload_tos& m) {
        p_goods* g = p.account->findGoods(m.equipid);
        if (!g || !g->loadposition) return p.send(m_common_error_toc{.error_str = "没有穿戴该装备"});
        const int cell = p.account->freeCell();
        if (!cell) return p.send(m_common_error_toc{.error_str = "背包已满"});
        const int slot = std::exchange(g->loadposition, 0);
        g->bagid = 1, g->position = cell;
        world.calculate(p);
        p.send(m_equip_unload_toc{.succ = true, .equip = *g});
        p.send(m_equip_del_toc{.slot_nums = {slot}});
        p.send(m_role2_fight_reload_toc{.role_fight = p.account->role.fight, .is_client_show_effect = true});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    });
    requests.on<m_equip_fix_tos>([](Player& p, const m_equip_fix_tos& m) {
        m_equip_fix_toc reply{.succ = true};
        for (auto& g : p.account->goods) {
            const bool meant = m.equip_id ? g.id == m.equip_id : m.fix_type == (g.loadposition != 0);
            if (!meant || !g.endurance || g.current_endurance == g.endurance) continue;
            g.current_endurance = g.endurance;
            reply.equip_list.push_back({g.id, *g.endurance, *g.endurance});
        }
        p.send(reply);
    });
    requests.on<m_equip_recycle_info_tos>([](Session& s, const m_equip_recycle_info_tos&) {
        m_equip_recycle_info_toc reply;
        for (const int id : {1, 2, 3, 4, 5, 6, 100}) reply.left_list.push_back({id, 50});
        s.send(reply);
    });
    requests.on<m_equip_recycle_do_tos>([&world](Player& p, const m_equip_recycle_do_tos& m) {
        m_equip_recycle_do_toc reply;
        m_goods_update_toc gone;
        int64_t exp = 0;
        for (const int64_t id : m.equipids) {
            const p_goods* g = p.account->findGoods(id);
            const auto* row = g && g->bagid == 1 ? gameconfig::equipRecycle[g->typeid_] : nullptr;
            if (!row) continue;
            exp += row->exp;
            reply.equip_list.push_back(g->typeid_);
            gone.goods.push_back({.id = id, .typeid_ = g->typeid_});
            std::erase_if(p.account->goods, [&](auto& o) { return o.id == id; });
        }
        p.send(gone);
        world.gainExp(p, exp);
        p.send(reply);
    });
}
