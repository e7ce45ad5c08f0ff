#include <algorithm>
#include <map>

#include "gameconfig/box2.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/packLattice.h"
#include "practice/Announce.h"
#include "practice/Artifacts.h"
#include "practice/Buffs.h"
#include "practice/Dungeons.h"
#include "practice/Gifts.h"
#include "practice/Giving.h"
#include "practice/Growth.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/Talents.h"
#include "practice/Tidy.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

constexpr int kExtension = 20000101;  // opens more cells of the bag
enum Kind { RandomStone = 202, Buff, HomeStone, Book = 211, Experience = 228, TransferStone = 239, kGems = 400 };

/// So much, or so many percent of all he has: it helps the strong ones, too.
bool heal(World& world, Player& p, const itemVORow& item, int count) {
    if (item.kind >= kGems) return false;  // theirs is for the piece that holds them
    auto& fight = p.account->role.fight;
    const int64_t hp = std::max<int64_t>(item.hp, p.maxHp * item.hp_recover_rate / 100),
                  mp = std::max<int64_t>(item.mp, fight.max_mp * item.mp_recover_rate / 100);
    if (hp <= 0 && mp <= 0) return false;
    if (world.random(1, 100) <= Artifacts::of(p, Artifacts::DoublesMedicine)) count *= 2;
    p.hp = std::min(p.maxHp, p.hp + hp * count * (100 + Talents::of(p, "健体")) / 100);
    fight.mp = std::min(fight.max_mp, fight.mp + mp * count * (100 + Talents::of(p, "识药")) / 100);
    p.tellFight();
    return true;
}

/// What a thing does whose kind is enough to know it; the families know the others. False: nothing.
bool takeEffect(World& world, Player& p, const itemVORow& item, int count) {
    const auto carryTo = [&](int map, Tile aside) {
        const auto* row = gameconfig::mapClientVO[map];
        world.moveTo(p, map, {row->liveMapX + aside.x, row->liveMapY + aside.y});
    };
    switch (item.kind) {
        case RandomStone:
            return carryTo(p.map->id, {world.random(-20, 20), world.random(-15, 15)}), true;
        case HomeStone:
        case TransferStone:
            return carryTo(kCity, {}), true;
        case Buff:
            if (const auto* buff = gameconfig::buffVO[item.attack])
                prolong(p, *buff, std::max<int>(buff->duration, 60) * count);
            return true;
        case Experience:
            if (item.reserveField <= 0) return false;
            return world.gainExp(p, int64_t(item.reserveField) * count), true;
        default:
            return false;
    }
}

/// What is no use by itself is of use somewhere: the way there.
std::string wayFor(const itemVORow& item) {
    static constexpr struct {
        int what;  // type or kind
        const char *link, *place;
    } kWays[] = {{kExtension, nullptr, "点击背包中带锁的格子即可开启"},
                 {20000201, nullptr, "点击仓库中带锁的格子即可开启"},
                 {2000011, "4|2", "前往合成"},
                 {20000637, "4|2", "前往合成"},
                 {20000630, "4|5", "前往提品"},
                 {286, "4|4", "前往镶嵌"},
                 {20000628, "103", "前往炼魂"},
                 {20000639, "103", "前往进阶"},
                 {20000701, "133|10000231", "前往副本"},
                 {20000702, "133|10000219", "前往副本"},
                 {255, "99|1", "前往魂器"}};
    for (const auto& way : kWays)
        if (way.what == item.typeid_ || way.what == item.kind)
            return way.link ? linkTo(way.link, way.place) : way.place;
    return {};
}

/// Piles of the same thing become as few as they can be.
void joinPiles(std::vector<p_goods>& goods, int bag) {
    const auto pileOf = [bag](const p_goods& g) {
        const auto* item = g.bagid == bag && !g.current_endurance ? gameconfig::itemVO[g.typeid_] : nullptr;
        return item ? item->diejiaNum : 0;
    };
    std::map<std::pair<int, bool>, int64_t> sums;
    for (const auto& g : goods)
        if (pileOf(g) > 1) sums[{g.typeid_, g.bind}] += g.num;
    std::erase_if(goods, [&](p_goods& g) {
        if (pileOf(g) <= 1) return false;
        int64_t& left = sums[{g.typeid_, g.bind}];
        g.num = int32_t(std::min<int64_t>(left, pileOf(g)));
        left -= g.num;
        return g.num == 0;
    });
    for (auto& g : goods)  // one may have held more than a pile does
        if (pileOf(g) > 1) g.num += int32_t(std::exchange(sums[{g.typeid_, g.bind}], 0));
}

}  // namespace

std::vector<p_goods> tidy(std::vector<p_goods>& goods, int bag) {
    joinPiles(goods, bag);
    std::vector<p_goods*> inBag;
    for (auto& g : goods)
        if (g.bagid == bag) inBag.push_back(&g);
    std::ranges::stable_sort(inBag, {}, &p_goods::typeid_);
    std::vector<p_goods> all;
    for (p_goods* g : inBag) {
        g->position = int(all.size()) + 1;
        all.push_back(*g);
    }
    return all;
}

bool widenBag(Account& account) {
    static const Kept<int> given{"cells by level"};
    constexpr int kMost = 150, kTen = 10, kFrom = 4, kSteps = 6;
    const int due = kTen * std::clamp(account.role.attr.level / kTen - kFrom, 0, kSteps);
    const int more = std::min(due - given(account), kMost - account.bagCells);
    if (more <= 0) return false;
    given(account) = due, account.bagCells += more;
    return true;
}

FAMILY(goods) {
    world.onRise.push_back([](Player& p) {
        if (widenBag(*p.account)) p.send(m_item_extend_bag_toc{.grid_number = p.account->bagCells});
    });
    requests.on<m_goods_inbag_list_tos>([](Player& p, const m_goods_inbag_list_tos& m) {
        m_goods_inbag_list_toc reply{.bagid = m.bagid};
        for (auto& g : p.account->goods)
            if (g.bagid == m.bagid) reply.goods.push_back(g);
        p.send(reply);
    });
    requests.on<m_item_use_tos>([&world](Player& p, const m_item_use_tos& m) {
        enum { NotHere = 1105, Dead = 1402, TooYoung, OfAnotherClass, NotForUse };
        const auto refuse = [&p](int why) { p.send(m_item_use_toc{.err_code = why}); };
        const p_goods* chosen = p.account->findGoods(m.itemid);
        const auto* item = chosen ? gameconfig::itemVO[chosen->typeid_] : nullptr;
        if (!item || chosen->bagid != 1 || m.usenum < 1) return refuse(Refusal::NoSuchItem);
        if (chosen->num < m.usenum) return p.send(m_common_error_toc{.error_str = "物品数量不足"});
        if (p.isDead()) return refuse(Dead);
        if (item->category_limit && item->category_limit != p.category) return refuse(OfAnotherClass);
        if (item->levelNeed > p.level) return refuse(TooYoung);
        if (item->gradeNeed > p.account->role.attr.grade)
            return p.send(m_common_error_toc{.error_str = "转生等级不足，无法使用"});
        if (item->kind == Experience && item->reserveField > 0 && isExpFull(p)) return refuse(Refusal::ExpFull);
        const auto* rules = gameconfig::mapServerVO[p.map->id];
        const int taken = m.effect_ids.empty() ? 0 : int(m.effect_ids[0]);
        if (mayOpen(*item) && !isInside(*item, p, taken)) return refuse(Refusal::NoSuchItem);
        if (item->kind == RandomStone && (p.map->isCopy || !rules || !rules->random_teleport)) return refuse(NotHere);
        if (item->kind == RandomStone || item->kind == HomeStone || item->kind == TransferStone) {
            if (Artifacts::isSpoilt(p, Artifacts::Flight))
                return p.send(m_common_error_toc{.error_str = "传送道具暂时失效"});
        } else if ((item->hp || item->hp_recover_rate) && Artifacts::isSpoilt(p, Artifacts::Medicine)) {
            return p.send(m_common_error_toc{.error_str = "疗伤药暂时失效"});
        }
        if (item->kind == Book && !world.readBook(p, item->typeid_, m.usenum))
            return p.send(m_common_error_toc{.error_str = "无需研读此书"});
        if (item->kind == kSealed)
            if (const int missing = world.pay(p, Money::Gold, int64_t(item->reserveField) * m.usenum))
                return refuse(missing);
        bool helps = item->kind == Book || mayOpen(*item);
        if (item->kind == TransferStone && m.effect_ids.size() == 3) {  // where it shall lead
            const int map = int(m.effect_ids[0]);
            const std::string why = world.map(map) ? Dungeons::admit(world, p, map) : "该地图暂未开放";
            if (!why.empty()) return p.send(m_common_error_toc{.error_str = why});
            world.moveTo(p, map, {int(m.effect_ids[1]), int(m.effect_ids[2])});
            helps = true;
        } else {
            helps |= takeEffect(world, p, *item, m.usenum);
        }
        for (const int what : {item->typeid_, item->kind}) {
            const auto way = Giving::ways().find(what);
            if (way == Giving::ways().end()) continue;
            if (const std::string why = way->second(p, *item, m); !why.empty())
                return p.send(m_common_error_toc{.error_str = why});
            helps = true;
        }
        helps |= heal(world, p, *item, m.usenum);
        helps |= world.cash(p, *item, m.usenum);
        for (auto& join : world.onUse) helps |= join(p, *item, m.usenum);
        if (!helps) {
            const std::string way = wayFor(*item);
            return way.empty() ? refuse(NotForUse)
                               : p.send(m_common_error_toc{.error_str = "该物品不能直接使用。" + way});
        }
        p_goods* g = p.account->findGoods(m.itemid);  // the bag may have changed: what a way costs, what he was given
        if (!g || g->num < m.usenum) {  // the way took its price from this very pile: others make up for it
            world.takeItems(p, item->typeid_, m.usenum);
            return p.send(m_item_use_toc{.type_id = item->typeid_});
        }
        // some things wear down use by use
        if (g->current_endurance.value_or(0) > 1) --*g->current_endurance;
        else g->num -= m.usenum;
        const p_goods left = *g;
        if (left.num <= 0) std::erase_if(p.account->goods, [&](auto& o) { return o.id == left.id; });
        p.send(m_item_use_toc{.type_id = left.typeid_});
        p.send(m_goods_update_toc{.goods = {left}});
        openGifts(world, p, *item, m.usenum, taken);
    });
    requests.on<m_goods_destroy_tos>([](Player& p, const m_goods_destroy_tos& m) {
        if (!p.account->findGoods(m.id)) return p.send(m_goods_destroy_toc{.reason = "物品不存在"});
        std::erase_if(p.account->goods, [&](auto& g) { return g.id == m.id; });
        p.send(m_goods_destroy_toc{.succ = true, .id = m.id});
    });
    requests.on<m_goods_tidy_tos>([](Player& p, const m_goods_tidy_tos& m) {
        p.send(m_goods_tidy_toc{.bagid = m.bagid, .goods = tidy(p.account->goods, m.bagid)});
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
        if (!g || m.num < 1 || !fits) return p.send(m_goods_divide_toc{.err_code = Refusal::Failed});
        if (m.num >= g->num) return p.send(m_common_error_toc{.error_str = "物品数量不足"});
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
            if (count > 0 && --index == 0 && world.takeItems(p, row->boxId, 1)) {
                announce(world, p, row->broadcast, {std::to_string(type)});
                return world.give(p, type, count);
            }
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
            else return p.send(m_item_extend_bag_toc{.err_code = Refusal::Failed});
        if (!world.takeItems(p, kExtension, items))
            if (const int missing = world.pay(p, Money::Gold, gold))
                return p.send(m_item_extend_bag_toc{.err_code = missing});
        account.bagCells += m.extend_num;
        p.send(m_item_extend_bag_toc{.grid_number = account.bagCells});
    });
}
