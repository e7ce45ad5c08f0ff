// Mount, wings and the other systems that advance order by order.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jinjie_skill.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/tcSkill.h"
#include "practice/Announce.h"
#include "practice/Artifacts.h"
#include "practice/Events.h"
#include "practice/Giving.h"
#include "practice/Growing.h"
#include "practice/Growth.h"
#include "practice/Looks.h"
#include "practice/Refusals.h"
#include "practice/Talents.h"
#include "practice/World.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

constexpr int kMount = 124, kWing = 123, kSeal = 125, kRing = 140;
constexpr int kSystems[] = {kMount, kWing, kSeal, kRing, 169, 170, 171};  // in the order of their pills and of opening
constexpr int kFirstLevel = 20, kLevelsBetween = 2;
constexpr int kSmallPill = 23500101, kPill = 23500111, kAnyPill = 23500601, kWaking = 22400001;
constexpr int kOnFoot = 200, kRiding = 290;

struct Growth {
    std::map<int, int> orders;  // by system
    std::map<int, int64_t> exp;
    std::map<int, int> skills;  // how many are awake, by their type
    int ridden = 0;             // the mount that he chose last
};
const Kept<Growth> growth{"growth"};

int keyOf(int system, int order) { return system == kRing ? system * 10000 + order * 100 + 1 : system * 10000 + order; }
p_equip_upgrade recordOf(Growth& g, int system) { return {system, g.orders[system], g.exp[system]}; }

constexpr const char* kNames[] = {"坐骑", "翅膀", "印绶", "魔环", "灵火", "灵魂", "星座"};
/// Those that his level has reached; the names of the new ones. The first wings are on his back at once.
std::string openSystems(Player& p) {
    Growth& g = growth(p);
    if (const p_goods* worn = p.account->findGoods(kMount)) {  // where earlier worlds kept it
        g.orders[kMount] = std::max(g.orders[kMount], worn->level);
        std::erase_if(p.account->goods, [](auto& o) { return o.id == kMount; });
    }
    std::string opened;
    for (size_t i = 0; i < std::size(kSystems); ++i) {
        if (p.level < kFirstLevel + int(i) * kLevelsBetween || g.orders[kSystems[i]]) continue;
        g.orders[kSystems[i]] = 1;
        if (int& wing = ownLook(p).fashion_wing; kSystems[i] == kWing && !wing) wing = keyOf(kWing, 1);
        opened += (opened.empty() ? "" : "、") + std::string(kNames[i]);
    }
    return opened;
}
void tellAll(Player& p) {
    m_equip_upgrade_infos_toc all;
    for (const int system : kSystems)
        if (growth(p).orders[system]) all.info.push_back(recordOf(growth(p), system));
    for (const auto& [kind, thing] : growing()) all.info.push_back(thing.record(p));
    p.send(all);
}

bool gainExp(Player& p, int system, int64_t exp) {
    Growth& g = growth(p);
    if (!g.orders[system]) return false;
    g.exp[system] += exp;
    p.send(m_equip_upgrade_exp_toc{.item_type = system, .exp = exp});
    return true;
}

bool hasNextOrder(Player& p, int system) {
    const int order = growth(p).orders[system];
    return order && gameconfig::mount2[keyOf(system, order + 1)];
}
/// Why a pill would be lost on him.
std::string whyNoPill(Player& p, const itemVORow& item, const m_item_use_tos&) {
    if (item.typeid_ == kAnyPill)
        return std::ranges::any_of(kSystems, [&p](int system) { return hasNextOrder(p, system); })
                   ? ""
                   : "各系统均已达到最高阶";
    const int first = item.typeid_ < kSmallPill ? kWaking : item.typeid_ < kPill ? kSmallPill : kPill;
    const size_t place = size_t(item.typeid_ - first);
    if (place >= std::size(kSystems)) return "该物品不能直接使用";
    const bool isAwake = growth(p).orders[kSystems[place]] > 0;
    if (isAwake ? hasNextOrder(p, kSystems[place]) : first == kWaking) return {};
    return std::string(kNames[place]) + (isAwake ? "已达到最高阶" : "尚未开启");
}

void addGrowth(Player& p, p_role_fight& f) {
    Growth& g = growth(p);
    for (const int system : kSystems) {
        if (const auto* item = gameconfig::itemVO[keyOf(system, g.orders[system])]; item && g.orders[system])
            addItem(p, *item, f);
        const auto* first = gameconfig::getSkillTypeByLoadposition[system];
        if (!first) continue;
        for (const auto* skill : gameconfig::jinjie_skill2[first->skill_type]) {
            if (skill->skill_id > g.skills[first->skill_type]) continue;
            f.max_attack += skill->attack;
            f.max_magic += skill->magic;
            f.defence += skill->phy_def;
            f.magic_defence += skill->magic_def;
            f.crit += skill->crit;
            f.tough += skill->tough;
            f.crit_damage += skill->crit_damage;
            f.combat_power += skill->combat_power;
        }
    }
}

int paceOf(Player& p) {
    constexpr int kWhole = 10000, kLeast = 2000;
    const int more = Talents::of(p, "神行") + Artifacts::of(p, Artifacts::Pace),
              spells = int(p.buffed([](const buffVORow&b) { return b.move_speed_rate; }));
    return (ownLook(p).mounts ? kRiding : kOnFoot) * (100 + more) / 100 * std::max(kWhole + spells, kLeast) / kWhole;
}

}  // namespace

int payAdvance(World& world, Player& p, const p_equip_upgrade& now, const mount2Row& row, bool withGold) {
    const int64_t missing = std::max<int64_t>(0, row.needExp - now.exp);
    if (!withGold) return missing > 0 ? Refusal::Failed : world.pay(p, Money::BoundSilver, row.gold);
    const int64_t day = (unixTime() - world.openedTime()) / 86400 + 1;
    const bool isOffered = !world.isMerged() && std::count(row.oneKey_day.begin(), row.oneKey_day.end(), day);
    return isOffered ? world.pay(p, Money::Gold, (missing + 99) / 100 * row.gold_exp) : Refusal::Failed;
}

void ride(Player& p, int mount) {
    ownLook(p).mounts = mount;
    composeLook(p);
    p.speed = paceOf(p);
    p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    p.send(m_mount_query_toc{.riding = mount});
}

int mountOf(Player& p) {
    Growth& g = growth(p);
    return g.ridden || !g.orders[kMount] ? g.ridden : keyOf(kMount, g.orders[kMount]);
}
void settleOrders(Account& account) {
    constexpr int kLevels = 13;  // that the first system takes for an order; each later one is half an order behind
    for (size_t i = 0; i < std::size(kSystems); ++i)
        if (const int order = account.role.attr.level / kLevels - int(i) / 2; order > 0)
            growth(account).orders[kSystems[i]] = order;
    if (const int order = growth(account).orders[kWing]) account.role.attr.skin.fashion_wing = keyOf(kWing, order);
}
/// What he has chosen before stays behind, also while he rides it; a divine beast carries him on.
static void takeNewMount(Player& p) {
    growth(p).ridden = 0;
    if (ownLook(p).mounts / 10000 == kMount) ride(p, mountOf(p));
}
int orderOf(Player& p, int system) { return growth(p).orders[system]; }
bool takeOrder(World& world, Player& p, const itemVORow& item) {
    const auto* row = gameconfig::mount2[item.typeid_];
    const auto system = std::ranges::find(kSystems, row ? row->type : 0);
    if (system == std::end(kSystems)) return false;
    const auto tell = [&](const std::string& text) { p.send(m_common_error_toc{.error_str = text}); };
    int& order = growth(p).orders[*system];
    if (order >= row->propLevel) return tell(std::string("已拥有同阶或更高阶的") + kNames[system - kSystems]), true;
    world.takeItems(p, item.typeid_, 1);
    order = row->propLevel;
    world.count(p, "advance");
    tellAll(p);
    if (*system == kMount) takeNewMount(p);
    world.showStrength(p);
    tell("已获得" + std::string(row->mountName) + "，可在角色界面查看");
    return true;
}
void describeGrowth(Player& p, m_role2_getroleattr_toc& reply) {
    Growth& g = growth(p);
    for (const int system : kSystems)
        if (const int order = g.orders[system])
            reply.equips.push_back({.id = system, .typeid_ = keyOf(system, order), .num = 1, .level = order});
    for (const auto& [type, awake] : g.skills)
        for (int id = 1; id <= awake; ++id) reply.jinjie_skills.push_back({type, id});
}

FAMILY(mount) {
    world.strength.push_back(addGrowth);
    world.strength.push_back([](Player& p, p_role_fight& f) { p.speed = f.move_speed = paceOf(p); });
    Event::whenOther([](Player& p) { return int64_t(paceOf(p)); }, [&world](Player& p) { world.showStrength(p); });
    world.onRise.push_back([&world](Player& p) {
        const std::string opened = openSystems(p);
        if (opened.empty()) return;
        p.send(m_common_error_toc{.error_str = "已获得" + opened + "，可在角色界面查看"});
        tellAll(p);
        world.showStrength(p);
    });
    requests.on<m_jinjie_skill_info_tos>([&world](Player& p, const m_jinjie_skill_info_tos&) {
        if (!openSystems(p).empty()) world.showStrength(p);
        m_jinjie_skill_info_toc reply;
        for (const auto& [type, awake] : growth(p).skills)
            for (int id = 1; id <= awake; ++id) reply.skills.push_back({type, id});
        p.send(reply);
        tellAll(p);
        if (p.skin.mounts) ride(p, ownLook(p).mounts);
    });
    requests.on<m_equip_upgrade_request_tos>([&world](Player& p, const m_equip_upgrade_request_tos& m) {
        const bool withGold = m.op_type == 2;
        if (const auto it = growing().find(m.item_type); it != growing().end())
            return withGold && it->second.buy ? it->second.buy(world, p) : it->second.advance(world, p);
        Growth& g = growth(p);
        const int order = g.orders.contains(m.item_type) ? g.orders[m.item_type] : 0;
        const auto* row = order ? gameconfig::mount2[keyOf(m.item_type, order)] : nullptr;
        if (!row || !gameconfig::mount2[keyOf(m.item_type, order + 1)])
            return p.send(m_equip_upgrade_request_toc{.reason = "已进阶到最高级"});
        if (!withGold && recordOf(g, m.item_type).exp < row->needExp)
            return p.send(m_equip_upgrade_request_toc{.reason = "进阶经验不足"});
        if (const int why = payAdvance(world, p, recordOf(g, m.item_type), *row, withGold))
            return p.send(m_equip_upgrade_request_toc{.err_code = why, .item_type = m.item_type});
        ++g.orders[m.item_type];
        world.count(p, "advance");
        g.exp[m.item_type] = std::max<int64_t>(0, g.exp[m.item_type] - row->needExp);
        const p_equip_upgrade now = recordOf(g, m.item_type);
        p.send(m_equip_upgrade_request_toc{.item_type = now.item_type, .order = now.order, .exp = now.exp});
        if (now.item_type == kMount) takeNewMount(p);
        world.showStrength(p);
        const int64_t place = std::find(std::begin(kSystems), std::end(kSystems), now.item_type) - kSystems;
        const auto* grown = gameconfig::mount2[keyOf(now.item_type, now.order)];
        // the link to it leaves out the number 4
        announce(world, p, 240, {std::to_string(place < 3 ? place + 1 : place + 2), std::string(grown->mountName)});
        for (const auto& gift : gameconfig::tcSkill.rows())
            if (gift.type == now.item_type && gift.level == now.order)  // heaven grants it now
                return announce(world, p, std::atoi(std::string(gift.showoff).c_str()));
    });
    requests.on<m_mount_ride_tos>([](Player& p, const m_mount_ride_tos& m) {
        if (m.mount_id <= kMount * 10000 || m.mount_id > keyOf(kMount, growth(p).orders[kMount]))
            return p.send(m_mount_ride_toc{.err_code = 2});
        p.send(m_mount_ride_toc{});
        growth(p).ridden = m.mount_id;
        ride(p, m.mount_id);
    });
    requests.on<m_mount_down_tos>([](Player& p, const m_mount_down_tos&) {
        ride(p, 0);
        p.send(m_mount_down_toc{});
    });
    requests.on<m_equip_change_skin_tos>([](Player& p, const m_equip_change_skin_tos& m) {
        const int order = growth(p).orders[m.item_type], last = keyOf(m.item_type, order);
        if ((m.item_type != kWing && m.item_type != kSeal) || m.equip_id <= m.item_type * 10000 || m.equip_id > last)
            return p.send(m_equip_change_skin_toc{.err_code = Refusal::Failed, .item_type = m.item_type});
        (m.item_type == kWing ? ownLook(p).fashion_wing : ownLook(p).seal) = m.equip_id;
        showLook(p);
        p.send(m_equip_change_skin_toc{.item_type = m.item_type});
    });
    requests.on<m_jinjie_skill_up_tos>([&world](Player& p, const m_jinjie_skill_up_tos& m) {
        const auto& skills = gameconfig::jinjie_skill2[m.skill_type];
        int& awake = growth(p).skills[m.skill_type];
        if (m.skill_id != awake + 1 || m.skill_id > int(skills.size())) return;
        const auto& skill = *skills[size_t(awake)];
        if (growth(p).orders[skill.system_type] < skill.open_jiewei)
            return p.send(m_common_error_toc{.error_str = "阶位不足"});
        if (world.pay(p, Money::BoundSilver, skill.active_cost_silver))
            return p.send(m_common_error_toc{.error_str = "金币不足"});
        if (world.random(1, 100) > skill.show_active_rate)
            return p.send(m_common_error_toc{.error_str = "激活失败，请再接再厉！"});
        ++awake;
        p.send(m_jinjie_skill_up_toc{.skill_data = {m.skill_type, m.skill_id}});
        world.showStrength(p);
    });

    for (const int kind : {219, 220, 224}) Giving::ways()[kind] = whyNoPill;
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        constexpr int kAll = int(std::size(kSystems));
        const auto isOf = [&](int first) { return item.typeid_ >= first && item.typeid_ < first + kAll; };
        if (isOf(kSmallPill))
            return gainExp(p, kSystems[item.typeid_ - kSmallPill], int64_t(item.reserveField) * count);
        if (isOf(kPill)) return gainExp(p, kSystems[item.typeid_ - kPill], int64_t(item.reserveField) * count);
        if (item.typeid_ == kAnyPill) {  // each for the one that is furthest behind
            Growth& g = growth(p);
            std::map<int, int64_t> gained;
            const auto progress = [&](int system) {
                return std::tuple(!hasNextOrder(p, system), g.orders[system], g.exp[system] + gained[system]);
            };
            for (int i = 0; i < count; ++i)
                gained[*std::ranges::min_element(kSystems, {}, progress)] += item.reserveField;
            bool helps = false;
            for (const auto& [system, exp] : gained) helps |= exp > 0 && gainExp(p, system, exp);
            return helps;
        }
        if (!isOf(kWaking)) return false;
        const int system = kSystems[item.typeid_ - kWaking];
        if (gainExp(p, system, int64_t(item.reserveField) * count)) return true;
        growth(p).orders[system] = 1;  // the first one wakes it
        growth(p).exp[system] += int64_t(item.reserveField) * (count - 1);
        tellAll(p);
        world.showStrength(p);
        return true;
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* beast = gameconfig::monsterVO[typeId];
        if (!beast || beast->type != 1 || !p.account || p.level < kFirstLevel) return;
        const bool isBoss = beast->displayColor >= 6, isElite = beast->displayColor >= 4;
        if (world.random(1, 100) > (isBoss ? 100 : isElite ? 40 : 8)) return;
        const int open = std::clamp((p.level - kFirstLevel) / kLevelsBetween + 1, 1, int(std::size(kSystems)));
        // enough for the second order of all by level 80
        world.drop(*p.map, p.tile, (isElite ? kPill : kSmallPill) + world.random(0, open - 1),
                   isElite && !isBoss ? 1 : 5, false, p.id);
    });
}

COMMAND(order) {  // order 123 10 [500]: a system, its order, its experience; without it, enough for the next one
    const int system = int(words.number(0));
    if (std::count(std::begin(kSystems), std::end(kSystems), system) == 0) return words.refuse("没有此系统");
    Growth& g = growth(p);
    g.orders[system] = std::max(1, int(words.number(1, 1)));
    world.count(p, "advance");
    const auto* row = gameconfig::mount2[keyOf(system, g.orders[system])];
    g.exp[system] = words.number(2, row ? row->needExp : 0);
    tellAll(p);
    world.showStrength(p);
}
COMMAND(upgrade) {  // upgrade 123 500: more experience of that system
    Growth& g = growth(p);
    const int system = int(words.number(0));
    if (!g.orders.contains(system) || !g.orders[system]) return words.refuse("没有此系统");
    g.exp[system] += words.number(1);
    tellAll(p);
}
