// Special rings: their keys wake them, essence and coins lead them on.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/rings.h"
#include "practice/Growing.h"
#include "practice/Scores.h"
#include "practice/World.h"
#include "proto/ring.h"
#include "proto/role.h"

namespace {

constexpr int kUniversal = 152, kTop = 10, kEssence = 7;
constexpr int kFirstBoss = 51002301, kFirstKey = 1210001, kSomeEssence = 25100702;  // enough for its second level

struct Found {
    bool firstKey = false;
};
const Kept<Found> found{"first ring"};

p_goods* ringOf(Player& p, int position) {
    auto& goods = p.account->goods;
    const auto it = std::find_if(goods.begin(), goods.end(), [&](auto& g) { return g.loadposition == position; });
    return it == goods.end() ? nullptr : &*it;
}
int levelOf(Player& p, int position) {
    const p_goods* ring = ringOf(p, position);
    return ring ? ring->typeid_ % 1000 : 0;
}
p_equip_upgrade recordOf(Player& p, int position) { return {.item_type = position, .order = levelOf(p, position)}; }

bool othersAreAtTheTop(Player& p) {
    return std::ranges::all_of(gameconfig::rings.rows(), [&](auto& row) {
        return row.loadPosition == kUniversal || levelOf(p, row.loadPosition) >= kTop;
    });
}

/// What is wrong, or nothing and it is paid.
const char* pay(World& world, Player& p, int position, int level) {
    const int key = position * 10000 + 1;
    if (!level) {
        if (world.takeItems(p, key, 1) || (position == kUniversal && othersAreAtTheTop(p))) return nullptr;
        return position == kUniversal ? "激活其他所有戒指后才能激活" : "激活道具不足";
    }
    const auto* row = gameconfig::mount2[position * 10000 + level];
    if (level >= kTop || !row) return "已经升级到满级";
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
    ring->typeid_ = position * 10000 + level + 1;
    ring->level = level + 1;
    ring->name = gameconfig::itemVO[ring->typeid_]->name;
    p.send(m_equip_update_toc{.equips = {*ring}});
    p.send(m_equip_upgrade_request_toc{.item_type = position, .order = level + 1});
    world.showStrength(p);
}

}  // namespace

FAMILY(ring) {
    for (const auto& row : gameconfig::rings.rows())
        growing()[row.loadPosition] = {[at = row.loadPosition](Player& p) { return recordOf(p, at); },
                                       [at = row.loadPosition](World& w, Player& p) { advance(w, p, at); }};
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (typeId != kFirstBoss || !p.account || std::exchange(found(p).firstKey, true)) return;
        world.drop(*p.map, p.tile, kFirstKey, 1, false, p.id);
        world.drop(*p.map, p.tile, kSomeEssence, 5, false, p.id);
    });
    world.onEnter.push_back([](Player& p) {
        m_rings_info_toc all;
        for (const auto& g : p.account->goods)
            if (g.loadposition && g.end_time > unixTime() && gameconfig::rings[g.typeid_])
                all.rings.push_back({g.loadposition, g.end_time});
        if (!all.rings.empty()) p.send(all);
    });
}
COMMAND(rest) {  // rest 141 100: that ring rests for so many seconds
    p_goods* ring = ringOf(p, int(words.number(0)));
    if (!ring) return words.refuse("没有这枚戒指");
    ring->end_time = unixTime() + words.number(1, 60);
    p.send(m_rings_info_toc{.rings = {{ring->loadposition, ring->end_time}}});
}
