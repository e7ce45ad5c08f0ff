// What the first quests lend their hero for ten minutes, and a horse for an hour.
#include "gameconfig/itemVO.h"
#include "gameconfig/jipinshow.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Looks.h"
#include "practice/World.h"
#include "proto/newcomer.h"

// Lends heroes gear and mounts that expire. A mission or a used pass writes an end time per item,
// the strength hook dresses the hero in what is lent, and takeBack removes what has run out. That
// check runs on arrival, on blows and before a long ride, so an item can outlast its time until
// one of these happens.
static constexpr int kLentSeconds = 600, kMount = 124;

namespace {
struct Lent {
    std::map<int, int64_t> until;  // by item
};
const Kept<Lent> lent{"lent"};

// The first digits of an item tell its kind: 1240002 / 10000 is 124, a mount. Returns 0 when none
// is lent.
int lentMount(Player& p) {
    for (const auto& [item, until] : lent(p).until)
        if (item / 10000 == kMount) return item;
    return 0;
}
/// Up he goes when he sets out on a long way, or comes home on a lent one; a fight takes him down.
void ride(Player& p, bool up) {
    const int lentOne = lentMount(p), mount = lentOne ? lentOne : mountOf(p);
    // Does nothing if he is already up or down as asked, so changing horses takes a call down and
    // then one up.
    if (!mount || p.map->isCopy || (p.skin.mounts != 0) == up) return;
    ::ride(p, up ? mount : 0);
}

void takeBack(World& world, Player& p) {
    if (!p.account) return;
    m_clothespress_jipinshow_toc over;
    if (!lent(p).until.empty() && lent(p).until.begin()->second <= unixTime()) ride(p, false);
    int& wing = ownLook(p).fashion_wing;
    // Has to follow the dismount: without any mount ride returns early, and a hero whose only
    // horse was lent would stay up.
    std::erase_if(lent(p).until, [&](auto& entry) {
        if (entry.second > unixTime()) return false;
        // Cleared only if he still wears the lent wing; another one stays.
        if (entry.first == wing) wing = 0;
        over.expire_list.push_back(entry.first);
        return true;
    });
    if (over.expire_list.empty()) return;
    world.showStrength(p);
    p.send(over);
}

void wear(Player& p, p_role_fight& f) {
    auto& skin = ownLook(p);
    for (const auto& [item, until] : lent(p).until) {
        const int kind = item / 10000;
        // Mounts give no strength and must not fall through to the wing below.
        if (kind == kMount) continue;
        (kind == 101 ? skin.weapon : kind == 102 ? skin.clothes : skin.fashion_wing) = item;
        if (kind == 101) f.max_attack += 6, f.max_magic += 6;
        else f.defence += 4, f.max_hp += 60;
        f.combat_power += 50;
    }
}
}  // namespace

FAMILY(newcomer) {
    world.strength.push_back(wear);
    world.onMission.push_back([&world](Player& p, int mission) {
        const auto* row = gameconfig::jipinshow[mission];
        if (!row || !row->load_id) return;
        // The 0 only creates the entry; the loop below sets the time for it and renews all earlier
        // loans to 600 seconds.
        lent(p).until[row->piece[p.category]] = 0;
        for (auto& [item, until] : lent(p).until) until = unixTime() + kLentSeconds;  // they go together
        world.showStrength(p);
        if (row->piece[p.category] / 10000 == kMount) ride(p, true);
    });
    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        constexpr int kPass = 2490100, kWhiteHorse = 1240002, kHour = 3600;
        if (item.typeid_ != kPass) return false;
        int64_t& until = lent(p).until[kWhiteHorse];
        // Time left is kept: with 500 seconds to go, two passes make 7700. After expiry it counts
        // from now.
        until = std::max(until, unixTime()) + kHour * count;
        ride(p, false);  // from whatever he rides now
        ride(p, true);
        return true;
    });
    const auto look = [&world](Player& p) { takeBack(world, p); };
    world.onArrive.push_back([look](Player& p) {
        // Expired loans go first, so that he does not mount a horse whose time is over.
        look(p);
        if (p.map->id == kCity && lentMount(p)) ride(p, true);
    });
    world.onBlow.push_back([look](Player& p, bool) {
        if (!p.account) return;
        ride(p, false);
        look(p);
    });
    Event::everySecond().push_back([look](World& w) {
        constexpr size_t kLong = 10;  // tiles ahead of him
        constexpr double kPeace = 3;  // seconds since the last blow
        for (auto& p : w.players) {
            // Only for a hero with more than 10 steps ahead and more than 3 seconds since his last
            // fight, or each blow would be followed by mounting again.
            if (!p->session || !p->isThere || p->path.size() <= kLong || now() - p->foughtAt <= kPeace) continue;
            look(*p);
            ride(*p, true);
        }
    });
}
