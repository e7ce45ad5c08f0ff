/*
 * Gathers monster positions from many tables into one flat list of map, monster, column and row.
 * Each table has its own layout, so each gets its own loop; add() and stands() turn the two
 * commonest cell forms into places. The list is built anew at each call and nothing removes
 * duplicates, so a caller that asks often should keep the result.
 */
#include "gamecore/config/Places.h"

#include "gameconfig/catch_monster.h"
#include "gameconfig/cross_familylol.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/cross_magic.h"
#include "gameconfig/csfamilyboss.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/godswar.h"
#include "gameconfig/hallOfFameVO.h"
#include "gameconfig/invade.h"
#include "gameconfig/jjBoss.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/monsterWave.h"
#include "gameconfig/rune_tower.h"
#include "gameconfig/shendian.h"
#include "gameconfig/siege.h"
#include "gameconfig/treasure_map_boss.h"
#include "gameconfig/treasure_map_kv.h"
#include "gameconfig/worldBoss.h"
#include "gameconfig/xinghunFB_monster.h"

std::vector<Place> instancePlaces() {
    using namespace gameconfig;
    std::vector<Place> all;
    /// Monster, column and row, one after another.
    const auto add = [&](int map, const std::vector<int32_t>& cells) {
        // Numbers left over after the last full three are ignored: 7 numbers give 2 places.
        for (size_t i = 0; i + 2 < cells.size(); i += 3) all.push_back({map, cells[i], cells[i + 1], cells[i + 2]});
    };
    // The three categories have a monster each, but share one spot.
    for (const auto& stage : hallOfFameVO.rows())
        for (const int category : {1, 2, 3}) all.push_back({stage.mapid, stage.mid[category], stage.tx, stage.ty});
    for (const auto& section : shendian.rows())
        for (const auto* monster : {&section.monster1, &section.monster2, &section.monster3})
            add(section.map, *monster);
    for (const auto& floor : rune_tower.rows()) add(floor.mapid, floor.monster);
    for (const auto& wave : monsterWave.rows()) add(wave.mapid, wave.monsters);
    for (const auto& boss : worldBoss.rows()) add(boss.map_id, boss.monsters);
    for (const auto& day : jjBoss.rows())
        for (const auto* bosses : {&day.chshBossId, &day.zhhBossId}) add(890001, *bosses);
    // All bosses of a plan get the same position.
    for (const auto& plan : invade.rows())
        for (const int boss : plan.boss_id) add(plan.map_id, {boss, plan.position[0], plan.position[1]});
    for (const auto& stage : xinghunFB_monsterTable.rows()) add(stage.map, {stage.monster, stage.pos[0], stage.pos[1]});
    for (const auto& dungeon : everyDayFBVO.rows())
        if (dungeon.monster1) all.push_back({dungeon.mapId, dungeon.monster1, dungeon.monster_tx, dungeon.monster_ty});
    for (const auto& hunt : catch_monster.rows())
        all.push_back({hunt.level_map, hunt.boss_id, hunt.level_x, hunt.level_y});
    // Every treasure row is paired with every draw row, as any of the bosses may appear at any of
    // the spots: 2 treasures and 3 draws of 2 bosses give 12 places. boss_born holds map, column
    // and row.
    for (const auto& treasure : treasure_map_kv.rows())
        for (const auto& draw : treasure_map_boss.rows())
            for (const int boss : draw.boss_id)
                add(treasure.boss_born[0], {boss, treasure.boss_born[1], treasure.boss_born[2]});
    // The monster's id is made from the map's: map 1200 would give 120003.
    for (const auto& stage : godswar.rows()) all.push_back({stage.mapId, stage.mapId * 100 + 3, 24, 20});
    for (const auto& war : siege.rows()) all.push_back({war.peripheryMap, war.attackNpc, 30, 24});  // its lord's statue
    // contests of all servers
    const auto stands = [&](int map, int monster, const std::vector<IdCount>& at) {
        // IdCount serves as a pair of coordinates here: "12,30" is column 12, row 30. Only the
        // first entry is used, so the list must have one.
        all.push_back({map, monster, at.front().id, int(at.front().count)});
    };
    for (const auto& hunt : cross_magic.rows()) stands(300008, hunt.boss_list.front(), hunt.born_pos);
    for (const auto& war : cross_familylol.rows()) {
        stands(war.mapid, war.bossid, war.boss_point);
        // The camp rows name no map, so each camp's base, door and tower are entered for the map
        // of every war.
        for (const auto& camp : cross_familylol_camp.rows()) {
            stands(war.mapid, camp.base_id, camp.base_point);
            stands(war.mapid, camp.door_id, camp.door_point);
            stands(war.mapid, camp.tower_id, camp.tower_point);
        }
    }
    // These rows give only the monster; map and position come from its own row in monsterVO, and a
    // lord without one is left out.
    for (const auto& lord : csfamilyboss.rows())
        if (const auto* row = monsterVO[lord.monsterid])
            all.push_back({row->findMapName, lord.monsterid, row->findXPos, row->findYPos});
    return all;
}
