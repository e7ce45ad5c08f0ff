#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>

#include "gameconfig/equipRecycle.h"
#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/fengling.h"
#include "gameconfig/fuling_item.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/misc_config.h"
#include "gamecore/common/goods/SmeltGains.h"
#include "gamecore/common/goods/Tempering.h"
#include "practice/Growth.h"
#include "practice/Kept.h"
#include "practice/Looks.h"
#include "practice/Pieces.h"
#include "practice/Quests.h"
#include "practice/Seals.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

constexpr int kLowLevel = 1;  // the id of what beasts drop all day: that fills the bags
constexpr int kRecycleIds[] = {1, 2, 3, 4, 5, 6, 100};

int recycledADay(int id) { return id == kLowLevel ? 200 : 60; }

struct Recycled {
    std::map<int, int> counts;  // by recycle id
};
const KeptToday<Recycled> recycled{"recycled"};
/// By a quest: so many are taken whatever went today.
int askedFor(Player& p) {
    constexpr int kRecycling = 60;
    return Quests::asksFor(p, kRecycling);
}

struct Blows {
    int given = 0, taken = 0;
};
const Kept<Blows> blows{"blows"};

bool isBroken(const p_goods& g) { return g.endurance.value_or(0) > 0 && g.current_endurance.value_or(0) == 0; }

/// The weapon suffers from blows that are given, everything else from those that are taken.
void wearDown(World& world, Player& p, bool given) {
    const auto* aPoint = gameconfig::misc_config["endurance_count"];
    const int perPoint = aPoint ? std::max(1, std::atoi(std::string(aPoint->value).c_str())) : 1000;
    if (++(given ? blows(p).given : blows(p).taken) % perPoint) return;
    std::vector<p_goods*> worn;
    for (auto& g : p.account->goods)
        if (g.loadposition >= 101 && g.loadposition <= 110 && given == (g.loadposition == 101) && g.endurance &&
            !isBroken(g))
            worn.push_back(&g);
    if (worn.empty()) return;
    p_goods& g = *worn[size_t(world.random(0, int(worn.size()) - 1))];
    g.current_endurance = *g.current_endurance - 1;
    p.send(m_equip_endurance_change_toc{.equip_list = {{g.id, *g.current_endurance, *g.endurance}}});
    if (isBroken(g)) world.showStrength(p);
}

/// As the repair window tells it.
int repairCost(const Player& p, const p_goods& g) {
    const auto* item = gameconfig::itemVO[g.typeid_];
    const int full = g.endurance.value_or(0), now = g.current_endurance.value_or(0);
    if (!item || full <= 0) return 0;
    const int cost = int(std::ceil(double(full - now) / full * item->sellPrice));
    return p.account->monthCard ? (cost * 80 + 99) / 100 : cost;
}

void tellRecycling(Player& p) {
    m_equip_recycle_info_toc reply;
    for (const int id : kRecycleIds)
        reply.left_list.push_back({id, std::max(recycledADay(id) - recycled(p).counts[id], askedFor(p))});
    p.send(reply);
}

}  // namespace

void addItem(const Player& p, const itemVORow& item, p_role_fight& f) {
    f.max_attack += item.attack;
    f.max_magic += std::max(item.magic, item.daoshu);
    f.defence += item.defense;
    f.magic_defence += item.mofang;
    f.max_hp += p.category == 3 ? item.hp3 : p.category == 2 ? item.hp2 : item.hp;
    f.max_mp += item.mp;
    f.crit += item.crit, f.tough += item.tough, f.crit_damage += item.crit_damage;
    f.amplify += item.amplify, f.immune += item.immune;
    f.combat_power += item.combatPower;
}

int temperedPower(const p_goods& g) {
    const auto* item = gameconfig::itemVO[g.typeid_];
    if (!item || item->kind < 101 || item->kind > 110) return 0;
    return GameUtil::temperingOf(item->kind, g.reinforce_result).power;
}

int worthOf(const p_goods& g) {
    const auto* item = gameconfig::itemVO[g.typeid_];
    if (!item) return 0;
    int64_t made = 0;
    const auto add = [&](const std::vector<int32_t>& list, int at, int without) {
        if (at >= 0 && at < int(list.size())) made += list[size_t(at)] - without;
    };
    if (const auto* r = gameconfig::equipTipin[g.typeid_]) add(r->power, g.tipin_level - 1, item->combatPower);
    if (const auto* r = gameconfig::equipShenHua[g.typeid_]) add(r->power, g.shenhua_level - 1, item->combatPower);
    if (const auto* r = g.fengling ? gameconfig::fengling[g.typeid_] : nullptr) add(r->sword, g.fengling->level, 0);
    if (const auto* r = gameconfig::fuling_item2(item->kind, g.fuling_level)) made += r->power;
    for (const p_gem& gem : g.baoshi_list)
        if (const auto* in = gameconfig::itemVO[gem.typeid_]) made += in->combatPower;
    for (const p_fursuit_stone& stone : g.fursuit_stone_list)
        if (const auto* in = gameconfig::itemVO[stone.type_id]) made += in->combatPower;
    made += temperedPower(g) + GameUtil::getSmeltPower(*item, g.ronglian) + rinsedPower(g) + powerOfLuck(g) +
            martialPower(g);
    return made ? int(item->combatPower + made) : 0;
}

int spentOn(const std::vector<int32_t>& steps, int level) {
    return std::accumulate(steps.begin(), steps.begin() + std::clamp<int>(level, 0, int(steps.size())), 0);
}
/// Of the world: how much of what is in a piece was bound, by its kind.
static const Kept<std::map<int64_t, std::map<int, int>>> boundInside{"bound inside"};
bool putInto(World& world, Player& p, int64_t piece, int typeId, int count) {
    const auto bound = useUp(world, p, typeId, count);
    if (bound.value_or(0)) boundInside(world)[piece][typeId] += int(*bound);
    return bound.has_value();
}
void putInto(World& world, Player& p, int64_t piece, int64_t goods) {
    p_goods& used = *p.account->findGoods(goods);
    if (used.bind) ++boundInside(world)[piece][used.typeid_];
    --used.num;
    p.send(m_goods_update_toc{.goods = {used}});
    std::erase_if(p.account->goods, [](auto& g) { return g.bagid == 1 && g.num <= 0; });
}
int boundIn(World& world, int64_t piece, int typeId) {
    const auto& all = boundInside(world);
    const auto its = all.find(piece);
    const auto kind = its == all.end() ? std::map<int, int>::const_iterator() : its->second.find(typeId);
    return its == all.end() || kind == its->second.end() ? 0 : kind->second;
}
void takeOutOf(World& world, Player& p, int64_t piece, int typeId, int count) {
    auto& all = boundInside(world);
    int bound = 0;
    if (const auto its = all.find(piece); its != all.end()) {
        bound = std::min(its->second[typeId], count);
        if (!(its->second[typeId] -= bound)) its->second.erase(typeId);
        if (its->second.empty()) all.erase(its);
    }
    world.give(p, typeId, bound, true);
    world.give(p, typeId, count - bound);
}
void passOn(World& world, int64_t from, int64_t to) {
    if (auto its = boundInside(world).extract(from)) its.key() = to, boundInside(world).insert(std::move(its));
}
void giveBackSpent(World& world, Player& p, const p_goods& g) {
    const auto give = [&](const auto* row, int level) {
        if (row) takeOutOf(world, p, g.id, row->cost_id, spentOn(row->num, level));
    };
    give(gameconfig::equipTipin[g.typeid_], g.tipin_level);
    give(gameconfig::equipShenHua[g.typeid_], g.shenhua_level);
}

static void addWorn(Player& p, p_role_fight& f) {
    for (auto& g : p.account->goods) {
        const auto* item = g.loadposition ? gameconfig::itemVO[g.typeid_] : nullptr;
        if (!item) continue;
        if (g.loadposition == 101) ownLook(p).weapon = g.typeid_;
        if (g.loadposition == 102) ownLook(p).clothes = g.typeid_;
        if (isBroken(g)) continue;
        addItem(p, *item, f);
    }
}

FAMILY(equip) {
    Quests::early().push_back([](World&, Player& p) {  // all that he had is recycled, as much as a day takes
        m_goods_update_toc gone;
        std::erase_if(p.account->goods, [&](const p_goods& g) {
            const bool goes = g.bagid == 1 && gameconfig::equipRecycle[g.typeid_];
            if (goes) gone.goods.push_back({.id = g.id, .typeid_ = g.typeid_});
            return goes;
        });
        for (const int id : kRecycleIds) recycled(p).counts[id] = recycledADay(id);
        p.send(gone);
        tellRecycling(p);
    });
    world.strength.push_back(addWorn);
    world.onBlow.push_back([&world](Player& p, bool given) { wearDown(world, p, given); });
    requests.on<m_equip_load_tos>([&world](Player& p, const m_equip_load_tos& m) {
        p_goods* g = p.account->findGoods(m.equipid);
        const auto* item = g ? gameconfig::itemVO[g->typeid_] : nullptr;
        const auto refuse = [&](const char* why) { p.send(m_common_error_toc{.error_str = why}); };
        if (!item || item->type != 1) return refuse("该物品不能穿戴");
        if (g->loadposition) return;  // a second tap
        if (item->category_limit && item->category_limit != p.category) return refuse("职业不符，无法穿戴");
        if (item->levelNeed > p.level) return refuse("等级不足，无法穿戴");
        if (item->gradeNeed > p.account->role.attr.grade) return refuse("转生等级不足，无法穿戴");
        if (takeOrder(world, p, *item)) return;
        m_equip_load_toc reply{.succ = true, .equip2 = {.id = g->id, .bagid = 1}};  // gone from the bag
        m_goods_update_toc back;
        for (auto& worn : p.account->goods)
            if (worn.loadposition == item->kind) {
                worn.loadposition = 0, worn.bagid = 1, worn.position = g->position;
                back.goods.push_back(worn);
            }
        g->loadposition = g->type = item->kind, g->bagid = 0, g->position = 0;
        world.calculate(p);
        reply.equip1 = *g;  // with what it became beside the others
        p.send(reply);
        if (!back.goods.empty()) p.send(back);
        p.send(m_role2_fight_reload_toc{.role_fight = p.account->role.fight, .is_client_show_effect = true});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
        world.count(p, "wear");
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
    requests.on<m_equip_fix_tos>([&world](Player& p, const m_equip_fix_tos& m) {
        std::vector<p_goods*> damaged;
        int cost = 0;
        for (auto& g : p.account->goods) {
            const bool meant = m.equip_id ? g.id == m.equip_id : m.fix_type == (g.loadposition != 0);
            if (!meant || !g.endurance || g.current_endurance == g.endurance) continue;
            damaged.push_back(&g);
            cost += repairCost(p, g);
        }
        if (world.pay(p, Money::BoundSilver, cost)) return p.send(m_equip_fix_toc{.reason = "金币不足，无法维修"});
        m_equip_fix_toc reply{.succ = true};
        for (p_goods* g : damaged) {
            g->current_endurance = g->endurance;
            reply.equip_list.push_back({g->id, *g->endurance, *g->endurance});
        }
        p.send(reply);
        world.showStrength(p);
    });
    requests.on<m_equip_recycle_info_tos>([](Player& p, const m_equip_recycle_info_tos&) { tellRecycling(p); });
    requests.on<m_equip_recycle_do_tos>([&world](Player& p, const m_equip_recycle_do_tos& m) {
        if (isExpFull(p) && !m.is_force) return p.send(m_equip_recycle_do_toc{.is_full = true});
        m_equip_recycle_do_toc reply;
        m_goods_update_toc gone;
        int64_t exp = 0, soul = 0;
        std::map<int, int> extras;
        std::map<std::string, int> kinds;
        std::vector<p_goods> melted;
        const bool isLimited = p.account->monthCard < 2;
        const size_t asked = size_t(askedFor(p));
        std::string kept;
        for (const int64_t id : m.equipids) {
            const p_goods* g = p.account->findGoods(id);
            const auto* row = g && g->bagid == 1 ? gameconfig::equipRecycle[g->typeid_] : nullptr;
            if (!row) continue;
            const bool isEarly = !world.isMerged() && world.serverDay() <= row->recycle_open_day;
            if (const std::string why = isEarly
                                            ? "开服第" + std::to_string(row->recycle_open_day + 1) + "天可回收该装备"
                                        : !g->alchemist_prop_list.empty() ? "洗炼过的装备请先重置"
                                        : !g->baoshi_list.empty()         ? "需要拆卸宝石才可以回收"
                                                                          : "";
                !why.empty()) {
                kept = why;
                continue;
            }
            int& taken = recycled(p).counts[row->recycle_id];
            if (isLimited && taken >= recycledADay(row->recycle_id) && reply.equip_list.size() >= asked) continue;
            ++taken;
            exp += row->exp, soul += row->hun_exp;
            ++kinds[row->reborn ? "recycled grade " + std::to_string(row->reborn)
                                : "recycled level " + std::to_string(row->lev)];
            if (row->reward.size() == 2) extras[int(row->reward[0].integer())] += int(row->reward[1].integer());
            reply.equip_list.push_back(g->typeid_);
            gone.goods.push_back({.id = id, .typeid_ = g->typeid_});
            melted.push_back(*g);
            std::erase_if(p.account->goods, [&](auto& o) { return o.id == id; });
        }
        if (!kept.empty()) p.send(m_common_error_toc{.error_str = kept});
        p.send(gone);
        world.gainExp(p, exp);
        p.send(reply);
        for (const auto& [typeId, count] : extras) world.give(p, typeId, count, true);
        for (const p_goods& g : melted) giveBackSpent(world, p, g);
        if (!reply.equip_list.empty()) world.count(p, "recycle", int64_t(reply.equip_list.size()));
        for (const auto& [kind, count] : kinds) world.count(p, kind, count);
        if (soul) world.count(p, "recycled soul", soul);
    });
}
