// The realm token: each trial wins the next one, and there is half a minute for it.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/realmCopy.h"
#include "practice/Dungeons.h"
#include "practice/Growth.h"
#include "practice/Instance.h"
#include "proto/dungeon.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

constexpr int kToken = 170, kLowest = 8, kFirst = 56011, kLast = 56020;

p_goods* tokenOf(Player& p) {
    const auto it = std::ranges::find(p.account->goods, kToken, &p_goods::loadposition);
    return it == p.account->goods.end() ? nullptr : &*it;
}
int nextLevel(Player& p) {
    const p_goods* token = tokenOf(p);
    const auto* item = token ? gameconfig::itemVO[token->typeid_] : nullptr;
    return item ? item->gradeNeed + 1 : kLowest;
}

/// He wears it at once; the former one goes, and its stones are in the new one.
void award(World& world, Player& p, const realmCopyRow& trial) {
    const auto* item = gameconfig::itemVO[trial.reward];
    if (!item) return;
    p_goods* token = tokenOf(p);
    if (!token)
        token = &p.account->goods.emplace_back(
            p_goods{.id = world.newId(), .num = 1, .loadposition = kToken, .type = kToken});
    token->typeid_ = trial.reward, token->name = item->name;
    p.send(m_equip_update_toc{.equips = {*token}});
    world.showStrength(p);
    p.send(m_common_error_toc{.error_str = "挑战成功，获得" + std::string(item->name)});
}

std::string enter(World& world, Player& p, int map) {
    const auto* trial = gameconfig::realmCopy[nextLevel(p)];
    const auto* rules = gameconfig::mapServerVO[map];
    if (!trial || !rules || trial->mapId != map) return "请先取得前一阶的境界令";
    if (p.account->role.attr.grade < rules->enter_reincarnation) return "转生等级不足，无法进入";
    if (p.level < rules->enter_level) return "等级不足，需要达到" + std::to_string(rules->enter_level) + "级";
    Instance::Plan plan{.name = "realm trial",
                        .map = map,
                        .seconds = rules->countdown,
                        .waves = {{{map * 100 + 1, {24, 20}}}},
                        .endsWithDeath = true};
    plan.onArrive = [](Instance& here, Player& hero) { Dungeons::tellEnd(hero, here.secondsLeft()); };
    plan.onEnd = [&world, trial](Instance& here, Player& hero, bool won) {
        if (won) award(world, hero, *trial);
        else hero.send(m_common_error_toc{.error_str = "挑战失败，请提升实力后再来"});
        Dungeons::tellEnd(hero, here.plan().stay);
    };
    return Instance::open(world, {&p}, std::move(plan)) ? "" : "现在不能进入副本";
}

}  // namespace

FAMILY(token) {
    Dungeons::enter(kFirst, kLast, [&world](Player& p, int map) { return enter(world, p, map); });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        if (const p_goods* token = tokenOf(p))
            for (const int64_t stone : token->stones)
                if (const auto* item = gameconfig::itemVO[int(stone)]) addItem(p, *item, f);
    });
}
