// Strange flames: the further somebody has led his fire, the more of them burn for him, and some teach him a skill.
#include <algorithm>

#include "gameconfig/xfire.h"
#include "practice/Growth.h"
#include "practice/Rage.h"
#include "practice/Talents.h"
#include "practice/World.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

// Rage runs from 0 to kMost. A blow he gives brings more than one he takes.
constexpr int kFire = 169, kMost = 100, kGiven = 6, kTaken = 3;

bool hasFlame(const Player& p) {
    // A row without a skillid teaches nothing and is skipped.
    return std::ranges::any_of(gameconfig::xfire.rows(),
                               [&](auto& flame) { return flame.skillid && Rage::knows(p, flame.skillid); });
}

// Skips flames beyond the order he has reached and skills he has, so it can run at each entry and
// each advance without teaching anything twice.
void teach(Player& p) {
    for (const auto& flame : gameconfig::xfire.rows()) {
        if (!flame.skillid || flame.id > orderOf(p, kFire) || Rage::knows(p, flame.skillid)) continue;
        p.account->skills.push_back({.skill_id = flame.skillid, .cur_level = 1});
        p.send(m_skill_learn_toc{.succ = true, .skill = p.account->skills.back()});
        p.send(m_common_error_toc{.error_str = std::string(flame.xstarName) + "已为你所用，怒气积满后可以释放"});
    }
}

}  // namespace

bool Rage::knows(const Player& p, int skillId) {
    return p.account && std::ranges::any_of(p.account->skills, [&](auto& s) { return s.skill_id == skillId; });
}

void Rage::change(Player& p, int by) {
    auto& fight = p.account->role.fight;
    const int now = std::clamp(int(fight.nuqi) + by, 0, kMost);
    // Nothing is sent when the value stays as it was, as with a gain at 100.
    if (std::exchange(fight.nuqi, now) == now) return;
    // The message carries the whole fight record, so the current hp has to be put in first.
    fight.hp = p.hp;
    p.send(m_role2_fight_reload_toc{.role_fight = fight});
}

FAMILY(flame) {
    world.onEnter.push_back(teach);
    world.onCount.push_back([](Player& p, const std::string& what, int64_t) {
        if (what == "advance") teach(p);
    });
    world.onBlow.push_back([&world](Player& p, bool given) {
        if (!p.account || !hasFlame(p)) return;
        // In hundredths of a point: a talent of 25 makes a given blow worth 6 × 125 = 750, which
        // is 7 points and an even chance of one more.
        const int more = (given ? kGiven : kTaken) * (100 + Talents::of(p, "怒火"));
        Rage::change(p, more / 100 + (world.random(1, 100) <= more % 100));  // what is less than a point comes by luck
    });
}
COMMAND(rage) { Rage::change(p, int(words.number(0, 100))); }
