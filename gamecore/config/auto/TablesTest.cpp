/*
 * Checks the configuration tables in two ways. The first test reads the .tsv files themselves and
 * tries each typed cell, because errors in the text are no longer visible once a table is loaded.
 * The other tests use the loaded gameconfig tables and follow ids from one to another, such as
 * from quests to items or from gates to maps, and pin what some indexes answer. The file paths are
 * relative, so the first test must run from the folder that contains gamecore.
 */
#include <charconv>
#include <filesystem>
#include <fstream>
#include <set>

#include "gameconfig/activity.h"
#include "gameconfig/activityIcons2.h"
#include "gameconfig/activityShow.h"
#include "gameconfig/arena.h"
#include "gameconfig/bossScoreExchange.h"
#include "gameconfig/buffTypeEffect.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/crossEtc.h"
#include "gameconfig/crossFamilyBoss.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/everyRecharge.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/guideVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mSkillEffectVO2.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/mission.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/newcomerRoll.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/openServerPackageVO.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/trap.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

namespace {

// The ASSERT leaves this helper and not the test that called it, so later rows are still checked.
void isOnMap(int mapId, int x, int y, auto who) {
    const auto* map = mapClientVO[mapId];
    ASSERT_TRUE(map) << who << " stands on map " << mapId << ", which has no row";
    // The outermost tiles do not count as inside: with 50 cols, x may be 1 to 48. A map whose cols
    // is 0 has no size to compare with and accepts any place.
    const bool inside = x > 0 && y > 0 && x < map->cols - 1 && y < map->rows - 1;
    EXPECT_TRUE(inside || !map->cols) << who << " stands outside map " << mapId;
}

// Gives at least one part, even for empty text, so parts[0] can always be read. Empty parts are
// kept: "a::b" split by ':' gives "a", "" and "b", which keeps cells under their columns.
std::vector<std::string> split(const std::string& text, char by) {
    std::vector<std::string> parts(1);
    // emplace_back returns a reference and push_back nothing; the cast gives both branches the
    // same type, void.
    for (const char c : text) c == by ? void(parts.emplace_back()) : parts.back().push_back(c);
    return parts;
}

/// Tables first, then the files that add rows to them.
void eachFile(auto each) {
    const std::filesystem::path folder = "gamecore/config/auto";
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".tsv") files.push_back(entry.path().lexically_relative(folder));
    // false sorts before true, so files directly in the folder come before those in subfolders,
    // and paths decide within each half. The directory iterator itself promises no order.
    std::ranges::sort(files, {}, [](const auto& file) { return std::pair(file.has_parent_path(), file); });
    for (const auto& file : files) {
        std::ifstream in(folder / file);
        // The table is named by the subfolder if there is one, else by the file: gift.tsv and
        // gift/more.tsv both belong to "gift". The stream lives just for this call.
        each((file.has_parent_path() ? file.parent_path() : file.stem()).string(), file.string(), in);
    }
}

template <class T>
T checked(const std::string& cell, const std::string& where) {
    // Uses the Cells reader on a single cell. The value is returned even if the check fails, so
    // the caller can go on and report more.
    Cells cells(cell);
    T value{};
    cells.read(value);
    EXPECT_TRUE(cells.fits()) << where << " \"" << cell << "\"";
    return value;
}

// Reads the cell as the type written in the head of its column. A type that is not in the chain,
// or a column without one, passes unread.
void checkCell(const std::string& type, const std::string& cell, const std::string& where) {
    if (type == "int") checked<int32_t>(cell, where);
    else if (type == "long") checked<int64_t>(cell, where);
    else if (type == "num") checked<double>(cell, where);
    else if (type == "bool") checked<bool>(cell, where);
    else if (type == "ints") checked<std::vector<int32_t>>(cell, where);
    else if (type == "pairs") checked<std::vector<IdCount>>(cell, where);
    else if (type == "perClass") checked<PerClass>(cell, where);
    else if (type == "literal") checked<CellLiteral>(cell, where);
    else if (type == "time") checked<TimeOfDay>(cell, where);
    else if (type == "days") checked<ServerDays>(cell, where);
    else if (type == "rewards") {
        // Rewards are also followed to their items, since a well-formed id may still name nothing.
        for (const Reward& reward : checked<std::vector<Reward>>(cell, where)) {
            has(itemVO, reward.id, "item", where);
            EXPECT_GT(reward.count, 0) << where << " gives none of " << reward.id;
        }
    }
}

}  // namespace

// A word in a column of numbers would silently read as 0, a missing tab would move all cells after it.
TEST(Tables, EveryCellFitsItsColumn) {
    std::map<std::string, std::map<std::string, std::string>> owners;  // table → key → where it stands
    // Shared by all files of a table: a head that leaves out the type relies on the one stored
    // from an earlier file. That is why eachFile has to bring the tables first.
    std::map<std::string, std::map<std::string, std::string>> types;   // table → column → type
    eachFile([&](const std::string& table, const std::string& file, std::ifstream& in) {
        std::string line;
        std::getline(in, line);
        auto head = split(line, '\t');
        for (auto& cell : head) {
            // A head cell reads "name:type". It is cut down to the name, which is the key for the
            // type when the rows are read.
            const auto parts = split(cell, ':');
            cell = parts[0];
            if (parts.size() > 1) types[table][cell] = parts[1];
        }
        for (int number = 2; std::getline(in, line); ++number) {
            if (line.empty() || line[0] == '%') continue;
            const auto cells = split(line, '\t');
            const std::string where = file + ":" + std::to_string(number);
            EXPECT_EQ(cells.size(), head.size()) << where;
            // emplace keeps the first owner of a key, so the message can name both places. The
            // keys are gathered per table, so a row in an added file may not repeat one of the
            // main file.
            const auto [owner, isNew] = owners[table].emplace(cells[0], where);
            EXPECT_TRUE(isNew) << where << " repeats key " << cells[0] << " of " << owner->second;
            // A row of the wrong length has been reported above; the shorter length keeps the loop
            // within both lists.
            for (size_t i = 0; i < std::min(cells.size(), head.size()); ++i)
                checkCell(types[table][head[i]], cells[i], where + " " + head[i]);
        }
    });
}

TEST(Tables, MapsGatesAndWhoStandsThere) {
    for (const auto& map : mapClientVO.rows()) {
        has(mapServerVO, map.mapId, "rules of map", map.mapName);
        // The place of revival may lie on another map, so it is measured against that map's size
        // and not this one's.
        isOnMap(map.reLiveMapId, map.reLiveMapX, map.reLiveMapY, map.mapName);
        if (map.cols) isOnMap(map.mapId, map.liveMapX, map.liveMapY, map.mapName);
    }
    // With a rules row found for every client map, equal counts mean that there are no rules for a
    // map that clients lack.
    EXPECT_EQ(mapServerVO.rows().size(), mapClientVO.rows().size());
    // Both ends of a gate must be on their maps. The distance to gates on the far side is the
    // larger of the two axis differences: arriving at (12, 11) near a gate at (10, 10) gives 2 and
    // fails, (13, 10) gives 3 and passes.
    for (const auto& gate : mapTransferVO.rows()) {
        isOnMap(gate.mapId, gate.mapX, gate.mapY, gate.id);
        isOnMap(gate.parChildMapId, gate.tar_tx, gate.tar_ty, gate.id);
        // whoever arrives must not stand in the gate that leads back
        for (const auto* other : mapTransferVO2[gate.parChildMapId])
            EXPECT_GE(std::max(std::abs(other->mapX - gate.tar_tx), std::abs(other->mapY - gate.tar_ty)), 3)
                << "gate " << gate.id;
    }
    std::set<std::tuple<int, int, int>> taken;
    for (const auto& at : elementpos.rows()) {
        isOnMap(at.mapid, at.tx, at.ty, at.sort);
        EXPECT_TRUE(taken.emplace(at.mapid, at.tx, at.ty).second) << "two on one tile: " << at.sort;
        // The type decides which table the id belongs to: 5 is a monster, all others are npcs.
        if (at.type == 5) has(monsterVO, at.id, "monster", at.sort);
        else has(npcBaseVo, at.id, "npc", at.sort);
    }
    // An npc's place is kept twice, in its own row and in elementpos under type 4. Whoever moves
    // one must change both.
    for (const auto& npc : npcBaseVo.rows()) {
        const auto* at = elementpos3(4, npc.mapid, npc.id);
        ASSERT_TRUE(at) << npc.name << " has no place";
        EXPECT_TRUE(at->tx == npc.xpos && at->ty == npc.ypos) << npc.name;
    }
    // mapID is a map only where TypeID is 1; in other rows the column holds an npc.
    for (const auto& to : newcomerRoll.rows()) {
        if (to.TypeID == 1) has(mapClientVO, to.mapID, "map", to.mapName);
        else has(npcBaseVo, to.mapID, "npc", to.mapName);
    }
}

TEST(Tables, Monsters) {
    for (const auto& m : monsterVO.rows()) {
        const auto* rules = mapServerVO[m.findMapName];
        // A monster passes if it names no map, if elementpos places it there, or if the map's
        // rules mark it as a copy, where no fixed place is asked for.
        EXPECT_TRUE(!m.findMapName || elementpos3(5, m.findMapName, m.typeid_) || (rules && rules->is_copy > 0))
            << m.displayName << " is nowhere";
        for (const int item : {m.item1, m.item2, m.item3, m.item4, m.item5, m.item6, m.item7, m.item8})
            has(itemVO, item, "item", m.displayName);
        for (const int item : m.DropShowId) has(itemVO, item, "item", m.displayName);
    }
}

TEST(Tables, SkillsAndBuffs) {
    for (const auto& skill : skillVO.rows()) {
        has(itemVO, skill.learn_item, "item", skill.name);
        has(itemVO, skill.upgrate_item, "item", skill.name);
        for (const auto& buff : skill.target_buffid.list) has(buffVO, int(buff.integer()), "buff", skill.name);
    }
    for (const auto& effect : mSkillEffectVO2.rows()) has(skillVO, effect.skillid, "skill", effect.id);
    for (const auto& effect : buffTypeEffect.rows()) has(buffVO, effect.buff_id, "buff", effect.name);
    // trap_buffs is text, and stoi throws unless it begins with a number, so each trap needs a
    // buff.
    for (const auto& trapped : trap.rows())
        has(buffVO, std::stoi(std::string(trapped.trap_buffs)), "buff", trapped.trap_name);
    for (const auto& grade : flyRaiseVO.rows())
        for (const int buff : {grade.buff_id1, grade.buff_id2, grade.buff_id3}) has(buffVO, buff, "buff", grade.name);
}

TEST(Tables, Quests) {
    for (const auto& quest : mission.rows()) {
        has(npcBaseVo, quest.targetNpcId, "npc", quest.displayName);
        has(npcBaseVo, quest.completeNpcId, "npc", quest.displayName);
        has(mission, quest.currenttaskid, "quest", quest.displayName);
        // taskTarget is a monster for model 2; for other models it is not looked up.
        if (quest.model == 2) has(monsterVO, quest.taskTarget, "monster", quest.displayName);
        // The position in the array is the class: reward4 comes first, as class 0, because it goes
        // to everyone, and reward1 to reward3 follow as classes 1 to 3.
        const CellLiteral* rewards[] = {&quest.reward4, &quest.reward1, &quest.reward2, &quest.reward3};
        for (int category = 0; category <= 3; ++category)
            for (const auto& item : rewards[category]->list) {
                const int id = int(item[0].integer());
                has(itemVO, id, "item", quest.displayName);
                // has looks after a missing item; here it counts as unrestricted so that no null
                // is followed. An item for class 2 passes in reward2, but not in reward4, which
                // all classes receive.
                const int wearer = itemVO[id] ? itemVO[id]->category_limit : 0;
                EXPECT_TRUE(!wearer || wearer == category)
                    << quest.displayName << " pays class " << category << " with " << id;
            }
    }
}

TEST(Tables, ButtonsOfTheMainScreen) {
    for (const auto& icon : activityIcons2Table.rows())
        for (const auto key : icon.down_icon)
            EXPECT_TRUE(key.empty() || activityIcons2[key]) << icon.key << " leads to " << key;
}

TEST(Tables, GuideLeadsToPeopleWhoExist) {
    for (const auto& entry : guideVO.rows()) {
        // The number follows the four characters of "npc|", and atoi stops at the first character
        // that is no digit: "npc|1203|5" gives 1203. Commands without the mark are passed over.
        const size_t at = entry.command.find("npc|");
        if (at != std::string_view::npos)
            has(npcBaseVo, std::atoi(std::string(entry.command.substr(at + 4)).c_str()), "npc", entry.title);
    }
}

TEST(Tables, IndexesKeepWhatTheirTablesWouldHide) {
    EXPECT_EQ(arena[1]->rankStart, 501) << "of several bands the last one answers";
    EXPECT_EQ(arena.size(), 4u);
    // 44 rows share 4 keys, so a lookup by key reaches few of them; whoever needs every band has
    // to go through rows().
    EXPECT_EQ(arena.rows().size(), 44u);
    // Row 3 is found by its id, yet the group of its own actType leaves it out.
    EXPECT_EQ(activityById[3], activity[3]);
    EXPECT_TRUE(
        std::ranges::none_of(activitytable2[activity[3]->actType], [](const auto* row) { return row->id == 3; }));
    EXPECT_EQ(allEveryDayFBVO[630003], everyDayFBVO[630003]);
    EXPECT_EQ(everyRecharge_info(8, 12800)->id, 104);
    EXPECT_EQ(mount222[1], mount2[1240001]);
    EXPECT_EQ(crossFamilyBoss[0]->server_num, 4);
    EXPECT_EQ(activityShow["practice"].front()->uuid, 1);
    EXPECT_TRUE(activityShow["elsewhere"].empty());
    // Sizes cannot be negative, so a sum of 0 means that all three indexes are empty.
    EXPECT_EQ(bossScoreExchange2.size() + crossEtcTime.size() + crossEtcType.size(), 0u);

    // Joins the names in the order of the index, so a changed order fails like a changed name.
    // Each name adds a space, hence the one at the end of the expected text.
    std::string tabs;
    for (const auto* tab : openServerPackageVO2) tabs += std::string(tab->labelName) + ' ';
    EXPECT_EQ(tabs, "圣诞时装 一转衣服 一转武器 英雄速成 新手装备 ");
}
