#include "gamecore/modules/mission/Collecting.h"

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mission/CollectBar.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapThings.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/map.h"
#include "proto/mount.h"

namespace {

enum Status { kBegin = 1, kDone };
constexpr int kDragonChest = 51002014, kFineChest = 51002015;  // what is in them has to fit into the bag
constexpr int kCrystals = 530001;  // this map pays with something else, which tells of itself

struct State {
    Ref<CollectBar> bar;
    int typeId = 0;     // of what is gathered; it may be gone from the map before the answer comes
    int64_t chest = 0;  // that he has just asked for
};
State& state() { return singleton<State>(); }
bool isChest(int typeId) { return typeId == kDragonChest || typeId == kFineChest; }
void openChest(int64_t id) {
    const Monster* chest = ElementsManager::alreadyHaveMonster(id);
    if (!chest) return;
    if (BagModel::getInstance().isFull()) {
        NotifyOnScreen::add("背包已满，不能采集" + GameUtil::getMonsterName(chest->mdata.typeid_) + "！");
        Dispatcher::dispatchEvent(EventType::CLEAR_COLLECT);
        BattleModule::setAutoFight(false);  // the next one would not fit either
    } else {
        state().chest = id;
        ProtoManager::send(m_monster_touch_tos{.monster_id = id, .status = kBegin});
    }
}
/// What the player bends down for: he went there as to any target.
Monster* getCollected() {
    auto* monster = dynamic_cast<Monster*>(ElementsManager::getLockTarget());
    return monster && monster->isCollect ? monster : nullptr;
}
void remove_progress() {
    if (state().bar) state().bar->removeSelf();
}

void begin(float seconds) {
    const Monster* thing = getCollected();
    if (!thing) return;  // somebody else's touch
    remove_progress();
    if (const MyPlayer* me = ElementsManager::getMyPlayer(); me && me->isOnHorse())
        ProtoManager::send(m_mount_down_tos{});
    ElementsManager::rules().collecting = thing->id;
    state().typeId = thing->mdata.typeid_;
    state().bar = LayerManager().uiLayer->addChild(
        make<CollectBar>(
            "采集中", seconds,
            [id = thing->id] { ProtoManager::send(m_monster_touch_tos{.monster_id = id, .status = kDone}); }),
        VisibleRect::center() - Vec2{0, 110}, 20);
}

void monster_touch(const m_monster_touch_toc& m) {
    const int64_t chest = std::exchange(state().chest, 0);
    if (!Helper::errorHandler(m.err_code, m.reason)) {
        if (ElementsManager::alreadyHaveMonster(chest))  // nobody else has taken it
            BattleModule::setAutoFight(false);           // he has had his share
        return;
    }
    if (m.status == kBegin) return begin(float(m.countdown) / 1000);
    if (m.status != kDone) {
        if (!getCollected() && !state().bar) return;  // another feature asked
        NotifyOnScreen::add("采集失败");
    } else if (const int typeId = std::exchange(state().typeId, 0); typeId && GameGlobal().map.mapId != kCrystals) {
        if (!isChest(typeId)) NotifyOnScreen::add("恭喜你获得" + GameUtil::getMonsterName(typeId) + "x1");
        if (GameGlobal().map.mapId == kCity) Dispatcher::dispatchEvent(EventType::M_MONSTER_TOUCH_TOC);
    }
    remove_progress();
}

}  // namespace

void Collecting::init() {
    MapThings::provide(kDragonChest, kFineChest, openChest);
    ProtoManager::addListenServer(monster_touch, ProtoManager::Refusals::Heard);
    Dispatcher::addEventListener(EventType::CLEAR_COLLECT, remove_progress);
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] { remove_progress(); });
}

void Collecting::goOn(int typeId, std::function<bool()> isWanted) {
    constexpr float kLooks = 1;
    TimerManager::addTimeOut(
        [typeId, isWanted = std::move(isWanted)](float) {
            const MyPlayer* me = ElementsManager::getMyPlayer();
            const bool isFree =
                me && me->isStand() && !me->isSteered() && !SkillModule::isTravelling() && !BattleModule::isAutoFight();
            if (!isFree || !isWanted()) return;
            if (ElementsManager::getOneCollectInMap(2, typeId)) Fight::gather(typeId);
            else goOn(typeId, isWanted);
        },
        kLooks);
}
