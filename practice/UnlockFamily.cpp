// Systems that open for a player: with his rebirths and the days of the server.
#include <algorithm>

#include "gameconfig/functionopenday.h"
#include "practice/Growth.h"
#include "practice/World.h"
#include "proto/unlock.h"

namespace {

struct Told {
    bool hasBegun = false;
    std::vector<int32_t> systems;
};
const Kept<Told> told{"unlocked"};

/// Whoever opens a system finds there what its first steps cost.
constexpr struct {
    int system, item, count;
} kWelcome[] = {{3, 20000612, 30},   {3, 20000615, 90},                      // iron, fruit for the beasts
                {5, 20000629, 6},                                            // crystals
                {8, 20000632, 50},   {8, 20000633, 8},    {8, 20000634, 2},  // potion and enhancers
                {10, 20000616, 60},  {10, 20000617, 12},                     // seal stones
                {14, 20000709, 200}, {14, 20000710, 4000}};

std::vector<int32_t> open(World& world, const Player& p) {
    std::vector<int32_t> systems;
    for (const auto& row : gameconfig::functionopenday.rows())
        if (p.account->role.attr.grade >= row.zhuansheng &&
            (world.isMerged() || 1 + (unixTime() - world.openedTime()) / 86400 >= row.days))
            systems.push_back(row.xitong);
    return systems;
}

void welcome(World& world, Player& p, int system) {
    for (const auto& gift : kWelcome)
        if (gift.system == system) world.give(p, gift.item, gift.count, true);
    world.countKind(p, "open", system);
}

}  // namespace

bool isOpenTo(World& world, const Player& p, int system) {
    return p.account && std::ranges::count(open(world, p), system) > 0;
}

/// Who comes for the first time has nothing to touch away.
void announceSystems(World& world, Player& p) {
    if (!p.account) return;
    m_common_sys_unlock_toc news{.open_list = open(world, p)};
    auto& known = told(p).systems;
    if (told(p).hasBegun)
        for (const int32_t system : news.open_list)
            if (std::ranges::find(known, system) == known.end()) news.new_open_list.push_back(system);
    for (const int32_t system : news.open_list)
        if (std::ranges::find(known, system) == known.end()) welcome(world, p, system);
    told(p) = {true, news.open_list};
    p.send(news);
}

FAMILY(unlock) {
    world.onEnter.push_back([&world](Player& p) { announceSystems(world, p); });
    world.onDay.push_back([&world](Player& p) {
        if (told(p).hasBegun) announceSystems(world, p);
    });
}
COMMAND(unlock) {
    p.send(m_common_sys_unlock_toc{.new_open_list = {int32_t(words.number(0, 4))}});
}  // codes: unlock.msg
COMMAND(welcome) { welcome(world, p, int(words.number(0, 8))); }  // what he finds when that system opens
