#include <algorithm>

#include "gameconfig/box2.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/packLattice.h"
#include "practice/Dungeons.h"
#include "practice/Gifts.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

static constexpr int kExtension = 20000101;  // opens more cells of the bag
static constexpr int kNotForUse = 1405;
static constexpr int kRandomStone = 20200101, kTransferStone = 23900001;

FAMILY(goods) {
    requests.on<m_goods_inbag_list_tos>([](Player& p, const m_goods_inbag_list_tos& m) {
        m_goods_inbag_list_toc reply{.bagid = m.bagid};
        for (auto& g : p.account->goods)
            if (g.bagid == m.bagid) reply.goods.push_back(g);
        p.send(reply);
    });
    requests.on<m_item_use_tos>([&world](Player& p, const m_item_use_tos& m) {
        p_goods* g = p.account->findGoods(m.itemid);
        const auto* item = g ? gameconfig::itemVO[g->typeid_] : nullptr;
        if (!item || g->bagid != 1 || m.usenum < 1 || g->num < m.usenum)
            return p.send(m_item_use_toc{.err_code = 1401});
        if (p.isDead()) return p.send(m_item_use_toc{.err_code = 1402});
        const auto* rules = gameconfig::mapServerVO[p.map->id];
        if (g->typeid_ == kRandomStone && (p.map->isCopy || !rules || !rules->random_teleport))
            return p.send(m_item_use_toc{.err_code = 1105});
        const bool isAsked = g->typeid_ == kTransferStone && m.effect_ids.size() == 3;  // where the stone shall lead
        if (isAsked && !world.map(int(m.effect_ids[0])))
            return p.send(m_common_error_toc{.error_str = "该地图暂未开放"});
        if (const std::string why = isAsked ? Dungeons::admit(world, p, int(m.effect_ids[0])) : ""; !why.empty())
            return p.send(m_common_error_toc{.error_str = why});
        if (item->kind == 211 && !world.readBook(p, g->typeid_))
            return p.send(m_common_error_toc{.error_str = "无需研读此书"});
        auto& fight = p.account->role.fight;
        // so much, or so many percent of all he has: it helps the strong ones, too
        const int64_t heals = std::max<int64_t>(item->hp, p.maxHp * item->hp_recover_rate / 100),
                      mana = std::max<int64_t>(item->mp, fight.max_mp * item->mp_recover_rate / 100);
        if (heals > 0 || mana > 0) {
            p.hp = std::min(p.maxHp, p.hp + heals * m.usenum);
            fight.mp = std::min(fight.max_mp, fight.mp + mana * m.usenum);
            p.tellFight();
        }
        if (g->typeid_ == kRandomStone) {  // somewhere else on this map
            const auto* row = gameconfig::mapClientVO[p.map->id];
            world.moveTo(p, p.map->id, {row->liveMapX + world.random(-20, 20), row->liveMapY + world.random(-15, 15)});
        } else if (isAsked) {
            world.moveTo(p, int(m.effect_ids[0]), {int(m.effect_ids[1]), int(m.effect_ids[2])});
        } else if (g->typeid_ == 20400101 || g->typeid_ == kTransferStone) {  // back to the city
            const auto* row = gameconfig::mapClientVO[kCity];
            world.moveTo(p, kCity, {row->liveMapX, row->liveMapY});
        }
        if (item->kind == 210) {  // coins to open: gold in one column, silver in another
            world.gain(p, item->bind ? Money::BoundGold : Money::Gold, int64_t(item->magic) * m.usenum);
            world.gain(p, item->bind ? Money::BoundSilver : Money::Silver, int64_t(item->attack) * m.usenum);
        }
        if (item->kind == 228) world.gainExp(p, int64_t(std::max(item->reserveField, 1)) * m.usenum);
        if (const auto* buff = item->kind == 203 ? gameconfig::buffVO[item->attack] : nullptr)
            p.addBuff(*buff, std::max<int>(buff->duration, 60));
        // the rest is up to the families
        bool helps = heals > 0 || mana > 0 || mayOpen(*item);
        for (const int kind : {202, 203, 204, 210, 211, 228, 239}) helps |= item->kind == kind;
        for (auto& join : world.onUse) helps |= join(p, *item, m.usenum);
        g = p.account->findGoods(m.itemid);  // they may have put something beside it
        if (!helps) return p.send(m_item_use_toc{.err_code = kNotForUse});
        // some things wear down use by use
        if (g->current_endurance.value_or(0) > 1) --*g->current_endurance;
        else g->num -= m.usenum;
        const p_goods left = *g;
        if (left.num <= 0) std::erase_if(p.account->goods, [&](auto& o) { return o.id == left.id; });
        p.send(m_item_use_toc{.type_id = left.typeid_});
        p.send(m_goods_update_toc{.goods = {left}});
        openGifts(world, p, *item, m.usenum, m.effect_ids.empty() ? 0 : int(m.effect_ids[0]));
    });
    requests.on<m_goods_destroy_tos>([](Player& p, const m_goods_destroy_tos& m) {
        if (!p.account->findGoods(m.id)) return p.send(m_goods_destroy_toc{.reason = "物品不存在"});
        std::erase_if(p.account->goods, [&](auto& g) { return g.id == m.id; });
        p.send(m_goods_destroy_toc{.succ = true, .id = m.id});
    });
    requests.on<m_goods_tidy_tos>([](Player& p, const m_goods_tidy_tos& m) {
        std::vector<p_goods*> bag;
        for (auto& g : p.account->goods)
            if (g.bagid == m.bagid) bag.push_back(&g);
        std::stable_sort(bag.begin(), bag.end(), [](auto* a, auto* b) { return a->typeid_ < b->typeid_; });
        m_goods_tidy_toc reply{.bagid = m.bagid};
        for (size_t i = 0; i < bag.size(); ++i) {
            bag[i]->position = int(i) + 1;
            reply.goods.push_back(*bag[i]);
        }
        p.send(reply);
    });
    requests.on<m_goods_swap_tos>([](Player& p, const m_goods_swap_tos& m) {
        Account& account = *p.account;
        p_goods* moved = account.findGoods(m.id1);
        if (!moved || moved->bagid != m.bagid2 || m.position2 < 1 || m.position2 > account.bagCells)
            return p.send(m_goods_swap_toc{.reason = "不能放在这里"});
        m_goods_swap_toc reply{.succ = true};
        if (p_goods* other = account.inCell(m.position2)) {
            other->position = moved->position;
            reply.goods2 = *other;
        }
        moved->position = m.position2;
        reply.goods1 = *moved;
        p.send(reply);
    });
    requests.on<m_goods_divide_tos>([&world](Player& p, const m_goods_divide_tos& m) {
        Account& account = *p.account;
        p_goods* g = account.findGoods(m.id);
        const bool fits = m.bagposition >= 1 && m.bagposition <= account.bagCells && !account.inCell(m.bagposition);
        if (!g || m.num < 1 || m.num >= g->num || !fits) return p.send(m_goods_divide_toc{.err_code = 1401});
        g->num -= m.num;
        p_goods part = *g;
        part.id = world.newId(), part.num = m.num, part.position = m.bagposition;
        p.send(m_goods_divide_toc{.goods1 = *g, .goods2 = part});
        account.goods.push_back(std::move(part));
    });
    requests.on<m_item_use_limit_info_tos>([](Player&, const m_item_use_limit_info_tos&) {});  // nobody waits for it
    requests.on<m_item_use_box_tos>([&world](Player& p, const m_item_use_box_tos& m) {
        const p_goods* box = p.account->findGoods(m.goods_id);
        const auto* row = box ? gameconfig::box2[box->typeid_] : nullptr;
        if (!row) return;
        const std::pair<int, int> all[] = {
            {row->goods1, row->num1}, {row->goods2, row->num2},  {row->goods3, row->num3}, {row->goods4, row->num4},
            {row->goods5, row->num5}, {row->goods6, row->num6},  {row->goods7, row->num7}, {row->goods8, row->num8},
            {row->goods9, row->num9}, {row->goods10, row->num10}};
        int index = m.index;
        for (const auto& [type, count] : all)
            if (count > 0 && --index == 0 && world.takeItems(p, row->boxId, 1)) return world.give(p, type, count);
    });
    requests.on<m_item_trace_tos>([&world](Player& p, const m_item_trace_tos& m) {
        const p_goods* tracker = p.account->findGoods(m.goods_id);
        const auto& all = world.players;
        const auto found =
            std::find_if(all.begin(), all.end(), [&](auto& o) { return o->map && o->name == m.target_name; });
        if (!tracker) return;
        if (found == all.end()) return p.send(m_common_error_toc{.error_str = "该玩家不在线"});
        world.takeItems(p, tracker->typeid_, 1);
        const Player& o = **found;
        p.send(m_item_trace_toc{.succ = true,
                                .target_name = o.name,
                                .target_mapid = o.map->id,
                                .target_tx = o.tile.x,
                                .target_ty = o.tile.y});
    });
    requests.on<m_item_extend_bag_tos>([&world](Player& p, const m_item_extend_bag_tos& m) {
        if (m.extend_num < 1) return;
        Account& account = *p.account;
        int gold = 0, items = 0;
        for (int cell = account.bagCells + 1; cell <= account.bagCells + m.extend_num; ++cell)
            if (const auto* row = gameconfig::packLattice[(cell + 5) / 6])
                gold += row->need_gold, items += row->needItem;
            else return p.send(m_item_extend_bag_toc{.err_code = 1401});
        if (!world.takeItems(p, kExtension, items))
            if (const int missing = world.pay(p, Money::Gold, gold))
                return p.send(m_item_extend_bag_toc{.err_code = missing});
        account.bagCells += m.extend_num;
        p.send(m_item_extend_bag_toc{.grid_number = account.bagCells});
    });
}
