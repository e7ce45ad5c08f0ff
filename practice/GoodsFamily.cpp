#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/equipRecycle.h"
#include "gameconfig/gift.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/packLattice.h"
#include "practice/World.h"
#include "proto/system.h"

static p_goods* find(Account& account, int64_t id) {
    const auto it = std::find_if(account.goods.begin(), account.goods.end(), [&](auto& g) { return g.id == id; });
    return it == account.goods.end() ? nullptr : &*it;
}
static p_goods* inCell(Account& account, int cell) {
    for (auto& g : account.goods)
        if (g.bagid == 1 && g.position == cell) return &g;
    return nullptr;
}

static int freeCell(Account& account) {
    for (int cell = 1; cell <= account.bagCells; ++cell)
        if (!inCell(account, cell)) return cell;
    return 0;
}

/// How many of a thing a box offers.
static int inBox(int box, int type) {
    const auto* row = gameconfig::gift[box];
    if (!row) return 0;
    for (const auto& [goods, num] : {std::pair{row->goods1, row->num1},
                                     {row->goods2, row->num2},
                                     {row->goods3, row->num3},
                                     {row->goods4, row->num4},
                                     {row->goods5, row->num5},
                                     {row->goods6, row->num6}})
        if (goods == type) return num;
    return 0;
}

p_goods* World::gainItem(Player& p, int typeId, int count) {
    const auto* item = gameconfig::itemVO[typeId];
    if (!item) return nullptr;
    auto& goods = p.account->goods;
    for (auto& g : goods)
        if (g.bagid == 1 && g.typeid_ == typeId && g.num + count <= item->diejiaNum) {
            g.num += count;
            p.send(m_goods_update_toc{.goods = {g}});
            return &g;
        }
    const int cell = freeCell(*p.account);
    if (!cell) return nullptr;
    p_goods g{
        .id = newId(), .typeid_ = typeId, .num = count, .bagid = 1, .position = cell, .name = std::string(item->name)};
    if (item->kind >= 101 && item->kind <= 110) g.type = item->kind, g.current_endurance = g.endurance = 100;
    if (item->naijiudu > 0 && item->kind > 110) g.current_endurance = item->naijiudu;
    goods.push_back(std::move(g));
    p.send(m_goods_update_toc{.goods = {goods.back()}});
    return &goods.back();
}

void World::listenGoods(Requests& r) {
    r.on<m_goods_inbag_list_tos>([](Session& s, const m_goods_inbag_list_tos& m) {
        if (!s.player) return;
        m_goods_inbag_list_toc reply{.bagid = m.bagid};
        for (auto& g : s.player->account->goods)
            if (g.bagid == m.bagid) reply.goods.push_back(g);
        s.send(reply);
    });
    r.on<m_item_use_tos>([this](Session& s, const m_item_use_tos& m) {
        Player* p = s.player;
        p_goods* g = p ? find(*p->account, m.itemid) : nullptr;
        const auto* item = g ? gameconfig::itemVO[g->typeid_] : nullptr;
        if (!item || g->bagid != 1 || m.usenum < 1 || g->num < m.usenum)
            return s.send(m_item_use_toc{.err_code = 1401});
        if (p->isDead()) return s.send(m_item_use_toc{.err_code = 1402});
        if (item->kind == 211 && !readBook(*p, g->typeid_))
            return s.send(m_common_error_toc{.error_str = "无需研读此书"});
        auto& fight = p->account->role.fight;
        const int heals = std::max({item->blood1, item->hp, item->hp_recover_rate}),
                  mana = std::max({item->blood2, item->mp, item->mp_recover_rate});
        if (heals > 0 || mana > 0) {
            p->hp = std::min(p->maxHp, p->hp + int64_t(heals) * m.usenum);
            fight.mp = std::min(fight.max_mp, fight.mp + int64_t(mana) * m.usenum);
            p->tellFight();
        }
        if (g->typeid_ == 20200101) {  // somewhere else on this map
            const auto* row = gameconfig::mapClientVO[p->map->id];
            moveTo(*p, p->map->id, {row->liveMapX + random(-20, 20), row->liveMapY + random(-15, 15)});
        } else if (g->typeid_ == 20400101 || g->typeid_ == 23900001) {  // back to the city
            const auto* row = gameconfig::mapClientVO[100002];
            moveTo(*p, 100002, {row->liveMapX, row->liveMapY});
        }
        if (item->kind == 210) gainMoney(*p, int64_t(item->attack) * m.usenum);
        if (const auto* buff = item->kind == 203 ? gameconfig::buffVO[item->attack] : nullptr) {
            std::erase_if(fight.buffs, [&](auto& b) { return b.buff_type == buff->buff_type; });
            fight.buffs.push_back({.buff_id = buff->buff_id,
                                   .buff_type = buff->buff_type,
                                   .end_time = unixTime() + std::max<int>(buff->duration, 60),
                                   .buff_value = 100});
            p->send(
                m_role2_attr_change_toc{.roleid = p->id, .changes = {{.change_type = 66, .new_buffs = fight.buffs}}});
        }
        // some things wear down use by use
        if (g->current_endurance.value_or(0) > 1) --*g->current_endurance;
        else g->num -= m.usenum;
        const p_goods left = *g;
        if (left.num <= 0) std::erase_if(p->account->goods, [&](auto& o) { return o.id == left.id; });
        s.send(m_item_use_toc{.type_id = left.typeid_});
        s.send(m_goods_update_toc{.goods = {left}});
        // of some boxes the player takes one thing
        if (item->kind != 299 || m.effect_ids.empty()) return;
        const int chosen = int(m.effect_ids[0]);
        if (const int count = inBox(left.typeid_, chosen))
            for (int box = 0; box < m.usenum; ++box) gainItem(*p, chosen, count);
    });
    r.on<m_goods_destroy_tos>([](Session& s, const m_goods_destroy_tos& m) {
        if (!s.player || !find(*s.player->account, m.id)) return s.send(m_goods_destroy_toc{.reason = "物品不存在"});
        std::erase_if(s.player->account->goods, [&](auto& g) { return g.id == m.id; });
        s.send(m_goods_destroy_toc{.succ = true, .id = m.id});
    });
    r.on<m_goods_tidy_tos>([](Session& s, const m_goods_tidy_tos& m) {
        if (!s.player) return;
        std::vector<p_goods*> bag;
        for (auto& g : s.player->account->goods)
            if (g.bagid == m.bagid) bag.push_back(&g);
        std::stable_sort(bag.begin(), bag.end(), [](auto* a, auto* b) { return a->typeid_ < b->typeid_; });
        m_goods_tidy_toc reply{.bagid = m.bagid};
        for (size_t i = 0; i < bag.size(); ++i) {
            bag[i]->position = int(i) + 1;
            reply.goods.push_back(*bag[i]);
        }
        s.send(reply);
    });
    r.on<m_goods_swap_tos>([](Session& s, const m_goods_swap_tos& m) {
        if (!s.player) return;
        Account& account = *s.player->account;
        p_goods* moved = find(account, m.id1);
        if (!moved || moved->bagid != m.bagid2 || m.position2 < 1 || m.position2 > account.bagCells)
            return s.send(m_goods_swap_toc{.reason = "不能放在这里"});
        m_goods_swap_toc reply{.succ = true};
        if (p_goods* other = inCell(account, m.position2)) {
            other->position = moved->position;
            reply.goods2 = *other;
        }
        moved->position = m.position2;
        reply.goods1 = *moved;
        s.send(reply);
    });
    r.on<m_goods_divide_tos>([this](Session& s, const m_goods_divide_tos& m) {
        if (!s.player) return;
        Account& account = *s.player->account;
        p_goods* g = find(account, m.id);
        const bool fits = m.bagposition >= 1 && m.bagposition <= account.bagCells && !inCell(account, m.bagposition);
        if (!g || m.num < 1 || m.num >= g->num || !fits) return s.send(m_goods_divide_toc{.err_code = 1401});
        g->num -= m.num;
        p_goods part = *g;
        part.id = newId(), part.num = m.num, part.position = m.bagposition;
        s.send(m_goods_divide_toc{.goods1 = *g, .goods2 = part});
        account.goods.push_back(std::move(part));
    });
    r.on<m_shop_sale_tos>([this](Session& s, const m_shop_sale_tos& m) {
        if (!s.player) return;
        m_shop_sale_toc reply;
        m_goods_update_toc gone;
        for (const int64_t id : m.goods_ids) {
            const p_goods* g = find(*s.player->account, id);
            const auto* item = g && g->bagid == 1 ? gameconfig::itemVO[g->typeid_] : nullptr;
            if (!item || item->sellPrice <= 0) continue;
            reply.sale_goods.push_back(*g);
            reply.get_silver += int64_t(item->sellPrice) * g->num;
            gone.goods.push_back({.id = id, .typeid_ = g->typeid_});
            std::erase_if(s.player->account->goods, [&](auto& o) { return o.id == id; });
        }
        if (gone.goods.empty()) return s.send(m_shop_sale_toc{.err_code = 1401});
        gainMoney(*s.player, reply.get_silver);
        s.send(gone);
        s.send(reply);
    });
    r.on<m_item_extend_bag_tos>([](Session& s, const m_item_extend_bag_tos& m) {
        if (!s.player || m.extend_num < 1) return;
        Account& account = *s.player->account;
        int gold = 0;
        for (int cell = account.bagCells + 1; cell <= account.bagCells + m.extend_num; ++cell)
            if (const auto* row = gameconfig::packLattice[(cell + 5) / 6]) gold += row->need_gold;
            else return s.send(m_item_extend_bag_toc{.err_code = 1401});
        auto& money = account.role.attr.gold;
        if (money < gold) return s.send(m_item_extend_bag_toc{.err_code = 4});
        money -= gold;
        account.bagCells += m.extend_num;
        s.send(m_role2_attr_change_toc{.roleid = s.player->id, .changes = {{.change_type = 8, .new_value = money}}});
        s.send(m_item_extend_bag_toc{.grid_number = account.bagCells});
    });
    r.on<m_equip_fix_tos>([](Session& s, const m_equip_fix_tos& m) {
        if (!s.player) return;
        m_equip_fix_toc reply{.succ = true};
        for (auto& g : s.player->account->goods) {
            const bool meant = m.equip_id ? g.id == m.equip_id : m.fix_type == (g.loadposition != 0);
            if (!meant || !g.endurance || g.current_endurance == g.endurance) continue;
            g.current_endurance = g.endurance;
            reply.equip_list.push_back({g.id, *g.endurance, *g.endurance});
        }
        s.send(reply);
    });
    r.on<m_equip_recycle_info_tos>([](Session& s, const m_equip_recycle_info_tos&) {
        m_equip_recycle_info_toc reply;
        for (const int id : {1, 2, 3, 4, 5, 6, 100}) reply.left_list.push_back({id, 50});
        s.send(reply);
    });
    r.on<m_equip_recycle_do_tos>([this](Session& s, const m_equip_recycle_do_tos& m) {
        if (!s.player) return;
        m_equip_recycle_do_toc reply;
        m_goods_update_toc gone;
        int64_t exp = 0;
        for (const int64_t id : m.equipids) {
            const p_goods* g = find(*s.player->account, id);
            const auto* row = g && g->bagid == 1 ? gameconfig::equipRecycle[g->typeid_] : nullptr;
            if (!row) continue;
            exp += row->exp;
            reply.equip_list.push_back(g->typeid_);
            gone.goods.push_back({.id = id, .typeid_ = g->typeid_});
            std::erase_if(s.player->account->goods, [&](auto& o) { return o.id == id; });
        }
        s.send(gone);
        gainExp(*s.player, exp);
        s.send(reply);
    });
    r.on<m_role2_rename_time_tos>(
        [](Session& s, const m_role2_rename_time_tos&) { s.send(m_role2_rename_time_toc{}); });
    r.on<m_role2_rename_tos>([this](Session& s, const m_role2_rename_tos& m) {
        constexpr int kCard = 1261320;
        if (!s.player) return;
        Player& p = *s.player;
        auto& goods = p.account->goods;
        const auto card = std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.typeid_ == kCard; });
        if (m.new_name.empty() || m.new_name.size() > 18 || accounts_.isNameTaken(m.new_name) || card == goods.end())
            return s.send(m_role2_rename_toc{.reason = "不能使用这个名字"});
        --card->num;
        const p_goods left = *card;
        if (left.num <= 0) goods.erase(card);
        p.name = p.account->role.base.role_name = p.account->role.attr.role_name = m.new_name;
        s.send(m_goods_update_toc{.goods = {left}});
        s.send(m_role2_rename_toc{.succ = true});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    });
    r.on<m_equip_load_tos>([this](Session& s, const m_equip_load_tos& m) {
        Player* p = s.player;
        p_goods* g = p ? find(*p->account, m.equipid) : nullptr;
        const auto* item = g ? gameconfig::itemVO[g->typeid_] : nullptr;
        const auto refuse = [&](const char* why) { s.send(m_common_error_toc{.error_str = why}); };
        if (!item || item->kind < 101 || item->kind > 110) return refuse("该物品不能穿戴");
        if (item->category_limit && item->category_limit != p->category) return refuse("职业不符，无法穿戴");
        if (item->levelNeed > p->level) return refuse("等级不足，无法穿戴");
        m_equip_load_toc reply{.succ = true, .equip2 = {.id = g->id, .bagid = 1}};  // gone from the bag
        m_goods_update_toc back;
        for (auto& worn : p->account->goods)
            if (worn.loadposition == item->kind) {
                worn.loadposition = 0, worn.bagid = 1, worn.position = g->position;
                back.goods.push_back(worn);
            }
        g->loadposition = g->type = item->kind, g->bagid = 0, g->position = 0;
        reply.equip1 = *g;
        calculate(*p);
        s.send(reply);
        if (!back.goods.empty()) s.send(back);
        s.send(m_role2_fight_reload_toc{.role_fight = p->account->role.fight, .is_client_show_effect = true});
        p->map->tell(m_map_sight_toc{.roles = {p->seen()}});
    });
    r.on<m_equip_unload_tos>([this](Session& s, const m_equip_unload_tos& m) {
        Player* p = s.player;
        p_goods* g = p ? find(*p->account, m.equipid) : nullptr;
        if (!g || !g->loadposition) return s.send(m_common_error_toc{.error_str = "没有穿戴该装备"});
        const int cell = freeCell(*p->account);
        if (!cell) return s.send(m_common_error_toc{.error_str = "背包已满"});
        const int slot = std::exchange(g->loadposition, 0);
        g->bagid = 1, g->position = cell;
        calculate(*p);
        s.send(m_equip_unload_toc{.succ = true, .equip = *g});
        s.send(m_equip_del_toc{.slot_nums = {slot}});
        s.send(m_role2_fight_reload_toc{.role_fight = p->account->role.fight, .is_client_show_effect = true});
        p->map->tell(m_map_sight_toc{.roles = {p->seen()}});
    });
}
