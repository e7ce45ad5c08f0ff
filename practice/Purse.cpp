// Paying and giving, and the count of what a player did.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/moyin_attr.h"
#include "gamecore/common/goods/UseOrder.h"
#include "gamecore/proto/Fields.h"
#include "practice/Growth.h"
#include "practice/Pieces.h"
#include "practice/Seals.h"
#include "practice/Treasure.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

static constexpr int kExperience = 22800100;
static constexpr int kKeptDays = 60;

static int64_t& purse(Player& p, Money money) {
    auto& a = p.account->role.attr;
    switch (money) {
        case Money::Silver:
            return a.silver;
        case Money::BoundSilver:
            return a.silver_bind;
        case Money::Gold:
            return a.gold;
        default:
            return a.gold_bind;
    }
}

void World::gain(Player& p, Money money, int64_t amount) {
    if (!p.account || amount == 0) return;
    int64_t& there = purse(p, money);
    there = std::max<int64_t>(0, there + amount);
    p.send(m_role2_attr_change_toc{.roleid = p.id, .changes = {{.change_type = int(money), .new_value = there}}});
}

bool World::cash(Player& p, const itemVORow& item, int64_t count) {
    constexpr int kCoins = 210;  // gold in one column, silver in another
    if (item.kind != kCoins) return false;
    gain(p, item.bind ? Money::BoundGold : Money::Gold, item.magic * count);
    gain(p, item.bind ? Money::BoundSilver : Money::Silver, item.attack * count);
    return true;
}

int World::pay(Player& p, Money money, int64_t price) {
    static constexpr int kNoGold = 4, kNoSilver = 5, kNoBoundGold = 21;
    if (price <= 0) return 0;
    const bool takesBoth = money == Money::BoundSilver || money == Money::AnyGold;
    const Money first = money == Money::AnyGold ? Money::BoundGold : money;
    const Money rest = money == Money::BoundSilver ? Money::Silver : money == Money::AnyGold ? Money::Gold : money;
    const int64_t bound = takesBoth ? std::min(purse(p, first), price) : 0;
    if (purse(p, rest) < price - bound)
        return rest == Money::Gold ? kNoGold : rest == Money::BoundGold ? kNoBoundGold : kNoSilver;
    gain(p, first, -bound);
    gain(p, rest, bound - price);
    if (rest == Money::Gold && price > bound) count(p, "spend", price - bound);
    return 0;
}

void World::set(Player& p, std::string_view field, int64_t value) {
    struct Code {
        std::string_view field;
        int code;
    };
    static constexpr Code kCodes[] = {{"silver", 6},         {"silver_bind", 7},      {"gold", 8},
                                      {"gold_bind", 9},      {"gongxun", 11},         {"family_contribute", 12},
                                      {"family_id", 13},     {"charm", 14},           {"active_points", 15},
                                      {"energy_remain", 16}, {"sum_prestige", 17},    {"cur_prestige", 18},
                                      {"is_payed", 19},      {"jingjie", 20},         {"recruitment_type_id", 22},
                                      {"reincarnation", 37}, {"vip_level", 39},       {"war_soul", 43},
                                      {"wild_soul", 44},     {"wing_soul", 45},       {"grade", 46},
                                      {"star", 47},          {"pk_points", 49},       {"next_level_cultivation", 50},
                                      {"douqi", 51},         {"red_elite", 52},       {"blue_elite", 53},
                                      {"yellow_elite", 54},  {"agate_elite", 55},     {"mystery_elite", 56},
                                      {"sun_elite", 57},     {"moon_elite", 58},      {"star_elite", 59},
                                      {"jade_elite", 60},    {"zhuling", 61},         {"category", 63},
                                      {"team_id", 64},       {"super_vip_level", 65}, {"ling_soul", 67},
                                      {"xing_soul", 68},     {"blood_soul", 69}};
    auto& role = p.account->role;
    const auto code = std::find_if(std::begin(kCodes), std::end(kCodes), [&](auto& c) { return c.field == field; });
    if ((!setNumberField(role.attr, field, value) && !setNumberField(role.base, field, value)) ||
        code == std::end(kCodes))
        return void(std::fprintf(stderr, "practice: a role shows no %s\n", std::string(field).c_str()));
    const m_role2_attr_change_toc change{.roleid = p.id, .changes = {{.change_type = code->code, .new_value = value}}};
    p.send(change);
    if (p.map && field == "pk_points") p.map->tell(change, &p);  // his name's colour
}

std::vector<p_skill_value> newSealLuck(World& world, const moyin_attrRow& seal) {
    const auto& all = seal.random_attr;
    if (all.empty()) return {};
    const auto& gain = all[size_t(world.random(0, int(all.size()) - 1))];
    return {{.skill_id = int32_t(gain.id), .value = int32_t(gain.count)}};
}

p_goods* World::gainItem(Player& p, int typeId, int count, bool bound) {
    const auto* item = gameconfig::itemVO[typeId];
    if (!item || count <= 0) return nullptr;
    bound = bound || item->bind;
    auto& goods = p.account->goods;
    for (auto& g : goods)
        if (g.bagid == 1 && g.typeid_ == typeId && g.bind == bound && g.num + count <= item->diejiaNum) {
            g.num += count;
            p.send(m_goods_update_toc{.goods = {g}});
            return &g;
        }
    const int cell = p.account->freeCell();
    if (!cell) return nullptr;
    p_goods g{.id = newId(),
              .typeid_ = typeId,
              .num = count,
              .bind = bound,
              .bagid = 1,
              .position = cell,
              .name = std::string(item->name)};
    if (item->kind >= 101 && item->kind <= 110) g.type = item->kind, g.current_endurance = g.endurance = item->naijiudu;
    if (item->naijiudu > 0 && item->kind > 110) g.current_endurance = item->naijiudu;
    if (item->kind == 294) g.trearure_pos = buryTreasure(*this);
    if (const auto* seal = gameconfig::moyin_attr[typeId])
        g.moyin_attr_list = newSealLuck(*this, *seal), g.power = worthOf(g);
    goods.push_back(std::move(g));
    p.send(m_goods_update_toc{.goods = {goods.back()}});
    return &goods.back();
}

namespace {
struct Gift {
    int typeId = 0;
    int64_t count = 0;
    bool bound = false;
};
const Kept<std::vector<Gift>> waiting{"waiting gifts"};
}  // namespace

void World::give(Player& p, int typeId, int64_t count, bool bound) {
    const auto* item = gameconfig::itemVO[typeId];
    if (!item || count <= 0) return;
    if (typeId == kExperience) return gainExp(p, count);
    for (const int64_t pile = std::max(1, item->diejiaNum); count > 0;) {
        const int64_t part = std::min(count, pile);
        if (!gainItem(p, typeId, int(part), bound)) {
            if (cash(p, *item, count)) return;  // money needs none
            p.send(m_common_error_toc{.error_str = "背包已满，物品在有空位时自动放入"});
            return waiting(p).push_back({typeId, count, bound});
        }
        count -= part;
    }
}
void World::give(Player& p, const std::vector<Reward>& rewards) {
    for (const Reward& r : rewards) give(p, r.id, r.count, r.isBound());
}
void World::giveWaiting(Player& p) {
    if (waiting(p).empty() || !p.account->freeCell()) return;
    for (const Gift& g : std::exchange(waiting(p), {})) give(p, g.typeId, g.count, g.bound);
}

int64_t World::countItems(const Player& p, int typeId) const {
    int64_t sum = 0;
    for (auto& g : p.account->goods) sum += g.bagid == 1 && UseOrder::isMaterial(g) && g.typeid_ == typeId ? g.num : 0;
    return sum;
}
std::optional<int64_t> useUp(World& world, Player& p, int typeId, int64_t count) {
    if (count < 0 || world.countItems(p, typeId) < count) return {};
    int64_t bound = 0;
    m_goods_update_toc changed;
    std::vector<p_goods> used;
    for (int rank = 0; rank < UseOrder::kRanks; ++rank)
        for (auto& g : p.account->goods) {
            if (g.bagid != 1 || g.typeid_ != typeId || count == 0 || !UseOrder::isMaterial(g)) continue;
            if (UseOrder::rankOf(g) != rank) continue;
            if (UseOrder::isWorkedOn(g)) used.push_back(g);
            const int part = int(std::min<int64_t>(count, g.num));
            g.num -= part, count -= part, bound += g.bind ? part : 0;
            changed.goods.push_back(g);
        }
    std::erase_if(p.account->goods, [](auto& g) { return g.bagid == 1 && g.num <= 0; });
    if (!changed.goods.empty()) p.send(changed);
    for (const p_goods& g : used) giveBackSpent(world, p, g);
    return bound;
}
bool World::takeItems(Player& p, int typeId, int64_t count) { return useUp(*this, p, typeId, count).has_value(); }

/// By name, then by day; what is too old to be asked for by day stands under 0.
static const Kept<std::map<std::string, std::map<int64_t, int64_t>>> counts{"counts"};

void World::count(Player& p, const std::string& what, int64_t amount) {
    if (!p.account) return;
    auto& days = counts(p)[what];
    days[today()] += amount;
    while (days.size() > kKeptDays) {
        const auto oldest = days.upper_bound(0);
        days[0] += oldest->second;
        days.erase(oldest);
    }
    for (auto& told : onCount) told(p, what, amount);
}
void World::countKind(Player& p, const std::string& what, int64_t kind, int64_t amount) {
    count(p, what, amount);
    count(p, what + ' ' + std::to_string(kind), amount);
}
int64_t World::counted(Player& p, const std::string& what, int64_t sinceDay) {
    auto& days = counts(p)[what];
    int64_t sum = 0;
    for (auto day = days.lower_bound(sinceDay); day != days.end(); ++day) sum += day->second;
    return sum;
}
