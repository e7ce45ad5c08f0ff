// Treasure maps: where their treasures lie, and what is in them.
#include "practice/Treasure.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/treasure_map.h"
#include "gameconfig/treasure_map_kv.h"
#include "practice/World.h"
#include "proto/system.h"
#include "proto/treasure.h"

static constexpr int kOutskirts = 51002, kTreasureMap = 294;

p_tile buryTreasure(World& world) {
    constexpr Tile kGate{8, 50};
    constexpr int kTries = 50, kFarthest = 70;
    Map* map = world.map(kOutskirts);
    for (int i = 0; map && i < kTries; ++i) {
        const Tile at{world.random(25, 60), world.random(25, 75)};
        if (!map->way.isWalkable(at.x, at.y)) continue;
        const size_t steps = pathOf(map->way.findPath(kGate.x, kGate.y, at.x, at.y)).size();
        if (steps > 0 && steps <= kFarthest) return {kOutskirts, int16_t(at.x), int16_t(at.y)};
    }
    return {kOutskirts, kGate.x, kGate.y};
}

/// One of a list of {item, count, bound, …, weight}.
static Reward draw(World& world, const CellLiteral& finds) {
    int64_t all = 0;
    for (const auto& find : finds.list) all += find[find.size() - 1].integer();
    int64_t at = all > 0 ? world.random(1, int(all)) : 0;
    for (const auto& find : finds.list)
        if ((at -= find[find.size() - 1].integer()) <= 0)
            return {.id = int(find[0].integer()), .count = find[1].integer()};
    return {};
}

FAMILY(treasure) {
    requests.on<m_treasure_map_change_map_tos>([&world](Player& p, const m_treasure_map_change_map_tos& m) {
        const p_tile spot{m.mapid, m.tx, m.ty};
        const auto& goods = p.account->goods;
        if (std::none_of(goods.begin(), goods.end(), [&](auto& g) { return g.bagid == 1 && g.trearure_pos == spot; }))
            return p.send(m_treasure_map_change_map_toc{.error_code = 1401, .reason = "没有这张藏宝图"});
        const auto* costs = gameconfig::treasure_map_kv[1];
        if (const int missing = world.pay(p, Money::Gold, costs ? costs->trans_money : 10))
            return p.send(m_treasure_map_change_map_toc{.error_code = missing});
        world.moveTo(p, m.mapid, {m.tx, m.ty});
        p.whenThere([&p] { p.send(m_treasure_map_change_map_toc{}); });
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int) {
        constexpr int kBest = 10;  // of a hundred
        const auto* finds = item.kind == kTreasureMap ? gameconfig::treasure_map[1] : nullptr;
        if (!finds) return;
        const Reward find = draw(world, world.random(1, 100) <= kBest ? finds->highest_item : finds->common_item);
        const auto* what = gameconfig::itemVO[find.id];
        if (!what) return;
        world.give(p, find.id, find.count);
        p.send(m_common_error_toc{.error_str =
                                      "挖到了" + std::string(what->name) + "×" + std::to_string(find.count) + "！"});
    });
}
