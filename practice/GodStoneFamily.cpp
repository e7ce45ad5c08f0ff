// The god stone grows with essence from beasts; jades of all lines cost the coloured kinds.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/mount2.h"
#include "gamecore/proto/Fields.h"
#include "practice/Giving.h"
#include "practice/Growing.h"
#include "practice/World.h"
#include "proto/role.h"

namespace {

constexpr int kStone = 133, kLevel = 20, kBottle = 25800001, kColouredFrom = 2;

struct Essence {
    int64_t exp = 0;
};
const Kept<Essence> essence{"god stone"};

p_goods* stoneOf(Player& p) {
    auto& goods = p.account->goods;
    const auto it = std::ranges::find(goods, kStone, &p_goods::loadposition);
    return it == goods.end() ? nullptr : &*it;
}
p_equip_upgrade recordOf(Player& p) {
    const p_goods* stone = stoneOf(p);
    return {.item_type = kStone, .order = stone ? stone->typeid_ % 10 : 0, .exp = essence(p).exp};
}
void gain(Player& p, int64_t exp) {
    essence(p).exp += exp;
    p.send(m_equip_upgrade_exp_toc{.item_type = kStone, .exp = exp});
}

constexpr std::string_view kColours[] = {"red_elite", "blue_elite", "yellow_elite", "agate_elite", "mystery_elite",
                                         "sun_elite", "moon_elite", "star_elite",   "jade_elite"};
void gainColoured(World& world, Player& p, size_t colour, int64_t size) {
    world.set(p, kColours[colour], numberField(p.account->role.attr, kColours[colour]).value_or(0) + size);
}

void advance(World& world, Player& p, bool withGold) {
    const int level = recordOf(p).order;
    const auto *now = gameconfig::mount22(kStone, level, 1), *next = gameconfig::mount22(kStone, level + 1, 1);
    const auto refuse = [&](const char* why) { p.send(m_equip_upgrade_request_toc{.reason = why}); };
    if (!now || !next) return refuse("已达到最高等级");
    if (!withGold && essence(p).exp < now->needExp) return refuse("玉石精华不足");
    if (payAdvance(world, p, recordOf(p), *now, withGold)) return refuse(withGold ? "元宝不足" : "金币不足");
    essence(p).exp = std::max<int64_t>(0, essence(p).exp - now->needExp);
    p_goods* stone = stoneOf(p);
    if (!stone)
        stone = &p.account->goods.emplace_back(
            p_goods{.id = world.newId(), .num = 1, .bind = true, .loadposition = kStone, .type = kStone});
    stone->typeid_ = next->id;
    stone->name = next->mountName;
    p.send(m_equip_update_toc{.equips = {*stone}});
    const p_equip_upgrade record = recordOf(p);
    p.send(m_equip_upgrade_request_toc{.item_type = kStone, .order = record.order, .exp = record.exp});
    world.showStrength(p);
}

}  // namespace

FAMILY(godStone) {
    growing()[kStone] = {recordOf, [](World& world, Player& p) { advance(world, p, false); },
                         [](World& world, Player& p) { advance(world, p, true); }};
    Giving::ways()[kBottle] = [](Player& p, const itemVORow&, const m_item_use_tos&) -> std::string {
        return gameconfig::mount22(kStone, recordOf(p).order + 1, 1) ? "" : "神石已达到最高等级";
    };
    world.onUse.push_back([](Player& p, const itemVORow& item, int count) {
        if (item.typeid_ != kBottle) return false;
        gain(p, int64_t(item.reserveField) * count);
        return true;
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        constexpr int kFirstShard = 401, kInShard = 10;  // a kind for each colour
        const size_t colour = size_t(item.kind - kFirstShard);
        if (item.kind < kFirstShard || colour >= std::size(kColours)) return false;
        gainColoured(world, p, colour, int64_t(kInShard) * count);
        return true;
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* beast = gameconfig::monsterVO[typeId];
        if (!beast || beast->type != 1 || !p.account || p.level < kLevel) return;
        const int size = beast->displayColor >= 6 ? 20 : beast->displayColor >= 4 ? 5 : 1;
        gain(p, size);
        if (p.account->role.attr.grade < kColouredFrom) return;
        gainColoured(world, p, size_t(world.random(0, int(std::size(kColours)) - 1)), size);
    });
}
