// 庆典BOSS: in the evening a lucky beast comes to the city, and while the celebration has a page for it, to whoever
// seeks it there. Whoever is there when it falls has his share.
#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/monsterVO.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/chat.h"

namespace {

constexpr int kEvent = 1, kBeast = 82100001, kHelpers = 4, kBlows = 150, kNear = 18, kExperience = 22800100;
constexpr Tile kTeller{72, 124}, kSquare{70, 128};  // beside who tells of it
int64_t beastId = 0;                                // 0: none is there
std::vector<int64_t> helpers;

bool isOld(const Player& p) { return p.level >= gameconfig::activity[kEvent]->level; }

// Also nothing once it is dead, so callers needn't tell a fallen beast from none.
Beast* beastOf(World& world) {
    Beast* beast = beastId ? world.map(kCity)->beast(beastId) : nullptr;
    return beast && !beast->isDead() ? beast : nullptr;
}

/// Strangers fight along; the last blow is never theirs.
double help(World& world, Player& p) {
    Beast* beast = beastOf(world);
    return beast ? Fighters::assail(p, *beast, std::max<int64_t>(1, p.attack), 1) : 1;
}

// Its life follows the hero: with an attack of 2000 it is 300000 for the 150 blows of the evening
// and 80000 for the 40 of one seeker. Without a hero it is 0.
void place(World& world, const Player* hero, int blows) {
    const int64_t endures = hero ? int64_t(std::max(hero->attack, 1)) * blows : 0;
    const Beast* beast = world.place(*world.map(kCity), kBeast, kSquare, endures);
    beastId = beast ? beast->id : 0;
}
void come(World& world) {
    Map& city = *world.map(kCity);
    const auto first =
        std::ranges::find_if(world.players, [](auto& p) { return p->session && p->hasCome && isOld(*p); });
    const Player* hero = first == world.players.end() ? nullptr : first->get();
    place(world, hero, kBlows);
    const Beast* beast = beastOf(world);
    // They stand in a row at x 67, 69, 71 and 73, with strengths 25, 35, 45 and 55. Without a
    // beast, or a hero to model them on, nobody is called.
    for (int i = 0; beast && hero && i < kHelpers; ++i)
        helpers.push_back(Fighters::call(world, city,
                                         {.camp = 1,
                                          .home = {kSquare.x - 3 + 2 * i, kSquare.y + 4},
                                          .strength = 25 + 10 * i,
                                          .duty = [&world](Player& p) { return help(world, p); }},
                                         *hero)
                              .id);
}
void go(World& world) {
    if (Beast* beast = beastOf(world))
        beast->hp = 0, beast->backAt = 0, world.map(kCity)->tell(m_map_quit_toc{.monsters = {beast->id}});
    beastId = 0;
    // The list is emptied before they are dismissed, and whoever is no longer in the world is
    // passed over.
    for (const int64_t id : std::exchange(helpers, {}))
        if (Player* p = world.player(id)) Fighters::dismiss(*p);
}

void share(World& world, const Player& killer) {
    const Tile at = killer.tile;
    const auto mates = Teams::of(world, killer);  // have learned from it as such
    // Walks a copy, so the list may change while rewards are given. Experience goes only to those
    // who aren't the killer or his mates, and the reward that stands for it is left out below.
    for (Player* p : std::vector(killer.map->players)) {
        if (!p->session || distance(p->tile, at) > kNear || !isOld(*p)) continue;
        if (p != &killer && !std::ranges::count(mates, p)) world.gainExp(*p, gameconfig::monsterVO[kBeast]->exp);
        for (const int id : gameconfig::activity[kEvent]->rewardsId)
            if (id != kExperience) world.give(*p, id, 1, true);
        Event::join(world, *p, kEvent);
    }
}

/// By day nobody is disturbed by it who doesn't come for it.
void goOn(World& world) {
    constexpr int kRests = 120, kNearTeller = 6, kBlowsOfOne = 40;
    // seen is when somebody last sought it, next when it may come again. It leaves after more than
    // 120 seconds unsought and may then be called at once; if it is slain, 120 seconds pass from
    // the last second in which it was met alive.
    static int64_t next = 0, seen = 0;
    // In the evening the event has its own beast, and this must not touch it.
    if (Event::endOf(world, kEvent)) return;
    const auto& people = world.map(kCity)->players;
    const auto seeks = [](const Player* p) {
        return p->session && p->isThere && isOld(*p) && distance(p->tile, kTeller) <= kNearTeller;
    };
    const auto hero = std::ranges::find_if(people, seeks);
    const bool isSought = hero != people.end() && Feasts::hasBeast(world);
    if (isSought) seen = unixTime();
    if (beastOf(world)) {
        next = unixTime() + kRests;
        if (unixTime() - seen > kRests) go(world), next = 0;
    } else if (isSought && unixTime() >= next) place(world, *hero, kBlowsOfOne);
}

}  // namespace

// Clears first in both cases, so a beast called by day is gone before the evening's own one is
// placed.
EVENT(feastBoss, 240, kEvent) { go(world), begins ? come(world) : void(); }

FAMILY(feastBoss) {
    Event::everySecond().push_back(goOn);
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (typeId != kBeast || !beastId || !p.map || p.map->id != kCity) return;
        share(world, p);
        Event::end(world, kEvent);
    });
}
