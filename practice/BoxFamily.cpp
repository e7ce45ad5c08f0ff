// Chests fall on the city, in three waves. Everybody may take ten.
#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Events.h"
#include "practice/Touches.h"
#include "practice/World.h"
#include "proto/activityBox.h"
#include "proto/map.h"

namespace {

constexpr int kDragonChest = 51002014, kFineChest = 51002015, kStatue = 10000218;
constexpr int kWaves = 3, kEach = 20, kMost = 10, kWave = 60;  // seconds

struct Rain {
    int id = 0, waves = 0;
    int64_t next = 0;
    std::map<int64_t, int> taken;  // by player
};
Rain& rain() {
    static Rain now;
    return now;
}

bool isChest(int typeId) { return typeId == kDragonChest || typeId == kFineChest; }

int count(World& world) {
    return int(std::ranges::count_if(world.map(kCity)->beasts,
                                     [](const Beast& b) { return isChest(b.row->typeid_) && !b.isDead(); }));
}
void tell(World& world, Player& p) {
    const Rain& now = rain();
    p.send(
        m_activity_box_info_toc{.box_num = count(world),
                                .collect_num = now.id ? kMost - (now.taken.contains(p.id) ? now.taken.at(p.id) : 0) : 0,
                                .next_time = now.id && now.waves < kWaves ? now.next : 0,
                                .seq = now.waves});
}
void tellAll(World& world) {
    for (Player* p : world.map(kCity)->players) tell(world, *p);
}

void fall(World& world) {
    Map& city = *world.map(kCity);
    constexpr Tile kSquare{88, 95};
    constexpr int kAtStatue = 4, kSteps = 6;  // whoever is led there finds some
    const auto& statue = *gameconfig::npcBaseVo[kStatue];
    for (int i = 0, tries = 0; i < kEach && tries < 10 * kEach; ++tries) {
        const Tile at = i < kAtStatue ? Tile{statue.xpos + world.random(-kSteps, kSteps),
                                             statue.ypos + world.random(-kSteps, kSteps)}
                                      : Tile{world.random(62, 112), world.random(72, 126)};
        if (!city.way.isWalkable(at.x, at.y) || pathOf(city.way.findPath(kSquare.x, kSquare.y, at.x, at.y)).empty())
            continue;
        world.place(city, i % 4 ? kFineChest : kDragonChest, at);
        ++i;
    }
    ++rain().waves;
    rain().next = unixTime() + kWave;
    tellAll(world);
}

void clear(World& world) {
    Map& city = *world.map(kCity);
    for (Beast& b : city.beasts)
        if (isChest(b.row->typeid_) && !b.isDead()) b.hp = 0, city.tell(m_map_quit_toc{.monsters = {b.id}});
}

}  // namespace

EVENT(chests, kWaves* kWave, 42, 43, 44) {
    clear(world);
    rain() = {.id = begins ? id : 0};
    if (begins) fall(world);
    else tellAll(world);
}

FAMILY(box) {
    requests.on<m_activity_box_info_tos>([&world](Player& p, const m_activity_box_info_tos&) { tell(world, p); });
    Event::everySecond().push_back([](World& w) {
        if (rain().id && rain().waves < kWaves && unixTime() >= rain().next) fall(w);
    });
    guards()[kDragonChest] = guards()[kFineChest] = [](Player& p) {
        return rain().taken[p.id] >= kMost ? "本次活动已获得" + std::to_string(kMost) + "个宝箱" : std::string();
    };
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (!isChest(typeId)) return;
        ++rain().taken[p.id];
        Event::join(world, p, rain().id);
        world.count(p, "chest");
        const auto& content = gameconfig::activity[42]->rewardsId;
        world.give(p, content[size_t(world.random(0, int(content.size()) - 1))], 1, true);
    });
}
