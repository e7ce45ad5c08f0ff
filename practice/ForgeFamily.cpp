/*
 * Improves what a player wears and carries: the ten equipment slots, single pieces with their gems
 * and stones, a seal bead, and things made from recipes. Most requests go to one function, which
 * checks, takes the price, changes the goods and sends the result. Slot levels, luck and bead
 * experience are kept in forge(p), while a piece's own progress is in its p_goods. addForged turns
 * the worn pieces into fight values when strength is counted. Giving or taking goods can move the
 * bag, so pointers into it are looked up again or copied beforehand.
 */
#include <algorithm>
#include <cmath>
#include <numeric>

#include "gameconfig/baoshi.h"
#include "gameconfig/compose.h"
#include "gameconfig/equipExchange.h"
#include "gameconfig/equipInheritance.h"
#include "gameconfig/equipSlotReinforce.h"
#include "gameconfig/equipSlotShenghua.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/equipTipinTao.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/ronglian.h"
#include "gameconfig/stone_inlay.h"
#include "gamecore/common/goods/SmeltGains.h"
#include "gamecore/config/Materials.h"
#include "practice/Announce.h"
#include "practice/Growing.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Pieces.h"
#include "practice/Quests.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/forge.h"
#include "proto/goods.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

// These are the type numbers of the client's messages, too.
enum { Strengthen = 1, Sublime = 2 };
constexpr int kBead = 283, kToken = 170, kGemScore = 27, kNoSocket = 999, kNoMaterial = 8, kGemKind = 286;

// Kept for each player. A slot gets its record when it is first touched, so a missing one means
// level 0.
struct Forge {
    std::map<int, p_slot_foster> slots;
    int luck = -1;  // percent of the next tries; −1: each row's own
    int64_t beadExp = 0;
};
const Kept<Forge> forge{"forge"};

void refuse(Player& p, const char* why) { p.send(m_common_error_toc{.error_str = why}); }

// --- slots ---

struct Step {
    // One shape for the rows of both tables. The price is silver for strengthening and gold for
    // sublimation.
    int attack, defence, power, roleLevel, chance;
    int64_t price;
};
// Nothing comes back where the table has no row, and that is how callers notice the highest level.
std::optional<Step> stepOf(int type, int slot, int level) {
    if (type == Strengthen) {
        const auto* r = gameconfig::equipSlotReinforce(slot, level);
        return r ? std::optional(Step{r->attack, r->defense, r->combat_power, r->need_role_lv, r->fake_rate, r->silver})
                 : std::nullopt;
    }
    const auto* r = gameconfig::equipSlotShenghua(slot, level);
    return r ? std::optional(Step{r->attack, r->defense, r->combat_power, r->need_role_lv, r->fake_rate, r->gold})
             : std::nullopt;
}

/// What he strengthens in a slot tempers the piece that is worn there, and stays with it.
void temper(Player& p, int slot, int most) {
    const auto worn = std::ranges::find(p.account->goods, slot, &p_goods::loadposition);
    // The piece gains one level per success and never passes the slot. A fresh piece put into a
    // slot of level 8 has level 1 after the next success, not 9.
    if (worn == p.account->goods.end() || worn->reinforce_result >= most) return;
    ++worn->reinforce_result;
    worn->power = worthOf(*worn);
    p.send(m_equip_update_toc{.equips = {*worn}});
}

// Raises one slot by one level. The checks come before the payment, and the payment before the
// draw, so a failed try costs its price.
void foster(World& world, Player& p, const m_equip_slot_foster_tos& m) {
    if (m.slot < 101 || m.slot > 110 || (m.type != Strengthen && m.type != Sublime)) return refuse(p, "没有这个部位");
    p_slot_foster& slot = forge(p).slots[m.slot];
    slot.slot = m.slot;
    // A reference into the kept record: raising it below changes what is stored.
    int& level = m.type == Strengthen ? slot.reinforce_lv : slot.shenghua_lv;
    // The current level's row holds price, chance and role level for the step, the next one's the
    // power that it brings. From 3 to 4 he pays by row 3 and gets the power of row 4.
    const auto now = stepOf(m.type, m.slot, level), next = stepOf(m.type, m.slot, level + 1);
    if (!now || !next) return refuse(p, "已达到最高等级");
    if (p.level < now->roleLevel)
        return refuse(p, ("人物达到" + std::to_string(now->roleLevel) + "级才能继续").c_str());
    const std::string deed = m.type == Strengthen ? "strengthen" : "sublime";
    // whom a quest or his guild sends here doesn't fail for want of money: the smith pays for the first of the day
    const bool isSent = Quests::asksFor(p, m.type == Strengthen ? 8 : 61) || Guilds::of(world, p);
    // The deed is counted only after a success, so the help lasts through failed tries until the
    // first one succeeds that day.
    const bool isGift = isSent && !world.counted(p, deed, today());
    // Paying is always tried first: who has the money pays even for a gift, and only the lack of
    // it is forgiven.
    if (world.pay(p, m.type == Strengthen ? Money::BoundSilver : Money::AnyGold, now->price) && !isGift)
        return refuse(p, m.type == Strengthen ? "金币不足，无法强化" : "元宝不足，无法升华");
    if (!succeeds(world, p, now->chance)) return p.send(m_equip_slot_foster_toc{.type = m.type});
    ++level;
    (m.type == Strengthen ? slot.reinforce_power : slot.shenghua_power) = next->power;
    // Runs after the level has been raised, as the new level is the limit for the piece.
    if (m.type == Strengthen) temper(p, m.slot, level);
    p.send(m_equip_slot_foster_toc{.is_succ = true, .type = m.type, .data = slot});
    world.showStrength(p);
    world.count(p, deed);
    if (m.type != Strengthen || level % 10) return;  // every tenth star is a full stage
    for (const p_goods& worn : p.account->goods)
        if (worn.loadposition == m.slot)
            announce(world, p, 4, {std::to_string(worn.typeid_), "0", "0", "0", std::to_string(worn.ronglian)});
}

// --- pieces ---

p_goods* equipment(Player& p, int64_t id) {
    // Finds a piece of equipment by its id; null for unknown ids and for goods of other kinds, so
    // callers need just one check.
    p_goods* g = p.account->findGoods(id);
    const auto* item = g ? gameconfig::itemVO[g->typeid_] : nullptr;
    return item && item->kind >= 101 && item->kind <= 120 ? g : nullptr;
}
// Grades count from 1. Of a list {5, 8} grade 2 gives 8, while 0 and 3 give 0.
int valueAt(const std::vector<int32_t>& list, int grade) {
    return grade >= 1 && grade <= int(list.size()) ? list[size_t(grade) - 1] : 0;
}

void gradeUp(World& world, Player& p, int64_t id) {
    p_goods* g = equipment(p, id);
    const auto* row = g ? gameconfig::equipTipin[g->typeid_] : nullptr;
    if (!row) return refuse(p, "转生装备才可进行提品操作");
    if (g->tipin_level >= row->tipin_level) return refuse(p, "已达到最高品级");
    // The material goes into the piece by its id, so that restore can take it out again.
    if (!putInto(world, p, id, row->cost_id, valueAt(row->num, g->tipin_level + 1))) return refuse(p, "提品材料不足");
    g = equipment(p, id);  // the bag has moved
    ++g->tipin_level;
    p.send(m_tipin_upgrade_toc{.equip = *g});
    announce(world, p, 367, {std::to_string(g->typeid_), std::to_string(g->tipin_level), "0"});
    world.showStrength(p);
}
void restore(World& world, Player& p, int64_t id) {
    p_goods* g = equipment(p, id);
    const auto* row = g ? gameconfig::equipTipin[g->typeid_] : nullptr;
    if (!row || !g->tipin_level) return refuse(p, "该装备尚未提品");
    // The grade is set to 0 while its old value still tells how much material all grades took.
    const int refund = spentOn(row->num, std::exchange(g->tipin_level, 0));
    // A copy, because the returned material may move the bag before the reply is sent.
    const p_goods plain = *g;
    takeOutOf(world, p, id, row->cost_id, refund);
    p.send(m_tipin_restore_toc{.equip = plain});
    world.showStrength(p);
}

int socketsOf(const Player& p, int typeId) {
    const auto* row = gameconfig::baoshi[typeId];
    if (!row) return 0;
    // Each VIP column opens one more socket from its level on. With num 2 and columns 3, 6 and
    // 999, a player of VIP 6 has four; kNoSocket never opens, whatever his level.
    int open = row->num;
    for (const int vip : {row->vip1, row->vip2, row->vip3})
        open += vip != kNoSocket && p.account->role.attr.super_vip_level >= vip;
    return open;
}

/// Gems of a kind are alike: the first of them count as the bound ones.
void tellBoundGems(World& world, Player& p, int64_t id) {
    const p_goods* equip = equipment(p, id);
    if (!equip) return;
    m_baoshi_bound_toc reply{.equip_id = id};
    std::map<int, int> left;
    // The number of bound gems is looked up for each type and counted down by its gems. With three
    // alike and two of them bound, the first two positions are reported.
    for (const p_gem& gem : equip->baoshi_list)
        if (left.try_emplace(gem.typeid_, boundIn(world, id, gem.typeid_)).first->second-- > 0)
            reply.positions.push_back(gem.pos);
    p.send(reply);
}

void setGem(World& world, Player& p, const m_baoshi_up_tos& m) {
    p_goods *equip = equipment(p, m.equip_id), *gem = p.account->findGoods(m.baoshi_id);
    const auto* item = gem ? gameconfig::itemVO[gem->typeid_] : nullptr;
    // A worn piece has a loadposition and is refused here.
    if (!equip || equip->loadposition || !item || item->kind != kGemKind) return refuse(p, "只有背包中的装备可以镶嵌");
    if (item->levelNeed > p.level) return refuse(p, "等级不足，无法镶嵌该宝石");
    auto& in = equip->baoshi_list;
    // The position must be one of the open sockets and still empty.
    if (m.pos < 1 || m.pos > socketsOf(p, equip->typeid_) ||
        std::any_of(in.begin(), in.end(), [&](auto& g) { return g.pos == m.pos; }))
        return refuse(p, "孔位不足，不可以镶嵌！");
    // The gem's type is noted while the pointer to it still holds; putInto below takes the gem out
    // of the bag.
    in.push_back({.pos = m.pos, .typeid_ = gem->typeid_});
    equip->power = worthOf(*equip);
    // Copied after the new power is set and before the bag can move, so the reply shows the
    // finished piece.
    const p_goods set = *equip;
    putInto(world, p, set.id, m.baoshi_id);
    tellBoundGems(world, p, set.id);
    p.send(m_baoshi_up_toc{.equip = set});
}
void takeGemOut(World& world, Player& p, const m_baoshi_down_tos& m) {
    p_goods* equip = equipment(p, m.equip_id);
    if (!equip) return refuse(p, "没有这件装备");
    auto& in = equip->baoshi_list;
    const auto it = std::find_if(in.begin(), in.end(), [&](auto& g) { return g.pos == m.pos; });
    if (it == in.end()) return refuse(p, "这个孔位没有宝石");
    // Read before the erase, which ends the iterator.
    const int type = it->typeid_;
    in.erase(it);
    equip->power = worthOf(*equip);
    const p_goods left = *equip;
    takeOutOf(world, p, left.id, type, 1);
    tellBoundGems(world, p, left.id);
    p.send(m_baoshi_down_toc{.equip = left});
}
// Turns whole stacks of gems into score. Unfit ids are passed over silently, and an id given twice
// counts once, since the stack is gone by the second time.
void recycleGems(Player& p, const std::vector<int64_t>& ids) {
    int64_t score = 0;
    for (const int64_t id : ids) {
        const p_goods* gem = p.account->findGoods(id);
        const auto* item = gem ? gameconfig::itemVO[gem->typeid_] : nullptr;
        if (!item || item->kind != kGemKind || gem->bagid != 1) continue;
        const int num = gem->num;
        // A stack of 3 gems with a reserveField of 20 brings 60.
        score += int64_t(item->reserveField) * num;
        // Sent with no number, which tells the client that the stack is gone.
        const p_goods gone{.id = id, .typeid_ = gem->typeid_};
        std::erase_if(p.account->goods, [&](auto& g) { return g.id == id; });
        p.send(m_goods_update_toc{.goods = {gone}});
    }
    scores(p)[kGemScore] += score;
    p.send(m_role_score_change_toc{.type = kGemScore, .score = score});
    p.send(m_baoshi_recycle_toc{});
}

// Uses up a second piece of the same type for a chance to raise the first. The used piece and the
// silver are gone even when the try fails.
void smelt(World& world, Player& p, const m_equip_ronglian_tos& m) {
    const p_goods *target = equipment(p, m.item_id), *cost = equipment(p, m.destroy_item_id);
    const auto* next = target ? gameconfig::ronglian[target->ronglian + 1] : nullptr;
    // A piece can't be its own material, and one with gems in it is refused so that they aren't
    // lost.
    if (!next || !cost || target == cost || target->typeid_ != cost->typeid_ || !cost->baoshi_list.empty())
        return p.send(m_equip_ronglian_toc{.reason = "无法熔炼"});
    if (world.pay(p, Money::BoundSilver, next->money)) return p.send(m_equip_ronglian_toc{.reason = "金币不足"});
    const auto* helps = gameconfig::ronglian[cost->ronglian];
    // Counted in ten-thousandths: a rate of 3000 and a help of 500 from the used piece's own level
    // make 35 percent.
    const int chance = next->rate + (helps ? helps->rate_add : 0);
    // Everything still needed of the used piece is copied here, for the erase leaves both pointers
    // unusable.
    const p_goods used = *cost, gone{.id = cost->id, .typeid_ = cost->typeid_};
    std::erase_if(p.account->goods, [&](auto& g) { return g.id == gone.id; });
    const bool succ = world.random(1, 10000) <= chance;
    // Looked up again because the erase has shifted the goods behind the used one.
    p_goods* grown = equipment(p, m.item_id);
    if (succ) ++grown->ronglian, grown->power = worthOf(*grown);
    // Binding passes on with a success; a failed try leaves the first piece as free as it was.
    if (succ) grown->bind |= used.bind;
    p.send(m_goods_update_toc{.goods = {gone, *grown}});
    // What was spent on the used piece comes back to him whether the try succeeded or not.
    giveBackSpent(world, p, used);
    p.send(m_equip_ronglian_toc{.succ = succ});
}
// Moves the strengthening from one piece to another. The level that the target had is replaced,
// not added to.
void inherit(World& world, Player& p, const m_equip_inheritance_tos& m) {
    p_goods *from = equipment(p, m.source_id), *to = equipment(p, m.target_id);
    const auto* item = to ? gameconfig::itemVO[to->typeid_] : nullptr;
    const auto* price = item ? gameconfig::equipInheritance[item->color] : nullptr;
    if (!from || !price || from == to || !from->reinforce_result)
        return p.send(m_equip_inheritance_toc{.err_code = 1, .reason = "无法继承"});
    // The target's colour sets the base price and the source's level multiplies it: 1000 at level
    // 7 costs 7000.
    if (const int missing = world.pay(p, Money::BoundSilver, int64_t(price->basePrice) * from->reinforce_result))
        return p.send(m_equip_inheritance_toc{.err_code = missing});
    to->reinforce_result = std::exchange(from->reinforce_result, 0);
    // Both have changed, so both are valued anew after the exchange.
    from->power = worthOf(*from), to->power = worthOf(*to);
    p.send(m_equip_inheritance_toc{.source_equip = *from, .target_equip = *to});
    world.showStrength(p);
}

/// Stones of a kind fill the realm token; then a higher one takes the place of the lowest.
void inlay(World& world, Player& p, const m_equip_inlay_tos& m) {
    p_goods *token = p.account->findGoods(m.equip_id), *stone = p.account->findGoods(m.stone_id);
    const auto* row = stone ? gameconfig::stone_inlay[stone->typeid_] : nullptr;
    const auto* worn = token ? gameconfig::itemVO[token->typeid_] : nullptr;
    if (!row || !worn || token->loadposition != kToken) return refuse(p, "请先佩戴境界令牌");
    const int type = stone->typeid_;
    const auto kindOf = [](int64_t id) { return gameconfig::itemVO[int(id)]->kind; };
    // Works on a copy, so that a refusal further down leaves the token as it was.
    auto stones = token->stones;
    // Sorted by type id, so the first of a kind found below is also the lowest.
    std::sort(stones.begin(), stones.end());
    const auto same = [&](int64_t other) { return kindOf(other) == kindOf(type); };
    // There is room for reserveField stones of each kind, and at least for one. With room for two
    // and stones 11 and 13 of a kind in place, a 12 takes the place of the 11, but another 11 is
    // refused.
    if (std::count_if(stones.begin(), stones.end(), same) >= std::max(1, worn->reserveField)) {
        const auto lowest = std::find_if(stones.begin(), stones.end(), same);
        if (*lowest >= type) return refuse(p, "已镶嵌更高级的宝石");
        stones.erase(lowest);
    }
    // Checked beforehand, so that nothing is taken if the charms don't suffice.
    if (world.countItems(p, row->item_id) < row->item_num) return refuse(p, "宝石镶嵌符不足");
    world.takeItems(p, row->item_id, row->item_num);
    world.takeItems(p, type, 1);
    stones.push_back(type);
    // Taking the charms and the stone may have moved the bag, so the token is looked up again.
    token = p.account->findGoods(m.equip_id);
    token->stones = std::move(stones);
    p.send(m_equip_inlay_toc{.equip = *token});
    world.showStrength(p);
}

/// A worn part becomes the next one of its line.
void exchange(World& world, Player& p, int typeId) {
    auto& goods = p.account->goods;
    // A function and not an iterator, because useUp may move the goods between the check and the
    // change.
    const auto worn = [&] {
        return std::find_if(goods.begin(), goods.end(), [&](auto& g) { return g.loadposition && g.typeid_ == typeId; });
    };
    const auto* row = gameconfig::equipExchange[typeId];
    const auto* next = row ? gameconfig::itemVO[row->exchange_item_id] : nullptr;
    if (!next || worn() == goods.end()) return refuse(p, "已经满阶");
    if (next->levelNeed > p.level)  // taken off, it could not be put on again
        return refuse(p, (std::to_string(next->levelNeed) + "级才能佩戴" + std::string(next->name)).c_str());
    if (next->gradeNeed > p.account->role.attr.grade) return refuse(p, "转生等级不足，无法进阶");
    // Empty when there is too little material; otherwise the number of bound ones used, which may
    // be 0.
    const auto bound = useUp(world, p, row->need_item1, row->num1);
    if (!bound) return refuse(p, "当前材料不足，无法进阶");
    const auto part = worn();
    // One bound material is enough to bind the part, and a bound part stays bound.
    part->bind = part->bind || *bound;
    // The same record takes on the new type, so its id, levels and gems stay with it.
    part->typeid_ = next->typeid_;
    part->name = next->name;
    p.send(m_equip_update_toc{.equips = {*part}});
    world.showStrength(p);
}

// --- making things ---

void compose(World& world, Player& p, const m_item_compose_tos& m) {
    // Refuses unknown recipes and numbers outside 1 to 99 before anything is multiplied.
    const auto* r = gameconfig::compose4[m.compose_id];
    if (!r || m.number < 1 || m.number > 99) return p.send(m_item_compose_toc{.err_code = 1, .reason = "没有这个配方"});
    const auto materials = gameconfig::materialsOf(*r);
    // All materials are checked before anything is paid or used, which is also why useUp's result
    // can be read below without a test.
    for (const auto& [type, count] : materials)
        if (world.countItems(p, type) < int64_t(count) * m.number)
            return p.send(m_item_compose_toc{.err_code = kNoMaterial, .compos_item = p_goods{.typeid_ = type}});
    const int64_t gold = int64_t(r->needGold + r->needBindGold) * m.number;
    if (const int missing = world.pay(p, Money::BoundSilver, int64_t(r->needSilver + r->needBindSilver) * m.number))
        return p.send(m_item_compose_toc{.err_code = missing});
    if (const int missing = world.pay(p, Money::AnyGold, gold)) return p.send(m_item_compose_toc{.err_code = missing});
    const int64_t bound =
        gameconfig::boundPiecesOf(*r, m.number, [&](int type, int64_t count) { return *useUp(world, p, type, count); });
    // Of five pieces with two bound ones, two are given bound here and three free in the next
    // call.
    world.give(p, m.compose_id, bound, true);
    world.give(p, m.compose_id, m.number - bound);
    p.send(m_item_compose_toc{.succ = true, .compos_item = p_goods{.typeid_ = m.compose_id, .num = m.number}});
    const auto* made = gameconfig::itemVO[m.compose_id];
    // Only equipment is worth telling the others about.
    if (made && made->kind >= 101 && made->kind <= 120) announce(world, p, 2, {std::to_string(m.compose_id)});
}

// --- the seal bead ---

p_goods* beadOf(Player& p) {
    auto& goods = p.account->goods;
    // The bead lies among the other goods and is known by its loadposition alone; null until he
    // has grown the first one.
    const auto it = std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.loadposition == kBead; });
    return it == goods.end() ? nullptr : &*it;
}
int levelOf(Player& p) {
    const p_goods* bead = beadOf(p);
    // The level is the last four digits of the type: one that ends in 0012 is level 12. Without a
    // bead it is 0.
    return bead ? bead->typeid_ % 10000 : 0;
}
p_equip_upgrade beadRecord(Player& p) { return {.item_type = kBead, .order = levelOf(p), .exp = forge(p).beadExp}; }

// Raises the bead by one level. Experience is checked before the silver is paid, and what goes
// beyond the need is kept for the next level.
void growBead(World& world, Player& p) {
    const auto *now = gameconfig::mount22(kBead, levelOf(p), 1), *next = gameconfig::mount22(kBead, levelOf(p) + 1, 1);
    if (!now || !next) return p.send(m_equip_upgrade_request_toc{.reason = "已达到最高等级"});
    if (forge(p).beadExp < now->needExp) return p.send(m_equip_upgrade_request_toc{.reason = "魂值不足"});
    if (world.pay(p, Money::BoundSilver, now->gold)) return p.send(m_equip_upgrade_request_toc{.reason = "金币不足"});
    forge(p).beadExp -= now->needExp;
    p_goods* bead = beadOf(p);
    // The step from level 0 to 1 creates the bead; later ones change it in place.
    if (!bead)
        bead = &p.account->goods.emplace_back(
            p_goods{.id = world.newId(), .num = 1, .loadposition = kBead, .type = kBead});
    // This sets the level too, since levelOf reads it from the type. The record for the reply has
    // to be made after it.
    bead->typeid_ = next->id;
    bead->level = next->propLevel;
    bead->name = next->mountName;
    p.send(m_equip_update_toc{.equips = {*bead}});
    const p_equip_upgrade record = beadRecord(p);
    p.send(m_equip_upgrade_request_toc{.item_type = kBead, .order = record.order, .exp = record.exp});
    world.showStrength(p);
}
void gainSoul(Player& p, int64_t exp) {
    // Experience only piles up here; the bead doesn't grow until the player asks for it.
    forge(p).beadExp += exp;
    p.send(m_equip_upgrade_exp_toc{.item_type = kBead, .exp = exp});
}

// --- what all of it is worth ---

void addSmelted(const itemVORow& item, int level, p_role_fight& f) {
    // Names of the gains and the fields they go to. Magic and daoshu share one field, so gains of
    // both kinds add up there.
    const std::pair<std::string_view, int32_t p_role_fight::*> fields[] = {
        {"attack", &p_role_fight::max_attack},    {"magic", &p_role_fight::max_magic},
        {"daoshu", &p_role_fight::max_magic},     {"defense", &p_role_fight::defence},
        {"mofang", &p_role_fight::magic_defence}, {"crit", &p_role_fight::crit},
        {"tough", &p_role_fight::tough},          {"amplify", &p_role_fight::amplify},
        {"immune", &p_role_fight::immune}};
    for (const auto& [key, value] : GameUtil::getSmeltGains(item, level))
        for (const auto& [name, field] : fields)
            if (name == key) f.*field += value;
    f.combat_power += GameUtil::getSmeltPower(item, level);
}

// Adds to the fight values what forging has made of the worn pieces. The pieces' plain values
// aren't added here, only what goes beyond them.
void addForged(Player& p, p_role_fight& f) {
    int pieces = 0, lowest = INT_MAX;
    const auto add = [&](int attack, int magic, int defence, int magicDefence, int64_t power) {
        f.max_attack += attack, f.max_magic += magic;
        f.defence += defence, f.magic_defence += magicDefence;
        f.combat_power += power;
    };
    for (const p_goods& g : p.account->goods) {
        const auto* item = g.loadposition >= 101 && g.loadposition <= 110 ? gameconfig::itemVO[g.typeid_] : nullptr;
        if (!item) continue;
        // The number of pieces and their lowest grade decide on the set's bonus at the end.
        ++pieces, lowest = std::min(lowest, int(g.tipin_level));
        addSmelted(*item, g.ronglian, f);
        const int tempered = temperedPower(g);  // half of it in attack, half in defence
        // A tempered power of 200 adds 10 to each of the four values and the full 200 to the
        // power.
        add(tempered / 20, tempered / 20, tempered / 20, tempered / 20, tempered);
        // A slot's level counts only as far as the piece can bear it: 30 in the slot and a limit
        // of 20 on the piece give row 20. An empty slot brings nothing.
        if (const auto it = forge(p).slots.find(g.loadposition); it != forge(p).slots.end())
            for (const auto& [type, level] :
                 {std::pair{int(Strengthen), std::min(it->second.reinforce_lv, item->maxReinforceLevel)},
                  {int(Sublime), std::min(it->second.shenghua_lv, item->maxShenghuaLevel)}})
                if (const auto s = stepOf(type, g.loadposition, level); level > 0 && s)
                    add(s->attack, s->attack, s->defence, s->defence, s->power);
        for (const p_gem& gem : g.baoshi_list)
            if (const auto* in = gameconfig::itemVO[gem.typeid_]) addItem(p, *in, f);
        if (const auto* row = g.tipin_level > 0 ? gameconfig::equipTipin[g.typeid_] : nullptr) {
            // The table holds full values, not additions, so the piece's own is taken off: 130
            // over a base of 100 adds 30. A 0 in the table means no gain, not a loss.
            const auto gain = [&](const std::vector<int32_t>& list, int base) {
                const int value = valueAt(list, g.tipin_level);
                return value > 0 ? value - base : 0;
            };
            // The larger of the magic and daoshu gains is used, as both would go to the same
            // field.
            add(gain(row->attack, item->attack),
                std::max(gain(row->magic, item->magic), gain(row->daoshu, item->daoshu)),
                gain(row->defense, item->defense), gain(row->mofang, item->mofang),
                gain(row->power, item->combatPower));
        }
    }
    // All ten pieces are needed, and the weakest sets the row: nine of grade 5 and one of grade 2
    // count as 2. The category chooses the column of hp.
    if (const auto* set = pieces >= 10 ? gameconfig::equipTipinTao[lowest] : nullptr)
        f.max_hp += p.category == 3 ? set->hp3 : p.category == 2 ? set->hp2 : set->hp1;
}

}  // namespace

bool succeeds(World& world, Player& p, int percent) {
    // A luck of 0 makes each try fail and 100 makes it succeed; below 0 the given percent counts.
    return world.random(1, 100) <= (forge(p).luck >= 0 ? forge(p).luck : percent);
}

std::vector<p_slot_foster> forgedSlots(Player& p) {
    std::vector<p_slot_foster> all;
    for (const auto& [slot, record] : forge(p).slots) all.push_back(record);
    return all;
}

// Sums up the power of the slots' full levels, whether or not something is worn there. addForged
// differs: it needs a worn piece and keeps to its limits.
int64_t forgedPower(Player& p, int type) {
    int64_t power = 0;
    for (const auto& [slot, record] : forge(p).slots) {
        const auto step = stepOf(type, slot, type == Strengthen ? record.reinforce_lv : record.shenghua_lv);
        if (step) power += step->power;
    }
    return power;
}

// Levels of all slots added up, for one of the two types.
int forgedLevels(Player& p, int type) {
    int levels = 0;
    for (const auto& [slot, record] : forge(p).slots)
        levels += type == Strengthen ? record.reinforce_lv : record.shenghua_lv;
    return levels;
}

// True if at least one of the ten slots has a next level and he is high enough for it. Money isn't
// looked at.
bool canForgeFurther(Player& p, int type) {
    const auto& slots = forge(p).slots;
    for (int slot = 101; slot <= 110; ++slot) {
        // Uses find and not [], so that asking creates no records.
        const auto it = slots.find(slot);
        const p_slot_foster record = it == slots.end() ? p_slot_foster{} : it->second;
        const int level = type == Strengthen ? record.reinforce_lv : record.shenghua_lv;
        const auto now = stepOf(type, slot, level);
        if (now && p.level >= now->roleLevel && stepOf(type, slot, level + 1)) return true;
    }
    return false;
}

FAMILY(forge) {
    Quests::early().push_back([](World& w, Player& p) {  // nothing is left to forge, nor money for it
        m_equip_slot_foster_info_toc slots;
        for (int slot = 101; slot <= 110; ++slot) {
            auto& record = forge(p).slots[slot];
            record.slot = slot;
            const auto raise = [&](int type, int32_t& level) {
                // Climbs until the next step asks for a higher role level or the table ends, with
                // neither price nor chance.
                for (auto s = stepOf(type, slot, level); s && p.level >= s->roleLevel && stepOf(type, slot, level + 1);
                     s = stepOf(type, slot, level))
                    ++level;
            };
            raise(Strengthen, record.reinforce_lv), raise(Sublime, record.shenghua_lv);
            slots.datas.push_back(record);
        }
        p.send(slots);
        const auto& purse = p.account->role.attr;
        // Pays out exactly what he owns of both kinds of gold, so nothing of it is left.
        w.pay(p, Money::AnyGold, purse.gold + purse.gold_bind);
        w.showStrength(p);
    });
    world.strength.push_back(addForged);
    // The client learns his slots as soon as he enters.
    world.onEnter.push_back([](Player& p) { p.send(m_equip_slot_foster_info_toc{.datas = forgedSlots(p)}); });
    world.onCount.push_back([](Player& p, const std::string& what, int64_t amount) {
        // Both bring soul for the bead, one point for each counted.
        if (what == "recycled soul" || what == "recharge") gainSoul(p, amount);
    });
    // The bead grows through the shared way of growing things, so it has no request of its own
    // here.
    growing()[kBead] = {beadRecord, growBead};

    requests.on<m_equip_slot_foster_tos>(
        [&world](Player& p, const m_equip_slot_foster_tos& m) { foster(world, p, m); });
    requests.on<m_item_compose_tos>([&world](Player& p, const m_item_compose_tos& m) { compose(world, p, m); });
    requests.on<m_equip_ronglian_tos>([&world](Player& p, const m_equip_ronglian_tos& m) { smelt(world, p, m); });
    requests.on<m_equip_inheritance_tos>(
        [&world](Player& p, const m_equip_inheritance_tos& m) { inherit(world, p, m); });
    requests.on<m_baoshi_up_tos>([&world](Player& p, const m_baoshi_up_tos& m) { setGem(world, p, m); });
    requests.on<m_baoshi_down_tos>([&world](Player& p, const m_baoshi_down_tos& m) { takeGemOut(world, p, m); });
    requests.on<m_baoshi_bound_tos>(
        [&world](Player& p, const m_baoshi_bound_tos& m) { tellBoundGems(world, p, m.equip_id); });
    requests.on<m_baoshi_recycle_tos>([](Player& p, const m_baoshi_recycle_tos& m) { recycleGems(p, m.id_list); });
    requests.on<m_tipin_upgrade_tos>(
        [&world](Player& p, const m_tipin_upgrade_tos& m) { gradeUp(world, p, m.good_id); });
    requests.on<m_tipin_restore_tos>(
        [&world](Player& p, const m_tipin_restore_tos& m) { restore(world, p, m.good_id); });
    requests.on<m_equip_inlay_tos>([&world](Player& p, const m_equip_inlay_tos& m) { inlay(world, p, m); });
    requests.on<m_equip_exchange_tos>(
        [&world](Player& p, const m_equip_exchange_tos& m) { exchange(world, p, m.item_id); });
}

COMMAND(luck) {
    forge(p).luck = int(words.number(0, -1));
}  // percent of what is strengthened next; none: as it should be
COMMAND(soul) { gainSoul(p, words.number(0, 100)); }
