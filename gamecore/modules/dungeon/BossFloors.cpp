/*
 * Turns the bosses that the server tells into a sorted list with headers for the floors, and
 * brings the player to one of them. The floor of a boss is the map named in his table row, for the
 * list as well as for the way.
 */
#include "gamecore/modules/dungeon/BossFloors.h"

#include <algorithm>
#include <set>

#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"

std::vector<BossFloor> bossFloors(const std::vector<p_dabao_boss>& bosses) {
    constexpr int kNotShown = 67001001;
    std::vector<BossFloor> rows;
    std::set<int> maps;
    for (const p_dabao_boss& boss : bosses) {
        const auto* row = gameconfig::monsterVO[boss.typeid_];
        if (!row || boss.typeid_ == kNotShown) continue;
        rows.push_back({.map = row->findMapName, .boss = boss});
        maps.insert(row->findMapName);
    }
    // The set is sorted, so maps 70 and 80 become floors 1 and 2. A single map gets no header.
    if (maps.size() > 1)
        for (int layer = 0; const int map : maps) rows.push_back({.map = map, .layer = ++layer});
    const auto place = [](const BossFloor& row) {
        // Bosses who return are ordered by their time, the others by their id, which keeps their
        // places steady between two answers.
        const int64_t last = row.boss.state == BossFloor::Returns ? row.boss.time : row.boss.typeid_;
        const int order = row.layer                              ? 0
                          : row.boss.state == BossFloor::Alive   ? 1
                          : row.boss.state == BossFloor::Returns ? 2
                                                                 : 3;
        return std::tuple(row.map, order, last);
    };
    std::sort(rows.begin(), rows.end(), [&](const BossFloor& a, const BossFloor& b) { return place(a) < place(b); });
    return rows;
}

void goToBossOfFloor(int typeId) {
    const auto* boss = gameconfig::monsterVO[typeId];
    if (!boss) return;
    SkillModule::forceWay();
    const int floor = boss->findMapName;
    // Kept as a function, since after a carry the walk can begin only on the other map.
    const auto walk = [typeId] { SkillModule::findMonster(typeId); };
    if (floor == GameGlobal().map.mapId || SkillModule::hasRoad(floor)) walk();
    else GameUtil::carryToMap(floor, walk);
}
