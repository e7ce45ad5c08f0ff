/*
 * Makes the list of places for one board out of the config tables, and tells what a place asks for
 * and when its board is open. Daily dungeons come one to a table row; bosses are gathered by the
 * map they live on. The list is replaced as a whole on each update, while the other methods are
 * static and work on the place or map handed to them.
 */
#include "gamecore/modules/npcActivity/NpcActivityModel.h"

#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/everyDayFBInfo.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/role/RoleModel.h"

using namespace gameconfig;

// References, iterators and indexes into the former list do not outlive this call; whoever keeps a
// place across it needs a copy.
void NpcActivityModel::updateNpcActivityData(Kind kind) {
    activity_type = kind;
    activity_data = kind == RCFB ? dailyDungeons() : bosses(kind);
}

// Dungeons above his level are left out, whereas bosses() lists lands he is still too young for.
// The table's order is kept, and the view counts on the hardest standing last.
std::vector<NpcActivity> NpcActivityModel::dailyDungeons() {
    std::vector<NpcActivity> places;
    for (const auto* row : everyDayFBVO2) {
        const auto* rules = mapServerVO[row->mapId];
        const auto* info = everyDayFBInfo[row->mapId];
        if (rules && info && rules->enter_level <= myRole().attr.level)
            places.push_back({.mapId = row->mapId,
                              .monster = row->monster1,
                              .desc = std::string(info->desc),
                              .rewards = info->rewardsId,
                              .daily = row});
    }
    return places;
}

/// Where a boss is told of: those of the open lands, of the hunting grounds, and of the grounds for the reborn.
static int boardOf(const bossInfoRow& boss, const mapServerVORow& land) {
    constexpr int kInTheField = 1;
    if (boss.TypeID == kInTheField) return NpcActivityModel::SBBOSS;
    // Kinds start at 1, so 0 matches no board and the boss is passed over.
    if (!dabaoFbVO2[land.map_id] || BossFBModel::isMonthBoss(boss.bossId)) return 0;
    return land.enter_reincarnation > 0 ? NpcActivityModel::AZBOSS : NpcActivityModel::DBDT;
}

std::vector<NpcActivity> NpcActivityModel::bosses(Kind kind) {
    std::vector<NpcActivity> places;
    for (const auto& boss : bossInfo.rows()) {
        const auto* monster = monsterVO[boss.bossId];
        const auto* land = monster ? mapServerVO[monster->findMapName] : nullptr;
        if (!land || boardOf(boss, *land) != kind) continue;
        auto place =
            std::find_if(places.begin(), places.end(), [&](const auto& known) { return known.mapId == land->map_id; });
        // insert returns the new element, so place stays good even if the vector has moved. A
        // second boss on the same map finds this entry and adds his name and rewards to it.
        if (place == places.end())
            place = places.insert(place, {.mapId = land->map_id, .bosslevel = land->enter_level});
        place->monster = boss.bossId;  // the greatest stands last
        place->desc += (place->desc.empty() ? "" : "、") + std::string(monster->displayName);
        for (const int item : boss.rewardsId)
            if (std::find(place->rewards.begin(), place->rewards.end(), item) == place->rewards.end())
                place->rewards.push_back(item);
    }
    // Done after the loop, when the names are complete: bosses A and B on one map read
    // "讨伐A、B，夺取它们守护的宝物。".
    for (NpcActivity& place : places) place.desc = "讨伐" + place.desc + "，夺取它们守护的宝物。";
    // Stable, so lands that ask for the same level stay in the table's order.
    std::stable_sort(places.begin(), places.end(),
                     [](const auto& a, const auto& b) { return a.bosslevel < b.bosslevel; });
    return places;
}

int NpcActivityModel::levelOf(const NpcActivity& place) {
    const auto* map = place.daily ? mapClientVO[place.mapId] : nullptr;
    return map ? map->turnMapAble : place.bosslevel;
}
// True means that he is too young. Without a format nothing appears on screen, which lets callers
// use it as a plain test; only the first "%d" is filled in.
bool NpcActivityModel::notStartEnoughLevel(const NpcActivity& place, const std::string& format) {
    const int level = levelOf(place);
    if (myRole().attr.level >= level) return false;
    std::string text = format;
    if (const size_t at = text.find("%d"); at != text.npos) text.replace(at, 2, std::to_string(level));
    if (!text.empty()) NotifyOnScreen::add(text);
    return true;
}

std::string NpcActivityModel::getJingJieLevelName(int mapId) {
    const auto* rules = mapServerVO[mapId];
    const auto* grade = flyRaiseVO[rules ? rules->enter_reincarnation : 0];
    return grade ? std::string(grade->name) : "";
}

// The first townsman with this function and a time text decides. If none is found, the board
// counts as open all day.
NpcActivityModel::Times NpcActivityModel::timesOf(Kind kind) {
    const std::string function = "NpcActivity_" + std::to_string(kind);
    for (const auto& npc : npcBaseVo.rows()) {
        if (npc.npcNAIdStr != function) continue;
        const std::string text = GameUtil::getAcitityTimeByNpcType(npc.id, 4);
        if (!text.empty()) return {text, ActivityState::getInstance().isActivityIsOpen(npc.id)};
    }
    return {"全天", true};
}
