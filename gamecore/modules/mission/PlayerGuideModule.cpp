#include "gamecore/modules/mission/PlayerGuideModule.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/mission.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/systemOpenLevel.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/common/tell/TimeDialog.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/Recycling.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/newerGuide/GuideArrow.h"
#include "gamecore/modules/newerGuide/GuideConfig.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/goods.h"

using namespace MissionConstant;

namespace {

constexpr std::string_view kWayTimer = "isAutoWay";
constexpr int kStarIntro = 10000168, kTries = 3;

struct State {
    bool finished = false;  // a quest, in this run
    bool byHand = false;
    bool rises = false;         // he hunts until the main line goes on
    bool paid = false;          // the instance has given its reward
    bool goesOn = false;        // inside he did what he was there for
    bool seeksGear = false;     // he hunts until he has something to hand over
    std::vector<Ref<>> panels;  // that he has to see first
    Ref<> pointed;              // the control that the arrow has shown
    Scope pickup;

    void forget() {
        finished = byHand = rises = paid = goesOn = seeksGear = false;
        pickup.end();
    }
};
State& state() { return ofRole<State>(); }
MissionModel& model() { return MissionModel::getInstance(); }

// --- the arrow in the window that a quest is about ---

Node* findIn(const Node& from, std::string_view name) {
    for (const auto& child : from.getChildren()) {
        if (child->getName() == name && child->isShown()) return child.get();
        if (Node* found = findIn(*child, name)) return found;
    }
    return nullptr;
}

/// Windows register nothing: the row names the window's class and the control's node. Each control is pointed at once.
void updateGuide() {
    const missionVO* mission = model().getGuideMission();
    const GuideRow* row = mission && mission->current_status == STATUS_INDO ? GuideConfig::find(mission->id) : nullptr;
    const StackedWindow* window =
        row && !row->viewname.empty() ? PanelManager::getViewByViewName(row->viewname) : nullptr;
    std::string control;
    if (window) {
        const bool isTarget = row->objecttag == GuideRow::kTarget;
        if (isTarget && !ZhuShenZhanModel::getInstance().mayFight()) return;  // after each fight he rests
        // whoever has left out earlier stages begins with the first of them
        const int stage = ZhuShenZhanModel::getInstance().nextStage(mission->config->taskTarget);
        control = isTarget ? std::to_string(stage) : std::string(row->objecttag);
    } else if (row && row->viewname == "EquipRecycleView") {  // the way there begins in the bag, too
        window = PanelManager::getViewByViewName("BagView");
        control = "recycleBtn";
    }
    if (!window) return;
    Node* target = findIn(*window, control);
    if (!target || target == state().pointed.get()) return;
    state().pointed = target;
    GuideArrow::pointAt(*target, {.text = row->text, .dir = row->guide_type});
}

/// What a row of the guide does by itself; false when it says nothing, or its window is not there.
bool run(std::string_view what, const GuideRow& row) {
    if (what.empty()) return false;
    if (what == GuideRow::kNothing) return true;
    if (what == GuideRow::kDominate) {
        if (!Dispatcher::hasListener("OPEN_CLOSE_DOMINATE_VIEW")) return false;
        const auto point = [id = row.id] {
            const missionVO* quest = model().getListMission(id);
            if (quest && !quest->isFinished())
                Dispatcher::dispatchEvent(EventType::SHOW_MAINUI_ACTIVITY_GUIDE,
                                          HudGuide{.key = std::string(GuideRow::kDominate), .isNeedBg = true});
        };
        // it would darken that window and light up its edge, or lie over what he has to read
        if (PanelManager::hasView() || !TalkLayer::isPeace()) TalkLayer::inPeace(point);
        else point();
        return true;
    }
    if (what == EventType::OPEN_CLOSE_JIPIN_SHOW_VIEW.name) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIPIN_SHOW_VIEW, JipinShow{{}, row.id});
        return true;
    }
    return Dispatcher::openByName(what, {.index = row.param});
}

// --- home with it ---

/// Something wants to be seen first, or a window is open.
bool isLooking() { return PlayerGuideModule::isWaiting() || PanelManager::hasView(); }

/// Whoever has left that map meanwhile had something else in mind.
std::function<void()> ifStillHere(std::function<void()> go) {
    return [go = std::move(go), map = GameGlobal().map.mapId] {
        if (GameGlobal().map.mapId == map) go();
    };
}

/// The last blow may still hold him: again until he walks, but not for ever.
void setOut() {
    if (!isLooking()) model().autoFindTarget();
    TimerManager::clearTimer(kWayTimer);
    TimerManager::addTimer(
        kWayTimer,
        [tries = 0, map = GameGlobal().map.mapId](float) mutable {
            if (GameGlobal().map.mapId != map) return TimerManager::clearTimer(kWayTimer);
            const MyPlayer* me = ElementsManager::getMyPlayer();
            if (!me || isLooking()) return;
            const bool onHisWay = me->isWalkOrRun() || SkillModule::isTravelling();
            if (GameUtil::isCopyFBMap() || onHisWay || ++tries >= kTries) return TimerManager::clearTimer(kWayTimer);
            model().autoFindTarget();
        },
        1);
}

/// What fell for him and is still to be picked up, unless it lies far away.
Element* nextLoot() {
    constexpr int kNear = 8;
    const auto drop = ElementsManager::getOneDropByDistance(0);
    return drop.distance <= kNear ? drop.element : nullptr;
}

/// Before he leaves for somewhere else he takes it along, unless he would rather go his own way.
void pickUpAndGo(const std::function<void()>& go) {
    constexpr std::string_view kTimer = "pickUp";
    constexpr int kMost = 30;
    TimerManager::clearTimer(kTimer);
    if (!nextLoot()) return go();
    const auto pickUp = [=, looks = 0, picked = 0, last = Ref<Element>()](float) mutable {
        const MyPlayer* me = ElementsManager::getMyPlayer();
        Element* drop = nextLoot();
        if (std::exchange(picked, Fight::pickedUp()) != picked) looks = 0;  // a great beast leaves a dozen
        if (me && !me->isSteered() && drop && ++looks < kMost) {
            if (me->isStand()) Fight::fetch(*(last = drop));
            return;
        }
        // it still lies there, unasked for: a tap on the ground has led him away. What a full bag refuses lies there, too
        const bool hasLeft = !drop && last && !ElementsManager::alreadyPickUpGoodsid().contains(last->id);
        const auto then = me && !me->isSteered() && !hasLeft ? go : nullptr;
        TimerManager::clearTimer(kTimer);
        if (then) then();
    };
    TimerManager::addTimer(kTimer, pickUp, 0.3f);
}

bool isGreat(int kind) {
    constexpr int kBoss = 6;  // colour of their names
    const auto* beast = gameconfig::monsterVO[kind];
    return beast && beast->displayColor >= kBoss;
}

void offerFlight(const missionVO& mission) {
    PlayerGuideModule::offerWayHome([npc = mission.config->completeNpcId, talks = mission.id != kStarIntro] {
        if (talks) GameUtil::carryToNpcAndOpen(npc, {}, GameUtil::kFree, true);
        else GameUtil::carryToNpc2(npc, GameUtil::kFree, true);
    });
}

bool hasToRise() {
    const missionVO* next = model().getMainMission();
    return next && next->current_status == STATUS_CANNOT_ACCEPT && !next->isOpenDayLimit();
}
/// Who has to rise before the main line goes on hunts where he stands, until it does.
void huntOn() {
    if (!model().getMainMission() || model().isMainMissionCanAccept()) return setOut();
    state().rises = hasToRise() && !TrackerRows::getDutyOfToday() && !state().byHand && !SceneModule::isSafe() &&
                    !GameUtil::isCopyFBMap();
    if (state().rises) BattleModule::setAutoFight(true);
}
void goOnWhenRisen() {
    // an instance that he has entered comes first
    if (!state().rises || !model().isMainMissionCanAccept() || GameUtil::isCopyFBMap()) return;
    state().rises = false;
    const missionVO* next = model().getMainMission();
    const bool isOnHisWay = SkillModule::isTravelling() && next && model().getAutoDoMissionId() == next->id;
    if (!BattleModule::isAutoFight() && !isOnHisWay) return;
    BattleModule::setAutoFight(false);
    if (isOnHisWay) SkillModule::forceWay();  // there he would begin to hunt
    static constexpr std::string_view kTimer = "risen";
    constexpr float kCelebrates = 2.5f, kLooks = 0.5f;  // what he has gained would cover a letter
    TimerManager::clearTimer(kTimer);
    TimerManager::addTimer(
        kTimer,
        [](float) {
            const MyPlayer* me = ElementsManager::getMyPlayer();
            const bool goesHisWay =
                !me || me->isSteered() || SkillModule::isTravelling() || BattleModule::isAutoFight();
            // a last blow, or a death, only holds him up
            if (!goesHisWay && !me->isStand()) return;
            TimerManager::clearTimer(kTimer);
            if (!goesHisWay) setOut();
        },
        kLooks, kLooks - kCelebrates);
}

/// Out of a stage of the war god through its gate, when everything is picked up.
void leaveStage(int map) {
    const auto leave = [map] {
        TimerManager::addTimeOut(
            [map](float) {
                if (GameGlobal().map.mapId != map) return;
                const Tile gate = GameUtil::zhanshiGatePt(map, false);
                SkillModule::mapMove(map, gate.x, gate.y, [] { model().autoFindTarget(); });
            },
            1);
        state().pickup.end();
    };
    state().pickup.end();
    if (!ElementsManager::getOneDropByDistance(0).element) return leave();
    Dispatcher::addEventListener(state().pickup, EventType::NO_DROP_PICKUP, leave);
}

/// In a stage of the war god he fights by himself, also again when he only stands about while a quest asks for it. When
/// it has paid and nothing lies there any more, he rests; no road leads out of it, so he goes on as soon as he is back.
void goOnFromStage() {
    static constexpr std::string_view kLoop = "warGodStage";
    constexpr int kPatience = 10;
    TimerManager::clearTimer(kLoop);
    state().paid = false;
    if (!GameUtil::isZhanshiFbMap()) return;
    BattleModule::setAutoFight(true);
    TimerManager::addTimer(
        kLoop,
        [idle = 0](float) mutable {
            if (!state().paid) {
                const MyPlayer* me = ElementsManager::getMyPlayer();
                const bool isIdle = me && me->isStand() && !BattleModule::isAutoFight();
                idle = isIdle && GuideConfig::isMissionInZhuShenZhan() ? idle + 1 : 0;
                if (idle > kPatience) BattleModule::setAutoFight(true);
                return;
            }
            if (ElementsManager::getOneDropByDistance(0).element) return;
            TimerManager::clearTimer(kLoop);
            BattleModule::setAutoFight(false);
        },
        1);
}

/// Something to hand over has come into his bag.
void foundGear() {
    const missionVO* quest = model().getMainMission();
    if (!state().seeksGear || !quest || PlayerGuideModule::isWaiting()) return;
    if (quest->config->model == MODEL_60 && Recycling::getRoleRecycleList().num() == 0) return;
    state().seeksGear = false;
    if (!BattleModule::isAutoFight() || quest->config->model != MODEL_60) return;  // he has something else in mind
    BattleModule::setAutoFight(false);
    pickUpAndGo(setOut);
}

void onMapEnter() {
    goOnFromStage();
    // somebody waits at home, however the player got there; who has a way of his own goes on
    TimerManager::addTimeOut(
        [](float) {
            const missionVO* next = model().getAutoMission();
            const MyPlayer* me = ElementsManager::getMyPlayer();
            const bool idle = me && me->isStand() && !SkillModule::isTravelling() && !SkillModule::isOnTheWay();
            const bool isAwaited = GameGlobal().map.mapId == kCity && state().finished && next && next->isFinished();
            const bool goesOn = !GameUtil::isCopyFBMap() && std::exchange(state().goesOn, false);
            if ((isAwaited || goesOn) && idle) model().autoFindTarget();
        },
        0.3f);
}

}  // namespace

void PlayerGuideModule::init() {
    Unasked::busyWhile([] { return GuideArrow::isShown() || PlayerGuideModule::isWaiting(); });
    Dispatcher::addEventListener(EventType::MAP_ENTER, onMapEnter);
    BagModel::getInstance().goodsByBagPosition.connect(foundGear).keep();
    Dispatcher::addEventListener(EventType::SHOW_GUIDE_TIP_LEAVE, [] {
        state().paid = true;
        if (GameUtil::isZhanshiFbMap()) state().goesOn = true;
    });
    Dispatcher::addEventListener(EventType::MISSION_LIST_UPDATE, goOnWhenRisen);
    Dispatcher::addEventListener(EventType::AUTO_FIGHT_CHANGED, [](const AutoFight& fight) {
        if (!fight.byHand) return;
        state().byHand = !fight.on;
        state().rises = !state().byHand && PlayerGuideModule::isNewcomer() && hasToRise();
    });
    Dispatcher::addEventListener(EventType::VIEW_PUSHED,
                                 [] { TimerManager::addTimeOut([](float) { updateGuide(); }, 0); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        constexpr std::string_view kTimer = "missionGuide";
        TimerManager::clearTimer(kTimer);  // he may have come back
        TimerManager::addTimer(
            kTimer, [](float) { updateGuide(); }, 0.5f);
    });
}

bool PlayerGuideModule::seeksGear(const missionVO& mission) {
    const bool isWanted = mission.config->model == MODEL_60 && mission.current_status == STATUS_INDO;
    if (!isWanted || Recycling::getRoleRecycleList().num() > 0) return false;
    if (BagModel::getInstance().getRemainingSpace() <= 0) {
        NotifyOnScreen::add("没有可回收的装备，背包已满，请先清理背包");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
        return true;
    }
    NotifyOnScreen::add("没有可回收的装备，先去打几件吧");
    TrackerLink::toPrey(myRole().attr.level).follow();
    state().seeksGear = true;
    return true;
}

bool PlayerGuideModule::hasLoot() { return nextLoot(); }
void PlayerGuideModule::leaveWithLoot(const std::function<void()>& go) {
    if (hasLoot()) BattleModule::setAutoFight(false), SkillModule::forceWay();
    pickUpAndGo(go);
}

void PlayerGuideModule::goHunting() {
    if (const auto duty = TrackerRows::getDutyOfToday()) return duty->link.follow();
    TrackerLink::toPrey(myRole().attr.level).follow();
    state().rises = true;
}

bool PlayerGuideModule::isNewcomer() {
    constexpr int kNewcomer = 9;  // row of the level up to which fights go on by themselves
    const auto* row = gameconfig::systemOpenLevel[kNewcomer];
    return row && myRole().attr.level < row->openLevel;
}
bool PlayerGuideModule::fightsByHand() { return state().byHand; }
void PlayerGuideModule::setFightsByHand(bool byHand) { state().byHand = byHand; }

void PlayerGuideModule::offerWayHome(std::function<void()> fly) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (me && me->isDead) return;
    Node* question =
        ui::createTimeDialog({.msg = "5秒后自动传送回任务NPC", .time = 5, .second = {"立即传送", std::move(fly)}});
    for (const auto& moment : {EventType::CHANGED_MAP, EventType::ROLE_KILLED})
        Dispatcher::addEventListener(question->scope, moment, [question] { question->removeSelf(); });
}

void PlayerGuideModule::waitFor(Node& panel) { state().panels.emplace_back(&panel); }
bool PlayerGuideModule::isWaiting() {
    std::erase_if(state().panels, [](auto& panel) { return !panel; });
    return !state().panels.empty();
}

void PlayerGuideModule::hookMissionAccept(int id) {
    // for the quest one more is taken, whatever went today: else he would hunt for what nobody wants
    if (const auto* row = gameconfig::mission[id]; row && row->model == MODEL_60)
        ProtoManager::send(m_equip_recycle_info_tos{});
    model().setAutoDoMissionId(id);
    Dispatcher::dispatchEvent(EventType::AUTO_DO_MISSION, id);  // the tracker marks its row
    // the player reads first what he has to do
    TimerManager::addTimeOut(
        [id](float) {
            const missionVO* mission = model().getListMission(id);
            if (!mission) return;
            const MyPlayer* me = ElementsManager::getMyPlayer();
            if (!me || !me->isStand() || SkillModule::isTravelling()) return;  // he is off already, on a way of his own
            pickUpAndGo([id, &row = *mission->config] {
                if (const missionVO* mission = model().getListMission(id); mission && seeksGear(*mission)) return;
                const GuideRow* guide = GuideConfig::find(id);
                if (guide && run(guide->onAccept, *guide)) return;
                if (row.isAutoDo && row.model != MODEL_8 && row.model != MODEL_30 && row.model != MODEL_32)
                    model().autoFindTarget();
            });
        },
        0.5f);
}

void PlayerGuideModule::hookMissionCanCommit(int id) {
    const missionVO* mission = model().getListMission(id);
    if (!mission) return;
    state().finished = true;
    ElementsManager::clearLockedTarget();
    const int asks = mission->config->model;
    if (asks == MODEL_60) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_RECYCLE_VIEW, kClose);
    if (mission->config->type == MISSION_TYPE_STAR || id == kStarIntro) {
        if (PanelManager::getViewByViewName("MissionTaskLoopView")) return;  // done for gold: he claims it there
        BattleModule::setAutoFight(false);
        return offerFlight(*mission);
    }
    if (asks == MODEL_32) Dispatcher::openByName("OPEN_CLOSE_REALM_VIEW", kClose);
    if (asks == MODEL_42) return leaveStage(mission->config->taskTarget);
    if (GameUtil::isCopyFBMap()) return void(state().goesOn = true);
    BattleModule::setAutoFight(false);
    // his letter waits where small beasts fell; what a great one has left would be gone before he has read it
    if (mission->isOnTheSpot() && !isGreat(mission->config->taskTarget)) setOut();
    else pickUpAndGo(ifStillHere(setOut));
}

void PlayerGuideModule::hookMissionFinish(int id) {
    if (!gameconfig::mission[id]) return;
    const GuideRow* row = GuideConfig::find(id);
    if (row && !row->onCommit.empty()) {
        if (MyPlayer* me = ElementsManager::getMyPlayer()) me->resumeNormal();
        if (run(row->onCommit, *row)) return;
    }
    const auto goOn = [id] {
        if (!model().autoFindTarget() && gameconfig::mission[id]->onTheSpot) huntOn();
    };
    const missionVO* next = model().getAutoMission();
    if (next && next->isOnTheSpot()) goOn();
    else pickUpAndGo(ifStillHere(goOn));
}
