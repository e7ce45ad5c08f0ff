#include "gamecore/modules/mission/MissionTarget.h"

#include <algorithm>
#include <iterator>

#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Lookups.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/modules/mission/MissionVO.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"

using namespace MissionConstant;

namespace {

std::string font(std::string_view colour, std::string_view text) {
    return "<font color='" + std::string(colour) + "'>" + std::string(text) + "</font>";
}
/// "Slay WOLF 3/10": the verb, what it is about, how far one is.
std::string target(std::string_view verb, std::string_view what, std::string_view progress = {}) {
    return font("#eadfd3", verb) + " " + font("#23e342", what) + font("#eadfd3", " " + std::string(progress));
}
std::string count(const p_mission_listener& l) {
    return std::to_string(l.current_num) + "/" + std::to_string(l.need_num);
}
std::string colouredCount(const p_mission_listener& l) {
    return font(l.current_num < l.need_num ? "#FF0000" : "#00EC00", std::to_string(l.current_num)) + "/" +
           font("#00EC00", std::to_string(l.need_num));
}

missionVO::Link toNpc(int npcId) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    return npc ? missionVO::Link{.type = FOLLOW_LINK_TYPE_NPC, .mapId = npc->mapid, .id = npcId} : missionVO::Link{};
}
missionVO::Link toMonster(int typeId, FollowLink type = FOLLOW_LINK_TYPE_MONSTER) {
    const auto* monster = gameconfig::monsterVO[typeId];
    return monster ? missionVO::Link{.type = type, .mapId = monster->findMapName, .id = typeId} : missionVO::Link{};
}

std::string talk(missionVO& m, std::string_view progress = {}) {
    const bool done = m.current_status == STATUS_FINISH;
    const int npc = m.current_status <= STATUS_ACCEPT ? m.config->targetNpcId : m.config->completeNpcId;
    m.follow_link_param = toNpc(npc);
    if (m.current_status == STATUS_CANNOT_ACCEPT || !m.follow_link_param.type) return {};
    return target(done ? "回复" : "寻找", GameUtil::getNpcName(npc), progress);
}

std::string kill(missionVO& m, const p_mission_listener& l) {
    if (m.config->type == MISSION_TYPE_STAR && m.config->mapID) {
        m.follow_link_param = {.type = FollOW_LINK_TYPE_RANDOM_MONSTER,
                               .mapId = m.config->mapID,
                               .at = GameUtil::getRandomPtByMapID(m.config->mapID)};
        return target("击杀", GameUtil::getMapName(m.config->mapID) + "怪物", count(l));
    }
    const int monster = m.config->model == MODEL_5 ? m.getOneId() : l.value;
    m.follow_link_param = toMonster(monster);
    return target("击杀", GameUtil::getMonsterName(monster), count(l));
}

std::string collect(missionVO& m, const p_mission_listener& l) {
    const int point = m.getOneId();
    m.follow_link_param = toMonster(point, FOLLOW_LINK_TYPE_COLLECT);
    return m.follow_link_param.type ? target("采集", GameUtil::getMonsterName(point), count(l))
                                    : target("获取", GameUtil::getItemName(l.value), count(l));
}

/// Things to do in a window, or at somebody's.
struct Duty {
    Model model;
    std::string_view verb, what;  // % is how often, or how far
    std::string_view panel;
};
constexpr Duty kDuties[] = {
    {MODEL_8, "强化", "总星级到%级", "OPEN_CLOSE_FORGE_VIEW"},  {MODEL_9, "坐骑", "升级到%级", "OPEN_CLOSE_ROLE_VIEW"},
    {MODEL_18, "加入", "一个行会", "OPEN_CLOSE_FAMILY_VIEW"},   {MODEL_60, "回收", "%次装备", ""},
    {MODEL_61, "升华", "总等级到%级", "OPEN_CLOSE_FORGE_VIEW"}, {MODEL_62, "完成", "%次押送囚犯", ""},
    {MODEL_63, "熔炼", "%次装备", "OPEN_CLOSE_FORGE_VIEW"}};

std::string duty(missionVO& m, const p_mission_listener& l) {
    const auto* d =
        std::find_if(std::begin(kDuties), std::end(kDuties), [&](auto& o) { return o.model == m.config->model; });
    if (d == std::end(kDuties)) return {};
    if (d->panel.empty())
        m.follow_link_param = toNpc(d->model == MODEL_62 ? m.config->taskTarget : m.config->targetNpcId);
    else m.follow_link_param = {.type = FOLLOW_LINK_TYPE_OPEN_PANEL, .panel = d->panel};
    std::string what(d->what);
    if (const size_t at = what.find('%'); at != what.npos) what.replace(at, 1, std::to_string(l.need_num));
    return target(d->verb, what, count(l));
}

std::string underWay(missionVO& m) {
    if (m.config->model == MODEL_1) return talk(m);
    if (m.listener_list.empty()) return {};
    const p_mission_listener& l = m.listener_list.back();
    switch (m.config->model) {
        case MODEL_2:
        case MODEL_5:
            return kill(m, l);
        case MODEL_3:
            m.follow_link_param = toNpc(m.config->targetNpcId);
            return target("进入", GameUtil::getMapName(m.config->taskTarget));
        case MODEL_4:
            return collect(m, l);
        case MODEL_7:
            return "当前 " + colouredCount(l);
        default:
            return duty(m, l);
    }
}

std::string_view kind(int type) {
    switch (type) {
        case MISSION_TYPE_MAIN:
            return "[主]";
        case MISSION_TYPE_BRANCH:
            return "[支]";
        case MISSION_TYPE_FB:
            return "[副本]";
        case MISSION_TYPE_DAILY:
        case MISSION_TYPE_STAR:
            return "[经验]";
        case MISSION_TYPE_DIALOG:
        case MISSION_TYPE_SPECIAL:
            return "[剧情]";
        default:
            return "";
    }
}

std::string title(const missionVO& m, std::string text) {
    const bool waits = m.current_status == STATUS_CANNOT_ACCEPT, main = m.config->type == MISSION_TYPE_MAIN;
    const std::string level = std::to_string(m.accept_level);
    std::string head(kind(m.config->type));
    head += waits && main ? "等级提升至" + level + "级" : std::string(m.config->displayName);
    head = font(m.current_status == STATUS_FINISH ? "#23e342" : "#eacf37", head);
    if (m.isOpenDayLimit()) text = font("#d71313", "（" + m.getOpenDayLimitTips() + "）");
    else if (waits && main) return head;
    else if (waits && myRole().attr.level < m.accept_level) head += font("#d71313", "（" + level + "级）");
    return head + "<br/>" + text;
}

}  // namespace

void makeMissionVO(missionVO& m) {
    const bool star = m.config->type == MISSION_TYPE_STAR && m.current_status != STATUS_CANNOT_ACCEPT;
    std::string text;
    if (m.current_status == STATUS_INDO) text = underWay(m);
    else text = talk(m, star ? std::to_string(m.succ_times) + "/" + std::to_string(m.max_times) : "");
    m.followTitle = title(m, std::move(text));
}

bool missionVO::isOpenDayLimit() const {
    return !GameGlobal().isMerge.value_or(false) && GameUtil::getFewDaysAfterOpenSever() < config->opendayLimit;
}
std::string missionVO::getOpenDayLimitTips() const {
    return "开服第" + std::to_string(config->opendayLimit) + "天才可领取";
}
int missionVO::getOneId() const {
    const CellLiteral& ids = config->kill_collect;
    return int(ids.list.empty() ? ids.integer() : ids[0].integer());
}
