// The rune tower: one guard a floor, as often as one likes. What a floor gives is kept and makes its hero stronger.
#include "gamecore/modules/infinitetower/TowerFloor.h"
#include "practice/Instance.h"
#include "practice/Rivals.h"
#include "practice/World.h"
#include "proto/rune.h"

namespace {

struct Climb {
    int type = 0, level = 0;
};
const Kept<Climb> climb{"rune"};
constexpr int kLevel = 50;

TowerFloor clearedBy(Player& p) { return {climb(p).type, climb(p).level}; }

std::string enter(World& world, Player& p) {
    if (p.level < kLevel) return "达到" + std::to_string(kLevel) + "级才能挑战";
    if (clearedBy(p).isLast()) return "您已通关全部楼层";
    const TowerFloor floor = clearedBy(p).next();
    const rune_towerRow& row = floor.config();
    if (row.monster.size() < 3) return "该楼层尚未开放";
    Instance::Plan plan{.name = "rune",
                        .map = row.mapid,
                        .seconds = row.monstertime + row.challenge_time,
                        .wait = row.monstertime,
                        .waves = {{{row.monster[0], {row.monster[1], row.monster[2]}}}},
                        .stay = row.exit_time,
                        .endsWithDeath = true};
    plan.onArrive = [&row, appears = unixTime() + row.monstertime](Instance&, Player& hero) {
        hero.send(m_rune_enter_toc{.monster_born_timestamp = appears, .challenge_time = row.challenge_time});
    };
    plan.onEnd = [&world, floor](Instance&, Player& hero, bool won) {
        const rune_towerRow& fought = floor.config();
        if (won) {
            climb(hero) = {floor.type, floor.level};
            world.give(hero, fought.reward);
            world.showStrength(hero);
        }
        hero.send(m_rune_challenge_result_toc{
            .is_win = won, .type = floor.type, .level = floor.level, .exit_time = fought.exit_time});
    };
    return Instance::open(world, {&p}, plan) ? "" : "现在不能进入副本";
}

/// Of the last tower on whose top he stood.
int aweOf(Player& p) { return p.account ? climb(p).type - (climb(p).level < TowerFloor::kTop) : 0; }

}  // namespace

int Rivals::awe(Player& who, Player& other) {
    const int own = std::max(0, aweOf(who)), his = std::max(0, aweOf(other));
    return own > his ? own : 0;
}

FAMILY(rune) {
    requests.on<m_rune_info_tos>([](Player& p, const m_rune_info_tos&) {
        p.send(m_rune_info_toc{.type = climb(p).type, .level = climb(p).level});
    });
    requests.on<m_rune_enter_tos>([&world](Player& p, const m_rune_enter_tos&) {
        const std::string why = enter(world, p);
        if (!why.empty()) p.send(m_rune_enter_toc{.err_code = 1, .reason = why});
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        const rune_towerRow& row = clearedBy(p).config();
        f.max_hp += row.hp[p.category];
        f.immune += row.immune;
        f.tough += row.tough;
        f.combat_power += row.combatpower;
    });
}
COMMAND(tower) {  // as if he had cleared it: tower 2 10
    climb(p) = {int(words.number(0)), int(words.number(1))};
    p.send(m_rune_info_toc{.type = climb(p).type, .level = climb(p).level});
    world.showStrength(p);
}
