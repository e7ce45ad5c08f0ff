/*
 * Turns a quest record and its config row into the tracker's two lines of text and the link behind
 * a tap. makeMissionVO clears the link, then lets talk or underWay choose it and word the second
 * line, and title puts the name above. underWay passes on by the model of the quest: to kill,
 * collect, realm or, for what the table kDuties describes, to duty. These helpers return the text
 * and write follow_link_param into the record as they go. The result is stored, so it has to be
 * made again when the record changes; row and getLink add what may change without that, such as
 * the player's level or an escort. The config pointer must be set before anything here runs.
 */
#include "gamecore/modules/mission/MissionTarget.h"

#include <algorithm>
#include <iterator>

#include "gameconfig/everyDayFBInfo.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/guaji.h"
#include "gameconfig/loadPosition.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shendian.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionVO.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/Theme.h"

using namespace MissionConstant;

namespace {

constexpr int kRealmQuest = 10000180;  // the only one that leads to its window; the others have their tips

using TrackerRows::font;
std::string count(const p_mission_listener& l) {
    return std::to_string(l.current_num) + "/" + std::to_string(l.need_num);
}
// The number reached is red while it falls short and green from then on: with 10 needed, 9 is red
// and 10 is green. The number needed is green in both cases.
std::string colouredCount(int64_t now, int64_t need) {
    return font(now < need ? "#FF0000" : "#00EC00", std::to_string(now)) + "/" + font("#00EC00", std::to_string(need));
}

// --- places ---

std::string talk(missionVO& m, std::string_view progress = {}) {
    const bool done = m.isFinished();
    // Relies on the numeric order of the statuses: up to STATUS_ACCEPT the quest is fetched from
    // targetNpcId, beyond it the player goes to completeNpcId.
    const int npc = m.current_status <= STATUS_ACCEPT ? m.config->targetNpcId : m.config->completeNpcId;
    if (m.isOnTheSpot()) {
        // Nobody has to be walked to, so the tap opens the dialog itself. The action copies the
        // two ids and not the record, which may have been replaced by the time of the tap.
        m.follow_link_param = TrackerLink::doing([npc, id = m.id] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, npc, id});
        });
        return TrackerRows::target("点击", done ? "领取奖励" : "查看来信", progress);
    }
    m.follow_link_param = TrackerLink::toNpc(npc);
    // A quest that cannot be accepted yet keeps its link and merely gets no second line. The line
    // is also left out when no way to the NPC was found.
    if (m.current_status == STATUS_CANNOT_ACCEPT || !m.follow_link_param.type) return {};
    return TrackerRows::target(done ? "回复" : "寻找", GameUtil::getNpcName(npc), progress);
}

/// Nobody of the town leads to them: they wait in a window.
bool isPersonalBoss(int monster) {
    return std::ranges::any_of(gameconfig::personalFBVO, [=](auto* row) { return row->monster1 == monster; });
}

/// Who lets one in to him; who has sent the player may know only of the place.
int keeperOf(int monster) {
    constexpr int kTemples = 10000232, kTrial = 10000243, kOfTrial = 6;
    const auto* foe = gameconfig::monsterVO[monster];
    // A monster without a row counts as map 0, so the lookups below still have a key to work with.
    const int map = foe ? foe->findMapName : 0;
    if (const auto* place = gameconfig::everyDayFBInfo[map]) return place->npcId;
    const auto* dungeon = gameconfig::everyDayFBVO[map];
    // The order decides: a row in everyDayFBInfo wins, then the temples, then a dungeon of the
    // trial's type. 0 means that no keeper is known, and kill then falls back on the quest's own
    // targetNpcId.
    return gameconfig::shendian[map] ? kTemples : dungeon && dungeon->copyType == kOfTrial ? kTrial : 0;
}

// The link is sought from the nearest way to the farthest: straight to the monster, else the
// window of the personal bosses, else the keeper of its map, else the NPC of the quest. The text
// names the monster whichever of them is taken.
std::string kill(missionVO& m, const p_mission_listener& l) {
    // With a map given, any monster there will do. The point is drawn when the record is made, so
    // further taps lead to the same place until it is made again.
    if (m.config->type == MISSION_TYPE_STAR && m.config->mapID) {
        m.follow_link_param = {.type = FollOW_LINK_TYPE_RANDOM_MONSTER,
                               .mapId = m.config->mapID,
                               .at = GameUtil::getRandomPtByMapID(m.config->mapID)};
        return TrackerRows::target("击杀", GameUtil::getMapName(m.config->mapID) + "怪物", count(l));
    }
    // For MODEL_5 the monster stands in the config, for the others in the listener's value.
    const int monster = m.config->model == MODEL_5 ? m.getOneId() : l.value;
    m.follow_link_param = TrackerLink::toMonster(monster);
    const int keeper = keeperOf(monster);
    if (!m.follow_link_param.type)
        m.follow_link_param = isPersonalBoss(monster) ? TrackerLink::opening("open|247|1")
                                                      : TrackerLink::toNpc(keeper ? keeper : m.config->targetNpcId);
    return TrackerRows::target("击杀", GameUtil::getMonsterName(monster), count(l));
}

// Three cases: the point can be reached, so the link leads there; it has a monsterVO row but no
// way to it, so the NPC of the quest is the way in; or it is not known at all, and then the line
// names the item to obtain and the link stays without a type.
std::string collect(missionVO& m, const p_mission_listener& l) {
    const int point = m.getOneId();
    m.follow_link_param = TrackerLink::toMonster(point);
    if (!m.follow_link_param.type && gameconfig::monsterVO[point]) {  // in an instance
        m.follow_link_param = TrackerLink::toNpc(m.config->targetNpcId);
        return TrackerRows::target("采集", GameUtil::getMonsterName(point), count(l));
    }
    if (!m.follow_link_param.type) return TrackerRows::target("获取", GameUtil::getItemName(l.value), count(l));
    // toMonster has found the place; changing the type alone keeps the rest of the link and makes
    // it one for gathering.
    m.follow_link_param.type = FOLLOW_LINK_TYPE_COLLECT;
    return TrackerRows::target("采集", GameUtil::getMonsterName(point), count(l));
}

// --- things to do in a window, or at somebody's ---

/// % in the texts is how often or how far, # how far one is if that is not the end, $ what it is about; what stands
/// between brackets is green.
struct Duty {
    Model model;
    std::string_view text;
    // What is appended after the text. None also suits a text that already carries its count
    // through #, which would otherwise show it twice.
    enum Count { None, Plain, Coloured } progress;
    std::string_view leads;  // a link; "npc": who gives it, "escort": who its target names, "tips": its first tip
    // Yields what replaces $. Without a function the replacement is empty.
    std::string (*what)(const missionVO&, const p_mission_listener&) = nullptr;
};

std::string map(const missionVO& m, const p_mission_listener&) { return GameUtil::getMapName(m.config->taskTarget); }
std::string colour(const missionVO& m, const p_mission_listener&) {
    const int quality = m.config->taskTarget;
    // Qualities count from 1 and the array from 0. A quality outside the array gives an empty text
    // instead of a read past its end.
    return quality >= 1 && quality <= int(std::size(ui::color_names)) ? ui::color_names[quality - 1] : "";
}
std::string monster(const missionVO&, const p_mission_listener& l) { return GameUtil::getMonsterName(l.value); }
std::string place(const missionVO&, const p_mission_listener& l) {
    const auto* row = gameconfig::loadPosition[l.value];
    // Only the places 107 to 120 come in pairs, odd on the left and even on the right: 107 is
    // left, 108 right, and 106 gets no side.
    const char* side = l.value < 107 || l.value > 120 ? "" : l.value % 2 ? "(左)" : "(右)";
    return row ? std::string(row->name) + side : "";
}
// The whole wording changes with taskTarget: 1 asks for a sum of stars, anything else for a number
// of stars reached. Hence the row of MODEL_8 consists of $ alone.
std::string stars(const missionVO& m, const p_mission_listener& l) {
    const std::string need = std::to_string(l.need_num);
    return m.config->taskTarget == 1 ? "强化 " + font("#23e342", "总星级到" + need + "级")
                                     : "到" + font("#23e342", need + "星级");
}
std::string idleMap(const missionVO&, const p_mission_listener&) {
    const auto* row = gameconfig::guaji[1];
    // The first map of row 1 stands for the area. If the row, its maps or the name is missing, the
    // hint is dropped; otherwise it brings its own leading space, as the text sets it right behind
    // the count.
    const std::string name = row && !row->map.empty() ? GameUtil::getMapName(row->map[0]) : "";
    return name.empty() ? "" : " " + font("#faa755", "有效区域：" + name);
}

// One row per model, found by duty. For MODEL_9 with 3 of 5 reached, the text becomes 将坐骑升级到5级
// followed by 3/5, with 升级 and 5级 in green. A new model needs a row here, or a case in underWay if
// its link or text depends on more than this.
constexpr Duty kDuties[] = {
    {MODEL_3, "进入 [$]地图", Duty::None, "npc", map},
    {MODEL_8, "$", Duty::Plain, "open|4", stars},
    {MODEL_9, "将坐骑[升级]到[%级]", Duty::Plain, "open|131"},
    {MODEL_18, "[加入一个行会]", Duty::Plain, "open|8"},
    {MODEL_29, "[累计挂机小时数：]#$", Duty::None, "npc", idleMap},
    {MODEL_30, "[$部位]进行[传承%次]", Duty::Plain, "open|4", place},
    {MODEL_31, "击杀 [$]", Duty::Plain, "npc", monster},
    {MODEL_42, "消灭 [$]", Duty::None, "open|216|0", map},
    {MODEL_43, "穿戴 [$装备]", Duty::Plain, "tips", colour},
    {MODEL_44, "当前穿戴", Duty::Coloured, "tips"},
    {MODEL_45, "当前穿戴", Duty::Coloured, "tips"},
    {MODEL_60, "回收 [%次装备]", Duty::Plain, "npc"},
    {MODEL_61, "升华 [总等级到%级]", Duty::Plain, "open|4|1"},
    {MODEL_62, "完成 [%次押送囚犯]", Duty::Plain, "escort"},
    {MODEL_63, "熔炼 [%次装备]", Duty::Plain, "open|4|4"},
};

std::string duty(missionVO& m, const p_mission_listener& l) {
    const auto* d =
        std::find_if(std::begin(kDuties), std::end(kDuties), [&](auto& o) { return o.model == m.config->model; });
    // A model without a row gives no second line, and the link stays as makeMissionVO cleared it.
    if (d == std::end(kDuties)) return {};
    if (d->leads == "npc" || d->leads == "escort") {
        // Both go to an NPC, but for an escort the NPC's id is the taskTarget of the quest. If
        // there is no way to him, the line is dropped as well.
        m.follow_link_param = TrackerLink::toNpc(d->leads == "npc" ? m.config->targetNpcId : m.config->taskTarget);
        if (!m.follow_link_param.type) return {};
    } else if (d->leads == "tips") {
        m.follow_link_param = {.type = FOLLOW_LINK_TYPE_EQUIP_LOAD};
    } else {
        m.follow_link_param = TrackerLink::opening(std::string(d->leads));
    }
    const std::string what = d->what ? d->what(m, l) : "";
    std::string text;
    // Goes through the text byte by byte. The marks are ASCII, and in UTF-8 no byte of a Chinese
    // character equals one, so no character is cut. What gets inserted is not searched for marks
    // again.
    for (const char c : d->text)
        if (c == '%') text += std::to_string(l.need_num);
        else if (c == '#') text += count(l);
        else if (c == '$') text += what;
        else if (c == '[') text += "<font color='#23e342'>";
        else if (c == ']') text += "</font>";
        else text += c;
    if (d->progress == Duty::None) return text;
    return text + " " + (d->progress == Duty::Plain ? count(l) : colouredCount(l.current_num, l.need_num));
}

std::string realm(missionVO& m, const p_mission_listener& l) {
    if (m.id == kRealmQuest) m.follow_link_param = TrackerLink::opening("open|70");
    // need_num is the number of a row, not a level. For 3, the level of row 2 is set against that
    // of row 3; if either row is missing, no text is made.
    const auto *now = gameconfig::flyRaiseVO[l.need_num - 1], *next = gameconfig::flyRaiseVO[l.need_num];
    return now && next ? "当前转生 " + colouredCount(now->level, next->level) : "";
}

std::string underWay(missionVO& m) {
    // Has to come before the test for listeners, as a talk needs none.
    if (m.config->model == MODEL_1) return talk(m);
    // MODEL_3 and MODEL_42 take their map from the config and show no count, so they can do
    // without a listener; the empty one below stands in for it. Others without a listener get no
    // second line.
    if (m.listener_list.empty() && m.config->model != MODEL_3 && m.config->model != MODEL_42) return {};
    // Of several listeners the last one is shown.
    const p_mission_listener l = m.listener_list.empty() ? p_mission_listener{} : m.listener_list.back();
    switch (m.config->model) {
        case MODEL_2:
        case MODEL_5:
            return kill(m, l);
        case MODEL_4:
            return collect(m, l);
        // Sets no link, so a tap has no place to lead to.
        case MODEL_7:
            return "当前等级 " + colouredCount(l.current_num, l.need_num);
        case MODEL_32:
            return realm(m, l);
        default:
            return duty(m, l);
    }
}

// Several types share a tag. A type not named here gets an empty one, and the title starts with
// the quest's name.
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

// For accept_level 14 at level 9, a quest of the main line is headed 等级提升至14级 in place of its
// name, while another keeps its name and gets （14级） in red behind it. From level 14 on both show
// the plain name.
std::string title(const missionVO& m, std::string text) {
    const bool waits = m.current_status == STATUS_CANNOT_ACCEPT, main = m.config->type == MISSION_TYPE_MAIN;
    const bool mustRise = waits && myRole().attr.level < m.accept_level;
    const std::string level = std::to_string(m.accept_level);
    std::string head(kind(m.config->type));
    head += mustRise && main ? "等级提升至" + level + "级" : std::string(m.config->displayName);
    head = font(m.isFinished() ? "#23e342" : "#eacf37", head);
    // Comes before the branches for the level, so the day is told even for the main line, whose
    // title would otherwise end after the first line.
    if (m.isOpenDayLimit()) text = font("#d71313", "（" + m.getOpenDayLimitTips() + "）");
    else if (waits && main) return head;
    else if (mustRise) head += font("#d71313", "（" + level + "级）");
    return head + "<br/>" + text;
}

}  // namespace

void makeMissionVO(missionVO& m) {
    m.follow_link_param = {};  // not to who gave it, once it is under way
    // Errands with stars show how many are done, such as 3/10, while they can be accepted or are
    // finished. Once none can be accepted the count is left out.
    const bool star = m.config->type == MISSION_TYPE_STAR && m.current_status != STATUS_CANNOT_ACCEPT;
    std::string text;
    // Under way it is the task that counts; in the other states the player has somebody to see, to
    // fetch the quest or to hand it in.
    if (m.current_status == STATUS_INDO) text = underWay(m);
    else text = talk(m, star ? std::to_string(m.succ_times) + "/" + std::to_string(m.max_times) : "");
    m.followTitle = title(m, std::move(text));
}

// Once the escort has set out, the way leads to the one who takes the prisoner over. This is asked
// at each call, since the stored link knows nothing of it.
TrackerLink missionVO::getLink() const {
    const bool isOnHisWay = config->model == MODEL_62 && current_status == STATUS_INDO;
    return isOnHisWay && EscortModel::getInstance().isEscorting() ? TrackerLink::toNpc(EscortModel::kTaker)
                                                                  : follow_link_param;
}
TrackerRow missionVO::row() const {
    return {.id = id,
            // he has risen meanwhile, or the day has come
            .title = current_status == STATUS_CANNOT_ACCEPT ? title(*this, {}) : followTitle,
            .link = getLink(),
            .waits = current_status == STATUS_CANNOT_ACCEPT || isOpenDayLimit()};
}
// A finished quest goes by its own row, one that can be accepted by the row of the quest named in
// currenttaskid. In the other states, or without such a row, the answer is no, and talk then leads
// to the NPC.
bool missionVO::isOnTheSpot() const {
    if (isFinished()) return config->onTheSpot;
    const auto* before = gameconfig::mission[config->currenttaskid];
    return current_status == STATUS_ACCEPT && before && before->onTheSpot;
}
bool missionVO::isCollected() const {
    return isFinished() && std::any_of(listener_list.begin(), listener_list.end(),
                                       [](auto& l) { return l.type == LISTENER_TYPE_COLLECT; });
}
bool missionVO::isOpenDayLimit() const {
    // No limit holds when the config gives 0 or the servers are merged; while isMerge is not
    // known, they count as not merged. A limit of 3 holds while the count of days is 2 and ends
    // when it is 3.
    return config->opendayLimit && !GameGlobal().isMerge.value_or(false) &&
           GameUtil::getFewDaysAfterOpenSever() < config->opendayLimit;
}
std::string missionVO::getOpenDayLimitTips() const {
    return "开服第" + std::to_string(config->opendayLimit) + "天才可领取";
}
int missionVO::getOneId() const {
    // The config cell holds either a list or a single number. The first entry of a list is taken;
    // with no list the cell itself is read.
    const CellLiteral& ids = config->kill_collect;
    return int(ids.list.empty() ? ids.integer() : ids[0].integer());
}
