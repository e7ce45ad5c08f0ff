/*
 * Holds what the server last said of the companions and tells listeners of each change. The
 * setters write first and notify afterwards; the queries combine this state with the config
 * tables.
 */
#include "gamecore/modules/godOfWar/GodOfWarModel.h"

#include <algorithm>

#include "gameconfig/zhanshen.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/GameGlobal.h"

void GodOfWarModel::setGodOfWarInfo(const m_zhanshen_info_toc& m) {
    // The server's elapsed seconds become a starting time, so the countdown stays right without
    // new messages; -1 means nothing is recovering.
    info = {.list = {m.list.begin(), m.list.end()},
            .zhanshen_id = m.zhanshen_id,
            .state = m.state,
            .use_num = m.use_num,
            .recoversSince = m.timesec < 0 ? -1 : GameGlobal().serverTime - m.timesec};
    modelChanged(&GodOfWarModel::info);
}
void GodOfWarModel::join(int id) {
    info.list.insert(id);
    modelChanged(&GodOfWarModel::info);
}
void GodOfWarModel::setCalled(int id) {
    info.zhanshen_id = id;
    modelChanged(&GodOfWarModel::info);
}
void GodOfWarModel::setState(State state) {
    info.state = state;
    modelChanged(&GodOfWarModel::info);
}
void GodOfWarModel::leave() {
    life = {};
    info.zhanshen_id = 0;
    setState(KE_ZHAO_HUAN);
}
void GodOfWarModel::die() {
    life = {};
    // While merged, her id and state stay until leave() ends the merging.
    if (info.state != YI_HE_TI) setCalled(0);
    godOfWarDead();
}

bool GodOfWarModel::canMerge() const {
    const auto* row = gameconfig::zhanshen_shuxing[info.zhanshen_id];
    return info.state == KE_HE_TI && row && row->fuse;
}
int GodOfWarModel::getMostSummons() const {
    // With no companion yet, the first one's limit applies.
    const auto* row = gameconfig::zhanshen_shuxing[std::max(1, getMaxActivitedGodOfWarId())];
    return row ? row->frequency_max : 0;
}
int GodOfWarModel::getSecondsToNext() const {
    const auto* rules = gameconfig::zhanshen[1];
    if (info.recoversSince < 0 || info.use_num >= getMostSummons() || !rules || rules->recovery_time <= 0) return 0;
    // With a recovery time of 600 and 1500 seconds gone, 600 - 300 leaves 300.
    return rules->recovery_time - int((GameGlobal().serverTime - info.recoversSince) % rules->recovery_time);
}
int GodOfWarModel::openLevel() {
    const auto* rules = gameconfig::zhanshen[1];
    return rules ? rules->open_lv : 0;
}
