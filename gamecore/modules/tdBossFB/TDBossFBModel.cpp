/*
 * Works out from the client's own monster cache which of the altar's ten places are still free.
 * getGuards gathers the tiles of the living guards, getArachersPos strikes out one place for each
 * of them, and nearest does the measuring, here and for the views. No list is kept between calls.
 */
#include "gamecore/modules/tdBossFB/TDBossFBModel.h"

#include <algorithm>

#include "gameconfig/monsterWave.h"
#include "gameconfig/tdFb.h"
#include "gamecore/scene/ElementsManager.h"

void TDBossFBModel::changeData(int64_t gotExp) {
    // Keeps the other fields, such as wave_num; before the first answer a fresh record for this
    // map is filled instead.
    m_td_info_toc now = info.value_or(m_td_info_toc{.map_id = kMap});
    now.got_exp = gotExp;
    setModel(&TDBossFBModel::info, std::optional(now), true);
}

const tdFbRow& TDBossFBModel::rule() { return *gameconfig::tdFb[kMap]; }

/// Each rebirth has waves of its own, all have as many.
int TDBossFBModel::getMaxWaveNum(int mapId) {
    int most = 0;
    for (const auto& row : gameconfig::monsterWave.rows())
        if (row.mapid == mapId) most = std::max<int>(most, row.wave_num);
    return most;
}

std::vector<Tile> TDBossFBModel::getGuards() {
    std::vector<Tile> guards;
    for (const auto& [id, monster] : ElementsManager::getAllMonsterCache())
        if (const int type = monster->mdata.typeid_;
            !monster->isDead && (type == rule().help_npc1 || type == rule().help_npc2))
            guards.push_back(monster->gridPosition());
    return guards;
}

std::vector<Tile>::const_iterator TDBossFBModel::nearest(const std::vector<Tile>& places, Tile to) {
    // Compared with squared distances, so a place more than 100 tiles away is not found.
    int best = 10000;
    auto found = places.end();
    for (auto it = places.begin(); it != places.end(); ++it) {
        const int dx = it->x - to.x, dy = it->y - to.y, far = dx * dx + dy * dy;
        if (far <= best) best = far, found = it;
    }
    return found;
}

std::vector<Tile> TDBossFBModel::getArachersPos(const std::vector<Tile>& guards) {
    std::vector<Tile> free{{12, 16}, {17, 16}, {20, 16}, {24, 17}, {26, 20},
                           {26, 24}, {23, 28}, {20, 29}, {17, 28}, {12, 29}};
    // Two guards beside one place take two: the second gets the nearest of what is left. An
    // eleventh finds the list empty and takes nothing.
    for (const Tile guard : guards)
        if (const auto taken = nearest(free, guard); taken != free.end()) free.erase(taken);
    return free;
}
