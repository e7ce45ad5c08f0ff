/*
 * Answers what a client asks about its own role, and works out the numbers that follow from level
 * and gear. calculate builds the fighting values anew; showStrength calls it and tells client and
 * map what has changed. Experience goes through gainExp, which may raise several levels and
 * calculates after each, and then to showLevel, which reports it, as it does for setLevel. The
 * live hp stands in the player and is copied into the role, so a change made only in the role is
 * overwritten.
 */
#include <algorithm>

#include "gameconfig/levelAttr.h"
#include "gameconfig/levelVO.h"
#include "practice/Growth.h"
#include "practice/Looks.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/hud.h"
#include "proto/role.h"

static constexpr int kRenameCard = 1261320;

FAMILY(role) {
    requests.on<m_role2_pkmodemodify_tos>([](Player& p, const m_role2_pkmodemodify_tos& m) {
        p.account->role.base.pk_mode = std::clamp(m.pk_mode, 0, 5);
        p.send(m_role2_pkmodemodify_toc{.succ = true, .pk_mode = p.account->role.base.pk_mode});
    });
    requests.on<m_role2_pkpoint_clean_tos>([&world](Player& p, const m_role2_pkpoint_clean_tos&) {
        // One gold for each point. Anything but 0 is the reason why it was not paid, and the
        // points stay.
        if (const int missing = world.pay(p, Money::Gold, p.account->role.base.pk_points))
            return p.send(m_common_error_toc{.error_code = missing});
        world.set(p, "pk_points", 0);
        p.send(m_role2_pkpoint_clean_toc{});
    });
    requests.on<m_role2_popups_tos>([](Session& s, const m_role2_popups_tos&) { s.send(m_role2_popups_toc{}); });
    requests.on<m_system_config_change_tos>([](Player& p, const m_system_config_change_tos& m) {
        p.account->config = m.sys_config;
        p.send(m_system_config_change_toc{.succ = true});
    });
    static const Kept<std::vector<int32_t>> rewarded{"rewarded segments"};
    requests.on<m_role2_packageloaded_tos>([&world](Player& p, const m_role2_packageloaded_tos& m) {
        auto& claimed = rewarded(p);
        // Index 0 just asks for the list. Another one brings its 100 gold once and is kept in the
        // list from then on.
        if (m.index && std::count(claimed.begin(), claimed.end(), m.index))
            return p.send(m_role2_packageloaded_toc{.reason = "该奖励已领取"});
        if (m.index) claimed.push_back(m.index), world.gain(p, Money::BoundGold, 100);
        p.send(m_role2_packageloaded_toc{.succ = true, .loadedpackage = claimed, .index = m.index});
    });
    requests.on<m_role2_rename_time_tos>(
        [](Session& s, const m_role2_rename_time_tos&) { s.send(m_role2_rename_time_toc{}); });
    requests.on<m_role2_rename_tos>([&world](Player& p, const m_role2_rename_tos& m) {
        auto& goods = p.account->goods;
        const auto card = std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.typeid_ == kRenameCard; });
        // size counts bytes: 18 are six Chinese characters of three bytes in UTF-8. Everything is
        // tested before the card is used up.
        if (m.new_name.empty() || m.new_name.size() > 18 || world.isNameTaken(m.new_name) || card == goods.end())
            return p.send(m_role2_rename_toc{.reason = "不能使用这个名字"});
        --card->num;
        // The copy outlives the erase and takes the new number to the client, even when it is 0.
        const p_goods left = *card;
        if (left.num <= 0) goods.erase(card);
        // The name stands in three places, and all of them have the new one before onRename is
        // told.
        p.name = p.account->role.base.role_name = p.account->role.attr.role_name = m.new_name;
        p.send(m_goods_update_toc{.goods = {left}});
        p.send(m_role2_rename_toc{.succ = true});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
        for (auto& told : world.onRename) told(p);
    });
}

void World::sendFirstLists(Player& p) {
    std::set<int32_t> all = icons;
    for (const auto& add : ownIcons) add(p, all);
    p.send(m_icon_list_toc{.icon_list = {all.begin(), all.end()}});
    sendSkills(p);
    p.send(m_system_config_toc{.sys_config = p.account->config});  // switches some of the skills
    m_equip_update_toc worn;
    m_goods_inbag_list_toc bag{.bagid = 1};
    for (auto& g : p.account->goods) (g.bagid == 1 ? bag.goods : worn.equips).push_back(g);
    p.send(worn);
    p.send(bag);
}

/// Growth adds up level by level.
static void addLevels(Player& p, p_role_fight& f) {
    // Each value becomes the highest of the rows up to his level, not their sum: attacks of 6, 9
    // and 8 make 9. What calculate has set before is the floor, and a level without a row changes
    // nothing.
    for (int level = 1; level <= p.level; ++level)
        if (const auto* a = gameconfig::levelAttr(p.category, level)) {
            f.max_hp = std::max<int64_t>(f.max_hp, a->addHp);
            f.max_mp = std::max<int64_t>(f.max_mp, a->addMp);
            f.max_attack = std::max(f.max_attack, a->addAttack);
            f.max_magic = std::max({f.max_magic, a->addMagic, a->addDaoshu});
            f.defence = std::max(f.defence, a->addDefence);
            f.magic_defence = std::max(f.magic_defence, a->addMagicDefence);
            f.combat_power = std::max<int64_t>(f.combat_power, a->combatPower);
        }
}

void World::calculate(Player& p) {
    if (!p.account) return;
    auto& role = p.account->role;
    auto& f = role.fight;
    // Starting anew keeps the bonuses below from piling up with each call. Only hp, mp, nuqi and
    // buffs are carried over.
    f = {.hp = p.hp, .mp = f.mp, .nuqi = f.nuqi, .buffs = f.buffs};
    f.max_hp = 200, f.max_mp = 100, f.max_attack = 5, f.max_magic = 5, f.move_speed = 200;
    addLevels(p, f);
    ownLook(p).weapon = ownLook(p).clothes = 0;
    for (auto& add : strength) add(p, f);
    // Comes after the strength functions, so that the least follows the final greatest: 100 gives
    // 80, and 7 gives 5, as fractions are cut off.
    f.min_attack = f.max_attack * 4 / 5;
    f.min_magic = f.max_magic * 4 / 5;
    composeLook(p);
    p.maxHp = f.max_hp;
    // A higher maximum does not heal, and 0 stays 0, so calculating raises no dead. An mp of 0, in
    // contrast, is filled up below.
    if (p.hp > p.maxHp || p.hp <= 0) p.hp = std::clamp<int64_t>(p.hp, 0, p.maxHp);
    f.hp = p.hp;
    f.mp = f.mp <= 0 ? f.max_mp : std::min(f.mp, f.max_mp);
    p.attack = 6 + (p.category == 1 ? f.max_attack : f.max_magic);
    p.defence = f.defence;
    const auto* next = gameconfig::levelVO[p.level];
    role.attr.next_level_exp = next ? next->exp : 100;
}

void World::showStrength(Player& p) {
    const p_skin before = p.skin;
    const int speed = p.speed;
    calculate(p);
    m_equip_update_toc worn;
    m_goods_update_toc bag;
    // exchange stores the new worth and returns the old, so goods whose worth is the same are not
    // sent. The reference matters: a copy would lose the stored power.
    for (p_goods& g : p.account->goods)
        if (const int worth = worthOf(g); std::exchange(g.power, worth) != worth)
            (g.loadposition ? worn.equips : bag.goods).push_back(g);
    if (!worn.equips.empty()) p.send(worn);
    if (!bag.goods.empty()) p.send(bag);
    p.send(m_role2_fight_reload_toc{.role_fight = p.account->role.fight, .is_client_show_effect = true});
    p.tellFight();
    if (p.map && (!(p.skin == before) || p.speed != speed)) p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
}

/// What comes with a new level; `gained` is what the player reads.
static void showLevel(World& world, Player& p, int before, int64_t gained) {
    const auto& a = p.account->role.attr;
    p.send(m_role2_levelup_toc{
        .level = p.level, .exp = a.exp, .next_level_exp = a.next_level_exp, .total_add_exp = gained});
    // Mere experience ends here. A fall in level goes on like a rise, as setLevel can bring one.
    if (p.level == before) return;
    if (!p.isDead()) p.hp = p.maxHp;  // the fallen may rise, too, but not to life
    p.account->role.fight.mp = p.account->role.fight.max_mp;
    p.account->role.fight.hp = p.hp;
    p.send(m_role2_fight_reload_toc{.role_fight = p.account->role.fight, .is_client_show_effect = true});
    world.learnSkills(p);
    for (auto& told : world.onRise) told(p);
    if (p.map) p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
}

/// The last rebirths and the best gear ask for more than 160.
static int highestLevel() { return int(gameconfig::levelVO.rows().size()); }
bool isExpFull(const Player& p) {
    const auto& a = p.account->role.attr;
    return p.level >= highestLevel() && a.exp >= a.next_level_exp;
}

void World::gainExp(Player& p, int64_t exp) {
    if (!p.account) return;
    auto& a = p.account->role.attr;
    a.exp += exp;
    const int before = p.level;
    // What is left over carries on: 90 exp and 250 more are 340; a step of 100 leaves 240, the
    // next of 200 leaves 40. calculate has to run inside the loop, because it fetches the next
    // threshold.
    while (p.level < highestLevel() && a.exp >= a.next_level_exp && a.next_level_exp > 0) {
        a.exp -= a.next_level_exp;
        a.level = ++p.level;
        calculate(p);
    }
    // On the last level the bar stops when it is full: at 950 of 1000, a gain of 200 loses 150,
    // and the player reads 50.
    const int64_t lost = isExpFull(p) ? a.exp - a.next_level_exp : 0;  // there is no more to learn
    a.exp -= lost;
    showLevel(*this, p, before, std::max<int64_t>(0, exp - lost));
}

void World::setLevel(Player& p, int level, int64_t exp) {
    const int before = p.level;
    // The level is held within the table, but exp is stored as given and raises no level here.
    p.account->role.attr.level = p.level = std::clamp(level, 1, highestLevel());
    p.account->role.attr.exp = exp;
    calculate(p);
    showLevel(*this, p, before, 0);
}

void World::keep(Player& p) {
    if (!p.account) return;
    auto& r = p.account->role;
    r.fight.hp = p.hp;
    r.ext.last_offline_time = unixTime();
    // who leaves an instance is where he came from
    if (p.map && !p.map->isCopy) r.pos = {p.map->id, {int16_t(p.tile.x), int16_t(p.tile.y), int8_t(p.dir)}};
}
