#include "gamecore/modules/treasureFB/TreasureTrip.h"

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/mission/CollectBar.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/treasure.h"

namespace {

constexpr int kReach = 3;
constexpr float kDigging = 3, kAfterLanding = 0.5f;

struct Trip {
    std::weak_ptr<int64_t> walk;  // ends as soon as another way replaces it
    int64_t carried = 0;          // the map whose spot the server was asked to bring him to
    Ref<CollectBar> bar;
    Scope landing;
};
Trip& trip() { return singleton<Trip>(); }

/// True: there was one.
bool end() {
    Trip& t = trip();
    const bool isOn = t.bar || t.carried || !t.walk.expired();
    if (t.bar) t.bar->removeSelf();
    t.carried = 0;
    t.walk.reset();
    t.landing.end();
    return isOn;
}
void interrupt() {
    if (end()) NotifyOnScreen::add("挖宝已中断");
}

void found(int64_t map) {
    end();
    if (const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(map))
        BagController::sendUseGoodsHandler(*goods);
}

void treasure_map_change_map(const m_treasure_map_change_map_toc& m) {
    Trip& t = trip();
    if (!Helper::errorHandler(m.error_code, m.reason)) t.carried = 0;
    else if (t.carried)
        TimerManager::every(t.landing, kAfterLanding, [](float) {
            if (trip().carried && !SceneModule::getNextMap()) TreasureTrip::dig(trip().carried);
        });
}

void bagTidied() {
    if (trip().walk.expired()) return;
    SkillModule::forceWay();
    end();
    NotifyOnScreen::add("寻路已中断");
}

}  // namespace

bool TreasureTrip::isThere(const p_tile& spot) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    return me && GameGlobal().map.mapId == spot.map_id &&
           getGridDistance(me->gridPosition(), {spot.tx, spot.ty}) <= kReach;
}

void TreasureTrip::walk(int64_t map, const p_tile& spot) {
    end();
    SkillModule::forceWay();
    auto way = std::make_shared<int64_t>(map);
    trip().walk = way;
    SkillModule::mapMove(spot.map_id, spot.tx, spot.ty, [way = std::move(way)] { dig(*way); });
}

void TreasureTrip::carry(int64_t map, const p_tile& spot) {
    end();
    if (ProtoManager::send(m_treasure_map_change_map_tos{.mapid = spot.map_id, .tx = spot.tx, .ty = spot.ty}))
        trip().carried = map;
}

void TreasureTrip::dig(int64_t map) {
    end();
    if (const MyPlayer* me = ElementsManager::getMyPlayer(); me && me->isOnHorse()) RoleController::sendMountDown();
    Node* layer = LayerManager().topLayer;
    trip().bar = layer->addChild(make<CollectBar>("挖宝中", kDigging, [map] { found(map); }),
                                 layer->fromScreen(VisibleRect::center() - Vec2{0, 110}), 20);
    // whoever touches the screen wants something else
    trip().bar->addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}, .onTouch = interrupt}), -5);
}

void TreasureTrip::init() {
    ProtoManager::addListenServer(treasure_map_change_map, ProtoManager::Refusals::Heard);
    Dispatcher::addEventListener(EventType::BAG_TIDY_SUCC, bagTidied);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { end(); });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, [](const OpenClose& how) {
        if (!how.close) interrupt();
    });
}
