// How one looks: to others who look closer, with a title over the head, on a mount.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "practice/World.h"
#include "proto/mount.h"

static constexpr int kTitles[] = {1013, 1019, 1021, 1031, 1051};  // everybody owns these here
static constexpr size_t kWornAtOnce = 1;

/// A wanderer has no account: he is what can be seen of him.
static m_role2_getroleattr_toc describe(const Player& p) {
    if (p.account) {
        const auto& role = p.account->role;
        m_role2_getroleattr_toc reply{.role_info = role.attr, .role_base = role.base, .role_fight = role.fight};
        for (auto& g : p.account->goods)
            if (g.loadposition) reply.equips.push_back(g);
        return reply;
    }
    m_role2_getroleattr_toc reply;
    reply.role_base = {.role_id = p.id, .role_name = p.name, .sex = p.sex};
    reply.role_info = {.role_id = p.id, .role_name = p.name, .level = p.level, .category = p.category, .skin = p.skin};
    reply.role_fight = {.hp = p.hp, .max_hp = p.maxHp, .mp = 100, .max_mp = 100, .combat_power = p.level * 120};
    reply.role_fight.max_attack = reply.role_fight.max_magic = p.attack;
    reply.role_fight.defence = reply.role_fight.magic_defence = p.defence;
    for (const int worn : {p.skin.weapon, p.skin.clothes})
        if (const auto* item = gameconfig::itemVO[worn])
            reply.equips.push_back(
                {.id = worn, .typeid_ = worn, .num = 1, .loadposition = item->kind, .type = item->kind});
    return reply;
}

// --- mounts ---

static constexpr int kMount = 124, kMountLevel = 20, kOnFoot = 200, kRiding = 290;

/// The mount lies among what is worn, as an item of its order.
static p_goods* mountOf(Account& account) {
    const auto it = std::find_if(account.goods.begin(), account.goods.end(), [](auto& g) { return g.id == kMount; });
    return it == account.goods.end() ? nullptr : &*it;
}
/// Here nobody has to collect: the next order is always near.
static p_equip_upgrade growthOf(const p_goods& mount) {
    const auto* row = gameconfig::mount2[mount.typeid_];
    return {.item_type = kMount, .order = mount.level, .exp = row ? row->needExp : 0};
}
static void showGrowth(World& world, Player& p) {
    world.calculate(p);
    p.send(m_equip_update_toc{.equips = {*mountOf(*p.account)}});
    p.send(m_role2_fight_reload_toc{.role_fight = p.account->role.fight, .is_client_show_effect = true});
}
static void ride(Player& p, int mount) {
    p.account->role.attr.skin.mounts = p.skin.mounts = mount;
    p.speed = mount ? kRiding : kOnFoot;
    p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    p.send(m_mount_query_toc{.riding = mount});
}

static void listenMounts(World& world, Requests& r) {
    r.on<m_jinjie_skill_info_tos>([&world](Session& s, const m_jinjie_skill_info_tos&) {
        Player* p = s.player;
        if (!p || p->level < kMountLevel) return;
        if (!mountOf(*p->account)) {
            p->account->goods.push_back({.id = kMount,
                                         .typeid_ = kMount * 10000 + 1,
                                         .num = 1,
                                         .loadposition = kMount,
                                         .type = kMount,
                                         .level = 1});
            showGrowth(world, *p);
        }
        s.send(m_equip_upgrade_infos_toc{.info = {growthOf(*mountOf(*p->account))}});
        if (p->skin.mounts) ride(*p, p->skin.mounts);
    });
    r.on<m_equip_upgrade_request_tos>([&world](Session& s, const m_equip_upgrade_request_tos& m) {
        p_goods* mount = s.player && m.item_type == kMount ? mountOf(*s.player->account) : nullptr;
        if (!mount || !gameconfig::mount2[mount->typeid_ + 1])
            return s.send(m_equip_upgrade_request_toc{.reason = "已进阶到最高级"});
        ++mount->typeid_, ++mount->level;
        const p_equip_upgrade now = growthOf(*mount);
        s.send(m_equip_upgrade_request_toc{.item_type = kMount, .order = now.order, .exp = now.exp});
        showGrowth(world, *s.player);
    });
    r.on<m_mount_ride_tos>([](Session& s, const m_mount_ride_tos& m) {
        const p_goods* mount = s.player ? mountOf(*s.player->account) : nullptr;
        if (!mount || m.mount_id <= kMount * 10000 || m.mount_id > mount->typeid_)
            return s.send(m_mount_ride_toc{.err_code = 2});
        s.send(m_mount_ride_toc{});
        ride(*s.player, m.mount_id);
    });
    r.on<m_mount_down_tos>([](Session& s, const m_mount_down_tos&) {
        if (!s.player) return;
        ride(*s.player, 0);
        s.send(m_mount_down_toc{});
    });
    r.on<m_jinjie_skill_up_tos>([](Session& s, const m_jinjie_skill_up_tos& m) {
        s.send(m_jinjie_skill_up_toc{.skill_data = {m.skill_type, m.skill_id}});
    });
}

// --- others' looks and titles ---

void World::listenLook(Requests& r) {
    listenMounts(*this, r);
    r.on<m_role2_getroleattr_tos>([](Session& s, const m_role2_getroleattr_tos& m) {
        const Player* who = s.player ? s.player->map->player(m.role_id) : nullptr;
        if (who) s.send(describe(*who));
        else s.send(m_common_error_toc{.error_str = "对方不在附近"});
    });
    r.on<m_title_get_role_titles_tos>([](Session& s, const m_title_get_role_titles_tos&) {
        m_title_get_role_titles_toc reply{.open_num = int(kWornAtOnce)};
        for (const int id : kTitles) reply.titles.push_back({.id = id});
        s.send(reply);
    });
    const auto wear = [](Player& p, int id, bool on) {
        auto& worn = p.account->role.base.cur_title;
        std::erase(worn, id);
        if (on) worn.insert(worn.begin(), id);
        worn.resize(std::min(worn.size(), kWornAtOnce));
        p.send(m_role2_base_reload_toc{.role_base = p.account->role.base});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    };
    r.on<m_title_load_title_tos>([wear](Session& s, const m_title_load_title_tos& m) {
        if (!s.player) return;
        if (std::count(std::begin(kTitles), std::end(kTitles), m.id) == 0)
            return s.send(m_title_load_title_toc{.reason = "尚未获得该称号"});
        wear(*s.player, m.id, true);
        s.send(m_title_load_title_toc{.succ = true});
    });
    r.on<m_title_unload_title_tos>([wear](Session& s, const m_title_unload_title_tos& m) {
        if (!s.player) return;
        wear(*s.player, m.id, false);
        s.send(m_title_unload_title_toc{.succ = true});
    });
}
