// Garments: a stone of one activates it, up to three times.
#include <algorithm>
#include <map>
#include <span>

#include "gameconfig/fashions_activate.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/suitVO.h"
#include "practice/World.h"
#include "proto/clothespress.h"
#include "proto/role.h"

namespace {

constexpr int kMost = 3;

struct Wardrobe {
    std::map<int, int> clothes;  // how often each was activated
};
const Kept<Wardrobe> wardrobe{"wardrobe"};

p_clothes recordOf(int type, int times) {
    const auto* item = gameconfig::itemVO[type];
    return {.type_id = type, .kind = item ? item->kind : 0, .fashion_level = times};
}

void activate(World& world, Player& p, int type, int times) {
    int& has = wardrobe(p).clothes[type];
    has = std::min(kMost, has + times);
    p.send(m_clothespress_update_toc{.list = {recordOf(type, has)}});
    world.showStrength(p);
}

/// A set has its effect as soon as all its pieces hang there.
void addSets(Player& p, p_role_fight& f) {
    const auto& owned = wardrobe(p).clothes;
    for (const auto& set : gameconfig::suitVO.rows()) {
        const int pieces[] = {set.kind1, set.kind2, set.kind3, set.kind4, set.kind5,
                              set.kind6, set.kind7, set.kind8, set.kind9, set.kind10};
        const auto shown = std::span(pieces).first(size_t(std::clamp<int>(set.suitNum, 0, int(std::size(pieces)))));
        if (!std::ranges::all_of(shown, [&](int piece) { return owned.contains(piece); })) continue;
        f.crit += set.crit, f.tough += set.tough, f.crit_damage += set.crit_damage;
        f.amplify += set.amplify, f.immune += set.immune;
    }
}

}  // namespace

FAMILY(wardrobe) {
    requests.on<m_clothespress_info_tos>([](Player& p, const m_clothespress_info_tos&) {
        m_clothespress_info_toc reply;
        for (const auto& [type, times] : wardrobe(p).clothes) reply.clothes.push_back(recordOf(type, times));
        p.send(reply);
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int count) {
        const auto* row = gameconfig::fashions_stone[item.typeid_];
        if (row) activate(world, p, row->fashions, count);
        return row != nullptr;
    });
    world.strength.push_back(addSets);
    world.strength.push_back([](Player& p, p_role_fight& f) {
        for (const auto& [type, times] : wardrobe(p).clothes) {
            const auto* row = gameconfig::fashions_activate2(type, times);
            if (!row) continue;
            (p.category == 1 ? f.max_attack : f.max_magic) += p.category == 1 ? row->attack1 : row->attack2;
            f.defence += row->defence, f.magic_defence += row->magic_defence, f.combat_power += row->combat_power;
        }
    });
}

COMMAND(fashion) {  // fashion 5020001 2: so many of a garment
    const int type = int(words.number(0));
    if (!gameconfig::fashions_activate2(type, 1)) return words.refuse("没有此时装");
    activate(world, p, type, int(words.number(1, 1)));
}
