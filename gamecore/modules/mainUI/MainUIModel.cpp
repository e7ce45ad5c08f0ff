/*
 * Both observed fields are replaced whole: a new set or map is built and handed to setModel, and
 * icon changes are also announced by an event. The world level is kept in its own field as well,
 * because a fresh buff list would otherwise wipe it from the buffs.
 */
#include "gamecore/modules/mainUI/MainUIModel.h"

#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"

void MainUIModel::onSaveIconList(const std::vector<int>& all) {
    setModel(&MainUIModel::icon_list, std::set<int>(all.begin(), all.end()));
    Dispatcher::dispatchEvent(EventType::UPDATE_ICON_LIST);
}

void MainUIModel::onIconListSwitch(const std::vector<p_icon_switch>& list) {
    auto now = icon_list;
    // Applied in order, so the last switch for an id wins: on, then off, leaves it off.
    for (const p_icon_switch& s : list) {
        if (s.op_type == 1) now.insert(s.icon_id);
        else now.erase(s.icon_id);
    }
    setModel(&MainUIModel::icon_list, std::move(now));
    Dispatcher::dispatchEvent(EventType::UPDATE_ICON_LIST);
}

void MainUIModel::updateActorBuffs(const std::vector<p_buff>& buffs) {
    std::map<int, p_buff> now;
    for (const p_buff& buff : buffs) now[buff.buff_id] = buff;
    if (worldLevel.is_actived) now[kWorldLevel] = {.buff_id = kWorldLevel};
    setModel(&MainUIModel::p_actor_buffs, std::move(now));
}

void MainUIModel::setWorldLevel(const m_role2_world_lv_info_toc& info) {
    worldLevel = info;
    auto now = p_actor_buffs;
    if (info.is_actived) now[kWorldLevel] = {.buff_id = kWorldLevel};
    else now.erase(kWorldLevel);
    setModel(&MainUIModel::p_actor_buffs, std::move(now));
}

bool MainUIModel::isInPKModeMap() {
    // A map without a row counts as one where the mode is not his to choose.
    const auto* rules = gameconfig::mapServerVO[GameGlobal().map.mapId];
    return rules && rules->force_pk_mode == -1;
}
