/*
 * Decides which activities call the player away, words the question and takes him there if he
 * agrees. kCalls gives the known activities their extra condition and, for some, a window that
 * replaces the journey; concerns(), goThere() and windowOf() all draw on it. Two registries stand
 * beside it: doors by npc, filled by letIn() and used by arrive(), and windows by activity name,
 * filled by opens(). Both have to be filled before they are asked, or the general way is taken.
 */
#include "gamecore/modules/activity/ActivityCalls.h"

#include <cstdlib>
#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/activity.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/activity.h"

namespace {

bool isNot(MapKind kind) { return mapKind() != kind; }
int map() { return GameGlobal().map.mapId; }

/// Contests across servers call nobody away from another one.
bool isFree() {
    const MapKind kind = mapKind();
    return kind != MapKind::CrossTeams && kind != MapKind::CrossChest && kind != MapKind::CrossTower &&
           map() != 12005 && map() != 12006;
}
bool worldBossLetsIn() {
    // Without a current boss, or a row for its map, the answer is no; the null tests have to come
    // before the level is read.
    const auto* boss = BossModel::getCurBossVo(BossModel::WORLD_BOSS);
    const auto* rules = boss ? gameconfig::mapServerVO[boss->map_id] : nullptr;
    return rules && myRole().attr.level >= rules->enter_level && isNot(MapKind::WorldBoss);
}

constexpr int kGuildBoss = 10000227;  // fights with members alone
struct Call {
    int id = 0, npc = 0;          // either the row's id, or whom it belongs to
    bool (*may)() = nullptr;      // beside the row's own level
    const char* opens = nullptr;  // a window in place of the way there
};
// The lambdas capture nothing, so they turn into plain function pointers and the table can be
// constexpr. A null may means no further condition.
constexpr Call kCalls[] = {
    {.id = 1},
    {.id = 2, .may = [] { return false; }},  // the siege asks by itself, and tells him his side
    {.id = 3},
    {.id = 47, .may = [] { return isNot(MapKind::Quiz); }},
    {.npc = kGuildBoss, .may = [] { return isNot(MapKind::GuildBoss) && myRole().base.family_id; }},
    {.npc = 10000307, .may = worldBossLetsIn},
    {.npc = 10000221, .may = [] { return isNot(MapKind::Trial); }},
    {.npc = 10000226, .may = [] { return isNot(MapKind::Honour); }},
    {.id = 40,
     .may = [] { return isFree() && myRole().base.family_id && map() != 300008; },
     .opens = "OPEN_CLOSE_CS_FAMILYBOSS_VIEW"},
    {.id = 34, .may = isFree},
    {.id = 35,
     .may = [] { return isFree() && myRole().attr.level >= 120 && myRole().base.family_id && map() != 10533; },
     .opens = "OPEN_CLOSE_KUA_FU_VIEW"},
    {.id = 45, .may = isFree},
    {.id = 41, .may = [] { return map() == kCity; }, .opens = "OPEN_CLOSE_CROSS_SERVER_ONE_VS_ONE_VIEW"},
    {.id = 50, .may = isFree, .opens = "OPEN_CLOSE_CS_BATTLE_CHEST_VIEW"},
    {.id = 78, .may = isFree, .opens = "OPEN_CLOSE_CS_CLIMB_TOWER_VIEW"},
    {.id = 79, .may = isFree, .opens = "OPEN_CLOSE_KFESCORT_VIEW"},
};

std::map<int, std::function<void()>>& doors() {
    // A type of its own, so that this singleton is not shared with another map of the same kind.
    struct Doors : std::map<int, std::function<void()>> {};
    return singleton<Doors>();
}

/// Of those whose times have rows of their own.
struct Windows {
    std::map<std::string, std::function<void()>, std::less<>> byName;
};

const Call* callOf(const activityRow& row) {
    // The first match wins. An entry with an id is compared by id alone; one without matches any
    // row of its npc.
    for (const Call& call : kCalls)
        if (call.id ? call.id == row.id : call.npc == row.npcId) return &call;
    return nullptr;
}

}  // namespace

bool ActivityCalls::concerns(const activityRow& row) {
    const Call* call = callOf(row);
    return call && row.guide == 0 && myRole().attr.level >= row.level && (!call->may || call->may());
}

std::string ActivityCalls::question(const activityRow& row) {
    // A tip of "0" counts as no text, just like an empty one.
    if (!row.tipsText.empty() && row.tipsText != "0") return std::string(row.tipsText);
    const std::string name(row.actName);
    if (row.npcMapId == 0) return name + "活动已开启，是否立即前往?";
    // Keeps the word from appearing twice: "X" and "X活动" both give "X活动已开启，是否马上传送过去?".
    return name + (name.find("活动") == std::string::npos ? "活动" : "") + "已开启，是否马上传送过去?";
}

void ActivityCalls::ask(const activityRow& row) {
    // Both closures hold the row by reference, so it must outlive the dialog; do not pass a
    // temporary.
    AlertView* dialog =
        ui::createAlertView({.btns = {{"取 消"}, {"确 定", [&row] { goThere(row); }}}, .text = question(row)});
    // Takes the question away if the activity ends while it is still open.
    Dispatcher::addEventListener(dialog->scope, EventType::ICON_STATUS_CHANGE, [&row, dialog] {
        if (ActivityState::getInstance().hasEnded(row.id)) dialog->removeSelf();
    });
}

void ActivityCalls::goThere(const activityRow& row) {
    // Asked again, since the activity may have ended between the question and the answer.
    if (ActivityState::getInstance().hasEnded(row.id))
        return NotifyOnScreen::add(std::string(row.actName) + "活动已经结束");
    if (row.npcId == kGuildBoss && !myRole().base.family_id) return NotifyOnScreen::add("您尚未加入行会");
    const Call* call = callOf(row);
    // Written on each departure, false as well as true, so that the value of an earlier trip does
    // not linger.
    ActivityState::getInstance().comesForBox = row.icon == kChestsIcon;
    // A window goes before any travel. With npcMapId 0 the client moves to the row's own entry
    // point; otherwise the server is asked to deliver him.
    if (call && call->opens) openWindow(call->opens);
    else if (row.npcMapId == 0) SkillModule::mapMove(row.actMapId, row.enterX, row.enterY);
    else ProtoManager::send(m_activity_deliver_tos{.id = row.id});
}

void ActivityCalls::letIn(int activity, std::function<void()> enter) {
    // Keyed by npc, not by activity: activities with the same npc share one door, and a later
    // registration replaces the earlier. An unknown activity is ignored.
    if (const auto* row = gameconfig::activity[activity]) doors()[row->npcId] = std::move(enter);
}

void ActivityCalls::arrive(const activityRow& row) {
    // A registered door takes the place of the npc's talk. Without one, a row with npc 0 does
    // nothing.
    if (const auto door = doors().find(row.npcId); door != doors().end()) return door->second();
    NpcTalk talk;
    talk.npcid = row.npcId;
    if (row.npcId) Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
}

void ActivityCalls::openWindow(const char* event, int index) {
    if (!Dispatcher::openByName(event, {false, index})) NotifyOnScreen::add("系统尚未开放");
}

void ActivityCalls::opens(std::string_view actName, const char* event, int index) {
    // Keeps the event's pointer, not a copy of its text, so pass a string literal or something
    // that lives as long. The name is copied into the key.
    singleton<Windows>().byName[std::string(actName)] = [event, index] { openWindow(event, index); };
}
bool ActivityCalls::openOwn(const activityRow& row) {
    const auto& windows = singleton<Windows>().byName;
    const auto own = windows.find(row.actName);
    // False tells the caller that nothing was opened. Windows named in kCalls are not tried here,
    // unlike in windowOf().
    if (own == windows.end()) return false;
    own->second();
    return true;
}

// Registered windows come first, then those of kCalls, then the siege. Otherwise the returned
// function is empty, and calling it would throw, so test it before use.
std::function<void()> ActivityCalls::windowOf(std::string_view actName) {
    const auto& windows = singleton<Windows>().byName;
    if (const auto own = windows.find(actName); own != windows.end()) return own->second;
    for (const Call& call : kCalls)
        if (const auto* row = gameconfig::activity[call.id]; row && call.opens && row->actName == actName)
            return [&call] { openWindow(call.opens); };
    constexpr int kSiege = 2;
    if (actName == "攻城战") return [] { openWindow("OPEN_CLOSE_DOMINATE_VIEW", kSiege); };
    return {};
}

void ActivityCalls::announce(const std::vector<std::string>& idAndMinutes) {
    if (idAndMinutes.size() < 2) return;
    const auto* row = gameconfig::activity[std::atoi(idAndMinutes[0].c_str())];
    std::string text = row ? std::string(row->refreshNotice) : std::string();
    const size_t at = text.find("%s");
    // An unknown activity leaves the text empty, so the first test returns before row is read.
    if (at == std::string::npos || myRole().attr.level < row->level) return;
    // "Opens in %s min" with {"3", "5"} becomes "Opens in 5 min"; only the first %s is replaced.
    NotifyOnScreen::add(text.replace(at, 2, idAndMinutes[1]), {.delay = 5});
}
