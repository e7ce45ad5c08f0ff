// How the player sets out for what a row of the tracker asks.
#include "gameconfig/elementpos.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/shop2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/MissionTips.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/OfRole.h"
#include "proto/shop.h"

using namespace MissionConstant;

static constexpr int kGrownUp = 80;  // from the next level on players go their own ways
// First key of the elementpos3 lookups, followed by map and kind. follow() uses it for things to
// gather as well as for monsters.
static constexpr int kPlaceOfMonster = 5, kMapGuide = 10000233;

TrackerLink TrackerLink::toNpc(int npcId) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    return npc ? TrackerLink{.type = FOLLOW_LINK_TYPE_NPC, .mapId = npc->mapid, .id = npcId} : TrackerLink{};
}
// A monster without a known place on its map gives a default link, since follow() looks up the
// same place again to find the tile to walk to.
TrackerLink TrackerLink::toMonster(int typeId) {
    const auto* monster = gameconfig::monsterVO[typeId];
    return monster && gameconfig::elementpos3(kPlaceOfMonster, monster->findMapName, typeId)
               ? TrackerLink{.type = FOLLOW_LINK_TYPE_MONSTER, .mapId = monster->findMapName, .id = typeId}
               : TrackerLink{};
}
// Picks the strongest ordinary beast not above the given level that stands on a map open to
// walkers. With level 50 and beasts of 45, 48, 48 and 52 it takes the first 48, as an equal level
// does not replace the best so far. If none fits, the link is a default one.
TrackerLink TrackerLink::toPrey(int level) {
    const monsterVORow* best = nullptr;
    for (const auto& beast : gameconfig::monsterVO.rows()) {
        const bool isPrey = beast.type == 1 && beast.displayColor == 1 && beast.level <= level;
        // Must come before the place checks: a beast becomes best only after passing them, so a
        // strong one on a closed map never pushes out a weaker one that can be reached.
        if (!isPrey || (best && beast.level <= best->level)) continue;
        const auto* land = gameconfig::mapServerVO[beast.findMapName];
        const bool isOpen = land && !land->is_copy && !gameconfig::mapTransferVO2[beast.findMapName].empty();
        if (isOpen && gameconfig::elementpos3(kPlaceOfMonster, beast.findMapName, beast.typeid_)) best = &beast;
    }
    return best ? toMonster(best->typeid_) : TrackerLink{};
}
// With a fly function canFly() says yes, and flyThere() calls it in place of the flights to an npc
// or monster; without one the link can only be followed.
TrackerLink TrackerLink::doing(std::function<void()> action, std::function<void()> fly) {
    return {.type = FOLLOW_LINK_TYPE_CALLFUNC, .action = std::move(action), .fly = std::move(fly)};
}
TrackerLink TrackerLink::opening(std::string href) {
    return opening([href = std::move(href)] { Links::follow(href); });
}
TrackerLink TrackerLink::opening(std::function<void()> window) {
    return {.type = FOLLOW_LINK_TYPE_OPEN_PANEL, .action = std::move(window)};
}

/// He fights on arrival, unless he said that he would rather do that himself.
static void hunt(int mapId, Tile at) {
    // The choice is asked on arrival, not at departure, so a change of mind on the way still
    // counts.
    SkillModule::mapMove(mapId, at.x, at.y, [] {
        if (!PlayerGuideModule::fightsByHand()) BattleModule::setAutoFight(true);
    });
}

/// Whom he sees he strikes, and rides nowhere.
static bool strikesInSight(int mapId, int kind) {
    constexpr int kSight = 8;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || GameGlobal().map.mapId != mapId || PlayerGuideModule::fightsByHand()) return false;
    Element* prey = ElementsManager::getOneTargetMonsterById(kind);
    // The limit is inclusive: at distance 8 he strikes, at 9 this returns false and follow() lets
    // him walk to the known place.
    if (!prey || getGridDistance(me->gridPosition(), prey->gridPosition()) > kSight) return false;
    SkillModule::forceWay();
    ElementsManager::lockTarget(prey);
    BattleModule::setAutoFight(true);
    return true;
}

/// Where he wanted to fly when he bought shoes for it; whoever sets out on foot again has thought better of it.
static std::optional<TrackerLink> boughtFor;

static void offerShoes(const TrackerLink& link) {
    const auto* shoes = gameconfig::shop3[Helper::kFlyShoes];
    if (!shoes) return;
    // Link is captured by copy, as the window may call this after offerShoes has returned. The
    // destination is stored before the purchase is sent, so that the answer finds it.
    const auto buy = [link, shoes](int num) {
        boughtFor = link;
        ShopController::buyGoodsHandler(shoes->shopId, shoes->goodsId, num);
    };
    Dispatcher::dispatchEvent(
        EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
        OpenGoodsBuy{.data = *shoes, .isBind = true, .tips = "立刻到达任务地点", .buyHandler = buy});
}
// Ties the answer of the shop to the flight it was bought for. The destination is dropped when the
// purchase fails, when a map is entered and at the role's entry, so that later shoes do not carry
// him to an old goal.
MODULE(flyingShoes) {
    const auto forget = [] { boughtFor.reset(); };
    Dispatcher::addEventListener(EventType::GOODS_NOT_BOUGHT, forget);
    Dispatcher::addEventListener(EventType::MAP_ENTER, forget);  // also after a broken line
    RoleEntry::add({forget, [] {}});
    Dispatcher::addEventListener(EventType::RECV_BUY_SHOP_SUCESS_TOC_1, [](const m_shop_buy_toc& m) {
        if (m.typeid_ != Helper::kFlyShoes || !boughtFor) return;
        // Emptied before the flight, and held as a local copy: flyThere() may end in follow(),
        // which resets boughtFor and would destroy the link while it is running. Shoes bought with
        // nothing stored fly nowhere.
        const TrackerLink link = *std::exchange(boughtFor, {});
        // Asked beforehand because a refused flyThere() sets out on foot and offers the shoes
        // again.
        if (Helper::isMyRoleCanFly()) link.flyThere();
    });
}

// A link with an action of its own runs just that, whatever its type. Otherwise a monster in sight
// is struck at once, and only then is the fight stopped and a walk begun. Npcs and random monsters
// are handled before the place lookup, because they do not need a row there.
void TrackerLink::follow() const {
    boughtFor.reset();
    if (action) return action();
    if (type == FOLLOW_LINK_TYPE_NONE) return;
    if (type == FOLLOW_LINK_TYPE_MONSTER && strikesInSight(mapId, id)) return;
    BattleModule::setAutoFight(false);
    SkillModule::forceWay();
    if (type == FOLLOW_LINK_TYPE_NPC) return GameUtil::findNpcAndOpen(id);
    if (type == FollOW_LINK_TYPE_RANDOM_MONSTER) return hunt(mapId, at);
    const auto* place = gameconfig::elementpos3(kPlaceOfMonster, mapId, id);
    if (!place) return;
    if (type == FOLLOW_LINK_TYPE_MONSTER) return hunt(mapId, {place->tx, place->ty});
    // Whatever type is left is a thing to gather. He stops one tile short on both axes, so for a
    // thing at (40, 25) he walks to (39, 24). The id is captured by value, as the link may be gone
    // when he arrives.
    SkillModule::mapMove(place->mapid, place->tx - 1, place->ty - 1, [thing = id] { Fight::gather(thing); });
}

// Things to gather and random monsters have no flight unless the link brings its own.
bool TrackerLink::canFly() const { return fly || type == FOLLOW_LINK_TYPE_NPC || type == FOLLOW_LINK_TYPE_MONSTER; }
void TrackerLink::flyThere(bool isFree) const {
    if (!isFree && !Helper::checkMyRoleCanFly()) {
        // Walks first and offers afterwards: follow() clears boughtFor, so in the other order it
        // could wipe out a destination just stored by the purchase.
        follow();
        return offerShoes(*this);
    }
    if (fly) return fly();
    // No flight is spent on a monster that is already near; follow() strikes it or walks the rest.
    if (type == FOLLOW_LINK_TYPE_MONSTER && GameUtil::checkMonsterNearMyself(mapId, id)) return follow();
    BattleModule::setAutoFight(false);
    SkillModule::forceWay();  // no walk goes on after the landing
    const int kind = isFree ? GameUtil::kFree : GameUtil::kShoes;
    if (type == FOLLOW_LINK_TYPE_NPC) GameUtil::carryToNpcAndOpen(id, {}, kind, true);
    else if (type == FOLLOW_LINK_TYPE_MONSTER) GameUtil::carryToMonster(mapId, id, kind);
}

// --- quests ---

/// Two quests lead to a window also where no tip says so.
static void openItsWindow(int id) {
    if (id == 10000155) Links::open("FORGE");
    else if (id == 10000151) Dispatcher::openByName("OPEN_CLOSE_REALM_VIEW");
}

// The order of the tests decides: the day limit holds for any quest, then come the map guide, the
// main quest he cannot accept yet and the search for gear. Only after these does the quest's own
// link count, then its first tip, then a fixed window.
void MissionModel::onMissionLink(const missionVO& mission) {
    const bool isMain = mission.config->type == MISSION_TYPE_MAIN;
    if (mission.isOpenDayLimit()) {
        NotifyOnScreen::add(mission.getOpenDayLimitTips());
        return isMain ? PlayerGuideModule::goHunting() : void();  // the day comes by itself
    }
    // the newcomer shall find the place on the map himself
    if (mission.id == kMapGuide && mission.isFinished() && GameGlobal().map.mapId == kCity)
        return Dispatcher::dispatchEvent(EventType::GUIDE_OPEN_MAP_PANEL, true);
    // nobody has anything for him before he has risen
    if (isMain && mission.current_status == STATUS_CANNOT_ACCEPT) return PlayerGuideModule::goHunting();
    if (PlayerGuideModule::seeksGear(mission)) return;
    const TrackerLink link = mission.getLink();
    const bool leads = link.type != FOLLOW_LINK_TYPE_NONE;
    // An equip link is not followed but gives way to the first tip. Since it still counts as
    // leading somewhere, openItsWindow is left out for it even when no tip could run.
    if (leads && link.type != FOLLOW_LINK_TYPE_EQUIP_LOAD) link.follow();
    else if (!MissionTips::runFirst(mission.id) && !leads) openItsWindow(mission.id);
}

int MissionModel::getHuntedKind() const {
    // The quest being done automatically goes first, if it is after a monster. Otherwise the first
    // quest in sorted order that is in progress and has its thing on the current map decides; 0
    // means nothing is hunted.
    const missionVO* mission = getListMission(autoDoMissionId_);
    if (mission && mission->follow_link_param.type == FOLLOW_LINK_TYPE_MONSTER) return mission->follow_link_param.id;
    for (const missionVO* quest : sorted_) {  // things that grow here alone
        // Quests of another model ask for id 0, which relies on the table having no such row.
        const auto* thing = gameconfig::monsterVO[quest->config->model == MODEL_4 ? quest->getOneId() : 0];
        if (thing && quest->current_status == STATUS_INDO && thing->findMapName == GameGlobal().map.mapId)
            return thing->typeid_;
    }
    return 0;
}

/// The side quest that he chose, as long as there is something to do for it; else the main line.
const missionVO* MissionModel::getAutoMission() const {
    const missionVO* chosen = getListMission(autoDoMissionId_);
    // A finished side quest still goes on, but one that waits for its day or has any other status
    // falls back to the main line.
    const bool goesOn = chosen && chosen->config->type == MISSION_TYPE_BRANCH && !chosen->isOpenDayLimit() &&
                        (chosen->current_status == STATUS_INDO || chosen->isFinished());
    return goesOn ? chosen : getMainMission();
}

// True means that a quest was taken up, even if no link was followed for it; false leaves
// autoDoMissionId_ as it was.
bool MissionModel::autoFindTarget() {
    const missionVO* next = getAutoMission();
    if (!next || next->current_status == STATUS_CANNOT_ACCEPT || next->isOpenDayLimit()) return false;
    // A running automatic fight is not interrupted. At level 80 he is still led on, from 81 no
    // longer.
    if (BattleModule::isAutoFight() || myRole().attr.level > kGrownUp || PlayerGuideModule::isWaiting()) return false;
    // Set before the event, so listeners that ask getHuntedKind() get the new quest. If
    // getAutoMission() fell back to the main line, this also replaces the side quest he had
    // chosen.
    autoDoMissionId_ = next->id;
    Dispatcher::dispatchEvent(EventType::AUTO_DO_MISSION, autoDoMissionId_);
    const int type = next->follow_link_param.type;
    // Links with an action are left out, since following them runs it at once instead of leading
    // to a place.
    const bool isPlace =
        type != FOLLOW_LINK_TYPE_NONE && !next->follow_link_param.action && type != FOLLOW_LINK_TYPE_EQUIP_LOAD;
    // it opens no window for what is still to be done there
    if (isPlace || next->isOnTheSpot()) onMissionLink(*next);
    return true;
}
