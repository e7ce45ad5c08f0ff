// The field of chests: two camps gather them, strangers of other servers among both.
#include <algorithm>

#include "gameconfig/crossCollect.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Spoils.h"
#include "practice/Touches.h"
#include "proto/crosschest.h"

namespace {

constexpr int kEvent = 50, kMap = 12004, kSeconds = 180, kWave = 45, kBoss = 60, kOfEach = 4;

// The state of one round. It is replaced as a whole at both ends of a contest, so counts and camps
// do not carry over into the next.
struct Field {
    int64_t end = 0, boss = 0, boxes = 0;  // 0: closed; when the next ones come
    std::map<int64_t, m_cross_collect_num_toc> taken;
    std::map<int64_t, int> camps;  // of heroes
    Spoils spoils{};
};
Field& field() {
    static Field now;
    return now;
}
const crossCollectRow& rules() { return *gameconfig::crossCollect[1]; }
// The config keeps a place as an IdCount: id is x, count is y.
Tile placeOf(const IdCount& at) { return {at.id, int(at.count)}; }
Tile homeOf(int camp) { return placeOf((camp == 1 ? rules().born1 : rules().born2)[0]); }

/// There are more of them than places: none lies on another one.
Tile freePlace(World& world, const Map& map, const std::vector<IdCount>& places) {
    constexpr int kTries = 30, kAside = 4;
    Tile at;
    // The first try takes a listed place exactly; later ones shift it by up to 4 tiles each way.
    // After thirty tries the last tile is returned even if something stands there. The list must
    // not be empty.
    for (int i = 0; i < kTries; ++i) {
        at = placeOf(places[size_t(world.random(0, int(places.size()) - 1))]);
        if (i) at = {at.x + world.random(-kAside, kAside), at.y + world.random(-kAside, kAside)};
        if (std::ranges::none_of(map.beasts, [&](const Beast& b) { return !b.isDead() && distance(b.tile, at) < 2; }))
            break;
    }
    return at;
}
void place(World& world, Map& map, const std::vector<IdCount>& places, int typeId, int count) {
    for (int i = 0; i < count; ++i) world.place(map, typeId, freePlace(world, map, places));
}
void addBoxes(World& world, Map& map) {
    // Both kinds count together. If box_num were 20, then 21 left would bring nothing new, and 20
    // left a full new set.
    const auto isLeft = std::ranges::count_if(map.beasts, [](const Beast& b) { return b.isThing() && !b.isDead(); });
    if (isLeft > rules().box_num) return;
    // Half of them go to each side, rounded down: a box_num of 15 would give 7 and 7.
    for (const auto* places : {&rules().collect_point1, &rules().collect_point2})
        place(world, map, *places, rules().box_type_id, rules().box_num / 2);
    for (const auto* places : {&rules().copper_collect_point1, &rules().copper_collect_point2})
        place(world, map, *places, rules().copper_box_type_id, rules().copper_box_num / 2);
}

Beast* nearestChest(const Player& p, const auto& isWanted) {
    Beast* chest = nullptr;
    for (Beast& b : p.map->beasts)
        if (b.isThing() && !b.isDead() && isWanted(b) &&
            (!chest || distance(b.tile, p.tile) < distance(chest->tile, p.tile)))
            chest = &b;
    return chest;
}
/// Nobody takes a chest from under a hero's hands: the nearest one of each kind is his.
bool isForHero(const Map& map, const Beast& chest) {
    return std::ranges::any_of(map.players, [&](const Player* p) {
        return p->session && nearestChest(*p, [&](const Beast& b) { return b.row == chest.row; }) == &chest;
    });
}

/// A stranger looks after chests; only between two of them he fights.
double gather(Player& p) {
    if (Event::onlyWished) return 5;  // in a driven run the chest that the hero walks to is still there
    // Chests that are nearest to a hero are left out, so a stranger may walk past one to a farther
    // one.
    Beast* chest = nearestChest(p, [&](const Beast& b) { return !isForHero(*p.map, b); });
    if (!chest) return 0;
    if (distance(chest->tile, p.tile) > 1) return Fighters::walk(p, chest->tile, 12), 0.5;
    // With hp at 0 the chest drops out of the searches for living ones, and the map's players are
    // told that it is gone.
    chest->hp = 0, chest->backAt = now();
    p.map->tell(m_map_quit_toc{.monsters = {chest->id}});
    return 6;
}

// These are points in unix time, not seconds left.
void tellTimes(const Player& p) {
    p.send(m_cross_collect_info_toc{
        .copy_remain_time = field().end, .boss_refresh_time = field().boss, .box_refresh_time = field().boxes});
}
void everySecond(World& world) {
    Map* map = field().end ? world.map(kMap) : nullptr;
    if (!map) return;
    // Both are read before the next lines move the times on, since the last check needs the old
    // result.
    const bool boss = unixTime() >= field().boss, boxes = unixTime() >= field().boxes;
    if (boss) place(world, *map, rules().boss_born_points, rules().boss_type_id, 1), field().boss = unixTime() + kBoss;
    if (boxes) addBoxes(world, *map), field().boxes = unixTime() + kWave;
    if (boss || boxes)
        for (const Player* p : map->players) tellTimes(*p);
}

}  // namespace

CONTEST(chestField, kSeconds, kEvent) {
    Map* map = world.map(kMap);
    if (!map) return;
    CrossMaps::clear(world, kMap);
    // Runs at the start and at the end alike. The field is emptied first, which closes it, and the
    // spoils of the round before are then told from the old value.
    std::exchange(field(), {}).spoils.tell(world, "宝箱争夺战已结束，您");
    if (!begins) return;
    // The first chests lie there at once, the next wave is due after 45 seconds and the first boss
    // after 60.
    field() = {.end = unixTime() + kSeconds, .boss = unixTime() + kBoss, .boxes = unixTime() + kWave};
    addBoxes(world, *map);
}

FAMILY(chestField) {
    Event::everySecond().push_back(everySecond);
    Spoils::watch(kMap, kMap, [](const Player&) { return &field().spoils; });
    CrossMaps::door(kMap, kMap, [](World& w, Player& p) {
        if (std::string why = CrossMaps::refusal(w, p, kEvent); !why.empty()) return why;
        // try_emplace keeps the camp of one who comes back in the same round. A newcomer's depends
        // on how many are on the map before him: 8 gives camp 1, 9 gives camp 2.
        const int camp = field().camps.try_emplace(p.id, int(w.map(kMap)->players.size() % 2) + 1).first->second;
        CrossMaps::take(w, p, kMap, homeOf(camp));
        Fighters::enlist(p, {.camp = camp, .home = homeOf(camp)});
        Event::join(w, p, kEvent);
        field().spoils.come(p.id);
        // Strangers fill each camp up to four: where three stand one is called, where four or more
        // stand none.
        for (const int side : {1, 2})
            for (size_t i = Fighters::standing(*p.map, side).size(); i < kOfEach; ++i)
                Fighters::call(w, *p.map, {.camp = side, .home = homeOf(side), .strength = 40, .duty = gather}, p);
        // camp is captured by value because this may run after the door has returned.
        p.whenThere([&p, camp] {
            Dungeons::tellEnd(p, int(field().end - unixTime()));
            p.send(m_cross_collect_camp_toc{.camp = camp});
            p.send(field().taken[p.id]);
        });
        return std::string();
    });
    requests.on<m_cross_collect_info_tos>([](Player& p, const auto&) { tellTimes(p); });
    // An empty string lets him take the chest. With a limit of 5 the fifth is still allowed and
    // the sixth refused; on other maps the limit does not apply.
    guards()[rules().box_type_id] = [](Player& p) -> std::string {
        return p.map->id == kMap && field().taken[p.id].num2 >= rules().box_limit_num ? "铁宝箱已达采集上限" : "";
    };
    guards()[rules().copper_box_type_id] = [](Player& p) -> std::string {
        return p.map->id == kMap && field().taken[p.id].num1 >= rules().copper_box_limit_num ? "铜宝箱已达采集上限"
                                                                                             : "";
    };
    // Chests arrive here as kills. num2 counts those of box_type_id, num1 the copper ones, and
    // other kills leave both alone.
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (!p.map || p.map->id != kMap) return;
        auto& taken = field().taken[p.id];
        if (typeId == rules().box_type_id) ++taken.num2;
        else if (typeId == rules().copper_box_type_id) ++taken.num1;
        else return;
        world.give(p, typeId, 1, true);  // what lies there is the chest itself
        field().spoils.add(p.id, typeId);
        p.send(taken);
    });
}

// Sets the counts that the guards compare with the limits, but gives no items and leaves the
// spoils as they are.
COMMAND(chests) {  // so many he has already: copper, iron
    auto& taken = field().taken[p.id];
    taken.num1 = int(words.number(0)), taken.num2 = int(words.number(1));
    p.send(taken);
}
