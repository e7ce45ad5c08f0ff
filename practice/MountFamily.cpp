#include "gameconfig/mount2.h"
#include "practice/World.h"
#include "proto/mount.h"
#include "proto/role.h"

static constexpr int kMount = 124, kMountLevel = 20, kOnFoot = 200, kRiding = 290;

/// The mount lies among what is worn, as an item of its order.
static p_goods* mountOf(Account& account) { return account.findGoods(kMount); }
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

FAMILY(mount) {
    requests.on<m_jinjie_skill_info_tos>([&world](Player& p, const m_jinjie_skill_info_tos&) {
        if (p.level < kMountLevel) return;
        if (!mountOf(*p.account)) {
            p.account->goods.push_back({.id = kMount,
                                        .typeid_ = kMount * 10000 + 1,
                                        .num = 1,
                                        .loadposition = kMount,
                                        .type = kMount,
                                        .level = 1});
            showGrowth(world, p);
        }
        p.send(m_equip_upgrade_infos_toc{.info = {growthOf(*mountOf(*p.account))}});
        if (p.skin.mounts) ride(p, p.skin.mounts);
    });
    requests.on<m_equip_upgrade_request_tos>([&world](Player& p, const m_equip_upgrade_request_tos& m) {
        p_goods* mount = m.item_type == kMount ? mountOf(*p.account) : nullptr;
        if (!mount || !gameconfig::mount2[mount->typeid_ + 1])
            return p.send(m_equip_upgrade_request_toc{.reason = "已进阶到最高级"});
        ++mount->typeid_, ++mount->level;
        const p_equip_upgrade now = growthOf(*mount);
        p.send(m_equip_upgrade_request_toc{.item_type = kMount, .order = now.order, .exp = now.exp});
        showGrowth(world, p);
    });
    requests.on<m_mount_ride_tos>([](Player& p, const m_mount_ride_tos& m) {
        const p_goods* mount = mountOf(*p.account);
        if (!mount || m.mount_id <= kMount * 10000 || m.mount_id > mount->typeid_)
            return p.send(m_mount_ride_toc{.err_code = 2});
        p.send(m_mount_ride_toc{});
        ride(p, m.mount_id);
    });
    requests.on<m_mount_down_tos>([](Player& p, const m_mount_down_tos&) {
        ride(p, 0);
        p.send(m_mount_down_toc{});
    });
    requests.on<m_jinjie_skill_up_tos>([](Session& s, const m_jinjie_skill_up_tos& m) {
        s.send(m_jinjie_skill_up_toc{.skill_data = {m.skill_type, m.skill_id}});
    });
}
