// How one looks: to others who look closer, with a title over the head.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/titleVO.h"
#include "practice/Boards.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Looks.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/role.h"
#include "proto/system.h"

// The limit counts just the titles of type 1; others may be worn beside them.
static constexpr size_t kWornAtOnce = 1;
static constexpr int kMaster = 1051, kMount = 124, kMastered = 10;  // a title for whoever has led his mount so far
// Titles without an end. Besides those from cards, crown() and the mount's mastery add to it.
static const Kept<std::set<int>> ofCards{"titles"};
// Entries stay here after their time has passed, so readers have to compare the time with now.
static const Kept<std::map<int, int64_t>> lent{"lent titles"};  // until when

/// Those of his cards, and those that he has earned by now.
static std::set<int> titlesOf(Player& p) {
    constexpr int kGuest = 1031;
    // Put together at each call from what is kept and what holds at the moment, so the champion's
    // title is lost by itself once he is champion no more.
    std::set<int> all = ofCards(p);
    for (const auto& [id, until] : lent(p))
        if (until > unixTime()) all.insert(id);
    all.insert(kGuest);  // everybody is one here
    // One title per category, in a row: category 1 has kChampionTitle itself, category 3 the one
    // two further.
    if (isChampion(p)) all.insert(kChampionTitle + p.category - 1);
    return all;
}

// Passes a title that one hero holds at a time from the last holder to the next; a role without an
// account leaves it vacant.
void crown(World& world, int title, int64_t role) {
    static const Kept<std::map<int, int64_t>> holders{"crowned"};
    int64_t& holder = holders(world)[title];
    Account *last = world.accounts.ofRole(holder), *hero = world.accounts.ofRole(role);
    holder = hero ? role : 0;
    // The same holder as before, or none before and none now: nothing to move and nothing to tell.
    if (last == hero) return;
    // If he still wears it, the check made every second takes it off, as titlesOf() no longer
    // lists it.
    if (last) ofCards(*last).erase(title);
    if (!hero) return;
    ofCards(*hero).insert(title);
    if (const Player* p = world.player(role)) p->send(m_title_add_new_title_toc{.id = title});
}

/// A wanderer has no account: he is what can be seen of him.
static m_role2_getroleattr_toc describe(Player& p) {
    if (p.account) {
        const auto& role = p.account->role;
        m_role2_getroleattr_toc reply{.role_info = role.attr, .role_base = role.base, .role_fight = role.fight};
        reply.vip_level = role.attr.vip_level;
        reply.slot_foster = forgedSlots(p);
        // Goods with no load position lie in the bag and are not shown as equipment.
        for (auto& g : p.account->goods)
            if (g.loadposition) reply.equips.push_back(g);
        describeGrowth(p, reply);
        return reply;
    }
    m_role2_getroleattr_toc reply;
    reply.role_base = {.role_id = p.id, .role_name = p.name, .sex = p.sex, .family_name = p.familyName};
    reply.role_info = {.role_id = p.id, .role_name = p.name, .level = p.level, .category = p.category, .skin = p.skin};
    // Without an account there are no real values, so they follow the level: at level 50 a power
    // of 6000, an attack of at least 300 and a defence of at least 100.
    reply.role_fight = {.hp = p.hp, .max_hp = p.maxHp, .mp = 100, .max_mp = 100, .combat_power = p.level * 120};
    // as strong as heroes of his level are without any growth
    reply.role_fight.max_attack = reply.role_fight.max_magic = std::max(p.attack, 6 * p.level);
    reply.role_fight.defence = reply.role_fight.magic_defence = std::max(p.defence, 2 * p.level);
    // The worn look doubles as the list of gear. An id without an item is skipped, and the item's
    // kind also serves as its position.
    for (const int worn : {p.skin.weapon, p.skin.clothes})
        if (const auto* item = gameconfig::itemVO[worn]; item && item->kind <= 102)  // fashions are no gear
            reply.equips.push_back(
                {.id = worn, .typeid_ = worn, .num = 1, .loadposition = item->kind, .type = item->kind});
    return reply;
}

FAMILY(look) {
    requests.on<m_role2_getroleattr_tos>([&world](Player& p, const m_role2_getroleattr_tos& m) {
        // From the best source to the poorest: who is in the world, an account as last seen, a
        // leader, a stranger, and at last an error.
        Player* who = world.player(m.role_id);
        m_role2_getroleattr_toc leader;
        if (who) p.send(describe(*who));
        else if (Account* hero = world.accounts.ofRole(m.role_id)) {
            Player away = asLastSeen(*hero);
            p.send(describe(away));
        } else if (describeLeader(m.role_id, leader)) p.send(leader);
        else if (Player stranger; Guilds::describeStranger(m.role_id, stranger)) p.send(describe(stranger));
        else p.send(m_common_error_toc{.error_str = "对方不在线"});
    });
    requests.on<m_title_get_role_titles_tos>([](Player& p, const m_title_get_role_titles_tos&) {
        m_title_get_role_titles_toc reply{.open_num = int(kWornAtOnce)};
        for (const int id : titlesOf(p)) {
            // An end time of 0 marks a title that is not lent.
            const auto it = lent(p).find(id);
            reply.titles.push_back({.id = id, .end_time = it == lent(p).end() ? 0 : it->second});
        }
        p.send(reply);
    });
    const auto wear = [&world](Player& p, int id, bool on) {
        auto& worn = p.account->role.base.cur_title;
        // Removed first in either case, so putting on a title he wears already moves it to the
        // front instead of listing it twice.
        std::erase(worn, id);
        if (on) worn.insert(worn.begin(), id);  // others see the latest
        p.send(m_role2_base_reload_toc{.role_base = p.account->role.base});
        p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
        // Titles add to strength, so it has to be worked out anew after the list has changed.
        world.showStrength(p);
    };
    // what is his no more comes off; who is there to be played with has one that ends within the hour
    world.onEnter.push_back([&world](Player& p) {
        constexpr int kLent = 1041, kSeconds = 50 * 60;
        // contains() is also true for a loan that has run out, so this title is lent once and not
        // again at a later entry.
        if (isGrown(world, p) && !lent(p).contains(kLent)) lent(p)[kLent] = unixTime() + kSeconds;
    });
    Event::everySecond().push_back([wear](World& w) {
        for (auto& p : w.players) {
            if (!p->account || !p->hasCome) continue;
            // insert() reports whether the title is new, so the message goes out once although
            // this runs every second.
            if (orderOf(*p, kMount) >= kMastered && ofCards(*p).insert(kMaster).second)
                p->send(m_title_add_new_title_toc{.id = kMaster});
            // A copy, because wear() erases from the original while the loop is running.
            const auto worn = p->account->role.base.cur_title;
            if (worn.empty()) continue;
            const auto owned = titlesOf(*p);
            for (const int id : worn)
                if (!owned.contains(id)) wear(*p, id, false);
        }
    });
    world.onUse.push_back([](Player& p, const itemVORow& item, int) {
        const auto* title = gameconfig::titleVO[item.typeid_];
        if (!title) return false;
        if (title->seconds) {  // what is left of the same one is not lost
            int64_t& until = lent(p)[title->id];
            // With 100 seconds left, a card of 3600 gives 3700. An expired or new entry counts
            // from now, not from its old end.
            until = std::max(until, unixTime()) + title->seconds;
        } else if (!ofCards(p).insert(title->id).second) return false;
        p.send(m_title_add_new_title_toc{.id = item.typeid_});
        return true;
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        for (const int id : p.account->role.base.cur_title)
            if (const auto* title = gameconfig::titleVO[id]) {
                f.max_hp += title->hp, f.max_mp += title->mp;
                f.max_attack += title->attack;
                // The game keeps two kinds of magic for a title but one value for the hero, so the
                // greater one counts, not their sum.
                f.max_magic += std::max(title->magic, title->daoshu);
                f.defence += title->fangyu;
                f.magic_defence += title->mofang;
                f.amplify += title->amplify, f.immune += title->immune;
                f.crit += title->crit, f.tough += title->tough;
                f.combat_power += title->combatPower;
            }
    });
    requests.on<m_title_load_title_tos>([wear](Player& p, const m_title_load_title_tos& m) {
        if (!titlesOf(p).contains(m.id)) return p.send(m_title_load_title_toc{.reason = "尚未获得该称号"});
        const auto isPlain = [](int id) { return gameconfig::titleVO[id] && gameconfig::titleVO[id]->type == 1; };
        // A second title of type 1 is refused rather than swapped; the one worn has to be taken
        // off first.
        if (isPlain(m.id) && size_t(std::ranges::count_if(p.account->role.base.cur_title, isPlain)) >= kWornAtOnce)
            return p.send(m_title_load_title_toc{.reason = "已经达到可佩戴称号的上限"});
        wear(p, m.id, true);
        p.send(m_title_load_title_toc{.succ = true});
    });
    requests.on<m_title_unload_title_tos>([wear](Player& p, const m_title_unload_title_tos& m) {
        // Needs no check of ownership: erasing a title that is not worn changes nothing in the
        // list.
        wear(p, m.id, false);
        p.send(m_title_unload_title_toc{.succ = true});
    });
}
