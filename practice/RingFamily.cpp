// Special rings: their keys wake them, essence and coins lead them on.
#include <algorithm>

#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/rings.h"
#include "gameconfig/worldBoss.h"
#include "practice/Buffs.h"
#include "practice/Growing.h"
#include "practice/Post.h"
#include "practice/Rings.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/ring.h"
#include "proto/role.h"

namespace {

constexpr int kUniversal = 152, kTop = 10, kEssence = 7;
constexpr int kFirstBoss = 51002301, kFirstKey = 1210001, kSomeEssence = 25100702;  // enough for its second level
constexpr int kLeap = 151, kLeapDays = 7;

struct Found {
    bool firstKey = false, leap = false;
};
const Kept<Found> found{"first ring"};

// The pointer leads into the account's goods, so fetch it anew after goods were added or taken
// away, as advance does once pay may have taken a key.
p_goods* ringOf(Player& p, int position) {
    auto& goods = p.account->goods;
    const auto it = std::find_if(goods.begin(), goods.end(), [&](auto& g) { return g.loadposition == position; });
    return it == goods.end() ? nullptr : &*it;
}
// A ring's typeid_ is its position times 10000 plus its level: 1210003 is 121 at level 3. Without
// a ring the level is 0. The key bears the number of the first level, here 1210001.
int levelOf(Player& p, int position) {
    const p_goods* ring = ringOf(p, position);
    return ring ? ring->typeid_ % 1000 : 0;
}
int keyOf(int position) { return position * 10000 + 1; }

/// Rings that bosses of this map leave, as the window of the rings tells who lacks one.
std::vector<int> ringsFrom(int map) {
    constexpr int kHardTop = 520112, kNightmareTop = 520212, kOfGuild = 1;
    if (map == kHardTop) return {720};
    if (map == kNightmareTop) return {721};
    if (const auto* battle = gameconfig::worldBossByMapId[map])
        return battle->type == kOfGuild ? std::vector{150} : std::vector{147, 148};
    const auto* hunt = gameconfig::dabaoFbVO2[map];
    return hunt && hunt->isBoss ? std::vector{121, 122} : std::vector<int>{};
}
/// One at a time, and none twice.
void leaveKey(World& world, Player& p, int typeId) {
    constexpr int kBoss = 6;  // the colour of its name
    const auto* beast = gameconfig::monsterVO[typeId];
    if (!p.account || !p.map || !beast || beast->displayColor < kBoss) return;
    // The order in ringsFrom decides: who wears 121 but has neither 122 nor its key is left
    // 1220001. A key he carries already counts like the ring, and the return ends it after one
    // drop.
    for (const int position : ringsFrom(p.map->id))
        if (!ringOf(p, position) && !world.countItems(p, keyOf(position)))
            return world.drop(*p.map, p.tile, keyOf(position), 1, false, p.id);
}

p_equip_upgrade recordOf(Player& p, int position) { return {.item_type = position, .order = levelOf(p, position)}; }

bool othersAreAtTheTop(Player& p) {
    return std::ranges::all_of(gameconfig::rings.rows(), [&](auto& row) {
        return row.loadPosition == kUniversal || levelOf(p, row.loadPosition) >= kTop;
    });
}

/// What is wrong, or nothing and it is paid.
const char* pay(World& world, Player& p, int position, int level) {
    if (!level) {
        // Mind the opposite answers: takeItems is true when it worked, while world.pay is 0 when
        // it did. A key is tried first even for the universal ring; without one, that ring costs
        // nothing if the others are at the top.
        if (world.takeItems(p, keyOf(position), 1) || (position == kUniversal && othersAreAtTheTop(p))) return nullptr;
        return position == kUniversal ? "激活其他所有戒指后才能激活" : "激活道具不足";
    }
    const auto* row = gameconfig::mount2[position * 10000 + level];
    if (level >= kTop || !row) return "已经升级到满级";
    // Essence is just compared here and taken last, after the coins, so that a refusal for lack of
    // coins costs none.
    if (scores(p)[kEssence] < row->needExp) return "特戒精华不足";
    if (world.pay(p, Money::BoundSilver, row->gold)) return "金币不足";
    gainScore(p, kEssence, -row->needExp);
    return nullptr;
}

void advance(World& world, Player& p, int position) {
    const int level = levelOf(p, position);
    if (const char* why = pay(world, p, position, level)) return p.send(m_equip_upgrade_request_toc{.reason = why});
    p_goods* ring = ringOf(p, position);
    if (!ring)
        ring = &p.account->goods.emplace_back(p_goods{
            .id = world.newId(), .num = 1, .bind = true, .loadposition = position, .type = position, .state = 1});
    // Waking and raising meet here: a new ring goes from level 0 to 1, an older one from 3 to 4,
    // that is from 1210003 to 1210004. The new number needs a row in itemVO, as its name is read
    // without a check.
    ring->typeid_ = position * 10000 + level + 1;
    ring->level = level + 1;
    ring->name = gameconfig::itemVO[ring->typeid_]->name;
    p.send(m_equip_update_toc{.equips = {*ring}});
    p.send(m_equip_upgrade_request_toc{.item_type = position, .order = level + 1});
    world.showStrength(p);
}

}  // namespace

bool Rings::isWorn(Player& p, Ring which) { return p.account && ringOf(p, which); }
// Asking uses it up: a true answer starts the rest if the row has one. So call it only where the
// effect takes place, and isWorn where the ring merely has to be there.
bool Rings::works(Player& p, Ring which) {
    p_goods* ring = p.account ? ringOf(p, which) : nullptr;
    const auto* row = ring ? gameconfig::rings[ring->typeid_] : nullptr;
    if (!row || ring->end_time > unixTime()) return false;
    if (!row->use_cd) return true;
    ring->end_time = unixTime() + row->use_cd;
    p.send(m_rings_info_toc{.rings = {{which, ring->end_time}}});
    return true;
}

bool Rings::wakes(Player& p) {
    constexpr int kClearHead = 3088, kClear = 36;
    const auto& clear = *gameconfig::buffVO[kClearHead];
    // Comes before works, so that a head which is clear already does not cost the ring its rest.
    if (suffers<kClear>(p)) return true;
    if (!works(p, Awake)) return false;
    p.addBuff(clear, clear.duration);
    return true;
}

FAMILY(ring) {
    // The position is copied into both functions because they outlive the row of this loop.
    for (const auto& row : gameconfig::rings.rows())
        growing()[row.loadPosition] = {[at = row.loadPosition](Player& p) { return recordOf(p, at); },
                                       [at = row.loadPosition](World& w, Player& p) { advance(w, p, at); }};
    world.onKill.push_back([&world](Player& p, int typeId) {
        // The flag is turned by the last of the tests, so that killing some other beast does not
        // use up this single gift.
        if (typeId != kFirstBoss || !p.account || std::exchange(found(p).firstKey, true)) return;
        world.drop(*p.map, p.tile, kFirstKey, 1, false, p.id);
        world.drop(*p.map, p.tile, kSomeEssence, 5, false, p.id);
    });
    world.onKill.push_back([&world](Player& p, int typeId) { leaveKey(world, p, typeId); });
    world.onDay.push_back([&world](Player& p) {
        // Before the seventh login day exchange is not reached, so the flag stays unset until the
        // letter is really written.
        if (world.counted(p, "login") >= kLeapDays && !std::exchange(found(p).leap, true))
            writeLetter(world, p.name, "累计登录奖励",
                        "您已累计登录" + std::to_string(kLeapDays) + "天，请收下随信附上的特戒。", {{keyOf(kLeap), 1}});
    });
    world.onEnter.push_back([](Player& p) {
        m_rings_info_toc all;
        // The client learns of a rest when works begins it; whoever enters is told again of those
        // still running.
        for (const auto& g : p.account->goods)
            if (g.loadposition && g.end_time > unixTime() && gameconfig::rings[g.typeid_])
                all.rings.push_back({g.loadposition, g.end_time});
        if (!all.rings.empty()) p.send(all);
    });
}
COMMAND(rest) {  // rest 141 100: that ring rests for so many seconds
    p_goods* ring = ringOf(p, int(words.number(0)));
    if (!ring) return words.refuse("没有这枚戒指");
    // works looks at end_time before use_cd, so this holds back even a ring that has no rest of
    // its own. With 0 seconds it is ready at once.
    ring->end_time = unixTime() + words.number(1, 60);
    p.send(m_rings_info_toc{.rings = {{ring->loadposition, ring->end_time}}});
}
